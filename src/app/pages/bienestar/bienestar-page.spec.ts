/*
 * Tests the wellbeing page through what a user sees and does, with HTTP answers given by hand and
 * a fake socket for live changes. `open` starts the page and answers its summary; `openCase` goes
 * on to a case with a pending first contact. From there the tests follow three concerns: text
 * being written survives changes made elsewhere, a contact is recorded once even when its answer
 * is lost, and permissions or failed reads limit what can be saved.
 */
import { SocketService } from '@core/live/socket-service';
import { OpenPage } from '@testing/open-page';
import { alto, Animo, textoOcultas, textoPocas } from './animo';
import { BienestarPage } from './bienestar-page';
import { cuerpoConfig } from './config-bienestar';

/**
 * The case as the list returns it; `CASO` adds what only the detail request brings.
 */
const FILA = {
  _id: 'b1',
  empleado: 'Ana Gil',
  origen: 'trabajador',
  origen_nombre: 'Pidió hablar',
  estado: 'abierto',
  created_at: '2026-03-01',
};
/**
 * The pending, overdue first contact is what the contact form in these tests answers.
 */
const CASO = { ...FILA, cedula: '31', seguimientos: [{ _id: 's1', tipo: 'primer_contacto', para: '2026-03-02', vencido: true }] };
const CIERRES = { resuelto: 'Se resolvió', cancelado: 'Canceló' };
/**
 * A minimum of 0 is deliberate input: `minimoDe` treats it as absent and falls back to 5, which
 * the texts below expect.
 */
const ANIMO: Animo = {
  mes: '2026-03',
  alcance: 'cc',
  minimo: 0,
  general: { suficiente: false, personas: 1, respuestas: 0, bajos: 0, promedio: 0, distribucion: [] },
};

type Handler = (payload?: { _id?: string }) => void;

/**
 * Without `permissions` the page opens on the cases, as the requests that the tests answer show.
 */
function open(permissions?: string[]) {
  const handlers = new Set<Handler>();
  const socket = {
    connect: () => ({ connected: true }),
    // Keeps handlers for `bienestar:changed` alone, so `emit` reaches nobody who listens to
    // another event.
    on: (event: string, handler: Handler) => event === 'bienestar:changed' && handlers.add(handler),
    off: (_: string, handler: Handler) => handlers.delete(handler),
  };
  const page = new OpenPage(BienestarPage, { permissions, providers: [{ provide: SocketService, useValue: socket }] });
  const emit = (_id?: string): void => {
    // Calls the handlers directly, so a live change has been delivered by the time `emit` returns.
    for (const handler of handlers) handler({ _id });
  };
  // The summary is requested on every start, whichever tab comes first.
  page.answer('GET', '/bienestar/resumen', { abiertos: 1, pendientes: 0 });
  return { page, emit };
}

async function openCase() {
  const { page, emit } = open();
  page.answer('GET', '/bienestar/casos', { items: [FILA], cierres: CIERRES });
  // The detail is requested only after the row is pressed, so its answer has to follow this step.
  await page.press('Ana Gil');
  page.answer('GET', '/bienestar/casos/b1', { caso: CASO });
  await page.settle();
  return { page, emit };
}

it('speaks of few people and hidden units without giving them away', () => {
  expect(textoPocas(ANIMO)).toBe(
    'En marzo de 2026 ha respondido 1 persona: hacen falta al menos 5 para mostrar totales sin que se pueda saber quién respondió qué.',
  );
  // Two units take the plural sentence, and the 4 shows that a minimum from the server replaces
  // the default.
  expect(textoOcultas({ ...ANIMO, ocultas: 2, minimo: 4 })).toContain('2 unidades no se muestran porque tienen menos de 4 personas');
  // 1 of 3 is 33.3 and rounds to 33; a total of 0 gives 0 instead of a division by zero.
  expect([alto(1, 3), alto(0, 0)]).toEqual([33, 0]);
});

it('sends all settings: an emptied figure as 0, one that never was as null', () => {
  const nothing = { activo: false, hablar: false, animo: false, seguimientos: '', lineas: '' };
  // `plazo_hablar` is present but null, so it is sent as 0; `plazo_evento` is missing altogether,
  // so it is sent as null.
  expect(cuerpoConfig({ plazo_hablar: null })).toEqual({ ...nothing, plazo_hablar: 0, plazo_evento: null });
});

