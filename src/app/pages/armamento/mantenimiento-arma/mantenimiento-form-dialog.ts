import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { refusalText } from '@core/api/refusals';
import { localMidnightIso } from '@core/days/days';
import { addressInNewTab } from '@core/files/made-pdf';
import { IMAGENES, uploadBatch, UploadFailed } from '@core/files/upload-batch';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { Visor } from '@shared/viewers/visor';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { defer, firstValueFrom } from 'rxjs';
import { claseLabel } from '../arma';
import { ArmamentoService, MantenimientoCreado } from '../armamento-service';
import { ArmaResumida, ESTADOS_ARMA_MANTENIMIENTO, Presente } from '../mantenimiento';

const MAX_FOTO_MB = 8;

interface Foto {
  url: string;
  nombre: string;
  /** Typed below the photo, where a group names its parts. */
  parte: string;
}

const GRUPOS = [
  { key: 'fotos', title: 'Fotos del arma', hint: 'Fotos generales del arma', scope: 'armamento/mantenimiento', partes: false },
  { key: 'partes', title: 'Partes del arma', hint: 'Cañón, corredera, cargador…', scope: 'armamento/mantenimiento', partes: true },
  { key: 'improntas', title: 'Improntas', hint: 'Improntas por parte', scope: 'armamento/improntas', partes: true },
  { key: 'salvo', title: 'Salvoconducto (foto)', hint: 'Foto del salvoconducto', scope: 'armamento/salvoconducto', partes: false },
] as const;
type Grupo = (typeof GRUPOS)[number]['key'];

interface Campos {
  /** Midnight of the day. */
  fecha: string | null;
  lugar: string;
  municion: number | null;
  estado: string | null;
  salvoconducto: string;
  realizadoPor: string | null;
  observaciones: string;
}

const camposDe = (arma: ArmaResumida | null): Campos => ({
  fecha: localMidnightIso(new Date()),
  lugar: arma?.lugar ?? '',
  municion: null,
  estado: null,
  salvoconducto: '',
  realizadoPor: null,
  observaciones: '',
});

/** Records one maintenance of one weapon, with its evidence, and opens the acta that the backend makes of it. */
@Component({
  selector: 'mv-mantenimiento-form-dialog',
  imports: [
    ...[Button, DayField, DocumentField, EmployeeSelect, Field, FileZone, Fluid, FormDialog, FormsModule, NUMBER_FIELD, InputText],
    ...[RowAction, Select, Textarea, Visor],
  ],
  templateUrl: './mantenimiento-form-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MantenimientoFormDialog {
  readonly visible = model(false);
  readonly arma = input<ArmaResumida | null>(null);
  readonly saved = output();

  private readonly armamento = inject(ArmamentoService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);

  /** The weapon and the moment of this opening. */
  protected readonly abierta = signal<ArmaResumida | null>(null);
  private abiertaEn = new Date();
  protected readonly form = signal<Campos>(camposDe(null));
  protected readonly presentes = signal<readonly Presente[]>([]);
  protected readonly submitted = signal(false);
  protected readonly hoy = signal<string | null>(null);

  protected readonly grupos = GRUPOS.map((grupo) => {
    const fotos = signal<readonly Foto[]>([]);
    const subida = uploadBatch({
      scope: grupo.scope,
      types: IMAGENES,
      maxMb: MAX_FOTO_MB,
      openings: this.openings,
      add: ({ url, nombre }) => {
        fotos.update((others) => [...others, { url, nombre, parte: '' }]);
      },
      texts: {
        type: ['Formato no válido', 'Solo PNG/JPG/WEBP.'],
        size: ({ name }) => ['Archivo muy grande', `${name}: máximo ${MAX_FOTO_MB}MB.`],
        failed: ({ name }) => ['No se pudo subir', name],
      },
    });
    return { ...grupo, fotos, subida };
  });

  protected readonly estados = [...ESTADOS_ARMA_MANTENIMIENTO];
  protected readonly claseLabel = claseLabel;

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.reset();
      });
    });
  }

  protected addPresente(): void {
    this.presentes.update((presentes) => [...presentes, { nombre: '', cedula: '' }]);
  }

  protected removePresente(presente: Presente): void {
    this.presentes.update((presentes) => presentes.filter((other) => other !== presente));
  }

  protected removeImg(grupo: (typeof this.grupos)[number], foto: Foto): void {
    grupo.fotos.update((fotos) => fotos.filter((other) => other !== foto));
  }

  protected save(): void {
    const arma = this.abierta();
    if (!arma) return;
    this.submitted.set(true);
    if (!this.form().estado || !this.form().realizadoPor) {
      this.messages.warn('Faltan datos', 'Estado del arma y quién lo realizó son obligatorios.');
      return;
    }
    const actaDe = ({ acta_url, item }: MantenimientoCreado) => acta_url || item?.acta_url;
    const request = defer(() => this.enviar(arma));
    this.saving.run(addressInNewTab(request, actaDe), {
      done: (answer, here) => {
        if (here) this.visible.set(false);
        this.saved.emit();
        this.messages.success('Registrado', actaDe(answer) ? 'Mantenimiento guardado. Abriendo acta…' : 'Mantenimiento guardado.');
      },
      failed: (error) => {
        if (error instanceof UploadFailed) return;
        this.messages.error('Error', refusalText({ other: 'No fue posible guardar el mantenimiento.' }, error));
      },
    });
  }

  /** With every photo that is on its way: nobody can add one later. */
  private async enviar({ _id }: ArmaResumida) {
    await Promise.all(this.grupos.map(({ subida }) => subida.settled()));
    const { lugar, municion, estado, salvoconducto, realizadoPor, observaciones } = this.form();
    const conParte = (key: Grupo) => this.fotosDe(key).map(({ parte, url }) => ({ parte: parte.trim(), url }));
    return firstValueFrom(
      this.armamento.createMantenimiento({
        arma_id: _id,
        fecha: this.fecha(),
        lugar: lugar.trim(),
        municion_cantidad: municion,
        estado_arma: estado ?? '',
        salvoconducto: salvoconducto.trim(),
        realizado_por_employee_id: realizadoPor ?? '',
        fotos: this.fotosDe('fotos').map(({ url, nombre }) => ({ url, nombre })),
        partes_imagenes: conParte('partes'),
        salvoconducto_imagenes: this.fotosDe('salvo').map(({ url }) => ({ url })),
        improntas: conParte('improntas'),
        presentes: this.presentes().filter(({ nombre, cedula }) => nombre.trim() || cedula.trim()),
        observaciones: observaciones.trim(),
      }),
    );
  }

  /** Today is the moment at which the form was opened, another day its midnight, and none the moment of the save. */
  private fecha(): string {
    const { fecha } = this.form();
    if (!fecha) return new Date().toISOString();
    return fecha === this.hoy() ? this.abiertaEn.toISOString() : fecha;
  }

  private fotosDe(key: Grupo): readonly Foto[] {
    return this.grupos.find((grupo) => grupo.key === key)?.fotos() ?? [];
  }

  private reset(): void {
    this.openings.next();
    this.abiertaEn = new Date();
    this.abierta.set(this.arma());
    this.form.set(camposDe(this.arma()));
    this.hoy.set(this.form().fecha);
    this.presentes.set([]);
    this.submitted.set(false);
    for (const { fotos } of this.grupos) fotos.set([]);
  }
}
