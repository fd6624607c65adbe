import { computed, inject, Injectable, signal } from '@angular/core';
import { errorStatus } from '@core/api/http-errors';
import { FileMissing, FilesUnderWay } from '@core/files/files-under-way';
import { pdfInNewTab } from '@core/files/made-pdf';
import { Uploads } from '@core/files/uploads';
import { askedFirst } from '@core/forms/asked-first';
import { draft } from '@core/forms/draft';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { same } from '@core/forms/save-whole';
import { NotSaved, savedFirst } from '@core/forms/saved-first';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { mismoDocumento } from '@core/names/documents';
import { AuthService } from '@core/session/auth-service';
import { EmployeeService } from '@pages/empleados/employee-service';
import { destinoDelEnlace } from '@pages/firma-electronica/solicitud-firma';
import { catchError, firstValueFrom, map, Observable, of, Subject, switchMap, tap } from 'rxjs';
import { formDeRetiro, Retiro, RetiroForm } from './retiro';
import { DocumentoRetiro, RetirosService, SoporteRetiro } from './retiros-service';

/** What is being done: its button shows it, and everything else waits. */
type Accion = 'guardar' | 'cerrar' | 'anular' | 'sugerida' | `pdf ${DocumentoRetiro}` | `firma ${DocumentoRetiro}`;

/** The clearance that still lacks something, as the backend tells it when it refuses to close. */
function pendientesDe(error: unknown): string[] | null {
  const { status, error: body } = error as { status?: number; error?: { detail?: { pendientes?: unknown } } | null };
  const pendientes = body?.detail?.pendientes;
  return status === 422 && Array.isArray(pendientes) ? pendientes.map(String) : null;
}

/** The termination of the dialog: what was read of it, what is being typed, and what can be done with it. */
@Injectable()
export class RetiroAbierto {
  private readonly api = inject(RetirosService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly employees = inject(EmployeeService);
  private readonly uploads = inject(Uploads);
  private readonly puedeEditar = inject(AuthService).hasPermission('retiros.update');

  readonly visible = signal(false);
  /** Something was written: the list is read again. */
  readonly cambios = new Subject<void>();
  private readonly id = signal<string | null>(null);

  private readonly openings = new Openings();
  private readonly haciendo = operation(this.openings);
  private readonly accion = signal<Accion>('guardar');
  readonly ocupado = this.haciendo.busy;

  private readonly leido = latest<Retiro, string>({
    wait: true,
    load: this.api.leer,
    onAnswer: (retiro) => {
      this.tomar(retiro);
    },
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo abrir el retiro');
      // Read again in vain, it stays as it was.
      if (this.datos.form()) return;
      this.visible.set(false);
      this.leido.clear();
    },
  });
  readonly retiro = this.leido.value;
  readonly datos = draft<RetiroForm>({
    written: ['hechos', 'observaciones', 'obs'],
    asked: askedFirst<RetiroForm>({ carta_texto: 'Carta al trabajador' }),
  });
  readonly editable = computed(() => this.puedeEditar && this.retiro()?.estado === 'en_proceso');
  /** What is being written to be added to the clearance. */
  readonly concepto = signal('');
  /** Whoever leaves now would lose something. */
  readonly sinGuardar = (): boolean => this.editable() && (this.datos.isChanged() || !!this.concepto().trim());
  private readonly subidas = new FilesUnderWay();
  /** How many supports were stored. */
  private soportes = 0;

  abrir(id: string): void {
    this.openings.next();
    this.datos.clear();
    this.concepto.set('');
    this.id.set(id);
    this.leido.ask(id);
    this.visible.set(true);
  }

  estaHaciendo(accion: Accion): boolean {
    return this.ocupado() && this.accion() === accion;
  }

  /**
   * Stores what was typed, if it may be, and reads it again: the backend has given its identifiers to new lines.
   * Without that answer it is stored all the same.
   */
  private guardado(id: string): Observable<unknown> {
    if (!this.editable()) return of(null);
    const read = (): Observable<RetiroForm> => this.api.leer(id).pipe(map(formDeRetiro));
    const releido = (): Observable<unknown> => this.releer(id).pipe(catchError(() => of(null)));
    return this.datos.save({ read, write: (body) => this.api.guardar(id, body) }).pipe(switchMap(releido));
  }

