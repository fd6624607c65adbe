import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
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
import { CentrosPqrs } from './centros-pqrs';
import { cuerpoDeNueva, faltaEnNueva, NUEVA_PQRS } from './escritorio';
import { AREAS_PQRS, MEDIOS_RESPUESTA, ORIGENES, RELACIONES, TIPOS_PQRS } from './pqrs';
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
  protected readonly origenes = opcionesDe(ORIGENES).filter(({ value }) => value !== 'web');
  protected readonly relaciones = opcionesDe(RELACIONES);
  protected readonly areas = opcionesDe(AREAS_PQRS);
  protected readonly medios = opcionesDe(MEDIOS_RESPUESTA);

  protected readonly visible = signal(false);
  protected readonly form = signal({ ...NUEVA_PQRS });
  protected readonly elegido = signal<string | null>(null);
  /** Who has just one needn't choose, however late that is known. */
  protected readonly centro = computed(() => this.centros.alcance.ccUnico() ?? this.elegido());

  private readonly openings = new Openings();
  protected readonly radicando = operation(this.openings);

  protected readonly notaCentro = computed(() => {
    const { todo, sinCc, ccUnico } = this.centros.alcance;
    if (sinCc()) return 'Su usuario no tiene centros de costo asignados: pida a Sistemas que se los asigne para poder radicar.';
    if (ccUnico()) return 'Se radica en su centro de costo.';
    return todo()
      ? 'Define quién la ve: el personal de ese centro de costo. Sin centro de costo, solo la ve quien tiene todos.'
      : 'Escoja uno de sus centros de costo: define quién la ve.';
  });

  abrir(): void {
    this.openings.next();
    this.centros.alAbrir();
    this.form.set({ ...NUEVA_PQRS });
    this.elegido.set(null);
    this.visible.set(true);
  }

  protected crear(): void {
    const [form, centro] = [this.form(), this.centro()];
    const { todo, sinCc } = this.centros.alcance;
    const missing = faltaEnNueva(form, centro, { todo: todo(), sinCc: sinCc() });
    if (missing) {
      this.messages.warn(...missing);
      return;
    }
    this.radicando.run(this.pqrs.radicar(cuerpoDeNueva(form, centro)), {
      done: (answer, here) => {
        if (here) this.visible.set(false);
        this.messages.success('Radicada', answer.item?.radicado ?? '');
        this.radicada.emit();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo radicar');
      },
    });
  }
}
