/*
 * Shows a full list page over 286 generated guards that live in memory. The paged list asks
 * responde for its rows, and responde filters, sorts and cuts the page as a server would, after a
 * wait or with an error according to the chosen mood. The export goes through the same method with
 * the criteria of the list, so the sheet follows the filters on screen.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ListAnswer, Query } from '@core/api/api-service';
import { foldForMatch } from '@core/lists/word-filter';
import { pagedList } from '@core/lists/paged-list';
import { Messages } from '@core/messages/messages';
import { alphabetically } from '@core/names/alphabet';
import { initialsOf } from '@core/names/initials';
import { Estado, opcionesDe } from '@core/names/words';
import { exportList } from '@core/spreadsheets/export-list';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { PageSteps } from '@shared/page/page-steps';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Button } from 'primeng/button';
import { SelectButton } from 'primeng/selectbutton';
import { delay, map, Observable, switchMap, throwError, timer } from 'rxjs';

/**
 * The state is tied to the keys of ESTADOS, so a new state needs its label there before a row can
 * carry it.
 */
interface Vigilante {
  _id: string;
  nombre: string;
  documento: string;
  cargo: string;
  sede: string;
  ingreso: string;
  estado: keyof typeof ESTADOS;
}

/**
 * Using satisfies checks the entries against Estado yet keeps the three literal keys. Annotated as
 * Record<string, Estado>, keyof would give string and a misspelt state would compile.
 */
const ESTADOS = {
  activo: { label: 'Activo', severity: 'success' },
  inactivo: { label: 'Inactivo', severity: 'danger' },
  pensionado: { label: 'Pensionado', severity: 'warn' },
} as const satisfies Record<string, Estado>;

/**
 * The generator below picks from this list and the next with % 7, so both need seven entries: an
 * eighth would go unused, and a missing one would leave a blank. The given names all have two
 * words, which inicialesDe relies on.
 */
const NOMBRES = ['Andrés Felipe', 'Yuliana Andrea', 'Jhon Jairo', 'Luz Marina', 'Carlos Alberto', 'María Fernanda', 'Óscar Iván'];
const APELLIDOS = ['Caicedo Rentería', 'Montoya Gil', 'Valencia Ocoró', 'Hurtado de Peña', 'Quiñones', 'Lucumí Angulo', 'Ñáñez Burbano'];
const SEDES = ['Cali - Valle del Cauca', 'Bogotá - Cundinamarca', 'Popayán - Cauca'];

/**
 * All fields follow from the index, so the data is the same on each load. Index 8 gives name 8 % 7
 * = 1 and surname (24 + 1) % 7 = 4, Yuliana Andrea Quiñones, who joined on 2018-09-18. The
 * Math.floor term shifts the surnames after each seven rows; without it a given name would keep
 * one surname throughout. Months stay within 01 to 09 and days within 10 to 19, so the dates are
 * valid. Pensionado is tested first: index 15 meets both state rules and ends up pensionado.
 */
const VIGILANTES: readonly Vigilante[] = Array.from({ length: 286 }, (_, index) => ({
  _id: `v${index}`,
  nombre: `${NOMBRES[index % 7] ?? ''} ${APELLIDOS[(index * 3 + Math.floor(index / 7)) % 7] ?? ''}`,
  documento: `C.C. ${(1144038217 + index * 173951).toLocaleString('es-CO')}`,
  cargo: index % 4 === 3 ? 'Supervisión de zona' : 'Guarda de seguridad',
  sede: SEDES[index % 3] ?? '',
  ingreso: `20${10 + (index % 16)}-0${1 + (index % 9)}-1${index % 10}`,
  estado: index % 12 === 3 ? 'pensionado' : index % 8 === 7 ? 'inactivo' : 'activo',
}));

