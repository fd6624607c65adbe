/*
 * Collects the children as rows and sends one request for each named row, all at the same time.
 * Two signals carry the state: the rows written so far and how many of them are shown; saving,
 * removing and the unsaved check work on the shown ones. Rows that were stored leave the form and
 * those that failed stay for another press. Ficha supplies the employee, is told of unsaved names,
 * and reloads the family lists after a save.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { GENEROS } from '@company/empleado';
import type { Genero, SiNo } from '@company/empleado';
import { addedOnce } from '@core/forms/added-once';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { counted, opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { RowAction } from '@shared/page/row-action';
import { SectionCard } from '@shared/page/section-card';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { firstValueFrom, map } from 'rxjs';
import { EmployeeService } from '../employee-service';
import { parentescoDeHijo } from '../familiar-empleado';
import type { FamiliarEmpleado } from '../familiar-empleado';
import { Ficha } from './ficha';
import { FichaCatalogos } from './ficha-catalogos';

/**
 * A row is known by its object, not by its content: removing and saving compare references, so two
 * blank rows stay distinct.
 */
interface Hijo {
  nombre: string;
  genero: Genero | null;
  fecha_nacimiento: string | null;
  /**
   * Made with the row and kept with it through a failed save, so a second press goes through the
   * same guard as the first.
   */
  unaVez: ReturnType<typeof addedOnce<FamiliarEmpleado>>;
}

/**
 * Bounds the rows, whatever number is typed: 25 gives 20.
 */
const MAX_HIJOS = 20;

/** Enters an employee's children in one go. The answer itself is stored nowhere. */
@Component({
  selector: 'mv-hijos-form',
  imports: [Button, DayField, FormsModule, NUMBER_FIELD, InputText, RowAction, SectionCard, Select],
  templateUrl: './hijos-form.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HijosForm {
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);
  private readonly parentescos = inject(FichaCatalogos).parentescos;
  protected readonly ficha = inject(Ficha);
  /**
   * Read once, at creation. That is enough because a section lives no longer than its employee is
   * shown.
   */
  private readonly empleado = this.ficha.empleado()?._id ?? '';

  protected readonly hijosTiene = signal<SiNo | null>(null);
  protected readonly hijosCantidad = signal(0);
  /**
   * May hold more rows than are shown; hijosCantidad tells how many from the start count.
   */
  private readonly escritos = signal<readonly Hijo[]>([]);
  /** As many rows as were asked for. What a smaller number hides comes back with a larger one. */
  protected readonly hijosLista = computed(() => this.escritos().slice(0, this.hijosCantidad()));
  protected readonly saving = operation();

  protected readonly max = MAX_HIJOS;
  protected readonly siNoOpts = [
    { label: 'Sí', value: 'si' },
    { label: 'No', value: 'no' },
  ];
  protected readonly generoOpts = opcionesDe(GENEROS);

  constructor() {
    // A name is what counts as written: a row with just a gender or a date doesn't hold up
    // closing. While the save runs, Ficha doesn't count the form as unsaved.
    this.ficha.keepUnsaved(() => this.hijosLista().some(({ nombre }) => !!nombre.trim()), this.saving);
  }

  protected onHijosToggle(tiene: SiNo | null): void {
    this.hijosTiene.set(tiene);
    // "Sí" opens a first row, but leaves rows that are already shown alone. "No" drops them all,
    // hidden ones included.
    if (tiene === 'si' && !this.hijosLista().length) this.syncHijosCantidad(1);
    if (tiene === 'no') this.keep([]);
  }

  /** The field tells each digit as it is typed, and nothing while it is empty. */
  protected syncHijosCantidad(cantidad: number | null): void {
    // An emptied field or a zero changes nothing, so the rows survive while the number is being
    // retyped.
    if (!cantidad) return;
    const filas = Math.min(cantidad, MAX_HIJOS);
    // Rows are added here, never cut. Typing 12 tells 1 and then 12: one row, then 11 more. Going
    // down to 3 gives 0 missing; all 12 stay written and 3 are shown.
    const missing = Math.max(0, filas - this.escritos().length);
    this.escritos.update((lista) => [
      ...lista,
      ...Array.from({ length: missing }, () => ({
        nombre: '',
        genero: null,
        fecha_nacimiento: null,
        unaVez: addedOnce<FamiliarEmpleado>(),
      })),
    ]);
    this.hijosCantidad.set(filas);
  }

  protected removeHijo(hijo: Hijo): void {
    this.keep(this.hijosLista().filter((other) => other !== hijo));
  }

  /**
   * Sets rows and count together, so hidden rows are gone for good. With 5 written and 3 shown,
   * removing one leaves 2 written and 2 shown.
   */
  private keep(lista: readonly Hijo[]): void {
    this.escritos.set(lista);
    this.hijosCantidad.set(lista.length);
  }

  protected saveHijos(): void {
    const named = this.hijosLista().filter(({ nombre }) => nombre.trim());
    if (!named.length) {
      this.messages.warn('Sin datos', 'Ingresa al menos el nombre de un hijo.');
      return;
    }
    this.saving.run(async () => {
      // allSettled waits for every request and doesn't reject when one fails. Its outcomes keep
      // the order of named, which is what lets the index below match a row to its result.
      const outcomes = await Promise.allSettled(named.map((hijo) => this.create(hijo)));
      // The stored ones leave the form: pressing again must not create them twice.
      const stored = named.filter((_, index) => outcomes[index]?.status === 'fulfilled');
      // Also after a partial success, since the stored children already belong in the family list.
      if (stored.length) this.ficha.reloadList('family');
      if (stored.length === named.length) {
        this.keep([]);
        this.hijosTiene.set(null);
        this.messages.success('Hijos guardados', `${counted(stored.length, 'registro creado', 'registros creados')}.`);
      } else {
        // Filters the shown rows, not named, so rows without a name stay too. Of three named rows
        // where the second fails, that one remains.
        this.keep(this.hijosLista().filter((hijo) => !stored.includes(hijo)));
        this.messages.error('No se pudo guardar', 'Verifica tu conexión.');
      }
    });
  }

  private create({ genero, fecha_nacimiento, unaVez, ...hijo }: Hijo): Promise<unknown> {
    // The relationship follows from the gender and the catalogue. Where none is found, the body
    // goes without it; gender and date are likewise left out when not filled in, not sent as null.
    const parentesco = parentescoDeHijo(genero, this.parentescos.items());
    const nombre = hijo.nombre.trim();
    const body = {
      nombre,
      ...(parentesco && { parentesco: parentesco.nombre, parentesco_id: parentesco._id }),
      ...(genero && { genero }),
      ...(fecha_nacimiento && { fecha_nacimiento }),
    };
    return firstValueFrom(
      unaVez({
        record: this.empleado,
        shown: [],
        read: () => this.employees.family(this.empleado).pipe(map(({ items }) => items)),
        // Compared by the trimmed name alone, the same text that is sent. Trimming in one place
        // but not the other would make a stored child look missing.
        isIt: (familiar) => familiar.nombre === nombre,
        add: () => this.employees.addFamily(this.empleado, body),
      }),
    );
  }
}
