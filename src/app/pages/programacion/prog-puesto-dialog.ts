/*
 * Edits two halves of a post, what was contracted and the crew, and saves each on its own. Opening
 * a post creates an EdicionPuesto, which datos fills from the backend and which holds both what is
 * typed and what was last read. Both saves share that edit's busy state, read the post again for
 * saveWhole to compare with, and end in recargar, which warns about the half still unsaved,
 * reloads and tells the parent. A failed save changes nothing in the edit.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { extractErrorDetail } from '@core/api/http-errors';
import { saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { Placeholder } from '@shared/page/placeholder';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { Fluid } from 'primeng/fluid';
import { Select } from 'primeng/select';
import { firstValueFrom, map } from 'rxjs';
import { ChipTurno, COLOR_NOVEDAD, colorTurno } from './chip-turno';
import { EdicionPuesto, JUNTOS } from './edicion-puesto';
import { ListaCuadrilla } from './lista-cuadrilla';
import { Patron, Semana } from './programacion';
import { ProgramacionService } from './programacion-service';
import { configDe, cuadrillaDe, ESQUEMAS, FRANJAS, patronesPara, personalDe, sinRotacion } from './puesto';

/** What a client contracted for a post, and the crew that covers it. */
@Component({
  selector: 'mv-prog-puesto',
  imports: [
    ...[Button, Checkbox, ChipTurno, DayField, DIALOG, Field, Fluid, FormsModule],
    ...[NUMBER_FIELD, ListaCuadrilla, Placeholder, Select, SelectField],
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
  /** Rotations and weeks couldn't be read. */
  readonly sinCatalogos = input(false);
  readonly cambiado = output();
  /** Somebody looks for a rotation or a week. */
  readonly listaAbierta = output();

  private readonly programacion = inject(ProgramacionService);
  private readonly messages = inject(Messages);

  /** Another one at each opening. */
  protected readonly edicion = computed(() => {
    // The period is read here too, so another month under an open post also makes a new edit, and
    // datos loads for that one.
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

  protected readonly guardando = computed(() => !!this.edicion()?.guardando.busy());
  protected readonly sinGuardar = (): boolean => !!this.edicion()?.sinGuardar().length;
  protected readonly esquemas = opcionesDe(ESQUEMAS);
  protected readonly franjas = opcionesDe(FRANJAS);
  protected readonly patronesPara = patronesPara;
  /**
   * D and N get their shift colours; another letter of a cycle, such as X, gets the colour of a
   * novelty.
   */
  protected readonly colorDia = (letra: string): string => (letra === 'D' || letra === 'N' ? colorTurno(letra) : COLOR_NOVEDAD);

  protected guardarConfig(edicion: EdicionPuesto): void {
    const { un_id, periodo, antes } = edicion;
    // A copy, because the form can change while the save runs. The same copy is sent and then
    // noted as saved, so later typing still counts as unsaved.
    const config = structuredClone(edicion.config());
    const save = saveWhole({
      record: un_id,
      ...JUNTOS,
      // Goes through configDe because saveWhole has to compare it with before and after, which
      // have that shape.
      read: () => this.programacion.puesto(un_id, periodo).pipe(map((detalle) => configDe(detalle.config))),
      before: antes.config,
      after: config,
      // A date without a value is sent as empty text instead of null or undefined.
      write: (body) => this.programacion.guardarPuesto(un_id, { ...body, desde: body.desde || '', hasta: body.hasta || '' }),
    });
    edicion.guardando.run(save, {
      done: () => {
        // Has to come before recargar, which asks the edit what is unsaved and would otherwise
        // list the configuration just stored.
        edicion.guardado({ config });
        if (sinRotacion(config)) this.messages.warn('Guardado', 'El puesto no tiene turnos hasta que escoja una rotación.', { life: 9000 });
        else this.messages.success('Guardado');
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
      // Read after the wait above; taken earlier, it would lack the people whose lookup had not
      // finished.
      const personal = edicion.personal();
      const answer = await firstValueFrom(
        saveWhole({
          record: un_id,
          keys: { titulares: 'employee_id' },
          // The fresh answer passes through the same reduction to a crew for this period as before
          // and after, so that the three can be compared.
          read: () => this.programacion.puesto(un_id, periodo).pipe(map((detalle) => cuadrillaDe(personalDe(detalle), periodo))),
          before: cuadrillaDe(edicion.antes.personal, periodo),
          form: edicion.antes.personal,
          after: cuadrillaDe(personal, periodo),
          write: (body) => this.programacion.guardarCuadrilla(un_id, body),
        }),
      );
      // Hands on the crew that was sent, so that done marks that one as saved and not what the
      // form holds by then.
      return { personal, generado: answer.generado };
    };
    edicion.guardando.run(save, {
      done: ({ personal, generado }) => {
        edicion.guardado({ personal });
        // The answer may come without generado; the message then has no detail.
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
    // Asked before the reload, whose answer goes into this same edit through tomar.
    const faltan = edicion.sinGuardar();
    if (faltan.length) this.messages.warn('Quedó sin guardar', `Falta ${faltan.join('; ')}.`, { life: 9000, kept: true });
    // By the time a save ends, the dialog may be closed or show another post; then there is
    // nothing of this edit to read again. The parent hears of the change in either case, since the
    // backend has it.
    if (edicion === this.edicion()) this.datos.reload();
    this.cambiado.emit();
  }

  /**
   * An arrow function in a field, because it is passed to run by itself and still needs this.
   */
  private readonly noGuardado = (error: unknown): void => {
    this.messages.error('Error', extractErrorDetail(error, 'No se pudo guardar'));
  };
}
