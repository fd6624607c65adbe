import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { ApiService, ArchivoSubido } from '@core/api/api-service';
import { chosenFiles } from '@core/files/chosen-files';
import { copyText } from '@core/files/copy-text';
import { pdfInNewTab } from '@core/files/made-pdf';
import { Archivo } from '@core/files/stored-file';
import { IMAGENES, uploadBatch } from '@core/files/upload-batch';
import { Uploads } from '@core/files/uploads';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { foldForMatch, matcher } from '@core/lists/word-filter';
import { Messages } from '@core/messages/messages';
import { savePdf } from '@core/pdf/pdf-file';
import { exportWorkbook } from '@core/spreadsheets/export-workbook';
import { readWorkbook } from '@core/spreadsheets/workbook';
import { CheckField } from '@shared/fields/check-field';
import { DayField } from '@shared/fields/day-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { MomentField } from '@shared/fields/moment-field';
import { LinesField } from '@shared/fields/lines-field';
import { LookupField } from '@shared/fields/lookup-field';
import { MoneyField } from '@shared/fields/money-field';
import { MonthField } from '@shared/fields/month-field';
import { RowsColumn, RowsField } from '@shared/fields/rows-field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { SelectField } from '@shared/fields/select-field';
import { SuggestField } from '@shared/fields/suggest-field';
import { FormDialog } from '@shared/page/form-dialog';
import { ExcelButton } from '@shared/page/excel-button';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { delay, Observable, of, switchMap, throwError } from 'rxjs';

/** Stores nothing, and can't take files with "falla" in their name. */
const DEPOSITO = {
  // The failure is raised after the delay because RxJS delays values but not errors; thrown
  // earlier, it would show at once. Encoding keeps a name with spaces or slashes in one path
  // segment.
  upload: (_scope: string, { name }: File): Observable<ArchivoSubido> =>
    of({ url: `https://archivos.example.com/${encodeURIComponent(name)}` }).pipe(
      delay(1200),
      switchMap((answer) => (name.includes('falla') ? throwError(() => new Error(name)) : of(answer))),
    ),
};

