/*
 * Shows the backup copies and their validations in two lists, with key figures above them, and
 * lets permitted users register or delete a validation. Figures and lists load separately, so one
 * can fail while the others stand. Filters go to the backend and searching works on the rows it
 * returned, at most LIMIT for each list. After a validation has changed, trasCambio reads again
 * what depends on it; the export works from both lists as they are loaded.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { instantOf } from '@core/days/days';
import { operation, operations } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { isCounted } from '@core/lists/list-face';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { groupedNumber } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { isAllowListed } from '@core/session/guards';
import { FigureTone } from '@shared/page/figure-card';
import { LIST_PAGE } from '@shared/page/list-page';
import { NoLeido } from '@shared/page/no-leido';
import { RowAction } from '@shared/page/row-action';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { BackupsService } from './backups-service';
import {
  coleccionesDe,
  conteo,
  destinoLabel,
  dur,
  duracionDe,
  estadoBackup,
  ESTADOS_ELEGIBLES,
  jobLabel,
  mb,
  RESULTADOS_ELEGIBLES,
  resultadoValidacion,
  TAREAS_ELEGIBLES,
  tipoLabel,
  TIPOS_ELEGIBLES,
  ValidacionBackup,
} from './copia';
import { Detalles } from './detalles';
import { exportarBackups } from './exportar';
import { RegistrarDialog } from './registrar-dialog';

type Pestana = 'copias' | 'validaciones';

/**
 * A result that isn't listed here, or none at all, falls back to the tone marca in tonoValidacion.
 */
const TONOS: Readonly<Record<string, FigureTone>> = { exitosa: 'verde', con_observaciones: 'oro', fallida: 'rojo' };
/**
 * Sent with both lists. What lies beyond it isn't loaded, which cuantos makes visible.
 */
const LIMIT = 200;

/** The copies of the database, and the proof that they can be restored. */
@Component({
  selector: 'mv-backups',
  imports: [Button, Detalles, FechaPipe, LIST_PAGE, NoLeido, RegistrarDialog, RowAction, ViewTabs],
  templateUrl: './backups-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BackupsPage {
  private readonly backups = inject(BackupsService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);

  /**
   * Rests on the allow list by document number, not on a permission as the absences page does. It
   * follows the session, being computed.
   */
  protected readonly puedeOperar = computed(() => isAllowListed(this.auth.user()?.cedula));
  protected readonly pestana = signal<Pestana>('copias');
  protected readonly pestanas: readonly ViewTab<Pestana>[] = [
    { key: 'copias', label: 'Copias ejecutadas', icon: 'pi-database' },
    { key: 'validaciones', label: 'Validaciones', icon: 'pi-verified' },
  ];

  protected readonly kpis = latest({ load: this.backups.kpis });
  /**
   * A missing rate is kept apart from a rate of 0: null gives marca, 0 and 99.5 give oro, 100
   * gives verde. Testing for a falsy value would mix up the first two.
   */
  protected readonly tonoExito = computed<FigureTone>(() => {
    const tasa = this.kpis.value()?.tasa_exito_30d ?? null;
    return tasa === null ? 'marca' : tasa < 100 ? 'oro' : 'verde';
  });
  protected readonly tonoValidacion = computed<FigureTone>(() => TONOS[this.kpis.value()?.ultima_validacion_resultado ?? ''] ?? 'marca');

  protected readonly copias = wholeList({
    filters: { job: null as string | null, estado: null as string | null },
    // The filters are spread into the query, so choosing a job asks for limit=200 and that job:
    // the newest 200 of the job, not those of it among the 200 already here.
    load: (_, { filters }) => this.backups.list({ limit: LIMIT, ...filters }),
    search: 'backend',
    size: 15,
    onError: () => {
      this.messages.error('No se pudieron cargar las copias');
    },
  });
  protected readonly validaciones = wholeList({
    filters: { tipo: null as string | null, resultado: null as string | null },
    load: (_, { filters }) => this.backups.validaciones({ limit: LIMIT, ...filters }),
    search: 'backend',
    size: 15,
  });

  /** "251 registros · aquí, los 200 más recientes": the list ends there, and so does the export. */
  protected cuantos(lista: Pick<typeof this.copias | typeof this.validaciones, 'answer' | 'all'>, que: string, articulo: string): string {
    // With a total of 241 and one row loaded the text reads "241 registros · aquí, los 1 más
    // recientes". Before the first answer both numbers are 0, so the second half is left out.
    const [total, hay] = [lista.answer()?.total ?? 0, lista.all().length];
    return `${groupedNumber(total)} ${que}${total > hay ? ` · aquí, ${articulo} ${groupedNumber(hay)} más recientes` : ''}`;
  }

  protected readonly exporting = operation();
  /** A sheet without rows would say that there are none. */
  protected readonly leidas = computed(() => isCounted(this.copias.face()) && isCounted(this.validaciones.face()));
  /**
   * Keeps one operation for each id, so deleting one validation doesn't hold up another.
   */
  private readonly deleting = operations();

  protected readonly tareas = TAREAS_ELEGIBLES;
  protected readonly estados = ESTADOS_ELEGIBLES;
  protected readonly tipos = TIPOS_ELEGIBLES;
  protected readonly resultados = RESULTADOS_ELEGIBLES;
  protected readonly jobLabel = jobLabel;
  protected readonly destinoLabel = destinoLabel;
  protected readonly tipoLabel = tipoLabel;
  protected readonly estado = estadoBackup;
  protected readonly resultado = resultadoValidacion;
  protected readonly colecciones = coleccionesDe;
  protected readonly conteo = conteo;
  protected readonly duracionDe = duracionDe;
  protected readonly mb = mb;
  protected readonly dur = dur;
  protected readonly groupedNumber = groupedNumber;

  protected cargarTodo(): void {
    this.kpis.reload();
    this.copias.reload();
    this.validaciones.reload();
  }

  /**
   * The copies are left out, since registering or deleting a validation doesn't alter them; the
   * figures include the last validation and have to follow.
   */
  protected trasCambio(): void {
    this.kpis.reload();
    this.validaciones.reload();
  }

  /**
   * The work is passed as a function, so the operation itself starts it. Both lists go in whole,
   * and the export takes from them what it needs.
   */
  protected exportar(): void {
    this.exporting.run(() => exportarBackups(this.copias, this.validaciones), {
      failed: () => {
        this.messages.error('Error', 'No fue posible generar el Excel.');
      },
    });
  }

  /**
   * Asks first, and sends nothing if the answer is no. A date that can't be read appears as a dash
   * in the question.
   */
  protected async borrarValidacion({ _id, fecha }: ValidacionBackup): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Eliminar validación',
      message: `¿Eliminar la validación del ${instantOf(fecha)?.toLocaleDateString('es-CO') ?? '—'}? Esta acción no se puede deshacer.`,
      accept: 'Eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    this.deleting.of(_id).run(this.backups.borrarValidacion(_id), {
      done: () => {
        this.messages.success('Validación eliminada');
        this.trasCambio();
      },
      // Reads again after a failure too: if the validation was deleted after all, its row
      // disappears instead of inviting a second try.
      failed: () => {
        this.messages.error('No se pudo eliminar');
        // Only the answer may have been lost.
        this.trasCambio();
      },
    });
  }
}
