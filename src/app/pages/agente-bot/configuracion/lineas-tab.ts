import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { phoneParts } from '@core/names/phones';
import { Estado } from '@core/names/words';
import { ListFaces } from '@shared/page/list-faces';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { AgenteBotApi } from '../agente-bot-api';
import { LineaWhatsapp } from '../asistente';
import { diFallo } from '../fallo';
import { CuentaAsistente } from './cuenta-asistente';

/** On which of the company's numbers the assistant answers. */
@Component({
  selector: 'mv-lineas-tab',
  imports: [Button, FormsModule, ListFaces, StateTag, ToggleSwitch],
  template: `
    <mv-list-faces
      icon="pi-whatsapp"
      empty="No hay ninguna línea conectada"
      emptyHelp="Conectar un número se hace en Talkora con la cuenta de Meta."
      failed="No fue posible cargar las líneas."
      [placeholders]="3"
      [face]="lista.face()"
      [of]="lista"
    >
      <ng-template>
        <div class="grid gap-4 lg:grid-cols-2">
          @for (linea of lista.rows(); track linea.id) {
            @let numero = tel(linea);
            <section class="card grid content-start gap-4 p-5">
              <header class="flex items-start gap-3">
                <div class="min-w-0 flex-1">
                  <h2 class="tabular text-base font-semibold text-surface-900 dark:text-surface-0">
                    {{ numero.bandera }} {{ numero.indicativo }} {{ numero.nacional }}
                  </h2>
                  <p class="text-sm text-surface-600 dark:text-surface-400">
                    {{ numero.pais ? numero.pais + ' · ' : ''
                    }}{{ linea.tipo === 'cloud' ? 'WhatsApp oficial de Meta' : 'WhatsApp por código' }}
                  </p>
                </div>
                <mv-state-tag [estado]="estado(linea)" />
              </header>
              <label class="flex cursor-pointer items-center gap-3" [for]="'ia-' + linea.id">
                <span class="flex-1">
                  <span class="block font-medium">El asistente contesta en esta línea</span>
                  <span class="text-sm text-surface-600 dark:text-surface-300">Apagado, todo lo que entre espera a una persona.</span>
                </span>
                <p-toggleswitch
                  [inputId]="'ia-' + linea.id"
                  [ngModel]="!!linea.iaActiva"
                  (ngModelChange)="lista.put({ id: linea.id, iaActiva: $event })"
                />
              </label>
              @if (admiteGrupos(linea)) {
                <label class="flex cursor-pointer items-center gap-3" [for]="'grupos-' + linea.id">
                  <span class="flex-1">
                    <span class="block font-medium">También en los grupos</span>
                    <span class="text-sm text-surface-600 dark:text-surface-300"
                      >El asistente contesta dentro de los grupos de WhatsApp.</span
                    >
                  </span>
                  <p-toggleswitch
                    [inputId]="'grupos-' + linea.id"
                    [ngModel]="!!linea.iaGruposActiva"
                    (ngModelChange)="lista.put({ id: linea.id, iaGruposActiva: $event })"
                  />
                </label>
              }
              <p-button
                icon="pi pi-check"
                [label]="guardandoLinea.busy() ? 'Guardando…' : 'Guardar línea'"
                [disabled]="guardandoLinea.busy()"
                (onClick)="guardarLinea(linea)"
              />
            </section>
          }
        </div>
      </ng-template>
    </mv-list-faces>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LineasTab {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly cuenta = inject(CuentaAsistente);

  protected readonly lista = wholeList({
    key: 'id',
    load: () => this.api.lineas(),
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  /** One line at a time. */
  protected readonly guardandoLinea = operation();

  protected readonly tel = ({ telefono }: LineaWhatsapp) => phoneParts(telefono?.celularCompleto);
  protected readonly estado = ({ estado = '' }: LineaWhatsapp): Estado =>
    estado === 'conectada' ? { label: 'Conectada', severity: 'success' } : { label: estado, severity: 'warn' };

  protected admiteGrupos({ tipo }: LineaWhatsapp): boolean {
    return this.cuenta.controlGrupos() && tipo !== 'cloud';
  }

  protected guardarLinea(linea: LineaWhatsapp): void {
    const grupos = this.admiteGrupos(linea) ? { iaGruposActiva: !!linea.iaGruposActiva } : {};
    this.guardandoLinea.run(this.api.actualizarLinea(linea.id, { iaActiva: !!linea.iaActiva, ...grupos }), {
      done: () => {
        this.messages.success('Línea guardada');
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
