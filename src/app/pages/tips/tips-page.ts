/*
 * Shows the tips in a searchable list and creates, edits or deletes one through a form. The list,
 * the form and the picture upload are three objects set up here, joined by callbacks: a change
 * made by the form reloads the list, a finished upload patches its address into the form, and
 * saving first waits for the upload. All requests go through TipsService.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NoAddress } from '@core/files/stored-file';
import { uploadBatch } from '@core/files/upload-batch';
import { askedFirst } from '@core/forms/asked-first';
import { RecordForm, recordForm } from '@core/forms/record-form';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { htmlToText } from '@core/names/capitalize';
import { opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { breakableBlanks, normalizeEditorLists } from '@shared/controls/editor-lists';
import { Field } from '@shared/fields/field';
import { RichTextField } from '@shared/fields/rich-text-field';
import { FilterBar } from '@shared/page/filter-bar';
import { FilterSelect } from '@shared/page/filter-select';
import { ListFaces } from '@shared/page/list-faces';
import { PageHeader } from '@shared/page/page-header';
import { RecordDialog } from '@shared/page/record-dialog';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { ImagenTip, TIPOS_IMAGEN } from './imagen-tip';
import { ALCANCES_TIP, AlcanceTip, audienciaElegida, AUDIENCIAS_TIP, Tip } from './tip';
import { TipCard } from './tip-card';
import { TipsService } from './tips-service';

/** What the company writes to the people who use its apps. */
@Component({
  selector: 'mv-tips',
  imports: [
    ...[Button, Field, FilterBar, FilterSelect, Fluid, FormsModule, ImagenTip, InputText, ListFaces, MultiSelectField, PageHeader],
    ...[RecordDialog, RichTextField, Select, TipCard, ToggleSwitch],
  ],
  templateUrl: './tips-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TipsPage {
  private readonly tips = inject(TipsService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  /**
   * Asked once, while the page is being built; the template reads the stored results.
   */
  protected readonly puedeCrear = this.auth.hasPermission('tips.create');
  protected readonly puedeEditar = this.auth.hasPermission('tips.update');
  protected readonly puedeBorrar = this.auth.hasPermission('tips.delete');
  protected readonly alcances = opcionesDe(ALCANCES_TIP);
  protected readonly audiencias = opcionesDe(AUDIENCIAS_TIP);
  /**
   * A template reaches only what its class holds, so the imported function becomes a member.
   */
  protected readonly audienciaElegida = audienciaElegida;

  protected readonly lista = wholeList({
    filters: { scope: null as AlcanceTip | null },
    search: 'backend',
    searchDelay: 350,
    // Search text and filter become one flat query, for example { search: 'casco', scope: 'all' }.
    // The first argument stays unused, as the service asks for up to 200 tips in one go.
    load: (_, { search, filters }) => this.tips.list({ search, ...filters }),
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar los tips.');
    },
  });

  /**
   * The type is written out because callbacks below read this.tip inside its own initializer,
   * where it would be hard to infer.
   */
  protected readonly tip: RecordForm<Tip> = recordForm<Tip>({
    // A function, so that every call gives a new object with its own audiencia array.
    blank: () => ({ titulo: '', contenido_html: '', imagen_url: '', scope: 'all', audiencia: ['all'], activo: true }),
    // Tidies the stored HTML for the editor, on a copy. The copy is shallow: audiencia is still
    // the array of the record passed in.
    editable: (tip) => ({ ...tip, contenido_html: breakableBlanks(normalizeEditorLists(tip.contenido_html)) }),
    // A picture alone is content, too.
    check: ({ titulo, contenido_html }) =>
      titulo && (htmlToText(contenido_html) || contenido_html?.includes('<img'))
        ? null
        : ['Faltan datos', 'Título y contenido son obligatorios.'],
    body: async (tip) => {
      await this.imagen.settled();
      // Read again after the wait, as an upload finishing in the meantime has patched the form
      // while the argument may still hold the old address. The other fields come from the
      // argument.
      return { ...tip, imagen_url: this.tip.form().imagen_url };
    },
    create: this.tips.create,
    rows: ({ titulo }) => this.tips.list({ search: titulo }),
    update: this.tips.update,
    // The title lets TipsService.get search for a tip that its first list lacks. Without a record
    // it is undefined, and no second search takes place.
    stored: (id) => this.tips.get(id, this.tip.record()?.titulo),
    asked: askedFirst<Tip>({ contenido_html: ({ contenido_html }) => htmlToText(contenido_html) }),
    remove: this.tips.remove,
    changed: () => {
      this.lista.reload();
    },
    created: ['Listo', 'Tip publicado.'],
    updated: ['Listo', 'Tip actualizado.'],
    removed: ['Eliminado', 'Tip borrado.'],
    question: ({ titulo }) => ({ header: '¿Eliminar tip?', message: `Se eliminará "${titulo}". Esta acción no se puede deshacer.` }),
  });

  /**
   * Must stay below the form, because this.tip.openings is read as soon as this initializer runs.
   */
  protected readonly imagen = uploadBatch({
    scope: 'tips',
    types: TIPOS_IMAGEN,
    maxMb: 5,
    openings: this.tip.openings,
    // Touches the one field, so a later upload replaces the earlier address and the rest of the
    // form stays.
    add: ({ url }) => {
      this.tip.patch({ imagen_url: url });
    },
    texts: {
      type: ['Formato no soportado', 'Usa JPG, PNG, WEBP o GIF.'],
      size: ['Imagen muy grande', 'Máximo 5MB.'],
      failed: (_, error) => ['Error', error instanceof NoAddress ? 'La imagen no se pudo procesar.' : 'No fue posible subir la imagen.'],
    },
  });
}
