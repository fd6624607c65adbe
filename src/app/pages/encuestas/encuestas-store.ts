/*
 * Holds the lists and forms of the survey page and keeps them in step: once a form has changed
 * something, its list is loaded again. Saving a questionnaire is the delicate part, since
 * questions are known by identifiers that colleagues and old answers may already use. An update
 * therefore reads the stored state first, settles the identifiers, and writes the user's changes
 * over that state. Fields are initialised from top to bottom, so the lists have to stand before
 * the forms that reload them.
 */
import { computed, effect, inject, Injectable, untracked } from '@angular/core';
import { RecordForm, recordForm } from '@core/forms/record-form';
import { stands } from '@core/forms/same';
import { withChanges } from '@core/forms/save-whole';
import { catalogue } from '@core/lists/catalogue';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf, recordOf } from '@core/names/references';
import { groupedNumber } from '@core/names/words';
import { forkJoin, of, switchMap, tap } from 'rxjs';
import { conIdsLibres, DefinicionEncuesta, idLibre, nuevaPregunta, PreguntaEncuesta } from './definicion-encuesta';
import type { EncuestaProgramada } from './encuesta-programada';
import { EncuestasService } from './encuestas-service';
import { RespuestaEncuesta } from './respuesta-encuesta';

const TYPING_MS = 350;
/** "812 respuestas · aquí, 500", where the backend gives no more: so many are shown, counted and exported. */
export function incompleta({ answer, all }: Pick<EncuestasStore['respuestas' | 'programadas'], 'answer' | 'all'>, que: string): string {
  // With 812 in total and 500 loaded the text appears; with 500 of 500, or before an answer came,
  // it is empty.
  const [total, hay] = [answer()?.total ?? 0, all().length];
  return total > hay ? `${groupedNumber(total)} ${que} · aquí, ${groupedNumber(hay)}` : '';
}

const NO_GUARDADO = { other: 'No fue posible guardar.' };
const NO_BORRADO = { other: 'No fue posible eliminar.' };

/** What the three tabs of the page share: the lists, and the forms of questionnaires and schedules. */
@Injectable()
export class EncuestasStore {
  private readonly api = inject(EncuestasService);
  private readonly messages = inject(Messages);
  /**
   * Returns a function, so that the text is fixed when a list is set up and the message appears
   * only when loading fails. It must stand before the lists, which call it while they are being
   * initialised.
   */
  private readonly notLoaded = (what: string) => () => {
    this.messages.error('Error', `No fue posible cargar ${what}.`);
  };

  readonly programadas = wholeList({
    size: 20,
    search: 'backend',
    searchDelay: TYPING_MS,
    // The page asked for is ignored: the service reads the whole list, and 20 rows at a time are
    // shown from it.
    load: (_, { search }) => this.api.programadas(search),
    onError: this.notLoaded('programaciones'),
    sortBy: {
      // Sorts by the name of the site, since the field itself holds a reference.
      un: ({ un_id }: EncuestaProgramada) => recordOf(un_id)?.nombre,
      frecuencia_meses: ({ frecuencia_meses }) => frecuencia_meses,
      proximo_envio: ({ proximo_envio }) => proximo_envio,
      ultimo_envio: ({ ultimo_envio }) => ultimo_envio,
    },
  });

  readonly respuestas = wholeList({
    size: 20,
    search: 'backend',
    searchDelay: TYPING_MS,
    load: (_, { search }) => this.api.respuestas(search),
    onError: this.notLoaded('respuestas'),
    sortBy: {
      un: ({ un_id }: RespuestaEncuesta) => recordOf(un_id)?.nombre,
      respondedor: ({ respondedor }) => respondedor?.nombre,
      fecha: ({ fecha }) => fecha,
      score: ({ score }) => score,
    },
  });

  readonly definiciones = wholeList({ load: this.api.definiciones, onError: this.notLoaded('definiciones') });

