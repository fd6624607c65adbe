/*
 * Keeps the notification being written in one signal, from which the chosen audience's label and
 * the permission to send are derived. Edits replace that object rather than change it. Sending
 * posts a trimmed copy and keeps the object as it was, so that the answer, which may come while
 * the next text is being typed, clears only fields that are still the same.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { PageHeader } from '@shared/page/page-header';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { AudienciaPush, esEnlaceRoto, LARGO_MENSAJE, LARGO_TITULO, Notificacion } from './notificacion';

const TEXTOS = { title: '', body: '', link: '' };

/** Writes one notification to everybody of an audience. */
@Component({
  selector: 'mv-notificaciones',
  imports: [Button, FailedPanel, Field, FormsModule, InputText, PageHeader, SelectField, Textarea],
  templateUrl: './notificaciones-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotificacionesPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  protected readonly esEnlaceRoto = esEnlaceRoto;
  protected readonly LARGO_TITULO = LARGO_TITULO;
  protected readonly LARGO_MENSAJE = LARGO_MENSAJE;

  protected readonly topics = latest({
    load: () => this.api.list<Partial<ListAnswer<AudienciaPush>>>('/push/topics', {}),
    onError: () => {
      this.messages.warn('Aviso', 'No se pudieron cargar las audiencias.');
    },
  });
  /**
   * Empty until the audiences arrive, and also where the answer has no `items`.
   */
  protected readonly audiencias = computed(() => this.topics.value()?.items ?? []);

  /**
   * `Required` makes the link a string at all times, empty for none, so it can be trimmed without
   * a check.
   */
  protected readonly form = signal<Required<Notificacion>>({ ...TEXTOS, topic: '' });
  protected readonly sending = operation();
  protected readonly audiencia = computed(
    () => this.audiencias().find(({ topic }) => topic === this.form().topic)?.label ?? 'Selecciona audiencia',
  );
  protected readonly canSend = computed(() => {
    const { topic, title, body, link } = this.form();
    // Blank text is refused, but the length is taken as typed: 200 letters and a trailing space
    // make 201, too long for a title.
    const fits = (text: string, longest: number): boolean => !!text.trim() && text.length <= longest;
    return !!topic && fits(title, LARGO_TITULO) && fits(body, LARGO_MENSAJE) && !esEnlaceRoto(link);
  });

  protected write(change: Partial<Notificacion>): void {
    this.form.update((form) => ({ ...form, ...change }));
  }

  protected clear(): void {
    // The audience goes too, whereas after a successful sending it stays chosen.
    this.form.set({ ...TEXTOS, topic: '' });
  }

  protected send(): void {
    if (!this.canSend()) return;
    // `write` and `clear` set new objects, so this one still holds what was sent when the answer
    // comes.
    const sent = this.form();
    const { topic, title, body } = sent;
    const link = sent.link.trim();
    // Spreading an empty string adds no key, so a blank link is left out; ' /sos ' goes out as
    // '/sos'.
    const message: Notificacion = { topic, title: title.trim(), body: body.trim(), ...(link && { link }) };
    this.sending.run(this.api.post<{ ok?: boolean }>('/push/send', message), {
      done: (answer) => {
        // A request that succeeds is not enough: without `ok: true` it counts as rejected, and
        // returning here keeps the text for another try.
        if (answer.ok !== true) {
          this.messages.error('No se pudo enviar', 'El servicio de push rechazó el envío. Revisa la configuración.');
          return;
        }
        this.messages.success('Enviada', 'La notificación se envió a la audiencia seleccionada.');
        // Only what was sent goes: the next one may be half typed.
        const left = (field: keyof typeof TEXTOS): string => (this.form()[field] === sent[field] ? '' : this.form()[field]);
        // Compared with the untrimmed form, not with the message: ' Vía cerrada ' left untouched
        // is cleared, though it went out without its spaces.
        this.write({ title: left('title'), body: left('body'), link: left('link') });
      },
      failed: (error) => {
        const refusals = {
          forbidden: 'No tienes permiso para enviar notificaciones.',
          other: 'Ocurrió un error al enviar. Intenta de nuevo.',
        };
        this.messages.error('Error', refusalText(refusals, error));
      },
    });
  }
}
