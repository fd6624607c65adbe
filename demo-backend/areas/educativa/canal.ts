/*
 * Serves the public reporting channel of a school in three steps: show what the form needs, take a
 * report, and let its sender follow it with a code and a key. Showing the form and sending a
 * report pass the same gate, which asks whether the school is active and its channel open;
 * following a report doesn't, so it still works once the channel has closed.
 */
import type { InstitucionEducativa } from '@company/institucion-educativa';
import { idOf } from '@core/names/references';
import type { CanalPublico, Comprobante, ReportePublico } from '@pages/educativa/canal/canal-publico';
import { estaTerminado } from '@pages/educativa/reporte-educativo';
import { estaActivo } from '@pages/educativa/tipo-hecho';
import type { Demo } from '../../core/area';
import { answerList, isRecord, pick, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import type { Claves } from './claves';
import type { Registrar } from './registro';
import type { ReglasCanal } from './reglas-canal';

/**
 * The keys are the reasons that motivosDeCierre gives, so a new reason there needs its text here.
 */
const CERRADO = {
  sin_convenio: 'La institución no tiene un convenio vigente: por ahora su canal de reportes está cerrado.',
  sin_politica: 'El canal está en preparación: falta publicar la política de tratamiento de datos.',
} as const;

/** What the community uses, without a session. Its answers hold nothing but what these pages show. */
export function canalRoutes({ api, company }: Demo, reglas: ReglasCanal, claves: Claves, registrar: Registrar): void {
  const { instituciones, unidades, tiposHecho, reportesEducativos } = company;

  /** The school, if its channel is open. */
  const abierta = (id: string): InstitucionEducativa => {
    const institucion = instituciones.get(id);
    // An inactive school gets the same answer as an unknown one, so the two can't be told apart
    // from outside.
    if (!institucion || !estaActivo(institucion)) throw refuse(404, 'Este canal de reportes no existe.', { code: 'not_found' });
    // Only the first reason is told, even when several keep the channel closed.
    const [motivo] = reglas.motivosDeCierre(institucion);
    if (motivo) throw refuse(403, CERRADO[motivo], { motivo });
    return institucion;
  };
  // Used both to show the types and to accept one, so a report can't name a type that is inactive
  // or not public.
  const ofrecidos = () => tiposHecho.filter((tipo) => estaActivo(tipo) && !!tipo.publico);

  api.get('/public/educativa/canal/:id', 'anyone', ({ params }): CanalPublico => {
    const { _id, nombre } = abierta(params.id);
    const sedes = unidades.filter(({ institucion_id, estado }) => idOf(institucion_id) === _id && estado === 'activa');
    const { titulo, texto, version } = reglas.politica;
    return {
      institucion: { _id, nombre },
      sedes: answerList(sedes, {}, { sort: 'nombre' }).items.map((sede) => ({ _id: sede._id, nombre: sede.nombre })),
      tipos_hecho: answerList(ofrecidos(), {}, { sort: 'orden' }).items.map((tipo) => pick(tipo, ['nombre', 'color']) as never),
      politica: { titulo, texto, version },
    };
  });

  api.post('/public/educativa/reporte', 'anyone', async ({ body }): Promise<Comprobante> => {
    // The channel is checked again when the report is sent, since it may have closed after the
    // form was opened. Registering comes last, so a refused report leaves nothing behind.
    abierta(textOf(body['institucion_id']));
    // Only the boolean true is consent; the text 'true' or a 1 is refused.
    if (body['acepta_politica'] !== true) {
      throw refuse(422, 'Para enviar el reporte hay que aceptar la política de tratamiento de datos.', { code: 'validation_error' });
    }
    const tipo = ofrecidos().find(({ _id }) => _id === body['tipo_hecho_id']);
    if (!tipo) throw refuse(422, 'Elige qué quieres reportar.', { code: 'validation_error' });
    const reportante = isRecord(body['reportante']) ? body['reportante'] : {};
    const involucra_menores = !!tipo.involucra_menores || reportante['es_menor'] === true;
    // Spread after the body, so the computed value wins: if the sender says false but the type
    // involves minors, the report is registered with true.
    const { reporte, clave } = await registrar({ ...body, involucra_menores }, 'web_publico');
    return { codigo: reporte.codigo, clave };
  });

  api.get('/public/educativa/seguimiento/:codigo', 'anyone', async ({ params, query }): Promise<{ reporte: ReportePublico }> => {
    const right = await claves.check(params.codigo, query['clave'] ?? '');
    // A wrong key and an unknown code both end in the same 404, which doesn't reveal whether the
    // code exists.
    const reporte = right && reportesEducativos.find(({ codigo }) => codigo === params.codigo);
    if (!reporte) throw refuse(404, 'No encontramos un reporte con ese código y esa clave.', { code: 'not_found' });
    // Fields are copied one by one, so a field added to the stored report stays private until it
    // is named here. Follow-up entries not marked publico are left out, and the others show only
    // their date and text.
    return {
      reporte: {
        codigo: reporte.codigo,
        tipo_hecho: tiposHecho.get(reporte.tipo_hecho_id ?? '')?.nombre ?? null,
        institucion: instituciones.get(reporte.institucion_id)?.nombre ?? '',
        fecha: reporte.created_at,
        estado: reporte.estado,
        cerrado: estaTerminado(reporte),
        descripcion: reporte.descripcion,
        seguimiento: (reporte.seguimiento ?? []).filter(({ publico }) => publico).map(({ fecha, texto }) => ({ fecha, texto })),
      },
    };
  });
}
