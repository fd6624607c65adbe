/*
 * Shows one case in a dialog and sends what is done with it. `abrir` asks `lectura` for the case,
 * whose `opens` fills the signals and shows the dialog. Notes, owner, priority, escalation and
 * closing go through `actuar`, which takes the answered case over with `tomar`, or reads it again
 * when the answer lacks it, and then emits `cambio`. The pickers and the note box hold drafts
 * beside `sel`, the case as last answered, and `sinGuardar` compares the two. Both operations
 * share `openings`, so a late answer can be told from one that belongs to the case now open.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { Empleado } from '@company/empleado';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { addedOnce } from '@core/forms/added-once';
import { Openings } from '@core/forms/openings';
import { Operation, operation } from '@core/forms/operation';
import { same } from '@core/forms/same';
import { catalogue } from '@core/lists/catalogue';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { alphabetically } from '@core/names/alphabet';
import { fullNameOf, idOf } from '@core/names/references';
import { estadoDe, Opcion, opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { FormDialog } from '@shared/page/form-dialog';
import { Aviso } from '@shared/page/aviso';
import { NoLeido } from '@shared/page/no-leido';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map, Observable, of, switchMap, tap } from 'rxjs';
import { CasoEducativo, Escalamiento, ESTADOS_CASO, MOTIVOS_CIERRE } from '../caso-educativo';
import { EducativaService } from '../educativa-service';
import { PrioridadMarca } from '../prioridad-marca';
import { dondeFue, Prioridad, PRIORIDADES, ReporteEducativo } from '../reporte-educativo';
import { destino, DESTINOS } from '../tipo-hecho';
import { Plazo } from './plazo';

interface Detalle {
  item: CasoEducativo;
  reportes?: ReporteEducativo[];
}

/** One case, and all that is done with it until it is closed. It opens once the case is there: `detalle.abrir(id)`. */
@Component({
  selector: 'mv-caso-dialog',
  imports: [
    Aviso,
    Button,
    DIALOG,
    FechaPipe,
    Field,
    FormDialog,
    FormsModule,
    InputText,
    NoLeido,
    Plazo,
    PrioridadMarca,
    Select,
    SelectField,
    StateTag,
    Textarea,
  ],
  templateUrl: './caso-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasoDialog {
  /** Something was done that the list shows. */
  readonly cambio = output();

  /**
   * Stands above `lectura`, which reads `this.educativa.caso` while the fields are being
   * initialised.
   */
  private readonly educativa = inject(EducativaService);
  private readonly messages = inject(Messages);
  private readonly puedeAtender = inject(AuthService).hasPermission('educativa.update');

  protected readonly verDetalle = signal(false);
  protected readonly verEscalar = signal(false);
  protected readonly verCierre = signal(false);
  protected readonly sel = signal<CasoEducativo | null>(null);
  protected readonly reportes = signal<ReporteEducativo[]>([]);
  readonly lectura = latest<Detalle, string>({
    wait: true,
    load: this.educativa.caso,
    // Goes through `tomar`, so a choice in the pickers that was not sent yet outlives a fresh
    // reading.
    onAnswer: ({ item, reportes }) => {
      this.reportes.set(reportes ?? []);
      this.tomar(item);
    },
    // Starts from nothing: a new opening, a new `unaVez`, an empty note and pickers set straight
    // from the case. Through `tomar`, an owner picked but not sent in the former case would stay
    // in the picker and look like a choice for this one.
    opens: ({ item, reportes }) => {
      this.openings.next();
      this.unaVez = addedOnce();
      this.reportes.set(reportes ?? []);
      this.sel.set(item);
      this.responsableSel.set(idOf(item.responsable_employee_id));
      this.prioridadSel.set(item.prioridad);
      this.nota.set('');
      this.verDetalle.set(true);
    },
    onError: (error) => {
      // An address of old may name a case that is gone: there is nothing to try again.
      if (errorStatus(error) !== 404) this.messages.error('No se pudo abrir el caso', friendlyHttpError(error));
    },
  });

  protected readonly empleados = catalogue<Empleado, Opcion>('/employees', { estado: 'activo' }, (items) =>
    items
      .map((empleado) => ({ label: fullNameOf(empleado), value: empleado._id }))
      .sort((one, other) => alphabetically(one.label, other.label)),
  );
  protected readonly prioridades = opcionesDe(PRIORIDADES);
  protected readonly destinos = opcionesDe(DESTINOS);
  protected readonly motivos = opcionesDe(MOTIVOS_CIERRE);

  protected readonly nota = signal('');
  protected readonly responsableSel = signal<string | null>(null);
  protected readonly prioridadSel = signal<Prioridad>('media');
  protected readonly esc = signal({ destino: '', motivo: '', medio: '' });
  protected readonly cierre = signal({ motivo: '', nota: '' });

  /**
   * Has to be declared before the two operations, which take it while the component is being
   * created.
   */
  private readonly openings = new Openings();
  protected readonly anotando = operation(this.openings);
  /** Owner, priority, escalation and closing, one at a time. */
  protected readonly guardando = operation(this.openings);

  /**
   * Lives as long as one opening and not just one call of `escalar`, because a second try has to
   * know that a first one was made.
   */
  private unaVez = addedOnce<Escalamiento>();

  /**
   * Without the permission this is false for an open case too. It is also true while `sel` is
   * still null, so `actuar` checks for an id itself.
   */
  protected readonly abierto = computed(() => this.puedeAtender && this.sel()?.estado !== 'cerrado');
  protected readonly donde = computed(() => dondeFue(this.sel() ?? {}));
  /**
   * Copied before it is reversed, since `reverse` works in place and would turn the array inside
   * `sel` around.
   */
  protected readonly hecho = computed(() => [...(this.sel()?.timeline ?? [])].reverse());
  protected readonly estado = ({ estado }: CasoEducativo) => estadoDe(ESTADOS_CASO, estado);
  protected readonly destino = destino;
  /**
   * A key without a label in MOTIVOS_CIERRE is shown as it is.
   */
  protected readonly motivo = (clave: string): string => MOTIVOS_CIERRE[clave] ?? clave;
  /**
   * `anonimo` wins even when a name came along, and an empty name counts as none.
   */
  protected readonly quien = ({ anonimo, reportante }: ReporteEducativo): string =>
    anonimo ? 'Anónimo' : reportante?.nombre || 'Identificado';

  abrir(id: string): void {
    // The employees only serve to choose an owner, so they are not asked for when the user may not
    // change the case.
    if (this.puedeAtender) this.empleados.load();
    this.lectura.ask(id);
  }

  /** A note, or an owner or a priority that were chosen and not sent: what is on its way is no loss. */
  protected readonly sinGuardar = (): boolean => {
    // A note counts in a closed case too, as its text would be lost all the same. A choice counts
    // only while the case can be worked on: with no owner in the case and `e1` in the picker it is
    // unsaved, but not while `guardando` is busy.
    const { responsable_employee_id, prioridad } = this.sel() ?? {};
    const haElegido = this.responsableSel() !== idOf(responsable_employee_id) || this.prioridadSel() !== prioridad;
    return !!this.nota().trim() || (this.abierto() && haElegido && !this.guardando.busy());
  };

  /**
   * `sel` keeps the case after closing, which is why `actuar` looks at `verDetalle` as well before
   * it reads again.
   */
  protected cerrarDetalle(): void {
    this.verDetalle.set(false);
    this.lectura.clear();
  }

  protected agregarNota(): void {
    const escrita = this.nota();
    this.actuar(this.anotando, (id) => this.educativa.actuar(id, 'nota', { texto: escrita.trim() }), {
      done: 'Nota agregada',
      life: 3000,
      failed: 'No se pudo agregar la nota',
      then: () => {
        // Empties the box only if it still holds what was sent. Whoever sent "Llamé" and has typed
        // "Llamé ayer" since then keeps the longer text.
        if (this.nota() === escrita) this.nota.set('');
      },
    });
  }

  protected asignar(): void {
    // An empty picker sends null as `employee_id`.
    const employee_id = this.responsableSel();
    this.actuar(this.guardando, (id) => this.educativa.actuar(id, 'asignar', { employee_id }), {
      done: 'Responsable asignado',
      failed: 'No se pudo asignar',
    });
  }

  protected cambiarPrioridad(): void {
    const prioridad = this.prioridadSel();
    this.actuar(this.guardando, (id) => this.educativa.cambiarPrioridad(id, prioridad), {
      done: 'Prioridad actualizada',
      detail: 'Se recalculó el plazo desde la apertura.',
      life: 4500,
      failed: 'No se pudo cambiar',
    });
  }

  protected abrirEscalar(): void {
    this.esc.set({ destino: '', motivo: '', medio: '' });
    this.verEscalar.set(true);
  }

  protected escalar(): void {
    // A copy, so that what is compared and what is sent stay the same while the form can still
    // change.
    const escalamiento = { ...this.esc() };
    const { destino, motivo, medio } = escalamiento;
    const command = (id: string) =>
      this.unaVez({
        record: id,
        shown: this.sel()?.escalamientos ?? [],
        // Read afresh from the server, because `shown` may date from before a try whose answer got
        // lost. An escalation found there that was not among those shown is taken as that try, and
        // `add` is not called.
        read: () => this.educativa.caso(id).pipe(map(({ item }) => item.escalamientos ?? [])),
        // The spec counts on a missing `motivo` or `medio` being the same as a field left empty.
        isIt: (uno) => same([uno.destino, uno.motivo, uno.medio], [destino, motivo, medio]),
        add: () => this.educativa.actuar(id, 'escalar', escalamiento),
      });
    this.actuar(this.guardando, command, {
      done: 'Escalamiento registrado',
      failed: 'No se pudo escalar',
      // Runs on success only: after a failure the form stays open with its values for another try.
      then: () => {
        this.verEscalar.set(false);
      },
    });
  }

  protected abrirCierre(): void {
    this.cierre.set({ motivo: '', nota: '' });
    this.verCierre.set(true);
  }

  protected cerrar(): void {
    const cierre = { ...this.cierre() };
    const texto = this.nota().trim();
    // A closed case takes no note any more: the one that still stands in its box goes first.
    const anotar = (id: string): Observable<unknown> =>
      texto
        ? this.educativa.actuar(id, 'nota', { texto }).pipe(
            tap(() => {
              // Emptied as soon as the note is stored. If the closing then fails, the next try
              // finds no text and does not add the note twice.
              this.nota.set('');
            }),
          )
        : of(null);
    // `switchMap` sends the closing only after the note was answered, and a note that fails stops
    // it. With no note, `of(null)` still emits once, without which the closing would never start.
    const command = (id: string) => anotar(id).pipe(switchMap(() => this.educativa.actuar(id, 'cerrar', cierre)));
    this.actuar(this.guardando, command, {
      done: 'Caso cerrado',
      failed: 'No se pudo cerrar',
      then: () => {
        this.verCierre.set(false);
        this.cerrarDetalle();
      },
    });
  }

  /** What is answered belongs to the case for which it was asked, and to its opening. */
  private actuar(
    operation: Operation,
    command: (id: string) => Observable<CasoEducativo | null | undefined>,
    { done, detail = '', life = 3500, failed, then }: { done: string; detail?: string; life?: number; failed: string; then?: () => void },
  ): void {
    // Fixed before the request goes out, since `sel` may hold another case by the time of the
    // answer.
    const id = this.sel()?._id;
    if (!id) return;
    operation.run(command(id), {
      done: (caso, here) => {
        this.messages.success(done, detail, { life });
        // `here` guards whatever touches the dialog. The message and `cambio` stand outside it,
        // because the change was made and the list shows it whichever case is open now.
        if (here) {
          if (caso) this.tomar(caso);
          else if (this.verDetalle()) this.lectura.reload();
          then?.();
        }
        this.cambio.emit();
      },
      failed: (error) => {
        this.messages.error(failed, friendlyHttpError(error, ''));
        // What is refused, a colleague has done already: the case shows it.
        if (errorStatus(error) !== 409) return;
        // A refusal may come after another case was opened or the dialog closed, and then there is
        // nothing to read again.
        if (this.sel()?._id === id && this.verDetalle()) this.lectura.reload();
        this.cambio.emit();
      },
    });
  }

  /** Owner and priority follow the case until somebody chooses others. */
  private tomar(caso: CasoEducativo): void {
    // Taken before `sel` is replaced, as the comparison needs the old case. If the owner was `e1`
    // and the picker still says `e1`, a new case without owner empties it; if the picker says
    // `e2`, it stays.
    const before = this.sel();
    if (this.responsableSel() === idOf(before?.responsable_employee_id)) this.responsableSel.set(idOf(caso.responsable_employee_id));
    if (this.prioridadSel() === before?.prioridad) this.prioridadSel.set(caso.prioridad);
    this.sel.set(caso);
  }
}
