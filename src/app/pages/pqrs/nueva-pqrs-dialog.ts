/*
 * Files a new PQRS from a dialog, once even when the reply to a try gets lost. crear() checks the
 * form, builds the body and hands it to radicarUna with three ways to go on: create files it, find
 * looks for what an earlier try has stored, and update corrects that one. The centre comes from
 * centro() in the check and in the body alike, so a user's only one counts without being picked.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { CheckField } from '@shared/fields/check-field';
import { DayField } from '@shared/fields/day-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map, switchMap } from 'rxjs';
import { CentrosPqrs } from './centros-pqrs';
import { admiteCambio, cuerpoDeNueva, CuerpoPqrs, esLaEnviada, faltaEnNueva, NUEVA_PQRS, NuevaPqrs } from './escritorio';
import { AREAS_PQRS, MEDIOS_RESPUESTA, ORIGENES, Pqrs, RELACIONES, TIPOS_PQRS } from './pqrs';
import { PqrsService } from './pqrs-service';

/** Staff file what came by phone, mail or in person. */
@Component({
  selector: 'mv-nueva-pqrs-dialog',
  imports: [CheckField, DayField, DocumentField, Field, Fluid, FormDialog, FormsModule, InputText, Select, SelectField, Textarea],
  templateUrl: './nueva-pqrs-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NuevaPqrsDialog {
  readonly radicada = output();

  private readonly pqrs = inject(PqrsService);
  private readonly messages = inject(Messages);
  protected readonly centros = inject(CentrosPqrs);

  protected readonly tipos = opcionesDe(TIPOS_PQRS);
  /**
   * 'web' isn't offered, as what staff file here came some other way.
   */
  protected readonly origenes = opcionesDe(ORIGENES).filter(({ value }) => value !== 'web');
  protected readonly relaciones = opcionesDe(RELACIONES);
  protected readonly areas = opcionesDe(AREAS_PQRS);
  protected readonly medios = opcionesDe(MEDIOS_RESPUESTA);

  /**
   * Each form starts from a copy, so that typing can't alter the shared NUEVA_PQRS.
   */
  protected readonly nueva = dialogForm<NuevaPqrs>(() => ({ ...NUEVA_PQRS }));
  /**
   * Tied to the openings of the form: the first press in an opening posts at once, while one after
   * a failed try looks first for what that try may have stored.
   */
  private readonly radicarUna = createdOnce<CuerpoPqrs>(this.nueva.openings);
  /** Who has just one needn't choose, however late that is known. */
  protected readonly centro = (): string | null => this.centros.alcance.ccUnico() ?? this.nueva.form().centro_costo_id ?? null;

  /**
   * The order matters: without a centre, or with just one, there is nothing to choose, so both
   * cases have to be caught before the text that asks for a choice.
   */
  protected readonly notaCentro = computed(() => {
    const { todo, sinCc, ccUnico } = this.centros.alcance;
    if (sinCc()) return 'Su usuario no tiene centros de costo asignados: pida a Sistemas que se los asigne para poder radicar.';
    if (ccUnico()) return 'Se radica en su centro de costo.';
    return todo()
      ? 'Define quién la ve: el personal de ese centro de costo. Sin centro de costo, solo la ve quien tiene todos.'
      : 'Escoja uno de sus centros de costo: define quién la ve.';
  });

  abrir(): void {
    this.centros.alAbrir();
    this.nueva.open();
  }

  protected crear(): void {
    const [form, centro] = [this.nueva.form(), this.centro()];
    const { todo, sinCc } = this.centros.alcance;
    const missing = faltaEnNueva(form, centro, { todo: todo(), sinCc: sinCc() });
    if (missing) {
      this.messages.warn(...missing);
      return;
    }
    const cuerpo = cuerpoDeNueva(form, centro);
    // Set inside find and read in done, which is how the message there knows of the earlier one.
    let anterior: Pqrs | undefined;
    const radicada = this.radicarUna(cuerpo, {
      create: this.pqrs.radicar,
      // Here enviada is the body of the earlier try and cuerpo the present one. An id leads to
      // update. If more than area, subject or centre was corrected, null has it filed anew: with
      // 'Llamo' stored and 'Llamó' typed now, the description differs and a second one is filed.
      find: (enviada) =>
        this.pqrs.list({ page: 1, limit: 25, search: enviada.nombre }).pipe(
          map(({ items = [] }) => {
            anterior = items.find((una) => esLaEnviada(una, enviada));
            return admiteCambio(enviada, cuerpo) ? anterior?._id : null;
          }),
        ),
      // Subject and centre are sent even when empty, so that what was removed since the first try
      // is cleared; an empty area is left out. The record is then read, as done expects an item
      // with its radicado, like the one create gives.
      update: (id, { area, tema, centro_costo_id }) =>
        this.pqrs.guardar(id, { ...(area ? { area } : {}), tema: tema ?? '', centro_costo_id: centro_costo_id ?? null }).pipe(
          switchMap(() => this.pqrs.get(id)),
          map((item) => ({ item })),
        ),
    });
    this.nueva.save(radicada, {
      done: ({ item }) => {
        this.messages.success('Radicada', item?.radicado ?? '');
        // With p2 left from the earlier try and p3 filed now, both exist and the user is told.
        // After an update the two ids are the same and nothing is said.
        if (anterior && anterior._id !== item?._id)
          this.messages.warn(`También quedó radicada la ${anterior.radicado}`, 'Es la de su intento anterior: ciérrela si sobra.', {
            life: 9000,
          });
        this.radicada.emit();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo radicar');
      },
    });
  }
}
