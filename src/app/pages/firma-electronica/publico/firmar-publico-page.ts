/*
 * Opens the sending that belongs to the token in the link, records which documents were read, has
 * a code sent and hands in the drawn signature. The sesion signal holds what the server last said,
 * and the page changes it itself only to mark a document as read. faltaParaFirmar decides whether
 * anything is missing before a signature is sent. After signing, the session is loaded again, so
 * the signed state shown comes from the server.
 */
import { ChangeDetectionStrategy, Component, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { friendlyHttpError } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { TextField } from '@shared/controls/text-field';
import { SubmitButton } from '@shared/controls/submit-button';
import { SignaturePad } from '@shared/fields/signature-pad';
import { PublicFrame } from '@shared/page/public-frame';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { firstValueFrom } from 'rxjs';
import { FirmaPublicaService } from './firma-publica-service';
import { codigoEscrito, DocumentoPorFirmar, faltaParaFirmar, SesionFirma } from './sesion-firma';

const INCOMPLETO = 'El enlace está incompleto. Ábralo de nuevo desde el mensaje que recibió.';

/** Where a worker reads documents and signs them, on the phone and without any login. */
@Component({
  selector: 'mv-firmar-publico',
  imports: [FechaPipe, FormsModule, PublicFrame, SignaturePad, SubmitButton, TextField],
  templateUrl: './firmar-publico-page.html',
  styleUrl: './firmar-publico-page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FirmarPublicoPage {
  private readonly firma = inject(FirmaPublicaService);
  /**
   * Read once from the snapshot. It has to stand above cargando and fatal, whose first values
   * depend on it.
   */
  private readonly t = inject(ActivatedRoute).snapshot.queryParamMap.get('t') ?? '';
  /**
   * Undefined while no pad is on the screen, hence the optional calls below.
   */
  private readonly papel = viewChild(SignaturePad);

  protected readonly sesion = signal<SesionFirma | null>(null);
  /**
   * True from the start when there is a token, since the constructor loads at once.
   */
  protected readonly cargando = signal(!!this.t);
  protected readonly fatal = signal(this.t ? '' : INCOMPLETO);
  protected readonly error = signal('');
  /** A code request or a signature is under way. */
  protected readonly ocupado = operation();
  protected readonly pedido = signal(false);
  /**
   * Tells a document that was opened but not recorded from one that was never opened, because the
   * signer needs different advice for each.
   */
  protected readonly sinRegistrar = signal<ReadonlySet<string>>(new Set());
  protected readonly codigo = signal('');
  protected readonly acepta = signal(false);
  protected readonly escrito = codigoEscrito;
  protected readonly pluma = { width: 2.4, colour: '#0b1f47' };

  constructor() {
    if (this.t) this.cargar();
  }

  /**
   * Also runs after a signature. cargando isn't raised again then, and the old session stays until
   * the new one replaces it.
   */
  private cargar(): void {
    this.firma.sesion(this.t).subscribe({
      next: (sesion) => {
        this.cargando.set(false);
        this.fatal.set('');
        this.sesion.set(sesion);
      },
      error: (error: unknown) => {
        this.cargando.set(false);
        this.fatal.set(friendlyHttpError(error, 'No se pudo abrir el enlace. Revise que esté completo o pida uno nuevo a Talento Humano.'));
      },
    });
  }

  protected leer({ id, leido }: DocumentoPorFirmar): void {
    if (leido) return;
    // Takes back an earlier failure before trying again, so a retry starts without the mark.
    this.marcar(id, false);
    this.firma.leido(this.t, id).subscribe({
      next: () => {
        const conMarca = (documento: DocumentoPorFirmar): DocumentoPorFirmar =>
          documento.id === id ? { ...documento, leido: true } : documento;
        // Works on the session as it is when the answer arrives, so two readings that finish in
        // either order both stay marked.
        this.sesion.update((sesion) => sesion && { ...sesion, documentos: sesion.documentos.map(conMarca) });
      },
      error: () => {
        this.marcar(id, true);
      },
    });
  }

  private marcar(id: string, fallo: boolean): void {
    // Builds a new set, as a signal doesn't notice a change inside the old one. The id is taken
    // out first and put back only on failure: from {a}, a success for a leaves {} and a failure
    // leaves {a}.
    this.sinRegistrar.update((ids) => new Set([...ids].filter((other) => other !== id).concat(fallo ? id : [])));
  }

  protected pedirCodigo(): void {
    this.error.set('');
    this.ocupado.run(this.firma.pedirCodigo(this.t), {
      done: () => {
        this.pedido.set(true);
      },
      failed: (error) => {
        this.fallo(friendlyHttpError(error, 'No se pudo enviar el código. Intente de nuevo.'));
      },
    });
  }

  protected borrar(): void {
    this.papel()?.clear();
  }

  protected firmar(): void {
    this.error.set('');
    const [codigo, papel] = [this.codigo().trim(), this.papel()];
    // Without a pad the moves count as 0, which reads as a signature not yet drawn.
    const falta = faltaParaFirmar({
      documentos: this.sesion()?.documentos ?? [],
      sinRegistrar: this.sinRegistrar(),
      movidas: papel?.moves ?? 0,
      codigo,
      acepta: this.acepta(),
    });
    if (falta) {
      this.fallo(falta);
      return;
    }
    // Passed as a function, so the request and the picture are made only when the operation really
    // runs.
    this.ocupado.run(() => this.enviar(codigo, papel?.picture() ?? ''), {
      done: () => {
        // Only success wipes the drawing. After a refusal it stays, and the worker need not sign
        // again.
        this.borrar();
        this.cargar();
        scrollTo({ top: 0 });
      },
      failed: (error) => {
        this.fallo(friendlyHttpError(error, 'No se pudo firmar. Intente de nuevo.'));
      },
    });
  }

  /** An answer that got lost on its way doesn't mean that nothing was signed: the link knows. */
  private async enviar(codigo: string, firma: string): Promise<void> {
    try {
      await firstValueFrom(this.firma.firmar(this.t, { firma, codigo, acepta: true }));
    } catch (error) {
      // If this request fails as well, null leads to the first error being thrown, which is the
      // one that concerns the signature.
      const sesion = await firstValueFrom(this.firma.sesion(this.t)).catch(() => null);
      // After a 504 with the session at "firmado", the method ends normally and counts as signed.
      // After a 422 with the session at "pendiente", the 422 goes on to the user.
      if (sesion?.estado !== 'firmado') throw error;
    }
  }

  private fallo(text: string): void {
    this.error.set(text);
    scrollTo({ top: 0, behavior: 'smooth' });
  }
}
