/*
 * Completes the business units with guards, supervisors and equipment, then builds what is filed
 * under them: changes, documents and QR codes. The first half writes into the `unidades` it was
 * given, whereas the second returns new collections whose rows carry the unit's `un_id`. Positions
 * in the list of units, not chance, decide which ones stay empty and how many QR codes each has,
 * so these cases are there for any draw.
 */
import type { Empleado } from '@company/empleado';
import type { ElementoIntendencia, UnidadNegocio } from '@company/unidad-negocio';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import type { EventoHistorialUn, TipoEventoUn } from '@pages/unidades-negocio/actividad-un';
import type { CodigoQr } from '@pages/unidades-negocio/qr/codigo-qr';
import type { EntradaRepositorio } from '@pages/unidades-negocio/repositorio/entrada-repositorio';
import { Collection } from '../core/collection';
import { legacyQr, sealQr } from '../core/qr-cipher';
import type { Catalogues } from './catalogues';
import { Chance } from './chance';
import { dayFrom, hoursFrom } from './days';

/** What hangs under a site knows whose it is. */
export type DeUnidad<T> = T & { un_id: string };

export interface SiteFiles {
  cambiosUn: Collection<DeUnidad<EventoHistorialUn & { tipo: TipoEventoUn }>>;
  documentosUn: Collection<DeUnidad<EntradaRepositorio>>;
  codigosQr: Collection<CodigoQr & { activo?: boolean }>;
}

const NOTAS = [
  'Se revisó y funciona bien.',
  'La batería dura menos de una hora; se pide cambio.',
  'Se envió a mantenimiento con el supervisor de zona.',
  'Se dañó con la lluvia del fin de semana. Queda en la portería mientras llega el reemplazo.',
];
/**
 * A unit gets the first few of these, from none to all, so one with two documents has the contract
 * and the plans. The plans come with two files, the second marked as an annex.
 */
const DOCUMENTOS = [
  ['Contrato firmado', 'Con sus anexos y la póliza de cumplimiento.'],
  ['Planos de la unidad', 'Accesos, cámaras y recorrido de las rondas.'],
  ['Acta de inicio del servicio', ''],
  ['Directorio de residentes', 'Lo actualiza la administración cada trimestre.'],
] as const;
/**
 * A unit has as many of these as its position modulo 5, besides its own code: the one at position
 * 3 has the first three, and the one at position 5 has none.
 */
const PUNTOS = ['Acceso principal', 'Parqueadero norte', 'Zona social', 'Cuarto eléctrico'];
const AUTOR = 'Claudia Patricia Ospina Salazar';

