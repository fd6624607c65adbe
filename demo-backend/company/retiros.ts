/*
 * Builds the demo's employee exits, together with the reasons, the clearance items and the
 * settings for their documents. sembrar lines up active employees as exits under way and inactive
 * ones as closed exits, then turns each row into a record. The state of the row and the end date
 * of the contract come first, and the reason, the dates, the clearance and the payment follow from
 * them. All rows share one Chance, so the order of rows and of draws decides who gets what.
 */
import type { ConceptoPazSalvo, ConfigDocumentosRetiro, EstadoRetiro, RetiroForm } from '@pages/retiros/retiro';
import { diaDe } from './ausencias';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';
import { NIT } from './nit';

interface Motivo {
  nombre: string;
  /** What the contract that ends says. */
  enContrato: string;
  /**
   * Present or absent, never false.
   */
  indemniza?: true;
}

/**
 * The keys are what an exit stores as its motivo. The contract's wording can't be turned back into
 * one key: 'TERMINACIÓN UNILATERAL' and 'OTRO' stand for two reasons each.
 */
export const MOTIVOS_DE_RETIRO: Readonly<Record<string, Motivo>> = {
  renuncia_voluntaria: { nombre: 'Renuncia voluntaria', enContrato: 'RENUNCIA' },
  sin_justa_causa: { nombre: 'Terminación sin justa causa', enContrato: 'TERMINACIÓN UNILATERAL', indemniza: true },
  justa_causa: { nombre: 'Terminación con justa causa', enContrato: 'TERMINACIÓN POR JUSTA CAUSA' },
  fin_obra: { nombre: 'Fin de la obra o labor', enContrato: 'FIN DE OBRA' },
  vencimiento_termino: { nombre: 'Vencimiento del término fijo', enContrato: 'OTRO' },
  periodo_prueba: { nombre: 'Terminación en período de prueba', enContrato: 'TERMINACIÓN UNILATERAL' },
  mutuo_acuerdo: { nombre: 'Mutuo acuerdo', enContrato: 'OTRO' },
  pension: { nombre: 'Reconocimiento de pensión', enContrato: 'PENSIÓN' },
  fallecimiento: { nombre: 'Fallecimiento', enContrato: 'FALLECIMIENTO' },
};

/** What everybody hands in or settles. */
export const CONCEPTOS_PAZ_Y_SALVO = [
  'Uniformes y dotación',
  'Carné y credencial de la Superintendencia',
  'Armamento y munición',
  'Radio, celular y otros equipos',
  'Llaves y consignas del puesto',
  'Libranzas y préstamos',
];

/**
 * The clearance items are declared anew because a stored one has an _id of its own.
 */
export interface RetiroGuardado extends Omit<RetiroForm, 'paz_y_salvo'> {
  _id: string;
  employee_id: string;
  paz_y_salvo: (ConceptoPazSalvo & { _id: string })[];
  estado: EstadoRetiro;
  created_at?: string;
  renuncia_url?: string | null;
  pago_soporte_url?: string | null;
  cerrado_por_nombre?: string;
  cerrado_en?: string;
  anulado_por_nombre?: string;
  anulado_en?: string;
  motivo_anulacion?: string;
}

export interface Retiros {
  retiros: Collection<RetiroGuardado>;
  configRetiros: Collection<ConfigDocumentosRetiro & { _id: string }>;
}

export const CONFIG_RETIROS = 'retiros';
const CLAUDIA = 'Claudia Patricia Ospina Salazar';

