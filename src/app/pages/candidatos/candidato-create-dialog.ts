/*
 * Registers a new candidate or corrects the data of an existing one, with the same form for both.
 * registroDe turns the candidate, or null, into form values, and the _id among them decides in
 * submit which way is taken. A correction is merged with the record as stored; a creation goes
 * through createdOnce, which can find and update what an earlier attempt left behind. Both end in
 * the same save, which emits saved on success and also after a failure that may have stored
 * something.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { CentroCosto } from '@company/catalogos';
import { GENEROS } from '@company/empleado';
import { Refusals, refusalText } from '@core/api/refusals';
import { createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { mayBeStored } from '@core/forms/lost-answers';
import { catalogue } from '@core/lists/catalogue';
import { Messages } from '@core/messages/messages';
import { mismoDocumento } from '@core/names/documents';
import { idOf } from '@core/names/references';
import { opcionesDe, textOf } from '@core/names/words';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { map, Observable, switchMap } from 'rxjs';
import { Candidato, DatosBasicos, DOCUMENTOS_CANDIDATO } from './candidato';
import { CandidatosService } from './candidatos-service';

/** With the identifier of who is registered already. */
interface Registro extends DatosBasicos {
  /**
   * Present only for a correction: registroDe adds the key only when there is a candidate.
   */
  _id?: string;
}

/** Older records keep documents and phones as numbers. */
const registroDe = (candidato: Candidato | null): Registro => ({
  ...(candidato && { _id: candidato._id }),
  doc_tipo: candidato?.doc_tipo || 'cc',
  cedula: textOf(candidato?.cedula),
  nombres: textOf(candidato?.nombres),
  apellidos: textOf(candidato?.apellidos),
  email: textOf(candidato?.email),
  telefono_inicial: textOf(candidato?.telefono_inicial),
  centro_costo_id: idOf(candidato?.centro_costo_id),
  genero: candidato?.genero ?? null,
});

/**
 * Takes _id out of the body, since it already travels as the id argument of updateBasic.
 */
const sinId = ({ _id: _, ...datos }: Registro): DatosBasicos => datos;

/** Whether everything that is asked for is there. */
export function estaCompleto({ cedula, nombres, apellidos, email, telefono_inicial, centro_costo_id, genero }: DatosBasicos): boolean {
  // Blanks alone don't count: a nombres of '  ' trims to '' and makes the whole answer false. The
  // kind of document isn't checked, as registroDe falls back to 'cc'. The fields must be strings
  // for trim, which is why registroDe passes them through textOf.
  return [cedula, nombres, apellidos, email, telefono_inicial].every((text) => text.trim()) && !!centro_costo_id && !!genero;
}

const CODES = {
  candidato_duplicado: 'Ya existe un candidato vigente con esta cédula.',
  empleado_ya_existe: 'Esta cédula ya pertenece a un empleado activo.',
  estado_invalido: 'El candidato ya fue aprobado o rechazado; no se pueden editar sus datos.',
};
/**
 * Shares its codes with NO_CREADO; the two differ only in the sentence for other failures.
 */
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
  /**
   * The starting values are given as a function, so they can be taken from the candidate of the
   * moment rather than the one at construction, when the input isn't set yet.
   */
  protected readonly registro = dialogForm(() => registroDe(this.candidato()), { visible: this.visible });
  private readonly crear = createdOnce<Registro>(this.registro.openings);

  protected readonly centrosCosto = catalogue<CentroCosto>('/centros-costo', { limit: 100 });
  protected readonly documentos = opcionesDe(DOCUMENTOS_CANDIDATO);
  protected readonly generos = opcionesDe(GENEROS);
  protected readonly completo = estaCompleto;

  constructor() {
    // The cost centres are loaded when the dialog shows, not with the page; untracked keeps
    // signals read by load from setting the effect off again.
    effect(() => {
      if (this.visible()) untracked(this.centrosCosto.load);
    });
  }

  protected submit(): void {
    // Taken before the request, so the success message names the address that was sent even if the
    // form has changed by then.
    const { _id, email } = this.registro.form();
    const { candidatos } = this;
    // Used by both ways: for a correction, and for a candidate that an earlier attempt had already
    // created.
    const update = (id: string, datos: Registro): Observable<unknown> => candidatos.updateBasic(id, sinId(datos));
    const work = _id
      ? this.registro.merged({
          // The stored record goes through registroDe too, so it has the shape of the form and a
          // number kept as a phone doesn't look like a change.
          read: () => candidatos.get(_id).pipe(map(({ item }) => registroDe(item))),
          write: (whole) => update(_id, whole),
        })
      : this.crear(this.registro.form(), {
          create: candidatos.create,
          find: ({ cedula, email }) =>
            candidatos
              .list({ search: cedula, limit: 20 })
              .pipe(
                map(
                  ({ items }) =>
                    items.find(
                      (one) =>
                        one.estado === 'creado' && one.email?.toLowerCase() === email.toLowerCase() && mismoDocumento(one.cedula, cedula),
                    )?._id,
                ),
              ),
          // The address may have been corrected meanwhile.
          update: (id, datos) => update(id, datos).pipe(switchMap(() => candidatos.reenviarCorreo(id))),
        });
    this.registro.save(work, {
      done: () => {
        const [summary, detail] = _id
          ? ['Datos actualizados', 'Los datos del candidato se guardaron correctamente.']
          : ['Candidato creado', `Se envió el correo de acceso a ${email}.`];
        this.messages.success(summary, detail, { life: 4500 });
        this.saved.emit();
      },
      failed: (error) => {
        // The same refusal reads differently by case only where no code applies: a correction
        // speaks of changes, a creation of the candidate.
        const detail = refusalText(_id ? NO_GUARDADO : NO_CREADO, error);
        this.messages.error(_id ? 'No se guardó' : 'No se pudo crear', detail, { life: 5000 });
        // After a lost answer the record may exist although the save failed, so listeners are told
        // as if it had succeeded, while the error message stays.
        if (mayBeStored(error)) this.saved.emit();
      },
    });
  }
}
