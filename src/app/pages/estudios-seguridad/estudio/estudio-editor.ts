import { computed, inject, Injectable, signal } from '@angular/core';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { errorStatus } from '@core/api/http-errors';
import { UploadFailed } from '@core/files/upload-batch';
import { Uploads } from '@core/files/uploads';
import { Openings } from '@core/forms/openings';
import { isUnsettled } from '@core/forms/lost-answers';
import { operation } from '@core/forms/operation';
import { same, saveWhole, withChanges } from '@core/forms/save-whole';
import { savedFirst } from '@core/forms/saved-first';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { defer, firstValueFrom, map, Observable, of } from 'rxjs';
import { CuerpoEstudio, cuerpoDe, EstudioSeguridad, PuntoEstudio } from '../estudio-seguridad';
import { DetalleEstudio, EstudiosService } from '../estudios-service';
import { CARPETA, EstudiosStore } from '../estudios-store';

const NO_ABRIO = 'No se pudo abrir el estudio';
const OTRO_DOCUMENTO = [
  'El estudio ya tiene otro documento',
  'Lo adjuntaron mientras lo tenía abierto. Revíselo y, si el suyo lo reemplaza, adjúntelo de nuevo.',
] as const;

/** Of what two people write of a study, both stays. */
const ESCRITO = ['entorno', 'amenazas', 'recomendaciones'];

/** The study that is open: what is typed in it, and everything that is done with it. */
@Injectable()
export class EstudioEditor {
  private readonly estudios = inject(EstudiosService);
  private readonly store = inject(EstudiosStore);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly uploads = inject(Uploads);

  private readonly openings = new Openings();
  /** Whatever changes the study, one after another. Its fields are locked until they show what was stored. */
  readonly guardando = operation(this.openings);

  readonly visible = signal(false);
  /** As it was last read. */
  readonly estudio = signal<EstudioSeguridad | null>(null);
  readonly un = signal<UnidadNegocio | null>(null);
  /** Fields write straight into it; only a save sends it. */
  readonly form = signal<CuerpoEstudio>(cuerpoDe({} as EstudioSeguridad));
  readonly terminado = computed(() => this.estudio()?.estado === 'terminado');
  readonly ro = computed(() => !this.store.puedeEditar || this.terminado());
  /** The form as it was filled or last sent. */
  private before = this.form();

  /** Set by the page: what its list shows has changed. */
  changed: () => void = () => undefined;

  private readonly lectura = latest<DetalleEstudio, string>({
    wait: true,
    load: this.estudios.get,
    opens: (detalle) => {
      this.openings.next();
      this.subida = null;
      this.fill(detalle);
      this.visible.set(true);
    },
    onError: (error) => {
      this.store.err(error, NO_ABRIO);
      if (errorStatus(error) === 404) this.changed();
    },
  });
  readonly abriendo = this.lectura.busy;

  /** The study's own document is on its way. */
  readonly adjuntando = operation(this.openings);
  /** The same, for a save that waits for it. */
  private subida: Promise<void> | null = null;
  /** Addresses of the documents sent from here: one whose answer got lost is no colleague's. */
  private readonly enviados = new Set<string>();

  abrir(id: string): void {
    this.lectura.ask(id);
  }

  cerrar(): void {
    this.lectura.clear();
    this.openings.next();
    this.visible.set(false);
  }

  guardar(terminar = false): void {
    const id = this.id();
    this.cambiar(async () => {
      await this.enviar(id);
      if (terminar) await firstValueFrom(this.estudios.terminar(id));
      this.messages.success(terminar ? 'Estudio terminado' : 'Guardado');
      if (terminar) this.estudio.update((estudio) => estudio && { ...estudio, estado: 'terminado' });
      this.changed();
      await this.releer(id);
    });
  }

  reabrir(): void {
    const id = this.id();
    this.cambiar(async () => {
      await firstValueFrom(this.estudios.reabrir(id));
      this.estudio.update((estudio) => estudio && { ...estudio, estado: 'borrador' });
      this.changed();
      await this.actualizar(id);
    });
  }

