/*
 * Draws one tip with its picture, app, state, roles and date, and derives the short texts from the
 * `tip` input, so they follow when the parent hands in another. The card changes nothing itself:
 * its two buttons emit, and the parent edits or deletes. Whether they can be pressed is also the
 * parent's decision.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { htmlToText } from '@core/names/capitalize';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { alcanceCorto, audienciaDe, Tip } from './tip';

/** A tip as the list shows it. */
@Component({
  selector: 'mv-tip-card',
  imports: [FechaPipe, RowAction],
  template: `
    <div class="relative h-40 bg-surface-100 dark:bg-surface-800">
      @if (tip().imagen_url; as url) {
        <img class="size-full object-cover" loading="lazy" [src]="url" [alt]="tip().titulo" />
      } @else {
        <span class="grid size-full place-items-center text-surface-400 dark:text-surface-500">
          <i class="pi pi-image text-3xl" aria-hidden="true"></i>
        </span>
      }
      <span class="absolute top-2 left-2 rounded-md bg-surface-900/80 px-2 py-0.5 text-xs font-semibold text-white">{{ alcance() }}</span>
      <span
        class="absolute top-2 right-2 rounded-md px-2 py-0.5 text-xs font-semibold {{
          tip().activo ? 'bg-green-100 text-green-800' : 'bg-red-100 text-red-800'
        }}"
      >
        <i class="pi {{ tip().activo ? 'pi-check' : 'pi-times' }} mr-1 text-[0.65rem]" aria-hidden="true"></i
        >{{ tip().activo ? 'Activo' : 'Inactivo' }}
      </span>
    </div>
    <div class="flex flex-1 flex-col gap-2 p-4">
      <h2 class="font-semibold text-surface-900 dark:text-surface-0">{{ tip().titulo }}</h2>
      <p class="line-clamp-3 text-sm text-surface-600 dark:text-surface-300">{{ texto() }}</p>
      <div class="mt-auto flex flex-wrap gap-1">
        @for (rol of tip().audiencia; track rol) {
          <span class="pill">{{ audienciaDe(rol) }}</span>
        }
      </div>
    </div>
    <footer
      class="flex items-center gap-1 border-t border-surface-200 px-4 py-2 text-sm text-surface-500 dark:border-surface-800 dark:text-surface-400"
    >
      <span class="mr-auto">{{ tip().publicado_en | mvDate: 'date' }}</span>
      <button mvRowAction="pi-pencil" title="Editar" [disabled]="!puedeEditar()" (click)="editar.emit()"></button>
      <button mvRowAction="pi-trash" title="Eliminar" danger [disabled]="!puedeBorrar()" (click)="eliminar.emit()"></button>
    </footer>
  `,
  host: { class: 'card flex flex-col overflow-hidden' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TipCard {
  /**
   * Required: reading it before the parent has bound it throws, so the derived values below are
   * computed lazily.
   */
  readonly tip = input.required<Tip>();
  /**
   * Off unless granted, as is `puedeBorrar`: without the right, the button stays visible but
   * disabled.
   */
  readonly puedeEditar = input(false);
  readonly puedeBorrar = input(false);
  /**
   * Carries no tip, since the parent knows which one it bound to this card.
   */
  readonly editar = output();
  readonly eliminar = output();

  /**
   * A template reaches only members of its class, hence the copy of the function. A role without a
   * label shows as it is stored.
   */
  protected readonly audienciaDe = audienciaDe;
  /**
   * A missing or unknown `scope` reads "Todas".
   */
  protected readonly alcance = computed(() => alcanceCorto(this.tip().scope));
  /**
   * The template inserts this as plain text, so formatting is dropped and no markup from the tip
   * is rendered in the list.
   */
  protected readonly texto = computed(() => htmlToText(this.tip().contenido_html));
}
