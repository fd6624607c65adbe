import { alphabetically } from './alphabet';
import { textOf } from './words';

interface Pais {
  codigo: string;
  iso: string;
  pais: string;
}

/** Dial codes in the order in which they are tried: the longer ones first. */
const PAISES_INDICATIVO: readonly Pais[] = [
  { codigo: '593', iso: 'EC', pais: 'Ecuador' },
  { codigo: '591', iso: 'BO', pais: 'Bolivia' },
  { codigo: '595', iso: 'PY', pais: 'Paraguay' },
  { codigo: '598', iso: 'UY', pais: 'Uruguay' },
  { codigo: '507', iso: 'PA', pais: 'Panamá' },
  { codigo: '506', iso: 'CR', pais: 'Costa Rica' },
  { codigo: '502', iso: 'GT', pais: 'Guatemala' },
  { codigo: '503', iso: 'SV', pais: 'El Salvador' },
  { codigo: '504', iso: 'HN', pais: 'Honduras' },
  { codigo: '505', iso: 'NI', pais: 'Nicaragua' },
  { codigo: '809', iso: 'DO', pais: 'República Dominicana' },
  { codigo: '351', iso: 'PT', pais: 'Portugal' },
  { codigo: '57', iso: 'CO', pais: 'Colombia' },
  { codigo: '58', iso: 'VE', pais: 'Venezuela' },
  { codigo: '56', iso: 'CL', pais: 'Chile' },
  { codigo: '55', iso: 'BR', pais: 'Brasil' },
  { codigo: '54', iso: 'AR', pais: 'Argentina' },
  { codigo: '52', iso: 'MX', pais: 'México' },
  { codigo: '51', iso: 'PE', pais: 'Perú' },
  { codigo: '34', iso: 'ES', pais: 'España' },
  { codigo: '39', iso: 'IT', pais: 'Italia' },
  { codigo: '33', iso: 'FR', pais: 'Francia' },
  { codigo: '49', iso: 'DE', pais: 'Alemania' },
  { codigo: '44', iso: 'GB', pais: 'Reino Unido' },
  { codigo: '1', iso: 'US', pais: 'Estados Unidos' },
];

/** A national number has at least so many digits after its dial code. */
const SHORTEST_NATIONAL = 6;
const WHITE_FLAG = '\u{1F3F3}\uFE0F';

export interface PhoneParts {
  /** The text held a digit. */
  hay: boolean;
  /** "+57", or empty when no dial code was recognised. */
  indicativo: string;
  iso: string;
  pais: string;
  bandera: string;
  /** The national digits in groups. */
  nacional: string;
  /** The number for display. */
  completo: string;
  /** Every digit, in order. */
  crudo: string;
}

/** A phone number typed in any form: +57 310 555 0123 → Colombia, 310 555 0123. */
export function phoneParts(value: unknown): PhoneParts {
  const crudo = textOf(value).replace(/\D/g, '');
  if (!crudo) return { hay: false, indicativo: '', iso: '', pais: '', bandera: '', nacional: '', completo: '', crudo };
  const country = PAISES_INDICATIVO.find(({ codigo }) => crudo.startsWith(codigo) && crudo.length >= codigo.length + SHORTEST_NATIONAL);
  if (!country) {
    const nacional = groupPhoneDigits(crudo);
    return { hay: true, indicativo: '', iso: '', pais: '', bandera: WHITE_FLAG, nacional, completo: `+${crudo}`, crudo };
  }
  const { codigo, iso, pais } = country;
  const nacional = groupPhoneDigits(crudo.slice(codigo.length));
  return { hay: true, indicativo: `+${codigo}`, iso, pais, bandera: flagEmoji(iso), nacional, completo: `+${codigo} ${nacional}`, crudo };
}

/** Dial code and national digits, typed beside a chosen country. What begins with "+" is the whole number, whatever was chosen. */
export function typedPhone(codigo: string, typed: string): { codigo: string; nacional: string } {
  const { crudo, indicativo } = phoneParts(typed);
  if (!typed.trim().startsWith('+')) return { codigo, nacional: crudo };
  const own = indicativo.slice(1);
  return { codigo: own, nacional: crudo.slice(own.length) };
}

function groupPhoneDigits(digits: string): string {
  if (digits.length < 8) return digits;
  if (digits.length === 8) return digits.replace(/\d{4}/, '$& ');
  if (digits.length === 10) return digits.replace(/(\d{3})(\d{3})/, '$1 $2 ');
  return digits.replace(/\d{3}(?=\d)/g, '$& ');
}

function flagEmoji(iso: string): string {
  return String.fromCodePoint(...Array.from(iso, (letter) => 0x1f1e6 + letter.charCodeAt(0) - 'A'.charCodeAt(0)));
}

export interface OpcionIndicativo {
  label: string;
  /** The dial code without "+". */
  value: string;
  bandera: string;
  pais: string;
}

/** Dial codes for pickers, Colombia first. */
export const OPCIONES_INDICATIVO: readonly OpcionIndicativo[] = [...PAISES_INDICATIVO]
  .sort((a, b) => Number(b.iso === 'CO') - Number(a.iso === 'CO') || alphabetically(a.pais, b.pais))
  .map(({ codigo, iso, pais }) => ({ label: `${flagEmoji(iso)}  ${pais}  +${codigo}`, value: codigo, bandera: flagEmoji(iso), pais }));
