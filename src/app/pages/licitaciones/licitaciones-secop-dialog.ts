/*
 * Edits the settings of the automatic search, tests the connection, shows the last runs and starts
 * a search by hand. The state of the search lives in a shared object that the page provides; its
 * answer feeds both the status and the draft of the settings. Opening the dialog discards the old
 * draft and readings before asking again. Saving goes through the draft, which reads what is
 * stored, merges the edits into it and then writes.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { LinesField } from '@shared/fields/lines-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { DIALOG } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { catchError, map, Observable, of, tap } from 'rxjs';
import { BusquedaSecop } from './busqueda-secop';
import { LicitacionesService } from './licitaciones-service';
import { ConfigBusqueda, EjecucionBusqueda, PruebaConexion, TipoBusqueda } from './perfil-busqueda';

/**
 * The settings that hold several entries in one text. Stored texts separate them by a bar, edited
 * ones are sent by line.
 */
const LISTAS = ['unspsc', 'palabras', 'excluir'] as const;
/**
 * Number fields of the form with their limits; `campo` is the key in the settings.
 */
const PERIODOS = [
  { campo: 'cada_horas', label: 'Buscar cada (horas)', min: 1, max: 24 },
  { campo: 'dias_atras', label: 'Primera vez: días hacia atrás', min: 7, max: 365 },
  { campo: 'hora_alerta', label: 'Hora del aviso diario (0–23)', min: 0, max: 23 },
] as const;
const AVISOS = [
  { campo: 'contratos_meses', label: 'Contratos: meses de historia', min: 6, max: 60 },
  { campo: 'vencer_dias', label: '"Por vencer": días', min: 30, max: 365 },
  { campo: 'aviso_cierre_dias', label: 'Avisar cierre con (días)', min: 1, max: 15 },
] as const;

/**
 * The outcome of a test, with room for a message when the request itself fails.
 */
type Prueba = PruebaConexion & { mensaje?: string };

/** What the automatic search looks for, how its last runs went, and its start by hand. */
@Component({
  selector: 'mv-licitaciones-secop',
  imports: [
    ...[Button, DIALOG, FailedPanel, FechaPipe, Field, FormsModule, InputText, LinesField, NUMBER_FIELD],
    ...[Placeholder, StateTag, Textarea, ToggleSwitch],
  ],
  templateUrl: './licitaciones-secop-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LicitacionesSecopDialog {
  readonly puedeConfig = input.required<boolean>();

  private readonly api = inject(LicitacionesService);
  private readonly messages = inject(Messages);
  protected readonly busqueda = inject(BusquedaSecop);

  protected readonly visible = signal(false);
  protected readonly config = draft<ConfigBusqueda>({ joined: { unspsc: '|', palabras: '|', excluir: '|' } });
  protected readonly guardando = operation();
  protected readonly conexion = latest<Prueba>({
    wait: true,
    // A failed request is turned into a normal answer with `ok` false, so it shows as the result
    // of the test. Only a refusal for lack of permission gets words of its own.
    load: () =>
      this.api
        .conexion()
        .pipe(
          catchError((error: unknown) =>
            of({ ok: false, mensaje: errorStatus(error) === 403 ? 'No tiene permiso para probar la conexión.' : '' }),
          ),
        ),
  });
  /**
   * Before any state has arrived both entries exist without a run. Only processes count changes.
   */
  protected readonly corridas = computed(() => {
    const ultima = this.busqueda.estado.value()?.ultima;
    return [
      { titulo: 'Procesos', ejecucion: ultima?.procesos, conCambios: true },
      { titulo: 'Contratos (mercado)', ejecucion: ultima?.contratos, conCambios: false },
    ];
  });

  protected readonly PERIODOS = PERIODOS;
  protected readonly AVISOS = AVISOS;

  constructor() {
    // A run changes the status below; what is typed stays.
    effect(() => {
      // Reading the state here makes the effect run again on each new answer.
      const estado = this.busqueda.estado.value();
      // Untracked, so that the effect depends on the state alone. If it also followed signals read
      // inside the draft, typing could set it off.
      untracked(() => {
        if (estado) this.config.take(estado.config);
      });
    });
  }

  abrir(): void {
    // The draft is emptied before the state is asked for, so that the coming answer fills a fresh
    // form and no edits of an earlier opening remain.
    this.config.clear();
    this.soltar();
    this.busqueda.estado.ask();
    this.visible.set(true);
  }

  /** Each opening reads everything anew; whether a search runs stays known. */
  protected soltar(): void {
    this.conexion.clear();
    this.busqueda.estado.clear();
  }

  protected cuenta({ leidos, nuevos, cambios }: EjecucionBusqueda, conCambios: boolean): string {
    // Absent counts read as zero: 40 read and 3 new give "40 leídos, 3 nuevos, 0 con cambios", and
    // without the last part for contracts.
    return `${leidos ?? 0} leídos, ${nuevos ?? 0} nuevos${conCambios ? `, ${cambios ?? 0} con cambios` : ''}`;
  }

  protected sincronizar(tipo: TipoBusqueda): void {
    this.busqueda.sincronizar(tipo);
  }

  protected guardar(): void {
    // Until the settings have arrived there is no form, and nothing to save.
    if (!this.config.form()) return;
    // Filled by `read` and compared in `write`, so the reading has to come first within the same
    // save.
    let stored: ConfigBusqueda = {};
    const read = (): Observable<ConfigBusqueda> =>
      this.api.busqueda().pipe(
        map(({ config }) => config),
        tap((config) => {
          stored = config;
        }),
      );
    /** Lists that nobody touched go back as they came, the others with one entry per line. */
    const write = (body: ConfigBusqueda): Observable<unknown> => {
      // With "vigilancia|escolta" both stored and in the body the list is left alone. If "aseo"
      // became "aseo|cafetería", it goes out as two lines.
      const cambiadas = LISTAS.filter((campo) => body[campo] !== stored[campo]);
      const renglones: Partial<ConfigBusqueda> = {};
      for (const campo of cambiadas) renglones[campo] = (body[campo] ?? '').replaceAll('|', '\n');
      // The converted lists are spread last so that they replace those of the body; all other keys
      // pass through unchanged.
      return this.api.guardarBusqueda({ ...body, ...renglones });
    };
    this.guardando.run(this.config.save({ read, write }), {
      done: () => {
        this.messages.success('Configuración guardada');
      },
      failed: (error) => {
        this.messages.error('Error', friendlyHttpError(error, 'No se pudo guardar la configuración'));
      },
    });
  }
}
