/*
 * Draws a card with one tile for each Registro, or a panel with a text when there are none. It
 * keeps no state of its own: the entries and the wording come in as inputs, and clicks on files go
 * straight to openStored. The optional fields of an entry decide which parts its tile gets, so the
 * functions that build the entries control the look without any switch here.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { openStored, webAddress } from '@core/files/stored-file';
import { EmptyPanel } from '@shared/page/empty-panel';
import { SectionCard } from '@shared/page/section-card';
import { Button } from 'primeng/button';
import type { Registro } from './registros-del-portal';

/** What a candidate filled in as a list: children, studies, jobs, references, documents. */
@Component({
  selector: 'mv-registros-list',
  imports: [Button, EmptyPanel, SectionCard],
  template: `
    <mv-section-card [title]="title() + ' (' + registros().length + ')'">
      @if (!registros().length) {
        <mv-empty-panel boxed [icon]="icon()" [text]="empty()" />
      }
      <ul class="space-y-3">
        @for (registro of registros(); track $index) {
          <li class="tile items-start">
            <div class="min-w-0 flex-1 wrap-anywhere">
              <p class="font-medium">
                {{ registro.titulo }}
                @if (registro.marca; as marca) {
                  <span class="ml-1 rounded-md px-2 py-0.5 text-xs font-semibold {{ marca.color }}">{{ marca.texto }}</span>
                }
              </p>
              @if (registro.contacto?.length) {
                <p class="tabular text-sm">
                  @for (numero of registro.contacto; track $index) {
                    @if (!$first) {
                      ·
                    }
                    <i class="pi {{ $first ? 'pi-mobile' : 'pi-phone' }} text-xs text-primary" aria-hidden="true"></i> {{ numero }}
                  }
                </p>
              }
              <p class="text-sm text-surface-500 dark:text-surface-400">
                @for (detalle of registro.detalles; track $index) {
                  @if (!$first) {
                    ·
                  }
                  <span [class]="detalle.fuerte ? 'font-semibold text-surface-700 dark:text-surface-200' : ''">{{ detalle.texto }}</span>
                }
              </p>
              @if (registro.parrafo) {
                <p class="mt-2 text-sm whitespace-pre-line">{{ registro.parrafo }}</p>
              }
              @if (registro.archivos; as archivos) {
                <p class="mt-2 flex flex-wrap gap-2 text-sm">
                  @for (archivo of archivos; track $index) {
                    <button type="button" class="chip cursor-pointer hover:text-primary" [title]="archivo" (click)="open(archivo)">
                      <i class="pi pi-paperclip mr-1 text-xs" aria-hidden="true"></i>Archivo {{ $index + 1 }}
                    </button>
                  } @empty {
                    <span class="text-xs text-surface-500 italic dark:text-surface-400">Sin archivos adjuntos</span>
                  }
                </p>
              }
            </div>
            @if (address(registro.abrir)) {
              <p-button
                label="Abrir"
                icon="pi pi-external-link"
                size="small"
                [outlined]="true"
                [ariaLabel]="'Abrir ' + registro.titulo"
                (onClick)="open(registro.abrir)"
              />
            }
          </li>
        }
      </ul>
    </mv-section-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegistrosList {
  /**
   * The number of entries is added behind it: 'Hijos' with two entries reads 'Hijos (2)'.
   */
  readonly title = input.required<string>();
  /**
   * Seen only in the panel for an empty list, together with the text below.
   */
  readonly icon = input.required<string>();
  readonly empty = input.required<string>();
  /**
   * Drawn in the order given and tracked by position, as entries have no id. In each one, archivos
   * left undefined hides the attachment line, whereas an empty array prints 'Sin archivos
   * adjuntos'; builders should choose between the two on purpose.
   */
  readonly registros = input.required<readonly Registro[]>();

  /**
   * A template reaches only members of its class, so the imported function is held in a field. The
   * attachment chips and the 'Abrir' button both call it with the address as stored in the entry.
   */
  protected readonly open = openStored;
  /**
   * Serves as a test only: the 'Abrir' button is drawn when this gives something for
   * registro.abrir, while the click passes on the stored value itself. Entries without abrir get
   * no button. The attachment chips are not put through this test.
   */
  protected readonly address = webAddress;
}
