/*
 * Draws the permissions as checkboxes, a block for each module, and reports what is ticked. It
 * keeps no ticks of its own: the parent passes in the set of ticked codes, and a single box or a
 * whole block goes out as the same kind of event. The parent has to answer with a new set, since
 * counts, colours and button texts are all worked out from that input.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { Permiso } from '@company/rol';
import { BloquePermisos, moduleGroups, permLabel } from './modulos';

/** Codes that were ticked, or unticked, together. */
export interface Marca {
  /**
   * May include codes that already are in the state `on`, so whoever applies them must not simply
   * flip each one.
   */
  codes: readonly string[];
  on: boolean;
}

/** Every permission there is, a block for each module. */
@Component({
  selector: 'mv-permisos-grid',
  template: `
    @for (bloque of bloques(); track bloque.module) {
      @let todos = allCheckedOfModule(bloque);
      <!-- No landmark: two modules may have the same name. -->
      <div role="group" class="card p-4" [attr.aria-labelledby]="'modulo-' + bloque.module">
        <header class="mb-3 flex flex-wrap items-center gap-2">
          <h3 class="font-semibold text-surface-900 dark:text-surface-0" [id]="'modulo-' + bloque.module">
            <i class="pi {{ bloque.icon }} mr-1.5 text-sm text-primary" aria-hidden="true"></i>{{ bloque.label }}
          </h3>
          <span class="tabular text-sm text-surface-500 dark:text-surface-400"
            >{{ countSelected(bloque) }}/{{ bloque.permisos.length }}</span
          >
          <button
            type="button"
            class="ml-auto text-sm font-medium text-primary hover:underline"
            [attr.aria-describedby]="'modulo-' + bloque.module"
            (click)="marcar(bloque, !todos)"
          >
            {{ todos ? 'Quitar todo' : 'Marcar todo' }}
          </button>
        </header>
        <div class="grid gap-2 sm:grid-cols-2 xl:grid-cols-3">
          @for (permiso of bloque.permisos; track permiso.code) {
            @let checked = marcados().has(permiso.code);
            <label
              class="flex cursor-pointer items-center gap-2.5 rounded-lg border px-3 py-2 {{
                checked
                  ? 'border-primary-300 bg-primary-50 dark:border-primary-400/40 dark:bg-primary-400/10'
                  : 'border-surface-200 hover:bg-surface-50 dark:border-surface-700 dark:hover:bg-surface-800'
              }}"
              [title]="permiso.code"
            >
              <input
                #caja
                type="checkbox"
                class="size-4 shrink-0 accent-primary"
                [checked]="checked"
                (change)="marca.emit({ codes: [permiso.code], on: caja.checked })"
              />
              {{ permLabel(permiso) }}
            </label>
          }
        </div>
      </div>
    }
  `,
  host: { class: 'grid gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PermisosGrid {
  readonly permisos = input.required<readonly Permiso[]>();
  /** The codes that are ticked; some may stand in no block. */
  readonly marcados = input.required<ReadonlySet<string>>();
  readonly marca = output<Marca>();

  /**
   * Depends on the permissions alone, so a tick does not group and sort everything again.
   */
  protected readonly bloques = computed(() => moduleGroups(this.permisos()));
  /**
   * The template reaches only members of the class, hence this field for an imported function.
   */
  protected readonly permLabel = permLabel;

  /**
   * Counts from the block's side, so ticked codes that stand in no block are left out: with
   * 'sos.read' and 'app.vieja' ticked, a block of 'sos.read' and 'sos.update' shows 1/2.
   */
  protected countSelected = ({ permisos }: BloquePermisos): number => permisos.filter(({ code }) => this.marcados().has(code)).length;
  protected allCheckedOfModule = (bloque: BloquePermisos): boolean => this.countSelected(bloque) === bloque.permisos.length;

  /**
   * The button passes the opposite of "all ticked": a block at 1/2 is filled first, and only a
   * full one is cleared. All codes of the block are sent, not just those that change.
   */
  protected marcar({ permisos }: BloquePermisos, on: boolean): void {
    this.marca.emit({ codes: permisos.map(({ code }) => code), on });
  }
}
