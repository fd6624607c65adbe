/*
 * Keeps clients informed about their sites: who is written to, what was sent, and the monthly
 * report as a download or by mail. Reports and changes of guard both pass through enviar, which
 * finds the addresses, mails them and records the sending. The history and each site's last report
 * are read back from those records. Changes of guard are sent by a timer that remembers how far it
 * has looked.
 */
import type { UnidadNegocio } from '@company/unidad-negocio';
import { alphabetically } from '@core/names/alphabet';
import { capitalizeUnitName } from '@core/names/capitalize';
import type { EnvioCliente, PuestoCliente } from '@pages/clientes-servicio/puesto-cliente';
import type { Company } from '../../company/company';
import { AvisosPuesto, cambiosPorAvisar, EnvioGuardado, textoInforme } from '../../company/informes';
import type { Area, Demo } from '../../core/area';
import { inOwnSites } from '../../core/own-centres';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { informePdf } from './informe-pdf';

/** The valid addresses of a typed text, each once. */
export function correosDe(texto: string): string[] {
  const escritos = texto.split(/[\s,;]+/).filter((correo) => /^[^\s@<>"]+@[^\s@<>"]+\.[a-z]{2,}$/i.test(correo));
  return escritos.filter((correo, index) => escritos.findIndex((otro) => otro.toLowerCase() === correo.toLowerCase()) === index);
}

/**
 * Takes a month as YYYY-MM: 2026-11 passes, while 2026-13 and 2026-1 are refused.
 */
const mes = (periodo: unknown): string => {
  const texto = textOf(periodo);
  if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(texto)) throw refuse(400, 'Escoja el mes del informe.', { code: 'periodo_required' });
  return texto;
};

const correoDe = ({ administrador_externo }: Pick<UnidadNegocio, 'administrador_externo'>): string | null =>
  administrador_externo?.email || null;

/** Where nobody chose addresses, the site's administrator is written to. */
function destinatarios({ avisosPuestos, unidades }: Company, un_id: string): string[] {
  // The site's own list replaces the administrator's address and is not added to it. With neither,
  // the result is empty.
  const [propios, correo] = [avisosPuestos.get(un_id)?.correos ?? [], correoDe(unidades.need(un_id))];
  return propios.length ? propios : correo ? [correo] : [];
}

/** Mails a site's client, and keeps that it was done. */
function enviar({ company, outbox }: Pick<Demo, 'company' | 'outbox'>, envio: Omit<EnvioGuardado, '_id' | 'correos'>, link?: string): void {
  const correos = destinatarios(company, envio.un_id);
  const subject = `${envio.tipo === 'informe' ? envio.texto : 'Cambio de vigilante'} · ${capitalizeUnitName(company.unidades.get(envio.un_id)?.nombre)}`;
  for (const to of correos) outbox.send({ channel: 'email', to, subject, text: envio.texto, link });
  // Without an address nothing was mailed, so nothing is recorded. The addresses used are stored
  // too, so later changes to the site's list leave the history as it was.
  if (correos.length) company.enviosClientes.add({ ...envio, correos });
}

/** Tells clients who comes in place of their own guard, where that fell due between two instants (ms). */
export function avisarCambios(demo: Pick<Demo, 'company' | 'outbox'>, desde: number, hasta: number): void {
  for (const aviso of cambiosPorAvisar(demo.company, desde, hasta)) enviar(demo, aviso);
}

export const area: Area = (demo) => {
  // The routes work with what inOwnSites returns, while avisarCambios and enviar are given demo as
  // it was passed in.
  const { api, company, files, timers } = inOwnSites(demo, demo.company.unidades);
  const { avisosPuestos, enviosClientes, unidades } = company;
  // A site nobody has set up gets these defaults on reading; they are not stored.
  const avisosDe = (_id: string): AvisosPuesto =>
    avisosPuestos.get(_id) ?? { _id, correos: [], avisar_cambio: false, informe_mensual: false };

  let avisado = Date.now();
  timers.every(60, () => {
    // One reading of the clock ends this span and begins the next; a second reading after the
    // mails would leave a gap between them. If avisarCambios throws, the mark stays where it was.
    const ahora = Date.now();
    avisarCambios(demo, avisado, ahora);
    avisado = ahora;
  });

  api.get('/clientes/puestos', 'clientes.read', () => {
    const informes = new Map<string, NonNullable<PuestoCliente['ultimo_informe']>>();
    for (const { un_id, periodo, at } of enviosClientes.filter(({ tipo }) => tipo === 'informe')) {
      // ISO instants compare as text and '' comes before them all, so the newest report wins in
      // whatever order the records come.
      if (periodo && at > (informes.get(un_id)?.enviado_at ?? '')) informes.set(un_id, { periodo, enviado_at: at });
    }
    const items = unidades
      .filter(({ estado }) => estado === 'activa')
      .map((unidad): PuestoCliente => {
        const { correos, avisar_cambio, informe_mensual } = avisosDe(unidad._id);
        return {
          un_id: unidad._id,
          nombre: capitalizeUnitName(unidad.nombre),
          correos,
          correo_un: correoDe(unidad),
          avisar_cambio,
          informe_mensual,
          ultimo_informe: informes.get(unidad._id) ?? null,
        };
      });
    return { items: items.sort((one, other) => alphabetically(one.nombre, other.nombre)) };
  });

  api.put('/clientes/puestos/:id', 'clientes.update', ({ params, body }) => {
    const { _id } = unidades.need(params.id);
    // Text without a valid address stores an empty list, which brings the administrator's address
    // back into use. The reply shows what was kept.
    const correos = correosDe(textOf(body['correos']));
    avisosPuestos.put({ _id, correos, avisar_cambio: body['avisar_cambio'] === true, informe_mensual: body['informe_mensual'] === true });
    return { correos };
  });

  api.get('/clientes/envios', 'clientes.read', () => ({
    items: enviosClientes
      .all()
      .sort((one, other) => other.at.localeCompare(one.at))
      .map(({ un_id, ...envio }): EnvioCliente => ({ ...envio, puesto: capitalizeUnitName(unidades.get(un_id)?.nombre) })),
  }));

  api.get('/clientes/informe/:id', 'clientes.read', ({ params, query }) => informePdf(company, params.id, mes(query['periodo'])));

  api.post('/clientes/informe/:id/enviar', 'clientes.update', async ({ params, body }) => {
    const periodo = mes(body['periodo']);
    const unidad = unidades.need(params.id);
    // enviar finds the addresses again by itself; here they serve the refusal, before a PDF is
    // made, and the reply.
    const correos = destinatarios(company, unidad._id);
    if (!correos.length) throw refuse(422, 'Este puesto no tiene correos. Escriba al menos uno.', { code: 'sin_correo' });
    const { bytes, name = 'Informe.pdf' } = await informePdf(company, unidad._id, periodo);
    // The mail carries the report as a link, so the file must be kept before enviar is called.
    const { url } = files.keep('clientes/informes', bytes, name);
    const texto = textoInforme(periodo);
    enviar(demo, { un_id: unidad._id, tipo: 'informe', at: new Date().toISOString(), periodo, texto }, url);
    return { correos };
  });
};
