/*
 * Adds background checks to one worker's file and deletes them, with an optional supporting
 * document. A chosen document is uploaded at once by `adjuntar`, while the form is still being
 * filled in; `agregarAnt` then waits for its address before it adds the check. Adding goes through
 * `addedOnce`, which is given the means to recognize the check among those already on file.
 * Afterwards `abierto.cambio` has the file read again, and the renewed `archivo` input brings the
 * new list.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayIsoDay, toIsoDay } from '@core/days/days';
import { chosenFiles } from '@core/files/chosen-files';
import { UploadFailed } from '@core/files/upload-batch';
import { Uploads } from '@core/files/uploads';
import { addedOnce } from '@core/forms/added-once';
import { operation } from '@core/forms/operation';
import { same } from '@core/forms/same';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { estadoDe, opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { DiaPipe } from '@shared/text/dia-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { firstValueFrom, map } from 'rxjs';
import { ExpedienteComun } from '../expediente-comun';
import { ConsultaAntecedentes, ESTADOS_EXPEDIENTE, ExpedienteEmpleado, NuevaConsulta } from '../expediente-empleado';
import { ExpedienteService } from '../expediente-service';
import { ExpedienteAbierto } from './expediente-abierto';

/**
 * Gives a new object at each call, with the date of that moment, so that an edited form never
 * becomes the start of the next one.
 */
const nueva = (): NuevaConsulta => ({ tipo: 'policia', resultado: 'sin_antecedentes', fecha_consulta: todayIsoDay() });

/**
 * The values by which a stored check and one being sent are compared. Remarks are trimmed, so ' ok
 * ' matches 'ok', and dates are brought to plain days. The supporting document isn't part of the
 * comparison.
 */
type Dicho = Partial<Pick<ConsultaAntecedentes, 'tipo_nombre' | 'resultado' | 'observacion'>> & { fecha_consulta?: string | null };
/** What tells one check from another. */
const dice = ({ tipo_nombre, resultado, fecha_consulta, observacion }: Dicho): unknown[] => [
  ...[tipo_nombre, resultado, toIsoDay(fecha_consulta), observacion?.trim()],
];

/** What police and authorities answered about a worker. */
@Component({
  selector: 'mv-antecedentes-section',
  imports: [Button, DayField, DiaPipe, Field, FormsModule, InputText, RowAction, SelectField, StateTag],
  templateUrl: './antecedentes-section.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AntecedentesSection {
  readonly archivo = input.required<ExpedienteEmpleado>();

  private readonly service = inject(ExpedienteService);
  private readonly uploads = inject(Uploads);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly abierto = inject(ExpedienteAbierto);
  protected readonly comun = inject(ExpedienteComun);

  protected readonly resultados = computed(() => opcionesDe(this.archivo().resultados));
  protected readonly an = signal(nueva());
  /** The file that goes along, uploaded since it was chosen. */
  protected readonly soporte = signal<File | null>(null);
  protected readonly subiendo = signal(false);
  readonly saving = operation();
  /**
   * One for the life of the section, so that repeated presses go through the same instance.
   */
  private readonly unaVez = addedOnce<ConsultaAntecedentes>();
  protected readonly deleting = operation();

  protected readonly estado = (estado: string) => estadoDe(ESTADOS_EXPEDIENTE, estado);

  /** Whoever leaves now would lose something. */
  sinGuardar(): boolean {
    // A chosen document counts even when the fields are untouched; the fields are compared by
    // value with a fresh form.
    return !!this.soporte() || !same(this.an(), nueva());
  }

  protected async adjuntar(event: Event): Promise<void> {
    const [file] = chosenFiles(event);
    // Nothing was chosen, so an earlier document stays.
    if (!file) return;
    this.soporte.set(file);
    this.subiendo.set(true);
    // The error is wrapped in an object, so null means success whatever value the upload was
    // rejected with.
    const failure = await this.uploads.send('misc', file).then(
      () => null,
      (error: unknown) => ({ error }),
    );
    // Told even if the choice has changed since. If document A fails after B was chosen, the
    // message appears, but the steps below are skipped, because `subiendo` and `soporte` now
    // belong to B.
    if (failure) this.comun.err(failure.error, 'No se pudo subir el soporte');
    // Another one was chosen meanwhile.
    if (this.soporte() !== file) return;
    this.subiendo.set(false);
    // A document that has no address is dropped, so the check can still be saved without it or
    // with another.
    if (failure) this.soporte.set(null);
    else this.messages.info('Soporte adjunto');
  }

  protected agregarAnt(): void {
    const { empleado, antecedentes } = this.archivo();
    const id = empleado._id;
    // Both are taken at the press. The copy receives `soporte_url` later, and typing during the
    // upload doesn't alter what is sent.
    const [consulta, file] = [{ ...this.an() }, this.soporte()];
    // Stored checks are compared by the name of their kind, while the form holds only its key, so
    // the label is looked up here. It is undefined if no option matches.
    const tipo_nombre = this.comun.antOpts().find(({ value }) => value === consulta.tipo)?.label;
    const send = async (): Promise<unknown> => {
      // If the upload fails, `addressOf` throws, `unaVez` is never reached and no check is added.
      if (file) consulta.soporte_url = await this.addressOf(file);
      return firstValueFrom(
        this.unaVez({
          record: id,
          shown: antecedentes,
          read: () => this.service.empleado(id).pipe(map((archivo) => archivo.antecedentes)),
          // The name of the kind is joined in for the comparison alone; `add` sends `consulta`
          // without it.
          isIt: (una) => same(dice(una), dice({ ...consulta, tipo_nombre })),
          add: () => this.service.agregarConsulta(id, consulta),
        }),
      );
    };
    this.saving.run(send, {
      done: () => {
        this.an.set(nueva());
        this.soporte.set(null);
        this.messages.success('Consulta registrada');
        // Uses the worker of the press, as another file may be open by now; `cambio` reloads the
        // file only if it is still the one shown.
        this.abierto.cambio(id);
      },
      failed: (error) => {
        // The failed upload has had its own message. The fields are left as they are in either
        // case, so nothing has to be typed again.
        if (!(error instanceof UploadFailed)) this.comun.err(error);
      },
    });
  }

  protected async borrarAnt({ _id }: ConsultaAntecedentes): Promise<void> {
    // Taken before the question: `archivo` may change while the answer is awaited, and the check
    // must be deleted from the file it was shown in.
    const id = this.archivo().empleado._id;
    const sure = await this.questions.ask({
      header: 'Borrar la consulta de antecedentes',
      message: '¿Desea borrar esta consulta de antecedentes del expediente? No se puede deshacer.',
      icon: 'pi-exclamation-triangle',
      accept: 'Sí, borrar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    this.deleting.run(this.service.borrarConsulta(id, _id), {
      done: () => {
        this.messages.success('Consulta borrada');
        this.abierto.cambio(id);
      },
      failed: (error) => {
        this.comun.err(error);
        // Only the answer may have been lost.
        this.abierto.cambio(id);
      },
    });
  }

  /** Waits for what is still on its way; of a failure the person was told. */
  private addressOf(file: File): Promise<string> {
    // Uses the same folder and the same `File` object as `adjuntar`; the two calls have to stay
    // alike to mean the same upload.
    return this.uploads.send('misc', file).then(
      ({ url }) => url,
      () => {
        // The cause is dropped on purpose: the type alone tells `agregarAnt` to stay silent.
        throw new UploadFailed();
      },
    );
  }
}
