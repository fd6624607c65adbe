/*
 * Drives the cost-centre scope and the app version through faked HTTP answers and checks what both
 * report afterwards.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AppVersionService } from './app-version-service';
import { CostCenterScopeService } from './cost-center-scope-service';

/**
 * `match` takes what it finds off the open list and gives an empty array for nothing. The query
 * counts too, as the version's address carries it inside `url`.
 */
const at = (path: string) => TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith(path));

describe('CostCenterScopeService', () => {
  // A centre may come as an object or as a bare id. 'c1' beside this object makes two entries, so
  // 'several' leaves `ccUnico` null although the ids agree.
  const centro = { _id: 'c1', nombre: 'Cali - Valle' };
  it.each([
    ['one cost centre', { employee: { master_centros_costo: [centro] } }, { todo: false, ccUnico: 'c1', sinCc: false }],
    ['several', { employee: { master_centros_costo: ['c1', centro] } }, { todo: false, ccUnico: null, sinCc: false }],
    ['none', { employee: {} }, { todo: false, ccUnico: null, sinCc: true }],
    ['a superadmin', { role: 'superadmin', employee: { master_centros_costo: [centro] } }, { todo: true, ccUnico: null, sinCc: false }],
    ['all of them', { employee: { master_cc_todos: true } }, { todo: true, ccUnico: null, sinCc: false }],
    ['a failed answer', null, { todo: true, ccUnico: null, sinCc: false }],
  ])('%s', (_, user, expected) => {
    const scope = TestBed.inject(CostCenterScopeService);
    scope.cargar();
    const [request] = at('/auth/me');
    if (user) request!.flush({ user });
    else request!.flush(null, { status: 500, statusText: 'broken' });
    expect({ todo: scope.todo(), ccUnico: scope.ccUnico(), sinCc: scope.sinCc() }).toEqual(expected);
  });
});

// An answer without `latest` leaves '0.1.0', and a failed refresh keeps the '4.2.1' got before it.
it('the version is asked for once, and again after a release', () => {
  const version = TestBed.inject(AppVersionService);
  const path = '/versiones/check?app=master&plataforma=web';
  version.load();
  version.load();
  const [first, ...more] = at(path);
  expect(more).toEqual([]);
  first!.flush({});
  expect(version.version()).toBe('0.1.0');
  version.refresh();
  at(path)[0]!.flush({ latest: { version: '4.2.1' } });
  expect([version.version(), version.notasHtml()]).toEqual(['4.2.1', null]);
  version.refresh();
  at(path)[0]!.flush(null, { status: 500, statusText: 'broken' });
  expect(version.version()).toBe('4.2.1');
});
