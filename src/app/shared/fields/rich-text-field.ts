import { ChangeDetectionStrategy, Component, computed, forwardRef, inject, input, signal, ViewEncapsulation } from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { withScheme } from '@core/files/stored-file';
import { breakableBlanks, normalizeEditorLists } from '@shared/controls/editor-lists';
import { RichText } from '@shared/text/rich-text';
import { Editor, EditorInitEvent, EditorTextChangeEvent } from 'primeng/editor';
import { Field } from './field';
import { lostPart, withStoredTables } from './text-looks';

/** What the toolbar offers beyond bold, italics, underline, lists and links. */
export type RichTextExtra = 'strike' | 'blockquote';

/** The part of the editor that the kit hands out untyped. */
interface Quill {
  root: HTMLElement;
  focus: () => void;
  getSemanticHTML: () => string;
  on: (event: 'text-change', heard: (change: unknown, before: unknown, source: string) => void) => void;
  clipboard: { convert: (content: object, around?: object) => { ops: { insert?: unknown; attributes?: object }[] } };
  theme: { tooltip?: { textbox?: HTMLElement } };
}

/** Pasted pictures, colours and tables stay out: they would make megabytes of text that no app shows well. */
const PASTED = ['header', 'bold', 'italic', 'underline', 'strike', 'list', 'indent', 'align', 'blockquote', 'link'];

/**
 * Formatted text, written with a toolbar. Its value is HTML with ordinary lists, or "" as long as there is neither word nor picture in it:
 *
 *   <mv-field label="Contenido" required>
 *     <mv-rich-text-field [headings]="3" [extras]="['strike', 'blockquote']" [(ngModel)]="tip.contenido_html" />
 *   </mv-field>
 *
 * A stored text keeps its pictures, colours and tables. One with something that the editor doesn't know can only be read.
 * The editor itself is fetched when the field is first shown.
 */
@Component({
  selector: 'mv-rich-text-field',
  imports: [Editor, FormsModule, RichText],
  template: `
    @if (lost(); as part) {
      <p class="notice mb-3">
        <i class="pi pi-lock" aria-hidden="true"></i>Este texto trae {{ part }} que se perdería al corregirlo aquí: solo se puede leer.
      </p>
      <mv-rich-text class="max-h-[60vh] overflow-y-auto" [html]="stored()" />
    }
    <p-editor
      [hidden]="!!lost()"
      bounds=".p-editor"
      [formats]="formats"
      [modules]="modules"
      [placeholder]="placeholder()"
      [readonly]="disabled()"
      [ngModel]="editable()"
      [ngModelOptions]="{ standalone: true }"
      (onInit)="start($event)"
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
  /** Headings of a table would run together in the editor. */
  protected readonly editable = computed(() => this.stored().replace(/<(\/?)th\b/g, '<$1td'));
  protected readonly disabled = signal(false);
  protected touched: () => void = () => undefined;
  private changed: (value: string) => void = () => undefined;

  /** The part of the stored text that the editor doesn't know. */
  protected readonly lost = signal('');

  /** A video's address would come out of the editor as markup. */
  protected readonly formats = [
    ...PASTED,
    ...['image', 'table', 'color', 'background', 'size', 'font', 'script', 'code', 'code-block', 'direction'],
  ];
  protected readonly modules = {
    /** The tab key leads on, as in every other field. */
    keyboard: { bindings: { tab: null } },
    uploader: { handler: () => undefined },
  };

  protected levels(): number[] {
    return Array.from({ length: this.headings() }, (_, index) => index + 1);
  }

  protected start({ editor }: EditorInitEvent): void {
    const quill = editor as Quill;
    const { root, theme, focus } = quill;
    const check = (): void => {
      this.lost.set(lostPart(this.stored(), this.asStored(quill.getSemanticHTML())));
    };
    check();
    quill.on('text-change', (_change, _before, source) => {
      if (source !== 'user') check();
    });
    this.cleanPasted(quill);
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

  /** Stored text is converted alone, pasted text with what stands around it. */
  private cleanPasted({ clipboard }: Quill): void {
    const convert = clipboard.convert.bind(clipboard);
    clipboard.convert = (content, around) => {
      const delta = convert(content, around);
      if (!around) return delta;
      delta.ops = delta.ops
        .filter(({ insert }) => typeof insert === 'string')
        .map(({ insert, attributes = {} }) => ({
          insert,
          attributes: Object.fromEntries(Object.entries(attributes).filter(([name]) => PASTED.includes(name) || name in around)),
        }));
      return delta;
    };
  }

  private asStored(edited: string | null): string {
    const html = breakableBlanks(edited)
      // Without it, other apps show no empty line.
      .replaceAll('<p></p>', '<p><br></p>')
      // Addresses as people type them lead nowhere in the apps.
      .replace(/(<a [^>]*?href=")([^"]*)/g, (_, before: string, address: string) => before + withScheme(address));
    return withStoredTables(html, this.stored());
  }

  protected read({ htmlValue, textValue }: EditorTextChangeEvent): void {
    const html = this.asStored(htmlValue);
    this.changed(textValue.trim() || html.includes('<img') ? html : '');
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
