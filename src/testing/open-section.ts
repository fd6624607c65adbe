import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { Empleado } from '@company/empleado';
import { Ficha } from '@pages/empleados/ficha/ficha';
import { FichaCatalogos } from '@pages/empleados/ficha/ficha-catalogos';
import { OpenPage } from './open-page';

/** A section of an employee's file. */
export class OpenSection<Section> extends OpenPage<Section> {
  readonly ficha = TestBed.inject(Ficha);

  constructor(section: Type<Section>, empleado: Partial<Empleado> = {}) {
    super(section, {
      providers: [Ficha, FichaCatalogos],
      first: (page) => {
        TestBed.inject(Ficha).load('e1');
        page.answer('GET', '/employees/e1', { item: { _id: 'e1', ...empleado } });
      },
    });
  }

  /** Saves a corrected row. Before it is sent, the stored ones are read again. */
  async save(list: string, ...stored: object[]): Promise<void> {
    await this.press('Guardar');
    this.answer('GET', list, { items: stored });
  }
}
