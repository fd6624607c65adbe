import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { ApiService, UploadScope } from '@core/api/api-service';
import { firstValueFrom, throwError } from 'rxjs';
import type { ArchivoConClave } from './archivo-con-clave';
import { Archivo, storedFile, storedWithKey, UploadAnswer } from './stored-file';

/** A photo of which the phone kept only the name: stored, it would count as one. */
const EMPTY = new HttpErrorResponse({ status: 400, error: { detail: 'El archivo está vacío.' } });

/**
 * Uploads files. One that waits in a form goes up with the save, and stays up when the save fails: the
 * next try gets the same stored file.
 *
 *   this.guardar.run(async () => {
 *     const { url } = await this.uploads.send('employees/documents', archivo);
 *     return firstValueFrom(this.api.post(path, { ...body, url }));
 *   }, …);
 */
@Injectable({ providedIn: 'root' })
export class Uploads {
  private readonly api = inject(ApiService);
  private readonly sent = new WeakMap<File, Promise<UploadAnswer>>();

  send(scope: UploadScope, file: File): Promise<Archivo> {
    return this.answer(scope, file).then((answer) => storedFile(file, answer));
  }

  /** For records that keep the storage key, too. */
  sendWithKey(scope: UploadScope, file: File): Promise<ArchivoConClave> {
    return this.answer(scope, file).then((answer) => storedWithKey(file, answer));
  }

  /** What the backend said of it: with an address, or it has failed. */
  answer(scope: UploadScope, file: File): Promise<UploadAnswer> {
    const earlier = this.sent.get(file);
    if (earlier) return earlier;
    const upload = firstValueFrom(file.size ? this.api.upload(scope, file) : throwError(() => EMPTY)).then((answer) => {
      // Without an address nothing is stored, and the next try sends it again.
      storedFile(file, answer);
      return answer;
    });
    this.sent.set(file, upload);
    upload.catch(() => this.sent.delete(file));
    return upload;
  }
}
