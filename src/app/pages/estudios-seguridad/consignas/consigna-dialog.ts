import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { recordIn, saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { conActual, opcionesDeMapa } from '../estudio-seguridad';
import { EstudiosService } from '../estudios-service';
import { EstudiosStore } from '../estudios-store';
import type { Consigna } from './consigna';

/** Writes a standing order, for one site or for all. */
@Component({
  selector: 'mv-consigna-dialog',
  imports: [Field, Fluid, FormDialog, FormsModule, InputText, Select, Textarea],
  template: `
    <mv-form-dialog
      [header]="consigna()._id ? 'Editar consigna' : 'Nueva consigna'"
      [waits]="true"
      [busy]="guardando.busy()"
      [(visible)]="visible"
      (save)="guardar()"
    >
      <ng-template>
        @let cn = consigna();
        <p-fluid class="form-pairs">
          <mv-field label="Categoría">
            <p-select optionLabel="label" optionValue="value" [options]="categorias()" [(ngModel)]="cn.categoria" />
          </mv-field>
          <mv-field label="Horario (opcional)">
            <input pInputText placeholder="Ej.: 10:00 p. m. a 5:00 a. m." [(ngModel)]="cn.horario" />
          </mv-field>
          <mv-field label="Consigna" required class="sm:col-span-2">
            <textarea pTextarea rows="4" [(ngModel)]="cn.texto"></textarea>
          </mv-field>
        </p-fluid>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsignaDialog {
  readonly saved = output();

  private readonly estudios = inject(EstudiosService);
  private readonly messages = inject(Messages);
  private readonly store = inject(EstudiosStore);

  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);
  protected readonly visible = signal(false);
  /** Fields write straight into it. */
  protected readonly consigna = signal<Consigna>({ un_id: null, categoria: 'otras' });
  private before = this.consigna();

  protected readonly categorias = computed(() =>
    conActual(opcionesDeMapa(this.store.catalogo.value()?.consignas), this.consigna().categoria),
  );

  nueva(un_id: string | null): void {
    this.editar({ un_id, categoria: 'otras' });
  }

  editar(consigna: Consigna): void {
    this.openings.next();
    this.before = consigna;
    this.consigna.set({ ...consigna });
    this.visible.set(true);
  }

  protected guardar(): void {
    const [before, after] = [this.before, { ...this.consigna() }];
    const { _id, un_id } = after;
    const work = _id
      ? saveWhole({
          read: () =>
            this.estudios.panel(un_id).pipe(
              map(({ propias = [], generales = [] }) => ({ items: [...propias, ...generales] })),
              recordIn(_id),
            ),
          before,
          after,
          write: (consigna) => this.estudios.updateConsigna(_id, consigna),
        })
      : this.estudios.createConsigna(after);
    this.guardando.run(work, {
      done: () => {
        this.messages.success('Consigna guardada');
        this.visible.set(false);
        this.saved.emit();
      },
      failed: (error) => {
        this.store.err(error);
      },
    });
  }
}
