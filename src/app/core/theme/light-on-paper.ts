/** Browsers print no backgrounds: the pale letters of the dark theme could hardly be read. It is back once the print is done. */
export function lightOnPaper(document: Document): void {
  const { classList } = document.documentElement;
  let dark = false;
  document.defaultView?.addEventListener('beforeprint', () => {
    dark ||= classList.contains('app-dark');
    classList.remove('app-dark');
  });
  document.defaultView?.addEventListener('afterprint', () => {
    if (dark) classList.add('app-dark');
    dark = false;
  });
}
