/*
 * Binds a `CheckField` to signals through `ngModel` and clicks its label, to see that the words
 * tick the box while it is enabled and do nothing once it is disabled.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { CheckField } from './check-field';

@Component({
  imports: [CheckField, FormsModule],
  template: `<mv-check label="Se informó al cliente" [(ngModel)]="informado" [disabled]="cerrado()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Sample {
  /**
   * Starts as null, as an unanswered question would; the field shows that as unticked.
   */
  readonly informado = signal<boolean | null>(null);
  readonly cerrado = signal(false);
}

it('is ticked by its words, too, and not while it is disabled', async () => {
  const fixture = TestBed.createComponent(Sample);
  const { informado, cerrado } = fixture.componentInstance;
  const page = fixture.nativeElement as HTMLElement;
  document.body.append(page);
  await fixture.whenStable();
  page.querySelector('label')!.click();
  expect(informado()).toBe(true);
  // Goes the other way, from model to box, and leaves false as the value that the disabled click
  // must not change.
  informado.set(false);
  await fixture.whenStable();
  expect(page.querySelector('input')!.checked).toBe(false);
  cerrado.set(true);
  await fixture.whenStable();
  page.querySelector('label')!.click();
  expect(informado()).toBe(false);
});
