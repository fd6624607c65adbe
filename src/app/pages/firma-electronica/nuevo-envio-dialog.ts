/*
 * Collects a worker, some PDFs and a mail address, and makes one sending of them. Files are
 * uploaded as soon as they are chosen, and each adds its row to the form once its address is
 * known. "Enviar" waits for the uploads that are still under way, reads the form again and only
 * then creates the sending. The form, the uploads and the guard against creating twice all follow
 * nuevo.openings, which ties them to the same opening of the dialog. The answer leaves through
 * creado.
 */
import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { uploadBatch, UploadFailed } from '@core/files/upload-batch';
import { createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { Messages } from '@core/messages/messages';
import { Opcion } from '@core/names/words';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { firstValueFrom, map, Observable } from 'rxjs';
import { FirmaService, NuevoEnvio } from './firma-service';
import type { ResultadoEnvioFirma } from './solicitud-firma';

/**
 * The form before a worker is chosen. enviar checks employee_id and puts the checked value back
 * in, which turns this into a NuevoEnvio.
 */
type Llenado = Omit<NuevoEnvio, 'employee_id'> & { employee_id: string | null };

/** Some PDFs for one worker. A file belongs to the form for which it was chosen, however late it arrives. */
@Component({
  selector: 'mv-nuevo-envio-dialog',
  imports: [CheckField, EmployeeSelect, Field, FileZone, Fluid, FormDialog, FormsModule, InputText, RowAction, SelectField],
  template: `
    <mv-form-dialog
      header="Enviar documentos a firma"
      width="44rem"
      saveLabel="Enviar"
      saveIcon="pi pi-send"
      quietEnter
      [of]="nuevo"
      (save)="enviar()"
    >
      <ng-template>
        @let form = nuevo.form();
        <p-fluid class="grid gap-4">
          <mv-field label="Trabajador" required><mv-employee-select [(ngModel)]="form.employee_id" /></mv-field>
          <div role="group" aria-labelledby="documentos-por-firmar">
            <p class="field-label" id="documentos-por-firmar">Documentos (PDF) <span class="text-red-500" aria-hidden="true">*</span></p>
            @for (documento of form.documentos; track documento) {
              <div class="mb-2 grid grid-cols-[minmax(0,1fr)_auto] items-center gap-2 max-sm:mb-4 sm:grid-cols-[14rem_minmax(0,1fr)_auto]">
                <mv-select-field
                  class="max-sm:col-span-2"
                  ariaLabel="Tipo de documento"
                  [options]="$any(tipos())"
                  [(ngModel)]="documento.tipo"
                />
                <input
                  pInputText
                  placeholder="Nombre del documento"
                  aria-label="Nombre del documento"
                  autocomplete="off"
                  [(ngModel)]="documento.nombre"
                />
                <button mvRowAction="pi-times" danger [title]="'Quitar ' + documento.nombre" (click)="quitar(documento)"></button>
              </div>
            }
            <mv-file-zone
              title="Elija o arrastre los PDF"
              busyTitle="subiendo…"
              accept="application/pdf"
              icon="pi-file-pdf"
              [multiple]="true"
              [busy]="archivos.busy()"
              (chosen)="archivos.send($event)"
            />
          </div>
          <mv-field label="Correo (si se deja vacío se usa el de la ficha del trabajador)">
            <input pInputText type="email" [(ngModel)]="form.correo" />
          </mv-field>
          <mv-check label="Enviar el enlace por correo" [(ngModel)]="form.enviar_correo" />
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NuevoEnvioDialog {
  /**
   * Bound in both directions: the parent opens the dialog, and the form can close it.
   */
  readonly visible = model(false);
  readonly tipos = input.required<readonly Opcion[]>();
  /**
   * Emitted only once the server has answered, with the link and the code of the new sending.
   */
  readonly creado = output<ResultadoEnvioFirma>();

  private readonly firma = inject(FirmaService);
  private readonly messages = inject(Messages);

  /** What was typed before "Cancelar" is never shown again, and what was being uploaded goes nowhere. */
  protected readonly nuevo = dialogForm<Llenado>(() => ({ employee_id: null, documentos: [], enviar_correo: true }), {
    visible: this.visible,
  });
  /**
   * Keeps a second "Enviar" after a lost answer from creating the same sending twice. How it
   * recognises the first one is passed to it in enviar.
   */
  private readonly unaVez = createdOnce<NuevoEnvio>(this.nuevo.openings);
  protected readonly archivos = uploadBatch({
    scope: 'misc',
    types: ['application/pdf'],
    openings: this.nuevo.openings,
    // Runs for each file that has arrived. It reads the form at that moment and not when the
    // upload began, so files that finish one after the other are all kept.
    add: ({ url, nombre }) => {
      // The kind starts as otro and can be changed in the row. Only an ending at the very end is
      // cut, in capitals or not: "Contrato.PDF" becomes "Contrato", "a.pdf.pdf" becomes "a.pdf".
      const documento = { tipo: 'otro', nombre: nombre.replace(/\.pdf$/i, ''), url };
      this.nuevo.patch({ documentos: [...this.nuevo.form().documentos, documento] });
    },
    texts: {
      type: ['El documento debe ser un PDF'],
      failed: (_, error) => ['No se pudo', friendlyHttpError(error, 'No se pudo subir el archivo')],
    },
  });

  protected quitar(documento: NuevoEnvio['documentos'][number]): void {
    // Compares the objects themselves, so of two rows with the same kind and name only the clicked
    // one goes. This works because the fields of a row write into its object instead of replacing
    // it; a copy made on editing would break it.
    this.nuevo.patch({ documentos: this.nuevo.form().documentos.filter((other) => other !== documento) });
  }

  /** Each upload has an address of its own. */
  private readonly buscar = ({ documentos }: NuevoEnvio): Observable<string | undefined> =>
    this.firma
      .listar({ estado: 'pendiente' })
      .pipe(map(({ items = [] }) => items.find((uno) => uno.documentos.some(({ url }) => url === documentos[0]?.url))?._id));

  /**
   * Checks, waits for the uploads, then creates. After a lost answer, buscar looks among the
   * pending sendings for one that holds the first document's address. As no two uploads share an
   * address, that one is enough to recognise it.
   */
  protected enviar(): void {
    const { employee_id, documentos } = this.nuevo.form();
    // Files still on their way count too: none ready and one uploading is 0 + 1 and goes on, while
    // 0 + 0 gets the warning.
    if (!employee_id || !(documentos.length + this.archivos.left())) {
      this.messages.warn('Escoja el trabajador y suba al menos un PDF');
      return;
    }
    const send = async (): Promise<ResultadoEnvioFirma> => {
      // Has to come before the form is read below, since each arriving file adds its document
      // there. Read earlier, the sending would lack the late ones.
      await this.archivos.settled();
      // The form is read afresh, but employee_id is the value checked above, which is known not to
      // be null. If an earlier attempt did reach the server, reenviar gives the sending it made a
      // new link.
      return firstValueFrom(
        this.unaVez(
          { ...this.nuevo.form(), employee_id },
          {
            create: this.firma.crear,
            shown: [],
            find: this.buscar,
            // Only a new link can be shown: the one of the lost answer is known to nobody.
            stands: this.firma.reenviar,
            remove: this.firma.anular,
          },
        ),
      );
    };
    this.nuevo.save(send, {
      done: (resultado) => {
        this.creado.emit(resultado);
      },
      failed: (error) => {
        // A failed upload has been told by the batch's own text already; a second message would
        // only repeat it.
        if (!(error instanceof UploadFailed)) {
          this.messages.error('No se pudo', friendlyHttpError(error, 'No se pudo crear el envío'), { life: 6000 });
        }
      },
    });
  }
}
