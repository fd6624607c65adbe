/*
 * Shows to whom a tender was awarded and, on request, who made an offer. The award comes with the
 * `licitacion` input and needs no request of its own. The bidders are fetched when the button
 * calls `verProponentes`; once `prop` has a value, the list takes the button's place, and the tag
 * beside the heading is drawn from the same answer.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { friendlyHttpError } from '@core/api/http-errors';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { counted, Estado, pesos } from '@core/names/words';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';
import { Licitacion, Proponente, Proponentes } from '../licitacion';
import { LicitacionesService } from '../licitaciones-service';

/** Who made an offer, once somebody asks for it. */
@Component({
  selector: 'mv-proponentes-section',
  imports: [Button, StateTag],
  template: `
    @let adjudicada = licitacion();
    <h3 class="form-heading mt-6">
      Proponentes
      @if (competencia(); as tag) {
        <mv-state-tag class="ml-2 normal-case" [estado]="tag" />
      }
    </h3>
    @if (adjudicada.adjudicado) {
      <p class="mb-2">
        Adjudicado a: <strong>{{ adjudicada.adjudicatario || 'sin dato' }}</strong>
        @if (adjudicada.valor_adjudicado) {
          · {{ pesos(adjudicada.valor_adjudicado) }}
        }
      </p>
    }
    @if (prop.value(); as respuesta) {
      @if (respuesta.error) {
        <p class="text-red-700 dark:text-red-400">No se pudo consultar SECOP II en este momento. Intente más tarde.</p>
      }
      @if (respuesta.pendiente) {
        <p>Se conocen cuando cierre la recepción de ofertas.</p>
      } @else if (!respuesta.items?.length) {
        <p>SECOP II todavía no publica quiénes se presentaron.</p>
      }
      <ul class="space-y-2">
        @for (uno of respuesta.items ?? []; track $index) {
          <li>
            <strong class="font-semibold">{{ uno.proveedor || 'Sin nombre' }}</strong>
            @if (uno.gano) {
              <mv-state-tag class="ml-2" [estado]="{ label: 'Ganó', severity: 'success' }" />
            }
            @if (uno.propio) {
              <mv-state-tag class="ml-2" [estado]="{ label: 'Nosotros', severity: 'info' }" />
            }
            <div class="text-xs text-surface-500 dark:text-surface-400">{{ historia(uno) }}</div>
          </li>
        }
      </ul>
    } @else {
      <p-button
        label="Ver quiénes se presentaron"
        icon="pi pi-users"
        size="small"
        [outlined]="true"
        [loading]="prop.busy()"
        (onClick)="verProponentes()"
      />
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProponentesSection {
  readonly licitacion = input.required<Licitacion>();

  private readonly api = inject(LicitacionesService);
  private readonly messages = inject(Messages);

  /**
   * There are two ways to fail. A failed request ends in `onError`, and as long as there is no
   * value the button stays for another try. An answer that carries `error` is a value like any
   * other: the template says so in red, and still lists whatever items came along.
   */
  protected readonly prop = latest<Proponentes, string>({
    wait: true,
    load: this.api.proponentes,
    onError: (error) => {
      const fallback = 'No se pudieron consultar los proponentes en SECOP II. Intente más tarde.';
      this.messages.error('Error', friendlyHttpError(error, fallback));
    },
  });
  protected readonly competencia = computed<Estado | null>(() => {
    const nivel = this.prop.value()?.competencia;
    // No answer yet, or one without a level: the heading then stands without a tag.
    if (!nivel) return null;
    // 'alta' gives "Competencia alta" as danger and 'media' a warning. Whatever else comes, not
    // just a low level, is shown as success.
    return { label: `Competencia ${nivel}`, severity: nivel === 'alta' ? 'danger' : nivel === 'media' ? 'warn' : 'success' };
  });
  /**
   * A template sees the members of its class, not the imports of the module, so the function is
   * held here.
   */
  protected readonly pesos = pesos;

  protected verProponentes(): void {
    // The id is read at the press. A change of the input alone asks for nothing.
    this.prop.ask(this.licitacion()._id);
  }

  /**
   * The defaults make a missing count 0, and a missing or empty NIT becomes a dash, so a bidder
   * with gaps in its data still gets a whole line. A null count isn't covered, as defaults replace
   * undefined only.
   */
  protected historia({ nit, contratos = 0, participaciones = 0 }: Proponente): string {
    const procesos = counted(participaciones, 'proceso', 'procesos');
    return `NIT ${nit || '—'} · ${counted(contratos, 'contrato', 'contratos')} de vigilancia · ${procesos} en que ha participado`;
  }
}
