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

  constructor() {
    // What was said last is what counts.
    afterRenderEffect(() => {
      this.hilo.mensajes();
      this.hilo.cargandoHilo();
      const zona = this.zona().nativeElement;
      zona.scrollTo({ top: zona.scrollHeight });
    });
  }
}
