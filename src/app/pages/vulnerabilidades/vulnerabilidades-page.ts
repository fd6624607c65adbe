/*
 * Runs the page where vulnerability analyses are listed, counted, created, edited and removed. The
 * table and the figures are read separately, and a change reported by the record form ends in
 * `cargar`, which reads both again. A PDF report is uploaded on its own and only patched into the
 * open form, so the record refers to it once the form is saved. Reading a report leaves this page
 * for a route of its own.
 */
import { ChangeDetectionStrategy, Component, computed, inject, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { apiPath } from '@core/api/api-path';
import { dayOrInstant, instantOf, todayIsoDay } from '@core/days/days';
import { uploadBatch } from '@core/files/upload-batch';
import { recordForm } from '@core/forms/record-form';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { isAllowListed } from '@core/session/guards';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { LIST_PAGE } from '@shared/page/list-page';
import { NoLeido } from '@shared/page/no-leido';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { ProgressBar } from 'primeng/progressbar';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import {
  AnalisisVulnerabilidad,
  analisisNuevo,
  DatosAnalisis,
  datosDe,
  estadoAnalisis,
  ESTADOS_ANALISIS,
  kb,
  PERIODICIDADES,
  Severidad,
  SEVERIDADES,
  TITULO_ANALISIS,
  totalHallazgos,
} from './analisis';
import { HallazgosChips } from './hallazgos-chips';
import { CARPETA, SoportesDialog } from './soportes-dialog';
import { VulnerabilidadesService } from './vulnerabilidades-service';

/**
 * Typed by `Severidad`, so a new severity doesn't compile until it has its label here.
 */
const NOMBRES: Readonly<Record<Severidad, string>> = {
  criticos: 'Críticos',
  altos: 'Altos',
  medios: 'Medios',
  bajos: 'Bajos',
  informativos: 'Informativos',
};

/** The log of the company's vulnerability analyses, with their reports and supports. */
@Component({
  selector: 'mv-vulnerabilidades',
  imports: [
    ...[Button, DayField, FechaPipe, Field, FileZone, Fluid, FormsModule, HallazgosChips, NUMBER_FIELD, InputText],
    ...[LIST_PAGE, NoLeido, ProgressBar, RecordDialog, RowAction, Select, SoportesDialog, Textarea],
  ],
  templateUrl: './vulnerabilidades-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VulnerabilidadesPage {
  private readonly api = inject(VulnerabilidadesService);
  private readonly router = inject(Router);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  protected readonly hoy = todayIsoDay();
  protected readonly puedeOperar = computed(() => isAllowListed(this.auth.user()?.cedula));
  protected readonly kpis = latest({ load: this.api.kpis });
  protected readonly lista = wholeList<AnalisisVulnerabilidad>({
    load: this.api.list,
    size: 15,
    onError: () => {
      this.messages.error('No se pudo cargar');
    },
  });

  protected readonly analisis = recordForm<AnalisisVulnerabilidad, DatosAnalisis>({
    blank: analisisNuevo,
    editable: datosDe,
    // Null lets the form through; otherwise the pair is what the user is told. Text is trimmed
    // before it is judged, so a title of three spaces counts as missing.
    check: ({ titulo, fecha_ejecucion, ejecutado_por }) =>
      titulo.trim() && fecha_ejecucion && ejecutado_por.trim()
        ? null
        : ['Faltan datos', 'Título, fecha de ejecución y responsable son obligatorios.'],
    // The spread comes first so that the cleaned values below it win. `hallazgos` is rebuilt from
    // `SEVERIDADES`: { criticos: 2, altos: null } goes out with criticos 2 and 0 for the other
    // severities, and no key outside that list is sent.
    body: (form) => ({
      ...form,
      titulo: form.titulo.trim(),
      ejecutado_por: form.ejecutado_por.trim(),
      // An emptied count is none.
      hallazgos: Object.fromEntries(SEVERIDADES.map((severidad) => [severidad, form.hallazgos[severidad] ?? 0])),
      hallazgos_cerrados: form.hallazgos_cerrados ?? 0,
    }),
    together: [['informe']],
    written: ['alcance', 'metodologia', 'resumen', 'riesgo_residual', 'notas'],
    // An answer without its record becomes an error of the stream, so the form never receives an
    // undefined record to edit.
    stored: (id) =>
      this.api.get(id).pipe(
        map((answer) => {
          if (!answer?.item) throw new Error('The analysis was answered without its record');
          return answer.item;
        }),
      ),
    create: this.api.create,
    rows: this.api.list,
    update: this.api.update,
    remove: this.api.remove,
    // `fechaCorta` is a const declared below the class. That works because it is only called when
    // the question is asked, long after the module has been evaluated. A record without a list of
    // supports is announced with 0.
    question: ({ fecha_ejecucion, soportes }) => ({
      header: 'Eliminar análisis',
      message: `¿Eliminar el análisis del ${fechaCorta(fecha_ejecucion)}? Se borrarán también el informe y sus ${soportes?.length ?? 0} soportes.`,
      accept: 'Eliminar',
    }),
    created: ['Análisis registrado'],
    updated: ['Análisis actualizado'],
    removed: ['Análisis eliminado'],
    notSaved: () => ['No se pudo guardar'],
    notRemoved: () => ['No se pudo eliminar'],
    changed: () => {
      this.cargar();
    },
  });
  /**
   * Takes its `openings` from `analisis`, which must therefore stay declared above: field
   * initialisers run in order.
   */
  protected readonly informe = uploadBatch({
    scope: CARPETA,
    types: ['application/pdf'],
    maxMb: 25,
    openings: this.analisis.openings,
    // The form holds one report and not a list, so a second upload takes the place of the first.
    // `categoria` is set after the spread and wins over one that the file may bring.
    add: (_, archivo) => {
      this.analisis.patch({ informe: { ...archivo, categoria: 'informe' } });
    },
    texts: { type: ['Solo se admite PDF'], size: ['Máximo 25 MB'], failed: ['No se pudo subir el informe'] },
  });
  /**
   * Being required, it throws if it is read before the view exists.
   */
  protected readonly soportes = viewChild.required(SoportesDialog);
  protected readonly dia = dayOrInstant;

  protected readonly severidades = SEVERIDADES.map((key) => ({ key, label: NOMBRES[key] }));
  /**
   * A template reaches only members of its class, so the lists and functions of the module are
   * handed on here.
   */
  protected readonly periodicidadOpts = PERIODICIDADES;
  protected readonly estadoOpts = ESTADOS_ANALISIS;
  protected readonly titulo = TITULO_ANALISIS;
  protected readonly total = totalHallazgos;
  protected readonly estado = estadoAnalisis;
  protected readonly kb = kb;

  /**
   * The figures are counted apart from the list: reloading only one of them would leave the two
   * telling different things after a change.
   */
  protected cargar(): void {
    this.lista.reload();
    this.kpis.reload();
  }

  /**
   * Goes through the router to the `:id/informe` route. A record whose report has no `url` gets a
   * warning instead of an empty viewer.
   */
  protected verInforme({ _id, informe }: AnalisisVulnerabilidad): void {
    if (informe?.url) void this.router.navigateByUrl(apiPath`/vulnerabilidades/${_id}/informe`);
    else this.messages.warn('Este registro no tiene informe adjunto');
  }
}

/** 5/3/2026 */
const fechaCorta = (fecha: string | null): string => instantOf(fecha)?.toLocaleDateString('es-CO') ?? '—';
