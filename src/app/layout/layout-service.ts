import { computed, effect, Injectable, signal } from '@angular/core';
import { SurfaceName } from '@core/theme/theme';
import { Subject } from 'rxjs';

export type MenuMode = 'static' | 'overlay' | 'slim' | 'slim-plus' | 'horizontal' | 'reveal' | 'drawer';
export type MenuTheme = 'colorScheme' | 'primaryColor' | 'transparent';

export type PresetName = 'Aura' | 'Lara' | 'Nora';

export interface LayoutConfig {
  preset: PresetName;
  /** Name of a colour; "noir" takes the tones of the surface. */
  primary: string;
  surface: SurfaceName;
  darkTheme: boolean;
  menuMode: MenuMode;
  menuTheme: MenuTheme;
}

export interface LayoutState {
  /** Static mode: the side bar is hidden on a wide screen. */
  staticMenuDesktopInactive: boolean;
  overlayMenuActive: boolean;
  /** The side bar lies over the content of a narrow screen. */
  staticMenuMobileActive: boolean;
  /** Reveal and drawer modes: expanded by the pointer, and pinned open. */
  sidebarActive: boolean;
  anchored: boolean;
  /** The submenus that pop out open by hovering. */
  menuHoverActive: boolean;
  profileSidebarVisible: boolean;
  configSidebarVisible: boolean;
}

export interface MenuStateEvent {
  /** Position of a menu entry: "2-5" is the sixth entry of the third section. */
  key: string;
  /** The entry leads to the current page; otherwise somebody pressed it. */
  routeEvent?: boolean;
}

const WIDEST_NARROW_SCREEN = 991;

/** How the frame looks and what of it is open. Nothing is stored: a reload starts afresh. */
@Injectable({ providedIn: 'root' })
export class LayoutService {
  readonly layoutConfig = signal<LayoutConfig>({
    preset: 'Aura',
    primary: 'blue',
    surface: 'slate',
    darkTheme: false,
    menuMode: 'static',
    menuTheme: 'colorScheme',
  });

  readonly layoutState = signal<LayoutState>({
    staticMenuDesktopInactive: false,
    overlayMenuActive: false,
    staticMenuMobileActive: false,
    sidebarActive: false,
    anchored: false,
    menuHoverActive: false,
    profileSidebarVisible: false,
    configSidebarVisible: false,
  });

  /** Labels of the menu sections that the user opened. */
  readonly seccionesAbiertas = new Set<string>();
  /** The entries of closed sections are there too: they wait until the browser has nothing else to do. */
  readonly menuComplete = signal(false);

  private readonly menuSource = new Subject<MenuStateEvent>();
  private readonly resetSource = new Subject<void>();
  private readonly overlayOpen = new Subject<void>();
  readonly menuSource$ = this.menuSource.asObservable();
  readonly resetSource$ = this.resetSource.asObservable();
  readonly overlayOpen$ = this.overlayOpen.asObservable();

  private readonly wide = signal(this.measure());
  private readonly menuMode = computed(() => this.layoutConfig().menuMode);
  readonly isOverlay = computed(() => this.menuMode() === 'overlay');
  readonly isSlim = computed(() => this.menuMode() === 'slim');
  readonly isSlimPlus = computed(() => this.menuMode() === 'slim-plus');
  readonly isHorizontal = computed(() => this.menuMode() === 'horizontal');
  /** A bar of sections, whose entries pop out beside or below it. */
  readonly isBar = computed(() => this.isSlim() || this.isSlimPlus() || this.isHorizontal());
  /** On a narrow screen the bar is a side bar like any other. */
  readonly popsOut = computed(() => this.isBar() && this.isDesktop());
  /** A strip that widens over the page for whoever comes to it. */
  readonly widens = computed(() => ['reveal', 'drawer'].includes(this.menuMode()) && this.isDesktop() && !this.layoutState().anchored);

  constructor() {
    window.addEventListener('resize', () => {
      this.wide.set(this.measure());
    });

    const darkTheme = computed(() => this.layoutConfig().darkTheme);
    let started = false;
    effect(() => {
      const dark = darkTheme();
      if (started) paint(dark);
      started = true;
    });
    effect(() => {
      this.menuMode();
      if (this.isBar()) this.reset();
    });
  }

  /** The menu button of the top bar. */
  onMenuToggle(): void {
    if (this.isOverlay()) {
      this.change({ overlayMenuActive: !this.layoutState().overlayMenuActive });
      if (this.layoutState().overlayMenuActive) this.overlayOpen.next();
    }
    if (this.isDesktop()) {
      this.change({ staticMenuDesktopInactive: !this.layoutState().staticMenuDesktopInactive });
    } else {
      this.change({ staticMenuMobileActive: !this.layoutState().staticMenuMobileActive });
      if (this.layoutState().staticMenuMobileActive) this.overlayOpen.next();
    }
  }

  onMenuStateChange(event: MenuStateEvent): void {
    this.menuSource.next(event);
  }

  /** Closes every menu entry. */
  reset(): void {
    this.resetSource.next();
  }

  onOverlaySubmenuOpen(): void {
    this.overlayOpen.next();
  }

  showProfileSidebar(): void {
    this.change({ profileSidebarVisible: true });
  }

  showConfigSidebar(): void {
    this.change({ configSidebarVisible: true });
  }

  hideConfigSidebar(): void {
    this.change({ configSidebarVisible: false });
  }

  isDesktop(): boolean {
    this.wide();
    return this.measure();
  }

  isMobile(): boolean {
    return !this.isDesktop();
  }

  change(state: Partial<LayoutState>): void {
    this.layoutState.update((before) => ({ ...before, ...state }));
  }

  configure(config: Partial<LayoutConfig>): void {
    this.layoutConfig.update((before) => ({ ...before, ...config }));
  }

  private measure(): boolean {
    return window.innerWidth > WIDEST_NARROW_SCREEN;
  }
}

/** The kit takes its dark colours from the class on the root element. */
function paint(dark: boolean): void {
  const toggle = (): void => {
    document.documentElement.classList.toggle('app-dark', dark);
  };
  // Not every browser has view transitions, whatever the types say.
  if (!('startViewTransition' in document)) {
    toggle();
    return;
  }
  const ignore = (): void => undefined;
  const { ready, finished } = document.startViewTransition(toggle);
  ready.catch(ignore);
  finished.catch(ignore);
}
