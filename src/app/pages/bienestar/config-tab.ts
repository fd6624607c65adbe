/*
 * Reads the programme's settings into a draft, lets them be edited there and writes them back. The
 * read in leida hangs on the visit to this tab and fills cfg through take; guardarCfg saves from
 * cfg and takes over what the backend says it stored. Failures of both go to comun.err.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { BienestarComun } from './bienestar-comun';
import { BienestarService } from './bienestar-service';
import type { ConfigBienestar } from './config-bienestar';

/** How the programme works. */
@Component({
  selector: 'mv-config-tab',
  imports: [Button, CheckField, DecimalField, FailedPanel, Field, FormsModule, InputText, Placeholder, Textarea],
  templateUrl: './config-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfigTab {
  private readonly service = inject(BienestarService);
  private readonly messages = inject(Messages);
  protected readonly comun = inject(BienestarComun);

  protected readonly cfg = draft<ConfigBienestar>();
  /**
   * The visit is the source of the read, and load ignores its value, as there is just one set of
   * settings.
   */
  protected readonly leida = latest({
    of: this.comun.visitaDe('config'),
    load: () => this.service.config(),
    onAnswer: this.cfg.take,
    onError: (error) => {
      this.comun.err(error, 'No se pudo cargar la configuración.');
    },
  });
  protected readonly saving = operation();

  protected guardarCfg(): void {
    // The draft gets the read as well as the write, so it can look at what is stored now before it
    // sends its own changes.
    this.saving.run(this.cfg.save({ read: this.service.config, write: this.service.guardarConfig }), {
      done: (config) => {
        // The answer may carry no config; taking that over would empty the draft, so what was
        // written stays.
        if (config) this.cfg.take(config);
        this.messages.success('Configuración guardada');
      },
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }
}
