/*
 * Works out, on each request, who is still owed work clothing and how urgently. The settings and
 * the current minimum wage give the salary cap, and today's date gives the two limits just passed
 * and the next one. Active employees under the cap and here long enough are then compared by their
 * latest delivery with those limits. Nothing is stored.
 */
import { todayInColombia } from '@core/days/colombia';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf } from '@core/names/references';
import type { DotacionDebida, DotacionPendiente } from '@pages/talento/dotacion-pendiente';
import { VIGENTES } from '../../company/comercial';
import { nombrePropio } from '../../company/names';
import { CONFIG_TALENTO } from '../../company/talento';
import { antiguedadDesde } from '../../company/vinculos';
import { cargoDe } from '../../company/employees';
import type { Demo } from '../../core/area';
import { seesEmployee } from '../../core/scope';

/** The last days on which the law has clothing delivered. */
const LIMITES = ['04-30', '08-31', '12-20'];
const DAY_MS = 86_400_000;

/** The two limits that have passed last, and the next one. */
function limites(hoy: string): [string, string, string] {
  const year = Number(hoy.slice(0, 4));
  // Three years are enough on both sides: early in January two past limits are still there, and
  // after 20 December the next one is. On 2025-05-10 the result is 2024-12-20, 2025-04-30 and
  // 2025-08-31. A limit that falls today still counts as the next.
  const all = [year - 1, year, year + 1].flatMap((one) => LIMITES.map((limite) => `${one}-${limite}`));
  const next = all.findIndex((limite) => limite >= hoy);
  return [all[next - 2] ?? '', all[next - 1] ?? '', all[next] ?? ''];
}

/** Who is owed clothing: earning little, here for some months, and without a delivery in the periods that have passed. */
export function dotacionRoutes({ api, company }: Demo): void {
  const { configTalento, dotaciones, empleados, tarifas, unidades } = company;
  api.get('/talento/dotacion', 'talento.read', ({ user }): DotacionDebida => {
    const { dotacion_tope_smmlv, dotacion_meses_minimos, dotacion_avisar_dias } = configTalento.need(CONFIG_TALENTO);
    const tope = (dotacion_tope_smmlv ?? 2) * tarifas.need(VIGENTES).parametros.smmlv;
    const hoy = todayInColombia();
    const [anterior, ultimo, limite] = limites(hoy);
    // Both days parse as midnight UTC, so the difference is whole days. Without a setting, only
    // the day of the limit itself is near.
    const cerca = Date.parse(limite) - Date.parse(hoy) <= (dotacion_avisar_dias ?? 0) * DAY_MS;
    // A month counts as 30 days here, so the default of 3 asks for 90 days.
    const desde = Date.now() - (dotacion_meses_minimos ?? 3) * 30 * DAY_MS;

    // What came back, or was thrown away, is no delivery.
    const entregas = dotaciones
      .filter(({ tipo, estado }) => tipo !== 'devolucion' && tipo !== 'baja' && estado !== 'devuelta' && estado !== 'baja')
      .sort((a, b) => b.fecha_entrega.localeCompare(a.fecha_entrega));
    const items = empleados
      .filter((empleado) => {
        const { _id, estado, salario } = empleado;
        // An employee without a salary on record counts as 0 and stays under the cap.
        if (estado !== 'activo' || (salario ?? 0) > tope || !seesEmployee(user, _id, company)) return false;
        // Without a start date the parse gives NaN, the comparison is false and the person is left
        // out.
        return Date.parse(antiguedadDesde(company, empleado) ?? '') <= desde;
      })
      .flatMap((empleado): DotacionPendiente[] => {
        // The deliveries are sorted newest first, so the first match is the latest one.
        const entrega = entregas.find(({ employee_id }) => idOf(employee_id) === empleado._id);
        // Without a delivery the 0 stands for the start of 1970, long before the limits, so the
        // person ends up as vencida.
        const dia = todayInColombia(Date.parse(entrega?.fecha_entrega ?? '') || 0);
        if (dia > ultimo) return [];
        // With the limits 2024-12-20, 2025-04-30 and 2025-08-31, a delivery on 2025-05-02 was
        // dropped above, one on 2025-02-01 is pendiente or proxima depending on cerca, and one on
        // 2024-12-20 or before is vencida.
        return [
          {
            nombre: nombrePropio(empleado),
            cedula: empleado.cedula,
            cargo: cargoDe(company, empleado),
            puesto: capitalizeUnitName(unidades.get(idOf(empleado.un_id) ?? '')?.nombre),
            ultima: entrega?.fecha_entrega,
            proxima: entrega?.proxima_entrega,
            estado: dia <= anterior ? 'vencida' : cerca ? 'pendiente' : 'proxima',
          },
        ];
      });
    // The position in this list is the sort rank; names only decide between equals.
    const orden = ['vencida', 'pendiente', 'proxima'];
    // Noon at Colombia's offset keeps the printed date on the day of the limit.
    const dia = new Date(`${limite}T12:00:00-05:00`);
    return {
      ventana: { limite: dia.toLocaleDateString('es-CO', { day: 'numeric', month: 'long', year: 'numeric', timeZone: 'America/Bogota' }) },
      tope,
      items: items.sort((a, b) => orden.indexOf(a.estado) - orden.indexOf(b.estado) || a.nombre.localeCompare(b.nombre, 'es')),
    };
  });
}
