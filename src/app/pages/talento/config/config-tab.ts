/*
 * Reads the talent parameters into an editable draft and writes them back. Each answer of `leida`
 * goes into `cfg` through `take`; a save gives the draft a reader and a writer, and what was
 * written goes through `take` again, so that the draft starts afresh from it. Readings and saves
 * that fail end in the same message handler of `TalentoComun`.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { map } from 'rxjs';
import type { ConfigTalento } from '../config-talento';
import { TalentoComun } from '../talento-comun';
import { TalentoService } from '../talento-service';
import { PlantillasBox } from './plantillas-box';

/** What reviews and equipment are reckoned with. */
@Component({
  selector: 'mv-config-tab',
  imports: [Button, DecimalField, FailedPanel, Field, FormsModule, InputText, Placeholder, PlantillasBox],
  templateUrl: './config-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfigTab {
  readonly visita = input.required<number>();

  private readonly talento = inject(TalentoService);
  protected readonly comun = inject(TalentoComun);
  protected readonly saving = operation();

  /** What is typed stays when it is read again; before the first reading nothing can be saved. */
  protected readonly cfg = draft<ConfigTalento>({ together: [['escala']] });
  protected readonly leida = latest({
    of: this.visita,
    // `visita` isn't sent along: it only decides when the parameters are read.
    load: () => this.talento.config(),
    onAnswer: this.cfg.take,
    onError: this.comun.err,
  });

  /**
   * `as const` keeps every `campo` a literal type instead of a plain string, so that it can serve
   * as a typed key.
   */
  protected readonly numeros = [
    { campo: 'dotacion_tope_smmlv', label: 'Dotación: tope en SMMLV' },
    { campo: 'dotacion_meses_minimos', label: 'Meses mínimos de antigüedad' },
    { campo: 'dotacion_avisar_dias', label: 'Avisar días antes' },
  ] as const;

  protected guardarCfg(): void {
    // With what a colleague changed meanwhile.
    const write = (config: ConfigTalento) => this.talento.guardarConfig(config).pipe(map(() => config));
    // `config` is handed over uncalled and unbound, so it must work without its `this`. `write`
    // answers with the very object it sent, which is why `guardada` is a whole configuration and
    // not the backend's reply.
    this.saving.run(this.cfg.save({ read: this.talento.config, write }), {
      done: (guardada) => {
        this.cfg.take(guardada);
        this.comun.ok('Parámetros guardados');
      },
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }
}