/** Some who are leaving, and the last ones who left: when and why, their contracts say. */
function sembrar({ now, empleados, archivo }: Around): RetiroGuardado[] {
  const chance = new Chance('retiros');
  // A death is neither matched nor drawn for the demo.
  const claves = Object.keys(MOTIVOS_DE_RETIRO).filter((clave) => clave !== 'fallecimiento');
  // The newest departures come first, and a missing end date sorts last. The sort works in place,
  // but on the array that filter has just made, so the shared list keeps its order.
  const [seVan, seFueron] = [
    empleados.filter(({ estado, accesos_apps }) => estado === 'activo' && !accesos_apps?.master),
    empleados
      .filter(({ estado }) => estado === 'inactivo')
      .sort((a, b) => (b.fecha_terminacion ?? '').localeCompare(a.fecha_terminacion ?? '')),
  ];
  // With enough employees, rows 0 to 7 are under way, row 8 is cancelled and the closed ones start
  // at row 9. The index used below runs on through both groups.
  const filas = [
    ...seVan.slice(0, 9).map((empleado, index) => ({ empleado, estado: index === 8 ? ('anulado' as const) : ('en_proceso' as const) })),
    ...seFueron.slice(0, 34).map((empleado) => ({ empleado, estado: 'cerrado' as const })),
  ];
  return filas.map(({ empleado, estado }, index): RetiroGuardado => {
    const cerrado = estado === 'cerrado';
    const delContrato = claves.filter((clave) => MOTIVOS_DE_RETIRO[clave]?.enContrato === empleado.fecha_terminacion_motivo);
    // A closed exit takes a reason that fits its contract: for 'OTRO' that is vencimiento_termino
    // or mutuo_acuerdo. Without a match, rows 0, 3, 6 and so on are resignations and the others
    // are drawn.
    const motivo = cerrado && delContrato.length ? chance.pick(delContrato) : index % 3 ? chance.pick(claves) : 'renuncia_voluntaria';
    const salida = cerrado && empleado.fecha_terminacion ? new Date(empleado.fecha_terminacion) : null;
    // Exits that aren't closed end between 6 days ago and 12 days ahead.
    const ultimo = diaDe(salida?.toISOString() ?? dayFrom(now, chance.whole(-6, 12)));
    // The papers take some days more.
    const cierre = salida ? [hoursFrom(salida, 24 * chance.whole(1, 9) + 10), hoursFrom(now, -1)].sort()[0] : undefined;
    const pagado = cerrado ? chance.percent(85) : index === 1;
    // Exits not closed were opened index × 62 plus 50 to 90 hours ago: row 0 at most 90, row 1 at
    // least 112, so every row is older than the one before. A closed exit has no pending clearance
    // item, and a payment without a closing time falls within the last 20 days.
    return {
      _id: chance.id(),
      employee_id: empleado._id,
      motivo,
      estado,
      fecha_retiro: ultimo,
      fecha_notificacion: index % 4 ? ultimo : null,
      created_at: salida ? hoursFrom(salida, -24 * chance.whole(3, 18)) : hoursFrom(now, -(index * 62 + chance.whole(50, 90))),
      hechos: motivo === 'justa_causa' ? 'Abandono del puesto asignado durante el turno de noche, informado por el cliente.' : '',
      carta_texto: '',
      observaciones: '',
      paz_y_salvo: CONCEPTOS_PAZ_Y_SALVO.map((item) => ({
        _id: chance.id(),
        item,
        estado: cerrado || chance.percent(45) ? (chance.percent(15) ? 'no_aplica' : 'entregado') : 'pendiente',
        obs: '',
      })),
      pago_fecha: pagado ? diaDe(cierre ?? dayFrom(now, -chance.whole(0, 20))) : null,
      pago_valor: pagado ? chance.whole(900, 6800) * 1000 : null,
      pago_medio: pagado ? 'Transferencia' : '',
      renuncia_url: motivo === 'renuncia_voluntaria' ? archivo : null,
      pago_soporte_url: pagado ? archivo : null,
      ...(cerrado ? { cerrado_por_nombre: CLAUDIA, cerrado_en: cierre } : {}),
      ...(estado === 'anulado'
        ? { anulado_por_nombre: CLAUDIA, anulado_en: hoursFrom(now, -30), motivo_anulacion: 'El colaborador retiró la renuncia.' }
        : {}),
    };
  });
}

export const seedRetiros = (around: Around): Retiros => ({
  retiros: new Collection(() => sembrar(around)),
  configRetiros: new Collection([
    {
      _id: CONFIG_RETIROS,
      empresa: 'Marovia Ltda',
      nit: NIT,
      ciudad: 'Cali',
      representante: CLAUDIA,
      cargo_firma: 'Directora de Talento Humano',
    },
  ]),
});
