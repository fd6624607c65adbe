import { afterNextRender, Directive, EmbeddedViewRef, inject, OnDestroy, PendingTasks, TemplateRef, ViewContainerRef } from '@angular/core';

/**
 * What may come a moment later than the rest, such as the paginator below the rows: `<p-paginator *mvAfterPaint />`.
 * Whatever holds it keeps its place.
 */
@Directive({ selector: '[mvAfterPaint]' })
export class AfterPaint implements OnDestroy {
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly done = inject(PendingTasks).add();

  constructor() {
    const template = inject<TemplateRef<unknown>>(TemplateRef);
    const place = inject(ViewContainerRef);
    afterNextRender(() => {
      this.timer = setTimeout(() => {
        const view: EmbeddedViewRef<unknown> = place.createEmbeddedView(template);
        // What waits for this finds it whole.
        view.detectChanges();
        this.done();
      });
    });
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
    this.done();
  }
}
