import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayInColombia } from '@core/days/colombia';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { isCounted } from '@core/lists/list-face';
import { wholeList } from '@core/lists/whole-list';
import { CheckField } from '@shared/fields/check-field';
import { DaysBetween } from '@shared/fields/days-between';
import { FailedPanel } from '@shared/page/failed-panel';
import { LIST_PAGE } from '@shared/page/list-page';
import { Placeholder } from '@shared/page/placeholder';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { FormularioOperacion, frecuencia, PendienteFormulario, RespuestaFormulario } from '../formulario-operacion';
import { OperacionService } from '../operacion-service';
import { diaHace, Tablero } from '../tablero';
import { exportarRespuestas } from './exportar-respuestas';
import { Formularios } from './formularios';

/** A form to fill in, and the site for which it is, where that is known. */
export interface PorLlenar {
  formulario: FormularioOperacion;
  un_id?: string;
}

/** What answers are looked for; either day may be missing. */
interface Busqueda {
  formulario_id: string | null;
  desde: string | null;
  hasta: string | null;
  alertas: boolean;
}

const delMes = (): Busqueda => ({ formulario_id: null, desde: diaHace(29), hasta: todayInColombia(), alertas: false });

/** Checklists to fill in, sites where they are due, and the answers. */
@Component({
  selector: 'mv-formularios-tab',
  imports: [LIST_PAGE, Button, CheckField, DaysBetween, FailedPanel, FechaPipe, FormsModule, Placeholder, SelectField],
  templateUrl: './formularios-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormulariosTab {
  readonly visita = input.required<number>();
  readonly llenar = output<PorLlenar>();
  readonly ver = output<RespuestaFormulario>();

  private readonly operacion = inject(OperacionService);
  protected readonly tablero = inject(Tablero);
  protected readonly formularios = inject(Formularios);

  protected readonly CHIPS = 12;
  protected readonly frecuencia = frecuencia;
  protected readonly restantes = ({ faltan }: PendienteFormulario): number => Math.max(0, (faltan?.length ?? 0) - this.CHIPS);

  protected readonly pendientes = latest({ of: this.visita, keep: true, load: () => this.operacion.pendientes() });
  protected readonly lista = wholeList({
    of: this.visita,
    filters: delMes(),
    search: 'backend',
    keep: false,
    load: (_, { filters: { alertas, ...filters } }) => this.operacion.respuestas({ ...filters, alertas: alertas ? '1' : null }),
    onError: (error) => {
      this.tablero.err(error);
    },
    size: 20,
  });
  /** The chosen one stays, also when it is switched off meanwhile: its answers are the ones shown. */
  protected readonly filtrables = computed(() => {
    const [forms, elegido] = [this.formularios.forms(), this.formularios.de(this.lista.filters().formulario_id)];
    return !elegido || forms.some(({ _id }) => _id === elegido._id) ? forms : [...forms, elegido];
  });
  protected readonly exportando = operation();
  /** Before an answer a file would say that there is nothing. */
  protected readonly isCounted = isCounted;

  constructor() {
    effect(() => {
      this.visita();
      untracked(() => {
        this.formularios.cargar();
      });
    });
  }

  protected llenarPend({ formulario_id }: PendienteFormulario, un_id: string): void {
    const formulario = this.formularios.forms().find(({ _id }) => _id === formulario_id);
    if (formulario && this.tablero.puedeEditar) this.llenar.emit({ formulario, un_id });
  }

  protected excelResp(): void {
    this.exportando.run(() => exportarRespuestas(this.lista.found(), this.formularios.conocidos()), {
      failed: (error) => {
        this.tablero.err(error);
      },
    });
  }
}
