import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { extractErrorDetail } from '@core/api/http-errors';
import { saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { EmployeeSelect } from '@shared/controls/employee-select';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { Fluid } from 'primeng/fluid';
import { InputNumber } from 'primeng/inputnumber';
import { Select } from 'primeng/select';
import { catchError, firstValueFrom, map, of } from 'rxjs';
import { ChipTurno, COLOR_NOVEDAD, colorTurno } from './chip-turno';
import { EdicionPuesto, JUNTOS, Lista } from './edicion-puesto';
import { Patron, rutaTexto, Semana } from './programacion';
import { ProgramacionService } from './programacion-service';
import { configDe, cuadrillaDe, ESQUEMAS, fasesDe, FRANJAS, MiembroCuadrilla, patronesPara, personalDe } from './puesto';

/** What a client contracted for a post, and the crew that covers it. */
@Component({
  selector: 'mv-prog-puesto',
  imports: [
    ...[Button, Checkbox, ChipTurno, DayField, DIALOG, EmployeeSelect, Field, Fluid, FormsModule],
    ...[InputNumber, Placeholder, RowAction, Select],
  ],
  templateUrl: './prog-puesto-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgPuestoDialog {
  /** The post shown, or nothing: the dialog is closed. */
  readonly unId = model.required<string | null>();
  readonly puedeConfig = input(false);
  readonly periodo = input.required<string>();
  readonly patrones = input<readonly Patron[]>([]);
  readonly semanas = input<readonly Semana[]>([]);
  readonly cambiado = output();

  private readonly programacion = inject(ProgramacionService);
  private readonly messages = inject(Messages);

  /** Another one at each opening. */
  protected readonly edicion = computed(() => {
    const un_id = this.unId();
    return un_id ? new EdicionPuesto(un_id, this.periodo()) : null;
  });
  protected readonly datos = latest({
    of: this.edicion,
    load: ({ un_id, periodo }) => this.programacion.puesto(un_id, periodo),
    onAnswer: (detalle, edicion) => {
      edicion.tomar(detalle);
    },
    onError: (error) => {
      // After a save, what was typed meanwhile stays.
      if (!this.datos.value()) this.unId.set(null);
      this.messages.error('Error', extractErrorDetail(error, 'No se pudo abrir el puesto'));
    },
  });

  /** Who is chosen to be added, to either list. */
  protected readonly nuevo = linkedSignal<EdicionPuesto | null, Record<Lista, string | null>>({
    source: this.edicion,
    computation: () => ({ titulares: null, relevantes: null }),
  });

  protected readonly esquemas = opcionesDe(ESQUEMAS);
  protected readonly franjas = opcionesDe(FRANJAS);
  protected readonly fases = computed(() => fasesDe(this.datos.value()?.ciclo ?? []));
  protected readonly patronesPara = patronesPara;
  protected readonly rutaTexto = rutaTexto;
  protected readonly colorDia = (letra: string): string => (letra === 'D' || letra === 'N' ? colorTurno(letra) : COLOR_NOVEDAD);

  protected elegir(lista: Lista, employee_id: string | null): void {
    this.nuevo.update((nuevo) => ({ ...nuevo, [lista]: employee_id }));
  }

  protected agregar(lista: Lista): void {
    const edicion = this.edicion();
    const employee_id = this.nuevo()[lista];
    if (!edicion || !employee_id || edicion.tiene(lista, employee_id)) return;
    const puesto = this.datos.value()?.puesto.nombre ?? '';
    const busqueda = firstValueFrom(
      this.programacion.empleado(employee_id).pipe(
        map(({ nombres, apellidos, cedula }) => ({
          nombre: `${nombres ?? ''} ${apellidos ?? ''}`.trim(),
          cedula: cedula ?? '',
          ruta: [{ nombre: puesto }],
        })),
        catchError(() => of({ nombre: 'Empleado', cedula: '', ruta: [] })),
      ),
    ).then(({ ruta, ...persona }) => {
      edicion.buscando.delete(busqueda);
      const fila: MiembroCuadrilla =
        lista === 'titulares'
          ? { tipo: 'titular', employee_id, ...persona, posicion: null }
          : { tipo: 'relevante', employee_id, ...persona, ruta };
      edicion.agregar(lista, fila);
      if (edicion === this.edicion() && this.nuevo()[lista] === employee_id) this.elegir(lista, null);
    });
    edicion.buscando.add(busqueda);
  }

  protected guardarConfig(edicion: EdicionPuesto): void {
    const { un_id, periodo, antes } = edicion;
    const config = structuredClone(edicion.config());
    const save = saveWhole({
      ...JUNTOS,
      read: () => this.programacion.puesto(un_id, periodo).pipe(map((detalle) => configDe(detalle.config))),
      before: antes.config,
      after: config,
      write: (body) => this.programacion.guardarPuesto(un_id, { ...body, desde: body.desde || '', hasta: body.hasta || '' }),
    });
    edicion.guardando.run(save, {
      done: () => {
        edicion.guardado({ config });
        this.messages.success('Guardado');
        this.recargar(edicion);
      },
      failed: this.noGuardado,
    });
  }

  protected guardarCuadrilla(edicion: EdicionPuesto): void {
    const { un_id, periodo } = edicion;
    const save = async () => {
      // Whoever is still being looked up belongs to the crew as well.
      await Promise.all(edicion.buscando);
      const personal = edicion.personal();
      const answer = await firstValueFrom(
        saveWhole({
          keys: { titulares: 'employee_id' },
          read: () => this.programacion.puesto(un_id, periodo).pipe(map((detalle) => cuadrillaDe(personalDe(detalle), periodo))),
          before: cuadrillaDe(edicion.antes.personal, periodo),
          after: cuadrillaDe(personal, periodo),
          write: (body) => this.programacion.guardarCuadrilla(un_id, body),
        }),
      );
      return { personal, generado: answer?.generado };
    };
    edicion.guardando.run(save, {
      done: ({ personal, generado }) => {
        edicion.guardado({ personal });
        const detail = generado
          ? `Programado: ${generado.cubiertos} de ${generado.turnos} turnos cubiertos; ${generado.sin_cubrir} por cubrir.`
          : '';
        this.messages.success('Cuadrilla guardada', detail, { life: 7000 });
        this.recargar(edicion);
      },
      failed: this.noGuardado,
    });
  }

  private recargar(edicion: EdicionPuesto): void {
    if (edicion === this.edicion()) this.datos.reload();
    this.cambiado.emit();
  }

  private readonly noGuardado = (error: unknown): void => {
    this.messages.error('Error', extractErrorDetail(error, 'No se pudo guardar'));
  };
}
