/*
 * Runs the rich text field with the real Quill editor and compares the HTML that reaches the model
 * with what was stored. Each test first waits until the editor is loaded and set up, then edits
 * through Quill's own calls with the source 'user', since the field treats other sources as
 * loading. The cases cover a plain edit, stored markup that must survive one, markup that locks
 * the field, and pasted content.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import Quill, { Range } from 'quill';
import { Field } from './field';
import { RichTextField } from './rich-text-field';

@Component({
  selector: 'mv-prueba',
  imports: [Field, FormsModule, RichTextField],
  template: '<mv-field label="Notas"><mv-rich-text-field [headings]="1" [extras]="[\'strike\']" [(ngModel)]="notas" /></mv-field>',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Prueba {
  readonly notas = signal('<ol><li data-list="bullet"><span class="ql-ui"></span>Radio</li></ol>');
}

it('takes stored text as it is, gives HTML that every app shows, and nothing when no word is left', async () => {
  const fixture = TestBed.createComponent(Prueba);
  const element = fixture.nativeElement as HTMLElement;
  document.body.append(element);
  const text = await vi.waitFor(() => {
    // The field sets this role in `start`, after its listener and its paste filter are in place,
    // so finding it means that the editor is ready, not merely drawn.
    const found = element.querySelector<HTMLElement>('.ql-editor[role=textbox]');
    expect(found?.textContent).toBe('Radio');
    return found!;
  });
  expect(document.getElementById(text.getAttribute('aria-labelledby')!)?.textContent).toContain('Notas');
  expect(Array.from(element.querySelectorAll('option'), (option) => option.textContent)).toEqual(['H1', 'Párrafo']);
  expect([!!element.querySelector('.ql-strike'), !!element.querySelector('.ql-blockquote')]).toEqual([true, false]);
  // Loading alone writes nothing back: the model still has its `data-list` markup until somebody
  // edits.
  expect(fixture.componentInstance.notas()).toContain('data-list');

  const editor = Quill.find(text.parentElement!) as Quill;
  // Index 5 is the end of "Radio".
  editor.insertText(5, ' y linterna', 'user');
  expect(fixture.componentInstance.notas()).toBe('<ul><li>Radio y linterna</li></ul>');
  // Blanks alone trim to nothing and there is no picture, so the value becomes empty instead of a
  // paragraph with blanks.
  editor.setText('  ', 'user');
  expect(fixture.componentInstance.notas()).toBe('');
});

async function editing(stored: string) {
  const fixture = TestBed.createComponent(Prueba);
  const element = fixture.nativeElement as HTMLElement;
  document.body.append(element);
  fixture.componentInstance.notas.set(stored);
  // Every stored text must contain "Radio", or this wait runs out.
  const text = await vi.waitFor(() => {
    const found = element.querySelector<HTMLElement>('.ql-editor[role=textbox]');
    expect(found?.textContent).toContain('Radio');
    return found!;
  });
  await fixture.whenStable();
  // Quill is registered on the container around the editable element, hence the parent.
  return { element, editor: Quill.find(text.parentElement!) as Quill, notas: fixture.componentInstance.notas };
}

it.each([
  '<p>Radio <span style="color: rgb(230, 0, 0);">rojo</span> <span style="background-color: rgb(255, 255, 0);" class="ql-size-large">ya</span></p>',
  '<p>Radio<img src="https://zoduva.co/a.png" width="120"></p>',
  '<p>Radio</p><table border="1"><thead><tr><th>Canal</th><th>1</th></tr></thead><tbody><tr><td colspan="2">Todos</td></tr><tr><td width="9">Clave</td><td><strong>2</strong></td></tr></tbody></table><p><br></p><p>fin</p>',
  '<p class="ql-align-center">Radio</p><ul><li>uno<ol><li>dos</li></ol></li></ul><blockquote>H<sub>2</sub>O</blockquote>',
])('keeps all of %s when a word is corrected', async (stored) => {
  const { element, editor, notas } = await editing(stored);
  expect(element.querySelector('.notice')).toBeNull();
  // Every text begins with "Radio", so index 5 falls right behind the word, and replacing its
  // first occurrence gives the expected HTML. The table's `th` cells reach the editor as `td`, so
  // equality also proves that they come back.
  editor.insertText(5, 's', 'user');
  expect(notas()).toBe(stored.replace('Radio', 'Radios'));
});

it.each([
  ['<p>Radio</p><table><tbody><tr><td><p>Canal</p><p>1</p></td><td>2</td></tr></tbody></table>', 'una tabla'],
  ['<p>Radio</p><iframe src="https://videos.co/1"></iframe>', 'un video'],
  ['<p>Radio <span style="font-size: 40px">enorme</span></p>', 'un formato'],
])('opens %s for reading only, and says why', async (stored, part) => {
  const { element, notas } = await editing(stored);
  expect(element.querySelector('.notice')?.textContent).toContain(`trae ${part} que se perdería`);
  // The editor stays in the page, merely hidden, and the model keeps the stored text to the
  // letter.
  expect([element.querySelector('p-editor')!.hasAttribute('hidden'), notas()]).toEqual([true, stored]);
});

it('cleans what is pasted, and completes a typed address', async () => {
  const { editor, notas } = await editing('<p>Radio</p>');
  const html =
    '<p><b>Nuevo</b> <span style="color: red">rojo</span><img src="data:image/png;base64,AA=="></p><table><tr><td>x</td></tr></table><p>fin</p>';
  // Pasting ends by scrolling to the selection; the stub keeps the test independent of layout.
  vi.spyOn(editor, 'scrollSelectionIntoView').mockReturnValue();
  // An empty range behind "Radio". Pasting passes the formats found there to `convert`, which is
  // what turns the filter on: bold stays, while the colour, the picture and the table go, and the
  // cell's "x" is left as a paragraph.
  editor.clipboard.onPaste(new Range(5, 0), { html, text: '' });
  expect(notas()).toBe('<p>Radio<strong>Nuevo</strong> rojo</p><p>x</p><p>fin</p>');
  // Characters 0 to 4 become the link; the scheme is added when the HTML is handed to the model.
  editor.formatText(0, 5, 'link', 'www.zoduva.co', 'user');
  expect(notas()).toContain('href="https://www.zoduva.co"');
});
