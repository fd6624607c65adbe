/*
 * Checks the address that a search asks for and its answer, with the HTTP call caught by the
 * testing controller.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { outsideServices } from '@settings';
import { FoundPlace, Geocoder } from './geocoding';

it('asks for one address in Colombia, whatever signs are in it', () => {
  const found: FoundPlace[][] = [];
  TestBed.inject(Geocoder)
    .search(' Cl 5 # 38-25; Cali/Valle ', 3)
    .subscribe((places) => found.push(places));
  const request = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.startsWith(outsideServices.geocoding));
  // The outer spaces are gone and the semicolon has become a comma, %2C; the slash is encoded too,
  // so it can't split the path.
  expect(request.request.urlWithParams.slice(outsideServices.geocoding.length)).toBe(
    '/Cl%205%20%23%2038-25%2C%20Cali%2FValle.json?country=co&language=es&limit=3',
  );
  // An answer without features must still give an empty list.
  request.flush({ type: 'FeatureCollection' });
  expect(found).toEqual([[]]);
});
