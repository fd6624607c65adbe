import { capitalizePersonName } from '@core/names/capitalize';
import { monthInColombia, todayInColombia } from '@core/days/colombia';
import type { ConfigEscoltas } from '@pages/escoltas/config-escoltas';
import type { EscoltaExterno } from '@pages/escoltas/escolta-externo';
import type { LiquidacionEscolta } from '@pages/escoltas/liquidacion-escolta';
import type { ReporteEscolta } from '@pages/escoltas/reporte-escolta';
import type { RutaEscolta } from '@pages/escoltas/ruta-escolta';
import type { AlarmaEscolta, EscoltaAsignado, ServicioEscolta } from '@pages/escoltas/servicio-escolta';
import { Collection } from '../core/collection';
import { CAMINOS } from './caminos';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { APELLIDOS, HOMBRES } from './names';
import { liquidar } from './pago-escoltas';
import { Hechos, seedServicios } from './servicios-escolta';

/** An escort of an order. Whoever holds the token of the link acts in this person's name. */
export interface EscoltaGuardado extends Omit<EscoltaAsignado, 'enlace'> {
  token: string;
  preoperativo_at?: string;
  /** Handed the service over. */
  relevado_at?: string | null;
  /** To whom, as `claveEscolta` has it. */
  relevado_por?: string | null;
}

export interface ServicioGuardado extends Omit<ServicioEscolta, 'escoltas' | 'enlace_cliente'> {
  created_at: string;
  escoltas: EscoltaGuardado[];
  inicio_at?: string | null;
  /** Delivered; empty again when the control room returns the delivery. */
  entrega_at?: string | null;
  /** The way ends here, also when the delivery is returned: what follows is the way home. */
  primera_entrega_at?: string | null;
  /** Approved or cancelled: nothing changes any more. */
  fin_at?: string | null;
  /** Why the delivery was returned. */
  devuelto?: string | null;
  /** The client's link: the same one however often it is switched on. */
  seguimiento?: { token: string; activo: boolean; vence_at: string };
  /** The client's link for the rating. */
  token_calificacion?: string;
}

export interface ReporteGuardado extends ReporteEscolta {
  servicio_id: string;
  /** The link that sent it; none: the control room. */
  token?: string | null;
  /** The occasional escort who gets an expense back. */
  externo_id?: string | null;
  /** What was sent, in short: by it the same is known when it comes again. */
  huella?: string;
  /** When it arrived. */
  recibido_at: string;
  precintos_ok?: boolean;
  /** Where the phone last was when it was sent. */
  lugar?: { lat: number; lng: number } | null;
}

export interface PosicionEscolta {
  lat: number;
  lng: number;
  at: string;
  precision?: number | null;
  vel?: number | null;
}

/** What one phone sent, by the token of its link. */
export interface TrazaEscolta {
  _id: string;
  servicio_id: string;
  puntos: PosicionEscolta[];
}

export interface AlarmaAtendida extends AlarmaEscolta {
  servicio_id: string;
  atendida_at: string;
  nota: string;
  por: string;
}

export interface LiquidacionGuardada extends Omit<LiquidacionEscolta, 'externo_id'> {
  externo_id: string;
  /** YYYY-MM */
  periodo: string;
  servicios: { servicio_id: string; numero: string; ruta: string; at: string; valor: number }[];
  gastos: { reporte_id: string; numero: string; concepto: string; at: string; valor: number }[];
  total_servicios: number;
  total_gastos: number;
  total: number;
  estado: 'borrador' | 'aprobada' | 'pagada';
  pago?: { medio: string; referencia: string; at: string };
}

/** Escort orders and what belongs to them. */
export interface Escoltas {
  serviciosEscolta: Collection<ServicioGuardado>;
  reportesEscolta: Collection<ReporteGuardado>;
  trazasEscolta: Collection<TrazaEscolta>;
  alarmasAtendidas: Collection<AlarmaAtendida>;
  rutasEscolta: Collection<RutaEscolta>;
  escoltasExternos: Collection<EscoltaExterno>;
  liquidacionesEscolta: Collection<LiquidacionGuardada>;
  configEscoltas: Collection<ConfigEscoltas & { _id: string }>;
}

export const CONFIG_ID = 'escoltas';

const CONFIG: ConfigEscoltas = {
  tipos_servicio: 'Escolta de carga|Escolta de valores|Acompañamiento vehicular|Carga extradimensionada',
  tipos_detencion: 'Alimentación|Tanqueo|Pernocta|Falla mecánica|Retén o autoridad|Cierre de vía',
  tipos_novedad: 'Accidente|Vehículo sospechoso|Bloqueo de vía|Precinto alterado|Falla del vehículo|Otra',
  tipos_gasto: 'Peajes|Combustible|Alimentación|Hospedaje|Parqueadero|Otro',
  preoperativo:
    'Documentos del vehículo al día|Llantas y frenos|Luces y pito|Kit de carretera|Celular cargado y con datos|Precintos revisados',
  reporte_cada_min: 30,
  tolerancia_min: 10,
  sin_posicion_min: 20,
  detenido_min: 25,
  desvio_m: 5000,
  enlace_horas: 48,
  correo_central: 'central@marovia.example',
  aceptar_orden: true,
  aprobar_cierre: true,
  exigir_requisitos: false,
};

