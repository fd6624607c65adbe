import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { pdfInNewTab } from '@core/files/made-pdf';
import { askedFirst } from '@core/forms/asked-first';
import { draft } from '@core/forms/draft';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { estadoDe, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { writeWorkbook } from '@core/spreadsheets/workbook';
import { Field } from '@shared/fields/field';
import { TypedField } from '@shared/fields/typed-field';
import { ExcelButton } from '@shared/page/excel-button';
import { DIALOG } from '@shared/page/dialog';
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
import { map, Observable, of, switchMap } from 'rxjs';
import {
  Cotizacion,
  CotizacionForm,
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
  form: CotizacionForm;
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
  readonly oportunidadId = input<string | null>(null);
  readonly id = input<string | null>();
  readonly cerrar = output();

  private readonly api = inject(CotizacionesService);
  private readonly messages = inject(Messages);
  protected readonly puedeEditar = inject(AuthService).hasPermission('comercial.update');

  protected readonly visible = signal(false);
  /** None while it isn't saved. */
  protected readonly actual = signal<string | null>(null);
  protected readonly cotizacion = signal<Cotizacion | null>(null);
  protected readonly datos = draft<CotizacionForm>({
    asked: askedFirst<CotizacionForm>({ valor_agregado: 'Valor agregado', condiciones: 'Condiciones' }),
  });
  protected readonly opciones = signal<OpcionesCotizacion>({});
  /** As a new one begins, so that a save knows what was typed. */
  private inicial: CotizacionForm = { sector: 'general', modalidad: 'decreto', items: [] };

  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);
  protected readonly cambiandoEstado = operation(this.openings);
  protected readonly imprimiendo = operation(this.openings);
  protected readonly exportando = operation(this.openings);

  protected readonly enviando = signal(false);
  protected readonly envio = signal<Envio>({});

  protected readonly sectores = computed(() => opcionesEn(this.opciones().sectores));
  protected readonly modalidades = opcionesDe(MODALIDADES);
  protected readonly SIN_TARIFA = SIN_TARIFA;
  protected readonly estadoActual = computed(() => estadoDe(ESTADOS_COTIZACION, this.cotizacion()?.estado));
  protected readonly fijo = computed(() => !this.puedeEditar || this.cotizacion()?.estado === 'aceptada');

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
      this.datos.start(this.inicial);
      this.simular();
    },
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar los parámetros de la cotización');
    },
  });
  protected readonly leida = latest({
    of: this.actual,
    load: this.api.leer,
    keep: true,
    onAnswer: ({ cotizacion, ...opciones }) => {
      this.opciones.set(opciones);
      this.cotizacion.set(cotizacion);
      this.datos.take(formDe(cotizacion));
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
    onAnswer: (_, { lineas }) => {
      this.simuladas.set(lineas);
    },
    onError: (error) => {
      this.messages.warn('No se pudo calcular el valor', friendlyHttpError(error, 'Revise los datos del servicio e intente de nuevo.'));
    },
  });
  private readonly simuladas = signal<readonly ItemCotizacion[]>([]);

  constructor() {
    effect(() => {
      const id = this.id();
      if (id) {
        untracked(() => {
          this.abrir(id);
        });
      }
    });
  }

  private abrir(id: string): void {
    this.openings.next();
    this.enviando.set(false);
    this.envio.set({});
    this.cotizacion.set(null);
    this.datos.clear();
    this.simulacion.clear();
    this.actual.set(id === 'nueva' ? null : id);
    if (id === 'nueva') this.parametros.ask();
    this.visible.set(true);
  }

  protected resultadoDe(linea: ItemCotizacion): ResultadoItem | undefined {
    const place = this.simuladas().findIndex((una) => una === linea || (!!una._id && una._id === linea._id));
    return this.simulacion.value()?.items[place];
  }

  protected simular(): void {
    const form = this.datos.form();
    if (!form) return;
    if (form.sector === SIN_TARIFA) form.modalidad = 'costeo';
    this.simulacion.ask({ form: structuredClone(form), lineas: [...form.items] });
  }

  protected agregar(): void {
    this.datos.form()?.items.push(itemNuevo());
    this.simular();
  }

  protected quitar(linea: ItemCotizacion): void {
    const items = this.datos.form()?.items ?? [];
    items.splice(items.indexOf(linea), 1);
    this.simular();
  }

  private readonly falla = (error: unknown, fallback: string): void => {
    this.messages.error('No se pudo', friendlyHttpError(error, fallback), { life: 7000 });
  };

  /** Refused: a colleague has accepted it meanwhile, or only the first of two steps was done. It is shown as it stands. */
  private readonly rechazada = (error: unknown, fallback: string): void => {
    this.falla(error, fallback);
    if (!errorStatus(error) || !this.actual()) return;
    this.leida.reload();
    this.api.cambios.next();
  };

  private faltanServicios(): boolean {
    if (this.datos.form()?.items.length) return false;
    this.messages.warn('Agregue al menos un servicio');
    return true;
  }

  private almacenar(): Observable<{ id?: string }> {
    const id = this.actual();
    if (!id) {
      const oportunidad_id = this.oportunidadId();
      return this.datos.save({ read: () => of(this.inicial), write: (body) => this.api.crear({ ...body, oportunidad_id }) });
    }
    const read = (): Observable<CotizacionForm> => this.api.leer(id).pipe(map(({ cotizacion }) => formDe(cotizacion)));
    return this.datos.save({ read, write: (body) => this.api.guardar(id, body) });
  }

  protected guardar(): void {
    if (!this.datos.form() || this.faltanServicios()) return;
    this.guardando.run(this.almacenar(), {
      done: ({ id }, here) => {
        this.messages.success('Cotización guardada');
        this.api.cambios.next();
        if (!here) return;
        // A new one that the answer doesn't name can be opened from its opportunity.
        if (!id) this.visible.set(false);
        else if (this.actual() === id) this.leida.reload();
        else this.actual.set(id);
      },
      failed: (error) => {
        this.rechazada(error, 'No se pudo guardar');
      },
    });
  }

  /** The client gets what is stored: so first what stands on the screen is. */
  private almacenada<Answer>(then: () => Observable<Answer>): Observable<Answer> {
    const antes: Observable<unknown> = this.datos.isChanged() ? this.almacenar() : of(null);
    return antes.pipe(switchMap(() => then()));
  }

  protected estado(estado: EstadoCotizacion): void {
    const id = this.actual();
    if (!id || this.faltanServicios()) return;
    this.cambiandoEstado.run(
      this.almacenada(() => this.api.estado(id, estado)),
      {
        done: () => {
          this.api.cambios.next();
          this.leida.reload();
        },
        failed: (error) => {
          this.rechazada(error, 'No se pudo completar');
        },
      },
    );
  }

  protected enviar(): void {
    const id = this.actual();
    if (!id || this.faltanServicios()) return;
    this.guardando.run(
      this.almacenada(() => this.api.enviar(id, this.envio())),
      {
        done: ({ enviada_a }) => {
          this.enviando.set(false);
          this.messages.success('Propuesta enviada', enviada_a);
          this.api.cambios.next();
          this.leida.reload();
        },
        failed: (error) => {
          this.rechazada(error, 'No se pudo enviar');
        },
      },
    );
  }

  protected pdf(): void {
    const cotizacion = this.cotizacion();
    if (!cotizacion) return;
    this.imprimiendo.run(pdfInNewTab(this.api.pdf(cotizacion._id), `${cotizacion.numero}.pdf`), {
      failed: () => {
        this.messages.error('No se pudo generar el PDF');
      },
    });
  }

  protected excel(): void {
    const simulacion = this.simulacion.value();
    if (!simulacion) return;
    const cotizacion = this.cotizacion();
    this.exportando.run(() => writeWorkbook(nombreDelLibro(cotizacion), hojasDeCosteo(simulacion, cotizacion)), {
      failed: (error) => {
        this.falla(error, 'No se pudo generar el Excel');
      },
    });
  }
}
