import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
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
      [busy]="saving.busy()"
      [ready]="valido()"
      [(visible)]="visible"
      (save)="confirmar()"
    >
      <ng-template>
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
              [(personas)]="incluir"
            />
          </mv-field>
          <mv-lista-fallida [lista]="catalogos.aptos" />
          <mv-field label="Excluir personas">
            <mv-personas-field
              placeholder="Receptores actuales a quitar…"
              emptyMessage="No hay receptores para excluir"
              [options]="excluirOpts()"
              [(personas)]="excluir"
            />
          </mv-field>
          <mv-field label="Anotación (motivo del anexo)" required>
            <textarea
              pTextarea
              rows="3"
              class="w-full"
              maxlength="600"
              placeholder="Explica el motivo del anexo (mínimo 10 caracteres). Ej: retiro de un empleado, ingreso de otro…"
              [(ngModel)]="nota"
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
  readonly done = output();

  private readonly armamento = inject(ArmamentoService);
  protected readonly catalogos = inject(ArmamentoCatalogos);
  protected readonly saving = cambioDeActa(this, {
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
  protected readonly incluir = signal<readonly string[]>([]);
  protected readonly excluir = signal<readonly string[]>([]);
  protected readonly nota = signal('');
  protected readonly sinReceptor = computed(() => {
    const reciben = this.asignacion()?.recibe_employees.length ?? 0;
    return this.excluir().length > 0 && this.excluir().length >= reciben && !this.incluir().length;
  });
  protected readonly valido = computed(
    () => this.nota().trim().length >= 10 && this.incluir().length + this.excluir().length > 0 && !this.sinReceptor(),
  );

  protected readonly incluirOpts = computed(() => {
    const acta = this.asignacion();
    const dentro = new Set(acta ? [acta.entrega_employee_id, ...acta.recibe_employees].map(idOf) : []);
    return this.catalogos.aptos
      .items()
      .filter(({ _id }) => !dentro.has(_id))
      .map(personaOpcion);
  });
  protected readonly excluirOpts = computed(() =>
    (this.asignacion()?.recibe_employees ?? []).flatMap((persona) => recordOf(persona) ?? []).map(soloNombre),
  );

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.saving.abre();
        this.catalogos.aptos.load();
        this.incluir.set([]);
        this.excluir.set([]);
        this.nota.set('');
      });
    });
  }

  protected confirmar(): void {
    const acta = this.asignacion();
    if (!acta || !this.valido()) return;
    const body = { incluir: [...this.incluir()], excluir: [...this.excluir()], nota: this.nota().trim() };
    this.saving.envia(this.armamento.anexoAsignacion(acta._id, body));
  }
}
