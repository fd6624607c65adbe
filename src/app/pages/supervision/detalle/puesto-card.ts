/*
 * Prepares what the card of one inspected post shows. The post comes in as a signal input, and the
 * values drawn from it are computed, so a new record refreshes them without any hook. Weapon
 * states are merely read here: SerialesArma has to be provided by a component above, and somebody
 * there has to call its revisar, or the serial stays at "Sin validar". Pictures open in the viewer
 * passed in as visor, with the whole list that puestoPhotos gives.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { recordOf } from '@core/names/references';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Fotos } from '@shared/viewers/fotos';
import { NotaDeVoz } from '@shared/viewers/nota-de-voz';
import { VideoThumb } from '@shared/viewers/video-thumb';
import type { Visor } from '@shared/viewers/visor';
import {
  checklistKeys,
  chkLabel,
  chkStatus,
  Cumplimiento,
  guardaName,
  miraPersona,
  PuestoInspeccionado,
  supervisadoCargo,
  TIPOS_SUPERVISION,
  tipoSupervision,
} from '../supervision';
import { checklistDone, checklistTotal, mediosActivos, municion, puestoExtraPhotos, puestoPhotos, tamizajeDe } from './puesto';
import { EstadoSerial, SerialesArma } from './seriales-arma';

/**
 * Class names are written out whole because Tailwind finds them by scanning the source text; a
 * name glued together from pieces would get no CSS.
 */
const MARCAS: Readonly<Record<Cumplimiento, { icon: string; colores: string; borde: string }>> = {
  cumple: {
    icon: 'pi-check',
    colores: 'bg-green-100 text-green-800 dark:bg-green-400/15 dark:text-green-300',
    borde: 'border-l-green-500!',
  },
  nocumple: { icon: 'pi-times', colores: 'bg-red-100 text-red-800 dark:bg-red-400/15 dark:text-red-300', borde: 'border-l-red-500!' },
  otro: {
    icon: 'pi-question',
    colores: 'bg-surface-100 text-surface-700 dark:bg-surface-800 dark:text-surface-200',
    borde: 'border-l-surface-300 dark:border-l-surface-600',
  },
};

const GRIS = MARCAS.otro.colores;
const ROJO = MARCAS.nocumple.colores;

/**
 * Keyed by EstadoSerial, so a state added there does not compile until it has a text, an icon and
 * colours here.
 */
const SERIALES: Readonly<Record<EstadoSerial, { text: string; icon: string; colores: string }>> = {
  ok: { text: 'Coincide con inventario', icon: 'pi-check-circle', colores: MARCAS.cumple.colores },
  mismatch: { text: 'Inconsistencia reportada', icon: 'pi-exclamation-triangle', colores: ROJO },
  not_found: { text: 'Serial no existe en inventario', icon: 'pi-times-circle', colores: ROJO },
  loading: { text: 'Validando…', icon: 'pi-spin pi-spinner', colores: GRIS },
};
/**
 * Stands for an undefined state, which is why it is outside the record: no serial, one not looked
 * up yet, or one dropped after a lost connection.
 */
const SIN_VALIDAR = { text: 'Sin validar', icon: 'pi-question-circle', colores: GRIS };

/** One post of a supervisor's visit; what was not looked at there takes no room. */
@Component({
  selector: 'mv-puesto-card',
  imports: [CapitalizePipe, FechaPipe, Fotos, NotaDeVoz, VideoThumb],
  templateUrl: './puesto-card.html',
  styles: `
    @reference '../../../../styles.css';
    h5 {
      @apply mb-2 flex items-center gap-2 font-semibold text-surface-900 dark:text-surface-0;
    }
    blockquote {
      @apply border-l-4 border-surface-200 pl-3 wrap-anywhere whitespace-pre-line dark:border-surface-700;
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PuestoCard {
  readonly puesto = input.required<PuestoInspeccionado>();
  /** From 1. */
  readonly position = input.required<number>();
  /** Recorded at this post, as far as that is known. */
  readonly videosInSitu = input<readonly string[]>([]);
  readonly visor = input.required<Visor>();

  private readonly seriales = inject(SerialesArma);

  protected readonly tipo = computed(() => TIPOS_SUPERVISION[tipoSupervision(this.puesto())]);
  /**
   * Null when the post does not look at a person, or when neither name nor picture is known. The
   * picture taken at the visit's record comes first and the employee's own is the fallback; ||
   * also passes over an empty string.
   */
  protected readonly persona = computed(() => {
    const puesto = this.puesto();
    const foto = puesto.supervisado_avatar_url || recordOf(puesto.guarda_employee_id)?.foto_url || '';
    const nombre = guardaName(puesto);
    if (!miraPersona(puesto) || (!nombre && !foto)) return null;
    return { nombre, foto, rol: puesto.guarda_legacy_hint?.tipo || puesto.guarda_tipo || '', cargo: supervisadoCargo(puesto) };
  });
  /**
   * Questions without an answer are left out. The spread adds icon, colours and border to each
   * row: an answer that chkStatus rates as nocumple gets pi-times and the red classes.
   */
  protected readonly checklist = computed(() => {
    const puesto = this.puesto();
    return checklistKeys
      .filter((key) => puesto[key])
      .map((key) => ({
        label: chkLabel(key),
        respuesta: puesto[key] ?? '',
        foto: puesto[`${key}_foto_url`] ?? '',
        ...MARCAS[chkStatus(key, puesto[key])],
      }));
  });
  protected readonly medios = computed(() => mediosActivos(this.puesto()));
  /**
   * Reads a signal inside the service, so the tag goes from "Validando…" to the result by itself
   * when the answer arrives.
   */
  protected readonly serial = computed(() => {
    const estado = this.seriales.estado(this.puesto().arma_serial);
    return estado ? SERIALES[estado] : SIN_VALIDAR;
  });
  /**
   * A serial or an answer about ammunition is enough, so a record with arma empty and a serial
   * filled in still counts as having a weapon.
   */
  protected readonly tieneArma = computed(() => {
    const { arma, arma_serial, arma_municion } = this.puesto();
    return arma === 'si' || !!arma_serial || !!arma_municion;
  });
  protected readonly tamizaje = computed(() => tamizajeDe(this.puesto()));
  protected readonly otras = computed(() => puestoExtraPhotos(this.puesto()));

  protected readonly miraPersona = miraPersona;
  protected readonly municion = municion;
  protected readonly checklistDone = checklistDone;
  protected readonly checklistTotal = checklistTotal;

  /** Any picture of the post leads through all of them. */
  protected ver(foto: string | null | undefined): void {
    // The picture is found by its URL. One that is not in the list gives -1, which Math.max turns
    // into 0, so the viewer starts at the first picture.
    const fotos = puestoPhotos(this.puesto());
    this.visor().fotos(fotos, Math.max(0, fotos.indexOf(foto ?? '')));
  }
}
