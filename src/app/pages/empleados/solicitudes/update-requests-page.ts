/*
 * Lists employees' requests page by page, filters them by state or person, and sends the
 * decisions. Approvals and collective rejections go through askAndSend, which puts a question
 * first; rejecting one field goes through a dialog that takes a reason, with a signal holding its
 * target between opening and saving. Both ways end in outcome, which tells the result and reads
 * the list again. The busy state spans the sending and that reading.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { Empleado } from '@company/empleado';
import type { ListAnswer } from '@core/api/api-service';
import { dialogForm } from '@core/forms/dialog-form';
import { operation, Outcome } from '@core/forms/operation';
import { pagedList } from '@core/lists/paged-list';
import { Messages } from '@core/messages/messages';
import { Question, Questions } from '@core/messages/questions';
import { fullNameOf } from '@core/names/references';
import { FormDialog } from '@shared/page/form-dialog';
import { ListFaces } from '@shared/page/list-faces';
import { PageHeader } from '@shared/page/page-header';
import { LookupField } from '@shared/fields/lookup-field';
import { Button } from 'primeng/button';
import { Paginator } from 'primeng/paginator';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map, Observable } from 'rxjs';
import { EmployeeService } from '../employee-service';
import { campoDe, CampoSolicitud, EstadoSolicitud, SolicitudActualizacion } from '../solicitud-actualizacion';
import { CambioCampo } from './cambio-campo';
import { SolicitudCard } from './solicitud-card';
import { SolicitudesService } from './solicitudes-service';

interface Persona {
  _id: string;
  label: string;
}

/**
 * Without a cedula the label is the name alone; with one it reads like 'Ana Ruiz · CC 1234567'.
 */
const toOption = (empleado: Empleado): Persona => ({
  _id: empleado._id,
  label: fullNameOf(empleado, '') + (empleado.cedula ? ` · CC ${empleado.cedula}` : ''),
});

const APROBAR = 'No se pudo aprobar';
const RECHAZAR = 'No se pudo rechazar';

