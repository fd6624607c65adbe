/*
 * Lists the terminations with their figures, opens new ones, edits the data printed on documents
 * and hosts the dialog of the open record. It provides RetiroAbierto, so each page has its own,
 * shared with its dialog. Loading the list also asks for the figures. The list is reloaded after a
 * socket event, after a change reported by RetiroAbierto and after a creation, which may then open
 * the new record.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { todayIsoDay } from '@core/days/days';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { settingsForm } from '@core/forms/settings-form';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { opcionesDe, Opcion, pesos } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { DiaPipe } from '@shared/text/dia-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { of } from 'rxjs';
import { ConfigDocumentosRetiro, estadoRetiro, ESTADOS_RETIRO, MOTIVO_HABITUAL } from './retiro';
import { RetiroAbierto } from './retiro-abierto';
import { RetiroDialog } from './retiro-dialog';
import { CifrasRetiros, NuevoRetiro, RetirosService } from './retiros-service';

/** Workers on their way out of the company: letter, clearance, last payment, and the end. */
@Component({
  selector: 'mv-retiros',
  imports: [
    ...[LIST_PAGE, Button, DayField, DiaPipe, EmployeeSelect, Field, Fluid, FormDialog, FormsModule, InputText],
    ...[RetiroDialog, SelectField, Textarea],
  ],
  providers: [RetiroAbierto],
  templateUrl: './retiros-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RetirosPage {
  /**
   * The services come first because the fields below read them, or their methods, while the page
   * is being built.
   */
  private readonly retiros = inject(RetirosService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);
  protected readonly abierto = inject(RetiroAbierto);

  protected readonly puedeCrear = this.auth.hasPermission('retiros.create');
  protected readonly puedeEditar = this.auth.hasPermission('retiros.update');

  protected readonly estados = opcionesDe(ESTADOS_RETIRO);
  protected readonly motivos = latest<Opcion[]>({
    load: this.retiros.motivos,
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo cargar la lista de motivos');
    },
  });
  /** Without an answer the cards show nothing. */
  protected readonly cifras = latest<CifrasRetiros, true>({ wait: true, keep: true, load: this.retiros.cifras });
  /**
   * Opens on the terminations in progress; a null motive sets no filter. The figures are asked for
   * with each load, so cards and rows are refreshed together.
   */
  protected readonly lista = pagedList({
    filters: { estado: 'en_proceso', motivo: null as string | null },
    size: 25,
    searchOn: 'enter',
    load: (query) => {
      this.cifras.ask(true);
      return this.retiros.listar(query);
    },
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudieron cargar los retiros');
    },
  });

  protected readonly nuevo = dialogForm(nuevoRetiro);
  /**
   * Takes the openings of the dialog above, so it has to be declared after it.
   */
  private readonly unaVez = createdOnce<NuevoRetiro>(this.nuevo.openings);

  protected readonly config = settingsForm<ConfigDocumentosRetiro>({
    read: this.retiros.config,
    write: this.retiros.guardarConfig,
    saved: 'Guardado',
    failed: 'Error',
    notRead: 'No se pudieron cargar los datos de los documentos',
    notSaved: 'No se pudieron guardar los datos',
  });

  protected readonly estado = estadoRetiro;
  protected readonly pesos = pesos;

  /**
   * takeUntilDestroyed without an argument needs an injection context, which the constructor
   * gives; called later, it would throw.
   */
  constructor() {
    reloadOn(['retiros:changed'], this.lista.reload, { after: 400 });
    this.abierto.cambios.pipe(takeUntilDestroyed()).subscribe(this.lista.reload);
  }

  /**
   * The worker and the last day are required here, since the worker starts as null and the day can
   * be cleared. The form is then sent through createdOnce, which gets the ways to create, find and
   * withdraw a record.
   */
  protected crear(): void {
    const nuevo = this.nuevo.form();
    if (!nuevo.employee_id || !nuevo.fecha_retiro) {
      this.messages.warn('Elija el colaborador y el último día laborado');
      return;
    }
    const creacion = this.unaVez(nuevo, {
      create: this.retiros.crear,
      shown: this.lista.rows(),
      // Asks without the page's filters, so that a record is not missed because the list on screen
      // is filtered by another state or motive.
      find: (sent, shown) => this.retiros.listar({}).pipe(asSent(sent, shown)),
      stands: (id) => of<string | undefined>(id),
      // The service has no deletion: a record to be replaced is annulled, with this text as its
      // reason.
      remove: (id) => this.retiros.anular(id, 'Se abrió de nuevo, corregido'),
    });
    this.nuevo.save(creacion, {
      // The answer to a creation may name no identifier. The list is reloaded all the same, but
      // there is then nothing to open.
      done: (id, here) => {
        this.lista.reload();
        if (here && id) this.abierto.abrir(id);
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo abrir el retiro');
      },
    });
  }
}

/**
 * A function and not a constant, so each new form gets its own object and the day on which it is
 * made.
 */
const nuevoRetiro = (): NuevoRetiro => ({
  employee_id: null,
  motivo: MOTIVO_HABITUAL,
  fecha_retiro: todayIsoDay(),
  fecha_notificacion: null,
  hechos: '',
});
