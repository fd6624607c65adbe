/*
 * Presents one service line of a quotation for editing, together with its calculated result. The
 * parent owns the data: it passes in the item, the choices and the result, and hears through two
 * outputs that something changed or that the line should go. The class calculates no price itself;
 * it prepares the choice lists and lends the template its helper functions.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { groupedNumber, pesos } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { TypedField } from '@shared/fields/typed-field';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import {
  colorDeMargen,
  esTurnoCorto,
  ItemCotizacion,
  Modalidad,
  OpcionesCotizacion,
  porDebajo,
  ResultadoItem,
  tieneRotacion,
} from '../cotizacion';
import { opcionesEn } from '../mapa';

/** One service of a quotation, and what it comes to. */
@Component({
  selector: 'mv-servicio-cotizado',
  imports: [Field, Fluid, FormsModule, InputText, RowAction, SelectField, TypedField],
  templateUrl: './servicio-cotizado.html',
  host: { class: 'block rounded-xl border border-surface-200 p-4 dark:border-surface-700' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServicioCotizado {
  /** Its fields are changed in place. */
  readonly item = input.required<ItemCotizacion>();
  readonly numero = input.required<number>();
  readonly opciones = input.required<OpcionesCotizacion>();
  readonly modalidad = input.required<Modalidad>();
  readonly fijo = input(false);
  /**
   * Stays undefined as long as the parent has no result to pass, so readers must allow for that.
   */
  readonly resultado = input<ResultadoItem>();
  /** Something changed on which its price depends. */
  readonly cambio = output();
  readonly quitar = output();

  protected readonly tipos = computed(() => opcionesEn(this.opciones().tipos));
  protected readonly medios = computed(() => opcionesEn(this.opciones().medios));
  protected readonly dias = computed(() => opcionesEn(this.opciones().dias));
  /**
   * Rotations are handed on as they come, without the conversion the other three lists get, and a
   * missing list becomes an empty one.
   */
  protected readonly rotaciones = computed(() => this.opciones().rotaciones ?? []);

  protected readonly cifra = groupedNumber;
  protected readonly pesos = pesos;
  protected readonly tieneRotacion = tieneRotacion;
  protected readonly esTurnoCorto = esTurnoCorto;
  protected readonly porDebajo = porDebajo;
  protected readonly colorDeMargen = colorDeMargen;
}
