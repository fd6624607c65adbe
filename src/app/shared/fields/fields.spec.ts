/*
 * Drives the number, money and document inputs the way a browser does, and checks what the form
 * control receives against what the field shows. `ficha` renders one host with an input for each
 * setting, bound to reactive controls, and `press` sends keys one by one with the caret where the
 * last rewrite left it. Tests then fire `blur` or `change` where a field tidies its text only on
 * leaving. The last test renders the file zone alone and drops files on it.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { DecimalField } from './decimal-field';
import { DocumentField } from './document-field';
import { FileZone } from './file-zone';
import { MoneyField } from './money-field';

@Component({
  selector: 'mv-ficha',
  imports: [DecimalField, DocumentField, MoneyField, ReactiveFormsModule],
  template: `<input id="peso" [mvDecimal]="1" [formControl]="peso" /><input id="salario" mvMoney [formControl]="salario" />
    <input id="ajuste" mvMoney signed [formControl]="ajuste" /><input id="pago" mvMoney rounds [formControl]="pago" />
    <input id="tasa" [mvDecimal]="3" [formControl]="tasa" /><input id="dias" [mvDecimal]="0" [formControl]="dias" />
    <input id="medida" thousands [mvDecimal]="3" [formControl]="medida" />
    <input id="cedula" mvDocument [formControl]="cedula" /><input id="dane" mvDocument="12" [formControl]="dane" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Ficha {
  readonly peso = new FormControl<number | null>(72.5);
  readonly salario = new FormControl<number | null>(1423500);
  /**
   * An amount as text, so that `writeValue` has to cope with more than numbers.
   */
  readonly ajuste = new FormControl<number | string | null>('-18500');
  readonly pago = new FormControl<number | null>(null);
  readonly tasa = new FormControl<number | null>(null);
  readonly dias = new FormControl<number | null>(null);
  readonly medida = new FormControl<number | null>(null);
  readonly cedula = new FormControl('31.874.520');
  readonly dane = new FormControl('');
}

async function ficha() {
  const fixture = TestBed.createComponent(Ficha);
  await fixture.whenStable();
  // The names follow the order of the inputs in the template: an input that is added or moved
  // there must be added or moved here too.
  const [peso, salario, ajuste, pago, tasa, dias, medida, cedula, dane] = Array.from(
    (fixture.nativeElement as HTMLElement).querySelectorAll('input'),
  );
  return {
    peso: peso!,
    salario: salario!,
    ajuste: ajuste!,
    pago: pago!,
    tasa: tasa!,
    dias: dias!,
    medida: medida!,
    cedula: cedula!,
    dane: dane!,
    form: fixture.componentInstance,
  };
}

/** Presses key after key where the caret stands, as a browser tells it; "<" deletes backwards. */
function press(field: HTMLInputElement, keys: string): void {
  // Start and end are read anew for each key, since a field may rewrite its text and move the
  // caret while it handles the event. A selection is replaced by the first key typed. "<" removes
  // the character before a collapsed caret, so it needs at least one there: at position 0 the
  // range would begin at -1.
  for (const key of keys) {
    const start = field.selectionStart!;
    const isDelete = key === '<';
    field.setRangeText(isDelete ? '' : key, isDelete ? start - 1 : start, field.selectionEnd!, 'end');
    field.dispatchEvent(
      new InputEvent('input', isDelete ? { inputType: 'deleteContentBackward' } : { inputType: 'insertText', data: key }),
    );
  }
}

