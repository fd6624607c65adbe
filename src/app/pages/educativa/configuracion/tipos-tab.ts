/*
 * Lists the kinds of incident, edits them in a dialog and deletes them after a question. `lista`
 * holds the rows, `tipo` the dialog with its reading and saving, and `borrado` the deletions under
 * way. Creating, changing and deleting all end in a reload of `lista`, from which the page also
 * feeds the scoring tab, so the example there follows the catalogue.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { askedFirst } from '@core/forms/asked-first';
import { recordForm } from '@core/forms/record-form';
import { operations } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { Aviso } from '@shared/page/aviso';
import { CATEGORIAS, DESTINOS, destinos, estaActivo, PISOS, SITUACIONES, TipoHecho } from '../tipo-hecho';
import { ConfiguracionService } from './configuracion-service';

/** What can be reported, and how each kind of it weighs. */
@Component({
  selector: 'mv-tipos-tab',
  imports: [
    LIST_PAGE,
    Aviso,
    Button,
    CheckField,
    Field,
    Fluid,
    FormsModule,
    NUMBER_FIELD,
    InputText,
    MultiSelectField,
    RecordDialog,
    RowAction,
    Select,
    Textarea,
  ],
  templateUrl: './tipos-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TiposTab {
  private readonly servicio = inject(ConfiguracionService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly puedeConfigurar = inject(AuthService).hasPermission('config.update');

  /**
   * Choices for the dialog's select fields, made from the same word tables that name the values
   * elsewhere.
   */
  protected readonly opcCategoria = opcionesDe(CATEGORIAS);
  protected readonly opcSituacion = opcionesDe(SITUACIONES);
  protected readonly opcPiso = opcionesDe(PISOS);
  protected readonly opcDestino = opcionesDe(DESTINOS);

  /**
   * Not protected like its neighbours, because the page's template reads it to pass the types on
   * to the scoring tab.
   */
  readonly lista = wholeList<TipoHecho>({ load: this.servicio.tipos, size: 25 });
  /**
   * One operation per id, so that deleting one row does not mark the others as busy.
   */
  protected readonly borrado = operations();
  /**
   * A template reaches only members of its class, so the two imported functions are handed through
   * here.
   */
  protected readonly destinos = destinos;
  protected readonly estaActivo = estaActivo;

  /**
   * A save reads the stored type again before it writes. If only the name was edited while a
   * colleague raised the hours from 0 to 2, the new name is sent together with the 2.
   */
  protected readonly tipo = recordForm<TipoHecho>({
    // A function, so that each new type gets an `escalar_a` array of its own instead of sharing
    // one with the form before it. The empty `prioridad_minima` selects the choice without a
    // floor.
    blank: () => ({
      nombre: '',
      descripcion: '',
      categoria: 'convivencia',
      situacion: null,
      prioridad_base: 3,
      prioridad_minima: '',
      sla_horas: 0,
      escalar_a: [],
      color: '#0F2A5C',
      publico: true,
      involucra_menores: true,
      activo: true,
      orden: 500,
    }),
    // No floor comes back as nothing, and the choice would stand empty.
    editable: (tipo) => ({ ...tipo, prioridad_minima: tipo.prioridad_minima ?? '', activo: estaActivo(tipo) }),
    create: this.servicio.crearTipo,
    rows: this.servicio.tipos,
    update: this.servicio.cambiarTipo,
    stored: this.servicio.tipo,
    asked: askedFirst<TipoHecho>({ descripcion: 'Descripción' }),
    created: ['Tipo de hecho guardado'],
    updated: ['Tipo de hecho guardado'],
    // The empty string is the fallback text: when the error has nothing readable to say, the title
    // stands alone.
    notSaved: (error) => ['No se pudo guardar', friendlyHttpError(error, '')],
    changed: () => {
      this.lista.reload();
    },
  });

  protected async borrarTipo({ _id, nombre }: TipoHecho): Promise<void> {
    // Waits for the answer in the dialog; nothing has been sent by then. The message warns that a
    // type in use can only be deactivated, a rule the backend enforces by refusing the request.
    const sure = await this.questions.ask({
      header: 'Eliminar el tipo de hecho',
      message: `Se va a eliminar «${nombre}». Si ya clasifica reportes no se puede borrar: en ese caso desactívalo.`,
      accept: 'Eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    // Cancelling ends here, without a request and without a reload.
    if (!sure) return;
    // Keyed by the id of the row, the same key under which the template can look up whether this
    // deletion is still running.
    this.borrado.of(_id).run(this.servicio.borrarTipo(_id), {
      done: () => {
        this.messages.success('Tipo eliminado', '', { life: 3000 });
        this.lista.reload();
      },
      failed: (error) => {
        // A warning rather than an error, as a refusal for a type in use is an expected outcome.
        // It stays for 7 seconds, longer than the 3 of a success, because there is a reason to
        // read.
        this.messages.warn('No se puede eliminar', friendlyHttpError(error, ''), { life: 7000 });
        // Only the answer may have been lost.
        this.lista.reload();
      },
    });
  }
}
