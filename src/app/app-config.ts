/*
 * Sets up what the whole app shares: the routes, the HTTP client with its two interceptors,
 * PrimeNG's message and confirmation services, the Colombian Spanish locale and the handling of
 * errors.
 */
import { registerLocaleData } from '@angular/common';
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import localeEsCo from '@angular/common/locales/es-CO';
import { ApplicationConfig, ErrorHandler, LOCALE_ID, provideBrowserGlobalErrorListeners } from '@angular/core';
import { provideRouter, withInMemoryScrolling, withNavigationErrorHandler } from '@angular/router';
import { ChunkLoadErrorHandler } from '@core/chunk-load-error-handler';
import { authInterceptor, refreshInterceptor } from '@core/session/interceptors';
import { ConfirmationService, MessageService } from 'primeng/api';
import { APP_ROUTES } from './app-routes';
import { showWhatFailed, UNOPENED_ROUTE } from './layout/unopened-page';

// Angular brings only the data of en-US along; without this call, pipes such as date would throw
// under the LOCALE_ID below.
registerLocaleData(localeEsCo, 'es-CO');

/**
 * Order counts twice: UNOPENED_ROUTE is tried before the wildcard that ends APP_ROUTES, and a
 * request passes authInterceptor before refreshInterceptor.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    { provide: LOCALE_ID, useValue: 'es-CO' },
    provideRouter(
      [UNOPENED_ROUTE, ...APP_ROUTES],
      withInMemoryScrolling({ anchorScrolling: 'enabled', scrollPositionRestoration: 'enabled' }),
      withNavigationErrorHandler(showWhatFailed),
    ),
    provideHttpClient(withInterceptors([authInterceptor, refreshInterceptor])),
    MessageService,
    ConfirmationService,
    // Without them a rejected promise, such as a screen that could not be fetched, would pass by the handler.
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: ChunkLoadErrorHandler },
  ],
};
