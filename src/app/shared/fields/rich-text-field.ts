import { ChangeDetectionStrategy, Component, forwardRef, inject, input, signal, ViewEncapsulation } from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { breakableBlanks, normalizeEditorLists } from '@shared/controls/editor-lists';
import { Editor, EditorInitEvent, EditorTextChangeEvent } from 'primeng/editor';
import { Field } from './field';

/** What the toolbar offers beyond bold, italics, underline, lists and links. */
export type RichTextExtra = 'strike' | 'blockquote';

/** The part of the editor that the kit hands out untyped. */
interface Quill {
  root: HTMLElement;
  focus: () => void;
  theme: { tooltip?: { textbox?: HTMLElement } };
}

/**
 * Formatted text, written with a toolbar. Its value is HTML with ordinary lists, or "" as long as there is no word in it:
 *
 *   <mv-field label="Contenido" required>
 *     <mv-rich-text-field [headings]="3" [extras]="['strike', 'blockquote']" [(ngModel)]="tip.contenido_html" />
 *   </mv-field>
 *
 * The editor itself is fetched when the field is first shown.
 */
@Component({
  selector: 'mv-rich-text-field',
  imports: [Editor, FormsModule],
  template: `
    <p-editor
      bounds=".p-editor"
      [formats]="formats"
      [modules]="modules"
      [placeholder]="placeholder()"
      [readonly]="disabled()"
      [ngModel]="stored()"
      [ngModelOptions]="{ standalone: true }"
      (onInit)="name($event)"
      (onTextChange)="read($event)"
      (onBlur)="touched()"
    >
      <ng-template #header>
        <span class="ql-formats">
          <select class="ql-header">
            @for (level of levels(); track level) {
              <option [value]="level">H{{ level }}</option>
            }
            <option selected>Párrafo</option>
          </select>
        </span>
        <span class="ql-formats">
          <button type="button" class="ql-bold" title="Negrita" aria-label="Negrita"></button>
          <button type="button" class="ql-italic" title="Cursiva" aria-label="Cursiva"></button>
          <button type="button" class="ql-underline" title="Subrayado" aria-label="Subrayado"></button>
          @if (extras().includes('strike')) {
            <button type="button" class="ql-strike" title="Tachado" aria-label="Tachado"></button>
          }
        </span>
        <span class="ql-formats">
          <button type="button" class="ql-list" value="ordered" title="Lista numerada" aria-label="Lista numerada"></button>
          <button type="button" class="ql-list" value="bullet" title="Lista con viñetas" aria-label="Lista con viñetas"></button>
          @if (extras().includes('blockquote')) {
            <button type="button" class="ql-blockquote" title="Cita" aria-label="Cita"></button>
          }
        </span>
        <span class="ql-formats">
          <button type="button" class="ql-link" title="Enlace" aria-label="Enlace"></button>
          <button type="button" class="ql-clean" title="Quitar formato" aria-label="Quitar formato"></button>
        </span>
      </ng-template>
    </p-editor>
  `,
  styleUrl: './rich-text-field.css',
  encapsulation: ViewEncapsulation.None,
  // Escape in the box for a link closes that box, not the dialog with the text.
  host: { class: 'block', '(keydown.escape)': '$event.defaultPrevented && $event.stopPropagation()' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => RichTextField), multi: true }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RichTextField implements ControlValueAccessor {
  /** How many levels of headings there are to choose from. */
  readonly headings = input(2);
  readonly extras = input<readonly RichTextExtra[]>([]);
  readonly placeholder = input('');

  private readonly field = inject(Field, { optional: true });
  protected readonly stored = signal('');
  protected readonly disabled = signal(false);
  protected touched: () => void = () => undefined;
  private changed: (value: string) => void = () => undefined;

  /** Pasted pictures, colours and tables stay out: they would make megabytes of text that no app shows well. */
  protected readonly formats = ['header', 'bold', 'italic', 'underline', 'strike', 'list', 'indent', 'align', 'blockquote', 'link'];
  /** The tab key leads on, as in every other field. */
  protected readonly modules = { keyboard: { bindings: { tab: null } } };

  protected levels(): number[] {
    return Array.from({ length: this.headings() }, (_, index) => index + 1);
  }

  protected name({ editor }: EditorInitEvent): void {
    const { root, theme, focus } = editor as Quill;
    root.role = 'textbox';
    root.ariaMultiLine = 'true';
    if (this.field) {
      root.setAttribute('aria-labelledby', this.field.id);
      document.getElementById(this.field.id)?.addEventListener('click', () => {
        focus.call(editor);
      });
    }
    // The editor puts a list of its own in the select's place.
    root.closest('p-editor')?.querySelector('.ql-picker-label')?.setAttribute('aria-label', 'Tipo de párrafo');
    theme.tooltip?.textbox?.setAttribute('data-link', 'https://…');
  }

  protected read({ htmlValue, textValue }: EditorTextChangeEvent): void {
    this.changed(textValue.trim() ? breakableBlanks(htmlValue) : '');
  }

  writeValue(value: string | null | undefined): void {
    this.stored.set(normalizeEditorLists(value));
  }

  registerOnChange(changed: (value: string) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.disabled.set(disabled);
  }
}
