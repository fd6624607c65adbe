/*
 * Records a contact on an open case or closes the case, each from its own form signal. Both
 * actions take the id and the form first, run through an operation that tells whether it is busy,
 * and on success empty the forms and have CasosStore reload. A failure goes to comun.err and
 * leaves what was written in place. Recording also compares with the contacts already made, so
 * that a repeated save after a lost answer doesn't add a second one.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayInColombia } from '@core/days/colombia';
import { addedOnce } from '@core/forms/added-once';
import { operation } from '@core/forms/operation';
import { same } from '@core/forms/same';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { DayField } from '@shared/fields/day-field';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { BienestarComun } from '../bienestar-comun';
import { BienestarService } from '../bienestar-service';
import type { CasoBienestar, CierreCaso, ContactoBienestar, NuevoContacto } from '../caso-bienestar';
import { CasosStore } from './casos-store';

/** What whoever attends an open case does: records a contact, or closes it. */
@Component({
  selector: 'mv-caso-acciones',
  imports: [Button, DayField, FormsModule, InputText, SelectField, Textarea],
  templateUrl: './caso-acciones.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasoAcciones {
  readonly id = input.required<string>();
  /** Nothing can be done any more; what was being written when a colleague closed it stays to be read. */
  readonly cerrado = input(false);

  private readonly service = inject(BienestarService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly comun = inject(BienestarComun);
  protected readonly casos = inject(CasosStore);

  protected readonly hoy = todayInColombia();
  protected readonly resultados = [
    { value: 'contactado', label: 'Hablé con la persona' },
    { value: 'no_contesto', label: 'No contestó' },
  ] as const;
  /** Only what was touched is in them, and only that is sent. */
  protected readonly ct = signal<NuevoContacto>({});
  protected readonly ci = signal<CierreCaso>({});
  protected readonly saving = operation();
  /** A second one would count for the next call, which nobody has made. */
  private readonly unaVez = addedOnce<ContactoBienestar>();
  protected readonly closing = operation();
  readonly ocupado = computed(() => this.saving.busy() || this.closing.busy());

  /** Whoever leaves now would lose something. */
  sinGuardar(): boolean {
    // Empty strings and null don't count: a note that was typed and deleted again leaves { nota:
    // '' }, and this answers false.
    return [this.ct(), this.ci()].some((form) => Object.values(form).some(Boolean));
  }

  protected notas(): string[] {
    // Blank notes vanish, because flatMap drops the empty array: '  llamar ' gives 'llamar', while
    // '   ' gives nothing.
    return [this.ct().nota, this.ci().nota].flatMap((nota) => nota?.trim() || []);
  }

  protected poner(change: NuevoContacto): void {
    // A key enters the form only through a change, and the object is replaced rather than altered,
    // so the signal notifies its readers.
    this.ct.update((ct) => ({ ...ct, ...change }));
  }

  protected guardarContacto(): void {
    const [id, contacto] = [this.id(), this.ct()];
    // Pending contacts have no hecho_at and are left out; only one that was made can be the one
    // being saved.
    const hechos = (caso: CasoBienestar | undefined): ContactoBienestar[] => (caso?.seguimientos ?? []).filter(({ hecho_at }) => hecho_at);
    const work = this.unaVez({
      record: id,
      shown: hechos(this.casos.caso()),
      read: () => this.service.caso(id).pipe(map(({ caso }) => hechos(caso))),
      // The stored note is compared with the trimmed one, so blanks typed around it don't hide a
      // match. The date of the next contact plays no part.
      isIt: ({ resultado, nota }) => same([resultado, nota], [contacto.resultado, contacto.nota?.trim()]),
      add: () => this.service.contacto(id, contacto),
    });
    this.saving.run(work, {
      done: () => {
        this.ct.set({});
        this.ci.set({});
        this.messages.success('Contacto registrado');
        // Uses the id taken at the start: if another case is shown by now, the store leaves that
        // one alone and reloads just the list and the figures.
        this.casos.refrescar(id);
      },
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }

  protected async cerrarCaso(): Promise<void> {
    // Copied before the question, since the answer may take a while: what is sent is the form as
    // it stood when the button was pressed.
    const [id, cierre] = [this.id(), { ...this.ci() }];
    const sure = await this.questions.ask({
      header: '¿Cerrar este caso?',
      message: `${Object.values(this.ct()).some(Boolean) ? 'El contacto que escribió no está guardado y se perderá. ' : ''}Los contactos pendientes quedan como «no aplica». Si la persona vuelve a necesitarlo, se abre un caso nuevo.`,
      icon: 'pi-lock',
      accept: 'Sí, cerrar',
      reject: 'Cancelar',
    });
    // Whoever cancels keeps both forms as they were, and nothing is sent.
    if (!sure) return;
    this.closing.run(this.service.cerrar(id, cierre), {
      done: () => {
        this.ct.set({});
        this.ci.set({});
        this.messages.success('Caso cerrado');
        this.casos.refrescar(id);
      },
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }
}
