/*
 * Shows and edits the purchases that public entities plan for a year, and imports them from a
 * spreadsheet. The typed year becomes vigencia, on which the list, new records and the import
 * depend; while it is incomplete, adding and importing do nothing. List, form and lookups read
 * through the one function plan. A change in the form or a finished import ends in cargar, which
 * loads the list again.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { friendlyHttpError } from '@core/api/http-errors';
import { dayDmy } from '@core/days/days';
import { openStored } from '@core/files/stored-file';
import { operation } from '@core/forms/operation';
import { RecordForm, recordForm } from '@core/forms/record-form';
import { recordIn } from '@core/forms/save-whole';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { readAmount } from '@core/names/typed-numbers';
import { estadoDe, opcionesDe, pesos } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { readWorkbook } from '@core/spreadsheets/workbook';
import { Aviso } from '@shared/page/aviso';
import { Field } from '@shared/fields/field';
import { MonthField } from '@shared/fields/month-field';
import { TypedField } from '@shared/fields/typed-field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, map, Observable } from 'rxjs';
import { ESTADOS_PLAN, filasDelPlan, RegistroPlanAnual, vigenciaInicial } from './registro-plan';

const FALLO = 'No se pudo completar';

interface Importacion {
  creados?: number;
  errores: string[];
}

/** What public entities intend to buy in a year, so that an offer is ready before the tender is out. */
@Component({
  selector: 'mv-plan-anual',
  imports: [
    Aviso,
    ...[LIST_PAGE, Button, Field, Fluid, FormsModule, InputText],
    ...[MonthField, RecordDialog, RowAction, Select, Textarea, TypedField],
  ],
  templateUrl: './plan-anual-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlanAnualPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  /**
   * Read once when the page is created; a later change of permissions doesn't reach it.
   */
  protected readonly puedeEditar = inject(AuthService).hasPermission('licitaciones.update');

  protected readonly estados = opcionesDe(ESTADOS_PLAN);
  /** As it is typed. */
  protected readonly anio = signal(String(vigenciaInicial()));
  /** The year shown; none while it isn't complete. */
  protected readonly vigencia = computed(() => (/^[12]\d{3}$/.test(this.anio()) ? Number(this.anio()) : null));

  private readonly plan = (
    vigencia: number,
    query: { q?: string; estado?: string | null } = {},
  ): Observable<{ items?: RegistroPlanAnual[] }> => this.api.getRaw('/plan-anual', { vigencia, ...query });
  /**
   * The list follows vigencia through of. The search goes to the server as q, next to the estado
   * filter, instead of being applied to rows already here.
   */
  protected readonly lista = wholeList<RegistroPlanAnual, { estado: string | null }, number>({
    of: this.vigencia,
    load: (vigencia, { search, filters }) => this.plan(vigencia, { q: search, ...filters }),
    filters: { estado: null },
    search: 'backend',
    size: 30,
    onError: (error) => {
      this.messages.error('Error', friendlyHttpError(error, FALLO));
    },
  });

  /**
   * The type is written out because stored refers to registro inside its own initializer, where
   * inference could run in a circle. The reference itself is harmless, as stored runs after the
   * field is set.
   */
  protected readonly registro: RecordForm<RegistroPlanAnual> = recordForm<RegistroPlanAnual>({
    // The month starts as January of the typed year, such as 2027-01. It is well formed because
    // agregar opens the form only with a complete year.
    blank: () => ({ estado: 'vigilando', vigencia: this.vigencia() ?? undefined, mes_estimado: `${this.anio()}-01` }),
    create: (body) => this.api.post('/plan-anual', body),
    rows: ({ vigencia }) => this.plan(vigencia ?? vigenciaInicial()),
    update: (id, body) => this.api.put(apiPath`/plan-anual/${id}`, body),
    // Fetches the plan of a year and picks the record out of it by id. The year comes from the
    // record in the form and not from the field on the page, which may show another one by now.
    stored: (id) => this.plan(this.registro.record()?.vigencia ?? vigenciaInicial()).pipe(recordIn<RegistroPlanAnual>(id)),
    written: ['descripcion', 'notas'],
    remove: (id) => this.api.delete(apiPath`/plan-anual/${id}`),
    changed: () => {
      this.cargar();
    },
    created: ['Registro guardado'],
    updated: ['Registro guardado'],
    removed: ['Registro quitado'],
    notSaved: { other: FALLO, reason: true },
    notRemoved: { other: FALLO, reason: true },
    question: () => ({ header: 'Plan anual', message: '¿Quitar este registro del plan?', accept: 'Quitar' }),
  });
  protected readonly importando = operation();

  protected readonly abrir = openStored;
  /**
   * A state that isn't in the table keeps the label estadoDe gives it but is coloured as a
   * warning; an empty one is left as estadoDe returns it. Object.hasOwn keeps inherited names such
   * as toString from passing as known states.
   */
  protected readonly etq = ({ estado }: RegistroPlanAnual) => {
    const conocido = estadoDe(ESTADOS_PLAN, estado);
    return estado && !Object.hasOwn(ESTADOS_PLAN, estado) ? ({ ...conocido, severity: 'warn' } as const) : conocido;
  };
  /**
   * An amount of 0 becomes null, as does one that reads as NaN, so neither is formatted as a sum.
   */
  protected readonly valor = ({ valor_estimado }: RegistroPlanAnual): string => pesos(readAmount(valor_estimado) || null);
  protected readonly dia = dayDmy;

  protected cargar(): void {
    this.lista.reload();
  }

  protected agregar(): void {
    if (this.vigencia()) this.registro.create();
  }

  protected importar(campo: HTMLInputElement): void {
    // The file is taken before the value is cleared, since clearing also empties the input's list
    // of files.
    const [archivo] = Array.from(campo.files ?? []);
    // Choosing the same file again starts anew.
    campo.value = '';
    // Read once, so the rows keep the year that was shown when the file was chosen, even if
    // another is typed during the reading.
    const vigencia = this.vigencia();
    if (!archivo || !vigencia) return;
    const trabajo = async (): Promise<Importacion | null> => {
      // A file that can't be read counts as one without sheets. It ends in the warning about
      // unrecognised rows, not in failed. Of a readable workbook the first sheet is used.
      const hojas = await readWorkbook(archivo).catch(() => []);
      const filas = filasDelPlan(hojas[0]?.values ?? [], vigencia);
      if (!filas.length) return null;
      // completedBy supplies an empty errores where the answer lacks it, so done can slice it.
      // creados has no such default and may stay undefined.
      return firstValueFrom(this.api.post('/plan-anual/importar', { filas }).pipe(map(completedBy<Importacion>({ errores: [] }))));
    };
    this.importando.run(trabajo, {
      done: (answer) => {
        if (!answer) {
          this.messages.warn('No se reconocieron filas', 'Revise que el archivo tenga columnas Entidad y Descripción.');
          return;
        }
        const { creados, errores } = answer;
        // Compared with undefined and not by truthiness, so an import that created nothing says "0
        // registros nuevos". Up to three errors are quoted.
        this.messages.success(creados === undefined ? 'Plan importado' : `${creados} registros nuevos`, errores.slice(0, 3).join(' · '), {
          life: 8000,
        });
        this.cargar();
      },
      failed: (error) => {
        this.messages.error('Error', friendlyHttpError(error, FALLO));
      },
    });
  }
}
