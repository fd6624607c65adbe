/*
 * Lets the control room write or speak to the sender of an alert. Text goes straight to the
 * alert's message path; a voice note is recorded, checked for size, uploaded, and only then posted
 * with the address of its file. Sent messages aren't added to the list here: they appear once the
 * alert input brings them. Unsent text lives in the queue's drafts under the alert's id, so it
 * outlasts the card. Text and voice have an operation each, and canSend waits for both.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { backendReason } from '@core/api/http-errors';
import { Uploads } from '@core/files/uploads';
import { NoMicrophone, Recording, voiceRecorder } from '@core/files/voice-recorder';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { NotaDeVoz } from '@shared/viewers/nota-de-voz';
import { durationLabel } from '@shared/viewers/video-thumb';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom } from 'rxjs';
import { AlertaSos, SosMensaje } from '../alerta-sos';
import { SosQueue } from '../sos-queue';
import { autorDe, remitenteDe } from './mensajes';

/** Less than this holds no speech. */
const SHORTEST_BYTES = 1024;

/**
 * Text and voice between the control room and the sender. One card serves one alert: what was begun for it reaches no
 * other. Every message comes back as an event, the own ones too.
 */
@Component({
  selector: 'mv-chat-card',
  imports: [FechaPipe, FormsModule, NotaDeVoz, Textarea],
  templateUrl: './chat-card.html',
  styles: `
    .bubble {
      max-width: 88%;
      padding: 0.5rem 0.8rem;
      border-radius: 0.9rem 0.9rem 0.9rem 0.2rem;
      color: var(--p-surface-800);
      background: #fff;
    }
    .bubble.own {
      border-radius: 0.9rem 0.9rem 0.2rem;
      color: #fff;
      background: var(--color-marca);
    }
    :host-context(.app-dark) .bubble:not(.own) {
      color: var(--p-surface-0);
      background: var(--p-surface-700);
    }
    .round {
      display: grid;
      flex: none;
      place-items: center;
      width: 2.6rem;
      height: 2.6rem;
      border-radius: 50%;
      color: var(--p-primary-color);
      background: color-mix(in srgb, var(--p-primary-color), transparent 88%);
      cursor: pointer;
    }
    .round.send {
      color: var(--p-primary-contrast-color);
      background: var(--p-primary-color);
    }
    .round.recording {
      color: #fff;
      background: #dc2626;
      animation: sos-pulse 1.2s ease-in-out infinite;
    }
    .round:disabled {
      opacity: 0.45;
      cursor: not-allowed;
    }
    @keyframes sos-pulse {
      50% {
        box-shadow: 0 0 0 6px rgb(220 38 38 / 0.25);
      }
    }
  `,
  host: { class: 'flex flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatCard implements OnInit {
  readonly alerta = input.required<AlertaSos>();

  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);
  private readonly messages = inject(Messages);
  private readonly uploads = inject(Uploads);
  private readonly queue = inject(SosQueue);
  private readonly destroyRef = inject(DestroyRef);
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');

  protected readonly canManage = computed(() => this.auth.hasPermission('sos.update'));
  protected readonly chatText = signal('');
  /**
   * A note may last at most 120 seconds.
   */
  protected readonly voz = voiceRecorder({ longest: 120 });
  private readonly sendingText = operation();
  private readonly sendingNote = operation();
  protected readonly sendingMsg = computed(() => this.sendingText.busy() || this.sendingNote.busy());
  /**
   * Blank text, a missing permission, a message or note under way and a running recording each
   * block sending.
   */
  protected readonly canSend = computed(() => !!this.chatText().trim() && this.canManage() && !this.sendingMsg() && !this.voz.recording());

  /**
   * Without a known user nothing counts as own; otherwise a message without an author could match
   * a missing id.
   */
  protected readonly esPropio = (mensaje: SosMensaje): boolean => {
    const id = this.auth.user()?.id;
    return !!id && autorDe(mensaje) === id;
  };
  protected readonly msgSenderLabel = (mensaje: SosMensaje): string => (this.esPropio(mensaje) ? 'Tú' : remitenteDe(mensaje));
  protected readonly formatDuration = (seconds: number): string => durationLabel(seconds) || '0:00';

  constructor() {
    // A new message shows; an alert that opens begins at its top.
    let known: number | undefined;
    // The first run only remembers the count, which keeps an opening alert at its top. Going from
    // 3 messages to 4 later scrolls down. The 50 ms give the new bubble time to be drawn, and the
    // browser cuts the huge offset down to the real end of the list.
    effect(() => {
      const count = this.alerta().mensajes?.length ?? 0;
      if (known !== undefined && count > known) setTimeout(() => this.list().nativeElement.scrollTo({ top: 1e6 }), 50);
      known = count;
    });
  }

  ngOnInit(): void {
    // Done here because a required input can't be read yet in the constructor.
    this.chatText.set(this.queue.drafts.get(this.alerta()._id) ?? '');
  }

  /**
   * Each change goes to the field and the draft together; setting chatText alone would bring old
   * text back when the card is created again.
   */
  protected write(text: string): void {
    this.chatText.set(text);
    this.queue.drafts.set(this.alerta()._id, text);
  }

  /** Enter sends; together with another key it stays the field's own. */
  protected onEnter(event: Event): void {
    const { shiftKey, ctrlKey, altKey, metaKey, isComposing } = event as KeyboardEvent;
    // While isComposing holds, Enter confirms a character of an input method and must not send a
    // half-written word.
    if (shiftKey || ctrlKey || altKey || metaKey || isComposing) return;
    // Comes before the check, so Enter adds no line break even when nothing can be sent.
    event.preventDefault();
    if (this.canSend()) this.sendMessage();
  }

  protected sendMessage(): void {
    const texto = this.chatText().trim();
    if (!texto) return;
    // The alert may have been closed while the operator was typing; the text stays in the field.
    if (this.alerta().estado === 'cerrada') {
      this.messages.warn('Alerta cerrada', 'No puedes chatear sobre una alerta ya cerrada.');
      return;
    }
    this.sendingText.run(this.api.post(this.path(), { texto, tipo: 'texto' }), {
      done: () => {
        // What was typed meanwhile stays.
        const now = this.chatText().trimStart();
        // Only the sent part is taken off: with "Voy" sent and "Voy para allá" in the field, "para
        // allá" stays. If the beginning was changed meanwhile, the whole text stays.
        this.write(now.startsWith(texto) ? now.slice(texto.length).trimStart() : now);
        this.queue.acted(this.alerta()._id);
      },
      failed: (error) => {
        this.messages.error('Error', backendReason(error) || 'No se pudo enviar el mensaje.');
      },
    });
  }

  protected toggleRecording(): void {
    // Stopping is possible in any state, so a recording can be ended even if the alert was closed
    // meanwhile; starting needs the permission and an alert that isn't closed.
    if (this.voz.recording()) this.voz.stop();
    else if (this.canManage() && this.alerta().estado !== 'cerrada') void this.startRecording();
  }

  private async startRecording(): Promise<void> {
    try {
      const note = await this.voz.record();
      // No note came back. The operator is told only if the card is gone while the session goes
      // on; after a logout the loss stays silent.
      if (note) this.sendNote(note);
      else if (this.destroyRef.destroyed && this.auth.isAuthenticated()) {
        this.messages.warn('Nota de voz descartada', 'La alerta para la que grababas ya no está abierta aquí. No se envió a nadie.');
      }
    } catch (error) {
      if (error instanceof NoMicrophone) {
        this.messages.warn('Sin acceso al micrófono', 'Permite el micrófono en tu navegador para grabar notas de voz.');
      } else {
        this.messages.error('Error', 'No se pudo iniciar la grabación.');
      }
    }
  }

  private sendNote({ sound, format, seconds }: Recording): void {
    if (!sound.size) {
      this.messages.warn('Sin audio', 'No se capturó audio.');
      return;
    }
    // 1023 bytes are refused, 1024 are sent.
    if (sound.size < SHORTEST_BYTES) {
      this.messages.warn('Audio muy corto', 'Intenta grabar más tiempo.');
      return;
    }
    // Fixed before the upload starts, so the note goes to the alert it was meant for however long
    // the upload takes.
    const path = this.path();
    // A format such as "audio/webm;codecs=opus" gives webm, "audio/mp4" gives m4a, and one that
    // names neither gets the ending audio.
    const ending = format.includes('webm') ? 'webm' : format.includes('mp4') ? 'm4a' : 'audio';
    const file = new File([sound], `sos_audio_${Date.now()}.${ending}`, { type: format });
    // The message needs the file's address, so the upload must finish first. If it fails, nothing
    // is posted, and both steps end in the same error message.
    const send = async (): Promise<unknown> => {
      const { url } = await this.uploads.send('sos', file);
      return firstValueFrom(this.api.post(path, { tipo: 'audio', audio_url: url, audio_duracion_seg: seconds }));
    };
    this.sendingNote.run(send, {
      done: () => {
        this.queue.acted(this.alerta()._id);
      },
      failed: () => {
        this.messages.error('No se envió el audio', 'Revisa tu conexión y vuelve a intentar.');
      },
    });
  }

  private path(): string {
    return apiPath`/sos/${this.alerta()._id}/mensaje`;
  }
}
