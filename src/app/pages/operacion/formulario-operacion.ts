import { Estado, opcionesDe } from '@core/names/words';

/* Checklists that the control room designs once, and that are filled in for the sites. */

export type TipoCampo = 'texto' | 'parrafo' | 'numero' | 'si_no' | 'seleccion' | 'multiple' | 'fecha' | 'hora' | 'foto' | 'firma';
export type Periodicidad = 'libre' | 'diaria' | 'semanal' | 'mensual';

export interface CampoFormulario {
  /** Under it lies the value in each answer; the backend gives it when the form is saved. */
  clave?: string;
  etiqueta: string;
  tipo: TipoCampo;
  requerido: boolean;
  /** The answer that is a finding: "No", or for numbers "<10" and ">40". */
  alerta_si?: string | null;
  opciones?: string[];
  /** The same choices as the designer edits them, a line for each. */
  opciones_txt?: string;
}

/** A question as it was asked. */
export type PreguntaHecha = Pick<CampoFormulario, 'clave' | 'etiqueta' | 'tipo'>;

export interface FormularioOperacion {
  _id: string;
  nombre: string;
  descripcion?: string | null;
  /** Of the cases that its findings open. */
  categoria?: string | null;
  aplica: 'todos' | 'lista';
  un_ids?: string[];
  periodicidad: Periodicidad;
  /** Times in each period. */
  veces?: number | null;
  crea_caso: boolean;
  activo: boolean;
  campos: CampoFormulario[];
}

/** A form as it is designed: without `_id` it is a new one. */
export type FormularioEnDiseno = Omit<FormularioOperacion, '_id'> & { _id?: string | undefined };

export type ValorCampo = string | number | boolean | null | undefined | string[];

/** What was answered, by the keys of the questions. */
export type Valores = Readonly<Record<string, ValorCampo>>;

export interface RespuestaFormulario {
  _id: string;
  formulario_id: string;
  formulario_nombre?: string | null;
  un_id?: string | null;
  un_nombre?: string | null;
  at: string;
  autor?: string | null;
  valores?: Record<string, ValorCampo>;
  /** Its questions: those of the form may have changed since. */
  campos?: PreguntaHecha[] | null;
  /** The findings, in words. */
  alertas?: string[];
  /** The case that it opened. */
  caso_id?: string | null;
}

/** A site that hasn't been looked at often enough in this period. */
export interface PuestoPendiente {
  un_id: string;
  nombre: string;
  hechas: number;
}

export interface PendienteFormulario {
  formulario_id: string;
  nombre: string;
  periodo: string;
  veces: number;
  /** How many sites it applies to, and how many of them are up to date. */
  puestos: number;
  cumplen: number;
  faltan?: PuestoPendiente[];
}

export const TIPOS_CAMPO = {
  texto: 'Texto corto',
  parrafo: 'Párrafo',
  numero: 'Número',
  si_no: 'Sí / No',
  seleccion: 'Una opción',
  multiple: 'Varias opciones',
  fecha: 'Fecha',
  hora: 'Hora',
  foto: 'Foto',
  firma: 'Firma',
} as const satisfies Record<TipoCampo, string>;

export const PERIODICIDADES = {
  libre: 'Libre',
  diaria: 'Diaria',
  semanal: 'Semanal',
  mensual: 'Mensual',
} as const satisfies Record<Periodicidad, string>;

export const TIPOS = opcionesDe(TIPOS_CAMPO);

export const formularioActivo = (activo: boolean): Estado =>
  activo ? { label: 'Activo', severity: 'success' } : { label: 'Inactivo', severity: 'secondary' };

function perTxt(periodicidad: string): string {
  if (periodicidad === 'diaria') return 'día';
  return periodicidad === 'semanal' ? 'semana' : 'mes';
}

/** 2 por semana; the given word for a form that is filled in when needed. */
export const frecuencia = ({ periodicidad, veces }: Pick<FormularioOperacion, 'periodicidad' | 'veces'>, libre: string): string =>
  periodicidad === 'libre' ? libre : `${veces ?? 1} por ${perTxt(periodicidad)}`;

