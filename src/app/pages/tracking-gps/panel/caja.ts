/*
 * Draws the frame shared by the panel's lists: a header that toggles, the projected rows, and one
 * message when the count is 0. The message follows `state`: the empty text after an answer, a
 * failure text, or "Cargando…". What a refusal says replaces `fallo` and hides the retry button;
 * refusal() and press() come from Retry.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { LoadState } from '@core/lists/latest';
import { Retry } from '@shared/page/retry';

/** A box of the side panel that opens and closes, with how many there are. Empty means that an answer said so. */
@Component({
  selector: 'mv-caja-tracking',
  template: `
    <button type="button" class="caja-head" [attr.aria-expanded]="abierta()" (click)="abierta.set(!abierta())">
      <i class="pi {{ icono() }} es-{{ tono() }}" aria-hidden="true"></i>
      <span class="flex-1 text-left font-semibold">{{ titulo() }}</span>
      @if (state() === 'loaded' || count()) {
        <span class="cuenta es-{{ tono() }}">{{ count() }}</span>
      }
      <i class="pi text-xs {{ abierta() ? 'pi-chevron-down' : 'pi-chevron-right' }}" aria-hidden="true"></i>
    </button>
    @if (abierta()) {
      <div class="overflow-y-auto" [style.max-height.px]="alto()">
        <ng-content />
        @if (!count()) {
          <p class="px-3 pb-3 text-sm text-surface-500 dark:text-surface-400">
            @switch (state()) {
              @case ('loaded') {
                {{ vacio() }}
              }
              @case ('failed') {
                {{ refusal() || fallo() }}
                @if (!refusal()) {
                  <button type="button" class="cursor-pointer font-medium text-primary" (click)="press()">Reintentar</button>
                }
              }
              @default {
                Cargando…
              }
            }
          </p>
        }
      </div>
    }
  `,
  host: { class: 'caja' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CajaTracking extends Retry {
  readonly titulo = input.required<string>();
  readonly icono = input.required<string>();
  readonly tono = input<'rojo' | 'verde'>('verde');
  /**
   * Passed in because the box does not count the projected rows. A 0 shows in the header only once
   * `state` is 'loaded'; a 7 shows in any state.
   */
  readonly count = input.required<number>();
  readonly state = input.required<LoadState>();
  readonly vacio = input.required<string>();
  readonly fallo = input.required<string>();
  /** Beyond it the rows scroll (px). */
  readonly alto = input.required<number>();
  /**
   * Closing hides the rows, but Angular still creates projected content, so the parent keeps
   * rendering them.
   */
  readonly abierta = model(true);
}