const MOVILES = ['Moto', 'Camioneta', 'Automóvil'] as const;
const BANCOS = ['Banco del Valle', 'Banco Andino', 'Cooperativa Solidaria'] as const;

export function seedEscoltas(around: Around): Escoltas {
  const { now, company } = around;
  const externos = seedExternos(around);
  let made: Hechos | undefined;
  const hechos = (): Hechos => (made ??= seedServicios(around, externos.all()));
  const chance = new Chance('rutas-escolta');

  const escoltas: Escoltas = {
    serviciosEscolta: new Collection(() => hechos().servicios),
    reportesEscolta: new Collection(() => hechos().reportes),
    trazasEscolta: new Collection(() => hechos().trazas),
    alarmasAtendidas: new Collection<AlarmaAtendida>(),
    rutasEscolta: new Collection(
      CAMINOS.map(({ nombre, lugares }, index) => ({
        _id: chance.id(),
        nombre,
        cliente: index % 2 ? null : 'Transandina de Carga',
        origen: lugares[0]?.nombre,
        destino: lugares.at(-1)?.nombre,
        puntos: lugares.slice(1, -1),
      })),
    ),
    escoltasExternos: externos,
    // The months before this one are settled; the last one still waits for its payment.
    liquidacionesEscolta: new Collection(() => {
      const months = [...new Set(hechos().servicios.map(({ fin_at }) => (fin_at ? monthInColombia(Date.parse(fin_at)) : '')))];
      const before = months.filter((month) => month && month < monthInColombia(now.getTime())).sort();
      return before.reduce<LiquidacionGuardada[]>((known, periodo) => {
        const estado = periodo === before.at(-1) ? 'aprobada' : 'pagada';
        return [
          ...known,
          ...liquidar(company, periodo, known).map((liquidacion) => ({ ...liquidacion, _id: chance.id(), estado }) as const),
        ];
      }, []);
    }),
    configEscoltas: new Collection([{ _id: CONFIG_ID, ...CONFIG }]),
  };
  return escoltas;
}

function seedExternos({ now, archivo }: Around): Collection<EscoltaExterno> {
  const chance = new Chance('escoltas-ocasion');
  const day = (low: number, high: number): string => todayInColombia(now.getTime() + chance.whole(low, high) * 86_400_000);
  return new Collection(
    Array.from({ length: 36 }, (_, index): EscoltaExterno => {
      // Of some, something has run out or soon will.
      const first = index % 6 === 5 ? -40 : index % 6 === 3 ? 4 : 60;
      const nombre = capitalizePersonName(`${chance.pick(HOMBRES)} ${chance.pick(APELLIDOS)} ${chance.pick(APELLIDOS)}`);
      return {
        _id: chance.id(),
        nombre,
        cedula: String(79_000_000 + index * 31_517),
        celular: `31${chance.whole(10_000_000, 99_999_999)}`,
        correo: `escolta${index + 1}@correo.example`,
        emergencia: { nombre: 'Familiar', telefono: `32${chance.whole(10_000_000, 99_999_999)}` },
        vehiculo: {
          tipo: chance.pick(MOVILES),
          placa: placa(chance),
          marca: chance.pick(['Yamaha', 'Renault', 'Chevrolet', 'Suzuki']),
          color: chance.pick(['Blanco', 'Gris', 'Negro', 'Rojo']),
        },
        vence: {
          soat: day(first, first + 20),
          tecnomecanica: day(80, 300),
          licencia: day(200, 2000),
          credencial: day(90, 400),
          curso: day(70, 360),
        },
        planilla_mes: monthInColombia(now.getTime() - (index % 11 === 10 ? 70 : 0) * 86_400_000),
        antecedentes_fecha: day(-60, -5),
        soportes:
          index % 3 ? [] : [{ tipo: 'Credencial de vigilancia', url: archivo, nombre: 'credencial.pdf', at: hoursFrom(now, -900 - index) }],
        tarifa_servicio: chance.whole(18, 42) * 10_000,
        tarifa_dia: chance.whole(12, 20) * 10_000,
        banco: chance.pick(BANCOS),
        tipo_cuenta: 'Ahorros',
        numero_cuenta: index % 9 === 8 ? null : String(chance.whole(10_000_000, 99_999_999)),
        activo: index % 12 !== 11,
      };
    }),
  );
}

export const placa = (chance: Chance): string => `${chance.pick(['VCA', 'TGK', 'WPO', 'SNV', 'KLM'])}${String(chance.whole(100, 999))}`;

/** "ESC-2026-0042" */
export const numeroDeServicio = (year: number, number: number): string => `ESC-${year}-${String(number).padStart(4, '0')}`;
