/*
 * Keeps the search profiles and settings for public tenders, and imitates the runs that fetch
 * them. A run is started by a request, ends on a timer a few seconds later, and then stores
 * made-up tenders or contracts and announces the change. The flag corriendo, shared by the routes
 * of this area, allows one run at a time and is reported with the settings. Profiles do not steer
 * a run: coincide is used when someone tries a profile against the tenders already stored.
 */
import { todayInColombia } from '@core/days/colombia';
import { foldForMatch } from '@core/lists/word-filter';
import { ConfigBusqueda, EstadoBusqueda, PerfilBusqueda, PruebaConexion, TipoBusqueda } from '@pages/licitaciones/perfil-busqueda';
import { abierta } from '@pages/licitaciones/licitacion';
import { Chance } from '../../company/chance';
import type { Company } from '../../company/company';
import { BUSQUEDA, contratoNuevo, LicitacionGuardada, procesoNuevo } from '../../company/licitaciones';
import { nitLlano } from '../../company/nit';
import type { Area } from '../../core/area';
import { collectionRoutes, newId } from '../../core/collection';
import { Fields, merge, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { readNumber, readOptional, text } from '../../core/typed';

/** So long a run takes, in seconds. */
const DURA = 6;

/** Entries of a list, parted by "|" as they are stored, or one on each line as they are edited. */
const entradas = (value: unknown): string[] =>
  textOf(value)
    .split(/[|\n]/)
    .map((entrada) => entrada.trim())
    .filter(Boolean);

/**
 * The settings are a single record under a fixed id.
 */
export const configDe = ({ configBusqueda }: Company): ConfigBusqueda => configBusqueda.need(BUSQUEDA);
export const nitsPropios = (company: Company): string[] => textOf(configDe(company).nit_propio).split(',').map(nitLlano).filter(Boolean);

/**
 * For each numeric setting, its label, lowest value and highest value, as readNumber takes them.
 */
const NUMEROS = {
  cada_horas: ['Buscar cada', 1, 24],
  dias_atras: ['Días hacia atrás', 7, 365],
  hora_alerta: ['Hora del aviso diario', 0, 23],
  contratos_meses: ['Meses de historia', 6, 60],
  vencer_dias: ['Por vencer', 30, 365],
  aviso_cierre_dias: ['Avisar cierre con', 1, 15],
} as const;

/** Whether a tender is one of those that a profile looks for. */
function coincide({ nombre, descripcion, departamento, modalidad, precio_base }: LicitacionGuardada, perfil: PerfilBusqueda): boolean {
  const texto = foldForMatch(`${nombre} ${descripcion ?? ''}`);
  // Accepts a single word, a list or nothing. A word is also found inside a longer one: "aseo"
  // matches "paseo".
  const hay = (lista: PerfilBusqueda['palabras']): boolean => [lista ?? []].flat().some((palabra) => texto.includes(foldForMatch(palabra)));
  const departamentos = [perfil.departamentos ?? []].flat().map(foldForMatch);
  // A missing limit becomes 0 or Infinity and so excludes nothing on its side. A tender without a
  // price counts as 0: it passes when there is no minimum and fails with one above 0.
  const [min, max] = [readOptional(perfil.cuantia_min, 'Mínimo') ?? 0, readOptional(perfil.cuantia_max, 'Máximo') ?? Infinity];
  // All the conditions must hold, and one left empty lets every tender through. An excluded word
  // rules a tender out even if it also has a wanted one.
  return (
    (!perfil.palabras?.length || hay(perfil.palabras)) &&
    !hay(perfil.excluir) &&
    (!departamentos.length || departamentos.includes(foldForMatch(departamento ?? ''))) &&
    (!perfil.modalidades?.length || perfil.modalidades.includes(modalidad ?? '')) &&
    (precio_base ?? 0) >= min &&
    (precio_base ?? 0) <= max
  );
}

/** What is searched for on the platform, and the runs that do it. */
export const busquedaArea: Area = (demo) => {
  const { api, company, events, timers } = demo;
  const { licitaciones, perfilesBusqueda, configBusqueda, busquedas, contratosPublicos } = company;
  // Kept in memory, not with the records, and one flag covers both kinds of run.
  let corriendo = false;

  collectionRoutes<PerfilBusqueda>(demo, {
    path: '/licitaciones/perfiles',
    records: perfilesBusqueda,
    read: 'licitaciones.config',
    write: 'licitaciones.config',
    sort: 'nombre',
    events: ['licitaciones:changed'],
    // Returns the profile in its stored form: the name tidied and each limit a number, or null
    // when there is none.
    check: (next) => {
      if (!text(next.nombre)) throw refuse(422, 'Escriba el nombre del perfil.', { code: 'name_missing' });
      const [cuantia_min, cuantia_max] = [
        readOptional(next.cuantia_min, 'Presupuesto mínimo'),
        readOptional(next.cuantia_max, 'Presupuesto máximo'),
      ];
      // The limits are compared only when both are given. Equal ones are allowed; 200 to 100 is
      // refused.
      if (cuantia_min !== null && cuantia_max !== null && cuantia_max < cuantia_min) {
        throw refuse(422, 'El presupuesto máximo es menor que el mínimo.', { code: 'bad_range' });
      }
      return { ...next, nombre: text(next.nombre), cuantia_min, cuantia_max };
    },
  });
  api.get('/licitaciones/perfiles/:id/probar', 'licitaciones.config', ({ params }) => {
    const perfil = perfilesBusqueda.need(params.id);
    const desde = Date.now() - 30 * 86_400_000;
    // Tries the profile on what is already stored, from one source and the last 30 days. It starts
    // no run and saves nothing.
    const suyas = licitaciones.filter((una) => una.fuente === 'secop2' && Date.parse(una.publicada) >= desde && coincide(una, perfil));
    return { ultimos_30_dias: suyas.length, abiertas: suyas.filter((una) => abierta(una)).length };
  });

  api.get('/licitaciones/config', 'licitaciones.read', (): EstadoBusqueda => {
    const [procesos, contratos] = [busquedas.get('procesos'), busquedas.get('contratos')];
    return { config: configDe(company), ultima: { procesos, contratos }, corriendo };
  });
  api.put('/licitaciones/config', 'licitaciones.config', ({ body }) => {
    // The body is laid over the stored settings, so a field that it leaves out keeps its value.
    const next: Fields = { ...merge(configBusqueda.need(BUSQUEDA), body) };
    // Read before anything is stored, so a number that readNumber refuses leaves the settings
    // untouched.
    const numeros = Object.entries(NUMEROS).map(([campo, [nombre, min, max]]) => [campo, readNumber(next[campo], nombre, { min, max })]);
    // Lists are edited one entry to a line and stored with bars: "aseo", a line break and "
    // vigilancia " become "aseo|vigilancia".
    const listas = ['unspsc', 'palabras', 'excluir'].map((campo) => [campo, entradas(next[campo]).join('|')]);
    // The order matters: the fixed id comes after the body's fields, so a request cannot move the
    // record, and the checked numbers and lists replace the raw ones.
    configBusqueda.put({ ...next, _id: BUSQUEDA, ...(Object.fromEntries([...numeros, ...listas]) as ConfigBusqueda) });
    events.emit('licitaciones:changed');
  });

  // One function for each kind of run. It stores what it "found" and returns the counts, of which
  // the number read is the new ones plus a fixed base: 3 new tenders give 383 read.
  const traer: Record<TipoBusqueda, () => { leidos: number; nuevos: number; cambios?: number }> = {
    procesos: () => {
      const chance = new Chance(newId());
      const nuevas = Array.from({ length: chance.whole(2, 5) }, () => procesoNuevo(chance, new Date(), chance.whole(90, 600)));
      // Given a new id, marked unread and published now, whatever the generator set for these.
      for (const una of nuevas) licitaciones.put({ ...una, _id: newId(), leida: false, publicada: new Date().toISOString() });
      return { leidos: 380 + nuevas.length, nuevos: nuevas.length, cambios: chance.whole(0, 12) };
    },
    contratos: () => {
      const chance = new Chance(newId());
      const nuevos = Array.from({ length: chance.whole(8, 20) }, () => contratoNuevo(chance, todayInColombia(), chance.whole(1, 6)));
      for (const uno of nuevos) contratosPublicos.put({ ...uno, _id: newId() });
      return { leidos: 1100 + nuevos.length, nuevos: nuevos.length };
    },
  };
  api.post('/licitaciones/sincronizar', 'licitaciones.config', ({ body }) => {
    const { tipo } = body;
    if (tipo !== 'procesos' && tipo !== 'contratos') throw refuse(422, 'Escoja qué buscar.', { code: 'bad_kind' });
    if (corriendo) throw refuse(409, 'Espere a que termine la búsqueda que ya está en curso.', { code: 'running' });
    // Raised before the timer starts, so a second request during the wait gets the 409 above, even
    // for the other kind.
    corriendo = true;
    const inicio_at = new Date().toISOString();
    // Recorded without an end, so the settings route can show a run that has begun.
    busquedas.put({ _id: tipo, inicio_at });
    events.emit('licitaciones:sync', { corriendo });
    timers.after(DURA, () => {
      // The call to traer is evaluated before the put, so the findings are already stored when the
      // run is written as finished. The flag falls before the events go out, so whoever reads
      // again on them sees no run in progress.
      busquedas.put({ _id: tipo, inicio_at, fin_at: new Date().toISOString(), ok: true, ...traer[tipo]() });
      corriendo = false;
      events.emit('licitaciones:sync', { corriendo });
      events.emit('licitaciones:changed');
    });
  });
  api.get('/licitaciones/conexion', 'licitaciones.config', (): PruebaConexion => {
    // Picks the latest published tender of that source, comparing the dates as text. With none,
    // the result is null and the answer carries no example.
    const ejemplo = licitaciones
      .filter(({ fuente }) => fuente === 'secop2')
      .reduce<LicitacionGuardada | null>((ultima, una) => (ultima && ultima.publicada > una.publicada ? ultima : una), null);
    // The outcome and the time are fixed: no connection is made here.
    return { ok: true, ms: 240, ejemplo: ejemplo && { entidad: ejemplo.entidad, nombre: ejemplo.nombre }, campos_faltantes: [] };
  });
};
