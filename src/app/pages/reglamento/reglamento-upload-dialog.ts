/*
 * Takes a .docx file, converts it in the browser, shows the result as a preview and publishes that
 * HTML under a title. The html signal decides what is seen: while empty, the file zone; once
 * filled, the preview. Each conversion takes a turn, and closing the dialog, resetting it or
 * reading another file takes the next one, so an overtaken conversion finds its turn gone and
 * leaves the signals alone. open() has to be the way in, since it clears what the last use left
 * behind.
 */
import { ChangeDetectionStrategy, Component, effect, inject, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { reasonOr } from '@core/api/refusals';
import { asSent, createdOnce } from '@core/forms/created-once';
import { operation } from '@core/forms/operation';
import { Turns } from '@core/lists/turns';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { RichText } from '@shared/text/rich-text';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { of } from 'rxjs';
import { readWord } from './read-word';
import { ReglamentoService } from './reglamento-service';

const FIRMA_PERDIDA =
  'La firma o imagen del Word está en un formato vectorial (EMF/WMF) que el navegador no puede mostrar, por eso se ve rota. ' +
  'En el Word, inserta la firma como imagen PNG o JPG y vuelve a subir el documento.';

/** Publishes a new version of the rules out of a Word document, which itself never leaves the browser. */
@Component({
  selector: 'mv-reglamento-upload-dialog',
  imports: [Button, Field, FileZone, Fluid, FormDialog, FormsModule, InputText, RichText],
  template: `
    <mv-form-dialog
      header="Nueva versión del reglamento"
      width="56rem"
      saveLabel="Publicar versión"
      [busy]="publicando.busy()"
      [ready]="!converting() && !!html() && !!titulo().trim()"
      [(visible)]="visible"
      (save)="confirm()"
    >
      <ng-template>
        <p class="mb-4 text-sm text-surface-500 dark:text-surface-400">
          Sube el documento Word (.docx). Lo convertimos y te mostramos cómo se verá.
        </p>
        <p-fluid class="grid gap-4">
          <mv-field label="Título de esta versión">
            <input pInputText placeholder="Ej. Reglamento Interno de Trabajo 2026" [(ngModel)]="titulo" />
          </mv-field>
          @if (html(); as texto) {
            <section>
              <div class="mb-2 flex items-center gap-3">
                <h3 class="flex-1 font-semibold"><i class="pi pi-eye mr-1.5 text-sm" aria-hidden="true"></i>Vista previa</h3>
                <p-button label="Cambiar archivo" icon="pi pi-refresh" size="small" [text]="true" [fluid]="false" (onClick)="reset()" />
              </div>
              @if (renumbered()) {
                <p role="status" class="notice mb-3">
                  Word numera algunos párrafos de este documento de una forma que no podemos leer. Compare los números de la vista previa
                  con los del Word antes de publicar.
                </p>
              }
              <mv-rich-text
                class="max-h-[46vh] overflow-y-auto rounded-lg border border-surface-200 px-5 py-4 text-justify dark:border-surface-700"
                tabindex="0"
                role="region"
                aria-label="Vista previa del reglamento"
                [html]="texto"
              />
            </section>
          } @else {
            <mv-file-zone
              title="Arrastra el Word aquí o haz clic para elegir"
              hint="Documento de Word · .docx"
              icon="pi-file-word"
              accept=".docx"
              busyTitle="Convirtiendo el documento…"
              [busy]="converting()"
              (chosen)="read($event[0])"
            />
          }
          @if (publicando.busy()) {
            <p role="status" class="text-sm text-surface-600 dark:text-surface-300">
              <i class="pi pi-spinner pi-spin mr-1.5" aria-hidden="true"></i>Guardando la nueva versión, no cierres esta ventana…
            </p>
          }
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReglamentoUploadDialog {
  /** A version was published. */
  readonly done = output();

  private readonly reglamento = inject(ReglamentoService);
  private readonly messages = inject(Messages);

  protected readonly visible = signal(false);
  protected readonly titulo = signal('');
  /**
   * The last title taken from a file name. While titulo still equals it, nobody has typed another,
   * and a new file may replace it.
   */
  private deArchivo = '';
  protected readonly html = signal('');
  /**
   * Not cleared by reset, and need not be: it is shown only beside a preview, and read sets it
   * just before the HTML.
   */
  protected readonly renumbered = signal(false);
  protected readonly converting = signal(false);
  protected readonly publicando = operation();
  /**
   * Kept for the life of the dialog, not made anew in confirm, so that a second attempt can know
   * of the first.
   */
  private readonly unaVez = createdOnce<{ titulo: string; html: string }>();
  /** A conversion that ends after its dialog was closed, or after another file was chosen, changes nothing. */
  private readonly turns = new Turns();

  constructor() {
    // Follows the signal instead of a close button, so each way of closing counts. With untracked,
    // the effect depends on visible alone, whatever next() may read.
    effect(() => {
      if (!this.visible()) untracked(() => this.turns.next());
    });
  }

  /**
   * The title is emptied here and not in reset, because changing the file within an open dialog
   * must keep a title somebody typed.
   */
  open(): void {
    this.reset();
    this.titulo.set('');
    this.visible.set(true);
  }

  protected reset(): void {
    // Overtakes a running conversion, which then no longer switches converting off itself; that is
    // why it is done below. The same holds for a conversion cut short by closing: its flag stays
    // on until open() comes through here.
    this.turns.next();
    this.html.set('');
    this.converting.set(false);
  }

  protected async read(file: File | undefined): Promise<void> {
    if (!file) return;
    // Looks at the name only, in any case of letters; whether the content is a Word document shows
    // in the conversion.
    if (!file.name.toLowerCase().endsWith('.docx')) {
      this.messages.error('Archivo inválido', 'Solo aceptamos documentos de Word (.docx).');
      return;
    }
    // Taken after the checks, so a file refused by its name does not overtake a conversion that is
    // running.
    const mine = this.turns.next();
    this.converting.set(true);
    try {
      const { html, dropped, renumbered } = await readWord(file);
      // Asked again after the wait, as the dialog may have been closed meanwhile.
      if (!mine()) return;
      this.renumbered.set(renumbered);
      // A document with nothing but a picture that cannot be shown gives empty html and dropped
      // above 0. It gets the warning about the picture, not the one about an empty document, and
      // publishing stays off for want of html.
      if (html || dropped) this.show(html, file.name);
      else this.messages.warn('Documento vacío', 'No encontramos contenido en el Word. Verifica el archivo.');
      if (dropped) this.messages.warn('Firma en formato no compatible', FIRMA_PERDIDA, { life: 11_000 });
    } catch {
      // The failure of an overtaken conversion is not told, as its file is no longer the one in
      // question.
      if (mine()) this.messages.error('No se pudo leer', 'No pudimos convertir el documento. ¿Es un .docx válido?');
    } finally {
      // Runs after the early return above as well. Without the check, an old conversion would
      // switch off the flag of the newer one.
      if (mine()) this.converting.set(false);
    }
  }

  private show(html: string, name: string): void {
    this.html.set(html);
    // An example: "RIT 2026.docx" gives the title "RIT 2026", and a second file "RIT 2027.docx"
    // replaces it, as the title still equals deArchivo. Had somebody typed "Reglamento" in
    // between, that would stay. A title of spaces counts as none.
    if (this.titulo().trim() && this.titulo() !== this.deArchivo) return;
    // It names the file until somebody types another title.
    this.deArchivo = name.replace(/\.docx$/i, '');
    this.titulo.set(this.deArchivo);
  }

  /**
   * Sends the trimmed title and the HTML exactly as previewed. After a failed attempt, the next
   * one looks in the list before it posts, because the first may have been stored although its
   * answer was an error.
   */
  protected confirm(): void {
    const publicacion = this.unaVez(
      { titulo: this.titulo().trim(), html: this.html() },
      {
        create: ({ titulo, html }) => this.reglamento.publish(titulo, html),
        // Looks for the earlier attempt by its title alone; the HTML is not compared.
        find: ({ titulo }) => this.reglamento.list().pipe(asSent({ titulo })),
        stands: of,
      },
    );
    this.publicando.run(publicacion, {
      // The dialog closes before done is emitted, so whoever listens finds it already closed.
      done: () => {
        this.messages.success('Reglamento publicado', 'La nueva versión ya es la vigente.');
        this.visible.set(false);
        this.done.emit();
      },
      // Dialog, title and preview stay as they are, so publishing can be tried again without
      // choosing the file anew.
      failed: (error) => {
        this.messages.error('No se pudo publicar', reasonOr(error, 'No se pudo publicar la versión. Reintenta en un momento.'));
      },
    });
  }
}
