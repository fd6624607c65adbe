import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { fileExtFromUrl, fileNameFromUrl, isImageUrl } from '@core/files/file-url';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { capitalizePersonName } from '@core/names/capitalize';
import { ListFaces } from '@shared/page/list-faces';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { EmployeeService } from '../employee-service';
import { esCurso, studyArchivos } from '../estudio-empleado';
import type { EstudioEmpleado } from '../estudio-empleado';
import { EstudioDialog } from './estudio-dialog';
import { estudiosDelEmpleado } from './estudios';
import { Ficha } from './ficha';
import { SectionCard } from './section-card';

/** Schooling and degrees with their proofs. What counts as a course stands with the courses. */
@Component({
  selector: 'mv-estudios-section',
  imports: [Button, EstudioDialog, FechaPipe, ListFaces, SectionCard],
  templateUrl: './estudios-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EstudiosSection {
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly ficha = inject(Ficha);

  protected readonly estudios = estudiosDelEmpleado('estudios');
  protected readonly studiesNoCurso = computed(() => this.estudios.list.rows().filter((estudio) => !esCurso(estudio)));
  protected readonly face = computed(() => {
    const face = this.estudios.list.face();
    return face === 'rows' && !this.studiesNoCurso().length ? 'none' : face;
  });

  protected readonly archivos = studyArchivos;
  protected readonly isImage = isImageUrl;
  protected readonly nameOf = fileNameFromUrl;
  protected readonly endingOf = fileExtFromUrl;
  protected readonly titleCase = capitalizePersonName;

  protected async confirmMoveStudyToCursos(estudio: EstudioEmpleado): Promise<void> {
    const empleado = this.ficha.empleado()?._id;
    const nombre = estudio.titulo?.trim() || 'este estudio';
    const sure = await this.questions.ask({
      header: 'Mover a Cursos PEIS',
      message: `Vas a mover "${nombre}" al tab de Cursos. Podrás editar el tipo (PEIS / Otro) desde ahí.`,
      icon: 'pi-arrow-right',
      accept: 'Sí, mover',
      reject: 'Cancelar',
    });
    if (!sure || !empleado) return;
    this.employees.moverStudyACursos(empleado, estudio._id, { tipo: 'peis' }).subscribe({
      next: () => {
        this.ficha.reloadList('study', 'curso');
        this.messages.success('Listo', 'Movido al tab Cursos.');
      },
      error: () => {
        this.messages.error('Error', 'No fue posible mover.');
      },
    });
  }

  protected async confirmDelStudyFile(estudio: EstudioEmpleado, url: string): Promise<void> {
    const empleado = this.ficha.empleado()?._id;
    const sure = await this.questions.ask({
      header: '¿Eliminar este justificante?',
      message: 'Solo se quita este archivo. El estudio permanece.',
      icon: 'pi-trash',
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure || !empleado) return;
    const archivos = (estudio.archivos ?? []).filter((other) => other !== url);
    const body = { archivos, ...(url === estudio.anexo_url && { anexo_url: null }) };
    this.employees.updateStudy(empleado, estudio._id, body).subscribe({
      next: () => {
        this.ficha.reloadList('study');
        this.messages.success('Eliminado', 'Justificante removido.');
      },
      error: () => {
        this.messages.error('Error', 'No fue posible eliminar el justificante.');
      },
    });
  }
}
