/*
 * Shows the equipment movements of an employee and edits them through subRegistros, which gets its
 * requests, checks and file fields from here. The editor's rows live in a signal of their own
 * beside the form: opening fills it from the record, DotacionItems changes it, and prepare turns
 * it back into items and works out the next delivery. The catalogue supplies names and lifetimes,
 * so it is asked for with the section and again when the editor opens. The summary is computed
 * from the same list that the section loads.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { dayOrInstant } from '@core/days/days';
import { fullNameOf, idOf, recordOf } from '@core/names/references';
import { capitalizePersonName } from '@core/names/capitalize';
import { counted, opcionesDe, sumOf } from '@core/names/words';
import type { Estado } from '@core/names/words';
import { apiPath } from '@core/api/api-path';
import { ElementosDotacionService } from '@pages/configuracion/elementos-dotacion-service';
import { DayField } from '@shared/fields/day-field';
import { ListFaces } from '@shared/page/list-faces';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Field } from '@shared/fields/field';
import { Fluid } from 'primeng/fluid';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { calcularProximaEntrega, dotItemTexto, dotVencida, entregaEditable, ESTADOS_ENTREGA, TIPOS_ENTREGA } from '../entrega-dotacion';
import type { EntregaDotacion, TipoEntrega } from '../entrega-dotacion';
import { Adjunto } from './adjunto';
import { ArchivoRegistro } from './archivo-registro';
import { dotResumen } from './dotacion-resumen';
import { DotacionItems, filaDe, itemsDe } from './dotacion-items';
import type { FilaDotacion } from './dotacion-items';
import { Ficha } from './ficha';
import { RowButtons } from './row-buttons';
import { SectionCard } from '@shared/page/section-card';
import { SubRegistroDialog } from './sub-registro-dialog';
import { onVisit, subRegistros } from './sub-registros';

/** The work equipment that the employee received and gave back, and when the next delivery is due. */
@Component({
  selector: 'mv-dotacion-section',
  imports: [
    Adjunto,
    ArchivoRegistro,
    Button,
    DayField,
    DotacionItems,
    FechaPipe,
    Field,
    Fluid,
    FormsModule,
    InputText,
    ListFaces,
    RowButtons,
    SectionCard,
    Select,
    StateTag,
    SubRegistroDialog,
    Textarea,
  ],
  templateUrl: './dotacion-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DotacionSection {
  private readonly api = inject(ApiService);
  private readonly catalogo = inject(ElementosDotacionService);
  protected readonly ficha = inject(Ficha);
  protected readonly dia = dayOrInstant;

  /** The rows of the editor; they become the items of the movement. */
  protected readonly subDotItems = signal<readonly FilaDotacion[]>([]);

  protected readonly dotaciones = subRegistros<EntregaDotacion>({
    kind: 'dotacion',
    section: 'dotacion',
    noun: 'entrega de dotación',
    // Asks for at most 200 movements, the latest delivery date first.
    list: (employee_id) => this.api.list('/dotaciones', { employee_id, limit: 200, sort: 'fecha_entrega', order: 'desc' }),
    add: (employee_id, body) => this.api.post('/dotaciones', { ...body, employee_id }),
    // The path names the delivery alone, so the employee's identifier goes unused here and in
    // remove, while list and add need it.
    update: (_, id, body) => this.api.put(apiPath`/dotaciones/${id}`, body),
    remove: (_, id) => this.api.delete(apiPath`/dotaciones/${id}`),
    blank: () => ({ tipo: 'entrega', estado: 'entregada', fecha_entrega: new Date().toISOString() }),
    editable: entregaEditable,
    opened: (form) => {
      this.catalogo.cargar();
      // Each item is copied into a new row, so editing doesn't touch the record before it is
      // saved. A movement without items starts with one blank row, which itemsDe drops again if it
      // stays empty.
      this.subDotItems.set(form.items?.length ? form.items.map(filaDe) : [filaDe()]);
    },
    prepare: (body) => this.conElementos(body),
    // Needs the body as prepare leaves it: blank sets no items, so a new movement has them only
    // after conElementos. Rows that name nothing are gone by then and don't count as an element.
    check: ({ items, fecha_entrega }) => {
      if (!items?.length) return ['Falta el elemento', 'Agrega al menos un elemento a la entrega.'];
      return fecha_entrega ? null : ['Falta la fecha', 'La fecha de entrega es obligatoria.'];
    },
    files: [
      {
        field: 'recibida_firma_url',
        scope: 'employees/dotacion',
        failed: 'No fue posible subir los adjuntos.',
        unprocessed: 'La firma no se pudo procesar.',
      },
      {
        field: 'soporte_url',
        scope: 'employees/dotacion',
        failed: 'No fue posible subir los adjuntos.',
        unprocessed: 'El soporte no se pudo procesar.',
      },
    ],
  });

  protected readonly resumen = computed(() => dotResumen(this.dotaciones.list.all()));
  /**
   * Gives the labels of the sizes that are empty, in the order written here. While there is no
   * employee, all three count as missing.
   */
  protected readonly tallasFaltantes = computed(() => {
    const empleado = this.ficha.empleado();
    const tallas = { camisa: empleado?.talla_camisa, pantalón: empleado?.talla_pantalon, calzado: empleado?.talla_calzado };
    return Object.entries(tallas).flatMap(([nombre, talla]) => (talla ? [] : [nombre]));
  });

  protected readonly tipoOpts = opcionesDe(TIPOS_ENTREGA);
  protected readonly estadoOpts = opcionesDe(ESTADOS_ENTREGA);
  protected readonly itemTexto = dotItemTexto;
  protected readonly vencida = dotVencida;
  protected readonly etiquetaVencida = { label: 'Vencida', severity: 'danger' } as const;
  protected readonly etiquetaFirma = { label: 'Pendiente de firma', severity: 'warn' } as const;

  constructor() {
    this.catalogo.cargar();
    // The method is handed over detached from its service, so cargar has to work without being
    // called on it.
    onVisit('dotacion', this.catalogo.cargar);
  }

  protected tipo({ tipo }: EntregaDotacion): Estado {
    // A movement without tipo counts as an entrega, and so does one whose stored tipo isn't in the
    // table.
    return (TIPOS_ENTREGA as Partial<Record<TipoEntrega, Estado>>)[tipo ?? 'entrega'] ?? TIPOS_ENTREGA.entrega;
  }

  protected detalle({ items, motivo, entregado_por_employee_id }: EntregaDotacion): string {
    // An item without an amount, or with 0, counts as one unit: amounts of 3 and none add up to 4.
    // The reason and the person who handed it over are left out of the line where they are
    // missing.
    const unidades = sumOf((items ?? []).map(({ cantidad }) => cantidad || 1));
    const quien = recordOf(entregado_por_employee_id);
    return [counted(unidades, 'unidad', 'unidades'), motivo, quien && `Entregó ${capitalizePersonName(fullNameOf(quien, ''))}`]
      .filter(Boolean)
      .join(' · ');
  }

  /**
   * Completes the body before it is saved: items come from the editor's rows and replace those of
   * the form, and the next delivery is worked out from them and the delivery date.
   */
  private conElementos(body: Partial<EntregaDotacion>): Partial<EntregaDotacion> {
    const items = itemsDe(this.subDotItems(), this.catalogo);
    const calculada = calcularProximaEntrega(items, body.fecha_entrega ?? '', this.catalogo.elementos());
    // How long something lasts that has left the catalogue, or while that is missing, nobody can tell: what is stored stays.
    const seSabe = this.catalogo.cargado() && items.every(({ elemento_id }) => !elemento_id || this.catalogo.porId(elemento_id));
    // The stored date competes only while some lifetime is unknown; otherwise the calculated one
    // stands alone, even if it is later. Whatever isn't text, such as null or undefined, falls out
    // before the sorting.
    const conocidas = [calculada, seSabe ? null : body.proxima_entrega].filter((dia) => typeof dia === 'string');
    // ISO dates of one format sort as text in order of time, so the first is the earliest, and
    // none at all gives null. With an unknown element, a calculated 2026-07-05 wins over a stored
    // 2026-09-09.
    const proxima_entrega = conocidas.sort()[0] ?? null;
    // The unit of the record goes before that of the employee, so a correction doesn't move an old
    // delivery to the unit where the employee is now. Only the identifier is sent, also where a
    // whole record was loaded.
    return { ...body, items, proxima_entrega, un_id: idOf(body.un_id) ?? idOf(this.ficha.empleado()?.un_id) };
  }
}
