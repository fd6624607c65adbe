/*
 * Pages and filters the assets through the service, builds the actions of each row, and exports
 * what the filters and the search select. Creating, editing, showing the history and scheduling
 * are only emitted, with the asset where there is one, so the parent has to open the dialogs.
 * Retiring an asset is the one change made here: after a confirmation it calls the service. On
 * success `retirado` leaves the refresh to the parent; on failure the list is reloaded on the
 * spot.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { operations } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { EtiquetaMedio } from './etiqueta-medio';
import { ExportarMedios } from './exportar-button';
import { exportarInventario } from './exportar-medios';
import { claseEstadoMedio, MedioTecnologico, nivelSemaforo, textoDiasRestantes } from './medio-tecnologico';
import { mediosLista } from './medios-lista';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { NombresMedios, opciones } from './nombres-medios';

/** Every asset, with its state and its next maintenance. */
@Component({
  selector: 'mv-medios-inventario',
  imports: [LIST_PAGE, Button, EtiquetaMedio, ExportarMedios, RowAction],
  templateUrl: './inventario-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediosInventarioTab {
  /**
   * Handed to `mediosLista`, which adopts a page size chosen in another tab only while this is
   * true, so a hidden tab sends no request for it.
   */
  readonly shown = input.required<boolean>();
  readonly nuevo = output();
  readonly editar = output<MedioTecnologico>();
  readonly hojaDeVida = output<MedioTecnologico>();
  readonly programar = output<MedioTecnologico>();
  readonly retirado = output();

  private readonly medios = inject(MediosTecnologicosService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);
  private readonly bajas = operations();
  protected readonly nombres = inject(NombresMedios);
  protected readonly puedeCrear = computed(() => this.auth.hasPermission('medios.create'));

  /**
   * Public because the page reaches it through `viewChild` to call `changed()` and look at
   * `rows()`. A filter that is null isn't applied.
   */
  readonly lista = mediosLista(this.shown, {
    filters: { sistema: null as string | null, estado: null as string | null, vencidos: null as string | null },
    load: this.medios.listarMedios,
  });

  /**
   * The catalogue is null until a reading succeeds, hence the `?.`; as a computed value the
   * choices follow once it arrives.
   */
  protected readonly opcionesSistema = computed(() => opciones(this.medios.catalogo()?.sistemas));
  protected readonly opcionesEstadoEquipo = computed(() => opciones(this.medios.catalogo()?.estados_equipo));
  protected readonly opcionesVencidos = [{ value: '1', label: 'Solo vencidos' }];

  protected readonly claseEstado = claseEstadoMedio;
  protected readonly claseSemaforo = nivelSemaforo;
  protected readonly textoSemaforo = textoDiasRestantes;

  /** With what stands in the search box, also before Enter. */
  protected readonly exportar = (): Promise<void> =>
    exportarInventario(this.medios, this.nombres, { ...this.lista.criteria(), search: this.lista.search().trim() });

  /**
   * The separator asks for the same permission as the entry below it, so both stand or fall
   * together.
   */
  protected accionesEquipo(medio: MedioTecnologico): ActionMenuItem[] {
    return [
      { label: 'Editar', icon: 'pi pi-pencil', permission: 'medios.update', command: () => this.editar.emit(medio) },
      { label: 'Registrar mantenimiento', icon: 'pi pi-wrench', permission: 'medios.create', command: () => this.programar.emit(medio) },
      { label: '', separator: true, permission: 'medios.delete' },
      {
        label: 'Dar de baja',
        icon: 'pi pi-trash',
        severity: 'danger',
        permission: 'medios.delete',
        command: () => void this.confirmarBaja(medio),
      },
    ];
  }

  /**
   * With the label "Cámara domo" and the code "CAM-01" the question begins "Cámara domo (CAM-01)
   * sale del inventario"; without a code the brackets go too.
   */
  private async confirmarBaja({ _id, tipo_elemento_label: nombre = '', codigo }: MedioTecnologico): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Dar de baja el equipo',
      message: `${nombre}${codigo ? ` (${codigo})` : ''} sale del inventario. Su historial y sus actas se conservan.`,
      accept: 'Dar de baja',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    this.bajas.of(_id).run(this.medios.eliminarMedio(_id), {
      done: () => {
        // `||` and not `??`, so that an empty code also gives way to the name.
        this.messages.success('Equipo dado de baja', codigo || nombre);
        this.retirado.emit();
      },
      failed: () => {
        this.messages.error('No se pudo', 'Inténtalo de nuevo.');
        this.lista.reload();
      },
    });
  }
}
