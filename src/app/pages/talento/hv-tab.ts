/*
 * Collects people, chooses which of their papers to include and downloads the lot as one zip.
 * People arrive in two ways, from the picker by id or from pasted document numbers, and both go
 * through `buscar`, which counts open lookups, and `agregar`, which keeps `hvLista` free of
 * duplicates. `descargarHv` then sends only the ids from that list together with the options. The
 * document types offered are read again with each visit of the tab.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { Empleado } from '@company/empleado';
import { mismoDocumento } from '@core/names/documents';
import { todayInColombia } from '@core/days/colombia';
import { saveFile } from '@core/files/save-file';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { EmployeeService } from '@pages/empleados/employee-service';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { finalize, Observable } from 'rxjs';
import { cedulasDe } from './carpeta';
import { onVisit } from './on-visit';
import { TalentoService } from './talento-service';

interface Escogido {
  _id: string;
  nombre: string;
}

/**
 * Missing parts are dropped before joining, so somebody with only `nombres` "Ana" becomes "Ana"
 * and not "Ana undefined". With both missing the result is empty, and `agregarHv` shows the id
 * instead.
 */
const nombreDe = ({ nombres, apellidos }: Partial<Empleado>): string => [nombres, apellidos].filter(Boolean).join(' ').trim();

/** Gathers the files of several people into one package for a public tender. */
@Component({
  selector: 'mv-hv-tab',
  imports: [Button, CheckField, EmployeeSelect, Field, FormsModule, MultiSelectField, Textarea],
  templateUrl: './hv-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HvTab {
  readonly visita = input.required<number>();

  private readonly talento = inject(TalentoService);
  private readonly employees = inject(EmployeeService);
  private readonly messages = inject(Messages);

  protected readonly hvLista = signal<readonly Escogido[]>([]);
  protected readonly hvSel = signal<string | null>(null);
  protected readonly hvCed = signal('');
  protected readonly hvTipos = signal<string[]>([]);
  protected readonly hvDocs = signal(true);
  protected readonly hvEst = signal(true);
  protected readonly generando = operation();
  /** People who are being looked up: the package would lack them unseen. */
  protected readonly buscando = signal(0);

  private readonly tipos = latest({ wait: true, load: () => this.talento.tiposDocumento() });
  protected readonly tiposDoc = computed(() => this.tipos.value()?.items ?? []);

  constructor() {
    onVisit(this.visita, this.tipos);
  }

  /**
   * An empty choice or somebody already listed ends here without a request. The id is known from
   * the start; the lookup only serves to find the name.
   */
  protected agregarHv(id: string | null): void {
    this.hvSel.set(id);
    if (!id || this.hvLista().some(({ _id }) => _id === id)) return;
    this.buscar(this.employees.get(id)).subscribe({
      next: ({ item }) => {
        this.agregar({ _id: id, nombre: nombreDe(item) || id });
        // For the next one, unless that was picked already.
        if (this.hvSel() === id) this.hvSel.set(null);
      },
      // The person is added even when the lookup fails, because the package needs just the id. The
      // list then shows that id in place of a name.
      error: () => {
        this.agregar({ _id: id, nombre: id });
      },
    });
  }

  /** Everybody whose number stands there exactly. The others come back into the field: a bid would lack them unseen. */
  protected agregarCedulas(): void {
    // Appends a number on a line of its own: with "111" in the field, "222" gives "111" and "222"
    // on two lines, and an empty field gets no leading blank line.
    const devolver = (cedula: string): void => {
      this.hvCed.update((texto) => [texto, cedula].filter(Boolean).join('\n'));
    };
    for (const cedula of cedulasDe(this.hvCed())) {
      this.buscar(this.employees.list({ search: cedula, limit: 3 })).subscribe({
        next: ({ items }) => {
          // The search may bring up to three people who merely resemble the number, so the
          // document itself is compared before anybody is added.
          const empleado = items.find((one) => mismoDocumento(one.cedula, cedula));
          if (empleado) this.agregar({ _id: empleado._id, nombre: nombreDe(empleado) });
          else devolver(cedula);
        },
        error: () => {
          devolver(cedula);
        },
      });
    }
    // Clearing after the loop relies on the answers arriving later. A number given back before
    // this line would be wiped; one given back afterwards joins whatever has been typed since.
    this.hvCed.set('');
  }

  protected quitarHv({ _id }: Escogido): void {
    this.hvLista.update((lista) => lista.filter((otro) => otro._id !== _id));
  }

  protected descargarHv(): void {
    const body = {
      employee_ids: this.hvLista().map(({ _id }) => _id),
      tipos: this.hvTipos(),
      documentos: this.hvDocs(),
      incluir_estudios: this.hvEst(),
    };
    this.generando.run(this.talento.hvZip(body), {
      done: (file) => {
        saveFile(file, `hojas-de-vida-${todayInColombia()}.zip`);
      },
      failed: () => {
        this.messages.error('Error', 'No se pudo armar el paquete');
      },
    });
  }

  /**
   * A count and not a flag, as `agregarCedulas` starts several lookups at once: three numbers
   * raise it to 3, and it reaches 0 only when the last one ends. `finalize` lowers it after
   * success, failure and unsubscribing alike. It goes up at the call, so the caller must subscribe
   * to what it gets back.
   */
  private buscar<Answer>(request: Observable<Answer>): Observable<Answer> {
    this.buscando.update((count) => count + 1);
    return request.pipe(finalize(() => this.buscando.update((count) => count - 1)));
  }

  /**
   * Checks again for duplicates, since the same person can be picked twice while the first lookup
   * is still open. Returning the same array leaves the signal unchanged.
   */
  private agregar(persona: Escogido): void {
    this.hvLista.update((lista) => (lista.some(({ _id }) => _id === persona._id) ? lista : [...lista, persona]));
  }
}
