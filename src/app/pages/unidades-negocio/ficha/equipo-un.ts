/*
 * Lists the guards, the doorkeepers and the active technology of one site, all derived from the
 * single site record that is passed in. People may arrive as full records or as bare identifiers;
 * a helper below the class keeps the records, and the lists and their counts are built from what
 * remains. Nothing is fetched or changed here, so a new record from the parent is what updates the
 * view.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { Empleado } from '@company/empleado';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { initialsOf } from '@core/names/initials';
import { fullNameOf, recordOf, Ref } from '@core/names/references';
import { mediosActivos } from '../medios-un';
import { PersonaUn } from '../persona-un';

/** Who works at a site, and the technology there. */
@Component({
  selector: 'mv-un-equipo',
  imports: [PersonaUn],
  template: `
    @for (
      grupo of [
        { titulo: 'Ronderos', personas: ronderos(), vacio: 'Sin ronderos asignados.' },
        { titulo: 'Porteros', personas: porteros(), vacio: 'Sin porteros asignados.' },
      ];
      track grupo.titulo
    ) {
      <section class="card p-4 sm:p-5">
        <h2 class="mb-3 text-base font-semibold">{{ grupo.titulo }} ({{ grupo.personas.length }})</h2>
        @for (persona of grupo.personas; track persona._id) {
          <mv-persona-un class="py-2" [persona]="persona" [name]="nombre(persona)" [initials]="initials(persona)" />
        } @empty {
          <p class="text-surface-500 italic dark:text-surface-400">{{ grupo.vacio }}</p>
        }
      </section>
    }
    <section class="card p-4 sm:p-5 lg:col-span-2">
      <h2 class="mb-3 text-base font-semibold">Medios tecnológicos</h2>
      <div class="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
        @for (medio of mediosActivosVer(); track $index) {
          <div class="tile items-start">
            <i class="pi {{ medio.icon }} mt-0.5 text-lg text-primary" aria-hidden="true"></i>
            <div class="min-w-0 flex-1">
              <div class="flex items-center justify-between gap-2 font-medium">
                {{ medio.label }}
                @if ((medio.cantidad ?? 0) > 0) {
                  <span class="pill tabular">{{ medio.cantidad }}</span>
                }
              </div>
              @if (medio.obs) {
                <p class="mt-0.5 text-sm text-surface-500 dark:text-surface-400">{{ medio.obs }}</p>
              }
            </div>
          </div>
        } @empty {
          <p class="col-span-full text-surface-500 italic dark:text-surface-400">
            Esta UN no tiene medios tecnológicos registrados. Editá la hoja de vida para agregarlos.
          </p>
        }
      </div>
    </section>
  `,
  host: { class: 'grid grid-cols-1 gap-4 lg:grid-cols-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EquipoUn {
  readonly un = input.required<UnidadNegocio>();

  /**
   * The heading counts this filtered list: with one full record and one bare identifier it says 1,
   * not 2. With no full record at all, the text for an empty list appears.
   */
  protected readonly ronderos = computed(() => embebidos(this.un().ronderos));
  protected readonly porteros = computed(() => embebidos(this.un().porteros));
  /**
   * The template tracks these by position, so a row has no identity of its own when the list
   * changes.
   */
  protected readonly mediosActivosVer = computed(() => mediosActivos(this.un().medios_tecnologicos));
  /**
   * An arrow function rather than a computed, because the template calls it with a different
   * person for each row.
   */
  protected readonly nombre = (persona: Empleado): string => fullNameOf(persona, '');
  /**
   * An empty name counts as missing too, because of ||. With nombres '' and apellidos 'Ruiz',
   * initialsOf gets ['M', 'Ruiz'], so it is handed two non-empty parts in any case.
   */
  protected readonly initials = ({ nombres, apellidos }: Empleado): string => initialsOf([nombres || 'M', apellidos || 'V']);
}

/** Of a bare identifier there is nothing to show. */
const embebidos = (refs: readonly Ref<Empleado>[] | undefined): Empleado[] => (refs ?? []).flatMap((ref) => recordOf(ref) ?? []);
