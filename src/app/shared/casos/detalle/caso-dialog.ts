import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { fullNameOf } from '@core/names/references';
import { AuthService } from '@core/session/auth-service';
import { GeofenceEditor } from '@shared/maps/geofence-editor';
import { SHEET_DIALOG } from '@shared/page/sheet-dialog';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Fotos } from '@shared/viewers/fotos';
import { NotaDeVoz } from '@shared/viewers/nota-de-voz';
import { VideoThumb } from '@shared/viewers/video-thumb';
import { Visor } from '@shared/viewers/visor';
import { Button } from 'primeng/button';
import { defer, Observable, of, switchMap, tap } from 'rxjs';
import {
  Caso,
  CIERRE_RECHAZADO,
  conRespuesta,
  esCerrable,
  fechaDe,
  mapaDe,
  masReciente,
  reportanteName,
  RespuestaSeguimiento,
  sitioDe,
} from '../caso';
import { CerrarCasoDialog } from '../cerrar-caso-dialog';
import { iconoArchivo, pesoArchivo } from './archivo-adjunto';
import { Seguimiento } from './seguimiento';

export type TipoCaso = 'novedad' | 'incidencia';

/** What the first line of the header marks the case with. */
export interface MarcaCaso {
  texto: string;
  /** Colours of its pill. */
  colores: string;
}

const RUTAS = { novedad: 'novedades', incidencia: 'incidencias' } as const satisfies Record<TipoCaso, string>;

/** How long a closed case stays in view. */
const DESPEDIDA_MS = 600;

interface Envio {
  caso: string;
  respuesta: RespuestaSeguimiento;
}

