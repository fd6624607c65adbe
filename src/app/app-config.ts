import { registerLocaleData } from '@angular/common';
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import localeEsCo from '@angular/common/locales/es-CO';
import { ApplicationConfig, DOCUMENT, ErrorHandler, inject, LOCALE_ID, provideAppInitializer } from '@angular/core';
import { provideRouter, withInMemoryScrolling } from '@angular/router';
import { ChunkLoadErrorHandler } from '@core/chunk-load-error-handler';
import { giveFocusBack } from '@core/focus-back';
import { authInterceptor, refreshInterceptor } from '@core/session/interceptors';
import { kitTexts } from '@core/theme/kit-texts';
import { startTheme, themeOptions } from '@core/theme/theme';
import { registerPalabrasFilter } from '@core/lists/word-filter';
import { ConfirmationService, FilterService, MessageService } from 'primeng/api';
import { providePrimeNG } from 'primeng/config';
import { APP_ROUTES } from './app-routes';

registerLocaleData(localeEsCo, 'es-CO');

export const appConfig: ApplicationConfig = {
  providers: [
    { provide: LOCALE_ID, useValue: 'es-CO' },
    provideRouter(APP_ROUTES, withInMemoryScrolling({ anchorScrolling: 'enabled', scrollPositionRestoration: 'enabled' })),
    provideHttpClient(withInterceptors([authInterceptor, refreshInterceptor])),
    providePrimeNG({ translation: kitTexts, overlayAppendTo: 'body', theme: { preset: startTheme, options: themeOptions } }),
    MessageService,
    ConfirmationService,
    provideAppInitializer(() => {
      registerPalabrasFilter(inject(FilterService));
      giveFocusBack(inject(DOCUMENT));
    }),
    { provide: ErrorHandler, useClass: ChunkLoadErrorHandler },
  ],
};
