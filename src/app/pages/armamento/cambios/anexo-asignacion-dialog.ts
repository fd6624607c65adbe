/*
 * Collects the people to add to an acta and those to take out, together with a note, and sends
 * them as one request. The choices come from two places: the shared catalogue of eligible
 * employees, minus those already in the acta, and the acta's own receivers. The catalogue is asked
 * to load when the dialog becomes visible. Saving is possible only while the note is long enough,
 * something changes and somebody is left to receive; the request then runs through cambioDeActa,
 * which tells the outcome and informs the parent.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { idOf, recordOf } from '@core/names/references';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Textarea } from 'primeng/textarea';
import { ArmamentoCatalogos } from '../armamento-catalogos';
import { ArmamentoService } from '../armamento-service';
import { ArmaAsignacion } from '../asignacion';
import { ListaFallida } from '../campos/lista-fallida';
import { personaOpcion, soloNombre } from '../campos/opciones';
import { PersonasField } from '../campos/persona-field';
import { cambioDeActa } from './cambio-de-acta';

/**
 * A function rather than a constant, so that each blank form gets arrays of its own.
 */
const anexoVacio = () => ({ incluir: [] as readonly string[], excluir: [] as readonly string[], nota: '' });

/** Includes people in a signed delivery, or takes them out of it, without making another acta. */
@Component({
  selector: 'mv-anexo-asignacion-dialog',
  imports: [Field, FormDialog, FormsModule, ListaFallida, PersonasField, Textarea],
  template: `
    <mv-form-dialog
      header="Anexo de personas"
      width="600px"
      saveLabel="Aplicar anexo"
      quietEnter
      [of]="anexo"
      [ready]="valido()"
      (save)="confirmar()"
    >
      <ng-template>
        @let campos = anexo.form();
        <p class="text-sm text-surface-500 dark:text-surface-400">
          {{ asignacion()?.consecutivo }} · incluir o excluir sin recrear el acta
        </p>
        <p class="notice mb-5">
          <i class="pi pi-info-circle" aria-hidden="true"></i>
          <span
            >El acta volverá a <b>firmas pendientes</b>: los nuevos incluidos y el <b>supervisor</b> deben re-firmar (firma + selfie). El
            excluido no firma. Las firmas de los demás se conservan.</span
          >
        </p>
        <div class="space-y-5">
          <mv-field label="Incluir personas">
            <mv-personas-field
              placeholder="Empleados aptos a agregar…"
              [emptyMessage]="catalogos.aptos.vacia('Sin empleados aptos disponibles')"
              [options]="incluirOpts()"
              [(personas)]="campos.incluir"
            />
          </mv-field>
          <mv-lista-fallida [lista]="catalogos.aptos" />
          <mv-field label="Excluir personas">
            <mv-personas-field
              placeholder="Receptores actuales a quitar…"
              emptyMessage="No hay receptores para excluir"
              [options]="excluirOpts()"
              [(personas)]="campos.excluir"
            />
          </mv-field>
          <mv-field label="Anotación (motivo del anexo)" required>
            <textarea
              pTextarea
              rows="3"
              class="w-full"
              maxlength="600"
              placeholder="Explica el motivo del anexo (mínimo 10 caracteres). Ej: retiro de un empleado, ingreso de otro…"
              [(ngModel)]="campos.nota"
            ></textarea>
          </mv-field>
          @if (sinReceptor()) {
            <p class="field-error" role="alert">Tiene que quedar al menos una persona que reciba.</p>
          }
        </div>
      </ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnexoAsignacionDialog {
  readonly visible = model(false);
  readonly asignacion = input<ArmaAsignacion | null>(null);
  /**
   * Emitted after a failed request too, so the parent should take it as a cue to read the acta
   * again, not as proof that the annex was applied.
   */
  readonly done = output();

  private readonly armamento = inject(ArmamentoService);
  /**
   * The page lists this among its providers, so the dialogs beneath it share one instance and its
   * loaded lists.
   */
  protected readonly catalogos = inject(ArmamentoCatalogos);
  /**
   * Takes visible and done from "this" while the fields are being initialised, so both must stay
   * declared above this line.
   */
  protected readonly anexo = cambioDeActa(anexoVacio, this, {
    done: ['Anexo aplicado', 'El acta quedó en firmas pendientes: el supervisor y los nuevos deben re-firmar.'],
    failed: {
      codes: {
        estado_invalido_anexo: 'El anexo solo aplica a un acta ya firmada.',
        incluir_ya_participante: 'Alguna persona a incluir ya está en el acta.',
        excluir_no_participante: 'Alguna persona a excluir no es receptor del acta.',
        sin_receptores: 'Tiene que quedar al menos una persona que reciba.',
      },
      other: 'No fue posible aplicar el anexo.',
    },
  });

  /**
   * Leaves out whoever already takes part, including the supervisor who hands over. With
   * supervisor S, receivers A and B, and eligible A, C and S, only C is offered. Without an acta
   * nobody is left out.
   */
  protected readonly incluirOpts = computed(() => {
    const acta = this.asignacion();
    // A participant may be held as a bare id or as a whole record; idOf brings both to an id that
    // can be compared with _id.
    const dentro = new Set(acta ? [acta.entrega_employee_id, ...acta.recibe_employees].map(idOf) : []);
    return this.catalogos.aptos
      .items()
      .filter(({ _id }) => !dentro.has(_id))
      .map(personaOpcion);
  });
  /**
   * A receiver for whom recordOf finds no record adds nothing to the options, since there would be
   * no name to show.
   */
  protected readonly excluirOpts = computed(() =>
    (this.asignacion()?.recibe_employees ?? []).flatMap((persona) => recordOf(persona) ?? []).map(soloNombre),
  );

  constructor() {
    effect(() => {
      // Only visible is tracked. Signals read inside load would otherwise become dependencies too,
      // and the effect would run again whenever the catalogue changed.
      if (this.visible()) untracked(this.catalogos.aptos.load);
    });
  }

  /**
   * True when the exclusions use up all receivers and nobody new comes in. With 2 receivers,
   * excluding both gives true; excluding 1, or excluding both while including 1, gives false. With
   * nothing excluded it is false, even for an acta without receivers.
   */
  protected sinReceptor(): boolean {
    const reciben = this.asignacion()?.recibe_employees.length ?? 0;
    const { incluir, excluir } = this.anexo.form();
    return excluir.length > 0 && excluir.length >= reciben && !incluir.length;
  }

  protected valido(): boolean {
    const { incluir, excluir, nota } = this.anexo.form();
    // The note is measured after trimming, as it is sent, so ten spaces don't count as ten
    // characters. One person on either side is enough, and a note alone is not.
    return nota.trim().length >= 10 && incluir.length + excluir.length > 0 && !this.sinReceptor();
  }

  protected confirmar(): void {
    const acta = this.asignacion();
    const { incluir, excluir, nota } = this.anexo.form();
    // The form's lists are readonly while AnexoBody asks for mutable arrays, hence the copies.
    if (acta)
      this.anexo.envia(this.armamento.anexoAsignacion(acta._id, { incluir: [...incluir], excluir: [...excluir], nota: nota.trim() }));
  }
}
