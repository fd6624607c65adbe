import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { pdfInNewTab } from '@core/files/made-pdf';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Merging, same, saveWhole, withChanges } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { Placeholder } from '@shared/page/placeholder';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { catchError, map, Observable, of, switchMap, tap } from 'rxjs';
import { Evaluacion, EvaluacionAbierta, NotaEvaluacion, puntaje, TextosEvaluacion } from '../evaluacion';
import { TalentoComun } from '../talento-comun';
import { TalentoService } from '../talento-service';

/** What is written in a review. */
interface Escrito extends TextosEvaluacion {
  notas: NotaEvaluacion[];
}

const escritoDe = ({ notas, fortalezas, mejoras, compromisos }: Evaluacion): Escrito => ({
  notas: notas.map((nota) => ({ ...nota })),
  fortalezas: fortalezas ?? '',
  mejoras: mejoras ?? '',
  compromisos: compromisos ?? '',
});

/** Two people's notes are told apart by their criterion, and what both have written stays. */
const ESCRITO: Merging = { keys: { notas: 'criterio' }, written: ['comentario', 'fortalezas', 'mejoras', 'compromisos'] };

/** One review: notes from 1 to 5, what was good and what is to be better. Two people may write in it at once. */
@Component({
  selector: 'mv-evaluacion-dialog',
  imports: [Button, DIALOG, Field, FormsModule, InputText, Placeholder, Textarea],
  templateUrl: './evaluacion-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EvaluacionDialog {
  readonly visible = model(false);
  readonly evId = input<string | null>(null);
  /** Stored, or refused because a colleague was quicker. */
  readonly changed = output();

  private readonly talento = inject(TalentoService);
  private readonly messages = inject(Messages);
  protected readonly comun = inject(TalentoComun);
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);
  protected readonly printing = operation(this.openings);

  protected readonly ev = latest({
    wait: true,
    load: (id: string) => this.talento.evaluacion(id),
    onAnswer: (answer) => {
      this.fill(answer);
    },
    onError: (error) => {
      this.visible.set(false);
      this.ev.clear();
      this.comun.err(error);
    },
  });
  protected readonly form = signal<Escrito>({ notas: [], fortalezas: '', mejoras: '', compromisos: '' });
  /** As it came from the backend. */
  private antes = this.form();
  protected readonly cerrada = computed(() => this.ev.value()?.item.estado === 'cerrada');
  /** What is typed while a save is under way would be lost: the review is read again after it. */
  protected readonly fijo = computed(() => this.cerrada() || !this.comun.puedeEditar || this.saving.busy());

  /** Also what a colleague's closing has kept from being saved. */
  protected readonly sinGuardar = (): boolean => this.comun.puedeEditar && !!this.ev.value() && !same(this.antes, this.form());

  protected readonly calificaciones = [1, 2, 3, 4, 5];
  protected readonly textos = [
    { campo: 'fortalezas', label: 'Fortalezas' },
    { campo: 'mejoras', label: 'Aspectos por mejorar' },
    { campo: 'compromisos', label: 'Compromisos' },
  ] as const;
  protected readonly puntaje = (): string | number => puntaje(this.form().notas) ?? '—';
  protected readonly historia = computed(() =>
    (this.ev.value()?.historial ?? []).map(({ periodo, total }) => `${periodo} ${total ?? '—'}`).join(', '),
  );

  constructor() {
    effect(() => {
      const id = this.evId();
      if (!this.visible() || !id) return;
      untracked(() => {
        this.openings.next();
        this.ev.ask(id);
      });
    });
  }

  protected guardarEv(modo?: 'cerrada' | 'borrador'): void {
    const id = this.evId();
    if (!id) return;
    const save =
      modo === 'borrador'
        ? this.talento.guardarEvaluacion(id, { estado: modo })
        : saveWhole({
            record: id,
            read: () =>
              this.talento.evaluacion(id).pipe(
                // A colleague may have closed it meanwhile: then this dialog offers to reopen it.
                tap((answer) => {
                  if (id === this.evId()) this.ev.change(() => answer);
                }),
                map(({ item }) => escritoDe(item)),
              ),
            before: this.antes,
            after: this.form(),
            ...ESCRITO,
            write: (escrito) => this.talento.guardarEvaluacion(id, modo ? { ...escrito, estado: modo } : escrito),
          });
    const guardada = this.comoQueda(modo);
    // It is saved, whether or not it can be read again.
    const releida = (): Observable<EvaluacionAbierta | null> => this.talento.evaluacion(id).pipe(catchError(() => of(guardada)));
    const reread = save.pipe(switchMap(() => (modo === 'cerrada' ? of(null) : releida())));
    this.saving.run(reread, {
      done: (answer, here) => {
        this.comun.ok(modo === 'cerrada' ? 'Evaluación cerrada' : 'Guardado');
        this.changed.emit();
        if (!here) return;
        if (!answer) {
          this.visible.set(false);
          return;
        }
        const escrito = escritoDe(answer.item);
        // What was written before somebody else closed the review is still to be saved.
        const pendiente = modo === 'borrador' ? withChanges(escrito, this.antes, this.form(), { ...ESCRITO, record: id }) : escrito;
        this.ev.change(() => answer);
        this.fill(answer);
        this.form.set(pendiente);
      },
      failed: (error) => {
        this.comun.err(error);
        this.changed.emit();
      },
    });
  }

  private comoQueda(modo: 'cerrada' | 'borrador' | undefined): EvaluacionAbierta | null {
    const ev = this.ev.value();
    return ev ? { ...ev, item: { ...ev.item, ...(modo ? { estado: modo } : this.form()) } } : null;
  }

  protected pdfEv(): void {
    const id = this.evId();
    if (!id) return;
    this.printing.run(pdfInNewTab(this.talento.pdfEvaluacion(id), 'evaluacion.pdf'), {
      failed: () => {
        this.messages.error('No se pudo generar el PDF');
      },
    });
  }

  private fill({ item }: EvaluacionAbierta): void {
    this.antes = escritoDe(item);
    this.form.set(escritoDe(item));
  }
}
