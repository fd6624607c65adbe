/*
 * Seeds the shift reports and incidents with their evidence and follow-up. daily calls back with
 * an age in hours and helpers that draw a site, a guard and a position, and the callbacks build
 * the plain cases. The functions handed to the two collections then rework some of these into
 * unanswered serious reports, inherited records or incidents during a round, and add the reports
 * from rounds and visits. Rounds, visits, sites and employees are read from around.company inside
 * those functions, not while seedCasos itself runs.
 */
import { idOf } from '@core/names/references';
import type { Caso, EstadoCaso, RespuestaSeguimiento } from '@shared/casos/caso';
import type { Incidencia } from '@shared/casos/incidencia';
import type { Novedad } from '@shared/casos/novedad';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { daily } from './diary';
import { nombrePropio } from './names';

/** Shift reports and incidents. */
export interface Casos {
  novedades: Collection<Novedad>;
  incidencias: Collection<Incidencia>;
}

const NOVEDADES = [
  ['Cambio de turno', 'Recibo el puesto sin novedad, con linterna y radio.'],
  ['Observación', 'La luminaria del parqueadero de visitantes no enciende.'],
  ['Observación', 'Se encontró abierta la puerta del cuarto de basuras.'],
  ['Ausencia', 'El relevo no llegó a la hora acordada; se avisa al supervisor.'],
  ['Visitante', 'Vehículo de domicilios sin registrar; se tomó la placa a mano.'],
] as const;

/**
 * Severity, title and description belong together and are drawn as one, so a fire can't end up as
 * 'baja'.
 */
const INCIDENCIAS = [
  ['baja', 'Ruido en zona común', 'Residentes del 402 con música alta después de las 11 p. m.'],
  ['media', 'Daño en el cerramiento', 'La malla del costado norte está cortada en unos 40 cm.'],
  ['alta', 'Intento de hurto', 'Dos personas intentaron forzar un vehículo; huyeron al ver al guarda.'],
  ['critica', 'Conato de incendio', 'Humo en el cuarto eléctrico. Se usó el extintor y se llamó a bomberos.'],
] as const;

/** Younger cases are still open; the others were followed up and mostly closed. */
function followUp(now: Date, hoursAgo: number, chance: Chance): { estado: EstadoCaso; respuestas_historial: RespuestaSeguimiento[] } {
  // The chance of being closed is half the age in hours, up to 98 percent. After 48 hours it is 24
  // percent; of the remaining 76, two fifths are 'atendida' and the rest 'abierta'. From 196 hours
  // on it stays at 98, so a few old cases remain unclosed.
  const estado = chance.percent(Math.min(98, hoursAgo / 2)) ? 'cerrada' : chance.percent(40) ? 'atendida' : 'abierta';
  // Half the age puts the answer midway between the report and now, so it can't come before the
  // report.
  const fecha = hoursFrom(now, -hoursAgo / 2);
  const respuesta = { autor_nombre: 'HÉCTOR FABIO ARBOLEDA MINA', texto: 'Se avisó a la administración.', fecha, estado: 'respondida' };
  // An open case has no answers, and any other state has exactly one. grave keeps to the same rule
  // when it reopens a report.
  return { estado, respuestas_historial: estado === 'abierta' ? [] : [respuesta] };
}

/** What guards add to their reports: mostly nothing, sometimes pictures, seldom all of it. */
function evidencia({ fotos, archivo }: Around, chance: Chance): Partial<Caso> {
  // Gives an empty list, or between one and most addresses. Each is picked on its own, so the same
  // picture may appear twice.
  const some = (urls: readonly string[], cases: number, most = 1): string[] =>
    chance.percent(cases) ? Array.from({ length: chance.whole(1, most) }, () => chance.pick(urls)) : [];
  const [audio] = some(fotos.voz, 12);
  // Without a recording both audio fields are left out, so a duration never stands without its
  // address.
  return {
    fotos: some(fotos.novedad, 45, 3),
    videos: some(fotos.video, 10),
    archivos: some([archivo], 8).map((url) => ({ url, nombre: 'Acta de novedad.pdf', mime: 'application/pdf', size: 48_200 })),
    ...(audio ? { audio_url: audio, audio_duracion_seg: 4 } : {}),
  };
}

/**
 * A copy that keeps the site, the time, the guard and the evidence. The overrides come after the
 * spread so that the earlier state and answers give way.
 */
const grave = (novedad: Novedad): Novedad => ({
  ...novedad,
  tipo: 'Observación',
  descripcion: 'El portón vehicular no cierra y queda abierto toda la noche.',
  severidad: 'grave',
  sub_tipo: 'Riesgo para el puesto',
  estado: 'abierta',
  respuestas_historial: [],
});

/** Some old records name the site and who filed them, and refer to neither. */
function heredado<T extends Caso>({ now, company }: Around, caso: T, index: number): T {
  // Passes three out of four cases through unchanged, as well as those from the last 300 days. A
  // case without a date parses to NaN, which is not greater than the limit, and so counts as old.
  if (index % 4 || Date.parse(caso.fecha ?? '') > now.getTime() - 300 * 86_400_000) return caso;
  const un_nombre_legacy = company.unidades.get(idOf(caso.un_id) ?? '')?.nombre;
  // Taking the field out, rather than setting it to null, leaves the name in
  // reportante_legacy_hint as the sole trace of who reported. A site that can't be found gives an
  // undefined name.
  const { reportante_employee_id: quien, ...resto } = caso;
  const reportante_legacy_hint = { nombre: nombrePropio(company.empleados.get(idOf(quien) ?? '') ?? {}) };
  return { ...resto, un_id: null, gps: null, un_nombre_legacy, reportante_legacy_hint } as unknown as T;
}

