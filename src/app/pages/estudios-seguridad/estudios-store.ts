/*
 * Holds the catalogue, the business units and the permission to edit, and puts errors into words
 * for the person. Both loads report their own failure through `err`; their state then stays
 * readable as `sinCatalogo` and `sinUnidades`, and `retry` goes by the same state. PDFs run
 * through the one operation `generando`, whichever study or standing orders they are made from.
 */
import { computed, inject, Injectable } from '@angular/core';
import { friendlyHttpError } from '@core/api/http-errors';
import { pdfInNewTab } from '@core/files/made-pdf';
import { UploadFailed } from '@core/files/upload-batch';
import { operation } from '@core/forms/operation';
import { NotSaved } from '@core/forms/saved-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { capitalizeUnitName } from '@core/names/capitalize';
import { AuthService } from '@core/session/auth-service';
import { Observable } from 'rxjs';
import { EstudiosService } from './estudios-service';

/** Where the files of a study lie. */
export const CARPETA = 'unidades-negocio/estudios-seguridad';

/** What the studies and the standing orders share while their page is open. */
@Injectable()
export class EstudiosStore {
  private readonly estudios = inject(EstudiosService);
  private readonly messages = inject(Messages);

  readonly puedeEditar = inject(AuthService).hasPermission('estudios.update');

  readonly catalogo = latest({
    load: this.estudios.catalogos,
    onError: (error) => {
      this.err(error, 'No se pudieron cargar los catálogos del estudio');
    },
  });
  private readonly unidades = latest({
    load: this.estudios.unidades,
    onError: (error) => {
      this.err(error, 'No se pudo cargar la lista de unidades de negocio');
    },
  });
  readonly sinUnidades = computed(() => this.unidades.state() === 'failed');
  readonly sinCatalogo = computed(() => this.catalogo.state() === 'failed');
  /**
   * Gives copies with the name recapitalized, leaving the loaded units untouched. Before anything
   * has loaded it is an empty list, not undefined.
   */
  readonly uns = computed(() => (this.unidades.value()?.items ?? []).map((un) => ({ ...un, nombre: capitalizeUnitName(un.nombre) })));

  /** A PDF is being made. */
  readonly generando = operation();

  /** What a first try didn't bring. */
  retry(): void {
    // A load that is under way or has succeeded isn't repeated, so this may be called freely, for
    // instance at each opening of a select.
    for (const one of [this.catalogo, this.unidades]) if (one.state() === 'failed') one.retry();
  }

  /** Of a file that wasn't stored the person has been told already. */
  err(error: unknown, fallback = 'No se pudo guardar'): void {
    if (error instanceof UploadFailed) return;
    this.messages.error('No se pudo', friendlyHttpError(error, fallback), { life: 6000 });
  }

  pdf(request: Observable<Blob>, name: string): void {
    this.generando.run(pdfInNewTab(request, name), {
      failed: (error) => {
        // `NotSaved` carries the error of the save in `reason`. Passing that through `err` keeps
        // an `UploadFailed` inside it silent; other failures get a fixed text.
        if (error instanceof NotSaved) this.err(error.reason);
        else this.messages.error('No se pudo generar el PDF');
      },
    });
  }
}
