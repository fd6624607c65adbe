/*
 * Answers the list of sign-ins, its summary and the choices for its filters, and keeps the sign-in
 * records up to date. The list joins the stored records with survey answers turned into the same
 * shape, and both go through one set of options. Two hooks on auth write a record when a session
 * opens and complete it when the session ends.
 */
import { APPS_EMPLEADO } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import type { RegistroSesion } from '@pages/registros-sesion/registro-sesion';
import { nombrePropio } from '../../company/names';
import { registroDeEncuesta, TIPOS_REGISTRO } from '../../company/registros-sesion';
import type { Area } from '../../core/area';
import { answerList, filterRecords, ListOptions, Query, since, until } from '../../core/records';

const read = 'registros_sesion.read';

/**
 * Only sessions can be open: a survey or a certificate check without an end doesn't count.
 */
const isOpen = ({ tipo, fin_at }: RegistroSesion): boolean => tipo === 'sesion' && !fin_at;

/** Who signed in where. This console's own sessions are written as they happen. */
export const area: Area = ({ api, auth, company }) => {
  const { cargos, empleados, registrosSesion, respuestasEncuesta, roles } = company;
  // Joined anew on each call, so a new survey answer shows up without being stored a second time.
  const registros = (): RegistroSesion[] => [...registrosSesion.all(), ...respuestasEncuesta.all().map(registroDeEncuesta)];
  const options: ListOptions<RegistroSesion> = {
    search: ['persona', 'documento', 'cargo', 'referencia'],
    filters: { inicio_at_from: since('inicio_at'), inicio_at_to: until('inicio_at'), abierta: isOpen },
    sort: '-inicio_at',
  };

  api.get('/registros-sesion', read, ({ query }) => answerList(registros(), query, options));
  api.get('/registros-sesion/resumen', read, ({ query: { inicio_at_from, inicio_at_to, app } }) => {
    // Only the dates and the app narrow the summary; a search or another filter in the query
    // leaves its numbers alone.
    const period: Query = { inicio_at_from, inicio_at_to, app };
    const found = filterRecords(registros(), period, options);
    const count = (wanted: string): number => found.filter(({ tipo }) => tipo === wanted).length;
    return {
      inicios: count('sesion'),
      abiertas: found.filter(isOpen).length,
      validaciones: count('validacion_certificado'),
      encuestas: count('encuesta'),
    };
  });
  api.get('/registros-sesion/filtros', read, () => {
    const choices = (labels: Readonly<Record<string, string>>) => Object.entries(labels).map(([value, label]) => ({ label, value }));
    // An empty cargo becomes an empty list, which flatMap drops, and the set removes repeats.
    const known = new Set(registrosSesion.all().flatMap(({ cargo }) => cargo || []));
    return { apps: choices({ ...APPS_EMPLEADO, publica: 'Página pública' }), tipos: choices(TIPOS_REGISTRO), cargos: [...known].sort() };
  });

  // The session's id is also the record's, which is how onEnd finds it again.
  auth.onOpen((sessionId, employeeId) => {
    const person = empleados.need(employeeId);
    registrosSesion.put({
      _id: sessionId,
      tipo: 'sesion',
      tipo_label: TIPOS_REGISTRO['sesion'],
      app: 'master',
      app_label: APPS_EMPLEADO.master,
      inicio_at: new Date().toISOString(),
      persona: nombrePropio(person),
      documento: person.cedula,
      cargo: capitalizePersonName(cargos.get(idOf(person.cargo_id) ?? '')?.nombre),
      rol: roles.get(idOf(person.role_id) ?? '')?.name,
    });
  });
  auth.onEnd((sessionId) => {
    const registro = registrosSesion.get(sessionId);
    // A session without a record is ignored, and one already ended keeps its first end and
    // duration.
    if (!registro?.inicio_at || registro.fin_at) return;
    const now = new Date();
    const duracion_seg = Math.round((now.getTime() - Date.parse(registro.inicio_at)) / 1000);
    registrosSesion.update(sessionId, { fin_at: now.toISOString(), duracion_seg });
  });
};
