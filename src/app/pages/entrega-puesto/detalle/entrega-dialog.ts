/*
 * Shows one handover and lets an authorised user write or change the comment of its evaluation.
 * The parent supplies the record, the visibility and the mode to open in; draft and form state are
 * derived from these at each opening and are then free to change locally. Submitting compares the
 * draft with a fresh reading of the record before it posts, and hands the stored result to the
 * parent. The input itself isn't altered here, so a new comment shows once the parent passes the
 * record back.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, model, output, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { recordIn, saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { SHEET_DIALOG } from '@shared/page/sheet-dialog';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { NotaDeVoz } from '@shared/viewers/nota-de-voz';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import {
  armaEnOrden,
  destinoObjetos,
  EntregaPuesto,
  evaluada,
  personaEntrega,
  recibeTexto,
  sinReceptor,
  sinRelevo,
  tipoActa,
  unidadEntrega,
} from '../entrega-puesto';

/** One handover as a record sheet, and the evaluation that the office adds to it. */
@Component({
  selector: 'mv-entrega-dialog',
  imports: [SHEET_DIALOG, Button, CapitalizePipe, FechaPipe, FormsModule, NotaDeVoz, Textarea, UnNombrePipe],
  templateUrl: './entrega-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EntregaDialog {
  readonly visible = model(false);
  readonly entrega = input<EntregaPuesto | null>(null);
  /** Opens with the form of the evaluation, also over one that is there. */
  readonly editar = input(false);
  /** The handover as it is stored after its evaluation; not always the one in view. */
  readonly evaluada = output<EntregaPuesto>();

  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);
  protected readonly canEvaluate = computed(() => this.auth.hasPermission('entrega_puesto.update'));

  /** Each opening begins with what is stored. */
  private readonly id = computed(() => this.entrega()?._id);
  /**
   * Makes a new object when visibility or id changes and returns the same one otherwise, so its
   * identity marks one opening. Going through the id matters: a refreshed copy of the same record
   * is no new opening.
   */
  private readonly apertura = computed(() => ({ visible: this.visible(), id: this.id() }));
  protected readonly evalComment = linkedSignal({
    source: this.apertura,
    // Untracked, so that a new copy of the same record doesn't overwrite what is being typed.
    // Without an evaluation the draft begins empty.
    computation: () => untracked(this.entrega)?.evaluacion?.comentario ?? '',
  });
  /**
   * The requested mode counts at the moment of opening; after that editEval and a successful save
   * decide.
   */
  protected readonly editingEval = linkedSignal({ source: this.apertura, computation: () => untracked(this.editar) });
  protected readonly guardar = operation();

  protected readonly tipoActa = tipoActa;
  protected readonly sinRelevo = sinRelevo;
  protected readonly unidad = unidadEntrega;
  protected readonly recibeTexto = recibeTexto;
  protected readonly persona = personaEntrega;
  protected readonly destino = destinoObjetos;
  protected readonly armaEnOrden = armaEnOrden;
  protected readonly tieneEvaluacion = evaluada;
  protected readonly algunaMal = ({ armamento_verificacion: armas }: EntregaPuesto): boolean => !armas?.every(armaEnOrden);

  /** What stands in place of the receiver's signature. */
  protected sinFirma(entrega: EntregaPuesto): string {
    // Has to come first: a closing without relief may also lack a receiver, and would then get the
    // text of the other case.
    if (sinRelevo(entrega)) return 'Turno cerrado sin relevo: no se entregó a nadie';
    return sinReceptor(entrega) ? 'Marovia - Sin Asignación' : 'Sin firma registrada';
  }

  /** Goes back to the stored comment, with the form open or closed. */
  protected editEval(open: boolean): void {
    // Anything typed and not saved is dropped here, both on opening the form and on cancelling it.
    this.evalComment.set(this.entrega()?.evaluacion?.comentario ?? '');
    this.editingEval.set(open);
  }

  protected submitEval(): void {
    const entrega = this.entrega();
    const comentario = this.evalComment().trim();
    if (!entrega) return;
    // The text was trimmed above, so a comment of blanks alone stops here and nothing is sent.
    if (!comentario) {
      this.messages.warn('Falta el comentario', 'Escribe el comentario de la evaluación.');
      return;
    }
    // Kept from before the request, to tell on the answer whether the same opening is still in
    // view.
    const apertura = this.apertura();
    const { _id, fecha } = entrega;
    // Three versions meet here: the comment this dialog started from, the one stored now, and the
    // draft. If it started from nothing, a colleague stored "Faltó la linterna" and the draft is
    // "Completa", the body posted carries both texts. The fresh reading goes through the list,
    // narrowed to the date of the handover, and picks the record by id.
    const save = saveWhole({
      record: _id,
      // A colleague may have evaluated it since the list was read: both comments stay.
      read: () =>
        this.api.list<{ items?: EntregaPuesto[] }>('/entregas-puesto', { limit: 500, fecha_from: fecha, fecha_to: fecha }).pipe(
          recordIn(_id),
          map(({ evaluacion }) => ({ comentario: evaluacion?.comentario ?? '' })),
        ),
      before: { comentario: entrega.evaluacion?.comentario ?? '' },
      after: { comentario },
      written: ['comentario'],
      write: (body) => this.api.post<{ item?: EntregaPuesto }>(apiPath`/entregas-puesto/${_id}/evaluar`, body),
    });
    this.guardar.run(save, {
      done: (answer) => {
        // If the user has closed the dialog or gone to another handover meanwhile, the form now in
        // view is left as it is.
        if (apertura === this.apertura()) this.editingEval.set(false);
        // Emitted even when another record is in view, since the row in the parent's list has
        // changed all the same.
        if (answer.item) this.evaluada.emit(answer.item);
        this.messages.success('Guardada', 'Evaluación guardada.');
      },
      // The form stays open with its text, so the user can try again without retyping.
      failed: (error) => {
        this.messages.error('Error', refusalText({ other: 'No fue posible guardar la evaluación.' }, error));
      },
    });
  }
}
