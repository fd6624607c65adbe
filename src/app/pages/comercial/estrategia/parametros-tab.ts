/*
 * Edits the legal and commercial parameters and the costing template, which arrive together in one
 * answer but are saved apart. The answer fills two drafts, and each has its own save and its own
 * progress. Before a save writes, the draft is given a way to read the server's current state;
 * after it succeeds, everything is loaded again. The constants at the top say which parameters
 * there are and how they are labelled.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { askedFirst } from '@core/forms/asked-first';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { RowsColumn, RowsField } from '@shared/fields/rows-field';
import { TypedField } from '@shared/fields/typed-field';
import { FailedPanel } from '@shared/page/failed-panel';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { BASES_GASTO, BASES_VARIABLE, ParametrosComerciales, PlantillaCosteo } from '../estrategia';
import { EstrategiaService } from '../estrategia-service';
import { avisoDeFalla } from './avisos';

/**
 * The keys are checked against ParametrosComerciales, so a misspelt one does not compile.
 * exonerado_aportes is left out because it is a yes or no and not something to type.
 */
type Campos = readonly (readonly [campo: Exclude<keyof ParametrosComerciales, 'exonerado_aportes'>, label: string])[];

/**
 * All of these are amounts or percentages except anio, which is listed in TEXTOS as well.
 */
const LEGALES: Campos = [
  ['anio', 'Año de vigencia'],
  ['smmlv', 'Salario mínimo (SMMLV)'],
  ['aux_transporte', 'Auxilio de transporte'],
  ['tarifa_decreto_factor', 'Factor de la tarifa (× SMMLV, 24 h)'],
  ['tarifa_ays_sin_arma', 'AyS sin arma %'],
  ['tarifa_ays_con_arma', 'AyS con arma %'],
  ['tarifa_ays_canino', 'AyS con canino %'],
  ['tarifa_ays_residencial', 'AyS residencial 4-5-6 %'],
  ['seguro_vida_mensual', 'Seguro de vida por persona / mes'],
];
/**
 * Mixes numbers with words: the last four are in TEXTOS, the first four are not.
 */
const COTIZACION: Campos = [
  ['cotizacion_aiu', 'AIU %'],
  ['cotizacion_iva', 'IVA %'],
  ['cotizacion_vigencia', 'Vigencia de la propuesta (días)'],
  ['costeo_margen_objetivo', 'Margen que se busca %'],
  ['empresa', 'Empresa (razón social)'],
  ['nit', 'NIT'],
  ['representante', 'Quién firma la propuesta'],
  ['ciudad', 'Ciudad'],
];
/**
 * None of these is in TEXTOS, so esTexto() is false for the whole group.
 */
const APORTES: Campos = [
  ['aporte_pension_empresa', 'Pensión empresa %'],
  ['aporte_salud_empresa', 'Salud empresa %'],
  ['aporte_caja', 'Caja %'],
  ['costeo_arl_nivel', 'Nivel de riesgo ARL (1-5)'],
  ['costeo_renta_pct', 'Impuesto de renta %'],
];
/** Shown as they are: a year has no points. */
const TEXTOS: readonly string[] = ['anio', 'empresa', 'nit', 'representante', 'ciudad'];

