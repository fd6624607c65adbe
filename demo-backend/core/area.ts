import type { FastifyInstance } from 'fastify';
import type { Company } from '../company/company';
import type { Accounts } from './accounts';
import type { Auth } from './auth';
import type { Control } from './control';
import type { Events } from './events';
import type { FileStore } from './files';
import type { Outbox } from './outbox';
import type { Api } from './routes';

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
  /** The server beneath `api`, for the rare route that needs more. */
  app: FastifyInstance;
}

/** Every `areas/<name>/area.ts` exports one of these as `area`; nothing else has to know it. */
export type Area = (demo: Demo) => void;
