/*
 * Works out the alarms of a service from its stored reports and positions, the settings and the
 * time now. seguimientoDe gathers the data, causasDe collects the causes, and alarmasDe gives each
 * an identifier, drops what was attended and appends the attended ones. Open alarms aren't stored
 * here, so the same cause must lead to the same identifier on each call. A cause is either a fact,
 * marked by hecho, or a state, known by the moment it began to count.
 */
import { nowInColombia } from '@core/days/colombia';
import { groupedNumber } from '@core/names/words';
import type { ConfigEscoltas } from '@pages/escoltas/config-escoltas';
import { AlarmaEscolta, enRuta, TipoAlarma } from '@pages/escoltas/servicio-escolta';
import { createHash } from 'node:crypto';
import type { Company } from '../../company/company';
import { CONFIG_ID, PosicionEscolta, ReporteGuardado, ServicioGuardado } from '../../company/escoltas';
import { conPasos, desvioDe, porHora, quietoDesde, recorridoDe } from './recorrido';
import { requisitosDe } from './requisitos';

const MINUTE = 60_000;
/** Stars with which a client wasn't served well. */
const BAJA = 2;

/**
 * Read anew on each call, so a changed limit counts from the next calculation on.
 */
export const configDe = ({ configEscoltas }: Company): ConfigEscoltas => configEscoltas.need(CONFIG_ID);

/** By which reports the control room knows that all is well. */
export const DE_RUTINA = ['inicio', 'transito', 'detencion', 'reanuda', 'novedad'];

export interface Seguimiento {
  /**
   * In time order; findLast relies on this to get the newest of a type.
   */
  reportes: readonly ReporteGuardado[];
  line: readonly PosicionEscolta[];
  /**
   * Null until a routine report has come in; the wait then counts from the start of the service.
   */
  ultimo_reporte_at: string | null;
}

export function seguimientoDe({ reportesEscolta, trazasEscolta }: Company, servicio: ServicioGuardado): Seguimiento {
  const own = ({ servicio_id }: { servicio_id: string }): boolean => servicio_id === servicio._id;
  const reportes = reportesEscolta.filter(own).sort(porHora);
  // Other types don't reset the wait: with 'transito' at 10:00 and 'temperatura' at 10:20 this
  // gives 10:00.
  const ultimo_reporte_at = reportes.findLast(({ tipo }) => DE_RUTINA.includes(tipo))?.at ?? null;
  return { reportes, line: recorridoDe(servicio, trazasEscolta.filter(own)), ultimo_reporte_at };
}

interface Causa {
  tipo: TipoAlarma;
  texto: string;
  /**
   * When the fact happened, or when the state passed its limit.
   */
  at: string;
  /** The one thing that happened. Without it the alarm is a state, which counts as one since `at`. */
  hecho?: string;
}

const clock = (at: string): string => nowInColombia(Date.parse(at)).slice(11);
/**
 * toISOString gives one fixed UTC form, which the comparison with atendida_at as text in alarmasDe
 * counts on.
 */
const later = (at: string, minutes: number): string => new Date(Date.parse(at) + minutes * MINUTE).toISOString();

/** What was reported, and calls for somebody. */
function hechosDe({ reportes }: Seguimiento, { temperatura }: ServicioGuardado): Causa[] {
  // A report gives one alarm at most, since the first test that fits returns: a panic with a
  // failed checklist is a panic. Its _id serves as hecho, so it stays the same alarm on each call.
  return reportes.flatMap(({ _id: hecho, tipo, at, autor, subtipo, texto, valor, checklist = [], precintos_ok, lugar }): Causa[] => {
    const alarm = (kind: TipoAlarma, text: string): Causa[] => [{ tipo: kind, texto: text, at, hecho }];
    // A missing limit leaves that side open. With just a max of 8, a reading of 8 passes and 9
    // raises the alarm.
    const [min, max] = [temperatura?.min ?? -Infinity, temperatura?.max ?? Infinity];
    const malos = checklist.filter(({ cumple }) => !cumple).map(({ item }) => item);
    if (tipo === 'panico') {
      const donde = lugar ? ` Estaba en ${lugar.lat.toFixed(5)}, ${lugar.lng.toFixed(5)}.` : '';
      return alarm('panico', `${autor ?? 'El escolta'} activó el botón de pánico.${donde}`);
    }
    if (tipo === 'novedad') return alarm('novedad', [subtipo, texto].filter(Boolean).join(': ') || 'El escolta reportó una novedad.');
    if (tipo === 'relevo') return alarm('relevo', `${texto ?? ''} Envíele su enlace.`.trim());
    if (malos.length) return alarm('preoperativo', `No cumple: ${malos.join(' · ')}`);
    // Compared with false itself, because a report that says nothing of the seals has undefined
    // here and is no alarm.
    if (precintos_ok === false) return alarm('precintos', 'Los precintos llegaron con novedad.');
    if (tipo === 'temperatura' && typeof valor === 'number' && (valor < min || valor > max)) {
      return alarm('temperatura', `La carga está a ${groupedNumber(valor)} °C.`);
    }
    return [];
  });
}

