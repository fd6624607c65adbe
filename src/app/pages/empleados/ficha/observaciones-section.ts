/*
 * Lists the internal notes of the employee held by Ficha, and adds and deletes them. The signal
 * observaciones is what the page shows: readings replace it, while a successful add or delete
 * edits it in place. Adding goes through a guard against storing the same note twice and falls
 * back to a new reading when the answer carries no note. Errors from all three requests end in one
 * message helper.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { ObservacionEmpleado } from '@company/historial-empleado';
import { apiPath } from '@core/api/api-path';
import { ApiService, ItemAnswer, ListAnswer } from '@core/api/api-service';
import { reasonOr } from '@core/api/refusals';
import { addedOnce } from '@core/forms/added-once';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { faceOf } from '@core/lists/list-face';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { SectionCard } from '@shared/page/section-card';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { Ficha } from './ficha';
import { readAgainOnVisit } from './sub-registros';

/** Notes of the staff for themselves; the employee never sees them. */
@Component({
  selector: 'mv-observaciones-section',
  imports: [Button, CapitalizePipe, FechaPipe, FormsModule, ListFaces, RowAction, SectionCard, Textarea],
  templateUrl: './observaciones-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObservacionesSection {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly ficha = inject(Ficha);
  /**
   * Built once, when the section is created, so it stays with the employee that Ficha holds at
   * that moment.
   */
  private readonly path = apiPath`/employees/${this.ficha.empleado()?._id ?? ''}/observaciones`;

  protected readonly observaciones = signal<readonly ObservacionEmpleado[]>([]);
  private readonly reading = latest({
    load: () => this.api.get<Partial<ListAnswer<ObservacionEmpleado>> | null>(this.path),
    onAnswer: (answer) => {
      // An answer of null and one with null items both mean that there are no notes yet.
      this.observaciones.set(answer?.items ?? []);
    },
    onError: (error) => {
      this.tell(error, 'No fue posible cargar las observaciones internas.');
    },
  });
  protected readonly lista = {
    total: computed(() => this.observaciones().length),
    face: computed(() => faceOf(this.reading.state(), this.observaciones().length)),
    error: this.reading.error,
    retry: this.reading.retry,
  };

  protected readonly newObsTexto = signal('');
  protected readonly savingObs = operation();
  private readonly unaVez = addedOnce<ObservacionEmpleado>();
  /**
   * A list and not a single id, because a second deletion can start before the first has been
   * answered.
   */
  protected readonly deletingObsId = signal<readonly string[]>([]);

  constructor() {
    readAgainOnVisit('observaciones', this.lista, ['failed']);
    // A draft of blanks does not count as unsaved, just as addObservacion refuses to send it.
    this.ficha.keepUnsaved(() => !!this.newObsTexto().trim(), this.savingObs);
  }

  protected addObservacion(): void {
    const texto = this.newObsTexto().trim();
    if (!texto) return;
    // After a failed attempt the stored notes are read before posting again, because the note may
    // have been stored although its answer got lost. It is recognised by its text, which is why
    // the trimmed text is both compared and sent.
    const work = this.unaVez({
      record: this.path,
      shown: this.observaciones(),
      read: () => this.api.get<Partial<ListAnswer<ObservacionEmpleado>>>(this.path).pipe(map(({ items }) => items ?? [])),
      isIt: (nota) => nota.texto === texto,
      add: () => this.api.post<Partial<ItemAnswer<ObservacionEmpleado>>>(this.path, { texto }),
    });
    this.savingObs.run(work, {
      done: (answer) => {
        // A note that comes back goes first without another request. The draft is cleared here and
        // not before sending, so a refused note stays in the field.
        const item = answer?.item;
        this.newObsTexto.set('');
        if (item) this.observaciones.update((notes) => [item, ...notes]);
        // An answer from before the note could still take it off the screen.
        if (!item || this.reading.state() !== 'loaded') this.reading.reload();
        this.messages.success('Listo', 'Observación interna agregada.');
      },
      failed: (error) => {
        this.tell(error, 'No fue posible guardar la observación interna.');
      },
    });
  }

  protected async confirmDeleteObservacion({ _id }: ObservacionEmpleado): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Eliminar observación',
      message: 'Esta observación interna se eliminará de forma permanente. ¿Continuar?',
      icon: 'pi-trash',
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    const ended = (): void => {
      this.deletingObsId.update((ids) => ids.filter((id) => id !== _id));
    };
    // Marked only after the confirmation, so cancelling leaves no row looking busy.
    this.deletingObsId.update((ids) => [...ids, _id]);
    // Only the id still goes through apiPath; the path in front of it already has.
    this.api.delete(`${this.path}${apiPath`/${_id}`}`).subscribe({
      next: () => {
        ended();
        // Filters the list as it is now, not as it was when the question was asked, so notes added
        // in the meantime stay.
        this.observaciones.update((notes) => notes.filter((note) => note._id !== _id));
        this.messages.success('Listo', 'Observación eliminada.');
      },
      error: (error: unknown) => {
        ended();
        this.tell(error, 'No fue posible eliminar la observación interna.');
        // Only the answer may have been lost.
        this.reading.reload();
      },
    });
  }

  /**
   * The fallback is told when the error gives no reason of its own: a bare 500 on adding reads "No
   * fue posible guardar la observación interna."
   */
  private tell(error: unknown, fallback: string): void {
    this.messages.error('Error', reasonOr(error, fallback));
  }
}
