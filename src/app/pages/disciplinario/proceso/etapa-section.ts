/*
 * Frames the projected fields of one stage and turns its buttons into calls on the shared
 * ProcesoAbierto. Saving names the stage, while printing and signing name the document, and one
 * document may print several stages: acta prints cargos and descargos. The document buttons appear
 * once the process that was read lists that document. The save button, and whatever is projected
 * with the accion attribute beside it, goes away when the process is read only; sending for
 * signature asks just for the right to edit, so it remains after the process has ended.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Button } from 'primeng/button';
import { DocumentoProceso, EtapaProceso } from '../proceso-disciplinario';
import { ProcesoAbierto } from './proceso-abierto';

/**
 * One stage of a process: its title, its document where there is one, its fields and its own button that saves.
 *
 *   <mv-etapa-section titulo="4. Decisión" etapa="decision" guardar="Guardar decisión" documento="decision" pdf="PDF decisión"> … </mv-etapa-section>
 */
@Component({
  selector: 'mv-etapa-section',
  imports: [Button],
  template: `
    <section class="rounded-xl border border-surface-200 p-4 dark:border-surface-700">
      <header class="mb-4 flex flex-wrap items-center gap-2">
        <h3 class="min-w-0 flex-1 basis-52 text-base font-semibold">{{ titulo() }}</h3>
        @if (documento(); as doc) {
          @if (existe()) {
            <p-button
              icon="pi pi-file-pdf"
              size="small"
              [label]="pdf()"
              [outlined]="true"
              [loading]="abierto.imprimir(doc).busy()"
              (onClick)="abierto.pdf(doc)"
            />
            @if (abierto.puedeEditar) {
              <p-button
                label="Enviar a firma"
                icon="pi pi-pen-to-square"
                size="small"
                title="El trabajador lo firma desde su celular; queda la constancia"
                [outlined]="true"
                [loading]="abierto.estaFirmando(doc)"
                [disabled]="abierto.ocupado()"
                (onClick)="abierto.enviarAFirma(doc)"
              />
            }
          }
        }
      </header>
      <ng-content />
      @if (!abierto.soloLectura()) {
        <div class="mt-4 flex flex-wrap gap-2">
          <p-button
            icon="pi pi-check"
            size="small"
            [label]="guardar()"
            [loading]="abierto.estaHaciendo('guardar')"
            (onClick)="abierto.guardar(etapa())"
          />
          <ng-content select="[accion]" />
        </div>
      }
    </section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EtapaSection {
  readonly titulo = input.required<string>();
  /**
   * Names the draft that abierto.guardar saves, so it has to match the draft whose fields are
   * projected into this section.
   */
  readonly etapa = input.required<EtapaProceso>();
  /**
   * The label of the save button. Its spinner asks estaHaciendo('guardar'), which compares by
   * prefix, so saving 'guardar cargos' shows as loading in the other sections too.
   */
  readonly guardar = input.required<string>();
  /**
   * Left out for a stage without a document; the header then has neither PDF nor signature button.
   */
  readonly documento = input<DocumentoProceso>();
  readonly pdf = input('');

  protected readonly abierto = inject(ProcesoAbierto);
  /**
   * False until a process has been read. The 'citacion' key merely gives the lookup a valid index
   * when documento is missing; the template checks documento() first, so that answer is not shown.
   */
  protected readonly existe = computed(() => !!this.abierto.vista()?.docs[this.documento() ?? 'citacion']);
}
