/*
 * Takes a rating of one to five stars for an answered PQRS, reached through a link with a token.
 * `vista` decides what the page shows: it starts at 'cargando', `cargar` moves it on once the
 * survey has been read, and `enviar` ends it at 'gracias'. Both share `porStatus`, which turns
 * certain HTTP statuses into views of their own; other failures become a message in `error`.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { SubmitButton } from '@shared/controls/submit-button';
import { TextField } from '@shared/controls/text-field';
import { PublicFrame } from '@shared/page/public-frame';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { EncuestaPqrs, PqrsPublicoService } from './pqrs-publico-service';

type Vista = 'cargando' | 'abierta' | 'gracias' | 'respondida' | 'vencida' | 'invalida' | 'error';

/**
 * Statuses that settle the matter, so trying again is pointless. Others, such as 500, aren't
 * listed and give `undefined`.
 */
const VISTAS_POR_ESTADO: Readonly<Record<number, Vista>> = { 404: 'invalida', 410: 'vencida', 409: 'respondida' };
/**
 * Letters, digits, underscore and hyphen, 32 to 64 of them. The anchors make the whole token
 * count, so a trailing dot rules it out.
 */
const TOKEN = /^[\w-]{32,64}$/;
/**
 * The index is the number of stars: 3 gives 'Regular'. The empty first entry belongs to 0, when
 * none are chosen.
 */
const NOMBRES = ['', 'Muy mala', 'Mala', 'Regular', 'Buena', 'Excelente'];

/** How the answer to a complaint was: once, through the link that staff sent. */
@Component({
  selector: 'mv-pqrs-encuesta',
  imports: [FechaPipe, PublicFrame, SubmitButton, TextField],
  templateUrl: './pqrs-encuesta-page.html',
  styleUrl: './publico.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PqrsEncuestaPage {
  private readonly pqrs = inject(PqrsPublicoService);
  private readonly token = inject(ActivatedRoute).snapshot.paramMap.get('token') ?? '';

  protected readonly vista = signal<Vista>('cargando');
  protected readonly encuesta = signal<EncuestaPqrs>({});
  protected readonly mensaje = signal('');
  protected readonly error = signal('');
  protected readonly calificacion = signal(0);
  protected readonly comentario = signal('');
  protected readonly maxComentario = 1000;
  protected readonly leyendo = operation();
  protected readonly enviando = operation();

  constructor() {
    // Runs after the field initializers, so the token, the signals and `leyendo` are ready.
    this.cargar();
  }

  protected nombre(calificacion: number): string {
    return NOMBRES[calificacion] ?? '';
  }

  protected cargar(): void {
    this.error.set('');
    // A malformed token gets the same view as a 404, without troubling the server.
    if (!TOKEN.test(this.token)) {
      this.vista.set('invalida');
      return;
    }
    this.vista.set('cargando');
    this.leyendo.run(this.pqrs.encuesta(this.token), {
      done: (encuesta) => {
        this.encuesta.set(encuesta ?? {});
        // An answered survey may come as a success with this flag or as a 409; both lead to the
        // same view.
        this.vista.set(encuesta?.ya_respondida ? 'respondida' : 'abierta');
      },
      failed: (error) => {
        if (this.porStatus(error)) return;
        this.error.set(friendlyHttpError(error, 'Intente de nuevo en unos minutos.'));
        this.vista.set('error');
      },
    });
  }

  protected enviar(): void {
    const calificacion = this.calificacion();
    // Zero means that no star has been chosen, so nothing is sent.
    if (!calificacion) {
      this.error.set('Escoja una calificación de 1 a 5 estrellas.');
      return;
    }
    this.error.set('');
    // The view, the stars and the comment stay untouched while sending, so after a passing failure
    // the same rating can be sent again.
    this.enviando.run(this.pqrs.calificar(this.token, { calificacion, comentario: this.comentario().trim() }), {
      done: (answer) => {
        // The text from the server is taken only if it really is a string; otherwise it stays
        // empty and the thanks appear all the same.
        this.mensaje.set(typeof answer?.mensaje === 'string' ? answer.mensaje : '');
        this.vista.set('gracias');
      },
      failed: (error) => {
        if (this.porStatus(error)) return;
        this.error.set(friendlyHttpError(error, 'No pudimos guardar su calificación. Intente de nuevo.'));
      },
    });
  }

  /** No such link, one that no longer serves, or one that has served. */
  private porStatus(error: unknown): boolean {
    const vista = VISTAS_POR_ESTADO[errorStatus(error)];
    if (vista) this.vista.set(vista);
    // True tells the caller that the view has changed and no message is needed.
    return !!vista;
  }
}
