/*
 * Edits the security studies of a site as a list of rows, of which at most one has its editor
 * open. The rows come from `estudios_seguridad` in the form of the shared UnFormStore, and the
 * open one is recognised by being the same object. Adding and removing put a new form with a new
 * array into the store's signal, while the fields of an open row write straight into the study
 * through ngModel. Attachments take a third way: a shared upload appends them to the study they
 * were chosen for. The changes stay in the store's form until the dialog saves it.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { estudioVigente, EstudioSeguridadUn } from '@company/unidad-negocio';
import { dayDmy } from '@core/days/days';
import { Questions } from '@core/messages/questions';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { ArchivosEditor } from './archivos-editor';
import { FilaEditable } from './fila-editable';
import { subidaArchivos } from './subida-archivos';
import { UnFormStore } from './un-form-store';

/** The security studies of a site, one a year. */
@Component({
  selector: 'mv-un-estudio-tab',
  imports: [ArchivosEditor, Button, DayField, EmptyPanel, Field, FilaEditable, Fluid, FormsModule, InputText, Textarea],
  template: `
    <div class="mb-4 flex flex-wrap items-start gap-3">
      <div class="flex-1 basis-72">
        <h3 class="form-heading mb-1!">Estudios de seguridad</h3>
        <p class="text-sm text-surface-500 dark:text-surface-400">
          Estudio de seguridad de la UN (imágenes, PDF y anotaciones). Se <b>renueva cada 12 meses</b>: crea uno nuevo en cada renovación —
          los anteriores quedan en el historial. Si el más reciente está vencido, la UN se marca en rojo en la tabla.
        </p>
      </div>
      <p-button label="Nuevo estudio" icon="pi pi-plus" size="small" [outlined]="true" (onClick)="addEstudio()" />
    </div>

    @for (estudio of store.form().estudios_seguridad; track estudio) {
      @let open = estudio === abierto();
      <mv-un-fila-editable
        que="estudio"
        vencida="Vencido"
        [titulo]="dia(estudio.fecha) || 'Sin fecha'"
        [vigente]="vigente(estudio)"
        [archivos]="estudio.archivos?.length ?? 0"
        [abierta]="open"
        (alternar)="abierto.set(open ? null : estudio)"
        (eliminar)="removeEstudio(estudio)"
      >
        @if (estudio.realizado_por) {
          <span linea class="text-sm"><i class="pi pi-user mr-1.5 text-xs" aria-hidden="true"></i>{{ estudio.realizado_por }}</span>
        }
        @if (open) {
          <div class="mt-4 border-t border-dashed border-surface-300 pt-4 dark:border-surface-700">
            <p-fluid class="form-pairs">
              <mv-field label="Fecha del estudio"><mv-day-field showClear [(ngModel)]="estudio.fecha" /></mv-field>
              <mv-field label="Realizado por">
                <input pInputText placeholder="Nombre de quién lo hizo" [(ngModel)]="estudio.realizado_por" />
              </mv-field>
              <mv-field label="Anotaciones" class="sm:col-span-2">
                <textarea
                  pTextarea
                  rows="3"
                  placeholder="Observaciones del estudio de seguridad…"
                  [(ngModel)]="estudio.anotaciones"
                ></textarea>
              </mv-field>
            </p-fluid>
            <h4 class="field-label mt-5">Adjuntos (imágenes / PDF)</h4>
            <mv-un-archivos-editor
              accept=".pdf,.jpg,.jpeg,.png,.webp"
              label="Agregar adjunto"
              hint="PDF o imagen — máx 10 MB c/u"
              empty="Sin adjuntos. Sube el estudio, fotos, planos, etc."
              [fila]="estudio"
              [subida]="subida"
            />
            <div class="mt-4 text-right"><p-button label="Listo" icon="pi pi-check" size="small" (onClick)="abierto.set(null)" /></div>
          </div>
        } @else if (estudio.anotaciones) {
          <p class="mt-2 text-sm whitespace-pre-line">{{ estudio.anotaciones }}</p>
        }
      </mv-un-fila-editable>
    } @empty {
      <mv-empty-panel boxed icon="pi-shield" text="Aún no hay estudios de seguridad. Usa «Nuevo estudio» para registrar el primero." />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EstudioTab {
  /**
   * Provided by UnFormDialog, so this tab works on the same form as the other tabs.
   */
  protected readonly store = inject(UnFormStore);
  private readonly questions = inject(Questions);

  /**
   * Holds the study itself and not an index or an id: a new study has no id yet, and an index
   * would shift when one is put in front. If the form is filled with other objects, none matches
   * and all rows show closed.
   */
  protected readonly abierto = signal<EstudioSeguridadUn | null>(null);
  /**
   * One upload serves all rows. While it is busy, `take` ignores a further choice, for whichever
   * row it is made; a file that is on its way still lands in its own study when another row is
   * opened.
   */
  protected readonly subida = subidaArchivos('unidades-negocio/estudios-seguridad');
  /**
   * Templates reach members of the class, not imports, hence this wrapper and `dia` below.
   */
  protected readonly vigente = (estudio: EstudioSeguridadUn): boolean => estudioVigente(estudio);
  protected readonly dia = dayDmy;

  protected addEstudio(): void {
    // The date is the full instant in UTC: at 20:00 on 31 May, five hours behind UTC, the string
    // already begins with 1 June.
    const estudio: EstudioSeguridadUn = { fecha: new Date().toISOString(), realizado_por: '', anotaciones: '', archivos: [] };
    // The newest goes first: [B, A] becomes [C, B, A]. The form is copied because a signal tells
    // nobody when it gets the same object back.
    this.store.form.update((form) => ({ ...form, estudios_seguridad: [estudio, ...form.estudios_seguridad] }));
    // This must be the very object that went into the array, or its row would not open.
    this.abierto.set(estudio);
  }

  /**
   * Removes a study after a confirmation; a refusal leaves the form and the open row as they are.
   */
  protected async removeEstudio(estudio: EstudioSeguridadUn): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Eliminar estudio de seguridad',
      message: 'Se eliminará este estudio del historial de la UN. ¿Continuar?',
      icon: 'pi-exclamation-triangle',
      accept: 'Eliminar',
      danger: true,
    });
    if (!sure) return;
    // The form is read now, after the answer, so what changed while the question was open is kept.
    // Comparing by reference tells apart two studies with equal contents.
    this.store.form.update((form) => ({ ...form, estudios_seguridad: form.estudios_seguridad.filter((other) => other !== estudio) }));
    // An editor that is open on another study stays open; clearing the signal also lets go of the
    // removed object.
    if (this.abierto() === estudio) this.abierto.set(null);
  }
}
