/*
 * Offers matching addresses below a text box and emits the place that is picked. A search goes out
 * after a pause of 300 ms and from three characters on; the message for no results waits until a
 * search has loaded, so it doesn't show while one is still running.
 */
import { ChangeDetectionStrategy, Component, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { FoundPlace, Geocoder } from '@core/maps/geocoding';
import { latest } from '@core/lists/latest';
import { AutoComplete } from 'primeng/autocomplete';

/** Finds an address in Colombia while one types. */
@Component({
  selector: 'mv-buscador-direccion',
  imports: [AutoComplete, FormsModule],
  template: `
    <p-autocomplete
      optionLabel="place_name"
      [placeholder]="'Buscar dirección…'"
      ariaLabel="Buscar dirección"
      emptyMessage="Sin resultados"
      [showEmptyMessage]="searching.state() === 'loaded'"
      [suggestions]="searching.value() ?? []"
      appendTo="self"
      [delay]="300"
      [minLength]="3"
      [fluid]="true"
      [(ngModel)]="text"
      (completeMethod)="searching.ask($event.query)"
      (onSelect)="chosen.emit($event.value)"
    />
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BuscadorDireccion {
  readonly chosen = output<FoundPlace>();

  private readonly geocoder = inject(Geocoder);
  /**
   * Holds plain text while one types and the whole place once a suggestion is picked, which the
   * box then shows by its `place_name`.
   */
  protected readonly text = signal<string | FoundPlace>('');
  protected readonly searching = latest({ wait: true, keep: true, load: (text: string) => this.geocoder.search(text) });
}