describe('BienestarPage', () => {
  it('keeps what is being written while the open case changes elsewhere', async () => {
    const { page, emit } = await openCase();
    expect(page.texts('tbody tr')[0]).toContain('Nuevo');
    await page.write('Nota del contacto', 'Vuelvo a llamar');
    // A change to another case refreshes the list but must not request the open one.
    emit('otro');
    page.answer('GET', '/bienestar/casos', { items: [FILA], cierres: CIERRES });
    expect(page.waiting('GET', '/bienestar/casos/b1')).toEqual([]);
    // Now the open case itself changes and is read again. The note in the POST below proves that
    // the draft outlived that answer.
    emit('b1');
    page.answer('GET', '/bienestar/casos/b1', { caso: CASO });
    await page.press('No contestó');
    await page.press('Guardar contacto');
    expect(page.answer('POST', '/bienestar/casos/b1/contacto', {})).toEqual({ nota: 'Vuelvo a llamar', resultado: 'no_contesto' });
    expect(page.told).toEqual(['Contacto registrado: ']);
    // Figures that can't be read again are unknown.
    page.answerAll('GET', '/bienestar/resumen', () => 500);
    // The summary loaded at first but fails on the second read, so the old 1 gives way to a dash.
    expect(page.texts('mv-figure-card')[0]).toBe('Casos abiertos —');
  });

  it('records a call once, also when its answer got lost', async () => {
    const { page } = await openCase();
    await page.press('No contestó');
    await page.press('Guardar contacto');
    // A 504 leaves it unknown whether the server stored the contact, so the next press has to find
    // out before it sends.
    page.answer('POST', '/bienestar/casos/b1/contacto', 504);
    await page.settle();
    await page.press('Guardar contacto');
    // Matches what was sent: the same kind of follow-up, the same result and an empty note, now
    // with a time at which it was done.
    const hecho = { _id: 's1', tipo: 'primer_contacto', hecho_at: '2026-03-02T15:00:00.000Z', resultado: 'no_contesto', nota: '' };
    page.answer('GET', '/bienestar/casos/b1', { caso: { ...CASO, seguimientos: [hecho] } });
    await page.settle();
    // The second press ends in success with no POST waiting: the contact found in the case counts
    // as the one sent.
    expect([page.waiting('POST', '/bienestar/casos/b1/contacto'), page.told.at(-1)]).toEqual([[], 'Contacto registrado: ']);
  });

  it('leaves what was being written to be read when a colleague closes the case', async () => {
    const { page, emit } = await openCase();
    await page.write('Nota del contacto', 'Pidió hablar con su hermana');
    emit('b1');
    // The fresh answer closes the case, which takes the contact form away while the note is still
    // unsaved.
    page.answer('GET', '/bienestar/casos/b1', { caso: { ...CASO, estado: 'cerrado' } });
    await page.settle();
    // The draft is quoted in full on the page, so its author can still copy it.
    expect(page.text()).toContain('no quedó guardado: «Pidió hablar con su hermana»');
    expect(page.texts('button')).not.toContain('Guardar contacto');
  });

  it('closes a case with a reason that the office can give', async () => {
    const { page } = await openCase();
    await page.press('¿Cómo se cierra?');
    // The server lists two reasons, but `cancelado` is not offered for this case.
    expect(page.texts('[role=option]')).toEqual(['Se resolvió']);
    await page.press('Se resolvió');
    await page.press('Cerrar caso');
    // The body carries the code of the reason, not the words that were pressed.
    expect(page.answer('POST', '/bienestar/casos/b1/cerrar', {})).toEqual({ cierre: 'resuelto' });
    page.answer('GET', '/bienestar/casos/b1', { caso: { ...CASO, estado: 'cerrado', cierre_nombre: 'Se resolvió' } });
    await page.settle();
    expect(page.text()).toContain('Cerrado: Se resolvió');
    expect(page.texts('button')).not.toContain('Cerrar caso');
  });

  it('shows who attends nobody the mood alone, and follows just the figures', async () => {
    // Reading rights alone make `BienestarComun` start on the mood tab, so the first list request
    // is for the mood.
    const { page, emit } = open(['bienestar.read']);
    page.answer('GET', '/bienestar/animo', ANIMO);
    expect(page.texts('[role=tab]')).toEqual(['Ánimo del personal', 'Configuración']);
    // The 5 comes from the fallback for a minimum of 0, the clause about cost centres from the
    // scope `cc`.
    expect(page.text()).toContain('grupos de 5 personas o más, y solo de los empleados de sus centros de costo.');
    emit('b1');
    page.answer('GET', '/bienestar/resumen', {});
    // A live change reads the summary again, but no case list is requested for someone who can't
    // see it.
    expect(page.waiting('GET', '/bienestar/casos')).toEqual([]);
    await page.press('Configuración');
    page.answer('GET', '/bienestar/config', { config: { activo: true } });
    await page.settle();
    // The settings were read and are shown, but saving needs a permission that this user lacks.
    expect(page.texts('button')).not.toContain('Guardar');
  });

  it('settings that could not be read can not be overwritten', async () => {
    const { page } = open();
    // A 404 has a sentence of its own in `POR_ESTADO`, which replaces the text that the caller
    // gave.
    page.answer('GET', '/bienestar/casos', 404);
    await page.press('Configuración');
    page.answer('GET', '/bienestar/config', 500);
    await page.settle();
    // Another tab's list isn't read again.
    expect(page.waiting('GET', '/bienestar/casos')).toEqual([]);
    // The form was never filled from the server, so saving it could replace the real settings with
    // blanks.
    expect(page.texts('button')).not.toContain('Guardar');
    // The two failures are told in order: the 404 with the sentence for its status, the 500 with
    // the caller's own text, since no sentence exists for that status.
    expect(page.told).toEqual([
      'No se pudo completar: No se encontró el registro: puede que ya no exista o que no sea de sus centros de costo.',
      'No se pudo completar: No se pudo cargar la configuración.',
    ]);
  });
});
