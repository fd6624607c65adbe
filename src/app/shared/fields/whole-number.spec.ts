import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { InputNumber } from 'primeng/inputnumber';
import { WholeNumber } from './whole-number';

@Component({
  selector: 'mv-intervalo',
  imports: [FormsModule, InputNumber, WholeNumber],
  template: `<p-inputnumber mvWhole suffix=" días" [min]="1" [max]="3650" [useGrouping]="false" [(ngModel)]="dias" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Intervalo {
  readonly dias = signal<number | null>(3650);
}

it('follows what a phone writes, and keeps its limits when it is left', async () => {
  const fixture = TestBed.createComponent(Intervalo);
  await fixture.whenStable();
  const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  const write = async (text: string): Promise<unknown> => {
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await fixture.whenStable();
    return [fixture.componentInstance.dias(), field.value];
  };
  field.dispatchEvent(new Event('focus'));
  expect(await write('6')).toEqual([6, '6']);
  expect(await write('')).toEqual([null, '']);
  expect(await write('9000')).toEqual([9000, '9000']);
  field.dispatchEvent(new Event('blur'));
  field.dispatchEvent(new Event('focusout', { bubbles: true }));
  await fixture.whenStable();
  expect([fixture.componentInstance.dias(), field.value]).toEqual([3650, '3650 días']);
});
