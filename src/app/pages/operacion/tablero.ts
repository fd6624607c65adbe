import { computed, inject, Injectable, signal } from '@angular/core';
import { backendReason, errorStatus } from '@core/api/http-errors';
import { todayInColombia } from '@core/days/colombia';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { Subject } from 'rxjs';
import { OperacionService } from './operacion-service';

/** What the tabs of the board share: who may do what, the choices of its forms, the case that is open, and its words. */
@Injectable()
export class Tablero {
  private readonly operacion = inject(OperacionService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  readonly puedeEditar = this.auth.hasPermission('operacion.update');
  readonly puedeConfig = this.auth.hasPermission('operacion.config');

  private readonly cat = latest({ load: this.operacion.catalogos, keep: true });
  private readonly sitios = latest({ load: this.operacion.puestos, keep: true });
  readonly categorias = computed(() => choices(this.cat.value()?.categorias));
  readonly causas = computed(() => choices(this.cat.value()?.causas));
  readonly puestos = computed(() => this.sitios.value()?.items ?? []);

  /** These choices couldn't be read. */
  readonly sinCatalogos = computed(() => this.cat.state() === 'failed');
  readonly sinPuestos = computed(() => this.sitios.state() === 'failed');

  /** Each opening is an object of its own. */
  readonly caso = signal<{ id: string } | null>(null);
  readonly casoVisible = signal(false);
  /** The case that was worked on here. */
  readonly cambios = new Subject<string>();

  /** What was noted about each case and not saved yet, and how it was resolved. */
  readonly notas = new Map<string, string>();
  readonly soluciones = new Map<string, string>();
  /** The photos of each case that are stored already, and become part of it with its next save. */
  readonly fotos = signal<Readonly<Record<string, readonly string[]>>>({});

  cambiarFotos(id: string, change: (fotos: readonly string[]) => readonly string[]): void {
    this.fotos.update((fotos) => ({ ...fotos, [id]: change(fotos[id] ?? []) }));
  }

  abrirCaso(id: string): void {
    this.caso.set({ id });
    this.casoVisible.set(true);
    this.leerLoQueFalta();
  }

  /** Categories and causes as the settings now have them. */
  leerCatalogos(): void {
    this.cat.reload();
  }

  /** At the opening of a form: what couldn't be read before is asked for again. */
  leerLoQueFalta(): void {
    for (const list of [this.cat, this.sitios]) if (list.state() === 'failed') list.retry();
  }

  err(error: unknown, fallback = 'No se pudo completar'): void {
    this.messages.error('Error', backendReason(error) || fallback);
  }

  /** Work on a case was refused: when somebody else was faster, or a part of it is stored, it is shown as it is now. */
  falloEnCaso(id: string, error: unknown, enParte = false): void {
    this.err(error);
    if (enParte || errorStatus(error) === 409) this.cambios.next(id);
  }

  ok(summary: string, detail = ''): void {
    this.messages.success(summary, detail, { life: 5000 });
  }
}

/** Just now, give or take what two clocks differ: after a lost answer a record like the sent one is the sent one. */
export const reciente = (at: string | null | undefined): boolean => Math.abs(Date.now() - Date.parse(at ?? '')) < 600_000;

/** The day so many days ago in Colombia, as YYYY-MM-DD. */
export const diaHace = (days: number): string => todayInColombia(Date.now() - days * 86_400_000);

const choices = (texts: readonly string[] | null | undefined) => opcionesDe(Object.fromEntries((texts ?? []).map((text) => [text, text])));