/** What lasts while a vehicle is on the road. */
function estadosDe(company: Company, servicio: ServicioGuardado, { reportes, line, ultimo_reporte_at }: Seguimiento, now: number): Causa[] {
  const { sin_posicion_min, tolerancia_min, detenido_min, desvio_m } = configDe(company);
  const { inicio_at, reporte_cada_min, estado, temperatura, puntos } = servicio;
  // Without a start time now stands in, so a wait counted from it hasn't run out.
  const inicio = inicio_at ?? new Date(now).toISOString();
  const causas: Causa[] = [];
  /** From the moment on at which it has lasted too long. */
  const tooLong = (tipo: TipoAlarma, since: string, minutes: number, texto: string, until = now): void => {
    // The moment the limit was passed, not the one when the wait began: last seen at 10:00 with 20
    // minutes allowed gives 10:20. It stays put on later calls as long as nothing new comes in,
    // and so does the identifier.
    const at = later(since, minutes);
    if (Date.parse(at) <= until) causas.push({ tipo, texto, at });
  };

  const last = line.at(-1);
  const visto = last?.at ?? inicio;
  tooLong('sin_posicion', visto, sin_posicion_min || 20, `El celular no envía la posición desde las ${clock(visto)}.`);

  // An interval of 0 falls back to 30, while a tolerance of 0 is kept as it is. After a report at
  // 10:00, with 30 and 5 minutes, the text names 10:30 and the alarm starts at 10:35.
  const [reportado, cada, tolerancia] = [ultimo_reporte_at ?? inicio, reporte_cada_min || 30, tolerancia_min ?? 0];
  tooLong('sin_reporte', reportado, cada + tolerancia, `El reporte de las ${clock(later(reportado, cada))} no ha llegado.`);

  const quieto = estado === 'en_curso' ? quietoDesde(line) : null;
  if (last && quieto) {
    const texto = `El vehículo no se mueve desde las ${clock(quieto)}.`;
    // Measured up to the last position and not up to now: once the phone is silent nobody knows
    // whether the vehicle still stands, and 'sin_posicion' covers that.
    tooLong('detenido', quieto, detenido_min || 25, texto, Date.parse(last.at));
  }

  const pasos = conPasos(puntos, line);
  const off = last ? desvioDe(pasos, last) : null;
  // A desvio_m of 0 or none switches this alarm off, unlike the minutes above, which fall back to
  // a default.
  if (last && off !== null && desvio_m && off > desvio_m) {
    // Finds the last position within the limit; the next one is where the vehicle left the route,
    // so the alarm keeps its start while it stays outside. If none was inside, the index is -1 and
    // the first position is taken.
    const inside = line.findLastIndex((position) => (desvioDe(pasos, position) ?? 0) <= desvio_m);
    causas.push({ tipo: 'fuera_ruta', texto: `El vehículo está a ${groupedNumber(off)} m de la ruta.`, at: (line[inside + 1] ?? last).at });
  }

  if (temperatura?.activo && temperatura.cada_min) {
    const medida = reportes.findLast(({ tipo }) => tipo === 'temperatura')?.at ?? inicio;
    const texto = `Falta la temperatura de las ${clock(later(medida, temperatura.cada_min))}.`;
    tooLong('temperatura', medida, temperatura.cada_min + tolerancia, texto);
  }

  if (!reportes.some(({ tipo }) => tipo === 'preoperativo')) {
    // The fixed hecho makes this a fact: once attended, it doesn't come back for this service.
    causas.push({ tipo: 'preoperativo', texto: 'El servicio inició sin preoperativo.', at: inicio, hecho: 'sin-preoperativo' });
  }
  return causas;
}

