import type { EstadoUnidad, UnidadNegocio } from '@company/unidad-negocio';
import type { Question } from '@core/messages/questions';
import { capitalizeUnitName } from '@core/names/capitalize';

/** How it is told that a site got into a state, or didn't. */
export const CAMBIOS_DE_ESTADO = {
  activa: { hecho: 'UN reactivada.', fallo: 'No fue posible reactivar la UN.' },
  deshabilitada: { hecho: 'UN deshabilitada.', fallo: 'No fue posible deshabilitar la UN.' },
} as const satisfies Record<EstadoUnidad, { hecho: string; fallo: string }>;

/** Asked before a site is archived, or taken back into operation. */
export function preguntaDeEstado({ nombre }: UnidadNegocio, estado: EstadoUnidad): Question {
  const name = capitalizeUnitName(nombre);
  return estado === 'activa'
    ? {
        header: 'Reactivar UN',
        message: `¿Seguro que deseas reactivar "${name}"? Volverá a estar disponible en operación.`,
        icon: 'pi-refresh',
        accept: 'Sí, reactivar',
      }
    : {
        header: 'Deshabilitar UN',
        message: `¿Seguro que deseas deshabilitar "${name}"? Quedará archivada y no aparecerá en operación. Puedes reactivarla luego.`,
        icon: 'pi-ban',
        accept: 'Sí, deshabilitar',
        danger: true,
      };
}
