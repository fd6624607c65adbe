import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { fileNameFromUrl, isImageUrl } from '@core/files/file-url';
import { FileZone } from '@shared/fields/file-zone';
import { DatePicker } from 'primeng/datepicker';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { NIVELES_ESTUDIO } from '../estudio-empleado';
import { TIPOS_ARCHIVO } from './archivo-registro';
import type { Estudios } from './estudios';
import { SubRegistroDialog } from './sub-registro-dialog';

/** Edits one study with its proofs: stored ones, and those that go up with the save. */
@Component({
  selector: 'mv-estudio-dialog',
  imports: [DatePicker, FileZone, FormsModule, InputText, Select, SubRegistroDialog],
  templateUrl: './estudio-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EstudioDialog {
  readonly of = input.required<Estudios>();

  protected readonly nivelOpts = Object.entries(NIVELES_ESTUDIO).map(([value, label]) => ({ label, value }));
  protected readonly accept = TIPOS_ARCHIVO.join(',');
  protected readonly isImage = isImageUrl;
  protected readonly nameOf = fileNameFromUrl;

  protected removeStudyExistingFile(url: string): void {
    const { archivos = [] } = this.of().subForm();
    this.of().patch({ archivos: archivos.filter((other) => other !== url) });
  }

  protected removeStudyPendingFile(file: File): void {
    this.of().studyPendingFiles.update((files) => files.filter((other) => other !== file));
  }

  protected megabytes({ size }: File): string {
    return `${(size / 1024 / 1024).toFixed(2)} MB`;
  }
}