/** Human resources decide here what employees changed about themselves in their portal. */
@Component({
  selector: 'mv-update-requests',
  imports: [Button, CambioCampo, FormDialog, FormsModule, ListFaces, LookupField, PageHeader, Paginator, Select, SolicitudCard, Textarea],
  templateUrl: './update-requests-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UpdateRequestsPage {
  private readonly solicitudes = inject(SolicitudesService);
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  protected readonly estados: { value: EstadoSolicitud | 'all'; label: string }[] = [
    { value: 'all', label: 'Todas' },
    { value: 'pending', label: 'Pendientes' },
    { value: 'partial', label: 'Parciales' },
    { value: 'approved', label: 'Aprobadas' },
    { value: 'rejected', label: 'Rechazadas' },
  ];
  protected readonly sizes = [10, 20, 50, 100];

  protected readonly lista = pagedList({
    filters: { status: 'all' as EstadoSolicitud | 'all', empleado: null as Persona | null },
    // 'all' is a value of the select alone and becomes null here, so it never goes out as a
    // status. The person is sent by identifier; the label serves only the screen.
    query: ({ status, empleado }) => ({ status: status === 'all' ? null : status, employee_id: empleado?._id }),
    size: 10,
    load: this.solicitudes.list,
    onError: () => {
      this.messages.error('No se pudieron cargar las solicitudes');
    },
  });
  /**
   * Names the chosen state in lower case, as in 'No hay solicitudes (rechazadas)'. The person
   * filter doesn't change the text.
   */
  protected readonly vacio = computed(() => {
    const { status } = this.lista.filters();
    const label = this.estados.find(({ value }) => value === status)?.label ?? '';
    return `No hay solicitudes ${status === 'all' ? '' : `(${label.toLowerCase()})`}`;
  });

  /**
   * Finds people for the filter. It asks for the first 20 only, so someone further down needs a
   * narrower search. A null answer, or one without items, gives no options.
   */
  protected readonly buscar = (search: string): Observable<Persona[]> =>
    this.employees
      .list({ search, page: 1, limit: 20 })
      .pipe(map((answer: Partial<ListAnswer<Empleado>> | null) => (answer?.items ?? []).map(toOption)));
  protected readonly nombreDe = ({ label }: Persona): string => label;

  /**
   * Serves the three decisions that ask a question first. The dialog has its own operation in
   * rechazo.saving, so busy has to join both.
   */
  private readonly deciding = operation();
  /** What was decided shows only after the list was read again: until then nothing can be pressed twice. */
  protected readonly busy = computed(() => this.deciding.busy() || this.rechazo.saving.busy() || this.lista.busy());

  /**
   * Holds the request along with the field, since the address of the decision needs the request's
   * _id and the field's key.
   */
  protected readonly rejecting = signal<{ solicitud: SolicitudActualizacion; campo: CampoSolicitud } | null>(null);
  protected readonly rechazo = dialogForm(() => ({ motivo: '' }));
  protected readonly campoDe = campoDe;

  protected approveField({ _id }: SolicitudActualizacion, { field }: CampoSolicitud): Promise<void> {
    const question = {
      header: 'Aprobar este cambio',
      message: `Se aprobará el cambio en "${campoDe(field).label}" y se aplicará inmediatamente al empleado. ¿Continuar?`,
      accept: 'Aprobar',
    };
    // The request is built before the question is answered, but approveField defers it: no address
    // is made and nothing is sent until run gets it after a yes.
    return this.askAndSend(question, this.solicitudes.approveField(_id, field), 'Campo aprobado', APROBAR);
  }

  protected rejectField(solicitud: SolicitudActualizacion, campo: CampoSolicitud): void {
    // The target goes in before the dialog opens, because confirmReject returns without sending
    // when there is none.
    this.rejecting.set({ solicitud, campo });
    this.rechazo.open();
  }

  protected confirmReject(): void {
    const target = this.rejecting();
    if (!target) return;
    // The reason is optional: the service leaves an empty motivo out of the body.
    const request = this.solicitudes.rejectField(target.solicitud._id, target.campo.field, this.rechazo.form().motivo);
    this.rechazo.save(request, this.outcome('Campo rechazado', RECHAZAR));
  }

  protected approveAll({ _id }: SolicitudActualizacion): Promise<void> {
    const question = {
      header: 'Aprobar todos los pendientes',
      message: 'Se aprobarán todos los campos pendientes de la solicitud y se aplicarán al empleado. ¿Continuar?',
      accept: 'Aprobar todos',
    };
    return this.askAndSend(question, this.solicitudes.approveAll(_id), 'Solicitud aprobada', APROBAR);
  }

  protected rejectAll({ _id }: SolicitudActualizacion): Promise<void> {
    const question = {
      header: 'Rechazar todos los pendientes',
      message: 'Se rechazarán todos los campos pendientes. El empleado verá el rechazo en su historial. ¿Continuar?',
      accept: 'Rechazar todos',
      danger: true,
    };
    return this.askAndSend(question, this.solicitudes.rejectAll(_id), 'Solicitud rechazada', RECHAZAR);
  }

  private async askAndSend(question: Question, request: Observable<unknown>, done: string, failed: string): Promise<void> {
    if (await this.questions.ask({ ...question, reject: 'Cancelar' })) this.deciding.run(request, this.outcome(done, failed));
  }

  /**
   * Both ways of deciding use it, so a rejection from the dialog reports and refreshes just as an
   * approval does.
   */
  private outcome(done: string, failed: string): Required<Outcome<unknown>> {
    return {
      done: () => {
        this.messages.success(done);
        // Not quietly: after a failure the old rows would offer what has been decided.
        this.lista.retry();
      },
      failed: (error) => {
        this.messages.failure(failed, error);
        // A colleague may have decided it.
        this.lista.reload();
      },
    };
  }
}
