/*
 * Lists the campaigns and edits one at a time in a dialog. The dialog's form decides the path of a
 * save: with an _id the campaign is merged and updated, without one it is created. Both paths end
 * in the same call to campana.save, and a success reloads the list, so the rows always come from
 * the server and not from the form.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { pesos } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { CheckField } from '@shared/fields/check-field';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { Campana } from '../estrategia';
import { EstrategiaService } from '../estrategia-service';
import { avisoDeFalla } from './avisos';

/** Which effort brings contracts. */
@Component({
  selector: 'mv-campanas-tab',
  imports: [LIST_PAGE, Button, CheckField, DayField, DiaPipe, Field, Fluid, FormDialog, FormsModule, InputText, RowAction, Textarea],
  templateUrl: './campanas-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CampanasTab {
  private readonly api = inject(EstrategiaService);
  private readonly messages = inject(Messages);
  private readonly falla = avisoDeFalla();
  protected readonly puedeEditar = inject(AuthService).hasPermission('comercial.update');

  protected readonly lista = wholeList({
    load: this.api.campanas,
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar las campañas');
    },
  });
  /**
   * A function and not a shared object, so that each new form starts from its own copy, already
   * active.
   */
  protected readonly campana = dialogForm<Partial<Campana>>(() => ({ activa: true }), { written: ['objetivo'] });
  /**
   * Has to stay below campana: fields are initialised in order, and this one reads
   * campana.openings.
   */
  private readonly crear = createdOnce<Partial<Campana>>(this.campana.openings);
  protected readonly pesos = pesos;

  /**
   * Public because the page calls it when the tab is pressed again.
   */
  cargar(): void {
    this.lista.reload();
  }

  protected guardar(): void {
    // The id is taken out of the body here; it travels in the path of an update, and a creation
    // has none.
    const { _id: id, ...nueva } = this.campana.form();
    const work = id
      ? this.campana.merged({
          // The service has no request for a single campaign, so the current state is read from
          // the whole list and picked out by id.
          read: () => this.api.campanas().pipe(recordIn<Campana>(id)),
          write: (body) => this.api.guardarCampana(id, body),
        })
      : this.crear(nueva, {
          create: this.api.crearCampana,
          // Reads the campaigns afresh, for asSent to look among them for the one that was sent.
          find: (sent, antes) => this.api.campanas().pipe(asSent(sent, antes)),
          shown: this.lista.all(),
          update: this.api.guardarCampana,
        });
    this.campana.save(work, {
      done: () => {
        this.messages.success('Campaña guardada');
        this.lista.reload();
      },
      // On failure only the message appears; the list is not read again.
      failed: (error) => {
        this.falla(error);
      },
    });
  }
}
