import type { ConceptoPazSalvo, ConfigDocumentosRetiro, EstadoRetiro, RetiroForm } from '@pages/retiros/retiro';
import { diaDe } from './ausencias';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';

interface Motivo {
  nombre: string;
  /** What the contract that ends says. */
  enContrato: string;
  indemniza?: true;
}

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

/** Some who are leaving, and those who left in the last half year. */
function sembrar({ now, empleados, archivo }: Around): RetiroGuardado[] {
  const chance = new Chance('retiros');
  const claves = Object.keys(MOTIVOS_DE_RETIRO).filter((clave) => clave !== 'fallecimiento');
  const [seVan, seFueron] = [
    empleados.filter(({ estado, accesos_apps }) => estado === 'activo' && !accesos_apps?.master),
    empleados.filter(({ estado }) => estado === 'inactivo'),
  ];
  const filas = [
    ...seVan.slice(0, 9).map((empleado, index) => ({ empleado, estado: index === 8 ? ('anulado' as const) : ('en_proceso' as const) })),
    ...seFueron.slice(0, 34).map((empleado) => ({ empleado, estado: 'cerrado' as const })),
  ];
  return filas.map(({ empleado, estado }, index): RetiroGuardado => {
    const cerrado = estado === 'cerrado';
    const motivo = index % 3 === 0 ? 'renuncia_voluntaria' : chance.pick(claves);
    const ultimo = cerrado && empleado.fecha_terminacion ? diaDe(empleado.fecha_terminacion) : diaDe(dayFrom(now, chance.whole(-6, 12)));
    const cierre = cerrado ? hoursFrom(now, -((index - 8) * 60 + chance.whole(2, 40))) : undefined;
    const pagado = cerrado ? chance.percent(85) : index === 1;
    return {
      _id: chance.id(),
      employee_id: empleado._id,
      ...{ motivo, estado, fecha_retiro: ultimo, fecha_notificacion: index % 4 ? ultimo : null },
      created_at: hoursFrom(now, -(index * 62 + chance.whole(50, 90))),
      hechos: motivo === 'justa_causa' ? 'Abandono del puesto asignado durante el turno de noche, informado por el cliente.' : '',
      ...{ carta_texto: '', observaciones: '' },
      paz_y_salvo: CONCEPTOS_PAZ_Y_SALVO.map((item) => ({
        _id: chance.id(),
        item,
        estado: cerrado || chance.percent(45) ? (chance.percent(15) ? 'no_aplica' : 'entregado') : 'pendiente',
        obs: '',
      })),
      pago_fecha: pagado ? diaDe(dayFrom(now, -chance.whole(0, 20))) : null,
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
      ...{ _id: CONFIG_RETIROS, empresa: 'Marovia Ltda', nit: '800.123.456-7', ciudad: 'Cali' },
      ...{ representante: CLAUDIA, cargo_firma: 'Directora de Talento Humano' },
    },
  ]),
});
