/*
 * Assigns people to three role lists in the form store and shows them by name. The form holds
 * nothing but ids; the ids of all three lists are gathered into one request, and its answer
 * becomes a map from which the template draws the people. Adding and removing change just the id
 * lists, and the names follow from there.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, computed, inject, Injector } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { Questions } from '@core/messages/questions';
import { capitalizePersonName } from '@core/names/capitalize';
import { initialsOf } from '@core/names/initials';
import { fullNameOf } from '@core/names/references';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { FailedPanel } from '@shared/page/failed-panel';
import { RowAction } from '@shared/page/row-action';
import { Persona, PersonaUn } from '../persona-un';
import { MediosForm } from './medios-form';
import { UnFormStore } from './un-form-store';

/**
 * `lista` is both the key of the list in the form and the plural used in the texts, so it has to
 * match the form's property name.
 */
const ROLES = [
  { lista: 'ronderos', titulo: 'Ronderos', uno: 'rondero', icon: 'pi-shield' },
  { lista: 'porteros', titulo: 'Porteros', uno: 'portero', icon: 'pi-key' },
  { lista: 'supervisores', titulo: 'Supervisores', uno: 'supervisor', icon: 'pi-verified' },
] as const;
type Rol = (typeof ROLES)[number];

/** Who may work at a site, in three lists, and the technology there. */
@Component({
  selector: 'mv-un-equipo-tab',
  imports: [EmployeeSelect, FailedPanel, FormsModule, MediosForm, PersonaUn, RowAction],
  template: `
    <h3 class="form-heading">Equipo asignado</h3>
    <p class="section-note">Define quién puede operar la UN. Estos roles vienen del catálogo de usuarios.</p>
    @if (users.state() === 'failed') {
      <mv-failed-panel text="No fue posible cargar los nombres del equipo." [of]="users" />
    }
    <div class="mb-8 grid grid-cols-1 gap-4 min-[900px]:grid-cols-2">
      @for (rol of roles; track rol.lista) {
        @let ids = store.form()[rol.lista];
        <section class="rounded-xl border border-surface-200 p-4 dark:border-surface-800">
          <h4 class="mb-3 flex items-center gap-2 font-semibold">
            <i class="pi {{ rol.icon }} text-primary" aria-hidden="true"></i>{{ rol.titulo }}
            <span class="pill tabular ml-auto">{{ ids.length }}</span>
          </h4>
          <mv-employee-select
            #caja
            [placeholder]="'Buscar ' + rol.uno + ' por nombre o cédula…'"
            [showClear]="false"
            [ngModel]="null"
            (ngModelChange)="addToTeam(rol, $event, caja)"
          />
          @for (id of ids; track id) {
            @if (personas().get(id); as persona) {
              <mv-persona-un class="mt-3" documentLabel="CC " [persona]="persona" [name]="nombre(persona)" [initials]="initials(persona)">
                <button
                  mvRowAction="pi-times"
                  title="Quitar del equipo"
                  [ariaLabel]="'Quitar a ' + nombre(persona)"
                  (click)="removeFromTeam(rol, id)"
                ></button>
              </mv-persona-un>
            }
          } @empty {
            <p class="mt-4 text-center text-sm text-surface-500 dark:text-surface-400">
              <i class="pi pi-user-plus mr-1.5" aria-hidden="true"></i>Aún no hay {{ rol.lista }} asignados.
            </p>
          }
        </section>
      }
    </div>
    <mv-un-medios-form />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EquipoTab {
  protected readonly store = inject(UnFormStore);
  private readonly api = inject(ApiService);
  private readonly questions = inject(Questions);
  /**
   * Kept because `addToTeam` runs from an event, outside an injection context, where
   * `afterNextRender` needs an injector passed to it.
   */
  private readonly injector = inject(Injector);

  protected readonly roles = ROLES;

  /**
   * One string instead of an array, because a computed compares results by value for strings: a
   * form change that leaves the ids alone gives an equal result and causes no new request.
   * Duplicates go, so ronderos a, b and supervisores b, c give 'a,b,c'.
   */
  private readonly ids = computed(() => {
    const { ronderos, porteros, supervisores } = this.store.form();
    return [...new Set([...ronderos, ...porteros, ...supervisores])].join(',');
  });
  protected readonly users = latest({
    // With nobody assigned the joined string is empty and becomes null, so no empty id list is
    // asked for.
    of: () => this.ids() || null,
    load: (ids) => this.api.list<{ items?: Persona[] }>('/employees/by-ids', { ids }),
    keep: true,
  });
  /**
   * An id whose person isn't in the answer has no entry and therefore no card in the template,
   * although the count beside the role's title includes it.
   */
  protected readonly personas = computed(() => new Map((this.users.value()?.items ?? []).map((persona) => [persona._id, persona])));

  /**
   * Accepts undefined because `removeFromTeam` may look up somebody whose record hasn't been
   * loaded.
   */
  protected readonly nombre = (persona: Persona | undefined): string => capitalizePersonName(fullNameOf(persona, ''));
  protected readonly initials = ({ nombres, apellidos }: Persona): string => initialsOf([nombres, apellidos]);

  protected addToTeam({ lista }: Rol, id: string | null, box: EmployeeSelect): void {
    if (!id) return;
    const ids = this.store.form()[lista];
    // Checks this list alone, so one person may hold several roles. Within a list ids must stay
    // unique, as the template tracks its rows by them.
    if (!ids.includes(id)) this.store.form.update((form) => ({ ...form, [lista]: [...ids, id] }));
    // Empty for the next one, once it has shown this one.
    afterNextRender(
      () => {
        // Written to the control directly: the template binds `ngModel` to a constant null, which
        // doesn't change after a pick, so Angular would not clear the box by itself.
        box.writeValue(null);
      },
      { injector: this.injector },
    );
  }

  protected async removeFromTeam({ lista, uno }: Rol, id: string): Promise<void> {
    // The question still reads well when no name is known.
    const nombre = this.nombre(this.personas().get(id)) || 'este usuario';
    const sure = await this.questions.ask({
      header: `Quitar ${uno}`,
      message: `¿Seguro que deseas quitar a "${nombre}" del equipo de ${lista}? Podrás volver a agregarlo desde el buscador.`,
      icon: 'pi-user-minus',
      accept: 'Sí, quitar',
      danger: true,
    });
    // Filters the list as it is after the answer, not as it was when the question opened. The
    // person stays in the other two lists if they are there.
    if (sure) this.store.form.update((form) => ({ ...form, [lista]: form[lista].filter((other) => other !== id) }));
  }
}
