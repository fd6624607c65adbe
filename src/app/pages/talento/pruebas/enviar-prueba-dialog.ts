/*
 * Sends one test to one recipient at a time and shows the resulting link. Each opening copies the
 * test from the input into `abierta` and empties the fields, so what is sent doesn't change with
 * the input while the dialog is open. The recipient is derived from three alternative entries by
 * `destinatario`, which serves both the request and the check for unsent input. After a sending
 * the dialog stays open, `enviada` remembers who got it, and `sent` tells the parent.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { mayBeStored } from '@core/forms/lost-answers';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import type { Candidato } from '@pages/candidatos/candidato';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { Field } from '@shared/fields/field';
import { LookupField } from '@shared/fields/lookup-field';
import { FormDialog } from '@shared/page/form-dialog';
import { InputText } from 'primeng/inputtext';
import { map } from 'rxjs';
import { PruebaSeleccion } from '../prueba';
import { TalentoComun } from '../talento-comun';
import { Destinatario, TalentoService } from '../talento-service';

/** Sends a test to a candidate, an employee or anybody else, and gives the link to it. */
@Component({
  selector: 'mv-enviar-prueba-dialog',
  imports: [EmployeeSelect, Field, FormDialog, FormsModule, InputText, LookupField],
  template: `
    <mv-form-dialog
      width="560px"
      saveLabel="Enviar"
      saveIcon="pi pi-send"
      cancelLabel="Cerrar"
      quietEnter
      [header]="'Enviar: ' + (abierta()?.nombre ?? '')"
      [busy]="sending.busy()"
      [unsaved]="sinEnviar"
      [(visible)]="visible"
      (save)="enviarPrueba()"
    >
      <ng-template>
        <div class="grid gap-4">
          <mv-field label="Candidato">
            <mv-lookup-field placeholder="Nombre o cédula del candidato" [search]="buscarCand" [show]="lineaDe" [(chosen)]="envCand" />
          </mv-field>
          <mv-field label="…o trabajador"><mv-employee-select [(ngModel)]="envEmp" /></mv-field>
          <fieldset>
            <legend class="field-label">…o correo de otra persona</legend>
            <div class="grid gap-3 sm:grid-cols-2">
              <input pInputText placeholder="Nombre" aria-label="Nombre" [(ngModel)]="envOtro().nombre" />
              <input pInputText type="email" placeholder="Correo" aria-label="Correo" [(ngModel)]="envOtro().email" />
            </div>
          </fieldset>
          @if (envLink()) {
            <mv-field label="Enviada. Enlace:">
              <input #enlace pInputText readonly class="w-full" [value]="envLink()" (focus)="enlace.select()" />
            </mv-field>
          }
        </div>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EnviarPruebaDialog {
  readonly visible = model(false);
  readonly prueba = input<PruebaSeleccion | null>(null);
  readonly sent = output();

  private readonly api = inject(ApiService);
  private readonly talento = inject(TalentoService);
  private readonly comun = inject(TalentoComun);
  private readonly openings = new Openings();
  protected readonly sending = operation(this.openings);

  /** The test of this opening. */
  protected readonly abierta = signal<PruebaSeleccion | null>(null);
  protected readonly envCand = signal<Candidato | null>(null);
  protected readonly envEmp = signal<string | null>(null);
  protected readonly envOtro = signal<{ nombre?: string; email?: string }>({});
  protected readonly envLink = signal('');
  /** To whom it went: the dialog stays open for the next one. */
  private enviada = '';
  /**
   * With nobody entered the recipient is "{}" and nothing is pending. Choosing candidate c1 gives
   * {"candidato_id":"c1"}, which is pending until the same text has been stored in `enviada`. It
   * is a plain function and not a computed, because ngModel changes the object inside `envOtro` in
   * place, which no signal reports.
   */
  protected readonly sinEnviar = (): boolean => {
    const destinatario = JSON.stringify(this.destinatario());
    return destinatario !== this.enviada && destinatario !== '{}';
  };

  /**
   * An answer without `items` counts as no matches.
   */
  protected readonly buscarCand = (search: string) =>
    this.api.list<Partial<ListAnswer<Candidato>>>('/candidatos', { search, limit: 15 }).pipe(map(({ items = [] }) => items));
  protected readonly lineaDe = ({ nombres, apellidos, cedula }: Candidato): string =>
    `${nombres ?? ''} ${apellidos ?? ''} · ${cedula ?? ''}`;

  constructor() {
    // Only `visible` is tracked. `prueba` is read inside `untracked`, so a new input value while
    // the dialog is open neither resets the fields nor swaps the test.
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.openings.next();
        this.abierta.set(this.prueba());
        this.envCand.set(null);
        this.envEmp.set(null);
        // A new object each time, as the text inputs write straight into the one that is there.
        this.envOtro.set({});
        this.envLink.set('');
        this.enviada = '';
      });
    });
  }

  protected enviarPrueba(): void {
    const id = this.abierta()?._id;
    if (!id) return;
    // It belongs to the sending before.
    this.envLink.set('');
    // Read once, before the request: the fields can change while it runs, and `enviada` must hold
    // the recipient that was really sent.
    const destinatario = this.destinatario();
    this.sending.run(this.talento.enviarPrueba(id, destinatario), {
      // The link and the remembered recipient are written only if `here` is set, since they belong
      // to the fields of this opening. The message and `sent` follow in either case, because the
      // test went out whatever the dialog shows by now.
      done: ({ enlace }, here) => {
        if (here) {
          this.envLink.set(enlace);
          this.enviada = JSON.stringify(destinatario);
        }
        this.comun.ok('Prueba enviada');
        this.sent.emit();
      },
      failed: (error) => {
        this.comun.err(error);
        // It may have gone out all the same.
        if (mayBeStored(error)) this.sent.emit();
      },
    });
  }

  /**
   * The first entry filled in wins, in the order candidate, employee, other person: with candidate
   * c1 and employee e7 chosen, only c1 is sent. The last case returns a copy, so typing on doesn't
   * alter a recipient already handed to a request.
   */
  private destinatario(): Destinatario {
    const [candidato, employee_id] = [this.envCand(), this.envEmp()];
    if (candidato) return { candidato_id: candidato._id };
    return employee_id ? { employee_id } : { ...this.envOtro() };
  }
}
