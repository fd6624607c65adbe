/*
 * Loads unit labels from the first column of a spreadsheet into an organisation, either adding to
 * its list or replacing it. The sheet as read and the current labels feed a plan that counts what
 * enters, repeats, leaves or exceeds the limit, and the summary lines are drawn from it. Uploading
 * needs that plan; replacing must also pass a check of the current data and a confirmation before
 * anything is sent. The outcome is published through Organizacion, which is also told of the
 * change.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, model, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { extractErrorDetail } from '@core/api/http-errors';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { Select } from 'primeng/select';
import { map } from 'rxjs';
import { DomusService } from '../domus-service';
import { palabrasDe } from '../empresa-domus';
import { Organizacion } from '../organizacion';
import { etiquetaDe, tipoInicial, tipoUnidadOptions, topeUnidades } from '../unidad-domus';
import { TORRES_APARTE, unidadesDeHoja } from './archivo';
import { carga, MODOS } from './carga';
import { planearUnidades } from './plan';
import { Linea, lineas } from './resultado';
import { VistaCarga } from './vista-carga';

/**
 * With 23 labels over the limit, 20 are listed and the remaining 3 are given as a number in mas.
 */
const SHOWN_LABELS = 20;

/** Units alone, from one column: to set an organisation up before the names are known. */
@Component({
  selector: 'mv-carga-unidades',
  imports: [Field, Fluid, FormDialog, FormsModule, Select, SelectField, VistaCarga],
  templateUrl: './carga-unidades-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CargaUnidadesDialog {
  readonly visible = model(false);

  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly organizacion = inject(Organizacion);
  private readonly openings = new Openings();
  protected readonly subiendo = operation(this.openings);

  /**
   * The existing labels are built and trimmed the same way as in the load of people, so they can
   * be compared with the trimmed cells of the sheet.
   */
  protected readonly carga = carga(
    (sheet) => {
      const leidas = unidadesDeHoja(sheet);
      if (leidas === 'torres') {
        this.messages.error('Torres en otra columna', TORRES_APARTE, { life: 12_000 });
        return null;
      }
      // An empty list is turned into null as well, so whatever is kept as read holds at least one
      // label.
      if (!leidas.length) this.messages.warn('Archivo vacío', 'No se detectaron unidades en la primera columna.');
      return leidas.length ? leidas : null;
    },
    (empresa) => this.domus.unidades(empresa).pipe(map(({ items }) => (items ?? []).map((unidad) => etiquetaDe(unidad).trim()))),
  );
  protected readonly modos = MODOS;
  /**
   * Null until the first opening, when it gets the initial type for the organisation.
   */
  protected readonly excelTipo = signal<string | null>(null);
  protected readonly tipos = computed(() => tipoUnidadOptions(this.carga.empresa()));
  protected readonly seg = computed(() => palabrasDe(this.carga.empresa()));
  protected readonly unidades = computed(() => this.seg().unidades.toLowerCase());

  protected readonly excelRows = computed(() => this.carga.leido() ?? []);
  private readonly tope = computed(() => topeUnidades(this.carga.cupos()));
  /**
   * Null means that nothing can be said yet, either for want of labels or of current data;
   * uploadExcel refuses to start in that state. A change of mode or limit makes a new plan.
   */
  protected readonly excelResumen = computed(() => {
    const [leidas, actual] = [this.excelRows(), this.carga.actual.value()];
    return leidas.length && actual ? planearUnidades(leidas, actual.hay, this.tope(), this.carga.modo()) : null;
  });
  /**
   * As long as there is no plan there are no lines, not even the one that says nothing would be
   * loaded.
   */
  protected readonly lineas = computed<Linea[]>(() => {
    const plan = this.excelResumen();
    if (!plan) return [];
    const { entran, repetidas, retiradas, fuera } = plan;
    return lineas([
      { tono: 'hecho', texto: `Entran ${entran.length}.` },
      repetidas && { tono: 'nota', texto: `${repetidas} ya existen y se saltan.` },
      retiradas && { tono: 'aviso', texto: `Se retiran ${retiradas} que no vienen en el archivo.` },
      fuera.length && {
        tono: 'problema',
        texto: `${fuera.length} quedan por fuera: el archivo pasa del tope de ${this.tope()}.`,
        detalles: fuera.slice(0, SHOWN_LABELS),
        mas: Math.max(0, fuera.length - SHOWN_LABELS),
      },
      !entran.length && { tono: 'problema', texto: 'Así como está, este archivo no carga nada.' },
    ]);
  });

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      // Keeps visible as the only trigger. If the organisation read below were tracked, choosing
      // another one would run the whole opening again.
      untracked(() => {
        this.openings.next();
        this.carga.abrir();
        this.excelTipo.set(tipoInicial(this.carga.empresa()));
      });
    });
  }

  /**
   * Answering false lets a failed check end in the same branch as a negative one, with the message
   * already shown.
   */
  private readonly noLeida = (error: unknown): false => {
    this.messages.error('No se cargó', extractErrorDetail(error) || 'No fue posible leer las unidades actuales.', { life: 9000 });
    return false;
  };

  protected async uploadExcel(): Promise<void> {
    // The const assertion makes this a tuple, so each name keeps its own type. The values are
    // fixed before the awaits below, and the counts in the question belong to the same plan that
    // is sent.
    const [de, plan, items, modo, tipo] = [
      this.carga.empresa(),
      this.excelResumen(),
      this.excelRows(),
      this.carga.modo(),
      this.excelTipo(),
    ] as const;
    if (!de || !plan) return;
    // Replacing removes units, so it goes on only when alDia resolves to something truthy. Adding
    // skips the check and its wait.
    if (modo === 'reemplazar' && !(await this.carga.alDia().catch(this.noLeida))) return;
    const sure =
      modo === 'agregar' ||
      (await this.questions.ask({
        header: 'Reemplazar la lista completa',
        message: `La lista quedará exactamente igual al archivo: entran ${plan.entran.length} y se retiran ${plan.retiradas} de las actuales. Las personas que vivían en una unidad retirada quedan sin unidad (no se borra a nadie) y el histórico de visitas y entregas se conserva. ¿Seguimos?`,
        icon: 'pi-exclamation-triangle',
        accept: 'Sí, reemplazar',
        reject: 'Cancelar',
        danger: true,
      }));
    if (!sure) return;
    // Adding sends the labels as read, repeats of existing units included. Replacing sends those
    // that enter followed by those over the limit, so the latter reach the backend too.
    this.subiendo.run(
      this.domus.subirUnidades(de._id, { items: modo === 'agregar' ? items : [...plan.entran, ...plan.fuera], tipo, modo }),
      {
        done: (unidades, here) => {
          // Closing depends on the flag, but the result and the change are published in any case,
          // because the units are already loaded.
          if (here) this.visible.set(false);
          this.organizacion.resultado.set({ de, unidades });
          this.organizacion.cambio(de._id);
        },
        failed: (error) => {
          this.messages.error('No se cargó', extractErrorDetail(error) || 'No fue posible cargar las unidades.', { life: 9000 });
        },
      },
    );
  }
}
