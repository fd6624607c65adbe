/*
 * Lists the processes, opens one in a dialog and starts new ones. The backend does the filtering
 * and searching, and the list is read again on a live event, on a change reported by the open
 * process and after a creation. ProcesoAbierto and Reglamento are provided by the component
 * itself, so that its children can inject the same instances, which live as long as the page.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { wholeList } from '@core/lists/whole-list';
import { reloadOn } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { of } from 'rxjs';
import { DisciplinarioService, ProcesoNuevo } from './disciplinario-service';
import { NormasDialog } from './normas-dialog';
import { FILTRO_ESTADOS, marcaProceso } from './proceso-disciplinario';
import { ProcesoAbierto } from './proceso/proceso-abierto';
import { ProcesoDialog } from './proceso/proceso-dialog';
import { Reglamento } from './reglamento';

/** Disciplinary processes: who is charged with what, and how far each has come. */
@Component({
  selector: 'mv-disciplinario',
  imports: [
    ...[LIST_PAGE, Button, DayField, DiaPipe, EmployeeSelect, FechaPipe, Field, Fluid, FormDialog, FormsModule],
    ...[NormasDialog, ProcesoDialog, Select, Textarea],
  ],
  providers: [ProcesoAbierto, Reglamento],
  templateUrl: './disciplinario-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DisciplinarioPage {
  private readonly api = inject(DisciplinarioService);
  private readonly messages = inject(Messages);
  /**
   * Taken off its object and later called as `this.err`, so it must not rely on Reglamento being
   * its `this`.
   */
  private readonly err = inject(Reglamento).err;
  protected readonly abierto = inject(ProcesoAbierto);
  protected readonly puedeConfig = inject(AuthService).hasPermission('disciplinario.config');

  protected readonly estados = [...FILTRO_ESTADOS];
  protected readonly lista = wholeList({
    search: 'backend',
    filters: { estado: 'abiertos' },
    load: (_, { search, filters }) => this.api.listar({ ...filters, q: search }),
    onError: (error) => {
      this.err(error, 'No se pudieron cargar los procesos');
    },
  });
  protected readonly kpis = computed(() => this.lista.answer()?.kpis);

  protected readonly nuevo = dialogForm<ProcesoNuevo>(() => ({ employee_id: null, hechos: '' }));
  private readonly unaVez = createdOnce<ProcesoNuevo>(this.nuevo.openings);
  protected readonly verNormas = signal(false);

  protected readonly marca = marcaProceso;

  constructor() {
    reloadOn(['disciplinario:changed'], this.lista.reload, { after: 400 });
    // takeUntilDestroyed without an argument needs an injection context, so this has to stay in
    // the constructor or a field.
    this.abierto.cambios.pipe(takeUntilDestroyed()).subscribe(this.lista.reload);
  }

  protected crear(): void {
    const nuevo = this.nuevo.form();
    // Blanks alone don't count as facts, but the text is passed on as it was typed.
    if (!nuevo.employee_id || !nuevo.hechos.trim()) {
      this.messages.warn('Escoja el trabajador y describa los hechos');
      return;
    }
    const creacion = this.unaVez(nuevo, {
      create: this.api.crear,
      shown: this.lista.all(),
      // Asks for the list without the filter and search of the screen, so that a process they
      // would hide can be found too.
      find: ({ hechos }, shown) => this.api.listar({}).pipe(asSent({ hechos }, shown)),
      stands: (id) => of<string | undefined>(id),
      // A process that gets replaced is annulled with a reason, not deleted.
      remove: (id) => this.api.anular(id, 'Se abrió de nuevo, corregido'),
    });
    this.nuevo.save(creacion, {
      // The list is reloaded in any case, but the new process opens only if `here` is true and
      // there is an id.
      done: (id, here) => {
        this.messages.success('Proceso abierto');
        this.lista.reload();
        if (here && id) this.abierto.abrir(id);
      },
      failed: (error) => {
        this.err(error);
      },
    });
  }
}
