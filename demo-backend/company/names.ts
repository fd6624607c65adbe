/*
 * Holds lists of given names, surnames and neighbourhoods, cut from comma-separated text once,
 * when the module loads. The names of people stand in capitals; nombrePropio puts given names
 * before surnames, reads an absent half as empty text and leaves the casing to
 * capitalizePersonName. The helper for small tables cuts a text into rows and then into cells,
 * trimming the rows but not the single cells.
 */
import { capitalizePersonName } from '@core/names/capitalize';

/**
 * Commas alone part the entries, so "ROSA DEL PILAR" stays one name. A comma at the end of a list
 * would add an empty entry.
 */
const words = (text: string): string[] => text.trim().split(/\s*,\s*/);

export const HOMBRES = words(
  'ANDRÉS FELIPE, JHON JAIRO, CARLOS ALBERTO, ÓSCAR IVÁN, WILSON ANDRÉS, ÉDGAR ANTONIO, LUIS FERNANDO, JOSÉ LUIS, DIEGO ARMANDO, HÉCTOR FABIO, JORGE ELIÉCER, MIGUEL ÁNGEL, NELSON ENRIQUE, RUBÉN DARÍO, CRISTIAN CAMILO, BRAYAN STIVEN, GUSTAVO ADOLFO, ÁLVARO JOSÉ, FREDY ALEXANDER, YEISON DAVID, HAROLD, EFRAÍN, SEGUNDO',
);
export const MUJERES = words(
  'YULIANA ANDREA, LUZ MARINA, MARÍA FERNANDA, SANDRA MILENA, PAOLA XIMENA, LEIDY JOHANNA, DIANA CAROLINA, ANA LUCÍA, CLAUDIA PATRICIA, ROSA DEL PILAR, ÁNGELA MARÍA, GLORIA INÉS, YURI VANESSA, KAREN DAYANA, MARTHA CECILIA, BEATRIZ ELENA, NATALIA, FLOR ALBA, ÉRIKA, MARÍA DEL CARMEN',
);
export const APELLIDOS = words(
  'CAICEDO, RENTERÍA, MONTOYA, GIL, VALENCIA, OCORÓ, HURTADO, DE PEÑA, QUIÑONES, LUCUMÍ, ANGULO, BERMÚDEZ, ROJAS, CARABALÍ, TELLO, MUÑOZ, RIASCOS, ÑÁÑEZ, BURBANO, CASTILLO, MOSQUERA, DUARTE, DE LA TORRE, ZÚÑIGA, GÓMEZ, RODRÍGUEZ, MARTÍNEZ, LÓPEZ, ORDÓÑEZ, PATIÑO, BEDOYA, ARBOLEDA, MINA, VIVEROS, GARCÍA, PÉREZ, DE LOS RÍOS, ECHEVERRY, OSPINA, SALAZAR',
);
export const BARRIOS = words(
  'Siloé, El Guabal, Ciudad Córdoba, La Flora, Meléndez, Versalles, Chapinero, Kennedy, Laureles, Belén, La Esmeralda, Centro, San Fernando, Los Álamos',
);

/** A table in a text: a row a line, its cells parted by "|". */
export const lines = (text: string): string[][] =>
  text
    .trim()
    .split('\n')
    .map((line) => line.trim().split('|'));

/** A person's whole name, as every answer that names somebody has it: "Rosa de la Cruz". */
export const nombrePropio = ({ nombres, apellidos }: { nombres?: string | null; apellidos?: string | null }): string =>
  capitalizePersonName(`${nombres ?? ''} ${apellidos ?? ''}`);
