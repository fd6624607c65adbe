/*
 * Lists the paper folders of employees and lets the user lend, take back, edit or export them.
 * `archivo` asks the service for rows by search and filters. Lending and returning both end in
 * `mover`, which sends the change and then reads the list again, whether it succeeded or not.
 * Editing hands the row to the folder dialog through `ar` and `carpetaOpen`.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { todayInColombia } from '@core/days/colombia';
import { oneByOne } from '@core/forms/one-by-one';
import { operation } from '@core/forms/operation';
import { isSecondHalf } from '@core/forms/second-half';
import { wholeList } from '@core/lists/whole-list';
import { Questions } from '@core/messages/questions';
import { Opcion } from '@core/names/words';
import { formatDateDmy } from '@core/spreadsheets/export-workbook';
import { fromRecords, writeWorkbook } from '@core/spreadsheets/workbook';
import { CheckField } from '@shared/fields/check-field';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { ArchivoFisico, estadoDeCarpeta, filasDeArchivo } from '../carpeta';
import { TalentoComun } from '../talento-comun';
import { Prestamo, TalentoService } from '../talento-service';
import { CarpetaDialog } from './carpeta-dialog';

/** Where the paper files lie, and who has them. */
@Component({
  selector: 'mv-archivo-tab',
  imports: [LIST_PAGE, Button, CarpetaDialog, CheckField, FormsModule, InputText, RowAction],
  templateUrl: './archivo-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ArchivoTab {
  /**
   * Tied to the list as its `of`. `load` ignores the value itself, so the request carries nothing
   * but search and filters.
   */
  readonly visita = input.required<number>();

  private readonly talento = inject(TalentoService);
  private readonly questions = inject(Questions);
  protected readonly comun = inject(TalentoComun);

  protected readonly estados: readonly Opcion[] = [
    { label: 'Activos', value: 'activo' },
    { label: 'Retirados', value: 'inactivo' },
  ];
  protected readonly archivo = wholeList({
    of: this.visita,
    key: 'employee_id',
    size: 25,
    search: 'backend',
    filters: { caja: '', estado_emp: null as string | null, sin: false, prestadas: false },
    // A ticked filter is sent as 1, an unticked one as null, not as false or 0.
    load: (_, { search, filters: { caja, estado_emp, sin, prestadas } }) =>
      this.talento.archivo({ q: search, caja, estado_emp, sin: sin ? 1 : null, prestadas: prestadas ? 1 : null }),
    onError: this.comun.err,
  });

  protected readonly carpetaOpen = signal(false);
  protected readonly ar = signal<ArchivoFisico | null>(null);
  protected readonly exporting = operation();
  private readonly inTurn = oneByOne();

  protected readonly estado = estadoDeCarpeta;
  protected readonly fecha = formatDateDmy;

  protected editarAr(fila: ArchivoFisico): void {
    this.ar.set(fila);
    this.carpetaOpen.set(true);
  }

  /**
   * Asks two questions in a row and sends nothing until both are answered or declined.
   */
  protected async prestar({ employee_id, nombre }: ArchivoFisico): Promise<void> {
    const header = 'Prestar carpeta';
    const [accept, reject] = ['Continuar', 'Cancelar'];
    const message = `¿A quién se presta la carpeta de ${nombre}?`;
    const a = await this.questions.askText({ header, message, label: 'Se presta a', accept, reject });
    // A cancelled question and a name of blanks both end here, before anything is sent.
    if (!a?.trim()) return;
    const motivo = await this.questions.askText({
      header,
      message: `Se presta a ${a}.`,
      label: 'Motivo',
      optional: true,
      accept: 'Prestar',
      reject: 'Sin motivo',
    });
    // Declining the second question doesn't cancel: the reason becomes an empty text and the
    // folder is lent all the same.
    this.mover(employee_id, { a, motivo: motivo ?? '' });
  }

  protected devolver({ employee_id }: ArchivoFisico): void {
    // Returning asks no question, so a single click sends it. That is why this check stands here
    // and not in `prestar`.
    if (!isSecondHalf()) this.mover(employee_id, { devolver: true });
  }

  protected excelArchivo(): void {
    // The sheet is built from the rows as they are at the click, before the writing starts.
    const sheet = fromRecords('Archivo', filasDeArchivo(this.archivo.all()));
    this.exporting.run(() => writeWorkbook(`archivo-hojas-de-vida-${todayInColombia()}.xlsx`, [sheet]), { failed: this.comun.err });
  }

  private mover(id: string, prestamo: Prestamo): void {
    // The employee and the loan as text describe the request to `inTurn`. Returning a folder
    // always gives {"devolver":true}, while loans to two people give different texts for the same
    // employee.
    this.inTurn(id, JSON.stringify(prestamo), this.talento.prestarCarpeta(id, prestamo)).subscribe({
      error: (error: unknown) => {
        // The message comes first, then the list is read again, since a refused change suggests
        // that the row on screen is out of date.
        this.comun.err(error);
        // Somebody else was quicker.
        this.archivo.reload();
      },
      complete: this.archivo.reload,
    });
  }
}