/** A case from the field in full: what was filed, and the thread in which the office follows it up and closes it. */
@Component({
  selector: 'mv-caso-dialog',
  imports: [
    ...[SHEET_DIALOG, Button, CapitalizePipe, CerrarCasoDialog, FechaPipe, Fotos, GeofenceEditor],
    ...[NotaDeVoz, Seguimiento, UnNombrePipe, VideoThumb, Visor],
  ],
  templateUrl: './caso-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasoDialog<T extends Caso> {
  readonly visible = model(false);
  readonly tipo = input.required<TipoCaso>();
  readonly caso = input.required<T | null>();
  readonly marca = input<MarcaCaso | null>(null);
  /** A case as it is stored after a reply or its closing; not always the one in view. */
  readonly refreshed = output<T>();

  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);
  private readonly messages = inject(Messages);

  /** What the backend answered since the page loaded its cases. */
  private readonly contestados = signal<ReadonlyMap<string, T>>(new Map());
  private readonly envios = signal<readonly Envio[]>([]);
  private readonly cierres = signal<readonly string[]>([]);
  private readonly id = computed(() => this.caso()?._id ?? '');

  /** With the replies that are still on their way. */
  protected readonly mostrado = computed<T | null>(() => {
    const caso = this.caso();
    if (!caso) return null;
    const enviadas = this.envios().filter((envio) => envio.caso === caso._id);
    return enviadas.reduce((copia, { respuesta }) => conRespuesta(copia, respuesta), masReciente(caso, this.contestados().get(caso._id)));
  });
  protected readonly publicando = computed(() => this.envios().some(({ caso }) => caso === this.id()));
  protected readonly cerrando = computed(() => this.cierres().includes(this.id()));
  protected readonly puedeResponder = computed(() => this.auth.hasPermission(`${RUTAS[this.tipo()]}.update`));

  protected readonly sitio = computed(() => sitioDe(this.mostrado() ?? {}));
  protected readonly reportante = computed(() => reportanteName(this.mostrado() ?? {}));
  protected readonly mapa = computed(() => mapaDe(this.caso() ?? {}));
  protected readonly pin = computed(() => {
    const { lugar } = this.mapa();
    return lugar && { ...lugar, color: '#E63946', label: this.tipo() === 'novedad' ? 'Novedad' : 'Incidencia' };
  });

  /** As it stands now: a list may be hours old, and a colleague have called the patrol off. */
  private readonly lectura = latest({
    of: () => (this.visible() && this.caso() ? this.id() : null),
    load: () => this.api.get<{ item?: T | null }>(this.ruta(this.id())),
    onAnswer: ({ item }) => {
      if (item) this.take(item);
    },
  });

  /** Replies that were refused after their case was left, by the case: each waits there until it is sent. */
  private readonly devueltas = new Map<string, string>();
  /** Each opening of each case begins with an empty reply and without a question. */
  private readonly apertura = computed(() => ({ visible: this.visible(), id: this.id() }));
  protected readonly texto = linkedSignal({
    source: this.apertura,
    computation: ({ visible, id }) => (visible && this.devueltas.get(id)) || '',
  });
  protected readonly cerrarOpen = linkedSignal({ source: this.apertura, computation: () => false });

  protected readonly escribiendo = (): boolean => !!this.texto().trim();

  protected readonly fechaDe = fechaDe;
  protected readonly esCerrable = esCerrable;
  protected readonly pesoArchivo = pesoArchivo;
  protected readonly iconoArchivo = iconoArchivo;
  private readonly seguimiento = viewChild(Seguimiento);
  private left = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.left = true;
    });
  }

  protected postRespuesta(): void {
    const caso = this.mostrado();
    const texto = this.texto().trim();
    if (!caso || !texto || this.publicando()) return;
    const respuesta = { autor_nombre: this.currentUserName(), texto, fecha: new Date().toISOString(), estado: 'respondida' };
    const envio = { caso: caso._id, respuesta };
    const end = (): void => {
      this.envios.update((envios) => envios.filter((otro) => otro !== envio));
    };
    this.envios.update((envios) => [...envios, envio]);
    this.devueltas.delete(caso._id);
    this.texto.set('');
    this.seguimiento()?.irAlFinal();
    this.responder(caso, texto).subscribe({
      next: (answer) => {
        end();
        if (answer.item) this.take(answer.item);
        else this.keep(conRespuesta(this.contestados().get(caso._id) ?? caso, respuesta));
        if (caso._id === this.id()) this.seguimiento()?.irAlFinal();
        this.messages.success('Publicada', 'Respuesta agregada al seguimiento.');
      },
      error: (error: unknown) => {
        end();
        // Before what was written meanwhile.
        if (caso._id === this.id() && this.visible()) this.texto.update((otro) => [texto, otro].filter(Boolean).join('\n'));
        else this.devueltas.set(caso._id, texto);
        this.messages.error('Error', refusalText({ other: 'No fue posible publicar la respuesta.' }, error));
      },
    });
  }

  protected abrirCerrarDialog(): void {
    const caso = this.mostrado();
    this.cerrarOpen.set(!!caso && esCerrable(caso));
  }

  protected confirmarCerrar(comentario: string): void {
    const caso = this.mostrado();
    if (!caso || !comentario.trim() || this.cerrando()) return;
    const tipo = this.tipo();
    // What stands typed there was meant for the thread, which ends with the case.
    const texto = this.texto().trim();
    const publicada: Observable<unknown> = texto
      ? this.responder(caso, texto).pipe(
          tap(({ item }) => {
            if (item) this.take(item);
            if (caso._id === this.id()) this.texto.set('');
          }),
        )
      : of(null);
    const end = (): void => {
      this.cierres.update((cierres) => cierres.filter((id) => id !== caso._id));
    };
    this.cierres.update((cierres) => [...cierres, caso._id]);
    const cerrada = defer(() => this.api.post<{ item?: T }>(`${this.ruta(caso._id)}/cerrar`, { comentario: comentario.trim() }));
    publicada.pipe(switchMap(() => cerrada)).subscribe({
      next: (answer) => {
        end();
        if (answer.item) this.take(answer.item);
        this.messages.success('Cerrada', `La ${tipo} fue marcada como cerrada con tu comentario.`);
        if (caso._id === this.id()) this.despedir();
      },
      error: (error: unknown) => {
        end();
        this.messages.error(
          'Error',
          refusalText({ codes: CIERRE_RECHAZADO, other: `No fue posible cerrar la ${tipo}.`, reason: true }, error),
        );
        // A colleague may have closed it.
        if (caso._id === this.id() && this.visible()) this.lectura.reload();
      },
    });
  }

  /** Closes this opening; if another case is shown by then, it stays. */
  private despedir(): void {
    this.cerrarOpen.set(false);
    const apertura = this.apertura();
    setTimeout(() => {
      if (!this.left && apertura === this.apertura()) this.visible.set(false);
    }, DESPEDIDA_MS);
  }

  /** What an answer brought, unless a newer one was here before it. */
  private take(item: T): void {
    if (this.keep(item) && !this.left) this.refreshed.emit(item);
  }

  private keep(item: T): boolean {
    if (masReciente(item, this.contestados().get(item._id)) !== item) return false;
    this.contestados.update((contestados) => new Map(contestados).set(item._id, item));
    return true;
  }

  private responder({ _id }: T, texto: string): Observable<{ item?: T }> {
    return this.api.post(`${this.ruta(_id)}/respuestas`, { texto });
  }

  private ruta(id: string): string {
    return apiPath`/${RUTAS[this.tipo()]}/${id}`;
  }

  private currentUserName(): string {
    const user = this.auth.user();
    return fullNameOf(user, '') || user?.cedula || 'Tú';
  }
}
