/*
 * Opens a stored quotation by its id, or a new one as 'nueva', keeps a draft of it and lets the
 * backend price that draft. `datos` is what the fields edit, `cotizacion` what was last read, and
 * `simulacion` the price on the screen; an answer of `leida` or `parametros` renews the draft and
 * asks for a new price. Saving, changing the state, sending and printing share the operation
 * `guardando`, and a success is followed by a new reading. Whatever goes to the client passes
 * comoSeVe first, which compares price and stored content with what was on the screen.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output, signal, untracked, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { pdfInNewTab } from '@core/files/made-pdf';
import { askedFirst } from '@core/forms/asked-first';
import { createdOnce } from '@core/forms/created-once';
import { draft } from '@core/forms/draft';
import { Openings } from '@core/forms/openings';
import { CalledOff, operation } from '@core/forms/operation';
import { NotSaved, savedFirst } from '@core/forms/saved-first';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { estadoDe, opcionesDe, pesos } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { writeWorkbook } from '@core/spreadsheets/workbook';
import { Field } from '@shared/fields/field';
import { TypedField } from '@shared/fields/typed-field';
import { ExcelButton } from '@shared/page/excel-button';
import { DIALOG, Leave } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { StateTag } from '@shared/page/state-tag';
import { DiaPipe } from '@shared/text/dia-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { catchError, EMPTY, map, Observable, of, switchMap, throwError } from 'rxjs';
import {
  Cotizacion,
  CotizacionForm,
  cuestaLoMismo,
  diceLoMismo,
  EstadoCotizacion,
  ESTADOS_COTIZACION,
  formDe,
  ItemCotizacion,
  itemNuevo,
  MODALIDADES,
  OpcionesCotizacion,
  ResultadoItem,
  SimulacionCotizacion,
  SIN_TARIFA,
} from '../cotizacion';
import { CotizacionesService, Envio } from '../cotizaciones-service';
import { opcionesEn } from '../mapa';
import { hojasDeCosteo, nombreDelLibro } from './libro-costeo';
import { ResultadoCosteo } from './resultado-costeo';
import { ServicioCotizado } from './servicio-cotizado';

/** What is to be priced, and the lines that it was made of: a result belongs to its line, wherever that stands by then. */
interface Pregunta {
  /**
   * A clone made at the moment of asking, so later typing doesn't alter the question.
   */
  form: CotizacionForm;
  /**
   * The draft's own objects and not their clones: a new service has no `_id` yet and can only be
   * recognised by identity.
   */
  lineas: readonly ItemCotizacion[];
}

/**
 * One quotation: its services, what they come to, and its way to the client. Every price is the backend's. Whoever
 * shows it lets go of its `id` at `cerrar`, and learns from `CotizacionesService.cambios` what was written.
 */
