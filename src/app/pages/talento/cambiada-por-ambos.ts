import type { RecordForm } from '@core/forms/record-form';
import { same } from '@core/forms/same';
import { ChangedMeanwhile } from '@core/forms/seen-first';

/** A record as the other person left it, as this form was filled, and as it is now. */
export interface Versiones<Form> {
  suya: Form;
  antes: Form;
  mia: Form;
}

/**
 * Two people changed the same list, such as the questions of a test: before anybody's rows are replaced, the form shows
 * what both made of it, and whoever saves decides. Goes with what `recordForm` reads before a save.
 */
export function mostrarAmbos<Row extends object, Form extends object>(
  abierta: Pick<RecordForm<Row, Form>, 'record' | 'form' | 'edit' | 'patch'>,
  stored: Row,
  { editable, lista, juntas }: { editable: (row: Row) => Form; lista: keyof Form; juntas: (versiones: Versiones<Form>) => Partial<Form> },
): void {
  const leida = abierta.record();
  if (!leida) return;
  const [suya, antes, escrita] = [editable(stored), editable(leida), abierta.form()];
  const mia = { ...antes, ...escrita };
  if (same(suya[lista], antes[lista]) || same(mia[lista], antes[lista]) || same(suya[lista], mia[lista])) return;
  abierta.edit(stored);
  // Fields change it in place.
  abierta.patch(structuredClone(juntas({ suya, antes, mia })));
  throw new ChangedMeanwhile();
}
