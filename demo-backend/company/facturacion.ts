import { toIsoDay } from '@core/days/days';
import { idOf } from '@core/names/references';
import type { ClienteFacturacion, ConceptoFacturacion } from '@pages/facturacion/cliente-facturacion';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom } from './days';
import { APELLIDOS, MUJERES } from './names';

/** Who is billed each month. */
export interface Facturacion {
  clientesFacturacion: Collection<ClienteFacturacion>;
}

const SERVICIOS = [
  ['Servicio de vigilancia 24h · Portería', 18_400_000],
  ['Servicio de vigilancia 12h diurna · Recepción', 9_250_000],
  ['Servicio de vigilancia 12h nocturna · Ronda', 10_600_000],
  ['Monitoreo de alarmas y CCTV', 1_480_000],
] as const;

export function seedFacturacion({ now, unidades, ciudades }: Around): Facturacion {
  return {
    clientesFacturacion: new Collection(() => {
      const chance = new Chance('clientes-facturacion');
      const concepto = (index: number, desde: string): ConceptoFacturacion => {
        const [descripcion, valor] = SERVICIOS[index % SERVICIOS.length] ?? SERVICIOS[0];
        return {
          _id: chance.id(),
          descripcion,
          cantidad: chance.percent(25) ? 2 : 1,
          valor_mensual: valor + chance.whole(-8, 12) * 50_000,
          fecha_inicio: desde,
        };
      };
      return unidades
        .filter(({ estado }) => estado === 'activa')
        .slice(0, 22)
        .map((unidad, index) => {
          const desde = toIsoDay(dayFrom(now, -chance.whole(60, 900)));
          const conceptos = Array.from({ length: chance.whole(1, 3) }, (_, place) => concepto(index + place, desde));
          // One service has ended: it is billed no more.
          if (index === 4) conceptos.push({ ...concepto(3, desde), fecha_fin: toIsoDay(dayFrom(now, -20)) });
          return {
            _id: chance.id(),
            nombre: unidad.nombre,
            nit: `${chance.whole(800, 901)}.${chance.whole(100, 999)}.${chance.whole(100, 999)}-${chance.whole(0, 9)}`,
            direccion: unidad.direccion,
            ciudad: ciudades.get(idOf(unidad.ciudad_id) ?? '')?.municipio ?? 'Cali',
            un_id: unidad._id,
            un_nombre: unidad.nombre,
            contacto_nombre: `${chance.pick(MUJERES)} ${chance.pick(APELLIDOS)}`,
            contacto_telefono: `31${chance.whole(0, 9)} ${chance.whole(200, 999)} ${chance.whole(1000, 9999)}`,
            contacto_correo: `pagos${index + 1}@cliente.example`,
            dias_pago: index % 5 ? null : 45,
            activo: index !== 7,
            conceptos,
          };
        });
    }),
  };
}
