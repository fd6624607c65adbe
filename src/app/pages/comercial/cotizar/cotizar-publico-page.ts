/*
 * Lets a visitor without a session request a quotation. Loading the options decides what is shown:
 * the form, a notice that no requests are taken, or a failure. Input gathers in one signal, which
 * is posted together with the time elapsed since the form became available. A sending that comes
 * too early is held back by a timer, and the busy flag covers both that wait and the request
 * itself.
 */
import { HttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { friendlyHttpError } from '@core/api/http-errors';
import { SubmitButton } from '@shared/controls/submit-button';
import { TextField } from '@shared/controls/text-field';
import { PublicFrame } from '@shared/page/public-frame';
import { settings } from '@settings';

/** Between the form's appearance and its sending: whoever is faster is no person (ms). */
const MS_MINIMO = 3000;

interface Opciones {
  activo?: boolean;
  servicios?: string[];
  tipos_cliente?: string[];
}

interface Campo {
  /**
   * Key under which the value is stored in the form and sent to the server.
   */
  campo: string;
  label: string;
  max: number;
  tipo?: string;
  /** What the browser may fill in. */
  auto?: string;
}

/** What was filled in; a field that nobody touched is absent. */
type Solicitud = Record<string, string | boolean | string[]>;

/** Whoever wants security services asks for a quotation here, without a session. */
@Component({
  selector: 'mv-cotizar-publico',
  imports: [PublicFrame, SubmitButton, TextField],
  templateUrl: './cotizar-publico-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CotizarPublicoPage {
  private readonly http = inject(HttpClient);
  private readonly path = `${settings.apiBase}/public/cotizacion`;
  /**
   * Set again once the options arrive, so the time spent loading does not count towards the
   * minimum.
   */
  private inicio = Date.now();
  private espera: ReturnType<typeof setTimeout> | undefined;

  protected readonly cargando = signal(true);
  protected readonly fallo = signal(false);
  protected readonly activo = signal(false);
  protected readonly ocupado = signal(false);
  protected readonly error = signal('');
  protected readonly enviado = signal('');
  protected readonly opciones = signal<Opciones>({});
  /**
   * These two keys exist from the start: toggling a service reads the list without a check, and
   * the customer type is sent as an empty string when none is chosen.
   */
  protected readonly form = signal<Solicitud>({ servicios: [], tipo_cliente: '' });

  protected readonly lugar: readonly Campo[] = [
    { campo: 'nit', label: 'NIT (opcional)', max: 20 },
    { campo: 'ciudad', label: 'Ciudad *', max: 80, auto: 'address-level2' },
    { campo: 'direccion', label: 'Dirección', max: 200, auto: 'street-address' },
  ];
  protected readonly persona: readonly Campo[] = [
    { campo: 'nombre', label: 'Su nombre *', max: 120, auto: 'name' },
    { campo: 'cargo', label: 'Cargo', max: 80, auto: 'organization-title' },
    { campo: 'correo', label: 'Correo *', max: 160, tipo: 'email', auto: 'email' },
    { campo: 'telefono', label: 'Teléfono o celular *', max: 40, tipo: 'tel', auto: 'tel' },
  ];
  /** Nobody sees these: only a program fills them. */
  protected readonly trampas = ['sitio', 'website', 'url_sitio'];

  constructor() {
    // Leaving the page during the wait cancels the sending. Clearing an undefined timer does
    // nothing, so no check is needed.
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.espera);
    });
    this.cargarOpciones();
  }

  /**
   * Can be called again after a failure, since it first resets both flags.
   */
  protected cargarOpciones(): void {
    this.cargando.set(true);
    this.fallo.set(false);
    this.http.get<Opciones | null>(`${this.path}/opciones`).subscribe({
      next: (opciones) => {
        // Must come before the early return below, or an unusable answer would leave the page
        // loading. An empty body and an object without "activo" both count as failures, whereas
        // false is a valid answer.
        this.cargando.set(false);
        // Only who says so takes no requests.
        if (opciones?.activo === undefined) {
          this.fallo.set(true);
          return;
        }
        this.opciones.set(opciones);
        this.activo.set(opciones.activo);
        this.inicio = Date.now();
      },
      error: () => {
        this.cargando.set(false);
        this.fallo.set(true);
      },
    });
  }

  protected escribir(campo: string, valor: string | boolean): void {
    this.form.update((form) => ({ ...form, [campo]: valor }));
  }

  /**
   * Filtering tells whether the service was there: if the list got shorter it was, and the shorter
   * list is kept; otherwise the service is added at the end. A new array is made either way, so
   * the signal notifies.
   */
  protected alternar(servicio: string): void {
    this.form.update((form) => {
      const servicios = form['servicios'] as string[];
      const otros = servicios.filter((uno) => uno !== servicio);
      return { ...form, servicios: otros.length < servicios.length ? otros : [...servicios, servicio] };
    });
  }

  protected enviar(): void {
    // The flag is raised before the wait begins, so a second press cannot start another timer or
    // request.
    if (this.ocupado()) return;
    this.error.set('');
    this.ocupado.set(true);
    // Pressed after 1200 ms, 1800 are missing; the timer runs 1900 and the request reports about
    // 3100. After 3000 ms or more it goes out at once.
    const falta = MS_MINIMO - (Date.now() - this.inicio);
    if (falta <= 0) {
      this.enviarYa();
      return;
    }
    this.espera = setTimeout(() => {
      this.enviarYa();
    }, falta + 100);
  }

  private enviarYa(): void {
    // The form is read at this moment, not at the press, so edits made during the wait are
    // included.
    this.http.post<{ mensaje?: string } | null>(this.path, { ...this.form(), ms: Date.now() - this.inicio }).subscribe({
      next: (answer) => {
        this.ocupado.set(false);
        this.enviado.set(answer?.mensaje || 'Recibimos su solicitud.');
      },
      error: (error: unknown) => {
        // Frees the button for another attempt; the start time is kept, so the retry usually needs
        // no wait.
        this.ocupado.set(false);
        this.error.set(friendlyHttpError(error, 'No se pudo enviar. Revise los datos e intente de nuevo.'));
        window.scrollTo({ top: 0, behavior: 'smooth' });
      },
    });
  }
}
