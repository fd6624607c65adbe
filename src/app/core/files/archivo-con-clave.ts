/** A stored file of the records that also keep under which key the store has it. */
export interface ArchivoConClave {
  nombre: string;
  url: string;
  key?: string;
  /** In bytes. */
  size: number;
  mimetype: string;
}
