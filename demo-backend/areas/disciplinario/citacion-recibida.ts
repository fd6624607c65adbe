import type { Demo } from '../../core/area';

/** Proves that the worker was called: by hand, or because he or she signed the citation. The first time counts. */
export function marcarRecibida({ company, events }: Demo, id: string, medio: string, autor: string): void {
  const { citacion, historial = [] } = company.procesos.need(id);
  if (!citacion || citacion.recibida_at) return;
  const fecha = new Date().toISOString();
  company.procesos.update(id, {
    citacion: { ...citacion, recibida_at: fecha, recibida_medio: medio },
    historial: [{ texto: `El trabajador recibió la citación (${medio}).`, fecha, autor }, ...historial],
  });
  events.emit('disciplinario:changed', { _id: id });
}
