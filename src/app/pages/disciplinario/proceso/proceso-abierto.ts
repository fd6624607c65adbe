import { computed, inject, Injectable, signal } from '@angular/core';
import { errorStatus } from '@core/api/http-errors';
import { FileMissing, FilesUnderWay } from '@core/files/files-under-way';
import { pdfInNewTab } from '@core/files/made-pdf';
import { Uploads } from '@core/files/uploads';
import { askedFirst } from '@core/forms/asked-first';
import { draft, Draft } from '@core/forms/draft';
import { mayBeStored } from '@core/forms/lost-answers';
import { Openings } from '@core/forms/openings';
import { Operation, operation, operations, Outcome } from '@core/forms/operation';
import { Merging, same } from '@core/forms/save-whole';
import { NotSaved, savedFirst } from '@core/forms/saved-first';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { AuthService } from '@core/session/auth-service';
import { destinoDelEnlace } from '@pages/firma-electronica/solicitud-firma';
import { concat, defer, firstValueFrom, map, Observable, of, Subject, tap, throwError, toArray } from 'rxjs';
import { DisciplinarioService } from '../disciplinario-service';
import {
  DILIGENCIA,
  diligenciaEnPalabras,
  DocumentoProceso,
  efectoDelCierre,
  estaTerminado,
  etapaDe,
  EtapaProceso,
  EtapasProceso,
  ProcesoDisciplinario,
  PruebaProceso,
  sonDiasEnteros,
  VistaProceso,
} from '../proceso-disciplinario';
import { Reglamento } from '../reglamento';

type Accion = 'cerrar' | 'anular' | 'recibida' | 'prueba' | `guardar ${EtapaProceso}` | `firma ${DocumentoProceso}`;

const ETAPAS = ['cargos', 'citacion', 'descargos', 'decision', 'recurso'] as const;

/** What each document prints: it is signed as the screen shows it. */
const IMPRIME: Readonly<Record<DocumentoProceso, readonly EtapaProceso[]>> = {
  citacion: ['cargos', 'citacion'],
  acta: ['cargos', 'descargos'],
  decision: ['cargos', 'decision'],
  recurso: ['decision', 'recurso'],
};

/** Whether a stage says the same in both. That the worker has received the citation changes nothing in it. */
const diceLoMismo = (etapa: EtapaProceso, ...procesos: [ProcesoDisciplinario, ProcesoDisciplinario]): boolean => {
  const [uno, otro] = procesos.map((proceso) => ({ ...etapaDe(proceso, etapa), recibida_at: null, recibida_medio: null }));
  return same(uno, otro);
};

/** Where two people write what was said or why, both texts stay. */
const borrador = <Datos extends object>(merging: Merging = {}): Draft<Datos> =>
  draft<Datos>({ written: ['hechos', 'acta', 'argumentos', 'motivacion'], ...merging });

/** The disciplinary process of the dialog: what was read of it, what is being typed in each stage, and what can be done. */
@Injectable()
export class ProcesoAbierto {
  private readonly api = inject(DisciplinarioService);
  private readonly messages = inject(Messages);
  private readonly uploads = inject(Uploads);
  private readonly err = inject(Reglamento).err;
  readonly puedeEditar = inject(AuthService).hasPermission('disciplinario.update');

  readonly visible = signal(false);
  /** Something was written: the list is read again. */
  readonly cambios = new Subject<void>();
  private readonly id = signal('');
  private readonly openings = new Openings();
  private readonly haciendo = operation(this.openings);
  private readonly accion = signal<Accion>('cerrar');
  private readonly imprimiendo = operations();
  /** How many writes were answered. */
  private escrituras = 0;

  private readonly leida = latest<VistaProceso, string>({
    wait: true,
    load: this.api.leer,
    onAnswer: (vista) => {
      this.tomar(vista);
    },
    opens: (vista) => {
      this.tomar(vista);
      this.visible.set(true);
    },
    onError: (error) => {
      this.err(error, 'No se pudo abrir el proceso');
    },
  });
  readonly abriendo = computed(() => this.leida.state() === 'loading');
  readonly vista = this.leida.value;
  readonly soloLectura = computed(() => !this.puedeEditar || estaTerminado(this.vista()?.proceso.estado));

  readonly etapas: { readonly [Etapa in EtapaProceso]: Draft<EtapasProceso[Etapa]> } = {
    cargos: borrador(),
    citacion: borrador({
      together: [DILIGENCIA],
      asked: askedFirst<EtapasProceso['citacion']>({ fecha_diligencia: diligenciaEnPalabras }),
    }),
    descargos: borrador(),
    decision: borrador(),
    recurso: borrador(),
  };
  readonly prueba = signal(pruebaNueva());
  readonly motivo = signal('');
  /** Whoever leaves now would lose something. */
  readonly sinGuardar = (): boolean =>
    !this.soloLectura() &&
    (ETAPAS.some((etapa) => this.etapas[etapa].isChanged()) || !!this.prueba().nombre.trim() || !!this.motivo().trim());
  private readonly subidas = new FilesUnderWay();
  readonly subePrueba = computed(() => this.subidas.isSending(this.id()));

