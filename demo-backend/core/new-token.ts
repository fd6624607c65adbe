import { randomBytes } from 'node:crypto';

/** What only the holder of a link knows, in 32 characters: `` link(`/prueba?t=${newToken()}`) ``. */
export const newToken = (): string => randomBytes(24).toString('base64url');
