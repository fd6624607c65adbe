import { afterEveryRender, ApplicationRef, DOCUMENT, inject, Injectable } from '@angular/core';
import { nameChoices } from '@core/choice-names';
import { refuseStrayFiles } from '@core/files/stray-files';
import { giveFocusBack } from '@core/focus-back';
import { wholeOnPaper } from '@core/lists/whole-on-paper';
import { registerFilterRules } from '@core/lists/word-filter';
import { followFocus } from '@core/lost-focus';
import { ignoreStillMouse } from '@core/still-mouse';
import { FilterService } from 'primeng/api';
import { PrimeNG } from 'primeng/config';
import { kitTexts } from './kit-texts';
import { lightOnPaper } from './light-on-paper';
import { startTheme, themeOptions } from './theme';

/**
 * The kit, made ready once: theme, words and filter rules. The sign-in does without it, so as to be there at
 * once; it comes with the first screen of the route table, or with a dialog that injects this.
 */
@Injectable({ providedIn: 'root' })
export class Kit {
  constructor() {
    inject(PrimeNG).setConfig({
      translation: kitTexts,
      overlayAppendTo: 'body',
      theme: { preset: startTheme, options: themeOptions },
      // The kit leaves a dialog's × and the arrow of a field with suggestions without a name, and its title is no heading.
      // A button's icon would be read out as a part of its name.
      pt: {
        button: { icon: { 'aria-hidden': 'true' } },
        dialog: { pcCloseButton: { root: { 'aria-label': 'Cerrar' } }, title: { role: 'heading', 'aria-level': '2' } },
        autoComplete: { dropdown: { 'aria-label': 'Mostrar opciones' } },
        select: { dropdown: { 'aria-label': 'Mostrar opciones' } },
      },
    });
    registerFilterRules(inject(FilterService));
    const document = inject(DOCUMENT);
    giveFocusBack(document);
    afterEveryRender({ read: followFocus(document) });
    nameChoices(document);
    refuseStrayFiles(document);
    ignoreStillMouse(document);
    lightOnPaper(document);
    wholeOnPaper(document, inject(ApplicationRef));
  }
}
