/*
 * Lists the company's lines and saves, line by line, whether the assistant answers there and in
 * its groups. A turned switch isn't sent at once: poner notes it in cambios, and lineas lays those
 * notes over the rows that were read. guardarLinea then reads the lines afresh, puts the noted
 * changes on top of the stored line and sends the result. Once that is answered, the line goes
 * back into the list and its notes are dropped, unless a switch was turned in the meantime.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { recordIn } from '@core/forms/save-whole';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { phoneParts } from '@core/names/phones';
import { Estado } from '@core/names/words';
import { ListFaces } from '@shared/page/list-faces';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { map, switchMap } from 'rxjs';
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
          @for (linea of lineas(); track linea.id) {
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
                  (ngModelChange)="poner(linea.id, { iaActiva: $event })"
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
                    (ngModelChange)="poner(linea.id, { iaGruposActiva: $event })"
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
  /** Switches that were turned here and aren't saved yet, by their line. */
  private readonly cambios = signal<Readonly<Record<string, Partial<LineaWhatsapp>>>>({});
  /**
   * The notes win over what was read, so a reload of the list doesn't turn back a switch that
   * isn't saved yet. A line without notes spreads undefined, which adds nothing.
   */
  protected readonly lineas = computed(() => this.lista.rows().map((linea) => ({ ...linea, ...this.cambios()[linea.id] })));
  /** One line at a time. */
  protected readonly guardandoLinea = operation();

  protected readonly tel = ({ telefono }: LineaWhatsapp) => phoneParts(telefono?.celularCompleto);
  /**
   * Any state but "conectada" is shown as a warning under its own raw text. A line without a state
   * gets an empty label.
   */
  protected readonly estado = ({ estado = '' }: LineaWhatsapp): Estado =>
    estado === 'conectada' ? { label: 'Conectada', severity: 'success' } : { label: estado, severity: 'warn' };

  protected admiteGrupos({ tipo }: LineaWhatsapp): boolean {
    // Two conditions: the account has control over groups, and the line isn't of the type "cloud".
    // The template hides the second switch by this rule and guardarLinea builds its body by it, so
    // the two can't drift apart.
    return this.cuenta.controlGrupos() && tipo !== 'cloud';
  }

  protected poner(id: string, cambio: Partial<LineaWhatsapp>): void {
    // Builds a new object for the line at each turn and keeps what was noted before: after {
    // iaActiva: true }, turning the groups off gives { iaActiva: true, iaGruposActiva: false }.
    // guardarLinea relies on that new object to notice later turns.
    this.cambios.update((cambios) => ({ ...cambios, [id]: { ...cambios[id], ...cambio } }));
  }

  /** Both switches travel together: one that a colleague has turned meanwhile stays as it is. */
  protected guardarLinea({ id }: LineaWhatsapp): void {
    // Held as it is when the save begins. The line handed in by the template serves for its id
    // alone, as its other values may be out of date by now.
    const cambio = this.cambios()[id];
    const envio = this.api.lineas().pipe(
      recordIn<LineaWhatsapp>(id, 'id'),
      switchMap((guardada) => {
        // Stored { iaActiva: true, iaGruposActiva: true } with the note { iaActiva: false } gives
        // false and true: the groups switch keeps the value that was just read.
        const linea = { ...guardada, ...cambio };
        // Where groups aren't admitted the field is left out of the body, not sent as false, so
        // the request says nothing about it.
        const grupos = this.admiteGrupos(linea) ? { iaGruposActiva: !!linea.iaGruposActiva } : {};
        // The answer of the update is replaced by the merged line, which is what the list is to
        // show from now on.
        return this.api.actualizarLinea(id, { iaActiva: !!linea.iaActiva, ...grupos }).pipe(map(() => linea));
      }),
    );
    this.guardandoLinea.run(envio, {
      done: (linea) => {
        // Comes before the notes are dropped: in the other order the row would fall back to its
        // old values until the saved line is in the list.
        this.lista.put(linea);
        // The same object means that no switch of this line was turned during the save. Otherwise
        // the whole note stays, the part already sent included, and goes along with the next save.
        // With nothing noted both sides are undefined, and taking out a key that isn't there does
        // no harm.
        if (this.cambios()[id] === cambio) this.cambios.update(({ [id]: _, ...otros }) => otros);
        this.messages.success('Línea guardada');
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
