/*
 * Drives the client against Angular's fake backend: a call is subscribed to, the waiting request
 * is looked up and answered by hand, and then the result is compared. Until something subscribes,
 * no request exists to be found.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { settings } from '@settings';
import { firstValueFrom } from 'rxjs';
import { ApiService } from './api-service';
import { friendlyHttpError } from './http-errors';

const url = (path: string): string => settings.apiBase + path;

describe('ApiService', () => {
  it('sends only the parameters that say something', () => {
    const api = TestBed.inject(ApiService);
    api
      .list('/employees', { page: 1, limit: 20, q: '', estado: null, falta: undefined, activo: false, cero: 0, un: ['a', 'b'], cc: [] })
      .subscribe();
    // Matched by a function because a plain string is compared with the address including its
    // query.
    const { request } = TestBed.inject(HttpTestingController).expectOne(({ url: sent }) => sent === url('/employees'));
    // Only what turns into empty text is dropped, so false and 0 travel, while an empty list goes
    // the way of null.
    expect(request.params.toString()).toBe('page=1&limit=20&activo=false&cero=0&un=a,b');
  });

  // Only an `items` that is null becomes a list; a bare array has no such field and passes
  // unchanged.
  it.each([
    [
      { items: null, total: 0 },
      { items: [], total: 0 },
    ],
    [{ items: [1] }, { items: [1] }],
    [[1], [1]],
    [null, {}],
  ])('reads a list without rows as an empty one: %j', async (sent, read) => {
    const answer = firstValueFrom(TestBed.inject(ApiService).list('/employees'));
    TestBed.inject(HttpTestingController).expectOne(url('/employees')).flush(sent);
    expect(await answer).toEqual(read);
  });

  it('reads a save that is answered by nothing as one that tells nothing', async () => {
    const api = TestBed.inject(ApiService);
    // All four go to one address, so `match` collects them below; `expectOne` would fail on more
    // than one.
    const saves = [api.post('/un', {}), api.put('/un', {}), api.patch('/un', {}), api.delete('/un')].map((save) => firstValueFrom(save));
    for (const request of TestBed.inject(HttpTestingController).match(url('/un')))
      request.flush(null, { status: 204, statusText: 'No Content' });
    expect(await Promise.all(saves)).toEqual([{}, {}, {}, {}]);
  });

  it('uploads a file as the one field of a form', () => {
    const file = new File(['x'], 'foto.png');
    TestBed.inject(ApiService).upload('employees/photos', file).subscribe();
    const { request } = TestBed.inject(HttpTestingController).expectOne(url('/uploads/employees/photos'));
    expect([...(request.body as FormData).entries()]).toEqual([['file', file]]);
  });

  // The refusal arrives as a Blob, since the request asked for one. Its text is parsed as JSON;
  // "<html>" fails to parse, the body becomes null, and the caller's own sentence is shown.
  it.each([
    ['{"detail":"El mes no se ha liquidado."}', 'El mes no se ha liquidado.'],
    ['<html>', 'No se pudo generar el PDF.'],
  ])('reads why a file was refused: %s', async (body, sentence) => {
    const file = firstValueFrom(TestBed.inject(ApiService).download('/nomina/pdf', {}, { mes: '2026-03' }));
    const request = TestBed.inject(HttpTestingController).expectOne({ url: url('/nomina/pdf'), method: 'POST' });
    expect(request.request.body).toEqual({ mes: '2026-03' });
    request.flush(new Blob([body]), { status: 409, statusText: 'Conflict' });
    const refusal: unknown = await file.catch((error: unknown) => error);
    expect(friendlyHttpError(refusal, 'No se pudo generar el PDF.')).toBe(sentence);
  });
});
