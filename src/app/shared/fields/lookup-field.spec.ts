/*
 * Drives the lookup field as a user would, by input events, a click and a blur, and reads the list
 * from the whole document. The first two tests hold each search open in a `Subject`, so that they
 * decide when, in what order and whether it is answered; the last one answers at once and checks a
 * template given by the host.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import { LookupField } from './lookup-field';

interface Candidato {
  nombre: string;
}

/**
 * Sets both required inputs before the first rendering, and attaches the element to the document,
 * without which it couldn't hold the focus that `blur` takes away.
 */
async function field() {
  const fixture = TestBed.createComponent<LookupField<Candidato>>(LookupField);
  const asked: { query: string; answer: Subject<Candidato[]> }[] = [];
  fixture.componentRef.setInput('show', ({ nombre }: Candidato) => `${nombre} · 1144`);
  fixture.componentRef.setInput('search', (query: string) => {
    const answer = new Subject<Candidato[]>();
    asked.push({ query, answer });
    return answer;
  });
  document.body.append(fixture.nativeElement as HTMLElement);
  await fixture.whenStable();
  const input = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  // `question` is the total of searches so far, not of this call. Waiting for it gets past the
  // field's delay and keeps two texts from merging into one search.
  const type = async (text: string, question: number): Promise<void> => {
    input.value = text;
    input.dispatchEvent(new Event('input'));
    await vi.waitFor(() => expect(asked).toHaveLength(question));
  };
  const options = () => [...document.querySelectorAll<HTMLElement>('[role=option]')];
  return { fixture, asked, input, type, options, chosen: () => fixture.componentInstance.chosen() };
}

it('offers what the backend found for the last text, and forgets the choice when another text is left there', async () => {
  const { fixture, asked, input, type, options, chosen } = await field();
  await type('an', 1);
  await type('ana', 2);
  asked[1]!.answer.next([{ nombre: 'Ana' }]);
  // The older answer comes last. Asking for "ana" ended the subscription for "an", so Juan never
  // reaches the list.
  asked[0]!.answer.next([{ nombre: 'Juan' }]);
  await vi.waitFor(() => {
    TestBed.tick();
    expect(options().map(({ textContent }) => textContent.trim())).toEqual(['Ana · 1144']);
  });
  options()[0]!.click();
  await fixture.whenStable();
  expect([chosen(), input.value]).toEqual([{ nombre: 'Ana' }, 'Ana · 1144']);
  // Typing alone leaves the choice in place; leaving the field drops it. The third search is still
  // open then, so nothing found can name "Ana · 11", and the text stays.
  await type('Ana · 11', 3);
  input.blur();
  await fixture.whenStable();
  expect([chosen(), input.value]).toEqual([null, 'Ana · 11']);
});

it('says when it could not search', async () => {
  const { asked, type } = await field();
  await type('ana', 1);
  // The message goes to the open list because typing marked the field as focused; otherwise the
  // answer would settle the text instead.
  asked[0]!.answer.error(new Error('caída'));
  await vi.waitFor(() => {
    TestBed.tick();
    expect(document.body.textContent).toContain('No se pudo buscar');
  });
});

it('shows a line of the screen’s own in place of the text', async () => {
  @Component({
    imports: [LookupField],
    template: `<mv-lookup-field [search]="search" [show]="show"
      ><ng-template let-one>¡{{ one.nombre }}!</ng-template></mv-lookup-field
    >`,
    changeDetection: ChangeDetectionStrategy.OnPush,
  })
  class Screen {
    protected readonly search = () => of([{ nombre: 'Ana' }]);
    /**
     * Gives plain "Ana", so the marks in "¡Ana!" can come only from the template.
     */
    protected readonly show = ({ nombre }: Candidato): string => nombre;
  }
  const fixture = TestBed.createComponent(Screen);
  document.body.append(fixture.nativeElement as HTMLElement);
  await fixture.whenStable();
  const input = document.querySelector('input')!;
  input.value = 'a';
  input.dispatchEvent(new Event('input'));
  await vi.waitFor(() => {
    TestBed.tick();
    expect(document.querySelector('[role=option]')?.textContent.trim()).toBe('¡Ana!');
  });
});
