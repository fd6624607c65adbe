/*
 * Builds the content of the map's balloons as DOM elements, one balloon for a site and one for an
 * event. Both exported builders choose the texts and hand them to a shared frame, which sets
 * badge, title and subtitle before the remaining lines. Whatever was typed into the data enters
 * through `append` or `textContent`, so angle brackets in a name show up as characters.
 */
import { dayOrInstant } from '@core/days/days';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { counted } from '@core/names/words';
import { AZUL, esSedeEducativa, EventoRiesgo, fuenteDe, SedeRiesgo, tipoLabel } from './riesgo';

/* What the balloons of the map say. Texts are text, never markup. */

const linea = (className: string, ...content: (string | Node)[]): HTMLElement => {
  // `append` turns a string into a text node, and that keeps the rule above; `innerHTML` here
  // would break it.
  const element = document.createElement('div');
  element.className = className;
  element.append(...content);
  return element;
};

const dato = (label: string, text: string): HTMLElement => {
  const bold = document.createElement('b');
  bold.textContent = label;
  return linea('', bold, ` ${text}`);
};

const nota = (text: string): HTMLElement => linea('mt-1 text-xs text-surface-500', text);

/**
 * An empty title falls back to "Sin título", while an empty subtitle adds no line, so the position
 * of the later lines depends on it.
 */
function globo(badge: string, color: string, titulo: string, subtitulo: string, ...resto: readonly HTMLElement[]): HTMLElement {
  const mark = linea('mb-1 inline-block rounded px-1.5 py-0.5 text-[0.65rem] font-semibold text-white uppercase', badge);
  mark.style.background = color;
  const lines = subtitulo ? [linea('text-surface-500', subtitulo)] : [];
  return linea('space-y-0.5', mark, linea('text-sm font-semibold', titulo || 'Sin título'), ...lines, ...resto);
}

/**
 * Missing parts go before the join, so a site with only a town gives "Cali" without a dash, and
 * one with neither gives an empty string.
 */
export function lugarDe({ municipio, departamento }: SedeRiesgo): string {
  return [municipio, departamento].filter(Boolean).map(capitalizePersonName).join(' — ');
}

export function globoSede(sede: SedeRiesgo, eventos: number): HTMLElement {
  const { nombre, direccion, tipo, estado } = sede;
  return globo(
    esSedeEducativa(sede) ? 'Sede educativa' : 'Sede',
    AZUL,
    capitalizeUnitName(nombre),
    lugarDe(sede),
    ...(direccion ? [linea('', capitalizePersonName(direccion))] : []),
    ...(tipo ? [dato('Tipo de sede:', tipoLabel(tipo))] : []),
    dato('En este período:', eventos ? counted(eventos, 'evento', 'eventos') : 'sin eventos'),
    ...(estado === 'deshabilitada' ? [nota('Esta sede está deshabilitada: ya no se cuida.')] : []),
  );
}

export function globoEvento({ fuente, tipo, un_nombre, fecha, descripcion, origen_gps }: EventoRiesgo): HTMLElement {
  const { label, color } = fuenteDe(fuente);
  // Without a usable date `dia` is undefined and the filter below drops it together with its
  // separator.
  const dia = dayOrInstant(fecha)?.toLocaleDateString('es-CO');
  return globo(
    label,
    color,
    tipo ? capitalizePersonName(tipo) : 'Evento',
    [capitalizeUnitName(un_nombre), dia].filter(Boolean).join(' · '),
    ...(descripcion ? [linea('', descripcion)] : []),
    ...(origen_gps === 'sede' ? [nota('Ubicado en el punto de la sede: el dispositivo no capturó coordenadas.')] : []),
  );
}
