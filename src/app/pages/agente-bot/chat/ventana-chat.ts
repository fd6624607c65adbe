import { computed, DestroyRef, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { AgenteBotApi } from '../agente-bot-api';
import { HiloChat } from './hilo-chat';
import { ReglasRecuperacion } from './recuperacion';
import { segundosRestantes, ventanaAbierta, ventanaAplica } from './ventana';

/** The service window of the open conversation, second by second. */
@Injectable()
export class VentanaChat {
  private readonly api = inject(AgenteBotApi);
  private readonly activa = inject(HiloChat).activa;

  /** It ticks once a conversation with a window was opened. */
  private readonly ahora = signal(Date.now());
  private segundero: ReturnType<typeof setInterval> | undefined;
  readonly aplica = computed(() => ventanaAplica(this.activa()));
  readonly abierta = computed(() => ventanaAbierta(this.activa(), this.ahora()));
  readonly segundos = computed(() => segundosRestantes(this.activa(), this.ahora()));

  /** How a closed one can be opened again; asked for once. */
  readonly reglas = signal<ReglasRecuperacion | null>(null);
  private reglasPedidas = false;

  constructor() {
    effect(() => {
      if (!ventanaAplica(this.activa())) return;
      const cerrada = this.activa()?.ventana?.abierta === false;
      untracked(() => {
        this.vigilar(cerrada);
      });
    });
    inject(DestroyRef).onDestroy(() => {
      clearInterval(this.segundero);
    });
  }

  private vigilar(cerrada: boolean): void {
    this.ahora.set(Date.now());
    this.segundero ??= setInterval(() => {
      this.ahora.set(Date.now());
    }, 1000);
    if (!cerrada || this.reglasPedidas) return;
    this.reglasPedidas = true;
    this.api.recuperacion().subscribe({
      next: (reglas) => {
        this.reglas.set(reglas);
      },
      error: () => undefined,
    });
  }
}
