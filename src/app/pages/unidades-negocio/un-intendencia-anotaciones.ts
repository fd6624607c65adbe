/*
 * Shows the notes of one item, the newest first, and lets whoever may write add another. The host
 * passes the site, the item and the draft text. A save goes through UnService and hands the item
 * back through an output, so the list here changes only once the host passes that item in again.
 * When an answer got lost, the text is remembered, and the next try with the same text first looks
 * whether the note is already there.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { AnotacionElemento, Condicion, CONDICIONES, ElementoIntendencia } from '@company/unidad-negocio';
import { mayBeStored } from '@core/forms/lost-answers';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { catchError, map, Observable, of, switchMap } from 'rxjs';
import { UnService } from './un-service';

/**
 * Keyed by Condicion, so a condition added without a colour doesn't compile.
 */
const PUNTOS: Readonly<Record<Condicion, string>> = { bueno: 'bg-[#10b981]', regular: 'bg-[#f59e0b]', malo: 'bg-[#e63946]' };
const LONGEST = 2000;
/**
 * Counted after trimming, whereas LONGEST limits the raw text in the box.
 */
const SHORTEST = 3;

/**
 * Looks at own keys only, so that an inherited name such as "toString" doesn't pass for a
 * condition.
 */
const isKnown = (estado: string): estado is Condicion => Object.hasOwn(CONDICIONES, estado);

