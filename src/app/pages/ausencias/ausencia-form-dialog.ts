import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus } from '@core/api/http-errors';
import { openStored } from '@core/files/stored-file';
import { uploadBatch } from '@core/files/upload-batch';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { counted, opcionesDe } from '@core/names/words';
import { AdjuntoAusencia, Ausencia, subtiposDe, TIPOS_AUSENCIA } from '@shared/ausencias/ausencia';
import { AusenciasService } from '@shared/ausencias/ausencias-service';
import {
  camposDe,
  CamposAusencia,
  cuerpoDe,
  diasCalendario,
  faltaEn,
  sinExtension,
  sinVacios,
  tieneRemuneracion,
} from '@shared/ausencias/campos-ausencia';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { map, Observable } from 'rxjs';

const MAX_MB = 25;

/** Registers an absence with its receipts, or corrects a stored one. Vacations are asked for elsewhere. */
@Component({
  selector: 'mv-ausencia-form',
  imports: [
    ...[DayField, EmployeeSelect, Field, FileZone, Fluid, FormDialog, FormsModule, RowAction, Select, SelectField, Textarea, ToggleSwitch],
  ],
  templateUrl: './ausencia-form-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AusenciaFormDialog {
  readonly visible = model(false);
  /** What is edited; none to register an absence. */
  readonly ausencia = input<Ausencia | null>(null);
  readonly saved = output();
  /** It was refused for what others did to the absence, which the list doesn't show yet. */
  readonly outdated = output();

  private readonly ausencias = inject(AusenciasService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);

  /** That of this opening. */
  protected readonly editada = signal<Ausencia | null>(null);
  protected readonly employeeId = signal<string | null>(null);
  protected readonly campos = signal<CamposAusencia>(camposDe());
  private antes = camposDe();

  protected readonly adjuntos = signal<readonly AdjuntoAusencia[]>([]);
  protected readonly subida = uploadBatch({
    scope: 'ausencias',
    maxMb: MAX_MB,
    openings: this.openings,
    add: ({ url, nombre, mime }) => {
      this.adjuntos.update((adjuntos) => [...adjuntos, { url, nombre: sinExtension(nombre), mime }]);
    },
    texts: {
      size: ({ name }) => ['Archivo muy grande', `${name}: máx ${MAX_MB} MB.`],
      failed: ({ name }) => ['Error', `No se pudo subir ${name}.`],
    },
  });

  protected readonly tipos = opcionesDe(TIPOS_AUSENCIA);
  protected readonly subtipos = computed(() => opcionesDe(subtiposDe(this.campos().tipo)));
  protected readonly dias = computed(() => {
    const { fecha_inicio, fecha_fin } = this.campos();
    const dias = diasCalendario(fecha_inicio, fecha_fin);
    return dias ? `${counted(dias, 'día', 'días')} calendario` : '';
  });
  protected readonly tieneRemuneracion = tieneRemuneracion;
  protected readonly abrir = openStored;

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.openings.next();
        this.editada.set(this.ausencia());
        this.employeeId.set(null);
        this.adjuntos.set([]);
        this.antes = camposDe(this.ausencia());
        this.campos.set(this.antes);
      });
    });
  }

  protected cambiar(cambios: Partial<CamposAusencia>): void {
    this.campos.update((campos) => ({ ...campos, ...cambios }));
  }

  protected subir(files: readonly File[]): void {
    void this.subida.send(files.filter(({ size }) => size > 0));
  }

  protected removeAdjunto(adjunto: AdjuntoAusencia): void {
    this.adjuntos.update((adjuntos) => adjuntos.filter((other) => other !== adjunto));
  }

  protected save(): void {
    const [editada, employee_id] = [this.editada(), this.employeeId()];
    const aviso = editada || employee_id ? faltaEn(this.campos()) : (['Falta el empleado'] as const);
    if (aviso) {
      this.messages.warn(...aviso);
      return;
    }
    this.saving.run(editada ? this.actualizar(editada) : this.registrar(employee_id ?? ''), {
      done: (_, here) => {
        this.messages.success('Listo', editada ? 'Ausencia actualizada.' : 'Ausencia registrada.');
        this.saved.emit();
        if (here) this.visible.set(false);
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No fue posible guardar.');
        if ([404, 409].includes(errorStatus(error))) this.outdated.emit();
      },
    });
  }

  private registrar(employee_id: string): Observable<unknown> {
    return this.ausencias.create({ ...sinVacios(cuerpoDe(this.campos())), employee_id, adjuntos: this.adjuntos() });
  }

  private actualizar({ _id }: Ausencia): Observable<unknown> {
    return saveWhole({
      record: _id,
      read: () => this.ausencias.get(_id).pipe(map(({ item }) => cuerpoDe(camposDe(item)))),
      before: cuerpoDe(this.antes),
      after: cuerpoDe(this.campos()),
      write: (cuerpo) => this.ausencias.update(_id, sinVacios(cuerpo)),
      together: [
        ['fecha_inicio', 'fecha_fin'],
        ['tipo', 'subtipo', 'remunerada'],
      ],
    });
  }
}