/** Gives the sites their people and items, and what was filed about them. */
export function seedSiteFiles(
  now: Date,
  unidades: Collection<UnidadNegocio>,
  empleados: readonly Empleado[],
  { tiposIntendencia }: Pick<Catalogues, 'tiposIntendencia'>,
  archivo: string,
): SiteFiles {
  const chance = new Chance('archivos-un');
  const working = empleados.filter(({ estado }) => estado === 'activo');
  const guards = working.filter(({ accesos_apps }) => accesos_apps?.vl_rondero);
  // The set removes people drawn twice, so the result may be shorter than `count`.
  const some = (count: number): string[] => [...new Set(Array.from({ length: count }, () => chance.pick(guards)._id))];
  const tipos = tiposIntendencia.all();
  // Every document shares this one file; only names and sizes differ.
  const pdf = { url: archivo, mime: 'application/pdf' };

  // Without a delivery date there is no one who delivered it either: the person is drawn all the
  // same, but `entrega &&` turns id and name into null.
  const elemento = (index: number): ElementoIntendencia => {
    const { _id: tipo_id, nombre } = chance.pick(tipos);
    const quien = chance.pick(working);
    // The first ones are older than the question who handed them over.
    const entrega = index === 0 && chance.percent(30) ? null : dayFrom(now, -chance.whole(20, 700));
    // Three of the five entries are the good state, which makes it the commonest.
    const estado = chance.pick(['bueno', 'bueno', 'bueno', 'regular', 'malo'] as const);
    // Notes go back 90, 60 and 30 days, shifted by an hour for each further item, and all of them
    // repeat the item's present state.
    return {
      _id: chance.id(),
      consecutivo: index + 1,
      tipo_id,
      nombre,
      estado,
      activo_fijo: chance.percent(40) ? String(chance.whole(10_000, 99_999)) : '',
      entregado_por_employee_id: entrega && quien._id,
      entregado_por_nombre: entrega && capitalizePersonName(`${quien.nombres} ${quien.apellidos}`),
      fecha_entrega: entrega,
      observaciones: Array.from({ length: chance.percent(35) ? chance.whole(1, 3) : 0 }, (_, nota) => ({
        _id: chance.id(),
        texto: chance.pick(NOTAS),
        autor_nombre: AUTOR,
        fecha: hoursFrom(now, -24 * (90 - nota * 30) + index),
        estado_en_ese_momento: estado,
      })),
    };
  };

  for (const [index, unidad] of unidades.all().entries()) {
    // Positions 5, 16, 27 and so on have no people and no equipment, to show a unit that nobody
    // has filled in.
    const bare = index % 11 === 5;
    const suyos = guards.filter(({ un_id }) => idOf(un_id) === unidad._id).map(({ _id }) => _id);
    // Every third guard of the unit makes rounds and the others mind the door, so nobody does
    // both. Of five guards, places 0 and 3 go to `ronderos` and 1, 2 and 4 to `porteros`.
    unidades.put({
      ...unidad,
      ronderos: bare ? [] : suyos.filter((_, place) => place % 3 === 0),
      porteros: bare ? [] : suyos.filter((_, place) => place % 3 > 0),
      supervisores: bare ? [] : some(1),
      intendencia: bare ? [] : Array.from({ length: chance.whole(2, 6) }, (_, item) => elemento(item)),
      intendencia_actualizado_en: bare ? null : hoursFrom(now, -chance.whole(30, 3000)),
    });
  }

  const all = unidades.all();
  return {
    cambiosUn: new Collection(
      all.flatMap(({ _id: un_id, created_at, estado }) => {
        const cambio = (tipo: TipoEventoUn, descripcion: string, when: string) => ({
          _id: chance.id(),
          un_id,
          tipo,
          descripcion,
          actor_nombre: AUTOR,
          created_at: when,
        });
        // The first two entries and the edit exist for every unit; the last one appears just for
        // those that are disabled, so the history agrees with `estado`.
        return [
          cambio('creada', 'Se creó la unidad.', created_at ?? hoursFrom(now, -9000)),
          cambio(
            'admin_externo_actualizado',
            'Administrador externo: antes nadie; ahora el que figura en el contrato.',
            hoursFrom(now, -1900),
          ),
          cambio('editada', 'Se actualizó: dirección, punto GPS.', hoursFrom(now, -chance.whole(40, 700))),
          ...(estado === 'deshabilitada'
            ? [cambio('deshabilitada', 'Se deshabilitó la unidad.', hoursFrom(now, -chance.whole(50, 900)))]
            : []),
        ];
      }),
    ),
    documentosUn: new Collection(
      all.flatMap(({ _id: un_id }) =>
        DOCUMENTOS.slice(0, chance.whole(0, DOCUMENTOS.length)).map(([titulo, descripcion], index) => ({
          _id: chance.id(),
          un_id,
          titulo,
          descripcion,
          archivos: Array.from({ length: index === 1 ? 2 : 1 }, (_, file) => ({
            ...pdf,
            nombre: `${titulo}${file ? ' (anexo)' : ''}.pdf`,
            tamano: chance.whole(40_000, 4_000_000),
          })),
          subido_por_nombre: AUTOR,
          subido_en: hoursFrom(now, -chance.whole(30, 5000)),
        })),
      ),
    ),
    codigosQr: new Collection(
      all.flatMap(({ _id: un_id }, site) =>
        [null, ...PUNTOS.slice(0, site % 5)].map((nombre_ronda, index) => {
          // The oldest codes are still of the first format.
          const version = site % 3 === 0 && index < 2 ? 1 : 2;
          // The ranges don't overlap: the first format is at least 9000 hours old and the second
          // at most 6000.
          const created_at = hoursFrom(now, -chance.whole(version === 1 ? 9000 : 200, version === 1 ? 15_000 : 6000));
          // Goes both into the row and into the sealed text, together with the creation time.
          // Changing one of them later without sealing again would leave the code saying something
          // else than its record.
          const named = { un_id, tipo: nombre_ronda ? ('punto' as const) : ('un' as const), ...(nombre_ronda ? { nombre_ronda } : {}) };
          return {
            _id: chance.id(),
            ...named,
            version,
            key_id: version === 2 ? 1 : null,
            cipher_text: (version === 2 ? sealQr : legacyQr)({ ...named, ts: created_at }),
            created_at,
            ultimo_uso: chance.percent(80) ? hoursFrom(now, -chance.whole(1, 150)) : null,
          };
        }),
      ),
    ),
  };
}
