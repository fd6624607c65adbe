import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DecimalField } from '@shared/fields/decimal-field';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { RadioButton } from 'primeng/radiobutton';
import { Textarea } from 'primeng/textarea';
import { MAX_OPCIONES, preguntaNueva, PreguntaPrueba, quitarOp } from '../prueba';

/**
 * The questions of a test, changed in place. On their own: rows of fields right in a dialog's template stay in memory
 * after it was closed.
 */
@Component({
  selector: 'mv-preguntas-campos',
  imports: [Button, DecimalField, FormsModule, InputText, RadioButton, RowAction, Textarea],
  templateUrl: './preguntas-campos.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PreguntasCampos {
  readonly preguntas = input.required<PreguntaPrueba[]>();

  protected readonly MAX_OPCIONES = MAX_OPCIONES;
  protected readonly nueva = preguntaNueva;
  protected readonly quitarOp = quitarOp;
}
