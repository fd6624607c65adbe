import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { friendlyHttpError } from '@core/api/http-errors';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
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

const LARGO_MINIMO = 15;

const nuevoVacio = () => ({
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
  protected readonly activos = (): TipoHecho[] => this.tipos().filter(estaActivo);

  protected readonly institucion = signal<string | null>(null);
  /** Each school has its own: those of the former one are gone at once. */
  protected readonly sedes = latest({
    of: this.institucion,
    load: (id) =>
      this.api
        .get<{ items?: { _id: string; nombre: string }[] }>(apiPath`/instituciones-educativas/${id}/sedes`)
        .pipe(map(({ items }) => items ?? [])),
  });
  protected readonly nuevo = signal(nuevoVacio());
  private readonly openings = new Openings();
  protected readonly guardar = operation(this.openings);

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.openings.next();
        this.institucion.set(null);
        this.nuevo.set(nuevoVacio());
      });
    });
  }

  protected elegirInstitucion(id: string | null): void {
    this.nuevo().un_id = null;
    this.institucion.set(id);
  }

  protected cambiarMenor(es_menor: boolean): void {
    this.nuevo.update((nuevo) => ({ ...nuevo, es_menor, ...(es_menor && { anonimo: true, nombre: '', celular: '' }) }));
  }

  protected listo(): boolean {
    return !!this.institucion() && this.nuevo().descripcion.trim().length >= LARGO_MINIMO;
  }

  protected guardarNuevo(): void {
    const { rol, es_menor, nombre, celular, ...hecho } = this.nuevo();
    const contacto = hecho.anonimo || es_menor ? { nombre: '', celular: '' } : { nombre, celular };
    const reporte = { ...hecho, institucion_id: this.institucion(), reportante: { rol, es_menor, ...contacto } };
    this.guardar.run(this.educativa.registrar(reporte), {
      done: ({ codigo, clave_seguimiento }, here) => {
        if (here) this.visible.set(false);
        const clave = clave_seguimiento ? `Clave de seguimiento: ${clave_seguimiento}` : 'Su clave de seguimiento no llegó.';
        this.messages.success(['Reporte', codigo, 'registrado'].filter(Boolean).join(' '), clave, { life: 9000, kept: true });
        this.registrado.emit();
      },
      failed: (error) => {
        this.messages.error('No se pudo registrar', friendlyHttpError(error, ''));
      },
    });
  }
}
