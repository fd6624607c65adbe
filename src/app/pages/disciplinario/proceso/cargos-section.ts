/*
 * Edits the first stage of the open process: the facts, their dates and the charged rules. The
 * form is the cargos draft in ProcesoAbierto, so this component keeps no copy, and its methods
 * change the form's rows in place. Reglamento supplies the rules on offer, and picking one lets
 * imputar fill in the rest of the row. The frame around the fields, EtapaSection, is told by name
 * which stage it handles. When the process is read-only, the fields are disabled and the buttons
 * for adding and removing rows disappear.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { imputar } from '../norma-rit';
import { FaltaImputada, GRAVEDADES } from '../proceso-disciplinario';
import { Reglamento } from '../reglamento';
import { EtapaSection } from './etapa-section';
import { ProcesoAbierto } from './proceso-abierto';

/** What happened, and which rules it broke. */
@Component({
  selector: 'mv-cargos-section',
  imports: [Button, DayField, EtapaSection, Field, Fluid, FormsModule, InputText, RowAction, Select, SelectField, Textarea],
  template: `
    @let fijo = abierto.soloLectura();
    <mv-etapa-section titulo="1. Hechos y cargos" etapa="cargos" guardar="Guardar cargos">
      @if (abierto.etapas.cargos.form(); as form) {
        <p-fluid class="form-pairs">
          <mv-field label="Fecha de los hechos"><mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.fecha_hechos" /></mv-field>
          <mv-field label="Fecha de conocimiento">
            <mv-day-field as="day" [disabled]="fijo" [(ngModel)]="form.fecha_conocimiento" />
          </mv-field>
          <mv-field label="Hechos" class="sm:col-span-2">
            <textarea pTextarea rows="3" [disabled]="fijo" [(ngModel)]="form.hechos"></textarea>
          </mv-field>
        </p-fluid>

        <div role="group" aria-labelledby="faltas-imputadas" class="my-4">
          <p class="field-label" id="faltas-imputadas">Faltas que se imputan</p>
          @for (falta of form.faltas; track $index) {
            <div class="mb-2 grid grid-cols-[minmax(0,1fr)_auto] items-center gap-2 sm:grid-cols-[12rem_minmax(0,1fr)_8.5rem_auto]">
              <mv-select-field
                class="max-sm:col-span-2"
                placeholder="Norma"
                ariaLabel="Norma"
                [showClear]="!fijo"
                [disabled]="fijo"
                [options]="normasPara(falta)"
                [ngModel]="falta.codigo"
                (ngModelChange)="elegir(falta, $event)"
              />
              <textarea
                pTextarea
                rows="1"
                class="field-sizing-content resize-none max-sm:col-span-2"
                placeholder="Descripción de la falta"
                aria-label="Descripción de la falta"
                [disabled]="fijo"
                [(ngModel)]="falta.descripcion"
              ></textarea>
              <p-select
                optionLabel="label"
                optionValue="value"
                ariaLabel="Gravedad"
                [fluid]="true"
                [disabled]="fijo"
                [options]="gravedades"
                [(ngModel)]="falta.gravedad"
              />
              @if (!fijo) {
                <button mvRowAction="pi-times" title="Quitar la falta" danger (click)="quitar(falta)"></button>
              }
            </div>
          }
          @if (!fijo) {
            <p-button label="Agregar falta" icon="pi pi-plus" size="small" [text]="true" (onClick)="agregar()" />
          }
          @for (nota of reincidencias(); track nota.codigo) {
            <p class="field-help">
              Norma {{ nota.codigo }}: {{ nota.vez }}.ª vez{{ nota.sancion ? ' · sanción prevista: ' + nota.sancion : '' }}
            </p>
          }
        </div>
        <p-fluid>
          <mv-field label="Sanción que podría imponerse">
            <input pInputText [disabled]="fijo" [(ngModel)]="form.sancion_posible" />
          </mv-field>
        </p-fluid>
      }
    </mv-etapa-section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CargosSection {
  /**
   * Shared with the other stage sections. Its form holds what is being edited, its vista what the
   * backend last reported.
   */
  protected readonly abierto = inject(ProcesoAbierto);
  private readonly reglamento = inject(Reglamento);

  protected readonly gravedades = opcionesDe(GRAVEDADES);
  /**
   * Notes on repeated offences, taken from the backend's view and not from the form, so a row just
   * added has no note until a new view arrives. A first time without a planned sanction is left
   * out: vez 1 with no sancion is hidden, while vez 1 with a sancion, or vez 2 without one, is
   * shown.
   */
  protected readonly reincidencias = computed(() =>
    (this.abierto.vista()?.faltas_info ?? []).filter(({ vez, sancion }) => vez > 1 || !!sancion),
  );

  /** A rule that is no longer in force stays where it was charged. */
  protected normasPara({ codigo }: FaltaImputada) {
    const normas = this.reglamento.imputables();
    // The select can only show a value that is among its options. With P1 and P2 on offer and P9
    // charged, P9 is put in front, labelled with its bare code because its text isn't at hand
    // here. A row without a code gets the plain list.
    return !codigo || normas.some(({ value }) => value === codigo) ? normas : [{ value: codigo, label: codigo }, ...normas];
  }

  /**
   * The template binds the code one way and leaves the writing to this method, so that the rest of
   * the row follows the choice. Clearing the select passes null: imputar then finds no rule and
   * leaves the other fields as they were.
   */
  protected elegir(falta: FaltaImputada, codigo: string | null): void {
    // Has to be set before imputar, which looks up the rule by falta.codigo.
    falta.codigo = codigo;
    imputar(falta, this.reglamento.normas());
  }

  /**
   * A new row needs a gravity from the start, because the type requires one; choosing a rule
   * replaces it with the rule's. Without an open form nothing happens.
   */
  protected agregar(): void {
    this.abierto.etapas.cargos.form()?.faltas.push({ gravedad: 'grave' });
  }

  /**
   * Finds the row by identity, so two charges with the same code stay distinct. falta must be the
   * form's own object: for a copy indexOf gives -1, and splice would then take out the last row.
   */
  protected quitar(falta: FaltaImputada): void {
    // Without a form this is a fresh empty array, on which the splice does nothing.
    const faltas = this.abierto.etapas.cargos.form()?.faltas ?? [];
    faltas.splice(faltas.indexOf(falta), 1);
  }
}
