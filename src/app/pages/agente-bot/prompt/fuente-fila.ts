/*
 * Draws one knowledge source as a row that opens to show its text. The row changes nothing by
 * itself: the parent passes in the source and whether it is open, and gets an event back for each
 * press. The label, preview and failure reason come from the helpers of fuente-conocimiento,
 * worked out from the source on display. Closed, it shows the shortened preview; open, it shows
 * the full text with its line breaks.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { instantOf, twoDigits } from '@core/days/days';
import { counted, groupedNumber } from '@core/names/words';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { avance, FuenteConocimiento, indexacionDe, motivoError } from './fuente-conocimiento';

/** One source; a press anywhere on it opens what it holds. */
@Component({
  selector: 'mv-fuente-fila',
  imports: [RowAction, StateTag],
  template: `
    @let una = fuente();
    <div class="flex flex-wrap items-start gap-x-3 gap-y-1 px-5 py-3.5 hover:bg-surface-50 dark:hover:bg-surface-800">
      <button
        type="button"
        class="flex min-w-0 flex-1 basis-56 cursor-pointer items-start gap-3 text-left"
        [attr.aria-expanded]="abierta()"
        (click)="alternar.emit()"
      >
        <i class="pi {{ documento() ? 'pi-file' : 'pi-align-left' }} mt-1 text-primary" aria-hidden="true"></i>
        <span class="min-w-0 flex-1">
          <span class="block font-medium text-surface-900 dark:text-surface-0">{{
            una.titulo || (documento() ? 'Documento sin título' : 'Texto sin título')
          }}</span>
          <span class="block text-xs text-surface-600 dark:text-surface-400">{{ datos() }}</span>
          @if (!abierta()) {
            <span class="mt-1 line-clamp-2 text-sm text-surface-600 dark:text-surface-300">{{ avance(una) }}</span>
          }
          @if (una.estadoIndexacion === 'error') {
            <span class="mt-1 block text-sm text-red-700 dark:text-red-300"
              ><i class="pi pi-times-circle mr-1 text-xs" aria-hidden="true"></i>{{ motivoError(una) }}</span
            >
          }
        </span>
      </button>
      <div class="ml-auto flex items-center gap-2">
        <mv-state-tag [estado]="indexacionDe(una)" />
        <button
          mvRowAction="pi-refresh"
          title="Volver a indexar"
          [ariaLabel]="'Volver a indexar: ' + una.titulo"
          (click)="reindexar.emit()"
        ></button>
        <button mvRowAction="pi-trash" title="Eliminar" danger [ariaLabel]="'Eliminar: ' + una.titulo" (click)="borrar.emit()"></button>
        <button
          [mvRowAction]="abierta() ? 'pi-chevron-up' : 'pi-chevron-down'"
          [title]="abierta() ? 'Cerrar' : 'Ver el contenido'"
          (click)="alternar.emit()"
        ></button>
      </div>
    </div>
    <div class="contenido" [class.abierto]="abierta()">
      <div class="min-h-0 overflow-hidden">
        @if (abierta()) {
          <div class="px-5 pb-4 pl-12">
            @if (una.contenido) {
              <pre
                class="max-h-80 overflow-y-auto rounded-lg bg-surface-50 p-3 font-sans text-sm whitespace-pre-wrap dark:bg-surface-950"
                tabindex="0"
                >{{ una.contenido }}</pre>
              <div class="mt-2 flex items-center justify-between text-sm text-surface-600 dark:text-surface-400">
                <span class="tabular">{{ groupedNumber(una.contenido.length) }} caracteres</span>
                <button type="button" class="cursor-pointer font-medium text-primary hover:underline" (click)="copiar.emit()">
                  <i class="pi pi-copy mr-1 text-xs" aria-hidden="true"></i>Copiar
                </button>
              </div>
            } @else {
              <p class="text-sm text-surface-600 dark:text-surface-300">
                De este documento no se guardó el texto: el asistente lee los fragmentos ya indexados.
              </p>
            }
          </div>
        }
      </div>
    </div>
  `,
  styles: `
    .contenido {
      display: grid;
      grid-template-rows: 0fr;
    }
    .abierto {
      grid-template-rows: 1fr;
    }
    @media (prefers-reduced-motion: no-preference) {
      .contenido {
        transition: grid-template-rows 0.2s ease-out;
      }
    }
  `,
  host: { class: 'block border-t border-surface-100 dark:border-surface-800' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FuenteFila {
  readonly fuente = input.required<FuenteConocimiento>();
  /**
   * Owned by the parent: a press only emits alternar, and the row stays as it is until this input
   * changes. The full text is created only while it is true, so a closed row doesn't carry a long
   * document in the page.
   */
  readonly abierta = input.required<boolean>();
  readonly alternar = output();
  /**
   * This and the next two carry no value, so the parent has to know which source the row was
   * given. The buttons that emit them sit beside the large toggle button, not inside it, so
   * pressing them doesn't open or close the row.
   */
  readonly reindexar = output();
  readonly borrar = output();
  readonly copiar = output();

  /**
   * A template reaches only the members of its class, so the imported functions are repeated here
   * as fields.
   */
  protected readonly avance = avance;
  /**
   * Shown only in the "error" state; a code that is not in its table, or none, reads "No se pudo
   * indexar."
   */
  protected readonly motivoError = motivoError;
  /**
   * A state that is missing or unknown reads "Pendiente", so the tag is never blank.
   */
  protected readonly indexacionDe = indexacionDe;
  protected readonly groupedNumber = groupedNumber;
  protected readonly documento = computed(() => this.fuente().tipo === 'documento');
  /**
   * Joins the parts that exist, so a missing one leaves no stray separator. A document with 12
   * fragments created on 5 March 2026 gives "Documento · 12 fragmentos · 05/03/2026"; a text with
   * 0 fragments and no date gives just "Texto". getMonth counts from 0, hence the added 1.
   */
  protected readonly datos = computed(() => {
    const { chunksIndexados, createdAt } = this.fuente();
    const fecha = instantOf(createdAt);
    return [
      this.documento() ? 'Documento' : 'Texto',
      chunksIndexados ? counted(chunksIndexados, 'fragmento', 'fragmentos') : '',
      fecha ? `${twoDigits(fecha.getDate())}/${twoDigits(fecha.getMonth() + 1)}/${fecha.getFullYear()}` : '',
    ]
      .filter(Boolean)
      .join(' · ');
  });
}
