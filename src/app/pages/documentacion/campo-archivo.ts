/*
 * Switches between two views by archivo alone: a tile with the name when there is a file, a drop
 * zone when it is null or undefined. It keeps no file itself, so the parent has to react to chosen
 * and quitar by changing archivo, or the view stays as it is.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { ArchivoConClave } from '@core/files/archivo-con-clave';
import { FileZone } from '@shared/fields/file-zone';
import { RowAction } from '@shared/page/row-action';

/** One file of the form: where it is chosen, or what it is called and how it is taken out again. */
@Component({
  selector: 'mv-campo-archivo',
  imports: [FileZone, RowAction],
  template: `
    <div class="field-label">{{ label() }}</div>
    @if (archivo(); as uno) {
      <div class="tile py-2!">
        <i class="pi {{ icon() }} text-lg text-primary" aria-hidden="true"></i>
        <span class="min-w-0 flex-1 truncate">{{ uno.nombre || sinNombre() }}</span>
        <button
          mvRowAction="pi-times"
          title="Quitar"
          danger
          [ariaLabel]="'Quitar: ' + (uno.nombre || sinNombre())"
          (click)="quitar.emit()"
        ></button>
      </div>
    } @else {
      <mv-file-zone [title]="title()" [accept]="accept()" [busy]="busy()" [disabled]="busy()" (chosen)="chosen.emit($event)" />
    }
  `,
  host: { class: 'block min-w-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CampoArchivo {
  readonly label = input.required<string>();
  readonly title = input.required<string>();
  readonly accept = input.required<string>();
  /**
   * The icon class without the leading 'pi', which the template adds.
   */
  readonly icon = input('pi-file-pdf');
  /**
   * Stands in for the name when the file has none or an empty one, both in the tile and in the
   * button's aria label.
   */
  readonly sinNombre = input.required<string>();
  readonly archivo = input<ArchivoConClave | null>();
  /**
   * Shows the zone as busy and disables it as well, so no second file is chosen meanwhile.
   */
  readonly busy = input(false);
  readonly chosen = output<File[]>();
  readonly quitar = output();
}
