/*
 * Edits one occasional escort in a dialog, including the upload of supporting documents.
 * `abrirExterno` starts each round: it marks a new opening, forgets earlier uploads and puts a
 * blank or the given escort into the record form. A chosen file is sent at once and joins the form
 * when its url comes back, while saving waits for uploads still running. The mark of the opening
 * ties this together: an upload that ends after the dialog was opened again leaves the new form
 * alone.
 */
import { ChangeDetectionStrategy, Component, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { chosenFiles } from '@core/files/chosen-files';
import { Uploads } from '@core/files/uploads';
import { Openings } from '@core/forms/openings';
import { RecordForm, recordForm } from '@core/forms/record-form';
import { recordIn } from '@core/forms/save-whole';
import { CheckField } from '@shared/fields/check-field';
import { DayField } from '@shared/fields/day-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { MonthField } from '@shared/fields/month-field';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { CentralEscoltas } from '../central-escoltas';
import { enFormulario, EscoltaExterno, SoporteEscolta, TIPOS_SOPORTE, Vence, VENCES } from '../escolta-externo';
import { EscoltasService } from '../escoltas-service';

/**
 * In the form these four parts are present even when empty, so code such as
 * `form().soportes.filter` needs no check.
 */
type Ficha = Partial<EscoltaExterno> & {
  [Part in 'vehiculo' | 'vence' | 'emergencia' | 'soportes']: NonNullable<EscoltaExterno[Part]>;
};

/** What is known of an occasional escort: who, with which vehicle, what is in force, and how to pay. */
@Component({
  selector: 'mv-externo-dialog',
  imports: [
    ...[
      Button,
      ...[MoneyField, CheckField, DayField, DocumentField, Field, Fluid, FormDialog, FormsModule, InputText],
      MonthField,
      RowAction,
      Select,
    ],
  ],
  templateUrl: './externo-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ExternoDialog {
  /**
   * Emitted when the record form reports a change; the tab answers by reloading its list.
   */
  readonly guardado = output();

  protected readonly central = inject(CentralEscoltas);
  private readonly escoltas = inject(EscoltasService);
  private readonly uploads = inject(Uploads);

  /**
   * Object.entries types its keys as plain strings, hence the cast back to Vence.
   */
  protected readonly vences = Object.entries(VENCES) as [Vence, string][];
  protected readonly tiposSoporte = [...TIPOS_SOPORTE];
  /** Stays as last chosen, also for the next escort. */
  protected readonly tipoSoporte = signal<string>('Credencial de vigilancia');
  /**
   * An upload remembers the `current()` of its start and compares it at the end to know whether
   * the form is still the same one.
   */
  private readonly openings = new Openings();
  /** Documents on their way: "Guardar" waits for them. */
  private subiendo: readonly Promise<void>[] = [];

  /**
   * The type is written out because `body` refers to this same field, and TypeScript can't infer a
   * type in a circle.
   */
  protected readonly escolta: RecordForm<EscoltaExterno, Ficha> = recordForm<EscoltaExterno, Ficha>({
    blank: () => ({ vehiculo: {}, vence: {}, emergencia: {}, soportes: [], activo: true }),
    editable: (escolta) => enFormulario(escolta),
    // `ficha` was handed over before the wait, so the documents are read again after it. With one
    // document in the form and one still uploading, `ficha.soportes` has one and the body has two.
    // If an awaited upload fails, Promise.all rejects and no body is made.
    body: async (ficha) => {
      const { form } = this.escolta;
      await Promise.all(this.subiendo);
      return { ...ficha, soportes: form().soportes };
    },
    create: this.escoltas.crearExterno,
    rows: () => this.escoltas.externos(),
    update: this.escoltas.cambiarExterno,
    // The service has no request for a single escort, so the stored record is picked by its id
    // from the unfiltered list.
    stored: (id) => this.escoltas.externos().pipe(recordIn(id)),
    keys: { soportes: 'url' },
    created: ['Escolta guardado'],
    updated: ['Escolta guardado'],
    notSaved: { other: 'No se pudo completar', reason: true },
    changed: () => {
      this.guardado.emit();
    },
  });

  /**
   * The new opening comes before the form is filled, so a late upload of the previous round no
   * longer matches, and saving doesn't wait for it. Null begins a new escort.
   */
  abrirExterno(escolta: EscoltaExterno | null): void {
    this.openings.next();
    this.subiendo = [];
    if (escolta) this.escolta.edit(escolta);
    else this.escolta.create();
  }

  /**
   * Compares by identity: `soporte` must be the very object in the form, as an equal copy would
   * remove nothing.
   */
  protected quitarSoporte(soporte: SoporteEscolta): void {
    this.escolta.patch({ soportes: this.escolta.form().soportes.filter((other) => other !== soporte) });
  }

  /** The document belongs to the escort, and is of the kind, for which it was chosen. */
  protected subirSoporte(event: Event): void {
    // Only the first file counts; an empty choice ends here.
    const [file] = chosenFiles(event);
    if (!file) return;
    // Both are read before sending. If the kind is switched from A to B while the file travels,
    // the document is still filed under A.
    const [tipo, opening] = [this.tipoSoporte(), this.openings.current()];
    const isHere = (): boolean => opening === this.openings.current();
    const subida = this.uploads.send('misc', file).then(({ url, nombre }) => {
      if (!isHere()) return;
      const soporte = { tipo, url, nombre, at: new Date().toISOString() };
      // Reads the form now and not at the start, so two uploads that end one after the other both
      // stay in the list.
      this.escolta.patch({ soportes: [...this.escolta.form().soportes, soporte] });
    });
    // The promise is kept without the catch below, so a save that awaits it sees a failure and
    // doesn't go on without the document.
    this.subiendo = [...this.subiendo, subida];
    subida
      .catch((error: unknown) => {
        // Told only while the same opening lasts, or the message would appear over another
        // escort's form.
        if (isHere()) this.central.err(error, 'No se pudo subir');
      })
      .finally(() => (this.subiendo = this.subiendo.filter((other) => other !== subida)));
  }
}
