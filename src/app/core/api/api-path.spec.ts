/*
 * Encoding leaves dots as they are, so "." and ".." have to be refused instead of escaped.
 */
import { apiPath } from './api-path';

describe('apiPath', () => {
  it('keeps identifiers inside their part of the path', () => {
    expect(apiPath`/employees/${'a/../b?x=1#é'}/documents/${7}`).toBe('/employees/a%2F..%2Fb%3Fx%3D1%23%C3%A9/documents/7');
  });

  it.each(['', '.', '..'])('refuses "%s"', (id) => {
    expect(() => apiPath`/public/canal/${id}`).toThrow();
  });
});