/** Amounts, decimals, days, suggestions; and files, in a dialog that saves them. */
@Component({
  selector: 'mv-campos-section',
  imports: [
    Button,
    ExcelButton,
    CheckField,
    DayField,
    DecimalField,
    DocumentField,
    Field,
    FileZone,
    FormDialog,
    InputText,
    LinesField,
    LookupField,
    MomentField,
    MoneyField,
    MultiSelectField,
    SelectField,
    MonthField,
    ReactiveFormsModule,
    RowsField,
    SuggestField,
    Textarea,
  ],
  templateUrl: './campos-section.html',
  providers: [Uploads, { provide: ApiService, useValue: DEPOSITO }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CamposSection {
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();

  /**
   * The values come in the forms the fields must cope with: an amount as text, a grouped document
   * number, categories joined by bars. The moments are in UTC: 05:00 on March 1 is midnight in
   * Colombia, and 03:30 on March 2 is still 22:30 of the 1st there.
   */
  protected readonly form = new FormGroup({
    salario: new FormControl<number | null>(1423500),
    ajuste: new FormControl<number | string | null>('-18500'),
    estatura: new FormControl<number | null>(1.72),
    documento: new FormControl('31.874.520'),
    ingreso: new FormControl<string | null>('2026-03-01T05:00:00.000Z'),
    periodo: new FormControl<string | null>('2026-03'),
    categorias: new FormControl<string | null>('Hurto|Daño|Riña'),
    informado: new FormControl(true),
    vence: new FormControl<string | null>('2026-03-15'),
    inicio: new FormControl<string | null>('2026-03-02T03:30:00.000Z'),
    salida: new FormControl<string | null>('2026-03-02T03:30:00.000Z'),
  });
  protected readonly ciudad = new FormControl('');
  protected readonly soloCiudad = new FormControl('Cali');
  /**
   * Enough options to make a slow list noticeable. They run from "Portería Sur 1" with p0 to
   * "Portería Norte 1200" with p1199, so p9999 below matches none of them.
   */
  protected readonly puestos = Array.from({ length: 1200 }, (_, index) => ({
    label: `Portería ${index % 2 ? 'Norte' : 'Sur'} ${index + 1}`,
    value: `p${index}`,
  }));
  /** One that isn't offered any more. */
  protected readonly puesto = new FormControl('p9999');
  protected readonly varios = new FormControl(['p0', 'p1']);
  protected readonly ciudades = ['Buenaventura', 'Cali', 'Palmira', 'Popayán'];
  protected readonly sede = signal<{ nombre: string; ciudad: string } | null>(null);
  /**
   * Matches on the folded name and answers after 600 ms. The exact query "falla" fails after the
   * same wait, whatever the filter found.
   */
  protected readonly buscarSede = (query: string): Observable<{ nombre: string; ciudad: string }[]> => {
    const hit = matcher(query);
    const sedes = this.ciudades.map((ciudad) => ({ nombre: `Sede ${ciudad}`, ciudad })).filter(({ nombre }) => hit(foldForMatch(nombre)));
    return of(sedes).pipe(
      delay(600),
      switchMap((found) => (query === 'falla' ? throwError(() => new Error(query)) : of(found))),
    );
  };
  protected readonly nombreDeSede = ({ nombre, ciudad }: { nombre: string; ciudad: string }): string => `${nombre} · ${ciudad}`;
  protected readonly prendas: object[] = [{ prenda: 'Botas', cantidad: 2, entrega: '2026-03-10' }];
  protected readonly columnas: readonly RowsColumn[] = [
    { field: 'prenda', label: 'Prenda', as: 'text' },
    { field: 'cantidad', label: 'Cantidad' },
    { field: 'entrega', label: 'Entrega', as: 'day' },
  ];
  protected readonly leido = signal('');
  protected readonly abierto = signal(false);
  protected readonly archivos = signal<Archivo[]>([]);
  /**
   * The limit of 4 stands in room and again in the text for a full list; change both together.
   */
  protected readonly soportes = uploadBatch({
    scope: 'piezas',
    openings: this.openings,
    types: [...IMAGENES, 'application/pdf'],
    maxMb: 5,
    // Read from the signal when asked, so files added meanwhile count: with 3 in the list there is
    // room for 1.
    room: () => 4 - this.archivos().length,
    // Appends through update, so files that finish one after another don't overwrite each other,
    // and the new array makes the signal notify.
    add: (archivo) => {
      this.archivos.update((list) => [...list, archivo]);
    },
    texts: { full: (free) => ['Tope alcanzado', free ? `Solo caben ${free} más.` : 'Máximo 4 archivos.'] },
  });
  /**
   * Tied to the openings of the dialog, unlike the three operations below, which don't depend on
   * one.
   */
  protected readonly guardar = operation(this.openings);
  protected readonly pdf = operation();
  protected readonly excel = operation();
  protected readonly informe = operation();

  /**
   * Moves on to a new opening before the list is emptied and shown, so that work begun in an
   * earlier one isn't taken for part of this one.
   */
  protected abrir(): void {
    this.openings.next();
    this.archivos.set([]);
    this.abierto.set(true);
  }

  /**
   * Sends nothing itself: it waits for the uploads to settle and then reports how many files the
   * list holds.
   */
  protected enviar(): void {
    this.guardar.run(() => this.soportes.settled(), {
      done: (_, here) => {
        this.messages.success('Guardado', `${this.archivos().length} archivos`);
        // The message is told in either case, but a dialog opened anew in the meantime must not be
        // closed by an older save.
        if (here) this.abierto.set(false);
      },
      failed: (error) => {
        this.messages.failure('No se pudo guardar', error);
      },
    });
  }

  /**
   * Waits 1.5 seconds and then gives the document, or an error when comes is false, so both
   * endings of a slow PDF can be seen.
   */
  protected verPdf(comes: boolean): void {
    const file = of(new Blob([PAGINA])).pipe(
      delay(1500),
      switchMap((blob) => (comes ? of(blob) : throwError(() => new Error('sin PDF')))),
    );
    this.pdf.run(pdfInNewTab(file, 'acta.pdf'), {
      failed: (error) => {
        this.messages.failure('No se pudo generar el PDF', error);
      },
    });
  }

  /** Long enough to keep a page busy for seconds. */
  protected exportarPdf(): void {
    // The heading is the first row of the body, which headerRows counts, so the table has 2001
    // rows. Each row needs three cells to match the three widths.
    const rows = Array.from({ length: 2000 }, (_, index) => [String(index + 1), `Puesto ${index + 1}`, 'Sin novedad — Ñandú']);
    const table = { headerRows: 1, widths: [60, 200, '*'], body: [['N.º', 'Puesto', 'Novedad'], ...rows] };
    this.informe.run(() => savePdf('informe.pdf', { pageOrientation: 'landscape', content: [{ layout: 'lista', table }] }), {
      failed: (error) => {
        this.messages.failure('No se pudo generar el PDF', error);
      },
    });
  }

  /**
   * The form's raw value is the only row, and of its fields just two become columns. A height of
   * 1.72 is written as "1.72 m", an empty one as "— m".
   */
  protected exportar(): void {
    this.excel.run(
      () =>
        exportWorkbook('piezas', [
          {
            name: 'Campos',
            rows: [this.form.getRawValue()],
            columns: [
              { key: 'salario', label: 'Salario' },
              { key: 'estatura', label: 'Estatura', formatter: ({ estatura }) => `${estatura ?? '—'} m` },
            ],
          },
        ]),
      {
        failed: (error) => {
          this.messages.failure('No se pudo generar el Excel', error);
        },
      },
    );
  }

  /** Of a sheet's last row both readings: as it is displayed, and as it is. */
  protected async leer(event: Event): Promise<void> {
    const [file] = chosenFiles(event);
    // Nothing chosen leaves the last result on screen.
    if (!file) return;
    try {
      const [sheet] = await readWorkbook(file);
      // Pairs the two readings by position, so texts and values must line up. A cell shown as
      // "1,72" that holds a number reads "1,72 (number)"; a sheet without rows gives 0 and a dash.
      const row = sheet?.texts.at(-1)?.map((text, index) => `${text} (${typeof sheet.values.at(-1)?.[index]})`);
      this.leido.set(`${sheet?.texts.length ?? 0} filas; la última: ${row?.join(' · ') ?? '—'}`);
    } catch (error) {
      this.messages.failure('No se pudo leer el archivo', error);
    }
  }

  protected async copiar(): Promise<void> {
    const copied = await copyText('https://validar.example.com/ABC-123');
    // A copy that didn't work comes back as a falsy result, and the person is told to copy by
    // hand.
    if (copied) this.messages.success('Enlace copiado');
    else this.messages.warn('No se pudo copiar', 'Selecciona el texto y cópialo a mano.');
  }
}

/**
 * One page of 300 by 200 points with a single line of text. The Length of 44 is the byte count of
 * the line between stream and endstream, so it has to change along with that text.
 */
const PAGINA = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 300 200]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>endobj
4 0 obj<</Length 44>>stream
BT /F 24 Tf 60 100 Td (Acta de prueba) Tj ET
endstream endobj
5 0 obj<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>endobj
trailer<</Root 1 0 R>>`;
