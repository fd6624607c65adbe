/*
 * Lets somebody decide on a pending report: open a requirement for the selected assets, or discard
 * it with a reason. Each opening clears the form and selects all the reported assets; only the
 * technician is kept. Both decisions run through one shared operation, whose callbacks learn in
 * "here" whether the dialog is still at the opening they started from. Success always tells the
 * parent and closes the dialog only if it is still there; failure is told in the dialog or as a
 * message, and the parent hears of it too.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { refusalText } from '@core/api/refusals';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf, recordOf } from '@core/names/references';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { SHEET_DIALOG } from '@shared/page/sheet-dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { EtiquetaMedio } from './etiqueta-medio';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { NombresMedios } from './nombres-medios';
import { PhotoGallery } from './photo-gallery';
import type { ItemReporteCampo, ReporteCampo } from './reporte-campo';
import { TecnicoFields, tecnicoNuevo } from './tecnico-fields';

/** A supervisor's report, out of which comes a requirement, or an answer why there is none. */
@Component({
  selector: 'mv-reporte-gestion',
  imports: [
    ...[Button, Checkbox, DayField, EtiquetaMedio, FechaPipe, Field, Fluid, FormsModule, InputText, PhotoGallery],
    ...[SHEET_DIALOG, TecnicoFields, Textarea],
  ],
  templateUrl: './reporte-gestion.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReporteGestion {
  readonly visible = model(false);
  readonly reporte = input<ReporteCampo | null>(null);
  /** A requirement was opened, or the report was discarded. */
  readonly gestionado = output();
  /**
   * Sent after any failed request of the two, whatever the cause.
   */
  readonly rechazado = output();
  /** What the person in front of it may do with a report. */
  readonly puedeAbrir = input(true);
  readonly puedeDescartar = input(true);

  private readonly medios = inject(MediosTecnologicosService);
  private readonly messages = inject(Messages);
  protected readonly nombres = inject(NombresMedios);
  private readonly openings = new Openings();
  protected readonly trabajo = operation(this.openings);

  /** Assets, not items: one that was reported twice counts once. */
  protected readonly seleccionados = signal<ReadonlySet<string>>(new Set());
  protected readonly fechaProgramada = signal<string | null>(null);
  protected readonly descripcion = signal('');
  protected readonly notaDescarte = signal('');
  /**
   * Spaces alone don't count as something to lose.
   */
  protected readonly sinGuardar = (): boolean => !!(this.descripcion() + this.notaDescarte()).trim();
  protected readonly error = signal('');
  /** Stays from one report to the next: the same technician often takes several. */
  protected readonly tecnico = tecnicoNuevo();

  /**
   * False without a report, and for every state but "pendiente"; both permissions below build on
   * it.
   */
  private readonly puedeGestionar = computed(() => this.reporte()?.estado === 'pendiente');
  protected readonly seAbre = computed(() => this.puedeGestionar() && this.puedeAbrir());
  protected readonly seDescarta = computed(() => this.puedeGestionar() && this.puedeDescartar());
  protected readonly sede = computed(() => capitalizeUnitName(recordOf(this.reporte()?.un_id)?.nombre) || 'Sede');
  /**
   * An id and not the record: a computed with an equal value tells nobody, so the same report
   * loaded afresh doesn't start the effect again. Closing gives null, so reopening the same report
   * does.
   */
  private readonly abierto = computed(() => (this.visible() ? (this.reporte()?._id ?? null) : null));
  protected readonly medioDe = ({ medio_id }: ItemReporteCampo): string => idOf(medio_id) ?? '';

  constructor() {
    effect(() => {
      if (!this.abierto()) return;
      // The report is read in here. If that were tracked, a refreshed record would clear what the
      // person has typed.
      untracked(() => {
        this.openings.next();
        this.error.set('');
        this.notaDescarte.set('');
        this.descripcion.set('');
        this.fechaProgramada.set(null);
        // Everything reported is selected at first. The set merges repeats: items for assets a, a
        // and b give two entries. Without a report it is empty.
        this.seleccionados.set(new Set(this.reporte()?.items.map(this.medioDe)));
      });
    });
  }

  protected alternar(medioId: string, elegido: boolean): void {
    // Works on a copy, since a signal compares by identity and would miss a change inside the same
    // set.
    const seleccionados = new Set(this.seleccionados());
    if (elegido) seleccionados.add(medioId);
    else seleccionados.delete(medioId);
    this.seleccionados.set(seleccionados);
  }

  protected generar(): void {
    const reporte = this.reporte();
    // With nothing selected the request isn't sent.
    if (!reporte || !this.seleccionados().size) return;
    this.error.set('');
    // The order matters: the spread brings all the technician's fields, and the employee's id
    // after it replaces the one spread. An employee chosen earlier stays in the form when the type
    // changes to external, and must not go along.
    const request = this.medios.generarRequerimientoDesdeReporte(reporte._id, {
      medio_ids: [...this.seleccionados()],
      fecha_programada: this.fechaProgramada(),
      descripcion: this.descripcion(),
      ...this.tecnico,
      tecnico_employee_id: this.tecnico.tecnico_tipo === 'interno' ? this.tecnico.tecnico_employee_id : null,
    });
    this.trabajo.run(request, {
      done: ({ item }, here) => {
        this.messages.success('Requerimiento abierto', `Quedó como ${item?.consecutivo || 'nuevo requerimiento'}.`);
        this.terminar(here);
      },
      failed: (error, here) => {
        this.fallar(error, 'No se pudo abrir el requerimiento. Inténtalo de nuevo.', here);
      },
    });
  }

  protected descartar(): void {
    const reporte = this.reporte();
    if (!reporte) return;
    const nota_gestion = this.notaDescarte();
    // The check ignores spaces around the reason, but the text is sent as it was typed. The signal
    // changes at once, so the next line already reads the new value; a good reason also clears an
    // older error.
    this.error.set(nota_gestion.trim() ? '' : 'Para descartar hay que escribir el motivo.');
    if (this.error()) return;
    this.trabajo.run(this.medios.gestionarReporte(reporte._id, { estado: 'descartado', nota_gestion }), {
      done: (_, here) => {
        this.messages.success('Reporte descartado', 'Quedó con su motivo.');
        this.terminar(here);
      },
      failed: (error, here) => {
        this.fallar(error, 'No se pudo descartar. Inténtalo de nuevo.', here);
      },
    });
  }

  /** Told beside the buttons, unless the dialog was left meanwhile. */
  private fallar(error: unknown, other: string, here: boolean): void {
    const texto = refusalText({ other }, error);
    // Both are needed: the dialog can be closed without another opening having begun, and then
    // nobody would see an error inside it.
    if (here && this.visible()) this.error.set(texto);
    else this.messages.error('No se pudo', texto);
    this.rechazado.emit();
  }

  private terminar(here: boolean): void {
    // The parent is told even when the dialog has moved on, because the report did change.
    this.gestionado.emit();
    // A late answer must not close the dialog over another report that was opened meanwhile.
    if (here) this.visible.set(false);
  }
}
