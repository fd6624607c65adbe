/*
 * Demonstrates a list that is loaded by period and a record opened from it in a sheet dialog. The
 * component provides RedDePrueba and makes ApiService an alias of that same instance, so the mood
 * picked in the select button governs what injects ApiService below this component. A row's button
 * runs abrir, which stores the row and opens the sheet; the tabs in it switch between pictures and
 * voice notes.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { LIST_PAGE } from '@shared/page/list-page';
import { PeriodList, periodRows } from '@shared/page/period-list';
import { SHEET_DIALOG } from '@shared/page/sheet-dialog';
import { SiteLines } from '@shared/page/site-lines';
import { ViewTabs } from '@shared/page/view-tabs';
import { Fotos } from '@shared/viewers/fotos';
import { NotaDeVoz } from '@shared/viewers/nota-de-voz';
import { VideoThumb } from '@shared/viewers/video-thumb';
import { Visor } from '@shared/viewers/visor';
import { Button } from 'primeng/button';
import { SelectButton } from 'primeng/selectbutton';
import { foto, VIDEO } from './muestras/muestras';
import { Animo, RedDePrueba } from './red-de-prueba';

/**
 * Must match by hand what RedDePrueba builds for '/un', because its list casts the answer without
 * checking the shape.
 */
interface Sitio {
  _id: string;
  nombre: string;
  codigo: string;
}

/** What comes from the field: a list that waits for a period, and a record as a sheet with its evidence. */
@Component({
  selector: 'mv-registros-section',
  imports: [
    ...[LIST_PAGE, SHEET_DIALOG, Button, Fotos, FormsModule, NotaDeVoz, PeriodList],
    ...[SelectButton, SiteLines, VideoThumb, ViewTabs, Visor],
  ],
  providers: [RedDePrueba, { provide: ApiService, useExisting: RedDePrueba }],
  template: `
    <p-selectbutton
      class="mb-4 block"
      ariaLabel="Cómo responde el servidor de los registros"
      size="small"
      optionLabel="label"
      optionValue="value"
      [options]="animos"
      [allowEmpty]="false"
      [(ngModel)]="red.animo"
    />
    <mv-period-list
      search="Buscar por nombre…"
      idle="Los registros se cargan según el período elegido."
      reload="Recargar"
      [list]="lista"
      (apply)="lista.ask($event)"
    >
      <mv-list-table empty="Sin registros" noMatch="Ningún registro coincide con la búsqueda." [sizes]="[20, 50, 100]">
        <tr *mvHead>
          <th mvSort="nombre">UN</th>
          <th>Registro</th>
        </tr>
        <tr *mvRow="let sitio of lista">
          <td><mv-site-lines direccion="Cl 5 # 38-25" ciudad="Cali" [nombre]="sitio.nombre" /></td>
          <td><p-button label="Ver" icon="pi pi-eye" size="small" [text]="true" (onClick)="abrir(sitio)" /></td>
        </tr>
      </mv-list-table>
    </mv-period-list>

    <mv-sheet-dialog label="Registro" [(visible)]="abierto">
      <ng-container *mvBand>
        <h2 class="pr-10 text-2xl font-semibold">{{ sitio()?.nombre }}</h2>
      </ng-container>
      <div *mvSheet class="space-y-4 p-6">
        <mv-view-tabs label="Registro" [tabs]="pestanas" [(selected)]="pestana" />
        @if (pestana() === 'fotos') {
          <mv-fotos [urls]="fotos" (abrir)="visor.fotos(fotos, $event)">
            <mv-video-thumb [url]="video" (open)="visor.videos([video])" />
          </mv-fotos>
        } @else {
          <mv-nota-de-voz url="/assets/sounds/sos-alarm.mp3" [segundos]="75" />
          <mv-nota-de-voz url="/assets/no-existe.mp3" />
        }
      </div>
      <p-button *mvFoot label="Cerrar" severity="secondary" [text]="true" (onClick)="abierto.set(false)" />
    </mv-sheet-dialog>
    <mv-visor #visor />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegistrosSection {
  /**
   * Injected under its own class to reach animo, which ApiService doesn't declare. The template
   * binds that signal two-way, so a choice takes effect without a handler.
   */
  protected readonly red = inject(RedDePrueba);
  /**
   * Offers three of the four moods; muda is left out.
   */
  protected readonly animos: { label: string; value: Animo }[] = [
    { label: 'Responde', value: 'normal' },
    { label: 'Lento y en desorden', value: 'lenta' },
    { label: 'Caído', value: 'caida' },
  ];

  /**
   * Rows come from '/un', where the sample backend makes 480 of them. The key nombre in sortBy has
   * to equal the mvSort name of the column header. Lower case keeps capitals from deciding the
   * order.
   */
  protected readonly lista = periodRows<Sitio>({
    path: '/un',
    // Only the name is given to the search, so codigo, though part of the row, can't be found by
    // typing it.
    search: ({ nombre }) => [nombre],
    sortBy: { nombre: ({ nombre }) => nombre.toLowerCase() },
  });

  protected readonly abierto = signal(false);
  /**
   * Null until a row is first opened, which is why the heading reads it with ?. and stays empty
   * before that.
   */
  protected readonly sitio = signal<Sitio | null>(null);
  /**
   * as const keeps the keys as literal types, so that the selected tab fits the signal pestana.
   * The template tests for 'fotos' and shows the voice notes for anything else; a third tab would
   * need its own branch there.
   */
  protected readonly pestanas = [
    { key: 'fotos' as const, label: 'Evidencias', icon: 'pi-images' },
    { key: 'voz' as const, label: 'Notas de voz', icon: 'pi-microphone' },
  ];
  /**
   * Lives outside the dialog and isn't reset by abrir, so the next record opens on the tab last
   * used.
   */
  protected readonly pestana = signal<'fotos' | 'voz'>('fotos');
  protected readonly fotos = [foto(1600, 1200, 'Entrada', 205), foto(900, 1600, 'Pasillo', 150), '/assets/no-existe.jpg'];
  protected readonly video = VIDEO;

  /**
   * The record is set before the sheet opens, so the sheet doesn't appear with the heading of the
   * previous one.
   */
  protected abrir(sitio: Sitio): void {
    this.sitio.set(sitio);
    this.abierto.set(true);
  }
}
