/*
 * Shows one tender and sends the company's changes to it. The answer of `detalle` feeds what is
 * shown and also three drafts, which keep what is being written apart from what is stored. Changes
 * made with `cambiar` pass through `accion`: on success it reloads the tender and emits
 * `cambiado`, on refusal it tells the error and reloads the tender and the folders. Following a
 * tender and consulting SECOP II run on their own, and reload only when they succeed.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { dayOrInstant } from '@core/days/days';
import { openStored, webAddress } from '@core/files/stored-file';
import { addedOnce } from '@core/forms/added-once';
import { draft } from '@core/forms/draft';
import { Operation, operation, operations } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Estado, opcionesDe, pesos } from '@core/names/words';
import { DIALOG } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { TypedField } from '@shared/fields/typed-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map, Observable, of, switchMap, tap } from 'rxjs';
import {
  CON_MOTIVO,
  DetalleLicitacion,
  DocumentoProceso,
  estadoGestion,
  GestionLicitacion,
  PRIORIDADES,
  TareaLicitacion,
} from '../licitacion';
import { AccionLicitacion, LicitacionesService, ProcesoActualizado } from '../licitaciones-service';
import { ProponentesSection } from './proponentes-section';

/**
 * `gestion` comes as a bare state or as an object. A string is wrapped, so 'en_estudio' becomes {
 * estado: 'en_estudio' }, and a missing one gives null: the code below has one shape to deal with.
 */
const gestionDe = ({ licitacion: { gestion } }: DetalleLicitacion): GestionLicitacion | null =>
  typeof gestion === 'string' ? { estado: gestion } : (gestion ?? null);

/**
 * Fills the draft and also reads the stored values before a save, so both sides get the same
 * defaults and a missing field doesn't look like a colleague's change. An empty priority becomes
 * 'media' too, hence `||` there and `??` for the others.
 */
const datosDe = (detalle: DetalleLicitacion): { responsable: string; prioridad: string; empresa_oferente: string } => {
  const gestion = gestionDe(detalle);
  return {
    responsable: gestion?.responsable ?? '',
    prioridad: gestion?.prioridad || 'media',
    empresa_oferente: gestion?.empresa_oferente ?? '',
  };
};
const notaDe = ({ licitacion }: DetalleLicitacion): { nota: string } => ({ nota: licitacion.nota ?? '' });
/**
 * Without a stored state the form starts at 'en_estudio', while `tag` reads `gestion` directly and
 * shows nothing.
 */
const estadoDe = (detalle: DetalleLicitacion): { estado: string } => ({ estado: gestionDe(detalle)?.estado || 'en_estudio' });

/** "Ningún documento nuevo.", "3 documentos nuevos." */
function docsNuevos(cuantos = 0): string {
  if (!cuantos) return 'Ningún documento nuevo.';
  return cuantos === 1 ? '1 documento nuevo.' : `${cuantos} documentos nuevos.`;
}