/** The reports that belong to a round or to a supervisor's visit. */
function deRecorridos(around: Around): Novedad[] {
  const chance = new Chance('recorridos');
  const { rondas, supervisiones } = around.company;
  const common = (fecha: string): Omit<Novedad, '_id'> => {
    // Milliseconds to hours, since followUp expects the age in hours while rounds and visits carry
    // a date.
    const hoursAgo = (around.now.getTime() - Date.parse(fecha)) / 3_600_000;
    return { fecha, created_at: fecha, ...evidencia(around, chance), ...followUp(around.now, hoursAgo, chance) };
  };
  // The identifiers come from the round's own novedades_ids, so the round and its reports point at
  // each other. Drawing new ones here would leave the round with references to nothing. The
  // position is that of the round's first checkpoint.
  const deRondas = rondas.all().flatMap(({ _id: ronda_id, un_id, rondero_employee_id, novedades_ids = [], fecha_inicio, puntos }) =>
    novedades_ids.map((_id): Novedad => {
      const [tipo, descripcion] = chance.pick(NOVEDADES);
      const base = { _id, ronda_id, un_id, reportante_employee_id: rondero_employee_id, gps: puntos?.[0]?.gps };
      return { ...common(fecha_inicio), ...base, tipo, descripcion };
    }),
  );
  // At most one report a visit, for the first post marked 'si', even if others are marked as well.
  // Its text is the one written down for that post.
  const deVisitas = supervisiones
    .all()
    .flatMap(({ _id: supervision_id, un_id, fecha, gps, supervisor_employee_id, puestos_inspeccionados }) => {
      const puesto = puestos_inspeccionados?.find(({ novedades }) => novedades === 'si');
      // Some were never sent: the phone had no signal.
      if (!puesto || chance.percent(8)) return [];
      const base = { _id: chance.id(), supervision_id, un_id, gps, reportante_employee_id: supervisor_employee_id };
      return [{ ...common(fecha), ...base, tipo: 'Supervisión', descripcion: puesto.novedades_descripcion } satisfies Novedad];
    });
  return [...deRondas, ...deVisitas];
}

export function seedCasos(around: Around): Casos {
  const novedades = daily<Novedad>(around, 'novedades', 10, (hoursAgo, { chance, site, guard, near }) => {
    // Kept in a variable because the identifier and the position must belong to the same site; a
    // second call could give another one.
    const unidad = site();
    const [tipo, descripcion] = chance.pick(NOVEDADES);
    // A post taken over in order is no danger.
    const isGrave = chance.percent(8) && tipo !== 'Cambio de turno';
    return {
      un_id: unidad._id,
      tipo,
      descripcion,
      severidad: isGrave ? 'grave' : null,
      sub_tipo: isGrave ? 'Requiere atención inmediata' : null,
      fecha: hoursFrom(around.now, -hoursAgo),
      created_at: hoursFrom(around.now, -hoursAgo),
      reportante_employee_id: guard(),
      gps: near(unidad),
      ...evidencia(around, chance),
      ...followUp(around.now, hoursAgo, chance),
    };
  });
  // Built like the shift reports, but with a title and a criticidad in place of severidad.
  const incidencias = daily<Incidencia>(around, 'incidencias', 3, (hoursAgo, { chance, site, guard, near }) => {
    const unidad = site();
    const [criticidad, titulo, descripcion] = chance.pick(INCIDENCIAS);
    return {
      un_id: unidad._id,
      tipo: 'Seguridad',
      criticidad,
      titulo,
      descripcion,
      fecha: hoursFrom(around.now, -hoursAgo),
      created_at: hoursFrom(around.now, -hoursAgo),
      reportante_employee_id: guard(),
      gps: near(unidad),
      ...evidencia(around, chance),
      ...followUp(around.now, hoursAgo, chance),
    };
  });
  // Positions 5, 42, 79 and so on up to 375 become serious and skip heredado, so they keep their
  // site and guard. The reports from rounds and visits are added after the mapping and are
  // therefore neither made serious nor stripped of their references.
  return {
    // Here and there a serious one waits that nobody has answered; the oldest came from another system.
    novedades: new Collection(() => [
      ...novedades.all().map((novedad, index) => (index % 37 === 5 && index < 400 ? grave(novedad) : heredado(around, novedad, index))),
      ...deRecorridos(around),
    ]),
    // Every third happens while somebody walks by.
    incidencias: new Collection(() => {
      const rondas = around.company.rondas.all();
      return incidencias.all().map((incidencia, index) => {
        // Takes the first round in the collection's order that began no later than the incident.
        // Comparing the dates as text works as long as both are ISO strings of the same form. An
        // incident without a date finds no round.
        const ronda = index % 3 === 1 ? rondas.find(({ fecha_inicio }) => fecha_inicio <= (incidencia.fecha ?? '')) : undefined;
        const { un_id, fecha_inicio: fecha, puntos } = ronda ?? {};
        if (!ronda) return heredado(around, incidencia, index);
        // Site, time and position all come from the round, as a mixture would put the incident
        // where the guard was not.
        return { ...incidencia, un_id, fecha, created_at: fecha, gps: puntos?.[0]?.gps ?? null };
      });
    }),
  };
}
