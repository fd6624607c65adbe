/*
 * Lists the saved routes and lets those with edit rights create, change and remove them in a
 * dialog. The rows come from the shared central object, while the record form talks to the service
 * for saving and removing and then has the central list reloaded. Control points are edited as
 * plain text, one a line, and turned into an array of lines on the way out. The same text is
 * checked while it is typed, and the reason why a line is no place stands at the field.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { recordForm } from '@core/forms/record-form';
import { recordIn } from '@core/forms/save-whole';
import { Field } from '@shared/fields/field';
import { Why } from '@shared/fields/why';
import { LIST_PAGE } from '@shared/page/list-page';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { CentralEscoltas } from './central-escoltas';
import { EscoltasService } from './escoltas-service';
import type { RutaEscolta } from './ruta-escolta';
import { lineasPuntos, puntoSinLugar, textoPuntos } from './servicio-escolta';

/** A route as it is edited, and as it is sent: with a line for each control point. */
interface RutaForm extends Partial<Omit<RutaEscolta, 'puntos'>> {
  /**
   * What the textarea edits. The points are derived from this text, so a change made to puntos
   * alone is lost at the next conversion.
   */
  puntos_txt: string;
  /**
   * Lags behind the text while somebody types; conLineas brings it up to date.
   */
  puntos: string[];
}

/**
 * Returns a copy and leaves its argument alone. Blank lines go before the points are numbered:
 * "Buga", an empty line and "3.76, -76.66" give "Buga" and, once readPlace accepts the numbers,
 * "Punto 2 | 3.76, -76.66".
 */
const conLineas = (ruta: RutaForm): RutaForm => ({ ...ruta, puntos: lineasPuntos(ruta.puntos_txt) });

/** Ways that are escorted again and again: an order takes its points from them. */
@Component({
  selector: 'mv-escoltas-rutas',
  imports: [Button, Field, Fluid, FormsModule, InputText, LIST_PAGE, RecordDialog, RowAction, Textarea, Why],
  template: `
    <section class="card">
      @if (central.puedeEditar) {
        <div class="flex justify-end p-3"><p-button label="Nueva ruta" icon="pi pi-plus" (onClick)="ruta.create()" /></div>
      }
      <mv-list-table
        label="Rutas guardadas"
        minWidth="40rem"
        icon="pi-map"
        empty="Sin rutas guardadas."
        failed="No fue posible cargar las rutas."
      >
        <tr *mvHead>
          <th>Ruta</th>
          <th>Cliente</th>
          <th>Puntos de control</th>
          <th class="w-24"><span class="sr-only">Acciones</span></th>
        </tr>
        <tr *mvRow="let fila of central.rutas">
          <td>
            <strong>{{ fila.nombre }}</strong>
            <div class="text-xs text-surface-500 dark:text-surface-400">{{ fila.origen }} → {{ fila.destino }}</div>
          </td>
          <td>{{ fila.cliente }}</td>
          <td class="tabular">{{ fila.puntos?.length ?? 0 }}</td>
          <td class="text-right whitespace-nowrap">
            @if (central.puedeEditar) {
              <button mvRowAction="pi-pencil" title="Editar" [ariaLabel]="'Editar ' + fila.nombre" (click)="ruta.edit(fila)"></button>
              <button
                mvRowAction="pi-trash"
                title="Quitar"
                danger
                [ariaLabel]="'Quitar ' + fila.nombre"
                (click)="ruta.remove(fila)"
              ></button>
            }
          </td>
        </tr>
      </mv-list-table>
    </section>

    <mv-record-dialog create="Nueva ruta" edit="Editar ruta" width="640px" quietEnter [of]="ruta">
      <ng-template>
        @let form = ruta.form();
        <p-fluid class="form-pairs">
          <mv-field label="Nombre"><input pInputText [(ngModel)]="form.nombre" /></mv-field>
          <mv-field label="Cliente"><input pInputText [(ngModel)]="form.cliente" /></mv-field>
          <mv-field label="Origen"><input pInputText [(ngModel)]="form.origen" /></mv-field>
          <mv-field label="Destino"><input pInputText [(ngModel)]="form.destino" /></mv-field>
          <mv-field class="sm:col-span-2" label="Puntos de control (uno por línea: «Nombre | lat, lng» o enlace de Google Maps)">
            <textarea pTextarea rows="6" [mvWhy]="puntoSinLugar(form.puntos_txt)" [(ngModel)]="form.puntos_txt"></textarea>
          </mv-field>
        </p-fluid>
      </ng-template>
    </mv-record-dialog>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RutasTab {
  /**
   * Stands above ruta, whose initializer reads it. The service's functions are handed over there
   * as bare references, so they must work without being called on the service.
   */
  private readonly escoltas = inject(EscoltasService);
  protected readonly central = inject(CentralEscoltas);
  /**
   * The template reaches only members of the class, hence this field. Just lines that end in
   * numbers are tested: a bare name or a map link contains letters and raises no complaint here.
   */
  protected readonly puntoSinLugar = puntoSinLugar;

  protected readonly ruta = recordForm<RutaEscolta, RutaForm>({
    blank: () => ({ puntos_txt: '', puntos: [] }),
    // Turns stored points into text: Buga with 3.9 and -76.3 becomes "Buga | 3.9, -76.3", and
    // without a latitude just "Buga". The empty puntos only satisfies the type, as conLineas fills
    // it at once. The result is a new object, so typing in the dialog does not alter the row in
    // the table.
    editable: (ruta) => conLineas({ ...ruta, puntos_txt: textoPuntos(ruta.puntos), puntos: [] }),
    body: conLineas,
    create: this.escoltas.crearRuta,
    rows: this.escoltas.rutas,
    update: this.escoltas.cambiarRuta,
    // Finds the route by its id among the list that the service returns.
    stored: (id) => this.escoltas.rutas().pipe(recordIn(id)),
    remove: this.escoltas.borrarRuta,
    question: ({ nombre }) => ({ header: 'Quitar ruta', message: `¿Quitar la ruta ${nombre}?`, accept: 'Quitar' }),
    created: ['Ruta guardada'],
    updated: ['Ruta guardada'],
    removed: ['Ruta quitada'],
    notSaved: { other: 'No se pudo completar', reason: true },
    notRemoved: { other: 'No se pudo completar', reason: true },
    // The table draws from central.rutas, which this form does not write to, so the list is asked
    // to load again.
    changed: () => {
      this.central.rutas.reload();
    },
  });
}
