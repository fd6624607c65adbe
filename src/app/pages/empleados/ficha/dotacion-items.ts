/*
 * Edits the rows of an equipment delivery and converts between stored items and editor rows.
 * filaDe fills in what an item lacks, so that a row has a value or null in every field; itemsDe
 * goes the other way and drops rows without a name. The component replaces the bound array when
 * rows come or go, but writes single fields into the row objects themselves, so those objects are
 * state shared with the parent. Names and sizes come from the catalogue, the sizes also depend on
 * the employee of the Ficha.
 */
import { ChangeDetectionStrategy, Component, computed, inject, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { idOf } from '@core/names/references';
import { opcionesDe, textOf } from '@core/names/words';
import { ElementosDotacionService } from '@pages/configuracion/elementos-dotacion-service';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { ESTADOS_ITEM_DOTACION } from '../entrega-dotacion';
import type { EstadoItemDotacion, ItemDotacion } from '../entrega-dotacion';
import { Ficha } from './ficha';

export interface FilaDotacion {
  elemento_id: string | null;
  nombre: string;
  cantidad: number | null;
  talla: string;
  estado: EstadoItemDotacion;
  observaciones: string;
}

/** An item as the editor changes it, or a new one. */
export const filaDe = (item?: ItemDotacion): FilaDotacion => ({
  elemento_id: idOf(item?.elemento_id),
  nombre: textOf(item?.nombre),
  cantidad: item?.cantidad ?? 1,
  talla: textOf(item?.talla),
  estado: item?.estado ?? 'nuevo',
  observaciones: textOf(item?.observaciones),
});

/** The rows that name something, as the record keeps them. */
export function itemsDe(filas: readonly FilaDotacion[], catalogo: Pick<ElementosDotacionService, 'porId'>): ItemDotacion[] {
  // The name is settled first, from the row or else from the catalogue, and only then does the
  // filter drop the rows without one. A cantidad of null, 0 or less becomes 1. An empty
  // elemento_id, talla or observaciones leaves its key out of the item.
  return filas
    .map(({ elemento_id, nombre, cantidad, talla, estado, observaciones }) => ({
      ...(elemento_id && { elemento_id }),
      nombre: (nombre || (catalogo.porId(elemento_id)?.nombre ?? '')).trim(),
      cantidad: cantidad && cantidad > 0 ? cantidad : 1,
      ...(talla.trim() && { talla: talla.trim() }),
      estado,
      ...(observaciones.trim() && { observaciones: observaciones.trim() }),
    }))
    .filter(({ nombre }) => nombre);
}

/** What a delivery consists of, row by row. */
@Component({
  selector: 'mv-dotacion-items',
  imports: [Button, FormsModule, NUMBER_FIELD, InputText, RowAction, Select, SelectField],
  templateUrl: './dotacion-items.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DotacionItems {
  readonly filas = model.required<readonly FilaDotacion[]>();

  private readonly ficha = inject(Ficha);
  private readonly catalogo = inject(ElementosDotacionService);
  protected readonly dotOpciones = computed(() => this.catalogo.opcionesAgrupadas());
  protected readonly estados = opcionesDe(ESTADOS_ITEM_DOTACION);

  /** What isn't on offer, or was never in the catalogue, still says what it is. */
  protected sinElegir({ nombre, elemento_id }: FilaDotacion): string {
    // The options come in groups, so the element is looked for within each group.
    const offered = this.dotOpciones().some(({ items }) => items.some(({ value }) => value === elemento_id));
    return (!offered && nombre) || 'Elegir elemento';
  }

  protected agregarDotItem(): void {
    this.filas.update((filas) => [...filas, filaDe()]);
  }

  protected quitarDotItem(fila: FilaDotacion): void {
    // Rows are compared by identity, so two rows with the same contents stay apart. Taking away
    // the last one leaves a blank row in its place.
    const left = this.filas().filter((other) => other !== fila);
    this.filas.set(left.length ? left : [filaDe()]);
  }

  /**
   * Writes into the row itself and doesn't set filas. An element that the catalogue doesn't know
   * changes the identifier alone; a known one also brings its name, and its size for this
   * employee, or else the size already entered stays.
   */
  protected onDotElementoChange(fila: FilaDotacion, elemento: string | null): void {
    fila.elemento_id = elemento;
    const known = this.catalogo.porId(elemento);
    if (!known) return;
    fila.nombre = known.nombre;
    fila.talla = this.catalogo.tallaPara(elemento, this.ficha.empleado()) || fila.talla;
  }

  protected dotTallaSugerida({ talla, elemento_id }: FilaDotacion): string {
    // A size in the row silences the suggestion.
    return talla ? '' : this.catalogo.tallaPara(elemento_id, this.ficha.empleado());
  }
}
