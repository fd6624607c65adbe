/*
 * Lists sick leaves, opens one in a dialog, and lets a support be uploaded or marked as pending
 * again. The list drives the counts: each load of its rows asks for `kpis` as well. Uploads and
 * marks end in cambio(), which reloads the list and, where it concerns the same sick leave, the
 * open dialog. Several uploads may run at once, so each carries its own id and does not depend on
 * what is open.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { chosenFiles } from '@core/files/chosen-files';
import { openStored } from '@core/files/stored-file';
import { Uploads } from '@core/files/uploads';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { counted, Estado } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { CheckField } from '@shared/fields/check-field';
import { DIALOG } from '@shared/page/dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { Placeholder } from '@shared/page/placeholder';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { firstValueFrom } from 'rxjs';
import type { Incapacidad } from './incapacidad';
import { IncapacidadesService } from './incapacidades-service';

/** Which sick leaves still lack the doctor's paper. They are registered among the absences. */
@Component({
  selector: 'mv-incapacidades',
  imports: [LIST_PAGE, DIALOG, Button, CheckField, DiaPipe, FechaPipe, FormsModule, Placeholder],
  templateUrl: './incapacidades-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IncapacidadesPage {
  private readonly incapacidades = inject(IncapacidadesService);
  private readonly uploads = inject(Uploads);
  private readonly messages = inject(Messages);

  /**
   * Read once, when the page is created.
   */
  protected readonly puedeEditar = inject(AuthService).hasPermission('incapacidades.update');

  protected readonly kpis = latest({ wait: true, keep: true, load: this.incapacidades.kpis });
  protected readonly lista = pagedList({
    filters: { pendiente: true },
    // The query holds true or null, never false: an unticked box does not ask for those that have
    // their support.
    query: ({ pendiente }) => ({ pendiente: pendiente || null }),
    size: 25,
    searchOn: 'enter',
    load: (query) => {
      // They count what the rows show, so they are as new as these.
      this.kpis.ask();
      return this.incapacidades.list(query);
    },
    onError: (error) => {
      this.err(error, 'No se pudieron cargar las incapacidades');
    },
  });

  /**
   * Kept apart from `detalle`, whose value can outlast the dialog; cambio() therefore looks at
   * both.
   */
  protected readonly dlg = signal(false);
  protected readonly detalle = latest({
    wait: true,
    load: (id: string) => this.incapacidades.get(id),
    // Closes the dialog that abrir() opened before the answer came, as there is nothing to show in
    // it.
    onError: (error) => {
      this.dlg.set(false);
      this.err(error, 'No se pudo abrir la incapacidad');
    },
  });
  protected readonly marcando = operation();
  /** Sick leaves to which a file is on its way. */
  private readonly subiendo = signal<readonly string[]>([]);
  /**
   * Gives a function, so the template can ask for each row with sube()(id). It reads the signal,
   * so the rows follow when an upload starts or ends.
   */
  protected readonly sube = computed(
    () =>
      (id: string): boolean =>
        this.subiendo().includes(id),
  );

  protected readonly abrirArchivo = openStored;
  /**
   * A missing number of days is shown as 0.
   */
  protected readonly dias = ({ dias_calendario }: Incapacidad): string => counted(dias_calendario ?? 0, 'día', 'días');
  protected readonly soporte = ({ soporte_pendiente }: Incapacidad): Estado =>
    soporte_pendiente ? { label: 'Pendiente', severity: 'danger' } : { label: 'Con soporte', severity: 'success' };

  /**
   * Changes announced by the server reload the list, and the counts along with it.
   */
  constructor() {
    reloadOn(['incapacidades:changed'], this.lista.reload, { after: 400 });
  }

  /**
   * The row lacks the description and the attachments, so the whole record is fetched by its id.
   */
  protected abrir({ _id }: Incapacidad): void {
    this.detalle.ask(_id);
    this.dlg.set(true);
  }

  /** To the sick leave for which the file was chosen, whichever is open by the end. */
  protected async subir(event: Event, id: string): Promise<void> {
    // Closing the file chooser without a choice gives no file, and nothing is marked as uploading.
    const [file] = chosenFiles(event);
    if (!file) return;
    this.subiendo.update((ids) => [...ids, id]);
    // Names the step under way, so the one catch below can tell a failed upload from a support
    // that could not be saved.
    let fallo = 'No se pudo subir el archivo';
    try {
      const archivo = await this.uploads.send('misc', file);
      fallo = 'No se pudo guardar el soporte';
      // Turns the request into a promise, which sends it and makes a failure land in the catch.
      await firstValueFrom(this.incapacidades.agregarSoporte(id, archivo));
      this.messages.success('Soporte guardado');
      this.cambio(id);
    } catch (error) {
      this.err(error, fallo);
    }
    // Reached after success and failure alike, since the catch does not throw again. It takes out
    // one occurrence only: with two uploads for i1, ['i1', 'i2', 'i1'] becomes ['i2', 'i1'], and
    // i1 still counts as uploading. toSpliced() gives a new array, without which the signal would
    // see no change.
    this.subiendo.update((ids) => ids.toSpliced(ids.indexOf(id), 1));
  }

  protected pendiente({ _id }: Incapacidad): void {
    // The row and the dialog are refreshed only once the backend has accepted the mark; a failure
    // leaves both as they were.
    this.marcando.run(this.incapacidades.marcarPendiente(_id), {
      done: () => {
        this.cambio(_id);
      },
      failed: (error) => {
        this.err(error, 'No se pudo marcar como pendiente');
      },
    });
  }

  private cambio(id: string): void {
    this.lista.reload();
    // If a support for i1 is saved while i2 is open, only the list is reloaded. A closed dialog is
    // skipped even when its last record has the same id.
    if (this.dlg() && this.detalle.value()?._id === id) this.detalle.reload();
  }

  private err(error: unknown, fallback: string): void {
    this.messages.failure('Error', error, fallback);
  }
}
