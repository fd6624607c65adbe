/*
 * Edits the settings for warnings in a draft, apart from the shared requirements, and saves them
 * over what the backend holds at that moment. Each new answer passed in goes into the draft, which
 * keeps what is still being typed. A save reads the settings afresh, writes the combined result
 * and takes it back as the new basis. Whoever lacks the permission sees the same fields disabled
 * and no button.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { map } from 'rxjs';
import { ExpedienteComun } from '../expediente-comun';
import { ExpedienteService } from '../expediente-service';
import { ConfigExpediente, configEditable, PerfilesExpediente } from '../requisitos';

/** When to warn, and which background checks everybody needs. */
@Component({
  selector: 'mv-avisos-box',
  imports: [Button, Field, FormsModule, InputText, MultiSelectField],
  template: `
    <section class="card p-5" aria-labelledby="avisos-expediente">
      <h2 id="avisos-expediente" class="mb-4 text-base font-semibold">Avisos</h2>
      @if (cfg.form(); as form) {
        <fieldset class="grid gap-4 lg:grid-cols-3" [disabled]="!comun.puedeConfig">
          <mv-field label="Avisar con cuántos días de anticipación">
            <input pInputText inputmode="numeric" class="w-full" [(ngModel)]="form.dias" />
          </mv-field>
          <mv-field label="Vigencia de una consulta de antecedentes (meses)">
            <input pInputText inputmode="numeric" class="w-full" [(ngModel)]="form.antecedentes_meses" />
          </mv-field>
          <mv-field label="Antecedentes que se exigen">
            <mv-multi-select-field
              placeholder="Ninguno"
              [options]="comun.antOpts()"
              [disabled]="!comun.puedeConfig"
              [(ngModel)]="form.antecedentes_exigidos"
            />
          </mv-field>
        </fieldset>
      }
      @if (comun.puedeConfig) {
        <p-button class="mt-4 block" label="Guardar avisos" icon="pi pi-check" [loading]="saving.busy()" (onClick)="guardarCfg()" />
      }
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AvisosBox {
  readonly perfiles = input.required<PerfilesExpediente>();

  private readonly service = inject(ExpedienteService);
  private readonly messages = inject(Messages);
  protected readonly comun = inject(ExpedienteComun);

  /**
   * Empty until the first take, which is why the template asks for the form before drawing the
   * fields.
   */
  protected readonly cfg = draft<ConfigExpediente>();
  /**
   * Its busy state shows the button as loading while a save runs.
   */
  protected readonly saving = operation();

  constructor() {
    // Runs at the start and whenever the requirements were read again, also after levels were
    // saved in the neighbouring box.
    effect(() => {
      const { config } = this.perfiles();
      // The input has been read above and is the one thing to react to. Whatever the draft reads
      // while taking the settings must not make this run again.
      untracked(() => {
        // configEditable copies the list of required checks, so picking in the form doesn't alter
        // the shared answer. Days typed as 45 and not yet saved outlast this call.
        this.cfg.take(configEditable(config));
      });
    });
  }

  /**
   * The draft puts the two steps together: read what is stored now, then write it with the changes
   * made here. Writing the form as it stands would undo what a colleague saved since it was
   * loaded.
   */
  protected guardarCfg(): void {
    // Goes to the service and not to the input, which may be old by now. It is brought into the
    // same shape as the draft, so that the two can be compared field by field.
    const read = () => this.service.perfiles().pipe(map(({ config }) => configEditable(config)));
    // The answer to the write is untyped, so the settings that were sent are passed on, for done
    // to receive.
    const write = (config: ConfigExpediente) => this.service.guardarConfig(config).pipe(map(() => config));
    this.saving.run(this.cfg.save({ read, write }), {
      done: (guardada) => {
        // With what a colleague changed meanwhile.
        this.cfg.take(guardada);
        this.messages.success('Avisos guardados');
        // The figures count what has expired or soon will, and that can change with the days of
        // warning.
        this.comun.tablero.reload();
      },
      // The draft isn't touched, so what was typed is still there for another try.
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }
}
