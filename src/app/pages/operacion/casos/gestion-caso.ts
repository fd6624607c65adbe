/*
 * Edits an open case, collects a note and photos for it, and closes it. Three things are kept
 * apart: the fields as last stored, the fields as edited, and the texts and photos, which lie on
 * the board by case id and so outlive this component. Saving waits for photos on their way,
 * compares with a fresh read and sends fields and note together; closing first saves whatever is
 * pending. Afterwards the case's id is announced on the board, and the new reading flows back
 * through the input.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { chosenFiles } from '@core/files/chosen-files';
import { photoAsDataUrl } from '@core/files/reduce-photo';
import { isUnsettled } from '@core/forms/lost-answers';
import { operation } from '@core/forms/operation';
import { same, saveWhole, withChanges } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { MomentField } from '@shared/fields/moment-field';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, map, Observable, of } from 'rxjs';
import { CasoOperacion, conPlazo, estaAnotado, GestionCaso as Gestion, gestionDe, SEVERIDADES } from '../caso-operacion';
import { OperacionService } from '../operacion-service';
import { Tablero } from '../tablero';

/** What is done about an open case: who answers for it until when, a note with photos, and its end. */
@Component({
  selector: 'mv-gestion-caso',
  imports: [Button, CheckField, EmployeeSelect, Field, Fluid, FormsModule, InputText, MomentField, Select, SelectField, Textarea],
  templateUrl: './gestion-caso.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GestionCaso {
  readonly caso = input.required<CasoOperacion>();

  private readonly operacion = inject(OperacionService);
  private readonly messages = inject(Messages);
  protected readonly tablero = inject(Tablero);

  /**
   * The state that edits are measured against. It follows the input, but is also set after a save,
   * so the fields count as stored before the case is read again.
   */
  private readonly stored = linkedSignal(() => gestionDe(this.caso()));
  /** What was changed here stays when the case is read anew. */
  protected readonly ed = linkedSignal<Gestion, Gestion>({
    source: this.stored,
    // The first time there is nothing to keep and the stored fields are taken. Later the
    // difference between the former source and the former value is carried over to the new
    // reading: a severity changed here survives while somebody else's new deadline comes in.
    computation: (now, before) => (before ? withChanges(now, before.source, before.value, { record: this.caso()._id }) : now),
  });
  /** Also kept while the case is closed on the screen. */
  protected readonly nota = linkedSignal(() => this.tablero.notas.get(this.caso()._id) ?? '');
  protected readonly fotos = computed(() => this.tablero.fotos()[this.caso()._id] ?? []);
  /** Photos on their way; each tells whether it arrived. */
  protected readonly enCamino = signal<readonly Promise<boolean>[]>([]);

  /**
   * Kept only here, unlike the solution, which also lies on the board.
   */
  protected readonly causa = signal<string | null>(null);
  protected readonly solucion = linkedSignal(() => this.tablero.soluciones.get(this.caso()._id) ?? '');
  protected readonly informado = signal(false);

  protected readonly guardando = operation();
  protected readonly cerrando = operation();
  /**
   * Covers both operations, so that whoever holds this component can tell that either of them is
   * running.
   */
  readonly ocupado = computed(() => this.guardando.busy() || this.cerrando.busy());

  protected readonly severidades = SEVERIDADES;
  /** One that the settings no longer have can stay. */
  protected readonly categorias = computed(() => {
    // With choices "Acceso" and "Ruido" and a stored "Daños", the list gets "Daños" at its end;
    // otherwise the select would have no option for the case's own value.
    const [choices, own] = [this.tablero.categorias(), this.stored().categoria];
    return !own || choices.some(({ value }) => value === own) ? choices : [...choices, ...opcionesDe({ [own]: own })];
  });

  /**
   * Makes a new object instead of writing into the old one, since a signal notices a change by
   * identity.
   */
  protected cambiar(change: Partial<Gestion>): void {
    this.ed.update((ed) => ({ ...ed, ...change }));
  }

  /**
   * Written twice on purpose: the signal feeds the field, the board keeps the text for the next
   * opening.
   */
  protected anotar(texto: string): void {
    this.nota.set(texto);
    this.tablero.notas.set(this.caso()._id, texto);
  }

  protected resolver(texto: string): void {
    this.solucion.set(texto);
    this.tablero.soluciones.set(this.caso()._id, texto);
  }

  protected quitarFoto(url: string): void {
    this.tablero.cambiarFotos(this.caso()._id, (fotos) => fotos.filter((other) => other !== url));
  }

  protected adjuntar(event: Event): void {
    const [file] = chosenFiles(event);
    if (!file) return;
    // The id is taken now, so the photo goes to the case it was chosen for, even if another one is
    // shown when the upload ends.
    const photo = this.subir(this.caso()._id, file);
    this.enCamino.update((list) => [...list, photo]);
    // Settled uploads leave the list whether they arrived or not; a failed one thus blocks only a
    // save that was already waiting for it.
    void photo.then(() => {
      this.enCamino.update((list) => list.filter((other) => other !== photo));
    });
  }

  /**
   * Answers false instead of failing, after having told the user why. Callers only need to look at
   * the result.
   */
  private async subir(id: string, file: File): Promise<boolean> {
    const data = await photoAsDataUrl(file).catch(() => null);
    if (data === null) {
      this.messages.error('No se pudo leer la imagen');
      return false;
    }
    try {
      const { url } = await firstValueFrom(this.operacion.adjunto(id, data));
      this.tablero.cambiarFotos(id, (fotos) => [...fotos, url]);
      return true;
    } catch (error) {
      this.tablero.err(error);
      return false;
    }
  }

  /** Stores what was changed, noted and photographed. False when a photo didn't arrive: whoever wrote decides again. */
  private async guardar(): Promise<boolean> {
    const { _id: id, acciones } = this.caso();
    // Taken before the first wait, so that what is typed during the save is not mistaken for
    // saved.
    const [before, after, texto] = [this.stored(), this.ed(), this.nota()];
    const arrived = await Promise.all(this.enCamino());
    if (arrived.includes(false)) return false;
    // Read after the uploads, which add their addresses to the board as they arrive; taken earlier
    // the list would lack them.
    const adjuntos = [...this.fotos()];
    let nota = { texto, adjuntos };
    let now = before;
    // Reading does more than return the fields: it refreshes the state that the write compares
    // with, and empties the note if it is found in the history already. The write relies on this
    // having run before.
    const read = () =>
      this.operacion.caso(id).pipe(
        map(({ item }) => {
          // The note of the last press may stand there already: only its answer got lost.
          if (isUnsettled(before) && estaAnotado(item, nota, acciones)) nota = { texto: '', adjuntos: [] };
          now = gestionDe(item);
          return now;
        }),
      );
    const write = (gestion: Gestion): Observable<unknown> => {
      // If the last answer was lost, the note has proved to be stored and the fields are equal
      // too, nothing is left to send. A second request would only add another entry to the
      // history.
      const isStored = isUnsettled(before) && !nota.texto && !nota.adjuntos.length && same(now, conPlazo(gestion, now));
      // An emptied deadline is left out of the request instead of being sent as null.
      const { plazo, ...others } = gestion;
      return isStored ? of(null) : this.operacion.accion(id, { ...others, ...(plazo ? { plazo } : {}), ...nota });
    };
    await firstValueFrom(saveWhole({ record: id, read, before, after, write }));
    // This comes first: it recomputes the edited fields, keeping what was changed during the save.
    // Then an emptied deadline is filled in again with the stored one.
    this.stored.set(conPlazo(after, before));
    this.ed.update((ed) => conPlazo(ed, before));
    // Only the photos that were part of this save go away; one added meanwhile waits for the next.
    this.tablero.cambiarFotos(id, (fotos) => fotos.filter((url) => !adjuntos.includes(url)));
    // If the note was changed during the save, the newer text stays.
    if (this.tablero.notas.get(id) === texto) this.anotar('');
    return true;
  }

  protected guardarAccion(): void {
    const { _id: id } = this.caso();
    this.guardando.run(() => this.guardar(), {
      done: (saved) => {
        // A photo didn't arrive, and its message was already shown; everything stays as it was for
        // another try.
        if (!saved) return;
        this.tablero.ok('Gestión guardada');
        this.tablero.cambios.next(id);
      },
      failed: (error) => {
        this.tablero.falloEnCaso(id, error);
      },
    });
  }

  /** Something of the case itself was changed here and isn’t saved yet. */
  cambiada(): boolean {
    // An emptied deadline is filled in before comparing, so it doesn't count as a change, just as
    // it isn't saved as one.
    return !same(this.stored(), conPlazo(this.ed(), this.stored()));
  }

  protected cerrarCaso(): void {
    const { _id: id } = this.caso();
    const [causa, texto] = [this.causa(), this.solucion()];
    // Cause and solution are optional and left out when empty; whether the client was told is sent
    // either way.
    const body = { cliente_informado: this.informado(), ...(causa ? { causa } : {}), ...(texto ? { texto } : {}) };
    // Tells the failure handler that notes or changes were stored although the closing failed. It
    // turns true only after the save has succeeded, so a failed save leaves it false.
    let enParte = false;
    const close = async (): Promise<boolean> => {
      // A closed case takes nothing more: what waits here goes first.
      const waiting = this.cambiada() || this.nota().trim() || this.fotos().length || this.enCamino().length;
      // Without this stop the case would be closed while a photo is lacking.
      if (waiting && !(await this.guardar())) return false;
      enParte = !!waiting;
      await firstValueFrom(this.operacion.cerrarCaso(id, body));
      return true;
    };
    this.cerrando.run(close, {
      done: (closed) => {
        if (!closed) return;
        this.tablero.ok('Caso cerrado');
        this.causa.set(null);
        // The solution is cleared only if it is still the text that was sent.
        if (this.solucion() === texto) this.resolver('');
        this.informado.set(false);
        this.tablero.cambios.next(id);
      },
      failed: (error) => {
        this.tablero.falloEnCaso(id, error, enParte);
      },
    });
  }
}
