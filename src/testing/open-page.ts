import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { Provider, Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { settings } from '@settings';

export interface PageSetting {
  /** What the person may do; left out, everything. */
  permissions?: readonly string[];
  /** Is of the systems staff. */
  staff?: boolean;
  providers?: Provider[];
  /** What has to happen before the page is there. */
  first?: (page: Pick<OpenPage<unknown>, 'answer'>) => void;
}

const STAFF = { cedula: '1144038217' };

/**
 * A page as a person sees and presses it, the test being the backend. Every question is answered with yes:
 *
 *   const page = new OpenPage(OficinasPage);
 *   page.answer('GET', '/oficinas', { items: [NORTE], total: 1 });
 *   await page.press('Nueva oficina');
 *   await page.write('Nombre', 'Sur');
 *   await page.press('Guardar');
 *   expect(page.answer('POST', '/oficinas', {})).toEqual({ nombre: 'Sur' });
 *   expect(page.told).toEqual(['Listo: Agregado.']);
 *
 * A page with a `@defer` is compiled before: see `empleados-list-page.spec.ts`.
 */
export class OpenPage<Page> {
  /** "Summary: detail" of each message. */
  readonly told: string[] = [];
  readonly fixture: ComponentFixture<Page>;
  private readonly http: HttpTestingController;

  constructor(page: Type<Page>, { permissions, staff, providers = [], first }: PageSetting = {}) {
    Object.assign(settings, { systemsAllowList: staff ? [STAFF.cedula] : [] });
    const tell = (summary: string, detail = ''): number => this.told.push(`${summary}: ${detail}`);
    TestBed.configureTestingModule({
      providers: [
        {
          provide: Messages,
          useValue: {
            success: tell,
            info: tell,
            warn: tell,
            error: tell,
            failure: (summary: string) => tell(summary),
            clear: () => undefined,
          },
        },
        { provide: Questions, useValue: { ask: () => Promise.resolve(true), askText: () => Promise.resolve('Motivo') } },
        {
          provide: AuthService,
          useValue: { user: () => (staff ? STAFF : null), hasPermission: (one: string) => permissions?.includes(one) ?? true },
        },
        ...providers,
      ],
    });
    // A search waits for the end of typing, and the kit for its own animations.
    vi.useFakeTimers();
    this.http = TestBed.inject(HttpTestingController);
    first?.(this);
    this.fixture = TestBed.createComponent(page);
    document.body.append(this.fixture.nativeElement as HTMLElement);
    TestBed.tick();
  }

  /** Requests without an answer, to be answered later. Those that a newer question replaced are gone. */
  waiting(method: string, path: string): TestRequest[] {
    const sent = this.http.match((one) => one.method === method && one.url === settings.apiBase + path);
    return sent.filter(({ cancelled }) => !cancelled);
  }

  /** Answers the one request that waits there; a number refuses it. Gives back its body, or what a list was asked: "page=1&limit=20". */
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
    return waiting.map(({ request }): unknown => (request.method === 'GET' ? request.params.toString() : request.body));
  }

  text(): string {
    return document.body.textContent.replace(/\s+/g, ' ');
  }

  /** The texts of what is found: of cells, of the choices of a menu. */
  texts(selector: string): string[] {
    return Array.from(document.querySelectorAll(selector), ({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
  }

  /** A button, a select or one of its choices, by its name. */
  async press(name: string): Promise<void> {
    const named = [...document.querySelectorAll<HTMLElement>('button, [role=option], [role=combobox]')];
    const labelOf = (one: HTMLElement) =>
      document
        .getElementById(one.getAttribute('aria-labelledby') ?? '')
        ?.textContent.replace('*', '')
        .trim();
    const found = named.find((one) => [one.getAttribute('aria-label'), labelOf(one), one.textContent.trim()].includes(name));
    if (!found) throw new Error(`There is nothing to press named "${name}"`);
    found.click();
    await this.settle();
  }

  /** Writes into a field, by its label or hint. */
  async write(name: string, text: string): Promise<void> {
    const label = [...document.querySelectorAll('label')].find(({ textContent }) => textContent.replace('*', '').trim() === name);
    const fields = [...document.querySelectorAll<HTMLInputElement>('input, textarea')];
    const field = fields.find((one) => label?.htmlFor === one.id || [one.ariaLabel, one.placeholder].includes(name));
    if (!field) throw new Error(`There is no field named "${name}"`);
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await this.settle();
  }

  /** Until what was pressed has sent its requests, and fields show their new values. */
  async settle(): Promise<void> {
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(400);
    // Parts that are fetched when needed take their time on a busy machine.
    await vi.dynamicImportSettled();
    TestBed.tick();
  }
}
