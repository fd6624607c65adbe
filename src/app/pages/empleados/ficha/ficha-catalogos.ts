import { Injectable } from '@angular/core';
import type { Cargo, CentroCosto, Curso, Parentesco, TipoDocumento } from '@company/catalogos';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { catalogue } from '@core/lists/catalogue';
import { alphabetically } from '@core/names/alphabet';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { CursoOpcion, cursoOpciones } from './curso-opciones';

/** An entry of a catalogue, as its picker shows it. */
interface Entrada {
  _id: string;
  label: string;
}

/** By name, but "Otro" last: whoever looks for a type finds it before giving up. */
function docTipoOpciones(tipos: readonly TipoDocumento[]): string[] {
  const esOtro = (nombre: string): boolean => nombre.toLowerCase() === 'otro';
  return tipos
    .filter(({ activo }) => activo !== false)
    .map(({ nombre }) => nombre)
    .sort((a, b) => Number(esOtro(a)) - Number(esOtro(b)) || alphabetically(a, b));
}

/** The choices of the file's editors. They serve every employee of the page. */
@Injectable()
export class FichaCatalogos {
  readonly docTipoOpts = catalogue('/tipos-documento', { limit: 200 }, docTipoOpciones);
  readonly cursoCatalog = catalogue<Curso, CursoOpcion>('/cursos', { limit: 1000, activo: 'true' }, cursoOpciones);
  readonly parentescos = catalogue<Parentesco>('/parentescos', { limit: 200 }, (items) =>
    items.filter(({ activo, nombre }) => activo !== false && nombre).toSorted((a, b) => alphabetically(a.nombre, b.nombre)),
  );
  readonly cargosContrato = catalogue<Cargo, Entrada>('/cargos', { limit: 500 }, (items) =>
    items.map(({ _id, nombre }) => ({ _id, label: capitalizePersonName(nombre) })),
  );
  readonly unsContrato = catalogue<UnidadNegocio, Entrada>('/un', { limit: 1000 }, (items) =>
    items.map(({ _id, nombre }) => ({ _id, label: capitalizeUnitName(nombre) })),
  );
  readonly centrosCosto = catalogue<CentroCosto & { nombre?: string }, Entrada>('/centros-costo', { limit: 1000 }, (items) =>
    items.map(({ _id, label, nombre }) => ({ _id, label: label || (nombre ?? '') })),
  );

  /** What nearly every visit to a file needs. */
  load(): void {
    this.parentescos.load();
    this.docTipoOpts.load();
    this.centrosCosto.load();
  }
}
