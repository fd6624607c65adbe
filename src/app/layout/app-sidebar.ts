/*
 * Draws the logo, the pin and the menu, and turns pointer and focus events into the state
 * sidebarActive and anchored. That state lives in LayoutService, from which AppLayout derives the
 * classes of the container. Widening is immediate and narrowing waits for a timer, the only state
 * kept here; while the bar is pinned, neither happens.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, output, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { LayoutService } from './layout-service';
import { AppMenu } from './menu/app-menu';

const COLLAPSE_AFTER_MS = 300;

/** The side bar. In reveal and drawer modes it widens under the pointer, and for whoever comes by keyboard. */
@Component({
  selector: '[app-sidebar]',
  imports: [RouterLink, AppMenu],
  template: `
    <div class="layout-sidebar-header">
      <a routerLink="/" class="layout-sidebar-logo" aria-label="Marovia — Inicio">
        <img src="/assets/brand/logo.png" alt="Marovia" width="132" height="132" class="layout-logo-full" />
        <img src="/assets/brand/logo.png" alt="MV" width="62" height="62" class="layout-logo-small" />
      </a>
      <button
        type="button"
        class="layout-sidebar-anchor"
        aria-label="Fijar el menú"
        [attr.aria-pressed]="layout.layoutState().anchored"
        (click)="anchor()"
      >
        <i class="pi pi-thumbtack" aria-hidden="true"></i>
      </button>
    </div>
    <div #menuContainer class="layout-menu-container"><app-menu /></div>
  `,
  host: {
    tabindex: '-1',
    '(mouseenter)': 'expand()',
    '(mouseleave)': 'collapse()',
    '(focusin)': 'onFocusIn($event)',
    '(focusout)': 'onFocusOut($event)',
    '(keydown.escape)': 'escaped.emit()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppSidebar {
  protected readonly layout = inject(LayoutService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * Public because AppLayout listens to its scrolling in the modes where the menu is a bar.
   */
  readonly menuContainer = viewChild.required<ElementRef<HTMLElement>>('menuContainer');

  /**
   * Escape within the bar; AppLayout answers by taking the focus to the page if the bar is one
   * that widens.
   */
  readonly escaped = output();

  /**
   * Set only while a narrowing is pending.
   */
  private collapsing: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      // A pending narrowing is done at once, or the shared state would stay wide after the bar is
      // gone.
      if (!this.collapsing) return;
      clearTimeout(this.collapsing);
      this.layout.change({ sidebarActive: false });
    });
  }

  /** For whoever opened the menu by keyboard: the next step is its first link. */
  focus(): void {
    // Goes to the bar itself, which tabindex -1 allows without making it a stop for Tab.
    this.host.focus({ preventScroll: true });
  }

  protected expand(): void {
    if (this.layout.layoutState().anchored) return;
    // Whoever comes back within the 300 ms keeps the bar wide.
    clearTimeout(this.collapsing);
    this.collapsing = undefined;
    this.layout.change({ sidebarActive: true });
  }

  protected collapse(): void {
    // Pointer and focus may both leave: the second doesn't start the wait again.
    if (this.layout.layoutState().anchored || this.collapsing) return;
    this.collapsing = setTimeout(() => {
      this.collapsing = undefined;
      this.layout.change({ sidebarActive: false });
    }, COLLAPSE_AFTER_MS);
  }

  protected anchor(): void {
    // sidebarActive stays as it is, so an unpinned bar narrows only at the next leaving.
    this.layout.change({ anchored: !this.layout.layoutState().anchored });
  }

  protected onFocusIn({ target }: FocusEvent): void {
    // A mouse click on a link gives focus too, but normally without :focus-visible.
    if ((target as Element).matches(':focus-visible')) this.expand();
  }

  protected onFocusOut({ relatedTarget }: FocusEvent): void {
    // No relatedTarget means that the focus went to no other element, as when the window loses it;
    // the bar then stays as it is. Moves within the bar don't count either.
    if (relatedTarget && !this.host.contains(relatedTarget as Node)) this.collapse();
  }
}
