import { computed, DestroyRef, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { reloadOn } from '@core/live/reload-on';
import { SocketService } from '@core/live/socket-service';
import { BienestarComun } from '../bienestar-comun';
import { BienestarService } from '../bienestar-service';
import { cierresOfrecidos, VistaCasos } from '../caso-bienestar';

const CAMBIO = 'bienestar:changed';

/** The list of cases, and the one that is open. */
@Injectable()
export class CasosStore {
  private readonly service = inject(BienestarService);
  private readonly comun = inject(BienestarComun);

  private readonly visita = this.comun.visitaDe('casos');
  readonly vista = signal<VistaCasos>('abiertos');
  readonly lista = wholeList({
    of: () => {
      const visita = this.visita();
      return visita ? { visita, vista: this.vista() } : null;
    },
    load: ({ vista }) => this.service.casos(vista),
    onError: (error) => {
      this.comun.err(error, 'No se pudieron cargar los casos.');
    },
  });

  readonly visible = signal(false);
  /** Each opening begins with empty forms. */
  readonly apertura = signal(0);
  private readonly lectura = latest({
    wait: true,
    load: this.service.caso,
    opens: () => {
      this.apertura.update((apertura) => apertura + 1);
      this.visible.set(true);
    },
    onError: (error) => {
      this.comun.err(error, 'No se pudo abrir el caso.');
    },
  });
  readonly caso = computed(() => this.lectura.value()?.caso);
  readonly cierres = computed(() => cierresOfrecidos(this.lectura.value()?.cierres ?? this.lista.answer()?.cierres ?? {}));

  constructor() {
    // When the backend is back for the list, it is for the figures, too.
    effect(() => {
      if (this.lista.answer() && untracked(this.comun.resumen.state) === 'failed') this.comun.resumen.retry();
    });
    // Cases are read only by who attends them, and while they are shown.
    reloadOn([CAMBIO], () => {
      this.comun.resumen.reload();
      if (this.comun.tab() === 'casos') this.lista.reload();
    });
    const changed = (payload?: { _id?: unknown }): void => {
      const id = this.caso()?._id;
      if (this.visible() && id && payload?._id === id) this.lectura.reload();
    };
    const socket = inject(SocketService);
    socket.on(CAMBIO, changed);
    inject(DestroyRef).onDestroy(() => {
      socket.off(CAMBIO, changed);
    });
    // What happened while the connection was lost is nowhere told.
    reloadOn([], () => {
      if (this.visible()) this.lectura.reload();
    });
  }

  /** The dialog shows once the case is there. */
  readonly abrir = (id: string): void => {
    this.lectura.ask(id);
  };

  /** After a save: the case may no longer be the one shown. */
  refrescar(id: string | undefined): void {
    if (this.visible() && this.caso()?._id === id) this.lectura.reload();
    this.comun.resumen.reload();
    this.lista.reload();
  }
}
