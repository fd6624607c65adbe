/*
 * Opens, saves and closes a dialog's form without any template, by the signals and functions that
 * `dialogForm` returns. Answers come from subjects, so a test decides when they arrive and what
 * happens before. `TestBed.tick()` runs the effect that watches `visible`.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import { dialogForm } from './dialog-form';

const open = (visible = signal(false)) =>
  TestBed.runInInjectionContext(() => dialogForm(() => ({ texto: '', dia: '2026-07-01' }), { visible }));

describe('dialogForm', () => {
  it('begins blank at each opening, whoever opens it', () => {
    const abierto = signal(false);
    const nota = open(abierto);
    nota.open({ texto: 'De antes' });
    TestBed.tick();
    expect(nota.form()).toEqual({ texto: 'De antes', dia: '2026-07-01' });
    // The closing needs a tick of its own. Set to false and back to true before the effect runs,
    // the form would still count as filled and keep "De antes".
    abierto.set(false);
    TestBed.tick();
    abierto.set(true);
    TestBed.tick();
    expect(nota.form()).toEqual({ texto: '', dia: '2026-07-01' });
  });

  it('closes once it is stored, and stays as it was typed when that fails', () => {
    const nota = open();
    const told: unknown[] = [];
    const answers = [new Subject<string>(), new Subject<string>()];
    const press = (answer: Subject<string>): void => {
      nota.save(answer, { done: (text) => told.push(text), failed: () => told.push('falló') });
    };
    nota.open();
    nota.form().texto = 'Llamar';
    press(answers[0]!);
    answers[0]!.error('caída');
    TestBed.tick();
    expect([nota.visible(), nota.form().texto]).toEqual([true, 'Llamar']);
    press(answers[1]!);
    answers[1]!.next('guardada');
    expect([nota.visible(), told]).toEqual([false, ['falló', 'guardada']]);
  });

  it('is neither closed nor kept busy by what an earlier opening sent', () => {
    const nota = open();
    const [late, failed] = [new Subject<void>(), vi.fn()];
    nota.open();
    nota.save(late, { failed });
    // Moves the openings on, so the first request no longer belongs to what is shown: its late
    // answer must not close the new dialog.
    nota.open();
    expect(nota.saving.busy()).toBe(false);
    late.next();
    expect(nota.visible()).toBe(true);
  });

  it('keeps what others changed meanwhile in a stored record', () => {
    const nota = open();
    const write = vi.fn(() => of({}));
    nota.open({ texto: 'Llamar' });
    nota.patch({ texto: 'Llamar a Ana' });
    // `dia` was not touched here, so the stored 9 July wins over the 1 July of the blank form;
    // `texto` was patched and stays.
    nota.save(nota.merged({ read: () => of({ texto: 'Llamar', dia: '2026-07-09' }), write }), { failed: vi.fn() });
    expect(write).toHaveBeenCalledWith({ texto: 'Llamar a Ana', dia: '2026-07-09' });
  });
});
