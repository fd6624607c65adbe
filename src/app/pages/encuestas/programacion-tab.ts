/*
 * Shows the scheduled surveys in a table and lets people edit or remove them and hand out the
 * public link. The list and the record being edited live in the shared store; the component itself
 * only remembers the rows whose link is being made. Copying and renewing both read the schedule
 * again first, as the token in the row may be outdated, and put what they find back into the list.
 * The link then goes to the clipboard, or into a message if copying fails.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { refusalText } from '@core/api/refusals';
import { copyText } from '@core/files/copy-text';
import { Messages } from '@core/messages/messages';
import { recordOf } from '@core/names/references';
import { surveysSite } from '@core/surveys-site';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { map, Observable, of, switchMap } from 'rxjs';
import { estadoActiva } from './definiciones-tab';
import type { EncuestaProgramada } from './encuesta-programada';
import { EncuestasService } from './encuestas-service';
import { EncuestasStore, incompleta } from './encuestas-store';

const enlacePublico = (token: string): string => `${surveysSite()}/responder/${token}`;

/** Which site is surveyed when, and the link by which its client answers. */
@Component({
  selector: 'mv-programacion-tab',
  imports: [LIST_PAGE, FechaPipe, UnNombrePipe],
  template: `
    <section class="card">
      <mv-filter-bar search="Buscar UN…" [list]="store.programadas" />
      @if (faltan(); as cuantas) {
        <mv-results-bar clear="" [list]="store.programadas" [text]="cuantas" />
      }
      <mv-list-table
        label="Programación"
        minWidth="62rem"
        icon="pi-calendar-times"
        empty="Sin programaciones"
        emptyHelp="Programa la primera encuesta para empezar."
        noMatch="Ninguna UN coincide con la búsqueda"
        failed="No fue posible cargar programaciones."
        [sizes]="[10, 20, 50]"
      >
        <tr *mvHead>
          <th mvSort="un">UN</th>
          <th mvSort="frecuencia_meses">Frecuencia</th>
          <th mvSort="proximo_envio">Próximo envío</th>
          <th mvSort="ultimo_envio">Último envío</th>
          <th>Destinatario</th>
          <th>Estado</th>
          <th class="w-12 text-right">Acc.</th>
        </tr>
        <tr *mvRow="let programada of store.programadas">
          <td class="min-w-44">
            <div class="font-medium">{{ (unidad(programada)?.nombre | mvUn) || '—' }}</div>
            <div class="text-xs text-surface-500 dark:text-surface-400">{{ unidad(programada)?.tipo }}</div>
          </td>
          <td class="whitespace-nowrap">cada {{ programada.frecuencia_meses }} meses</td>
          <td class="whitespace-nowrap">
            {{ programada.proximo_envio | mvDate: 'date' }}
            @if (programada.proximo_envio) {
              <div class="text-xs text-surface-500 dark:text-surface-400">{{ programada.proximo_envio | mvDate: 'time' }}</div>
            }
          </td>
          <td class="whitespace-nowrap">
            {{ programada.ultimo_envio | mvDate: 'date' }}
            @if (programada.ultimo_envio) {
              <div class="text-xs text-surface-500 dark:text-surface-400">{{ programada.ultimo_envio | mvDate: 'time' }}</div>
            }
          </td>
          <td class="person-cell">
            {{ programada.destinatario?.nombre || '—' }}
            <div class="text-xs text-surface-500 dark:text-surface-400">{{ programada.destinatario?.email }}</div>
          </td>
          <td><mv-state-tag [estado]="estado(programada.activa)" /></td>
          <td class="text-right"><mv-action-menu [items]="programadaActions(programada)" /></td>
        </tr>
      </mv-list-table>
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgramacionTab {
  protected readonly store = inject(EncuestasStore);
  private readonly encuestas = inject(EncuestasService);
  private readonly messages = inject(Messages);

  /**
   * The bar above the table appears only while this gives a text.
   */
  protected readonly faltan = computed(() => incompleta(this.store.programadas, 'programaciones'));
  protected readonly estado = estadoActiva;
  /**
   * The template reads the result with "?.", as there may be no record behind the reference.
   */
  protected readonly unidad = ({ un_id }: EncuestaProgramada) => recordOf(un_id);
  /** Their new link is on its way. */
  private readonly generating = new Set<string>();

  /**
   * The token decides on the entries: with one, the link can be copied or renewed; without one, it
   * can only be generated. Copying is the one entry that asks for no permission.
   */
  protected programadaActions(programada: EncuestaProgramada): ActionMenuItem[] {
    const permission = 'encuestas.update';
    return [
      { label: 'Editar', icon: 'pi pi-pencil', permission, command: () => this.store.openProgramadaEdit(programada) },
      ...(programada.token_actual
        ? [
            { label: 'Copiar URL pública', icon: 'pi pi-copy', command: () => this.copiarUrl(programada) },
            { label: 'Regenerar token', icon: 'pi pi-refresh', permission, command: () => this.regenerarToken(programada, true) },
          ]
        : [{ label: 'Generar URL pública', icon: 'pi pi-link', permission, command: () => this.regenerarToken(programada, false) }]),
      { label: 'Eliminar', icon: 'pi pi-trash', severity: 'danger', permission, command: () => this.store.programada.remove(programada) },
    ];
  }

  /** The link as it is by now: a colleague may have made a new one, and the old one is dead. */
  private vigente({ _id, un_id }: EncuestaProgramada): Observable<string | undefined> {
    // The unit's name goes along with the id, or an empty text where the reference holds no name.
    return this.encuestas.programada(_id, recordOf(un_id)?.nombre ?? '').pipe(
      map(({ token_actual }) => {
        // The list learns of the fresh token before the caller does, even if it is gone, so the
        // menu doesn't go on from the old one.
        this.store.programadas.put({ _id, token_actual });
        return token_actual ?? undefined;
      }),
    );
  }

  private copiarUrl(programada: EncuestaProgramada): void {
    // The link is built from the token just read, not from the one in the row, which may no longer
    // work.
    this.vigente(programada).subscribe({
      next: (token) => {
        if (token) void this.darUrl(enlacePublico(token));
        else this.messages.warn('Sin URL pública', 'El enlace ya no está. Genere uno nuevo.');
      },
      error: (error: unknown) => {
        this.messages.failure('Error', error, 'No se pudo leer el enlace.');
      },
    });
  }

  private async darUrl(url: string): Promise<void> {
    // Where the clipboard refuses, the message shows the link itself so that it can still be taken
    // by hand.
    if (await copyText(url)) this.messages.success('URL copiada', url);
    else this.messages.info('URL', url);
  }

  private regenerarToken(programada: EncuestaProgramada, again: boolean): void {
    // The token as the user saw it is kept here, before vigente puts a newer one into the list;
    // the comparison below needs the old one.
    const { _id, token_actual } = programada;
    // A second click on the same row does nothing while the first is under way, as it would
    // replace the link just made. Other rows are not held up.
    if (this.generating.has(_id)) return;
    this.generating.add(_id);
    const ready = this.messages.waiting(again ? 'Regenerando token…' : 'Generando URL pública…', 'Esto puede tomar unos segundos.');
    // Frees the row and calls what waiting gave back. Each outcome below has to reach this, or the
    // row stays locked until the component is created anew.
    const end = (): void => {
      this.generating.delete(_id);
      ready();
    };
    const nuevo = this.vigente(programada).pipe(
      switchMap((token) => {
        // If the row showed "abc" and the server now has "xyz", a colleague was faster: theirs is
        // kept and nothing is regenerated. With "abc" still there, or no token at all, a new one
        // is requested.
        const deOtro = token && token !== token_actual ? token : null;
        return deOtro ? of({ deOtro }) : this.encuestas.regenerarToken(_id).pipe(map((propio) => ({ propio })));
      }),
    );
    nuevo.subscribe({
      next: (hecho) => {
        // The key tells the two results apart, not its value: deOtro is present only when no new
        // token was requested.
        if ('deOtro' in hecho) {
          end();
          this.messages.info('Otra persona ya generó un enlace nuevo', 'Es el que sirve: cópielo con «Copiar URL pública».', {
            life: 8000,
          });
        } else if (hecho.propio) {
          // The row stays locked until copying has been tried and its message shown, while the
          // list gets the new token at once.
          void this.entregar(enlacePublico(hecho.propio), again).then(end);
          this.store.programadas.put({ _id, token_actual: hecho.propio });
        } else {
          // The reply held no token, so there is nothing to copy yet; the message points to the
          // menu, and the reload below fetches the row again.
          end();
          this.messages.success(again ? 'Token regenerado' : 'URL generada', 'Cópiela con «Copiar URL pública».', { life: 5000 });
        }
        // Reached after all three outcomes above, but not after a failure.
        this.store.programadas.reload();
      },
      error: (error: unknown) => {
        // Covers a failure of the first reading as well as of the renewal, since both run in the
        // one stream.
        end();
        this.messages.error('Error', refusalText({ other: 'No se pudo regenerar el token.' }, error), { life: 5000 });
      },
    });
  }

  /**
   * Tells apart a renewed link and a first one only where copying worked; otherwise the link is
   * shown under the same title for both.
   */
  private async entregar(url: string, again: boolean): Promise<void> {
    const how = { life: 5000 };
    if (await copyText(url)) this.messages.success(again ? 'Token regenerado y URL copiada' : 'URL generada y copiada', url, how);
    else this.messages.info('URL generada', url, how);
  }
}
