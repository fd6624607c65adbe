/*
 * Records the result of a call to one prospect. Opening sets the prospect and then the form;
 * saving first reads the prospect's current state and compares it with the one shown, and sends
 * the call only if they agree. If they differ, the newer state is put on screen and a second press
 * saves against that. The host hears through one output whenever its list may be out of date.
 */
import { ChangeDetectionStrategy, Component, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dialogForm } from '@core/forms/dialog-form';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { Messages } from '@core/messages/messages';
import { Opcion } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { laMismaGestion, Prospecto } from '../prospecto';
import { ProspectosService } from '../prospectos-service';

interface Llamada {
  resultado: string;
  nota: string;
  volver_fecha: string | null;
}

/** How a call went. */
@Component({
  selector: 'mv-llamada-dialog',
  imports: [Button, DayField, FechaPipe, Field, FormDialog, FormsModule, Textarea],
  templateUrl: './llamada-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LlamadaDialog {
  readonly resultados = input.required<readonly Opcion[]>();
  /**
   * Also emitted when nothing was saved but a colleague's newer entry was found, since the list
   * behind is then outdated too.
   */
  readonly registrada = output();

  private readonly api = inject(ProspectosService);
  private readonly messages = inject(Messages);

  protected readonly llamada = dialogForm<Llamada>(() => ({ resultado: '', nota: '', volver_fecha: '' }));
  /**
   * The prospect as the user sees it, and so the measure for whether somebody else has been
   * quicker. It is replaced when a newer state is shown.
   */
  protected readonly sel = signal<Prospecto | null>(null);

  abrir(prospecto: Prospecto): void {
    this.sel.set(prospecto);
    this.llamada.open();
  }

  protected rotuloDeNota(): string {
    const { resultado } = this.llamada.form();
    if (resultado === 'interesado') return 'Qué necesita el cliente';
    return resultado === 'no_interesado' || resultado === 'errado' ? 'Nota *' : 'Nota';
  }

  /** Day and note travel whatever the result: the backend knows what they count for. */
  protected guardar(): void {
    const { resultado, nota, volver_fecha } = this.llamada.form();
    const prospecto = this.sel();
    // Without a chosen result the press does nothing, and no request is made.
    if (!prospecto || !resultado) return;
    // Whoever calls from an older list doesn't know yet that they want no more calls, say.
    const seen = {
      read: () => this.api.actual(prospecto),
      isSeen: (ahora: Prospecto) => laMismaGestion(ahora, prospecto),
      show: (ahora: Prospecto) => {
        // This is what lets the next press through: the state just read becomes the one compared
        // with. The form is left alone, so result and note need not be entered again.
        this.sel.set(ahora);
        this.messages.warn('Ya hay otra gestión', 'Mire cómo fue la última llamada y, si la suya sigue en pie, guárdela otra vez.');
        this.registrada.emit();
      },
    };
    // A function rather than a request, so that it is called only once the check has passed. A
    // cleared day is null in the form and goes out as an empty string.
    const registrar = () => this.api.llamada(prospecto._id, { resultado, nota, volver_fecha: volver_fecha ?? '' });
    this.llamada.save(seenFirst(seen, registrar), {
      done: ({ oportunidad_id }) => {
        this.messages.success(oportunidad_id ? 'Oportunidad creada en el embudo' : 'Llamada registrada');
        this.registrada.emit();
      },
      failed: (error) => {
        // The user has already been told by show, so a failure notice on top would be misleading.
        if (error instanceof ChangedMeanwhile) return;
        this.messages.failure('Error', error, 'No se pudo guardar la llamada');
      },
    });
  }
}