/** An escort who shouldn't ride. */
function requisitosPendientes({ escoltasExternos }: Company, { escoltas, created_at }: ServicioGuardado): Causa[] {
  return escoltas.flatMap(({ externo_id, nombre, relevado_at }): Causa[] => {
    const externo = escoltasExternos.get(externo_id ?? '');
    // Escorts already relieved, and those with no file among the occasional ones, have nothing to
    // be missing.
    const falta = externo && !relevado_at ? (requisitosDe(externo).falta ?? []) : [];
    const texto = `${nombre}: ${falta.join(' · ')}`;
    // With the text as hecho, a change in what is missing makes a new alarm, even if the earlier
    // one was attended.
    return falta.length ? [{ tipo: 'requisitos', texto, at: created_at, hecho: texto }] : [];
  });
}

function causasDe(company: Company, servicio: ServicioGuardado, seguimiento: Seguimiento, now: number): Causa[] {
  const { estado, calificacion, fin_at, _id } = servicio;
  const hechos = hechosDe(seguimiento, servicio);
  // Once a service is over, panic is the one report that still calls for somebody.
  const causas = estado === 'finalizado' || estado === 'cancelado' ? hechos.filter(({ tipo }) => tipo === 'panico') : hechos;
  if (enRuta(estado)) causas.push(...estadosDe(company, servicio, seguimiento, now));
  if (enRuta(estado) || estado === 'programado') causas.push(...requisitosPendientes(company, servicio));
  // One or two stars raise it. The service's own _id is the hecho, so there is one such alarm per
  // service.
  if (calificacion?.estrellas && calificacion.estrellas <= BAJA) {
    const texto = [`El cliente dio ${calificacion.estrellas} de 5 estrellas`, calificacion.comentario].filter(Boolean).join(': ');
    causas.push({ tipo: 'calificacion', texto, at: fin_at ?? '', hecho: _id });
  }
  return causas;
}

/** Panic first, and then the newest. */
export const porUrgencia = (one: AlarmaEscolta, other: AlarmaEscolta): number =>
  Number(other.tipo === 'panico') - Number(one.tipo === 'panico') || porHora(other, one);

/**
 * The alarms of a service at this moment, panic first and then the newest, and after them those that were attended.
 * An attended one comes back only with a new cause: something else that happened, or a state that began later.
 */
export function alarmasDe(
  company: Company,
  servicio: ServicioGuardado,
  seguimiento = seguimientoDe(company, servicio),
  now = Date.now(),
): (AlarmaEscolta & { abierta: boolean })[] {
  const atendidas = company.alarmasAtendidas.filter(({ servicio_id }) => servicio_id === servicio._id);
  // An attended fact is matched by its identifier, a state also by type and time. With 'detenido'
  // attended at 10:30, one that counts from 10:25 stays away and one from 11:00 opens again.
  const abiertas = causasDe(company, servicio, seguimiento, now)
    .map(({ hecho, ...causa }) => {
      const key = [servicio._id, causa.tipo, hecho ?? causa.at].join('|');
      return { ...causa, hecho, _id: createHash('sha256').update(key).digest('hex').slice(0, 24), abierta: true };
    })
    .filter(
      ({ _id, tipo, at, hecho }) =>
        !atendidas.some((atendida) => atendida._id === _id || (!hecho && atendida.tipo === tipo && atendida.atendida_at >= at)),
    )
    .map(({ hecho: _hecho, ...alarma }) => alarma)
    .sort(porUrgencia);
  // Attended alarms follow in their stored order, so even an attended panic stands behind the open
  // ones.
  return [...abiertas, ...atendidas.map(({ _id, tipo, texto, at }) => ({ _id, tipo, texto, at, abierta: false }))];
}
