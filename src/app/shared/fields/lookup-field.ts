import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  contentChild,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { keepsForm } from '@core/forms/keeps-form';
import { beginsWords, foldForMatch } from '@core/lists/word-filter';
import { AutoComplete } from 'primeng/autocomplete';
import { Observable, Subscription } from 'rxjs';

/** One that is offered, and the words that stand for it. */
interface Line<Item> {
  item: Item;
  text: string;
}

interface Answer<Item> {
  /** What was asked for. */
  text: string;
  lines: Line<Item>[];
  failed: boolean;
}

/** For the kit: a press on the list doesn't leave the field, and Tab leaves it at once, as the arrow key opens the list. */
export const KEEP_FOCUS = {
  overlay: {
    onmousedown: (event: Event): void => {
      event.preventDefault();
    },
  },
  dropdown: { tabindex: '-1' },
};

/**
 * Suggestions while one types, where there are too many for a list:
 *
 *   <mv-lookup-field placeholder="Nombre o cédula" [search]="buscar" [show]="nombreDe" [(chosen)]="candidato" />
 *
 * A line that says more than its text stands inside: `<ng-template let-candidato>…</ng-template>`.
 *
 * Only a choice counts. Enter and Tab take the highlighted one, and wait for an answer that is on its way. A single
 * match is highlighted by itself where its words begin as they were typed: "Lina" isn't Carolina. Text that stands
 * for nobody stays, says so, and keeps the form from being sent; in a list's `filter` it gives way. With `own`, each
 * text counts as it was typed.
 *
 * For employees there is `mv-employee-select`, for texts `mv-suggest-field`.
 */
