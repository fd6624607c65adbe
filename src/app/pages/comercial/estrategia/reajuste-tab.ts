/*
 * Previews a percentage rise of monthly prices, applies it to the marked concepts and can undo an
 * earlier one. The preview held in a signal is the contract: applying uses its percentage and
 * rounding, not the fields, and first calculates again to see whether the chosen prices still
 * match. Alongside each calculation the history is read anew, which reveals readjustments made
 * since it was last shown. Preview, apply and undo run through one shared operation, and their
 * failures end in a notice, after which apply and undo also refresh the history.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { counted, pesos } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { catchError, forkJoin, map, Observable, of, switchMap } from 'rxjs';
import { pct, PreviaReajuste, Reajuste } from '../estrategia';
import { EstrategiaService } from '../estrategia-service';
import { avisoDeFalla } from './avisos';

const REDONDEOS = [
  { value: 1, label: 'Redondear al peso' },
  { value: 100, label: 'Redondear a la centena' },
  { value: 1000, label: 'Redondear al millar' },
];

const conceptos = (cuantos: number): string => counted(cuantos, 'concepto', 'conceptos');

/** Raises what the clients pay each month: seen first, then applied, and the last time can be taken back. */
@Component({
  selector: 'mv-reajuste-tab',
  imports: [Button, FailedPanel, FechaPipe, FormsModule, InputText, Placeholder, Select, StateTag],
  templateUrl: './reajuste-tab.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReajusteTab {
  private readonly api = inject(EstrategiaService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);
  private readonly falla = avisoDeFalla();
  private readonly puedeBases = this.auth.hasPermission('comercial.bases');
  /**
   * Seeing the calculation takes the right to read billing, applying it the right to update
   * billing; both also need the one for commercial bases.
   */
  protected readonly puedePrevia = this.puedeBases && this.auth.hasPermission('facturacion.read');
  protected readonly puedeReajustar = this.puedeBases && this.auth.hasPermission('facturacion.update');

  protected readonly pct = pct;
  protected readonly redondeos = REDONDEOS;
  protected readonly porcentaje = signal('');
  protected readonly redondeo = signal(1);
  protected readonly nota = signal('');

  protected readonly previa = signal<PreviaReajuste | null>(null);
  /**
   * Ids of the ticked concepts. Each change puts a new Set in place, because a signal compares by
   * identity and would not notice one altered in place.
   */
  protected readonly marcados = signal<ReadonlySet<string>>(new Set());
  protected readonly historia = latest({
    load: this.api.reajustes,
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar los reajustes');
    },
  });
  protected readonly hechos = computed(() => this.historia.value()?.items ?? []);
  protected readonly guardando = operation();

  protected readonly conceptos = conceptos;
  protected readonly pesos = pesos;

  cargar(): void {
    this.historia.reload();
  }

  /** Reads the history again. Answers what was raised since it was shown: by a colleague, or by a press whose answer got lost. */
  private leerHistoria(): Observable<Reajuste | undefined> {
    // Taken before the request goes out, since its answer replaces the history compared with.
    // While no history has loaded this is undefined and nothing is reported as new; otherwise
    // every old entry would look like a fresh one. With r1 and r0 known, an answer of r2, r1, r0
    // yields r2.
    const conocidos = this.historia.value() && new Set(this.hechos().map(({ _id }) => _id));
    // A failed read becomes undefined instead of an error, so that the forkJoin calls that include
    // it depend on the calculation alone.
    return this.api.reajustes().pipe(
      map((historia) => {
        this.historia.change(() => historia);
        // An entry that is new but already undone is passed over, as it no longer affects the
        // prices.
        return conocidos && historia.items?.find(({ _id, deshecho_at }) => !deshecho_at && !conocidos.has(_id));
      }),
      catchError(() => of(undefined)),
    );
  }

  private avisar({ porcentaje, creado_por }: Reajuste, detalle: string): void {
    this.messages.warn(
      `Ya se hizo un reajuste del ${String(porcentaje).replace('.', ',')} %`,
      `Lo hizo ${creado_por || 'otra persona'}. ${detalle}`,
      {
        life: 12_000,
      },
    );
  }

  protected verPrevia(): void {
    // The field's text goes to the calculation as it was typed. Both reads must finish before done
    // runs, so the preview and the warning about a newer readjustment appear together.
    this.guardando.run(forkJoin({ previa: this.api.previa(this.porcentaje(), this.redondeo()), nuevo: this.leerHistoria() }), {
      done: ({ previa, nuevo }) => {
        this.previa.set(previa);
        // Only concepts whose price would change start marked: 100 to 109 is ticked, 0 to 0 is
        // not. Marks from an earlier preview are discarded.
        this.marcados.set(new Set(previa.items.filter(({ antes, despues }) => antes !== despues).map(({ id }) => id)));
        if (nuevo) this.avisar(nuevo, 'Los valores de hoy ya lo incluyen: otro subiría sobre ese.');
      },
      failed: (error) => {
        this.falla(error, 'No se pudo calcular');
      },
    });
  }

  protected marcar(id: string, marcado: boolean): void {
    this.marcados.update((marcados) => new Set(marcado ? [...marcados, id] : [...marcados].filter((otro) => otro !== id)));
  }

  protected async aplicar(): Promise<void> {
    // Kept in a constant because the question below waits for the user: what is confirmed and what
    // is sent must come from the same preview, even if the signal changes meanwhile.
    const previa = this.previa();
    if (!previa) return;
    // Starting from the preview's items keeps their order and gives the old and new price of each,
    // which the later comparison needs.
    const elegidos = previa.items.filter(({ id }) => this.marcados().has(id));
    if (!elegidos.length) {
      this.messages.warn('Marque al menos un concepto');
      return;
    }
    const seguro = await this.questions.ask({
      header: 'Aplicar el reajuste',
      icon: 'pi-percentage',
      message: [
        'Se va a cambiar el valor mensual de ',
        { bold: conceptos(elegidos.length) },
        ` de facturación (${previa.porcentaje} %). Los meses que falten por emitir toman los valores nuevos al volver a usar «Generar el mes»: si deben salir con los de hoy, emítalos antes. ¿Desea continuar?`,
      ],
      accept: 'Sí, aplicar',
      reject: 'Cancelar',
    });
    if (!seguro) return;
    this.guardando.run(this.aplicarSiSigueIgual(previa, elegidos), {
      done: ({ aplicados, cambiada, nuevo }) => {
        // A changed preview means that nothing was sent. It replaces the one on screen, and the
        // user has to confirm again against the new figures.
        if (cambiada) {
          this.previa.set(cambiada);
          // What stands at its new price already has been raised: the next press must not do it again.
          const subidos = new Set(elegidos.filter((uno) => cambiada.items.some(({ id, antes }) => id === uno.id && antes === uno.despues)));
          // For a concept seen as 100 to 109, a current price of 109 removes the mark, while a
          // current price of 105 keeps it for the user to look at. Concepts that were not chosen
          // before stay unmarked.
          this.marcados.set(new Set(elegidos.filter((uno) => !subidos.has(uno)).map(({ id }) => id)));
          const detalle = subidos.size ? 'Lo que ya subió quedó sin marcar.' : 'Revise cómo quedan ahora.';
          if (nuevo) this.avisar(nuevo, `Ahora no se aplicó nada más. ${detalle}`);
          else this.messages.warn('Los valores cambiaron', `No se aplicó nada. ${detalle}`, { life: 9000 });
          return;
        }
        this.messages.success('Reajuste aplicado', conceptos(aplicados));
        // Without a preview a further press of apply returns at once, so the next readjustment has
        // to start from a new calculation.
        this.previa.set(null);
        this.historia.reload();
      },
      failed: (error) => {
        // The failure is told first; the history then shows whether the request took effect, and a
        // second warning follows only if an unknown readjustment turns up.
        this.falla(error);
        // It may have been done all the same.
        this.leerHistoria().subscribe((nuevo) => {
          if (nuevo) this.avisar(nuevo, 'Puede ser el que acaba de pedir: revise los valores antes de aplicar otro.');
        });
      },
    });
  }

  /** Somebody else, or a first press whose answer was lost, may have raised them already: nobody's price rises twice. */
  private aplicarSiSigueIgual(
    { porcentaje, redondeo }: PreviaReajuste,
    elegidos: PreviaReajuste['items'],
  ): Observable<{ aplicados: number; cambiada?: PreviaReajuste; nuevo?: Reajuste }> {
    // Repeats the calculation with the values of the preview. The stored number goes back to the
    // comma form that people type, 9.125 as 9,125, so that it is read the same way as the first
    // time.
    return forkJoin({ previa: this.api.previa(String(porcentaje).replace('.', ','), redondeo), nuevo: this.leerHistoria() }).pipe(
      switchMap(({ previa: ahora, nuevo }) => {
        const actuales = new Map(ahora.items.map((uno) => [uno.id, uno]));
        // Both prices must match for each chosen concept. One that has vanished from the new
        // calculation gives undefined and counts as changed; changes in concepts that were not
        // chosen don't stop the rest.
        const igual = elegidos.every(({ id, antes, despues }) => {
          const actual = actuales.get(id);
          return actual?.antes === antes && actual.despues === despues;
        });
        if (!igual) return of({ aplicados: 0, cambiada: ahora, nuevo });
        // Only ids travel, not prices. The note is read here, at the moment of sending, whereas
        // percentage and rounding are those of the preview.
        const cuerpo = { porcentaje, redondeo, conceptos: elegidos.map(({ id }) => id), nota: this.nota() };
        return this.api.aplicar(cuerpo).pipe(map((answer) => ({ aplicados: answer.conceptos })));
      }),
    );
  }

  protected async deshacer({ _id }: Reajuste): Promise<void> {
    const seguro = await this.questions.ask({
      header: 'Deshacer el reajuste',
      icon: 'pi-undo',
      message: '¿Desea devolver los valores a como estaban antes de este reajuste? Los que se hayan editado después se dejan como están.',
      accept: 'Sí, deshacer',
      reject: 'Cancelar',
      danger: true,
    });
    if (!seguro) return;
    this.guardando.run(this.api.deshacer(_id), {
      done: ({ devueltos, sin_tocar }) => {
        // An answer without devueltos gives no detail at all, rather than the word undefined; a
        // missing sin_tocar reads as 0.
        this.messages.success('Reajuste deshecho', devueltos === undefined ? '' : `${devueltos} devueltos, ${sin_tocar ?? 0} sin tocar`);
        this.historia.reload();
      },
      failed: (error) => {
        this.falla(error);
        // A colleague was quicker, or only the answer got lost.
        this.historia.reload();
      },
    });
  }
}
