/*
 * Edits the list of police contacts in the shared form store. Fields write directly into the
 * contact objects, while adding and removing give the form a new array around the same objects.
 * The template tracks rows by object identity, so rows that remain keep their inputs and typed
 * text when the list changes.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { ContactoCuadrante } from '@company/unidad-negocio';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { UnFormStore } from './un-form-store';

/** Whom guards and operators call at the police during an alarm. */
@Component({
  selector: 'mv-un-cuadrante-tab',
  imports: [Button, EmptyPanel, FechaPipe, Field, Fluid, FormsModule, InputText, RowAction],
  template: `
    @let un = store.form();
    <h3 class="form-heading">Información del cuadrante de policía</h3>
    <p class="section-note">
      Contactos del cuadrante de policía asignado a esta UN. Se muestran al emisor en la app VL durante un SOS y en master cuando llega una
      alerta. Puedes agregar varios contactos.
    </p>
    @for (contacto of un.cuadrante_policia; track contacto) {
      <section class="mb-3 flex gap-3 rounded-xl border border-surface-200 p-4 dark:border-surface-800">
        <span
          class="grid size-7 shrink-0 place-items-center rounded-full bg-primary-50 text-sm font-semibold text-primary-700 dark:bg-primary-400/15 dark:text-primary-300"
          >{{ $index + 1 }}</span
        >
        <p-fluid class="form-pairs min-w-0 flex-1">
          <mv-field label="Descripción"
            ><input pInputText placeholder="Ej. CAI Ciudad Jardín" [(ngModel)]="contacto.descripcion"
          /></mv-field>
          <mv-field label="Nombre oficial">
            <input pInputText placeholder="Ej. Intendente Carlos Pérez" [(ngModel)]="contacto.nombre_oficial" />
          </mv-field>
          <mv-field label="Teléfono"
            ><input pInputText type="tel" placeholder="+57 300 000 0000" [(ngModel)]="contacto.telefono"
          /></mv-field>
        </p-fluid>
        <button
          mvRowAction="pi-trash"
          title="Eliminar contacto"
          danger
          [ariaLabel]="'Eliminar contacto ' + ($index + 1)"
          (click)="quitar(contacto)"
        ></button>
      </section>
    } @empty {
      <mv-empty-panel boxed class="mb-4" icon="pi-shield" text="Aún no hay contactos registrados." />
    }
    <div class="flex flex-wrap items-center gap-3">
      <p-button label="Agregar contacto" icon="pi pi-plus" [outlined]="true" (onClick)="agregar()" />
      <span class="text-sm text-surface-500 dark:text-surface-400">Puedes registrar varios contactos del cuadrante.</span>
    </div>
    @if (un.cuadrante_policia.length && store.un()?.cuadrante_actualizado_en; as fecha) {
      <p class="mt-4 text-sm text-surface-500 dark:text-surface-400">
        <i class="pi pi-clock text-xs" aria-hidden="true"></i> Última actualización: <b>{{ fecha | mvDate }}</b>
      </p>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CuadranteTab {
  /**
   * Two sources meet in the template: `form()` is what is being edited, `un()` is the site as
   * stored. The date of the last update comes from the stored site, so editing here doesn't move
   * it, and it is hidden while the list is empty.
   */
  protected readonly store = inject(UnFormStore);

  protected agregar(): void {
    // A fresh object on each call, because rows are told apart by reference; one shared blank
    // contact would make two rows edit the same data.
    const contacto: ContactoCuadrante = { descripcion: '', nombre_oficial: '', telefono: '' };
    // Added at the end, so the numbers of the existing contacts stay the same. The new form and
    // array objects are what make the signal notify its readers.
    this.store.form.update((form) => ({ ...form, cuadrante_policia: [...form.cuadrante_policia, contacto] }));
  }

  /**
   * Takes the contact out at once, with no question first. Comparing by reference removes exactly
   * one row even if several are blank. The visible numbers come from the position: when the second
   * of three goes, the third becomes number 2.
   */
  protected quitar(contacto: ContactoCuadrante): void {
    this.store.form.update((form) => ({ ...form, cuadrante_policia: form.cuadrante_policia.filter((other) => other !== contacto) }));
  }
}
