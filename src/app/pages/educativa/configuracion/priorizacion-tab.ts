/*
 * Edits the weights, thresholds and deadlines of the scoring, and has the backend score a made-up
 * report with the values in the form, saved or not. The settings come from `lectura`, the types
 * from the parent, in either order; each arrival calls `simular`, which does nothing until there
 * are settings. A save normally lays the changes over what is stored now, but after `restaurar` it
 * sends the form whole.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { Aviso } from '@shared/page/aviso';
import { NoLeido } from '@shared/page/no-leido';
import { ClavePeso, ConfigPriorizacion, PESOS, ResultadoPriorizacion } from '../priorizacion';
import { Prioridad, PRIORIDADES } from '../reporte-educativo';
import type { TipoHecho } from '../tipo-hecho';
import { ConfiguracionService, Ejemplo } from './configuracion-service';

/** How reports are scored, beside an example that shows at once what a change would do. */
@Component({
  selector: 'mv-priorizacion-tab',
  imports: [Aviso, Button, CheckField, FailedPanel, Field, FormsModule, NUMBER_FIELD, NoLeido, SelectField],
  templateUrl: './priorizacion-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PriorizacionTab {
  readonly tipos = input.required<readonly TipoHecho[]>();

  private readonly servicio = inject(ConfiguracionService);
  private readonly messages = inject(Messages);
  protected readonly puedeConfigurar = inject(AuthService).hasPermission('config.update');

  protected readonly pesos = Object.entries(PESOS) as [ClavePeso, string][];
  protected readonly prioridades = Object.entries(PRIORIDADES) as [Prioridad, string][];
  /**
   * Baja is left out because it has no threshold to edit: the settings hold one each for critica,
   * alta and media. The type guard tells the compiler the same.
   */
  protected readonly umbrales = this.prioridades.filter((entry): entry is [Exclude<Prioridad, 'baja'>, string] => entry[0] !== 'baja');

  protected readonly cfg = draft<ConfigPriorizacion>();
  protected readonly lectura = latest({
    load: this.servicio.priorizacion,
    // The draft must be started first, as `simular` takes the settings from it.
    onAnswer: ({ config }) => {
      this.cfg.start(config);
      this.simular();
    },
  });
  /** Factory values replace whatever is stored, also what a colleague has changed meanwhile. */
  private deFabrica = false;

  /**
   * No type is chosen at first; the effect in the constructor picks one when the list arrives.
   */
  protected readonly sim = signal({
    tipo_hecho_id: null as string | null,
    recurrencia: 0,
    involucra_menores: true,
    hay_arma: false,
    hay_lesionados: false,
    en_curso: false,
  });
  /**
   * There is nothing to score before the settings are read, so `simular` does the asking.
   */
  protected readonly resultado = latest<ResultadoPriorizacion, Ejemplo>({ wait: true, keep: true, load: this.servicio.simular });
  protected readonly guardando = operation();

  constructor() {
    effect(() => {
      const tipos = this.tipos();
      const [first] = tipos;
      // Only the list of types may set this effect off. Tracked, the reads of `sim` and of the
      // form would run it again whenever the example changes.
      untracked(() => {
        // A choice that is still in the list stays. If its type was deleted, the example moves on
        // to the first one; with an empty list nothing changes.
        if (!first || tipos.some(({ _id }) => _id === this.sim().tipo_hecho_id)) return;
        this.sim.update((sim) => ({ ...sim, tipo_hecho_id: first._id }));
        this.simular();
      });
    });
  }

  protected simular(): void {
    const config = this.cfg.form();
    if (!config) return;
    // The type and the recurrence are sent on their own; the four remaining flags form the
    // `reporte` of the request.
    const { tipo_hecho_id, recurrencia, ...reporte } = this.sim();
    // A deep copy, so that further typing in the form cannot alter a question already asked.
    this.resultado.ask(structuredClone({ config, tipo_hecho_id, recurrencia, reporte }));
  }

  protected guardarCfg(): void {
    const config = this.cfg.form();
    if (!config) return;
    // If a colleague has stored a limit of 9 and the form still has an untouched 5, the normal
    // save keeps the 9, while factory values write their own 5.
    const save = this.deFabrica
      ? this.servicio.guardarPriorizacion(structuredClone(config))
      : this.cfg.save({
          read: () => this.servicio.priorizacion().pipe(map((answer) => answer.config)),
          write: this.servicio.guardarPriorizacion,
        });
    this.guardando.run(save, {
      done: (stored) => {
        // Reset only on success: after a failed save the next try still sends the factory values
        // whole.
        this.deFabrica = false;
        // Before `simular`, so that the example is scored with the settings as stored.
        this.cfg.take(stored);
        this.simular();
        this.messages.success('Configuración guardada', 'Los reportes nuevos se priorizan con estos valores.', { life: 5000 });
      },
      failed: (error) => {
        this.messages.error('No se pudo guardar', friendlyHttpError(error, ''));
      },
    });
  }

  protected restaurar(): void {
    // The defaults came with the settings in the same answer, so there is nothing to restore until
    // that read has succeeded.
    const defaults = this.lectura.value()?.defaults;
    if (!defaults) return;
    this.cfg.start(defaults);
    // Nothing is written yet; the flag makes the next `guardarCfg` skip the comparison with the
    // stored settings.
    this.deFabrica = true;
    this.simular();
    this.messages.info('Valores de fábrica cargados', 'Todavía no se guardaron.');
  }
}
