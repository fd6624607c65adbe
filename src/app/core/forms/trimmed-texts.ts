/** A blank may belong to a password, also to one that is shown, and lists of suggestions look for each new text. */
const AS_TYPED = '[type=password], [autocomplete*=password], [role]';

/**
 * One blank before a name puts it on top of every list. So each field of one line loses the blanks around its text as it
 * is left, before anybody hears of the change. Called once, when the console starts.
 */
export function trimTypedTexts(): void {
  document.addEventListener(
    'change',
    ({ target }) => {
      if (!(target instanceof HTMLInputElement) || target.matches(AS_TYPED)) return;
      const text = target.value.trim();
      if (text === target.value) return;
      target.value = text;
      target.dispatchEvent(new Event('input', { bubbles: true }));
    },
    true,
  );
}
