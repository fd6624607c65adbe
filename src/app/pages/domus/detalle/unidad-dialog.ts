/*
 * Creates or edits a unit of the open organisation with a small form of name and type; an empty
 * `id` means creating. Both entrances go through `abrir`, which also records who, if anybody,
 * waits for the new unit. After a creation that callback gets the unit first, and then the change
 * is announced so that lists read it. An edit is merged with the stored record instead and calls
 * nobody back.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorCode } from '@core/api/http-errors';
import { reasonOr } from '@core/api/refusals';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { map } from 'rxjs';
import { DomusService } from '../domus-service';
import { Organizacion } from '../organizacion';
import { DomusOficina, etiquetaDe, tipoInicial, tipoUnidadOptions } from '../unidad-domus';

interface FormaUnidad {
  etiqueta: string;
  tipo: string | null;
}

/**
 * A missing type becomes null, so a unit read from the list has the same shape as a form begun
 * empty.
 */
const formaDe = (unidad: DomusOficina): FormaUnidad => ({ etiqueta: etiquetaDe(unidad), tipo: unidad.tipo ?? null });

/** Creates or renames a unit: from the list of units, or while somebody is being given theirs. */
@Component({
  selector: 'mv-unidad-domus-dialog',
  imports: [Field, Fluid, FormDialog, FormsModule, InputText, SelectField],
  template: `
    <mv-form-dialog
      width="28rem"
      [header]="(id() ? 'Editar ' : 'Nueva ') + seg().unidadSingular.toLowerCase()"
      [saveLabel]="id() ? 'Guardar' : 'Crear'"
      [of]="unidad"
      (save)="saveOffice()"
    >
      <ng-template>
        @let form = unidad.form();
        <p-fluid class="space-y-4">
          <mv-field label="Identificador" required>
            <input pInputText [placeholder]="seg().ejemploUnidad" [(ngModel)]="form.etiqueta" />
          </mv-field>
          <mv-field label="Tipo">
            <mv-select-field showClear [options]="tipos()" [(ngModel)]="form.tipo" />
          </mv-field>
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnidadDomusDialog {
  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  private readonly organizacion = inject(Organizacion);

  protected readonly seg = this.organizacion.seg;
  protected readonly tipos = computed(() => tipoUnidadOptions(this.organizacion.selected()));
  /**
   * Empty for a new unit. The title, the label of the button and the kind of request all depend on
   * it.
   */
  protected readonly id = signal('');
  protected readonly unidad = dialogForm<FormaUnidad>(() => ({ etiqueta: '', tipo: null }));
  /** Takes the new unit, where somebody waits for it. */
  private asignar: ((unidad: DomusOficina) => void) | null = null;

  /**
   * The name may come from what was typed in a search, hence the trim. The type starts at the one
   * `tipoInicial` gives for the organisation.
   */
  crear(etiqueta = '', asignar: ((unidad: DomusOficina) => void) | null = null): void {
    this.abrir('', { etiqueta: etiqueta.trim(), tipo: tipoInicial(this.organizacion.selected()) }, asignar);
  }

  editar(unidad: DomusOficina): void {
    // The null clears any callback left by an earlier creation, so an edit never assigns a unit to
    // somebody.
    this.abrir(unidad._id, formaDe(unidad), null);
  }

  private abrir(id: string, forma: FormaUnidad, asignar: ((unidad: DomusOficina) => void) | null): void {
    this.id.set(id);
    this.asignar = asignar;
    // Last, so that the form never shows with the `id` or the callback of the opening before.
    this.unidad.open(forma);
  }

  protected saveOffice(): void {
    // All taken at once, before the request. By the time the answer comes the dialog may have been
    // opened again, and then `id`, the form and `asignar` would belong to another unit.
    const [empresa, id, after, asignar] = [this.organizacion.selected()?._id, this.id(), { ...this.unidad.form() }, this.asignar];
    if (!empresa) return;
    // Only the name is required; the type may stay null.
    if (!after.etiqueta.trim()) {
      this.messages.warn('Revisa', 'El identificador es obligatorio.');
      return;
    }
    const singular = this.seg().unidadSingular;
    const failed = (error: unknown): void => {
      this.messages.error('No se guardó', reasonOr(error, 'No fue posible guardar.'), { life: 9000 });
      // Stored by a colleague, or by a try whose answer got lost: it can be found and chosen.
      if (errorCode(error) === 'duplicate') this.organizacion.cambio(empresa);
    };
    if (id) {
      // Reads the units again and picks this one, in the shape of the form, for `merged` to
      // combine with the edits. The organisation and id are those captured above, so a later
      // selection doesn't redirect the write.
      const request = this.unidad.merged({
        read: () => this.domus.unidades(empresa).pipe(recordIn<DomusOficina>(id), map(formaDe)),
        write: (whole) => this.domus.actualizarUnidad(empresa, id, { _id: id, ...whole }),
      });
      this.unidad.save(request, {
        done: () => {
          this.messages.success('Cambios guardados');
          this.organizacion.cambio(empresa);
        },
        failed,
      });
      return;
    }
    this.unidad.save(this.domus.crearUnidad(empresa, after), {
      done: ({ item }) => {
        // The id is accepted under either name, and an answer without one gives an empty text.
        const nueva = item?._id ?? item?.id ?? '';
        if (asignar) {
          // Built from the copied form and the new id, without another read, so the person's form
          // can use it at once. Without an id there is nothing to refer to, so nobody is called
          // and the message leaves out the assignment.
          if (nueva) asignar({ ...after, _id: nueva });
          this.messages.success(`${singular} creada`, nueva ? 'Ya quedó asignada a esta persona. Guarda para confirmar.' : '');
        } else this.messages.success('Unidad creada');
        // After the callback, so whoever waited already knows the unit by name when the lists
        // begin to reload.
        this.organizacion.cambio(empresa);
      },
      failed,
    });
  }
}
