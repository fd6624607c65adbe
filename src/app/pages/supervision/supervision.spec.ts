/*
 * Checks the functions that read supervision records: checklist answers, types of posts, names,
 * pictures, videos and the figures of a shift. They are called directly on small records, with no
 * component or backend set up. The tests of the shift run in the zone of Bogotá, because its
 * limits are local hours.
 */
import { inZone } from '@testing/in-zone';
import { checklistTotal, municion, puestoPhotos, tamizajeDe, videosDe } from './detalle/puesto';
import { cifrasTurno, rangoTurno, tituloTurno } from './por-supervisor/turno-supervisor';
import {
  chkStatus,
  ClaveChecklist,
  guardaName,
  miraPersona,
  PuestoInspeccionado,
  Supervision,
  supervisionTieneNovedad,
  tiposEnSupervision,
} from './supervision';

/**
 * `visita()` has an empty list of posts and `visita({})` one post without answers, a difference
 * that the counts below rely on.
 */
const visita = (...puestos_inspeccionados: PuestoInspeccionado[]): Supervision => ({
  _id: 'v',
  fecha: '2026-03-02',
  puestos_inspeccionados,
});

// The same word can mean opposite things: "no" complies for 'novedades', where "si" means that
// something happened. For 'arma' whatever is written complies, even "no", while a blank is trimmed
// to nothing and reads as 'otro'.
it.each<[ClaveChecklist, string, string]>([
  ['esta_guarda', ' Cumple ', 'cumple'],
  ['esta_guarda', 'no_cumple', 'nocumple'],
  ['esta_guarda', 'parcial', 'otro'],
  ['medios_com', 'No tiene', 'nocumple'],
  ['medios_com', 'radio: n/a', 'nocumple'],
  ['medios_com', 'sinmedio', 'nocumple'],
  ['medios_com', 'sin medios', 'cumple'],
  ['medios_com', 'Radio y celular', 'cumple'],
  ['novedades', 'si', 'nocumple'],
  ['novedades', 'NO', 'cumple'],
  ['novedades', 'tal vez', 'otro'],
  ['arma', 'no', 'cumple'],
  ['arma', ' ', 'otro'],
])('%s "%s" reads as "%s"', (key, answer, status) => {
  expect(chkStatus(key, answer)).toBe(status);
});

it('counts posts by type; what nobody knows counts as "personal", but shows no person', () => {
  // The cast lets a type through that the compiler would refuse but a stored record may hold.
  const raro = { tipo_supervision: 'dron' as never };
  // The empty post and the unknown type make up the 2 of 'personal'. It comes first although a
  // 'medios' post leads the list, because the order is that of TIPOS_SUPERVISION; 'hibrida' has 0
  // and is left out.
  expect(tiposEnSupervision(visita({ tipo_supervision: 'medios' }, {}, { tipo_supervision: 'medios' }, raro))).toEqual([
    { tipo: 'personal', count: 2 },
    { tipo: 'medios', count: 2 },
  ]);
  // A missing type defaults to 'personal' and shows a person; 'dron' is compared as it stands and
  // matches neither type that does.
  expect([{}, raro, { tipo_supervision: 'hibrida' as const }].map(miraPersona)).toEqual([true, false, true]);
  expect(tiposEnSupervision({ puestos_inspeccionados: null })).toEqual([]);
});

it('reports something only when it says what', () => {
  expect(supervisionTieneNovedad(visita({ novedades: 'si', novedades_descripcion: ' ' }))).toBe(false);
  expect(supervisionTieneNovedad(visita({}, { novedades: 'si', novedades_descripcion: 'Puerta dañada' }))).toBe(true);
});

