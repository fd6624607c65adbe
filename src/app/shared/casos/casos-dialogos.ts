import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { fetchedPart } from '@core/fetched-part';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { Caso, CIERRE_RECHAZADO, esCerrable } from './caso';
import { IncidenciaDetailDialog, NovedadDetailDialog } from './caso-detalle';
import { CerrarCasoDialog } from './cerrar-caso-dialog';

/** The list behind the dialogs: where a case may already be, and where its new state is shown. */
interface Lista {
  rows: () => readonly Caso[];
  put: (caso: Caso) => void;
}

/**
 * What opens over a list of cases: one in full, also by a link with `?open=` and its identifier, and the comment with
 * which one is closed from its row.
 *
 *   <tr *mvRow="let caso of lista" (click)="casos.open(caso)"> … <mv-action-menu [items]="casos.actionsFor(caso)" />
 *   <mv-casos-dialogos #casos tipo="novedad" [lista]="lista" (changed)="cifras.loadKpis()" />
 */
@Component({
  selector: 'mv-casos-dialogos',
  imports: [CerrarCasoDialog, IncidenciaDetailDialog, NovedadDetailDialog],
  template: `
    @defer (when detalle()) {
      @if (tipo() === 'novedad') {
        <mv-novedad-detail-dialog [(visible)]="dialogOpen" [novedad]="current()" (refreshed)="onRefreshed($event)" />
      } @else {
        <mv-incidencia-detail-dialog [(visible)]="dialogOpen" [incidencia]="current()" (refreshed)="onRefreshed($event)" />
      }
    }
    <mv-cerrar-caso-dialog
      [tipo]="tipo()"
      [saving]="cerrar.busy()"
      [(visible)]="cerrarMenuOpen"
      (confirm)="confirmarCerrarDesdeMenu($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasosDialogos {
  readonly tipo = input.required<'novedad' | 'incidencia'>();
  readonly lista = input.required<Lista>();
  /** A case was answered or closed. */
  readonly changed = output();

  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly ruta = computed(() => (this.tipo() === 'novedad' ? 'novedades' : 'incidencias'));

  protected readonly dialogOpen = signal(false);
  protected readonly current = signal<Caso | null>(null);
  protected readonly detalle = fetchedPart({
    load: () => import('./caso-detalle'),
    when: this.dialogOpen,
    failed: () => {
      this.dialogOpen.set(false);
    },
    ahead: true,
  });

  /** The case of a link. Whoever opens another one meanwhile is left alone. */
  private readonly enlazado = latest({
    wait: true,
    load: (id: string) => this.api.get<{ item?: Caso | null }>(apiPath`/${this.ruta()}/${id}`),
    opens: ({ item }) => {
      if (item) this.show(item);
    },
    onError: () => {
      this.messages.warn('No encontrada', `La ${this.tipo()} ya no está disponible.`);
    },
  });
  private readonly link = toSignal(inject(ActivatedRoute).queryParamMap);

  protected readonly cerrarMenuOpen = signal(false);
  private readonly cerrarMenuTarget = signal<Caso | null>(null);
  protected readonly cerrar = operation();

  constructor() {
    effect(() => {
      const id = this.link()?.get('open');
      untracked(() => {
        if (id) this.openById(id);
      });
    });
  }

  actionsFor(caso: Caso): ActionMenuItem[] {
    const detalle = { label: 'Ver detalle', icon: 'pi pi-eye', command: () => this.open(caso) };
    const cerrar = { label: 'Cerrar caso', icon: 'pi pi-check-circle', command: () => this.cerrarDesdeMenu(caso) };
    return esCerrable(caso) ? [detalle, cerrar] : [detalle];
  }

  open(caso: Caso): void {
    this.enlazado.clear();
    this.show(caso);
  }

  private openById(id: string): void {
    const row = this.lista()
      .rows()
      .find(({ _id }) => _id === id);
    if (row) this.open(row);
    else this.enlazado.ask(id);
  }

  private show(caso: Caso): void {
    this.current.set(caso);
    this.dialogOpen.set(true);
  }

  /** The answer may belong to a case that was open before. */
  protected onRefreshed(caso: Caso): void {
    if (caso._id === this.current()?._id) this.current.set(caso);
    this.lista().put(caso);
    this.changed.emit();
  }

  private cerrarDesdeMenu(caso: Caso): void {
    this.enlazado.clear();
    this.cerrarMenuTarget.set(caso);
    this.cerrarMenuOpen.set(true);
  }

  protected confirmarCerrarDesdeMenu(comentario: string): void {
    const caso = this.cerrarMenuTarget();
    if (!caso) return;
    const tipo = this.tipo();
    this.cerrar.run(this.api.post<{ item?: Caso }>(apiPath`/${this.ruta()}/${caso._id}/cerrar`, { comentario }), {
      done: (answer) => {
        if (answer.item) this.lista().put(answer.item);
        this.changed.emit();
        // Whoever went on to close another case meanwhile keeps that comment.
        if (this.cerrarMenuTarget() === caso) this.cerrarMenuOpen.set(false);
        this.messages.success('Cerrada', `La ${tipo} fue marcada como cerrada con tu comentario.`);
      },
      failed: (error) => {
        this.messages.error(
          'Error',
          refusalText({ codes: CIERRE_RECHAZADO, other: `No fue posible cerrar la ${tipo}.`, reason: true }, error),
        );
      },
    });
  }
}
