/*
 * Shows the settlement of the month in the field and carries out its steps: settling, closing and
 * reopening. `mesa.leer` asks `lectura` for the month when the tab is shown, and the rows, the
 * figures and `liquidado` all derive from that one answer. The steps go through `paso`, which
 * keeps an operation per month, tells the outcome and reads the month again if it is still in the
 * field. The Excel and bank files run apart from this, on `bajando`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { saveFile } from '@core/files/save-file';
import { operation, operations } from '@core/forms/operation';
import { same } from '@core/forms/save-whole';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { counted, estadoDe, pesos, sumOf } from '@core/names/words';
import { writeWorkbook } from '@core/spreadsheets/workbook';
import { formatDateTimeDmy } from '@core/spreadsheets/export-workbook';
import { FailedPanel } from '@shared/page/failed-panel';
import { FigureCard, FigureTone } from '@shared/page/figure-card';
import { LIST_PAGE } from '@shared/page/list-page';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Observable, of } from 'rxjs';
import { LiquidacionService } from '../liquidacion-service';
import { MesaLiquidacion } from '../mesa-liquidacion';
import { ESTADOS_PERIODO, modoLabel, PeriodoLiquidacion, sinCuenta, TotalesLiquidacion } from '../periodo-liquidacion';
import { DetalleDialog } from './detalle-dialog';
import { hojaDelMes } from './hoja-del-mes';

/**
 * In the order of the cards. A row without a tone gets 'marca' in `figuras`, and `keyof` ties each
 * name to a field of the totals.
 */
const FIGURAS: readonly [campo: keyof TotalesLiquidacion, label: string, tone?: FigureTone][] = [
  ['personas', 'Personas'],
  ['devengado', 'Devengado'],
  ['deducciones', 'Deducciones'],
  ['neto', 'Neto a pagar', 'verde'],
  ['empresa', 'Aportes empresa'],
  ['provisiones', 'Provisiones'],
  ['costo', 'Costo total', 'rojo'],
];

type Paso = 'liquidar' | 'cerrar' | 'reabrir';

