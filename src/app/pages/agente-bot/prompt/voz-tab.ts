/*
 * Shows how much of each media capability the month has used, and lets a person choose when the
 * assistant answers by voice and with which voice. Usage, voices and company settings are three
 * separate reads. Only the company's answer feeds the voz draft, which guardarVoz later stores;
 * the other two supply the usage blocks and the options to choose from.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { groupedNumber } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { map } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { EmpresaAsistente, RespuestaVoz } from '../asistente';
import { diFallo } from '../fallo';
import { CapacidadMedia, opcionDeVoz, periodoLegible, tope100, usadoLegible } from './uso-media';

/**
 * The order here is the order of the blocks, and clave is the property under which the usage
 * answer holds each quota.
 */
const BLOQUES: readonly { clave: CapacidadMedia; titulo: string; explica: string; icono: string }[] = [
  { clave: 'stt', titulo: 'Entiende notas de voz', explica: 'Las transcribe y responde a lo que dijeron.', icono: 'pi-microphone' },
  { clave: 'ocr', titulo: 'Lee imágenes y PDF', explica: 'Lee el TEXTO; no describe fotos.', icono: 'pi-file-pdf' },
  { clave: 'tts', titulo: 'Contesta hablando', explica: 'Puede responder con una nota de voz.', icono: 'pi-volume-up' },
];

interface Voz {
  respuestaVoz: RespuestaVoz;
  vozAsistente?: string;
}
/**
 * Empty values count as missing: no choice becomes "nunca" and an empty voice becomes undefined.
 * The first load and the read before a save both use it, so "" and a missing voice don't look like
 * a change.
 */
const vozDe = ({ respuestaVoz, vozAsistente }: EmpresaAsistente): Voz => ({
  respuestaVoz: respuestaVoz || 'nunca',
  vozAsistente: vozAsistente || undefined,
});

/** What the assistant understands beyond text, and whether it speaks. */
@Component({
  selector: 'mv-voz-tab',
  imports: [Button, FailedPanel, Field, FormsModule, Placeholder, Select, SelectField],
  templateUrl: './voz-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VozTab {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);

  protected readonly uso = latest({ load: () => this.api.usoMedia() });
  protected readonly voces = latest({ load: () => this.api.voces() });
  /** Until it is read, nothing can be saved: "nunca" would be stored over the company's choice. */
  protected readonly empresa = latest({
    load: () => this.api.empresa(),
    // voz is declared further down, so this may only run once the fields are set up.
    onAnswer: (empresa) => {
      this.voz.take(vozDe(empresa));
    },
  });

  /**
   * A capability without a quota in the answer is left out: with only stt and tts there are two
   * blocks. Before the usage is read the list is empty.
   */
  protected readonly bloques = computed(() =>
    BLOQUES.flatMap((bloque) => {
      const cuota = this.uso.value()?.[bloque.clave];
      return cuota ? [{ ...bloque, cuota }] : [];
    }),
  );
  protected readonly periodo = computed(() => periodoLegible(this.uso.value()?.periodo));
  protected readonly tope100 = tope100;
  protected readonly numero = groupedNumber;
  protected readonly usado = usadoLegible;

  protected readonly voz = draft<Voz>();
  protected readonly opcionesVoz = [
    { label: 'Nunca — siempre por escrito', value: 'nunca' },
    { label: 'Solo a quien le habló por voz', value: 'si_hablan' },
    { label: 'Siempre que pueda', value: 'siempre' },
  ];
  /**
   * Neutral voices come first, then the company's own. Either list may be null, and both are
   * missing until the voices are read; then there are simply fewer options, or none.
   */
  protected readonly opcionesVoces = computed(() => {
    const { neutrales, propias } = this.voces.value() ?? {};
    return [...(neutrales ?? []), ...(propias ?? [])].map(opcionDeVoz);
  });
  protected readonly guardandoVoz = operation();

  protected guardarVoz(): void {
    const guardado = this.voz.save({
      read: () => this.api.empresa().pipe(map(vozDe)),
      // Sends just these two settings, not the whole company record. Without a chosen voice the
      // key is left out, so { respuestaVoz: 'siempre' } goes alone.
      write: ({ respuestaVoz, vozAsistente }) => this.api.guardarEmpresa({ respuestaVoz, ...(vozAsistente ? { vozAsistente } : {}) }),
    });
    this.guardandoVoz.run(guardado, {
      done: () => {
        this.messages.success('Guardado');
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
