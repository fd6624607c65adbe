/*
 * Presses the real button inside the export button and checks its label, the number of writes and
 * the message that follows. The second test gives two buttons one operation, to see that the busy
 * one holds back the other.
 */
import { TestBed } from '@angular/core/testing';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { ExportButton } from './export-button';

describe('ExportButton', () => {
  it.each([
    ['the number of rows', () => Promise.resolve(1201), 'Excel listo', '1.201 armas exportadas.'],
    ['that there was nothing', () => Promise.resolve(0), 'Sin datos', 'No hay armas para exportar.'],
    ['that it failed', () => Promise.reject(new Error('caída')), 'Error', 'No fue posible generar el Excel.'],
  ])('writes once for two presses, and tells %s', async (_, answer, summary, detail) => {
    const write = vi.fn(answer);
    const fixture = TestBed.createComponent(ExportButton);
    fixture.componentRef.setInput('write', write);
    fixture.componentRef.setInput('done', 'armas exportadas.');
    fixture.componentRef.setInput('none', 'No hay armas para exportar.');
    await fixture.whenStable();
    const button = (fixture.nativeElement as HTMLElement).querySelector('button')!;
    button.click();
    // No rendering is asked for between the two presses, so the disabled state can't be relied on
    // to stop the second; the operation has to.
    button.click();
    TestBed.tick();
    expect([button.disabled, button.textContent.trim()]).toEqual([true, 'Generando…']);

    // The answer settles later, so the button is watched until it is free again; calls and message
    // are checked only then.
    await vi.waitFor(() => {
      expect([button.disabled, button.textContent.trim()]).toEqual([false, 'Exportar Excel']);
    });
    expect(write).toHaveBeenCalledOnce();
    expect(TestBed.inject(Messages).shown()).toMatchObject([{ summary, detail }]);
  });

  it('waits for the other button that shares its operation', () => {
    const shared = TestBed.runInInjectionContext(() => operation());
    const written: string[] = [];
    const [one, other] = ['armas', 'actas'].map((list) => {
      const fixture = TestBed.createComponent(ExportButton);
      // This promise never settles, so the operation stays busy to the end of the test; the name
      // is noted as soon as a write starts.
      const inputs = { done: '', none: '', operation: shared, write: () => new Promise<number>(() => written.push(list)) };
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      TestBed.tick();
      return (fixture.nativeElement as HTMLElement).querySelector('button')!;
    });
    one!.click();
    TestBed.tick();
    other!.click();
    expect([written, other!.disabled, other!.textContent.trim()]).toEqual([['armas'], true, 'Generando…']);
  });
});
