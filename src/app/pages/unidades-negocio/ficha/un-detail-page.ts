/*
 * Shows one site in tabs, either as a page that takes its id from the address or as a dialog that
 * takes it from an input. The loader fetches the record and holds the current copy, which `un`
 * exposes. A state change, a saved form and a saved note all write their result back through
 * `loader.change`, and each checks first that the same site is still shown. Saved forms and notes
 * are also passed on through `saved`.
 */
import { NgTemplateOutlet, TitleCasePipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { ciudadLabel } from '@company/catalogos';
import { ElementoIntendencia, ESTADOS_UNIDAD, EstadoUnidad, UnidadNegocio } from '@company/unidad-negocio';
import { fetchedPart } from '@core/fetched-part';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { DIALOG } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { StateTag } from '@shared/page/state-tag';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { TabsModule } from 'primeng/tabs';
import { catchError, map, of } from 'rxjs';
import { ACTIVIDADES_UN, PeriodoUn, TipoActividadUn } from '../actividad-un';
import { CAMBIOS_DE_ESTADO, preguntaDeEstado } from '../cambio-estado';
import { UnFormDialog } from '../form/un-form-dialog';
import { UnQrTab } from '../qr/un-qr-tab';
import { UnRepositorioTab } from '../repositorio/un-repositorio-tab';
import { UnService } from '../un-service';
import { DashboardTab } from './dashboard-tab';
import { EquipoUn } from './equipo-un';
import { EstudiosUn } from './estudios-un';
import { HistoriaTab } from './historia-tab';
import { IntendenciaUn } from './intendencia-un';
import { ResumenUn } from './resumen-un';

const TABS = [
  { value: 'resumen', label: 'Resumen', icon: 'pi-info-circle' },
  { value: 'dashboard', label: 'Dashboard', icon: 'pi-chart-line' },
  { value: 'historia', label: 'Historia', icon: 'pi-history' },
  { value: 'equipo', label: 'Equipo', icon: 'pi-users' },
  { value: 'intendencia', label: 'Intendencia', icon: 'pi-box' },
  { value: 'estudio', label: 'Estudio de seguridad', icon: 'pi-shield' },
  { value: 'qr', label: 'QR', icon: 'pi-qrcode' },
  { value: 'repositorio', label: 'Repositorio', icon: 'pi-folder-open' },
] as const;

/**
 * The union of the `value` literals above, which `as const` keeps from widening to string; a new
 * entry in TABS extends it.
 */
type Tab = (typeof TABS)[number]['value'];

/** A site's file ("hoja de vida"): a page of its own, or a dialog that serves every site of the list. */
@Component({
  selector: 'mv-un-detail',
  imports: [
    Button,
    DashboardTab,
    DIALOG,
    EquipoUn,
    EstudiosUn,
    FailedPanel,
    HistoriaTab,
    IntendenciaUn,
    NgTemplateOutlet,
    ResumenUn,
    RouterLink,
    StateTag,
    TabsModule,
    TitleCasePipe,
    UnFormDialog,
    UnNombrePipe,
    UnQrTab,
    UnRepositorioTab,
  ],
  templateUrl: './un-detail-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnDetailPage {
  readonly asDialog = input(false);
  /** The site that the dialog shows. */
  readonly unInputId = input<string | null>(null);
  readonly visible = model(false);
  /** The site as it is after an edit or a new note. */
  readonly saved = output<UnidadNegocio>();

  private readonly units = inject(UnService);
  private readonly auth = inject(AuthService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Read once, when the component is created. The loader uses it only outside dialog mode.
   */
  private readonly addressId = inject(ActivatedRoute).snapshot.paramMap.get('id');

  /**
   * In dialog mode a new `unInputId` leads to another load. When a load fails, the page goes back
   * to the list, while the dialog stays where it is and just shows the message.
   */
  protected readonly loader = latest({
    of: () => (this.asDialog() ? this.unInputId() : this.addressId),
    load: (id) => this.units.get(id).pipe(map(({ item }) => item)),
    onError: () => {
      this.messages.error('Error', 'No fue posible cargar la UN.');
      if (!this.asDialog()) void this.router.navigateByUrl('/unidades-negocio');
    },
  });
  protected readonly un = this.loader.value;

  protected readonly tabs = TABS;
  /**
   * Can be set freely, but falls back to 'resumen' when `unInputId` changes: a dialog left on 'qr'
   * for one site opens the next site on 'resumen'.
   */
  protected readonly activeTab = linkedSignal<string | null, Tab>({ source: this.unInputId, computation: () => 'resumen' });
  /* These stay from one site to the next. */
  protected readonly periodo = signal<PeriodoUn>('30d');
  /**
   * Starts with every activity type switched on. The cast is needed because `Object.keys` is typed
   * as string[].
   */
  protected readonly feedActiveTypes = signal<readonly TipoActividadUn[]>(Object.keys(ACTIVIDADES_UN) as TipoActividadUn[]);
  protected readonly itemAbierto = signal<string | null>(null);

  protected readonly canUpdate = computed(() => this.auth.hasPermission('un.update'));
  protected readonly canDelete = computed(() => this.auth.hasPermission('un.delete'));
  protected readonly estados = ESTADOS_UNIDAD;
  protected readonly ciudad = ciudadLabel;

  protected readonly dialogOpen = signal(false);
  /**
   * The form's code is imported on demand, once `dialogOpen` is true. If the import fails, the
   * flag goes back to false, so it doesn't claim an open dialog that has no form.
   */
  protected readonly formulario = fetchedPart({
    load: () => import('../form/un-form-dialog'),
    when: this.dialogOpen,
    failed: () => {
      this.dialogOpen.set(false);
    },
  });
  protected readonly cambio = operation();
  private readonly dashboard = viewChild(DashboardTab);
  /**
   * Undefined while no IntendenciaUn is rendered, which `hayNotas` counts as having no notes.
   */
  protected readonly intendencia = viewChild(IntendenciaUn);
  /** The notes are all that is written in the file itself. */
  protected readonly hayNotas = (): boolean => !!this.intendencia()?.hayNotas();

  /**
   * Asks first, then runs the request through `cambio`. Without a loaded site, or when the answer
   * is no, nothing is sent.
   */
  protected async cambiarEstado(estado: EstadoUnidad): Promise<void> {
    const un = this.un();
    if (!un || !(await this.questions.ask(preguntaDeEstado(un, estado)))) return;
    // Only 'activa' reactivates; any other state goes to `deshabilitar`.
    this.cambio.run(estado === 'activa' ? this.units.reactivar(un._id) : this.units.deshabilitar(un._id), {
      done: ({ item }) => {
        // Later spreads win: the old record, then the chosen state, then whatever fields the
        // server answered. If the answer has no `estado`, the chosen one stands.
        this.show({ ...un, estado, ...item });
        this.messages.success('Listo', CAMBIOS_DE_ESTADO[estado].hecho);
      },
      failed: () => {
        this.messages.error('Error', estado === 'activa' ? 'No fue posible reactivar.' : CAMBIOS_DE_ESTADO[estado].fallo);
      },
    });
  }

  /** The form gives what the save answered; the file shows what is stored. */
  protected onSaved(sent: UnidadNegocio | null): void {
    if (!sent) return;
    this.dashboard()?.forget();
    // The site is read again after the save. If that read fails, `catchError` puts the form's own
    // record in its place, so the view and the listeners of `saved` still get an update.
    // Destroying the component ends the wait.
    this.units
      .get(sent._id)
      .pipe(
        map(({ item }) => item),
        catchError(() => of(sent)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((un) => {
        // `show` ignores the record if the dialog has moved to another site, but `saved` still
        // emits it, since the edit did happen.
        this.show(un);
        this.saved.emit(un);
      });
  }

  protected onObservacionGuardada(unId: string, item: ElementoIntendencia): void {
    // Without an id there is nothing to match by: undefined would equal the missing id of any
    // other element that has none.
    if (!item._id) return;
    // Copies the site and its list and merges the new fields into the one element with this id;
    // the others keep their objects. A note for a site that is no longer shown leaves the record
    // as it is.
    this.loader.change((un) =>
      un._id === unId ? { ...un, intendencia: un.intendencia?.map((one) => (one._id === item._id ? { ...one, ...item } : one)) } : un,
    );
    // Read after the change, so the emitted record already contains the note. If another site is
    // shown by now, nothing is emitted.
    const un = this.un();
    if (un?._id === unId) this.saved.emit(un);
  }

  /** A newer record of the site shown; the dialog may have gone on to another one. */
  private show(un: UnidadNegocio): void {
    // Matches by `_id`, so an answer that arrives late can't replace the site that is now on
    // screen.
    this.loader.change((shown) => (shown._id === un._id ? un : shown));
  }
}
