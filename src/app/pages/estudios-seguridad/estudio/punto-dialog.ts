import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { uploadBatch, UploadFailed } from '@core/files/upload-batch';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { catOpts, conActual, estOpts, PuntoEstudio, TipoPunto } from '../estudio-seguridad';
import { CARPETA, EstudiosStore } from '../estudios-store';
import { Escala } from './escala';
import { EstudioEditor } from './estudio-editor';

/** Adds a point to the open study, or corrects one. */
@Component({
  selector: 'mv-punto-dialog',
  imports: [Escala, Field, FileZone, Fluid, FormDialog, FormsModule, InputText, SelectField, Textarea],
  template: `
    <mv-form-dialog
      width="44rem"
      [header]="punto()._id ? 'Editar' : 'Agregar'"
      [waits]="true"
      [busy]="guardando.busy()"
      [(visible)]="visible"
      (save)="guardar()"
    >
      <ng-template>
        @let pt = punto();
        <p-fluid class="form-pairs">
          <mv-field label="Nombre" required><input pInputText [(ngModel)]="pt.nombre" /></mv-field>
          <mv-field label="Categoría">
            <mv-select-field [options]="categorias()" [failed]="store.sinCatalogo()" [(ngModel)]="pt.categoria" />
          </mv-field>
          <mv-field label="Ubicación"><input pInputText [(ngModel)]="pt.ubicacion" /></mv-field>
          @if (pt.tipo === 'vulnerable') {
            <div>
              <span class="field-label">Probabilidad (1-5) <span class="text-red-500" aria-hidden="true">*</span></span>
              <mv-escala label="Probabilidad (1-5)" [chosen]="pt.probabilidad" (pressed)="cambiar({ probabilidad: $event })" />
            </div>
            <div>
              <span class="field-label">Impacto (1-5) <span class="text-red-500" aria-hidden="true">*</span></span>
              <mv-escala label="Impacto (1-5)" [chosen]="pt.impacto" (pressed)="cambiar({ impacto: $event })" />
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
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PuntoDialog {
  private readonly editor = inject(EstudioEditor);
  protected readonly store = inject(EstudiosStore);

  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);
  protected readonly visible = signal(false);
  /** Fields write straight into it. */
  protected readonly punto = signal<PuntoEstudio>({ tipo: 'acceso' });
  /** The point as the form was filled. */
  private before = this.punto();

  protected readonly categorias = computed(() =>
    conActual(catOpts(this.store.catalogo.value(), this.punto().tipo), this.punto().categoria),
  );
  protected readonly estados = computed(() => conActual(estOpts(this.store.catalogo.value(), this.punto().tipo), this.punto().estado));

  protected readonly subida = uploadBatch({
    scope: CARPETA,
    types: ['image/'],
    openings: this.openings,
    add: ({ url }) => {
      this.cambiar({ fotos: [...(this.punto().fotos ?? []), url] });
    },
    texts: { failed: (_, error) => ['No se pudo', friendlyHttpError(error, 'No se pudo subir la foto')] },
  });

  nuevo(tipo: TipoPunto): void {
    this.open({ tipo, categoria: 'otro', fotos: [] });
  }

  editar(punto: PuntoEstudio): void {
    this.open(punto);
  }

  private open(punto: PuntoEstudio): void {
    this.openings.next();
    this.before = punto;
    this.punto.set(structuredClone(punto));
    this.visible.set(true);
  }

  protected cambiar(cambios: Partial<PuntoEstudio>): void {
    this.punto.update((punto) => ({ ...punto, ...cambios }));
  }

  protected quitarFoto(index: number): void {
    this.cambiar({ fotos: this.punto().fotos?.filter((_, other) => other !== index) });
  }

  protected guardar(): void {
    const save = async (): Promise<void> => {
      await this.subida.settled();
      await this.editor.guardarPunto(this.before, this.punto());
    };
    this.guardando.run(save, {
      done: () => {
        this.visible.set(false);
      },
      failed: (error) => {
        if (!(error instanceof UploadFailed)) this.store.err(error);
      },
    });
  }
}
