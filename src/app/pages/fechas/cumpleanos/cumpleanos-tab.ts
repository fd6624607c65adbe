/*
 * Feeds the birthday table: the rows come from the service through `wholeList`, which is handed
 * the filters, the searched texts and the sort keys as functions over a row. The two computed
 * values read the state of that list, so today's birthdays and the head count follow it without
 * further calls. The options of both filters come from catalogues of their own, which the
 * constructor starts loading.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { Cargo, CentroCosto } from '@company/catalogos';
import { nombreEmpleado } from '@company/empleado';
import { catalogue } from '@core/lists/catalogue';
import { wholeList } from '@core/lists/whole-list';
import { matchesPlainly } from '@core/lists/word-filter';
import { Messages } from '@core/messages/messages';
import { documentoAgrupado } from '@core/names/documents';
import { initialsOf } from '@core/names/initials';
import { counted } from '@core/names/words';
import { LIST_PAGE } from '@shared/page/list-page';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechasService } from '../fechas-service';
import { bday, Cumpleanos } from './cumpleanos';

interface Filtros {
  /** The names as the people's records write them. */
  cargo: string | null;
  centro_costo: string | null;
}

const SIN_FILTROS: Filtros = { cargo: null, centro_costo: null };

/**
 * The name is label and value at once, because a row holds names, not ids, to compare the choice
 * with.
 */
const opcion = (label: string) => ({ label, value: label });

/** Whose birthday it is, and whose comes next. */
@Component({
  selector: 'mv-cumpleanos-tab',
  imports: [LIST_PAGE, DiaPipe, FormsModule],
  templateUrl: './cumpleanos-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CumpleanosTab {
  private readonly fechas = inject(FechasService);
  private readonly messages = inject(Messages);

  protected readonly cargos = catalogue('/cargos', { limit: 500, sort: 'nombre', order: 'asc' }, (items: readonly Cargo[]) =>
    items.map(({ nombre }) => opcion(nombre)),
  );
  /**
   * Only an explicit `false` drops a centre; one without the flag stays on offer.
   */
  protected readonly centros = catalogue('/centros-costo', { limit: 200, sort: 'label', order: 'asc' }, (items: readonly CentroCosto[]) =>
    items.filter(({ activo }) => activo !== false).map(({ label }) => opcion(label)),
  );

  protected readonly lista = wholeList({
    load: this.fechas.cumpleanos,
    size: 25,
    filters: SIN_FILTROS,
    // A filter that is null lets each row pass. A chosen one needs the exact name, so a row
    // without `cargo` drops out as soon as a cargo is picked.
    matches: (row: Cumpleanos, { cargo, centro_costo }) =>
      (!cargo || row.cargo === cargo) && (!centro_costo || row.centro_costo === centro_costo),
    search: ({ nombres, apellidos, cedula }) => [nombres, apellidos, cedula],
    searchBy: matchesPlainly,
    sort: { field: 'dias_faltantes', order: 'asc' },
    sortBy: {
      apellidos: ({ apellidos }) => apellidos,
      cargo: ({ cargo }) => cargo,
      centro_costo: ({ centro_costo }) => centro_costo,
      fecha_nacimiento: ({ fecha_nacimiento }) => fecha_nacimiento,
      // Worked out from the birth date, as the row has no such field. Without a birth date it is
      // 9999, which puts the row last in ascending order.
      dias_faltantes: ({ fecha_nacimiento }) => bday(fecha_nacimiento).dias,
    },
    onError: () => this.messages.error('Error', 'No fue posible cargar cumpleaños.'),
  });
  /**
   * Zero days to go means today; a missing birth date gives 9999 and stays out.
   */
  protected readonly hoyCumplen = computed(() => this.lista.found().filter(({ fecha_nacimiento }) => !bday(fecha_nacimiento).dias));
  protected readonly encontrados = computed(() => counted(this.lista.total(), 'empleado', 'empleados'));

  protected readonly bday = bday;
  protected readonly nombre = nombreEmpleado;
  protected readonly docFmt = documentoAgrupado;
  protected readonly ini = ({ nombres, apellidos }: Cumpleanos): string => initialsOf([nombres, apellidos], '');

  constructor() {
    this.cargos.load();
    this.centros.load();
  }
}
