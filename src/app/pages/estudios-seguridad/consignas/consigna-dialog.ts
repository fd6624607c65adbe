/*
 * Writes new and existing standing orders through one form: nueva and editar both open it, and
 * whether it holds an _id decides how guardar stores it. An existing order is read again and
 * merged before the update; a new one goes through createdOnce, with a lookup by kind and text
 * beside the create and update calls. After a save, or when the order turns out to be gone,
 * changed tells the parent to read its list again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus } from '@core/api/http-errors';
import { askedFirst } from '@core/forms/asked-first';
import { createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn, same } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { conActual, opcionesDeMapa } from '../estudio-seguridad';
import { EstudiosService } from '../estudios-service';
import { EstudiosStore } from '../estudios-store';
import type { Consigna } from './consigna';

/** Writes a standing order, for one site or for all. */
@Component({
  selector: 'mv-consigna-dialog',
  imports: [Field, Fluid, FormDialog, FormsModule, InputText, SelectField, Textarea],
  template: `
    <mv-form-dialog [header]="consigna.form()._id ? 'Editar consigna' : 'Nueva consigna'" [of]="consigna" (save)="guardar()">
      <ng-template>
        @let cn = consigna.form();
        <p-fluid class="form-pairs">
          <mv-field label="Categoría">
            <mv-select-field [options]="categorias()" [failed]="store.sinCatalogo()" [(ngModel)]="cn.categoria" />
          </mv-field>
          <mv-field label="Horario (opcional)">
            <input pInputText placeholder="Ej.: 10:00 p. m. a 5:00 a. m." [(ngModel)]="cn.horario" />
          </mv-field>
          <mv-field label="Consigna" required class="sm:col-span-2">
            <textarea pTextarea rows="4" [(ngModel)]="cn.texto"></textarea>
          </mv-field>
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsignaDialog {
  /** The list has to be read again. */
  readonly changed = output();

  private readonly estudios = inject(EstudiosService);
  private readonly messages = inject(Messages);
  protected readonly store = inject(EstudiosStore);

  /**
   * nueva passes only un_id, so the kind of a new order comes from these defaults.
   */
  protected readonly consigna = dialogForm<Consigna>(() => ({ un_id: null, categoria: 'otras' }), {
    asked: askedFirst<Consigna>({ texto: 'Consigna' }),
  });
  private readonly crear = createdOnce<Consigna>(this.consigna.openings);
  /**
   * The order's own kind stays in the choice while the catalogue is missing or doesn't list it:
   * with no catalogue and the kind 'otras', the list is a single option whose label and value are
   * both 'otras'.
   */
  protected readonly categorias = computed(() =>
    conActual(opcionesDeMapa(this.store.catalogo.value()?.consignas), this.consigna.form().categoria),
  );

  /**
   * With null the new order is one for every post.
   */
  nueva(un_id: string | null): void {
    this.consigna.open({ un_id });
  }

  editar(consigna: Consigna): void {
    this.consigna.open(consigna);
  }

  protected guardar(): void {
    const consigna = this.consigna.form();
    const { _id, un_id } = consigna;
    // Stored orders are read through the panel of their site: with un_id the list is propias,
    // without it generales. A list that the answer leaves out counts as empty.
    const consignas = () =>
      this.estudios.panel(un_id).pipe(map(({ propias = [], generales = [] }) => ({ items: un_id ? propias : generales })));
    // Handed on without its object, like createConsigna below, so both have to work without a this
    // from the caller.
    const update = this.estudios.updateConsigna;
    // Finds the _id of a stored order with the same kind and text, or undefined. The typed text is
    // trimmed first, so ' Cerrar la puerta ' matches a stored 'Cerrar la puerta'.
    const find = ({ categoria, texto }: Consigna) =>
      consignas().pipe(map(({ items }) => items.find((one) => one.categoria === categoria && same(one.texto, texto?.trim()))?._id));
    // For an existing order, read brings what is stored now and write gets the merged whole, not
    // just the changed fields.
    const work = _id
      ? this.consigna.merged({ read: () => consignas().pipe(recordIn(_id)), write: (whole) => update(_id, whole) })
      : this.crear(consigna, { create: this.estudios.createConsigna, find, update });
    this.consigna.save(work, {
      done: () => {
        this.messages.success('Consigna guardada');
        this.changed.emit();
      },
      failed: (error) => {
        // Only a 404 for an order that had an _id goes past this point. A new order has no record
        // that could be gone, so its 404 is shown like other errors.
        if (!_id || errorStatus(error) !== 404) {
          this.store.err(error);
          return;
        }
        // Without the _id the same form counts as new: the header changes, and the next guardar
        // takes the create branch with the typed text still in place.
        this.consigna.patch({ _id: undefined });
        this.changed.emit();
        this.messages.warn('Ya retiraron esta consigna', 'Lo que escribió sigue aquí: al guardar queda como una consigna nueva.');
      },
    });
  }
}
