import type { FastifyInstance } from 'fastify';
import type { Company } from '../company/company';
import type { Accounts } from './accounts';
import type { Auth } from './auth';
import type { Control } from './control';
import type { Events } from './events';
import type { FileStore } from './files';
import type { Outbox } from './outbox';
import type { Api } from './routes';
import type { SamplePhotos } from './sample-photos';
import type { Timers } from './timers';

/** What an area gets to work with. */
export interface Demo {
  /** Routes under `/api/v1`, each with who may use it. */
  api: Api;
  /** The company's records, filled from the seed. */
  company: Company;
  events: Events;
  outbox: Outbox;
  control: Control;
  /** Sessions, and who may do what. */
  auth: Auth;
  /** Passwords. */
  accounts: Accounts;
  /** Uploads, and files that the backend makes. */
  files: FileStore;
  /** Photos to answer and to act with: `chance.pick(fotos.novedad)`. */
  fotos: SamplePhotos;
  /** What happens by itself: `timers.every(20, moveGuards)`. */
  timers: Timers;
  /** An address of the console, for who has no session there: `` link(`/prueba?t=${newToken()}`) ``. */
  link: (path: string) => string;
  /** The server beneath `api`, for the rare route that needs more. */
  app: FastifyInstance;
}

/** Every `areas/<name>/area.ts` exports one of these as `area`; nothing else has to know it. */
export type Area = (demo: Demo) => void;