/** One tender, and the company's work on it. Whoever shows it lets go of its `id` at `cerrar`. */
@Component({
  selector: 'mv-licitacion-detalle',
  imports: [
    ...[Button, DIALOG, FailedPanel, FechaPipe, FormsModule, InputText, Placeholder, ProponentesSection],
    ...[RowAction, Select, SelectField, StateTag, Textarea, TypedField],
  ],
  templateUrl: './licitacion-detalle-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LicitacionDetalleDialog {
  readonly id = input.required<string>();
  readonly puedeEditar = input.required<boolean>();
  readonly cerrar = output();
  readonly cambiado = output();

  private readonly api = inject(LicitacionesService);
  private readonly messages = inject(Messages);

  /**
   * Open from the moment the component exists; there is no method to open it.
   */
  protected readonly visible = signal(true);
  protected readonly dia = dayOrInstant;
  /* What is being written; a reload leaves it as it is. */
  protected readonly estado = draft<{ estado: string }>();
  protected readonly datos = draft<ReturnType<typeof datosDe>>();
  protected readonly nota = draft<{ nota: string }>({ written: ['nota'] });
  protected readonly motivo = signal('');
  protected readonly valorOferta = signal('');
  protected readonly nuevaTarea = signal('');

  protected readonly detalle = latest({
    of: this.id,
    load: this.api.detalle,
    // Runs for reloads too, so after each change the drafts learn what is now stored.
    onAnswer: (detalle) => {
      this.estado.take(estadoDe(detalle));
      this.datos.take(datosDe(detalle));
      this.nota.take(notaDe(detalle));
    },
    onError: (error) => {
      this.falla(error, 'No se pudo abrir la licitación');
    },
  });
  /** Without them there are just no folder buttons. */
  protected readonly carpetas = latest({ load: this.api.carpetas });

  protected readonly cambiando = operation();
  protected readonly guardando = operation();
  protected readonly anotando = operation();
  protected readonly agregando = operation();
  private readonly unaVez = addedOnce<TareaLicitacion>();
  /**
   * Covers the four operations that send what was typed. Work on a single task or folder,
   * following and consulting SECOP II leave it false.
   */
  protected readonly ocupado = computed(() =>
    [this.cambiando, this.guardando, this.anotando, this.agregando].some((trabajo) => trabajo.busy()),
  );
  protected readonly siguiendo = operation();
  protected readonly actualizando = operation();
  /** One for each task and folder. */
  protected readonly enFila = operations();

  protected readonly licitacion = computed(() => this.detalle.value()?.licitacion);
  protected readonly gestion = computed(() => {
    const detalle = this.detalle.value();
    return detalle ? gestionDe(detalle) : null;
  });
  protected readonly tag = computed<Estado | null>(() => {
    const clave = this.gestion()?.estado;
    return clave ? estadoGestion(clave, this.detalle.value()?.estados) : null;
  });
  protected readonly estados = computed(() => opcionesDe(this.detalle.value()?.estados ?? {}));
  /**
   * The ids are made strings because a Set compares without converting, and `tieneCarpeta` looks
   * them up by a string.
   */
  private readonly suyas = computed(() => new Set((this.detalle.value()?.carpetas ?? []).map(String)));
  /**
   * Pairs of label and value, in the order shown. Those without a value drop out: a tender with a
   * reference, a price of 0 and no closing date gives the single pair 'Referencia'.
   */
  protected readonly hechos = computed(() => {
    const una = this.licitacion();
    return [
      ['Referencia', una?.referencia],
      ['NIT entidad', una?.nit_entidad],
      ['Presupuesto', una?.precio_base ? pesos(una.precio_base) : null],
      ['Cierre', una?.fecha_cierre ? new FechaPipe().transform(una.fecha_cierre) : null],
      ['Tipo', una?.tipo_contrato],
      ['Duración', una?.duracion],
    ].filter(([, valor]) => !!valor);
  });

  protected readonly prioridades = opcionesDe(PRIORIDADES);
  protected readonly verEnSecop = openStored;
  protected readonly enlaceDe = ({ url }: DocumentoProceso): string | null => webAddress(url);
  protected readonly tieneCarpeta = (id: string): boolean => this.suyas().has(id);
  /**
   * Goes by the state chosen in the form, not the stored one, so the reason can be asked for
   * before the change is sent. Before the first answer there is no form, and the fallback stands
   * in for its state.
   */
  protected pideMotivo(): boolean {
    return CON_MOTIVO.includes(this.estado.form()?.estado ?? '');
  }

  /** What stands in a field beside its own button, and wasn't stored by it. */
  protected readonly sinGuardar = (): boolean =>
    [this.estado, this.datos, this.nota].some((parte) => parte.isChanged()) || !!(this.valorOferta() + this.nuevaTarea()).trim();

  private falla(error: unknown, fallback = 'No se pudo guardar'): void {
    this.messages.error('Error', friendlyHttpError(error, fallback));
  }

  /**
   * The reload is for this dialog, the event for whoever shows it, whose own data may now be old.
   */
  private refrescar(): void {
    this.detalle.reload();
    this.cambiado.emit();
  }

  /** Sends a change; what is typed elsewhere in the dialog stays. What a colleague has deleted shows after the refusal. */
  private accion(trabajo: Operation, cambio: Observable<unknown>, aviso = '', fallo?: () => void): void {
    trabajo.run(cambio, {
      done: () => {
        this.refrescar();
        // Tasks and folders pass no text: their change shows in the row itself.
        if (aviso) this.messages.success(aviso);
      },
      failed: (error) => {
        this.falla(error);
        // Comes before the reloads, so a caller puts back its field or box first and fresh data
        // then has the last word.
        fallo?.();
        this.detalle.reload();
        // The refused change may have named a folder that is gone by now.
        this.carpetas.reload();
      },
    });
  }

  private cambiar(accion: AccionLicitacion): Observable<unknown> {
    return this.api.cambiar(this.id(), accion);
  }

  protected cambiarEstado(): void {
    // Taken at the press, so what is typed while the request is out isn't sent with it, and can be
    // told apart afterwards.
    const escrito = { motivo: this.motivo(), valor_oferta: this.valorOferta() };
    /** Once stored it is a colleague's to change: left here, each later press would bring it back. */
    const guardado = (): void => {
      // With '1000' sent, a field still at '1000' is emptied, but '1200' typed meanwhile stays.
      this.valorOferta.update((valor) => (valor === escrito.valor_oferta ? '' : valor));
    };
    // Whoever only notes the offer leaves the state as a colleague has set it meanwhile.
    const read = () => this.api.detalle(this.id()).pipe(map(estadoDe));
    // `tap` sits on the write itself, so the offer is emptied only once the server has answered
    // that request, and before the reload in `accion`.
    const write = ({ estado }: { estado: string }) => this.cambiar({ accion: 'estado', estado, ...escrito }).pipe(tap(guardado));
    this.accion(this.cambiando, this.estado.save({ read, write }), 'Estado actualizado');
  }

  protected guardarDatos(): void {
    // The stored values are read again at the time of saving, and go through the same function
    // that filled the draft, so the two can be compared field by field.
    const read = () => this.api.detalle(this.id()).pipe(map(datosDe));
    const write = (datos: ReturnType<typeof datosDe>) => this.cambiar({ accion: 'datos', ...datos });
    this.accion(this.guardando, this.datos.save({ read, write }), 'Guardado');
  }

  protected guardarNota(): void {
    const read = () => this.api.detalle(this.id()).pipe(map(notaDe));
    const write = ({ nota }: { nota: string }) => this.cambiar({ accion: 'nota', nota });
    this.accion(this.anotando, this.nota.save({ read, write }), 'Nota guardada');
  }

  protected agregarTarea(): void {
    const titulo = this.nuevaTarea().trim();
    // Checked before the field is emptied: a press during a running addition leaves the text where
    // it is.
    if (!titulo || this.agregando.busy()) return;
    // Emptied at once, so the next task can be typed while this one is on its way.
    this.nuevaTarea.set('');
    // `add` is the request itself; the rest serves to find out whether an earlier attempt got
    // through although its answer was lost. The tasks on screen are passed along, so that an older
    // one with the same title can be told from a new one.
    const adicion = this.unaVez({
      record: this.id(),
      shown: this.detalle.value()?.tareas ?? [],
      read: () => this.api.detalle(this.id()).pipe(map(({ tareas }) => tareas ?? [])),
      isIt: (tarea) => tarea.titulo === titulo,
      add: () => this.cambiar({ accion: 'tarea_add', titulo }),
    });
    this.accion(this.agregando, adicion, '', () => {
      // The title comes back only into an empty field. If another task has been typed meanwhile,
      // that text stays.
      this.nuevaTarea.update((otra) => otra || titulo);
    });
  }

  /** A colleague may have ticked it meanwhile: then it stands as wanted, and another press would take that back. */
  protected toggleTarea({ _id, hecho }: TareaLicitacion, casilla: HTMLInputElement): void {
    // The request names the task but not the state wanted, so the stored state is read first. Say
    // the box was just ticked: if the task is stored as done already, `of(null)` ends in success
    // without a request; if not, the toggle goes out. A task no longer found is sent as well, and
    // the server's answer decides.
    const cambio = this.api.detalle(this.id()).pipe(
      switchMap(({ tareas }) => {
        const ahora = tareas?.find((tarea) => tarea._id === _id);
        return ahora && !!ahora.hecho === casilla.checked ? of(null) : this.cambiar({ accion: 'tarea_toggle', tarea_id: _id });
      }),
    );
    this.accion(this.enFila.of(_id), cambio, '', () => {
      // The browser has already changed the box at the click. It is set back by hand, because
      // Angular doesn't write a bound value again as long as that value is the same.
      casilla.checked = !!hecho;
    });
  }

  protected borrarTarea({ _id }: TareaLicitacion): void {
    // Uses the same operation as ticking this task, since both go by its `_id`.
    this.accion(this.enFila.of(_id), this.cambiar({ accion: 'tarea_del', tarea_id: _id }));
  }

  protected alternarCarpeta(id: string): void {
    // `quitar` follows what is on screen at the press: true takes the tender out of a folder it is
    // in, false puts it into one it isn't in.
    this.accion(this.enFila.of(id), this.cambiar({ accion: 'carpeta', carpeta_id: id, quitar: this.tieneCarpeta(id) }));
  }

  protected seguir(): void {
    // Goes past `accion`, as its failure has words of its own and reloads nothing.
    this.siguiendo.run(this.api.seguir(this.id()), {
      done: () => {
        this.refrescar();
        this.messages.success('Seguimiento iniciado');
      },
      failed: (error) => {
        this.falla(error, 'No se pudo iniciar el seguimiento');
      },
    });
  }

  protected actualizar(): void {
    this.actualizando.run(this.api.actualizar(this.id()), {
      done: (proceso) => {
        this.refrescar();
        this.contar(proceso);
      },
      failed: (error) => {
        this.falla(error, 'No se pudo consultar SECOP II en este momento. Intente más tarde.');
      },
    });
  }

  private contar({ encontrado, cambio, documentos_nuevos }: ProcesoActualizado): void {
    // Only an explicit false means not found; a missing `encontrado` counts as found. With
    // `cambio` true and 3 new documents the message reads "Hubo cambios. 3 documentos nuevos."
    if (encontrado === false) this.messages.warn('SECOP II no devolvió el proceso');
    else this.messages.success('Actualizado', `${cambio ? 'Hubo cambios.' : 'Sin cambios.'} ${docsNuevos(documentos_nuevos)}`);
  }
}
