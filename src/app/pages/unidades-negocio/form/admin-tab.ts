/*
 * Edits the contact person inside the shared form store and, for a site that already has an id,
 * lists the earlier changes to that contact. The inputs write straight into the
 * `administrador_externo` object of the store's form, so this tab keeps no copy and has no save
 * step of its own. The history is separate, read-only data: it is loaded by the site's id and
 * passes through loading, failed and loaded states in the template.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { latest } from '@core/lists/latest';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { UnService } from '../un-service';
import { UnFormStore } from './un-form-store';

/** The client's contact person, and who it was before. */
@Component({
  selector: 'mv-un-admin-tab',
  imports: [CapitalizePipe, FailedPanel, FechaPipe, Field, Fluid, FormsModule, InputText],
  template: `
    @let admin = store.form().administrador_externo;
    <h3 class="form-heading">Administrador externo</h3>
    <p class="section-note">Persona de contacto en la UN — recibe los reportes semanales y las encuestas trimestrales por correo.</p>
    <p-fluid class="form-pairs">
      <mv-field label="Nombre"><input pInputText [(ngModel)]="admin.nombre" /></mv-field>
      <mv-field label="Correo"
        ><input pInputText type="email" placeholder="administrador@empresa.com" [(ngModel)]="admin.email"
      /></mv-field>
      <mv-field label="Teléfono"><input pInputText type="tel" placeholder="+57 300 000 0000" [(ngModel)]="admin.telefono" /></mv-field>
    </p-fluid>

    @if (store.unId()) {
      <h3 class="form-heading mt-7">Historial de cambios</h3>
      <p class="section-note">Cambios anteriores en este campo: quién entró, quién salió, cuándo y por quién.</p>
      @if (historial.state() === 'loading') {
        <div class="animate-pulse space-y-3" role="status" aria-label="Cargando">
          @for (bar of [1, 2, 3]; track bar) {
            <div class="h-12 rounded-lg bg-surface-100 dark:bg-surface-800"></div>
          }
        </div>
      } @else if (historial.state() === 'failed') {
        <mv-failed-panel text="No fue posible cargar el historial del administrador." [of]="historial" />
      } @else {
        @for (cambio of historial.value()?.items; track cambio._id) {
          <div class="border-b border-surface-200 py-2.5 last:border-0 dark:border-surface-800">
            <p>{{ cambio.descripcion }}</p>
            <p class="text-xs text-surface-500 dark:text-surface-400">
              {{ cambio.created_at | mvDate }}
              @if (cambio.actor_nombre) {
                · por <b>{{ cambio.actor_nombre | mvCapitalize }}</b>
              }
            </p>
          </div>
        } @empty {
          <p class="text-surface-500 italic dark:text-surface-400">Aún no hay cambios registrados para el administrador externo.</p>
        }
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdminTab {
  /**
   * The template's two-way bindings change the nested object in place, without replacing the form
   * object. Code that relies on a new form reference won't notice such typing.
   */
  protected readonly store = inject(UnFormStore);
  private readonly un = inject(UnService);

  /** Read when this tab is first looked at. */
  protected readonly historial = latest({
    // Follows the store's id. The template hides the whole history section while there is none, as
    // for a site that is still being created.
    of: () => this.store.unId(),
    // The template prints the returned items as they come, in the order received and with no
    // filter of its own. What appears under the heading is therefore decided by the arguments
    // given here.
    load: (id) => this.un.history(id, 30, 'admin_externo_actualizado'),
  });
}
