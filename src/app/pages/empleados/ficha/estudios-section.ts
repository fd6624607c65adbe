/*
 * Lists the studies that aren't courses and offers two changes right on a row: moving a study to
 * the courses and taking off one of its proofs. Both ask first and then hand a request to
 * cambiosDeFila, together with the lists concerned and the messages for success and failure.
 * Adding and editing go through the shared Estudios object and its dialog.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { dayOrInstant } from '@core/days/days';
import { recordIn } from '@core/forms/save-whole';
import { Questions } from '@core/messages/questions';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { switchMap } from 'rxjs';
import { EmployeeService } from '../employee-service';
import { esCurso, studyArchivos } from '../estudio-empleado';
import type { EstudioEmpleado } from '../estudio-empleado';
import { cambiosDeFila } from './cambios-de-fila';
import { EstudioDialog } from './estudio-dialog';
import { estudiosDelEmpleado } from './estudios';
import { Ficha } from './ficha';
import { Justificante } from './justificante';
import { RowButtons } from './row-buttons';
import { SectionCard } from '@shared/page/section-card';

/** Schooling and degrees with their proofs. What counts as a course stands with the courses. */
@Component({
  selector: 'mv-estudios-section',
  imports: [Button, EstudioDialog, FechaPipe, Justificante, ListFaces, RowAction, RowButtons, SectionCard],
  templateUrl: './estudios-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EstudiosSection {
  private readonly employees = inject(EmployeeService);
  private readonly questions = inject(Questions);
  private readonly change = cambiosDeFila();
  protected readonly ficha = inject(Ficha);
  protected readonly dia = dayOrInstant;
  /**
   * Taken once, when the section is created, and not followed afterwards. The section must
   * therefore be created with the employee already loaded.
   */
  private readonly empleado = this.ficha.empleado()?._id ?? '';

  protected readonly estudios = estudiosDelEmpleado('estudios', (estudio) => !esCurso(estudio));
  protected readonly archivos = studyArchivos;

  protected async confirmMoveStudyToCursos(estudio: EstudioEmpleado): Promise<void> {
    // A title that is missing or consists of blanks is replaced in the question by "este estudio".
    const nombre = estudio.titulo?.trim() || 'este estudio';
    const sure = await this.questions.ask({
      header: 'Mover a Cursos PEIS',
      message: `Vas a mover "${nombre}" al tab de Cursos. Podrás editar el tipo (PEIS / Otro) desde ahí.`,
      icon: 'pi-arrow-right',
      accept: 'Sí, mover',
      reject: 'Cancelar',
    });
    if (!sure) return;
    // The study arrives among the courses with the kind "peis", which the question says can be
    // changed there. Both lists are named because the study leaves one and enters the other.
    this.change(estudio._id, {
      request: this.employees.moverStudyACursos(this.empleado, estudio._id, { tipo: 'peis' }),
      lists: ['study', 'curso'],
      done: ['Listo', 'Movido al tab Cursos.'],
      failed: 'No fue posible mover.',
    });
  }

  /**
   * After the confirmation it reads the studies, picks this one and sends its proofs without the
   * given address. With /a.pdf and /b.pdf on screen and /suyo.pdf added meanwhile, removing /a.pdf
   * sends /b.pdf and /suyo.pdf. If the address is also the study's anexo_url, the same update sets
   * that to null; otherwise the key stays out of the body.
   */
  protected async confirmDelStudyFile(estudio: EstudioEmpleado, url: string): Promise<void> {
    const sure = await this.questions.ask({
      header: '¿Eliminar este justificante?',
      message: 'Solo se quita este archivo. El estudio permanece.',
      icon: 'pi-trash',
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    // Out of the proofs as they are stored now: somebody else may have added one.
    const request = this.employees.studies(this.empleado).pipe(
      recordIn(estudio._id),
      switchMap(({ archivos, anexo_url }) =>
        this.employees.updateStudy(this.empleado, estudio._id, {
          archivos: (archivos ?? []).filter((other) => other !== url),
          ...(url === anexo_url && { anexo_url: null }),
        }),
      ),
    );
    // Reading and writing form one request, so a failure of either ends in the same message.
    this.change(estudio._id, {
      request,
      lists: ['study', 'curso'],
      done: ['Eliminado', 'Justificante removido.'],
      failed: 'No fue posible eliminar el justificante.',
    });
  }
}
