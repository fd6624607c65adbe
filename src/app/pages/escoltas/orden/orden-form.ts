import {
  CandidatoEscolta,
  claveEscolta,
  ControlTemperatura,
  EscoltaAsignado,
  lineasPuntos,
  ServicioEscolta,
  textoPuntos,
  VehiculoEscoltado,
} from '../servicio-escolta';

/** An escort in the form: as searched, or as stored. */
export type EscoltaEnOrden = CandidatoEscolta & Pick<EscoltaAsignado, 'lider'>;

/** An order as people edit it: lists as one text each. */
export interface OrdenForm
  extends
    Pick<ServicioEscolta, 'tipo' | 'cliente_id' | 'cliente_nombre' | 'ruta_id' | 'origen' | 'destino' | 'reporte_cada_min'>,
    Pick<ServicioEscolta, 'salida_programada' | 'llegada_estimada' | 'valor_cliente' | 'carga' | 'observaciones'> {
  _id?: string;
  /** A line for each control point. */
  puntos: string;
  vehiculo: VehiculoEscoltado;
  /** Parted by commas, as the addresses. */
  precintos: string;
  temperatura: ControlTemperatura;
  escoltas: EscoltaEnOrden[];
  correos_informe: string;
}

const [MINUTE_MS, HOUR_MS] = [60_000, 3_600_000];

/** It leaves in an hour, to the minute that its field shows. */
export function ordenNueva(tipo: string | undefined, reporte_cada_min: number | null | undefined, now = Date.now()): OrdenForm {
  return {
    tipo,
    reporte_cada_min: reporte_cada_min || 30,
    salida_programada: new Date(now - (now % MINUTE_MS) + HOUR_MS).toISOString(),
    puntos: '',
    precintos: '',
    correos_informe: '',
    vehiculo: {},
    temperatura: { activo: false },
    escoltas: [],
  };
}

export function ordenEditable(servicio: ServicioEscolta): OrdenForm {
  const { _id, tipo, cliente_id, cliente_nombre, ruta_id, origen, destino, reporte_cada_min, puntos } = servicio;
  const { salida_programada, llegada_estimada, valor_cliente, carga, observaciones } = servicio;
  return {
    _id,
    tipo,
    cliente_id,
    ruta_id,
    origen,
    destino,
    reporte_cada_min,
    salida_programada,
    llegada_estimada,
    valor_cliente,
    carga,
    observaciones,
    cliente_nombre: cliente_id ? '' : cliente_nombre,
    puntos: textoPuntos(puntos),
    vehiculo: { ...servicio.vehiculo },
    precintos: (servicio.precintos ?? []).join(', '),
    temperatura: { ...(servicio.temperatura ?? { activo: false }) },
    escoltas: (servicio.escoltas ?? []).map((escolta) => ({
      ...escolta,
      detalle: escolta.tipo === 'externo' ? 'Por ocasión' : 'Empleado',
    })),
    correos_informe: (servicio.correos_informe ?? []).join(', '),
  };
}

/** What is sent. `clave` tells the escorts apart while two people's changes are merged, and stays at home. */
export function cuerpoDe(form: OrdenForm) {
  return {
    ...form,
    puntos: lineasPuntos(form.puntos),
    salida_programada: form.salida_programada ?? null,
    llegada_estimada: form.llegada_estimada ?? null,
    escoltas: form.escoltas.map((escolta) => {
      const { employee_id, externo_id, placa, valor, lider } = escolta;
      return { clave: claveEscolta(escolta), employee_id, externo_id, placa, valor, lider };
    }),
  };
}

export type CuerpoOrden = ReturnType<typeof cuerpoDe>;

export const sinClaves = ({ escoltas, ...orden }: CuerpoOrden): object => ({
  ...orden,
  escoltas: escoltas.map(({ clave: _clave, ...escolta }) => escolta),
});

/** With an escort who was chosen; the first one leads. Whoever is there already changes nothing. */
export function conEscolta(escoltas: readonly EscoltaEnOrden[], candidato: CandidatoEscolta): EscoltaEnOrden[] {
  if (escoltas.some((escolta) => claveEscolta(escolta) === claveEscolta(candidato))) return [...escoltas];
  return [...escoltas, { ...candidato, lider: !escoltas.length, valor: candidato.valor ?? null }];
}