/** How a list page is made: header, figures, and one card with filters, results, table and paginator. */
@Component({
  selector: 'mv-lista-section',
  imports: [LIST_PAGE, Button, DiaPipe, FormsModule, PageSteps, SelectButton],
  templateUrl: './lista-section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListaSection {
  private readonly messages = inject(Messages);

  protected readonly animos = ['Responde', 'Lento', 'Vacío', 'Caído'] as const;
  protected readonly animo = signal<(typeof this.animos)[number]>('Responde');

  protected readonly estados = opcionesDe(ESTADOS);
  protected readonly sedes = SEDES.map((sede) => ({ label: sede, value: sede }));
  /**
   * The filter names must match the keys that responde reads from the query. Null means no filter,
   * since responde skips a condition whose value is falsy.
   */
  protected readonly lista = pagedList({
    filters: { estado: null as string | null, sede: null as string | null },
    load: (query) => this.responde(query),
  });
  protected readonly soloActivos = signal(false);
  /**
   * Counts the whole constant array, whatever the filters. It reads no signal, so it is worked out
   * once and then kept.
   */
  protected readonly activos = computed(() => VIGILANTES.filter(({ estado }) => estado === 'activo').length);

  /**
   * An arrow property, so it can be handed over as a value and still find this.
   */
  protected readonly exportar = (): Promise<number> =>
    exportList({
      file: 'empleados',
      sheet: 'Empleados',
      columns: ['nombre', 'documento', 'cargo', 'sede', 'estado'].map((key) => ({ key, label: key })),
      // The page is spread last, so its own keys win over any of the same name in the criteria.
      rows: (page) => this.responde({ ...this.lista.criteria(), ...page }),
    });

  protected estadoDe(vigilante: Vigilante): Estado {
    return ESTADOS[vigilante.estado];
  }

  /**
   * Takes the first given name and the first surname: Luz Marina Hurtado de Peña gives Luz and
   * Hurtado. A given name of one word would shift the surname out of position 2.
   */
  protected inicialesDe({ nombre }: Vigilante): string {
    const words = nombre.split(' ');
    return initialsOf([words[0], words[2]]);
  }

  /**
   * Retirar asks responde for nothing: it hands the list just the id and the new state.
   */
  protected accionesDe({ _id, nombre }: Vigilante): ActionMenuItem[] {
    return [
      { label: 'Hoja de vida', icon: 'pi pi-eye', command: () => this.messages.info('Hoja de vida', nombre) },
      { label: 'Editar', icon: 'pi pi-pencil', permission: 'employees.update', command: () => this.messages.info('Editar', nombre) },
      { label: 'Retirar', icon: 'pi pi-sign-out', severity: 'danger', command: () => this.lista.put({ _id, estado: 'inactivo' }) },
    ];
  }

  /** A backend of this page's own, in every mood. */
  private responde(query: Query): Observable<ListAnswer<Vigilante>> {
    const animo = this.animo();
    // The error comes 400 ms after subscribing; throwError alone would fail at once, with no
    // loading state to see.
    if (animo === 'Caído') return timer(400).pipe(switchMap(() => throwError(() => new Error('caído'))));
    const search = foldForMatch(query['search']);
    // The search text and the row text are folded by the same function, so they compare alike. In
    // the mood Vacío no row passes, which gives a total of 0. The filter also makes a new array,
    // so the sort below can work in place without reordering VIGILANTES.
    const found = VIGILANTES.filter(
      (vigilante) =>
        animo !== 'Vacío' &&
        (!query['estado'] || vigilante.estado === query['estado']) &&
        (!query['sede'] || vigilante.sede === query['sede']) &&
        foldForMatch(`${vigilante.nombre} ${vigilante.documento}`).includes(search),
    );
    const sort = query['sort'] as keyof Vigilante | undefined;
    // Anything other than 'desc' sorts upwards.
    const direction = query['order'] === 'desc' ? -1 : 1;
    if (sort) found.sort((a, b) => direction * alphabetically(a[sort], b[sort]));
    // Pages count from 1: page 15 with a limit of 20 takes positions 280 to 299, which leaves 6 of
    // the 286 rows. The total counts all matches, not just the page. Without page or limit the
    // numbers are NaN and the slice is empty.
    const [page, limit] = [Number(query['page']), Number(query['limit'])];
    return timer(0).pipe(
      delay(animo === 'Lento' ? 2500 : 150),
      map(() => ({ items: found.slice((page - 1) * limit, page * limit), total: found.length })),
    );
  }
}
