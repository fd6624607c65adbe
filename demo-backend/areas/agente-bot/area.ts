import type { Area } from '../../core/area';
import { rutasConversaciones } from './conversaciones';
import { rutasContactos } from './contactos';
import { rutasCuenta } from './cuenta';
import { rutasEmbudos } from './embudos';
import { lineaDe } from './linea';
import { rutasSaber } from './saber';

/** The messaging line with its assistant. Whoever may read it may also answer and set it up. */
export const area: Area = (demo) => {
  const linea = lineaDe(demo);
  rutasConversaciones(demo, linea);
  rutasContactos(demo, linea);
  rutasEmbudos(demo, linea);
  rutasSaber(demo);
  rutasCuenta(demo);
};
