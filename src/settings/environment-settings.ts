/** What is fixed when the console is built. Nothing of it changes at run time. */
export interface EnvironmentSettings {
  production: boolean;
  /** Base of every request, ending in /api/v1, without a slash at the end. */
  apiBase: string;
  /** Live-events server: scheme, host and port, no path. */
  socketUrl: string;
  appName: string;
  /** Public access token of the map service; empty: the console draws its own plain map. */
  mapboxToken: string;
  /** Base of the public surveys site, on which answer links are built. */
  publicEncuestasBase: string;
  firebase: {
    apiKey: string;
    authDomain: string;
    projectId: string;
    storageBucket: string;
    messagingSenderId: string;
    appId: string;
  };
  fcmVapidKey: string;
  /** How the backend tells this console from the company's other applications. */
  fcmApp: string;
  /** Document numbers admitted to the GPS profiles and to the actions of the systems pages. */
  systemsAllowList: readonly string[];
  /** Base of the public site where letters and certificates are validated. */
  publicValidationBase: string;
}

/** Hosts of services outside the company's backend. No token of ours travels there. */
export interface OutsideServices {
  /** Static map pictures and map styles. */
  mapImages: string;
  /** Address to coordinates. */
  geocoding: string;
  /** Coordinates to address. */
  reverseGeocoding: string;
  /** The public map search; `?q=` with latitude and longitude opens a place. */
  mapSearch: string;
  /** Opens a chat with a phone number. */
  chatLinks: string;
  /** Where people sign in to the Domus app, and its public site; empty ones give no link. */
  domusApp: string;
  domusSite: string;
}
