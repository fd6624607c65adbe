import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import type { Empleado } from '@pages/empleados/empleado';
import { Ficha } from '@pages/empleados/ficha/ficha';
import { FichaCatalogos } from '@pages/empleados/ficha/ficha-catalogos';
import { settings } from '@settings';

/** A section of an employee's file, as a person sees and presses it; every question is answered with yes. */
export class OpenSection<Section> {
  /** "Summary: detail" of each message. */
  readonly told: string[] = [];
  readonly fixture: ComponentFixture<Section>;
  readonly ficha: Ficha;
  private readonly http: HttpTestingController;

  constructor(section: Type<Section>, empleado: Partial<Empleado> = {}) {
    const tell = (summary: string, detail = ''): number => this.told.push(`${summary}: ${detail}`);
    TestBed.configureTestingModule({
      providers: [
        Ficha,
        FichaCatalogos,
        { provide: Messages, useValue: { success: tell, warn: tell, error: tell } },
        { provide: Questions, useValue: { ask: () => Promise.resolve(true) } },
        { provide: AuthService, useValue: { hasPermission: () => true } },
      ],
    });
    this.http = TestBed.inject(HttpTestingController);
    this.ficha = TestBed.inject(Ficha);
    this.ficha.load('e1');
    this.answer('GET', '/employees/e1', { item: { _id: 'e1', ...empleado } });
    this.fixture = TestBed.createComponent(section);
    TestBed.tick();
  }

  /** Answers the one request that waits there; a number refuses it. Gives back what was sent. */
  answer(method: string, path: string, answer: object | number): unknown {
    const sent = this.answerAll(method, path, () => answer);
    expect(sent, `${method} ${path}`).toHaveLength(1);
    return sent[0];
  }

  /** The same for several that wait at once. */
  answerAll(method: string, path: string, answer: (index: number) => object | number): unknown[] {
    const waiting = this.waiting(method, path);
    for (const [index, request] of waiting.entries()) {
      const body = answer(index);
      if (typeof body === 'number') request.flush(null, { status: body, statusText: 'refused' });
      else request.flush(body);
    }
    TestBed.tick();
    return waiting.map(({ request }) => request.body as unknown);
  }

  /** Requests without an answer, to be answered later. */
  waiting(method: string, path: string): TestRequest[] {
    return this.http.match((one) => one.method === method && one.url === settings.apiBase + path);
  }

  text(): string {
    return document.body.textContent.replace(/\s+/g, ' ');
  }

  async press(label: string): Promise<void> {
    const button = [...document.querySelectorAll('button')].find(
      (one) => (one.getAttribute('aria-label') ?? one.textContent.trim()) === label,
    );
    if (!button) throw new Error(`There is no button "${label}"`);
    button.click();
    await this.settle();
  }

  /** Saves a corrected row. Before it is sent, the stored ones are read again. */
  async save(list: string, ...stored: object[]): Promise<void> {
    await this.press('Guardar');
    this.answer('GET', list, { items: stored });
  }

  /** Until what was pressed has sent its requests, and fields show their new values. */
  async settle(): Promise<void> {
    for (let turn = 0; turn < 5; turn++) {
      await Promise.resolve();
      TestBed.tick();
    }
  }
}
