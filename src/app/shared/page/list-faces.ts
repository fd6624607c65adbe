import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, contentChild, Directive, inject, input, output, TemplateRef } from '@angular/core';
import { Reading } from '@core/lists/failed-reads';
import { Face } from '@core/lists/list-face';
import { EmptyPanel } from './empty-panel';
import { FailedPanel } from './failed-panel';
import { Placeholder } from './placeholder';

/** The way on from a list without rows: `<p-button *mvEmpty label="Nueva entrada" />`. */
@Directive({ selector: '[mvEmpty]' })
export class ListEmpty {
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}

/**
 * The faces of a list. The rows stand in a template, so that they exist only when there are some:
 *
 *   <mv-list-faces [of]="lista" [face]="lista.face()" empty="Sin documentos registrados.">
 *     <ng-template> … rows … </ng-template>
 *     <p-button *mvEmpty label="Agregar documento" (onClick)="agregar()" />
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
        <mv-failed-panel [of]="of()" [text]="failed()" (retry)="retry.emit()" />
      }
      @case ('rows') {
        <ng-container [ngTemplateOutlet]="rows()" />
      }
      @default {
        @if (face() === 'hidden' && noMatch()) {
          <mv-empty-panel icon="pi-filter-slash" [text]="noMatch()" />
        } @else {
          <mv-empty-panel [icon]="icon()" [text]="empty()" [help]="emptyHelp()">
            <ng-container [ngTemplateOutlet]="wayOn() ?? ownWayOn()?.template ?? null" />
          </mv-empty-panel>
        }
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListFaces {
  /** What is read again by "Reintentar". */
  readonly of = input<Reading>();
  readonly face = input.required<Face>();
  /** What to do for a first answer, where a list waits for a question. */
  readonly idle = input('');
  readonly empty = input('Sin resultados');
  readonly emptyHelp = input('');
  /** Said where only search and filters leave nothing; without it, the same as for an empty list. */
  readonly noMatch = input('');
  readonly wayOn = input<TemplateRef<unknown>>();
  readonly icon = input('pi-inbox');
  readonly failed = input('No fue posible cargar la lista.');
  readonly placeholders = input(6);
  readonly retry = output();

  protected readonly rows = contentChild.required(TemplateRef);
  protected readonly ownWayOn = contentChild(ListEmpty);
}
