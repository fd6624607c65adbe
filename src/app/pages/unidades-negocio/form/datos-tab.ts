/*
 * Edits the basic data of a site in the shared form store, with options taken from fixed lists and
 * from the catalogues. Several computed values carry the labels of the stored record, so that a
 * value missing from today's catalogue can still be shown. Changing the seat city may also rewrite
 * the city of work.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ciudadLabel } from '@company/catalogos';
import { ESTADOS_UNIDAD, JORNADAS_ESCOLARES, NIVELES_EDUCATIVOS, placaIntendencia } from '@company/unidad-negocio';
import { idOf, recordOf } from '@core/names/references';
import { opcionesDe } from '@core/names/words';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { SelectField } from '@shared/fields/select-field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { tipoUnLabel } from '../tipos-un';
import { UnCatalogos } from './un-catalogos';
import { UnFormStore } from './un-form-store';

/** What a site is called, of what kind it is and where it belongs. */
@Component({
  selector: 'mv-un-datos-tab',
  imports: [DocumentField, Field, Fluid, FormsModule, NUMBER_FIELD, InputText, MultiSelectField, Select, SelectField],
  templateUrl: './datos-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DatosTab {
  protected readonly store = inject(UnFormStore);
  protected readonly catalogos = inject(UnCatalogos);

  protected readonly estados = opcionesDe(ESTADOS_UNIDAD);
  protected readonly niveles = opcionesDe(NIVELES_EDUCATIVOS);
  protected readonly jornadas = opcionesDe(JORNADAS_ESCOLARES);

  /** With the stored city, which the catalogue may write in another way or no longer have. */
  protected readonly ciudadesUn = computed(() => {
    const ciudades = this.catalogos.ciudades.items();
    const label = this.store.un()?.ciudad_centro_trabajo;
    // Matches by exact label. If the catalogue has 'Cali' and the site has 'CALI', the stored
    // spelling is put first as an extra option with no id; with an exact match or nothing stored,
    // the catalogue is used unchanged.
    return !label || ciudades.some((ciudad) => ciudad.label === label) ? ciudades : [{ _id: '', label }, ...ciudades];
  });

  /* The catalogues may no longer offer what is stored. */
  protected readonly tipoGuardado = computed(() => tipoUnLabel(this.store.un()?.tipo, []));
  protected readonly institucionGuardada = computed(() => recordOf(this.store.un()?.institucion_id)?.nombre);
  protected readonly ciudadGuardada = computed(() => ciudadLabel(this.store.un()?.ciudad_id, ' - '));

  protected ayudaCodigo(): string {
    // While the code is blank, 'UN-000' takes its place so that the help still shows a complete
    // example.
    const placa = placaIntendencia(this.store.form().codigo || 'UN-000', 1);
    return `Identifica la unidad y encabeza la placa de su intendencia (${placa}). Lo pone el sistema; cámbialo solo si tienes tu propio código, y no lo repitas en otra unidad.`;
  }

  /** The city where the site works follows its seat until somebody picks another one. */
  protected onCiudadAdminChange(id: string | null): void {
    const form = this.store.form();
    // The catalogue's label comes first. The stored label is the fallback, and only for the stored
    // city's own id, so it can't end up on another city.
    const labelOf = (ciudad: string | null): string =>
      this.catalogos.ciudadLabel(ciudad) || (ciudad && ciudad === idOf(this.store.un()?.ciudad_id) ? this.ciudadGuardada() : '');
    // The old label has to be read before `ciudad_id` is overwritten below, or there would be
    // nothing to compare the city of work with.
    const [before, after] = [labelOf(form.ciudad_id), labelOf(id)];
    const works = form.ciudad_centro_trabajo.trim();
    form.ciudad_id = id;
    // With the seat going from 'Cali' to 'Palmira', a city of work that is blank or 'Cali' becomes
    // 'Palmira', while 'Jamundí' was picked on purpose and stays.
    if (!works || works === before) form.ciudad_centro_trabajo = after;
  }
}
