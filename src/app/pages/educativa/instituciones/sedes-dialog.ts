/*
 * Edits which business units belong to a school, as a draft that is sent only on saving. `lectura`
 * keeps the campuses as they were read, `sedes` is the draft, and `quitadas` remembers what was
 * taken out since opening. The units on offer are computed from these and from the last answer in
 * `libres`, so adding and removing needs no request. On saving, the difference between reading and
 * draft is applied to a fresh reading, which keeps what others have linked meanwhile.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ciudadLabel } from '@company/catalogos';
import type { InstitucionEducativa } from '@company/institucion-educativa';
import { friendlyHttpError } from '@core/api/http-errors';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { alphabetically } from '@core/names/alphabet';
import { AuthService } from '@core/session/auth-service';
import { CheckField } from '@shared/fields/check-field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { FormDialog } from '@shared/page/form-dialog';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { InstitucionesService, Sede, SedesGuardadas } from './instituciones-service';

/**
 * The same shape serves the three states that are compared and the body that is sent.
 */
const idsDe = (sedes: readonly Sede[]): { un_ids: string[] } => ({ un_ids: sedes.map(({ _id }) => _id) });
/**
 * Sorts a copy, because `sort` works in place and would alter the array held by a signal.
 */
const porNombre = (sedes: readonly Sede[]): Sede[] => [...sedes].sort((one, other) => alphabetically(one.nombre, other.nombre));
/**
 * Compares ids, since the same unit can come as different objects from different answers.
 */
const has = (sedes: readonly Sede[], { _id }: Sede): boolean => sedes.some((sede) => sede._id === _id);

/** Which business units are the campuses of a school: `sedes.abrirSedes(institucion)`. */
@Component({
  selector: 'mv-sedes-dialog',
  imports: [Button, CheckField, EmptyPanel, FailedPanel, FormDialog, FormsModule, Placeholder, RowAction],
  templateUrl: './sedes-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SedesDialog {
  readonly guardadas = output();

  private readonly servicio = inject(InstitucionesService);
  private readonly messages = inject(Messages);
  protected readonly puedeEditar = inject(AuthService).hasPermission('instituciones.update');

  protected readonly visible = signal(false);
  protected readonly institucion = signal<InstitucionEducativa | null>(null);
  /** As they were read: nothing can be saved before. */
  protected readonly lectura = latest<Sede[], string>({
    wait: true,
    load: this.servicio.sedes,
    // The answer becomes the starting point of the draft, while `lectura` keeps it for comparing.
    // `sedes` is declared further down, but this runs only after a question was asked.
    onAnswer: (sedes) => {
      this.sedes.set(sedes);
    },
  });
  protected readonly sedes = signal<Sede[]>([]);

  protected readonly verDisponibles = signal(false);
  protected readonly verTodasLasUnidades = signal(false);
  protected readonly libres = latest<Sede[], boolean>({ wait: true, load: this.servicio.disponibles });
  /**
   * Whole units and not just ids, so they can be offered again with name and city when no answer
   * lists them.
   */
  private readonly quitadas = signal<readonly Sede[]>([]);
  /** Whoever was taken out here is free again, also where the answer doesn't list it; whoever was added isn't any more. */
  protected readonly disponibles = computed(() => {
    // Units in `quitadas` are dropped from the answer and then added once, so none appears twice.
    // With `c` and `d` answered and `b` taken out, three are offered.
    const sueltas = (this.libres.value() ?? []).filter((sede) => !has(this.quitadas(), sede));
    // A unit added again stays in `quitadas`; this filter is what hides it while it is in the
    // draft.
    return porNombre([...sueltas, ...this.quitadas()].filter((sede) => !has(this.sedes(), sede)));
  });

  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);

  protected readonly donde = ({ ciudad_id }: Sede, more: string | null | undefined): string =>
    [ciudadLabel(ciudad_id, ' — '), more].filter(Boolean).join(' · ');

  abrirSedes(institucion: InstitucionEducativa): void {
    // Starts a new opening before anything else changes, so a save still running from the former
    // one can be told apart when it ends.
    this.openings.next();
    this.institucion.set(institucion);
    this.sedes.set([]);
    this.quitadas.set([]);
    this.verDisponibles.set(false);
    this.libres.clear();
    // Comes after the draft was emptied, so that the answer fills it and isn't wiped again.
    this.lectura.ask(institucion._id);
    this.visible.set(true);
  }

  protected alternarDisponibles(): void {
    this.verDisponibles.update((shown) => !shown);
    // Asks on opening the panel only, and only when no units are at hand; an empty answer is asked
    // for again next time.
    if (this.verDisponibles() && !this.libres.value()?.length) this.cargarDisponibles();
  }

  protected cargarDisponibles(): void {
    this.libres.ask(this.verTodasLasUnidades());
  }

  protected agregarSede(sede: Sede): void {
    this.sedes.update((sedes) => porNombre([...sedes, sede]));
  }

  /**
   * Also remembers a unit that was added just now and never saved, since the list of free ones may
   * have been reloaded without it.
   */
  protected quitarSede(quitada: Sede): void {
    this.sedes.update((sedes) => sedes.filter(({ _id }) => _id !== quitada._id));
    this.quitadas.update((quitadas) => (has(quitadas, quitada) ? quitadas : [...quitadas, quitada]));
  }

  protected guardarSedes(): void {
    const id = this.institucion()?._id;
    const before = this.lectura.value();
    // An empty list passes, because an array is truthy: a school without campuses can get its
    // first one. Only a reading that hasn't arrived stops the save.
    if (!id || !before) return;
    // If `a`, `b` were read and the draft is `a`, `c`, while the new reading gives `a`, `b`, `x`,
    // then `a`, `c`, `x` is written.
    const save = saveWhole({
      record: id,
      read: () => this.servicio.sedes(id).pipe(map(idsDe)),
      before: idsDe(before),
      after: idsDe(this.sedes()),
      write: (body) => this.servicio.guardarSedes(id, body),
    });
    this.guardando.run(save, {
      done: (guardadas, here) => {
        // Closes only the opening that was saved; if the dialog shows another one by now, it
        // stays. The message and the event come in either case.
        if (here) this.visible.set(false);
        this.messages.success('Sedes actualizadas', resumen(guardadas));
        this.guardadas.emit();
      },
      failed: (error) => {
        // The dialog stays open with its draft, so saving can be tried again.
        this.messages.error('No fue posible guardar las sedes', friendlyHttpError(error, ''));
      },
    });
  }
}

/**
 * `{ total: 3, vinculadas: 1, desvinculadas: 1 }` gives both parts; with no changes counted, only
 * the total is told.
 */
function resumen({ total = 0, vinculadas = 0, desvinculadas = 0 }: SedesGuardadas): string {
  const cambios = vinculadas || desvinculadas ? ` · ${vinculadas} vinculada(s), ${desvinculadas} desvinculada(s)` : '';
  return `${total} sede(s) en la institución${cambios}`;
}
