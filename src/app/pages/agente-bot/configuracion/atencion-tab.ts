import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { askedFirst } from '@core/forms/asked-first';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { map, tap } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { diFallo } from '../fallo';
import { Atencion, atencionDe, cuerpoAtencion, INTERVALOS_AVISO } from './atencion';
import { CuentaAsistente } from './cuenta-asistente';

/** Who gets a conversation that asks for a person, and what the assistant answers by itself. */
@Component({
  selector: 'mv-atencion-tab',
  imports: [Button, FailedPanel, Field, FormsModule, Placeholder, RouterLink, Select, Textarea, ToggleSwitch],
  templateUrl: './atencion-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AtencionTab {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  protected readonly cuenta = inject(CuentaAsistente);

  private readonly antes = computed(() => atencionDe(this.cuenta.empresa.value() ?? {}));
  protected readonly form = linkedSignal(() => this.antes());
  /** As it was saved here last. */
  private guardada: Atencion | null = null;
  protected readonly guardar = operation();
  private readonly preguntar = askedFirst<Atencion>({
    tipoNoPermitido: 'Archivo no permitido',
    mediaNoInterpretable: 'Archivo que no se entiende',
  });

  protected readonly intervalosAviso = INTERVALOS_AVISO;
  protected readonly modos = [
    { valor: 'automatica', titulo: 'Automática', explica: 'Se reparte sola entre quien esté disponible y en horario.' },
    { valor: 'manual', titulo: 'Manual', explica: 'Las conversaciones esperan hasta que alguien las tome.' },
  ] as const;

  protected poner(cambio: Partial<Atencion>): void {
    this.form.update((form) => ({ ...form, ...cambio }));
  }

  protected guardarAtencion(): void {
    const form = this.form();
    const envio = saveWhole({
      record: 'atencion',
      asked: this.preguntar,
      read: () => this.api.empresa().pipe(map(atencionDe)),
      before: this.guardada ?? this.antes(),
      after: form,
      write: (todo) => this.api.guardarEmpresa(cuerpoAtencion(todo)).pipe(tap(() => (this.guardada = form))),
    });
    this.guardar.run(envio, {
      done: () => {
        this.messages.success('Guardado');
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
