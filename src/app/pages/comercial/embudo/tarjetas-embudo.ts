import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { firstRows } from '@core/lists/first-rows';
import { pesos } from '@core/names/words';
import { NearEnd } from '@shared/page/near-end';
import { DiaPipe } from '@shared/text/dia-pipe';
import { ColumnaEmbudo, TarjetaEmbudo } from '../oportunidad';

/** A stage of the sales funnel, with a card for each opportunity. With the old ones there are thousands. */
@Component({
  selector: 'mv-tarjetas-embudo',
  imports: [DiaPipe, NearEnd],
  templateUrl: './tarjetas-embudo.html',
  host: { class: 'block w-[270px] shrink-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TarjetasEmbudo {
  readonly columna = input.required<ColumnaEmbudo>();
  /** The identifier of the opportunity whose card was pressed. */
  readonly abrir = output<string>();

  protected readonly tarjetas = firstRows(() => this.columna().items, 50);
  protected readonly pesos = pesos;

  protected bordeDe({ vencidas, responsable_id }: TarjetaEmbudo): string {
    if (vencidas) return 'border-l-rojo';
    return responsable_id ? 'border-l-primary' : 'border-l-oro';
  }
}