  abrir(id: string): void {
    this.openings.next();
    this.id.set(id);
    for (const etapa of ETAPAS) this.etapas[etapa].clear();
    this.prueba.set(pruebaNueva());
    this.motivo.set('');
    this.leida.ask(id);
  }

  /**
   * Each stage shows what is stored; what was typed there and not saved yet lies over it. Once the process has ended,
   * by whomever, that is no part of it.
   */
  private tomar({ proceso }: VistaProceso): void {
    if (estaTerminado(proceso.estado)) for (const etapa of ETAPAS) this.etapas[etapa].clear();
    const tomarEtapa = <Etapa extends EtapaProceso>(etapa: Etapa): void => {
      this.etapas[etapa].take(etapaDe(proceso, etapa));
    };
    ETAPAS.forEach(tomarEtapa);
  }

  /** An answer for a process that is no longer open changes nothing here. */
  private poner(id: string, vista: Partial<VistaProceso>): void {
    if (!vista.proceso || this.id() !== id) return;
    this.leida.change(() => vista as VistaProceso);
    this.tomar(vista as VistaProceso);
  }

  /** What two writes at once are answered may lack each other: then it says nothing. */
  private escribir(write: () => Observable<Partial<VistaProceso>>): Observable<Partial<VistaProceso>> {
    return defer(() => {
      const before = this.escrituras;
      return write().pipe(map((vista) => (this.escrituras++ === before ? vista : {})));
    });
  }

  /** What a save has left. Where its answer lacks the process, that is read again. */
  private mostrar(id: string, vista: Partial<VistaProceso>): void {
    if (vista.proceso) this.poner(id, vista);
    else if (this.id() === id) this.leida.reload();
  }

  readonly ocupado = this.haciendo.busy;
  estaHaciendo(accion: 'guardar' | Accion): boolean {
    return this.ocupado() && this.accion().startsWith(accion);
  }
  estaFirmando = (documento: DocumentoProceso): boolean => this.estaHaciendo(`firma ${documento}`);

  private hacer<Answer>(accion: Accion, work: Observable<Answer>, done: NonNullable<Outcome<Answer>['done']>): void {
    if (this.ocupado()) return;
    this.accion.set(accion);
    this.haciendo.run(work, {
      done,
      failed: (error) => {
        if (error instanceof FileMissing) {
          this.messages.warn('El proceso sigue abierto', 'Una prueba no se pudo subir. Súbala de nuevo, o siga sin ella.');
          return;
        }
        if (error instanceof ChangedMeanwhile) {
          this.messages.warn('El proceso cambió mientras lo tenía abierto', 'Revise lo que aparece ahora y vuelva a intentarlo.');
          return;
        }
        const reason = error instanceof NotSaved ? error.reason : error;
        this.err(reason);
        // Somebody was quicker, or an answer got lost: the dialog shows how it stands.
        if (errorStatus(reason) === 409 || mayBeStored(reason)) this.leida.reload();
      },
    });
  }

  private enviar<Etapa extends EtapaProceso>(id: string, etapa: Etapa): Observable<Partial<VistaProceso>> {
    if (!sonDiasEnteros({ [etapa]: this.etapas[etapa].form() })) {
      return throwError(() => ({ status: 422, error: { detail: 'Los días de suspensión son un número entero.' } }));
    }
    const read = (): Observable<EtapasProceso[Etapa]> => this.api.leer(id).pipe(map(({ proceso }) => etapaDe(proceso, etapa)));
    return this.etapas[etapa].save({ read, write: (datos) => this.escribir(() => this.api.guardar(id, etapa, datos)) }).pipe(
      tap((vista) => {
        this.poner(id, vista);
      }),
    );
  }

  /** One after the other, as far as they were changed; the first that fails is the last. */
  private guardadas(id: string, etapas: readonly EtapaProceso[]): Observable<Partial<VistaProceso>[]> {
    const changed = this.soloLectura() ? [] : etapas.filter((etapa) => this.etapas[etapa].isChanged());
    return concat(...changed.map((etapa) => this.enviar(id, etapa))).pipe(toArray());
  }

  /** Nobody has a text signed, or ends a process, that a colleague has changed and this screen doesn't show yet. */
  private comoSeVe<Answer>(
    id: string,
    etapas: readonly EtapaProceso[],
    then: (guardadas: Partial<VistaProceso>[]) => Observable<Answer>,
  ): Observable<Answer> {
    const visto = this.vista()?.proceso;
    const isSeen = ({ proceso }: VistaProceso): boolean =>
      !!visto &&
      etapas.every((etapa) => diceLoMismo(etapa, visto, proceso)) &&
      !(estaTerminado(proceso.estado) && etapas.some((etapa) => this.etapas[etapa].isChanged()));
    const show = (vista: VistaProceso): void => {
      this.poner(id, vista);
    };
    return seenFirst({ read: () => this.api.leer(id), isSeen, show }, () => savedFirst(this.guardadas(id, etapas), then));
  }

