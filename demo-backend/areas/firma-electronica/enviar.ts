import { PDFDocument } from '@cantoo/pdf-lib';
import type { DocumentoFirma, ResultadoEnvioFirma } from '@pages/firma-electronica/solicitud-firma';
import { newCode } from '../../company/codigos';
import { cargoDe } from '../../company/employees';
import { CONFIG_FIRMA, FirmaGuardada, OrigenFirma } from '../../company/firmas';
import { nombrePropio } from '../../company/names';
import type { Demo } from '../../core/area';
import { newId } from '../../core/collection';
import { newToken } from '../../core/new-token';
import { refuse } from '../../core/refusal';

const DAY_MS = 86_400_000;

export interface EnvioAFirma {
  employee_id: string;
  /** Stored files. A letter is made once, for its sending: made again from the same text, it would have another hash. */
  documentos: readonly Pick<DocumentoFirma, 'tipo' | 'nombre' | 'url'>[];
  /** Left out: the address in the worker's file. */
  correo?: string;
  enviar_correo?: boolean;
  creado_por: string;
  origen?: OrigenFirma;
}

/** A PDF that others can sign: neither protected nor broken, whatever it is called. */
export async function abrirPdf(demo: Pick<Demo, 'files'>, { nombre, url }: Pick<DocumentoFirma, 'nombre' | 'url'>): Promise<PDFDocument> {
  const bytes = demo.files.read(url);
  try {
    // Otherwise a file that was cut off would lose its last pages without a word.
    const pdf = await PDFDocument.load(bytes, { updateMetadata: false, throwOnInvalidObject: true });
    if (!pdf.getPageCount()) throw new Error('No pages');
    return pdf;
  } catch {
    const text = `«${nombre}» no se puede firmar: el PDF está protegido o dañado. Guárdelo de nuevo sin contraseña y súbalo otra vez.`;
    throw refuse(422, text, { code: 'pdf_invalid' });
  }
}

/** The one way in which documents go to a worker for signature, whichever area sends them. */
export async function enviarAFirma(demo: Demo, envio: EnvioAFirma): Promise<ResultadoEnvioFirma> {
  const { company, events } = demo;
  const empleado = company.empleados.need(envio.employee_id);
  if (!envio.documentos.length) throw refuse(422, 'Suba al menos un PDF.', { code: 'documents_missing' });
  const correo = envio.correo?.trim();
  if (correo && !/^[^\s@<>,;]+@[^\s@<>,;]+\.[^\s@<>,;]+$/.test(correo))
    throw refuse(422, `«${correo}» no es un correo.`, { code: 'bad_mail' });
  for (const documento of envio.documentos) await abrirPdf(demo, documento);
  const firma: FirmaGuardada = {
    _id: newId(),
    employee_id: empleado._id,
    empleado: nombrePropio(empleado),
    cedula: empleado.cedula,
    cargo: cargoDe(company, empleado),
    correo: '',
    correo_propio: correo,
    documentos: envio.documentos.map(({ tipo, nombre, url }) => ({ _id: newId(), tipo, nombre, url, leido: false })),
    estado: 'pendiente',
    created_at: new Date().toISOString(),
    creado_por: envio.creado_por,
    origen: envio.origen,
    expira: '',
    codigo: `${newCode(4)}-${newCode(4)}`,
    token: '',
    tokens_viejos: [],
    codigos: {},
  };
  company.firmas.put(firma);
  const resultado = darEnlace(demo, firma, envio.enviar_correo ?? true);
  events.emit('firma:changed', { _id: firma._id });
  return resultado;
}

/** What a record sent to signature can't be signed any more: the record was annulled, or says something else by now. */
export function anularEnvios(
  { company: { firmas }, events }: Demo,
  { area, id, documento }: Omit<OrigenFirma, 'documento'> & Partial<OrigenFirma>,
): void {
  const isMeant = ({ estado, origen }: FirmaGuardada): boolean =>
    estado === 'pendiente' && origen?.area === area && origen.id === id && (!documento || origen.documento === documento);
  for (const { _id } of firmas.filter(isMeant)) {
    firmas.update(_id, { estado: 'anulado', codigos: {} });
    events.emit('firma:changed', { _id });
  }
}

/** A new link, which the one before gives way to, by mail where that is possible. */
export function darEnlace({ company, link, outbox }: Demo, firma: FirmaGuardada, porCorreo: boolean): ResultadoEnvioFirma {
  const { dias, empresa } = company.configFirma.need(CONFIG_FIRMA);
  const { codigo, empleado } = firma;
  // The file may have been corrected since.
  const correo = firma.correo_propio || (company.empleados.get(firma.employee_id)?.email ?? '');
  const token = newToken();
  company.firmas.update(firma._id, {
    correo,
    token,
    tokens_viejos: firma.token ? [...firma.tokens_viejos, firma.token] : [],
    codigos: {},
    expira: new Date(Date.now() + dias * DAY_MS).toISOString(),
  });
  const enlace = link(`/firmar?t=${token}`);
  const correo_enviado = porCorreo && !!correo;
  if (correo_enviado) {
    const text = `${empleado}: ${empresa ?? 'La empresa'} le envió documentos para leer y firmar. El enlace vence en ${dias} días.`;
    outbox.send({ channel: 'email', to: correo, subject: 'Documentos para firmar', text, link: enlace });
  }
  const avisos = porCorreo && !correo ? ['El trabajador no tiene correo en su ficha: entréguele el enlace.'] : [];
  return { enlace, codigo, correo_enviado, correo, avisos };
}
