/*
 * Points the console at whatever origin served the page: requests, live events, map pictures and
 * geocoding all go there, while the map search and chat links still lead to public services.
 */
import { EnvironmentSettings, OutsideServices } from './environment-settings';
import { SYSTEMS_STAFF } from './systems-staff.demo';

/* The console beside its demo backend, which answers under the same address as the page. */
const here = location.origin;

/**
 * `location.origin` carries no slash at its end, so the joined `apiBase` keeps the form its type
 * asks for.
 */
export const settings: EnvironmentSettings = {
  production: false,
  apiBase: `${here}/api/v1`,
  socketUrl: here,
  appName: 'Marovia Zoduva',
  mapboxToken: '',
  publicEncuestasBase: 'https://encuestas.example.com',
  firebase: { apiKey: '', authDomain: '', projectId: '', storageBucket: '', messagingSenderId: '', appId: '' },
  fcmVapidKey: '',
  fcmApp: 'master',
  systemsAllowList: SYSTEMS_STAFF,
  publicValidationBase: 'https://validar.example.com',
};

export const outsideServices: OutsideServices = {
  mapImages: `${here}/mapas`,
  geocoding: `${here}/mapas/geocode`,
  reverseGeocoding: `${here}/mapas/reverse`,
  mapSearch: 'https://www.google.com/maps',
  chatLinks: 'https://wa.me/',
  domusApp: 'https://app.domus.example.com',
  domusSite: 'https://domus.example.com',
};
