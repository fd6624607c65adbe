import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { ApiService } from './api-service';
import { friendlyHttpError } from './http-errors';

it.each([
  ['{"detail":"El mes no se ha liquidado."}', 'El mes no se ha liquidado.'],
  ['<html>', 'No se pudo generar el PDF.'],
])('reads why a file was refused: %s', async (body, sentence) => {
  const file = firstValueFrom(TestBed.inject(ApiService).download('/nomina/pdf'));
  const request = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/nomina/pdf'));
  request.flush(new Blob([body]), { status: 409, statusText: 'Conflict' });
  const refusal: unknown = await file.catch((error: unknown) => error);
  expect(friendlyHttpError(refusal, 'No se pudo generar el PDF.')).toBe(sentence);
});
