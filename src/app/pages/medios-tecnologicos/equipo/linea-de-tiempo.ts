/*
 * Merges the maintenance work and the field reports of one asset into a single list of events.
 * Each source has its own function that brings a record into the common shape, with codes already
 * replaced by labels and the body cut into runs of text. The last function calls both and sorts
 * the result by date. Nothing is read or stored here: the records and the label functions come
 * from the caller.
 */
import { instantOf } from '@core/days/days';
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, recordOf } from '@core/names/references';
import { groupedNumber } from '@core/names/words';
import type { ClaseEstado, HojaDeVidaMedio } from '../medio-tecnologico';
import type { NombresMedios } from '../nombres-medios';
import { estadoReporte, ReporteDeMedio } from '../reporte-campo';
import { claseEstadoRequerimiento, IntervencionDeMedio } from '../requerimiento-medio';

/** A run of text; people's own words are never markup. */
export interface Tramo {
  texto: string;
  fuerte?: boolean;
}

/**
 * One entry of the timeline, in the same shape for both sources, so that they can be sorted and
 * shown together.
 */
export interface Suceso {
  key: string;
  tipo: 'mantenimiento' | 'reporte';
  fecha: string | null | undefined;
  consecutivo: string;
  estado: string;
  clase: ClaseEstado;
  cuerpo: Tramo[];
  repuestos: string[];
  persona: string;
  acta?: string | null;
}

type Nombres = Pick<NombresMedios, 'actividadLabel' | 'estadoReqLabel' | 'reporteCausaLabel' | 'reporteTipoLabel' | 'resultadoLabel'>;
/**
 * Gives a list of one part or of none, so that an empty text, once spread, leaves no stray dash.
 */
const plano = (texto: string | null | undefined): Tramo[][] => (texto ? [[{ texto }]] : []);
/** As everywhere else on the screen, though personnel files keep their names in capitals. */
const nombreDe = (persona: IntervencionDeMedio['tecnico_employee_id'], escrito: string | null | undefined): string =>
  recordOf(persona) ? capitalizePersonName(fullNameOf(persona, '')) : (escrito ?? '');
/** The parts one after another, a dash between them. */
const unidos = (partes: readonly Tramo[][]): Tramo[] => partes.flatMap((parte, index) => (index ? [{ texto: ' — ' }, ...parte] : parte));

function mantenimiento(hecho: IntervencionDeMedio, nombres: Nombres): Suceso {
  // An intervention may come without its line for this asset; its body then falls back on a fixed
  // sentence.
  const { actividades, diagnostico, trabajo_realizado, resultado, repuestos } = hecho.linea ?? {};
  const partes = [
    ...(actividades?.length ? [[{ texto: actividades.map(nombres.actividadLabel).join(' · '), fuerte: true }]] : []),
    ...plano(diagnostico),
    ...plano(trabajo_realizado),
    ...(resultado ? [[{ texto: 'Resultado: ' }, { texto: nombres.resultadoLabel(resultado), fuerte: true }]] : []),
  ];
  // The date is that of the work, else of the closing, else of the request. The prefix of the key
  // keeps it apart from a report with the same id.
  return {
    key: `m-${hecho._id}`,
    tipo: 'mantenimiento',
    fecha: hecho.fecha_ejecucion || hecho.fecha_cierre || hecho.fecha_solicitud,
    consecutivo: hecho.consecutivo,
    estado: nombres.estadoReqLabel(hecho.estado),
    clase: claseEstadoRequerimiento(hecho.estado),
    cuerpo: partes.length ? unidos(partes) : [{ texto: 'Intervención registrada.' }],
    repuestos: (repuestos ?? []).map(({ elemento, cantidad }) => (cantidad ? `${elemento} × ${groupedNumber(cantidad)}` : elemento)),
    persona: nombreDe(hecho.tecnico_employee_id, hecho.tecnico_nombre),
    acta: hecho.acta_url,
  };
}

function reporte(dicho: ReporteDeMedio, nombres: Nombres): Suceso {
  const { tipo, causa, descripcion } = dicho.item ?? {};
  // Any state other than pending or discarded is shown as dealt with.
  const { label: estado, clase } = estadoReporte(['pendiente', 'descartado'].includes(dicho.estado) ? dicho.estado : 'gestionado');
  const que: Tramo[] = [
    { texto: 'Reportado desde el puesto: ' },
    { texto: nombres.reporteTipoLabel(tipo), fuerte: true },
    ...(causa ? [{ texto: ` (${nombres.reporteCausaLabel(causa)})` }] : []),
  ];
  return {
    key: `r-${dicho._id}`,
    tipo: 'reporte',
    fecha: dicho.fecha,
    consecutivo: '',
    estado,
    clase,
    cuerpo: unidos([que, ...plano(descripcion)]),
    repuestos: [],
    persona: nombreDe(dicho.supervisor_employee_id, dicho.supervisor_nombre),
  };
}

/** Everything that happened to an asset, the newest first; what has no day stands last. */
export function lineaDeTiempo({ historial, reportes }: Pick<HojaDeVidaMedio, 'historial' | 'reportes'>, nombres: Nombres): Suceso[] {
  // An event without a readable date counts as infinitely old, which puts it at the end.
  const cuando = ({ fecha }: Suceso): number => instantOf(fecha)?.getTime() ?? -Infinity;
  const sucesos = [...historial.map((hecho) => mantenimiento(hecho, nombres)), ...reportes.map((dicho) => reporte(dicho, nombres))];
  // Equal times are caught first because two undated events would give -Infinity minus -Infinity,
  // which is NaN and no valid order. Events that tie keep their order, maintenance before reports.
  return sucesos.sort((a, b) => (cuando(a) === cuando(b) ? 0 : cuando(b) - cuando(a)));
}
