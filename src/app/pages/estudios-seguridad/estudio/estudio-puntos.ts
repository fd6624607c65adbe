/*
 * Lists the points of the open study in one card per section, with photos that open in a new tab
 * and, where riesgoDe gives a result for a vulnerable point, a tag with its risk. The study comes
 * from EstudioEditor and is regrouped when it changes there, while the catalogue behind the
 * wording comes from EstudiosStore. Adding and correcting go through the PuntoDialog at the foot
 * of the template; removing goes straight to the editor. While editor.ro() holds, the buttons for
 * all three are left out.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { webAddress } from '@core/files/stored-file';
import { RowAction } from '@shared/page/row-action';
import { SectionCard } from '@shared/page/section-card';
import { StateTag } from '@shared/page/state-tag';
import { Button } from 'primeng/button';
import { catDe, estDe, PuntoEstudio, riesgoDe, SECCIONES_PUNTOS } from '../estudio-seguridad';
import { EstudiosStore } from '../estudios-store';
import { EstudioEditor } from './estudio-editor';
import { PuntoDialog } from './punto-dialog';

/** What the visit found: accesses, security systems and weak spots. */
@Component({
  selector: 'mv-estudio-puntos',
  imports: [Button, PuntoDialog, RowAction, SectionCard, StateTag],
  template: `
    @for (seccion of secciones(); track seccion.tipo) {
      <mv-section-card class="card block p-5" [title]="seccion.titulo">
        @if (!editor.ro()) {
          <p-button
            label="Agregar"
            icon="pi pi-plus"
            size="small"
            [text]="true"
            [ariaLabel]="'Agregar a ' + seccion.titulo"
            (onClick)="dialogo.nuevo(seccion.tipo)"
          />
        }

        <ul class="divide-y divide-surface-200 dark:divide-surface-800">
          @for (punto of seccion.puntos; track punto._id) {
            <li class="flex items-start gap-3 py-3 first:pt-0 last:pb-0">
              @if (seccion.tipo === 'vulnerable' && riesgoDe(punto); as riesgo) {
                <mv-state-tag [title]="riesgo.banda.label" [estado]="{ label: riesgo.valor + '', severity: riesgo.banda.severity }" />
              }
              <div class="min-w-0 flex-1">
                <p>
                  <b class="font-semibold">{{ punto.nombre }}</b>
                  <span class="ml-2 text-surface-500 dark:text-surface-400">{{ detalles(punto) }}</span>
                </p>
                @if (punto.descripcion) {
                  <p class="whitespace-pre-line">{{ punto.descripcion }}</p>
                }
                @if (punto.recomendacion) {
                  <p class="whitespace-pre-line text-[#065F46] dark:text-emerald-300">Recomendación: {{ punto.recomendacion }}</p>
                }
                @if (punto.fotos?.length) {
                  <div class="mt-2 flex flex-wrap gap-2">
                    @for (foto of punto.fotos; track $index) {
                      <a target="_blank" rel="noopener" [href]="webAddress(foto)" [attr.aria-label]="'Ver foto ' + ($index + 1)">
                        <img class="size-16 rounded-lg object-cover" loading="lazy" alt="" [src]="foto" />
                      </a>
                    }
                  </div>
                }
              </div>
              @if (!editor.ro()) {
                <div class="flex shrink-0">
                  <button
                    mvRowAction="pi-pencil"
                    title="Editar"
                    [ariaLabel]="'Editar ' + punto.nombre"
                    (click)="dialogo.editar(punto)"
                  ></button>
                  <button
                    mvRowAction="pi-times"
                    title="Quitar"
                    danger
                    [ariaLabel]="'Quitar ' + punto.nombre"
                    (click)="editor.quitarPunto(punto)"
                  ></button>
                </div>
              }
            </li>
          } @empty {
            <li class="text-surface-500 dark:text-surface-400">Sin registros.</li>
          }
        </ul>
      </mv-section-card>
    }
    <mv-punto-dialog #dialogo />
  `,
  host: { class: 'block space-y-5' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EstudioPuntos {
  /**
   * PuntoDialog injects the same class: a point saved there shows up in this list only as long as
   * both get one instance.
   */
  protected readonly editor = inject(EstudioEditor);
  private readonly store = inject(EstudiosStore);

  /**
   * Sections without points stay in the result, so that their card can say "Sin registros." and
   * offer to add the first one. No open study, or one without puntos, counts as having no points.
   * A point whose tipo is not in SECCIONES_PUNTOS appears in no card.
   */
  protected readonly secciones = computed(() => {
    const puntos = this.editor.estudio()?.puntos ?? [];
    // Spreading each section into a new object leaves the shared SECCIONES_PUNTOS untouched. The
    // filter keeps the study's own order within a section.
    return SECCIONES_PUNTOS.map((seccion) => ({ ...seccion, puntos: puntos.filter(({ tipo }) => tipo === seccion.tipo) }));
  });

  /**
   * A template reaches only members of its class, hence these two fields for imported functions.
   */
  protected readonly riesgoDe = riesgoDe;
  protected readonly webAddress = webAddress;

  /**
   * Builds the grey text beside the name. The catalogue is read at each call, not kept, so the
   * wording follows what the store holds by then.
   */
  protected detalles(punto: PuntoEstudio): string {
    const catalogo = this.store.catalogo.value();
    const { tipo, ubicacion, probabilidad, impacto } = punto;
    // A mark not chosen yet shows as a dash: 3 and nothing give "probabilidad 3 × impacto —".
    // Other types get an empty string, which the filter below takes out.
    const riesgo = tipo === 'vulnerable' ? `probabilidad ${probabilidad ?? '—'} × impacto ${impacto ?? '—'}` : '';
    // Empty parts go before the join, or a point without a place would show two separators in a
    // row.
    return [catDe(catalogo, punto), ubicacion, estDe(catalogo, punto), riesgo].filter(Boolean).join(' · ');
  }
}
