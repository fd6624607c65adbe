/*
 * Edits a week held by the parent: day switches, working hours and breaks each lead to a new
 * `Semana` in the `semana` model, which passes it back out. Changes to a single day go through
 * `cambiarDia`, while copying a day to the working week goes through `copiarA`. Nothing is stored
 * or checked for validity here; that is left to whoever owns the week.
 */
import { ChangeDetectionStrategy, Component, inject, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Messages } from '@core/messages/messages';
import { RowAction } from '@shared/page/row-action';
import { InputText } from 'primeng/inputtext';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { DiaHorario, RangoHorario } from './horario-atencion';
import { copiarA, nombreDia, Semana } from './semana';

type Clase = 'franjas' | 'pausas';

/**
 * Shared by all instances on the page, so that their ids don't collide.
 */
let editores = 0;

/** The days of a week with their hours and breaks: `<mv-editor-semana [(semana)]="semana" />` */
@Component({
  selector: 'mv-editor-semana',
  imports: [FormsModule, InputText, RowAction, ToggleSwitch],
  template: `
    @for (dia of semana().dias; track dia.dia) {
      @let nombre = nombreDia(dia.dia);
      <div class="flex flex-wrap items-start gap-x-4 gap-y-2 border-t border-surface-100 py-3 dark:border-surface-800">
        <div class="flex min-h-9 w-36 items-center gap-2.5 max-sm:w-full">
          <p-toggleswitch [inputId]="id + dia.dia" [ngModel]="dia.activo" (ngModelChange)="cambiarDia(dia, { activo: $event })" />
          <label class="font-medium" [for]="id + dia.dia">{{ nombre }}</label>
        </div>
        @if (dia.activo) {
          <div class="grid min-w-0 flex-1 gap-2 max-sm:basis-full">
            @if (!dia.franjas.length) {
              <p class="py-1.5 text-surface-600 dark:text-surface-300">Todo el día, sin horas</p>
            }
            @for (clase of clases; track clase.clave) {
              @for (rango of dia[clase.clave]; track $index) {
                <div
                  class="flex flex-wrap items-center gap-2 max-sm:gap-1.5 {{
                    clase.clave === 'pausas'
                      ? 'w-fit rounded-lg border border-dashed border-amber-500 px-2 py-1 text-amber-800 dark:text-amber-200'
                      : ''
                  }}"
                >
                  <span class="w-14 text-sm font-medium max-sm:w-full">{{ clase.titulo }}</span>
                  <input
                    pInputText
                    type="time"
                    class="!py-1.5 max-sm:!px-2"
                    [attr.aria-label]="'Desde, ' + nombre"
                    [ngModel]="rango.desde"
                    (ngModelChange)="ponerHora(dia, clase.clave, $index, { desde: $event })"
                    (click)="abrirReloj($event)"
                  />
                  <span>a</span>
                  <input
                    pInputText
                    type="time"
                    class="!py-1.5 max-sm:!px-2"
                    [attr.aria-label]="'Hasta, ' + nombre"
                    [ngModel]="rango.hasta"
                    (ngModelChange)="ponerHora(dia, clase.clave, $index, { hasta: $event })"
                    (click)="abrirReloj($event)"
                  />
                  <button mvRowAction="pi-times" class="!size-8" [title]="clase.quitar" (click)="quitar(dia, clase.clave, $index)"></button>
                </div>
              }
            }
          </div>
          <div class="flex gap-1.5">
            <button type="button" class="pill cursor-pointer" title="Otro tramo de atención en este día" (click)="agregarFranja(dia)">
              <i class="pi pi-plus mr-1 text-[0.6rem]" aria-hidden="true"></i>Franja
            </button>
            <button type="button" class="pill cursor-pointer" title="Un rato sin atender dentro del horario" (click)="agregarPausa(dia)">
              <i class="pi pi-plus mr-1 text-[0.6rem]" aria-hidden="true"></i>Pausa
            </button>
            <button type="button" class="pill cursor-pointer" title="Dejar de lunes a viernes igual que este día" (click)="copiar(dia)">
              Copiar a L-V
            </button>
          </div>
        } @else {
          <p class="flex-1 py-1.5 text-surface-600 dark:text-surface-400">Cerrado · este día no se reparte nada</p>
        }
      </div>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorSemana {
  /**
   * Replaced, not mutated: setting a new object is what makes the model emit `semanaChange`, on
   * which HorarioAgenteDialog relies to patch its draft.
   */
  readonly semana = model.required<Semana>();
  private readonly messages = inject(Messages);

  /**
   * The first editor gets "semana-1-", the second "semana-2-"; with the day appended, this ties a
   * label to its own switch even when two editors are open.
   */
  protected readonly id = `semana-${++editores}-`;
  protected readonly nombreDia = nombreDia;
  /**
   * `clave` is the name of the day's property that the template loops over, and `as const` keeps
   * it a literal type so that `dia[clase.clave]` compiles. The order here puts working hours above
   * breaks.
   */
  protected readonly clases = [
    { clave: 'franjas', titulo: 'Atiende', quitar: 'Quitar esta franja' },
    { clave: 'pausas', titulo: 'Pausa', quitar: 'Quitar esta pausa' },
  ] as const;

  /** Hours stay with a day that is switched off, for when it comes back. */
  protected cambiarDia(dia: DiaHorario, cambio: Partial<DiaHorario>): void {
    // Finds the day by its `dia` value, not by object identity, and leaves the other days as the
    // same objects. Fields missing from `cambio` keep their value.
    this.semana.update((semana) => ({
      ...semana,
      dias: semana.dias.map((otro) => (otro.dia === dia.dia ? { ...otro, ...cambio } : otro)),
    }));
  }

  protected ponerHora(dia: DiaHorario, clase: Clase, place: number, cambio: Partial<RangoHorario>): void {
    // Changes one end of one range: `{ hasta: '17:00' }` on 08:00 to 18:00 gives 08:00 to 17:00.
    // Whether the end comes after the start is not looked at here, so a half-finished entry can
    // stand while somebody types.
    this.cambiarDia(dia, { [clase]: dia[clase].map((rango, index) => (index === place ? { ...rango, ...cambio } : rango)) });
  }

  protected quitar(dia: DiaHorario, clase: Clase, place: number): void {
    // Ranges have no id, so the position identifies them. Removing the last working range leaves
    // the day switched on with an empty list, which the template shows as open all day, not as
    // closed.
    this.cambiarDia(dia, { [clase]: dia[clase].filter((_, index) => index !== place) });
  }

  protected agregarFranja(dia: DiaHorario): void {
    // On a day without ranges this first one narrows it from the whole day to 08:00 to 18:00.
    this.cambiarDia(dia, { franjas: [...dia.franjas, { desde: '08:00', hasta: '18:00' }] });
  }

  protected agregarPausa(dia: DiaHorario): void {
    // Kept apart from the working hours: a break is its own entry in `pausas` and does not split
    // the range around it.
    this.cambiarDia(dia, { pausas: [...dia.pausas, { desde: '12:00', hasta: '13:00' }] });
  }

  protected copiar(dia: DiaHorario): void {
    // Alters just the week in memory, hence the reminder to save in the message.
    this.semana.update((semana) => copiarA(semana, dia));
    this.messages.info('Copiado', 'De lunes a viernes quedaron igual. Revisa y guarda.');
  }

  /** The browser's own picker, where it has one. */
  protected abrirReloj(evento: Event): void {
    // `showPicker` is missing in older browsers, and where it exists it throws without a user
    // gesture or inside some cross-origin frames. Both end in the catch, and the input stays
    // usable.
    try {
      (evento.target as HTMLInputElement).showPicker();
    } catch {
      // The hour can be typed all the same.
    }
  }
}
