/*
 * Frames the employee's file: header, rail, sections and form work on one Ficha. It and
 * FichaCatalogos are provided by this component, so the sections inject the same instances as the
 * dialog. An effect loads the employee whenever the dialog is visible with an identifier; a load
 * that fails shows an error and closes the dialog. The Ficha is cleared only once the closing is
 * over.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, model, untracked, viewChild } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { fileNameFromUrl } from '@core/files/file-url';
import { openStored } from '@core/files/stored-file';
import { Messages } from '@core/messages/messages';
import { DIALOG, Leave } from '@shared/page/dialog';
import { SectionRail } from '@shared/page/section-rail';
import { Button } from 'primeng/button';
import { EmpleadoFormDialog } from '../form/empleado-form-dialog';
import { AccesosSection } from './accesos-section';
import { CursosSection } from './cursos-section';
import { DocumentosSection } from './documentos-section';
import { DotacionSection } from './dotacion-section';
import { EstudiosSection } from './estudios-section';
import { FamiliaSection } from './familia-section';
import { Ficha } from './ficha';
import { FichaCatalogos } from './ficha-catalogos';
import { FichaHeader } from './ficha-header';
import { HistorialSection } from './historial-section';
import { ObservacionesSection } from './observaciones-section';
import { ReferenciasSection } from './referencias-section';
import { ResumenSection } from './resumen-section';
import { SaludSection } from './salud-section';
import { HV_SECTIONS } from './secciones';
import { VinculacionesSection } from './vinculaciones-section';

/** The employee's file ("hoja de vida"): one dialog that serves every employee of the page. */
@Component({
  selector: 'mv-empleado-detail-dialog',
  imports: [
    AccesosSection,
    Button,
    CursosSection,
    DIALOG,
    DocumentosSection,
    DotacionSection,
    EmpleadoFormDialog,
    EstudiosSection,
    FamiliaSection,
    FichaHeader,
    HistorialSection,
    ObservacionesSection,
    ReferenciasSection,
    ResumenSection,
    SaludSection,
    SectionRail,
    VinculacionesSection,
  ],
  templateUrl: './empleado-detail-dialog.html',
  providers: [Ficha, FichaCatalogos],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmpleadoDetailDialog {
  readonly visible = model(false);
  readonly empleadoId = input<string | null>(null);

  /**
   * Has to stand before saved, whose initialiser already reads ficha.changed.
   */
  protected readonly ficha = inject(Ficha);
  protected readonly leaving = viewChild.required(Leave);
  /** The record as it is now, after a save of the form or of the accesses. */
  readonly saved = outputFromObservable(this.ficha.changed);

  protected readonly hvSections = HV_SECTIONS;
  protected readonly fileName = fileNameFromUrl;
  protected readonly open = openStored;

  constructor() {
    const messages = inject(Messages);
    const catalogos = inject(FichaCatalogos);
    // Set before the effect first runs, so a load that fails finds its handler.
    this.ficha.onMissing = () => {
      messages.error('Error', 'No fue posible cargar el empleado.');
      this.visible.set(false);
    };
    effect(() => {
      // Read ahead of the check, so that the effect follows the identifier even while the dialog
      // is closed. Another employee in an open dialog therefore loads at once.
      const id = this.empleadoId();
      if (!this.visible() || !id) return;
      // Signals read while loading must not become dependencies of the effect, or a change in one
      // of them would load the employee again.
      untracked(() => {
        catalogos.load();
        this.ficha.load(id);
      });
    });
  }

  /** Told after the closing has faded out: by then the next one may be open. */
  protected onHide(): void {
    // If the dialog has been opened again in the meantime, visible is true and the Ficha already
    // belongs to the next employee; clearing it would take that record away.
    if (!this.visible()) this.ficha.clear();
  }
}
