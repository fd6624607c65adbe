/*
 * Edits one study, while its form and its pending files belong to the Estudios object that the
 * section passes in. Stored proofs are addresses in the form's archivos, newly chosen ones are
 * File objects in pending, and each removal touches only its own list. A chosen file is checked
 * before it joins the pending ones.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { fileNameFromUrl, isImageUrl } from '@core/files/file-url';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { FileZone } from '@shared/fields/file-zone';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { SuggestField } from '@shared/fields/suggest-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { esCurso, NIVELES_ESTUDIO } from '../estudio-empleado';
import { megabytes, rechazoDe, TIPOS_ARCHIVO } from './archivo-registro';
import type { Estudios } from './estudios';
import { SubRegistroDialog } from './sub-registro-dialog';

const NIVELES = opcionesDe(NIVELES_ESTUDIO);
/**
 * Offered ahead of the usual levels, and only while the form holds what esCurso takes for a
 * course.
 */
const CURSO_PEIS = { label: 'Curso PEIS', value: 'curso_peis' };

/** Edits one study with its proofs: stored ones, and those that go up with the save. */
@Component({
  selector: 'mv-estudio-dialog',
  imports: [DayField, Field, FileZone, Fluid, FormsModule, InputText, SubRegistroDialog, SuggestField],
  templateUrl: './estudio-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EstudioDialog {
  readonly of = input.required<Estudios>();

  /** A course can change its kind here. */
  protected readonly nivelOpts = computed(() => (esCurso(this.of().subForm()) ? [CURSO_PEIS, ...NIVELES] : NIVELES));
  protected readonly accept = TIPOS_ARCHIVO.join(',');
  protected readonly isImage = isImageUrl;
  protected readonly nameOf = fileNameFromUrl;

  protected readonly megabytes = megabytes;

  private readonly messages = inject(Messages);
  /** Proofs chosen and not yet uploaded. */
  protected readonly studyPendingFiles = computed(() => this.of().pending()['archivos'] ?? []);

  /**
   * The pending files are read anew for each file, so several chosen at once add up instead of
   * replacing one another. A rejected file is reported and doesn't hold back the rest.
   */
  protected acceptStudyFiles(files: readonly File[]): void {
    for (const file of files) {
      // A finding is a title and a sentence. The sentence follows the file name and a colon, so
      // its first letter is lowered: "Pesa mucho" would become "foto.png: pesa mucho".
      const finding = rechazoDe(file);
      if (finding) this.messages.warn(finding[0], `${file.name}: ${finding[1].charAt(0).toLowerCase()}${finding[1].slice(1)}`);
      else this.of().pending.set({ archivos: [...this.studyPendingFiles(), file] });
    }
  }

  /**
   * Takes the address out of the form only, so the stored study keeps the proof until the save.
   */
  protected removeStudyExistingFile(url: string): void {
    const { archivos } = this.of().subForm();
    this.of().patch({ archivos: (archivos ?? []).filter((other) => other !== url) });
  }

  protected removeStudyPendingFile(file: File): void {
    // Compared by identity, so of two files with the same name only the chosen one goes.
    this.of().pending.set({ archivos: this.studyPendingFiles().filter((other) => other !== file) });
  }
}
