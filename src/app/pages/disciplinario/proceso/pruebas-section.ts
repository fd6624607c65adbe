/*
 * Lists the evidence of the process that was read and, while it can be changed, offers a name, an
 * origin and a file picker to add more. Name and origin are typed into the object held by
 * abierto.prueba, and choosing a file sends them off together, so they have to be filled in
 * beforehand. The visible button clicks a hidden file input, whose change event leads through
 * subir to abierto.subirPrueba. Removing a piece goes through the shared operation and is disabled
 * while another one runs; an upload does not, and has its own busy sign, subePrueba.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dayOrInstant } from '@core/days/days';
import { chosenFiles } from '@core/files/chosen-files';
import { opcionesDe } from '@core/names/words';
import { RowAction } from '@shared/page/row-action';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { APORTES } from '../proceso-disciplinario';
import { ProcesoAbierto } from './proceso-abierto';

/** What both sides bring forward. A file goes up as soon as it is chosen. */
@Component({
  selector: 'mv-pruebas-section',
  imports: [Button, DiaPipe, FormsModule, InputText, RowAction, Select],
  template: `
    <section class="rounded-xl border border-surface-200 p-4 dark:border-surface-700">
      <h3 class="mb-3 text-base font-semibold">Pruebas</h3>
      <ul class="grid gap-1">
        @for (una of abierto.vista()?.proceso?.pruebas; track una._id) {
          <li class="flex items-center gap-2">
            <span class="min-w-0 flex-1 wrap-anywhere">
              <a class="font-medium text-primary hover:underline" target="_blank" rel="noopener noreferrer" [href]="una.url"
                ><i class="pi pi-paperclip mr-1 text-xs" aria-hidden="true"></i>{{ una.nombre }}</a
              >
              <span class="ml-1 text-sm text-surface-500 dark:text-surface-400">{{ una.aportada_por }} · {{ dia(una.fecha) | mvDia }}</span>
            </span>
            @if (!abierto.soloLectura()) {
              <button
                mvRowAction="pi-times"
                danger
                [title]="'Quitar ' + una.nombre"
                [disabled]="abierto.ocupado()"
                (click)="abierto.quitarPrueba(una)"
              ></button>
            }
          </li>
        } @empty {
          <li class="text-surface-500 dark:text-surface-400">Sin pruebas adjuntas.</li>
        }
      </ul>
      @if (!abierto.soloLectura()) {
        @let prueba = abierto.prueba();
        <div class="mt-3 flex flex-wrap items-center gap-2">
          <input
            pInputText
            class="min-w-0 flex-1 basis-52"
            placeholder="Nombre de la prueba"
            aria-label="Nombre de la prueba"
            autocomplete="off"
            [(ngModel)]="prueba.nombre"
          />
          <p-select
            optionLabel="label"
            optionValue="value"
            ariaLabel="Quién la aporta"
            [options]="aportes"
            [(ngModel)]="prueba.aportada_por"
          />
          <input #archivo type="file" class="hidden" aria-hidden="true" tabindex="-1" (change)="subir($event)" />
          <p-button
            label="Elegir archivo"
            icon="pi pi-upload"
            [outlined]="true"
            [loading]="abierto.subePrueba()"
            (onClick)="archivo.click()"
          />
        </div>
      }
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PruebasSection {
  /**
   * ngModel changes the object inside the prueba signal without setting the signal, so a computed
   * built on its nombre would not notice the typing. ProcesoAbierto reads it afresh in plain
   * functions such as sinGuardar.
   */
  protected readonly abierto = inject(ProcesoAbierto);
  /**
   * Pairs of label and value, as the select's optionLabel and optionValue expect. The value is
   * what lands in prueba.aportada_por.
   */
  protected readonly aportes = opcionesDe(APORTES);
  /**
   * Applied to una.fecha in the template before the mvDia pipe formats it.
   */
  protected readonly dia = dayOrInstant;

  /**
   * The first file is the one that counts, and with none chosen nothing happens. A blank name
   * gives way to that of the file: '  ' with foto.jpg is stored as foto.jpg. The fields are
   * emptied at once for the next piece, and after a failure they get their old content back unless
   * a new name was typed meanwhile.
   */
  protected subir(event: Event): void {
    // The promise can be dropped, because subirPrueba catches a failed upload or write itself and
    // shows the message.
    void this.abierto.subirPrueba(chosenFiles(event));
  }
}
