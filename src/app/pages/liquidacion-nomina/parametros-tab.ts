/*
 * Reads the legal figures into a draft and stores that draft. `mesa.leer` sets off `lectura` when
 * the 'config' tab is shown, each answer goes into `cfg`, and `guardarConfig` saves from there and
 * then reads again. `cfg` is thus the one place where what was read and what was typed meet.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { pesos } from '@core/names/words';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { APORTES_EMPRESA, APORTES_TRABAJADOR, CLASES_DE_RIESGO, ConfigLiquidacion } from './config-liquidacion';
import { LiquidacionService } from './liquidacion-service';
import { MesaLiquidacion } from './mesa-liquidacion';

/** The legal figures and rates of every settlement. */
@Component({
  selector: 'mv-liquidacion-parametros',
  imports: [Button, CheckField, DecimalField, FailedPanel, Field, FormsModule, InputText, MoneyField, Placeholder],
  templateUrl: './parametros-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ParametrosTab {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly mesa = inject(MesaLiquidacion);

  /** Nothing can be saved before it was read, and what is typed stays when it is read again. */
  protected readonly cfg = draft<ConfigLiquidacion>();
  protected readonly lectura = latest({
    wait: true,
    keep: true,
    // The figures don't depend on the month. The parameter is there because `leer` asks by month,
    // so another month in the field also reads them again.
    load: (_periodo: string) => this.liquidacion.config(),
    onAnswer: (config) => {
      this.cfg.take(config);
    },
    onError: (error) => {
      this.mesa.err(error);
    },
  });
  protected readonly guardando = operation();

  protected readonly trabajador = APORTES_TRABAJADOR;
  protected readonly empresa = APORTES_EMPRESA;
  protected readonly clases = CLASES_DE_RIESGO;
  protected readonly pesos = pesos;

  constructor() {
    // Called in the constructor because `leer` creates an effect, which needs the injection
    // context.
    this.mesa.leer('config', this.lectura);
  }

  protected guardarConfig(): void {
    // The draft gets both the read and the write request as functions and decides itself when to
    // call them.
    this.guardando.run(this.cfg.save({ read: this.liquidacion.config, write: this.liquidacion.guardarConfig }), {
      done: () => {
        this.mesa.ok('Parámetros guardados');
        // Brings the stored figures back into the draft through `onAnswer`.
        this.lectura.reload();
      },
      // Nothing is read again here, so the figures on the screen aren't replaced after a failed
      // save.
      failed: (error) => {
        this.mesa.err(error);
      },
    });
  }
}
