/*
 * Checks how the service builds select options from the loaded catalogue while keeping a stored
 * value that the catalogue no longer offers, and how often it asks the backend. HTTP is faked: a
 * test calls cargar, then takes the pending request through requests and answers it by hand.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { SocialSecurityEntitiesService } from './social-security-entities-service';

describe('SocialSecurityEntitiesService', () => {
  // The first entry has no activo and still counts as active; only an explicit false hides an
  // entity.
  const answer = {
    items: [
      { _id: '1', nombre: 'EPS Andina', tipo: 'eps' },
      { _id: '2', nombre: 'Sanar EPS', tipo: 'eps', activo: false },
      { _id: '3', nombre: 'Proteger', tipo: 'afp', activo: true },
    ],
  };
  // match also removes what it returns from the pending requests, so each call yields only those
  // sent since the last one.
  const requests = (): ReturnType<HttpTestingController['match']> =>
    TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith('/entidades-ss'));

  it('keeps what the record has, whatever the catalogue says of it', () => {
    const service = TestBed.inject(SocialSecurityEntitiesService);
    service.cargar();
    requests()[0]?.flush(answer);

    const options = (current: string | null): string[] => service.opciones('eps', current).map(({ label }) => label);
    expect(options(null)).toEqual(['EPS Andina']);
    expect(options(' EPS Andina ')).toEqual(['EPS Andina']);
    // Names are compared trimmed but case-sensitively, so the lower-case spelling counts as
    // outside the catalogue and goes first.
    expect(options('eps andina')).toEqual(['eps andina (fuera de catálogo)', 'EPS Andina']);
    expect(options('Sanar EPS')).toEqual(['Sanar EPS (fuera de catálogo)', 'EPS Andina']);
    expect(service.nivelesArlOpciones('IV')[0]).toEqual({ label: 'IV (fuera de catálogo)', value: 'IV' });
    expect(service.nivelesArlOpciones('4 - Riesgo alto')).toHaveLength(5);
  });

  it('asks once for all screens that open together, and at each later opening', () => {
    const service = TestBed.inject(SocialSecurityEntitiesService);
    service.cargar();
    service.cargar();
    const [first, ...more] = requests();
    expect(more).toEqual([]);
    // A failure must end the shared load as well, or the next cargar would wait for it and send
    // nothing.
    first?.flush(null, { status: 500, statusText: 'Server error' });

    for (const turn of [answer, answer]) {
      service.cargar();
      requests()[0]?.flush(turn);
    }
    // Two answers of three entities must leave three, not six: a load replaces the list.
    expect(service.entidades()).toHaveLength(answer.items.length);
  });
});
