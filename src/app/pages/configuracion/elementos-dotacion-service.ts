import { inject, Injectable, signal } from '@angular/core';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { idOf } from '@core/names/references';
import type { CampoTalla, CategoriaDotacion, ElementoDotacion } from './catalogos';

/** The groups of an element picker, in their order. */
const GRUPOS: Readonly<Record<CategoriaDotacion, string>> = {
  uniforme: 'Uniforme',
  calzado: 'Calzado',
  epp: 'Protección personal',
  equipo: 'Equipo',
  documento: 'Documentos',
  otro: 'Otros',
};

export interface GrupoElementos {
  label: string;
  items: { label: string; value: string }[];
}

/** What can be issued to employees, read once for the whole console. */
@Injectable({ providedIn: 'root' })
export class ElementosDotacionService {
  private readonly api = inject(ApiService);
  private readonly loaded = signal<readonly ElementoDotacion[]>([]);
  private readonly ready = signal(false);
  private cargando = false;

  readonly elementos = this.loaded.asReadonly();
  readonly cargado = this.ready.asReadonly();

  cargar(otraVez = false): void {
    if (this.cargando || (this.cargado() && !otraVez)) return;
    this.cargando = true;
    this.api.list<Partial<ListAnswer<ElementoDotacion>>>('/elementos-dotacion', { limit: 300 }).subscribe({
      next: ({ items = [] }) => {
        this.loaded.set(items);
        this.ready.set(true);
        this.cargando = false;
      },
      error: () => {
        this.cargando = false;
      },
    });
  }

  opcionesAgrupadas(): GrupoElementos[] {
    const offered = this.elementos()
      .filter(({ activo }) => activo !== false)
      .toSorted((a, b) => (a.orden ?? 0) - (b.orden ?? 0));
    return Object.entries(GRUPOS)
      .map(([categoria, label]) => ({
        label,
        items: offered
          .filter((elemento) => (elemento.categoria ?? 'otro') === categoria)
          .map(({ _id, nombre }) => ({ label: nombre, value: _id })),
      }))
      .filter(({ items }) => items.length);
  }

  /** Inactive ones included: old records hold them. */
  porId(elemento: unknown): ElementoDotacion | undefined {
    const id = idOf(elemento);
    return this.elementos().find(({ _id }) => _id === id);
  }

  /** The size that an employee's record holds for an element, if it takes one. */
  tallaPara(elemento: unknown, empleado: Partial<Record<CampoTalla, string | null>> | null): string {
    const campo = this.porId(elemento)?.talla_campo;
    return campo ? (empleado?.[campo] ?? '').trim() : '';
  }
}
