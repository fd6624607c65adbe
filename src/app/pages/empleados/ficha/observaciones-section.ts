import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { extractErrorDetail } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { ListFaces } from '@shared/page/list-faces';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import type { ObservacionEmpleado } from '../historial-empleado';
import { Ficha } from './ficha';
import { SectionCard } from './section-card';
import { readAgainOnVisit } from './sub-registros';

/** Notes of the staff for themselves; the employee never sees them. */
@Component({
  selector: 'mv-observaciones-section',
  imports: [Button, CapitalizePipe, FechaPipe, FormsModule, ListFaces, SectionCard, Textarea],
  templateUrl: './observaciones-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ObservacionesSection {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly ficha = inject(Ficha);
  private readonly path = apiPath`/employees/${this.ficha.empleado()?._id ?? ''}/observaciones`;

  protected readonly observaciones = wholeList({
    load: () => this.api.get<ListAnswer<ObservacionEmpleado>>(this.path),
    onError: (error) => {
      this.tell(error, 'No fue posible cargar las observaciones internas.');
    },
  });
  protected readonly newObsTexto = signal('');
  protected readonly saving = operation();
  protected readonly deletingObsId = signal<string | null>(null);

  constructor() {
    readAgainOnVisit('observaciones', this.observaciones, ['failed']);
  }

  protected addObservacion(): void {
    const texto = this.newObsTexto().trim();
    if (!texto) return;
    this.saving.run(this.api.post(this.path, { texto }), {
      done: () => {
        this.newObsTexto.set('');
        this.observaciones.reload();
        this.messages.success('Listo', 'Observación interna agregada.');
      },
      failed: (error) => {
        this.tell(error, 'No fue posible guardar la observación interna.');
      },
    });
  }

  protected async confirmDeleteObservacion({ _id }: ObservacionEmpleado): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Eliminar observación',
      message: 'Esta observación interna se eliminará de forma permanente. ¿Continuar?',
      icon: 'pi-trash',
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    this.deletingObsId.set(_id);
    this.api.delete(`${this.path}${apiPath`/${_id}`}`).subscribe({
      next: () => {
        this.deletingObsId.set(null);
        this.observaciones.reload();
        this.messages.success('Listo', 'Observación eliminada.');
      },
      error: (error: unknown) => {
        this.deletingObsId.set(null);
        this.tell(error, 'No fue posible eliminar la observación interna.');
      },
    });
  }

  private tell(error: unknown, fallback: string): void {
    this.messages.error('Error', extractErrorDetail(error) || fallback);
  }
}
