/*
 * Lists the requirements and offers for each row the actions that its state allows.
 * accionesRequerimiento builds the menu; moving to another state goes to the dialog it is given,
 * while closing, deleting and generating the acta run here. Each of these jobs is kept under the
 * id of its requirement. Creating and opening are left to the parent through outputs, and it also
 * learns through movido and cerrado when its data may be out of date, even after a failure.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { errorCode } from '@core/api/http-errors';
import { dayOrInstant } from '@core/days/days';
import { webAddress } from '@core/files/stored-file';
import { operations } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { CambioEstadoDialog } from './cambio-estado-dialog';
import { EtiquetaMedio } from './etiqueta-medio';
import { ExportarMedios } from './exportar-button';
import { exportarRequerimientos } from './exportar-medios';
import { mediosLista } from './medios-lista';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { NombresMedios, opciones } from './nombres-medios';
import { claseEstadoRequerimiento, LineaRequerimiento, RequerimientoMedio, siguientesEstados } from './requerimiento-medio';

const OTRA_VEZ = 'Inténtalo de nuevo.';

/** The work on the assets, and its way from the request to the acta. */
@Component({
  selector: 'mv-medios-requerimientos',
  imports: [LIST_PAGE, Button, CambioEstadoDialog, EtiquetaMedio, ExportarMedios, FechaPipe],
  templateUrl: './requerimientos-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediosRequerimientosTab {
  readonly shown = input.required<boolean>();
  readonly nuevo = output();
  readonly abrir = output<RequerimientoMedio>();
  /** A requirement moved or went, also where a refusal says that a colleague was faster. */
  readonly movido = output();
  /** One was closed: its assets have changed, too. */
  readonly cerrado = output();

  private readonly medios = inject(MediosTecnologicosService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);
  /**
   * Looked up by id with of(_id), so that each requirement has its own job instead of one for the
   * whole table.
   */
  private readonly trabajos = operations();
  protected readonly nombres = inject(NombresMedios);
  protected readonly dia = dayOrInstant;
  protected readonly puedeCrear = computed(() => this.auth.hasPermission('medios.create'));

  readonly lista = mediosLista(this.shown, {
    filters: { estado: null as string | null, sistema: null as string | null },
    load: this.medios.listarRequerimientos,
  });

  protected readonly opcionesEstadoReq = computed(() => opciones(this.medios.catalogo()?.estados_requerimiento));
  protected readonly opcionesSistema = computed(() => opciones(this.medios.catalogo()?.sistemas));
  protected readonly claseEstadoRequerimiento = claseEstadoRequerimiento;
  protected readonly acta = ({ acta_url }: RequerimientoMedio): string | null => webAddress(acta_url);
  protected readonly resumenEquipos = resumenEquipos;

  /**
   * Takes the filters and the trimmed search of the list, so the export follows what the user has
   * narrowed down.
   */
  protected readonly exportar = (): Promise<void> =>
    exportarRequerimientos(this.medios, this.nombres, { ...this.lista.criteria(), search: this.lista.search().trim() });

  /**
   * The entries depend on the state. One that is 'finalizado' gets the moves, then closing and
   * deleting, each after a separator; one that is 'cerrado' loses deleting, and gets 'Generar el
   * acta' only while it has no acta_url.
   */
  protected accionesRequerimiento(requerimiento: RequerimientoMedio, cambio: CambioEstadoDialog): ActionMenuItem[] {
    const { estado, acta_url } = requerimiento;
    const edit = { permission: 'medios.update' };
    // The separator carries the permission of the entry it precedes, so that both can be shown or
    // hidden together.
    const line = (permission: string): ActionMenuItem => ({ label: '', separator: true, permission });
    // Closing is left out of the plain moves because it has its own entry, with a question first
    // and an acta as its result.
    const moves = siguientesEstados(estado).filter((destino) => destino !== 'cerrado');
    return [
      { label: 'Abrir', icon: 'pi pi-eye', command: () => this.abrir.emit(requerimiento) },
      ...moves.map((destino): ActionMenuItem => ({
        ...edit,
        label: `Mover a ${this.nombres.estadoReqLabel(destino).toLowerCase()}`,
        icon: 'pi pi-arrow-right',
        command: () => {
          // Nothing is changed yet: the dialog takes over with the requirement and its target
          // state.
          cambio.abrirCambioEstado(requerimiento, destino);
        },
      })),
      ...when(estado === 'finalizado', line('medios.update'), {
        ...edit,
        label: 'Cerrar y generar acta',
        icon: 'pi pi-check-circle',
        severity: 'success',
        command: () => void this.confirmarCierre(requerimiento),
      }),
      ...when(estado === 'cerrado' && !acta_url, {
        ...edit,
        label: 'Generar el acta',
        icon: 'pi pi-file',
        command: () => {
          this.regenerarActa(requerimiento);
        },
      }),
      ...when(estado !== 'cerrado', line('medios.delete'), {
        permission: 'medios.delete',
        label: 'Eliminar',
        icon: 'pi pi-trash',
        severity: 'danger',
        command: () => void this.confirmarEliminarReq(requerimiento),
      }),
    ];
  }

  /**
   * Asks first, because closing can't be undone from this menu: a closed requirement can neither
   * be deleted nor closed again here.
   */
  private async confirmarCierre({ _id }: RequerimientoMedio): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Cerrar el requerimiento',
      message: 'Al cerrar se genera el acta, cada equipo queda con el estado de su resultado y ya no se podrá modificar. ¿Seguimos?',
      accept: 'Cerrar y generar acta',
      reject: 'Todavía no',
    });
    if (!sure) return;
    this.trabajos.of(_id).run(this.medios.cerrarRequerimiento(_id), {
      done: ({ acta_url }) => {
        // Closing can succeed without an acta. The row then has no acta_url, and the menu offers
        // to generate it.
        const detail = acta_url ? 'El acta quedó generada.' : 'Quedó cerrado. El acta se puede generar desde el menú.';
        this.messages.success('Requerimiento cerrado', detail);
        this.cerrado.emit();
      },
      failed: (error) => {
        // The refusal is put into words by faltaParaCerrar, which names the assets that still lack
        // a result.
        this.messages.warn('Falta información', faltaParaCerrar(error));
        // It may be closed all the same, and its devices have their new state.
        this.cerrado.emit();
      },
    });
  }

  private regenerarActa({ _id, consecutivo }: RequerimientoMedio): void {
    this.trabajos.of(_id).run(this.medios.regenerarActa(_id), {
      done: () => {
        this.messages.success('Acta generada', consecutivo);
        // Only this list is read again: a new acta changes the link in the row, so neither movido
        // nor cerrado is needed.
        this.lista.reload();
      },
      failed: () => {
        this.messages.error('No se pudo generar', OTRA_VEZ);
        // A failure may mean that the row shown is no longer current, so the parent is told as if
        // it had moved.
        this.movido.emit();
      },
    });
  }

  private async confirmarEliminarReq({ _id, consecutivo }: RequerimientoMedio): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Eliminar el requerimiento',
      message: `${consecutivo} desaparece del listado.`,
      accept: 'Eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    this.trabajos.of(_id).run(this.medios.eliminarRequerimiento(_id), {
      done: () => {
        this.messages.success('Eliminado', consecutivo);
        this.movido.emit();
      },
      failed: () => {
        this.messages.error('No se pudo', OTRA_VEZ);
        // Told after a failure, too: the requirement may be gone already or have changed its
        // state.
        this.movido.emit();
      },
    });
  }
}

