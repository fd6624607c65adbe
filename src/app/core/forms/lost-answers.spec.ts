/*
 * Presses save several times on one form while some of the answers get lost, and checks that the
 * next save replaces what the former one left behind yet keeps what a colleague wrote. `open`
 * holds a small backend in its closure: `press` sends a whole form through `saveWhole`,
 * `colleague` changes the stored record directly, and `stored` and `cargos` show what came of it.
 * Two of the tests go through `draft` instead. Lost saves are remembered outside the tests, so
 * `open` takes a new record name on every call.
 */
import { of, Subject } from 'rxjs';
import { draft } from './draft';
import { Merging, saveWhole } from './save-whole';

type Body = Record<string, unknown>;
interface Cargo {
  _id?: string;
  concepto: string;
  valor: number | string;
  nota?: string;
}

let records = 0;

/** A backend that takes records whole and gives keys to new rows, and a form over one of them. */
function open(filled: Body, merging: Merging = {}) {
  const record = `r${++records}`;
  let [stored, keys] = [structuredClone(filled), 0];
  // The form as it was filled stays the same for all presses, as if the dialog had stayed open. A
  // lost save is known again by its record together with these values.
  const before = structuredClone(filled);
  const keep = (body: Body): void => {
    const { cargos, ...rest } = structuredClone(body);
    // The generated key comes first in the object, so a row that brings its own `_id` keeps it:
    // `p` stays `p`, while a new row gets, say, `k2`.
    stored = { ...rest, ...(cargos ? { cargos: (cargos as Cargo[]).map((cargo) => ({ _id: `k${++keys}`, ...cargo })) } : {}) };
  };
  // Both "answer lost" and "not sent" end with status 0, which leaves open whether anything was
  // stored; only the first really stores the body. "refused" stores nothing and ends with 409,
  // which `mayBeStored` takes as a sure no.
  const press = (after: Body, how: 'stored' | 'answer lost' | 'not sent' | 'refused' = 'stored'): void => {
    const answer = new Subject<void>();
    const write = (body: Body) => {
      if (how === 'stored' || how === 'answer lost') keep(body);
      return answer;
    };
    saveWhole({ ...merging, record, read: () => of(structuredClone(stored)), before, after, write }).subscribe({
      error: () => undefined,
    });
    if (how === 'stored') answer.next();
    else answer.error({ status: how === 'refused' ? 409 : 0 });
  };
  return {
    press,
    /** What somebody else does meanwhile. */
    colleague: (change: (body: Body) => void) => {
      change(stored);
    },
    stored: () => stored,
    cargos: () => (stored['cargos'] as Cargo[]).map(({ concepto, valor, nota }) => [concepto, valor, nota].filter(Boolean).join(' ')),
  };
}

