import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, model, output, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { DIALOG, Leave } from '@shared/page/dialog';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';

/** Asks for the comment with which a shift report or an incident is closed. The page sends it and hides the dialog. */
@Component({
  selector: 'mv-cerrar-caso-dialog',
  imports: [FormsModule, Button, DIALOG, Textarea],
  templateUrl: './cerrar-caso-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CerrarCasoDialog {
  readonly visible = model(false);
  readonly tipo = input<'novedad' | 'incidencia'>('novedad');
  /** The page's request is under way. */
  readonly saving = input(false);
  readonly confirm = output<string>();

  protected readonly leaving = viewChild.required(Leave);
  protected readonly tipoLabel = computed(() => (this.tipo() === 'incidencia' ? 'incidencia' : 'novedad'));
  /** Each case begins with an empty comment. */
  protected readonly comentario = linkedSignal({ source: this.visible, computation: () => '' });

  protected onConfirm(): void {
    const comentario = this.comentario().trim();
    if (comentario) this.confirm.emit(comentario);
  }
}
