/*
 * Builds the elements that the map's balloon shows, one kind for a person's last report and one
 * for a site. Both are put together by element(), which appends strings as text nodes, so a name
 * with angle brackets shows as typed. Each call returns a new, detached element and keeps no
 * state; MapaTracking puts it into its popup and asks for another when the report changes.
 */
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { rolIcono } from './dibujos';
import { bateriaPct, clock, isStale, kmh, personName, PosicionEnVivo, ROLE_STYLES, roleKeyOf } from './persona-en-vivo';
import { UnPin } from './presencia';

/* What the balloons of the map say. Texts are text, never markup. */

const element = (name: string, ...content: (string | Node)[]): HTMLElement => {
  const made = document.createElement('div');
  made.className = name;
  made.append(...content);
  return made;
};
const withIcon = (icon: string, text: string, low = false): HTMLElement => {
  const sign = document.createElement('i');
  sign.className = `pi ${icon}`;
  return element(low ? 'ficha-dato es-baja' : 'ficha-dato', sign, text);
};

/**
 * The caller works out `unidad`, but it only shows when the report carries a `un_id`.
 */
export function fichaPersona(person: PosicionEnVivo, unidad: string, now: number): HTMLElement {
  const key = roleKeyOf(person.role);
  const { label, color, fg, text, chipBg } = ROLE_STYLES[key];
  const face = element('ficha-cara');
  face.style.cssText = `background: ${color}; color: ${fg}`;
  if (person.avatar_url) {
    const photo = document.createElement('img');
    photo.src = person.avatar_url;
    photo.alt = '';
    face.append(photo);
  } else {
    // innerHTML gets only the drawing for one of the four role keys, no text from the report.
    face.innerHTML = rolIcono(key, 22);
  }
  const chip = element('ficha-rol', label.toUpperCase());
  chip.style.cssText = `background: ${chipBg}; color: ${text}`;

  const battery = bateriaPct(person.battery);
  const speed = kmh(person);
  const facts = element('ficha-datos', withIcon('pi-clock', clock(person.ts)));
  // Compared with null because 0 is a reading too. A battery of 0.15 becomes 15 and is marked low;
  // 20 is not.
  if (battery !== null) facts.append(withIcon('pi-bolt', `${battery}%`, battery < 20));
  if (speed !== null) facts.append(withIcon('pi-gauge', `${speed.toLocaleString('es-CO')} km/h`));

  const name = document.createElement('b');
  name.textContent = unidad;
  const lines = element('ficha-lineas', element('ficha-nombre', personName(person)), chip, facts);
  lines.append(person.un_id ? element('ficha-un', 'EN: ', name) : element('ficha-un', 'Sin marcación'));
  // Without a readable `ts` there is no age, so this notice stays away and the clock above reads a
  // dash.
  if (isStale(person, now)) lines.append(element('ficha-aviso', `Sin señal desde ${clock(person.ts)}`));
  if (person.mock) lines.append(element('ficha-aviso', 'UBICACIÓN SIMULADA — el punto no es real'));
  return element('ficha', face, lines);
}

export function fichaUnidad({ nombre, tipo, direccion, ciudad }: UnPin): HTMLElement {
  const lines = element('ficha-lineas', element('ficha-nombre', capitalizeUnitName(nombre) || '—'));
  if (tipo) lines.append(element('ficha-rol es-tipo', capitalizePersonName(tipo)));
  if (direccion) lines.append(withIcon('pi-map', direccion));
  if (ciudad) lines.append(withIcon('pi-map-marker', capitalizePersonName(ciudad)));
  return element('ficha', lines);
}
