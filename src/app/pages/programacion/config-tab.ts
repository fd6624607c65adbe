import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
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

  /** What the fields change in place, and how it was read. */
  protected readonly cfg = signal<ConfigProgramacion>({ factores: {} });
  private leida: ConfigProgramacion = { factores: {} };

  private readonly leer = (): Observable<ConfigProgramacion> =>
    this.programacion.config().pipe(map(({ config = { factores: {} } }) => enLineas(config)));
  protected readonly lectura = latest({
    of: () => this.plan.tab() === 'config' || null,
    load: this.leer,
    onAnswer: (config) => {
      this.leida = config;
      this.cfg.set(structuredClone(config));
    },
    onError: (error) => {
      this.plan.err(error);
    },
  });
  protected readonly cara = computed(() => caraDe(this.lectura));
  protected readonly guardando = operation();
  protected readonly factores = Object.entries(FACTORES) as [ClaveFactor, string][];

  protected guardarConfig(): void {
    const after = structuredClone(this.cfg());
    const save = saveWhole({
      record: 'programacion',
      read: this.leer,
      before: this.leida,
      after,
      joined: { patrones: '\n' },
      write: this.programacion.guardarConfig,
    });
    this.guardando.run(save, {
      done: () => {
        this.leida = after;
        this.plan.ok('Configuración guardada');
        // The rotations that a post can choose.
        this.plan.cat.reload();
      },
      failed: (error) => {
        this.plan.err(error);
      },
    });
  }
}
