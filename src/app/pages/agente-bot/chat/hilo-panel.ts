import { afterRenderEffect, ChangeDetectionStrategy, Component, computed, ElementRef, inject, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { FailedPanel } from '@shared/page/failed-panel';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { AvatarBot } from '../avatar';
import { identidadDe, nombreDe } from '../conversacion';
import { ValorGuardado } from '../valor-guardado';
import { CatalogosChat } from './catalogos-chat';
import { HiloChat } from './hilo-chat';
import { MensajeChat } from './mensaje-chat';
import { cuentaRegresiva, esUrgente, segundosRestantes, ventanaAplica } from './ventana';

/** In pixels. */
const CERCA_DEL_FINAL = 80;

/** The open conversation: who it is, what can be done with it, and its messages. */
@Component({
  selector: 'mv-hilo-panel',
  imports: [AvatarBot, Button, FailedPanel, FormsModule, MensajeChat, Select, ValorGuardado],
  templateUrl: './hilo-panel.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HiloPanel {
  protected readonly hilo = inject(HiloChat);
  protected readonly catalogos = inject(CatalogosChat);
  private readonly zona = viewChild.required<ElementRef<HTMLElement>>('mensajes');

  protected readonly modos = [
    { valor: 'ia', texto: 'IA', icono: 'pi-sparkles' },
    { valor: 'humano', texto: 'Humano', icono: 'pi-user' },
  ] as const;
  protected readonly nombreDe = nombreDe;
  protected readonly identidadDe = identidadDe;

  private readonly segundos = computed(() => segundosRestantes(this.hilo.activa(), this.hilo.ahora()));
  protected readonly conVentana = computed(() => ventanaAplica(this.hilo.activa()) && this.hilo.ventanaAbierta());
  protected readonly restante = computed(() => cuentaRegresiva(this.segundos()));
  protected readonly urgente = computed(() => esUrgente(this.segundos()));

  private alFinal = true;
  private visto: { id: string | null; ultimo?: string } = { id: null };

  constructor() {
    // What was said last is what counts, but for who reads further up.
    afterRenderEffect(() => {
      const [id, ultimo] = [this.hilo.activaId(), this.hilo.mensajes().at(-1)];
      const propio = ultimo?.id !== this.visto.ultimo && ultimo?.direccion === 'out';
      if (this.hilo.cargandoHilo() || id !== this.visto.id || propio) this.alFinal = true;
      this.visto = { id, ultimo: ultimo?.id };
      const zona = this.zona().nativeElement;
      if (this.alFinal) zona.scrollTo({ top: zona.scrollHeight });
    });
  }

  protected mirar({ scrollHeight, scrollTop, clientHeight }: HTMLElement): void {
    this.alFinal = scrollHeight - scrollTop - clientHeight < CERCA_DEL_FINAL;
  }
}
