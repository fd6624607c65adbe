import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { ConfigTalento } from '../config-talento';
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

  /** Read anew at each visit; until then nothing can be saved. */
  protected readonly leida = latest({
    of: this.visita,
    load: () => this.talento.config(),
    onAnswer: (config) => {
      this.antes = config;
      this.cfg.set(structuredClone(config));
    },
    onError: this.comun.err,
  });
  private antes: ConfigTalento = {};
  protected readonly cfg = signal<ConfigTalento>({});

  protected readonly numeros = [
    { campo: 'dotacion_tope_smmlv', label: 'Dotación: tope en SMMLV' },
    { campo: 'dotacion_meses_minimos', label: 'Meses mínimos de antigüedad' },
    { campo: 'dotacion_avisar_dias', label: 'Avisar días antes' },
  ] as const;

  protected guardarCfg(): void {
    const after = structuredClone(this.cfg());
    const save = saveWhole({
      read: this.talento.config,
      before: this.antes,
      after,
      together: [['escala']],
      write: (config) => this.talento.guardarConfig(config),
    });
    this.saving.run(save, {
      done: () => {
        this.antes = after;
        this.comun.ok('Parámetros guardados');
      },
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }
}
