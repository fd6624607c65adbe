/*
 * Draws one section or entry of the menu and keeps its open state in step with all the others. A
 * section that opens in place follows collapsed; pop-out lists and deeper levels follow active.
 * Presses and finished navigations send the item's key through LayoutService, and every item
 * compares that key with its own in follow to decide whether it stays open. A reset closes them
 * all at once, whereas the keys arrive a moment later.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isActive, NavigationEnd, Router, RouterLink } from '@angular/router';
import { Tooltip } from 'primeng/tooltip';
import { asapScheduler, filter, observeOn } from 'rxjs';
import { LayoutService, MenuStateEvent } from '../layout-service';
import { badgesOf, MenuEntry, MenuSection } from './menu-model';

type SubmenuState = 'visible' | 'hidden' | 'expanded' | 'collapsed';

/** As long as the stylesheet takes to open a section. */
const OPENING_MS = 400;

/** A section of the menu or one of its entries, with whatever hangs below it. */
@Component({
  selector: '[app-menuitem]',
  imports: [NgTemplateOutlet, RouterLink, Tooltip],
  templateUrl: './app-menuitem.html',
  host: {
    '[class.layout-root-menuitem]': 'root()',
    '[class.active-menuitem]': 'active()',
    '(mouseenter)': 'onMouseEnter()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppMenuitem implements OnInit {
  readonly item = input.required<MenuSection | MenuEntry>();
  readonly index = input.required<number>();
  readonly root = input(false);
  readonly parentKey = input<string>();

  protected readonly layout = inject(LayoutService);
  private readonly router = inject(Router);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly submenu = viewChild<ElementRef<HTMLElement>>('submenu');

  /** Its position in the menu, such as "2-5". */
  readonly key = computed(() => (this.parentKey() ? `${this.parentKey()}-${this.index()}` : `${this.index()}`));
  readonly active = signal(false);
  /**
   * A plain Set notifies nobody, so it is read again only when item changes, as after a recount of
   * the menu's figures. That is why toggleSection writes both: the signal for the screen now, the
   * Set so that the rebuilt item finds its section still open.
   */
  readonly collapsed = linkedSignal(() => !this.layout.seccionesAbiertas.has(this.item().label));

  /** The entry that it is, unless it is a section. */
  protected readonly entry = computed(() => {
    // menuFor gives every section a rootBadge, even if null, so the presence of the key tells the
    // two types apart.
    const item = this.item();
    return 'rootBadge' in item ? null : item;
  });
  protected readonly badges = computed(() => badgesOf(this.item()));
  protected readonly collapsible = computed(() => this.root() && !this.layout.popsOut());
  protected readonly submenuState = computed<SubmenuState>(() => {
    // Where lists pop out, active decides at every level. In place, active doesn't unfold a
    // section: only collapsed does.
    if (this.layout.popsOut()) return this.active() ? 'visible' : 'hidden';
    return (this.root() ? !this.collapsed() : this.active()) ? 'expanded' : 'collapsed';
  });

  protected readonly open = computed(() => this.submenuState() === 'visible' || this.submenuState() === 'expanded');

  /** Whether its page is the current one, whatever the page's parameters are. */
  private readonly route = computed(() => {
    const path = this.entry()?.routerLink?.[0];
    return path === undefined ? null : isActive(path, this.router, { paths: 'exact', queryParams: 'ignored' });
  });
  protected readonly current = computed(() => this.route()?.() ?? false);

  constructor() {
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        // On a bar the lists would stay open over the new page, so each item closes. Elsewhere the
        // entry of the new page opens the way to itself.
        if (this.layout.isBar()) this.active.set(false);
        else this.tellRoute();
      });
    // A moment later, because the frame closes the whole menu after the same navigation.
    this.layout.menuSource$.pipe(observeOn(asapScheduler), takeUntilDestroyed()).subscribe((event) => {
      this.follow(event);
    });
    this.layout.resetSource$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.active.set(false);
    });
    afterRenderEffect(() => {
      // Read only to depend on it: a rebuilt item may change the size of the list, and with it the
      // place where it fits.
      this.item();
      if (this.root() && this.submenuState() === 'visible') this.calculatePosition();
    });
  }

  /**
   * The required inputs have no value yet in the constructor. An entry created after the
   * navigation ended has missed that event, so it tells its route here.
   */
  ngOnInit(): void {
    if (!this.layout.isBar()) this.tellRoute();
  }

  /** The title of a section that opens in place. */
  protected toggleSection(event: Event): void {
    event.stopPropagation();
    const { label } = this.item();
    if (this.collapsed()) {
      this.layout.seccionesAbiertas.add(label);
      // Below the window's edge it would seem that nothing happened.
      setTimeout(() => {
        this.host.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
      }, OPENING_MS);
    } else this.layout.seccionesAbiertas.delete(label);
    this.collapsed.update((collapsed) => !collapsed);
  }

  protected itemClick(): void {
    const layout = this.layout;
    // The first press on a bar turns hovering on, and the next one turns it off.
    if ((this.root() && layout.isSlim()) || layout.isHorizontal() || layout.isSlimPlus()) {
      layout.change({ menuHoverActive: !layout.layoutState().menuHoverActive });
    }
    if (this.item().items?.length) {
      this.active.update((active) => !active);
      // active is read after its update, so only a press that opened the section tells the others.
      if (this.root() && this.active() && layout.isBar()) layout.onOverlaySubmenuOpen();
    } else {
      if (layout.isMobile()) layout.change({ staticMenuMobileActive: false });
      if (layout.isBar()) {
        // Closes everything now. The key sent below arrives later and, not being a route event,
        // opens nothing again.
        layout.reset();
        layout.change({ menuHoverActive: false });
      }
    }
    layout.onMenuStateChange({ key: this.key() });
  }

  protected onMouseEnter(): void {
    // Until a press has set menuHoverActive, moving over the bar opens nothing.
    if (!this.root() || !this.layout.popsOut() || !this.layout.layoutState().menuHoverActive) return;
    this.active.set(true);
    this.layout.onMenuStateChange({ key: this.key() });
  }

  private tellRoute(): void {
    if (this.current()) this.layout.onMenuStateChange({ key: this.key(), routeEvent: true });
  }

  private follow({ key, routeEvent }: MenuStateEvent): void {
    // For the key "2-5", the items "2" and "2-5" are on the way and "2-4" isn't. The hyphen keeps
    // "2" from matching "20-1".
    const onTheWay = key === this.key() || key.startsWith(`${this.key()}-`);
    // A route event opens the way and closes the rest. A press only closes the rest: itemClick has
    // already toggled its own item, and setting it here would undo a closing.
    if (routeEvent) this.active.set(onTheWay);
    else if (!onTheWay) this.active.set(false);
  }

  /** Lays the entries that popped out beside or below their section, inside the window. */
  private calculatePosition(): void {
    const list = this.submenu()?.nativeElement;
    if (!list) return;
    // The place from the last time goes first, so that it doesn't influence the measuring.
    list.style.top = '';
    list.style.left = '';
    const section = this.host.getBoundingClientRect();
    const { width, height } = list.getBoundingClientRect();
    if (this.layout.isHorizontal()) {
      // The scroll bar is part of innerWidth but can't be covered. In a window of 1280 with a bar
      // of 15, a list 250 wide at 1100 exceeds by 85 and moves to 1015.
      const scrollBar = window.innerWidth - document.documentElement.clientWidth;
      const excess = Math.max(0, section.left + width + scrollBar - window.innerWidth);
      list.style.left = `${section.left - excess}px`;
    } else {
      // A list 300 high at 700 in a window of 900 exceeds by 100 and starts at 600; one that fits
      // stays level with its section.
      const excess = Math.max(0, section.top + height - window.innerHeight);
      list.style.top = `${section.top - excess}px`;
    }
  }
}
