/*
 * Holds the form for one point of the open study, new or stored, and saves it through the editor.
 * Whether the form has an _id decides the path: with one, the changes are merged into the point as
 * stored by then; without one, the point is created. Saving waits for pending photo uploads, then
 * hands escribir to EstudioEditor.guardarPunto, which supplies the id of the study. Text fields
 * write straight into the object that punto.form() returns, while the scales and photos go through
 * punto.patch. If the point turns out to be gone, the form stays open as a new point.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { uploadBatch } from '@core/files/upload-batch';
import { createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn, same } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map, Observable } from 'rxjs';
import { catOpts, conActual, estOpts, PuntoEstudio, TipoPunto } from '../estudio-seguridad';
import { EstudiosService } from '../estudios-service';
import { CARPETA, EstudiosStore } from '../estudios-store';
import { Escala } from './escala';
import { EstudioEditor } from './estudio-editor';

/** Adds a point to the open study, or corrects one. */
@Component({
  selector: 'mv-punto-dialog',
  imports: [Button, Escala, Field, FileZone, Fluid, FormDialog, FormsModule, InputText, SelectField, Textarea],
  template: `
    <mv-form-dialog
      width="44rem"
      [header]="punto.form()._id ? 'Editar' : 'Agregar'"
      [of]="punto"
      [ready]="!editor.terminado()"
      (save)="guardar()"
    >
      <ng-template>
        @let pt = punto.form();
        <p-fluid class="form-pairs">
          <mv-field label="Nombre" required><input pInputText [(ngModel)]="pt.nombre" /></mv-field>
          <mv-field label="Categoría">
            <mv-select-field [options]="categorias()" [failed]="store.sinCatalogo()" [(ngModel)]="pt.categoria" />
          </mv-field>
          <mv-field label="Ubicación"><input pInputText [(ngModel)]="pt.ubicacion" /></mv-field>
          @if (pt.tipo === 'vulnerable') {
            <div>
              <span class="field-label">Probabilidad (1-5) <span class="text-red-500" aria-hidden="true">*</span></span>
              <mv-escala label="Probabilidad (1-5)" [chosen]="pt.probabilidad" (pressed)="punto.patch({ probabilidad: $event })" />
            </div>
            <div>
              <span class="field-label">Impacto (1-5) <span class="text-red-500" aria-hidden="true">*</span></span>
              <mv-escala label="Impacto (1-5)" [chosen]="pt.impacto" (pressed)="punto.patch({ impacto: $event })" />
            </div>
          } @else {
            <mv-field label="Estado">
              <mv-select-field [options]="estados()" [failed]="store.sinCatalogo()" showClear [(ngModel)]="pt.estado" />
            </mv-field>
          }
          <mv-field label="Descripción" class="sm:col-span-2">
            <textarea pTextarea rows="2" [(ngModel)]="pt.descripcion"></textarea>
          </mv-field>
          <mv-field label="Recomendación" class="sm:col-span-2">
            <textarea pTextarea rows="2" [(ngModel)]="pt.recomendacion"></textarea>
          </mv-field>
        </p-fluid>

        <h3 class="field-label mt-4">Fotos</h3>
        @if (pt.fotos?.length) {
          <div class="mb-3 flex flex-wrap gap-3">
            @for (foto of pt.fotos; track $index) {
              <div class="relative">
                <img class="size-16 rounded-lg object-cover" [alt]="'Foto ' + ($index + 1)" [src]="foto" />
                <button
                  type="button"
                  class="pi pi-times absolute -top-2 -right-2 grid size-6 cursor-pointer place-items-center rounded-full bg-red-600 text-[0.6rem] text-white hover:bg-red-700"
                  title="Quitar foto"
                  [attr.aria-label]="'Quitar foto ' + ($index + 1)"
                  (click)="quitarFoto($index)"
                ></button>
              </div>
            }
          </div>
        }
        <mv-file-zone
          title="Arrastra una foto o elígela"
          icon="pi-camera"
          accept="image/*"
          [busy]="subida.busy()"
          (chosen)="subida.send($event)"
        />
        @if (editor.terminado()) {
          <!-- Behind this dialog, where the study has the same button, it couldn't be pressed. -->
          <div class="notice flex flex-wrap items-center gap-3" role="alert">
            <span class="min-w-48 flex-1">El estudio se terminó mientras escribía. Para guardar este punto, reábralo.</span>
            <p-button
              label="Reabrir para editar"
              icon="pi pi-lock-open"
              size="small"
              [outlined]="true"
              [loading]="editor.guardando.busy()"
              (onClick)="editor.reabrir()"
            />
          </div>
        }
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PuntoDialog {
  protected readonly editor = inject(EstudioEditor);
  protected readonly store = inject(EstudiosStore);
  private readonly estudios = inject(EstudiosService);
  private readonly messages = inject(Messages);

  /**
   * The starting value only has to satisfy the type: nuevo and editar both pass their own point to
   * open.
   */
  protected readonly punto = dialogForm<PuntoEstudio>(() => ({ tipo: 'acceso', fotos: [] }), {
    written: ['descripcion', 'recomendacion'],
  });

  /**
   * Kept as a field, not made inside escribir, so that a second press of save still knows about
   * the first attempt. It gets the openings of the dialog, as the uploads do, because an attempt
   * belongs to one opening.
   */
  private readonly crear = createdOnce<PuntoEstudio>(this.punto.openings);

  /**
   * The options depend on the tipo of the point, so the same select serves all sections. The value
   * already chosen is passed along with them.
   */
  protected readonly categorias = computed(() => {
    const { tipo, categoria } = this.punto.form();
    return conActual(catOpts(this.store.catalogo.value(), tipo), categoria);
  });
  protected readonly estados = computed(() => {
    const { tipo, estado } = this.punto.form();
    return conActual(estOpts(this.store.catalogo.value(), tipo), estado);
  });

  protected readonly subida = uploadBatch({
    scope: CARPETA,
    types: ['image/'],
    openings: this.punto.openings,
    // Appends to the photos in the form at that moment, so several files of one batch add up
    // instead of replacing each other. A point opened by nuevo has no fotos yet, hence the empty
    // list.
    add: ({ url }) => {
      this.punto.patch({ fotos: [...(this.punto.form().fotos ?? []), url] });
    },
    texts: { failed: (_, error) => ['No se pudo', friendlyHttpError(error, 'No se pudo subir la foto')] },
  });

  /**
   * Leaves out _id, which is what makes the header say "Agregar" and escribir take the creating
   * path.
   */
  nuevo(tipo: TipoPunto): void {
    this.punto.open({ tipo, categoria: 'otro' });
  }

  editar(punto: PuntoEstudio): void {
    this.punto.open(punto);
  }

  /**
   * Goes by position, not by address, so of two equal photos only the pressed one goes: index 1 of
   * a, b, c leaves a, c. The result is a new array; the stored point changes only on saving.
   */
  protected quitarFoto(index: number): void {
    this.punto.patch({ fotos: this.punto.form().fotos?.filter((_, other) => other !== index) });
  }

  /**
   * Runs when the editor calls it, after the uploads have settled, and reads the form only then;
   * read any earlier, the point would lack the photos still on their way. It is an arrow function
   * because it is handed over without its object.
   */
  private readonly escribir = (id: string): Observable<unknown> => {
    const punto = this.punto.form();
    const { _id } = punto;
    // Points have no request of their own for reading, so the whole study is fetched and its
    // points wrapped as items, the shape that recordIn takes. Being a function, it reads anew at
    // each use.
    const puntos = () => this.estudios.get(id).pipe(map(({ estudio }) => ({ items: estudio.puntos ?? [] })));
    const update = (puntoId: string, whole: PuntoEstudio) => this.estudios.updatePunto(id, puntoId, whole);
    // Merges over a fresh read so that a colleague's change survives: if a.jpg was added meanwhile
    // and only descripcion was typed here, the update carries both.
    if (_id) return this.punto.merged({ read: () => puntos().pipe(recordIn(_id)), write: (whole) => update(_id, whole) });
    // Looks for a point that an earlier attempt stored although its answer got lost. The type and
    // name come from the point passed in, not from the form, which may have been changed since.
    const find = ({ tipo, nombre }: PuntoEstudio) => {
      // Points that the editor already has are ruled out, or a second "Malla" would be taken for
      // the existing one and overwrite it.
      const isNew = (one: PuntoEstudio): boolean => !!one._id && !this.editor.tienePunto(one._id);
      return puntos().pipe(map(({ items }) => items.find((one) => isNew(one) && one.tipo === tipo && same(one.nombre, nombre))?._id));
    };
    return this.crear(punto, { create: (nuevo) => this.estudios.createPunto(id, nuevo), find, update });
  };

  protected guardar(): void {
    // Taken before saving starts, since the failure handler has to know which point was being
    // corrected.
    const { _id } = this.punto.form();
    const save = async (): Promise<void> => {
      // Must come first: each finished upload patches its address into the form that escribir
      // reads afterwards.
      await this.subida.settled();
      await this.editor.guardarPunto(this.escribir);
    };
    this.punto.save(save, {
      failed: (error) => {
        // A 404 alone isn't enough: only when the editor no longer has the point either is it
        // treated as removed. While the editor still has it, the error is reported like any other.
        const isGone = !!_id && errorStatus(error) === 404 && !this.editor.tienePunto(_id);
        if (!isGone) {
          this.store.err(error);
          return;
        }
        // Without its _id the point takes the creating path at the next save. Everything else in
        // the form stays as typed.
        this.punto.patch({ _id: undefined });
        this.messages.warn('Ya quitaron este punto del estudio', 'Lo que escribió sigue aquí: al guardar queda como un punto nuevo.');
      },
    });
  }
}
