/*
 * Holds a fixed set of roads as ordered places with coordinates, and turns a distance ridden into
 * a position on one of them. lugarEnCamino and largoDe both measure legs with kmEntre, so a
 * distance equal to largoDe comes out at the last place. The tables write latitude before
 * longitude, the reverse of the pair that haversineKm takes, and kmEntre does the swap.
 */
import { haversineKm } from '@pages/tracking-gps/recorrido';
import { lines } from './names';

/* The roads on which escorts ride. */

interface Lugar {
  nombre: string;
  lat: number;
  lng: number;
}

export interface Camino {
  nombre: string;
  lugares: Lugar[];
}

const lugares = (table: string): Lugar[] => lines(table).map(([nombre = '', lat, lng]) => ({ nombre, lat: Number(lat), lng: Number(lng) }));

export const CAMINOS: readonly Camino[] = [
  {
    nombre: 'Puerto de Buenaventura – Yumbo',
    lugares: lugares(`
      Buenaventura|3.8801|-77.0197
      Cisneros|3.7833|-76.7667
      Peaje Loboguerrero|3.7644|-76.6617
      Dagua|3.6569|-76.6886
      Kilómetro 18|3.5167|-76.6167
      Yumbo|3.5852|-76.4956`),
  },
  {
    nombre: 'Cali – Bogotá por La Línea',
    lugares: lugares(`
      Cali|3.4516|-76.532
      Buga|3.9009|-76.2978
      La Paila|4.3167|-76.0667
      Armenia|4.5339|-75.6811
      Túnel de La Línea|4.5333|-75.55
      Ibagué|4.4389|-75.2322
      Melgar|4.2047|-74.6408
      Bogotá|4.711|-74.0721`),
  },
  {
    nombre: 'Yumbo – Popayán',
    lugares: lugares(`
      Yumbo|3.5852|-76.4956
      Jamundí|3.2607|-76.5394
      Santander de Quilichao|3.0095|-76.4838
      Piendamó|2.6417|-76.5278
      Popayán|2.4419|-76.6063`),
  },
  {
    nombre: 'Medellín – Pereira',
    lugares: lugares(`
      Medellín|6.2518|-75.5636
      La Pintada|5.7486|-75.6075
      Supía|5.4497|-75.6519
      Chinchiná|4.9825|-75.6036
      Pereira|4.8133|-75.6961`),
  },
  {
    nombre: 'Cartagena – Barranquilla',
    lugares: lugares(`
      Cartagena|10.391|-75.4794
      Peaje Marahuaco|10.4667|-75.42
      Santa Verónica|10.87|-75.08
      Barranquilla|10.9685|-74.7813`),
  },
];

export interface Punto {
  lat: number;
  lng: number;
}

/** Kilometres between two places, as the crow flies. */
export const kmEntre = (a: Punto, b: Punto): number => haversineKm([a.lng, a.lat], [b.lng, b.lat]);

/** Where somebody is after so many kilometres; beyond the end, at the end. */
export function lugarEnCamino({ lugares: puntos }: Camino, km: number): Punto {
  // What remains of the distance after the legs already passed. On Yumbo – Popayán the first leg
  // is about 36 km, so 50 km leaves about 14 for the leg that starts in Jamundí.
  let left = km;
  for (const [index, punto] of puntos.entries()) {
    const next = puntos[index + 1];
    if (!next) return { lat: punto.lat, lng: punto.lng };
    const length = kmEntre(punto, next);
    if (left < length) {
      // A negative distance gives 0, the start of the road. The bend is zero at both ends of a
      // leg, so legs join without a jump; halfway it is 1 × sin(4.5) × 0.006, about -0.0059
      // degrees.
      const share = Math.max(0, left / length);
      // Roads bend.
      const bend = Math.sin(share * Math.PI) * Math.sin(share * 9) * 0.006;
      return { lat: punto.lat + (next.lat - punto.lat) * share + bend, lng: punto.lng + (next.lng - punto.lng) * share - bend };
    }
    left -= length;
  }
  // Reached only for a road without places, as the last place returns from inside the loop.
  return { lat: 0, lng: 0 };
}

/**
 * The last place is measured to itself and adds 0; a road without places is 0 km long.
 */
export const largoDe = ({ lugares: puntos }: Camino): number =>
  puntos.reduce((sum, punto, index) => sum + kmEntre(punto, puntos[index + 1] ?? punto), 0);
