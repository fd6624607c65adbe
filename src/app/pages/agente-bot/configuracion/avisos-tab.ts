/*
 * Edits the short list of outside people who receive the account's notices. Rows live in
 * `destinatarios`, while `antes` keeps the stored list in the form in which it would be sent;
 * comparing the two tells whether something was typed. An answer from the server fills both
 * together, and saving hands both to saveWhole along with a fresh read. If the list to be written
 * has become too long, nothing is sent and the rows show everybody, so that one can be taken out.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { same, saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { OPCIONES_INDICATIVO } from '@core/names/phones';
import { Aviso } from '@shared/page/aviso';
import { Field } from '@shared/fields/field';
import { Placeholder } from '@shared/page/placeholder';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { map, tap, throwError } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { diFallo } from '../fallo';
import { DestinatarioAviso, DestinatariosAviso, enForma, faltaEnDest, filaNueva, paraEnviar, resumenEfectivos } from './destinatario-aviso';

const TOPE_PERSONAS = 2;

/** As they would be sent, untouched. */
const guardadosDe = (leidos: DestinatariosAviso | null | undefined): { destinatarios: DestinatarioAviso[] } => ({
  destinatarios: paraEnviar((leidos?.configurados ?? []).map(enForma)),
});

/** With those that a colleague has stored meanwhile there are too many. */
class Sobran {
  constructor(readonly todos: readonly DestinatarioAviso[]) {}
}

/** Up to two people outside the account who are told of what happens to it. */
@Component({
  selector: 'mv-avisos-tab',
  imports: [Aviso, Button, Field, FormsModule, InputText, Placeholder, SelectField],
  templateUrl: './avisos-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AvisosTab {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);

  protected readonly indicativos = [...OPCIONES_INDICATIVO];
  protected readonly destinatarios = signal<readonly DestinatarioAviso[]>([]);
  /** What was stored when the rows were filled. */
  private antes = guardadosDe(null);
  protected readonly leido = latest({
    load: () => this.api.destinatariosAviso(),
    // On the first answer both sides of the comparison are empty lists, so the rows get filled. A
    // blank row drops out in paraEnviar and does not count as typed.
    onAnswer: (leidos) => {
      // Read again, it replaces nothing that was typed since.
      if (!same(paraEnviar(this.destinatarios()), this.antes.destinatarios)) return;
      const { configurados } = leidos;
      // The baseline has to move together with the rows; otherwise freshly read rows would look
      // like typing and the next answer would be dropped.
      this.antes = guardadosDe(leidos);
      // With nobody stored, one blank row is offered to type in.
      this.destinatarios.set(configurados?.length ? configurados.map(enForma) : [filaNueva()]);
    },
  });
  /** Where notices go now; after a failure nobody knows. */
  protected readonly destOrigen = computed(() => (this.leido.error() ? 'desconocido' : this.leido.value()?.origen || 'desconocido'));
  protected readonly destEfectivos = computed(() => resumenEfectivos(this.leido.value() ?? {}));
  protected readonly caben = computed(() => this.destinatarios().length < TOPE_PERSONAS);
  /**
   * More than two rows can come from the server or from the merged list after a failed save, since
   * `agregarDestinatario` itself stops at two.
   */
  protected readonly faltas = computed(() => [
    ...(this.destinatarios().length > TOPE_PERSONAS ? ['quitar a alguien: solo caben dos personas'] : []),
    ...faltaEnDest(this.destinatarios()),
  ]);
  protected readonly guardandoDest = operation();

  protected agregarDestinatario(): void {
    if (this.caben()) this.destinatarios.update((filas) => [...filas, filaNueva()]);
  }

  protected quitarDestinatario(place: number): void {
    this.destinatarios.update((filas) => filas.filter((_, index) => index !== place));
  }

  protected poner(place: number, cambio: Partial<DestinatarioAviso>): void {
    this.destinatarios.update((filas) => filas.map((fila, index) => (index === place ? { ...fila, ...cambio } : fila)));
  }

  protected guardarDestinatarios(): void {
    // Before a successful read `antes` is just the empty start value and no basis for a save.
    if (this.faltas().length || this.leido.state() !== 'loaded') return;
    const lista = paraEnviar(this.destinatarios());
    // Keeps what the read inside the save finds, for the `Sobran` case below.
    let deOtros = this.antes;
    const guardado = saveWhole({
      record: 'avisos',
      read: () =>
        this.api.destinatariosAviso().pipe(
          map(guardadosDe),
          tap((leidos) => (deOtros = leidos)),
        ),
      before: this.antes,
      after: { destinatarios: lista },
      // Counts the list handed to `write`, not `lista`: with one person stored, one added here and
      // another stored by a colleague meanwhile, `lista` has two but the whole has three.
      write: ({ destinatarios }) =>
        destinatarios.length > TOPE_PERSONAS
          ? throwError(() => new Sobran(destinatarios))
          : this.api.guardarDestinatariosAviso(destinatarios),
    });
    this.guardandoDest.run(guardado, {
      done: () => {
        // Must come before the reload: with the old baseline the saved rows would count as typed,
        // and `onAnswer` would ignore the answer.
        this.antes = { destinatarios: lista };
        this.leido.reload();
        this.messages.success(
          'Listo',
          lista.length ? 'Desde ahora te avisamos ahí.' : 'Quitaste los destinatarios: los avisos vuelven a las personas de la cuenta.',
        );
      },
      failed: (error) => {
        if (error instanceof Sobran) {
          // The next save has to start from the list that includes the colleague's person. Until a
          // row is removed, `faltas` blocks it.
          this.antes = deOtros;
          this.destinatarios.set(error.todos.map(enForma));
          this.messages.warn('Alguien más agregó a una persona', 'Aquí están todas. Quita a una y vuelve a guardar.', { life: 9000 });
          return;
        }
        diFallo(this.messages, error);
      },
    });
  }
}
