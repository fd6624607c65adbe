/*
 * Shows the conversations with their search and filters, and offers the chosen one to its parent
 * through an output. Rows and filter values live in ListaChat, so a filter changed here leads to a
 * new request there, and the rows come back through its signals. What this class adds is the
 * wording of a row and the choices of the filter buttons.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { IconField } from 'primeng/iconfield';
import { InputIcon } from 'primeng/inputicon';
import { InputText } from 'primeng/inputtext';
import { AvatarBot } from '../avatar';
import { Conversacion, enUnaLinea, horaCorta, nombreDe } from '../conversacion';
import { fondoEtapa } from '../embudo';
import { tipoMensaje } from '../mensaje';
import { CatalogosChat } from './catalogos-chat';
import { HiloChat } from './hilo-chat';
import { ListaChat } from './lista-chat';

/** Search, filters and rows of the conversations. */
@Component({
  selector: 'mv-lista-panel',
  imports: [AvatarBot, Button, EmptyPanel, FailedPanel, FormsModule, IconField, InputIcon, InputText, Placeholder, SelectField],
  templateUrl: './lista-panel.html',
  styles: `
    .filtro {
      padding: 0.25rem 0.75rem;
      border: 1px solid var(--p-surface-300);
      border-radius: 999px;
      font-size: 0.8rem;
      cursor: pointer;
    }
    .filtro[aria-pressed='true'] {
      border-color: var(--p-primary-color);
      color: var(--p-primary-contrast-color);
      background: var(--p-primary-color);
    }
    :host-context(.app-dark) .filtro:not([aria-pressed='true']) {
      border-color: var(--p-surface-700);
    }
    .fila {
      display: flex;
      gap: 0.75rem;
      width: 100%;
      padding: 0.7rem 0.9rem;
      border-bottom: 1px solid var(--p-surface-100);
      text-align: left;
      cursor: pointer;
    }
    .fila:hover {
      background: var(--p-surface-50);
    }
    .fila[aria-current='true'] {
      background: color-mix(in srgb, var(--p-primary-color), transparent 90%);
      box-shadow: inset 3px 0 var(--p-primary-color);
    }
    :host-context(.app-dark) .fila {
      border-color: var(--p-surface-800);
    }
    :host-context(.app-dark) .fila:not([aria-current='true']):hover {
      background: var(--p-surface-800);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListaPanel {
  /**
   * ListaChat has to be provided further up, since this component doesn't provide it.
   */
  protected readonly lista = inject(ListaChat);
  protected readonly catalogos = inject(CatalogosChat);
  /**
   * The signal itself, uncalled, so that the template follows the open conversation as it changes.
   */
  protected readonly activaId = inject(HiloChat).activaId;
  readonly elegida = output<Conversacion>();

  /**
   * The chosen stage goes in as an argument, so the options are worked out again when the filters
   * change.
   */
  protected readonly opcionesEtapa = computed(() => this.catalogos.opcionesFiltro(this.lista.filtros().fEtapa));
  /**
   * Here null is a choice of its own. The list starts at 'abierta', so 'Todas' counts as an active
   * filter.
   */
  protected readonly estados = [
    { valor: 'abierta', texto: 'Abiertas' },
    { valor: 'cerrada', texto: 'Cerradas' },
    { valor: null, texto: 'Todas' },
  ] as const;
  /**
   * There is no entry for null, the value the mode filter starts with.
   */
  protected readonly modos = [
    { valor: 'ia', texto: 'IA', icono: 'pi-sparkles' },
    { valor: 'humano', texto: 'Humano', icono: 'pi-user' },
  ] as const;

  protected readonly nombreDe = nombreDe;
  protected readonly fondo = fondoEtapa;
  /**
   * A row without a last message time falls back to when it was updated.
   */
  protected readonly hora = ({ ultimoMensajeEn, updatedAt }: Conversacion): string => horaCorta(ultimoMensajeEn ?? updatedAt);

  /** What was said last. */
  protected readonly avance = ({ ultimoMensaje }: Conversacion): string => {
    if (!ultimoMensaje) return 'Sin mensajes';
    const { contentType, texto } = ultimoMensaje;
    // A missing type counts as text: a live event with 'Hola' and no contentType still shows its
    // words.
    return contentType && contentType !== 'texto' ? tipoMensaje(contentType) : enUnaLinea(texto);
  };

  /**
   * Both fields change in one call, so the list is read once. Search, mode, stage and the
   * unassigned filter stay as they are, which means the result can still be narrowed.
   */
  protected verTodas(): void {
    this.lista.filtrar({ fContacto: null, fEstado: 'abierta' });
  }
}
