import { withScheme } from '@core/files/stored-file';

/** A blank may belong to a password, also to one that is shown, and lists of suggestions look for each new text. */
const AS_TYPED = '[type=password], [autocomplete*=password], [role]';

/**
 * One blank before a name puts it on top of every list, and "www.empresa.co" leads nowhere in the apps. So a field of one
 * line loses the blanks around its text as it is left, and one for an address completes it, before anybody hears of the
 * change. Called once, when the console starts.
 */
export function tidyTypedTexts(): void {
  document.addEventListener(
    'change',
    ({ target }) => {
      if (!(target instanceof HTMLInputElement) || target.matches(AS_TYPED)) return;
      const typed = target.value.trim();
      const text = target.matches('[type=url], [inputmode=url]') ? withScheme(typed) : typed;
      if (text === target.value) return;
      target.value = text;
      target.dispatchEvent(new Event('input', { bubbles: true }));
    },
    true,
  );
}