describe('the decimal field', () => {
  it('takes point and comma, and shows what it took; what is no number stays', async () => {
    const { peso, form } = await ficha();
    expect(peso.value).toBe('72,5');
    // With one decimal, 80.26 reaches the form as 80.3 while the field still says 80.26; only
    // leaving it shows "80,3". "1.500" is 1500 because fewer than three decimals make the point a
    // mark for thousands. "mucho" gives null and stays on blur, as its reason is still standing.
    for (const [typed, value, shown] of [
      ['80.26', 80.3, '80,3'],
      ['1500', 1500, '1500'],
      ['1.500', 1500, '1500'],
      ['80%', 80, '80'],
      ['mucho', null, 'mucho'],
    ] as const) {
      // This fires no event, so the control holds the value of the row before until the first key
      // arrives.
      peso.value = '';
      press(peso, typed);
      expect([form.peso.value, peso.value]).toEqual([value, typed]);
      peso.dispatchEvent(new Event('blur'));
      expect(peso.value).toBe(shown);
    }
  });

  it('reads a point before three digits as the decimal one where it takes three decimals', async () => {
    const { tasa, form } = await ficha();
    // Three decimals without `thousands` lead to `readDecimal`, so this is 1.044 and not 1044.
    press(tasa, '1.044%');
    expect(form.tasa.value).toBe(1.044);
  });

  it('groups thousands in counts and measures, which have three decimals behind a comma', async () => {
    const { medida, form } = await ficha();
    // `thousands` turns the same three decimals over to `readAmount`: 45.300 is a grouped number,
    // whereas 0.522 can't be one, as no group starts with a lone zero.
    for (const [typed, value] of [
      ['45.300', 45300],
      ['1,205', 1.205],
      ['0.522', 0.522],
    ] as const) {
      medida.value = '';
      press(medida, typed);
      expect(form.medida.value).toBe(value);
    }
  });

  it('rounds nothing where whole numbers are asked for', async () => {
    const { dias, form } = await ficha();
    press(dias, '2,5');
    dias.dispatchEvent(new Event('blur'));
    // 2,5 is read as a number but isn't whole, so the form gets null instead of a rounded 3, and
    // the text stays to be corrected.
    expect([form.dias.value, dias.value]).toEqual([null, '2,5']);
    dias.select();
    press(dias, '1.500');
    expect(form.dias.value).toBe(1500);
  });
});

describe('the document field', () => {
  it('leaves what is stored, and takes a typed number without its marks', async () => {
    const { cedula, form } = await ficha();
    // Leaving without typing only marks the control as touched, so the stored points survive in
    // both places.
    cedula.dispatchEvent(new Event('blur'));
    expect([cedula.value, form.cedula.value]).toEqual(['31.874.520', '31.874.520']);
    cedula.value = '';
    press(cedula, '1.144.038.217');
    expect(form.cedula.value).toBe('1144038217');
    // While one types, only the form gets the bare number; the field itself loses its points on
    // `change`.
    cedula.dispatchEvent(new Event('change'));
    expect(cedula.value).toBe('1144038217');
  });

  it('keeps all digits of a code that is pasted in groups, and the caret where one corrects', async () => {
    const { dane, form } = await ficha();
    // Thirteen digits for a code of twelve: each blank goes as soon as it is typed, and the last 1
    // is cut off.
    press(dane, '176 001 999 9991');
    expect([dane.value, form.dane.value]).toEqual(['176001999999', '176001999999']);
    dane.setSelectionRange(3, 3);
    press(dane, '<');
    // Deleting the 6 leaves two digits before the caret, and it is by counting those that its
    // place is found again.
    expect([dane.value, dane.selectionStart]).toEqual(['17001999999', 2]);
  });
});

