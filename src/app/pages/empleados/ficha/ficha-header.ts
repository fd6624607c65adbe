/*
 * Draws the band from the record that Ficha holds and keeps no copy of its own. The labels are
 * computed signals over that record, so when Ficha takes a newer one after a save, the band
 * follows without a call from here, also under OnPush. Until a record is there the template draws
 * nothing, neither the pencil nor the cross. Control leaves in two ways: the pencil calls Ficha
 * directly, while the cross merely tells the parent.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { cargoLabel, centroCostoLabel, estadoEmpleado, nombreEmpleado } from '@company/empleado';
import type { Empleado } from '@company/empleado';
import { initialsOf } from '@core/names/initials';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';
import { Ficha } from './ficha';

/** The band over the file: who it is, the person's state, and the way to edit the record. */
@Component({
  selector: 'mv-ficha-header',
  imports: [Button, StateTag],
  template: `
    @if (ficha.empleado(); as empleado) {
      <div class="relative flex flex-wrap items-center gap-x-5 gap-y-3 bg-marca px-4 py-4 pr-14 text-white sm:px-6 sm:py-5 sm:pr-16">
        <div class="flex min-w-0 flex-1 basis-72 items-start gap-4 sm:items-center sm:gap-5">
          @if (empleado.foto_url) {
            <img [src]="empleado.foto_url" alt="" class="size-14 shrink-0 rounded-2xl object-cover sm:size-[76px]" />
          } @else {
            <span class="grid size-14 shrink-0 place-items-center rounded-2xl bg-white/12 text-xl font-bold sm:size-[76px] sm:text-2xl">{{
              iniciales()
            }}</span>
          }
          <div class="min-w-0">
            <p class="text-xs font-medium tracking-wider text-white/70 uppercase">
              <i class="pi pi-id-card mr-1.5 text-xs" aria-hidden="true"></i>Hoja de vida
            </p>
            <h2 class="mt-0.5 text-xl font-semibold tracking-tight" [id]="titleId()">{{ nombre() }}</h2>
            <p class="tabular mt-1 flex flex-wrap gap-x-4 gap-y-1 text-sm wrap-anywhere text-white/80">
              <span><i class="pi pi-id-card mr-1.5 text-xs" aria-hidden="true"></i>{{ empleado.cedula }}</span>
              @if (empleado.celular) {
                <span><i class="pi pi-phone mr-1.5 text-xs" aria-hidden="true"></i>{{ empleado.celular }}</span>
              }
              @if (empleado.email) {
                <span><i class="pi pi-envelope mr-1.5 text-xs" aria-hidden="true"></i>{{ empleado.email }}</span>
              }
            </p>
            <p class="mt-2 flex flex-wrap items-center gap-2 text-xs">
              @if (cargo()) {
                <span class="rounded-full bg-white/12 px-2.5 py-1">{{ cargo() }}</span>
              }
              @if (centroCosto()) {
                <span class="rounded-full bg-white/12 px-2.5 py-1" title="Centro de costo"
                  ><i class="pi pi-building mr-1.5 text-xs" aria-hidden="true"></i>{{ centroCosto() }}</span
                >
              }
              <mv-state-tag [estado]="estado()" />
            </p>
          </div>
        </div>
        <!-- On a phone the pencil alone, below the cross. -->
        <p-button
          class="max-sm:absolute max-sm:top-14 max-sm:right-3"
          label="Editar"
          icon="pi pi-pencil"
          severity="contrast"
          styleClass="border-white/30 bg-white/12 text-white hover:bg-white/20 max-sm:size-9 max-sm:p-0 max-sm:[&>.p-button-label]:sr-only"
          [disabled]="!ficha.canUpdate()"
          (onClick)="ficha.openEdit()"
        />
        <button
          type="button"
          class="absolute top-3 right-3 grid size-9 place-items-center rounded-full text-white/80 hover:bg-white/15 hover:text-white"
          aria-label="Cerrar"
          (click)="dismiss.emit()"
        >
          <i class="pi pi-times" aria-hidden="true"></i>
        </button>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FichaHeader {
  /** By this the dialog is named after the person. */
  readonly titleId = input<string | null>(null);
  /**
   * Sent by the cross. Nothing is closed or checked here, so the parent has to do both.
   */
  readonly dismiss = output();

  /**
   * Protected, as the template reads the record and the permission from it. The pencil stays
   * visible without the permission, but disabled.
   */
  protected readonly ficha = inject(Ficha);
  /**
   * An empty object stands in for a missing record, so the labels below need no null check. What
   * they make of it isn't seen, because the template shows them inside its check for a record.
   */
  private readonly empleado = computed<Partial<Empleado>>(() => this.ficha.empleado() ?? {});
  /**
   * Read by the template just where the record has no foto_url. As a computed is lazy, nothing is
   * worked out for a person with a picture.
   */
  protected readonly iniciales = computed(() => initialsOf([this.empleado().nombres, this.empleado().apellidos], ''));
  protected readonly nombre = computed(() => nombreEmpleado(this.empleado()));
  /**
   * An empty label leaves out its whole chip, as the template tests it first. The same goes for
   * the cost centre.
   */
  protected readonly cargo = computed(() => cargoLabel(this.empleado()));
  protected readonly centroCosto = computed(() => centroCostoLabel(this.empleado()));
  /**
   * Unlike the chips beside it, the state tag has no condition: whatever this gives for a missing
   * estado is shown.
   */
  protected readonly estado = computed(() => estadoEmpleado(this.empleado().estado));
}
