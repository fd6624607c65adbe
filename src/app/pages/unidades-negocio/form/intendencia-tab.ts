/*
 * Lists the items handed over to a site and keeps them in the store's form until the common save.
 * Adding and removing replace the array, whereas choosing a type changes the item in place. Plates
 * and names are worked out from two sources, the form and the site as it was stored, so that both
 * a code being typed and a type that has been withdrawn show correctly.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { CONDICIONES, ElementoIntendencia, placaIntendencia } from '@company/unidad-negocio';
import { todayIsoDay } from '@core/days/days';
import { idOf } from '@core/names/references';
import { opcionesDe } from '@core/names/words';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { UnIntendenciaAnotaciones } from '../un-intendencia-anotaciones';
import { UnCatalogos } from './un-catalogos';
import { UnFormStore } from './un-form-store';

/** The items that were handed over to a site, one card each. */
@Component({
  selector: 'mv-un-intendencia-tab',
  imports: [
    Button,
    DayField,
    EmployeeSelect,
    EmptyPanel,
    FechaPipe,
    Field,
    Fluid,
    FormsModule,
    InputText,
    RowAction,
    Select,
    SelectField,
    UnIntendenciaAnotaciones,
  ],
  templateUrl: './intendencia-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IntendenciaTab {
  protected readonly store = inject(UnFormStore);
  protected readonly catalogos = inject(UnCatalogos);
  protected readonly condiciones = opcionesDe(CONDICIONES);
  protected readonly today = todayIsoDay();
  /** A note gives an item a new record: it stays the same card. */
  protected readonly claveDe = (item: ElementoIntendencia): unknown => item._id ?? item;

  protected placaDe({ consecutivo }: ElementoIntendencia): string {
    // The typed code wins, and an empty one falls back to the stored code: with "SAM" typed and
    // number 1 the plate is SAM-01.
    return placaIntendencia(this.store.form().codigo || this.store.un()?.codigo, consecutivo);
  }

  /** What it is called as it is stored: the catalogue may no longer offer its type. */
  protected guardado({ _id }: ElementoIntendencia): ElementoIntendencia | undefined {
    // Without the check of `_id`, a new item could match a stored one that lacks an id too, since
    // undefined equals undefined.
    return this.store.un()?.intendencia?.find((one) => !!_id && one._id === _id);
  }

  /**
   * Sets type and name together, because the name is stored along with the item. The item is
   * changed in place, so the form signal does not notify.
   */
  protected onTipo(item: ElementoIntendencia, id: string | null): void {
    const [offered, stored] = [this.catalogos.elementos.items().find(({ _id }) => _id === id), this.guardado(item)];
    item.tipo_id = id;
    // The catalogue comes first, then the stored name if its own type was chosen again, else
    // nothing. A stored "Bastón" of type t9, no longer offered, becomes "Radio" with t1 and
    // "Bastón" again with t9.
    item.nombre = offered?.nombre ?? (stored && idOf(stored.tipo_id) === id ? stored.nombre : '');
  }

  protected addIntendencia(): void {
    // It has no `_id`, so `claveDe` uses the object itself: replacing it by a copy would give it
    // another card.
    const item: ElementoIntendencia = { tipo_id: null, nombre: '', estado: 'bueno', activo_fijo: '', observaciones: [] };
    this.store.form.update((form) => ({ ...form, intendencia: [...form.intendencia, item] }));
  }

  protected removeIntendencia(item: ElementoIntendencia): void {
    // By reference, as new items have no id to go by.
    this.store.form.update((form) => ({ ...form, intendencia: form.intendencia.filter((other) => other !== item) }));
  }
}
