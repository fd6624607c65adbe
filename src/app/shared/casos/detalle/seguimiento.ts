/*
 * Shows the replies it is given and holds the draft of the next one in `texto`, a two-way model
 * that its parent can fill or empty. It sends nothing itself: `publicar` carries no text, so the
 * parent reads the draft from the model. The parent also calls `irAlFinal` when the thread has
 * grown.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { initialsOf } from '@core/names/initials';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { RespuestaSeguimiento, textoRespuesta } from '../caso';

/** The thread of replies to a case and, for who may reply, the place to write the next. */
@Component({
  selector: 'mv-seguimiento',
  imports: [Button, CapitalizePipe, FechaPipe, FormsModule, Textarea],
  templateUrl: './seguimiento.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Seguimiento {
  readonly respuestas = input.required<readonly RespuestaSeguimiento[]>();
  readonly puedeResponder = input(false);
  readonly publicando = input(false);
  readonly texto = model('');
  readonly publicar = output();

  private readonly injector = inject(Injector);
  private readonly hilo = viewChild.required<ElementRef<HTMLElement>>('hilo');

  protected readonly textoDe = textoRespuesta;
  /**
   * A draft of blanks alone counts as empty.
   */
  protected readonly vacio = computed(() => !this.texto().trim());
  /**
   * Takes the first two words at most: "Ana María Gil" hands over "Ana" and "María".
   */
  protected readonly initials = (nombre: string | null | undefined): string =>
    initialsOf((nombre ?? '').trim().split(/\s+/).slice(0, 2), 'US');

  /** Shows the newest entry, once it is drawn. */
  irAlFinal(): void {
    // Measured in the read phase, after the writes of that render, so the height includes the new
    // entry.
    const read = (): void => {
      const { nativeElement: box } = this.hilo();
      box.scrollTop = box.scrollHeight;
    };
    // Callers run in event and response callbacks, outside an injection context, hence the
    // explicit injector.
    afterNextRender({ read }, { injector: this.injector });
  }
}
