/*
 * Edits where one paper folder lies. Each opening turns the given row into two separate objects:
 * `form`, which the fields change, and `antes`, which stays as it was. Saving gives both to
 * `saveWhole`, with one function that reads the stored record and one that writes it. After a
 * successful save the parent is told through `saved`; after a failure the dialog stays open with
 * what was typed.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { recordIn, saveWhole } from '@core/forms/save-whole';
import { formatDateDmy } from '@core/spreadsheets/export-workbook';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { ArchivoFisico, CarpetaArchivo } from '../carpeta';
import { TalentoComun } from '../talento-comun';
import { TalentoService } from '../talento-service';

/**
 * Person and folder lie flat in one object, so the fields can bind to it directly.
 */
interface Campos extends CarpetaArchivo, Pick<ArchivoFisico, 'employee_id' | 'nombre' | 'estado_emp'> {
  /**
   * A checkbox needs a boolean, whereas `estado` has three values, so the destruction has a field
   * of its own in the form.
   */
  destruida: boolean;
}

/**
 * Used for the row on screen and for the record read before a save, so both have the same shape
 * and can be compared. An unregistered folder is null and spreads to nothing, leaving its fields
 * undefined. With `estado` 'destruida', an 'inactivo' person gets `destruida` true and an 'activo'
 * one false.
 */
const camposDe = ({ employee_id, nombre, estado_emp, archivo }: ArchivoFisico): Campos => ({
  employee_id,
  nombre,
  estado_emp,
  ...archivo,
  // Whoever works here again gets a new one.
  destruida: estado_emp !== 'activo' && archivo?.estado === 'destruida',
});

/** Where one folder lies; for who has left, also that it was destroyed. */
@Component({
  selector: 'mv-carpeta-dialog',
  imports: [CheckField, DecimalField, Field, FormDialog, FormsModule, InputText, Textarea],
  template: `
    <mv-form-dialog width="560px" [header]="form()?.nombre ?? ''" [busy]="saving.busy()" [(visible)]="visible" (save)="guardarAr()">
      <ng-template>
        @if (form(); as ar) {
          <div class="grid grid-cols-3 gap-4">
            <mv-field label="Caja"><input pInputText class="w-full" [(ngModel)]="ar.caja" /></mv-field>
            <mv-field label="Carpeta"><input pInputText class="w-full" [(ngModel)]="ar.carpeta" /></mv-field>
            <mv-field label="Folios"><input pInputText class="w-full" [mvDecimal]="0" [(ngModel)]="ar.folios" /></mv-field>
            <mv-field class="col-span-3" label="Ubicación (sede, estante)">
              <input pInputText class="w-full" [(ngModel)]="ar.ubicacion" />
            </mv-field>
            <mv-check class="col-span-3" label="Digitalizada" [(ngModel)]="ar.digitalizada" />
            <mv-field class="col-span-3" label="Notas">
              <textarea pTextarea rows="2" class="w-full" [(ngModel)]="ar.notas"></textarea>
            </mv-field>
          </div>
          @if (ar.estado_emp === 'inactivo') {
            <div class="mt-3 flex flex-wrap items-center gap-3">
              <mv-check label="Registrar destrucción" [(ngModel)]="ar.destruida" />
              @if (ar.destruida) {
                <input pInputText placeholder="Número del acta" aria-label="Número del acta" [(ngModel)]="ar.acta_destruccion" />
              }
            </div>
            <p class="field-help">Las hojas de vida de retirados se conservan según la tabla de retención de la empresa.</p>
          }
          @if (ar.prestamos?.length) {
            <h3 class="form-heading mt-5">Préstamos</h3>
            @for (prestamo of ar.prestamos; track $index) {
              <p class="tabular text-sm">
                {{ fecha(prestamo.salida) }} a {{ prestamo.a }} ({{ prestamo.motivo }}) ·
                {{ prestamo.devuelta ? 'devuelta ' + fecha(prestamo.devuelta) : 'sin devolver' }}
              </p>
            }
          }
        }
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CarpetaDialog {
  readonly visible = model(false);
  readonly fila = input<ArchivoFisico | null>(null);
  readonly saved = output();

  private readonly talento = inject(TalentoService);
  private readonly comun = inject(TalentoComun);
  /**
   * Shared with `saving` and moved on at each filling of the form, which lets a save be told apart
   * from later openings.
   */
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);
  protected readonly form = signal<Campos | null>(null);
  /**
   * Not a signal, since the template doesn't show it; it is read when saving.
   */
  private antes: Campos | null = null;
  protected readonly fecha = formatDateDmy;

  constructor() {
    effect(() => {
      // Read before the early return, so that the effect follows the row even while the dialog is
      // closed. A new row given while it is open fills the form anew.
      const fila = this.fila();
      if (!this.visible() || !fila) return;
      // What is read in here doesn't become a reason to run again. Otherwise the form could be
      // refilled, and typed text lost, without a new row or opening.
      untracked(() => {
        this.openings.next();
        // Called twice on purpose: `ngModel` writes into the form object in place, so with one
        // shared object the values before and after would be the same.
        this.antes = camposDe(fila);
        this.form.set(camposDe(fila));
      });
    });
  }

  protected guardarAr(): void {
    const [before, after] = [this.antes, this.form()];
    if (!before || !after) return;
    // The form doesn't carry `cedula`, so it is taken from the row. It serves only to search for
    // the record.
    const { employee_id, cedula } = { ...after, cedula: this.fila()?.cedula };
    // `after` is passed as a copy, because the fields still write into the form object and typing
    // during the save would otherwise change what is being saved.
    const save = saveWhole({
      record: employee_id,
      // The service has a search and no reading by id here, so the row is picked from the result
      // by `employee_id`, not by its position.
      read: () => this.talento.archivo({ q: cedula }).pipe(recordIn(employee_id, 'employee_id'), map(camposDe)),
      before,
      after: { ...after },
      written: ['notas'],
      write: (carpeta) => this.talento.guardarCarpeta(employee_id, carpeta),
    });
    this.saving.run(save, {
      // Only the closing depends on `here`. The message and `saved` follow either way, so the
      // parent learns of the change even when the dialog is left open.
      done: (_, here) => {
        if (here) this.visible.set(false);
        this.comun.ok('Guardado');
        this.saved.emit();
      },
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }
}
