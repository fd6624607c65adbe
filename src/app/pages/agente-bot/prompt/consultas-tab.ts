/*
 * Reads the list of data queries and lets a person test or delete each one. The outcome of a test,
 * good or bad, goes into the resultado signal under the query's id and leaves the list alone,
 * whereas a deletion asks first and then reloads the list. Writing a query is left to
 * ConsultaDialog, which has to be in the template because it is a required view child.
 */
import { ChangeDetectionStrategy, Component, inject, signal, viewChild } from '@angular/core';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { Estado } from '@core/names/words';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { AgenteBotApi, itemsDe } from '../agente-bot-api';
import { diFallo, motivoDe } from '../fallo';
import { EndpointDatos, muestraDe, ResultadoPrueba } from './consulta-datos';
import { ConsultaDialog } from './consulta-dialog';

/** Addresses of the company's own systems that the assistant may call while it answers. */
@Component({
  selector: 'mv-consultas-tab',
  imports: [Button, ConsultaDialog, ListFaces, RowAction, StateTag],
  templateUrl: './consultas-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsultasTab {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly dialogo = viewChild.required(ConsultaDialog);

  protected readonly lista = wholeList({
    key: 'id',
    load: () => this.api.endpointsDatos().pipe(map((lista) => ({ items: itemsDe(lista) }))),
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  readonly cuantas = this.lista.total;

  /** The last test of each query, by its identifier. */
  protected readonly resultado = signal<Readonly<Record<string, ResultadoPrueba>>>({});

  protected readonly estado = ({ estado }: EndpointDatos): Estado =>
    estado === 'inactivo' ? { label: 'Inactiva', severity: 'secondary' } : { label: 'Activa', severity: 'success' };
  /**
   * The time is tested by its type so that 0 still shows: status 200 with 0 ms gives "HTTP 200 · 0
   * ms", and a result with neither gives an empty text.
   */
  protected readonly medida = ({ status, ms }: ResultadoPrueba): string =>
    [status ? `HTTP ${status}` : '', typeof ms === 'number' ? `${ms} ms` : ''].filter(Boolean).join(' · ');

  /**
   * Sends a sample value for each datum and keeps the answer by id. The map is rebuilt from its
   * latest state, so overlapping tests of two queries don't erase each other; a second test of the
   * same query replaces the first.
   */
  protected probar(consulta: EndpointDatos): void {
    const guarda = (resultado: ResultadoPrueba): void => {
      this.resultado.update((antes) => ({ ...antes, [consulta.id]: resultado }));
    };
    this.api.probarEndpoint(consulta.id, muestraDe(consulta)).subscribe({
      next: guarda,
      // A failed call is kept as a result with ok false, in the same place as an answer, instead
      // of going out as a message.
      error: (error: unknown) => {
        guarda({ ok: false, error: motivoDe(error, 'No respondió') });
      },
    });
  }

  protected async confirmarBorrarEndpoint({ id, titulo }: EndpointDatos): Promise<void> {
    const seguro = await this.questions.ask({
      header: 'Eliminar la consulta',
      message: `El asistente dejará de poder llamar a «${titulo}».`,
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!seguro) return;
    this.api.borrarEndpoint(id).subscribe({
      next: () => {
        this.messages.success('Consulta eliminada');
        this.lista.reload();
      },
      error: (error: unknown) => {
        diFallo(this.messages, error);
        // Only the answer may have been lost.
        this.lista.reload();
      },
    });
  }
}
