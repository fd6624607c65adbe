/*
 * Shows the settings of the escort services as a form drawn from three tables of labels, and
 * writes them back. One reading function serves twice: `latest` calls it on each visit and hands
 * the answer to the draft, and saving hands it to the draft again, so that the stored settings are
 * read anew before the write. The form and its button exist only once the reading has succeeded
 * and the draft holds a form. A successful save also renews the catalogues that the rest of the
 * page works with.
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
import { CentralEscoltas } from './central-escoltas';
import { ConfigEscoltas, LISTAS_CONFIG, NUMEROS_CONFIG, SI_NO_CONFIG } from './config-escoltas';
import { EscoltasService } from './escoltas-service';

/**
 * `Object.entries` gives plain strings as keys. The cast to these pairs keeps them as names of
 * settings, so that `form[lista[0]]` in the template is checked against the type.
 */
type Keys<Table> = [keyof Table, string][];

/** The rules of the escort services. They can be saved only once they were read at this visit. */
@Component({
  selector: 'mv-escoltas-config',
  imports: [Button, CheckField, DecimalField, FailedPanel, Field, Fluid, FormsModule, InputText, LinesField, Placeholder, Textarea],
  template: `
    <section class="card max-w-[920px] p-5">
      @if (leida.state() === 'failed') {
        <mv-failed-panel text="No fue posible cargar la configuración." [of]="leida" />
      } @else if (leida.state() === 'loaded' && cfg.form()) {
        @let form = cfg.form()!;
        <p-fluid class="grid gap-4">
          @for (lista of listasCfg; track lista[0]) {
            <mv-field [label]="lista[1] + ' (una por línea)'">
              <textarea pTextarea mvLines rows="3" class="field-sizing-content min-h-20" [(ngModel)]="form[lista[0]]"></textarea>
            </mv-field>
          }
          <div class="grid items-end gap-x-3 gap-y-4 sm:grid-cols-4">
            @for (numero of numeros; track numero[0]) {
              <mv-field [label]="numero[1]"><input pInputText [mvDecimal]="0" [(ngModel)]="form[numero[0]]" /></mv-field>
            }
          </div>
          <mv-field label="Correo de la central para las alarmas">
            <input pInputText type="email" [(ngModel)]="form.correo_central" />
          </mv-field>
          <div class="grid justify-items-start gap-1">
            @for (opcion of opciones; track opcion[0]) {
              <mv-check [label]="opcion[1]" [(ngModel)]="form[opcion[0]]" />
            }
          </div>
        </p-fluid>
        <p-button class="mt-5 block" label="Guardar" icon="pi pi-check" [loading]="guardando.busy()" (onClick)="guardarConfig()" />
      } @else {
        <mv-placeholder [rows]="8" />
      }
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfigTab {
  /**
   * Serves as a trigger: `leer` doesn't use the number, but a new one makes `leida` read the
   * settings again.
   */
  readonly visita = input.required<number>();

  private readonly escoltas = inject(EscoltasService);
  private readonly central = inject(CentralEscoltas);

  protected readonly listasCfg = Object.entries(LISTAS_CONFIG) as Keys<typeof LISTAS_CONFIG>;
  protected readonly numeros = Object.entries(NUMEROS_CONFIG) as Keys<typeof NUMEROS_CONFIG>;
  protected readonly opciones = Object.entries(SI_NO_CONFIG) as Keys<typeof SI_NO_CONFIG>;

  /** The five lists always travel, an empty one as the empty text. */
  private readonly leer = () =>
    this.escoltas.config().pipe(
      map(({ config }): ConfigEscoltas => {
        // A list that is null and one that is missing are treated alike: with only tipos_gasto
        // stored as "Peajes", the other four become ''.
        const listas = this.listasCfg.map(([key]) => [key, config[key] ?? ''] as const);
        // The lists come after `config` in the spread, so that the '' wins over a stored null.
        // Whatever else was stored, even under keys that this page doesn't know, passes through.
        return { ...config, ...(Object.fromEntries(listas) as ConfigEscoltas) };
      }),
    );
  /**
   * Gives '|' as the separator of each list, so that "Moto|Camioneta" is edited as two lines and
   * joined again for the saving. The keys come from the table, so a new list is covered too.
   */
  protected readonly cfg = draft<ConfigEscoltas>({ joined: Object.fromEntries(Object.keys(LISTAS_CONFIG).map((lista) => [lista, '|'])) });
  protected readonly leida = latest({
    of: this.visita,
    load: this.leer,
    onAnswer: this.cfg.take,
    onError: (error) => {
      this.central.err(error);
    },
  });
  protected readonly guardando = operation();

  protected guardarConfig(): void {
    this.guardando.run(this.cfg.save({ read: this.leer, write: this.escoltas.guardarConfig }), {
      done: () => {
        this.central.ok('Configuración guardada');
        // New orders take their kinds of service and their reporting interval from the catalogues.
        // Without this they would go on with the settings from before the save.
        this.central.catalogos.reload();
      },
      failed: (error) => {
        this.central.err(error);
      },
    });
  }
}
