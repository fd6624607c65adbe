/*
 * Takes a title, a text and up to ten files, and adds them as one entry to the employee's history.
 * Files are uploaded as soon as they are chosen, and the entry later carries their URLs alone.
 * Saving is held back until title and text are filled in and no upload is running. On success
 * Ficha takes the new record, which updates the list behind, and the dialog empties and closes; on
 * failure everything stays for another try.
 */
import { ChangeDetectionStrategy, Component, computed, inject, model, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { Empleado } from '@company/empleado';
import type { EntradaHistorial } from '@company/historial-empleado';
import { fileNameFromUrl, isImageUrl } from '@core/files/file-url';
import { chosenFiles } from '@core/files/chosen-files';
import { Uploads } from '@core/files/uploads';
import { addedOnce } from '@core/forms/added-once';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { EmployeeService } from '../employee-service';
import { MAX_DOC_MB } from './archivo-registro';
import { Ficha } from './ficha';

const MOST_FILES = 10;

/** Entries have no identifier of their own. */
const entradasDe = (empleado: Empleado | null): (EntradaHistorial & { _id: string })[] =>
  (empleado?.historial ?? []).map((entrada) => ({ ...entrada, _id: `${entrada.fecha ?? ''} ${entrada.titulo}` }));

/** Writes an entry of the history. What was typed and attached waits for the next opening, until it is given up. */
@Component({
  selector: 'mv-historial-dialog',
  imports: [Button, DIALOG, Field, FormsModule, InputText, Textarea],
  templateUrl: './historial-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistorialDialog {
  readonly visible = model(false);

  private readonly employees = inject(EmployeeService);
  private readonly uploads = inject(Uploads);
  private readonly messages = inject(Messages);
  private readonly ficha = inject(Ficha);

  protected readonly newHistTitulo = signal('');
  protected readonly newHistContenido = signal('');
  /**
   * URLs of finished uploads, in the order in which they finished, which may differ from the order
   * chosen.
   */
  protected readonly newHistArchivos = signal<readonly string[]>([]);
  /**
   * Uploads still running. The whole batch is added before the first one starts, and each takes
   * itself off when it ends, well or not.
   */
  protected readonly uploadingHistCount = signal(0);
  protected readonly savingHist = operation();
  /**
   * One guard for as long as the dialog component lives, so a retry after a failure meets the one
   * that knew the first attempt.
   */
  private readonly unaVez = addedOnce<EntradaHistorial & { _id: string }>();
  /**
   * A running upload blocks saving, as its URL isn't in the list yet and the entry would go out
   * without it.
   */
  protected readonly ready = computed(
    () => !!this.newHistTitulo().trim() && !!this.newHistContenido().trim() && !this.uploadingHistCount(),
  );
  protected readonly full = computed(() => this.newHistArchivos().length >= MOST_FILES);

  protected readonly nameOf = fileNameFromUrl;
  protected readonly isImage = isImageUrl;

  constructor() {
    // Attachments count as unsaved even without any text.
    this.ficha.keepUnsaved(
      () => !!this.newHistTitulo().trim() || !!this.newHistContenido().trim() || !!this.newHistArchivos().length,
      this.savingHist,
    );
  }

  protected async onHistFilesSelected(event: Event): Promise<void> {
    const chosen = chosenFiles(event);
    const room = MOST_FILES - this.newHistArchivos().length;
    if (!chosen.length) return;
    if (room <= 0) {
      this.messages.warn('Máximo 10 archivos', 'Quita alguno antes de agregar más.');
      return;
    }
    // Files are cut by position before their size is looked at, so one that is too large still
    // uses up a place. With 8 attached and 5 chosen, room is 2 and the first two are considered.
    if (chosen.length > room) this.messages.warn('Algunos archivos no se agregaron', `Solo caben ${room} más en esta entrada.`);
    const fitting = chosen.slice(0, room).filter((file) => {
      // A file of exactly the limit still passes.
      const fits = file.size <= MAX_DOC_MB * 1024 * 1024;
      if (!fits) this.messages.warn('Archivo demasiado grande', `${file.name} pesa más de 5 MB y no se subió.`);
      return fits;
    });
    // Each for itself: one that fails holds up nobody.
    this.uploadingHistCount.update((count) => count + fitting.length);
    // This can't reject because of a failed upload: upload catches its own error and reports it.
    await Promise.all(fitting.map((file) => this.upload(file)));
  }

  /**
   * Takes the URL off the entry; no request goes out for the file itself.
   */
  protected quitar(url: string): void {
    this.newHistArchivos.update((urls) => urls.filter((other) => other !== url));
  }

  /**
   * Serves giving up as well as the end of a successful save: both leave an empty dialog for the
   * next opening. Closing by visible alone keeps what was typed.
   */
  protected cancel(): void {
    this.newHistTitulo.set('');
    this.newHistContenido.set('');
    this.newHistArchivos.set([]);
    this.visible.set(false);
  }

  protected addHistorialEntryFromDialog(): void {
    const empleado = this.ficha.empleado()?._id;
    // Checked here as well as in the view, so a call that comes without a record or too early
    // sends nothing.
    if (!empleado || !this.ready()) return;
    const titulo = this.newHistTitulo().trim();
    const contenido = this.newHistContenido().trim();
    const work = this.unaVez({
      record: empleado,
      shown: entradasDe(this.ficha.empleado()),
      read: () => this.employees.get(empleado).pipe(map(({ item }) => entradasDe(item))),
      // Entries have no identifier, so title and text must both match exactly; date and
      // attachments aren't compared.
      isIt: (entrada) => entrada.titulo === titulo && entrada.contenido === contenido,
      add: () => this.employees.addHistorialEntry(empleado, { titulo, contenido, archivos: [...this.newHistArchivos()] }),
    });
    this.savingHist.run(work, {
      done: (answer) => {
        // The answer may come without a record, and take then reads the person again.
        this.ficha.take(answer?.item);
        this.cancel();
        this.messages.success('Entrada creada', 'La entrada ya aparece en el historial.');
      },
      failed: () => {
        this.messages.error('No se pudo guardar', 'Verifica tu conexión e intenta nuevamente.');
      },
    });
  }

  /**
   * Never throws, which the caller relies on. The count goes down in finally, since a failed
   * upload that stayed counted would block saving for good.
   */
  private async upload(file: File): Promise<void> {
    try {
      const { url } = await this.uploads.send('employees/historial', file);
      this.newHistArchivos.update((urls) => [...urls, url]);
    } catch {
      this.messages.error('No se pudo subir', `${file.name} no se subió. Intenta de nuevo.`);
    } finally {
      this.uploadingHistCount.update((count) => count - 1);
    }
  }
}
