/** The assistant's records travel with `id` in place of `_id`. */
export function conId<T extends { _id: string }>(guardado: T): Omit<T, '_id'> & { id: string } {
  const { _id, ...campos } = guardado;
  return { id: _id, ...campos };
}

export const ahora = (): string => new Date().toISOString();
