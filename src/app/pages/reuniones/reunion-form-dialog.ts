/*
 * Lets a meeting be planned or changed in a dialog. `recordForm` holds what is typed and is given
 * the steps special to meetings: the check, the request body and the calls to the service. The
 * chosen cost centre goes into `alcance`, which makes `empleados` load. The job titles, the
 * search, the selection and the final check all work on that list.
 */
import { ChangeDetectionStrategy, Component, effect, inject, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { CentroCosto, TipoEvento } from '@company/catalogos';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { askedFirst } from '@core/forms/asked-first';
import { recordForm } from '@core/forms/record-form';
import { latest } from '@core/lists/latest';
import { alphabetically } from '@core/names/alphabet';
import { initialsOf } from '@core/names/initials';
import { fullNameOf } from '@core/names/references';
import { Opcion } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { FormDialog } from '@shared/page/form-dialog';
import { Identity } from '@shared/page/identity';
import { NoLeido } from '@shared/page/no-leido';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { SelectField } from '@shared/fields/select-field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Checkbox } from 'primeng/checkbox';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { Observable } from 'rxjs';
import { PersonasLista } from './personas-lista';
import {
  ALL,
  Audiencia,
  COLOR_BASE,
  COLORES,
  Convocado,
  convocadosCount,
  cuerpoDe,
  faltaEnReunion,
  Reunion,
  reunionEditable,
  ReunionForm,
  reunionNueva,
} from './reunion';
import { ReunionesService } from './reuniones-service';

/**
 * Changing the audience need not clear the picks of the other kinds: `cuerpoDe` sends only the ids
 * that belong to the chosen one.
 */
const AUDIENCIAS: readonly { value: Audiencia; label: string; icon: string }[] = [
  { value: 'todos', label: 'Todos', icon: 'pi-users' },
  { value: 'cargos', label: 'Por cargo', icon: 'pi-id-card' },
  { value: 'seleccion', label: 'Selección', icon: 'pi-check-square' },
];

/** Plans a meeting: what, when, where, and who of a cost centre or of the whole company is called. */
@Component({
  selector: 'mv-reunion-form',
  imports: [
    ...[CapitalizePipe, Checkbox, DayField, FailedPanel, Field, Fluid, FormDialog, FormsModule, Identity],
    ...[InputText, MultiSelectField, NoLeido, PersonasLista, SelectField, Textarea],
  ],
  templateUrl: './reunion-form-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReunionFormDialog {
  /** What the calendar shows is no longer what is stored. */
  readonly changed = output();

  private readonly api = inject(ApiService);
  private readonly reuniones = inject(ReunionesService);

  protected readonly reunion = recordForm<Reunion, ReunionForm>({
    // Today from 8:00 to 9:00, when no day or hour was clicked.
    blank: () => reunionNueva(new Date(), 8),
    editable: reunionEditable,
    check: (form) => {
      const finding = faltaEnReunion(form, this.empleados.value() ?? []);
      return finding ? ['Revisa el formulario', finding] : null;
    },
    create: (form) => this.reuniones.create(cuerpoDe(form)),
    rows: (form) => this.reuniones.delDia(form.fecha),
    update: (id, form) => this.reuniones.update(id, cuerpoDe(form)),
    // The return type is spelled out because this function reads `this.reunion` inside the
    // initializer of `reunion`, whose type would otherwise depend on itself.
    stored: (): Observable<Reunion> => this.reuniones.stored(this.editando(), this.reunion.form().fecha),
    written: ['descripcion'],
    together: [
      ['fecha', 'horaInicio', 'horaFin', 'finLejano'],
      ['centro_costo_id', 'audiencia'],
    ],
    asked: askedFirst<ReunionForm>({
      // Puts the whole schedule into words, such as "2026-03-02, 08:00 a 09:00". Empty parts drop
      // out with their separators: without an end it reads "2026-03-02, 08:00".
      fecha: ({ fecha, horaInicio, horaFin }) => [fecha, [horaInicio, horaFin].filter(Boolean).join(' a ')].filter(Boolean).join(', '),
    }),
    created: ['Listo', 'Reunión agendada.'],
    updated: ['Listo', 'Reunión actualizada.'],
    notSaved: { other: 'No fue posible guardar la reunión.' },
    changed: () => {
      this.changed.emit();
    },
  });

  protected readonly tipos = latest({
    load: () => this.api.list<Partial<ListAnswer<TipoEvento>>>('/tipos-evento', { limit: 200 }),
  });
  protected readonly centros = latest({
    load: () => this.api.list<Partial<ListAnswer<CentroCosto>>>('/centros-costo', { limit: 200, sort: 'label', order: 'asc' }),
  });

  /** The chosen cost centre, or the whole company; its employees come from there. */
  private readonly alcance = signal<string | null>(null);
  /**
   * `convocables` is handed over detached from its service, so it must work without being called
   * on it.
   */
  protected readonly empleados = latest({ of: this.alcance, load: this.reuniones.convocables });
  protected readonly empSearch = signal('');

  protected readonly audiencias = AUDIENCIAS;
  protected readonly colores = COLORES;
  protected readonly colorBase = COLOR_BASE;
  protected readonly convocadosCount = convocadosCount;
  protected readonly nombre = fullNameOf;

  constructor() {
    effect(() => {
      // Only `visible` is tracked. If the form were too, every pick or typed letter would run this
      // again and wipe the search. Opening takes the scope of the meeting at hand; closing sets it
      // to null.
      const scope = this.reunion.visible() ? untracked(this.reunion.form).centro_costo_id : null;
      untracked(() => {
        this.alcance.set(scope);
        this.empSearch.set('');
      });
    });
  }

  /**
   * The end is proposed one hour later. From 23:00 that is 00:00 of the next day, which the form
   * keeps in `finLejano`.
   */
  create(dia: Date, hora: number): void {
    this.reunion.create(reunionNueva(dia, hora));
  }

  edit(reunion: Reunion): void {
    this.reunion.edit(reunion);
  }

  /**
   * For `stored`, which makes sense only for a meeting that exists already. Without a record it
   * throws rather than ask for nothing.
   */
  private editando(): Reunion {
    const reunion = this.reunion.record();
    if (!reunion) throw new Error('No meeting is being edited');
    return reunion;
  }

  protected tiposEvento(): TipoEvento[] {
    // Only an explicit false hides a kind; one without the field counts as active.
    return (this.tipos.value()?.items ?? []).filter(({ activo }) => activo !== false);
  }

  protected ccOptions(): Opcion[] {
    const activos = (this.centros.value()?.items ?? []).filter(({ activo }) => activo !== false);
    // Until the centres have arrived the list is empty, so "toda la empresa" does not stand there
    // as if it were the only choice.
    return this.centros.value()
      ? [{ label: 'Todos (toda la empresa)', value: ALL }, ...activos.map(({ _id, label }) => ({ label, value: _id }))]
      : [];
  }

  protected onCcChange(centro_costo_id: string | null): void {
    // The picked titles and employees belong to the former scope, so they go in the same patch
    // that changes it.
    this.reunion.patch({ centro_costo_id, cargo_ids: [], empleado_ids: [] });
    // Has to be set by hand, because the effect above does not follow the form.
    this.alcance.set(centro_costo_id);
  }

  protected cargoOptions(empleados: readonly Convocado[]): Opcion[] {
    // The map leaves one entry per title id: ten people with the same `cargo_id` make one option.
    // Whoever has no id is left out, as no title could call them; an id with an empty name still
    // shows, as "Sin nombre".
    const cargos = new Map(empleados.flatMap(({ cargo_id, cargo }) => (cargo_id ? [[cargo_id, cargo || 'Sin nombre']] : [])));
    return [...cargos].map(([value, label]) => ({ value, label })).sort((a, b) => alphabetically(a.label, b.label));
  }

  protected filteredEmployees(empleados: readonly Convocado[]): readonly Convocado[] {
    const query = this.empSearch().trim().toLowerCase();
    if (!query) return empleados;
    // Name, document and title are joined into one text, so a search may run from one into the
    // next. An absent field counts as empty.
    return empleados.filter((empleado) =>
      `${fullNameOf(empleado, '')} ${empleado.cedula ?? ''} ${empleado.cargo ?? ''}`.toLowerCase().includes(query),
    );
  }

  protected toggleEmp({ empleado_ids }: ReunionForm, id: string): void {
    // Builds a new array instead of changing the form's own: with a and b picked, toggling a
    // leaves b, and toggling it again gives b, a.
    this.reunion.patch({ empleado_ids: empleado_ids.includes(id) ? empleado_ids.filter((other) => other !== id) : [...empleado_ids, id] });
  }

  /** Those that the search has found, and nobody else. */
  protected selectAll(empleados: readonly Convocado[]): void {
    // Replaces the selection instead of adding to it: picks that the search does not show are
    // lost. With an empty search everybody is picked.
    this.reunion.patch({ empleado_ids: this.filteredEmployees(empleados).map(({ employee_id }) => employee_id) });
  }

  /**
   * For titles and single employees the text asks for a pick as long as the list is empty, the
   * same state that `faltaEnReunion` refuses.
   */
  protected audienciaDesc({ audiencia, cargo_ids, empleado_ids }: ReunionForm): string {
    if (audiencia === 'todos') return 'Todos los empleados activos del centro de costo.';
    if (audiencia === 'cargos') return cargo_ids.length ? 'Empleados de los cargos seleccionados.' : 'Selecciona al menos un cargo.';
    return empleado_ids.length ? 'Empleados seleccionados manualmente.' : 'Marca los empleados a convocar.';
  }

  protected ini({ nombres, apellidos }: Convocado): string {
    return initialsOf([nombres, apellidos]);
  }
}
