/*
 * Registers the return of weapons from one delivery. Opening the dialog fills the form with
 * everything the delivery holds and asks for earlier returns; their answer then removes what has
 * already come back from the options and from the choice. Options, rounds and receivers are all
 * derived from the embedded delivery, while the signals below hold what the person has changed. On
 * confirmation the form becomes one request, and a refusal because a weapon was already returned
 * reloads the earlier returns so the person can go on with the rest.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorCode } from '@core/api/http-errors';
import { refusalText, Refusals } from '@core/api/refusals';
import { openStored } from '@core/files/stored-file';
import { uploadBatch } from '@core/files/upload-batch';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf, recordOf } from '@core/names/references';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { Checkbox } from 'primeng/checkbox';
import { Textarea } from 'primeng/textarea';
import type { ArchivoSubido } from '../arma';
import { ArmamentoCatalogos } from '../armamento-catalogos';
import { ArmamentoService } from '../armamento-service';
import { ArmaAsignacion, armasDevueltas, porFirmar } from '../asignacion';
import { ArmasField, MunicionField } from '../campos/armas-field';
import { ListaFallida } from '../campos/lista-fallida';
import { armaOpcion, Municion, municionDe, personaOpcion, soloNombre } from '../campos/opciones';
import { PersonaField, PersonasField } from '../campos/persona-field';
import { detalleDe } from '../detalle-de-rechazo';

/**
 * Both limits also appear in the messages for the person, so changing a number here changes the
 * text with it.
 */
const MAX_SOPORTES = 5;
const MAX_SOPORTE_MB = 15;

/**
 * Kept out of the refusal texts below because its message needs the number of the other acta, and
 * because it also triggers a reload.
 */
const YA_DEVUELTA = 'arma_ya_devuelta';
const REFUSALS: Refusals = {
  codes: {
    entrega_no_firmada: 'La entrega aún no está firmada por todos: no se puede devolver todavía.',
    arma_no_pertenece_a_entrega: 'Una de las armas seleccionadas no pertenece a esta entrega.',
    observaciones_requeridas_sin_firmas: 'Especifica el motivo de la devolución sin firmas (mínimo 10 caracteres).',
  },
  other: 'No fue posible registrar la devolución. Intenta de nuevo.',
};