  /** What was typed and not saved yet lies over what is stored. Once it has ended, by whomever, it is no part of it. */
  private tomar(retiro: Retiro): void {
    const stored = formDeRetiro(retiro);
    if (retiro.estado === 'en_proceso') this.datos.take(stored);
    else this.datos.start(stored);
  }

  /** As it is stored now: once more where a support arrived meanwhile, which the answer may lack. */
  private leer(id: string): Observable<Retiro> {
    const before = this.soportes;
    return this.api.leer(id).pipe(switchMap((retiro) => (this.soportes === before ? of(retiro) : this.leer(id))));
  }

  private releer(id: string): Observable<Retiro> {
    return this.leer(id).pipe(
      tap((retiro) => {
        this.mostrar(id, retiro);
      }),
    );
  }

  private mostrar(id: string, retiro: Retiro): void {
    if (this.id() !== id) return;
    this.tomar(retiro);
    this.leido.change(() => retiro);
  }

  /**
   * Nobody has a text signed, or ends a contract, that a colleague has changed and this screen doesn't show yet.
   * Ticks of the clearance come in all the time: they only count for the one who sends it.
   */
  private comoSeVe<Answer>(id: string, accion: Accion, then: () => Observable<Answer>): Observable<Answer> {
    const visto = this.retiro();
    const parte = (retiro: Retiro): RetiroForm =>
      formDeRetiro(accion === 'firma paz-y-salvo' ? retiro : { ...retiro, paz_y_salvo: undefined });
    const seen = {
      read: () => this.leer(id),
      isSeen: (retiro: Retiro) => !!visto && same(parte(visto), parte(retiro)),
      show: (retiro: Retiro) => {
        this.mostrar(id, retiro);
      },
    };
    return seenFirst(seen, () => savedFirst(this.guardado(id), then));
  }

  /** Only what was stored is printed, signed or closed. */
  private hacer<Answer>(
    accion: Accion,
    then: (id: string) => Observable<Answer>,
    done: (answer: Answer, here: boolean) => void,
    fallback: string,
  ): void {
    const id = this.id();
    if (!id || !this.retiro() || this.ocupado()) return;
    this.accion.set(accion);
    const work = accion.startsWith('firma') ? this.comoSeVe(id, accion, () => then(id)) : savedFirst(this.guardado(id), () => then(id));
    this.haciendo.run(work, {
      done,
      failed: (error) => {
        this.falla(error, fallback);
      },
    });
  }

  private falla(error: unknown, fallback: string): void {
    if (error instanceof FileMissing) {
      this.messages.warn('El retiro sigue en proceso', 'Un soporte no se pudo subir. Súbalo de nuevo, o siga sin él.');
      return;
    }
    if (error instanceof ChangedMeanwhile) {
      this.messages.warn('El retiro cambió mientras lo tenía abierto', 'Revise lo que aparece ahora y vuelva a intentarlo.');
      return;
    }
    const reason = error instanceof NotSaved ? error.reason : error;
    this.messages.failure('Error', reason, error instanceof NotSaved ? 'No se pudo guardar' : fallback);
    // Somebody was quicker, or an answer got lost: the dialog shows how it stands.
    if (errorStatus(reason) === 409) this.leido.reload();
  }

  guardar(): void {
    this.hacer(
      'guardar',
      () => of(null),
      () => {
        this.messages.success('Guardado');
        this.cambios.next();
      },
      'No se pudo guardar',
    );
  }

  /** In place of the letter that stands there; the next save stores it. */
  traerSugerida(): void {
    this.hacer(
      'sugerida',
      this.api.cartaSugerida,
      (texto, here) => {
        const form = this.datos.form();
        if (here && form) form.carta_texto = texto;
      },
      'No se pudo traer el texto sugerido',
    );
  }

  pdf(documento: DocumentoRetiro): void {
    const id = this.id();
    if (!id || this.ocupado()) return;
    this.accion.set(`pdf ${documento}`);
    const request = savedFirst(this.guardado(id), () => this.api.pdf(id, documento));
    this.haciendo.run(pdfInNewTab(request, `${documento}.pdf`), {
      failed: (error) => {
        if (error instanceof NotSaved) this.falla(error, '');
        else this.messages.error('No se pudo generar el PDF');
      },
    });
  }

