/*
 * Opens a case by hand from a dialog and takes care that a repeated save doesn't open it twice.
 * The template edits the draft that `caso.form()` returns, and the dialog's save event hands that
 * draft to `crearCaso`. If a save fails in a way that may still have stored the case, the number
 * of the current opening is remembered. The next save within that opening then searches for a
 * matching recent case first, and creates one only when none is found.
 */
import { ChangeDetectionStrategy, Component, inject, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dialogForm } from '@core/forms/dialog-form';
import { mayBeStored } from '@core/forms/lost-answers';
import { same } from '@core/forms/same';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { Field } from '@shared/fields/field';
import { MomentField } from '@shared/fields/moment-field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { Observable, of, switchMap } from 'rxjs';
import { SEVERIDADES, SeveridadCaso } from '../caso-operacion';
import { OperacionService } from '../operacion-service';
import { reciente, Tablero } from '../tablero';

/** What was filled in; the rest is left to the backend. */
interface NuevoCaso {
  titulo?: string;
  un_id?: string | null;
  categoria?: string | null;
  /**
   * The one field that must have a value; the draft starts it at 'media', so the select is never
   * empty at first.
   */
  severidad: SeveridadCaso;
  responsable_id?: string | null;
  /**
   * Left out or null, it travels as null, and by the field's label the deadline then follows the
   * severity.
   */
  plazo?: string | null;
  descripcion?: string;
}

/** A case that somebody opens by hand. */
@Component({
  selector: 'mv-nuevo-caso-dialog',
  imports: [EmployeeSelect, Field, Fluid, FormDialog, FormsModule, InputText, MomentField, Select, SelectField, Textarea],
  template: `
    <mv-form-dialog header="Nuevo caso" width="720px" saveLabel="Abrir caso" [of]="caso" (save)="crearCaso()">
      <ng-template>
        @let form = caso.form();
        <p-fluid class="form-pairs">
          <mv-field label="Título" class="sm:col-span-2"><input pInputText [(ngModel)]="form.titulo" /></mv-field>
          <mv-field label="Puesto">
            <mv-select-field
              optionLabel="nombre"
              optionValue="_id"
              [options]="tablero.puestos()"
              [failed]="tablero.sinPuestos()"
              showClear
              [(ngModel)]="form.un_id"
            />
          </mv-field>
          <mv-field label="Categoría">
            <mv-select-field [options]="tablero.categorias()" [failed]="tablero.sinCatalogos()" showClear [(ngModel)]="form.categoria" />
          </mv-field>
          <mv-field label="Severidad">
            <p-select optionLabel="label" optionValue="value" [options]="severidades" [(ngModel)]="form.severidad" />
          </mv-field>
          <mv-field label="Responsable"><mv-employee-select [(ngModel)]="form.responsable_id" /></mv-field>
          <mv-field label="Plazo (vacío = según la severidad)" class="sm:col-span-2">
            <input pInputText mvMoment="colombia" [(ngModel)]="form.plazo" />
          </mv-field>
          <mv-field label="Descripción" class="sm:col-span-2">
            <textarea pTextarea rows="4" [(ngModel)]="form.descripcion"></textarea>
          </mv-field>
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NuevoCasoDialog {
  readonly visible = model.required<boolean>();

  private readonly operacion = inject(OperacionService);
  protected readonly tablero = inject(Tablero);

  protected readonly severidades = SEVERIDADES;
  /**
   * A function rather than one object, so that what was typed into one draft can't turn up in the
   * start values of another.
   */
  protected readonly caso = dialogForm((): NuevoCaso => ({ severidad: 'media' }), { visible: this.visible });

  /** The opening in which an answer got lost. */
  private sinRespuesta: number | null = null;

  protected crearCaso(): void {
    this.caso.save(this.unaVez(this.caso.form()), {
      done: ({ numero }) => {
        this.tablero.ok(`Caso ${numero} abierto`);
        this.tablero.cambios.next('');
      },
      failed: (error) => {
        this.tablero.err(error);
        // Other errors leave the mark alone, so that a plain refusal is followed by a direct
        // second try.
        if (mayBeStored(error)) this.sinRespuesta = this.caso.openings.current();
      },
    });
  }

  /** After a try whose answer got lost, the case is looked for before another one is opened. */
  private unaVez(caso: NuevoCaso): Observable<{ numero: string }> {
    // Built before it is known whether it will be needed, so it must send nothing until somebody
    // subscribes to it.
    const crear = this.operacion.crearCaso({ ...caso, plazo: caso.plazo ?? null });
    const { titulo, un_id, severidad } = caso;
    // An opening with another number than the marked one goes straight to creating, so an old loss
    // doesn't affect a new case.
    if (this.sinRespuesta !== this.caso.openings.current()) return crear;
    return this.operacion.casos({ texto: titulo, severidad }).pipe(
      switchMap(({ items = [] }) => {
        // The typed title is trimmed before comparing: "Hurto " finds a stored "Hurto". Title,
        // severity, site and recency decide; a different description or category doesn't make it
        // another case.
        const abierto = items.find((otro) => reciente(otro.created_at) && otro.titulo === titulo?.trim() && same(otro.un_id, un_id));
        // The found case passes through `done` like a new one, so the user sees its number either
        // way.
        return abierto ? of(abierto) : crear;
      }),
    );
  }
}
