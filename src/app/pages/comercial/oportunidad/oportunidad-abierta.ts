import { computed, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { draft } from '@core/forms/draft';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { withChanges } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { groupedNumber } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { map, Observable, of, Subject } from 'rxjs';
import { nombreEn, opcionesEn } from '../mapa';
import {
  Actividad,
  actividadHecha,
  actividadNueva,
  CatalogosComerciales,
  estaCerrada,
  Ganada,
  GANADA,
  Oportunidad,
  OportunidadForm,
  oportunidadNueva,
  Perdida,
  PERDIDA,
} from '../oportunidad';
import { CotizacionesService } from '../cotizaciones-service';
import { OportunidadesService, OportunidadLeida } from '../oportunidades-service';

/** The opportunity of the dialog: what was read of it, what is being typed, and what can be done with it. */
@Injectable()
export class OportunidadAbierta {
  private readonly api = inject(OportunidadesService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  readonly puedeEditar = this.auth.hasPermission('comercial.update');
  readonly puedeBorrar = this.auth.hasPermission('comercial.bases');
  readonly puedeFacturar = this.auth.hasPermission('facturacion.update');

  readonly visible = signal(false);
  /** Something was written, here or in one of its quotations. */
  readonly cambios = new Subject<void>();

  /** None: it is a new one. */
  readonly id = signal<string | null>(null);
  private readonly openings = new Openings();
  /** The one thing that is being done at a time. */
  readonly guardando = operation(this.openings);

  readonly leida = latest<OportunidadLeida, string>({
    of: this.id,
    load: this.api.leer,
    keep: true,
    onAnswer: ({ oportunidad, ...catalogos }) => {
      this.registro.set(oportunidad);
      this.mapas.update((held) => ({ ...held, ...catalogos, canales: catalogos.canales }));
      this.datos.take(formDe(oportunidad));
      if (!this.etapaTocada) this.etapa.set(estaCerrada(oportunidad.etapa) ? null : oportunidad.etapa);
      this.prepararGanada();
    },
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo abrir la oportunidad');
      if (errorStatus(error) === 404) this.visible.set(false);
    },
  });
  readonly catalogos = latest<CatalogosComerciales>({
    wait: true,
    load: this.api.catalogos,
    onAnswer: (catalogos) => {
      this.mapas.set(catalogos);
    },
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudieron cargar las listas del formulario');
    },
  });
  readonly cotizaciones = latest({
    of: this.id,
    load: this.api.cotizaciones,
    onAnswer: () => {
      this.prepararGanada();
    },
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudieron cargar las cotizaciones');
    },
  });
  private readonly campanas = latest({ load: this.api.campanas, keep: true });
  readonly unidades = latest({
    wait: true,
    load: this.api.unidades,
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo cargar la lista de unidades de negocio');
    },
  });

  readonly registro = signal<Oportunidad | null>(null);
  readonly datos = draft<OportunidadForm>({ written: ['necesidad', 'notas'] });
  readonly mapas = signal<CatalogosComerciales>({});

  readonly panel = signal<'ganar' | 'perder' | null>(null);
  readonly etapa = signal<string | null>(null);
  private etapaTocada = false;
  readonly ganada = draft<Ganada>();
  readonly perdida = signal<Perdida>({});
  readonly actividad = signal(actividadNueva());
  /** The quotation in the dialog above: "nueva", or its identifier. */
  readonly cotizacionId = signal<string | null>(null);

  readonly actividades = computed(() => this.leida.value()?.actividades ?? []);
  readonly canales = computed(() => opcionesEn(this.mapas().canales));
  readonly motivos = computed(() => opcionesEn(this.mapas().motivos_perdida));
  readonly tipos = computed(() => opcionesEn(this.mapas().tipos_actividad));
  readonly etapas = computed(() => opcionesEn(this.mapas().etapas, [GANADA, PERDIDA]));
  /** The campaigns that run, and the one that it already belongs to. */
  readonly opcionesCampana = computed(() =>
    (this.campanas.value()?.items ?? [])
      .filter(({ _id, activa }) => activa || _id === this.registro()?.campana_id)
      .map(({ _id, nombre }) => ({ value: _id, label: nombre })),
  );
  readonly cotizacionesGanables = computed(() =>
    (this.cotizaciones.value()?.items ?? [])
      .filter(({ estado }) => estado !== 'rechazada')
      .map(({ _id, numero, estado, subtotal }) => ({ value: _id, label: `${numero} · ${estado} · ${aPesos(subtotal)}` })),
  );

  constructor() {
    inject(CotizacionesService)
      .cambios.pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.hecho();
      });
  }

  nombreDe = (mapa: keyof CatalogosComerciales, clave: string | null | undefined): string => nombreEn(this.mapas()[mapa], clave);

  abrir(id: string): void {
    this.empezar();
    this.visible.set(true);
    if (id === 'nueva') {
      this.id.set(null);
      this.datos.start(oportunidadNueva());
      this.catalogos.ask();
    } else {
      this.id.set(id);
    }
  }

  /** Another record: nothing that was typed for the last one counts. */
  private empezar(): void {
    this.openings.next();
    this.registro.set(null);
    this.datos.clear();
    this.empezarPaneles();
    this.cotizacionId.set(null);
  }

  private empezarPaneles(): void {
    this.panel.set(null);
    this.etapaTocada = false;
    this.ganada.clear();
    this.perdida.set({});
    this.actividad.set(actividadNueva());
  }

  /** What the panel proposes, under what somebody has already chosen or cleared there. */
  private prepararGanada(): void {
    const oportunidad = this.registro();
    if (!oportunidad) return;
    const aceptada = this.cotizaciones.value()?.items?.find(({ estado }) => estado === 'aceptada');
    this.ganada.take({
      ...(aceptada ? { cotizacion_id: aceptada._id } : {}),
      valor_mensual: oportunidad.valor_mensual ?? '',
      crear_cliente: this.puedeFacturar,
    });
  }

  cargar(): void {
    this.leida.reload();
    this.cotizaciones.reload();
    this.campanas.reload();
  }

  alternar(panel: 'ganar' | 'perder'): void {
    this.panel.update((open) => (open === panel ? null : panel));
  }

  elegirEtapa(etapa: string | null): void {
    this.etapaTocada = true;
    this.etapa.set(etapa);
  }

  private readonly falla = (error: unknown): void => {
    this.messages.failure('Error', error, 'No se pudo guardar');
    // Somebody was quicker, or the answer to a first press was lost: the dialog shows how it stands.
    if (errorStatus(error) === 409) this.cargar();
  };

  /** What every action ends with. */
  private hecho(mensaje = ''): void {
    this.cambios.next();
    if (mensaje) this.messages.success(mensaje);
    this.cargar();
  }

  /** The dialog goes over to the opportunity that was just made, or ends where the answer doesn't name it. */
  private pasarA(id: string | undefined, mensaje: string, here: boolean): void {
    this.cambios.next();
    if (here && id) this.id.set(id);
    else if (here) this.visible.set(false);
    this.messages.success(mensaje);
  }

  /** `then` belongs to the opportunity that sent it: another one may be open by now. */
  private hacer<Answer>(work: Observable<Answer>, mensaje: string, then?: () => void, done?: (answer: Answer) => void): void {
    this.guardando.run(work, {
      done: (answer, here) => {
        if (here) then?.();
        done?.(answer);
        this.hecho(mensaje);
      },
      failed: this.falla,
    });
  }

  guardar(): void {
    const [id, form] = [this.id(), this.datos.form()];
    if (!form) return;
    if (!form.empresa?.trim()) {
      this.messages.warn('Falta el nombre de la empresa');
      return;
    }
    if (id) {
      const read = (): Observable<OportunidadForm> => this.api.leer(id).pipe(map(({ oportunidad }) => formDe(oportunidad)));
      this.hacer(this.datos.save({ read, write: (body) => this.api.guardar(id, body) }), 'Guardado');
      return;
    }
    this.guardando.run(this.datos.save({ read: () => of(oportunidadNueva()), write: this.api.crear }), {
      done: (answer, here) => {
        this.pasarA(answer.id, 'Oportunidad creada', here);
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo crear');
      },
    });
  }

  mover(): void {
    const [id, etapa] = [this.id(), this.etapa()];
    if (!id || !etapa) return;
    this.hacer(this.api.mover(id, etapa, this.datos.form()?.recibe_ofertas_desde), 'Etapa actualizada', () => {
      this.etapaTocada = false;
    });
  }

  ganar(): void {
    const [id, ganada] = [this.id(), this.ganada.form()];
    if (!id || !ganada) return;
    const listo = (): void => {
      this.panel.set(null);
    };
    if (!ganada.crear_cliente || !this.puedeFacturar) {
      this.hacer(this.api.ganar(id, ganada), '¡Oportunidad ganada!', listo);
      return;
    }
    this.hacer(this.api.ganarCliente(id, ganada), '¡Oportunidad ganada!', listo, ({ cliente, mensual }) => {
      const valor = mensual === undefined ? '' : `${aPesos(mensual)} al mes`;
      this.messages.info('Cliente creado en Facturación', [cliente, valor].filter(Boolean).join(': '));
    });
  }

  perder(): void {
    const id = this.id();
    if (!id) return;
    this.hacer(this.api.perder(id, this.perdida()), 'Registrada como perdida', () => {
      this.panel.set(null);
    });
  }

  reactivar(): void {
    const id = this.id();
    if (!id) return;
    this.guardando.run(this.api.reactivar(id), {
      done: (answer, here) => {
        if (here) this.empezar();
        this.pasarA(answer.id, 'Se abrió una oportunidad nueva', here);
      },
      failed: this.falla,
    });
  }

  tomar(): void {
    const id = this.id();
    if (id) this.hacer(this.api.tomar(id), 'Ahora es suya');
  }

  agregarActividad(): void {
    const sent = structuredClone(this.actividad());
    const { fecha, ...actividad } = sent;
    // An empty date leaves it to the backend.
    const instante = fecha ? { fecha: new Date(fecha).toISOString() } : {};
    this.hacer(this.api.actividad({ ...actividad, ...instante, oportunidad_id: this.id() }), '', () => {
      // What was typed since stays.
      this.actividad.update((typed) => withChanges(actividadNueva(), sent, typed));
    });
  }

  marcarHecha(actividad: Actividad): void {
    this.hacer(this.api.actividad({ ...actividadHecha(actividad), oportunidad_id: this.id() }), '');
  }

  borrar(): void {
    const id = this.id();
    if (!id) return;
    this.guardando.run(this.api.borrar(id), {
      done: (_, here) => {
        this.messages.success('Oportunidad borrada');
        this.cambios.next();
        if (here) this.visible.set(false);
      },
      failed: (error, here) => {
        // Only the answer may have been lost.
        this.cambios.next();
        if (here) this.leida.reload();
        const detail = friendlyHttpError(error, 'No se pudo borrar la oportunidad');
        if (errorStatus(error) === 409) this.messages.warn('No se puede borrar', detail, { life: 9000 });
        else this.messages.error('Error', detail, { life: 9000 });
      },
    });
  }
}

const formDe = (oportunidad: Oportunidad): OportunidadForm => ({ ...oportunidad, contactos: oportunidad.contactos ?? [] });

/** As the winning panel writes amounts: without a blank. */
const aPesos = (valor: number): string => `$${groupedNumber(Math.round(valor))}`;
