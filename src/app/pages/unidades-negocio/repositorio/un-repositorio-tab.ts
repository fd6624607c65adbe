/*
 * Shows the documents of a site and lets those who may edit add, change and delete entries. One
 * form serves new and stored entries: an _id in it decides whether a save updates or creates.
 * Uploads put their files into that form as they arrive, and a save waits for them before it reads
 * the form. Each change is announced with the site's id on a subject in UnService, which this tab
 * listens to as well, so its own list and that of another tab on the same site are read again by
 * the same path.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { webAddress } from '@core/files/stored-file';
import { uploadBatch, UploadFailed } from '@core/files/upload-batch';
import { createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, map, Observable } from 'rxjs';
import { UnService } from '../un-service';
import {
  ArchivoRepositorio,
  cuerpoEntrada,
  CuerpoEntrada,
  EntradaRepositorio,
  etiquetaArchivos,
  iconoArchivo,
  pesoLegible,
} from './entrada-repositorio';

/** The documents of a site: read by everybody who sees it, kept by those who may change it. */
@Component({
  selector: 'mv-un-repositorio-tab',
  imports: [Button, EmptyPanel, FailedPanel, FechaPipe, Field, FileZone, FormDialog, FormsModule, InputText, RowAction, Textarea],
  templateUrl: './un-repositorio-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnRepositorioTab {
  /** None while the site isn't saved yet. */
  readonly unId = input<string | null>();
  readonly puedeEditar = input(false);

  private readonly un = inject(UnService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  /**
   * Follows the site's id and reads again when it changes. An answer without items counts as an
   * empty list.
   */
  protected readonly lista = latest({
    of: () => this.unId(),
    load: (id) => this.un.repositorio(id).pipe(map(({ items }: { items?: EntradaRepositorio[] }) => items ?? [])),
  });

  /** With its identifier, if it is stored. */
  protected readonly entrada = dialogForm<CuerpoEntrada & { _id?: string }>(() => cuerpoEntrada({}), {
    keys: { archivos: 'url' },
    written: ['descripcion'],
  });

  /**
   * Tied to the form's openings, so that a repeated save within one opening is known from a new
   * entry in the next.
   */
  private readonly crear = createdOnce<CuerpoEntrada>(this.entrada.openings);

  protected readonly subidas = uploadBatch({
    scope: 'unidades-negocio/repositorio',
    maxMb: 10,
    openings: this.entrada.openings,
    // Reads the form at the moment a file arrives, so files that finish one after another add up
    // instead of replacing each other. The type is the one the browser gave for the chosen file
    // and replaces any that came with the answer.
    add: (archivo, _, { type: mime }) => {
      this.entrada.patch({ archivos: [...this.entrada.form().archivos, { ...archivo, mime }] });
    },
    texts: {
      size: ({ name, size }) => ['Archivo muy grande', `"${name}" pesa ${pesoLegible(size)} y el tope es 10 MB.`],
      failed: ({ name }, error) => ['No se subió', friendlyHttpError(error, `No fue posible subir "${name}".`)],
    },
  });

  protected readonly address = webAddress;
  protected readonly etiquetaArchivos = etiquetaArchivos;
  protected readonly iconoArchivo = iconoArchivo;
  protected readonly pesoLegible = pesoLegible;

  constructor() {
    // Carries the id of the site whose documents changed; other sites' are ignored. It is set up
    // in the constructor because takeUntilDestroyed without an argument needs an injection
    // context.
    this.un.documentos.pipe(takeUntilDestroyed()).subscribe((id) => {
      if (id === this.unId()) this.lista.reload();
    });
  }

  protected abrirEditar(entrada: EntradaRepositorio): void {
    // The _id goes in beside the editable fields and makes the next save an update.
    this.entrada.open({ _id: entrada._id, ...cuerpoEntrada(entrada) });
  }

  protected quitarArchivo({ url }: ArchivoRepositorio): void {
    // A file is known by its url, since two files may share a name. The filter builds a new array
    // and leaves the form's own untouched.
    this.entrada.patch({ archivos: this.entrada.form().archivos.filter((archivo) => archivo.url !== url) });
  }

  protected guardarEntrada(): void {
    // Site and _id are fixed before the waiting starts, so a later change of either can't send the
    // save elsewhere.
    const [unId, { _id: id }] = [this.unId(), this.entrada.form()];
    if (!unId) return;
    const save = async (): Promise<string> => {
      // Has to come before the form is read: a file still on its way would otherwise be missing
      // from what is saved.
      await this.subidas.settled();
      const cuerpo = cuerpoEntrada(this.entrada.form());
      // An update takes its content from the form through merged, so cuerpo gives it no more than
      // the title for the message.
      await firstValueFrom(id ? this.cambiar(unId, id) : this.agregar(unId, cuerpo));
      return cuerpo.titulo;
    };
    this.entrada.save(save, {
      done: (titulo) => {
        this.messages.success(id ? 'Entrada actualizada' : 'Entrada agregada', titulo);
        this.un.documentos.next(unId);
      },
      failed: (error) => {
        // Of a file that wasn't stored the person has been told already.
        if (error instanceof UploadFailed) return;
        // Only a 404 for an entry that was stored means that it has been deleted. Anything else,
        // and any failure of a new entry, is reported and leaves the form as it is.
        if (!id || errorStatus(error) !== 404) {
          this.messages.failure('No se guardó', error, 'No fue posible guardar la entrada.');
          return;
        }
        // Without its _id the form counts as a new entry, and the next save goes through agregar
        // with the text and files still in it.
        this.entrada.patch({ _id: undefined });
        this.un.documentos.next(unId);
        this.messages.warn('Ya eliminaron esta entrada', 'Lo que escribiste sigue aquí: al guardar queda como una entrada nueva.');
      },
    });
  }

  protected async confirmarEliminar(entrada: EntradaRepositorio): Promise<void> {
    // Taken before the question, so the deletion concerns the site that was shown when it was
    // asked.
    const unId = this.unId();
    const archivos = etiquetaArchivos(entrada).toLowerCase();
    const sure = await this.questions.ask({
      header: 'Eliminar del repositorio',
      message: `Se elimina "${entrada.titulo}" y ${archivos}. Esto no se puede deshacer.`,
      icon: 'pi-exclamation-triangle',
      accept: 'Eliminar',
      reject: 'Conservar',
      danger: true,
    });
    if (!sure || !unId || !entrada._id) return;
    this.un.eliminarEntradaRepositorio(unId, entrada._id).subscribe({
      next: () => {
        this.messages.success('Eliminada', entrada.titulo);
        this.un.documentos.next(unId);
      },
      // A failure is announced like a success, so the list shows what is really stored.
      error: (error: unknown) => {
        this.messages.failure('No se eliminó', error, 'No fue posible eliminar la entrada.');
        // It may be gone all the same: only the answer got lost, or a colleague was quicker.
        this.un.documentos.next(unId);
      },
    });
  }

  private agregar(unId: string, cuerpo: CuerpoEntrada): Observable<unknown> {
    // Nobody else has the files that were uploaded here.
    const hasFileOf = (sent: CuerpoEntrada, { archivos = [] }: EntradaRepositorio): boolean =>
      archivos.some(({ url }) => sent.archivos.some((archivo) => archivo.url === url));
    // A repeated save can look for the entry an earlier try may have stored and update it. One
    // shared url is enough: with "a" and "b" sent, an entry that holds "b" is taken for it.
    return this.crear(cuerpo, {
      create: (body) => this.un.crearEntradaRepositorio(unId, body),
      find: (sent) => this.un.repositorio(unId).pipe(map(({ items }) => items.find((one) => hasFileOf(sent, one))?._id)),
      update: (id, body) => this.un.actualizarEntradaRepositorio(unId, id, body),
    });
  }

  /** Somebody else may have added a file meanwhile. */
  private cambiar(unId: string, id: string): ReturnType<UnService['actualizarEntradaRepositorio']> {
    // Reads the stored entry first, then writes the form's changes joined with it. Files are
    // matched by url, as the form's keys say: with "a" removed and "d" added here, and "c" added
    // elsewhere, "b", "d" and "c" are sent. cuerpoEntrada cuts both sides down to the editable
    // fields, so the _id stays out of the body.
    return this.entrada.merged({
      read: () => this.un.repositorio(unId).pipe(recordIn(id), map(cuerpoEntrada)),
      write: (whole) => this.un.actualizarEntradaRepositorio(unId, id, cuerpoEntrada(whole)),
    });
  }
}
