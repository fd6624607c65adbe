import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { FailedPanel } from '@shared/page/failed-panel';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { AvatarBot } from '../avatar';
import { identidadDe, nombreDe } from '../conversacion';
import { ValorGuardado } from '../valor-guardado';
import { AccionesChat } from './acciones-chat';
import { CatalogosChat } from './catalogos-chat';
import { HiloChat } from './hilo-chat';
import { MensajeChat } from './mensaje-chat';
import { cuentaRegresiva, esUrgente } from './ventana';
import { VentanaChat } from './ventana-chat';

/** In pixels. */
const CERCA_DEL_FINAL = 80;
const MARGEN = 12;

const altoDe = ({ scrollHeight, clientHeight }: HTMLElement): string => `${scrollHeight} ${clientHeight}`;

/** The open conversation: who it is, what can be done with it, and its messages. */
@Component({
  selector: 'mv-hilo-panel',
  imports: [AvatarBot, Button, FailedPanel, FormsModule, MensajeChat, SelectField, ValorGuardado],
  templateUrl: './hilo-panel.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HiloPanel {
  protected readonly hilo = inject(HiloChat);
  protected readonly acciones = inject(AccionesChat);
  private readonly ventana = inject(VentanaChat);
  protected readonly catalogos = inject(CatalogosChat);
  private readonly zona = viewChild.required<ElementRef<HTMLElement>>('mensajes');
  private readonly todos = viewChild<ElementRef<HTMLElement>>('todos');
  private readonly fin = viewChild<ElementRef<HTMLElement>>('fin');

  protected readonly modos = [
    { valor: 'ia', texto: 'IA', icono: 'pi-sparkles' },
    { valor: 'humano', texto: 'Humano', icono: 'pi-user' },
  ] as const;
  protected readonly nombreDe = nombreDe;
  protected readonly identidadDe = identidadDe;

  protected readonly conVentana = computed(() => this.ventana.aplica() && !this.ventana.cerrada());
  protected readonly restante = computed(() => cuentaRegresiva(this.ventana.segundos()));
  protected readonly urgente = computed(() => esUrgente(this.ventana.segundos()));

  /** What is said next is followed. Meanwhile the browser keeps no other line in its place. */
  protected readonly alFinal = signal(true);
  /** New messages below what is being read. */
  protected readonly abajo = computed(() => (this.alFinal() || this.hilo.cargandoHilo() ? 0 : this.hilo.sinVer()));
  /** Of the thread and of its window, when they were last followed. */
  private alto = '';
  /** Where it stood then, or where the person has left it since. */
  private lugar = 0;
  private visto: { id: string | null; enviados: number } = { id: null, enviados: 0 };

  constructor() {
    // What was said last is what counts, but for who reads further up.
    afterRenderEffect(() => {
      const [id, enviados] = [this.hilo.activaId(), this.hilo.enviados()];
      this.hilo.mensajes();
      if (this.hilo.cargandoHilo() || id !== this.visto.id || enviados !== this.visto.enviados) {
        this.alFinal.set(true);
        this.lugar = this.zona().nativeElement.scrollTop;
      }
      this.visto = { id, enviados };
      this.seguir();
    });
    // Pictures arrive later, and what is written below grows.
    afterRenderEffect((alAcabar) => {
      const tamano = new ResizeObserver(() => {
        this.seguir();
      });
      for (const parte of [this.zona(), this.todos()]) if (parte) tamano.observe(parte.nativeElement);
      alAcabar(() => {
        tamano.disconnect();
      });
    });
    effect((alAcabar) => {
      const fin = this.fin()?.nativeElement;
      // With each message it is another end, which nobody has seen yet.
      this.hilo.mensajes();
      if (!fin) return;
      const vista = new IntersectionObserver((cambios) => {
        this.hilo.enPantalla.set(cambios.at(-1)?.isIntersecting === true);
      });
      vista.observe(fin);
      alAcabar(() => {
        vista.disconnect();
        this.hilo.enPantalla.set(false);
      });
    });
  }

  private seguir(): void {
    const zona = this.zona().nativeElement;
    this.alto = altoDe(zona);
    if (!untracked(this.alFinal)) return;
    const [nuevos, fin] = [this.altoDeLoNuevo(), zona.scrollHeight - zona.clientHeight];
    // The browser tells of a person's scrolling a moment later. By itself it moves a thread only to its end, when that gets shorter.
    const seFue = Math.abs(zona.scrollTop - this.lugar) > 1 && fin - zona.scrollTop > 1;
    // Whoever has already gone past what is new, before it counts as read, isn't taken back to it.
    const caben = nuevos > fin - MARGEN || nuevos < zona.scrollTop - MARGEN;
    if (!seFue) zona.scrollTo({ top: caben ? zona.scrollHeight : nuevos });
    this.lugar = zona.scrollTop;
    if (seFue || !caben) this.alFinal.set(false);
  }

  /** Where in the thread the first message begins that nobody has seen: more than one window shows is read from there on. */
  private altoDeLoNuevo(): number {
    const [mensajes, sinVer] = untracked(() => [this.hilo.mensajes(), this.hilo.sinVer()] as const);
    const primero = sinVer ? mensajes.filter(({ direccion }) => direccion === 'in').slice(-sinVer)[0] : undefined;
    if (!primero) return Infinity;
    const zona = this.zona().nativeElement;
    const elemento = zona.getElementsByTagName('mv-mensaje-chat').item(mensajes.indexOf(primero));
    if (!elemento) return Infinity;
    return elemento.getBoundingClientRect().top - zona.getBoundingClientRect().top + zona.scrollTop - MARGEN;
  }

  protected mirar(zona: HTMLElement): void {
    // A picture that has just grown has moved the end, and not the person.
    if (altoDe(zona) !== this.alto) return;
    const { scrollHeight, scrollTop, clientHeight } = zona;
    this.lugar = scrollTop;
    // With something new below, near the end isn't there yet.
    this.alFinal.set(scrollHeight - scrollTop - clientHeight < (this.hilo.sinVer() ? MARGEN : CERCA_DEL_FINAL));
  }

  protected bajar(): void {
    const zona = this.zona().nativeElement;
    const nuevos = this.altoDeLoNuevo();
    // To what is new, and from there on window by window.
    const siguiente = zona.scrollTop + zona.clientHeight - CERCA_DEL_FINAL;
    zona.scrollTo({ top: nuevos > zona.scrollTop + MARGEN ? nuevos : siguiente });
    zona.focus();
  }
}
