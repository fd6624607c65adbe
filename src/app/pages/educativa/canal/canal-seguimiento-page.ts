/*
 * Takes a code and a key, asks the service for the report they belong to, and shows either its
 * public state or a reason why not. The typed signals feed listo, which tells whether both are
 * filled; consultar normalises them for the request and writes the outcome into rep or error,
 * which are both emptied before a new request starts.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { isRefusal } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { SubmitButton } from '@shared/controls/submit-button';
import { TextField } from '@shared/controls/text-field';
import { PublicFrame } from '@shared/page/public-frame';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { estadoPublico, ReportePublico } from './canal-publico';
import { CanalPublicoService, razonDe } from './canal-publico-service';

/** With code and key, and without an account, whoever reported reads how it goes on. */
@Component({
  selector: 'mv-canal-seguimiento',
  imports: [FechaPipe, PublicFrame, StateTag, SubmitButton, TextField],
  templateUrl: './canal-seguimiento-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CanalSeguimientoPage {
  private readonly servicio = inject(CanalPublicoService);

  protected readonly codigo = signal('');
  protected readonly clave = signal('');
  protected readonly listo = computed(() => !!this.codigo().trim() && !!this.clave().trim());
  protected readonly consulta = operation();
  protected readonly error = signal('');
  protected readonly rep = signal<ReportePublico | null>(null);
  protected readonly estado = estadoPublico;

  protected consultar(): void {
    // Sent in capitals and without outer blanks: ' rc-a/1 ' becomes 'RC-A/1'. The signals keep the
    // text as typed.
    const [codigo, clave] = [this.codigo(), this.clave()].map((typed) => typed.trim().toUpperCase());
    if (!codigo || !clave || this.consulta.busy()) return;
    this.error.set('');
    this.rep.set(null);
    this.consulta.run(this.servicio.seguimiento(codigo, clave), {
      done: (reporte) => {
        // An answer without a report leaves rep null and error empty.
        this.rep.set(reporte ?? null);
      },
      failed: (error) => {
        // While the backend restarts nobody may take the report for lost.
        const otro = isRefusal(error)
          ? 'No encontramos un reporte con ese código y esa clave.'
          : 'No pudimos consultar en este momento. Intenta de nuevo en unos minutos.';
        // razonDe puts a lost connection first, then the backend's own reason, and falls back on
        // otro last.
        this.error.set(razonDe(error, otro));
      },
    });
  }
}
