/*
 * Shows the attachments of a draft as a row of thumbnails with buttons to remove them. The list
 * comes in through an input and is never changed here: a click only emits what should go, and the
 * parent's new list redraws the row. Pictures and videos are previewed from their local URL, other
 * types get an icon.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Adjunto } from './adjunto';

/**
 * Keyed by the attachment's tipo; a type without an entry falls back to pi-file in icono.
 */
const ICONOS: Readonly<Record<string, string>> = { imagen: 'pi-image', gif: 'pi-image', video: 'pi-video', voz: 'pi-microphone' };

/** The files that leave with the next message. */
@Component({
  selector: 'mv-adjuntos-listos',
  template: `
    <div class="flex items-baseline gap-3 text-sm">
      <span class="flex-1" role="status">{{
        adjuntos().length === 1 ? '1 archivo listo para enviar' : adjuntos().length + ' archivos listos para enviar'
      }}</span>
      <button type="button" class="cursor-pointer font-medium text-primary hover:underline" (click)="quitar.emit(adjuntos())">
        Quitar todos
      </button>
    </div>
    <ul class="mt-1 flex gap-2 overflow-x-auto pt-2 pb-1">
      @for (adjunto of adjuntos(); track adjunto.id) {
        <li class="relative w-20 shrink-0 text-center text-xs" [title]="adjunto.nombre">
          <span class="grid h-16 place-items-center overflow-hidden rounded-lg bg-surface-100 dark:bg-surface-800">
            @switch (adjunto.tipo) {
              @case ('imagen') {
                <img alt="" class="h-full w-full object-cover" [src]="adjunto.urlLocal" />
              }
              @case ('gif') {
                <img alt="" class="h-full w-full object-cover" [src]="adjunto.urlLocal" />
              }
              @case ('video') {
                <video muted aria-label="Video" class="h-full w-full object-cover" [src]="adjunto.urlLocal"></video>
              }
              @default {
                <i class="pi {{ icono(adjunto) }} text-xl" aria-hidden="true"></i>
              }
            }
          </span>
          <span class="block truncate">{{ adjunto.nombre }}</span>
          <button
            type="button"
            class="absolute -top-2 -right-1 grid size-6 cursor-pointer place-items-center rounded-full bg-surface-700 text-white"
            [attr.aria-label]="'Quitar ' + adjunto.nombre"
            (click)="quitar.emit([adjunto])"
          >
            <i class="pi pi-times text-[0.6rem]" aria-hidden="true"></i>
          </button>
        </li>
      }
    </ul>
  `,
  host: { class: 'block min-w-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdjuntosListos {
  /**
   * Rows are tracked by id, so two attachments in the list must not share one.
   */
  readonly adjuntos = input.required<readonly Adjunto[]>();
  readonly quitar = output<readonly Adjunto[]>();
  /**
   * 'voz' gives pi-microphone, while 'documento' has no entry and gives pi-file.
   */
  protected readonly icono = ({ tipo }: Adjunto): string => ICONOS[tipo] ?? 'pi-file';
}
