/*
 * Keeps the last known report of each person and derives what the map and the panel show. A poll
 * and the socket both feed `known`; `show` copies it into `list`, on which the counts, the filters
 * and the panel are built. Single reports also go out through `reports`, ahead of that copy. The
 * isolated person is held separately and so remains after leaving the list. Presences are a list
 * of their own, which socket events change between reads.
 */
import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { ApiService, ListAnswer } from '@core/api/api-service';
import { latest } from '@core/lists/latest';
import { pollWhileShown } from '@core/live/poll-while-shown';
import { reloadOn } from '@core/live/reload-on';
import { SocketService } from '@core/live/socket-service';
import { alphabetically } from '@core/names/alphabet';
import { capitalizeUnitName } from '@core/names/capitalize';
import { map, Subject } from 'rxjs';
import { liveList } from './live-list';
import { isActive, personName, PosicionEnVivo, ROLE_KEYS, RoleKey, roleKeyOf } from './persona-en-vivo';
import { normPresencia, UnPin } from './presencia';
import { UltimosReportes } from './ultimos-reportes';

const POLL_S = 30;
const CLOCK_S = 15;
/** The panel keeps up with many reports by following them together. */
const PANEL_MS = 1000;
/**
 * Milliseconds of quiet after the last newcomer before the people are asked for again.
 */
const NEWCOMERS_MS = 1200;

/** Who is where. The map follows each report, the panel beside it once a second. */
@Injectable()
export class TrackingStore {
  private readonly api = inject(ApiService);
  private readonly socket = inject(SocketService);

  /**
   * What is put in here reaches `people` only when `show` copies it.
   */
  private readonly known = new UltimosReportes();
  private readonly list = signal<readonly PosicionEnVivo[]>([]);
  readonly people = this.list.asReadonly();
  /** A person has just reported. */
  readonly reports = new Subject<PosicionEnVivo>();

  /** The clock of "active", "stale" and "hace 5 min". */
  readonly nowTick = signal(Date.now());

  readonly roleOn = signal<Readonly<Record<RoleKey, boolean>>>({ supervisor: true, rondero: true, portero: true, otro: true });
  readonly showUns = signal(true);
  readonly searchText = signal('');

  readonly isolatedId = signal<string | null>(null);
  /** As they were last known: they may stop reporting. */
  private readonly isolatedSnapshot = signal<PosicionEnVivo | null>(null);
  readonly isolatedPerson = computed(() => this.isolatedSnapshot());

  /** Who is on the map: one alone, or everybody of the roles that are on. */
  readonly visible = computed(() => {
    const [id, on] = [this.isolatedId(), this.roleOn()];
    // An isolated person shows even when their role is switched off.
    return ({ employee_id, role }: PosicionEnVivo): boolean => (id ? employee_id === id : on[roleKeyOf(role)]);
  });

  private readonly live = latest({
    load: () => {
      // Taken before the request leaves, so that `known` can tell which reports are newer than the
      // answer. With a request at 30 s and a report at 30.5 s, the report wins.
      const asked = Date.now();
      return this.api.list<Partial<ListAnswer<PosicionEnVivo>>>('/gps/live').pipe(map(({ items }) => ({ asked, items: items ?? [] })));
    },
    onAnswer: ({ asked, items }) => {
      this.take(items, asked);
    },
  });
  readonly state = this.live.state;
  readonly retry = this.live.retry;

  readonly pins = latest({ load: () => this.api.list<Partial<ListAnswer<UnPin>>>('/gps/un-pins') });
  /**
   * Sites without two finite numbers as coordinates are left out, since they have no point on the
   * map.
   */
  readonly unPins = computed(() => (this.pins.value()?.items ?? []).filter(({ lat, lng }) => Number.isFinite(lat) && Number.isFinite(lng)));

  readonly presencias = liveList('/presencias/activas', {}, normPresencia);

  /**
   * The switch for "otro" appears only while somebody in the list falls under it; the other roles
   * stay even when empty.
   */
  readonly visibleRoleKeys = computed(() =>
    ROLE_KEYS.filter((key) => key !== 'otro' || this.list().some(({ role }) => roleKeyOf(role) === 'otro')),
  );
  /**
   * Counts only who is active by `nowTick`, so the numbers can fall as the clock moves on, without
   * any report.
   */
  readonly roleCounts = computed(() => {
    const counts: Record<RoleKey, number> = { supervisor: 0, rondero: 0, portero: 0, otro: 0 };
    for (const person of this.list()) if (isActive(person, this.nowTick())) counts[roleKeyOf(person.role)]++;
    return counts;
  });
  readonly activeTotal = computed(() => Object.values(this.roleCounts()).reduce((sum, count) => sum + count, 0));

