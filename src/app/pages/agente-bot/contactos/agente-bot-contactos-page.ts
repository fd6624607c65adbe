/*
 * Shows the contact book page by page, and leads from a contact to its form, its chat or its
 * removal. The paged list holds the rows, the search, the tag last asked for and the position; the
 * page adds the tag being typed and a filter over the rows on show. Counters and visible rows are
 * derived from the same loaded rows, so they follow each answer. Removing a contact asks for
 * consent first and reads the list again afterwards, whether it worked or not.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { MESES, instantOf, twoDigits } from '@core/days/days';
import { latest } from '@core/lists/latest';
import { pagedList } from '@core/lists/paged-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { phoneParts } from '@core/names/phones';
import { FigureCard } from '@shared/page/figure-card';
import { PageHeader } from '@shared/page/page-header';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { IconField } from 'primeng/iconfield';
import { InputIcon } from 'primeng/inputicon';
import { InputText } from 'primeng/inputtext';
import { catchError, of } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { AvatarBot } from '../avatar';
import { Contacto } from '../contacto';
import { identidadDe } from '../conversacion';
import { diFallo } from '../fallo';
import { FichaContactoDialog } from './ficha-contacto-dialog';

/**
 * Size of a page in the request, step of irPagina and width of the range in hasta: the three have
 * to agree.
 */
const LIMITE = 25;

/** The address book of those who write to the company's WhatsApp line. */
@Component({
  selector: 'mv-agente-bot-contactos',
  imports: [
    ...[AvatarBot, Button, EmptyPanel, FailedPanel, FichaContactoDialog, FigureCard, FormsModule],
    ...[IconField, InputIcon, InputText, PageHeader, Placeholder, RowAction],
  ],
  templateUrl: './agente-bot-contactos-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgenteBotContactosPage {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly router = inject(Router);
  /**
   * Required, so reading it before the view exists throws; it is meant for handlers of the drawn
   * page.
   */
  protected readonly ficha = viewChild.required(FichaContactoDialog);

  protected readonly lista = pagedList({
    filters: { etiqueta: '' },
    size: LIMITE,
    key: 'id',
    load: (query) => this.api.contactos(query),
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });
  /** The tag as it is being typed; it counts with the next question. */
  protected readonly etiqueta = signal('');
  /** Of the page that is shown; nothing is asked for. */
  protected readonly soloNoInteresado = signal(false);

  /**
   * Filters the loaded page alone: with 25 rows and 2 marked it shows 2, while the total and the
   * paging stay as they were.
   */
  protected readonly visibles = computed(() => {
    const contactos = this.lista.rows();
    return this.soloNoInteresado() ? contactos.filter(({ noInteresado }) => noInteresado) : contactos;
  });
  /**
   * Counts over the loaded page, not over the whole book, and isn't affected by the filter above.
   */
  protected readonly noInteresadosEnPagina = computed(() => this.lista.rows().filter(({ noInteresado }) => noInteresado).length);
  protected readonly conCorreo = computed(() => this.lista.rows().filter(({ email }) => email).length);
  /**
   * Looks at the tag as typed, even before it was asked for, so that the filters can be taken off
   * from then on.
   */
  protected readonly hayFiltros = computed(() => !!this.lista.search().trim() || !!this.etiqueta().trim() || this.soloNoInteresado());
  /**
   * With a total of 130 the second page reads 26 to 50 and the last one 126 to 130. An empty list
   * reads 0 to 0 instead of starting at 1.
   */
  protected readonly desde = computed(() => (this.lista.total() ? this.lista.first() + 1 : 0));
  protected readonly hasta = computed(() => Math.min(this.lista.first() + LIMITE, this.lista.total()));

  protected readonly tel = ({ telefono }: Contacto) => phoneParts(telefono?.celularCompleto);
  protected readonly telefono = identidadDe;
  /**
   * A name of blanks falls back to the identity as well, which is why the test is for an empty
   * text and not just for null.
   */
  protected readonly nombreCorto = (contacto: Contacto): string => contacto.nombre?.trim() || identidadDe(contacto);
  protected readonly fecha = (valor: string | undefined): string => {
    // Day, month and year are those of the browser's own time zone, so an instant near midnight
    // can fall on the neighbouring day. A missing date gives a dash.
    const fecha = instantOf(valor);
    return fecha ? `${twoDigits(fecha.getDate())} ${MESES[fecha.getMonth()] ?? ''} ${fecha.getFullYear()}` : '—';
  };

  /** Asks with both texts as they stand. The tag keeps the page, a new search begins on page 1. */
  protected actualizar(): void {
    const etiqueta = this.etiqueta().trim();
    // With the same tag there is no filter to change, and the list is simply read again; that is
    // also how a changed search text gets asked.
    if (etiqueta === this.lista.filters().etiqueta) this.lista.reload();
    else this.lista.filter({ etiqueta }, { keepPage: true });
  }

  protected limpiarEtiqueta(): void {
    this.etiqueta.set('');
    this.actualizar();
  }

  protected quitarFiltros(): void {
    this.etiqueta.set('');
    this.soloNoInteresado.set(false);
    // The list is cleared when it has a filter, a search or a later page to go back from.
    // Otherwise there is nothing to undo in it, and it is read again.
    if (this.lista.filtered() || this.lista.search() || this.lista.first()) this.lista.clearFilters();
    else this.lista.reload();
  }

  protected irPagina(pasos: 1 | -1): void {
    // Never below the first row: a step back from row 0 stays at 0, one forward from 25 gives 50.
    this.lista.table({ first: Math.max(0, this.lista.first() + pasos * LIMITE), rows: LIMITE });
  }

  /** The chat shows the contact's conversations, whether or not one could be opened. Whoever has gone on meanwhile stays here. */
  protected readonly chat = latest<unknown, Contacto>({
    wait: true,
    // A failure becomes an ordinary null answer. Without this, opens wouldn't run when a
    // conversation can't be opened, and the chat would stay out of reach.
    load: ({ id }) => this.api.abrirConversacion(id).pipe(catchError(() => of(null))),
    opens: (_, { id }) => {
      // The contact travels in the address, so the chat page can tell whose conversations to show.
      void this.router.navigate(['/agente-bot/chat'], { queryParams: { contacto: id } });
    },
  });

  protected async confirmarBorrar(contacto: Contacto): Promise<void> {
    const seguro = await this.questions.ask({
      header: 'Eliminar el contacto',
      message: `Se elimina «${this.nombreCorto(contacto)}» de la agenda del asistente. Sus conversaciones no se borran.`,
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    // Closing the question without consent leaves everything as it was; no request has gone out
    // yet.
    if (!seguro) return;
    this.api.borrarContacto(contacto.id).subscribe({
      next: () => {
        this.messages.success('Contacto eliminado');
        this.lista.reload();
      },
      error: (error: unknown) => {
        diFallo(this.messages, error);
        // Only the answer may have been lost.
        this.lista.reload();
      },
    });
  }
}
