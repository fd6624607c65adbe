/*
 * Loads the account's rules for handing out conversations and answering files into a form, and
 * stores what is changed there. The company record comes from CuentaAsistente, and atencionDe
 * turns it into form values for the draft. Saving reads the company again, sends the body that
 * cuerpoAtencion builds and gives the draft the values that stand afterwards.
 */
import { ChangeDetectionStrategy, Component, effect, inject, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { askedFirst } from '@core/forms/asked-first';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { same } from '@core/forms/same';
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
import { Atencion, atencionDe, conTextos, cuerpoAtencion, INTERVALOS_AVISO } from './atencion';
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

  protected readonly atencion = draft<Atencion>({
    asked: askedFirst<Atencion>({ tipoNoPermitido: 'Archivo no permitido', mediaNoInterpretable: 'Archivo que no se entiende' }),
  });
  protected readonly guardar = operation();

  protected readonly intervalosAviso = INTERVALOS_AVISO;
  protected readonly modos = [
    { valor: 'automatica', titulo: 'Automática', explica: 'Se reparte sola entre quien esté disponible y en horario.' },
    { valor: 'manual', titulo: 'Manual', explica: 'Las conversaciones esperan hasta que alguien las tome.' },
  ] as const;

  constructor() {
    // Runs again when the company's value changes. `untracked` keeps signals read inside `take`
    // from becoming dependencies, so editing the draft does not start it again.
    effect(() => {
      const empresa = this.cuenta.empresa.value();
      untracked(() => {
        if (empresa) this.atencion.take(atencionDe(empresa));
      });
    });
  }

  protected guardarAtencion(): void {
    // Until the read answers, both texts are empty here and conTextos has nothing to fall back on.
    let antes = atencionDe({});
    const envio = this.atencion.save({
      read: () =>
        this.api.empresa().pipe(
          map(atencionDe),
          tap((leida) => (antes = leida)),
        ),
      write: (todo) => this.api.guardarEmpresa(cuerpoAtencion(todo)).pipe(map(() => ({ todo, quedo: conTextos(todo, antes) }))),
    });
    this.guardar.run(envio, {
      done: ({ todo, quedo }) => {
        this.atencion.take(quedo);
        this.messages.success('Guardado', same(todo, quedo) ? '' : 'Un texto vacío no se guarda: sigue el que había.');
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
