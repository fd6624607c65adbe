/*
 * Tests RecordDialog together with a real `recordForm`, whose backend calls are stubs held as
 * fields of the host component. `open()` replaces Questions with a stub that agrees, creates the
 * host and returns helpers that work on the page as a person would. A test sets what a stub
 * answers, shows the dialog or removes a row, and then compares the recorded calls, the messages
 * and whether the dialog is still open. Each `open()` makes a new host, so no calls carry over
 * between tests.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { recordForm } from '@core/forms/record-form';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { of, Subject, throwError } from 'rxjs';
import { RecordDialog } from './record-dialog';

interface Sede {
  _id: string;
  nombre: string;
  ciudad?: { _id: string; nombre: string } | string;
  correos: string[];
}

/**
 * Shared by the tests, so none may alter it. Its city is an object, as rows have it, while
 * `stored` answers with a bare id.
 */
const NORTE: Sede = { _id: 's1', nombre: 'Norte', ciudad: { _id: 'c1', nombre: 'Cali' }, correos: ['a@x.co'] };

@Component({
  selector: 'mv-sedes',
  imports: [FormsModule, RecordDialog],
  template: `
    <mv-record-dialog [of]="sede" create="Nueva sede" edit="Editar sede" [quietEnter]="quieta" [ready]="lista">
      <ng-template>
        @let form = sede.form();
        <input aria-label="Nombre" [(ngModel)]="form.nombre" />
        <button type="button" (click)="form.correos?.push('b@x.co')">Otro correo</button>
      </ng-template>
    </mv-record-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Sedes {
  /**
   * Plain fields, not signals: a test sets them before `show()`, since a later change wouldn't by
   * itself redraw an OnPush host.
   */
  quieta = false;
  lista = true;
  readonly create = vi.fn((_: Partial<Sede>) => of({}));
  readonly update = vi.fn((_id: string, _body: Partial<Sede>) => of({}));
  /**
   * Never answers unless a test gives it another Subject, so a deletion stays under way.
   */
  readonly remove = vi.fn((_: string) => new Subject());
  readonly rows = vi.fn(() => of<{ items: Sede[] }>({ items: [] }));
  /**
   * The record as somebody else has left it meanwhile: another city and another address than in
   * NORTE.
   */
  readonly stored = vi.fn((_: string) => of<Sede>({ ...NORTE, ciudad: 'c2', correos: ['suyo@x.co'] }));
  readonly changed = vi.fn();
  readonly sede = recordForm<Sede>({
    create: this.create,
    rows: this.rows,
    update: this.update,
    remove: this.remove,
    stored: this.stored,
    changed: this.changed,
    blank: () => ({ correos: [] }),
    // Brings the city down to its id, the shape `stored` has too; a missing city stays undefined.
    editable: ({ ciudad, ...sede }) => ({ ...sede, ciudad: typeof ciudad === 'object' ? ciudad._id : ciudad }),
    // Null lets the save go on; a list holds it back and is shown as messages.
    check: ({ nombre }) => (nombre ? null : ['Falta el nombre']),
  });
}

function open() {
  const ask = vi.fn(() => Promise.resolve(true));
  TestBed.configureTestingModule({ providers: [{ provide: Questions, useValue: { ask } }] });
  const fixture = TestBed.createComponent(Sedes);
  const page = fixture.componentInstance;
  // Looked up anew at each call and in the whole document, so no test holds on to an input that
  // was redrawn.
  const field = (): HTMLInputElement => document.querySelector('[aria-label=Nombre]')!;
  return {
    page,
    ask,
    field,
    settle: () => fixture.whenStable(),
    show: async (row?: Sede) => {
      if (row) page.sede.edit(row);
      else page.sede.create();
      await fixture.whenStable();
    },
    // Setting the value alone goes unnoticed; ngModel takes it over on the input event.
    write: (text: string) => {
      field().value = text;
      field().dispatchEvent(new Event('input'));
    },
    press: async (label: string) => {
      [...document.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === label)!.click();
      await fixture.whenStable();
    },
    // Trimmed because a message may lack one of its two parts, as "Falta el nombre" does.
    told: () =>
      TestBed.inject(Messages)
        .shown()
        .map(({ summary, detail }) => `${summary} ${detail}`.trim()),
    title: () => document.querySelector('.p-dialog-title')?.textContent,
  };
}

describe('a plain record in its dialog', () => {
  it('is created once it is complete', async () => {
    const { page, show, write, press, told, title } = open();
    await show();
    expect(title()).toBe('Nueva sede');
    await press('Guardar');
    // The empty name is refused before any request is made.
    expect([told(), page.create.mock.calls.length]).toEqual([['Falta el nombre'], 0]);
    write('Sur');
    await press('Guardar');
    expect(page.create.mock.calls).toEqual([[{ nombre: 'Sur', correos: [] }]]);
    // Only the last message counts here, as the refusal from before may still be listed.
    expect([told().at(-1), page.sede.visible(), page.changed.mock.calls.length]).toEqual(['Listo Agregado.', false, 1]);
  });

  it('is saved over what another person has changed meanwhile, and its row stays as it was until then', async () => {
    const { page, show, write, press, title } = open();
    await show(NORTE);
    expect(title()).toBe('Editar sede');
    write('Norte 2');
    await press('Otro correo');
    // The form must work on a deep enough copy: a push into a shared array would change the row in
    // the table behind it.
    expect(NORTE.correos).toEqual(['a@x.co']);
    await press('Guardar');
    expect(page.update.mock.calls).toEqual([['s1', { _id: 's1', nombre: 'Norte 2', ciudad: 'c2', correos: ['suyo@x.co', 'b@x.co'] }]]);
  });

  it('keeps what was typed when the save fails', async () => {
    const { page, show, write, press, told, field } = open();
    page.update.mockReturnValueOnce(throwError(() => new Error('caída')));
    await show(NORTE);
    write('Norte 2');
    await press('Guardar');
    // `changed` isn't called, as nothing new is known to be stored.
    expect([told(), page.sede.visible(), field().value, page.changed.mock.calls]).toEqual([
      ['Error No fue posible guardar.'],
      true,
      'Norte 2',
      [],
    ]);
  });

  it('is created once, though the answer to it got lost: the next press corrects it', async () => {
    const { page, show, write, press } = open();
    // A 504 leaves open whether the record was stored; the rows below show that it was, under
    // "s2".
    page.create.mockReturnValueOnce(throwError(() => new HttpErrorResponse({ status: 504 })));
    page.rows.mockReturnValue(of({ items: [NORTE, { _id: 's2', nombre: 'Sur', correos: [] }] }));
    await show();
    write('Sur');
    await press('Guardar');
    write('Sur 2');
    await press('Guardar');
    // The second press must update "s2" rather than create a duplicate.
    expect([page.create.mock.calls.length, page.update.mock.calls]).toEqual([1, [['s2', { nombre: 'Sur 2', correos: [] }]]]);
    expect(page.sede.visible()).toBe(false);
  });

  it('waits until it is ready, such as for its files', async () => {
    const { page, show, write, press } = open();
    page.lista = false;
    await show();
    // The name is filled in, so that only `ready` can be what holds the save back.
    write('Sur');
    await press('Guardar');
    expect(page.create).not.toHaveBeenCalled();
  });

  it('is deleted after a question, once', async () => {
    const { page, ask, told, settle } = open();
    ask.mockResolvedValueOnce(false);
    page.sede.remove(NORTE);
    await settle();
    expect(page.remove).not.toHaveBeenCalled();
    // Held open, so that the second `remove` comes while the first is still unanswered; one call
    // with "s1" must result.
    const answer = new Subject();
    page.remove.mockReturnValue(answer);
    page.sede.remove(NORTE);
    page.sede.remove(NORTE);
    await settle();
    answer.next({});
    expect([page.remove.mock.calls, told()]).toEqual([[['s1']], ['Eliminado Registro borrado.']]);
  });

  it('may be gone although its deletion failed: the list is read again', async () => {
    const { page, told, settle } = open();
    const answer = new Subject();
    page.remove.mockReturnValue(answer);
    page.sede.remove(NORTE);
    await settle();
    answer.error(new Error('perdida'));
    // `changed` is called even after the error, because the record may have been deleted before
    // the answer was lost.
    expect([told(), page.changed.mock.calls.length]).toEqual([['Error No fue posible eliminar.'], 1]);
  });

  it.each([
    [false, 1],
    [true, 0],
  ])('Enter saves, unless it is to be quiet: %s', async (quieta, saved) => {
    const { page, show, write, field, settle } = open();
    page.quieta = quieta;
    await show();
    write('Sur');
    // Fires the submit event as Enter does, which `submit()` would not.
    field().form!.requestSubmit();
    await settle();
    expect(page.create).toHaveBeenCalledTimes(saved);
  });
});
