/*
 * Pins which typed texts and map links yield a coordinate pair and which yield null.
 */
import { readPlace } from './read-place';

// The link that holds two pairs gives 3.65, -76.68, because the `!3d…!4d` pattern is tried before
// the `@` one.
it.each([
  ['4.6097, -74.0817', [4.6097, -74.0817]],
  ['4,52; -75,55', [4.52, -75.55]],
  ['4,65, -74,10', [4.65, -74.1]],
  ['Casa (3.45,−76.53) azul', [3.45, -76.53]],
  ['12.58; -81.70', [12.58, -81.7]],
  ['https://maps.example/@4.6097,-74.0817,15z', [4.6097, -74.0817]],
  ['https://maps.example/place/Dagua/@3.6,-76.6,15z/data=!3d3.65!4d-76.68', [3.65, -76.68]],
  ['https://maps.example/?q=3.5%2C-76.5', [3.5, -76.5]],
  ['4,6097', null],
  ['3,-76,5', null],
  ['4.65 -74.10', null],
  ['-74.0817, 4.6097', null],
  ['40.4, -3.7', null],
  ['100% Casa', null],
])('reads "%s" as %j', (text, place) => {
  // A null row stays null through `&&`.
  expect(readPlace(text)).toEqual(place && { lat: place[0], lng: place[1] });
});
