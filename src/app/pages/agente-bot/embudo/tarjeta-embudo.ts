/*
 * Draws one conversation as a card: avatar, name, time, unread count, a preview of the last
 * message and labels for its state. It changes nothing itself; whatever it shows derives from the
 * `chat` input, through functions that the template calls.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { AvatarBot } from '../avatar';
import { Conversacion, enUnaLinea, horaCorta, nombreDe } from '../conversacion';

/** The last message; what is no text is named as the backend names it. */
export function vistaPrevia({ ultimoMensaje }: Conversacion): string {
  // Covers a conversation that has no last message at all, so the lines below can take its fields
  // apart.
  if (!ultimoMensaje) return 'Sin mensajes';
  const { contentType, texto } = ultimoMensaje;
  // A missing type is treated as text. So 'imagen' gives "[imagen]", even if a text came with it,
  // while 'texto' or no type gives the text on one line.
  return contentType && contentType !== 'texto' ? `[${contentType}]` : enUnaLinea(texto);
}

/** A conversation on the board. */
@Component({
  selector: 'mv-tarjeta-embudo',
  imports: [AvatarBot],
  template: `
    @let nombre = nombreDe(chat());
    <span class="flex items-center gap-2">
      <mv-avatar-bot [id]="chat().id" [nombre]="nombre" />
      <span class="min-w-0 flex-1">
        <b class="block truncate font-semibold text-surface-900 dark:text-surface-0">{{ nombre }}</b>
        <span class="tabular block text-xs text-surface-600 dark:text-surface-400">{{ horaCorta(chat().ultimoMensajeEn) }}</span>
      </span>
      @if (chat().noLeidos) {
        <span class="tabular rounded-full bg-green-700 px-1.5 py-0.5 text-xs leading-none font-semibold text-white">{{
          chat().noLeidos
        }}</span>
      }
    </span>
    <span class="mt-1.5 line-clamp-2 text-sm text-surface-600 dark:text-surface-300">{{ vistaPrevia(chat()) }}</span>
    <span class="mt-2 flex flex-wrap gap-1">
      <span class="pill px-2 text-[0.7rem]">{{ chat().modo === 'ia' ? 'IA' : 'Humano' }}</span>
      @switch (chat().etapaMovidaPor) {
        @case ('sistema') {
          <span class="pill px-2 text-[0.7rem]" title="La etapa la movió una regla, no una persona"
            ><i class="pi pi-cog mr-1 text-[0.6rem]" aria-hidden="true"></i>automático</span
          >
        }
        @case ('humano') {
          <span class="pill px-2 text-[0.7rem]"><i class="pi pi-user mr-1 text-[0.6rem]" aria-hidden="true"></i>a mano</span>
        }
      }
      @if (chat().status === 'cerrada') {
        <span class="pill px-2 text-[0.7rem]">Cerrada</span>
      }
    </span>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TarjetaEmbudo {
  /**
   * Under OnPush a changed conversation has to arrive as a new object; mover builds one for a
   * moved card, which is how its labels follow the move.
   */
  readonly chat = input.required<Conversacion>();
  /**
   * A template reaches members of its class, not imports, so these functions are repeated as
   * fields.
   */
  protected readonly nombreDe = nombreDe;
  protected readonly horaCorta = horaCorta;
  protected readonly vistaPrevia = vistaPrevia;
}
