import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { CentroCosto } from '@company/catalogos';
import { GENEROS } from '@company/empleado';
import { Refusals, refusalText } from '@core/api/refusals';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
import { catalogue } from '@core/lists/catalogue';
import { Messages } from '@core/messages/messages';
import { idOf } from '@core/names/references';
import { opcionesDe, textOf } from '@core/names/words';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { map } from 'rxjs';
import { Candidato, DatosBasicos, DOCUMENTOS_CANDIDATO } from './candidato';
import { CandidatosService } from './candidatos-service';

/** Older records keep documents and phones as numbers. */
const datosDe = (candidato: Candidato | null): DatosBasicos => ({
  doc_tipo: candidato?.doc_tipo || 'cc',
  cedula: textOf(candidato?.cedula),
  nombres: textOf(candidato?.nombres),
  apellidos: textOf(candidato?.apellidos),
  email: textOf(candidato?.email),
  telefono_inicial: textOf(candidato?.telefono_inicial),
  centro_costo_id: idOf(candidato?.centro_costo_id),
  genero: candidato?.genero ?? null,
});

/** Whether everything that is asked for is there. */
export function estaCompleto({ cedula, nombres, apellidos, email, telefono_inicial, centro_costo_id, genero }: DatosBasicos): boolean {
  return [cedula, nombres, apellidos, email, telefono_inicial].every((text) => text.trim()) && !!centro_costo_id && !!genero;
}

const CODES = {
  candidato_duplicado: 'Ya existe un candidato vigente con esta cédula.',
  empleado_ya_existe: 'Esta cédula ya pertenece a un empleado activo.',
  estado_invalido: 'El candidato ya fue aprobado o rechazado; no se pueden editar sus datos.',
};
const NO_GUARDADO: Refusals = { codes: CODES, reason: true, other: 'No pudimos guardar los cambios. Inténtalo de nuevo.' };
const NO_CREADO: Refusals = { codes: CODES, reason: true, other: 'No pudimos crear el candidato. Revisa los datos e inténtalo de nuevo.' };

/** Registers a candidate, who then gets a mail with access to the portal, or corrects what was registered. */
@Component({
  selector: 'mv-candidato-create-dialog',
  imports: [DocumentField, Field, Fluid, FormDialog, FormsModule, InputText, Select, SelectField],
  templateUrl: './candidato-create-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CandidatoCreateDialog {
  readonly visible = model(false);
  /** Whose data are corrected; without one, a new candidate is created. */
  readonly candidato = input<Candidato | null>(null);
  readonly saved = output();

  private readonly candidatos = inject(CandidatosService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);

  protected readonly centrosCosto = catalogue<CentroCosto>('/centros-costo', { limit: 100 });
  protected readonly documentos = opcionesDe(DOCUMENTOS_CANDIDATO);
  protected readonly generos = opcionesDe(GENEROS);

  /** Of this opening: a reload of the list changes neither. */
  protected readonly editado = signal<Candidato | null>(null);
  protected readonly form = signal(datosDe(null));
  private antes = datosDe(null);
  protected readonly completo = estaCompleto;

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.openings.next();
        this.centrosCosto.load();
        this.editado.set(this.candidato());
        this.antes = datosDe(this.candidato());
        this.form.set({ ...this.antes });
      });
    });
  }

  protected submit(): void {
    const datos = { ...this.form() };
    const candidato = this.editado();
    if (!estaCompleto(datos)) return;
    const request = candidato
      ? saveWhole({
          record: candidato._id,
          read: () => this.candidatos.get(candidato._id).pipe(map(({ item }) => datosDe(item))),
          before: this.antes,
          after: datos,
          write: (whole) => this.candidatos.updateBasic(candidato._id, whole),
        })
      : this.candidatos.create(datos);
    this.saving.run(request, {
      done: (_, here) => {
        const [summary, detail] = candidato
          ? ['Datos actualizados', 'Los datos del candidato se guardaron correctamente.']
          : ['Candidato creado', `Se envió el correo de acceso a ${datos.email}.`];
        this.messages.success(summary, detail, { life: 4500 });
        this.saved.emit();
        if (here) this.visible.set(false);
      },
      failed: (error) => {
        const detail = refusalText(candidato ? NO_GUARDADO : NO_CREADO, error);
        this.messages.error(candidato ? 'No se guardó' : 'No se pudo crear', detail, { life: 5000 });
      },
    });
  }
}
