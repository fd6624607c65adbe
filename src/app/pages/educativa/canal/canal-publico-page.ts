import { Location } from '@angular/common';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { instantOf, localMidnightIso, toIsoDay } from '@core/days/days';
import { isRefusal } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { isSecondHalf } from '@core/forms/second-half';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { SubmitButton } from '@shared/controls/submit-button';
import { TextField } from '@shared/controls/text-field';
import { PublicFrame } from '@shared/page/public-frame';
import { CanalPublico, Comprobante, ROLES_COMUNIDAD } from './canal-publico';
import { CanalPublicoService, razonDe } from './canal-publico-service';
import { Casilla } from './casilla';
import { cuerpoReporte, estaContado, FormularioReporte, formularioVacio, LARGO_MINIMO } from './formulario-reporte';
import { ComprobanteReporte } from './comprobante-reporte';

const CERRADO: Readonly<Record<string, string>> = {
  sin_convenio: 'La institución todavía no tiene habilitado este canal. Se activa cuando el convenio con Marovia está vigente.',
  sin_politica: 'El canal está en preparación: falta publicar la política de tratamiento de datos.',
};

type Paso = 1 | 2 | 3;

/** Anyone of a school's community reports here what happened, without a name unless they want to leave one. */
@Component({
  selector: 'mv-canal-publico',
  imports: [Casilla, ComprobanteReporte, PublicFrame, RouterLink, SubmitButton, TextField],
  templateUrl: './canal-publico-page.html',
  styleUrl: './canal-publico-page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CanalPublicoPage {
  private readonly servicio = inject(CanalPublicoService);
  private readonly messages = inject(Messages);
  private readonly injector = inject(Injector);
  private readonly location = inject(Location);
  private readonly institucionId = inject(ActivatedRoute).snapshot.paramMap.get('institucionId') ?? '';

  protected readonly roles = opcionesDe(ROLES_COMUNIDAD);
  protected readonly pasos: readonly Paso[] = [1, 2, 3];
  protected readonly LARGO_MINIMO = LARGO_MINIMO;

  protected readonly canal = latest<CanalPublico>({ load: () => this.servicio.canal(this.institucionId) });
  /** Why nobody can report here; nothing while only the connection failed. */
  protected readonly motivo = computed(() => {
    if (!this.institucionId) return 'El enlace no es válido.';
    const error = this.canal.error();
    const { motivo = '' } = (error as { error?: { motivo?: string } | null } | null)?.error ?? {};
    return CERRADO[motivo] ?? (isRefusal(error) ? razonDe(error, 'No pudimos abrir el canal de esta institución.') : '');
  });
  protected readonly sinRespuesta = computed(() => razonDe(this.canal.error(), 'No pudimos abrir el canal de esta institución.'));

  protected readonly paso = signal<Paso>(1);
  private readonly abierta = new Date();
  protected readonly hoy = toIsoDay(this.abierta);
  protected readonly form = signal(formularioVacio(this.abierta));
  protected readonly contado = computed(() => estaContado(this.form()));
  private readonly hasta = computed<Paso>(() => (!this.form().tipo_hecho_id ? 1 : this.contado() ? 3 : 2));
  protected readonly envio = operation();
  protected readonly comprobante = signal<Comprobante | null>(null);

  private volviendo = false;

  private readonly titulo = viewChild<ElementRef<HTMLElement>>('titulo');

  /** As the person's calendar has it: in the evening, the text of an instant already names the next day. */
  protected readonly dia = computed(() => toIsoDay(instantOf(this.form().fecha_hecho)));

  constructor() {
    // Loaded again in the middle it begins anew, though the browser still knows the step.
    this.location.replaceState(this.location.path(), '', { paso: 1 });
    const history = this.location.subscribe(({ state }) => {
      this.volviendo = false;
      const { paso = 1 } = (state ?? {}) as { paso?: Paso };
      // Whoever goes back while the report is being sent stays with it.
      if (this.envio.busy()) {
        if (paso < this.paso()) this.location.forward();
        return;
      }
      // "Forward" leads as far as what stands there allows.
      if (paso > this.hasta()) this.location.back();
      else if (paso !== this.paso()) this.ir(paso);
    });
    inject(DestroyRef).onDestroy(() => {
      history.unsubscribe();
    });
  }

  protected escribir(cambios: Partial<FormularioReporte>): void {
    this.form.update((form) => ({ ...form, ...cambios }));
  }

  protected escribirDia(dia: string): void {
    // While its year is typed, the day lies in the year 2 or 20: written back, it would empty the field.
    if (dia && dia < '2000') return;
    this.escribir({ fecha_hecho: localMidnightIso(dia) });
  }

  /** The browser lets any day be typed, also one to come. */
  protected dejarDia(campo: HTMLInputElement): void {
    if (campo.value <= this.hoy) return;
    campo.value = this.hoy;
    this.escribirDia(this.hoy);
  }

  /** A minor stays anonymous; unticked again, the report stays so until the person chooses otherwise. */
  protected alCambiarMenor(es_menor: boolean): void {
    this.escribir(es_menor ? { es_menor, anonimo: true, nombre: '', celular: '', email: '' } : { es_menor });
  }

  /** Each step has its place in the browser's history: on a phone, "Back" leads to the step before. */
  protected seguir(paso: Paso): void {
    // A second press before the next step is drawn would leave a step in the history that leads nowhere.
    if (paso === this.paso() || isSecondHalf()) return;
    this.location.go(this.location.path(), '', { paso });
    this.ir(paso);
  }

  /** The browser takes its time: a second press would go back twice, and out of the page. */
  protected volver(): void {
    if (this.volviendo || isSecondHalf()) return;
    this.volviendo = true;
    this.location.back();
  }

  private ir(paso: Paso): void {
    this.paso.set(paso);
    // The next card begins at its title, also for who listens.
    afterNextRender(() => this.titulo()?.nativeElement.focus(), { injector: this.injector });
  }

  protected enviar(): void {
    const institucion = this.canal.value()?.institucion;
    if (!institucion || !this.form().acepta_politica) return;
    // An earlier failure would lie over the receipt.
    this.messages.clear();
    this.envio.run(this.servicio.reportar(cuerpoReporte(institucion._id, this.form())), {
      done: (comprobante) => {
        this.comprobante.set(comprobante);
      },
      failed: (error) => {
        this.messages.error('No se pudo enviar', razonDe(error, 'Intenta de nuevo.'), { life: 6000 });
      },
    });
  }
}
