/*
 * Loads, edits and stores the long text of instructions that guides the assistant. The answer read
 * by leido fills the instrucciones draft, the textarea patches that draft, and the counter, the
 * notice and the buttons are derived from it. Saving hands the draft a way to read the stored text
 * and a way to write the new one. Undoing reads the text again and starts the draft over. Each has
 * its own operation, so the screen can tell which of the two is running.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { askedFirst } from '@core/forms/asked-first';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { groupedNumber } from '@core/names/words';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { diFallo } from '../fallo';

/**
 * The same number is written out in the template's counter and in the warning of guardarPrompt;
 * all three have to change together.
 */
const TOPE = 30_000;
/**
 * 95% of the cap. The counter is highlighted from 28,501 characters on, while 28,500 still looks
 * normal.
 */
const CERCA_DEL_TOPE = 28_500;

interface Instrucciones {
  systemPrompt: string;
}
/**
 * Nothing stored yet, whether it comes as null or without systemPrompt, becomes an empty text. The
 * load, the undo and the read before a save all pass through here, so the draft is compared with
 * data of its own shape.
 */
const instruccionesDe = (leidas: Partial<Instrucciones> | null): Instrucciones => ({ systemPrompt: leidas?.systemPrompt ?? '' });

/** What the assistant reads before every reply. */
@Component({
  selector: 'mv-instrucciones-tab',
  imports: [Button, FailedPanel, FormsModule, Placeholder, Textarea],
  template: `
    @switch (leido.busy() || deshacer.busy() ? 'loading' : leido.state()) {
      @case ('failed') {
        <section class="card"><mv-failed-panel text="No fue posible cargar las instrucciones." [of]="leido" /></section>
      }
      @case ('loaded') {
        <p class="section-note">
          Aquí defines <b>la personalidad y las reglas</b>: quién es, en qué negocio trabaja, qué tono usa, qué puede y qué no, y cómo
          responde. Escríbelo en lenguaje natural, como si le explicaras a alguien nuevo cómo atender a tus clientes.
        </p>
        <section class="card p-5">
          <header class="mb-3 flex flex-wrap items-end gap-3">
            <div class="flex-1">
              <h2 class="text-base font-semibold text-surface-900 dark:text-surface-0">Instrucciones del asistente</h2>
              <p class="text-sm text-surface-600 dark:text-surface-400">Es lo que lee antes de cada respuesta.</p>
            </div>
            <span class="tabular text-sm {{ casiLleno() ? 'font-semibold text-amber-700 dark:text-amber-300' : '' }}"
              >{{ largo() }} / 30.000</span
            >
          </header>
          <textarea
            pTextarea
            class="w-full"
            rows="18"
            aria-label="Instrucciones del asistente"
            placeholder="Eres el asistente de Marovia. Respondes en español, con tono cercano y claro. Ayudas con…"
            [ngModel]="texto()"
            (ngModelChange)="instrucciones.patch({ systemPrompt: $event ?? '' })"
          ></textarea>
          @if (!texto().trim()) {
            <p class="notice">
              Sin instrucciones el asistente responde con lo genérico de la plataforma. Escribe al menos quién es y qué hace Marovia.
            </p>
          }
          <div class="mt-4 flex justify-end gap-2">
            <p-button label="Deshacer" severity="secondary" [text]="true" [disabled]="quieto()" (onClick)="recargar()" />
            <p-button
              icon="pi pi-check"
              [label]="guardar.busy() ? 'Guardando…' : 'Guardar instrucciones'"
              [disabled]="quieto()"
              (onClick)="guardarPrompt()"
            />
          </div>
        </section>
      }
      @default {
        <section class="card"><mv-placeholder /></section>
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstruccionesTab {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  /** Two versions of a long text can't be merged: who comes second decides, and knows of the first. */
  protected readonly instrucciones = draft<Instrucciones>({ asked: askedFirst<Instrucciones>({ systemPrompt: 'Instrucciones' }) });
  /**
   * The draft has no form before the first answer; the empty text lets the values derived from it
   * work meanwhile.
   */
  protected readonly texto = computed(() => this.instrucciones.form()?.systemPrompt ?? '');
  protected readonly guardar = operation();
  /**
   * While it runs the template shows the placeholder instead of the textarea, so nothing can be
   * typed that the answer would then replace.
   */
  protected readonly deshacer = operation();
  protected readonly leido = latest({
    load: () => this.api.prompt(),
    onAnswer: (respuesta) => {
      this.instrucciones.take(instruccionesDe(respuesta));
    },
    onError: (error) => {
      diFallo(this.messages, error);
    },
  });

  protected readonly largo = computed(() => groupedNumber(this.texto().length));
  protected readonly casiLleno = computed(() => this.texto().length > CERCA_DEL_TOPE);
  /**
   * Disables both buttons while a save or an undo is running, so the two can't overlap, and when
   * there is no change to store or to undo.
   */
  protected readonly quieto = (): boolean => this.guardar.busy() || this.deshacer.busy() || !this.instrucciones.isChanged();

  /** "Deshacer": as it is stored. What was typed stays where that can't be read, and nothing tries it again by itself. */
  protected recargar(): void {
    // Has its own operation instead of loading leido again: a failed leido would put the failure
    // panel in place of the textarea. Here a failure only gives a message and the draft is not
    // touched.
    this.deshacer.run(this.api.prompt(), {
      done: (respuesta) => {
        this.instrucciones.start(instruccionesDe(respuesta));
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }

  protected guardarPrompt(): void {
    // The textarea sets no limit of its own, so a longer text can be typed and is stopped here
    // before anything is sent. Exactly 30,000 characters pass.
    if (this.texto().length > TOPE) {
      this.messages.warn('Demasiado largo', 'El tope son 30.000 caracteres.');
      return;
    }
    const guardado = this.instrucciones.save({
      read: () => this.api.prompt().pipe(map(instruccionesDe)),
      write: (todo) => this.api.guardarPrompt(todo),
    });
    this.guardar.run(guardado, {
      done: () => {
        this.messages.success('Instrucciones guardadas', 'El asistente ya contesta con esto.');
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
