/*
 * Asks the backend for a code and shows it in the same dialog, ready to print or download. Each
 * opening starts a new count and resets the form; generar then checks the input, wraps the request
 * so that a repeat can find what was already made, and runs it. The code that comes back switches
 * the footer from "Generar" to "Generar otro", which clears the code but keeps type and name for
 * the next one. The request and its wrapper share one counter of openings, so an answer knows
 * whether the dialog still shows what it was asked for.
 */
import { TitleCasePipe, UpperCasePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { asSent, createdOnce } from '@core/forms/created-once';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { CodigoQr, TIPOS_QR } from './codigo-qr';
import { QrFigura } from './qr-figura';
import { QrService } from './qr-service';

/** Has the backend make a code for a site or one of its checkpoints, ready for the printer. */
@Component({
  selector: 'mv-generar-qr-dialog',
  imports: [Button, DIALOG, Field, FormsModule, InputText, QrFigura, Select, TitleCasePipe, UpperCasePipe],
  template: `
    <p-dialog
      header="Generar nuevo código QR"
      [visible]="visible()"
      (mvLeave)="visible.set(false)"
      [mvUnsaved]="sinGenerar"
      [mvBusy]="generando.busy()"
      [modal]="true"
      [draggable]="false"
      [resizable]="false"
      [style]="{ width: '560px', 'max-width': '94vw' }"
    >
      <ng-template #content>
        <div class="grid gap-4">
          <mv-field label="Tipo" required>
            <p-select [options]="tipos" optionValue="value" [fluid]="true" [(ngModel)]="tipo" />
          </mv-field>
          @if (tipo() === 'punto') {
            <mv-field label="Nombre del punto de ronda">
              <input pInputText class="w-full" placeholder="Ej. Acceso principal, Parqueadero norte…" [(ngModel)]="nombre" />
            </mv-field>
          }
          @if (codigo(); as hecho) {
            <section class="rounded-xl border border-surface-200 p-4 text-center dark:border-surface-700" aria-label="Código generado">
              <mv-qr-figura #figura [codigo]="hecho" />
              <p class="mt-3">
                <span
                  class="rounded-md bg-green-100 px-2 py-0.5 text-xs font-semibold text-green-800 dark:bg-green-400/15 dark:text-green-300"
                >
                  <i class="pi pi-check mr-1 text-xs" aria-hidden="true"></i>QR v2 generado
                </span>
              </p>
              <h3 class="mt-2 text-lg font-semibold">{{ hecho.nombre_ronda || (hecho.tipo | titlecase) }}</h3>
              <p class="text-sm text-surface-500 dark:text-surface-400">{{ hecho.tipo | uppercase }} · key #{{ hecho.key_id }}</p>
              <p class="my-3 font-mono text-xs break-all text-surface-500 dark:text-surface-400">{{ hecho.cipher_text }}</p>
              <div class="flex flex-wrap justify-center gap-2">
                <p-button label="Imprimir" icon="pi pi-print" (onClick)="figura.imprimir()" />
                <p-button
                  label="Descargar PNG"
                  icon="pi pi-download"
                  severity="secondary"
                  [outlined]="true"
                  (onClick)="figura.descargar()"
                />
              </div>
            </section>
          }
        </div>
      </ng-template>
      <ng-template #footer>
        <p-button label="Cerrar" severity="secondary" [text]="true" (onClick)="visible.set(false)" />
        @if (codigo()) {
          <p-button label="Generar otro" icon="pi pi-plus" severity="secondary" (onClick)="codigo.set(null)" />
        } @else {
          <p-button label="Generar" icon="pi pi-cog" iconPos="right" [loading]="generando.busy()" (onClick)="generar()" />
        }
      </ng-template>
    </p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GenerarQrDialog {
  readonly visible = model(false);
  readonly unId = input<string | null>();
  readonly generado = output();

  private readonly qr = inject(QrService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  protected readonly generando = operation(this.openings);
  /**
   * The body's type is taken from the service's own method, so a change there is checked here as
   * well.
   */
  private readonly unaVez = createdOnce<Parameters<QrService['generate']>[0]>(this.openings);

  protected readonly tipos = opcionesDe(TIPOS_QR);
  protected readonly tipo = signal<keyof typeof TIPOS_QR>('un');
  protected readonly nombre = signal('');
  protected readonly codigo = signal<CodigoQr | null>(null);
  /**
   * An arrow function because the dialog gets the function itself and not its value. A name of
   * blanks doesn't count as unsaved, nor does a name whose code has been made.
   */
  protected readonly sinGenerar = (): boolean => !this.codigo() && !!this.nombre().trim();

  constructor() {
    // Tracks visible alone: closing leaves the values in place, and the next opening resets them.
    // Without untracked, a signal read in the reset could set it off while someone is typing.
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.openings.next();
        this.tipo.set('un');
        this.nombre.set('');
        this.codigo.set(null);
      });
    });
  }

  protected generar(): void {
    // Read once and together, so that the checks and the request see the same values.
    const [un_id, tipo, nombre_ronda] = [this.unId(), this.tipo(), this.nombre().trim()];
    // The input can be null or absent, and the body needs a un_id; nothing is sent then.
    if (!un_id) return;
    // A name is asked of a checkpoint alone; blanks were trimmed off before, so they count as
    // missing.
    if (tipo === 'punto' && !nombre_ronda) {
      this.messages.warn('Falta nombre', 'Indicá el nombre de la ronda.');
      return;
    }
    // A name typed before the type went back to "un" stays in its signal but isn't sent: with
    // "Norte" left over, the body is un_id and tipo and nothing more.
    const generacion = this.unaVez(
      { un_id, tipo, ...(tipo === 'punto' ? { nombre_ronda } : {}) },
      {
        create: this.qr.generate,
        // Looks for the sent code among at most 100 of this site's. The service's methods can be
        // handed over bare, as generate and get are here, because they are arrow functions that
        // keep their own this.
        find: (sent) => this.qr.list({ un_id, limit: 100 }).pipe(asSent(sent)),
        stands: this.qr.get,
      },
    );
    this.generando.run(generacion, {
      done: ({ item }, here) => {
        // An answer without it: the list has it.
        if (here && item.cipher_text) this.codigo.set(item);
        else if (here) this.visible.set(false);
        // Said and emitted whether or not the dialog still shows this request: the code exists by
        // now, and whoever listens has to learn of it.
        this.messages.success('QR generado', 'Listo para imprimir.');
        this.generado.emit();
      },
      // The form isn't touched, so type and name are still there for another try.
      failed: () => {
        this.messages.error('Error', 'No fue posible generar el QR.');
      },
    });
  }
}
