/*
 * Checks that lightOnPaper takes the dark class off for a print and puts it back afterwards only
 * if it was there.
 */
import { lightOnPaper } from './light-on-paper';

it('prints the dark theme as the light one, and leaves the light one alone', () => {
  const { classList } = document.documentElement;
  const isDark = () => classList.contains('app-dark');
  lightOnPaper(document);
  const print = () => {
    // Some browsers tell it twice.
    for (const name of ['beforeprint', 'beforeprint']) window.dispatchEvent(new Event(name));
    const printed = isDark();
    window.dispatchEvent(new Event('afterprint'));
    return [printed, isDark()];
  };
  expect(print()).toEqual([false, false]);
  // Added after lightOnPaper has run: the class is read at each print.
  classList.add('app-dark');
  expect(print()).toEqual([false, true]);
  classList.remove('app-dark');
});