/** The legal values and costs from which every quotation gets its price. */
@Component({
  selector: 'mv-parametros-tab',
  imports: [Button, CheckField, FailedPanel, Field, FormsModule, InputText, NgTemplateOutlet, RowsField, SelectField, Textarea, TypedField],
  templateUrl: './parametros-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ParametrosTab {
  private readonly api = inject(EstrategiaService);
  private readonly messages = inject(Messages);
  private readonly falla = avisoDeFalla();
  protected readonly puedeBases = inject(AuthService).hasPermission('comercial.bases');

  protected readonly parametros = draft<ParametrosComerciales>({
    asked: askedFirst<ParametrosComerciales>({ cotizacion_condiciones: 'Condiciones', cotizacion_nota_decreto: 'Nota del decreto' }),
  });
  /**
   * Has no form until the first answer arrives, and guardarPlantilla() relies on that to do
   * nothing before then.
   */
  protected readonly plantilla = draft<PlantillaCosteo>();
  /**
   * Depends on no filter, so it reads again only when cargar() is called.
   */
  protected readonly leidos = latest({
    load: this.api.parametros,
    // Runs for each answer, also for the one that follows a save, so saving either form brings
    // fresh values to both drafts. The service has already replaced a missing template with empty
    // lists, so the second take() gets an object.
    onAnswer: ({ parametros, plantilla }) => {
      this.parametros.take(parametros);
      this.plantilla.take(plantilla);
    },
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar los parámetros');
    },
  });
  /**
   * An empty list both before the first answer and when the answer names no rotations.
   */
  protected readonly rotaciones = computed(() => this.leidos.value()?.rotaciones ?? []);
  /**
   * One operation for each form, so that the progress of one save is not taken for that of the
   * other.
   */
  protected readonly guardandoParametros = operation();
  protected readonly guardandoPlantilla = operation();

  /**
   * A template sees only members of its class, so the constants of the module are repeated here.
   */
  protected readonly LEGALES = LEGALES;
  protected readonly COTIZACION = COTIZACION;
  protected readonly APORTES = APORTES;

  /**
   * The four keys are those of the lists in PlantillaCosteo, and each field names a property of
   * its row. With satisfies the columns are checked while the keys stay known to the template,
   * which a plain Record type would lose.
   */
  protected readonly columnas = {
    dotacion: [
      { field: 'prenda', label: 'Prenda', as: 'text' },
      { field: 'valor', label: 'Valor' },
      { field: 'cantidad', label: 'Cantidad' },
    ],
    gastos: [
      { field: 'concepto', label: 'Concepto', as: 'text' },
      { field: 'base', label: 'Se multiplica por', options: opcionesDe(BASES_GASTO) },
      { field: 'factor', label: 'Factor' },
      { field: 'valor_anual', label: 'Valor anual' },
    ],
    variables: [
      { field: 'concepto', label: 'Concepto', as: 'text' },
      { field: 'pct', label: '%' },
      { field: 'base', label: 'Sobre', options: opcionesDe(BASES_VARIABLE) },
    ],
    supervisores: [
      { field: 'cargo', label: 'Cargo', as: 'text' },
      { field: 'cantidad', label: 'Cantidad' },
      { field: 'salario', label: 'Salario básico' },
    ],
  } satisfies Record<string, RowsColumn[]>;

  /**
   * True for 'anio', which would otherwise be grouped like an amount, and false for 'smmlv'.
   */
  protected esTexto = (campo: string): boolean => TEXTOS.includes(campo);

  /**
   * Called by the page when the tab is pressed again, and by both saves below.
   */
  cargar(): void {
    this.leidos.reload();
  }

  protected guardarParametros(): void {
    // Without an answer there is no form, and so nothing that could overwrite the stored values.
    if (!this.parametros.form()) return;
    // The endpoint returns parameters and template together; only the half that this draft holds
    // is passed on.
    const read = () => this.api.parametros().pipe(map(({ parametros }) => parametros));
    this.guardandoParametros.run(this.parametros.save({ read, write: this.api.guardarParametros }), {
      // The answer to the write is not used; the values shown afterwards come from the new read.
      done: () => {
        this.messages.success('Parámetros guardados');
        this.cargar();
      },
      failed: (error) => {
        this.falla(error);
      },
    });
  }

  protected guardarPlantilla(): void {
    // The same guard as for the parameters: a press before the first answer sends nothing.
    if (!this.plantilla.form()) return;
    // This read too goes through the service, so a template that is still null arrives as four
    // empty lists and can be compared with the form.
    const read = () => this.api.parametros().pipe(map(({ plantilla }) => plantilla));
    this.guardandoPlantilla.run(this.plantilla.save({ read, write: this.api.guardarPlantilla }), {
      done: () => {
        this.messages.success('Plantilla guardada');
        this.cargar();
      },
      // Nothing is reloaded after a failure, so the draft is not replaced by an answer from the
      // server.
      failed: (error) => {
        this.falla(error);
      },
    });
  }
}
