/*
 * Loads the shift settings into a draft that the form edits, and saves them from there. `leer` is
 * the one reader for both showing and saving, so the rotations have one line each wherever the
 * draft meets them. After a save, the settings and the plan's catalogue are read again.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { draft } from '@core/forms/draft';
import { latest } from '@core/lists/latest';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { ListFaces } from '@shared/page/list-faces';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map, Observable } from 'rxjs';
import { ConfigProgramacion, enLineas } from './ajustes';
import { caraDe, PlanTurnos } from './plan-turnos';
import { ClaveFactor, FACTORES } from './programacion';
import { ProgramacionService } from './programacion-service';

/** The company's settings for its shifts. */
@Component({
  selector: 'mv-config-tab',
  imports: [Button, DecimalField, Field, Fluid, FormsModule, InputText, ListFaces, MoneyField, Textarea],
  templateUrl: './config-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfigTab {
  private readonly plan = inject(PlanTurnos);
  private readonly programacion = inject(ProgramacionService);

  protected readonly cfg = draft<ConfigProgramacion>({ record: 'programacion', joined: { patrones: '\n' } });

  /**
   * An answer without `config` counts as settings with no factors, so the form always gets a
   * `factores` object. `enLineas` then turns rotations stored as 'A|B' into two lines.
   */
  private readonly leer = (): Observable<ConfigProgramacion> =>
    this.programacion.config().pipe(map(({ config = { factores: {} } }) => enLineas(config)));
  protected readonly lectura = latest({
    // Gives true only while this tab is the open one, and null otherwise.
    of: () => this.plan.tab() === 'config' || null,
    load: this.leer,
    onAnswer: this.cfg.take,
    onError: (error) => {
      this.plan.err(error);
    },
  });
  protected readonly cara = computed(() => caraDe(this.lectura));
  protected readonly guardando = operation();
  /**
   * Object.entries types its keys as plain strings, and the cast restores ClaveFactor for the
   * template.
   */
  protected readonly factores = Object.entries(FACTORES) as [ClaveFactor, string][];

  protected guardarConfig(): void {
    // `read` fetches through `leer` once more, so the draft is saved against settings in the
    // form's own shape and not in the stored one with bars.
    this.guardando.run(this.cfg.save({ read: this.leer, write: this.programacion.guardarConfig }), {
      done: () => {
        this.plan.ok('Configuración guardada');
        // What a colleague changed meanwhile was stored, too.
        this.lectura.reload();
        // The rotations that a post can choose.
        this.plan.cat.reload();
      },
      failed: (error) => {
        this.plan.err(error);
      },
    });
  }
}
