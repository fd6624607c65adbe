/*
 * Lets an operator load people from a spreadsheet into an organisation, showing beforehand what
 * the load would do. The shared carga object holds the chosen organisation, the mode, the sheet as
 * read and the current people and units; computed signals turn these into a plan and the plan into
 * summary lines. Uploading asks for confirmation unless people are only added, then sends the rows
 * and publishes the result through Organizacion. Each opening starts the load and the role afresh.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, model, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { extractErrorDetail } from '@core/api/http-errors';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { Aviso } from '@shared/page/aviso';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { Select } from 'primeng/select';
import { forkJoin, map } from 'rxjs';
import { DomusService } from '../domus-service';
import { palabrasDe } from '../empresa-domus';
import { Organizacion } from '../organizacion';
import { rolesDe, unidadesDe } from '../persona-domus';
import { etiquetaDe, topePersonas, topeUnidades } from '../unidad-domus';
import { personasDeHoja, TORRES_APARTE } from './archivo';
import { carga, MODOS } from './carga';
import { planearPersonas, resumir } from './plan';
import { Linea, lineas } from './resultado';
import { VistaCarga } from './vista-carga';

/**
 * Caps only the examples listed under a line; the counts in the text still cover all cases.
 */
const SHOWN_DETAILS = 10;

