/*
 * Prepares what the sheet of a study shows: the level, the line of authorship, the kinds of
 * service and the factors are computed from the signals of EstudioEditor and the catalogue of the
 * store. Saving and attaching belong to the editor. The one change made in this class is the score
 * of a factor, which goes into the editor's form and is sent only when the editor saves.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { webAddress } from '@core/files/stored-file';
import { capitalizeUnitName } from '@core/names/capitalize';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { DIALOG } from '@shared/page/dialog';
import { SectionCard } from '@shared/page/section-card';
import { StateTag } from '@shared/page/state-tag';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { conActual, estadoEstudio, nivelDe } from '../estudio-seguridad';
import { EstudiosStore } from '../estudios-store';
import { CAMPOS_AUTORIDADES, CAMPOS_SERVICIO } from './campos-estudio';
import { Escala } from './escala';
import { EstudioEditor } from './estudio-editor';
import { EstudioPuntos } from './estudio-puntos';

/** One study, from the service at the site to its recommendations. */
@Component({
  selector: 'mv-estudio-dialog',
  imports: [
    ...[Button, DayField, DIALOG, Escala, EstudioPuntos, Field, FileZone, Fluid, FormsModule],
    ...[InputText, SectionCard, SelectField, StateTag, Textarea],
  ],
  templateUrl: './estudio-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EstudioDialog {
  /**
   * EstudioEditor isn't provided in root, nor by this component, so an injector above has to
   * provide it. Whoever injects it from there shares the same open study.
   */
  protected readonly editor = inject(EstudioEditor);
  protected readonly store = inject(EstudiosStore);

  /**
   * Leaves out tipo_servicio, which takes its options from tiposServicio.
   */
  protected readonly CAMPOS_SERVICIO = CAMPOS_SERVICIO.slice(1);
  protected readonly CAMPOS_AUTORIDADES = CAMPOS_AUTORIDADES;
  protected readonly estadoEstudio = estadoEstudio;
  protected readonly webAddress = webAddress;

  protected readonly nivel = computed(() => {
    const estudio = this.editor.estudio();
    // Comes from the study as it was last read, not from the form, so a new score moves the tag
    // only after the study is read again. A level labelled 'Alto' with 70 points shows as 'Riesgo
    // Alto · 70 / 100'.
    return estudio && nivelDe(estudio, this.store.catalogo.value()?.niveles, (label, puntaje) => `Riesgo ${label} · ${puntaje} / 100`);
  });
  /** Whose study it is, and who wrote it. */
  protected readonly autoria = computed(() => {
    // The name of the client goes first, and sitio steps in when there is none: without un and
    // author, a sitio 'Bodega' gives 'Bodega · elaboró —'.
    const { sitio, elaborado_por } = this.editor.estudio() ?? {};
    return `${capitalizeUnitName(this.editor.un()?.nombre) || (sitio ?? '')} · elaboró ${elaborado_por ?? '—'}`;
  });
  protected readonly tiposServicio = computed(() => {
    // The catalogue may mix plain texts with ready options; a text becomes both label and value.
    const tipos = (this.store.catalogo.value()?.tipos_servicio ?? []).map((tipo) =>
      typeof tipo === 'string' ? { label: tipo, value: tipo } : tipo,
    );
    // Adds the kind that the study already has if the catalogue lacks it, so the field can still
    // show it.
    return conActual(tipos, this.editor.form().datos.servicio['tipo_servicio']);
  });
  /**
   * Empty until the catalogue is there.
   */
  protected readonly factores = computed(() => this.store.catalogo.value()?.factores ?? []);

  /** A second press on the same number takes it back. */
  protected calificar(clave: string, valor: number): void {
    // Builds new objects down to factores instead of writing into the old ones: a signal that gets
    // the same object back reports no change, and what depends on the form would not update.
    this.editor.form.update((form) => {
      const { factores } = form.datos;
      // With 3 stored, pressing 3 leaves null and pressing 4 leaves 4. The key stays in place with
      // null, so the removal is part of what is sent.
      const next = factores[clave] === valor ? null : valor;
      return { ...form, datos: { ...form.datos, factores: { ...factores, [clave]: next } } };
    });
  }
}
