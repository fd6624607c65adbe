import { Directive } from '@angular/core';

/** A step aside from a form's main action. */
@Directive({
  selector: 'button[mvLink]',
  host: {
    type: 'button',
    class:
      'cursor-pointer rounded font-medium text-primary-600 underline-offset-3 outline-offset-2 hover:underline focus-visible:outline-2 focus-visible:outline-primary disabled:cursor-default disabled:opacity-60 disabled:no-underline dark:text-primary-400',
  },
})
export class QuietLink {}
