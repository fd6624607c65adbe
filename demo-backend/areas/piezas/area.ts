/*
 * Serves a short list of offices that whoever is signed in may read and change, searched by name
 * and city and sorted by name.
 */
import type { Oficina } from '@pages/piezas/oficinas/oficina';
import type { Area } from '../../core/area';
import { Collection, collectionRoutes } from '../../core/collection';

/**
 * The closed office has no telefono, so whatever shows these records must cope with its absence.
 */
const OFICINAS: readonly Oficina[] = [
  { _id: 'of-cali', nombre: 'Sede principal', ciudad: 'Cali', telefono: '602 485 1200', estado: 'abierta' },
  { _id: 'of-bogota', nombre: 'Chapinero', ciudad: 'Bogotá', telefono: '601 745 3300', estado: 'abierta' },
  { _id: 'of-popayan', nombre: 'Centro histórico', ciudad: 'Popayán', estado: 'cerrada' },
];

/** The example area of the page of pieces. */
export const area: Area = (demo) => {
  // The Collection is built inside the area, so each demo that starts gets one of its own.
  collectionRoutes(demo, {
    path: '/piezas/oficinas',
    records: new Collection(OFICINAS),
    search: ['nombre', 'ciudad'],
    sort: 'nombre',
    read: 'signed in',
    write: 'signed in',
  });
};
