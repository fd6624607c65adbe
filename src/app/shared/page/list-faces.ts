import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, contentChild, input, output, TemplateRef } from '@angular/core';
import { Face } from '@core/lists/list-face';
import { EmptyPanel } from './empty-panel';
import { FailedPanel } from './failed-panel';
import { Placeholder } from './placeholder';

/**
 * The faces of a list. The rows stand in a template, so that they exist only when there are some:
 *
 *   <mv-list-faces [face]="lista.face()" empty="Sin documentos registrados." (retry)="lista.retry()">
 *     <ng-template> … rows … </ng-template>
 *   </mv-list-faces>
 */
@Component({
  selector: 'mv-list-faces',
  imports: [NgTemplateOutlet, EmptyPanel, FailedPanel, Placeholder],
  template: `
    @switch (face()) {
      @case ('idle') {
        @if (idle()) {
          <mv-empty-panel icon="pi-search" [text]="idle()" />
        }
      }
      @case ('loading') {
        <mv-placeholder [rows]="placeholders()" />
      }
      @case ('failed') {
        <mv-failed-panel [text]="failed()" (retry)="retry.emit()" />
      }
      @case ('none') {
        <mv-empty-panel [icon]="icon()" [text]="empty()" [help]="emptyHelp()" />
      }
      @case ('rows') {
        <ng-container [ngTemplateOutlet]="rows()" />
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListFaces {
  readonly face = input.required<Face>();
  /** What to do for a first answer, where a list waits for a question. */
  readonly idle = input('');
  readonly empty = input('Sin resultados');
  readonly emptyHelp = input('');
  readonly icon = input('pi-inbox');
  readonly failed = input('No fue posible cargar la lista.');
  readonly placeholders = input(6);
  readonly retry = output();

  protected readonly rows = contentChild.required(TemplateRef);
}
