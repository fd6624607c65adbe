import { computed, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { addedOnce } from '@core/forms/added-once';
import { createdOnce } from '@core/forms/created-once';
import { draft } from '@core/forms/draft';
import { Openings } from '@core/forms/openings';
import { CalledOff, operation } from '@core/forms/operation';
import { same, withChanges } from '@core/forms/save-whole';
import { ChangedMeanwhile } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { catchError, first, map, Observable, of, Subject, switchMap, tap, throwError } from 'rxjs';
import { nombreEn, opcionesEn } from '../mapa';
import {
  Actividad,
  actividadHecha,
  actividadNueva,
  CatalogosComerciales,
  estaCerrada,
  GANADA,
  Oportunidad,
  OportunidadForm,
  oportunidadNueva,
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

  readonly visible = signal(false);
  /** Something was written, here or in one of its quotations. */
  readonly cambios = new Subject<void>();

  /** None: it is a new one. */
  readonly id = signal<string | null>(null);
  readonly openings = new Openings();
  /** The one thing that is being done at a time. */
  readonly guardando = operation(this.openings);
  private readonly ocupada = toObservable(this.guardando.busy);
  private readonly crear = createdOnce<OportunidadForm>(this.openings);
  private readonly anotar = addedOnce<Actividad>();

  readonly leida = latest<OportunidadLeida, string>({
    of: this.id,
    load: this.api.leer,
    keep: true,
    onAnswer: ({ oportunidad, ...catalogos }) => {
      this.registro.set(oportunidad);
      this.mapas.update((held) => ({ ...held, ...catalogos, canales: catalogos.canales }));
      this.datos.take(formDe(oportunidad));
      if (!this.etapaTocada) this.etapa.set(estaCerrada(oportunidad.etapa) ? null : oportunidad.etapa);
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
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudieron cargar las cotizaciones');
    },
  });
  private readonly campanas = latest({ load: this.api.campanas, keep: true });

  readonly registro = signal<Oportunidad | null>(null);
  readonly datos = draft<OportunidadForm>({ written: ['necesidad', 'notas'] });
  readonly mapas = signal<CatalogosComerciales>({});

  readonly etapa = signal<string | null>(null);
  private etapaTocada = false;
  readonly actividad = signal(actividadNueva());
  /** The quotation in the dialog above: "nueva", or its identifier. */
  readonly cotizacionId = signal<string | null>(null);

  readonly actividades = computed(() => this.leida.value()?.actividades ?? []);
  readonly canales = computed(() => opcionesEn(this.mapas().canales));
  readonly tipos = computed(() => opcionesEn(this.mapas().tipos_actividad));
  readonly etapas = computed(() => opcionesEn(this.mapas().etapas, [GANADA, PERDIDA]));
  /** The campaigns that run, and the one that it already belongs to. */
  readonly opcionesCampana = computed(() =>
    (this.campanas.value()?.items ?? [])
      .filter(({ _id, activa }) => activa || _id === this.registro()?.campana_id)
      .map(({ _id, nombre }) => ({ value: _id, label: nombre })),
  );

  constructor() {
    inject(CotizacionesService)
      .cambios.pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.hecho();
      });
  }

  nombreDe = (mapa: keyof CatalogosComerciales, clave: string | null | undefined): string => nombreEn(this.mapas()[mapa], clave);

  /** Whether leaving it would lose something. */
  readonly sinGuardar = (): boolean => {
    const { asunto, resultado } = this.actividad();
    return this.datos.isChanged() || !!asunto || !!resultado;
  };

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
    this.pasar();
    this.datos.clear();
    this.actividad.set(actividadNueva());
    this.cotizacionId.set(null);
  }

  private pasar(): void {
    this.openings.next();
    this.registro.set(null);
    this.etapaTocada = false;
  }

  cargar(): void {
    this.leida.reload();
    this.cotizaciones.reload();
    this.campanas.reload();
  }

  elegirEtapa(etapa: string | null): void {
    this.etapaTocada = true;
    this.etapa.set(etapa);
  }

  private readonly falla = (error: unknown): void => {
    if (error instanceof ChangedMeanwhile || error instanceof CalledOff) return;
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
  hacer<Answer>(work: Observable<Answer>, mensaje: string, then?: () => void, done?: (answer: Answer) => void): void {
    this.guardando.run(work, {
      done: (answer, here) => {
        if (here) then?.();
        done?.(answer);
        this.hecho(mensaje);
      },
      failed: this.falla,
    });
  }

  private faltaEmpresa(): boolean {
    if (this.datos.form()?.empresa?.trim()) return false;
    this.messages.warn('Falta el nombre de la empresa');
    return true;
  }

  private almacenar(id: string): Observable<unknown> {
    const read = (): Observable<OportunidadForm> => this.api.leer(id).pipe(map(({ oportunidad }) => formDe(oportunidad)));
    return this.datos.save({ read, write: (body) => this.api.guardar(id, body) });
  }

  /** What is typed counts for what follows, so it is stored before. */
  loEscrito(id: string): Observable<unknown> {
    if (!this.datos.isChanged()) return of(null);
    return this.faltaEmpresa() ? throwError(() => new CalledOff()) : this.almacenar(id);
  }

  /** For its quotations, which go to the people who are typed here. A failure is told here, and calls off what should follow. */
  readonly guardada = (): Observable<unknown> =>
    this.ocupada.pipe(
      first((ocupada) => !ocupada),
      switchMap(() => {
        const id = this.id();
        if (!id || !this.datos.isChanged()) return of(null);
        return this.loEscrito(id).pipe(
          tap({
            next: () => {
              this.hecho();
            },
            error: this.falla,
          }),
          catchError(() => throwError(() => new CalledOff())),
        );
      }),
    );

  guardar(): void {
    const [id, form] = [this.id(), this.datos.form()];
    if (!form || this.faltaEmpresa()) return;
    if (id) {
      this.hacer(this.almacenar(id), 'Guardado');
      return;
    }
    const write = (nueva: OportunidadForm): Observable<{ id?: string }> =>
      this.crear(nueva, {
        create: this.api.crear,
        find: this.api.buscarNueva,
        update: (stored, body) => this.api.guardar(stored, body).pipe(map(() => ({ id: stored }))),
      });
    this.guardando.run(this.datos.save({ read: () => of(oportunidadNueva()), write }), {
      done: (answer, here) => {
        this.pasarA(answer.id, 'Oportunidad creada', here);
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo crear');
      },
    });
  }

  mover(): void {
    const [id, etapa, dia] = [this.id(), this.etapa(), this.datos.form()?.recibe_ofertas_desde];
    if (!id || !etapa) return;
    // This day travels along: where nobody has typed another one here, a colleague's stays.
    const suyo = this.api.leer(id).pipe(map(({ oportunidad }) => oportunidad.recibe_ofertas_desde));
    const recibe = same(dia, this.registro()?.recibe_ofertas_desde) ? suyo : of(dia);
    this.hacer(recibe.pipe(switchMap((desde) => this.api.mover(id, etapa, desde))), 'Etapa actualizada', () => {
      this.etapaTocada = false;
    });
  }

  reactivar(): void {
    const id = this.id();
    if (!id) return;
    const abrir = (): Observable<{ id?: string }> => this.api.reactivar(id);
    this.guardando.run(this.loEscrito(id).pipe(switchMap(abrir)), {
      done: (answer, here) => {
        // What is typed since the press goes on with the new one.
        if (here) this.pasar();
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
    const id = this.id();
    if (!id) return;
    const enviada = this.anotar({
      record: id,
      shown: this.actividades(),
      read: () => this.api.leer(id).pipe(map(({ actividades = [] }) => actividades)),
      isIt: (una) => same([una.tipo, una.asunto, una.resultado], [actividad.tipo, actividad.asunto, actividad.resultado]),
      add: () => this.api.actividad({ ...actividad, ...instante, oportunidad_id: id }),
    });
    this.hacer(enviada, '', () => {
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
