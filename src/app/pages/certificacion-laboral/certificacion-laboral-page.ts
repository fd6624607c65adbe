/*
 * Lets a person issue an employment letter, browse the ones already issued and edit the signer,
 * each in its own tab. A letter that was generated is kept for display and the list is read again,
 * from which the figures are computed anew. Each row offers the stored PDF and the public address
 * where its code can be verified. Requests go through CartasService, and their outcome reaches the
 * person through Messages.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { cleanErrorText } from '@core/api/http-errors';
import { refusalText } from '@core/api/refusals';
import { copyText } from '@core/files/copy-text';
import { saveFile } from '@core/files/save-file';
import { webAddress } from '@core/files/stored-file';
import { operation } from '@core/forms/operation';
import { isCounted } from '@core/lists/list-face';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { capitalizePersonName } from '@core/names/capitalize';
import { AuthService } from '@core/session/auth-service';
import { settings } from '@settings';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { PdfFrame } from '@shared/viewers/pdf-frame';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { CartaLaboral, cifrasDeCartas, empleadoDeCarta, SolicitudCarta } from './carta-laboral';
import { CartasService } from './cartas-service';
import { followAsDownload } from './descarga-directa';
import { FirmaTab } from './firma-tab';

type Pestana = 'generar' | 'historial' | 'firma';

/** Issues employment letters that anybody can check by their code, and keeps those that were issued. */
@Component({
  selector: 'mv-certificacion-laboral',
  imports: [
    LIST_PAGE,
    Button,
    EmployeeSelect,
    EmptyPanel,
    FechaPipe,
    Field,
    FirmaTab,
    FormsModule,
    InputText,
    PdfFrame,
    RowAction,
    ViewTabs,
  ],
  templateUrl: './certificacion-laboral-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CertificacionLaboralPage {
  private readonly service = inject(CartasService);
  private readonly messages = inject(Messages);

  private readonly auth = inject(AuthService);

  protected readonly canCreate = computed(() => this.auth.hasPermission('cartas.create'));
  protected readonly tabs: readonly ViewTab<Pestana>[] = [
    { key: 'generar', label: 'Generar carta', icon: 'pi-plus' },
    { key: 'historial', label: 'Historial', icon: 'pi-history' },
    { key: 'firma', label: 'Firma', icon: 'pi-pencil' },
  ];
  protected readonly tab = signal<Pestana>('generar');

  protected readonly cartas = wholeList({ load: this.service.list, size: 20 });
  /**
   * Null until the list can be counted, so a load that failed is not shown as zero letters. Once
   * loaded, it follows the whole list and not just the page of 20 in view.
   */
  protected readonly cifras = computed(() => (isCounted(this.cartas.face()) ? cifrasDeCartas(this.cartas.all()) : null));

  /**
   * A plain object that the inputs change in place, not a signal. It keeps its values after a
   * letter is issued or refused, so the next one starts from them.
   */
  protected readonly form: SolicitudCarta = {
    employee_id: null,
    dirigida_a: 'A QUIEN INTERESE',
    salario_visible: false,
    valor_horas_extras: 0,
    incluye_auxilio_transporte: false,
    valor_auxilio_transporte: 0,
  };
  protected readonly generating = operation();
  protected readonly lastGenerated = signal<CartaLaboral | null>(null);

  /**
   * An employee without any name in the record or the snapshot is shown as a dash.
   */
  protected readonly empleado = (carta: CartaLaboral): string => capitalizePersonName(empleadoDeCarta(carta)) || '—';

  protected generate(): void {
    if (!this.form.employee_id) {
      this.messages.warn('Falta empleado');
      return;
    }
    // Sends a copy, so that changes made in the form while the request runs don't touch the body.
    this.generating.run(this.service.generate({ ...this.form }), {
      done: ({ item, codigo }) => {
        // The answer may bring the code on its own, within the letter, or not at all; the message
        // then goes without it.
        const code = codigo ?? item?.codigo_validacion;
        this.lastGenerated.set(item ?? null);
        this.messages.success('Carta generada', code ? `Código: ${code}` : '');
        this.cartas.reload();
      },
      failed: (error) => {
        // The inner `error` is the body of the HTTP answer, which can be null when nothing came
        // back. The backend's own reason is preferred, such as "Sin vinculación." with a 422; the
        // general text serves only when no reason is left after cleaning.
        const reason = cleanErrorText((error as { error?: { error?: unknown } | null }).error?.error);
        this.messages.error('Error', reason || refusalText({ other: 'No fue posible generar la carta.' }, error));
      },
    });
  }

  protected downloadPdf({ pdf_url, codigo_validacion }: CartaLaboral): void {
    const name = `carta_laboral_${codigo_validacion ?? ''}.pdf`;
    const address = webAddress(pdf_url);
    // Without one the console's own page would be saved under that name.
    if (!address) {
      this.messages.warn('Esta carta no tiene PDF');
      return;
    }
    // The file is fetched first because a browser ignores the name in a download link to another
    // origin; saved from memory, it is called, say, carta_laboral_ZC-1.pdf.
    this.service.pdf(address).subscribe({
      next: (file) => {
        saveFile(file, name);
      },
      error: () => {
        // Some stores give their files to a link, but not to a page.
        followAsDownload(pdf_url, name);
      },
    });
  }

  protected async copyValidationUrl({ codigo_validacion }: CartaLaboral): Promise<void> {
    // Encoded so that a slash or question mark in the code stays within the last part of the path.
    const url = `${settings.publicValidationBase}/resultado/${encodeURIComponent(codigo_validacion ?? '')}`;
    // Success is told only if the copy really happened; otherwise the message carries the address,
    // to be copied by hand.
    if (await copyText(url)) this.messages.success('URL copiada', url);
    else this.messages.warn('Cópielo a mano', url, { life: 15_000 });
  }
}
