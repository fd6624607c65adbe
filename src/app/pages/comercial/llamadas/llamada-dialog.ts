import { ChangeDetectionStrategy, Component, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Opcion } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { Prospecto } from '../prospecto';
import { ProspectosService } from '../prospectos-service';

const enBlanco = () => ({ resultado: '', nota: '', volver_fecha: '' as string | null });

/** How a call went. */
@Component({
  selector: 'mv-llamada-dialog',
  imports: [Button, DayField, FechaPipe, Field, FormDialog, FormsModule, Textarea],
  templateUrl: './llamada-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LlamadaDialog {
  readonly resultados = input.required<readonly Opcion[]>();
  readonly registrada = output();

  private readonly api = inject(ProspectosService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);

  protected readonly visible = signal(false);
  protected readonly sel = signal<Prospecto | null>(null);
  protected readonly form = signal(enBlanco());

  abrir(prospecto: Prospecto): void {
    this.openings.next();
    this.sel.set(prospecto);
    this.form.set(enBlanco());
    this.visible.set(true);
  }

  protected rotuloDeNota(): string {
    const { resultado } = this.form();
    if (resultado === 'interesado') return 'Qué necesita el cliente';
    return resultado === 'no_interesado' || resultado === 'errado' ? 'Nota *' : 'Nota';
  }

  /** Day and note travel whatever the result: the backend knows what they count for. */
  protected guardar(): void {
    const { resultado, nota, volver_fecha } = this.form();
    const prospecto = this.sel();
    if (!prospecto || !resultado) return;
    this.guardando.run(this.api.llamada(prospecto._id, { resultado, nota, volver_fecha: volver_fecha ?? '' }), {
      done: ({ oportunidad_id }, here) => {
        if (here) this.visible.set(false);
        this.messages.success(oportunidad_id ? 'Oportunidad creada en el embudo' : 'Llamada registrada');
        this.registrada.emit();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo guardar la llamada');
      },
    });
  }
}
