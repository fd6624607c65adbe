/*
 * Plans a meeting for a business unit from a form that starts afresh with each opening. Opening
 * also loads the units and renews the earliest day on offer. crear checks what is required, builds
 * the body and saves it through createdOnce, which is told how to create a meeting, how to look
 * for one already sent and how to take one back. Success emits creada and tells the user; a
 * failure is shown as an error.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, linkedSignal, model, output, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { todayIsoDay } from '@core/days/days';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { catalogue } from '@core/lists/catalogue';
import { Messages } from '@core/messages/messages';
import { capitalizeUnitName } from '@core/names/capitalize';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { of } from 'rxjs';
import { FrecuenciaVisita, FRECUENCIAS } from './visita-programada';

/**
 * The choices may be null because nothing need be chosen yet; crear lets none of them through as
 * null.
 */
interface NuevaVisita {
  un_id: string | null;
  frecuencia: FrecuenciaVisita | null;
  primera_fecha: string | null;
  titulo: string;
  descripcion: string;
}

/**
 * Only the frequency has a proposal, monthly; the rest starts empty.
 */
const VACIA: NuevaVisita = { un_id: null, frecuencia: 'mensual', primera_fecha: null, titulo: '', descripcion: '' };

/** Plans a meeting; each opening begins empty. */
@Component({
  selector: 'mv-nueva-visita-dialog',
  imports: [DayField, Field, FormDialog, FormsModule, InputText, Select, SelectField, Textarea],
  template: `
    <mv-form-dialog header="Nueva reunión programada" width="34rem" saveLabel="Programar" [of]="nueva" (save)="crear()">
      <ng-template>
        @let form = nueva.form();
        <div class="space-y-4">
          <mv-field label="Unidad de Negocio" required>
            <mv-select-field
              name="un"
              placeholder="Unidad de Negocio *"
              optionLabel="nombre"
              optionValue="_id"
              [options]="unidades.items()"
              [failed]="unidades.failed()"
              [(ngModel)]="form.un_id"
            />
          </mv-field>
          <mv-field label="Frecuencia" required>
            <p-select
              name="frecuencia"
              placeholder="Frecuencia *"
              optionValue="value"
              [fluid]="true"
              [options]="frecuencias"
              [(ngModel)]="form.frecuencia"
            />
          </mv-field>
          <mv-field label="Primera reunión" required>
            <mv-day-field name="fecha" [min]="hoy()" [(ngModel)]="form.primera_fecha" />
          </mv-field>
          <mv-field label="Título" required>
            <input pInputText name="titulo" class="w-full" placeholder="Título *" maxlength="120" [(ngModel)]="form.titulo" />
          </mv-field>
          <mv-field label="Descripción (opcional)">
            <textarea pTextarea name="descripcion" class="w-full resize-y" rows="3" [(ngModel)]="form.descripcion"></textarea>
          </mv-field>
        </div>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NuevaVisitaDialog {
  readonly visible = model(false);
  /** The meetings that stand there already. */
  readonly shown = input.required<readonly object[]>();
  readonly creada = output();

  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  protected readonly frecuencias = opcionesDe(FRECUENCIAS);
  /**
   * Keeps just what the select needs. The capitalised name is for show; what is sent is the id.
   */
  protected readonly unidades = catalogue('/un', { limit: 500, sort: 'nombre', order: 'asc' }, (items: UnidadNegocio[]) =>
    items.map(({ _id, nombre }) => ({ _id, nombre: capitalizeUnitName(nombre) })),
  );
  /**
   * Hands out a copy each time, since the template writes into the form; the constant itself would
   * carry one meeting's entries into the next.
   */
  protected readonly nueva = dialogForm(() => ({ ...VACIA }), { visible: this.visible });
  /**
   * Must stand after nueva: fields are set in order, and it takes the openings from there.
   */
  private readonly unaVez = createdOnce(this.nueva.openings);
  /**
   * Worked out again when the dialog opens or closes, so a page left open past midnight doesn't
   * still offer yesterday.
   */
  protected readonly hoy = linkedSignal({ source: this.visible, computation: todayIsoDay });

  constructor() {
    // Loads the units on opening. Only visible may trigger this: without untracked, signals read
    // inside load would count as well, and a change in them would load again.
    effect(() => {
      if (this.visible()) untracked(this.unidades.load);
    });
  }

  protected crear(): void {
    // A title of spaces alone counts as missing. The form is left as it is, so the user can
    // complete it.
    const { un_id, frecuencia, primera_fecha, titulo, descripcion } = this.nueva.form();
    if (!un_id || !frecuencia || !primera_fecha || !titulo.trim()) {
      this.messages.warn('Completar', 'UN, frecuencia, fecha y título son obligatorios.');
      return;
    }
    // The next meeting starts out as the first one. A blank description is left out of the body
    // altogether instead of being sent as an empty text.
    const body = {
      un_id,
      frecuencia,
      primera_fecha,
      proxima_fecha: primera_fecha,
      titulo: titulo.trim(),
      ...(descripcion.trim() ? { descripcion: descripcion.trim() } : {}),
    };
    // The list shown is read at the moment of saving, so the meetings that stood there before this
    // try are known when it is looked for.
    const creacion = this.unaVez<unknown>(body, {
      create: (visita) => this.api.post('/visitas-programadas', visita),
      shown: this.shown(),
      // Looks among the meetings of the same unit only, and compares them with what was sent and
      // what was shown.
      find: (sent, shown) => this.api.list<{ items?: object[] }>('/visitas-programadas', { un_id }).pipe(asSent(sent, shown)),
      stands: of,
      // Taking one back is a cancellation with a reason, not a deletion.
      remove: (id) => this.api.post(apiPath`/visitas-programadas/${id}/cancelar`, { motivo: 'Se programó de nuevo, corregida' }),
    });
    // The parent hears of the new meeting on success only; after a failure just the message
    // appears.
    this.nueva.save(creacion, {
      done: () => {
        this.creada.emit();
        this.messages.success('Programada', 'La reunión quedó programada.');
      },
      failed: (error) => {
        this.messages.error('Error', refusalText({ other: 'No se pudo guardar.' }, error));
      },
    });
  }
}
