/*
 * Shows the termination held by RetiroAbierto and hands the user's actions on to it. RetirosPage
 * provides that instance, so the page and this dialog work on the same open record. Of its own the
 * dialog keeps the state of the annulment question: pedirMotivo opens it, and anular checks the
 * reason typed there before passing it on.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { chosenFiles } from '@core/files/chosen-files';
import { Messages } from '@core/messages/messages';
import { opcionesDe, Opcion } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { DIALOG } from '@shared/page/dialog';
import { FormDialog } from '@shared/page/form-dialog';
import { Placeholder } from '@shared/page/placeholder';
import { SectionCard } from '@shared/page/section-card';
import { StateTag } from '@shared/page/state-tag';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { ESTADOS_CONCEPTO, estadoRetiro } from './retiro';
import { RetiroAbierto } from './retiro-abierto';
import { SoporteRetiro } from './retiros-service';

/** One termination, from the letter to its end. */
@Component({
  selector: 'mv-retiro-dialog',
  imports: [
    ...[Button, DayField, DIALOG, DiaPipe, FechaPipe, Field, Fluid, FormDialog, FormsModule, InputText],
    ...[MoneyField, Placeholder, SectionCard, Select, SelectField, StateTag, Textarea],
  ],
  templateUrl: './retiro-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RetiroDialog {
  readonly motivos = input.required<readonly Opcion[]>();

  protected readonly abierto = inject(RetiroAbierto);
  private readonly messages = inject(Messages);

  protected readonly estadosConcepto = opcionesDe(ESTADOS_CONCEPTO);
  protected readonly estado = estadoRetiro;
  protected readonly anulando = signal(false);
  protected readonly motivo = signal('');

  /**
   * Adds a clearance line to the form in memory; nothing is sent here. The name is trimmed, so "
   * Locker " is added as "Locker", and a blank one is ignored. The line carries no _id, which
   * marks it as not stored yet.
   */
  protected agregar(): void {
    const { concepto, datos } = this.abierto;
    const item = concepto().trim();
    if (!item) return;
    datos.form()?.paz_y_salvo.push({ item, estado: 'pendiente', obs: '' });
    concepto.set('');
  }

  protected subir(tipo: SoporteRetiro, event: Event): void {
    void this.abierto.subirSoporte(tipo, chosenFiles(event));
  }

  /**
   * The reason is emptied before the question shows, so that one typed in an earlier attempt does
   * not come back.
   */
  protected pedirMotivo(): void {
    this.motivo.set('');
    this.anulando.set(true);
  }

  /**
   * Spaces around the reason do not count: "  ok  " has length 2 and gets the warning, while five
   * characters pass. The question is closed in the callback, so it stays open with its text until
   * RetiroAbierto calls back.
   */
  protected anular(): void {
    const motivo = this.motivo().trim();
    if (motivo.length < 5) {
      this.messages.warn('Escriba el motivo de la anulación');
      return;
    }
    this.abierto.anular(motivo, () => {
      this.anulando.set(false);
    });
  }
}