it('reads records of every age', () => {
  // In the second record the hint "Ana" wins over "Luis": `guarda` is the last resort, used when
  // the other sources give no name.
  expect(
    [{ guarda: 'Luis' }, { guarda: 'Luis', guarda_legacy_hint: { nombre: 'Ana' } }, { supervisado_nombres: 'EVA' }].map(guardaName),
  ).toEqual([...['Luis', 'Ana', 'EVA']]);
  // Answers from `covid` and from the older `c19_` fields end up in one list, and a "no" gives no
  // line.
  expect(tamizajeDe({ covid: { m60: 'si' }, c19_temp: '36.4', c19_enfbase: 'no' })).toEqual(['🌡️ Temperatura: 36.4', '👴 Mayor de 60']);
  // An amount of 0 is an answer and must not be taken for a missing one.
  expect([{ arma_municion_cantidad: 0 }, { arma_municion: 'si' as const }, { arma_municion: 'no' as const }, {}].map(municion)).toEqual([
    ...['0 unidades', 'Sí (cantidad no registrada)', 'Sin munición', 'Sin dato'],
  ]);
  expect(checklistTotal({ arma: ' ', novedades: 'no' })).toBe(1);
});

it('leads through all pictures of a post in one order, and gives the videos to a post that is alone', () => {
  const puesto: PuestoInspeccionado = {
    archivos: [{ url: 'z' }],
    medios_tecnologicos: { camaras: { activo: true, fotos: ['m'] }, alarmas: { fotos: ['apagada'] }, otros: [{ fotos: ['sin nombre'] }] },
    novedades_fotos: ['n'],
    esta_guarda_foto_url: 'c2',
    presen_per_foto_url: 'c1',
    foto_url: 'b',
    supervisado_foto_url: 'a',
  };
  // The fields are written in another order on purpose. 'apagada' is missing from the result
  // because its means isn't marked active, and 'sin nombre' because its entry has no name.
  expect(puestoPhotos(puesto).join(' ')).toBe('a b c1 c2 n m z');
  const videos_urls = ['1', ''];
  // The empty address isn't counted, so a single post gets 1 video. With two posts or none, no
  // post gets any.
  expect([visita({}), visita({}, {}), visita()].map((one) => videosDe({ ...one, videos_urls }).videosInSitu.length)).toEqual([1, 0, 0]);
});

describe('the shift of a supervisor', () => {
  inZone('America/Bogota');

  it('runs from six to six, also when it is asked for before dawn', () => {
    // This is 03:00 in Bogotá, five hours behind UTC, and six in the morning there is 11:00Z.
    const now = new Date('2026-03-02T08:00:00Z');
    const range = (atajo: 'hoy' | 'ayer' | '24h'): string[] =>
      Object.values(rangoTurno(atajo, now)).map((date: Date) => date.toISOString());
    // At 03:00 'hoy' already means the calendar day of March 2, from its six o'clock on. The
    // moment itself falls within 'ayer'.
    expect(range('hoy')).toEqual(['2026-03-02T11:00:00.000Z', '2026-03-03T11:00:00.000Z']);
    expect(range('ayer')).toEqual(['2026-03-01T11:00:00.000Z', '2026-03-02T11:00:00.000Z']);
    expect(range('24h')).toEqual(['2026-03-01T08:00:00.000Z', '2026-03-02T08:00:00.000Z']);
  });

  it('is told in figures and by name', () => {
    // The site is given once as an id and once as a record, and must count as one unit. The posts
    // add up to 2 + 1 = 3, and the name for the title comes from the second visit, as the first
    // has only an id.
    const visitas = [
      { ...visita({}, {}), un_id: 'u1', supervisor_employee_id: 'e1' },
      { ...visita({}), un_id: { _id: 'u1' } as never, supervisor_employee_id: { nombres: 'ANA', apellidos: 'RUIZ' } },
    ];
    expect(cifrasTurno(visitas).map(({ value, label }) => `${value} ${label}`)).toEqual([
      ...['2 Supervisiones', '1 Unidad visitada', '3 Puestos revisados', '0 Con novedad'],
    ]);
    expect([tituloTurno(visitas), tituloTurno([])]).toEqual(['Turno de ANA RUIZ', 'Turno consultado']);
  });
});
