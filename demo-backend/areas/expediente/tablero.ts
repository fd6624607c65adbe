/*
 * Serves three read-only views of how complete the staff's records are: totals, a page of people
 * and a page of alerts. All three start from one helper, which picks the active employees the
 * caller may see and turns each into a revision by the company's rules. The routes then only
 * count, filter, sort and cut into pages, so the figures are worked out anew on each request.
 */
import { matchesAllWords } from '@core/lists/word-filter';
import { alphabetically } from '@core/names/alphabet';
import { idOf } from '@core/names/references';
import type { AlertaExpediente, FilaCumplimiento, TableroExpediente } from '@pages/expediente/expediente';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { answerList } from '../../core/records';
import { seesCentre } from '../../core/scope';
import { Revision, revisor } from './revision';

const POR_PAGINA = 50;

const cuenta = (alertas: readonly AlertaExpediente[], wanted: AlertaExpediente['nivel']): number =>
  alertas.filter(({ nivel }) => nivel === wanted).length;

/** Everybody who works here, seen together. */
export function tableroRoutes({ api, company }: Demo): void {
  // The position is tested before the revision is made, so people in other positions cost no work.
  // An employee without one passes null to isWanted.
  const revisar = (user: SignedIn, isWanted: (cargo: string | null) => boolean = () => true): Revision[] =>
    company.empleados
      .filter(
        ({ estado, cargo_id, centro_costo_ciudad }) =>
          estado === 'activo' && isWanted(idOf(cargo_id)) && seesCentre(user, centro_costo_ciudad),
      )
      .map(revisor(company));

  api.get('/expediente/tablero', 'expediente.read', ({ user }): TableroExpediente => {
    const todos = revisar(user);
    const completos = todos.filter(({ completo }) => completo).length;
    const alertas = todos.flatMap((revision) => revision.alertas);
    // With 2 of 3 complete, pct is Math.round(200 / 3) = 67; with nobody in view it is 0, because
    // 0 / 0 would give NaN. An alert can count twice here, by its nivel and again under contrato,
    // which goes by tipo.
    return {
      empleados: todos.length,
      completos,
      incompletos: todos.length - completos,
      pct: todos.length ? Math.round((completos * 100) / todos.length) : 0,
      alertas: {
        vencidos: cuenta(alertas, 'vencido'),
        proximos: cuenta(alertas, 'proximo'),
        contrato: alertas.filter(({ tipo }) => tipo === 'contrato').length,
      },
    };
  });

  api.get('/expediente/cumplimiento', 'expediente.read', ({ query, user }) => {
    const { q = '', estado, cargo_id } = query;
    const rows = revisar(user, (cargo) => !cargo_id || cargo === cargo_id)
      .filter(({ completo }) => !estado || completo === (estado === 'completos'))
      .filter(({ nombre, cedula }) => !q || matchesAllWords(`${nombre} ${cedula}`, q))
      .sort((a, b) => alphabetically(a.nombre, b.nombre))
      .map(({ _id, nombre, cedula, un, cargo, pct, cumple, obligatorios, faltantes, vencidos }): FilaCumplimiento => {
        return { _id, nombre, cedula, un, cargo, pct, cumple, obligatorios, faltantes, vencidos };
      });
    return answerList(rows, { page: query['pagina'], limit: String(POR_PAGINA) }, { firstPage: 0 });
  });

  api.get('/expediente/alertas', 'expediente.read', ({ query, user }) => {
    const { tipo } = query;
    // Alerts without dias count as Infinity and go last. Between two of them the subtraction gives
    // NaN, which is falsy, so the name decides.
    const alertas = revisar(user)
      .flatMap((revision) => revision.alertas)
      .filter((alerta) => !tipo || alerta.tipo === tipo)
      .sort((a, b) => (a.dias ?? Infinity) - (b.dias ?? Infinity) || alphabetically(a.empleado, b.empleado));
    // The summary covers the alerts of every page, after tipo was applied.
    return {
      ...answerList(alertas, { page: query['pagina'], limit: query['limite'] ?? String(POR_PAGINA) }, { firstPage: 0 }),
      resumen: { vencidos: cuenta(alertas, 'vencido'), proximos: cuenta(alertas, 'proximo') },
    };
  });
}