describe('the money field', () => {
  it.each([
    ['1500000', 1500000, '$ 1.500.000'],
    ['1.500.000', 1500000, '$ 1.500.000'],
    ['1,500,000', 1500000, '$ 1.500.000'],
    ['1500000,00', 1500000, '$ 1.500.000'],
    ['1500000.00', 1500000, '$ 1.500.000'],
    ['15000<', 1500, '$ 1.500'],
    ['5<', null, ''],
    ['x', null, ''],
  ])('takes %s as it is typed', async (keys, value, shown) => {
    const { salario, form } = await ficha();
    expect(salario.value).toBe('$ 1.423.500');
    // With everything selected, the first key replaces the stored amount instead of adding to it.
    salario.select();
    press(salario, keys);
    salario.dispatchEvent(new Event('blur'));
    expect([form.salario.value, salario.value]).toEqual([value, shown]);
  });

  it('keeps the caret where one corrects, and deletes past its own marks', async () => {
    const { salario, form } = await ficha();
    salario.setSelectionRange(4, 4); // $ 1.|423.500
    press(salario, '9');
    expect([salario.value, salario.selectionStart]).toEqual(['$ 19.423.500', 4]);
    // The first deletion takes the 9 and the second the 1, whatever marks stand between; the 2
    // then leads 423.500.
    press(salario, '<<2');
    expect([salario.value, form.salario.value]).toEqual(['$ 2.423.500', 2423500]);
  });

  it('reads an amount that is stored as text, and takes a minus only where it may be below zero', async () => {
    const { salario, ajuste, form } = await ficha();
    expect(ajuste.value).toBe('-$ 18.500');
    ajuste.select();
    press(ajuste, '-');
    // A lone minus is no amount yet: the form gets null, but the sign has to stay for the digits
    // that follow.
    expect([ajuste.value, form.ajuste.value]).toEqual(['-', null]);
    press(ajuste, '2500');
    expect([ajuste.value, form.ajuste.value]).toEqual(['-$ 2.500', -2500]);
    ajuste.setSelectionRange(0, 0);
    // A second minus before a negative amount takes the sign away: -2500 becomes 2500.
    press(ajuste, '-');
    expect([ajuste.value, form.ajuste.value]).toEqual(['$ 2.500', 2500]);
    salario.select();
    press(salario, '-7');
    expect([salario.value, form.salario.value]).toEqual(['$ 7', 7]);
  });

  it.each([
    ['18500,49', 18500],
    ['18500,5', 18501],
  ])('rounds cents where they count: %s', async (keys, value) => {
    const { pago, form } = await ficha();
    press(pago, keys);
    expect(form.pago.value).toBe(value);
    // The same text again, now arriving whole in one event instead of key by key.
    pago.value = keys;
    pago.dispatchEvent(new InputEvent('input', { inputType: 'insertFromPaste' }));
    expect(form.pago.value).toBe(value);
  });

  it('takes what is pasted or filled in', async () => {
    const { salario, form } = await ficha();
    salario.value = 'COP 2.000.000,00';
    salario.dispatchEvent(new InputEvent('input', { inputType: 'insertFromPaste' }));
    expect([salario.value, form.salario.value]).toEqual(['$ 2.000.000', 2000000]);
  });
});

it('the file zone keeps a dropped file from replacing the console, also while it takes none', async () => {
  const fixture = TestBed.createComponent(FileZone);
  const chosen = vi.fn();
  fixture.componentInstance.chosen.subscribe(chosen);
  fixture.componentRef.setInput('title', 'Arrastra el archivo');
  await fixture.whenStable();
  const zone = (fixture.nativeElement as HTMLElement).querySelector('button')!;
  const files = [new File(['a'], 'a.pdf'), new File(['b'], 'b.pdf')];
  const drop = (): Event => {
    // Without `cancelable`, `defaultPrevented` would stay false whatever the zone does. The files
    // are attached by hand to a plain event.
    const event = Object.assign(new Event('drop', { cancelable: true }), { dataTransfer: { files } });
    zone.dispatchEvent(event);
    return event;
  };
  expect(drop().defaultPrevented).toBe(true);
  // One call with one argument, a list that holds only the first of the two files.
  expect(chosen.mock.calls).toEqual([[[files[0]]]]);
  fixture.componentRef.setInput('disabled', true);
  await fixture.whenStable();
  // Even a disabled zone must cancel the drop, or the browser would open the file in place of the
  // page; the count below shows that nothing more was emitted.
  expect(drop().defaultPrevented).toBe(true);
  expect(chosen).toHaveBeenCalledTimes(1);
});