  /**
   * Sites to choose from. A site without a name gets an empty one, so that the spelling can be
   * adjusted without a check for null.
   */
  readonly uns = catalogue('/un', { limit: 1000 }, (items: { _id: string; nombre?: string | null }[]) =>
    items.map(({ _id, nombre }) => ({ _id, nombre: capitalizeUnitName(nombre ?? '') })),
  );

  /** New questions as they were sent last, and how the form calls them. */
  private enviadas: readonly { como: string; pregunta: PreguntaEncuesta }[] = [];
  readonly definicion: RecordForm<DefinicionEncuesta> = recordForm<DefinicionEncuesta>({
    blank: () => ({ nombre: '', version: 1, activa: true, preguntas: [] }),
    check: ({ nombre, preguntas }) =>
      nombre && preguntas?.length ? null : ['Faltan datos', 'Nombre y al menos 1 pregunta son obligatorios.'],
    // What goes out is noted before the request. If the answer gets lost, the note remains, and a
    // later update can tell these questions from a colleague's. Success clears it.
    create: (body) => {
      this.enviadas = (body.preguntas ?? []).map((pregunta) => ({ como: pregunta.id, pregunta }));
      return this.api.crearDefinicion(body).pipe(tap(() => (this.enviadas = [])));
    },
    rows: this.api.definiciones,
    // Three states meet here: `before`, as the form was opened; `stored`, as the backend has it
    // now; and `after`, as the user wants it. Nothing is written until both readings are in.
    update: (id, after) => {
      const before: Partial<DefinicionEncuesta> = this.definicion.record() ?? {};
      // Reading all answers is costly and matters only for new identifiers, so without a new
      // question an empty list takes its place.
      const hayNuevas = after.preguntas?.some((one) => !before.preguntas?.some((other) => other.id === one.id));
      return forkJoin([this.api.definicion(id), hayNuevas ? this.api.preguntasRespondidas(id) : of([])]).pipe(
        switchMap(([stored, answered]) => {
          // One's own new questions, sent by a press whose answer got lost, are nobody else's.
          const propias = this.enviadas.filter(({ pregunta }) => stored.preguntas?.some((one) => stands(one, pregunta)));
          // One's own questions that did get stored are counted as known before. Otherwise
          // `conIdsLibres` would give them another identifier and they would be stored twice.
          const antes = { ...before, preguntas: [...(before.preguntas ?? []), ...propias.map(({ pregunta }) => pregunta)] };
          // The form still uses its own name for a question that was renamed on sending. If its q2
          // went out as q4 and was stored, it is written as q4 again.
          const escritas = (after.preguntas ?? []).map((una) => {
            const propia = propias.find(({ como }) => como === una.id);
            return propia ? { ...una, id: propia.pregunta.id } : una;
          });
          // Renames only what is new and collides: with q2 stored by a colleague and q3 answered,
          // a new q2 becomes q4.
          const preguntas = conIdsLibres(escritas, antes.preguntas, stored.preguntas ?? [], answered);
          // Matching by place works because `conIdsLibres` keeps number and order. `como` is the
          // name in the form, and questions known from the start are dropped. The note has to be
          // made before the PUT, whose answer may never come.
          this.enviadas = preguntas
            .map((pregunta, place) => ({ como: after.preguntas?.[place]?.id ?? '', pregunta }))
            .filter(({ como }) => !before.preguntas?.some((one) => one.id === como));
          // Questions are matched by `id` and not by place, so the identifiers must be settled by
          // now.
          return this.api.guardarDefinicion(id, withChanges<object>(stored, antes, { ...after, preguntas }, { keys: { preguntas: 'id' } }));
        }),
        tap(() => (this.enviadas = [])),
      );
    },
    remove: this.api.borrarDefinicion,
    created: ['Guardado'],
    updated: ['Guardado'],
    removed: ['Definición eliminada'],
    notSaved: NO_GUARDADO,
    notRemoved: NO_BORRADO,
    question: ({ nombre }) => ({
      header: 'Eliminar definición',
      icon: 'pi-exclamation-triangle',
      message: `¿Seguro deseas eliminar la definición "${nombre}"? Esta acción no se puede deshacer.`,
    }),
    changed: this.definiciones.reload,
  });

