/*
 * Checks the rules for receiver and evaluation as plain functions, then drives the whole page
 * through its DOM with a fake backend. `open` builds the page and returns helpers that press
 * buttons by label, answer requests and let time pass. The steps of a test depend on their order:
 * a request has to be waiting before it can be answered, and the page has to settle before its
 * text is read.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '@core/session/auth-service';
import { EntregaPuesto, evaluada, recibeTexto } from './entrega-puesto';
import { EntregaPuestoPage } from './entrega-puesto-page';

const PERSONA = { nombres: 'ANA', apellidos: 'RUIZ' };

// The first two rows carry a named person on purpose: the kind of record and the mark of no
// assignment both win over the name. Blank names fall back to the document number, and a bare id,
// which embeds no person, gives the dash.
it.each<[string, Partial<EntregaPuesto>]>([
  ['No se entregó a nadie', { tipo: 'cierre_sin_relevo', recibe_employee_id: PERSONA }],
  ['Marovia - Sin Asignación', { sin_asignacion: true, recibe_employee_id: PERSONA }],
  ['Marovia - Sin Asignación', {}],
  ['ANA RUIZ', { recibe_employee_id: PERSONA }],
  ['52', { recibe_employee_id: { nombres: '', cedula: '52' } }],
  ['—', { recibe_employee_id: 'e1' }],
])('was received by "%s"', (text, entrega) => {
  expect(recibeTexto({ _id: 'a', ...entrega })).toBe(text);
});

it('counts as evaluated only with a comment', () => {
  // An evaluation with nothing but a date counts no more than none at all.
  expect([{ comentario: 'Bien' }, { fecha: '2026-03-02' }, null].map((evaluacion) => evaluada({ _id: 'a', evaluacion }))).toEqual([
    ...[true, false, false],
  ]);
});

describe('EntregaPuestoPage', () => {
  async function open(canEvaluate = true) {
    // Set before the page exists, so that the timers it starts are already the fake ones.
    vi.useFakeTimers();
    // Gives the same answer for whatever permission is asked.
    TestBed.overrideProvider(AuthService, { useValue: { hasPermission: () => canEvaluate } });
    TestBed.configureTestingModule({ imports: [EntregaPuestoPage] });
    await TestBed.compileComponents();
    const page = TestBed.createComponent(EntregaPuestoPage).nativeElement as HTMLElement;
    // Attached to the document because `press` searches all of it, including menus and dialogs
    // drawn outside the page element.
    document.body.append(page);
    const http = TestBed.inject(HttpTestingController);
    // The first tick renders and runs effects, the 300 ms let timers and promises finish, and the
    // second tick renders what they changed.
    const settle = async (): Promise<void> => {
      TestBed.tick();
      await vi.advanceTimersByTimeAsync(300);
      TestBed.tick();
    };
    const press = async (label: string): Promise<void> => {
      const found = [...document.querySelectorAll<HTMLElement>('button, [role=menuitem]')].filter((one) =>
        [one.ariaLabel, one.textContent.trim()].includes(label),
      );
      // Takes the last match, which favours an overlay added at the end of the document. If there
      // is none, the click throws and the test fails.
      found.at(-1)!.click();
      await settle();
    };
    // Throws unless exactly one open request matches. The url has no query string in it, so the
    // path can be compared by its end.
    const waiting = (path: string): TestRequest => http.expectOne(({ url }) => url.endsWith(path));
    // Gives back the query of the answered request, so a test can check what was asked for.
    const load = async (...items: EntregaPuesto[]): Promise<string> => {
      const request = waiting('/entregas-puesto');
      request.flush({ items });
      await settle();
      return request.request.params.toString();
    };
    const figures = (): string[] => Array.from(page.querySelectorAll('mv-figure-card .tabular'), (one) => one.textContent.trim());
    await settle();
    return { page, settle, press, waiting, load, figures };
  }

  it('evaluates a handover, and what it counts follows at once', async () => {
    const { page, press, waiting, load, figures, settle } = await open();
    // Dashes rather than zeros: no rows have come yet.
    expect(figures()).toEqual(['—', '—', '—']);
    await press('Buscar');
    expect(await load({ _id: 'a', recibe_employee_id: PERSONA })).toContain('limit=500');
    expect(page.textContent).toContain('1 entrega en el rango');

    await press('Acciones');
    await press('Evaluar');
    const box = document.querySelector<HTMLTextAreaElement>('textarea')!;
    box.value = ' Completa ';
    // Setting the value from code fires no event, and the form control listens for this one.
    box.dispatchEvent(new Event('input'));
    await settle();
    await press('Guardar evaluación');
    // A colleague was quicker: nobody's words are lost.
    await load({ _id: 'a', recibe_employee_id: PERSONA, evaluacion: { comentario: 'Faltó la linterna' } });
    // The post comes after the fresh reading answered just above; before that there is nothing to
    // find here.
    const request = waiting('/entregas-puesto/a/evaluar');
    // The blanks around the typed text are gone, and the colleague's comment stands first. The
    // pattern leaves open which white space parts them.
    expect(request.request.body.comentario).toMatch(/^Faltó la linterna\s+Completa$/);
    request.flush({
      item: { _id: 'a', recibe_employee_id: PERSONA, evaluacion: { comentario: 'Completa', fecha: '2026-03-02T10:00:00Z' } },
    });
    await settle();
    // No further list request was answered, so these figures come from the record returned by the
    // post.
    expect(figures()).toEqual(['1', '1', '0']);
    expect([document.querySelector('textarea'), document.body.textContent]).toEqual([null, expect.stringMatching(/Zoduva · 02 mar 2026/)]);

    await press('Editar evaluación');
    await press('Cerrar');
    await press('Acciones');
    await press('Ver detalle');
    // The form was open when the dialog was closed; viewing the same handover again must not bring
    // it back.
    expect(document.querySelector('textarea'), 'each opening begins anew').toBeNull();
  });

  it('lets only evaluate who may', async () => {
    const { press, load } = await open(false);
    await press('Buscar');
    await load({ _id: 'a' });
    await press('Acciones');
    // The action is missing from the menu altogether, while viewing still works below.
    expect(document.body.textContent).not.toContain('Evaluar');
    await press('Ver detalle');
    expect(document.body.textContent).toContain('Sin evaluación todavía.');
  });
});
