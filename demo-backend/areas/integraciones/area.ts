/*
 * Manages the keys that integrators use and publishes the description of their interface. A key is
 * made on creation, sent once in that answer and kept as a hash beside a short prefix, so it
 * cannot be shown again later. Revoking marks the record and keeps it in the list. Whether a key
 * is in force is not stored but worked out by isVigente each time one is shown.
 */
import { createHash } from 'node:crypto';
import { ClaveApi, SCOPES } from '@pages/integraciones/clave-api';
import type { ClaveGuardada } from '../../company/sistemas';
import type { Area } from '../../core/area';
import { FileAnswer } from '../../core/file-answer';
import { newToken } from '../../core/new-token';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { needSystemsStaff } from '../../core/systems-staff';
import { CONTRATO, PAGINA } from './contrato';

const DAY = 86_400_000;

/** The day on which a key expires is its last one. */
const isVigente = ({ revocada_at, expira_at }: ClaveGuardada): boolean =>
  !revocada_at && (!expira_at || Date.parse(expira_at) + DAY > Date.now());

/** The hash stays here. */
const shown = ({ huella: _, ...clave }: ClaveGuardada): ClaveApi => ({ ...clave, vigente: isVigente({ huella: '', ...clave }) });

/**
 * Anything but an array gives an empty list, and blank entries are dropped.
 */
const texts = (value: unknown): string[] => (Array.isArray(value) ? value.map(textOf).filter(Boolean) : []);

export const area: Area = ({ api, company: { clavesApi } }) => {
  api.get('/api-keys', 'signed in', () => {
    const items = clavesApi.all().sort((a, b) => b.created_at.localeCompare(a.created_at));
    return { items: items.map(shown), total: items.length };
  });

  api.post('/api-keys', 'integraciones.create', ({ body, user }) => {
    // Issuing needs this check on top of the permission; revoking does not.
    needSystemsStaff(user);
    const nombre = textOf(body['nombre']).trim();
    // Unknown scopes are dropped without an error, so a request fails just when none is left. Own
    // properties alone count: a name such as "toString" is no scope.
    const scopes = texts(body['scopes']).filter((scope) => Object.hasOwn(SCOPES, scope));
    const expira_at = textOf(body['expira_at']) || null;
    if (!nombre || !scopes.length)
      throw refuse(422, 'La credencial necesita un nombre y al menos un recurso.', { code: 'validation_error' });
    // Written as a negation so that an unreadable date is refused as well: it parses to NaN, and
    // every comparison with NaN is false.
    if (expira_at && !(Date.parse(expira_at) + DAY > Date.now())) {
      throw refuse(422, 'La fecha de caducidad ya pasó.', { code: 'validation_error' });
    }
    // The prefix kept below is its first twelve characters: "zdv_" and eight of the token, enough
    // to tell keys apart in the list.
    const clave = `zdv_${newToken()}`;
    clavesApi.add({
      nombre,
      scopes,
      expira_at,
      integrador: textOf(body['integrador']),
      proposito: textOf(body['proposito']),
      ips_permitidas: texts(body['ips_permitidas']),
      prefijo: clave.slice(0, 12),
      huella: createHash('sha256').update(clave).digest('hex'),
      usos: 0,
      created_at: new Date().toISOString(),
    });
    return { clave };
  });

  api.post('/api-keys/:id/revocar', 'integraciones.update', ({ params, body }) => {
    const motivo = textOf(body['motivo']).trim();
    if (!motivo) throw refuse(422, 'Escriba por qué se revoca.', { code: 'validation_error' });
    const { revocada_at } = clavesApi.need(params.id);
    // Checked before the update, which would otherwise overwrite the first date and reason.
    if (revocada_at) throw refuse(409, 'La credencial ya estaba revocada; queda el primer motivo.', { code: 'already_revoked' });
    return { item: shown(clavesApi.update(params.id, { revocada_at: new Date().toISOString(), revocada_motivo: motivo })) };
  });

  api.get('/docs', 'anyone', () => new FileAnswer(Buffer.from(PAGINA), 'text/html; charset=utf-8'));
  api.get('/openapi.json', 'anyone', () => CONTRATO);
};
