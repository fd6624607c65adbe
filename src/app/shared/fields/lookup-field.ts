import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  contentChild,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  model,
  signal,
  TemplateRef,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { AutoComplete } from 'primeng/autocomplete';
import { Observable, Subscription } from 'rxjs';

/**
 * A record that the backend finds while one types, where there are too many for a list:
 *
 *   <mv-lookup-field placeholder="Nombre o cédula" [search]="buscar" [show]="nombreDe" [(chosen)]="candidato" />
 *
 * A line that says more than its text stands inside: `<ng-template let-candidato>…</ng-template>`.
 *
 * Only a picked one counts: whoever types on has chosen nobody. For employees there is `mv-employee-select`, for
 * texts `mv-suggest-field`.
 */
@Component({
  selector: 'mv-lookup-field',
  imports: [AutoComplete, FormsModule, NgTemplateOutlet],
  template: `
    <p-autocomplete
      [emptyMessage]="failed() ? 'No se pudo buscar' : 'Sin coincidencias'"
      [inputId]="inputId()"
      [placeholder]="placeholder()"
      [disabled]="disabled()"
      [suggestions]="found()"
      [optionLabel]="$any(show())"
      [fluid]="true"
      [ngModel]="shown()"
      (ngModelChange)="type($event)"
      (completeMethod)="ask($event.query)"
    >
      <ng-template #item let-item>
        <ng-container [ngTemplateOutlet]="line() ?? plain" [ngTemplateOutletContext]="{ $implicit: item }" />
      </ng-template>
    </p-autocomplete>
    <ng-template #plain let-item>{{ show()(item) }}</ng-template>
  `,
  host: { class: 'block', '[attr.placeholder]': 'null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LookupField<Item extends object> {
  readonly inputId = input<string>();
  readonly placeholder = input('');
  readonly disabled = input(false);
  readonly search = input.required<(query: string) => Observable<readonly Item[]>>();
  /** The line by which people know a record. */
  readonly show = input.required<(item: Item) => string>();
  readonly chosen = model<Item | null>(null);

  protected readonly line = contentChild(TemplateRef);
  /** The record, or what is being typed. */
  protected readonly shown = linkedSignal<Item | string | null>(this.chosen);
  protected readonly found = signal<Item[]>([]);
  protected readonly failed = signal(false);
  private request = new Subscription();

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.request.unsubscribe();
    });
  }

  protected type(value: Item | string | null): void {
    this.chosen.set(typeof value === 'object' ? value : null);
    this.shown.set(value);
  }

  /** The newest question counts. */
  protected ask(query: string): void {
    this.request.unsubscribe();
    const take = (items: readonly Item[], failed: boolean): void => {
      this.failed.set(failed);
      this.found.set([...items]);
    };
    this.request = this.search()(query).subscribe({
      next: (items) => {
        take(items, false);
      },
      error: () => {
        take([], true);
      },
    });
  }
}