@Component({
  selector: 'mv-cotizacion-dialog',
  imports: [
    ExcelButton,
    ...[Button, DiaPipe, DIALOG, FailedPanel, Field, Fluid, FormsModule, InputText, Placeholder, ResultadoCosteo],
    ...[Select, SelectField, ServicioCotizado, StateTag, Textarea, TypedField],
  ],
  templateUrl: './cotizacion-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CotizacionDialog {
  /**
   * Matters for a new quotation only; a stored one is read and written by its own id.
   */
  readonly oportunidadId = input<string | null>(null);
  /**
   * 'nueva' begins a new one and another id opens that quotation. Null or undefined opens nothing,
   * and doesn't hide what is already open.
   */
  readonly id = input<string | null>();
  /** What the client was offered so far. */
  readonly conocidas = input<readonly object[]>([]);
  /** Stores what is typed in the opportunity: the client is written to by it. */
  readonly guardarOportunidad = input<() => Observable<unknown>>(() => of(null));
  readonly cerrar = output();

  private readonly api = inject(CotizacionesService);
  private readonly messages = inject(Messages);
  protected readonly puedeEditar = inject(AuthService).hasPermission('comercial.update');

  protected readonly visible = signal(false);
  /** None while it isn't saved. */
  protected readonly actual = signal<string | null>(null);
  /**
   * Null for a new one, and until the first answer. formDe copies each service for the draft, so
   * typing leaves this as it was read and comoSeVe can compare with it.
   */
  protected readonly cotizacion = signal<Cotizacion | null>(null);
  protected readonly datos = draft<CotizacionForm>({
    asked: askedFirst<CotizacionForm>({ valor_agregado: 'Valor agregado', condiciones: 'Condiciones' }),
  });
  protected readonly opciones = signal<OpcionesCotizacion>({});
  /** As a new one begins, so that a save knows what was typed. */
  private inicial: CotizacionForm = { sector: 'general', modalidad: 'decreto', items: [] };

  /**
   * Moved on by each abrir. The operations share it, so their callbacks can tell by `here` whether
   * the dialog still shows what they were started for.
   */
  private readonly openings = new Openings();
  /** One thing at a time: two saves of one draft would store a new service twice. */
  protected readonly guardando = operation(this.openings);
  private readonly crear = createdOnce<CotizacionForm>(this.openings);
  /**
   * Apart from `guardando`, because an export writes nothing to the backend and needn't hold up a
   * save.
   */
  protected readonly exportando = operation(this.openings);

  /** What is typed after that can't be stored any more. */
  protected readonly aceptando = signal(false);
  protected readonly enviando = signal(false);
  protected readonly envio = signal<Envio>({});

  protected readonly sectores = computed(() => opcionesEn(this.opciones().sectores));
  protected readonly modalidades = opcionesDe(MODALIDADES);
  protected readonly SIN_TARIFA = SIN_TARIFA;
  protected readonly estadoActual = computed(() => estadoDe(ESTADOS_COTIZACION, this.cotizacion()?.estado));
  /**
   * A new quotation, or one not read yet, has no state, so only the permission counts then.
   */
  protected readonly fijo = computed(() => !this.puedeEditar || this.cotizacion()?.estado === 'aceptada');
  /** Until it stands there as it was stored, too. */
  protected readonly ocupada = computed(() => this.guardando.busy() || this.leida.busy());

  protected readonly salida = viewChild(Leave);
  /** Whether leaving it would lose something. */
  protected readonly sinGuardar = (): boolean =>
    !this.fijo() && (this.datos.isChanged() || (this.enviando() && Object.values(this.envio()).some(Boolean)));

  /**
   * Asked by abrir for 'nueva'; a stored quotation brings its lists of options in its own answer.
   */
  protected readonly parametros = latest({
    wait: true,
    load: this.api.parametros,
    onAnswer: ({ parametros, ...opciones }) => {
      this.opciones.set(opciones);
      this.inicial = {
        sector: 'general',
        modalidad: 'decreto',
        items: [itemNuevo()],
        aiu_pct: parametros.cotizacion_aiu,
        iva_pct: parametros.cotizacion_iva,
        vigencia_dias: parametros.cotizacion_vigencia,
        condiciones: parametros.cotizacion_condiciones ?? '',
      };
      // almacenarNueva gives the same object as the stored state. If the draft began with other
      // values, defaults would pass for something typed.
      this.datos.start(this.inicial);
      this.simular();
    },
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar los parámetros de la cotización');
    },
  });
  /**
   * Follows `actual`, so a new quotation becomes a stored one here as soon as guardar sets its id.
   */
  protected readonly leida = latest({
    of: this.actual,
    load: this.api.leer,
    keep: true,
    onAnswer: ({ cotizacion, ...opciones }) => {
      this.opciones.set(opciones);
      // Has to come before fijo(), which reads the state from it: an 'aceptada' that has just
      // arrived must count already.
      this.cotizacion.set(cotizacion);
      // In the other cases take() keeps what was typed and renews the rest: an aiu_pct typed as 20
      // stays while a colleague's price of 999 comes in.
      if (this.fijo() && this.datos.isChanged()) {
        // What is typed can't be stored any more, and its price isn't the one that was accepted.
        this.datos.start(formDe(cotizacion));
        // With `keep` the old total would otherwise stand there until the next answer.
        this.simulacion.clear();
      } else this.datos.take(formDe(cotizacion));
      this.simular();
    },
    onError: (error) => {
      this.falla(error, 'No se pudo abrir la cotización');
    },
  });

  /** Of several simulations only the newest counts, in whatever order the answers come. */
  protected readonly simulacion = latest<SimulacionCotizacion, Pregunta>({
    wait: true,
    keep: true,
    load: ({ form }) => this.api.simular(form),
    // The lines come back with their own answer, so the places in `simuladas` fit the items of the
    // value they are used with.
    onAnswer: (_, { lineas }) => {
      this.simuladas.set(lineas);
    },
    onError: (error) => {
      this.sinValor(error);
    },
  });
  private readonly simuladas = signal<readonly ItemCotizacion[]>([]);

  constructor() {
    // Runs when `id` changes. Opening the same quotation twice needs an empty id in between, since
    // an equal value is no change.
    effect(() => {
      const id = this.id();
      if (id) {
        // Keeps `id` the only dependency: a signal read within abrir would otherwise reopen the
        // dialog and discard the draft.
        untracked(() => {
          this.abrir(id);
        });
      }
    });
  }

  /**
   * The opening moves on first, so work still running belongs to the former one. Then everything
   * left from it is emptied before the new id starts a reading.
   */
  private abrir(id: string): void {
    this.openings.next();
    this.enviando.set(false);
    this.envio.set({});
    this.cotizacion.set(null);
    this.datos.clear();
    this.simulacion.clear();
    // Null leaves `leida` nothing to read and makes guardar create instead of update.
    this.actual.set(id === 'nueva' ? null : id);
    if (id === 'nueva') this.parametros.ask();
    this.visible.set(true);
  }

  /**
   * Identity finds a service that has no `_id`; the `_id` finds one whose object was replaced by a
   * new reading. After pricing two lines at 100 and 200, removing the first leaves the second at
   * place 1, with its 200. A line not priced yet gives place -1 and so no result.
   */
  protected resultadoDe(linea: ItemCotizacion): ResultadoItem | undefined {
    const place = this.simuladas().findIndex((una) => una === linea || (!!una._id && una._id === linea._id));
    return this.simulacion.value()?.items[place];
  }

  protected simular(): void {
    const form = this.datos.form();
    if (!form) return;
    // Changes the draft itself, so 'costeo' is also what gets shown and saved, not just what is
    // priced.
    if (form.sector === SIN_TARIFA) form.modalidad = 'costeo';
    // The array is copied because quitar splices the draft's in place; the places would shift
    // under an answer that is still to come.
    this.simulacion.ask({ form: structuredClone(form), lineas: [...form.items] });
  }

  protected agregar(): void {
    this.datos.form()?.items.push(itemNuevo());
    this.simular();
  }

  /**
   * The line must be the draft's own object. It is looked up by identity, and a copy would give
   * -1, at which splice takes the last service.
   */
  protected quitar(linea: ItemCotizacion): void {
    const items = this.datos.form()?.items ?? [];
    items.splice(items.indexOf(linea), 1);
    this.simular();
  }

  private readonly falla = (error: unknown, fallback: string): void => {
    this.messages.error('No se pudo', friendlyHttpError(error, fallback), { life: 7000 });
  };

  private readonly sinValor = (error: unknown): void => {
    this.messages.warn('No se pudo calcular el valor', friendlyHttpError(error, 'Revise los datos del servicio e intente de nuevo.'));
  };

  /** Refused: a colleague has accepted it meanwhile, or only the first of two steps was done. It is shown as it stands. */
  private readonly rechazada = (error: unknown, fallback: string): void => {
    // The `show` of comoSeVe has already told the person and asked for the current version.
    if (error instanceof ChangedMeanwhile) return;
    this.falla(error, fallback);
    // Only an error with a status leads to a new reading, and a new quotation has no id to read.
    if (!errorStatus(error) || !this.actual()) return;
    this.leida.reload();
    this.api.cambios.next();
  };

  /**
   * Common frame for saving, changing the state and sending. `cambios` goes out even if the dialog
   * has moved on, since the backend has written by then; only the new reading depends on `here`.
   */
  private hacer<Answer>(work: Observable<Answer>, fallback: string, done: (answer: Answer, here: boolean) => void): void {
    this.guardando.run(work, {
      done: (answer, here) => {
        this.api.cambios.next();
        done(answer, here);
        // Comes after done(), which may just have set `actual` to the id of a new quotation.
        if (here) this.leida.reload();
      },
      failed: (error) => {
        // The reason is unwrapped so that rechazada sees the status of the failed save, and the
        // message speaks of saving instead of the step that never began.
        if (error instanceof NotSaved) this.rechazada(error.reason, 'No se pudo guardar');
        else this.rechazada(error, fallback);
      },
    });
  }

  /**
   * True stops the caller, and the person has been told by then. A missing draft counts as one
   * without services.
   */
  private faltanServicios(): boolean {
    if (this.datos.form()?.items.length) return false;
    this.messages.warn('Agregue al menos un servicio');
    return true;
  }

  /**
   * `read` gives the stored state that the save starts from. comoSeVe passes its own reading,
   * already checked, so the quotation isn't fetched twice.
   */
  private almacenar(id: string, read = () => this.leer(id)): Observable<{ id?: string }> {
    return this.datos.save({ read, write: (body) => this.api.guardar(id, body) });
  }

  /**
   * Cut down by formDe to the shape that the draft was filled with, so both can be compared field
   * by field.
   */
  private leer(id: string): Observable<CotizacionForm> {
    return this.api.leer(id).pipe(map(({ cotizacion }) => formDe(cotizacion)));
  }

  private almacenarNueva(): Observable<{ id?: string }> {
    // Taken once, so creating and searching speak of the same opportunity even if the input
    // changes meanwhile.
    const oportunidad_id = this.oportunidadId();
    const write = (form: CotizacionForm): Observable<{ id?: string }> =>
      this.crear(form, {
        create: (body) => this.api.crear({ ...body, oportunidad_id }),
        find: (sent, antes) => this.api.buscarBorrador(oportunidad_id ?? '', sent, antes),
        shown: this.conocidas(),
        update: this.api.guardar,
      });
    // Nothing is stored yet, so the initial values stand in for a reading.
    return this.datos.save({ read: () => of(this.inicial), write });
  }

  protected guardar(): void {
    // faltanServicios comes last because it shows a warning; a busy dialog just ignores the press.
    if (!this.datos.form() || this.ocupada() || this.faltanServicios()) return;
    const id = this.actual();
    this.hacer(id ? this.almacenar(id) : this.almacenarNueva(), 'No se pudo guardar', (guardada, here) => {
      this.messages.success('Cotización guardada');
      if (!here) return;
      // A new one that the answer doesn't name can be opened from its opportunity.
      if (guardada.id) this.actual.set(guardada.id);
      else this.visible.set(false);
    });
  }

  /**
   * What reaches the client is what the person has seen: nothing that a colleague has changed since, and at the price that
   * stands on the screen. Otherwise it is shown as it is now, and only the next press counts.
   */
  private comoSeVe<Answer>(id: string, then: () => Observable<Answer>): Observable<Answer> {
    // Taken at the press: a price that arrives while the requests run was not seen. The form is
    // cloned because the fields go on writing into the draft.
    const [form, vista, vistos] = [structuredClone(this.datos.form()), this.cotizacion(), this.simulacion.value()];
    if (!form || !vista) return EMPTY;
    // Called at the press, but subscribed to only once the price has been confirmed.
    const oportunidad = this.guardarOportunidad()();
    const precio = {
      read: () =>
        this.api.simular(form).pipe(
          catchError((error: unknown) => {
            this.sinValor(error);
            // Ends the operation without a second message, as sinValor has just given the reason.
            return throwError(() => new CalledOff());
          }),
        ),
      // Without a price on the screen `vistos` is undefined and the answer is no, so the first
      // press only brings the price up.
      isSeen: (ahora: SimulacionCotizacion) => cuestaLoMismo(ahora, vistos),
      show: ({ total }: SimulacionCotizacion) => {
        this.messages.warn('Revise el valor', `El total mensual es ahora ${pesos(total)}. Si está bien, presione otra vez.`);
        // Puts the new price on the screen, where the next press finds it as seen: after 300
        // turned into 350, the second press compares 350 with 350.
        this.simular();
      },
    };
    const guardada = {
      read: () => this.api.leer(id),
      // Compared with the version last read and not with the draft, so the person's own typing
      // doesn't pass for a colleague's change.
      isSeen: ({ cotizacion }: { cotizacion: Cotizacion }) => diceLoMismo(cotizacion, vista),
      show: ({ cotizacion }: { cotizacion: Cotizacion }) => {
        if (cotizacion.estado === 'aceptada') this.messages.warn('La cotización ya fue aceptada', 'Aquí está como se aceptó.');
        else this.messages.warn('La cotización cambió', 'Ya no está como usted la veía. Revísela y, si está bien, presione otra vez.');
        this.leida.reload();
        this.api.cambios.next();
      },
    };
    // Once the check has passed, the version last read equals the stored one and can serve as the
    // reading for the save.
    const comoEstaba = seenFirst(guardada, () => of(formDe(vista)));
    // An unchanged draft is checked just the same, but nothing is written.
    const almacenada: Observable<unknown> = this.datos.isChanged() ? this.almacenar(id, () => comoEstaba) : comoEstaba;
    // Price, opportunity, stored version, save, and at last the step that reaches the client: each
    // starts only after the one before has succeeded.
    return seenFirst(precio, () =>
      oportunidad.pipe(
        switchMap(() => almacenada),
        switchMap(then),
      ),
    );
  }

  protected estado(estado: EstadoCotizacion): void {
    const id = this.actual();
    if (!id || this.ocupada() || this.faltanServicios()) return;
    this.aceptando.set(estado === 'aceptada');
    const cambiar = (): Observable<unknown> => this.api.estado(id, estado);
    // A rejection offers the client nothing, so neither price nor stored version is compared;
    // typed changes are still saved before it.
    const rechazar = (): Observable<unknown> => (this.datos.isChanged() ? savedFirst(this.almacenar(id), cambiar) : cambiar());
    this.hacer(estado === 'rechazada' ? rechazar() : this.comoSeVe(id, cambiar), 'No se pudo completar', () => undefined);
  }

  protected enviar(): void {
    const id = this.actual();
    if (!id || this.ocupada() || this.faltanServicios()) return;
    // Copied, so typing in the fields while the checks run doesn't change what is sent.
    const envio = { ...this.envio() };
    this.hacer(
      this.comoSeVe(id, () => this.api.enviar(id, envio)),
      'No se pudo enviar',
      ({ enviada_a }, here) => {
        // In a later opening these fields may belong to another quotation, so they are left alone.
        if (here) this.enviando.set(false);
        this.messages.success('Propuesta enviada', enviada_a);
      },
    );
  }

  /** As it stands on the screen, and with the people of the opportunity as they are typed there. */
  protected pdf(): void {
    const cotizacion = this.cotizacion();
    if (!cotizacion || this.ocupada()) return;
    const { _id, numero } = cotizacion;
    // A fixed quotation can't be stored, so it is printed as it is, even without services.
    const seGuarda = !this.fijo() && this.datos.isChanged();
    if (seGuarda && this.faltanServicios()) return;
    const almacenada: Observable<unknown> = seGuarda ? this.almacenar(_id) : of(null);
    // The opportunity is stored before the quotation, and savedFirst holds the PDF back until both
    // are done.
    const antes = this.guardarOportunidad()().pipe(switchMap(() => almacenada));
    // Not run through hacer, since `cambios` may only go out here if the quotation was really
    // saved.
    this.guardando.run(
      pdfInNewTab(
        savedFirst(antes, () => this.api.pdf(_id)),
        `${numero}.pdf`,
      ),
      {
        done: (_, here) => {
          if (seGuarda) this.api.cambios.next();
          // What was printed stands on the screen, too, whoever has changed it.
          if (here) this.leida.reload();
        },
        failed: (error) => {
          if (error instanceof NotSaved) this.rechazada(error.reason, 'No se pudo guardar');
          else this.messages.error('No se pudo generar el PDF');
        },
      },
    );
  }

  protected excel(): void {
    // The workbook is made from the price on the screen, without a new request; before the first
    // answer there is nothing to export.
    const simulacion = this.simulacion.value();
    if (!simulacion) return;
    const cotizacion = this.cotizacion();
    // `cotizacion` is null for a new one, which can be exported before it is saved.
    this.exportando.run(() => writeWorkbook(nombreDelLibro(cotizacion), hojasDeCosteo(simulacion, cotizacion)), {
      failed: (error) => {
        this.falla(error, 'No se pudo generar el Excel');
      },
    });
  }
}
