/*
 * Checks how a map answer becomes an address line, and how the service spares the public one it
 * asks. The second part runs on a fake clock and answers requests by hand, so that the pause
 * between calls, the shared pending question and the cache can be told apart.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { direccionDe, ReverseGeocodingService } from './reverse-geocoding-service';

describe('the address line', () => {
  it.each([
    [
      { road: 'Calle 5', house_number: '38-25', suburb: 'Comuna 19', city: 'Cali', state: 'Valle del Cauca' },
      'Calle 5 38-25, Comuna 19, Cali, Valle del Cauca',
    ],
    [{ house_number: '7', neighbourhood: 'Siloé', suburb: 'Comuna 20', town: 'Palmira Municipio' }, '7, Siloé, Palmira'],
    [{ city: 'Bogotá Ciudad', state: 'Cundinamarca DEPARTAMENTO' }, 'Bogotá, Cundinamarca'],
    [{ state: 'Departamento del Cauca' }, 'Departamento del Cauca'],
    [{}, 'En alguna parte'],
    [null, 'En alguna parte'],
  ])('%o', (address, expected) => {
    expect(direccionDe({ address, display_name: 'En alguna parte' }).direccion).toBe(expected);
  });

  // The line prefers the neighbourhood, `comuna` prefers the suburb.
  it('names the zone the other way round', () => {
    const { comuna, direccion, country_code } = direccionDe({
      address: { suburb: 'Comuna 20', neighbourhood: 'Siloé', country_code: 'co' },
    });
    expect([comuna, direccion, country_code]).toEqual(['Comuna 20', 'Siloé', 'CO']);
  });
});

it('is asked once for a place and rarely in all, and a failure is an empty address', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  const http = TestBed.inject(HttpTestingController);
  const service = TestBed.inject(ReverseGeocodingService);
  const sent = () => http.match(() => true);
  expect((await service.reverse(undefined, -76)).direccion).toBe('');

  // Both round to the key 4.60971,-74.08175, so the second call joins the first one's pending
  // promise.
  const same = [service.reverse(4.609712, -74.081748), service.reverse(4.609714, -74.081751)];
  const other = service.reverse(3.45, -76.53);
  const [first, ...none] = sent();
  expect([first!.request.urlWithParams, none]).toEqual([expect.stringContaining('lat=4.609712&lon=-74.081748&format=json'), []]);
  // The other place has to wait 1100 ms after the first request: nothing at 1099, sent one
  // millisecond later.
  await vi.advanceTimersByTimeAsync(1099);
  expect(sent()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  const [second] = sent();
  second!.flush('', { status: 500, statusText: 'no' });
  first!.flush({ address: { road: 'Carrera 7' } });
  expect((await Promise.all([...same, other])).map(({ direccion }) => direccion)).toEqual(['Carrera 7', 'Carrera 7', '']);

  // What was found is known; what wasn't is asked for again.
  await vi.advanceTimersByTimeAsync(2000);
  // The 2000 ms before this exceed the pause, so silence here comes from the cache and not from
  // waiting.
  await service.reverse(4.60971, -74.08175);
  expect(sent()).toEqual([]);
  // Failures aren't cached, so this place goes out again at once.
  void service.reverse(3.45, -76.53);
  expect(sent()).toHaveLength(1);
});