/** What happened to an item, the newest first. Notes are added one by one; nobody changes or deletes one. */
@Component({
  selector: 'mv-un-intendencia-anotaciones',
  imports: [Button, FechaPipe, FormsModule, Textarea],
  template: `
    @for (nota of lista(); track nota._id ?? $index) {
      <div class="flex gap-3 border-b border-surface-200 py-2.5 dark:border-surface-800">
        <span class="mt-1.5 size-2.5 shrink-0 rounded-full {{ punto(nota) }}" aria-hidden="true"></span>
        <div class="min-w-0 wrap-anywhere">
          <p class="whitespace-pre-line">{{ nota.texto }}</p>
          <p class="mt-0.5 text-xs text-surface-500 dark:text-surface-400">
            <i class="pi pi-user mr-1 text-xs" aria-hidden="true"></i>{{ nota.autor_nombre || 'Sin registrar' }} · {{ nota.fecha | mvDate }}
            @if (nota.estado_en_ese_momento; as estado) {
              · estaba {{ estadoLabel(estado).toLowerCase() }}
            }
          </p>
        </div>
      </div>
    } @empty {
      <p class="py-2 text-surface-500 italic dark:text-surface-400">Todavía no hay anotaciones de este elemento.</p>
    }

    @if (puedeEscribir() && !item()?._id) {
      <p class="notice">
        <i class="pi pi-info-circle" aria-hidden="true"></i>Guarda la hoja de vida para poder anotar sobre este elemento.
      </p>
    } @else if (puedeEscribir() && unId()) {
      <div class="mt-3">
        <textarea
          pTextarea
          class="w-full"
          rows="3"
          aria-label="Nueva anotación"
          placeholder="Qué pasó con este elemento: se dañó, se reemplazó, se envió a mantenimiento…"
          [maxlength]="LONGEST"
          [disabled]="guardando.busy()"
          [(ngModel)]="texto"
        ></textarea>
        <div class="mt-1.5 flex items-center justify-between gap-3">
          <span class="tabular text-xs text-surface-500 dark:text-surface-400">{{ texto().length }} / {{ LONGEST }}</span>
          <p-button
            type="button"
            size="small"
            icon="pi pi-check"
            label="Guardar anotación"
            [loading]="guardando.busy()"
            [disabled]="!ready()"
            (onClick)="guardar()"
          />
        </div>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnIntendenciaAnotaciones {
  readonly unId = input<string | null>();
  /**
   * An item without _id hasn't been stored yet: the template asks to save the record first,
   * because a note is posted under the item's id.
   */
  readonly item = input<ElementoIntendencia | null>();
  readonly puedeEscribir = input(false);
  /** The note that is being written: whoever shows the item keeps it until it is stored. */
  readonly texto = model('');
  /** The item with its new note. */
  readonly guardada = output<ElementoIntendencia>();

  private readonly un = inject(UnService);
  private readonly messages = inject(Messages);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly LONGEST = LONGEST;
  /**
   * Public, unlike the state around it, so a host can see that a save is under way.
   */
  readonly guardando = operation();
  /** Written by a try whose answer got lost: it may be there, and nobody could delete a second one. */
  private sinRespuesta = '';
  protected readonly ready = computed(() => this.texto().trim().length >= SHORTEST);
  protected readonly lista = computed(() => {
    // A note without a date counts as older than any dated one and ends up last.
    const instant = ({ fecha }: AnotacionElemento): number => (fecha ? Date.parse(fecha) : -Infinity);
    // Equal instants are compared first because -Infinity minus -Infinity is NaN, which is no
    // order. toSorted works on a copy, so the array of the host's item stays as it was.
    return (this.item()?.observaciones ?? []).toSorted((a, b) => (instant(a) === instant(b) ? 0 : instant(b) - instant(a)));
  });

  protected readonly estadoLabel = (estado: string): string => (isKnown(estado) ? CONDICIONES[estado].label : '—');

  protected punto({ estado_en_ese_momento }: AnotacionElemento): string {
    // A note without a state gets the green dot of "bueno"; a state that isn't in CONDICIONES gets
    // the grey one.
    const estado = estado_en_ese_momento ?? 'bueno';
    return isKnown(estado) ? PUNTOS[estado] : 'bg-[#cbd5e1]';
  }

  protected guardar(): void {
    // Read once at the start: the request and the failure handler below then speak of the same
    // trimmed text, whatever the signals hold by the time the answer comes.
    const [unId, itemId, texto] = [this.unId(), this.item()?._id, this.texto().trim()];
    if (!unId || !itemId || !this.ready()) return;
    this.guardando.run(this.anotar(unId, itemId, texto), {
      done: (item) => {
        // The dialog may be gone before the answer arrives, and an output can't emit once its
        // component is destroyed. The shared subject tells the list page instead, which reads its
        // rows again.
        if (this.destroyRef.destroyed) {
          this.un.anotada.next();
        } else {
          // Emptied only after success, so a failed note stays in the box for another try.
          this.texto.set('');
          // Undefined when the note was stored but the item could not be read back; there is
          // nothing to hand over then.
          if (item) this.guardada.emit(item);
        }
        this.messages.success('Anotación guardada', 'Queda registrada con tu nombre y la fecha.');
      },
      failed: (error) => {
        // Other failures leave the mark alone, so an earlier lost answer to the same text still
        // counts.
        if (mayBeStored(error)) this.sinRespuesta = texto;
        this.messages.failure('No se guardó', error, 'No fue posible guardar la anotación.');
      },
    });
  }

  /** Where the answer doesn't bring the notes along, they are read: a note that doesn't show is written twice. */
  private anotar(unId: string, itemId: string, texto: string): Observable<ElementoIntendencia | undefined> {
    // Nothing is requested until somebody subscribes. A failed read becomes undefined, because
    // after a successful post it must not make the stored note look like a failure.
    const stored = this.un.get(unId).pipe(
      map(({ item }) => item.intendencia?.find(({ _id }) => _id === itemId)),
      catchError(() => of(undefined)),
    );
    // The post's own answer is used only if it has both the id and the notes; otherwise the site
    // is read and the item looked up in it.
    const added = this.un
      .agregarObservacionIntendencia(unId, itemId, texto)
      .pipe(switchMap(({ item }) => (item?._id && item.observaciones ? of(item) : stored)));
    if (this.sinRespuesta !== texto) return added;
    const count = (item: ElementoIntendencia | null | undefined): number =>
      (item?.observaciones ?? []).filter((nota) => nota.texto === texto).length;
    // Counting lets the same text be written twice on purpose. With one such note on screen and
    // two in the site, the lost try was stored and its item is returned without posting; with one
    // in both, the note is posted.
    const shown = count(this.item());
    return stored.pipe(switchMap((item) => (count(item) > shown ? of(item) : added)));
  }
}
