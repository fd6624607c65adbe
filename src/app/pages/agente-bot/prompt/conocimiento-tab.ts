/*
 * Lists the assistant's sources and lets the user add, open, reindex, delete and copy them. Texts
 * and documents are added through the same guarded step, which compares the new source with the
 * stored ones so that a repeated attempt needn't store it twice. Additions share one operation,
 * and after a success the list is read again. A document takes more steps: it is encoded,
 * uploaded, and then registered as a source that refers to the upload.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { chosenFiles } from '@core/files/chosen-files';
import { copyText } from '@core/files/copy-text';
import { addedOnce } from '@core/forms/added-once';
import { operation } from '@core/forms/operation';
import { same } from '@core/forms/same';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { groupedNumber } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { ListFaces } from '@shared/page/list-faces';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, map, Observable } from 'rxjs';
import { aBase64 } from '../a-base64';
import { AgenteBotApi, itemsDe } from '../agente-bot-api';
import { diFallo } from '../fallo';
import { FuenteConocimiento, NuevaFuente } from './fuente-conocimiento';
import { FuenteFila } from './fuente-fila';

/**
 * In bytes, 20,971,520. The check is made on the file itself, before base64 makes it about a third
 * larger.
 */
const TOPE_DOCUMENTO = 20 * 1024 * 1024;

/**
 * A source with its id repeated as `_id`, the shape in which sources are handed to addedOnce.
 */
type FuenteConClave = FuenteConocimiento & { _id: string };

