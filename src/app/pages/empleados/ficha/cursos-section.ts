import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { fileExtFromUrl, fileNameFromUrl, isImageUrl } from '@core/files/file-url';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { idOf } from '@core/names/references';
import { DayField } from '@shared/fields/day-field';
import { ListFaces } from '@shared/page/list-faces';
import { Observable } from 'rxjs';
import { Button } from 'primeng/button';
import { Dialog } from 'primeng/dialog';
import { Select } from 'primeng/select';
import { EmployeeService } from '../employee-service';
import { cursoNombre, ESTADOS_CURSO } from '../inscripcion-curso';
import type { CursoEmpleado } from '../inscripcion-curso';
import { ArchivoRegistro } from './archivo-registro';
import { CursoCard } from './curso-card';
import { EstudioDialog } from './estudio-dialog';
import { estudiosDelEmpleado } from './estudios';
import { Ficha } from './ficha';
import { FichaCatalogos } from './ficha-catalogos';
import { SectionCard } from './section-card';
import { SubRegistroDialog } from './sub-registro-dialog';
import { subRegistros } from './sub-registros';

/** Enrolments and the studies that are courses, with the archive of those that left the list. */
@Component({
  selector: 'mv-cursos-section',
  imports: [
    ArchivoRegistro,
    Button,
    CursoCard,
    DayField,
    Dialog,
    EstudioDialog,
    FormsModule,
    ListFaces,
    SectionCard,
    Select,
    SubRegistroDialog,
  ],
  templateUrl: './cursos-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CursosSection {
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly ficha = inject(Ficha);
  protected readonly catalogo = inject(FichaCatalogos).cursoCatalog;
  private readonly empleado = this.ficha.empleado()?._id ?? '';

  protected readonly cursos = subRegistros<CursoEmpleado>({
    kind: 'curso',
    section: 'cursos',
    noun: 'curso',
    list: this.employees.cursosAll,
    add: this.employees.addCurso,
    update: this.employees.updateCurso,
    remove: this.employees.removeCurso,
    opened: (form) => {
      this.catalogo.load();
      return { ...form, curso_id: idOf(form.curso_id) };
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
    changed: () => {
      this.ficha.reloadList('archivado');
    },
  });
  /** Rows that are studies are edited and deleted as such. */
  protected readonly estudios = estudiosDelEmpleado('cursos');

  protected readonly archivados = wholeList<CursoEmpleado, object, string>({ load: this.employees.cursosArchivados, wait: true });
  protected readonly historialAbierto = signal(false);
  protected readonly delCursoTarget = signal<CursoEmpleado | null>(null);

  protected readonly cursoEstadoOpts = Object.entries(ESTADOS_CURSO).map(([value, label]) => ({ label, value }));
  protected readonly isImage = isImageUrl;
  protected readonly nameOf = fileNameFromUrl;
  protected readonly endingOf = fileExtFromUrl;

  constructor() {
    this.catalogo.load();
    this.ficha.offerReload('archivado', () => {
      this.archivados.ask(this.empleado);
    });
  }

  protected nombre(curso: CursoEmpleado): string {
    return cursoNombre(curso, this.catalogo.items());
  }

  protected toggleHistorialCursos(): void {
    this.historialAbierto.update((abierto) => !abierto);
    if (this.historialAbierto() && !this.archivados.rows().length) this.archivados.ask(this.empleado);
  }

  protected editCurso(curso: CursoEmpleado): void {
    if (curso.origin === 'estudio') {
      const estudio = this.estudios.list.rows().find(({ _id }) => _id === curso._id);
      if (estudio) {
        this.estudios.openSubDialog(estudio);
      } else {
        this.estudios.list.retry();
        this.messages.warn('Recarga', 'Volvé a intentar — recargué los estudios.');
      }
      return;
    }
    // Only what an enrolment has: the rest of the row was worked out for the list.
    const { _id, employee_id, curso_id, fecha_inicio, fecha_aprobacion, fecha_vencimiento, certificado_url, estado, created_at } = curso;
    const row = { _id, employee_id, curso_id, fecha_inicio, fecha_aprobacion, fecha_vencimiento, certificado_url, estado, created_at };
    this.cursos.openSubDialog(row as CursoEmpleado);
  }

  protected eliminarCurso(curso: CursoEmpleado): void {
    this.delCursoTarget.set(null);
    if (curso.origin === 'estudio') void this.estudios.confirmDel({ _id: curso._id });
    else void this.cursos.confirmDel(curso);
  }

  protected archivarCursoFromDialog(curso: CursoEmpleado): void {
    const { origin } = curso;
    this.change(
      this.employees.archivarCurso(this.empleado, curso._id, { origin }),
      ['Archivado', 'Quedó en el historial inferior.'],
      'No fue posible archivar.',
      () => {
        this.delCursoTarget.set(null);
      },
    );
  }

  protected restaurarCurso(curso: CursoEmpleado): void {
    const { origin } = curso;
    this.change(
      this.employees.restaurarCurso(this.empleado, curso._id, { origin }),
      ['Restaurado', 'Volvió al listado activo.'],
      'No fue posible restaurar.',
    );
  }

  protected async confirmMoveCursoToStudies(curso: CursoEmpleado): Promise<void> {
    const { origin } = curso;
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
    this.change(
      this.employees.moverCursoAEstudios(this.empleado, curso._id, { origin }),
      ['Listo', 'Movido al tab Estudios.'],
      'No fue posible mover.',
    );
  }

  private change(request: Observable<unknown>, told: readonly [string, string], failed: string, done?: () => void): void {
    request.subscribe({
      next: () => {
        done?.();
        this.ficha.reloadList('study', 'curso', 'archivado');
        this.messages.success(...told);
      },
      error: () => {
        this.messages.error('Error', failed);
      },
    });
  }
}
