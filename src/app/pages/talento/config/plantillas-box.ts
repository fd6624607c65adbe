import { ChangeDetectionStrategy, Component, effect, inject, input, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { recordForm } from '@core/forms/record-form';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { CRITERIOS_INICIALES, CriterioPlantilla, PlantillaEvaluacion } from '../evaluacion';
import { TalentoComun } from '../talento-comun';
import { TalentoService } from '../talento-service';
import { CriteriosCampos } from './criterios-campos';

/** A template as its form edits it: the job titles are one text. */
type FormPlantilla = Partial<Omit<PlantillaEvaluacion, 'cargos'>> & { cargos_txt: string; criterios: CriterioPlantilla[] };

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
    blank: () => ({ nombre: '', cargos_txt: '', activo: true, criterios: CRITERIOS_INICIALES.map((criterio) => ({ ...criterio })) }),
    editable: ({ cargos, ...plantilla }) => ({ ...plantilla, cargos_txt: (cargos ?? []).join(', ') }),
    // The backend parts the text.
    create: (form) => this.talento.crearPlantilla({ ...form, cargos: form.cargos_txt }),
    rows: this.talento.plantillas,
    update: (id, form) => this.talento.guardarPlantilla(id, { ...form, cargos: form.cargos_txt }),
    stored: this.talento.plantilla,
    keys: { criterios: 'nombre' },
    created: ['Plantilla guardada'],
    updated: ['Plantilla guardada'],
    notSaved: { reason: true, other: 'No se pudo completar' },
    changed: () => {
      this.comun.plantillas.reload();
    },
  });

  constructor() {
    effect(() => {
      this.visita();
      untracked(() => {
        this.comun.plantillas.reload();
      });
    });
  }
}
