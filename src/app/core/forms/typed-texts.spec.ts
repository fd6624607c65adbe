/*
 * Leaves fields of several kinds as a browser would and checks both the text that stays and what
 * listeners on the field get to read.
 */
import { tidyTypedTexts } from './typed-texts';

it('takes the blanks around a typed text away and completes addresses before anybody hears of the change', () => {
  // `tidyTypedTexts` gives no way to stop it, so the spy keeps the arguments with which its
  // listener is taken off the document at the end.
  const listening = vi.spyOn(document, 'addEventListener');
  tidyTypedTexts();
  const heard: string[] = [];
  const leave = (markup: string): string => {
    document.body.innerHTML = markup;
    const field = document.querySelector('input')!;
    const hear = ({ type }: Event): number => heard.push(`${type} ${field.value}`);
    field.addEventListener('input', hear);
    field.addEventListener('change', hear);
    // This event doesn't bubble, yet the document hears it first, because it listens while
    // capturing.
    field.dispatchEvent(new Event('change'));
    return field.value;
  };

  expect(leave('<input value="  Torre  Norte ">')).toBe('Torre  Norte');
  expect(heard).toEqual(['input Torre  Norte', 'change Torre  Norte']);
  expect(leave('<input inputmode="url" value=" www.empresa.co/a">')).toBe('https://www.empresa.co/a');
  expect(leave('<input type="password" value=" clave">')).toBe(' clave');
  expect(leave('<input autocomplete="current-password" value=" clave">')).toBe(' clave');
  document.removeEventListener(...(listening.mock.calls[0] as Parameters<Document['removeEventListener']>));
});
