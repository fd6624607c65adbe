/*
 * Edits the name and stages of the funnel on the board, and deletes it. `abrirEditor` copies the
 * funnel into a draft, and the stage methods change that draft alone. `guardarEtapas` checks it,
 * reads the funnel afresh, and writes the draft merged with what was read. Saving and deleting
 * share one operation, and both have the board load again afterwards.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { Openings } from '@core/forms/openings';
import { recordIn } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { opcionesDe } from '@core/names/words';
import { DIALOG } from '@shared/page/dialog';
import { RowAction } from '@shared/page/row-action';
import { Field } from '@shared/fields/field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { map } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { colorEtapa, Embudo, EtapaEmbudo, ReglaEtapa } from '../embudo';
import { COLORES_ETAPA, etapaNueva, limpiar, REGLAS_ETAPA, TIPOS_ETAPA } from './etapas';
import { motivoEmbudo, TableroEmbudo } from './tablero-embudo';

interface EdicionEmbudo {
  nombre: string;
  /** In their order, which is numbered when they are sent. */
  estados: EtapaEmbudo[];
}

/**
 * Sorts a copy, since `sort` would reorder the board's own array. `limpiar` brings the stages into
 * one shape, and their numbers are then dropped: in the draft only the place in the list counts.
 * The same function prepares the funnel read at saving, so both sides are compared in the same
 * form.
 */
const edicionDe = ({ nombre, estados = [] }: Embudo): EdicionEmbudo => ({
  nombre,
  estados: limpiar([...estados].sort((a, b) => (a.orden ?? 0) - (b.orden ?? 0))).map(({ orden: _, ...etapa }) => etapa),
});

/** Name and stages of the funnel on the board. */
@Component({
  selector: 'mv-editor-embudo',
  imports: [Button, DIALOG, Field, FormsModule, InputText, RowAction, Select],
  templateUrl: './editor-embudo.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorEmbudo {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly tablero = inject(TableroEmbudo);

  protected readonly tiposEtapa = opcionesDe(TIPOS_ETAPA);
  protected readonly colores = COLORES_ETAPA;
  protected readonly reglasPosibles = REGLAS_ETAPA;
  protected readonly colorEtapa = colorEtapa;

  private readonly openings = new Openings();
  protected readonly guardar = operation(this.openings);
  protected readonly dlgEditor = signal(false);
  /** Stages travel whole: one that a colleague has added meanwhile stays. */
  protected readonly edicion = draft<EdicionEmbudo>({ together: [['reglas']] });
  /** The funnel as it was when the editor opened. */
  protected readonly embudo = signal<Embudo | null>(null);

  abrirEditor(): void {
    const embudo = this.tablero.embudoActual();
    if (!embudo) return;
    this.openings.next();
    // Kept apart from the board's current funnel, so that saving and deleting keep to the one that
    // was opened.
    this.embudo.set(embudo);
    this.edicion.start(edicionDe(embudo));
    this.dlgEditor.set(true);
  }

  private cambiarEtapas(cambio: (etapas: EtapaEmbudo[]) => EtapaEmbudo[]): void {
    this.edicion.patch({ estados: cambio(this.edicion.form()?.estados ?? []) });
  }

  protected alternarRegla(etapa: EtapaEmbudo, regla: ReglaEtapa): void {
    // A rule that is off has no key at all, rather than false: switching `arrancaIA` on {} gives {
    // arrancaIA: true }, and switching it again gives {}. The stage object itself is changed,
    // which is why stages must not share their `reglas`.
    const { [regla]: puesta, ...resto } = etapa.reglas ?? {};
    etapa.reglas = puesta ? resto : { ...resto, [regla]: true };
  }

  protected agregarEtapa(): void {
    this.cambiarEtapas((etapas) => [...etapas, etapaNueva()]);
  }

  protected quitarEtapa(place: number): void {
    this.cambiarEtapas((etapas) => etapas.filter((_, index) => index !== place));
  }

  /** Changes places with the stage below. */
  protected intercambiar(place: number): void {
    this.cambiarEtapas((etapas) => {
      const [arriba, abajo] = [etapas[place], etapas[place + 1]];
      // `with` returns a new array, so the list in the draft is replaced and not altered. The last
      // stage has none below it, and the list comes back as it was.
      return arriba && abajo ? etapas.with(place, abajo).with(place + 1, arriba) : etapas;
    });
  }

  /**
   * Gives title and text of the first obstacle found, or null when the stages can be saved.
   */
  private reparo(antes: Embudo, etapas: readonly EtapaEmbudo[]): readonly [string, string] | null {
    if (!etapas.length) return ['Sin etapas', 'Un embudo necesita al menos una etapa.'];
    if (etapas.some(({ nombre }) => !nombre.trim())) return ['Falta un nombre', 'Todas las etapas tienen que llamarse de algún modo.'];
    // Stages are matched by `_id`, so a renamed or moved one does not count as removed. The funnel
    // as opened supplies the removed ones, the board their counts: a missing «Nuevo» with 23
    // conversations stops the save, one with 0 does not.
    const usada = antes.estados?.find((una) => !etapas.some(({ _id }) => _id === una._id) && this.tablero.cuentaDe(una) > 0);
    if (!usada) return null;
    return ['Esa etapa tiene conversaciones', `«${usada.nombre}» tiene ${this.tablero.cuentaDe(usada)}. Muévelas antes de quitarla.`];
  }

  protected guardarEtapas(): void {
    const [antes, edicion] = [this.embudo(), this.edicion.form()];
    // Both are needed: the id comes from the opened funnel, the content from the draft.
    if (!antes || !edicion) return;
    const reparo = this.reparo(antes, edicion.estados);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    const guardado = this.edicion.save({
      // The list of funnels is fetched again and the one with this id picked from it, so that
      // stages added by others since the opening are known before writing.
      read: () => this.api.embudos().pipe(recordIn<Embudo>(antes.id, 'id'), map(edicionDe)),
      // An empty name is not sent at all. The stages are numbered here, after the merge, because
      // those of a colleague can shift the places.
      write: ({ nombre, estados }) =>
        this.api.actualizarEmbudo(antes.id, { ...(nombre.trim() ? { nombre: nombre.trim() } : {}), estados: limpiar(estados) }),
    });
    this.guardar.run(guardado, {
      done: (_, here) => {
        // An answer that belongs to an earlier opening must not close the dialog that is open now.
        // The message and the new load follow in either case.
        if (here) this.dlgEditor.set(false);
        this.messages.success('Etapas guardadas');
        void this.tablero.cargar();
      },
      // The dialog stays open with the draft, so nothing typed is lost.
      failed: (error) => {
        this.messages.error('No se pudo guardar', motivoEmbudo(error));
      },
    });
  }

  protected async confirmarBorrarEmbudo(): Promise<void> {
    const embudo = this.embudo();
    if (!embudo) return;
    const seguro = await this.questions.ask({
      header: 'Eliminar el embudo',
      message: `Se elimina «${embudo.nombre}». No se puede si todavía tiene conversaciones abiertas.`,
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!seguro) return;
    this.guardar.run(this.api.borrarEmbudo(embudo.id), {
      done: (_, here) => {
        if (here) this.dlgEditor.set(false);
        // The deleted funnel must not stay chosen when the board loads again, so this comes before
        // `cargar`.
        this.tablero.embudoId.set(null);
        this.messages.success('Embudo eliminado');
        void this.tablero.cargar();
      },
      failed: (error) => {
        this.messages.error('No se pudo eliminar', motivoEmbudo(error));
        // Only the answer may have been lost.
        void this.tablero.cargar();
      },
    });
  }
}
