/*
 * Creates and changes the templates of reviews through one record form. `editable` turns a stored
 * template into the form's shape, and on saving the text of job titles goes back as `cargos`. When
 * a colleague has changed the same template, `plantillaDeAmbos` builds one form from both
 * versions. The list itself belongs to `TalentoComun` and is read again after a change.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { reasonOr } from '@core/api/refusals';
import { recordForm } from '@core/forms/record-form';
import { Merging, same, withChanges } from '@core/forms/save-whole';
import { ChangedMeanwhile } from '@core/forms/seen-first';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { tap } from 'rxjs';
import { mostrarAmbos, Versiones } from '../cambiada-por-ambos';
import { CRITERIOS_INICIALES, CriterioPlantilla, PlantillaEvaluacion } from '../evaluacion';
import { TalentoComun } from '../talento-comun';
import { TalentoService } from '../talento-service';
import { CriteriosCampos } from './criterios-campos';

/** A template as its form edits it: the job titles are one text. */
type FormPlantilla = Partial<Omit<PlantillaEvaluacion, 'cargos'>> & { cargos_txt: string; criterios: CriterioPlantilla[] };

/**
 * Takes `cargos` out, so that the form holds the titles only as text: ['Guarda', 'Escolta']
 * becomes 'Guarda, Escolta', and a missing list becomes an empty text.
 */
const editable = ({ cargos, ...plantilla }: PlantillaEvaluacion): FormPlantilla => ({
  ...plantilla,
  cargos_txt: (cargos ?? []).join(', '),
});

/** By its name, so that two new weights don't make two criteria of one. */
const JUNTAS: Merging = { keys: { criterios: 'nombre' }, written: ['descripcion'], joined: { cargos_txt: ',' } };

/** What a colleague changed of a criterion that was renamed here stands beside it, under its old name. */
function plantillaDeAmbos({ suya, antes, mia }: Versiones<FormPlantilla>): FormPlantilla {
  const juntas = withChanges(suya, antes, mia, JUNTAS);
  // A copy, so that the insertions below leave the merged result's own array alone.
  const criterios = [...juntas.criterios];
  for (const [place, criterio] of suya.criterios.entries()) {
    // Compared by content with all the earlier criteria, so one that the colleague added counts as
    // changed too.
    const isChanged = !antes.criterios.some((other) => same(other, criterio));
    // If `antes` had A and B, the colleague gave B a new weight and the merged list holds A and C,
    // then B goes in at its place 1: A, B, C. A place beyond the end appends.
    if (isChanged && !criterios.some(({ nombre }) => nombre === criterio.nombre)) criterios.splice(place, 0, criterio);
  }
  return { ...juntas, criterios };
}

/** The templates of reviews: criteria and their weights. */
@Component({
  selector: 'mv-plantillas-box',
  imports: [Button, CheckField, CriteriosCampos, EmptyPanel, FailedPanel, Field, FormsModule, InputText, RecordDialog, RowAction],
  templateUrl: './plantillas-box.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlantillasBox {
  readonly visita = input.required<number>();

  private readonly talento = inject(TalentoService);
  protected readonly comun = inject(TalentoComun);

  protected readonly plantilla = recordForm<PlantillaEvaluacion, FormPlantilla>({
    // Each initial criterion is copied because `CriteriosCampos` writes into the objects;
    // otherwise the text typed for one template would turn up in the next blank one.
    blank: () => ({ nombre: '', cargos_txt: '', activo: true, criterios: CRITERIOS_INICIALES.map((criterio) => ({ ...criterio })) }),
    editable,
    // The backend parts the text.
    create: (form) => this.talento.crearPlantilla({ ...form, cargos: form.cargos_txt }),
    rows: this.talento.plantillas,
    update: (id, form) => this.talento.guardarPlantilla(id, { ...form, cargos: form.cargos_txt }),
    stored: (id) =>
      this.talento.plantilla(id).pipe(
        tap((stored) => {
          // `this.plantilla` is used inside its own definition; that works because this runs only
          // once a template was read, long after the field was set.
          mostrarAmbos(this.plantilla, stored, { editable, lista: 'criterios', juntas: plantillaDeAmbos });
        }),
      ),
    ...JUNTAS,
    created: ['Plantilla guardada'],
    updated: ['Plantilla guardada'],
    notSaved: (error) =>
      error instanceof ChangedMeanwhile
        ? ['Alguien cambió los criterios mientras los editaba', 'Aquí están los suyos y los nuevos: revíselos y guarde de nuevo.']
        : ['Error', reasonOr(error, 'No se pudo completar')],
    changed: () => {
      this.comun.plantillas.reload();
    },
  });

  constructor() {
    // Runs at the start and on each new `visita`. Without `untracked`, signals read during the
    // reload would become triggers too, and the list could set off its own reading again.
    effect(() => {
      this.visita();
      untracked(() => {
        this.comun.plantillas.reload();
      });
    });
  }
}
