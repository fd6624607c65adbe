/*
 * Edits which technology a site has: a fixed set of media, each with a switch, and a free list of
 * others. Both kinds show quantity and remark through the same inner template, which receives the
 * entry and a placeholder. Everything here changes the objects inside the store's form in place,
 * by ngModel as well as by the two methods, so the form signal itself does not notify. The view
 * still follows, because the events of its own template mark it for checking.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MEDIOS_UN } from '@company/unidad-negocio';
import { Field } from '@shared/fields/field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { CLAVES_MEDIOS, ICONOS_MEDIOS } from '../medios-un';
import { UnFormStore } from './un-form-store';

/** The technology at a site: what a supervisor finds there. What is switched off keeps its data. */
@Component({
  selector: 'mv-un-medios-form',
  imports: [Button, Field, FormsModule, NUMBER_FIELD, InputText, NgTemplateOutlet, RowAction, Textarea, ToggleSwitch],
  template: `
    @let medios = store.form().medios_tecnologicos;
    <h3 class="form-heading">Medios tecnológicos</h3>
    <p class="section-note">
      Marca qué medios tecnológicos tiene esta UN. Es informativo para que el supervisor sepa qué hay antes de visitarla.
    </p>
    <div class="grid gap-3 sm:grid-cols-[repeat(auto-fill,minmax(280px,1fr))]">
      @for (clave of claves; track clave) {
        @let medio = medios[clave];
        <section class="rounded-xl border p-4 {{ medio.activo ? 'border-primary' : 'border-surface-200 dark:border-surface-800' }}">
          <div class="flex items-center gap-3">
            <i class="pi {{ iconos[clave] }} text-primary" aria-hidden="true"></i>
            <label class="flex-1 font-medium" [attr.for]="'medio-' + clave">{{ labels[clave] }}</label>
            <p-toggleswitch [inputId]="'medio-' + clave" [(ngModel)]="medio.activo" />
          </div>
          @if (medio.activo) {
            <ng-container [ngTemplateOutlet]="detalle" [ngTemplateOutletContext]="{ $implicit: medio, hint: OBS }" />
          }
        </section>
      }
    </div>

    @if (medios.otros.length) {
      <h4 class="form-heading mt-6">Otros medios</h4>
      <div class="grid gap-3 sm:grid-cols-[repeat(auto-fill,minmax(280px,1fr))]">
        @for (otro of medios.otros; track otro) {
          <section class="rounded-xl border border-surface-200 p-4 dark:border-surface-800">
            <div class="mb-3 flex items-center gap-3 font-medium">
              <i class="pi pi-plus-circle text-primary" aria-hidden="true"></i>Otro medio
              <button mvRowAction="pi-times" class="ml-auto" title="Quitar" (click)="quitar(otro)"></button>
            </div>
            <mv-field label="Nombre" required>
              <input pInputText class="w-full" placeholder="Ej. Sirena IoT corredor 3" [(ngModel)]="otro.nombre" />
            </mv-field>
            <ng-container [ngTemplateOutlet]="detalle" [ngTemplateOutletContext]="{ $implicit: otro, hint: '' }" />
          </section>
        }
      </div>
    }
    <p-button class="mt-3 block" label="Agregar otro medio" icon="pi pi-plus" [text]="true" (onClick)="agregar()" />

    <ng-template #detalle let-medio let-hint="hint">
      <mv-field label="Cantidad" class="mt-4">
        <p-inputnumber [showButtons]="true" [min]="1" [max]="9999" [useGrouping]="false" [fluid]="true" [(ngModel)]="medio.cantidad" />
      </mv-field>
      <mv-field label="Observación" class="mt-4">
        <textarea pTextarea class="field-sizing-content min-h-16 w-full" rows="2" [placeholder]="hint" [(ngModel)]="medio.obs"></textarea>
      </mv-field>
    </ng-template>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediosForm {
  protected readonly store = inject(UnFormStore);
  /**
   * Gives the order of the cards. Each key needs an entry in the labels, in the icons and in
   * `medios_tecnologicos` of the form, whose `activo` the template reads without a check.
   */
  protected readonly claves = CLAVES_MEDIOS;
  protected readonly labels = MEDIOS_UN;
  protected readonly iconos = ICONOS_MEDIOS;
  /**
   * Placeholder for the remark of the fixed media; the others are given an empty one.
   */
  protected readonly OBS = 'Ej. 4 cámaras IP en entrada principal + 2 en parqueadero';

  protected agregar(): void {
    // Pushes into the array of the form itself, without a copy. A computed value that depends on
    // `store.form()` would not run again because of this; the click that leads here refreshes this
    // view. The quantity starts as null, meaning not filled in, since the field accepts 1 to 9999.
    this.store.form().medios_tecnologicos.otros.push({ nombre: '', cantidad: null, obs: null });
  }

  /**
   * Any object will do as the parameter, because just its identity counts.
   */
  protected quitar(otro: object): void {
    // This takes a reference to the nested object, not a copy, so the assignment below reaches the
    // form.
    const { medios_tecnologicos } = this.store.form();
    // Of [A, B, C], removing B leaves [A, C] with the same objects, so the remaining cards keep
    // their inputs. Two entries without a name are still told apart, which a comparison by name
    // could not do.
    medios_tecnologicos.otros = medios_tecnologicos.otros.filter((other) => other !== otro);
  }
}
