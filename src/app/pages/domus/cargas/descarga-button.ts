/*
 * Downloads the units or the people of the selected organisation as an Excel file. The input picks
 * one of two paths, which run alike: take the organisation, fetch its list, turn it into rows,
 * then either warn that there is nothing or write the workbook and tell how much went in. Both run
 * inside one operation, whose busy state drives the button's loading mark and whose failure
 * callback shows the same error for either path.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Button } from 'primeng/button';
import { firstValueFrom } from 'rxjs';
import { DomusService } from '../domus-service';
import { palabrasDe } from '../empresa-domus';
import { Organizacion } from '../organizacion';
import { bajarExcel, filasDePersonas, filasDeUnidades, nombreArchivo } from './descargas';

/** What is loaded today, as a sheet that can be corrected and loaded again. */
@Component({
  selector: 'mv-descarga-domus',
  imports: [Button],
  template: `<p-button
    label="Descargar Excel"
    icon="pi pi-download"
    size="small"
    severity="secondary"
    [outlined]="true"
    [title]="
      que() === 'personas'
        ? 'Baja lo que hay hoy con los mismos encabezados que acepta la importación: se corrige en Excel y se vuelve a subir.'
        : 'Baja lo que hay hoy para revisarlo o corregirlo en Excel.'
    "
    [loading]="descargando.busy()"
    (onClick)="descargar()"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DescargaButton {
  readonly que = input.required<'personas' | 'unidades'>();

  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  private readonly organizacion = inject(Organizacion);
  protected readonly descargando = operation();

  protected descargar(): void {
    const personas = this.que() === 'personas';
    this.descargando.run(() => (personas ? this.descargarPersonas() : this.descargarUnidades()), {
      failed: () => {
        this.messages.error('Error', 'No fue posible descargar.');
      },
    });
  }

  private async descargarUnidades(): Promise<void> {
    // Read once, before the first await: the request, the file name and the wording stay with this
    // organisation, even if another one is selected while the list is loading.
    const empresa = this.organizacion.selected();
    if (!empresa) return;
    // An answer without items counts as an empty list and ends in the warning below, so no file
    // without rows is written.
    const filas = filasDeUnidades((await firstValueFrom(this.domus.unidades(empresa._id))).items ?? []);
    if (!filas.length) {
      const unidades = palabrasDe(empresa).unidades.toLowerCase();
      this.messages.warn('No hay nada que descargar', `Esta empresa todavia no tiene ${unidades}.`);
      return;
    }
    await bajarExcel(filas, nombreArchivo('unidades', empresa.nombre), 'Unidades');
    this.messages.success('Descargado', filas.length === 1 ? '1 unidad en el archivo.' : `${filas.length} unidades en el archivo.`);
  }

  private async descargarPersonas(): Promise<void> {
    const empresa = this.organizacion.selected();
    if (!empresa) return;
    const filas = filasDePersonas((await firstValueFrom(this.domus.personas(empresa._id))).items ?? [], empresa);
    if (!filas.length) {
      this.messages.warn('No hay nada que descargar', 'Esta empresa todavia no tiene personas cargadas.');
      return;
    }
    await bajarExcel(filas, nombreArchivo('personas', empresa.nombre), 'Personas');
    // Somebody with several units fills several rows, so distinct documents are counted: rows for
    // 10, 10 and 7 make 2 people in 3 rows, which picks the longer message.
    const personas = new Set(filas.map(({ cedula }) => cedula)).size;
    const words = personas === 1 ? '1 persona' : `${personas} personas`;
    const unidades = palabrasDe(empresa).unidades.toLowerCase();
    this.messages.success(
      'Descargado',
      filas.length === personas
        ? `${words} en el archivo.`
        : `${words} en ${filas.length} filas: quien tiene varias ${unidades} sale en una fila por cada una.`,
      { life: 7000 },
    );
  }
}
