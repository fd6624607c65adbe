/*
 * Plays the candidate's side of the process through two control actions, filling in the form and
 * sending it. Both go through change, which finds the candidate by document and state, stores the
 * new fields and announces the update. Filling in leaves the state 'en_progreso', which sending
 * requires.
 */
import type { Candidato } from '@pages/candidatos/candidato';
import { formularioDelPortal } from '../../company/candidatos';
import { Chance } from '../../company/chance';
import type { Demo } from '../../core/area';
import { notFound } from '../../core/refusal';
import { samplePdf } from '../../core/sample-pdf';

/** What candidates do in the portal, which is no part of this console. */
export function portalActions({ company, control, events, files, fotos }: Demo): void {
  const { candidatos } = company;
  const change = (cedula: unknown, estados: readonly string[], next: (candidato: Candidato) => Partial<Candidato>): object => {
    // Compares strictly, so the number must come as text. The state is part of the search because
    // one person may have several applications.
    const candidato = candidatos.find((one) => one.cedula === cedula && estados.includes(one.estado));
    if (!candidato) throw notFound();
    const changed = candidatos.update(candidato._id, next(candidato));
    events.emit('candidatos:update', { _id: changed._id });
    return { _id: changed._id, estado: changed.estado };
  };

  // { cedula: '1061000000' }: the form is filled in, and can be sent.
  control.action('candidato-llena', ({ cedula }) => {
    const archivo = files.keep('candidatos', samplePdf('Soporte del candidato'), 'soporte.pdf').url;
    // estado stands after the spread so that the generated form can't override it.
    return change(cedula, ['creado', 'en_progreso'], ({ genero }) => ({
      ...formularioDelPortal(new Chance(String(cedula)), { ...company, archivo, fotos, now: new Date() }, genero),
      estado: 'en_progreso',
    }));
  });
  control.action('candidato-envia', ({ cedula }) =>
    change(cedula, ['en_progreso'], ({ historial = [] }) => {
      // One moment serves both the field and the history entry.
      const fecha_envio = new Date().toISOString();
      return { estado: 'enviado', fecha_envio, historial: [...historial, { titulo: 'Formulario enviado', fecha: fecha_envio }] };
    }),
  );
}
