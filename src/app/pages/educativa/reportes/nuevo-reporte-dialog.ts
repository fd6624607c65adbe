/*
 * Registers a report that staff take down for somebody else. The form holds everything flat; on
 * saving, the details of the person are split off into `reportante` and the rest goes as the
 * report itself. Choosing a school loads its campuses, and ticking the minor clears identity and
 * contact. After success the tracking key is shown and `registrado` tells the parent.
 */
import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { friendlyHttpError } from '@core/api/http-errors';
import { dialogForm } from '@core/forms/dialog-form';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Opcion, opcionesDe } from '@core/names/words';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { MomentField } from '@shared/fields/moment-field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { EducativaService } from '../educativa-service';
import { NoLeido } from '@shared/page/no-leido';
import { CANALES_DE_REGISTRO, ROLES_REPORTANTE } from '../reporte-educativo';
import { estaActivo, TipoHecho } from '../tipo-hecho';

/**
 * Counted without the spaces at either end.
 */
const LARGO_MINIMO = 15;

/**
 * A function and not a constant, so that `fecha_hecho` is the moment of the call and no form
 * shares its object with another. A report starts as anonymous and with minors involved; both have
 * to be unticked deliberately.
 */
const nuevoVacio = () => ({
  institucion_id: null as string | null,
  un_id: null as string | null,
  tipo_hecho_id: null as string | null,
  canal: 'telefono',
  descripcion: '',
  lugar: '',
  fecha_hecho: new Date().toISOString() as string | null,
  en_curso: false,
  hay_arma: false,
  hay_lesionados: false,
  involucra_menores: true,
  rol: null as string | null,
  es_menor: false,
  anonimo: true,
  nombre: '',
  celular: '',
});

/** For what reaches staff by phone or in person. */
@Component({
  selector: 'mv-nuevo-reporte-dialog',
  imports: [CheckField, Field, Fluid, FormDialog, FormsModule, InputText, MomentField, NoLeido, Select, SelectField, Textarea],
  templateUrl: './nuevo-reporte-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NuevoReporteDialog {
  readonly visible = model(false);
  readonly instituciones = input.required<readonly Opcion[]>();
  readonly tipos = input.required<readonly TipoHecho[]>();
  readonly registrado = output();

  private readonly api = inject(ApiService);
  private readonly educativa = inject(EducativaService);
  private readonly messages = inject(Messages);

  protected readonly canales = opcionesDe(CANALES_DE_REGISTRO);
  protected readonly roles = opcionesDe(ROLES_REPORTANTE);
  /**
   * Types out of use can't be chosen for a new report, unlike in the dialog of an existing one,
   * which keeps its own.
   */
  protected readonly activos = (): TipoHecho[] => this.tipos().filter(estaActivo);

  protected readonly nuevo = dialogForm(nuevoVacio, { visible: this.visible });
  /** Each school has its own: those of the former one are gone at once. */
  protected readonly sedes = latest({
    // Reading the form here makes the list follow the chosen school.
    of: () => this.nuevo.form().institucion_id,
    load: (id) =>
      this.api
        .get<{ items?: { _id: string; nombre: string }[] }>(apiPath`/instituciones-educativas/${id}/sedes`)
        .pipe(map(({ items }) => items ?? [])),
  });

  /**
   * The campus goes in the same step, since one of the former school would otherwise be sent with
   * the new one.
   */
  protected elegirInstitucion(institucion_id: string | null): void {
    this.nuevo.patch({ institucion_id, un_id: null });
  }

  /**
   * Spreading false adds nothing, so unticking changes `es_menor` alone: the report stays
   * anonymous and the wiped name doesn't come back.
   */
  protected cambiarMenor(es_menor: boolean): void {
    this.nuevo.patch({ es_menor, ...(es_menor && { anonimo: true, nombre: '', celular: '' }) });
  }

  /**
   * A school and 15 characters of text are enough. Fifteen spaces count as 0, yet the description
   * itself is sent untrimmed.
   */
  protected listo(): boolean {
    const { institucion_id, descripcion } = this.nuevo.form();
    return !!institucion_id && descripcion.trim().length >= LARGO_MINIMO;
  }

  protected guardarNuevo(): void {
    const { rol, es_menor, nombre, celular, ...hecho } = this.nuevo.form();
    // Decided again at the moment of sending: a name typed before the report was made anonymous
    // may still be in the form, and it must not leave with it.
    const contacto = hecho.anonimo || es_menor ? { nombre: '', celular: '' } : { nombre, celular };
    const reporte = { ...hecho, reportante: { rol, es_menor, ...contacto } };
    this.nuevo.save(this.educativa.registrar(reporte), {
      done: ({ codigo, clave_seguimiento }) => {
        // The report is registered even when the key is missing from the answer, so the message
        // says so instead of showing an empty key.
        const clave = clave_seguimiento ? `Clave de seguimiento: ${clave_seguimiento}` : 'Su clave de seguimiento no llegó.';
        // Without a code the title is 'Reporte registrado', with no double space. The message
        // stays longer because the key has to be passed on.
        this.messages.success(['Reporte', codigo, 'registrado'].filter(Boolean).join(' '), clave, { life: 9000, kept: true });
        this.registrado.emit();
      },
      failed: (error) => {
        this.messages.error('No se pudo registrar', friendlyHttpError(error, ''));
      },
    });
  }
}
