/*
 * Lists the candidates by page and state, and offers for each row what its state allows.
 * `actionsFor` builds the row's menu: some entries note the candidate and open a dialog, others
 * run at once through `comandos`. `onMutation` is the common end of a change made here and brings
 * both the list and the badge up to date, while a change announced through `written('candidatos')`
 * reloads the list alone. The dialogs' code is imported dynamically and shares one handler for a
 * failed load.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { CandidatosBadgeService } from '@core/badges/candidatos-badge-service';
import { fetchedPart } from '@core/fetched-part';
import { pagedList } from '@core/lists/paged-list';
import { reloadOn, written } from '@core/live/reload-on';
import { Messages } from '@core/messages/messages';
import { initialsOf } from '@core/names/initials';
import { labelOf } from '@core/names/references';
import { estadoDe, opcionesDe } from '@core/names/words';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import {
  Candidato,
  ciudadDeResidencia,
  documentoDe,
  EstadoCandidato,
  ESTADOS_CANDIDATO,
  hitosDe,
  nombreCandidato,
  otrasSucursales,
  permite,
} from './candidato';
import { CandidatoAprobarDialog } from './candidato-aprobar-dialog';
import { CandidatoCreateDialog } from './candidato-create-dialog';
import { CandidatoRechazarDialog } from './candidato-rechazar-dialog';
import { CandidatosService } from './candidatos-service';
import { CandidatoBulkUploadDialog } from './carga/candidato-bulk-upload-dialog';
import { comandosCandidato } from './comandos-candidato';
import { CandidatoDetailDialog } from './ficha/candidato-detail-dialog';

/** The recruitment desk: everybody who may be hired, and what can be done with each. */
@Component({
  selector: 'mv-candidatos-list',
  imports: [
    ...[LIST_PAGE, Button, CandidatoAprobarDialog, CandidatoBulkUploadDialog, CandidatoCreateDialog, CandidatoDetailDialog],
    ...[CandidatoRechazarDialog, FechaPipe],
  ],
  templateUrl: './candidatos-list-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CandidatosListPage {
  private readonly candidatos = inject(CandidatosService);
  private readonly badge = inject(CandidatosBadgeService);
  private readonly messages = inject(Messages);

  protected readonly estados = opcionesDe(ESTADOS_CANDIDATO);
  /**
   * `list` is handed over detached from its service, so it has to work without being called as a
   * method of it.
   */
  protected readonly lista = pagedList({
    filters: { estado: null as EstadoCandidato | null },
    load: this.candidatos.list,
    searchDelay: 250,
    onError: () => {
      this.messages.error('No pudimos cargar los candidatos', 'Intenta nuevamente en unos segundos.', { life: 4500 });
    },
  });
  /**
   * Names the chosen state inside the sentence, hence the lower case: 'en_progreso' gives "en
   * progreso". With no state chosen, the general sentence stands.
   */
  protected readonly vacia = computed(() => {
    const { estado } = this.lista.filters();
    return estado ? `No hay candidatos en estado "${ESTADOS_CANDIDATO[estado].label.toLowerCase()}"` : 'No hay candidatos';
  });

  /* One dialog at a time, for the candidate whose row was pressed. */
  protected readonly createOpen = signal(false);
  protected readonly bulkOpen = signal(false);
  protected readonly aprobarOpen = signal(false);
  protected readonly rechazarOpen = signal(false);
  protected readonly detailOpen = signal(false);
  /**
   * The candidate to correct, or null to register a new one. One dialog serves both, so whoever
   * opens it sets this first.
   */
  protected readonly editado = signal<Candidato | null>(null);
  /**
   * Set from the pressed row before a dialog opens; the rejection dialog, for one, sends nothing
   * while the id is null.
   */
  protected readonly targetId = signal<string | null>(null);
  protected readonly targetNombre = signal('');
  protected readonly dialogos = fetchedPart({
    load: () =>
      Promise.all([
        ...[import('./candidato-create-dialog'), import('./candidato-aprobar-dialog'), import('./candidato-rechazar-dialog')],
        ...[import('./carga/candidato-bulk-upload-dialog'), import('./ficha/candidato-detail-dialog')],
      ]),
    // A further dialog needs its signal both here and in `failed`; left out here, opening it would
    // not ask for the code.
    when: () => this.createOpen() || this.bulkOpen() || this.aprobarOpen() || this.rechazarOpen() || this.detailOpen(),
    // One failed import rejects the whole `Promise.all`, so all the signals go back to false. Left
    // at true, a signal would not change on the next press, and setting it again would notify
    // nobody.
    failed: () => {
      for (const open of [this.createOpen, this.bulkOpen, this.aprobarOpen, this.rechazarOpen, this.detailOpen]) open.set(false);
    },
    ahead: true,
  });

  private readonly comandos = comandosCandidato(() => {
    this.onMutation();
  });

  /* What the cells of a row say. */
  protected readonly nombre = nombreCandidato;
  protected readonly ciudad = ciudadDeResidencia;
  protected readonly hitos = hitosDe;
  protected readonly otras = otrasSucursales;
  protected readonly estado = (estado: string) => estadoDe(ESTADOS_CANDIDATO, estado);
  protected readonly centro = ({ centro_costo_id }: Candidato): string => labelOf(centro_costo_id, 'Sin asignar');
  /**
   * A record without a type reads as "CC", and a missing number leaves nothing after the space:
   * with only `cedula` '123' the cell says "CC 123".
   */
  protected readonly documento = ({ doc_tipo, cedula }: Candidato): string => `${documentoDe(doc_tipo, 'enLista')} ${cedula ?? ''}`;
  protected readonly initials = ({ nombres, apellidos }: Candidato): string => initialsOf([nombres, apellidos]);

  constructor() {
    // `reload` is passed on as a bare function, so it must not depend on being called through
    // `lista`.
    reloadOn(written('candidatos'), this.lista.reload);
  }

  protected onMutation(): void {
    this.lista.reload();
    this.badge.refresh();
  }

  /**
   * Clears the candidate of an earlier edit; otherwise the dialog would open to correct that
   * person instead of registering a new one.
   */
  protected openCreate(): void {
    this.editado.set(null);
    this.createOpen.set(true);
  }

  /**
   * Asks `permite` for each entry except the detail, which is always offered. An 'aprobado'
   * candidate thus has "Ver detalle" alone, and one in an unknown state has that and "Eliminar".
   */
  protected actionsFor(candidato: Candidato): ActionMenuItem[] {
    const { estado } = candidato;
    // Returns the command rather than running it, so nothing is set while the menu is being built.
    // On a press, id and name are set before the dialog's signal, so it never opens for the
    // previous row.
    const open = (dialog: typeof this.detailOpen) => () => {
      this.targetId.set(candidato._id);
      this.targetNombre.set(nombreCandidato(candidato));
      dialog.set(true);
    };
    // Hands over the whole row, not just its id as `open` does, because the form is filled from a
    // record.
    const editar = (): void => {
      this.editado.set(candidato);
      this.createOpen.set(true);
    };
    // Gathered apart because the group brings its own separator, which may only appear when
    // something follows: 'creado' allows none of the three and gets no line, 'enviado' allows all
    // of them.
    const cambios: ActionMenuItem[] = [
      ...(permite(estado, 'reabrir')
        ? [{ label: 'Cambiar a "En progreso" (reabrir)', icon: 'pi pi-replay', command: () => this.comandos.reabrir(candidato) }]
        : []),
      ...(permite(estado, 'aprobar')
        ? [{ label: 'Cambiar a "Aprobado"', icon: 'pi pi-check', severity: 'success' as const, command: open(this.aprobarOpen) }]
        : []),
      ...(permite(estado, 'rechazar')
        ? [{ label: 'Cambiar a "Rechazado"', icon: 'pi pi-times', severity: 'danger' as const, command: open(this.rechazarOpen) }]
        : []),
    ];
    return [
      { label: 'Ver detalle', icon: 'pi pi-eye', command: open(this.detailOpen) },
      ...(permite(estado, 'editar') ? [{ label: 'Editar datos del candidato', icon: 'pi pi-pencil', command: editar }] : []),
      ...(permite(estado, 'reenviar')
        ? [{ label: 'Reenviar correo de acceso', icon: 'pi pi-envelope', command: () => this.comandos.reenviar(candidato) }]
        : []),
      ...(cambios.length ? [{ label: '', separator: true }, ...cambios] : []),
      ...(permite(estado, 'vincular')
        ? [{ label: 'Ya está creado como empleado', icon: 'pi pi-link', command: () => this.comandos.vincular(candidato) }]
        : []),
      ...(permite(estado, 'eliminar')
        ? [
            { label: '', separator: true },
            { label: 'Eliminar', icon: 'pi pi-trash', severity: 'danger' as const, command: () => this.comandos.eliminar(candidato) },
          ]
        : []),
    ];
  }
}
