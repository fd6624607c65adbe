/*
 * Checks that a late answer opens its dialog only when no other dialog was opened after the
 * question. The answers come from a subject that the test fires by hand.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { latest } from '@core/lists/latest';
import { Subject } from 'rxjs';
import { DIALOG } from './dialog';

@Component({
  selector: 'mv-fichas',
  imports: [DIALOG],
  template: `
    <p-dialog [(visible)]="ficha"></p-dialog>
    <p-dialog [(visible)]="otro"></p-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Fichas {
  readonly ficha = signal(false);
  readonly otro = signal(false);
  readonly answers = new Subject<string>();
  readonly leida = latest({ wait: true, load: (_id: string) => this.answers, opens: () => this.ficha.set(true) });
}

it('leaves whoever has opened another dialog alone with the record that was asked for before', async () => {
  const fixture = TestBed.createComponent(Fichas);
  const { ficha, otro, answers, leida } = fixture.componentInstance;
  leida.ask('ana');
  otro.set(true);
  // The opening is counted in a change detection pass, so one must run before the answer comes.
  await fixture.whenStable();
  answers.next('Ana');
  expect([ficha(), leida.value()]).toEqual([false, undefined]);

  // The other dialog is still open but was counted already; nothing new opens before this answer.
  leida.ask('ana');
  await fixture.whenStable();
  answers.next('Ana');
  expect([ficha(), leida.value()]).toEqual([true, 'Ana']);
});