/** What the assistant may quote: texts and documents, and how their indexing went. */
@Component({
  selector: 'mv-conocimiento-tab',
  imports: [Button, Field, FormsModule, FuenteFila, InputText, ListFaces, Textarea],
  templateUrl: './conocimiento-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConocimientoTab {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  protected readonly lista = wholeList({
    key: 'id',
    // The answer is brought into the `items` shape that the list takes.
    load: () => this.api.conocimiento().pipe(map((lista) => ({ items: itemsDe(lista) }))),
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  /**
   * Public, unlike the members around it, because the page shows it beside the title of the tab.
   */
  readonly cuantas = this.lista.total;

  /** One at a time, of either kind. */
  protected readonly agregar = operation();
  private readonly agregarUna = addedOnce<FuenteConClave>();
  protected readonly nuevoTexto = signal({ titulo: '', contenido: '' });
  protected readonly nuevoDoc = signal('');
  protected readonly archivo = signal<File | null>(null);
  /**
   * Rounded to whole kilobytes: 1,536 bytes show as 2. Without a file it is 0.
   */
  protected readonly kilobytes = computed(() => groupedNumber(Math.round((this.archivo()?.size ?? 0) / 1024)));
  /**
   * Id of the one source that is unfolded, or null; opening another closes it.
   */
  protected readonly abierta = signal<string | null>(null);

  /** What the assistant hears twice it quotes twice. */
  private unaVez(nueva: NuevaFuente): Observable<unknown> {
    const conClave = (fuentes: FuenteConocimiento[]): FuenteConClave[] => fuentes.map((una) => ({ ...una, _id: una.id }));
    // `shown` is what the user had in view and `read` fetches what is stored now, so a source that
    // appeared since can be told from one that was there before.
    return this.agregarUna({
      record: 'conocimiento',
      shown: conClave(this.lista.all()),
      read: () => this.api.conocimiento().pipe(map((lista) => conClave(itemsDe(lista)))),
      // Texts must agree in title and contents. For documents the title decides, since the source
      // being added carries no contents to compare.
      isIt: ({ tipo, titulo, contenido }) =>
        tipo === nueva.tipo && same(titulo, nueva.titulo) && (tipo === 'documento' || same(contenido, nueva.contenido)),
      add: () => this.api.crearConocimiento(nueva),
    });
  }

  protected agregarTexto(): void {
    // Kept to see, once the answer is there, whether the form still holds what was sent.
    const enviado = this.nuevoTexto();
    const [titulo, contenido] = [enviado.titulo.trim(), enviado.contenido.trim()];
    if (!contenido) {
      this.messages.warn('Falta el contenido', 'Escribe o pega lo que el asistente debe saber.');
      return;
    }
    // A blank title is left out of the request instead of being sent as an empty string.
    this.agregar.run(this.unaVez({ tipo: 'texto', ...(titulo ? { titulo } : {}), contenido }), {
      done: () => {
        // What was typed meanwhile is the next one.
        if (this.nuevoTexto() === enviado) this.nuevoTexto.set({ titulo: '', contenido: '' });
        this.messages.success('Agregado', 'Se está indexando; en unos segundos queda listo.');
        this.lista.reload();
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }

  protected elegirArchivo(evento: Event): void {
    // The default covers an empty choice, which clears the file chosen before.
    const [archivo = null] = chosenFiles(evento);
    // A file of exactly 20 MB passes. One that is too large is not taken, and the earlier choice
    // stays.
    if (archivo && archivo.size > TOPE_DOCUMENTO) this.messages.warn('Archivo muy grande', 'El tope son 20 MB.');
    else this.archivo.set(archivo);
  }

  protected agregarDocumento(): void {
    const archivo = this.archivo();
    if (!archivo) return;
    const escrito = this.nuevoDoc();
    // A blank title falls back on the file's name, so a document has a title to be compared by.
    const titulo = escrito.trim() || archivo.name;
    // The order is fixed: the source needs the `mediaRef` that the upload answers with. As one
    // function, the steps count as a single operation, and a failure in any of them ends in
    // `failed`.
    const subir = async (): Promise<unknown> => {
      const contenidoBase64 = await aBase64(archivo);
      // Browsers leave the type empty for files they don't recognise, so a general one is sent.
      const mimetype = archivo.type || 'application/octet-stream';
      const subido = await firstValueFrom(this.api.subirMedia({ contenidoBase64, filename: archivo.name, mimetype, tipo: 'documento' }));
      const mediaRef = subido.mediaRef || subido.id;
      return firstValueFrom(this.unaVez({ tipo: 'documento', titulo, ...(mediaRef ? { mediaRef } : {}) }));
    };
    this.agregar.run(subir, {
      done: () => {
        // Cleared just if it is still the file that was sent; one chosen during the upload stays
        // for the next addition. The title below follows the same rule.
        if (this.archivo() === archivo) this.archivo.set(null);
        if (this.nuevoDoc() === escrito) this.nuevoDoc.set('');
        this.messages.success('Documento subido', 'La indexación corre en segundo plano.');
        this.lista.reload();
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }

  protected alternar({ id }: FuenteConocimiento): void {
    this.abierta.update((abierta) => (abierta === id ? null : id));
  }

  /**
   * Success means that the request was taken, not that the indexing is done, so the list isn't
   * reloaded here and the message asks the user to refresh.
   */
  protected reindexar({ id }: FuenteConocimiento): void {
    this.api.reindexarConocimiento(id).subscribe({
      next: () => {
        this.messages.success('Reindexando', 'Actualiza en unos segundos para ver cómo salió.');
      },
      error: (error: unknown) => {
        diFallo(this.messages, error);
      },
    });
  }

  protected async confirmarBorrarConocimiento({ id, titulo }: FuenteConocimiento): Promise<void> {
    const seguro = await this.questions.ask({
      header: 'Eliminar la fuente',
      message: `El asistente dejará de saber lo que dice «${titulo || 'esta fuente'}».`,
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    // Cancelling ends here, before any request.
    if (!seguro) return;
    this.api.borrarConocimiento(id).subscribe({
      next: () => {
        this.messages.success('Fuente eliminada');
        this.lista.reload();
      },
      error: (error: unknown) => {
        diFallo(this.messages, error);
        // Only the answer may have been lost.
        this.lista.reload();
      },
    });
  }

  protected async copiar({ contenido }: FuenteConocimiento): Promise<void> {
    // copyText tells by its result whether it worked. Missing contents are copied as an empty
    // string.
    if (await copyText(contenido ?? '')) this.messages.success('Copiado');
    else this.messages.warn('No se pudo copiar', 'Selecciona el texto y cópialo a mano.');
  }
}
