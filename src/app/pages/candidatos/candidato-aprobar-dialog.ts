/*
 * Approves a candidate as an employee, with the terms of the contract and the social security
 * entities chosen in one form signal. Each opening moves the starting day on if nobody changed it
 * and loads the catalogues; the other choices stay from the last candidate. On submit, elegidos
 * drops what is empty, and addedOnce first gets a way to check whether the candidate was approved
 * already. Success emits saved, while a refusal is put into words by NO_APROBADO.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { Cargo, CentroCosto, TipoEntidadSS } from '@company/catalogos';
import { Refusals, refusalText } from '@core/api/refusals';
import { addedOnce } from '@core/forms/added-once';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { catalogue } from '@core/lists/catalogue';
import { Messages } from '@core/messages/messages';
import { Opcion } from '@core/names/words';
import { SocialSecurityEntitiesService } from '@pages/configuracion/social-security-entities-service';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { map } from 'rxjs';
import type { Candidato } from './candidato';
import { CandidatosService, DatosDeContratacion } from './candidatos-service';

/** What the backend calls the kinds of contract. */
const CONTRATO_OPCIONES: readonly Opcion[] = [
  { label: 'Indefinido', value: 'indefinido' },
  { label: 'Término fijo', value: 'termino_fijo' },
  { label: 'Obra o labor', value: 'obra_labor' },
  { label: 'Prestación de servicios', value: 'prestacion_servicios' },
  { label: 'Aprendizaje', value: 'aprendizaje' },
];

/**
 * Pairs a field of the form with the kind of entity that fills it; the two names differ for
 * pension ('afp') and caja_compensacion ('caja'). The literal types kept by as const also give
 * opciones its keys.
 */
const AFILIACIONES = [
  { field: 'eps', label: 'EPS', tipo: 'eps' },
  { field: 'arl', label: 'ARL', tipo: 'arl' },
  { field: 'pension', label: 'Pensión', tipo: 'afp' },
  { field: 'cesantias', label: 'Cesantías', tipo: 'cesantias' },
  { field: 'caja_compensacion', label: 'Caja de compensación', tipo: 'caja' },
] as const satisfies readonly { field: keyof DatosDeContratacion; label: string; tipo: TipoEntidadSS }[];

/**
 * Makes all fields present and lets them be null, so the form can hold a field that nobody has
 * filled yet.
 */
type Campos = { [Name in keyof DatosDeContratacion]-?: DatosDeContratacion[Name] | null };

/** Without what wasn't chosen; a salary of 0 was. */
function elegidos(campos: Campos): DatosDeContratacion {
  // Tests for null and '' rather than for truth, which would drop 0 as well: { salario: 0, eps:
  // null, contrato_tipo: 'indefinido' } becomes { salario: 0, contrato_tipo: 'indefinido' }.
  const chosen = Object.entries(campos).filter(([, value]) => value !== null && value !== '');
  return Object.fromEntries(chosen) as unknown as DatosDeContratacion;
}

const NO_APROBADO: Refusals = {
  codes: {
    empleado_ya_existe: 'Esta cédula ya pertenece a un empleado activo.',
    estado_invalido: 'El candidato debe haber cerrado/enviado su formulario antes de aprobarlo.',
  },
  reason: true,
  other: 'No pudimos aprobar al candidato. Inténtalo nuevamente.',
};

/** Hires a candidate. What was chosen for one stays for the next: people are often hired in groups. */
@Component({
  selector: 'mv-candidato-aprobar-dialog',
  imports: [DayField, Field, Fluid, FormDialog, FormsModule, InputText, MoneyField, Select, SelectField],
  templateUrl: './candidato-aprobar-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CandidatoAprobarDialog {
  readonly visible = model(false);
  readonly candidatoId = input<string | null>(null);
  readonly candidatoNombre = input('');
  /** The identifier of the new employee, where the answer names it. */
  readonly saved = output<string>();

  private readonly candidatos = inject(CandidatosService);
  private readonly entidades = inject(SocialSecurityEntitiesService);
  private readonly messages = inject(Messages);
  /**
   * Shared with saving and moved on at each opening, so that an answer can be told to belong to an
   * earlier one.
   */
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);
  /** Once the first answer got lost, the second press would be refused. */
  private readonly unaVez = addedOnce<Candidato>();

  protected readonly cargos = catalogue<Cargo>('/cargos', { limit: 500 });
  protected readonly centrosCosto = catalogue<CentroCosto>('/centros-costo', { limit: 50 });
  protected readonly contratos = [...CONTRATO_OPCIONES];
  protected readonly afiliaciones = AFILIACIONES;

  /** As long as nobody chose another day, people begin on the day on which they are hired: the page may be open since yesterday. */
  private hoy = new Date().toISOString();
  protected readonly form = signal<Campos>({
    cargo_id: null,
    fecha_ingreso: this.hoy,
    contrato_tipo: 'indefinido',
    salario: null,
    centro_costo_ciudad: null,
    eps: null,
    arl: null,
    pension: null,
    cesantias: null,
    caja_compensacion: null,
  });
  /**
   * Passes the current choice along with the kind, so the options are worked out again whenever
   * the form changes.
   */
  protected readonly opciones = computed(() => {
    const campos = this.form();
    const entries = AFILIACIONES.map(({ field, tipo }) => [field, this.entidades.opciones(tipo, campos[field])]);
    return Object.fromEntries(entries) as Record<(typeof AFILIACIONES)[number]['field'], Opcion[]>;
  });

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      // Only visible may set this effect off; signals read by the loads below must not run it
      // again while the dialog is open.
      untracked(() => {
        this.openings.next();
        const ahora = new Date().toISOString();
        // An untouched day still equals hoy. With a page loaded on Monday and the dialog opened on
        // Tuesday, it moves to Tuesday; if somebody had picked Friday, the two differ and Friday
        // stays.
        this.form.update((form) => (form.fecha_ingreso === this.hoy ? { ...form, fecha_ingreso: ahora } : form));
        // Must follow the comparison above: replaced earlier, hoy would no longer match the
        // untouched day, which would then stay old.
        this.hoy = ahora;
        this.cargos.load();
        this.centrosCosto.load();
        this.entidades.cargar();
      });
    });
  }

  protected submit(): void {
    const id = this.candidatoId();
    // Without a candidate or a starting day nothing is sent; the other fields may be empty.
    if (!id || !this.form().fecha_ingreso) return;
    const datos = elegidos(this.form());
    const work = this.unaVez({
      record: id,
      shown: [],
      // A single candidate is read, but addedOnce works on lists, hence the array of one.
      read: () => this.candidatos.get(id).pipe(map(({ item }) => [item])),
      // If the record says 'aprobado' by now, an earlier press did get through and approving again
      // would only be refused.
      isIt: ({ estado }) => estado === 'aprobado',
      add: () => this.candidatos.aprobar(id, datos),
    });
    this.saving.run(work, {
      done: (answer, here) => {
        this.messages.success('Candidato aprobado', 'Se creó el empleado y se activó su acceso al portal.');
        // There may be no answer, or none with an id; listeners then get an empty string and must
        // be ready for it.
        this.saved.emit(answer?.employee_id ?? '');
        // The message and saved come in either case, but the dialog closes only if the answer
        // belongs to the opening that is shown; otherwise it would shut on the next candidate.
        if (here) this.visible.set(false);
      },
      failed: (error) => {
        this.messages.error('No se pudo aprobar', refusalText(NO_APROBADO, error), { life: 5000 });
      },
    });
  }
}
