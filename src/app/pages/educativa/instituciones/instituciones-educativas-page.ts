/*
 * Shows the partner schools as a searchable list with figures above it, and deletes those without
 * campuses. Each load of the list also renews the figures, so a search or a reload keeps both up
 * to date. Creating, editing and linking campuses is left to the two dialogs. Deleting asks first,
 * runs as an operation of that row and reloads the list whether it worked or not.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ciudadLabel } from '@company/catalogos';
import { estadoConvenio, InstitucionEducativa } from '@company/institucion-educativa';
import { NIVELES_EDUCATIVOS } from '@company/unidad-negocio';
import { friendlyHttpError } from '@core/api/http-errors';
import { operations } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { groupedNumber } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { LIST_PAGE } from '@shared/page/list-page';
import { NoLeido } from '@shared/page/no-leido';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Aviso } from '@shared/page/aviso';
import { cifras } from '../cifras';
import { InstitucionDialog } from './institucion-dialog';
import { InstitucionesService } from './instituciones-service';
import { SedesDialog } from './sedes-dialog';

/**
 * Typed by any string, so that a level the catalogue doesn't know can be looked up too;
 * `nivelLabel` then shows the stored word.
 */
const NIVELES: Readonly<Record<string, string>> = NIVELES_EDUCATIVOS;

/** The partner schools. A campus stays a business unit; here stands what belongs to the school itself. */
@Component({
  selector: 'mv-instituciones-educativas',
  imports: [LIST_PAGE, Aviso, Button, InstitucionDialog, NoLeido, RowAction, SedesDialog],
  templateUrl: './instituciones-educativas-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstitucionesEducativasPage {
  private readonly servicio = inject(InstitucionesService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);
  protected readonly puedeCrear = this.auth.hasPermission('instituciones.create');
  protected readonly puedeEditar = this.auth.hasPermission('instituciones.update');

  protected readonly kpis = cifras(this.servicio.kpis);
  /**
   * The search goes to the backend, 320 ms after the last key, so typing a word costs one request
   * and not one for each letter.
   */
  protected readonly lista = wholeList({
    search: 'backend',
    searchDelay: 320,
    keep: false,
    size: 25,
    load: (_, { search }) => {
      // The figures get no search text: they stay those of all schools while the list is narrowed.
      this.kpis.follow({});
      return this.servicio.list({ search });
    },
    onError: () => {
      this.messages.error('No fue posible cargar');
    },
  });
  /**
   * One operation for each id, so deleting one school is kept apart from deleting another.
   */
  protected readonly borrado = operations();

  protected readonly convenio = estadoConvenio;
  protected readonly ciudad = ({ ciudad_id }: InstitucionEducativa): string => ciudadLabel(ciudad_id, ' — ') || '—';
  protected readonly nivelLabel = (nivel: string): string => NIVELES[nivel] ?? nivel;
  /**
   * A missing number is shown as 0, not as a gap.
   */
  protected readonly numero = (value: number | null | undefined): string => groupedNumber(value ?? 0);

  /**
   * A school whose answer carries no `sedes_count` counts as having none and can go on to the
   * question.
   */
  protected async confirmarBorrar({ _id, nombre, sedes_count = 0 }: InstitucionEducativa): Promise<void> {
    const header = '¿Eliminar institución?';
    if (sedes_count > 0) {
      const message = `"${nombre}" tiene ${sedes_count} sede(s) vinculadas. Primero hay que desvincularlas desde el botón de Sedes.`;
      // There is nothing to decide here: the only button is "Entendido", and whatever comes back,
      // the method ends without a request.
      await this.questions.ask({ header, icon: 'pi-trash', message, accept: 'Entendido', reject: null });
      return;
    }
    const message = `Se eliminará "${nombre}". Esta acción no se puede deshacer.`;
    // Whoever cancels ends it here; the request is built only after a yes.
    if (!(await this.questions.ask({ header, icon: 'pi-trash', message, accept: 'Sí, eliminar', reject: 'Cancelar', danger: true })))
      return;
    this.borrado.of(_id).run(this.servicio.remove(_id), {
      done: () => {
        this.messages.success('Eliminada');
        this.lista.reload();
      },
      failed: (error) => {
        this.messages.error('No fue posible eliminar', friendlyHttpError(error, ''));
        // Only the answer may have been lost.
        this.lista.reload();
      },
    });
  }
}
