/*
 * Registers two groups of collection routes on the demo's own record lists, one for routes and one
 * for occasional escorts, under the same permissions and sort order. Each group passes a check
 * that either throws a refusal or returns the record to be stored, so what a user typed is brought
 * into its stored form there. Escorts also carry two computed values, requirements and mean
 * rating, worked out from the escort and from the services.
 */
import type { EscoltaExterno } from '@pages/escoltas/escolta-externo';
import type { RutaEscolta } from '@pages/escoltas/ruta-escolta';
import type { Demo } from '../../core/area';
import { collectionRoutes } from '../../core/collection';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { leerPuntos } from './puntos';
import { requisitosDe } from './requisitos';

/** Saved routes and occasional escorts: what orders are made of. */
export function registroRoutes(demo: Demo): void {
  const { rutasEscolta, escoltasExternos, serviciosEscolta } = demo.company;
  const shared = { read: 'escoltas.read', write: 'escoltas.update', sort: 'nombre' } as const;

  collectionRoutes<RutaEscolta>(demo, {
    ...shared,
    path: '/escoltas/rutas',
    records: rutasEscolta,
    fixed: ['puntos_txt'],
    check: (next) => {
      if (!textOf(next.nombre).trim()) throw refuse(400, 'Escriba el nombre de la ruta.', { code: 'nombre_required' });
      return { ...next, puntos: leerPuntos(next.puntos) };
    },
  });

  /** The mean of what clients said of the services that somebody escorted. */
  const calificacionDe = ({ _id }: EscoltaExterno): number | null => {
    // A service without a rating adds nothing to the list, so it doesn't pull the mean down. Stars
    // of 4, 5 and 5 give 14 / 3 = 4.67, shown as 4.7; with no stars the result is null, which also
    // avoids dividing by zero.
    const stars = serviciosEscolta
      .filter(({ escoltas }) => escoltas.some(({ externo_id }) => externo_id === _id))
      .flatMap(({ calificacion }) => calificacion?.estrellas ?? []);
    return stars.length ? Math.round((stars.reduce((sum, one) => sum + one, 0) / stars.length) * 10) / 10 : null;
  };

  collectionRoutes<EscoltaExterno>(demo, {
    ...shared,
    path: '/escoltas/externos',
    records: escoltasExternos,
    search: ['nombre', 'cedula', 'vehiculo.placa'],
    computed: { requisitos: (escolta) => requisitosDe(escolta), calificacion: calificacionDe },
    defaults: () => ({ activo: true, soportes: [] }),
    check: (next) => {
      // Only the digits are compared and stored: "1.020.304" becomes "1020304", so dots or spaces
      // can't hide a duplicate. Text without a digit counts as missing.
      const cedula = (next.cedula ?? '').replace(/\D/g, '');
      if (!next.nombre?.trim()) throw refuse(400, 'Escriba el nombre del escolta.', { code: 'nombre_required' });
      if (!cedula) throw refuse(400, 'Escriba la cédula del escolta.', { code: 'cedula_required' });
      // The record's own _id is left out, or saving an existing escort again would clash with
      // itself.
      if (escoltasExternos.find((other) => other._id !== next._id && other.cedula === cedula)) {
        throw refuse(409, 'Ya hay un escolta con esa cédula.', { code: 'duplicate' });
      }
      return { ...next, cedula };
    },
    // Refuses every removal, because services point to an escort by externo_id and calificacionDe
    // finds them that way.
    checkRemoval: () => {
      throw refuse(409, 'Un escolta no se borra: quítele la marca «Activo».');
    },
  });
}
