import { Directive } from '@angular/core';

/** A field that looks like the kit's and loads without it: a text, several lines, or one of the browser's own selects. */
@Directive({
  selector: 'input[mvField], textarea[mvField], select[mvField]',
  host: {
    class:
      'h-11 w-full rounded-lg border border-surface-300 bg-surface-0 px-3.5 text-surface-900 transition-colors outline-none placeholder:text-surface-500 hover:border-surface-400 focus:border-primary focus:ring-3 focus:ring-primary/15 aria-invalid:border-red-500 disabled:opacity-50 [textarea&]:h-auto [textarea&]:py-2.5 dark:border-surface-600 dark:bg-surface-950 dark:text-surface-0 dark:placeholder:text-surface-400',
  },
})
export class TextField {}
