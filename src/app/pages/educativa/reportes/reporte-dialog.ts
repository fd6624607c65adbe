/*
 * Shows one report and lets staff classify it, add notes, mark it as a duplicate or open a case
 * from it. `lectura` brings the report in: an opening resets everything, while a later reading
 * refreshes `sel` and leaves unsaved work in place. The actions share `openings`, which tells them
 * on return whether the dialog still shows the opening they began in. Those that change the report
 * then pass through `seguir`, which tells the inbox and either closes or reads again. `pendiente`
 * is the one test of unsaved work behind all this.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { draft } from '@core/forms/draft';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { idOf, recordOf } from '@core/names/references';
import { opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { Clasificacion, EducativaService, Similar } from '../educativa-service';
import { SIN_GUARDAR } from '@shared/page/leave';
import { NoLeido } from '@shared/page/no-leido';
import { PrioridadMarca } from '../prioridad-marca';
import { dondeFue, ESTADOS_REPORTE, etiquetaCanal, etiquetaRol, recortar, ReporteEducativo } from '../reporte-educativo';
import { estaActivo, TipoHecho } from '../tipo-hecho';

/**
 * Absent marks become false, so a report stored without them doesn't look changed against a box
 * nobody touched. Draft, fresh reading and saving all use this one shape.
 */
const clasificacionDe = (reporte: ReporteEducativo): Clasificacion => ({
  tipo_hecho_id: idOf(reporte.tipo_hecho_id),
  estado: reporte.estado,
  en_curso: !!reporte.en_curso,
  hay_arma: !!reporte.hay_arma,
  hay_lesionados: !!reporte.hay_lesionados,
  involucra_menores: !!reporte.involucra_menores,
});

