import type { UnidadNegocio } from '@pages/unidades-negocio/unidad-negocio';
import { Collection } from '../core/collection';
import { Catalogues, LUGARES, SEDES } from './catalogues';
import { Chance } from './chance';
import { dayFrom } from './days';

const NOMBRES: Readonly<Record<string, string>> = {
  residencial: `CR Los Cámbulos, CR Mirador del Río, CR Altos de Ciudad Jardín, Edificio Torre Andina PH, CR Guayacanes, CR La Alborada,
    Edificio Balcones del Mar PH, CR Portal de Santa Bárbara, CR El Refugio, CR Quintas de San Joaquín, Edificio Mónaco PH, CR Samanes`,
  comercial: `CC Plaza Norte, Supermercado La Ceiba, CC Unicentro Pacífico, Almacén El Tornillo SAS, Hotel Estelar del Puerto, Terminal de Carga`,
  industrial: `Ingenio San Carlos, Laboratorios Farmandes SA, Bodegas del Yumbo, Zona Franca Palmaseca, Planta Cervecería del Valle`,
  educativo: `Colegio Antonio Nariño, IE La Merced, Universidad del Litoral, IE Santa Librada, Jardín Infantil Pequeños Sabios CDI`,
  salud: `Clínica Nuestra Señora del Pilar, IPS Salud Integral, Hospital San Rafael`,
  oficial: `Palacio de Justicia, Alcaldía de Popayán, Emcali Planta Puerto Mallarino`,
};

/** Sixty sites that the company protects, in the cities where it works. */
export function seedUnits(now: Date, { tiposUnidad, ciudades }: Catalogues): Collection<UnidadNegocio> {
  const chance = new Chance('unidades');
  const nombres = Object.entries(NOMBRES).flatMap(([tipo, texto]) => texto.split(/,\s+/).map((nombre) => ({ tipo, nombre })));
  return new Collection(
    Array.from({ length: 60 }, (_, index) => {
      const { tipo, nombre } = nombres[index % nombres.length] ?? { tipo: '', nombre: '' };
      const lugar = chance.percent(40) ? 0 : chance.whole(0, SEDES - 1);
      const { municipio = '', departamento = '', punto = [0, 0] } = LUGARES[lugar] ?? {};
      const inicio = -chance.whole(60, 1500);
      return {
        _id: chance.id(),
        created_at: dayFrom(now, inicio),
        // The second of a name stands in another part of town.
        nombre: (index < nombres.length ? nombre : `${nombre} ${chance.pick(['II', 'Norte', 'Sur', 'Etapa 2'])}`).toLocaleUpperCase(
          'es-CO',
        ),
        codigo: `UN-${String(index + 1).padStart(3, '0')}`,
        tipo,
        tipo_id: tiposUnidad.find(({ slug }) => slug === tipo)?._id,
        direccion: `Cl ${chance.whole(1, 98)} # ${chance.whole(1, 120)}-${chance.whole(1, 99)}`,
        ciudad_id: ciudades.find((ciudad) => ciudad.municipio === municipio)?._id,
        ciudad_centro_trabajo: `${municipio} - ${departamento}`,
        gps_punto: { type: 'Point', coordinates: [punto[0] + (chance.next() - 0.5) / 12, punto[1] + (chance.next() - 0.5) / 12] },
        fecha_inicio_contrato: dayFrom(now, inicio),
        estado: chance.percent(88) ? 'activa' : 'deshabilitada',
      };
    }),
  );
}
