import { DestroyRef, inject, signal, Signal } from '@angular/core';

const isDark = (): boolean => document.documentElement.classList.contains('app-dark');

/** Whether the dark theme is on, for what no style sheet reaches, such as the colours of a chart. */
export function darkMode(): Signal<boolean> {
  const dark = signal(isDark());
  const observer = new MutationObserver(() => {
    dark.set(isDark());
  });
  observer.observe(document.documentElement, { attributeFilter: ['class'] });
  inject(DestroyRef).onDestroy(() => {
    observer.disconnect();
  });
  return dark.asReadonly();
}