  async borrar(): Promise<void> {
    const id = this.id();
    const sure = await this.questions.ask({
      header: 'Borrar el estudio de seguridad',
      message: '¿Desea borrar este estudio de seguridad? Se pierde todo lo diligenciado y no se puede deshacer.',
      icon: 'pi-exclamation-triangle',
      accept: 'Sí, borrar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure || id !== this.id()) return;
    this.cambiar(async () => {
      await firstValueFrom(this.estudios.remove(id));
      this.messages.success('Estudio borrado');
      this.cerrar();
      this.changed();
    });
  }

  /** Attaches the file to the study for which it was chosen, also when another one is open by then. */
  adjuntarArchivo([file]: readonly File[]): void {
    if (!file) return;
    const [id, visto] = [this.id(), this.estudio()?.archivo_url];
    this.adjuntando.run(() => {
      const subida = this.adjuntar(id, visto, file).finally(() => {
        if (this.subida === subida) this.subida = null;
      });
      this.subida = subida;
      return subida;
    });
  }

  /** Stores a point, and before it what stands in the study's own fields. */
  guardarPunto(punto: (id: string) => Observable<unknown>): Promise<void> {
    const id = this.id();
    return this.oComoEsta(id, async () => {
      await this.enviar(id);
      await firstValueFrom(punto(id));
      this.messages.success('Guardado');
      await this.releer(id);
    });
  }

  /** Whether the open study has this point, as it was last read. */
  tienePunto = (puntoId: string): boolean => !!this.estudio()?.puntos?.some(({ _id }) => _id === puntoId);

  async quitarPunto({ _id, nombre }: PuntoEstudio): Promise<void> {
    const id = this.id();
    const sure = await this.questions.ask({
      header: 'Quitar el punto',
      message: nombre ? ['¿Desea quitar ', { bold: nombre }, ' del estudio?'] : '¿Desea quitar este punto del estudio?',
      icon: 'pi-exclamation-triangle',
      accept: 'Sí, quitar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure || id !== this.id()) return;
    this.cambiar(async () => {
      await firstValueFrom(this.estudios.removePunto(id, _id ?? ''));
      await this.actualizar(id);
    });
  }

  pdf({ _id, titulo }: EstudioSeguridad): void {
    this.store.pdf(this.estudios.pdf(_id), `${titulo || 'Estudio'}.pdf`);
  }

  /** The open study as it stands on the screen: what is typed is stored before. */
  imprimir(): void {
    const [id, { titulo }] = [this.id(), this.form()];
    if (this.guardando.busy()) return;
    const guardado = defer(() => (!this.ro() && this.hayCambios() ? this.guardarAntes(id) : of(undefined)));
    this.store.pdf(
      savedFirst(guardado, () => this.estudios.pdf(id)),
      `${titulo || 'Estudio'}.pdf`,
    );
  }

  /** Whether something is typed that isn't stored, perhaps because somebody else has finished the study meanwhile. */
  readonly hayCambios = (): boolean => !same(this.before, this.form()) || isUnsettled(this.before);

  private guardarAntes(id: string): Promise<void> {
    const steps = async (): Promise<void> => {
      await this.enviar(id);
      this.changed();
      await this.actualizar(id);
    };
    return new Promise((done, failed) => {
      this.guardando.run(() => this.oComoEsta(id, steps), { done, failed });
    });
  }

  private id(): string {
    return this.estudio()?._id ?? '';
  }

  private cambiar(steps: () => Promise<void>): void {
    const id = this.id();
    this.guardando.run(() => this.oComoEsta(id, steps), {
      failed: (error) => {
        this.store.err(error);
      },
    });
  }

  /** A refusal says that somebody else has finished or reopened the study, or deleted something: then it shows as it is. */
  private async oComoEsta(id: string, steps: () => Promise<void>): Promise<void> {
    try {
      await steps();
    } catch (error) {
      if ([404, 409].includes(errorStatus(error))) {
        this.changed();
        await this.actualizar(id);
      }
      throw error;
    }
  }

  private fill({ estudio, un }: DetalleEstudio): void {
    this.estudio.set(estudio);
    this.un.set(un ?? null);
    this.before = cuerpoDe(estudio);
    this.form.set(cuerpoDe(estudio));
  }

  /** Sends the fields: what was changed here, laid over what somebody else may have stored since. */
  private async enviar(id: string): Promise<void> {
    await this.subida;
    const { before } = this;
    const after = structuredClone(this.form());
    await firstValueFrom(
      saveWhole({
        record: id,
        read: () => this.estudios.get(id).pipe(map(({ estudio }) => cuerpoDe(estudio))),
        before,
        after,
        written: ESCRITO,
        write: (body) => this.estudios.update(id, body),
      }),
    );
    this.before = after;
  }

  /** After a save: the fields show what is stored. */
  private async releer(id: string): Promise<void> {
    await this.leer(id, (detalle) => {
      this.fill(detalle);
    });
  }

  /** After anything else: what was typed and not saved yet lies over what is stored. */
  private async actualizar(id: string): Promise<void> {
    await this.leer(id, this.tomar);
  }

  private readonly tomar = (detalle: DetalleEstudio): void => {
    const typed = withChanges(cuerpoDe(detalle.estudio), this.before, structuredClone(this.form()), {
      record: detalle.estudio._id,
      written: ESCRITO,
    });
    this.fill(detalle);
    this.form.set(typed);
  };

  private async leer(id: string, take: (detalle: DetalleEstudio) => void): Promise<void> {
    const opening = this.openings.current();
    try {
      const detalle = await firstValueFrom(this.estudios.get(id));
      if (opening === this.openings.current() && id === this.id()) take(detalle);
    } catch (error) {
      // Whoever asked says that it is gone.
      if (errorStatus(error) !== 404) this.store.err(error, NO_ABRIO);
    }
  }

  private async adjuntar(id: string, visto: string | null | undefined, file: File): Promise<void> {
    let failure = 'No se pudo subir el archivo';
    try {
      await this.oComoEsta(id, async () => {
        await firstValueFrom(this.sinOtro(id, visto, () => of(null)));
        const { url, nombre } = await this.uploads.send(CARPETA, file);
        failure = 'No se pudo guardar';
        this.enviados.add(url);
        await firstValueFrom(this.sinOtro(id, visto, () => this.estudios.adjuntar(id, { url, nombre })));
      });
    } catch (error) {
      if (error instanceof ChangedMeanwhile) this.messages.warn(...OTRO_DOCUMENTO);
      else this.store.err(error, failure);
      throw new UploadFailed();
    }
    this.messages.success('Archivo adjunto');
    await this.actualizar(id);
  }

  /** A study has one document: nobody replaces one that a colleague has attached and this screen doesn't show yet. */
  private sinOtro(id: string, visto: string | null | undefined, then: () => Observable<unknown>): Observable<unknown> {
    const isSeen = ({ estudio: { archivo_url } }: DetalleEstudio): boolean =>
      same(archivo_url, visto) || this.enviados.has(archivo_url ?? '');
    const show = (detalle: DetalleEstudio): void => {
      if (id === this.id()) this.tomar(detalle);
    };
    return seenFirst({ read: () => this.estudios.get(id), isSeen, show }, then);
  }
}
