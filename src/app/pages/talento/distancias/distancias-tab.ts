/*
 * Finds who lives near a chosen post, lists who lives far from their own, and keeps the list of
 * homes with their places. The nearby people are asked by post and distance, while the other two
 * lists are read for each `visita`. Places reach the homes in two ways, from the search run by
 * `UbicadorViviendas` and from coordinates typed by hand, and both are put into the loaded rows
 * without reading the whole list again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { matchesPlainly } from '@core/lists/word-filter';
import { PLACE_FORMAT, readPlace } from '@core/maps/read-place';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { groupedNumber } from '@core/names/words';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { of } from 'rxjs';
import { TalentoComun } from '../talento-comun';
import { TalentoService } from '../talento-service';
import { estaUbicada, UbicacionVivienda } from '../vivienda';
import { UbicadorViviendas } from './ubicador-viviendas';

/** Who lives near a post, who lives far from the own one, and which homes the map doesn't know yet. */
@Component({
  selector: 'mv-distancias-tab',
  imports: [LIST_PAGE, Button, CheckField, DecimalField, FormsModule, InputText, RowAction, SelectField],
  templateUrl: './distancias-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DistanciasTab {
  readonly visita = input.required<number>();

  private readonly talento = inject(TalentoService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly comun = inject(TalentoComun);
  protected readonly ubicador = inject(UbicadorViviendas);

  protected readonly dUn = signal<string | null>(null);
  protected readonly dMax = signal<number | null>(10);
  private readonly pregunta = computed(() => {
    const puesto = this.dUn();
    // Without a post there is no question at all. An emptied distance is passed on as null and
    // doesn't hold the question back.
    return puesto ? { puesto, max: this.dMax() } : null;
  });
  protected readonly cerca = latest({
    of: this.pregunta,
    load: ({ puesto, max }) => this.talento.cerca(puesto, max),
    onError: this.comun.err,
  });
  protected readonly vecinos = wholeList({
    of: () => this.cerca.value(),
    size: 15,
    // Only pages what `cerca` has answered, 15 at a time; it makes no request.
    load: ({ items }) => of({ items }),
  });

  protected readonly lejos = wholeList({ of: this.visita, keep: true, size: 15, load: () => this.talento.lejos() });

  protected readonly viviendas = wholeList({
    of: this.visita,
    keep: true,
    key: 'employee_id',
    size: 20,
    filters: { soloSin: false },
    // With the filter off every home passes; with it on, only those without a place remain.
    matches: (vivienda, { soloSin }) => !soloSin || !estaUbicada(vivienda),
    search: ({ nombre, cedula, direccion }) => [nombre, cedula, direccion ?? ''],
    searchBy: matchesPlainly,
    load: () => this.talento.ubicaciones(),
    onError: this.comun.err,
  });
  protected readonly ubicadas = computed(() => this.viviendas.all().filter(estaUbicada).length);

  protected readonly estaUbicada = estaUbicada;
  protected readonly km = groupedNumber;

  constructor() {
    // The service lives as long as the application and its run goes on after this tab is gone, so
    // the subscription has to end with the tab. `takeUntilDestroyed` without an argument works
    // only in an injection context, hence the constructor.
    this.ubicador.ubicada.pipe(takeUntilDestroyed()).subscribe((vivienda) => {
      this.viviendas.put(vivienda);
    });
  }

  /**
   * A home that has a place starts with it in the box, such as "4.6, -74.08"; for any other the
   * box is empty.
   */
  protected async corregirUb({ employee_id, nombre, direccion, lat, lng }: UbicacionVivienda): Promise<void> {
    const texto = await this.questions.askText({
      header: 'Corregir con coordenadas',
      message: `Coordenadas de la vivienda de ${nombre} (lat, lng). Puede copiarlas de Google Maps.`,
      label: 'Coordenadas',
      value: estaUbicada({ lat } as UbicacionVivienda) ? `${String(lat)}, ${String(lng)}` : '',
      accept: 'Guardar',
      reject: 'Cancelar',
      optional: true,
    });
    // An empty answer ends here silently; only a text that can't be read as a place gets the
    // warning.
    if (!texto) return;
    const lugar = readPlace(texto);
    if (!lugar) {
      this.messages.warn(PLACE_FORMAT);
      return;
    }
    // Marked before the request goes out: a search under way looks at this mark once the map has
    // answered, and would otherwise store the map's place over the typed one. The mark lasts until
    // the next run clears them.
    this.ubicador.corregida(employee_id);
    this.talento.ubicar(employee_id, { ...lugar, direccion, fuente: 'manual' }).subscribe({
      next: () => {
        // Only after the backend has accepted it, and with just the changed fields; `employee_id`
        // is the list's key and tells which row they belong to.
        this.viviendas.put({ employee_id, ...lugar, fuente: 'manual' });
      },
      error: this.comun.err,
    });
  }
}
