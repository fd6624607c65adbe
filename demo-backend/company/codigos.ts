import { randomInt } from 'node:crypto';
import type { Chance } from './chance';

/** People dictate codes over the phone: without 0 and O, 1 and I. */
const LETRAS = '23456789ABCDEFGHJKLMNPQRSTUVWXYZ';
export const newCode = (length: number, chance?: Chance): string =>
  Array.from({ length }, () => LETRAS.charAt(chance ? chance.whole(0, LETRAS.length - 1) : randomInt(LETRAS.length))).join('');

export const codigoDeCaso = (numero: number): string => `CE-${String(numero).padStart(4, '0')}`;
