/*
 * Checks a catalogue against a backend played by `HttpTestingController`, where a request stays
 * open until `answer` settles it. That allows a second `load` while the first is still under way.
 * `expectOne` fails unless exactly one request is open, so each `answer` also proves that none was
 * sent too many.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { catalogue } from './catalogue';

it('a catalogue is read anew at each opening, keeps what it held when it fails, and says so', () => {
  const cargos = TestBed.runInInjectionContext(() => catalogue<string>('/cargos', {}));
  const http = TestBed.inject(HttpTestingController);
  const answer = (items: string[] | null): void => {
    const request = http.expectOne(({ url }) => url.endsWith('/cargos'));
    if (items) request.flush({ items });
    else request.flush('', { status: 503, statusText: 'caído' });
  };
  const state = (): unknown => [cargos.items(), cargos.failed()];

  cargos.load();
  answer(null);
  expect(state()).toEqual([[], true]);
  cargos.load();
  answer(['guarda']);
  expect(state()).toEqual([['guarda'], false]);
  // A filter reads only what is missing.
  cargos.retry();
  http.verify();
  // The answer brings a new array with the same content, and `same` as the signal's equality keeps
  // the old one. Hence `toBe`, not `toEqual`.
  const held = cargos.items();
  cargos.load();
  answer(['guarda']);
  expect(cargos.items()).toBe(held);
  cargos.load();
  answer(null);
  expect(state()).toEqual([['guarda'], true]);
  // It holds "guarda", but the last reading failed, and that alone makes `retry` read.
  cargos.retry();
  answer(['guarda', 'escolta']);
  expect(state()).toEqual([['guarda', 'escolta'], false]);
});

it('a catalogue that changes while it is being read is read once more', () => {
  const cargos = TestBed.runInInjectionContext(() => catalogue<string>('/cargos', {}));
  const http = TestBed.inject(HttpTestingController);
  const answer = (...items: string[]): void => {
    http.expectOne(({ url }) => url.endsWith('/cargos')).flush({ items });
  };
  cargos.load();
  // This sends nothing yet: it marks the reading under way as stale, and its end starts the second
  // one.
  cargos.load(true);
  answer('guarda');
  answer('guarda', 'escolta');
  http.verify();
  expect(cargos.items()).toEqual(['guarda', 'escolta']);
});

it('an answer without a word is a failure, and the next opening asks again', () => {
  const cargos = TestBed.runInInjectionContext(() => catalogue<string>('/cargos', {}));
  const http = TestBed.inject(HttpTestingController);
  // `listToEnd` can't take null apart, and the error this throws ends the reading. Were it still
  // counted as under way, the second `load` would return without asking.
  for (const body of [null, { items: ['guarda'] }]) {
    cargos.load();
    http.expectOne(({ url }) => url.endsWith('/cargos')).flush(body);
  }
  expect([cargos.items(), cargos.failed()]).toEqual([['guarda'], false]);
});
