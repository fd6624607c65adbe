/*
 * Shows one case with its history and holds the controls to work on it. The board says which case
 * is meant; its id is loaded here, and the loaded case feeds the child component that edits it.
 * Changes come back through the board's stream: whoever alters a case announces its id there, and
 * this dialog reads it again if it is the one shown. Unsaved notes and solutions live on the board
 * by case id, so they can still be shown when the case turns out to be closed.
 */
import { ChangeDetectionStrategy, Component, computed, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Estado } from '@core/names/words';
import { DIALOG } from '@shared/page/dialog';
import { Placeholder } from '@shared/page/placeholder';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Miniaturas } from '@shared/viewers/miniaturas';
import { Button } from 'primeng/button';
import { AccionCaso, CasoOperacion, estadoCaso, origenLabel, severidadCaso } from '../caso-operacion';
import { OperacionService } from '../operacion-service';
import { Tablero } from '../tablero';
import { GestionCaso } from './gestion-caso';

/**
 * The partial type makes an unknown kind undefined, which forces the fallback colour where this is
 * read.
 */
const BORDES: Readonly<Partial<Record<string, string>>> = { creado: 'border-sky-500', cierre: 'border-green-500' };

/** One case: where it comes from, what was done, and what is to be done next. */
@Component({
  selector: 'mv-caso-operacion-dialog',
  imports: [Button, DIALOG, FechaPipe, GestionCaso, Miniaturas, Placeholder, StateTag],
  templateUrl: './caso-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CasoOperacionDialog {
  private readonly operacion = inject(OperacionService);
  protected readonly tablero = inject(Tablero);

  /**
   * A failure after the dialog was closed is dropped silently. While it is open, a failed first
   * load closes it, whereas a failed reload leaves the case on the screen; both are reported.
   */
  protected readonly detalle = latest({
    of: this.tablero.caso,
    load: ({ id }) => this.operacion.caso(id),
    onError: (error) => {
      if (!this.tablero.casoVisible()) return;
      // What was read before stays, and what is being written with it.
      if (!this.detalle.value()) this.tablero.casoVisible.set(false);
      this.tablero.err(error);
    },
  });
  /**
   * Newest first. The copy matters: reverse works in place and would turn round the loaded value
   * itself.
   */
  protected readonly historial = computed(() => [...(this.detalle.value()?.item.acciones ?? [])].reverse());
  protected readonly reabriendo = operation();

  /**
   * Undefined as long as the child isn't rendered, hence the optional call in the check below.
   */
  protected readonly gestion = viewChild(GestionCaso);
  /** Notes and photos are there again at the next opening, what was changed of the case is not. */
  protected readonly sePierde = (): boolean => this.detalle.value()?.item.estado !== 'cerrado' && !!this.gestion()?.cambiada();

  protected readonly VENCIDO: Estado = { label: 'Vencido', severity: 'danger' };
  protected readonly origenLabel = origenLabel;
  protected readonly severidadCaso = severidadCaso;
  /**
   * Only closed stands out here. An open case keeps its label "Abierto" but gets the info colour
   * instead of the warning one it has elsewhere.
   */
  protected readonly estadoEnFicha = (estado: string): Estado => ({
    ...estadoCaso(estado),
    severity: estado === 'cerrado' ? 'success' : 'info',
  });
  protected readonly bordeDe = ({ tipo }: AccionCaso): string => BORDES[tipo] ?? 'border-surface-300 dark:border-surface-600';
  /**
   * Leaves out null and empty parts, so no separator stands alone: "Ana", null and "Norte" give
   * "Ana · Norte".
   */
  protected readonly unidos = (...texts: (string | null | undefined)[]): string => texts.filter(Boolean).join(' · ');

  constructor() {
    // Without an argument takeUntilDestroyed needs an injection context, which the constructor
    // provides.
    this.tablero.cambios.pipe(takeUntilDestroyed()).subscribe((id) => {
      if (id === this.tablero.caso()?.id) this.detalle.reload();
    });
  }

  /** What was being written here when somebody else closed the case. */
  protected sinGuardar({ _id, cierre }: CasoOperacion): { titulo: string; texto: string }[] {
    // Blank texts are left out, and so is one that equals the closing text, since that one did get
    // stored. The comparison ignores spaces at both ends.
    return [
      { titulo: 'Tu nota no se guardó', texto: this.tablero.notas.get(_id) ?? '' },
      { titulo: 'Tu solución no se guardó', texto: this.tablero.soluciones.get(_id) ?? '' },
    ].filter(({ texto }) => texto.trim() && texto.trim() !== cierre?.texto?.trim());
  }

  /**
   * A reopened case goes to "en_gestion", not back to "abierto". Nothing is set here on success:
   * the announced id makes this dialog, and the list of cases, read again.
   */
  protected reabrir(id: string): void {
    this.reabriendo.run(this.operacion.accion(id, { estado: 'en_gestion' }), {
      done: () => {
        this.tablero.cambios.next(id);
      },
      failed: (error) => {
        this.tablero.falloEnCaso(id, error);
      },
    });
  }
}