  readonly programada: RecordForm<EncuestaProgramada> = recordForm<EncuestaProgramada>({
    blank: () => ({ un_id: '', frecuencia_meses: 3, destinatario: { nombre: '', email: '', telefono: '' }, activa: true }),
    // The fields for site and questionnaire work with identifiers, so references are reduced to
    // them. The empty recipient comes first and stored values replace it; a recipient of null adds
    // nothing and leaves the blanks.
    editable: (row) => ({
      ...row,
      un_id: idOf(row.un_id),
      definicion_id: idOf(row.definicion_id) ?? '',
      destinatario: { nombre: '', email: '', telefono: '', ...row.destinatario },
    }),
    check: ({ un_id, destinatario }) =>
      un_id && destinatario?.email ? null : ['Faltan datos', 'UN y email del destinatario son obligatorios.'],
    create: this.api.crearProgramada,
    // Called without an argument, so that nothing passed by the form can end up as a search.
    rows: () => this.api.programadas(),
    update: this.api.guardarProgramada,
    // The name of the site comes from the record being edited, since the form has only the
    // identifier. It lets the service find a schedule beyond the end of the list.
    stored: (id) => this.api.programada(id, recordOf(this.programada.record()?.un_id)?.nombre ?? ''),
    remove: this.api.borrarProgramada,
    created: ['Guardado', 'Programación guardada.'],
    updated: ['Guardado', 'Programación guardada.'],
    removed: ['Programación eliminada'],
    notSaved: NO_GUARDADO,
    notRemoved: NO_BORRADO,
    question: ({ un_id }) => ({
      header: 'Eliminar programación',
      icon: 'pi-exclamation-triangle',
      message: `¿Seguro deseas eliminar la programación de ${capitalizeUnitName(recordOf(un_id)?.nombre ?? '') || 'esta unidad'}? Esta acción no se puede deshacer.`,
    }),
    changed: this.programadas.reload,
  });

  /** The one that a new schedule starts with. */
  private readonly porDefecto = computed(() => {
    // The first active questionnaire, or else the first of all; undefined while there is none.
    const definiciones = this.definiciones.all();
    return definiciones.find(({ activa }) => activa) ?? definiciones[0];
  });

  constructor() {
    this.uns.load();
    // Whoever was quicker than the questionnaires gets it once they are there.
    effect(() => {
      // The one value that the effect follows. The form is read untracked, or each keystroke would
      // run it again, and a questionnaire cleared by the user would be filled in at once.
      const definicion_id = this.porDefecto()?._id;
      untracked(() => {
        // Fills in only while the dialog is open for a new schedule that has no questionnaire yet;
        // an existing schedule or a choice already made is left alone.
        const { visible, record, form } = this.programada;
        if (definicion_id && visible() && !record() && !form().definicion_id) this.programada.patch({ definicion_id });
      });
    });
  }

  openProgramadaCreate(): void {
    this.uns.load();
    // Empty if the questionnaires are not there yet; the effect in the constructor then supplies
    // the value.
    this.programada.create({ definicion_id: this.porDefecto()?._id ?? '' });
  }

  openProgramadaEdit(row: EncuestaProgramada): void {
    this.uns.load();
    this.programada.edit(row);
  }

  /**
   * Stored identifiers count as taken even if their question was removed in the form. With q1 to
   * q3 stored and q3 just removed, two remain and the count suggests q3; the new question gets q4,
   * so that old answers to q3 don't fall to it.
   */
  addPregunta(): void {
    const { preguntas = [] } = this.definicion.form();
    const stored = this.definicion.record()?.preguntas ?? [];
    const id = idLibre(
      preguntas,
      stored.map((one) => one.id),
    );
    this.definicion.patch({ preguntas: [...preguntas, nuevaPregunta(id)] });
  }

  /**
   * Removes by place and leaves the other identifiers as they are, gaps included, since answers
   * refer to them.
   */
  removePregunta(index: number): void {
    const { preguntas = [] } = this.definicion.form();
    this.definicion.patch({ preguntas: preguntas.filter((_, place) => place !== index) });
  }
}
