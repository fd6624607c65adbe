import { computed, inject, Injectable } from '@angular/core';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { ExpedienteService } from './expediente-service';

/** What the tabs of the page and the file of one worker have in common. */
@Injectable()
export class ExpedienteComun {
  private readonly service = inject(ExpedienteService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  readonly puedeEditar = this.auth.hasPermission('expediente.update');
  readonly puedeConfig = this.auth.hasPermission('expediente.config');

  readonly tablero = latest({ load: this.service.tablero });
  /** Figures that could not be read again count as unknown. */
  readonly cifras = computed(() => (this.tablero.error() ? undefined : this.tablero.value()));
  /** Requirements, job titles and kinds of background checks. */
  readonly perfiles = latest({
    load: this.service.perfiles,
    onAnswer: () => {
      this.avisa = false;
    },
    onError: (error) => {
      if (this.avisa) this.err(error, 'No se pudieron cargar los requisitos');
      this.avisa = false;
    },
  });
  /** Whether somebody waits for the requirements: otherwise a failure is silent. */
  private avisa = false;
  readonly antOpts = computed(() => opcionesDe(this.perfiles.value()?.tipos_antecedente ?? {}));

  readonly leerRequisitos = (): void => {
    this.avisa = true;
    if (this.perfiles.value()) this.perfiles.reload();
    else this.perfiles.retry();
  };

  readonly err = (error: unknown, fallback = 'No se pudo guardar'): void => {
    this.messages.failure('Error', error, fallback);
  };
}
