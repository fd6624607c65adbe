/*
 * Sets up what test beds share: Colombian locale, an empty route table, PrimeNG's services and an
 * HTTP client whose requests wait for the test to answer.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { EnvironmentProviders, LOCALE_ID, Provider } from '@angular/core';
import { provideRouter } from '@angular/router';
import { ConfirmationService, MessageService } from 'primeng/api';
import { providePrimeNG } from 'primeng/config';
import { registerLocaleData } from '@angular/common';
import localeEsCo from '@angular/common/locales/es-CO';

// `LOCALE_ID` only names the locale; Angular's pipes throw when its data isn't registered, so this
// runs on import.
registerLocaleData(localeEsCo, 'es-CO');

/* The providers of every test bed; a spec adds or replaces its own. */
const providers: (Provider | EnvironmentProviders)[] = [
  { provide: LOCALE_ID, useValue: 'es-CO' },
  provideRouter([]),
  provideHttpClient(withInterceptors([])),
  provideHttpClientTesting(),
  MessageService,
  ConfirmationService,
  providePrimeNG({ overlayAppendTo: 'body' }),
];

export default providers;