  /**
   * Separate from the filter below, so typing a search text or flipping a role doesn't sort the
   * names again.
   */
  private readonly sorted = computed(() =>
    this.list()
      .map((person) => ({ person, name: personName(person), key: roleKeyOf(person.role) }))
      .sort((a, b) => alphabetically(a.name, b.name)),
  );
  readonly panelPeople = computed(() => {
    const [on, text] = [this.roleOn(), this.searchText().trim().toLowerCase()];
    // Searches the name together with the role; people without a name are found under "Sin
    // nombre".
    const fits = ({ nombre, apellidos, role }: PosicionEnVivo): boolean =>
      `${`${nombre ?? ''} ${apellidos ?? ''}`.trim() || 'Sin nombre'} ${role ?? ''}`.toLowerCase().includes(text);
    return this.sorted()
      .filter(({ person, key }) => on[key] && (!text || fits(person)))
      .map(({ person }) => person);
  });

  /**
   * Undefined means that no copy to the panel is pending; `onGpsUpdate` relies on this.
   */
  private panel: ReturnType<typeof setTimeout> | undefined;
  private newcomers: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    // Kept in one object because `off` below needs the very functions that were given to `on`.
    const handlers = {
      'gps:update': (report: PosicionEnVivo) => {
        this.onGpsUpdate(report);
      },
      'presencia:abierta': (record: Readonly<Record<string, unknown>>) => {
        const opened = normPresencia(record);
        // The new presence replaces an earlier one of the same person, so an event that comes
        // twice leaves a single entry.
        if (opened) this.presencias.change((all) => [opened, ...all.filter(({ employee_id }) => employee_id !== opened.employee_id)]);
      },
      'presencia:cerrada': (closed: { presencia_id?: string; employee_id?: string }) => {
        // An event may carry either id; one that is absent matches nothing.
        const same = (one: string, other: string | undefined): boolean => !!other && one === other;
        this.presencias.change((all) =>
          all.filter((one) => !same(one.presencia_id, closed.presencia_id) && !same(one.employee_id, closed.employee_id)),
        );
      },
    };
    for (const [event, handler] of Object.entries(handlers)) this.socket.on(event, handler);
    reloadOn([], this.live.reload);
    pollWhileShown(POLL_S, this.live.reload);
    pollWhileShown(CLOCK_S, () => {
      this.nowTick.set(Date.now());
    });
    // Timers still running would otherwise ask and write after the store is gone.
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.panel);
      clearTimeout(this.newcomers);
      for (const [event, handler] of Object.entries(handlers)) this.socket.off(event, handler);
    });
  }

  /**
   * Answers from the latest reports, which can be ahead of `people` until the next copy.
   */
  person(id: string): PosicionEnVivo | undefined {
    return this.known.of(id);
  }

  /**
   * Null lifts the isolation. Id and snapshot change together, as `visible` goes by the one and
   * the details by the other.
   */
  isolate(person: PosicionEnVivo | null): void {
    this.isolatedId.set(person?.employee_id ?? null);
    this.isolatedSnapshot.set(person);
  }

  /** Names a person who was isolated by a link. */
  describe(id: string, more: Partial<PosicionEnVivo>): void {
    this.isolatedSnapshot.update((person) => (person?.employee_id === id ? { ...person, ...more } : person));
  }

  /** The site in which somebody is marked; a dash when nobody knows its name. */
  personUnLabel({ un_id }: Pick<PosicionEnVivo, 'un_id'>): string {
    // Nobody marked gives an empty text. Otherwise the name comes from the open presences first,
    // then from the map's sites.
    if (!un_id) return '';
    const named = this.presencias.items().find((one) => one.un_id === un_id && one.un_nombre)?.un_nombre;
    return capitalizeUnitName(named ?? this.unPins().find(({ _id }) => _id === un_id)?.nombre) || '—';
  }

  private onGpsUpdate(report: PosicionEnVivo): void {
    const { employee_id: id } = report;
    if (!id) return;
    // Read before the report is stored; afterwards everybody would count as known and no newcomer
    // would be noticed.
    const before = this.known.of(id);
    const person = this.known.reported(report);
    // The isolated person follows at once, without the panel's delay.
    if (id === this.isolatedId()) this.isolatedSnapshot.set(person);
    // A running timer is left alone: reports at 0, 400 and 900 ms lead to one copy at 1,000 ms.
    // Restarting it each time could hold the panel back for as long as reports keep coming.
    this.panel ??= setTimeout(() => {
      this.show();
    }, PANEL_MS);
    this.reports.next(person);
    if (before) return;
    // One answer brings the names of everybody who came in a burst.
    clearTimeout(this.newcomers);
    this.newcomers = setTimeout(this.live.reload, NEWCOMERS_MS);
  }

  private take(items: readonly PosicionEnVivo[], asked: number): void {
    const isolated = this.isolatedId();
    // The isolated id goes along so that this person is kept even if the answer lacks them.
    this.known.answered(items, asked, isolated);
    const item = items.find(({ employee_id }) => employee_id === isolated);
    // Prefers what `known` holds now, which may be newer than the item in the answer. Without an
    // item the snapshot stays as it was.
    if (item) this.isolatedSnapshot.set(this.known.of(item.employee_id) ?? item);
    this.nowTick.set(Date.now());
    this.show();
  }

  private show(): void {
    // A copy made for a poll's answer makes the pending one needless. The reset to undefined is
    // what lets the next report start a timer again.
    clearTimeout(this.panel);
    this.panel = undefined;
    this.list.set(this.known.all());
  }
}
