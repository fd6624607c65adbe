import { EnvironmentSettings, OutsideServices } from './environment-settings';

/*
 * The settings of the company's own console: fill them in before `npm run build`.
 * `npm start` and the tests use settings.demo.ts in place of this file.
 */
export const settings: EnvironmentSettings = {
  production: false,
  apiBase: 'https://backend.example.com:4208/api/v1',
  socketUrl: 'https://backend.example.com:4208',
  appName: 'Marovia Zoduva',
  mapboxToken: '',
  publicEncuestasBase: 'https://encuestas.example.com',
  firebase: { apiKey: '', authDomain: '', projectId: '', storageBucket: '', messagingSenderId: '', appId: '' },
  fcmVapidKey: '',
  fcmApp: 'master',
  systemsAllowList: [],
  publicValidationBase: 'https://validar.example.com',
};

export const outsideServices: OutsideServices = {
  mapImages: 'https://api.mapbox.com',
  geocoding: 'https://api.mapbox.com/geocoding/v5/mapbox.places',
  reverseGeocoding: 'https://nominatim.openstreetmap.org/reverse',
  mapSearch: 'https://www.google.com/maps',
  chatLinks: 'https://wa.me/',
  domusApp: '',
  domusSite: '',
};
