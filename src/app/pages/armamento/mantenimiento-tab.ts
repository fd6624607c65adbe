/*
 * Lists the weapons by their next maintenance, with a filter by urgency, and lets the interval
 * between maintenances be changed. One load fetches the list and also asks for the figures, and
 * either answer can bring the interval in force. Both pass through tomarIntervalo, which updates
 * the value in force without overwriting an edit in the box. Saving a new interval reloads the
 * list, since due dates depend on it, and refreshes the badges.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ArmamentoBadgeService } from '@core/badges/armamento-badge-service';
import { dayOrInstant } from '@core/days/days';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { whenShown } from '@core/lists/when-shown';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Estado } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { LIST_PAGE } from '@shared/page/list-page';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { SelectButton } from 'primeng/selectbutton';
import { claseLabel } from './arma';
import { ArmamentoService } from './armamento-service';
import { ArmaResumida, MantenimientoPendiente, tieneTodas, vencePlazo } from './mantenimiento';

/**
 * Partial on purpose: nivel arrives as a plain string, and one that isn't listed here falls back
 * to LEJOS.
 */
const NIVELES: Readonly<Partial<Record<string, Estado>>> = {
  rojo: { label: '', severity: 'danger' },
  amarillo: { label: '', severity: 'warn' },
};
const LEJOS: Estado = { label: '', severity: 'success' };

/** When each weapon's next maintenance falls due, and how often it does. */
@Component({
  selector: 'mv-mantenimiento-tab',
  imports: [LIST_PAGE, Button, FechaPipe, FormsModule, NUMBER_FIELD, SelectButton],
  templateUrl: './mantenimiento-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MantenimientoTab {
  readonly shown = input.required<boolean>();
  readonly registrar = output<ArmaResumida>();
  readonly historial = output<ArmaResumida>();

  private readonly armamento = inject(ArmamentoService);
  private readonly badges = inject(ArmamentoBadgeService);
  private readonly messages = inject(Messages);
  private readonly auth = inject(AuthService);
  protected readonly canUpdate = computed(() => this.auth.hasPermission('armamento.update'));

  /** The interval in force, 90 days until it was read, and what stands in its box. */
  protected readonly intervaloDias = signal(90);
  protected readonly intervaloEdit = signal<number | null>(90);
  protected readonly guardarIntervalo = operation();
  protected readonly dia = dayOrInstant;

  /**
   * Asked from the load of lista, so each reload of the list renews the figures as well.
   */
  private readonly kpis = latest({
    wait: true,
    keep: true,
    load: this.armamento.mantenimientoKpis,
    onAnswer: ({ intervalo_dias }) => {
      this.tomarIntervalo(intervalo_dias);
    },
  });
  protected readonly lista = wholeList({
    // The weapons, and with them the figures of the chips.
    load: () => {
      // Started beside the list and not waited for: the list doesn't depend on the figures, and
      // cuantas can do without them.
      this.kpis.ask();
      return this.armamento.listPendientes();
    },
    onError: () => this.messages.error('Error', 'No fue posible cargar el mantenimiento.'),
    filters: { nivel: '' },
    // The empty value of "Todas" lets every weapon through.
    matches: (item, { nivel }) => !nivel || item.nivel === nivel,
    search: ({ serie, marca, clase, calibre, un, ubicacion_texto }) => [
      serie,
      marca,
      claseLabel(clase),
      calibre,
      un?.nombre,
      ubicacion_texto,
    ],
    searchBy: tieneTodas,
    key: 'arma_id',
    size: 20,
  });
  /** Something about the maintenance of the weapons changed. */
  readonly changed = whenShown(this.shown, this.lista.reload);

  /**
   * With 3 urgent weapons the second chip reads "Urgentes (3)". It is computed, so the numbers
   * follow the figures and the list as they arrive.
   */
  protected readonly niveles = computed(() => [
    { label: 'Todas', value: '' },
    { label: `Urgentes (${this.cuantas('rojo')})`, value: 'rojo' },
    { label: `Próximas (${this.cuantas('amarillo')})`, value: 'amarillo' },
  ]);

  protected readonly claseLabel = claseLabel;
  protected readonly plazo = vencePlazo;
  protected readonly nivel = ({ nivel }: MantenimientoPendiente): Estado => NIVELES[nivel] ?? LEJOS;

  /** Nobody changes what wasn't read. */
  protected readonly intervaloLeido = computed(() => !!this.lista.answer() || !!this.kpis.value());

  constructor() {
    // Only the answer of the list is to trigger this. tomarIntervalo reads the box and the
    // interval, and without untracked each keystroke that changes the box would run the effect
    // again.
    effect(() => {
      const dias = this.lista.answer()?.intervalo_dias;
      untracked(() => {
        this.tomarIntervalo(dias);
      });
    });
  }

  protected onIntervaloSave(): void {
    const dias = this.intervaloEdit();
    // An empty box is null; that, zero and negative numbers are left unsent.
    if (!dias || dias < 1) return;
    this.guardarIntervalo.run(this.armamento.setIntervalo(dias), {
      // The answer's interval counts, and the one that was sent stands in where the answer doesn't
      // name it.
      done: ({ intervalo_dias = dias }) => {
        this.intervaloDias.set(intervalo_dias);
        // Set directly and not through tomarIntervalo: what was typed has just been saved, so box
        // and interval must agree again for later answers to reach the box.
        this.intervaloEdit.set(intervalo_dias);
        this.messages.success('Guardado', `Mantenimiento cada ${intervalo_dias} días.`);
        this.lista.reload();
        this.badges.refresh();
      },
      failed: () => {
        this.messages.error('Error', 'No fue posible guardar el intervalo.');
      },
    });
  }

  protected actionsFor({ arma_id, clase, marca, serie, un, ubicacion_texto }: MantenimientoPendiente): ActionMenuItem[] {
    const arma = { _id: arma_id, clase, marca, serie };
    return [
      {
        label: 'Registrar mantenimiento',
        icon: 'pi pi-wrench',
        permission: 'armamento.update',
        // Only a new record needs the place: the business unit's name, or else the location text,
        // or else an empty string. The history gets the weapon without it.
        command: () => this.registrar.emit({ ...arma, lugar: un?.nombre || ubicacion_texto || '' }),
      },
      { label: 'Ver historial', icon: 'pi pi-history', command: () => this.historial.emit(arma) },
    ];
  }

  /** As the backend counts them; where that can't be read, as the list has them. */
  private cuantas(nivel: 'rojo' | 'amarillo'): number | string {
    const counted = this.kpis.value();
    // An answer that leaves a level out means 0 here, not a fall back to the list.
    if (counted) return counted[nivel] ?? 0;
    const all = this.lista.all();
    // An empty list may simply not have arrived, so it shows a dash instead of 0.
    return all.length ? all.filter((item) => item.nivel === nivel).length : '—';
  }

  /** What somebody is typing stays. */
  private tomarIntervalo(dias: number | undefined): void {
    if (!dias) return;
    // Must run before the interval is set, as equality with the old value is what shows an
    // untouched box. With 90 in both and 60 arriving, both become 60; with 45 typed, the box keeps
    // 45 and only the interval becomes 60.
    if (this.intervaloEdit() === this.intervaloDias()) this.intervaloEdit.set(dias);
    this.intervaloDias.set(dias);
  }
}
