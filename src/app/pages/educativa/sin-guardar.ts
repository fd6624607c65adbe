import { Question } from '@core/messages/questions';

/** Asked of whoever leaves a report or a case with something on the screen that isn't stored yet. */
export const SIN_GUARDAR: Question = {
  header: 'Hay cambios sin guardar',
  message: 'Lo que escribió o cambió aquí todavía no está guardado. ¿Desea salir sin guardarlo?',
  accept: 'Salir sin guardar',
  reject: 'Seguir aquí',
  danger: true,
};