const lineas = (text = ''): string[] =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);

export const CAMPO_NUEVO: CampoFormulario = { etiqueta: '', tipo: 'si_no', requerido: true, alerta_si: '' };

/** A copy to work on, or a new form with its first question. */
export function enDiseno(formulario?: FormularioOperacion): FormularioEnDiseno {
  if (!formulario) {
    const campos = [{ ...CAMPO_NUEVO, alerta_si: 'No' }];
    return { nombre: '', aplica: 'todos', un_ids: [], periodicidad: 'libre', veces: 1, crea_caso: true, activo: true, campos };
  }
  return {
    ...formulario,
    un_ids: [...(formulario.un_ids ?? [])],
    campos: formulario.campos.map((campo) => ({ ...campo, opciones_txt: (campo.opciones ?? []).join('\n') })),
  };
}

/** A new form with the same questions. */
export const duplicado = (formulario: FormularioOperacion): FormularioEnDiseno => ({
  ...enDiseno(formulario),
  _id: undefined,
  nombre: `${formulario.nombre} (copia)`,
});

/** As it is sent: the choices of each question out of their lines. */
export const cuerpoFormulario = (formulario: FormularioEnDiseno): FormularioEnDiseno => ({
  ...formulario,
  campos: formulario.campos.map((campo) => ({ ...campo, opciones: lineas(campo.opciones_txt) })),
});

/** With the question at one place and its neighbour in each other's. */
export function movido<T>(list: readonly T[], index: number, step: number): T[] {
  const moved = [...list];
  const [one, other] = [list[index], list[index + step]];
  if (one === undefined || other === undefined) return moved;
  moved[index] = other;
  moved[index + step] = one;
  return moved;
}

/** The questions of an answer, or those of its form; of a form that is gone the keys have to do. */
export function camposDe(
  { formulario_id, campos, valores = {} }: Pick<RespuestaFormulario, 'formulario_id' | 'campos' | 'valores'>,
  formularios: readonly FormularioOperacion[],
): PreguntaHecha[] {
  if (campos?.length) return campos;
  const formulario = formularios.find(({ _id }) => _id === formulario_id);
  return formulario?.campos ?? Object.keys(valores).map((clave) => ({ clave, etiqueta: clave, tipo: 'texto' }));
}

/**
 * The answers to begin with, where several are a list. Of those given before, when the questions change meanwhile, all
 * stay that can still be given.
 */
export function valoresAlCambiar(
  campos: readonly CampoFormulario[],
  antes: { campos: readonly CampoFormulario[]; valores: Valores } | null,
): Valores {
  const valorDe = ({ clave = '', tipo, opciones }: CampoFormulario): ValorCampo => {
    const vacio = tipo === 'foto' || tipo === 'multiple' ? [] : undefined;
    const valor = antes?.campos.some((campo) => campo.clave === clave && campo.tipo === tipo) ? antes.valores[clave] : vacio;
    if (tipo === 'multiple' && Array.isArray(valor)) return valor.filter((uno) => opciones?.includes(uno));
    return tipo === 'seleccion' && !opciones?.includes(String(valor)) ? undefined : valor;
  };
  return Object.fromEntries(campos.map((campo) => [campo.clave ?? '', valorDe(campo)]));
}

/** Whether both say the same for the same site. Pictures are known by their address once they are stored. */
export function mismaRespuesta(una: Pick<RespuestaFormulario, 'un_id' | 'valores'>, un_id: string, valores: Valores): boolean {
  const dicho = (valor: ValorCampo): string => String(valor ?? '');
  const iguales = Object.entries(valores).every(([clave, valor]) => {
    return dicho(valor).startsWith('data:') || dicho(una.valores?.[clave]) === dicho(valor);
  });
  return una.un_id === un_id && iguales;
}

export function mostrar(valor: ValorCampo): string {
  if (valor === null || valor === undefined || valor === '') return '—';
  return Array.isArray(valor) ? valor.join(', ') : String(valor);
}
