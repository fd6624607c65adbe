import { inject, signal, WritableSignal } from '@angular/core';
import { Uploads } from '@core/files/uploads';
import { Messages } from '@core/messages/messages';
import type { EstudioEmpleado } from '../estudio-empleado';
import { EmployeeService } from '../employee-service';
import { MAX_DOC_MB, TIPOS_ARCHIVO } from './archivo-registro';
import { Ficha } from './ficha';
import { NotStored, SubRegistros, subRegistros } from './sub-registros';

type Dias = 'fecha_inicio' | 'fecha_fin';

export interface Estudios extends SubRegistros<EstudioEmpleado, Dias> {
  /** Proofs chosen and not yet uploaded. */
  readonly studyPendingFiles: WritableSignal<readonly File[]>;
  readonly acceptStudyFiles: (files: readonly File[]) => void;
}

const yearOf = (fecha: string | null | undefined): number | undefined => (fecha ? new Date(fecha).getFullYear() : undefined);

/** The employee's studies with their editor. Two sections use them: a course may be stored as a study. */
export function estudiosDelEmpleado(section: 'estudios' | 'cursos'): Estudios {
  const employees = inject(EmployeeService);
  const uploads = inject(Uploads);
  const messages = inject(Messages);
  const ficha = inject(Ficha);
  const pending = signal<readonly File[]>([]);

  const upload = async (files: readonly File[]): Promise<string[]> => {
    try {
      const stored = await Promise.all(files.map((file) => uploads.send('employees/studies', file)));
      return stored.map(({ url }) => url);
    } catch {
      throw new NotStored('No fue posible subir uno o más justificantes.');
    }
  };

  const registros = subRegistros<EstudioEmpleado, Dias>({
    kind: 'study',
    section,
    noun: 'estudio',
    days: ['fecha_inicio', 'fecha_fin'],
    list: employees.studies,
    add: employees.addStudy,
    update: employees.updateStudy,
    remove: employees.removeStudy,
    opened: (form) => {
      pending.set([]);
      return form;
    },
    prepare: (body) => ({
      ...body,
      ...(body.fecha_inicio && { anio_inicio: yearOf(body.fecha_inicio) }),
      ...(body.fecha_fin && { anio_fin: yearOf(body.fecha_fin) }),
    }),
    finish: async (body) => {
      const files = pending();
      return files.length ? { ...body, archivos: [...(body.archivos ?? []), ...(await upload(files))] } : body;
    },
    changed: () => {
      ficha.reloadList('study', 'curso', 'archivado');
    },
  });

  return {
    ...registros,
    studyPendingFiles: pending,
    acceptStudyFiles: (files) => {
      for (const file of files) {
        if (!TIPOS_ARCHIVO.includes(file.type.toLowerCase())) {
          messages.warn('Tipo no permitido', `${file.name}: solo PDF, JPG, PNG o WEBP.`);
        } else if (file.size > MAX_DOC_MB * 1024 * 1024) {
          messages.warn('Archivo muy grande', `${file.name}: máximo ${MAX_DOC_MB}MB.`);
        } else {
          pending.update((list) => [...list, file]);
        }
      }
    },
  };
}
