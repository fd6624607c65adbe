/*
 * Shows the photos of a site as a grid in which they are added, named, removed and starred as the
 * cover. Files go through an upload batch that is also registered with the store, and each
 * finished one is appended to the form. Adding, starring and removing share one private method,
 * which passes the new list through `conPortada` before it is stored. Names are the exception:
 * ngModel writes them straight into the photo object.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { conPortada, FotoUn } from '@company/unidad-negocio';
import { uploadBatch } from '@core/files/upload-batch';
import { InputText } from 'primeng/inputtext';
import { sinExtension } from './subida-archivos';
import { UnFormStore } from './un-form-store';

/** The photos of a site, one of them its cover. */
@Component({
  selector: 'mv-un-galeria',
  imports: [FormsModule, InputText],
  template: `
    <h3 class="form-heading">Galería de fotos de la UN</h3>
    <p class="section-note">
      Sube fotos representativas de la UN (fachada, accesos, garita, etc.). Marca una como <b>principal</b> con la estrella — esa se usa de
      portada.
    </p>
    <div class="grid grid-cols-[repeat(auto-fill,minmax(min(170px,45%),1fr))] gap-4">
      @for (foto of store.form().fotos; track foto.url) {
        <figure>
          <div
            class="relative aspect-square overflow-hidden rounded-xl border-2 {{ foto.principal ? 'border-oro' : 'border-transparent' }}"
          >
            <img class="size-full object-cover" loading="lazy" [src]="foto.url" [alt]="foto.nombre || 'Foto de la unidad'" />
            @if (foto.principal) {
              <span class="absolute top-2 left-2 rounded-md bg-oro px-2 py-0.5 text-xs font-semibold text-[#0f2a5c]">
                <i class="pi pi-star-fill mr-1 text-xs" aria-hidden="true"></i>Principal
              </span>
            }
            <span class="absolute top-2 right-2 flex gap-1">
              <button
                type="button"
                class="grid size-8 cursor-pointer place-items-center rounded-full bg-surface-900/70 {{
                  foto.principal ? 'text-oro' : 'text-white'
                }}"
                [title]="foto.principal ? 'Esta es la principal' : 'Marcar como principal'"
                [attr.aria-label]="foto.principal ? 'Esta es la principal' : 'Marcar como principal'"
                [attr.aria-pressed]="!!foto.principal"
                (click)="setFotoPrincipal(foto)"
              >
                <i class="pi {{ foto.principal ? 'pi-star-fill' : 'pi-star' }} text-sm" aria-hidden="true"></i>
              </button>
              <button
                type="button"
                class="grid size-8 cursor-pointer place-items-center rounded-full bg-surface-900/70 text-white"
                title="Eliminar"
                aria-label="Eliminar foto"
                (click)="removeFoto(foto)"
              >
                <i class="pi pi-trash text-sm" aria-hidden="true"></i>
              </button>
            </span>
          </div>
          <input
            pInputText
            pSize="small"
            class="mt-2 w-full"
            aria-label="Nombre o descripción de la foto"
            placeholder="Nombre / descripción…"
            [(ngModel)]="foto.nombre"
          />
        </figure>
      }
      <div>
        <input
          #chooser
          type="file"
          class="hidden"
          aria-hidden="true"
          tabindex="-1"
          accept=".jpg,.jpeg,.png,.webp"
          (change)="subida.take($event)"
        />
        <button
          type="button"
          class="grid aspect-square w-full cursor-pointer place-content-center justify-items-center gap-2 rounded-xl border-2 border-dashed border-surface-300 hover:border-primary disabled:cursor-default disabled:opacity-60 dark:border-surface-700"
          [disabled]="subida.busy()"
          (click)="chooser.click()"
        >
          <i class="pi {{ subida.busy() ? 'pi-spinner pi-spin' : 'pi-plus' }} text-xl" aria-hidden="true"></i>
          {{ subida.busy() ? 'Subiendo…' : 'Agregar foto' }}
        </button>
      </div>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Galeria {
  /**
   * Must stay above `subida`, because fields are initialised in order and the next one reads
   * `store.openings`.
   */
  protected readonly store = inject(UnFormStore);
  protected readonly subida = uploadBatch({
    scope: 'unidades-negocio/fotos',
    openings: this.store.openings,
    // Runs when a file has been uploaded, and gets the list as it is at that moment, so photos
    // that were added or removed meanwhile are respected.
    add: ({ url, nombre }) => {
      // The first photo of an empty gallery becomes the cover: three files in a row give true,
      // false, false. The name loses its last extension, "fachada.norte.jpg" becoming
      // "fachada.norte"; a file called ".jpg" gets an empty name, for which the image shows its
      // fallback text.
      this.change((fotos) => [...fotos, { url, nombre: sinExtension(nombre), principal: !fotos.length }]);
    },
    texts: { failed: ['Error', 'No fue posible subir la foto.'] },
  });

  constructor() {
    // Puts the batch among the uploads of the store, as `subidaArchivos` does with its own.
    this.store.uploads.push(this.subida);
  }

  protected setFotoPrincipal(foto: FotoUn): void {
    // Sets the flag on all photos at once, so exactly the starred one has it, and starring the
    // cover again changes nothing. Each photo is copied, names typed so far included, which makes
    // earlier references stale; the grid tracks by url, so its inputs survive this.
    this.change((fotos) => fotos.map((other) => ({ ...other, principal: other === foto })));
  }

  protected removeFoto(foto: FotoUn): void {
    // Compares by reference, so `foto` has to be an object of the current list, as the template
    // passes it. The cover may be the one that goes, which is why the rest passes through
    // `conPortada` too.
    this.change((fotos) => fotos.filter((other) => other !== foto));
  }

  /**
   * Takes a function and not a finished list, so that each change starts from the photos now in
   * the form. A change that went round it would skip `conPortada`.
   */
  private change(how: (fotos: FotoUn[]) => FotoUn[]): void {
    this.store.form.update((form) => ({ ...form, fotos: conPortada(how(form.fotos)) }));
  }
}
