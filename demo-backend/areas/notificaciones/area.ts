/*
 * Lists the audiences and sends a push notification to one of them through the outbox. A message
 * is checked whole before it is sent, and a repeat of it is held back by `repeats`.
 */
import { esEnlaceRoto, LARGO_MENSAJE, LARGO_TITULO } from '@pages/notificaciones/notificacion';
import type { Area } from '../../core/area';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { Repeats } from '../../core/repeats';

export const area: Area = ({ api, company, outbox }) => {
  const { audiencias } = company;
  // Pressed again because the answer got lost, it rings once.
  const repeats = new Repeats(2);

  api.get('/push/topics', 'notificaciones.send', () => ({ items: audiencias }));
  api.post('/push/send', 'notificaciones.send', ({ body, user }) => {
    const [title, text, link] = [textOf(body['title']).trim(), textOf(body['body']).trim(), textOf(body['link']).trim()];
    const audiencia = audiencias.find(({ topic }) => topic === body['topic']);
    // Measured after trimming, so blanks alone don't fit; a text of exactly the maximum length
    // does.
    const fits = title.length > 0 && title.length <= LARGO_TITULO && text.length > 0 && text.length <= LARGO_MENSAJE;
    if (!audiencia || !fits || esEnlaceRoto(link)) {
      throw refuse(422, 'La notificación no está completa.', { code: 'validation_error' });
    }
    // The key holds sender, audience and the whole message, so another user or a changed word
    // counts as a new notification.
    return repeats.once([user.employee._id, audiencia.topic, title, text, link], () => {
      outbox.send({ channel: 'push', to: audiencia.label, subject: title, text, ...(link && { link }) });
      return { ok: true };
    });
  });
};