@Component({
  selector: 'mv-lookup-field',
  imports: [AutoComplete, FormsModule, NgTemplateOutlet],
  // The kit reads the first two when it gets new suggestions: they have to stand before them.
  template: `
    <p-autocomplete
      [showEmptyMessage]="offer().message !== ''"
      [autoOptionFocus]="offer().highlights"
      [suggestions]="offer().lines"
      [emptyMessage]="offer().message"
      [inputId]="inputId()"
      [ariaLabel]="ariaLabel()"
      [placeholder]="placeholder()"
      [disabled]="disabled()"
      [invalid]="invalid() || reason() !== ''"
      [dropdown]="dropdown() !== ''"
      [dropdownAriaLabel]="dropdown()"
      [showClear]="showClear() && !!chosen()"
      [delay]="delay()"
      [focusOnHover]="false"
      [pt]="keepFocus"
      optionLabel="text"
      [fluid]="true"
      [ngModel]="shown()"
      [ngModelOptions]="{ standalone: true }"
      (ngModelChange)="type($event)"
      (completeMethod)="ask($event.query)"
      (onShow)="isOpen = true"
      (onHide)="isOpen = false"
      (onInputKeydown)="press($event)"
      (onFocus)="enter($any($event.target))"
      (onBlur)="leave($event)"
    >
      <ng-template #item let-one>
        <ng-container [ngTemplateOutlet]="line() ?? plain" [ngTemplateOutletContext]="{ $implicit: one.item }" />
      </ng-template>
    </p-autocomplete>
    <ng-template #plain let-item>{{ show()(item) }}</ng-template>
    @if (reason(); as why) {
      <p class="field-error" role="alert">{{ why }}</p>
    }
  `,
  host: { class: 'block', '[attr.placeholder]': 'null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LookupField<Item extends object> {
  readonly inputId = input<string>();
  readonly ariaLabel = input<string>();
  readonly placeholder = input('');
  readonly disabled = input(false);
  readonly invalid = input(false);
  readonly showClear = input(false, { transform: booleanAttribute });
  readonly search = input.required<(query: string) => Observable<readonly Item[]>>();
  /** The words by which people know one. */
  readonly show = input.required<(item: Item) => string>();
  /** Gives it an arrow, of this name, that shows some before one types: they are what the search finds for ''. */
  readonly dropdown = input('');
  /** What the list says when nothing was found. */
  readonly empty = input('Sin coincidencias');
  /** Wait after the last key, in ms. */
  readonly delay = input(300);
  readonly filter = input(false, { transform: booleanAttribute });
  /** Makes a choice out of any text. */
  readonly own = input<(text: string) => Item>();
  readonly chosen = model<Item | null>(null);
  readonly left = output();

  protected readonly line = contentChild(TemplateRef);
  /** Text that isn't a choice, or not yet. */
  private readonly typed = linkedSignal<Item | null, string | null>({
    source: this.chosen,
    computation: (chosen, before) => {
      const text = before?.value ?? null;
      return this.own() && chosen && text?.trim() === this.show()(chosen) ? text : null;
    },
  });
  protected readonly shown = computed(() => this.typed() ?? this.lineOf(this.chosen()));
  /** The list below the field. With neither lines nor a message it closes. */
  protected readonly offer = signal(this.nothing());
  /** The newest answer to a typed text. */
  private readonly found = signal<Answer<Item> | null>(null);

  private readonly isLeft = signal(false);
  /** Why the text can't be taken. */
  private readonly why = computed(() => {
    const text = this.typed()?.trim();
    if (!text || this.own() || this.filter() || this.disabled()) return '';
    const found = this.found();
    if (found?.text !== text) return `Todavía se busca «${text}».`;
    if (found.failed) return `No se pudo buscar «${text}».`;
    return found.lines.length ? `Elige en la lista a qué corresponde «${text}».` : `«${text}» no está en la lista.`;
  });
  protected readonly reason = computed(() => (this.isLeft() ? this.why() : ''));

  private readonly box = viewChild.required(AutoComplete);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected isOpen = false;
  private isFocused = false;
  /** Enter or Tab was pressed before the answer came. */
  private isAwaited = false;
  private request = new Subscription();
  protected readonly keepFocus = KEEP_FOCUS;

  constructor() {
    keepsForm(() => this.host.querySelector('input') ?? this.host, this.why);
    inject(DestroyRef).onDestroy(() => {
      this.request.unsubscribe();
    });
  }

  protected type(value: Line<Item> | string | null): void {
    this.isAwaited = false;
    this.isFocused = true;
    this.isLeft.set(false);
    if (typeof value !== 'string') {
      this.pick(value?.item ?? null);
      return;
    }
    const own = this.own();
    if (own) this.chosen.set(value.trim() ? own(value.trim()) : null);
    this.typed.set(value);
  }

  /** The newest question counts. */
  protected ask(query: string): void {
    this.request.unsubscribe();
    const text = query.trim();
    // The last keys may be asked for after somebody was chosen.
    if (text && this.typed() === null) {
      this.offer.set(this.nothing());
      return;
    }
    const take = (items: readonly Item[], failed: boolean): void => {
      this.answer({ text, lines: items.map((item) => ({ item, text: this.show()(item) })), failed });
    };
    this.request = this.search()(text).subscribe({
      next: (items) => {
        take(items, false);
      },
      error: () => {
        take([], true);
      },
    });
  }

  protected press(event: KeyboardEvent): void {
    if (event.key === 'ArrowDown' && !this.isOpen && this.dropdown()) this.box().handleDropdownClick(event);
    if (event.key !== 'Enter' && event.key !== 'Tab') return;
    const highlighted = this.isOpen ? this.offer().lines[this.box().focusedOptionIndex()] : undefined;
    const text = this.typed()?.trim();
    if (highlighted) {
      if (event.key === 'Enter') return;
      // The kit would take it, too, but bring the focus back.
      this.box().focusedOptionIndex.set(-1);
      this.pick(highlighted.item);
    } else if (text && !this.own()) {
      this.isAwaited = this.found()?.text !== text;
      if (event.key !== 'Enter') return;
      if (this.isAwaited) event.preventDefault();
      else this.isLeft.set(true);
    }
  }

  protected enter(field: HTMLInputElement): void {
    this.isFocused = true;
    // Whoever types into it means somebody else. The press that brings the focus sets the cursor yet.
    if (this.typed() === null && !this.own()) {
      setTimeout(() => {
        if (this.typed() === null) field.select();
      });
    }
  }

  protected leave({ target }: Event): void {
    // Only the window was left: the typing goes on later.
    if (document.activeElement === target) return;
    this.isFocused = false;
    this.settle();
    this.left.emit();
  }

  private answer(found: Answer<Item>): void {
    const { text, lines, failed } = found;
    if (text) this.found.set(found);
    const one = this.own() || !text ? undefined : (named(found) ?? meant(found));
    if (one && this.isAwaited) this.pick(one.item);
    else if (this.isFocused) {
      const message = failed ? 'No se pudo buscar' : this.empty();
      // The highlighted one is the first.
      const inOrder = one ? [one, ...lines.filter((line) => line !== one)] : lines;
      this.offer.set({ lines: inOrder, highlights: !!one, message: this.own() ? '' : message });
    } else this.settle();
    this.isAwaited = false;
  }

  /** A text that is left behind counts if it names one. */
  private settle(): void {
    const text = this.typed()?.trim();
    if (text === undefined) return;
    const found = this.found()?.text === text ? this.found() : null;
    const one = found && named(found);
    this.offer.set(this.nothing());
    this.isLeft.set(true);
    if (this.own()) this.typed.set(null);
    else if (!text || one) this.pick(one?.item ?? null);
    else if (foldForMatch(text) === foldForMatch(this.lineOf(this.chosen())?.text)) this.typed.set(null);
    else if (!this.filter()) {
      this.chosen.set(null);
      this.typed.set(text);
    } else if (found || !this.isAwaited) this.pick(null);
    if (!found && this.typed() !== null && this.request.closed) this.ask(text);
  }

  private pick(item: Item | null): void {
    this.request.unsubscribe();
    this.found.set(null);
    this.chosen.set(item);
    this.typed.set(null);
    this.offer.set(this.nothing());
  }

  private nothing(): { lines: Line<Item>[]; highlights: boolean; message: string } {
    return { lines: [], highlights: false, message: '' };
  }

  private lineOf(item: Item | null): Line<Item> | null {
    return item && { item, text: this.show()(item) };
  }
}

/** The only one that was found, unless only by letters from the middle of its words. */
function meant<Item>({ text, lines: [one, ...others] }: Answer<Item>): Line<Item> | undefined {
  return one && !others.length && beginsWords(one.text, text) ? one : undefined;
}

/** The only one that the whole text names: "Ana Gil" or "52" in "Ana Gil · 52". */
function named<Item>({ text, lines }: Answer<Item>): Line<Item> | undefined {
  const typed = foldForMatch(text);
  const hits = lines.filter((line) => [line.text, ...line.text.split(' · ')].some((part) => foldForMatch(part) === typed));
  return hits.length === 1 ? hits[0] : undefined;
}
