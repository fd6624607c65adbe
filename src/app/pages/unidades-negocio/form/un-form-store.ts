import { computed, inject, Injectable, signal } from '@angular/core';
import { contratoEnEspejo, ElementoIntendencia, UnidadNegocio } from '@company/unidad-negocio';
import type { ItemAnswer } from '@core/api/api-service';
import { refusalText } from '@core/api/refusals';
import { UploadBatch } from '@core/files/upload-batch';
import { createdOnce } from '@core/forms/created-once';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { isUnsettled } from '@core/forms/lost-answers';
import { same, saveWhole } from '@core/forms/save-whole';
import { foldForMatch } from '@core/lists/word-filter';
import { Messages } from '@core/messages/messages';
import { firstValueFrom, map, Observable, of, switchMap } from 'rxjs';
import {
  conContratoConocido,
  conDerivados,
  contactosLlenos,
  CuerpoUn,
  cuerpoDe,
  formDe,
  MEZCLA_UN,
  nuevaUn,
  sinEntrega,
  UnForm,
} from '../cuerpo-un';
import type { PuntoElegido } from '../mapbox-picker';
import { UnService } from '../un-service';
import type { UnFormTab } from './tabs';

const INVALIDOS = 'Hay campos inválidos. Revisa los datos.';

/** An hour, for clocks that don't agree. */
const RECIENTE = 3_600_000;

type Guardada = Partial<ItemAnswer<UnidadNegocio>>;

/** What the tabs of a site's form edit together, and its save. */
@Injectable()
export class UnFormStore {
  private readonly units = inject(UnService);
  private readonly messages = inject(Messages);

  readonly openings = new Openings();
  readonly saving = operation(this.openings);
  private readonly crear = createdOnce<CuerpoUn>(this.openings);
  /** The tabs' uploads: a save waits for them. */
  readonly uploads: UploadBatch[] = [];

  /** Fields write straight into it; whatever else changes it puts a new one in its place. */
  readonly form = signal<UnForm>(nuevaUn());
  readonly activeTab = signal<UnFormTab>('datos');
  /** The stored site, or nothing for a new one. */
  readonly un = signal<UnidadNegocio | null>(null);
  readonly unId = computed(() => this.un()?._id ?? null);
  /** Notes on items, by the item, that are written and not stored yet: each has a button of its own. */
  readonly notas = signal<Readonly<Record<string, string>>>({});
  /** The one item whose notes are shown. */
  readonly itemAbierto = signal<unknown>(null);
  /** On the map stands a geofence of which too few corners are drawn. */
  readonly geocercaAMedias = signal(false);

  /** The address that a search has put into the form. */
  private encontrada = '';
  /** The body as the form was filled: what differs from it was changed here. */
  private snapshot: CuerpoUn | null = null;

  /* Set by the dialog. */
  saved: (un: UnidadNegocio | null) => void = () => undefined;
  close: () => void = () => undefined;

  open(un: UnidadNegocio | null): void {
    this.openings.next();
    this.uploads.length = 0;
    this.encontrada = '';
    this.notas.set({});
    this.itemAbierto.set(null);
    this.geocercaAMedias.set(false);
    this.fill(un);
  }

  /** After the form's rows were changed in place. */
  touch(): void {
    this.form.update((form) => ({ ...form }));
  }

  /** What was typed in one tab may stand in another one, such as the code in the plates. */
  show(tab: UnFormTab): void {
    this.touch();
    this.activeTab.set(tab);
  }

  /** A typed address stays, whatever was found; the one of the last search gives way to the next. */
  ubicar({ lat, lng, direccion: found }: PuntoElegido): void {
    this.form.update((form) => {
      const isTyped = !!form.direccion && form.direccion !== this.encontrada;
      const direccion = found && !isTyped ? (this.encontrada = found) : form.direccion;
      return { ...form, gps_punto: { lat, lng }, direccion };
    });
  }

  escribirNota({ _id }: ElementoIntendencia, texto: string): void {
    if (_id) this.notas.update((notas) => ({ ...notas, [_id]: texto }));
  }

  /** A note is stored at once: it is no change that still has to be saved, and whoever shows the site has it, too. */
  noted({ _id, observaciones }: ElementoIntendencia): void {
    if (!observaciones) return;
    const withNote = <Un extends Partial<Pick<CuerpoUn, 'intendencia'>>>(un: Un): Un => ({
      ...un,
      intendencia: un.intendencia?.map((one) => (one._id === _id ? { ...one, observaciones } : one)),
    });
    this.form.update(withNote);
    this.snapshot &&= withNote(this.snapshot);
    this.un.update((un) => un && withNote(un));
    this.saved(this.un());
  }

  /** Whether something would be lost if the form were left now. */
  readonly isChanged = (): boolean =>
    !same(this.snapshot ?? cuerpoDe(nuevaUn()), cuerpoDe(this.form())) ||
    Object.values(this.notas()).some((nota) => nota.trim()) ||
    this.geocercaAMedias() ||
    this.uploads.some((batch) => batch.busy());