/** The month: settled, closed and published, or opened again; and what each person gets. */
@Component({
  selector: 'mv-liquidacion-mes',
  imports: [LIST_PAGE, Button, DetalleDialog, FailedPanel, FigureCard, FormsModule, InputText, Placeholder],
  templateUrl: './mes-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MesTab {
  private readonly liquidacion = inject(LiquidacionService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly mesa = inject(MesaLiquidacion);

  protected readonly q = signal('');
  protected readonly lectura = latest({
    wait: true,
    // The search text is read when the request is made, not when it was typed, so any later reload
    // takes along what is in the field by then.
    load: (periodo: string) => this.liquidacion.mes(periodo, this.q()),
    onError: (error) => {
      this.mesa.err(error);
    },
  });
  protected readonly mes = this.lectura.value;
  /**
   * The rows came with the month itself: this load only wraps them and sends no request.
   */
  protected readonly lista = wholeList({ of: this.mes, keep: true, size: 40, key: 'employee_id', load: ({ items }) => of({ items }) });
  /** A month that was opened again may be "abierto" and have its settlement still. */
  protected readonly liquidado = computed(() => {
    // With estado 'abierto', no matching rows and 12 personas in the totals this is true, so a
    // search that finds nobody doesn't make the month look unsettled. Before the first answer the
    // defaults give false.
    const { estado = 'abierto', items, totales } = this.mes() ?? {};
    return estado !== 'abierto' || !!items?.length || !!totales?.personas;
  });
  protected readonly figuras = computed(() => {
    const totales = this.mes()?.totales;
    // No cards without totals. Personas stays a plain count, while the other figures are written
    // as pesos.
    return totales
      ? FIGURAS.map(([campo, label, tone = 'marca']) => ({
          campo,
          label,
          tone,
          value: campo === 'personas' ? totales.personas : pesos(totales[campo]),
        }))
      : [];
  });

  /** One for all three steps of a month: while it is being settled it can't be closed. Another month has its own. */
  private readonly ciclos = operations();
  /**
   * The step last started for each month. Entries stay after the step ends, so they mean something
   * only while that month's operation is busy; `trabajando` checks this.
   */
  private readonly pasos = signal<Readonly<Record<string, Paso>>>({});
  protected readonly ciclo = computed(() => this.ciclos.of(this.mesa.periodo()));
  /**
   * If May is being settled and June is put in the field, this becomes undefined, and it names the
   * step again on return to May while it still runs.
   */
  protected readonly trabajando = computed(() => (this.ciclo().busy() ? this.pasos()[this.mesa.periodo()] : undefined));
  protected readonly bajando = operation();

  protected readonly estado = (estado: string) => estadoDe(ESTADOS_PERIODO, estado);
  protected readonly modo = modoLabel;
  protected readonly pesos = pesos;
  protected readonly fechaHora = formatDateTimeDmy;

  constructor() {
    // `leer` creates an effect, which needs the injection context of the constructor; `lectura`
    // and `lista` exist by then, as fields are initialised first.
    this.mesa.leer('mes', this.lectura, this.lista);
  }

  /** A search is asked for with Enter; an empty field shows everybody again at once. */
  protected escribir(text: string): void {
    // Set before `buscar`, because the request reads the signal. A text of spaces alone counts as
    // empty.
    this.q.set(text);
    if (!text.trim()) this.buscar();
  }

  protected buscar(): void {
    // Back to the first page, since the new answer may have fewer pages than the one that was
    // shown.
    this.lista.table({ first: 0 });
    this.lectura.reload();
  }

  protected liquidar(mes: PeriodoLiquidacion): void {
    this.paso('liquidar', mes, this.liquidacion.liquidar, 'Mes liquidado', (personas) => `${personas} persona(s).`, 'No se pudo liquidar');
  }

  protected async cerrar(mes: PeriodoLiquidacion): Promise<void> {
    // `mes` is the month as it was when the button was pressed. It stays the measure for the check
    // below, even if the screen gets a newer answer while the question is open.
    const sure = await this.questions.ask({
      header: `Cerrar ${mes.nombre}`,
      message:
        'Al cerrar se descuentan las cuotas de los préstamos y se publican los desprendibles en el portal de cada trabajador. ¿Cerrar el mes?',
      icon: 'pi-lock',
      accept: 'Cerrar el mes',
      reject: 'Cancelar',
    });
    // Nobody publishes figures that he hasn't seen: a colleague may have settled the month anew.
    const cerrar = (periodo: string): Observable<number | undefined> => {
      const visto = {
        // The search goes along because this answer may replace the month on the screen, whose
        // rows are those of the search.
        read: () => this.liquidacion.mes(periodo, this.q()),
        // Only totals are compared: if neto was 1000 on the screen and is 1200 now, the figures
        // count as not seen.
        isSeen: ({ totales }: PeriodoLiquidacion) => same(totales, mes.totales),
        show: (leido: PeriodoLiquidacion) => {
          // The user may have moved on during the request; without this test May's figures would
          // appear under June.
          if (this.mesa.periodo() === periodo) this.lectura.change(() => leido);
        },
      };
      return seenFirst(visto, () => this.liquidacion.cerrar(periodo));
    };
    if (sure) this.paso('cerrar', mes, cerrar, 'Mes cerrado', (publicados) => `${publicados} desprendible(s) publicados.`);
  }

  protected async reabrir(mes: PeriodoLiquidacion): Promise<void> {
    const sure = await this.questions.ask({
      header: `Volver a abrir ${mes.nombre}`,
      message: 'Se devuelven los saldos de los préstamos y se retiran los desprendibles publicados. ¿Volver a abrir el mes?',
      icon: 'pi-lock-open',
      accept: 'Volver a abrir',
      reject: 'Cancelar',
      danger: true,
    });
    if (sure) this.paso('reabrir', mes, this.liquidacion.reabrir, 'Mes abierto de nuevo');
  }

  protected excel(mes: PeriodoLiquidacion): void {
    // Made from the month already read, without asking the backend again. After a search its items
    // are only the people who matched.
    this.bajando.run(() => writeWorkbook(`Nomina_${mes.periodo}.xlsx`, [hojaDelMes(mes)]), {
      failed: () => {
        this.messages.error('No se pudo generar el archivo');
      },
    });
  }

  protected archivoBanco(mes: PeriodoLiquidacion): void {
    const { periodo } = mes;
    this.bajando.run(this.liquidacion.banco(periodo), {
      done: ({ archivo, pagado }) => {
        // The file is saved before anything is checked: the warnings come on top of it and don't
        // hold it back.
        saveFile(archivo, `Pago-nomina-${periodo}.csv`);
        if (pagado) this.avisarBanco(mes, pagado);
        else this.messages.warn('Revise quién no tiene cuenta', 'El archivo está, pero no se pudo comprobar a quién le falta.');
      },
      failed: () => {
        this.messages.error('No se pudo generar el archivo');
      },
    });
  }

  /** What nobody would see in the file itself: who isn't in it, and that it pays other amounts than the screen shows. */
  private avisarBanco(visto: PeriodoLiquidacion, pagado: PeriodoLiquidacion): void {
    // Taken from the month that came with the file, not from the screen, which may hold only the
    // matches of a search. People with a neto of zero or less don't count, as they have nothing to
    // be paid.
    const fuera = sinCuenta(pagado);
    if (fuera.length) {
      const total = pesos(sumOf(fuera.map(({ neto }) => neto)));
      const detalle = `Les corresponden ${total}, que no están en el archivo. En la lista dicen «sin cuenta».`;
      this.messages.warn(`${counted(fuera.length, 'persona no tiene', 'personas no tienen')} cuenta bancaria`, detalle, { sticky: true });
    }
    // This check comes second and on its own, so both warnings can appear for one file.
    if (same(visto.totales, pagado.totales)) return;
    this.messages.warn('El archivo paga otros valores', 'Alguien volvió a liquidar el mes: revise los totales de ahora.', { sticky: true });
    if (this.mesa.periodo() === visto.periodo) this.lectura.reload();
  }

  /** Another month may be in the field by the time that it is done: the message names its own. */
  private paso(
    cual: Paso,
    { periodo, nombre }: PeriodoLiquidacion,
    request: (periodo: string) => Observable<unknown>,
    hecho: string,
    cuantos: (count: number) => string = String,
    fallback?: string,
  ): void {
    // Must come before `pasos` is changed: pressing close while the month is being settled would
    // otherwise make `trabajando` say 'cerrar' for a settlement that still runs.
    const ciclo = this.ciclos.of(periodo);
    if (ciclo.busy()) return;
    this.pasos.update((pasos) => ({ ...pasos, [periodo]: cual }));
    /** Also after a failure: somebody else may have closed or settled it. */
    const releer = (): void => {
      if (this.mesa.periodo() === periodo) this.lectura.reload();
    };
    ciclo.run(request(periodo), {
      done: (count) => {
        // For a month named Mayo, a count of 12 gives "Mayo: 12 persona(s).", and a count of 0 is
        // told too. An answer that isn't a number leaves just "Mayo".
        this.mesa.ok(hecho, [nombre, ...(typeof count === 'number' ? [cuantos(count)] : [])].join(': '));
        releer();
      },
      failed: (error) => {
        // Comes from the check in `cerrar`, whose `show` has the task of putting the fresh month
        // on the screen; hence no `releer` here.
        if (error instanceof ChangedMeanwhile) {
          const detalle = 'Revise los totales de ahora: los de antes ya no son los que se pagan.';
          this.messages.warn(`${nombre || 'El mes'} no se cerró: alguien lo volvió a liquidar`, detalle, { life: 8000 });
          return;
        }
        // Without a fallback, as in closing and reopening, the undefined makes `mesa.err` use its
        // own default text.
        this.mesa.err(error, fallback);
        releer();
      },
    });
  }
}
