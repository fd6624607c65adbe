import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormDialog } from './form-dialog';

@Component({
  selector: 'mv-armas',
  imports: [FormDialog],
  template: `
    <button type="button" (click)="abierto.set(true)">Nueva</button>
    <mv-form-dialog header="Nueva arma" [(visible)]="abierto" [busy]="guardando()" (save)="guardar()">
      <ng-template><input name="serie" /></ng-template>
    </mv-form-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Armas {
  readonly abierto = signal(false);
  readonly guardando = signal(false);
  readonly guardar = vi.fn();
}

it('makes its form anew at each opening, saves by Enter once, and gives the focus back', async () => {
  const fixture = TestBed.createComponent(Armas);
  document.body.append(fixture.nativeElement as Node);
  await fixture.whenStable();
  const { abierto, guardando, guardar } = fixture.componentInstance;
  const button = (fixture.nativeElement as HTMLElement).querySelector('button')!;
  const serie = () => document.querySelector<HTMLInputElement>('[role=dialog] input');

  button.focus();
  button.click();
  await vi.waitFor(() => expect(serie()).not.toBeNull());
  serie()!.value = '123';
  serie()!.focus();
  serie()!.form!.requestSubmit();
  guardando.set(true);
  await fixture.whenStable();
  serie()!.form!.requestSubmit();
  expect(guardar).toHaveBeenCalledTimes(1);

  abierto.set(false);
  await vi.waitFor(() => expect(document.activeElement).toBe(button));
  button.click();
  await vi.waitFor(() => expect(serie()?.value).toBe(''));
});
