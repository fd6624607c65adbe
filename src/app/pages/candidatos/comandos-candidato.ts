/*
 * Offers four commands on a candidate that share one course: ask, send the request once the
 * question is accepted, show a message, call `changed`. Each command supplies only its question,
 * request and wording, and `run` does the rest. `comandosCandidato` uses `inject`, so it has to be
 * called in an injection context, such as a field initialiser. `consolidado` puts the answer of
 * the linking into words.
 */
import { inject } from '@angular/core';
import { extractErrorDetail } from '@core/api/http-errors';
import { Refusals, refusalText } from '@core/api/refusals';
import { oneByOne } from '@core/forms/one-by-one';
import { Messages } from '@core/messages/messages';
import { Question, Questions } from '@core/messages/questions';
import { counted, sumOf } from '@core/names/words';
import { Observable } from 'rxjs';
import { Candidato, nombreCandidato } from './candidato';
import { CandidatosService, VinculadoAnswer } from './candidatos-service';

/** What can be done with a candidate after one question. */
export interface ComandosCandidato {
  /**
   * Returns nothing to wait for, like the other commands: the caller learns of the end through
   * `changed`.
   */
  vincular: (candidato: Candidato) => void;
  reenviar: (candidato: Candidato) => void;
  reabrir: (candidato: Candidato) => void;
  eliminar: (candidato: Candidato) => void;
}

/**
 * `Answer` ties the request to `done`, so that the wording can only use fields which that
 * request's answer has.
 */
interface Comando<Answer> {
  question: Question;
  /**
   * Created before the question is even asked, so it must send nothing until `run` subscribes;
   * otherwise a declined command would be carried out.
   */
  request: Observable<Answer>;
  done: (answer: Answer) => readonly [summary: string, detail: string, life: number];
  failed: (error: unknown) => readonly [summary: string, detail: string, life: number];
}

const INTENTA: Refusals = { other: 'Intenta nuevamente.' };
/**
 * Takes the general text from `INTENTA` and adds one for a single code; any other refusal still
 * reads 'Intenta nuevamente.'
 */
const NO_REABIERTO: Refusals = { ...INTENTA, codes: { candidato_duplicado: 'Ya existe un candidato vigente con esta cédula.' } };
const NO_REENVIADO: Refusals = {
  codes: {
    estado_invalido: 'El candidato ya envió su formulario. Usa "Cambiar a En progreso" si necesitas que vuelva a editar.',
  },
  other: 'No pudimos reenviar el correo. Intenta nuevamente.',
};

