/*
 * Reads the data policy into a draft, lets it be edited in place and writes it back. The form
 * exists only once `lectura` has had an answer; a failed read shows a panel for trying again
 * instead. Saving goes through the draft, which reads the stored policy once more and lays the
 * edited fields over it, so that changes made elsewhere to other fields are kept.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { askedFirst } from '@core/forms/asked-first';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { Aviso } from '@shared/page/aviso';
import type { PoliticaDatos } from '../canal-educativo';
import { ConfiguracionService } from './configuracion-service';

/**
 * Fills whatever the stored policy lacks. With no policy at all the form starts as version 1 with
 * this title, an empty text and not published.
 */
const NUEVA: PoliticaDatos = { version: '1', titulo: 'Política de tratamiento de datos', texto: '', publicada: false };

/** What whoever reports must be able to read. There is nothing to save before it was read: an empty one would close every channel. */
@Component({
  selector: 'mv-politica-tab',
  imports: [Aviso, Button, CheckField, FailedPanel, FechaPipe, Field, FormsModule, InputText, Textarea],
  template: `
    <mv-aviso class="mb-4" tone="warn">
      Mientras esta política no esté publicada, <strong>ningún canal de reportes abre</strong>. Es el candado que exige el tratamiento de
      datos de menores: quien reporta tiene que poder leer qué se hace con lo que cuenta.
    </mv-aviso>
    @if (lectura.state() === 'failed') {
      <section class="card"><mv-failed-panel text="No se pudo leer la política." [of]="lectura" /></section>
    }
    @if (pol.form(); as pol) {
      <section class="card grid gap-4 p-5">
        <div class="grid gap-4 sm:grid-cols-[10rem_minmax(0,1fr)]">
          <mv-field label="Versión"><input pInputText [fluid]="true" [(ngModel)]="pol.version" /></mv-field>
          <mv-field label="Título"><input pInputText [fluid]="true" [(ngModel)]="pol.titulo" /></mv-field>
        </div>
        <mv-field label="Texto de la política"><textarea pTextarea rows="18" [fluid]="true" [(ngModel)]="pol.texto"></textarea></mv-field>
        <mv-check label="Publicada — los canales con convenio vigente quedan abiertos" [(ngModel)]="pol.publicada" />
        @if (pol.actualizada_at) {
          <p class="text-sm text-surface-600 dark:text-surface-300">Última actualización: {{ pol.actualizada_at | mvDate: 'short' }}</p>
        }
        @if (puedeConfigurar) {
          <p-button label="Guardar la política" icon="pi pi-save" [loading]="guardando.busy()" (onClick)="guardarPolitica()" />
        }
      </section>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PoliticaTab {
  /** Channels may have opened or closed. */
  readonly guardada = output();

  private readonly servicio = inject(ConfiguracionService);
  private readonly messages = inject(Messages);
  /**
   * Looked up once, when the tab is created. Without it the fields are still shown, but there is
   * no button to save them.
   */
  protected readonly puedeConfigurar = inject(AuthService).hasPermission('config.update');

  protected readonly pol = draft<PoliticaDatos>({ asked: askedFirst<PoliticaDatos>({ texto: 'Texto de la política' }) });
  /**
   * Serves both the first read and the one before a save, so both sides of the comparison have the
   * same defaults. Stored fields win because they are spread last; a null policy spreads to
   * nothing and leaves NUEVA as it is.
   */
  private readonly leer = () => this.servicio.politica().pipe(map((politica): PoliticaDatos => ({ ...NUEVA, ...politica })));
  /**
   * Has to stand below `pol` and `leer`: fields are initialised from top to bottom, and both are
   * used right here.
   */
  protected readonly lectura = latest<PoliticaDatos>({ load: this.leer, onAnswer: this.pol.start });
  protected readonly guardando = operation();

  protected guardarPolitica(): void {
    // Example: the form opened unpublished and only the text was changed. If the second read says
    // `publicada: true`, the new text is sent with `publicada: true`.
    this.guardando.run(this.pol.save({ read: this.leer, write: this.servicio.guardarPolitica }), {
      done: (politica) => {
        // The form goes on from what the backend answered, which also brings the new date of the
        // last update.
        this.pol.take(politica);
        this.messages.success('Política guardada', '', { life: 3500 });
        // Only after a successful write, since the parent answers it by loading the channels
        // again.
        this.guardada.emit();
      },
      failed: (error) => {
        // The draft is not touched here, so what was typed can be sent again.
        this.messages.error('No se pudo guardar', friendlyHttpError(error, ''));
      },
    });
  }
}
