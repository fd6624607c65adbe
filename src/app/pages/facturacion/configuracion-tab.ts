/*
 * Edits the general billing rules as a draft and saves them. The rules come from the shared
 * `MesaFacturacion`: an effect hands each new version to the draft, and a successful save puts the
 * new ones back there or has them read again. `formDe` gives the rules one shape on both ways,
 * whether they come from the shared state or from the read before a save.
 */
import { ChangeDetectionStrategy, Component, effect, inject, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { askedFirst } from '@core/forms/asked-first';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { TypedField } from '@shared/fields/typed-field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { ConfiguracionFacturacion, MODOS_IVA } from './configuracion-facturacion';
import { FacturacionService } from './facturacion-service';
import { MesaFacturacion } from './mesa-facturacion';

/**
 * The company is optional in the rules but required here, so its fields can be bound without
 * asking first whether it exists.
 */
type ConfiguracionForm = ConfiguracionFacturacion & { empresa: NonNullable<ConfiguracionFacturacion['empresa']> };

const formDe = (reglas: ConfiguracionFacturacion): ConfiguracionForm => ({ ...reglas, empresa: reglas.empresa ?? {} });

/** How documents are numbered, taxed and printed. */
@Component({
  selector: 'mv-configuracion-tab',
  imports: [Button, FailedPanel, Field, Fluid, FormsModule, InputText, Select, Textarea, TypedField],
  templateUrl: './configuracion-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfiguracionTab {
  private readonly api = inject(FacturacionService);
  private readonly messages = inject(Messages);
  protected readonly mesa = inject(MesaFacturacion);

  protected readonly modoOpts = opcionesDe(MODOS_IVA);
  protected readonly cfg = draft<ConfiguracionForm>({
    asked: askedFirst<ConfiguracionForm>({ pie: 'Pie del documento', resolucion: 'Resolución' }),
  });
  protected readonly guardando = operation();

  constructor() {
    // Only `mesa.reglas` sets this off. `untracked` keeps the signals that `take` may read out of
    // the dependencies; otherwise a change in the draft could run the effect again and hand it the
    // old rules.
    effect(() => {
      const reglas = this.mesa.reglas();
      untracked(() => {
        if (reglas) this.cfg.take(formDe(reglas));
      });
    });
  }

  protected guardarCfg(): void {
    // There is nothing to save until the rules have arrived and filled the draft.
    if (!this.cfg.form()) return;
    // Asks the service again instead of using the shared rules, which may be older than what a
    // colleague has stored.
    const read = () => this.api.reglas().pipe(map(({ reglas }) => formDe(reglas)));
    this.guardando.run(this.cfg.save({ read, write: this.api.guardarReglas }), {
      done: ({ reglas }) => {
        this.messages.success('Configuración guardada');
        // Rules that come with the answer replace the shared ones without another request.
        if (reglas) this.mesa.configuracion.change(() => ({ reglas }));
        else this.mesa.configuracion.reload();
      },
      failed: (error) => {
        this.mesa.err(error);
      },
    });
  }
}
