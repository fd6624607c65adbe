/*
 * Shows the people of TrackingStore as a searchable, virtually scrolled list, and a press on a row
 * isolates that person through Seguimiento. The search text lives in the store, which supplies the
 * matches as `panelPeople`. The outer branch looks at `people` instead, so the search box remains
 * when nothing matches. Failure and "Nadie en línea" appear only while no people are held; during
 * a first load neither shows. The viewport works out positions from an `itemSize` of 56 pixels, so
 * the row height in the styles has to agree with it.
 */
import { ScrollingModule } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Cara, RolChip } from '../cara';
import { bateriaPct, personName, PosicionEnVivo, relTime } from '../persona-en-vivo';
import { Seguimiento } from '../seguimiento';
import { TrackingStore } from '../tracking-store';

/** Everybody who reports, by name. Only the rows in view exist. */
@Component({
  selector: 'mv-personas-lista',
  imports: [Cara, RolChip, ScrollingModule],
  template: `
    @if (store.people().length) {
      <label class="buscador">
        <i class="pi pi-search text-sm text-surface-400" aria-hidden="true"></i>
        <input
          #box
          type="search"
          autocomplete="off"
          aria-label="Buscar persona en el mapa"
          placeholder="Buscar persona en el mapa…"
          [value]="store.searchText()"
          (input)="store.searchText.set(box.value)"
        />
      </label>
      <cdk-virtual-scroll-viewport [itemSize]="56">
        <button
          *cdkVirtualFor="let persona of store.panelPeople(); trackBy: idOf"
          type="button"
          class="fila fila-boton persona"
          [class.es-aislada]="persona.employee_id === store.isolatedId()"
          (click)="seguimiento.isolate(persona)"
        >
          <mv-cara [persona]="persona" />
          <span class="min-w-0 flex-1">
            <b class="block truncate font-medium">{{ nombre(persona) }}</b>
            <span class="flex items-center gap-1.5 text-xs text-surface-500 dark:text-surface-400">
              <mv-rol-chip [role]="persona.role" />{{ relTime(persona.ts, store.nowTick()) }}
            </span>
          </span>
          @let bateria = this.bateria(persona.battery);
          <span class="tabular text-xs {{ bateria !== null && bateria < 20 ? 'text-red-600 dark:text-red-400' : '' }}">
            <i class="pi pi-bolt text-[0.65rem]" aria-hidden="true"></i> {{ bateria === null ? '—' : bateria + '%' }}
          </span>
        </button>
      </cdk-virtual-scroll-viewport>
      @if (!store.panelPeople().length) {
        <p class="px-3 py-2 text-sm text-surface-500 dark:text-surface-400">Sin coincidencias con la búsqueda.</p>
      }
    } @else if (store.state() === 'failed') {
      <div class="p-4 text-center text-sm">
        <p class="font-medium">No fue posible saber quién está en línea.</p>
        <button type="button" class="mt-1 cursor-pointer font-medium text-primary" (click)="store.retry()">Reintentar</button>
      </div>
    } @else if (store.state() === 'loaded') {
      <div class="p-4 text-center">
        <i class="pi pi-map-marker text-xl text-surface-400" aria-hidden="true"></i>
        <p class="mt-1 font-semibold">Nadie en línea</p>
        <p class="text-sm text-surface-500 dark:text-surface-400">
          Cuando el personal operativo reporte su ubicación desde la app, aparecerá aquí en tiempo real.
        </p>
      </div>
    }
  `,
  host: { class: 'caja block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonasLista {
  protected readonly store = inject(TrackingStore);
  protected readonly seguimiento = inject(Seguimiento);
  protected readonly nombre = personName;
  /**
   * Called with the store's `nowTick`, so "hace 1 min" moves on to "hace 2 min" without a new
   * report.
   */
  protected readonly relTime = relTime;
  protected readonly bateria = bateriaPct;
  /**
   * Ties each row to its person, so that a new report object for the same id updates the existing
   * row instead of building another. It uses no `this`, as it is handed over as a bare function.
   */
  protected readonly idOf = (_index: number, { employee_id }: PosicionEnVivo): string => employee_id;
}