  guardar(etapa: EtapaProceso): void {
    const id = this.id();
    // This answer to an appeal ends the process: what was typed elsewhere goes with it.
    const termina = etapa === 'recurso' && this.etapas.recurso.form()?.resultado === 'revoca';
    const terminar = (): Observable<Partial<VistaProceso>> => this.guardadas(id, ETAPAS).pipe(map((vistas) => vistas.at(-1) ?? {}));
    const work = termina ? this.subidas.first(id, terminar) : this.enviar(id, etapa);
    this.hacer(`guardar ${etapa}`, work, (vista) => {
      this.messages.success('Guardado');
      this.mostrar(id, vista);
      this.cambios.next();
    });
  }

  marcarRecibida(): void {
    this.hacer('recibida', this.api.recibida(this.id()), () => {
      this.messages.success('Citación marcada como recibida');
      this.leida.reload();
      this.cambios.next();
    });
  }

  enviarAFirma(documento: DocumentoProceso): void {
    const id = this.id();
    const work = this.comoSeVe(id, IMPRIME[documento], () => this.api.aFirma(id, documento));
    this.hacer(`firma ${documento}`, work, (resultado) => {
      const destino = destinoDelEnlace(resultado, 'Entregue el enlace al trabajador desde Firma electrónica.');
      this.messages.success('Enviado a firma', destino, { life: 7000 });
      this.leida.reload();
      this.cambios.next();
    });
  }

  readonly imprimir = (documento: DocumentoProceso): Operation => this.imprimiendo.of(`${this.id()} ${documento}`);
  /** As it is stored: nothing waits for it. */
  pdf(documento: DocumentoProceso): void {
    this.imprimir(documento).run(pdfInNewTab(this.api.pdf(this.id(), documento), `${documento}.pdf`), {
      failed: () => {
        this.messages.error('No se pudo generar el PDF');
      },
    });
  }

  /** A piece of evidence belongs to the process for which it was chosen, with the name and origin typed then. */
  async subirPrueba([file]: readonly File[]): Promise<void> {
    const [id, prueba] = [this.id(), this.prueba()];
    if (!file) return;
    const { nombre, aportada_por } = { ...prueba, nombre: prueba.nombre.trim() || file.name };
    this.prueba.set(pruebaNueva());
    let fallback = 'No se pudo subir el archivo';
    const adjuntar = async (): Promise<Partial<VistaProceso>> => {
      const { url } = await this.uploads.send('misc', file);
      fallback = 'No se pudo guardar';
      return firstValueFrom(this.escribir(() => this.api.agregarPrueba(id, { nombre, url, aportada_por })));
    };
    try {
      const vista = await this.subidas.add(id, adjuntar());
      this.messages.success('Prueba agregada');
      this.mostrar(id, vista);
    } catch (error) {
      this.err(error, fallback);
      // It may stand there all the same.
      if (this.id() === id && mayBeStored(error)) this.leida.reload();
      if (this.id() === id && !this.prueba().nombre) this.prueba.set(prueba);
    }
  }

  quitarPrueba({ _id }: PruebaProceso): void {
    const id = this.id();
    const work = this.escribir(() => this.api.quitarPrueba(id, _id));
    this.hacer('prueba', work, (vista) => {
      this.mostrar(id, vista);
    });
  }

  cerrar(): void {
    const id = this.id();
    // The answer to an appeal may have ended it already.
    const work = this.subidas.first(id, () =>
      this.comoSeVe(id, ETAPAS, (vistas) => (vistas.some(({ proceso }) => estaTerminado(proceso?.estado)) ? of({}) : this.api.cerrar(id))),
    );
    this.hacer('cerrar', work, (cierre) => {
      this.messages.success('Proceso cerrado', efectoDelCierre(cierre), { life: 7000 });
      this.terminado(id, 'cerrado');
    });
  }

  anular(): void {
    const motivo = this.motivo().trim();
    if (motivo.length < 5) {
      this.messages.warn('Escriba el motivo de la anulación');
      return;
    }
    const id = this.id();
    const work = this.subidas.first(id, () => this.api.anular(id, motivo));
    this.hacer('anular', work, () => {
      this.messages.success('Proceso anulado');
      this.terminado(id, 'anulado');
    });
  }

  /** From now on it is only read. */
  private terminado(id: string, estado: ProcesoDisciplinario['estado']): void {
    this.cambios.next();
    const vista = this.vista();
    if (!vista || this.id() !== id) return;
    if (!this.soloLectura()) this.poner(id, { ...vista, proceso: { ...vista.proceso, estado } });
    this.leida.reload();
  }
}

const pruebaNueva = (): Pick<PruebaProceso, 'nombre' | 'aportada_por'> => ({ nombre: '', aportada_por: 'empresa' });
