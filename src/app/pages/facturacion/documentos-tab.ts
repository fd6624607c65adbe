/*
 * Lists the billing documents under the filters kept in the shared mesa, prints one as a PDF and
 * creates a draft by hand. The filter signals flow through a computed query into the list, and a
 * write announced on mesa.cambios reloads that list. A manual draft goes from the dialog's form
 * through createdOnce, which also gets a way to find the same draft already stored. When it is
 * done, the list is reloaded and the new id may go to mesa.abrir, to be shown.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { pdfInNewTab } from '@core/files/made-pdf';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { operations } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { opcionesDe, pesos } from '@core/names/words';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { MonthField } from '@shared/fields/month-field';
import { RowsField } from '@shared/fields/rows-field';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { DiaPipe } from '@shared/text/dia-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { forkJoin, map, Observable, of, switchMap } from 'rxjs';
import { DocumentoManual, ESTADOS_DOCUMENTO, FilaDocumento, tagDe } from './documento-facturacion';
import { FacturacionService } from './facturacion-service';
import { LINEAS_MANUALES } from './lineas-documento';
import { MesaFacturacion } from './mesa-facturacion';

/** Every document, and one made by hand. */
@Component({
  selector: 'mv-documentos-tab',
  imports: [
    ...[LIST_PAGE, Button, CheckField, DiaPipe, Field, Fluid, FormDialog, FormsModule],
    ...[InputText, MonthField, RowAction, RowsField, Select, SelectField],
  ],
  templateUrl: './documentos-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DocumentosTab {
  private readonly api = inject(FacturacionService);
  private readonly messages = inject(Messages);
  protected readonly mesa = inject(MesaFacturacion);

  protected readonly estados = opcionesDe(ESTADOS_DOCUMENTO);
  /**
   * The working month counts only while soloMes is on. With it off, periodo() isn't even read, so
   * another working month doesn't recompute the query.
   */
  private readonly filtro = computed(() => ({
    estado: this.mesa.fEstado(),
    cliente_id: this.mesa.fCliente(),
    periodo: this.mesa.soloMes() ? this.mesa.periodo() : null,
  }));
  protected readonly lista = wholeList<FilaDocumento, object, ReturnType<typeof this.filtro>>({
    of: this.filtro,
    keep: true,
    load: this.api.documentos,
    onError: (error) => {
      this.mesa.err(error, 'No se pudieron cargar los documentos');
    },
  });

  /**
   * Kept by document id, so that one PDF on its way doesn't hold up another row's.
   */
  protected readonly imprimiendo = operations();
  protected readonly manual = dialogForm<DocumentoManual>(() => ({
    periodo: this.mesa.periodo(),
    cliente_id: this.mesa.fCliente(),
    items: [{ cantidad: 1 }],
  }));
  /**
   * Needs manual.openings, so this field has to stay below manual.
   */
  private readonly crear = createdOnce<DocumentoManual>(this.manual.openings);
  protected readonly columnas = LINEAS_MANUALES;
  protected readonly pesos = pesos;
  protected readonly tagDe = tagDe;

  constructor() {
    // The subject belongs to the page's mesa, not to this tab: without the end on destroy, a tab
    // that is gone would go on reloading its list.
    this.mesa.cambios.pipe(takeUntilDestroyed(inject(DestroyRef))).subscribe(() => {
      this.cargar();
    });
  }

  cargar(): void {
    this.lista.reload();
  }

  protected abrirPdf({ _id, numero, cliente }: FilaDocumento): void {
    // MV-7 of Torres becomes "MV-7 Torres.pdf"; with neither number nor client it is
    // "Borrador.pdf".
    const name = [numero ?? 'Borrador', cliente].filter(Boolean).join(' ');
    this.imprimiendo.of(_id).run(pdfInNewTab(this.api.pdf(_id), `${name}.pdf`), { failed: this.mesa.falloPdf });
  }

  /** A draft with the same lines. */
  private readonly buscar = ({ cliente_id, periodo, items }: DocumentoManual, shown: readonly object[]): Observable<string | null> =>
    this.api.documentos({ cliente_id, periodo, estado: 'borrador' }).pipe(
      switchMap(({ items: filas = [] }) => (filas.length ? forkJoin(filas.map(({ _id }) => this.api.documento(_id))) : of([]))),
      map((abiertos) => ({ items: abiertos.map(({ item }) => item) })),
      asSent({ items }, shown),
    );

  protected crearManual(): void {
    // A copy, so that typing on doesn't alter what is sent and compared. The search reads every
    // draft of that client and month in full; with none it answers an empty list itself, as
    // forkJoin of nothing would complete without a value.
    const creacion = this.crear(structuredClone(this.manual.form()), {
      create: this.api.crear,
      shown: this.lista.all(),
      find: this.buscar,
      // Gives a draft that was found the shape of a creation's answer, so that done handles both
      // alike.
      stands: (id) => of({ id }),
      remove: (id) => this.api.anular(id, ''),
    });
    this.manual.save(creacion, {
      done: ({ id }, here) => {
        this.messages.success('Borrador creado');
        this.cargar();
        // The answer may lack the id: the draft is then announced and listed, but not opened.
        if (here && id) this.mesa.abrir.next(id);
      },
      failed: (error) => {
        this.mesa.err(error, 'No se pudo crear');
      },
    });
  }
}
