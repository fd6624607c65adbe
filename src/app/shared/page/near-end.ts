import { DestroyRef, Directive, ElementRef, inject, output } from '@angular/core';

/**
 * Tells that somebody has scrolled near the end of what is drawn, so that a long list without pages draws on, as `firstRows` does:
 *
 *   @if (turnos.more()) { <div (mvNearEnd)="turnos.drawOn()"></div> }
 */
@Directive({ selector: '[mvNearEnd]' })
export class NearEnd {
  readonly mvNearEnd = output();

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const watcher = new IntersectionObserver(
      ([entry]) => {
        if (!entry?.isIntersecting) return;
        this.mvNearEnd.emit();
        // What was drawn may not have pushed it out of sight yet.
        watcher.unobserve(host);
        watcher.observe(host);
      },
      { rootMargin: '1200px' },
    );
    watcher.observe(host);
    inject(DestroyRef).onDestroy(() => {
      watcher.disconnect();
    });
  }
}