  submit(): void {
    if (!this.isReady()) return;
    const before = this.snapshot;
    const save = async (): Promise<Guardada | null> => {
      await Promise.all(this.uploads.map((batch) => batch.settled()));
      const after = cuerpoDe(this.form());
      const id = this.unId();
      if (!id || !before) return firstValueFrom(this.create(after));
      return same(before, after) && !isUnsettled(before) ? null : firstValueFrom(this.update(id, before, after));
    };
    this.saving.run(save, {
      done: (answer) => {
        if (answer) this.onSaved(answer);
        else this.messages.info('Sin cambios', 'No hay nada nuevo para guardar.');
      },
      failed: (error) => {
        const other = 'No fue posible guardar la UN.';
        this.messages.error('Error', refusalText({ codes: { validation_error: INVALIDOS }, other }, error));
      },
    });
  }

  private fill(un: UnidadNegocio | null): void {
    this.un.set(un);
    this.form.set(un ? formDe(un) : nuevaUn());
    this.snapshot = un && cuerpoDe(this.form());
    this.activeTab.set('datos');
  }

  /** Says what is missing, and shows where. Rows that stayed blank are dropped. */
  private isReady(): boolean {
    const stop = (tab: UnFormTab, summary: string, detail: string): false => {
      this.show(tab);
      this.messages.warn(summary, detail);
      return false;
    };
    if (this.form().nombre.trim().length < 2) return stop('datos', 'Falta el nombre', 'El nombre de la UN es obligatorio.');

    this.form.update((form) => ({ ...form, cuadrante_policia: contactosLlenos(form.cuadrante_policia) }));
    const waiting = sinEntrega(this.form()).length;
    if (waiting) {
      const detail =
        waiting === 1
          ? 'Dinos quién entregó el elemento nuevo y en qué fecha.'
          : `Dinos quién entregó los ${waiting} elementos nuevos y en qué fecha.`;
      return stop('intendencia', 'Falta quién entregó', detail);
    }
    this.form.update((form) => ({ ...form, intendencia: form.intendencia.filter(({ tipo_id }) => tipo_id) }));

    const anotado = this.form().intendencia.find(({ _id }) => _id && this.notas()[_id]?.trim());
    if (anotado) {
      this.itemAbierto.set(anotado._id);
      const elemento = anotado.nombre || 'el elemento';
      return stop('intendencia', 'Falta guardar una anotación', `Guarda con su botón lo que escribiste sobre "${elemento}", o bórralo.`);
    }

    const { gps_coordenadas } = this.form();
    const asked = !this.snapshot || !same(this.snapshot.gps_coordenadas, gps_coordenadas);
    if (this.geocercaAMedias() || (asked && gps_coordenadas !== null && (gps_coordenadas?.length ?? 0) < 3)) {
      const detail = 'Dibuja al menos 3 puntos en el mapa o elimina la geocerca antes de guardar.';
      return stop('geocerca', 'Geocerca incompleta', detail);
    }
    return true;
  }

  /** A site that was sent a moment ago, and whose answer got lost, isn't sent again. */
  private create(body: CuerpoUn): Observable<Guardada> {
    const isIt = (sent: CuerpoUn, { nombre, direccion, created_at }: UnidadNegocio): boolean =>
      same(foldForMatch(nombre), foldForMatch(sent.nombre)) &&
      same(direccion, sent.direccion) &&
      Date.now() - Date.parse(created_at ?? '') < RECIENTE;
    return this.crear(body, {
      create: this.units.create,
      find: (sent) => this.units.list({ search: sent.nombre, limit: 50 }).pipe(map(({ items }) => items.find((un) => isIt(sent, un))?._id)),
      update: this.units.update,
    });
  }

  /** Somebody else may have saved meanwhile: what was changed here goes over the stored site, and only that is sent. */
  private update(id: string, before: CuerpoUn, after: CuerpoUn): Observable<Guardada> {
    return this.units.get(id).pipe(
      switchMap((stored) => {
        const kept = cuerpoDe(formDe(stored.item));
        const [was, is] = conContratoConocido(before, after, kept);
        return saveWhole({
          record: id,
          ...MEZCLA_UN,
          form: before,
          read: () => of(kept),
          before: was,
          after: is,
          write: (merged) => {
            const whole = conDerivados(merged);
            const changes: Partial<CuerpoUn> = Object.fromEntries(
              Object.entries(whole).filter(([field, value]) => !same(kept[field as keyof CuerpoUn], value)),
            );
            // What is stored of the contract in force may be as old as the last save.
            if (changes.contratos_periodos) Object.assign(changes, contratoEnEspejo(whole.contratos_periodos));
            return Object.keys(changes).length ? this.units.update(id, changes) : of(stored);
          },
        });
      }),
    );
  }

  private onSaved({ item }: Guardada): void {
    const isNew = !this.unId();
    this.saved(item ?? this.un());
    this.messages.success('Listo', isNew ? 'UN creada.' : 'Cambios guardados.');
    if (isNew) this.close();
    else if (item) this.fill(item);
    else this.snapshot = cuerpoDe(this.form());
  }
}
