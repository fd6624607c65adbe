/*
 * Lists the vacation balances with search and sorting, shows the pending vacation requests, and
 * opens the dialogs that work on one person. `emp` and `abierto` are shared by those dialogs: the
 * first says whose record is meant, the second which dialog shows, so at most one is open at a
 * time. `abrir` sets both, and `cerrar` clears just the second. `reloadVacaciones` brings the
 * requests, the badge and the balances up to date together.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { nombreEmpleado } from '@company/empleado';
import { AusenciasBadgeService } from '@core/badges/ausencias-badge-service';
import { dayOrInstant } from '@core/days/days';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { matchesPlainly } from '@core/lists/word-filter';
import { Messages } from '@core/messages/messages';
import { documentoAgrupado } from '@core/names/documents';
import { initialsOf } from '@core/names/initials';
import { counted } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import type { Ausencia } from '@shared/ausencias/ausencia';
import { AusenciaDetailDialog } from '@shared/ausencias/ausencia-detalle';
import { AusenciasService } from '@shared/ausencias/ausencias-service';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { map } from 'rxjs';
import { FechasService } from '../fechas-service';
import { AsignarVacacionesDialog } from './asignar-vacaciones-dialog';
import { CorteVacacionesDialog } from './corte-vacaciones-dialog';
import { HistorialDialog } from './historial-dialog';
import { HistorialVacacionesDialog } from './historial-vacaciones-dialog';
import { cuentaDe, SaldoVacaciones, sinCorteYAntiguo } from './saldo-vacaciones';

/** What can be opened for one person. */
type Abierto = 'asignar' | 'carga' | 'corte' | 'historial';

/** Everybody's vacation balance, and the requests that still wait for an answer. */
@Component({
  selector: 'mv-vacaciones-tab',
  imports: [
    ...[LIST_PAGE, Button, CapitalizePipe, DiaPipe, FechaPipe, RowAction, Tooltip],
    ...[AsignarVacacionesDialog, AusenciaDetailDialog, CorteVacacionesDialog, HistorialDialog, HistorialVacacionesDialog],
  ],
  templateUrl: './vacaciones-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VacacionesTab {
  private readonly fechas = inject(FechasService);
  private readonly ausencias = inject(AusenciasService);
  private readonly badge = inject(AusenciasBadgeService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);

  /**
   * Computed, so it follows the session if the permissions it reads are signals. `abrir` checks it
   * again before opening a dialog that writes.
   */
  protected readonly canAsignar = computed(() => this.auth.hasPermission('employees.update'));

  /**
   * Starts with the largest balances on top. The names in `sortBy` are the fields a sort can ask
   * for, so the one in `sort` has to be among them.
   */
  protected readonly lista = wholeList({
    load: this.fechas.saldos,
    size: 25,
    // Position and document number are searched along with the names; the cost centre can be
    // sorted by but not searched.
    search: ({ nombres, apellidos, cedula, cargo }) => [nombres, apellidos, cedula, cargo],
    searchBy: matchesPlainly,
    sort: { field: 'dias_disponibles', order: 'desc' },
    sortBy: {
      apellidos: ({ apellidos }) => apellidos,
      cargo: ({ cargo }) => cargo,
      centro_costo: ({ centro_costo }) => centro_costo,
      fecha_ingreso: ({ fecha_ingreso }) => fecha_ingreso,
      dias_disponibles: ({ dias_disponibles }) => dias_disponibles,
      ultima_vacacion: ({ ultima_vacacion }) => ultima_vacacion,
    },
    onError: () => this.messages.error('Error', 'No fue posible cargar vacaciones.'),
  });
  protected readonly encontrados = computed(() => counted(this.lista.total(), 'empleado activo', 'empleados activos'));

  /** Without them, or without a right to them, the band stays away. */
  protected readonly solicitudes = latest({
    // The query narrows by type and state, and the source is filtered here: entries whose `fuente`
    // isn't 'ausencia' are dropped. An answer without `items` gives an empty list.
    load: () =>
      this.ausencias
        .list({ tipo: 'vacaciones', estado: 'pendiente' })
        .pipe(map(({ items = [] }) => items.filter(({ fuente }) => fuente === 'ausencia'))),
  });
  protected readonly solicitudOpen = signal(false);
  protected readonly dia = dayOrInstant;
  protected readonly solicitudTarget = signal<Ausencia | null>(null);

  /**
   * Keeps the last person after a dialog closes, as `cerrar` doesn't touch it, so a dialog doesn't
   * lose its record while it goes away.
   */
  protected readonly emp = signal<SaldoVacaciones | null>(null);
  protected readonly abierto = signal<Abierto | null>(null);

  protected readonly nombre = nombreEmpleado;
  protected readonly docFmt = documentoAgrupado;
  protected readonly ini = ({ nombres, apellidos }: SaldoVacaciones): string => initialsOf([nombres, apellidos], '');
  protected readonly cuentaDe = cuentaDe;
  protected readonly sinCorteYAntiguo = sinCorteYAntiguo;

  /**
   * Asks for the badge anew when the tab is created, and not just after a change made here.
   */
  constructor() {
    this.badge.refresh();
  }

  /**
   * One change can alter all three: the requests that wait, the badge and the balances. Loading
   * just one again could leave the others showing the earlier state.
   */
  protected reloadVacaciones(): void {
    this.solicitudes.reload();
    this.badge.refresh();
    this.lista.reload();
  }

  /**
   * The target is set along with the flag, so the detail opens on this request and not on the one
   * seen before.
   */
  protected abrirSolicitud(solicitud: Ausencia): void {
    this.solicitudTarget.set(solicitud);
    this.solicitudOpen.set(true);
  }

  protected abrir(cual: Abierto, saldo: SaldoVacaciones): void {
    // Looking at the history needs no permission here. The other three dialogs write, so without
    // the permission the call ends silently and the current dialog stays as it is.
    if (cual !== 'historial' && !this.canAsignar()) return;
    this.emp.set(saldo);
    this.abierto.set(cual);
  }

  protected cerrar(cual: Abierto, abierto: boolean): void {
    // Reacts to a dialog that reports it has closed, and just if it is still the current one. If
    // 'historial' was opened while 'corte' was closing, the late report from 'corte' leaves
    // 'historial' open.
    if (!abierto && this.abierto() === cual) this.abierto.set(null);
  }
}
