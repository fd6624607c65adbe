import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import Quill from 'quill';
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
    const found = element.querySelector<HTMLElement>('.ql-editor[role=textbox]');
    expect(found?.textContent).toBe('Radio');
    return found!;
  });
  expect(document.getElementById(text.getAttribute('aria-labelledby')!)?.textContent).toContain('Notas');
  expect(Array.from(element.querySelectorAll('option'), (option) => option.textContent)).toEqual(['H1', 'Párrafo']);
  expect([!!element.querySelector('.ql-strike'), !!element.querySelector('.ql-blockquote')]).toEqual([true, false]);
  expect(fixture.componentInstance.notas()).toContain('data-list');

  const editor = Quill.find(text.parentElement!) as Quill;
  editor.insertText(5, ' y linterna', 'user');
  expect(fixture.componentInstance.notas()).toBe('<ul><li>Radio y linterna</li></ul>');
  editor.setText('  ', 'user');
  expect(fixture.componentInstance.notas()).toBe('');
});
