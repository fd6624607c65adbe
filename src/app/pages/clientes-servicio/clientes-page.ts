/*
 * Keeps what each post's client is told by mail, with the posts in one tab and the mails already
 * sent in the other. Edits go first into the `PuestosCliente` store, and `guardar` then sends
 * everything pending for that row. The component provides that store itself, so unsaved edits last
 * as long as this page instance. Sending a report is the longest path: save the row, read it
 * afresh, ask the person, post, and reload the posts.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { apiPath } from '@core/api/api-path';
import { ApiService } from '@core/api/api-service';
import { pdfInNewTab } from '@core/files/made-pdf';
import { operation } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { formatDateDmy } from '@core/spreadsheets/export-workbook';
import { FilterBar } from '@shared/page/filter-bar';
import { ListHead, ListRow, ListTable } from '@shared/page/list-table';
import { PageHeader } from '@shared/page/page-header';
import { RowAction } from '@shared/page/row-action';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { MonthField } from '@shared/fields/month-field';
import { InputText } from 'primeng/inputtext';
import { firstValueFrom } from 'rxjs';
import { cuerpoDe, EnvioCliente, mesAnterior, PuestoCliente } from './puesto-cliente';
import { PuestosCliente } from './puestos-cliente';

type Pestana = 'puestos' | 'envios';

/** What each client is told by mail, post by post: who covers a shift, and the report of the month. */
@Component({
  selector: 'mv-clientes-servicio',
  imports: [FechaPipe, FilterBar, FormsModule, InputText, ListHead, ListRow, ListTable, MonthField, PageHeader, RowAction, ViewTabs],
  providers: [PuestosCliente],
  templateUrl: './clientes-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ClientesPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly puestos = inject(PuestosCliente);
  protected readonly puedeEditar = inject(AuthService).hasPermission('clientes.update');

  protected readonly tabs: readonly ViewTab<Pestana>[] = [
    { key: 'puestos', label: 'Puestos' },
    { key: 'envios', label: 'Enviados' },
  ];
  protected readonly tab = signal<Pestana>('puestos');
  /**
   * In January 2025 this starts as 2024-12: `mesAnterior` takes month 1 minus 2, and `Date.UTC`
   * rolls index -1 back to December.
   */
  protected readonly periodo = signal(mesAnterior());

  protected readonly lista = this.puestos.lista;
  protected readonly envios = wholeList<EnvioCliente>({
    wait: true,
    size: 25,
    load: () => this.api.getRaw<{ items?: EnvioCliente[] }>('/clientes/envios'),
    onError: (error) => {
      this.puestos.fallo(error);
    },
  });

  protected readonly viendo = operation();
  protected readonly enviando = operation();
  /** The post whose report is on its way. */
  protected readonly enCamino = signal('');

  protected readonly dia = formatDateDmy;

  /**
   * Only starts the load; it doesn't set `tab` itself.
   */
  protected abrir(tab: Pestana): void {
    if (tab === 'envios') this.cargarEnvios();
  }

  /**
   * Runs each time the tab is opened. A report sent from the other tab reloads only `lista`, so
   * this is where `envios` catches up.
   */
  private cargarEnvios(): void {
    if (this.envios.face() === 'rows') this.envios.reload();
    else this.envios.ask();
  }

  /**
   * The switch is stored at once, and addresses typed in the same row but not saved yet go along,
   * since `guardar` sends the whole pending edit. Nothing is awaited: a refused save is told by
   * the store and resolves to false.
   */
  protected alternar(puesto: PuestoCliente, campo: 'avisar_cambio' | 'informe_mensual', valor: boolean): void {
    this.puestos.cambiar(puesto, { [campo]: valor });
    void this.puestos.guardar(puesto.un_id);
  }

  /**
   * Stores the addresses once somebody leaves their field. The browser says the same of a field whose row moves because
   * the list was read again, and of whoever looks at another window: there the person goes on typing.
   */
  protected async salir({ un_id }: PuestoCliente, campo: HTMLInputElement): Promise<void> {
    // The neighbours are noted before the wait, because afterwards a moved row can only be
    // recognised by having others around it.
    const fila = campo.closest('tr');
    const lugar = [fila?.previousElementSibling, fila?.nextElementSibling];
    // Gives way for one microtask, so that the checks below see the document after the event that
    // took the focus away.
    await Promise.resolve();
    // A field that left the document can't take the focus back, and one that is still the active
    // element wasn't left at all, as when another window comes to the front. Its text stays
    // pending in the store.
    if (!campo.isConnected || document.activeElement === campo) return;
    // With the same neighbours the row stayed put, so the person left the field and it is saved.
    // With others the row moved under them, and the focus goes back.
    if (fila?.previousElementSibling === lugar[0] && fila?.nextElementSibling === lugar[1]) await this.puestos.guardar(un_id);
    else campo.focus();
  }

  protected ver({ un_id, nombre }: PuestoCliente): void {
    // Read once, so that the report asked for and the name of its file carry the same month.
    const periodo = this.periodo();
    const informe = this.api.download(apiPath`/clientes/informe/${un_id}`, { periodo });
    this.viendo.run(pdfInNewTab(informe, `Informe ${periodo} ${nombre}.pdf`), {
      failed: () => {
        this.messages.error('No se pudo generar el informe');
      },
    });
  }

  /**
   * The month is taken before the question is asked, so the question and the request name the same
   * one even if the field changes in between. `enCamino` marks the row from the question onwards,
   * and each outcome has to clear it.
   */
  protected enviar({ un_id }: PuestoCliente): void {
    const periodo = this.periodo();
    this.enCamino.set(un_id);
    this.enviando.run(() => this.preguntarYEnviar(un_id, periodo), {
      done: (correos) => {
        this.enCamino.set('');
        // Null means it wasn't sent. An empty list still counts as sent and is told without
        // addresses.
        if (!correos) return;
        this.messages.success('Informe enviado', correos.join(', '));
        this.lista.reload();
      },
      failed: (error) => {
        this.enCamino.set('');
        this.puestos.fallo(error);
      },
    });
  }

  /** To whom it went; nothing when it wasn't sent. What is asked names the addresses as they are stored. */
  private async preguntarYEnviar(un_id: string, periodo: string): Promise<string[] | null> {
    // Typed addresses have to be stored before the question names them. When the save fails, the
    // store has already told why, so this ends quietly.
    if (!(await this.puestos.guardar(un_id))) return null;
    const puesto = await this.puestos.alDia(un_id);
    // `cuerpoDe` turns missing addresses into an empty text, which is why `||` is used here: `??`
    // would stop at that text and never reach `correo_un`.
    const a = cuerpoDe(puesto).correos || puesto.correo_un || '(sin correo)';
    const message = `¿Enviar el informe de ${periodo} de ${puesto.nombre} a ${a}?`;
    if (!(await this.questions.ask({ header: 'Enviar el informe del mes', message, accept: 'Enviar', reject: 'Cancelar' }))) return null;
    const sent = this.api.post<{ correos?: string[] }>(apiPath`/clientes/informe/${un_id}/enviar`, { periodo });
    // An answer without addresses becomes an empty list, to keep it apart from the null of a
    // report that wasn't sent.
    return (await firstValueFrom(sent)).correos ?? [];
  }
}
