/*
 * Edits the goals of one month and compares them with what was achieved. The chosen month drives
 * `mes`, whose answer fills the draft `metas` that the fields edit. On a change of month, unsaved
 * goals move from the draft to `escritas` under their own month, and they return once that month
 * has been read again. A save stays tied to the month in which it was pressed, even if another one
 * is on screen when the answer comes.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { monthInColombia } from '@core/days/colombia';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { same } from '@core/forms/same';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { groupedNumber, pesos } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { Field } from '@shared/fields/field';
import { MonthField } from '@shared/fields/month-field';
import { TypedField } from '@shared/fields/typed-field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { map } from 'rxjs';
import { avance, INDICADORES, Indicador, Metas } from '../estrategia';
import { EstrategiaService } from '../estrategia-service';
import { Importe } from '../mapa';
import { avisoDeFalla } from './avisos';

/** What a month should bring, and what it has brought. */
@Component({
  selector: 'mv-metas-tab',
  imports: [Button, FailedPanel, Field, FormsModule, InputText, MonthField, TypedField],
  templateUrl: './metas-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MetasTab {
  private readonly api = inject(EstrategiaService);
  private readonly messages = inject(Messages);
  private readonly falla = avisoDeFalla();
  protected readonly puedeBases = inject(AuthService).hasPermission('comercial.bases');

  protected readonly mesSel = signal(monthInColombia());
  /** The goals of the month that is shown, and of no other: without its answer there is nothing to edit. */
  protected readonly metas = draft<Metas>();
  /** Goals that wait for their month: whoever sets those of one looks into others. */
  private readonly escritas = new Map<string, Metas>();
  protected readonly mes = latest({
    of: this.mesSel,
    load: this.api.metas,
    // The order matters: take() sets what the server has, patch() lays the waiting goals over it,
    // and only then is the waiting copy dropped, since the draft holds them now.
    onAnswer: ({ meta }, mes) => {
      this.metas.take(meta);
      this.metas.patch(this.escritas.get(mes) ?? {});
      this.escritas.delete(mes);
    },
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar las metas');
    },
  });
  protected readonly guardando = operation();

  /**
   * Keeps the order of INDICADORES. The cast is needed because Object.entries types its keys as
   * plain strings.
   */
  protected readonly indicadores = Object.entries(INDICADORES).map(([key, rest]) => ({ key: key as Indicador, ...rest }));
  protected readonly avance = avance;
  protected readonly pesos = pesos;

  protected elegirMes(mes: string): void {
    // If the month has not been answered yet there is no form, so nothing is compared and the
    // goals that already wait for it stay in the map.
    const [escritas, vistas] = [this.metas.form() ?? {}, this.mes.value()?.meta ?? {}];
    // Keeps only what differs from the last answer. With contratos changed from 8 to 9 and
    // llamadas untouched, just contratos waits, and llamadas takes its fresh value on return.
    const nuevas = Object.entries(escritas).filter(([campo, meta]) => !same(meta, vistas[campo as Indicador]));
    // Must run before mesSel changes, or the goals would be stored under the new month.
    if (nuevas.length) this.escritas.set(this.mesSel(), Object.fromEntries(nuevas));
    // Empties the form until the new month answers, so that the goals of the old one cannot be
    // edited under its name.
    this.metas.clear();
    this.mesSel.set(mes);
  }

  cargar(): void {
    this.mes.reload();
  }

  protected mostrar(valor: Importe | undefined, dinero: boolean): string {
    // A missing amount shows as 0.
    const numero = Number(valor ?? 0);
    return dinero ? pesos(numero) : groupedNumber(numero);
  }

  protected guardar(): void {
    // Fixed here because mesSel may change while the requests are under way; the read, the write
    // and the clean-up all use this value.
    const mes = this.mesSel();
    if (!this.metas.form()) return;
    // Lets the draft see the goals as they are on the server now, before it writes.
    const read = () => this.api.metas(mes).pipe(map(({ meta }) => meta));
    this.guardando.run(this.metas.save({ read, write: (metas) => this.api.guardarMetas(mes, metas) }), {
      done: (answer) => {
        this.messages.success('Metas guardadas');
        // Leaving the month during the save puts its goals in the map; once saved, they must not
        // be laid over a later answer.
        this.escritas.delete(mes);
        // Another month is on screen, and this answer must not fill its form.
        if (mes !== this.mesSel()) return;
        // The service gives null when the write came back without goals, so the month is read
        // again.
        if (!answer) {
          this.mes.reload();
          return;
        }
        // Updates the loaded value as well as the draft. Otherwise elegirMes() would compare with
        // the old goals and take the saved ones for unsaved.
        this.mes.change(() => answer);
        this.metas.take(answer.meta);
      },
      failed: (error) => {
        this.falla(error);
      },
    });
  }
}