/**
 * Gives a list in both cases, so that it can be spread into the menu. The items are built even
 * when they are left out, so building them must have no effect of its own.
 */
const when = (holds: boolean, ...items: ActionMenuItem[]): ActionMenuItem[] => (holds ? items : []);

/**
 * 'Cámara domo' with the code 'CAM-04' gives 'Cámara domo (CAM-04)'; without a code the brackets
 * go as well.
 */
const equipo = ({ medio_tipo_label, medio_codigo }: LineaRequerimiento): string =>
  `${medio_tipo_label ?? ''}${medio_codigo ? ` (${medio_codigo})` : ''}`;
/** The first two assets. */
export const resumenEquipos = ({ lineas }: RequerimientoMedio): string => (lineas ?? []).slice(0, 2).map(equipo).join(', ');

function faltaParaCerrar(error: unknown): string {
  // Two codes have a remedy of their own; whatever else went wrong, a lost connection included,
  // gets the general text.
  switch (errorCode(error)) {
    case 'lineas_sin_resultado':
      return `Falta el resultado de: ${equiposDe(error).join(', ')}. Sin eso el acta sale en blanco.`;
    case 'sin_lineas_de_intervencion':
      return 'El requerimiento no tiene equipos: agrégalos antes de cerrarlo.';
    default:
      return 'No se pudo cerrar. Inténtalo de nuevo.';
  }
}

/** Those that the refusal names. */
function equiposDe(error: unknown): string[] {
  // The cast only describes the expected shape and checks nothing. The optional steps turn a body
  // without detail or names into an empty list.
  const { error: body } = error as { error?: { detail?: { equipos?: string[] } } };
  return body?.detail?.equipos ?? [];
}
