import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  effect,
  ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationError, NavigationSkipped, Router, RouterOutlet } from '@angular/router';
import { whenIdle } from '@core/fetched-part';
import { PushService } from '@core/push/push-service';
import { AuthService } from '@core/session/auth-service';
import { SosBroadcast } from '@pages/sos/sos-broadcast';
import { Toast } from 'primeng/toast';
import { filter, fromEvent, map, merge, Subscription } from 'rxjs';
import { SignedOut } from '../auth/signed-out';
import { AppSidebar } from './app-sidebar';
import { AppTopbar } from './app-topbar';
import { LayoutService } from './layout-service';
import { AppConfigurator } from './panels/app-configurator';
import { AppProfileSidebar } from './panels/app-profile-sidebar';

const within = (target: EventTarget | null, selector: string): boolean => !!(target as Element | null)?.closest(selector);

/** Somebody has chosen a page: it is here, was here already, or didn't come. */
const CHOSEN = [NavigationEnd, NavigationSkipped, NavigationError];

/** The frame of every page behind the sign-in. */
@Component({
  selector: 'app-layout',
  imports: [RouterOutlet, SignedOut, Toast, SosBroadcast, AppSidebar, AppTopbar, AppConfigurator, AppProfileSidebar],
  template: `
    <button type="button" class="layout-skip" (click)="goToContent()">Ir al contenido</button>
    <div class="layout-container" [class]="containerClass()">
      <nav app-sidebar class="layout-sidebar" aria-label="Menú principal" (escaped)="leaveStrip()"></nav>
      <div class="layout-content-wrapper">
        <header app-topbar class="layout-topbar"></header>
        <main #content class="layout-content" tabindex="-1">
          @if (drawn()) {
            <router-outlet />
          }
        </main>
      </div>
      <div app-profilesidebar></div>
      @defer (when layout.layoutState().configSidebarVisible) {
        <app-configurator />
      }
      <div class="layout-mask"></div>
      <mv-sos-broadcast />
      <p-toast key="push" position="top-right" styleClass="layout-push-messages" [autoZIndex]="false" />
    </div>
    @if (away()) {
      <mv-signed-out />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppLayout {
  protected readonly layout = inject(LayoutService);
  protected readonly away = inject(AuthService).away;
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly sidebar = viewChild.required(AppSidebar);
  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');

  /** The frame is on the screen before its first page is worked out. */
  protected readonly drawn = signal(false);

  /** What closes an open menu, for as long as one is open. */
  private closers: Subscription | null = null;

  /** The stylesheet lays the frame out by these. */
  readonly containerClass = computed<Record<string, boolean>>(() => {
    const { darkTheme, menuMode, menuTheme } = this.layout.layoutConfig();
    const state = this.layout.layoutState();
    return {
      'layout-light': !darkTheme,
      'layout-dark': darkTheme,
      'layout-colorscheme-menu': menuTheme === 'colorScheme',
      'layout-primarycolor-menu': menuTheme === 'primaryColor',
      'layout-transparent-menu': menuTheme === 'transparent',
      [`layout-${menuMode}`]: true,
      'layout-static-inactive': state.staticMenuDesktopInactive && menuMode === 'static',
      'layout-overlay-active': state.overlayMenuActive,
      'layout-mobile-active': state.staticMenuMobileActive,
      'layout-sidebar-active': state.sidebarActive,
      'layout-sidebar-anchored': state.anchored,
    };
  });

  constructor() {
    const push = inject(PushService);
    effect(() => {
      // The sign-out took this browser off the list of those that are told.
      if (!this.away()) void push.init();
    });
    afterNextRender(() => setTimeout(() => this.drawn.set(true)));
    this.layout.overlayOpen$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.onOverlayOpen();
    });
    inject(Router)
      .events.pipe(
        filter((event) => CHOSEN.some((kind) => event instanceof kind)),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        this.leaveMenu();
        this.hideMenu();
      });
    const destroyRef = inject(DestroyRef);
    destroyRef.onDestroy(() => {
      this.hideMenu();
    });
    // So that the first "Eliminar" can also ask without a network.
    destroyRef.onDestroy(whenIdle(() => void import('@shared/messages/question-dialog').catch(() => undefined)));
  }

  private onOverlayOpen(): void {
    const { staticMenuMobileActive, overlayMenuActive } = this.layout.layoutState();
    if (staticMenuMobileActive) this.document.body.classList.add('blocked-scroll');
    if (staticMenuMobileActive || overlayMenuActive) afterNextRender(() => this.sidebar().focus(), { injector: this.injector });
    if (this.closers) return;

    // The press on the menu button closes by itself; who comes to it by keyboard has left the menu.
    const leaving = merge(
      fromEvent(this.document, 'click').pipe(map(({ target }) => !within(target, '.layout-sidebar, .topbar-menubutton'))),
      fromEvent(this.document, 'focusin').pipe(
        map(({ target }) => !within(target, '.layout-sidebar, .topbar-menubutton:not(:focus-visible)')),
      ),
    );
    this.closers = leaving.pipe(filter(Boolean)).subscribe(() => {
      this.hideMenu();
    });
    this.closers.add(
      fromEvent<KeyboardEvent>(this.document, 'keydown').subscribe(({ key }) => {
        if (key === 'Escape') this.escape();
      }),
    );
    if (this.layout.isBar()) {
      this.closers.add(
        fromEvent(this.sidebar().menuContainer().nativeElement, 'scroll').subscribe(() => {
          if (this.layout.isDesktop()) this.hideMenu();
        }),
      );
    }
  }

  /** Closes the menu, and the focus is back on the button that opened it. */
  private escape(): void {
    const section = this.document.activeElement?.closest('.layout-root-menuitem');
    const opener = this.layout.popsOut()
      ? section?.querySelector('button')
      : this.document.querySelector<HTMLElement>('.topbar-menubutton');
    this.hideMenu();
    opener?.focus();
  }

  /** A menu that lay over the page takes the focus away with it: whoever chose by keyboard goes on in the page. */
  private leaveMenu(): void {
    const { activeElement, body } = this.document;
    if (this.closers && (activeElement === body || within(activeElement, '.layout-sidebar'))) this.goToContent();
    else if (within(activeElement, '.layout-sidebar :focus-visible')) this.leaveStrip();
  }

  /** It narrows again when the focus has left it. */
  protected leaveStrip(): void {
    if (this.layout.widens()) this.goToContent();
  }

  protected goToContent(): void {
    this.content().nativeElement.focus({ preventScroll: true });
  }

  private hideMenu(): void {
    this.layout.change({ overlayMenuActive: false, staticMenuMobileActive: false, menuHoverActive: false });
    this.layout.reset();
    this.closers?.unsubscribe();
    this.closers = null;
    this.document.body.classList.remove('blocked-scroll');
  }
}