/** People with their units, from the client's own spreadsheet. */
@Component({
  selector: 'mv-carga-personas',
  imports: [Aviso, Field, Fluid, FormDialog, FormsModule, Select, SelectField, VistaCarga],
  templateUrl: './carga-personas-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CargaPersonasDialog {
  readonly visible = model(false);

  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly organizacion = inject(Organizacion);
  private readonly openings = new Openings();
  protected readonly importando = operation(this.openings);

  /**
   * The first function reads a sheet and answers null when it can't be used, the second fetches
   * what the organisation already has. The plan needs the results of both.
   */
  protected readonly carga = carga(
    (sheet) => {
      // A word means the sheet was refused and an object means it was read. The three words have
      // to be ruled out first, since only the object has filas.
      const leidas = personasDeHoja(sheet);
      if (leidas === 'vacio') {
        this.messages.warn('Archivo vacío', 'No se detectaron personas. Verifica que la primera fila tenga los encabezados.');
      } else if (leidas === 'encabezados') {
        const detail =
          'El archivo debe incluir al menos las columnas nombre y documento. El documento es obligatorio porque es el usuario con el que esa persona entra.';
        this.messages.error('Encabezados no reconocidos', detail, { life: 9000 });
      } else if (leidas === 'torres') {
        this.messages.error('Torres en otra columna', TORRES_APARTE, { life: 12_000 });
      } else if (!leidas.filas.length) {
        this.messages.warn('Sin filas válidas', 'No se detectaron personas con nombre y documento.');
      } else return leidas;
      // Each refusal ends here after its own message, so a sheet without usable rows never reaches
      // the plan.
      return null;
    },
    (empresa) =>
      forkJoin({
        personas: this.domus.personas(empresa).pipe(map(({ items }) => items ?? [])),
        unidades: this.domus.unidades(empresa).pipe(map(({ items }) => (items ?? []).map((unidad) => etiquetaDe(unidad).trim()))),
      }),
  );
  protected readonly modos = MODOS;
  /**
   * Sent with the whole load, so everyone in the file gets the same role.
   */
  protected readonly usersExcelRole = signal('domus_empleado');
  protected readonly roles = computed(() => rolesDe(this.carga.empresa()));
  protected readonly seg = computed(() => palabrasDe(this.carga.empresa()));
  protected readonly unidades = computed(() => this.seg().unidades.toLowerCase());

  /**
   * Empty until a sheet has been read, which also keeps the plan at null.
   */
  protected readonly usersExcelRows = computed(() => this.carga.leido()?.filas ?? []);
  protected readonly filas = computed(() =>
    this.usersExcelRows().map(({ nombres, apellidos, cedula, unidad, email }) =>
      [`${nombres} ${apellidos}`.trim(), cedula, unidad, email].filter(Boolean).join(' · '),
    ),
  );

  /**
   * Stays null until there are both rows and current data, since without the latter nobody could
   * be told apart as new or repeated. It reads the mode too, so switching modes plans again
   * without reading the file twice.
   */
  protected readonly usersExcelResumen = computed(() => {
    const [filas, actual] = [this.usersExcelRows(), this.carga.actual.value()];
    if (!filas.length || !actual) return null;
    const { cupos, hay } = actual;
    // Only an explicit false makes a person inactive; a missing activo counts as active. Unit
    // labels are trimmed here and in the list of current units, so stray spaces don't make one
    // unit look like two.
    const personas = hay.personas.map((persona) => ({
      cedula: persona.cedula,
      email: persona.email,
      esAdmin: persona.role === 'domus_admin',
      inactiva: persona.activo === false,
      unidades: unidadesDe(persona).map(({ label }) => label.trim()),
    }));
    const actualidad = { personas, unidades: hay.unidades, topeUnidades: topeUnidades(cupos), topePersonas: topePersonas(cupos) };
    return resumir(planearPersonas(filas, actualidad, this.carga.modo()));
  });

  /** Whom the load brings in, or else how many units it adds to those who are there. */
  protected readonly cargan = computed(() => {
    // The second number is a fallback and not an addend: 5 entering and 2 added units give 5,
    // while 0 and 2 give 2. Zero brings up the closing line that nothing would be loaded.
    const plan = this.usersExcelResumen();
    return plan ? plan.entran || plan.sumados : 0;
  });

  /**
   * Entries guarded by a count turn into 0 or false when it is zero, and lineas receives them
   * mixed with the real lines. A new line should follow the same pattern.
   */
  protected readonly lineas = computed<Linea[]>(() => {
    const plan = this.usersExcelResumen();
    if (!plan) return [];
    const unidades = this.unidades();
    const { agrupadas, repetidas, sumados, correosMalos, llenas, llenasTotal, sinCupoUnidad } = plan;
    // This count comes from the reading, because rows without a name or document are never handed
    // to the planner.
    const descartadas = this.carga.leido()?.descartadas ?? 0;
    return lineas([
      { tono: 'hecho', texto: `Entran ${plan.entran} personas.` },
      plan.unidadesNuevas && { tono: 'nota', texto: `Se crean ${plan.unidadesNuevas} ${unidades} que no existían.` },
      agrupadas && {
        tono: 'nota',
        texto:
          (agrupadas === 1 ? '1 fila corresponde' : `${agrupadas} filas corresponden`) +
          ` a personas que ya venían en el archivo: se agrupan como una sola con varias ${unidades}.`,
      },
      repetidas && {
        tono: 'nota',
        texto: `${repetidas} ya estaban cargadas.${sumados ? ` Se les suman ${sumados} ${unidades} nuevas.` : ''}`,
      },
      plan.retiradas && { tono: 'aviso', texto: `Se retiran ${plan.retiradas} personas de las actuales.` },
      plan.conCorreo && { tono: 'nota', texto: `${plan.conCorreo} traen correo: al terminar podrás enviarles la bienvenida.` },
      descartadas && { tono: 'aviso', texto: `${descartadas} filas se descartan por venir sin nombre o sin documento.` },
      correosMalos.length && {
        tono: 'aviso',
        texto:
          correosMalos.length === 1
            ? '1 correo está mal escrito y no se guarda (la persona sí entra).'
            : `${correosMalos.length} correos están mal escritos y no se guardan (la persona sí entra).`,
        detalles: correosMalos.slice(0, SHOWN_DETAILS),
      },
      llenasTotal && {
        tono: 'problema',
        texto: `${llenasTotal} quedan por fuera: esas ${unidades} ya llegan a ${topePersonas(this.carga.cupos())} personas.`,
        detalles: llenas.slice(0, SHOWN_DETAILS).map(({ unidad, personas }) => `${unidad} (+${personas})`),
      },
      plan.incompletas.length && {
        tono: 'aviso',
        texto: `Quien también venía en estas ${unidades} queda sin ellas, porque ya llegan a ${topePersonas(this.carga.cupos())} personas.`,
        detalles: [...new Set(plan.incompletas)].slice(0, SHOWN_DETAILS),
      },
      sinCupoUnidad.length && {
        tono: 'problema',
        texto: `${sinCupoUnidad.length} ${unidades} no se pueden crear: el ${this.seg().conjunto} llegó al tope de ${topeUnidades(this.carga.cupos())}.`,
        detalles: sinCupoUnidad.slice(0, SHOWN_DETAILS),
      },
      !this.cargan() && { tono: 'problema', texto: 'Así como está, este archivo no carga a nadie.' },
    ]);
  });

  constructor() {
    effect(() => {
      if (!this.visible()) return;
      // Only visible may trigger this effect. Signals read while opening would otherwise become
      // dependencies, and a later change to one of them would reset the form while someone is
      // using it.
      untracked(() => {
        this.openings.next();
        this.carga.abrir();
        this.usersExcelRole.set('domus_empleado');
      });
    });
  }

  protected async uploadUsersExcel(): Promise<void> {
    // Everything is taken before the question is awaited, so what gets sent is what was on screen
    // when the button was pressed, even if a signal changes meanwhile.
    const [de, leido, modo, role] = [this.carga.empresa(), this.carga.leido(), this.carga.modo(), this.usersExcelRole()];
    if (!de || !leido) return;
    // Adding removes nobody and skips the question; any other mode has to be confirmed.
    const sure =
      modo === 'agregar' ||
      (await this.questions.ask({
        header: 'Cargar las personas desde cero',
        message:
          'Se retiran todas las personas que hay hoy y queda solo lo que trae el archivo. Los administradores no se tocan, para que nadie se quede por fuera del sistema. ¿Seguimos?',
        icon: 'pi-exclamation-triangle',
        accept: 'Sí, cargar desde cero',
        reject: 'Cancelar',
        danger: true,
      }));
    if (!sure) return;
    // The rows go as they were read, not as the plan sorted them, so the preview doesn't filter
    // what is sent. An empty role is left out of the request altogether.
    this.importando.run(this.domus.importarPersonas(de._id, { items: leido.filas, ...(role ? { role } : {}), modo }), {
      done: (answer, here) => {
        // The flag guards only the closing of the dialog. The result and the change are published
        // either way, since the import has already happened.
        if (here) this.visible.set(false);
        // Those that were dropped here never reached the backend.
        this.organizacion.resultado.set({ de, personas: { ...answer, descartadas: (answer.descartadas ?? 0) + leido.descartadas } });
        this.organizacion.cambio(de._id);
      },
      // The dialog is not closed here, so the message appears over the form and the load can be
      // tried again.
      failed: (error) => {
        this.messages.error('No se importó', extractErrorDetail(error) || 'No fue posible importar las personas.', { life: 9000 });
      },
    });
  }
}
