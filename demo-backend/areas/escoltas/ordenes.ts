/*
 * Turns what the office's form sends into a stored order, both for a new one and for a change.
 * `leerOrden` reads and checks everything before anything is saved, so a refusal leaves the store
 * as it was. `leerEscoltas` matches the rows against the escorts already stored, because their
 * tokens are the links in use. `respuesta` then compares the tokens before and after to tell
 * whether links have to go out.
 */
import { capitalizeUnitName } from '@core/names/capitalize';
import { instantOf } from '@core/days/days';
import { claveEscolta } from '@pages/escoltas/servicio-escolta';
import { numeroDeServicio } from '../../company/escoltas';
import type { EscoltaGuardado, ServicioGuardado } from '../../company/escoltas';
import type { Demo } from '../../core/area';
import { newToken } from '../../core/new-token';
import { Fields, isRecord, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { configDe } from './alarmas';
import { alDia, candidato } from './candidatos';
import { leerPuntos } from './puntos';
import { requisitosDe } from './requisitos';

/**
 * Text is split at commas, semicolons and line breaks, a list only item by item; blanks are
 * dropped. `A1, A2` gives two entries.
 */
const lista = (value: unknown): string[] =>
  (Array.isArray(value) ? value.map(textOf) : textOf(value).split(/[,;\n]/)).map((text) => text.trim()).filter(Boolean);

/**
 * Blank means not given and becomes null, while 0 stays 0. Negative numbers and words are refused.
 */
const cantidad = (value: unknown, name: string): number | null => {
  if (value === null || value === undefined || value === '') return null;
  const number = Number(value);
  if (!Number.isFinite(number) || number < 0) throw refuse(400, `${name} no es un valor válido.`);
  return number;
};

const MAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

/** Addresses for mails, as people type them: parted by commas. */
export function leerCorreos(value: unknown): string[] {
  const correos = lista(value);
  const malo = correos.find((correo) => !MAIL.test(correo));
  if (malo) throw refuse(400, `«${malo}» no es un correo.`, { code: 'bad_mail' });
  return correos;
}

/**
 * Blank gives null, and the caller decides whether that is allowed. The result is UTC in ISO form,
 * so two of them can be compared as text.
 */
function instante(value: unknown, name: string): string | null {
  if (!value) return null;
  const instant = instantOf(value);
  if (!instant) throw refuse(400, `${name} no es una fecha.`);
  return instant.toISOString();
}

/** Who rides: whoever was there keeps link, acceptance and checklist, and whoever is new gets a link. */
function leerEscoltas({ company }: Demo, value: unknown, stored: readonly EscoltaGuardado[]): EscoltaGuardado[] {
  const rows = (Array.isArray(value) ? value : []).filter(isRecord);
  const escoltas = rows.map((row): EscoltaGuardado => {
    const ids = { employee_id: textOf(row['employee_id']) || null, externo_id: textOf(row['externo_id']) || null };
    // The only fields of a known escort that the form may change.
    const ours = {
      placa: textOf(row['placa']).trim().toUpperCase() || null,
      valor: cantidad(row['valor'], 'El valor al escolta'),
      lider: row['lider'] === true,
    };
    const known = stored.find((escolta) => claveEscolta(escolta) === claveEscolta(ids));
    // The order matters: the stored row brings token and acceptance, `alDia` refreshes the
    // personal data, and the form's own fields win over both.
    if (known) return { ...known, ...alDia(company, known), ...ours };
    const found = candidato(company, ids);
    if (!found) throw refuse(400, 'Uno de los escoltas ya no está disponible. Búsquelo de nuevo.', { code: 'escolta_missing' });
    // Only somebody new is held to this. Whoever is already in the order stays when a requirement
    // lapses, and `respuesta` just warns of it.
    if (configDe(company).exigir_requisitos && found.requisitos && !found.requisitos.ok) {
      throw refuse(409, `${found.nombre} tiene requisitos vencidos: ${found.requisitos.falta?.join(' · ') ?? ''}.`, { code: 'requisitos' });
    }
    const { nombre, celular, tipo } = found;
    return { ...ids, tipo, nombre, celular, ...ours, token: newToken() };
  });
  if (new Set(escoltas.map(claveEscolta)).size < escoltas.length) throw refuse(400, 'Un escolta está dos veces en la orden.');
  // The office takes a hand-over back by taking out who got the service: whoever gave it rides on.
  const isOut = ({ relevado_por }: EscoltaGuardado): boolean =>
    !!relevado_por && !escoltas.some((one) => claveEscolta(one) === relevado_por);
  // True when the stored leader is no longer in the order. Whoever rides on after an undone
  // hand-over then gets the lead, though his row says `lider: false`.
  const led = stored.some((one) => one.lider && !escoltas.some((escolta) => escolta.token === one.token));
  return escoltas.map((escolta) =>
    isOut(escolta) ? { ...escolta, relevado_at: null, relevado_por: null, lider: !!escolta.lider || led } : escolta,
  );
}

/** An order out of what the form sends. */
function leerOrden(
  demo: Demo,
  body: Fields,
  stored?: ServicioGuardado,
): Omit<ServicioGuardado, '_id' | 'numero' | 'estado' | 'created_at'> {
  const { clientesFacturacion } = demo.company;
  const text = (name: string): string | null => textOf(body[name]).trim() || null;
  const cliente_id = text('cliente_id');
  const cliente = clientesFacturacion.get(cliente_id ?? '');
  // The registered client's name comes first, then the typed one. The stored name serves only
  // while the order keeps the same client, so a changed client can't inherit it.
  const cliente_nombre =
    (cliente && capitalizeUnitName(cliente.nombre)) ??
    text('cliente_nombre') ??
    (cliente_id && stored?.cliente_id === cliente_id ? stored.cliente_nombre : null);
  if (!cliente_nombre) throw refuse(400, 'Escoja el cliente o escriba su nombre.', { code: 'cliente_required' });
  const [origen, destino] = [text('origen'), text('destino')];
  if (!origen || !destino) throw refuse(400, 'Escriba el origen y el destino.', { code: 'ruta_required' });
  const salida_programada = instante(body['salida_programada'], 'La salida');
  if (!salida_programada) throw refuse(400, 'Indique la salida.', { code: 'salida_required' });
  const llegada_estimada = instante(body['llegada_estimada'], 'La llegada estimada');
  if (llegada_estimada && llegada_estimada < salida_programada) throw refuse(400, 'La llegada estimada es anterior a la salida.');

  const vehiculo = isRecord(body['vehiculo']) ? body['vehiculo'] : {};
  const temperatura = isRecord(body['temperatura']) ? body['temperatura'] : {};
  // Not `cantidad`, because temperatures may be below zero.
  const grados = (name: string): number | null => (typeof temperatura[name] === 'number' ? temperatura[name] : null);
  // For `reporte_cada_min` a 0 counts as not given: the configured interval applies, and 30 if
  // there is none.
  return {
    tipo: text('tipo'),
    cliente_id: cliente_id ?? null,
    cliente_nombre,
    ruta_id: text('ruta_id'),
    origen,
    destino,
    puntos: leerPuntos(body['puntos']),
    reporte_cada_min: cantidad(body['reporte_cada_min'], 'El tiempo entre reportes') || configDe(demo.company).reporte_cada_min || 30,
    salida_programada,
    llegada_estimada,
    valor_cliente: cantidad(body['valor_cliente'], 'El valor para el cliente'),
    vehiculo: {
      ...Object.fromEntries(
        ['descripcion', 'transportadora', 'conductor', 'celular', 'manifiesto'].map((name) => [name, textOf(vehiculo[name]).trim()]),
      ),
      placa: textOf(vehiculo['placa']).trim().toUpperCase(),
    },
    carga: text('carga'),
    precintos: lista(body['precintos']),
    temperatura: {
      activo: temperatura['activo'] === true,
      cada_min: cantidad(temperatura['cada_min'], 'El tiempo entre temperaturas'),
      min: grados('min'),
      max: grados('max'),
    },
    escoltas: leerEscoltas(demo, body['escoltas'], stored?.escoltas ?? []),
    correos_informe: leerCorreos(body['correos_informe']),
    observaciones: text('observaciones'),
  };
}

/** What the office is told after a save: `enlaces` only where somebody new gets a link. */
function respuesta({ company, link }: Demo, { numero, escoltas }: ServicioGuardado, before: readonly EscoltaGuardado[]) {
  // Warnings only, they don't stop the save. Whoever handed over is left out.
  const avisos = escoltas.flatMap(({ externo_id, nombre, relevado_at }) => {
    const externo = company.escoltasExternos.get(externo_id ?? '');
    const { falta = [] } = externo && !relevado_at ? requisitosDe(externo) : {};
    return falta.length ? [`${nombre}: ${falta.join(', ')}`] : [];
  });
  // A token that wasn't there before means a new link. Then everybody still riding is listed, with
  // the token only inside the link.
  const isNew = escoltas.some(({ token }) => !before.some((escolta) => escolta.token === token));
  const enlaces = escoltas
    .filter(({ relevado_at }) => !relevado_at)
    .map(({ token, ...escolta }) => ({ ...alDia(company, escolta), enlace: link(`/escolta?t=${token}`) }));
  return { numero, avisos, ...(isNew ? { enlaces } : {}) };
}

export function programar(demo: Demo, body: Fields): object {
  const { serviciosEscolta } = demo.company;
  const orden = leerOrden(demo, body);
  const year = new Date().getFullYear();
  // The counter is the third part of the number. The highest of all years is taken, so it doesn't
  // start again in January; the first order gets 1.
  const last = Math.max(0, ...serviciosEscolta.all().map(({ numero }) => Number(numero.split('-')[2])));
  const servicio = serviciosEscolta.add({
    ...orden,
    numero: numeroDeServicio(year, last + 1),
    estado: 'programado',
    created_at: new Date().toISOString(),
  });
  // Compared with an empty list, every escort is new, so the links go out.
  return respuesta(demo, servicio, []);
}

export function cambiarOrden(demo: Demo, stored: ServicioGuardado, body: Fields): object {
  // Number, state and creation time aren't part of what `leerOrden` returns and stay as stored.
  const servicio = demo.company.serviciosEscolta.update(stored._id, leerOrden(demo, body, stored));
  return respuesta(demo, servicio, stored.escoltas);
}