  enviarAFirma(documento: DocumentoRetiro): void {
    this.hacer(
      `firma ${documento}`,
      (id) => this.api.aFirma(id, documento),
      (resultado) => {
        this.messages.success('Enviado a firma', destinoDelEnlace(resultado, 'Entregue el enlace desde Firma electrónica.'), {
          life: 7000,
        });
      },
      'No se pudo enviar a firma',
    );
  }

  estaSubiendo = (tipo: SoporteRetiro): boolean => this.subidas.isSending(this.id() ?? '', tipo);

  /** A support belongs to the termination for which it was chosen, also when another one is open by now, or none. */
  async subirSoporte(tipo: SoporteRetiro, [file]: readonly File[]): Promise<void> {
    const id = this.id();
    if (!id || !file) return;
    let fallback = 'No se pudo subir el archivo';
    const adjuntar = async (): Promise<string> => {
      const { url } = await this.uploads.send('misc', file);
      fallback = 'No se pudo guardar el soporte';
      await firstValueFrom(this.api.soporte(id, tipo, url));
      return url;
    };
    try {
      const url = await this.subidas.add(id, adjuntar(), tipo);
      this.soportes++;
      this.messages.success('Soporte guardado');
      if (this.id() === id) this.leido.change((retiro) => ({ ...retiro, [tipo === 'pago' ? 'pago_soporte_url' : 'renuncia_url']: url }));
    } catch (error) {
      this.messages.failure('Error', error, fallback);
    }
  }

  cerrar(forzar = false): void {
    const id = this.id();
    if (!id || !this.editable() || this.ocupado()) return;
    this.accion.set('cerrar');
    const cedula = this.retiro()?.employee_cedula ?? '';
    const cerrado = () => this.api.cerrar(id, forzar).pipe(switchMap(() => this.comoQueda(cedula)));
    this.haciendo.run(
      this.subidas.first(id, () => this.comoSeVe(id, 'cerrar', cerrado)),
      {
        done: (queda) => {
          this.messages.success('Retiro cerrado', queda);
          this.terminado(id, 'cerrado');
        },
        failed: (error, here) => {
          const pendientes = pendientesDe(error);
          if (!pendientes) this.falla(error, 'No se pudo cerrar el retiro');
          else if (here) void this.preguntarCierre(pendientes);
          // Another one is open by now, which the question would seem to mean.
          else this.messages.warn('El retiro anterior no se cerró', `Faltan conceptos del paz y salvo: ${pendientes.join(', ')}.`);
        },
      },
    );
  }

  /** Whoever has the next contract by now stays. Where nobody can tell, nothing is said. */
  private comoQueda(cedula: string): Observable<string> {
    return this.employees.list({ search: cedula, limit: 5 }).pipe(
      map(({ items }) => items.find((one) => mismoDocumento(one.cedula, cedula))?.estado),
      map((estado) => (estado ? `El colaborador ${estado === 'activo' ? 'sigue activo' : 'quedó inactivo'}.` : '')),
      catchError(() => of('')),
    );
  }

  private async preguntarCierre(pendientes: readonly string[]): Promise<void> {
    const opening = this.openings.current();
    const seguro = await this.questions.ask({
      header: 'Paz y salvo incompleto',
      message: `Faltan conceptos del paz y salvo:\n${pendientes.map((item) => `•  ${item}`).join('\n')}\n\n¿Cerrar el retiro de todas formas? El colaborador quedará inactivo, salvo que tenga otro contrato.`,
      accept: 'Cerrar de todas formas',
      reject: 'No, volver',
      danger: true,
    });
    if (seguro && opening === this.openings.current()) this.cerrar(true);
  }

  anular(motivo: string, done: () => void): void {
    const id = this.id();
    if (!id || this.ocupado()) return;
    this.accion.set('anular');
    const work = this.subidas.first(id, () => this.api.anular(id, motivo));
    this.haciendo.run(work, {
      done: (_, here) => {
        if (here) done();
        this.messages.success('Retiro anulado');
        this.terminado(id, 'anulado');
      },
      failed: (error) => {
        this.falla(error, 'No se pudo anular');
      },
    });
  }

  /** From now on it is only read. */
  private terminado(id: string, estado: Retiro['estado']): void {
    this.cambios.next();
    const retiro = this.retiro();
    if (!retiro || this.id() !== id) return;
    this.mostrar(id, { ...retiro, estado });
    this.leido.reload();
  }
}
