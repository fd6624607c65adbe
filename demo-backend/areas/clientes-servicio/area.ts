import { capitalizeUnitName } from '@core/names/capitalize';
import { alphabetically } from '@core/names/alphabet';
import type { EnvioCliente, PuestoCliente } from '@pages/clientes-servicio/puesto-cliente';
import type { UnidadNegocio } from '@pages/unidades-negocio/unidad-negocio';
import { AvisosPuesto, textoInforme } from '../../company/informes';
import type { Area } from '../../core/area';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { informePdf } from './informe-pdf';

/** The valid addresses of a typed text, each once. */
export function correosDe(texto: string): string[] {
  const escritos = texto.split(/[\s,;]+/).filter((correo) => /^[^\s@<>"]+@[^\s@<>"]+\.[a-z]{2,}$/i.test(correo));
  return escritos.filter((correo, index) => escritos.findIndex((otro) => otro.toLowerCase() === correo.toLowerCase()) === index);
}

const mes = (periodo: unknown): string => {
  const texto = textOf(periodo);
  if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(texto)) throw refuse(400, 'Escoja el mes del informe.', { code: 'periodo_required' });
  return texto;
};

export const area: Area = ({ api, company, files, outbox }) => {
  const { avisosPuestos, enviosClientes, unidades } = company;
  const avisosDe = (_id: string): AvisosPuesto =>
    avisosPuestos.get(_id) ?? { _id, correos: [], avisar_cambio: false, informe_mensual: false };
  const correoDe = ({ administrador_externo }: UnidadNegocio): string | null => administrador_externo?.email || null;

  api.get('/clientes/puestos', 'clientes.read', () => {
    const informes = new Map<string, NonNullable<PuestoCliente['ultimo_informe']>>();
    for (const { un_id, periodo, at } of enviosClientes.filter(({ tipo }) => tipo === 'informe')) {
      if (periodo && at > (informes.get(un_id)?.enviado_at ?? '')) informes.set(un_id, { periodo, enviado_at: at });
    }
    const items = unidades
      .filter(({ estado }) => estado === 'activa')
      .map((unidad): PuestoCliente => {
        const { correos, avisar_cambio, informe_mensual } = avisosDe(unidad._id);
        return {
          ...{ un_id: unidad._id, nombre: capitalizeUnitName(unidad.nombre), correos, correo_un: correoDe(unidad) },
          ...{ avisar_cambio, informe_mensual, ultimo_informe: informes.get(unidad._id) ?? null },
        };
      });
    return { items: items.sort((one, other) => alphabetically(one.nombre, other.nombre)) };
  });

  api.put('/clientes/puestos/:id', 'clientes.update', ({ params, body }) => {
    const { _id } = unidades.need(params.id);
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
    const [propios, correo] = [avisosDe(unidad._id).correos, correoDe(unidad)];
    const correos = propios.length ? propios : correo ? [correo] : [];
    if (!correos.length) throw refuse(422, 'Este puesto no tiene correos. Escriba al menos uno.', { code: 'sin_correo' });
    const { bytes, name = 'Informe.pdf' } = await informePdf(company, unidad._id, periodo);
    const { url } = files.keep('clientes/informes', bytes, name);
    const texto = textoInforme(periodo);
    for (const to of correos) {
      outbox.send({ channel: 'email', to, subject: `${texto} · ${capitalizeUnitName(unidad.nombre)}`, text: texto, link: url });
    }
    enviosClientes.add({ un_id: unidad._id, tipo: 'informe', at: new Date().toISOString(), periodo, texto, correos });
    return { correos };
  });
};
