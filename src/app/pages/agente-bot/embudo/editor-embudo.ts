import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { Openings } from '@core/forms/openings';
import { recordIn, saveWhole } from '@core/forms/save-whole';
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

interface CuerpoEmbudo {
  nombre?: string;
  estados: EtapaEmbudo[];
}

const cuerpoDe = ({ nombre, estados = [] }: Pick<Embudo, 'nombre' | 'estados'>): CuerpoEmbudo => ({
  ...(nombre.trim() ? { nombre: nombre.trim() } : {}),
  estados: limpiar(estados),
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
  protected readonly edNombre = signal('');
  protected readonly edEtapas = signal<readonly EtapaEmbudo[]>([]);
  /** The funnel as it was when the editor opened. */
  protected readonly embudo = signal<Embudo | null>(null);

  abrirEditor(): void {
    const embudo = this.tablero.embudoActual();
    if (!embudo) return;
    this.openings.next();
    this.embudo.set({ ...embudo, estados: this.tablero.etapas() });
    this.edNombre.set(embudo.nombre);
    this.edEtapas.set(this.tablero.etapas());
    this.dlgEditor.set(true);
  }

  protected ponerEtapa(place: number, cambio: Partial<EtapaEmbudo>): void {
    this.edEtapas.update((etapas) => etapas.map((etapa, index) => (index === place ? { ...etapa, ...cambio } : etapa)));
  }

  protected alternarRegla(place: number, regla: ReglaEtapa): void {
    const { [regla]: puesta, ...resto } = this.edEtapas()[place]?.reglas ?? {};
    this.ponerEtapa(place, { reglas: puesta ? resto : { ...resto, [regla]: true } });
  }

  protected agregarEtapa(): void {
    this.edEtapas.update((etapas) => [...etapas, etapaNueva(etapas.length)]);
  }

  protected quitarEtapa(place: number): void {
    this.edEtapas.update((etapas) => etapas.filter((_, index) => index !== place));
  }

  /** Changes places with the stage below. */
  protected intercambiar(place: number): void {
    this.edEtapas.update((etapas) => {
      const [arriba, abajo] = [etapas[place], etapas[place + 1]];
      return arriba && abajo ? etapas.with(place, abajo).with(place + 1, arriba) : etapas;
    });
  }

  private reparo(antes: Embudo): readonly [string, string] | null {
    const etapas = this.edEtapas();
    if (!etapas.length) return ['Sin etapas', 'Un embudo necesita al menos una etapa.'];
    if (etapas.some(({ nombre }) => !nombre.trim())) return ['Falta un nombre', 'Todas las etapas tienen que llamarse de algún modo.'];
    const usada = antes.estados?.find((una) => !etapas.some(({ _id }) => _id === una._id) && this.tablero.cuentaDe(una) > 0);
    if (!usada) return null;
    return ['Esa etapa tiene conversaciones', `«${usada.nombre}» tiene ${this.tablero.cuentaDe(usada)}. Muévelas antes de quitarla.`];
  }

  protected guardarEtapas(): void {
    const antes = this.embudo();
    if (!antes) return;
    const reparo = this.reparo(antes);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    // Stages travel whole: one that a colleague has added meanwhile stays. Their places are numbered afterwards.
    const sinOrden = ({ nombre, estados }: CuerpoEmbudo): CuerpoEmbudo => ({
      nombre,
      estados: estados.map(({ orden: _, ...etapa }) => etapa),
    });
    const guardado = saveWhole<CuerpoEmbudo, unknown>({
      record: antes.id,
      read: () => this.api.embudos().pipe(recordIn<Embudo>(antes.id, 'id'), map(enOrden), map(cuerpoDe), map(sinOrden)),
      before: sinOrden(cuerpoDe(antes)),
      after: sinOrden(cuerpoDe({ nombre: this.edNombre().trim() || antes.nombre, estados: [...this.edEtapas()] })),
      together: [['reglas']],
      write: ({ nombre, estados }) =>
        this.api.actualizarEmbudo(antes.id, { ...(this.edNombre().trim() ? { nombre } : {}), estados: limpiar(estados) }),
    });
    this.guardar.run(guardado, {
      done: (_, here) => {
        if (here) this.dlgEditor.set(false);
        this.messages.success('Etapas guardadas');
        void this.tablero.cargar();
      },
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

const enOrden = (embudo: Embudo): Embudo => ({
  ...embudo,
  estados: [...(embudo.estados ?? [])].sort((a, b) => (a.orden ?? 0) - (b.orden ?? 0)),
});
