/*
 * Tests the counters of the menu against a faked backend: that they show the figure of an answer,
 * fall to 0 after a failure or without the permission, and aren't set back by late answers.
 * `AuthService` is replaced by a list of permissions, while the services and their shared reader
 * are the real ones.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '@core/session/auth-service';
import { ArmamentoBadgeService } from './armamento-badge-service';
import { AusenciasBadgeService } from './ausencias-badge-service';
import { CandidatosBadgeService } from './candidatos-badge-service';
import { UpdateRequestsBadgeService } from './update-requests-badge-service';

const field = (status: string) => ({ status });
/**
 * Pending fields per request are 3, 2, 0 and 0, so the counter must show 5, not the 4 requests.
 * The last one has no `fields` at all.
 */
const requests = [
  { fields: [field('pending'), field('pending'), field('pending')] },
  { fields: [field('pending'), field('approved'), field('pending')] },
  { fields: [field('approved')] },
  {},
];

function start(permissions: string[]): HttpTestingController {
  // Looks into the list at each call, so a test can take a permission away later by emptying the
  // same array.
  const hasPermission = (permission: string): boolean => permissions.includes(permission);
  TestBed.configureTestingModule({ providers: [{ provide: AuthService, useValue: { hasPermission } }] });
  return TestBed.inject(HttpTestingController);
}

describe('counters of the menu', () => {
  // The first row sends one item with a total of 12: the counter must follow `total`, not the
  // length of the list.
  it.each<[string, Type<{ count: () => number; refresh: () => void }>, string, string, object, number]>([
    ['candidates', CandidatosBadgeService, 'candidatos.read', '/candidatos?estado=enviado&limit=1', { items: [{}], total: 12 }, 12],
    ['candidates without a total', CandidatosBadgeService, 'candidatos.read', '/candidatos?estado=enviado&limit=1', {}, 0],
    ['absences', AusenciasBadgeService, 'ausencias.read', '/ausencias/solicitudes-count', { count: 3 }, 3],
    ['absences without a count', AusenciasBadgeService, 'ausencias.read', '/ausencias/solicitudes-count', {}, 0],
    ['fields', UpdateRequestsBadgeService, 'employees.update', '/employee-update-requests?limit=200', { items: requests }, 5],
    ['no fields', UpdateRequestsBadgeService, 'employees.update', '/employee-update-requests?limit=200', {}, 0],
  ])('show %s, and nothing after a failure or without permission', (_, service, permission, path, answer, count) => {
    const permissions = [permission];
    const http = start(permissions);
    const badge = TestBed.inject(service);
    // `expectOne` fails unless exactly one open request matches, so each `refresh` is also shown
    // to ask once.
    const request = () => http.expectOne(({ urlWithParams }) => urlWithParams.endsWith(path));

    badge.refresh();
    request().flush(answer);
    expect(badge.count()).toBe(count);

    // A good answer comes first again, so that the later one that fails has a figure to clear.
    badge.refresh();
    request().flush(answer);
    badge.refresh();
    request().flush(null, { status: 500, statusText: 'broken' });
    expect(badge.count()).toBe(0);

    badge.refresh();
    request().flush(answer);
    // Without the permission the figure falls to 0 at once, with no answer to wait for. `verify`
    // below would fail if a request had been sent all the same.
    permissions.length = 0;
    badge.refresh();
    expect(badge.count()).toBe(0);
    http.verify();
  });

  it('count permits and maintenance of weapons apart', () => {
    const http = start(['armamento.read']);
    const badge = TestBed.inject(ArmamentoBadgeService);
    const figures = () => [badge.vencidas(), badge.porVencer(), badge.mantRojo(), badge.mantAmarillo()];
    const permits = () => http.expectOne(({ url }) => url.endsWith('/armas/kpis'));
    const maintenance = () => http.expectOne(({ url }) => url.endsWith('/arma-mantenimientos/kpis'));

    badge.refresh();
    permits().flush({ vencidas: 3, por_vencer_60d: 4 });
    maintenance().flush({ rojo: 2, amarillo: 1 });
    expect(figures()).toEqual([3, 4, 2, 1]);

    // The failed permits clear their own two figures only; `rojo` is absent from the other answer
    // and counts as 0.
    badge.refresh();
    permits().flush(null, { status: 500, statusText: 'broken' });
    maintenance().flush({ amarillo: 5 });
    expect(figures()).toEqual([0, 0, 0, 5]);
  });

  it('end with the answer to the newest question, and show earlier ones until it is here', () => {
    const http = start(['candidatos.read']);
    const badge = TestBed.inject(CandidatosBadgeService);
    // The three questions get the turns 1, 2 and 3. The answer to turn 2 is shown first; the one
    // to turn 1 is then older than what is shown and is dropped, so the count stays at 2 until
    // turn 3 brings 3.
    for (let event = 0; event < 3; event++) badge.refresh();
    const [first, second, third] = http.match(() => true);
    second!.flush({ total: 2 });
    first!.flush({ total: 1 });
    expect(badge.count()).toBe(2);
    third!.flush({ total: 3 });
    expect(badge.count()).toBe(3);
  });
});