/** One report, and all that staff do with it. It opens once the report is there: `detalle.abrir(id)`. */
@Component({
  selector: 'mv-reporte-dialog',
  imports: [Button, CheckField, DIALOG, FechaPipe, Field, FormsModule, NoLeido, PrioridadMarca, Select, SelectField, Textarea],
  templateUrl: './reporte-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReporteDialog {
  readonly tipos = input.required<readonly TipoHecho[]>();
  /** Something was saved that the inbox shows. */
  readonly cambio = output();

  private readonly educativa = inject(EducativaService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly router = inject(Router);
  protected readonly puedeAtender = inject(AuthService).hasPermission('educativa.update');

  protected readonly visible = signal(false);
  protected readonly sel = signal<ReporteEducativo | null>(null);
  /**
   * `abrir` only asks; the dialog becomes visible in `opens`, so a report that can't be read shows
   * a message and no empty dialog. The loader is read while the fields are being set up, so
   * `educativa` has to be declared above.
   */
  readonly lectura = latest<ReporteEducativo, string>({
    wait: true,
    load: this.educativa.reporte,
    onAnswer: (reporte) => {
      this.sel.set(reporte);
      // `take` brings in the stored values and keeps what was changed here, where `start` below
      // begins anew. The note isn't touched either.
      this.edit.take(clasificacionDe(reporte));
      // The id is the same after a reload, so `parecidoA` doesn't change and wouldn't ask again by
      // itself.
      this.similares.reload();
    },
    opens: (reporte) => {
      // From here on, an action begun in the former opening comes back as no longer here and can't
      // close or change this one.
      this.openings.next();
      this.sel.set(reporte);
      this.edit.start(clasificacionDe(reporte));
      this.nuevoSeguimiento.set('');
      this.seguimientoPublico.set(false);
      this.visible.set(true);
    },
    onError: (error) => {
      this.messages.error('No se pudo abrir el reporte', friendlyHttpError(error));
    },
  });

  protected readonly estados = opcionesDe(ESTADOS_REPORTE);
  protected readonly edit = draft<Clasificacion>();
  protected readonly nuevoSeguimiento = signal('');
  protected readonly seguimientoPublico = signal(false);

  /**
   * Has to stand above the four operations, which receive it as they are created.
   */
  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);
  protected readonly anotando = operation(this.openings);
  protected readonly marcando = operation(this.openings);
  protected readonly creandoCaso = operation(this.openings);

  /** A type that is no longer in use stays the type of its reports. */
  protected readonly opcionesTipo = computed(() => {
    // With t1 and t2 in use, a report of t0 gets t1, t2 and t0, and one of t1 just the two.
    // Without the addition the field would have no option for the report's own type.
    const suyo = recordOf(this.sel()?.tipo_hecho_id);
    const activos = this.tipos().filter(estaActivo);
    return suyo && !activos.some(({ _id }) => _id === suyo._id) ? [...activos, suyo] : activos;
  });
  /**
   * Null means nothing to ask: without the permission, or while the dialog is closed, no similar
   * reports are loaded.
   */
  private readonly parecidoA = computed(() => (this.puedeAtender && this.visible() ? this.sel()?._id : null));
  protected readonly similares = latest<Similar[], string>({ of: this.parecidoA, load: this.educativa.similares });

  protected readonly institucion = computed(() => dondeFue(this.sel() ?? {}));
  protected readonly caso = computed(() => recordOf(this.sel()?.caso_id));
  /**
   * An anonymous report of a teacher gives 'Anónimo · Docente', even if a name came with it.
   * Without a role the separator goes too.
   */
  protected readonly quien = computed(() => {
    const { anonimo, reportante } = this.sel() ?? {};
    return [anonimo ? 'Anónimo' : reportante?.nombre || 'Sin nombre', etiquetaRol(reportante?.rol)].filter(Boolean).join(' · ');
  });
  /**
   * Empty for an anonymous report, whatever contact the data holds.
   */
  protected readonly contacto = computed(() => {
    const { anonimo, reportante } = this.sel() ?? {};
    return anonimo ? '' : [reportante?.celular, reportante?.email].filter(Boolean).join(' ');
  });
  protected readonly etiquetaCanal = etiquetaCanal;
  protected readonly recortar = recortar;

  abrir(id: string): void {
    this.lectura.ask(id);
  }

  protected cerrar(): void {
    this.visible.set(false);
    // What is still being read would open it again.
    this.lectura.clear();
  }

  /**
   * Reads the stored report first and writes the changes made here over it, so what a colleague
   * saved in the meantime isn't turned back.
   */
  protected guardarClasificacion(): void {
    const id = this.sel()?._id;
    if (!id) return;
    const save = this.edit.save({
      read: () => this.educativa.reporte(id).pipe(map(clasificacionDe)),
      write: (clasificacion) => this.educativa.clasificar(id, clasificacion),
    });
    this.guardando.run(save, {
      done: (_, here) => {
        this.messages.success('Reporte actualizado', 'Se recalculó la prioridad.', { life: 3500 });
        // The message above is shown in any case; whether the dialog closes depends on `here`.
        this.seguir(here);
      },
      failed: (error) => {
        this.messages.error('No se pudo guardar', friendlyHttpError(error, ''));
      },
    });
  }

  protected agregarSeguimiento(): void {
    const id = this.sel()?._id;
    // Kept as it was typed, to be compared once the answer is there.
    const escrito = this.nuevoSeguimiento();
    if (!id || !escrito.trim()) return;
    this.anotando.run(this.educativa.seguir(id, { texto: escrito.trim(), publico: this.seguimientoPublico() }), {
      done: (seguimiento, here) => {
        this.messages.success('Seguimiento agregado', '', { life: 3000 });
        // The note is stored, but the dialog has moved on to another opening whose fields aren't
        // this action's to change.
        if (!here) return;
        // The returned list replaces the one shown without another request. If the answer has
        // none, the report is read again, though only while visible, as a reading would open a
        // closed dialog.
        if (seguimiento) this.sel.update((reporte) => reporte && { ...reporte, seguimiento });
        else if (this.visible()) this.lectura.reload();
        // The next note may be typed already: it goes out to nobody by the tick of this one.
        this.seguimientoPublico.set(false);
        // Text that differs from what was sent is a new note and stays in the field.
        if (this.nuevoSeguimiento() === escrito) this.nuevoSeguimiento.set('');
      },
      failed: (error) => {
        this.messages.error('No se pudo agregar la nota', friendlyHttpError(error, ''));
      },
    });
  }

  protected async marcarDuplicado(similar: Similar): Promise<void> {
    const reporte = this.sel();
    // Remembered before the question, because another report may be opened while it waits.
    const opening = this.openings.current();
    if (!reporte) return;
    const sure = await this.questions.ask({
      header: 'Marcar como el mismo hecho',
      message: `El reporte ${reporte.codigo} quedará marcado como duplicado de ${similar.codigo}. No se borra: se conserva como constancia de que el hecho se reportó más de una vez.`,
      accept: 'Sí, es el mismo hecho',
      reject: 'Cancelar',
    });
    // The answer counts only for the report it was asked about; after a new opening nothing is
    // marked.
    if (!sure || opening !== this.openings.current()) return;
    this.marcando.run(this.educativa.marcarDuplicado(reporte._id, similar._id), {
      done: (_, here) => {
        this.messages.success('Marcado como duplicado', '', { life: 3500 });
        this.seguir(here);
      },
      failed: (error) => {
        this.rechazado('No se pudo marcar', error);
      },
    });
  }

  /**
   * The case takes over the school and the type name as its title. Without a school the id is sent
   * as an empty text.
   */
  protected abrirCasoDesde(reporte: ReporteEducativo): void {
    const caso = {
      institucion_id: idOf(reporte.institucion_id) ?? '',
      reportes_ids: [reporte._id],
      titulo: reporte.tipo_hecho_nombre || 'Caso sin título',
    };
    this.creandoCaso.run(this.educativa.abrirCaso(caso), {
      done: (abierto, here) => {
        this.messages.success(['Caso', abierto?.codigo, 'abierto'].filter(Boolean).join(' '), '', { life: 4000 });
        this.seguir(here);
      },
      failed: (error) => {
        this.rechazado('No se pudo abrir el caso', error);
      },
    });
  }

  protected async irAlCaso(id: string): Promise<void> {
    // With nothing unsaved the question is skipped altogether; otherwise only a yes leads on.
    if (!this.pendiente() || (await this.questions.ask(SIN_GUARDAR)))
      void this.router.navigate(['/educativa/casos'], { queryParams: { caso: id } });
  }

  /** A weapon that was ticked and never saved raises no urgency: nobody drops it without a word. */
  protected readonly pendiente = (): boolean => !!this.nuevoSeguimiento().trim() || this.edit.isChanged();

  /** What is refused, a colleague has done already: the report shows it. */
  private rechazado(titulo: string, error: unknown): void {
    this.messages.error(titulo, friendlyHttpError(error, ''));
    // Only 409, a conflict with the stored state, means that the report on the screen is out of
    // date. After other errors nothing is read again and the inbox isn't told.
    if (errorStatus(error) !== 409) return;
    // A closed dialog isn't read again, since the answer would open it; the inbox is told either
    // way.
    if (this.visible()) this.lectura.reload();
    this.cambio.emit();
  }

  /** Done: it closes, but never over a note or a classification that still waits to be saved. */
  private seguir(here: boolean): void {
    // Comes before the check below: the change is stored, and the inbox must show it even if the
    // dialog was closed or has another report by now.
    this.cambio.emit();
    if (!here || !this.visible()) return;
    // Reading again shows the new state or case next to the unsaved work, which `onAnswer`
    // preserves.
    if (this.pendiente()) this.lectura.reload();
    else this.cerrar();
  }
}
