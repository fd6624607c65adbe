/*
 * Brings together the tests, their form, the list of sendings and the two dialogs for sending a
 * test and viewing a result. `visita` is the source of both lists, and a change made through the
 * form reloads both. Saving goes through `prueba`, whose settings also cover the case that a
 * colleague edited the same test: the two sets of questions are merged and shown for another
 * decision. The dialogs get their subject through a signal of this class and are opened by a
 * second one.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { reasonOr } from '@core/api/refusals';
import { askedFirst } from '@core/forms/asked-first';
import { recordForm } from '@core/forms/record-form';
import { withChanges } from '@core/forms/save-whole';
import { ChangedMeanwhile } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { formatDateDmy } from '@core/spreadsheets/export-workbook';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { LIST_PAGE } from '@shared/page/list-page';
import { Placeholder } from '@shared/page/placeholder';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { mostrarAmbos } from '../cambiada-por-ambos';
import { EnvioPrueba, preguntasDeAmbos, pruebaNueva, PruebaSeleccion } from '../prueba';
import { tap } from 'rxjs';
import { TalentoComun } from '../talento-comun';
import { TalentoService } from '../talento-service';
import { EnviarPruebaDialog } from './enviar-prueba-dialog';
import { PreguntasCampos } from './preguntas-campos';
import { ResultadoDialog } from './resultado-dialog';

/** Multiple-choice tests, to whom they were sent and how these did. */
@Component({
  selector: 'mv-pruebas-tab',
  imports: [
    ...[LIST_PAGE, Button, CheckField, DecimalField, EmptyPanel, EnviarPruebaDialog, FailedPanel, Field, FormsModule, InputText],
    ...[Placeholder, PreguntasCampos, RecordDialog, ResultadoDialog, RowAction, Textarea],
  ],
  templateUrl: './pruebas-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PruebasTab {
  readonly visita = input.required<number>();

  private readonly talento = inject(TalentoService);
  /**
   * Has to be declared before `pruebas`, which reads `comun.err` while the fields are being
   * initialized.
   */
  protected readonly comun = inject(TalentoComun);

  protected readonly pruebas = latest({
    of: this.visita,
    keep: true,
    load: () => this.talento.pruebas(),
    onError: this.comun.err,
  });
  protected readonly lista = computed(() => this.pruebas.value()?.items ?? []);
  protected readonly envios = wholeList({
    of: this.visita,
    search: 'backend',
    size: 15,
    // The first argument comes from `visita` and only marks a new visit, so it is ignored; the
    // search text goes to the server.
    load: (_, { search }) => this.talento.envios(search),
  });

  /**
   * The service's functions are passed on bare, so they must keep working when called without the
   * service in front.
   */
  protected readonly prueba = recordForm<PruebaSeleccion>({
    blank: pruebaNueva,
    create: this.talento.crearPrueba,
    rows: this.talento.pruebas,
    update: this.talento.guardarPrueba,
    // `tap` hands the stored test on after `mostrarAmbos` has seen it. Using `this.prueba` within
    // its own initializer works because this function runs only later.
    stored: (id) =>
      this.talento.prueba(id).pipe(
        tap((stored) => {
          mostrarAmbos(this.prueba, stored, {
            editable: (prueba): Partial<PruebaSeleccion> => ({ ...prueba }),
            lista: 'preguntas',
            // The questions are spelled out after the spread so that they replace what
            // `withChanges` gives for them. If the form began with A and B, B was changed to B2
            // here and a colleague added C, the colleague's list A, B, C first loses B, then takes
            // in B2 at its place: A, B2, C.
            juntas: ({ suya, antes, mia }) => ({
              ...withChanges(suya, antes, mia),
              preguntas: preguntasDeAmbos(suya.preguntas ?? [], antes.preguntas ?? [], mia.preguntas ?? []),
            }),
          });
        }),
      ),
    // A question is its text, its options and which of them is right: half of each would be another question.
    together: [['preguntas']],
    asked: askedFirst<PruebaSeleccion>({ instrucciones: 'Instrucciones' }),
    created: ['Prueba guardada'],
    updated: ['Prueba guardada'],
    // A conflict gets its own words, as the form then holds both sets of questions and has to be
    // saved again; other errors show the server's reason where there is one.
    notSaved: (error) =>
      error instanceof ChangedMeanwhile
        ? ['Alguien cambió las preguntas mientras las editaba', 'Aquí están las suyas y las nuevas: revíselas y guarde de nuevo.']
        : ['Error', reasonOr(error, 'No se pudo completar')],
    changed: () => {
      this.pruebas.reload();
      this.envios.reload();
    },
  });

  protected readonly enviarOpen = signal(false);
  protected readonly enviada = signal<PruebaSeleccion | null>(null);
  protected readonly resultadoOpen = signal(false);
  protected readonly envioId = signal<string | null>(null);

  protected readonly fecha = formatDateDmy;

  /**
   * The test is set along with the opening, because the dialog copies its input only when it
   * becomes visible.
   */
  protected abrirEnvio(prueba: PruebaSeleccion): void {
    this.enviada.set(prueba);
    this.enviarOpen.set(true);
  }

  /**
   * Choosing the same sending again leaves `envioId` as it is; the change of `resultadoOpen` is
   * what makes the dialog read it anew.
   */
  protected verEnvio({ _id }: EnvioPrueba): void {
    this.envioId.set(_id);
    this.resultadoOpen.set(true);
  }
}