/** Takes back weapons of a signed delivery: all that are still out, or some of them. */
@Component({
  selector: 'mv-devolucion-form-dialog',
  imports: [
    ...[ArmasField, Checkbox, Field, FormDialog, FormsModule, ListaFallida, MunicionField],
    ...[PersonaField, PersonasField, RowAction, Textarea],
  ],
  templateUrl: './devolucion-form-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DevolucionFormDialog {
  readonly visible = model(false);
  /** The delivery, with weapons, site and receivers embedded. */
  readonly entrega = input<ArmaAsignacion | null>(null);
  /**
   * Emitted after a failed attempt as well as a successful one, so a listener should take it as a
   * reason to read again, not as proof of a return.
   */
  readonly saved = output();

  private readonly armamento = inject(ArmamentoService);
  private readonly messages = inject(Messages);
  protected readonly catalogos = inject(ArmamentoCatalogos);
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);

  /**
   * Null while closed, so reopening the same delivery counts as a change and fills the form
   * afresh.
   */
  private readonly abierta = computed(() => (this.visible() ? this.entrega() : null));
  /** Until it answers, and when it can't, everything is offered; the backend refuses what came back before. */
  private readonly anteriores = latest({
    of: this.abierta,
    load: ({ un_id }) => this.armamento.listAsignaciones({ tipo: 'devolucion', limit: 200, un_id: idOf(un_id) }),
    onAnswer: () => {
      this.sincronizarArmas();
    },
  });
  /**
   * Empty until the earlier returns have been read, which leaves every weapon on offer meanwhile.
   */
  private readonly yaDevueltas = computed(() => armasDevueltas(this.entrega()?._id ?? '', this.anteriores.value()?.items ?? []));
  protected readonly yaDevueltasCount = computed(() => this.yaDevueltas().size);

  /**
   * The lines still out. Options and delivered rounds both derive from these, so a returned weapon
   * vanishes from both at once.
   */
  private readonly lineas = computed(() =>
    (this.entrega()?.armas ?? []).filter(({ arma_id }) => !this.yaDevueltas().has(idOf(arma_id) ?? '')),
  );
  /**
   * The id is written after the spread, so a weapon that brings no record along still gets an
   * option that can be chosen.
   */
  protected readonly armasOpts = computed(() =>
    this.lineas().map(({ arma_id }) => armaOpcion({ ...recordOf(arma_id), _id: idOf(arma_id) ?? '' })),
  );
  /**
   * Rounds handed over per weapon, used as the starting count of the return.
   */
  private readonly entregada = computed(
    () => new Map(this.lineas().map(({ arma_id, municion_cantidad }) => [idOf(arma_id), municion_cantidad])),
  );
  /**
   * A receiver without an embedded record is left out, since there would be no name to show.
   */
  protected readonly receptoresOpts = computed(() =>
    (this.entrega()?.recibe_employees ?? []).flatMap((persona) => recordOf(persona) ?? []).map(soloNombre),
  );
  protected readonly supervisoresOpts = computed(() => this.catalogos.aptos.items().map(personaOpcion));
  protected readonly unNombre = computed(() => capitalizeUnitName(recordOf(this.entrega()?.un_id)?.nombre) || '—');

  protected readonly armasIds = signal<readonly string[]>([]);
  /**
   * Counts by weapon id, for the chosen weapons. Null means that the person has cleared the field.
   */
  protected readonly armasMunicion = signal<Municion>({});
  protected readonly supervisorId = signal<string | null>(null);
  protected readonly receptoresIds = signal<readonly string[]>([]);
  protected readonly sinFirmas = signal(false);
  protected readonly observaciones = signal('');
  protected readonly soportes = signal<readonly ArchivoSubido[]>([]);

  protected readonly subida = uploadBatch({
    scope: 'armamento/devolucion-soporte',
    maxMb: MAX_SOPORTE_MB,
    openings: this.openings,
    // Read anew at each call, so files already added count: with 3 attached, 2 more fit.
    room: () => MAX_SOPORTES - this.soportes().length,
    stopAtFailure: true,
    add: ({ url, nombre, mime }) => {
      this.soportes.update((soportes) => [...soportes, { url, nombre, mime }]);
    },
    texts: {
      size: ({ name }) => ['Archivo muy grande', `${name}: máx ${MAX_SOPORTE_MB}MB.`],
      // Speaks only when no place is free; otherwise it gives undefined.
      full: (free) => (free ? undefined : ['Tope alcanzado', `Máximo ${MAX_SOPORTES} soportes por devolución.`]),
      failed: ['No se pudo subir', 'No pudimos subir el soporte. Intenta de nuevo.'],
    },
  });

  /**
   * Receivers or a reason: without signatures the trimmed remarks need 10 characters, so ten
   * blanks don't count; with signatures at least one receiver must be chosen. A delivery, a weapon
   * and a supervisor are needed either way.
   */
  protected readonly valido = computed(() => {
    if (!this.entrega() || !this.armasIds().length || !this.supervisorId()) return false;
    return this.sinFirmas() ? this.observaciones().trim().length >= 10 : this.receptoresIds().length > 0;
  });

  protected readonly abrir = openStored;
  protected readonly fileIcon = ({ mime, nombre }: ArchivoSubido): string =>
    `${mime} ${nombre}`.toLowerCase().includes('pdf') ? 'pi-file-pdf' : 'pi-image';

  constructor() {
    effect(() => {
      if (!this.abierta()) return;
      // Prefilling reads the options, which change when the earlier returns arrive. Tracked, that
      // answer would run the effect again and wipe what the person had entered by then.
      untracked(() => {
        this.prefill();
      });
    });
  }

  protected onArmasChange(ids: readonly string[]): void {
    this.armasIds.set(ids);
    // Typed counts survive a change in the choice. With 4 delivered and 2 typed, the weapon keeps
    // 2 while it stays chosen; taken out and chosen again, it starts from 4.
    this.armasMunicion.update((municion) => municionDe(ids, municion, (id) => this.entregada().get(id)));
  }

  protected onMunicion({ id, cantidad }: { id: string; cantidad: number | null }): void {
    this.armasMunicion.update((municion) => ({ ...municion, [id]: cantidad }));
  }

  protected removeSoporte(soporte: ArchivoSubido): void {
    // Compared by identity, so another file with the same name stays.
    this.soportes.update((soportes) => soportes.filter((other) => other !== soporte));
  }

  protected confirmar(): void {
    const [entrega, entrega_employee_id] = [this.entrega(), this.supervisorId()];
    // The first two checks repeat part of valido so that TypeScript knows both values are there.
    if (!entrega || !entrega_employee_id || !this.valido()) return;
    const observaciones = this.observaciones().trim();
    const body = {
      entrega_employee_id,
      recibe_employees: this.sinFirmas() ? [] : [...this.receptoresIds()],
      armas: this.armasIds().map((arma_id) => ({ arma_id, municion_cantidad: this.armasMunicion()[arma_id] ?? 0 })),
      ...(observaciones && { observaciones }),
      aceptar_sin_firmas: this.sinFirmas(),
      adjuntos_devolucion: this.soportes().map(({ url }) => url),
    };
    // Messages and saved go out in either case; whatever touches the dialog itself waits for here.
    this.saving.run(this.armamento.crearDevolucion(entrega._id, body), {
      done: ({ item }, here) => {
        this.messages.success('Devolución registrada', porFirmar(item));
        this.saved.emit();
        if (here) this.visible.set(false);
      },
      failed: (error, here) => {
        this.messages.error('Error', motivoDe(error));
        // Somebody else was faster, or only the answer got lost: what is left can be returned from here.
        if (here && errorCode(error) === YA_DEVUELTA) this.anteriores.reload();
        this.saved.emit();
      },
    });
  }

  /** Everything that is out comes back, from those who got it, until somebody says otherwise. */
  private prefill(): void {
    // Uploads and saving both work with these openings, so the new one is announced before the
    // fields are reset.
    this.openings.next();
    this.catalogos.aptos.load();
    // Must be emptied before the weapons are set: counts already present win over the delivered
    // ones, and those of the last opening would stay.
    this.armasMunicion.set({});
    this.onArmasChange(this.armasOpts().map(({ _id }) => _id));
    this.receptoresIds.set(this.receptoresOpts().map(({ _id }) => _id));
    this.supervisorId.set(null);
    this.sinFirmas.set(false);
    this.observaciones.set('');
    this.soportes.set([]);
  }

  /** What came back before is no longer chosen, and nothing in its place: the others stay at the post. */
  private sincronizarArmas(): void {
    // Filters the current choice rather than taking the options anew: with a1 and a3 chosen out of
    // three and a1 already back, a3 remains and a2 stays unchosen.
    const offered = this.armasOpts().map(({ _id }) => _id);
    this.onArmasChange(this.armasIds().filter((id) => offered.includes(id)));
  }
}

/**
 * Builds the sentence with the acta's number when the refusal names one, for instance "en el acta
 * DEV-7", and ends it earlier when it doesn't.
 */
function motivoDe(error: unknown): string {
  if (errorCode(error) !== YA_DEVUELTA) return refusalText(REFUSALS, error);
  const consecutivo = detalleDe(error, 'consecutivo');
  return `Esa arma ya tiene una devolución registrada${consecutivo ? ` en el acta ${consecutivo}` : ''}.`;
}
