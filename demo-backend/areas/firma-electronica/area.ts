/*
 * Gives staff their side of electronic signing: routes that list the sendings, make, renew and
 * annul them, hand out a code to dictate and keep the settings; the workers' own routes are
 * mounted from here too. A route for one sending first takes it through need, which checks that
 * the user may see the worker, and then judges the state that estadoFirma works out at that
 * moment. Changes go to the shared firmas collection and are announced as firma:changed, for a new
 * sending by enviarAFirma itself.
 */
import { monthInColombia } from '@core/days/colombia';
import { matchesAllWords } from '@core/lists/word-filter';
import { capitalizePersonName } from '@core/names/capitalize';
import { fullNameOf, idOf } from '@core/names/references';
import { sePuedeReenviar, SolicitudFirma, vigenciaDe } from '@pages/firma-electronica/solicitud-firma';
import { CONFIG_FIRMA, estadoFirma, FirmaGuardada, TIPOS_DOCUMENTO_FIRMA } from '../../company/firmas';
import type { Area } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { Fields, isRecord, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';
import { Repeats } from '../../core/repeats';
import { seesEmployee } from '../../core/scope';
import { nuevoCodigo } from './codigo-de-firma';
import { darEnlace, enviarAFirma } from './enviar';
import { firmaPublicaRoutes } from './publico';

/** As staff see it: without what opens and signs it. */
function vista(firma: FirmaGuardada): SolicitudFirma {
  // Fields are picked by name, so one added to FirmaGuardada stays out of the answer until it is
  // listed here. The state is worked out, not copied: a stored 'pendiente' whose expira has passed
  // shows as 'vencido'.
  const { _id, empleado, cedula, correo, documentos, created_at, creado_por, expira, firmado_at, codigo } = firma;
  return { _id, empleado, cedula, correo, documentos, created_at, creado_por, estado: estadoFirma(firma), expira, firmado_at, codigo };
}

/**
 * Entries that are no records are dropped, and a body without a list gives none, which
 * enviarAFirma refuses. Object.hasOwn keeps an inherited name such as "toString" from passing as a
 * type: it becomes 'otro'.
 */
const documentosDe = (body: Fields): { tipo: string; nombre: string; url: string }[] =>
  (Array.isArray(body['documentos']) ? body['documentos'].filter(isRecord) : []).map(({ tipo, nombre, url }) => ({
    tipo: Object.hasOwn(TIPOS_DOCUMENTO_FIRMA, textOf(tipo)) ? textOf(tipo) : 'otro',
    nombre: textOf(nombre).trim() || 'Documento',
    url: textOf(url),
  }));

/** Documents that workers sign on their phones: the desk, and the pages for outsiders. */
export const area: Area = (demo) => {
  const { api, company, events } = demo;
  const { firmas, configFirma } = company;
  const repeats = new Repeats(10);
  firmaPublicaRoutes(demo);

  // A worker outside the user's scope is answered as not found, not as forbidden.
  const need = (id: string, user: SignedIn): FirmaGuardada => {
    const firma = firmas.need(id);
    if (!seesEmployee(user, firma.employee_id, company)) throw notFound();
    return firma;
  };
  const changed = (_id: string): void => {
    events.emit('firma:changed', { _id });
  };

  api.get('/firma', 'firma.read', ({ query: { q, estado }, user }) => {
    const seen = firmas.filter(({ employee_id }) => seesEmployee(user, employee_id, company)).map(vista);
    const texts = ({ empleado, cedula, codigo, documentos }: SolicitudFirma): string =>
      [empleado, cedula, codigo, ...documentos.map(({ nombre }) => nombre)].join('\n');
    // Counts run over everything the user may see, before q and estado narrow the items: with
    // estado=pendiente the expired ones are still counted.
    const count = (wanted: string): number => seen.filter((one) => one.estado === wanted).length;
    // Both sides of the comparison are months in Colombia: a signature at 03:00 UTC on the first
    // of a month was made at 22:00 the evening before, and counts for the month that ended.
    const mes = monthInColombia();
    return {
      items: seen
        .filter((one) => (!estado || one.estado === estado) && matchesAllWords(texts(one), q))
        .sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at)),
      kpis: {
        pendientes: count('pendiente'),
        vencidas: count('vencido'),
        firmadas_mes: seen.filter(({ firmado_at }) => firmado_at && monthInColombia(Date.parse(firmado_at)) === mes).length,
      },
      tipos: TIPOS_DOCUMENTO_FIRMA,
    };
  });

  // The same form sent again, after an answer that got lost on its way, is the same sending.
  api.post('/firma', 'firma.update', ({ body, user }) => {
    const employee_id = idOf(body['employee_id']) ?? '';
    if (!company.empleados.get(employee_id) || !seesEmployee(user, employee_id, company)) {
      throw refuse(422, 'Escoja el trabajador.', { code: 'employee_missing' });
    }
    // The user's id is part of the key, so the same form from two people is two sendings.
    return repeats.once([user.employee._id, body], () =>
      enviarAFirma(demo, {
        employee_id,
        documentos: documentosDe(body),
        correo: textOf(body['correo']),
        enviar_correo: body['enviar_correo'] !== false,
        creado_por: capitalizePersonName(fullNameOf(user.employee)),
      }),
    );
  });

  api.post('/firma/:id/reenviar', 'firma.update', ({ params, user }) => {
    const firma = need(params.id, user);
    if (!sePuedeReenviar({ estado: estadoFirma(firma) })) throw refuse(409, 'Este envío ya no espera una firma.', { code: 'estado' });
    // Tries the mail even if the first sending went without one. The link and the codes change,
    // but the verification code stays.
    const resultado = darEnlace(demo, firma, true);
    changed(firma._id);
    return resultado;
  });

  api.post('/firma/:id/anular', 'firma.update', ({ params, user }) => {
    const firma = need(params.id, user);
    if (!sePuedeReenviar({ estado: estadoFirma(firma) })) throw refuse(409, 'Este envío ya no se puede anular.', { code: 'estado' });
    // Without its codes, nothing handed out earlier can sign. The token stays, so that the link
    // can still say that the sending was annulled.
    firmas.update(firma._id, { estado: 'anulado', codigos: {} });
    changed(firma._id);
  });

  api.post('/firma/:id/codigo-presencial', 'firma.update', ({ params, user }) => {
    const firma = need(params.id, user);
    // Stricter than sending again: an expired sending needs a new link first, because porFirmar
    // would refuse the signature anyway.
    if (estadoFirma(firma) !== 'pendiente') throw refuse(409, 'Este envío ya no espera una firma.', { code: 'estado' });
    return { codigo: nuevoCodigo(company, firma, 'presencial'), minutos: configFirma.need(CONFIG_FIRMA).minutos };
  });

  api.get('/firma/tipos', 'firma.read', () => ({
    tipos: TIPOS_DOCUMENTO_FIRMA,
    config: { ...configFirma.need(CONFIG_FIRMA), _id: undefined },
  }));
  api.put('/firma/config', 'firma.config', ({ body }) => {
    const vigencia = vigenciaDe(body);
    if (!vigencia) throw refuse(422, 'Revise la vigencia del enlace y del código.', { code: 'validation_error' });
    // Links and codes already given keep their end, which was worked out when they were made.
    configFirma.update(CONFIG_FIRMA, { empresa: textOf(body['empresa']).trim(), nit: textOf(body['nit']).trim(), ...vigencia });
  });
};
