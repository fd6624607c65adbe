import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, untracked } from '@angular/core';
import { fileNameFromUrl } from '@core/files/file-url';
import { openStored } from '@core/files/stored-file';
import { Messages } from '@core/messages/messages';
import { Button } from 'primeng/button';
import { Dialog } from 'primeng/dialog';
import type { Empleado } from '../empleado';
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
    Dialog,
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
    VinculacionesSection,
  ],
  templateUrl: './empleado-detail-dialog.html',
  providers: [Ficha, FichaCatalogos],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmpleadoDetailDialog {
  readonly visible = model(false);
  readonly empleadoId = input<string | null>(null);
  /** The record as it is now, after a save of the form or of the accesses. */
  readonly saved = output<Empleado>();

  protected readonly ficha = inject(Ficha);
  protected readonly hvSections = HV_SECTIONS;
  protected readonly fileName = fileNameFromUrl;
  protected readonly open = openStored;

  constructor() {
    const messages = inject(Messages);
    this.ficha.onMissing = () => {
      messages.error('Error', 'No fue posible cargar el empleado.');
      this.visible.set(false);
    };
    this.ficha.saved = (empleado) => {
      this.saved.emit(empleado);
    };
    effect(() => {
      const id = this.empleadoId();
      if (!this.visible() || !id) return;
      untracked(() => {
        this.ficha.load(id);
      });
    });
  }

  protected onHide(): void {
    this.ficha.clear();
  }

  protected onMainSaved(empleado: Empleado): void {
    this.ficha.take(empleado);
    this.ficha.refresh();
    this.saved.emit(empleado);
  }
}