/** Asks, sends the commands for a candidate one after the other, and tells how each went. `changed` follows them. */
export function comandosCandidato(changed: () => void): ComandosCandidato {
  const candidatos = inject(CandidatosService);
  const messages = inject(Messages);
  const questions = inject(Questions);
  // One queue for each call of `comandosCandidato`, shared by its four commands. Made inside
  // `run`, it would be new for each command and nothing would wait its turn.
  const inTurn = oneByOne();

  const run = async <Answer>({ _id }: Candidato, { question, request, done, failed }: Comando<Answer>): Promise<void> => {
    // 'Cancelar' comes before the spread, so a question can bring its own word for it. After a
    // refusal nothing is sent and `changed` isn't called.
    if (!(await questions.ask({ reject: 'Cancelar', ...question }))) return;
    inTurn(_id, question.header, request).subscribe({
      next: (answer) => {
        const [summary, detail, life] = done(answer);
        messages.success(summary, detail, { life });
        // Comes after `done` has worded the message, so the texts don't depend on what the caller
        // reloads here.
        changed();
      },
      error: (error: unknown) => {
        const [summary, detail, life] = failed(error);
        messages.error(summary, detail, { life });
        // It may have been done all the same: only the answer got lost.
        changed();
      },
    });
  };

  return {
    // `void` drops the promise on purpose: a failed request arrives in the `error` handler of the
    // subscription and not as a rejection of `run`.
    vincular: (candidato) =>
      void run(candidato, {
        question: {
          header: 'Ya está creado como empleado',
          message: [
            'Usa esto cuando ',
            { bold: nombreCandidato(candidato) },
            ' ya fue creado en Empleados por otro lado y su registro de candidato quedó abierto.\n\nSe pasarán a la hoja de vida de ese empleado los documentos y datos que alcanzó a subir, y el candidato quedará cerrado como aprobado. No se crea ningún empleado nuevo ni se toca su contraseña.',
          ],
          icon: 'pi-link',
          accept: 'Sí, consolidar',
        },
        request: candidatos.vincularEmpleado(candidato._id),
        done: (answer) => ['Consolidado', consolidado(answer), 6000],
        // Uses `extractErrorDetail` with a fallback text, where the other three commands choose
        // their text from a `Refusals` table.
        failed: (error) => ['No se pudo consolidar', extractErrorDetail(error, 'Inténtalo de nuevo en un momento.'), 8000],
      }),
    reenviar: (candidato) =>
      void run(candidato, {
        question: {
          header: 'Reenviar correo de acceso',
          message: [
            'Se generará una NUEVA clave temporal para ',
            { bold: nombreCandidato(candidato) },
            ' y se enviará por correo a ',
            { bold: candidato.email ?? '' },
            '. La clave anterior dejará de funcionar. ¿Continuar?',
          ],
          icon: 'pi-envelope',
          accept: 'Reenviar',
        },
        request: candidatos.reenviarCorreo(candidato._id),
        done: () => ['Correo reenviado', `Se envió un nuevo correo de acceso a ${candidato.email ?? ''}.`, 4000],
        // With the code `estado_invalido` the text points to the other way, which is the `reabrir`
        // command.
        failed: (error) => ['No se pudo reenviar', refusalText(NO_REENVIADO, error), 4500],
      }),
    reabrir: (candidato) =>
      void run(candidato, {
        question: {
          header: 'Cambiar estado a "En progreso"',
          message:
            'Vas a reabrir el formulario del candidato. Volverá a poder editar y se le enviará un nuevo correo con una clave temporal. ¿Continuar?',
          icon: 'pi-replay',
          accept: 'Reabrir',
        },
        request: candidatos.reabrir(candidato._id),
        done: () => ['Formulario reabierto', 'Se notificó al candidato con su nueva clave.', 3500],
        failed: (error) => ['No pudimos reabrir', refusalText(NO_REABIERTO, error), 4000],
      }),
    eliminar: (candidato) =>
      void run(candidato, {
        question: {
          header: 'Eliminar candidato',
          message: ['Esta acción no se puede deshacer. ¿Eliminar candidato ', { bold: nombreCandidato(candidato) }, '?'],
          icon: 'pi-trash',
          accept: 'Eliminar',
          danger: true,
        },
        request: candidatos.delete(candidato._id),
        // The empty detail leaves just the summary, as there is nothing more to tell.
        done: () => ['Candidato eliminado', '', 3000],
        failed: (error) => ['No pudimos eliminar', refusalText(INTENTA, error), 4000],
      }),
  };
}

/** What came of linking a candidate to an employee. */
export function consolidado({ migrado, employee }: VinculadoAnswer): string {
  // Spreading a missing `migrado` gives an empty object, so there is nothing to add up. Values of
  // 3 and 2 make 5 records moved.
  const pasados = sumOf(Object.values({ ...migrado }));
  // Missing parts are dropped before joining, so a first name alone gets no trailing space, and no
  // employee at all gives the empty text.
  const empleado = [employee?.nombres, employee?.apellidos].filter(Boolean).join(' ');
  // Two questions choose among four texts: whether the employee's name is known, and whether
  // anything was moved. A sum of 0 never reads as "0 records"; it only says that the candidate was
  // closed and linked.
  if (!empleado)
    return pasados
      ? `Se pasaron ${counted(pasados, 'registro', 'registros')} a su hoja de vida.`
      : 'El candidato quedó cerrado y vinculado.';
  return pasados
    ? `Se pasaron ${counted(pasados, 'registro', 'registros')} a la hoja de vida de ${empleado}.`
    : `El candidato quedó cerrado y vinculado a ${empleado}.`;
}