describe('a save whose answer got lost', () => {
  const written = { written: ['motivos'] };

  it.each(['answer lost', 'not sent'] as const)('counts as one’s own: %s', (how) => {
    // In the last press `dias` is back at 3, as it was filled. Compared with that alone it would
    // look untouched, and the 5 of a lost save would stay as if a colleague had written it.
    const acta = open({ motivos: '', dias: 3, correos: ['a@x.co'] }, written);
    acta.press({ motivos: 'Hasta el 31 de enero.', dias: 5, correos: [] }, how);
    acta.press({ motivos: 'Hasta el 31 de diciembre.', dias: 5, correos: ['a@x.co'] }, how);
    acta.press({ motivos: 'Hasta el 30 de diciembre.', dias: 3, correos: ['a@x.co'] });
    expect(acta.stored()).toEqual({ motivos: 'Hasta el 30 de diciembre.', dias: 3, correos: ['a@x.co'] });
  });

  it('keeps what a colleague wrote before and after it', () => {
    // The lost save stored "Faltó. \nAvisó tarde.". As that still stands exactly as sent, it
    // counts as the "Faltó." which it was sent over, and the corrected "Avisó." is joined to that
    // instead of to both sentences.
    const acta = open({ motivos: '', dias: 3, ciudad: '' }, written);
    acta.colleague((body) => (body['motivos'] = 'Faltó.'));
    acta.press({ motivos: 'Avisó tarde.', dias: 5, ciudad: '' }, 'answer lost');
    acta.colleague((body) => (body['ciudad'] = 'Cali'));
    acta.press({ motivos: 'Avisó.', dias: 5, ciudad: '' });
    expect(acta.stored()).toEqual({ motivos: 'Faltó. \nAvisó.', dias: 5, ciudad: 'Cali' });
  });

  it('is sent again where something else stands there by now', () => {
    // Neither "Faltó." nor 9 is what was sent, so nothing is set back: the text is joined to the
    // colleague's, and 5 replaces 9.
    const acta = open({ motivos: '', dias: 3 }, written);
    acta.press({ motivos: 'Avisó tarde.', dias: 5 }, 'not sent');
    acta.colleague((body) => Object.assign(body, { motivos: 'Faltó.', dias: 9 }));
    acta.press({ motivos: 'Avisó tarde.', dias: 5 });
    expect(acta.stored()).toEqual({ motivos: 'Faltó. \nAvisó tarde.', dias: 5 });
  });

  const porteria = { _id: 'p', concepto: 'Portería', valor: 100 };
  const ronda = { concepto: 'Ronda', valor: '1,5' };

  // Each case gives the rows of the lost press, what a colleague does meanwhile, the rows of the
  // next press, and the rows expected. `ronda` has no `_id` in the form although the backend gave
  // it one, so it has to be found by its content. Beside a colleague's equal row the first one
  // that fits is taken, here the one stored by the lost press, and row `c` keeps its "1,5".
  it.each<[string, Cargo[], ((cargos: Cargo[]) => void) | null, Cargo[], string[]]>([
    ['pressed again', [porteria, ronda], null, [porteria, ronda], ['Portería 100', 'Ronda 1,5']],
    ['corrected', [porteria, ronda], null, [porteria, { ...ronda, valor: 80 }], ['Portería 100', 'Ronda 80']],
    ['taken out again', [porteria, ronda], null, [porteria], ['Portería 100']],
    ['a former one taken out, and back', [], null, [porteria], ['Portería 100']],
    ['a former one corrected twice', [{ ...porteria, valor: 90 }], null, [{ ...porteria, valor: 100 }], ['Portería 100']],
    [
      'beside a colleague’s, of the same words',
      [porteria, ronda],
      (cargos) => cargos.push({ _id: 'c', ...ronda }),
      [porteria, { ...ronda, valor: 80 }],
      ['Portería 100', 'Ronda 80', 'Ronda 1,5'],
    ],
    [
      'with a colleague’s note',
      [porteria, ronda],
      (cargos) => (cargos[1]!.nota = 'suya'),
      [porteria, { ...ronda, valor: 80 }],
      ['Portería 100', 'Ronda 80 suya'],
    ],
  ])('has its new rows once: %s', (_, first, meanwhile, then, result) => {
    const cliente = open({ cargos: [porteria] });
    cliente.press({ cargos: first }, 'answer lost');
    cliente.colleague(({ cargos }) => meanwhile?.(cargos as Cargo[]));
    cliente.press({ cargos: then });
    expect(cliente.cargos()).toEqual(result);
    // As many different keys as rows: a row stored a second time under the same key would show
    // here.
    expect(new Set((cliente.stored()['cargos'] as Cargo[]).map(({ _id }) => _id)).size).toBe(result.length);
  });

  // What was sent is compared field by field, so `nombre` can be one's own while the "300" beside
  // it is a colleague's. An empty `contacto` is treated as an object without fields, which allows
  // the same comparison there.
  it.each<[string, Body, Body, Body]>([
    [
      'beside one’s own of the same row',
      { oficiales: [{ _id: 'o', nombre: 'Ana', celular: '' }] },
      { oficiales: [{ _id: 'o', nombre: 'Ana María', celular: '' }] },
      { oficiales: [{ _id: 'o', nombre: 'Ana María', celular: '300' }] },
    ],
    [
      'in a part that was empty',
      { contacto: null },
      { contacto: { nombre: 'Ana', celular: '' } },
      { contacto: { nombre: 'Ana', celular: '300' } },
    ],
  ])('takes no colleague’s word for its own: %s', (_, filled, typed, theirs) => {
    const un = open(filled);
    un.press(typed, 'answer lost');
    un.colleague((body) => Object.assign(body, structuredClone(theirs)));
    un.press(typed);
    expect(un.stored()).toEqual(theirs);
  });

  it('is of its own record: the next one, which began alike, has a colleague’s words', () => {
    // Both forms began with the same values, so only the record tells them apart. Without it,
    // "Suspensión" in the second would pass for the lost word of the first and be set back to
    // empty.
    const [una, otra] = [open({ decision: '' }), open({ decision: '' })];
    una.press({ decision: 'Suspensión' }, 'answer lost');
    otra.colleague((body) => (body['decision'] = 'Suspensión'));
    otra.press({ decision: '' });
    expect(otra.stored()).toEqual({ decision: 'Suspensión' });

    const acta = draft<{ decision: string }>();
    const save = (): Subject<void> => {
      const answer = new Subject<void>();
      acta.save({ read: () => of({ decision: 'Absuelto' }), write: () => answer }).subscribe({ error: () => undefined });
      return answer;
    };
    acta.start({ decision: '' });
    acta.form()!.decision = 'Absuelto';
    save().error({ status: 0 });
    // Started again with equal values, the draft must not inherit the lost save of its former
    // start: "Absuelto" is now news from the record and goes into the form.
    acta.start({ decision: '' });
    acta.take({ decision: 'Absuelto' });
    expect(acta.form()).toEqual({ decision: 'Absuelto' });
  });

  it('is remembered as it was sent, whatever is typed into its rows afterwards', () => {
    const equipo = open({ cargos: [] });
    const repuesto: Cargo = { concepto: 'Lente', valor: 80 };
    const form = { cargos: [repuesto] };
    equipo.press(form, 'answer lost');
    // Changes the very object that was sent. Had the lost save kept a reference to it, it would
    // now say "Lente 4 mm", the stored "Lente" would match nothing, and both rows would stay.
    repuesto.concepto = 'Lente 4 mm';
    equipo.press(form);
    expect(equipo.cargos()).toEqual(['Lente 4 mm 80']);
  });

  it('has rows without key once, and takes no colleague’s for a blank one of its own', () => {
    const [ana, luis] = [
      { nombre: 'Ana', correo: 'ana@x.co' },
      { nombre: 'Luis', correo: '' },
    ];
    const cliente = open({ contactos: [] });
    cliente.press({ contactos: [ana, {}] }, 'answer lost');
    cliente.colleague((body) => (body['contactos'] = [ana, luis]));
    // The backend gives keys to `cargos` alone, so these rows are known by their content. The
    // blank row contradicts nothing in Luis's; if that were enough for a match, his row would be
    // removed as one's own.
    cliente.press({ contactos: [{ ...ana, correo: 'ana@y.co' }, {}] });
    expect(cliente.stored()).toEqual({ contactos: [{ ...ana, correo: 'ana@y.co' }, {}, luis] });
  });

  it('has the items of a text that holds a list once', () => {
    const config = open({ causas: 'Hurto|Riña' }, { joined: { causas: '|' } });
    // The text is compared item by item. "Dano" was sent and still stands, so it is taken out,
    // leaving Hurto, Riña and Ruido; then the corrected "Daño" comes in at its place.
    config.press({ causas: 'Hurto|Riña|Dano' }, 'answer lost');
    config.colleague((body) => (body['causas'] = 'Hurto|Riña|Dano|Ruido'));
    config.press({ causas: 'Hurto|Riña|Daño' });
    expect(config.stored()).toEqual({ causas: 'Hurto|Riña|Daño|Ruido' });
  });

  it('knows rows by the key that they have from the start', () => {
    // With `concepto` as key, "Ronda" is the same row in both presses. As `nota` is among the
    // written texts, "De noche" would otherwise stay beside "De día".
    const cliente = open({ cargos: [] }, { keys: { cargos: 'concepto' }, written: ['nota'] });
    cliente.press({ cargos: [{ ...ronda, nota: 'De noche' }] }, 'answer lost');
    cliente.press({ cargos: [{ ...ronda, nota: 'De día' }] });
    expect(cliente.cargos()).toEqual(['Ronda 1,5 De día']);
  });

  it('was nobody’s after a refusal: the same words are a colleague’s', () => {
    const acta = open({ dias: 3, hora: 1 });
    // A refused save isn't remembered. The 5 that stands there later is therefore the colleague's,
    // and the unchanged 3 of the form doesn't overwrite it.
    acta.press({ dias: 5, hora: 2 }, 'refused');
    acta.colleague((body) => (body['dias'] = 5));
    acta.press({ dias: 3, hora: 2 });
    expect(acta.stored()).toEqual({ dias: 5, hora: 2 });
  });

  it('doesn’t stand twice in the form either, when the record is read again', () => {
    const acta = draft<{ hechos: string }>({ written: ['hechos'] });
    acta.start({ hechos: '' });
    acta.form()!.hechos = 'El 31 de enero.';
    const answer = new Subject<void>();
    acta.save({ read: () => of({ hechos: '' }), write: () => answer }).subscribe({ error: () => undefined });
    answer.error({ status: 0 });
    acta.form()!.hechos = '';
    // The form is as it was filled, yet it counts as changed: the lost text may be stored, and
    // only another save can take it back.
    expect(acta.isChanged()).toBe(true);
    acta.form()!.hechos = 'El 31 de diciembre.';
    acta.take({ hechos: 'El 31 de enero.' });
    expect(acta.form()).toEqual({ hechos: 'El 31 de diciembre.' });
  });
});
