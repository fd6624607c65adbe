/*
 * Reads the rules of the cases, lets them be edited as a draft and writes them back. Each answer
 * of `leida` starts the draft anew, and the template shows the fields and the save button only in
 * the loaded state. Saving hands the draft both the reading and the writing function, then has the
 * board read its catalogues again. Errors of reading and of saving both go to the board, while a
 * failed read also leaves a panel in place of the form.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { LinesField } from '@shared/fields/lines-field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import type { SeveridadCaso } from './caso-operacion';
import { ConfigOperacion } from './config-operacion';
import { OperacionService } from './operacion-service';
import { Tablero } from './tablero';

/**
 * The template writes to `cfg.plazo_horas[severidad]`, which would throw if the object were
 * absent, so here it is required.
 */
type FormConfig = ConfigOperacion & Required<Pick<ConfigOperacion, 'plazo_horas'>>;

/** The rules of the cases. They can be saved only once they were read. */
@Component({
  selector: 'mv-config-operacion-tab',
  imports: [Button, CheckField, DecimalField, FailedPanel, Field, Fluid, FormsModule, InputText, LinesField, Placeholder, Textarea],
  template: `
    <section class="card max-w-[860px] p-5">
      @if (leida.state() === 'failed') {
        <mv-failed-panel text="No fue posible cargar la configuración." [of]="leida" />
      } @else if (leida.state() === 'loaded' && config.form(); as cfg) {
        <p-fluid class="grid gap-4">
          <mv-field label="Categorías de los casos (una por línea)">
            <textarea pTextarea mvLines rows="5" [(ngModel)]="cfg.categorias"></textarea>
          </mv-field>
          <mv-field label="Causas de cierre (una por línea)">
            <textarea pTextarea mvLines rows="4" [(ngModel)]="cfg.causas"></textarea>
          </mv-field>
          <fieldset>
            <legend class="field-label">Plazo para cerrar, en horas, según la severidad</legend>
            <div class="grid gap-3 min-[761px]:grid-cols-4">
              @for (severidad of severidades; track severidad) {
                <mv-field [label]="severidad">
                  <input pInputText [mvDecimal]="2" [(ngModel)]="cfg.plazo_horas[severidad]" />
                </mv-field>
              }
            </div>
          </fieldset>
          <div class="grid justify-items-start gap-1">
            <mv-check label="Abrir caso por cada novedad grave" [(ngModel)]="cfg.auto_graves" />
            <mv-check label="Abrir caso por cada incidencia del cliente" [(ngModel)]="cfg.auto_incidencias" />
            <mv-check label="Avisar por correo los casos vencidos" [(ngModel)]="cfg.avisar_vencidos" />
          </div>
          <mv-field label="Correo de la central (casos vencidos sin responsable)">
            <input pInputText type="email" [(ngModel)]="cfg.correo_central" />
          </mv-field>
        </p-fluid>
        <p-button class="mt-5 block" label="Guardar" icon="pi pi-check" [loading]="guardando.busy()" (onClick)="guardarCfg()" />
      } @else {
        <mv-placeholder [rows]="8" />
      }
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfigOperacionTab {
  /**
   * Key of the reading below; the parent has to pass it.
   */
  readonly visita = input.required<number>();

  private readonly operacion = inject(OperacionService);
  private readonly tablero = inject(Tablero);

  /**
   * Gives the order of the hour inputs, and each word is both the label and the key in
   * `plazo_horas`.
   */
  protected readonly severidades: readonly SeveridadCaso[] = ['baja', 'media', 'alta', 'critica'];
  /**
   * Names the two fields that are stored as one text with "|" between the items, while their
   * textareas show a line for each: "Hurto|Daño" is edited as two lines.
   */
  protected readonly config = draft<FormConfig>({ joined: { categorias: '|', causas: '|' } });
  /**
   * Spreading a missing `plazo_horas` gives {}, so the inputs are merely empty. It is an arrow
   * function because it is passed on as a value, and it stands above `leida`, whose initializer
   * already needs it.
   */
  private readonly leer = () =>
    this.operacion.config().pipe(map(({ config }): FormConfig => ({ ...config, plazo_horas: { ...config.plazo_horas } })));
  protected readonly leida = latest({
    of: this.visita,
    load: this.leer,
    // Whatever was typed before gives way to what was just read.
    onAnswer: (config) => {
      this.config.start(config);
    },
    onError: (error) => {
      this.tablero.err(error);
    },
  });
  protected readonly guardando = operation();

  protected guardarCfg(): void {
    // Reading again through `leer` gives the save the same shape as the draft has, with
    // `plazo_horas` present. `guardarConfig` is handed over as a bare function, so it has to work
    // without being called on its service.
    this.guardando.run(this.config.save({ read: this.leer, write: this.operacion.guardarConfig }), {
      done: () => {
        this.tablero.ok('Configuración guardada');
        // The categories may have changed just now, and the dialog for new cases offers those that
        // the board holds.
        this.tablero.leerCatalogos();
      },
      failed: (error) => {
        this.tablero.err(error);
      },
    });
  }
}
