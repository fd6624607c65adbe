/*
 * Holds the choices the stage editor offers and the stages a funnel begins with, and brings stages
 * into the shape they are sent in. `limpiar` numbers by place and ignores any earlier number, so
 * the five stages of `etapasBase` get 0 to 4.
 */
import { COLOR_ETAPA, EtapaEmbudo, ReglaEtapa, TipoEtapa } from '../embudo';

/**
 * The record type demands a label for each `TipoEtapa`, so a new type does not compile until it
 * has one here.
 */
export const TIPOS_ETAPA: Readonly<Record<TipoEtapa, string>> = {
  entrada: 'Entrada',
  intermedio: 'Intermedia',
  ganado: 'Ganado',
  perdido: 'Perdido',
  cerrado: 'Cierre',
};

/**
 * The grey is the colour shown for stages without one, so it can also be picked.
 */
export const COLORES_ETAPA = [
  { valor: '#3B82F6', nombre: 'azul' },
  { valor: '#8B5CF6', nombre: 'violeta' },
  { valor: '#F59E0B', nombre: 'ámbar' },
  { valor: '#10B981', nombre: 'verde' },
  { valor: '#EF4444', nombre: 'rojo' },
  { valor: '#EC4899', nombre: 'rosado' },
  { valor: '#0EA5E9', nombre: 'celeste' },
  { valor: COLOR_ETAPA, nombre: 'gris' },
] as const;

export const REGLAS_ETAPA: readonly { clave: ReglaEtapa; texto: string }[] = [
  { clave: 'arrancaIA', texto: 'Entran aquí los chats nuevos' },
  { clave: 'atiendeIA', texto: 'Aquí van cuando responde la IA' },
  { clave: 'disparaAsignacion', texto: 'Aquí van cuando piden una persona' },
  { clave: 'silenciaIA', texto: 'Aquí van cuando las toma un agente' },
];

/** What a new funnel starts with. */
export const etapasBase = (): EtapaEmbudo[] =>
  limpiar([
    { nombre: 'Nuevo', tipo: 'entrada', color: '#3B82F6', reglas: { arrancaIA: true } },
    { nombre: 'En atención IA', tipo: 'intermedio', color: '#8B5CF6', reglas: { atiendeIA: true } },
    { nombre: 'Escalado a humano', tipo: 'intermedio', color: '#F59E0B', reglas: { disparaAsignacion: true } },
    { nombre: 'En atención humana', tipo: 'intermedio', color: '#10B981', reglas: { silenciaIA: true } },
    { nombre: 'Cerrado', tipo: 'cerrado', color: COLOR_ETAPA },
  ]);

/**
 * The empty name has to be filled in before the editor saves. Each call makes a new `reglas`
 * object, since the editor changes the stage in place.
 */
export const etapaNueva = (): EtapaEmbudo => ({ nombre: '', tipo: 'intermedio', color: COLOR_ETAPA, reglas: {} });

/** As stages are sent, numbered by their places. */
export const limpiar = (etapas: readonly EtapaEmbudo[]): EtapaEmbudo[] =>
  etapas.map(({ _id, nombre, tipo, color, reglas }, orden) => ({
    ...(_id ? { _id } : {}),
    nombre: nombre.trim(),
    tipo,
    color,
    orden,
    reglas: reglas ?? {},
  }));
