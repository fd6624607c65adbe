/*
 * Lists an employee's courses, which come from two sources, and sends each action to the right
 * one: a row whose origin is "estudio" goes to the studies editor, the others to the enrolments
 * editor. Archiving, restoring and moving are requests of their own that carry the origin along
 * with the id. After them the lists concerned are read again through the shared Ficha, by their
 * kind, so that the archive and the studies follow too. The archive is a separate list that waits
 * until it is asked for.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { refusalText } from '@core/api/refusals';
import { operation } from '@core/forms/operation';
import { countBehind } from '@core/lists/list-face';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { EmployeeService } from '../employee-service';
import { cursoNombre, inscripcionEditable } from '../inscripcion-curso';
import type { CursoEmpleado } from '../inscripcion-curso';
import { cambiosDeFila } from './cambios-de-fila';
import { CursoCard } from './curso-card';
import { CursoDialog } from './curso-dialog';
import { EstudioDialog } from './estudio-dialog';
import { estudiosDelEmpleado } from './estudios';
import { Ficha } from './ficha';
import { FichaCatalogos } from './ficha-catalogos';
import { QuitarCursoDialog } from './quitar-curso-dialog';
import { RowButtons } from './row-buttons';
import { SectionCard } from '@shared/page/section-card';
import { onVisit, subRegistros } from './sub-registros';

/** Enrolments and the studies that are courses, with the archive of those that left the list. */
@Component({
  selector: 'mv-cursos-section',
  imports: [Button, CursoCard, CursoDialog, EstudioDialog, ListFaces, QuitarCursoDialog, RowAction, RowButtons, SectionCard],
  templateUrl: './cursos-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CursosSection {
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  /**
   * One instance serves both restoring and moving, so while either runs for a row, another for the
   * same id is ignored.
   */
  private readonly change = cambiosDeFila();
  protected readonly ficha = inject(Ficha);
  private readonly catalogo = inject(FichaCatalogos).cursoCatalog;
  /**
   * Read once, when the section is created, so the employee has to be there by then. It must also
   * stay below ficha, as fields are initialised in order.
   */
  private readonly empleado = this.ficha.empleado()?._id ?? '';

  protected readonly cursos = subRegistros<CursoEmpleado>({
    kind: 'curso',
    section: 'cursos',
    noun: 'curso',
    list: this.employees.cursosAll,
    add: this.employees.addCurso,
    update: this.employees.updateCurso,
    remove: this.employees.removeCurso,
    editable: inscripcionEditable,
    // Asks for the catalogue again on opening, in addition to the request in the constructor.
    opened: () => {
      this.catalogo.load();
    },
    check: ({ curso_id }) => (curso_id ? null : ['Falta el curso', 'Selecciona un curso del catálogo PEIS.']),
    files: [
      {
        field: 'certificado_url',
        scope: 'employees/documents',
        failed: 'No fue posible subir el certificado.',
        unprocessed: 'El certificado no se pudo procesar.',
      },
    ],
    // A changed course may concern the archive as well, so that list is renewed too.
    changed: () => {
      this.ficha.reloadList('archivado');
    },
  });
  /** Rows that are studies are edited and deleted as such. */
  protected readonly estudios = estudiosDelEmpleado('cursos');

  protected readonly archivados = wholeList<CursoEmpleado, object, string>({ load: this.employees.cursosArchivados, wait: true });
  protected readonly cuantos = countBehind;
  protected readonly historialAbierto = signal(false);
  /**
   * The course the removal dialog is about; null means there is none.
   */
  protected readonly delCursoTarget = signal<CursoEmpleado | null>(null);
  protected readonly archivando = operation();

  constructor() {
    this.catalogo.load();
    onVisit('cursos', this.catalogo.retry);
    // A list that was never asked has no question to repeat, so the first time it gets the
    // employee's id. A change can therefore fill the archive before the history is opened.
    this.ficha.offerReload('archivado', () => {
      if (this.archivados.face() === 'idle') this.archivados.ask(this.empleado);
      else this.archivados.reload();
    });
  }

  protected nombre(curso: CursoEmpleado | null): string {
    return cursoNombre(curso, this.catalogo.items());
  }

  protected toggleHistorialCursos(): void {
    this.historialAbierto.update((abierto) => !abierto);
    // Asks only on opening and only without rows. An archive that came back empty is thus asked
    // for again at each opening, while a filled one is shown as it is.
    if (this.historialAbierto() && !this.archivados.rows().length) this.archivados.ask(this.empleado);
  }

  /**
   * A course row isn't enough to edit a study, so the full study is looked up by the id they
   * share.
   */
  protected editCurso(curso: CursoEmpleado): void {
    if (curso.origin !== 'estudio') {
      this.cursos.openSubDialog(curso);
      return;
    }
    const estudio = this.estudios.list.rows().find(({ _id }) => _id === curso._id);
    if (estudio) {
      this.estudios.openSubDialog(estudio);
    } else {
      // The studies may have failed to load or be out of date. They are read again and the user is
      // told to press once more; the dialog doesn't open by itself.
      this.estudios.list.retry();
      this.messages.warn('Recarga', 'Volvé a intentar — recargué los estudios.');
    }
  }

  /**
   * Archives the course the dialog is about. On failure the target stays, so the dialog can be
   * used to try again.
   */
  protected archivarCursoFromDialog(): void {
    const curso = this.delCursoTarget();
    if (!curso) return;
    this.archivando.run(this.employees.archivarCurso(this.empleado, curso._id, { origin: curso.origin }), {
      done: () => {
        // The target may have changed while the request ran: if course A is archived and the
        // dialog is now about B, B stays.
        if (this.delCursoTarget() === curso) this.delCursoTarget.set(null);
        this.ficha.reloadList('curso', 'archivado');
        this.messages.success('Archivado', 'Quedó en el historial inferior.');
      },
      failed: (error) => {
        this.messages.error('Error', refusalText({ other: 'No fue posible archivar.' }, error));
        // Only the answer may have been lost, or a colleague has deleted it.
        this.ficha.reloadList('curso', 'archivado');
      },
    });
  }

  protected eliminarCursoFromDialog(): void {
    const curso = this.delCursoTarget();
    // Cleared before the deletion starts, so the removal dialog is gone when the editor's
    // confirmation takes over. The course was kept in a constant first.
    this.delCursoTarget.set(null);
    if (curso) this.deleteForGood(curso);
  }

  protected deleteForGood(curso: CursoEmpleado): void {
    // Either editor can take the course row, because a study listed as a course has the study's
    // own id.
    void (curso.origin === 'estudio' ? this.estudios : this.cursos).confirmDel(curso);
  }

  protected restaurarCurso({ _id, origin }: CursoEmpleado): void {
    this.change(_id, {
      request: this.employees.restaurarCurso(this.empleado, _id, { origin }),
      lists: ['curso', 'archivado'],
      done: ['Restaurado', 'Volvió al listado activo.'],
      failed: 'No fue posible restaurar.',
    });
  }

  /**
   * Asks first, since the move has consequences elsewhere, which the message words by origin. Id,
   * origin and name are taken before the wait, so the request concerns the row the question named.
   */
  protected async confirmMoveCursoToStudies(curso: CursoEmpleado): Promise<void> {
    const { _id, origin } = curso;
    const nombre = this.nombre(curso) || 'este curso';
    const sure = await this.questions.ask({
      header: 'Mover a Estudios',
      message:
        origin === 'enrollment'
          ? `Vas a convertir "${nombre}" en un estudio. Saldrá de la matriz de capacitación PEIS.`
          : `Vas a mover "${nombre}" al tab de Estudios. Cambiará su nivel a "Otro".`,
      icon: 'pi-arrow-left',
      accept: 'Sí, mover',
      reject: 'Cancelar',
    });
    if (!sure) return;
    this.change(_id, {
      request: this.employees.moverCursoAEstudios(this.empleado, _id, { origin }),
      lists: ['study', 'curso'],
      done: ['Listo', 'Movido al tab Estudios.'],
      failed: 'No fue posible mover.',
    });
  }
}
