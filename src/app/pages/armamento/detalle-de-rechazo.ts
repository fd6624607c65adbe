type Fields = Readonly<Record<string, unknown>>;
const fieldsOf = (value: unknown): Fields => (typeof value === 'object' && value !== null ? (value as Fields) : {});

/** What a refusal names beside its code: the weapon's serial, the number of another acta, an advice. */
export function detalleDe(error: unknown, campo: 'serie' | 'consecutivo' | 'hint'): string {
  const body = fieldsOf(fieldsOf(error)['error']);
  const texto = fieldsOf(body['detail'])[campo] || (campo === 'hint' ? body['hint'] : '');
  return typeof texto === 'string' ? texto : '';
}
