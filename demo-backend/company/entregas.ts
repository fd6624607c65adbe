/*
 * Builds made-up handover records of guard posts. The callback given to `daily` turns an age in
 * hours and a few drawing helpers into one record, without its `_id`. One draw, `caso`, settles
 * the type, the receiver and the second signature together, so these fields never contradict each
 * other.
 */
import type { EntregaPuesto, PuntoEntrega, VerificacionArma } from '@pages/entrega-puesto/entrega-puesto';
import type { Collection } from '../core/collection';
import type { Around } from './company';
import { hoursFrom } from './days';
import { daily } from './diary';

/**
 * The order counts: a checklist takes items from the front, so the first ones turn up most often.
 */
const ITEMS = ['Linterna', 'Radio de comunicaciones', 'Libro de minutas', 'Llaves de la portería', 'Aseo del puesto', 'Celular del puesto'];
const NOTAS = [
  'Recibo sin novedad.',
  'Queda pendiente la entrega de un paquete para el 502.',
  'La batería del radio dura poco.\nSe pidió cambio.',
];

/** Who takes over from whom, at what time of day it happens to be. */
export function seedEntregas(around: Around): { entregas: Collection<EntregaPuesto> } {
  const { now, fotos } = around;
  return {
    entregas: daily(around, 'entregas', 14, (hoursAgo, { chance, site, guard }): Omit<EntregaPuesto, '_id'> => {
      // Repetition is the weight: six of the eight entries are 'relevo', one each is left for the
      // other two.
      const caso = chance.pick(['relevo', 'relevo', 'relevo', 'relevo', 'relevo', 'relevo', 'cierre', 'sin_asignacion'] as const);
      const arma = (): VerificacionArma => {
        const coincide = chance.percent(92);
        // The count follows `coincide`: 6 of 6 when it matches, 5 of 6 when it does not.
        return { presente: true, coincide, municion_esperada: 6, municion_verificada: coincide ? 6 : 5 };
      };
      const checklist = ITEMS.slice(0, chance.whole(3, 6)).map((item): PuntoEntrega => {
        const ok = chance.percent(92);
        return { item, ok: chance.percent(4) ? null : ok, observacion: ok ? null : 'Falta o está dañado.' };
      });
      // The age in hours serves as the percentage, up to 75: a handover 10 hours old has a 10
      // percent chance of an evaluation, one 200 hours old 75. The evaluation is dated at half the
      // age, so it falls between handover and now.
      const evaluada = chance.percent(Math.min(75, hoursAgo));
      const un_id = site()._id;
      const entrega = guard();
      // Only 'relevo' has a receiver and a second signature. 'sin_asignacion' keeps the type
      // 'entrega' and is told apart by its flag.
      return {
        fecha: hoursFrom(now, -hoursAgo),
        tipo: caso === 'cierre' ? 'cierre_sin_relevo' : 'entrega',
        un_id,
        entrega_employee_id: entrega,
        recibe_employee_id: caso === 'relevo' ? guard(entrega) : null,
        sin_asignacion: caso === 'sin_asignacion',
        objetos_destino: caso === 'cierre' ? chance.pick(['puesto', 'saliente', 'administracion', null]) : null,
        checklist: chance.percent(90) ? checklist : [],
        armamento_verificacion: chance.percent(25) ? [arma()] : [],
        novedades: chance.percent(55) ? chance.pick(NOTAS) : null,
        audio_url: chance.percent(10) ? chance.pick(fotos.voz) : null,
        audio_duracion_seg: 4,
        firmas: { entrega_url: chance.pick(fotos.firma), recibe_url: caso === 'relevo' ? chance.pick(fotos.firma) : null },
        evaluacion: evaluada
          ? {
              comentario: chance.pick(['Entrega completa.', 'Falta detallar el estado del radio.', 'Bien diligenciada.']),
              evaluador_nombre: chance.percent(80) ? 'HÉCTOR FABIO ARBOLEDA MINA' : null,
              fecha: hoursFrom(now, -hoursAgo / 2),
            }
          : null,
      };
    }),
  };
}
