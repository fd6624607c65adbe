/*
 * Binds two controls to the same instant, one shown by the browser's clock and one by Colombia's,
 * and checks what each field shows, what typing sends back and what clearing leaves. The zone is
 * fixed because the first field's hours depend on it.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { inZone } from '@testing/in-zone';
import { MomentField } from './moment-field';

@Component({
  selector: 'mv-turno',
  imports: [MomentField, ReactiveFormsModule],
  template: `<input mvMoment [formControl]="inicio" /><input mvMoment="colombia" [formControl]="salida" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Turno {
  /**
   * 03:30 UTC is 04:30 in Madrid in winter, but 22:30 of the day before in Colombia, so the date
   * has to shift as well.
   */
  readonly inicio = new FormControl<string | null>('2026-03-02T03:30:45.000Z');
  readonly salida = new FormControl<string | null>('2026-03-02T03:30:45.000Z');
}

describe('date and time', () => {
  inZone('Europe/Madrid');

  it('stand by the clock that the form asks for, and travel as the instant', async () => {
    const fixture = TestBed.createComponent(Turno);
    await fixture.whenStable();
    const { inicio, salida } = fixture.componentInstance;
    const fields = Array.from((fixture.nativeElement as HTMLElement).querySelectorAll('input'));
    // Compares up to the minute, whether or not the field's text carries seconds.
    expect(fields.map(({ value }) => value.slice(0, 16))).toEqual(['2026-03-02T04:30', '2026-03-01T22:30']);
    // Nobody touched them: the seconds are still there.
    expect([inicio.value, salida.value]).toEqual(['2026-03-02T03:30:45.000Z', '2026-03-02T03:30:45.000Z']);
    for (const field of fields) {
      field.value = '2026-07-01T08:00';
      field.dispatchEvent(new Event('input'));
    }
    // In July Madrid is two hours ahead of UTC, so 08:00 is 06:00; Colombia stays five behind,
    // which makes it 13:00.
    expect([inicio.value, salida.value]).toEqual(['2026-07-01T06:00:00.000Z', '2026-07-01T13:00:00.000Z']);
    fields[0]!.value = '';
    fields[0]!.dispatchEvent(new Event('input'));
    // An emptied field means no instant: null, not an empty text.
    expect(inicio.value).toBeNull();
  });
});
