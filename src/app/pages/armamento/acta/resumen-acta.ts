/*
 * Shows the general data of an acta, a red panel if it was annulled or disabled, and the buttons
 * for what may be done next. The texts come from the `acta` input, the conditions for most buttons
 * from the sheet's ActaAbierta. The buttons change nothing here: four dialogs and the return form
 * are asked for through outputs, the PDF is opened, and validation merely leads to the signers'
 * section.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { openStored } from '@core/files/stored-file';
import { capitalizeUnitName } from '@core/names/capitalize';
import { fullNameOf, recordOf } from '@core/names/references';
import { Dato } from '@shared/page/dato';
import { SectionCard } from '@shared/page/section-card';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { ArmaAsignacion, CAUSAS_INHABILITACION } from '../asignacion';
import { ActaAbierta } from './acta-abierta';

/** What the acta is about, why it was given up if it was, and what can be done with it now. */
@Component({
  selector: 'mv-resumen-acta',
  imports: [Button, Dato, FechaPipe, SectionCard],
  template: `
    @if (acta().estado === 'anulada' && acta().anulacion; as anulacion) {
      <section class="mb-6 rounded-xl border border-red-300 bg-red-50 px-4 py-3 dark:border-red-400/30 dark:bg-red-400/10">
        <h3 class="font-semibold text-red-800 dark:text-red-300">Acta anulada</h3>
        <dl>
          <div mv-dato label="Motivo" [value]="anulacion.motivo"></div>
          <div mv-dato label="Anuló" [value]="anulacion.por_nombre"></div>
          <div mv-dato label="Fecha" [value]="anulacion.en | mvDate"></div>
        </dl>
      </section>
    }
    @if (acta().estado === 'inhabilitada' && acta().inhabilitacion; as inhabilitacion) {
      <section class="mb-6 rounded-xl border border-red-300 bg-red-50 px-4 py-3 dark:border-red-400/30 dark:bg-red-400/10">
        <h3 class="font-semibold text-red-800 dark:text-red-300">Acta inhabilitada</h3>
        <dl>
          <div mv-dato label="Causa" [value]="causa()"></div>
          <div mv-dato label="Justificación" [value]="inhabilitacion.justificacion"></div>
          <div mv-dato label="Inhabilitó" [value]="inhabilitacion.por_nombre"></div>
          <div mv-dato label="Fecha" [value]="inhabilitacion.en | mvDate"></div>
        </dl>
      </section>
    }

    <mv-section-card title="Datos generales" icon="pi-info-circle">
      <dl>
        <div mv-dato label="Unidad de negocio" [value]="unidad()"></div>
        <div mv-dato label="Tipo" [value]="acta().tipo === 'entrega' ? 'Entrega de armamento' : 'Devolución de armamento'"></div>
        <div mv-dato label="Supervisor que entrega" [value]="supervisor()"></div>
        <div mv-dato label="Creada" [value]="acta().created_at | mvDate"></div>
        @if (acta().aprobacion?.en; as en) {
          <div mv-dato label="Acta aprobada por" [value]="(acta().aprobacion?.por_nombre || '—') + ' · ' + (en | mvDate)"></div>
        }
        @if (acta().observaciones; as observaciones) {
          <div mv-dato label="Observaciones" [value]="observaciones"></div>
        }
      </dl>
    </mv-section-card>

    @if (accionesDisponibles()) {
      <mv-section-card class="mt-7 block" title="Acciones" icon="pi-bolt">
        <div class="flex flex-wrap gap-2">
          @if (hoja.esValidacion() && hoja.canGenerar()) {
            <p-button
              label="Validar firmantes y generar acta"
              icon="pi pi-verified"
              [disabled]="hoja.working()"
              (onClick)="hoja.section.set('firmantes')"
            />
          }
          @if (acta().acta_url) {
            <p-button label="Ver acta (PDF)" icon="pi pi-file-pdf" severity="secondary" (onClick)="abrir(acta().acta_url)" />
          }
          @if (hoja.editable() && acta().tipo === 'entrega') {
            <p-button label="Editar asignación" icon="pi pi-pencil" severity="secondary" (onClick)="editar.emit()" />
          }
          @if (hoja.editable()) {
            <p-button label="Anular acta" icon="pi pi-times-circle" severity="danger" [outlined]="true" (onClick)="anular.emit()" />
          }
          @if (hoja.entregada()) {
            <p-button
              label="Anexo (incluir / excluir personas)"
              icon="pi pi-users"
              severity="warn"
              [outlined]="true"
              (onClick)="anexo.emit()"
            />
            <p-button label="Inhabilitar" icon="pi pi-ban" severity="danger" [outlined]="true" (onClick)="inhabilitar.emit()" />
          }
          @if (hoja.puedeDevolver()) {
            <p-button
              label="Registrar devolución"
              icon="pi pi-reply"
              severity="warn"
              [outlined]="true"
              (onClick)="registrarDevolucion.emit()"
            />
          }
        </div>
      </mv-section-card>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResumenActa {
  /**
   * The parent has to pass the same acta that the service holds. Otherwise the text would describe
   * one acta while the buttons follow the state of another.
   */
  readonly acta = input.required<ArmaAsignacion>();
  /**
   * These outputs carry no acta, since the parent has it already, having passed it in.
   */
  readonly editar = output();
  readonly anular = output();
  readonly anexo = output();
  readonly inhabilitar = output();
  readonly registrarDevolucion = output();

  /**
   * Not provided here, so injection finds the instance of the surrounding sheet. A provider on
   * this component would give it an empty service of its own, with no acta and hardly a button.
   */
  protected readonly hoja = inject(ActaAbierta);
  protected readonly unidad = computed(() => capitalizeUnitName(recordOf(this.acta().un_id)?.nombre));
  protected readonly supervisor = computed(() => fullNameOf(this.acta().entrega_employee_id));
  /**
   * Joins the cause with its free text, but only for 'otra': with causa_otra 'Robo' the result is
   * the label of 'otra', a dash and 'Robo'. For another cause the free text is ignored, and for
   * 'otra' without text the label stands alone. An acta that was not disabled gives undefined.
   */
  protected readonly causa = computed(() => {
    const { causa, causa_otra } = this.acta().inhabilitacion ?? {};
    // A cause that the table doesn't know is shown as it was stored, rather than as nothing.
    const label = (CAUSAS_INHABILITACION as Readonly<Record<string, string>>)[causa ?? ''] ?? causa;
    return causa === 'otra' && causa_otra ? `${label} — ${causa_otra}` : label;
  });
  /**
   * Repeats the conditions of the buttons in the template, so that the card doesn't stand there
   * empty. puedeDevolver is missing because it requires `entregada`, which is in the list. A new
   * button with a condition of its own has to be added here too, or it stays hidden whenever it
   * would be the only one. For example, a signed delivery without a PDF, seen by somebody who may
   * not assign, has no card at all.
   */
  protected readonly accionesDisponibles = computed(
    () => (this.hoja.esValidacion() && this.hoja.canGenerar()) || !!this.acta().acta_url || this.hoja.editable() || this.hoja.entregada(),
  );
  /**
   * A template reaches only members of its class, so the imported function needs this field.
   */
  protected readonly abrir = openStored;
}
