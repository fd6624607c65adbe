/*
 * Lists the support files of one analysis, adds to them and removes them. abrirSoportes chooses
 * the analysis, but uploads and removals take theirs as an argument and carry on for it even if
 * the dialog has moved to another. Their answers pass through show, which drops those for an
 * analysis no longer on view. After a failure the stored state is read again, and changed is
 * emitted at the end of each run, failed or not.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { dayOrInstant } from '@core/days/days';
import { openStored } from '@core/files/stored-file';
import { Uploads } from '@core/files/uploads';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { FileZone } from '@shared/fields/file-zone';
import { DIALOG } from '@shared/page/dialog';
import { EmptyPanel } from '@shared/page/empty-panel';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { ProgressBar } from 'primeng/progressbar';
import { firstValueFrom } from 'rxjs';
import { AnalisisVulnerabilidad, ArchivoAnalisis, iconoDe, kb } from './analisis';
import { VulnerabilidadesService } from './vulnerabilidades-service';

export const CARPETA = 'sistemas/vulnerabilidades';
/**
 * 26,214,400 bytes; a file of exactly this size is still accepted.
 */
const MAX_BYTES = 25 * 1024 * 1024;

/** The support files of an analysis: evidence, matrices, retest records. */
@Component({
  selector: 'mv-soportes-dialog',
  imports: [DIALOG, EmptyPanel, FechaPipe, FileZone, ProgressBar, RowAction],
  templateUrl: './soportes-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SoportesDialog {
  readonly puedeOperar = input.required<boolean>();
  /** Another upload of the page is under way. */
  readonly ocupado = input(false);
  readonly changed = output();

  private readonly api = inject(VulnerabilidadesService);
  private readonly uploads = inject(Uploads);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  protected readonly visible = signal(false);
  protected readonly dia = dayOrInstant;
  protected readonly actual = signal<AnalisisVulnerabilidad | null>(null);
  protected readonly soportes = computed(() => this.actual()?.soportes ?? []);
  /**
   * Public, so that the page around the dialog can see that an upload is running.
   */
  readonly uploading = signal(false);
  protected readonly removing = signal(false);

  protected readonly kb = kb;
  protected readonly iconoDe = iconoDe;
  protected readonly abrir = openStored;

  abrirSoportes(analisis: AnalisisVulnerabilidad): void {
    // The analysis is set first, so that the dialog does not open on the previous one.
    this.actual.set(analisis);
    this.visible.set(true);
  }

  /** An answer changes the dialog only while it still shows that analysis. */
  private show(item: AnalisisVulnerabilidad | undefined): void {
    if (item && item._id === this.actual()?._id) this.actual.set(item);
  }

  /** One after another, for the analysis that they were chosen for, whatever the dialog shows by then. */
  protected async subirSoportes(files: readonly File[], { _id }: AnalisisVulnerabilidad): Promise<void> {
    // A choice made while another is being sent is dropped, not queued.
    if (!files.length || this.uploading()) return;
    // Checked for the whole choice before anything is sent: one file that is too large holds back
    // the others too.
    if (files.some(({ size }) => size > MAX_BYTES)) {
      this.messages.warn('Archivos muy grandes', 'Máximo 25 MB por archivo.');
      return;
    }
    this.uploading.set(true);
    let failures = 0;
    for (const file of files) {
      try {
        // Two steps for each file: it is stored first, and what comes back is then attached to the
        // analysis. A failure in either counts once, and the loop goes on with the next file.
        const archivo = await this.uploads.sendWithKey(CARPETA, file);
        const { item } = await firstValueFrom(this.api.adjuntar(_id, { ...archivo, categoria: 'soporte' }));
        this.show(item);
      } catch {
        failures++;
        this.messages.error(`No se pudo subir ${file.name}`);
      }
    }
    // Once for the whole choice, and before uploading is lowered, so that the next choice starts
    // from the list as stored. With two failures among three files there are two error messages,
    // one reread and no success message.
    if (failures) await this.reread(_id);
    this.uploading.set(false);
    if (!failures) this.messages.success('Soportes adjuntados');
    this.changed.emit();
  }

  protected async quitarSoporte({ _id }: AnalisisVulnerabilidad, soporte: ArchivoAnalisis): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Eliminar soporte',
      message: `¿Eliminar “${soporte.nombre}”? El archivo se borra también del repositorio.`,
      accept: 'Eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    // The flag is read after the answer, because another removal may have begun while the question
    // was open.
    if (!sure || this.removing()) return;
    this.removing.set(true);
    try {
      this.show(await this.removeFrom(_id, soporte));
    } catch {
      this.messages.error('No se pudo eliminar');
      await this.reread(_id);
    }
    this.removing.set(false);
    this.changed.emit();
  }

  /** Where only the answer was lost, the file is there, or gone: shown otherwise, it would be sent a second time. */
  private async reread(id: string): Promise<void> {
    // Spares the request when the dialog has moved on. show compares again afterwards, since it
    // may also move while the answer is on its way.
    if (id !== this.actual()?._id) return;
    // A failed reread is swallowed: thrown on, it would leave uploading or removing set and block
    // every later action.
    await firstValueFrom(this.api.get(id)).then(
      (answer) => {
        this.show(answer?.item);
      },
      () => undefined,
    );
  }

  /** The backend knows a support by its place, which changes when a colleague removes another one. */
  private async removeFrom(id: string, soporte: ArchivoAnalisis): Promise<AnalisisVulnerabilidad | undefined> {
    // Read afresh right before removing, to keep the time short in which the places can shift.
    const item = (await firstValueFrom(this.api.get(id)))?.item;
    // Looked up by url: if uno was removed from [uno, dos], dos is found at 0 and no longer at 1.
    const place = item?.soportes?.findIndex(({ url }) => url === soporte.url) ?? -1;
    // It is already gone, so nothing is deleted, and the fresh analysis brings the list up to
    // date.
    if (place < 0) return item;
    return (await firstValueFrom(this.api.quitarSoporte(id, place))).item;
  }
}
