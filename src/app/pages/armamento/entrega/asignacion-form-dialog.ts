/*
 * Fills, checks and sends one weapon delivery, new or already on record. Opening the dialog loads
 * the three catalogues and copies the given acta, or blanks, into signals; the steps edit those
 * signals, and body() turns them back into the record to send. That same body serves the check for
 * unsaved changes, creation and update, so a new field has to be added to the signals, body(),
 * cuerpoDe and applyPrefill together. Moving forward is barred while falta() names something
 * missing, and submit() adds the check that nobody both hands over and receives.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorCode } from '@core/api/http-errors';
import { refusalText } from '@core/api/refusals';
import { createdOnce } from '@core/forms/created-once';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { same, saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { capitalizeUnitName } from '@core/names/capitalize';
import { idOf, recordOf } from '@core/names/references';
import { counted } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { ArmamentoCatalogos } from '../armamento-catalogos';
import { ArmamentoService, EntregaBody } from '../armamento-service';
import { ArmaAsignacion, porFirmar, sinFirmar } from '../asignacion';
import { ArmasField, MunicionField } from '../campos/armas-field';
import { ListaFallida } from '../campos/lista-fallida';
import { armaOpcion, Municion, municionDe, personaOpcion, sinRepetir } from '../campos/opciones';
import { PersonaField, PersonasField } from '../campos/persona-field';
import { detalleDe } from '../detalle-de-rechazo';

type Paso = 1 | 2 | 3;
/**
 * The order matters: next() spreads the pair straight into messages.warn.
 */
type Falta = readonly [summary: string, detail: string];

/** The record as it is sent. Remarks that are empty stay at home. */
const cuerpoDe = (acta: ArmaAsignacion): EntregaBody => ({
  un_id: idOf(acta.un_id),
  entrega_employee_id: idOf(acta.entrega_employee_id),
  recibe_employees: acta.recibe_employees.flatMap((persona) => idOf(persona) ?? []),
  armas: acta.armas.map(({ arma_id, municion_cantidad }) => ({ arma_id: idOf(arma_id), municion_cantidad: municion_cantidad ?? 0 })),
  ...(acta.observaciones && { observaciones: acta.observaciones }),
});

/** Hands weapons over to the people of a site, in three steps; or corrects a delivery that isn't signed yet. */
@Component({
  selector: 'mv-asignacion-form-dialog',
  imports: [
    ...[ArmasField, Button, DIALOG, Field, FormsModule, ListaFallida, MunicionField],
    ...[PersonaField, PersonasField, SelectField, Textarea],
  ],
  templateUrl: './asignacion-form-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AsignacionFormDialog {
  readonly visible = model(false);
  /** The delivery to edit, with its references embedded; none for a new one. */
  readonly editing = input<ArmaAsignacion | null>(null);
  /**
   * Fires after a successful save and after a failed one too, so a listener may reload on it but
   * must not take it as proof of success.
   */
  readonly saved = output();

  private readonly armamento = inject(ArmamentoService);
  private readonly messages = inject(Messages);
  protected readonly catalogos = inject(ArmamentoCatalogos);
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);
  /**
   * Shares its openings with saving, so that both count by the same opening of the dialog.
   */
  private readonly crear = createdOnce<EntregaBody>(this.openings);

  /** The acta of this opening. */
  protected readonly acta = signal<ArmaAsignacion | null>(null);
  protected readonly step = signal<Paso>(1);
  protected readonly unId = signal<string | null>(null);
  protected readonly entregaEmployeeId = signal<string | null>(null);
  protected readonly recibeIds = signal<readonly string[]>([]);
  protected readonly armasIds = signal<readonly string[]>([]);
  protected readonly armasMunicion = signal<Municion>({});
  protected readonly observaciones = signal('');

  /** As the steps were filled. */
  private inicial: EntregaBody | null = null;
  /**
   * Compares the snapshot taken by applyPrefill with the body of this moment. Since body() trims
   * the remarks and reads a missing quantity as 0, typing only spaces or emptying a quantity that
   * was 0 does not count as a change.
   */
  protected readonly sinGuardar = (): boolean => !same(this.inicial, this.body());

  protected readonly pasos = ['UN destino', 'Armas y empleados', 'Revisión'] as const;
  protected readonly unsOpts = computed(() =>
    this.catalogos.unidades.items().map(({ _id, nombre }) => ({ _id, nombre: capitalizeUnitName(nombre) })),
  );
  /** The edited acta's own people and weapons stay on offer, also when nobody else may choose them any more. */
  protected readonly empleadosOpts = computed(() => {
    // recordOf gives a person only where the reference is embedded; a bare id yields nothing and
    // flatMap drops it. Without the acta's own people, a supervisor or receiver who has left the
    // catalogue would have no option to show his name.
    const acta = this.acta();
    const propios = acta ? [acta.entrega_employee_id, ...acta.recibe_employees].flatMap((persona) => recordOf(persona) ?? []) : [];
    return sinRepetir(this.catalogos.aptos.items(), propios).map(personaOpcion);
  });
  /**
   * Kept as full records, apart from the options made of them, because onArmasChange needs
   * capacidad_carga from here.
   */
  private readonly armas = computed(() =>
    sinRepetir(
      this.catalogos.disponibles.items(),
      (this.acta()?.armas ?? []).flatMap(({ arma_id }) => recordOf(arma_id) ?? []),
    ),
  );
  protected readonly armasDispOpts = computed(() => this.armas().map(armaOpcion));

  /**
   * Only a notice: next() and submit() do not look at it. No expired weapon gives an empty text,
   * one gives the singular sentence, and two or more are listed, as in "L1, T1".
   */
  protected readonly avisoArmasVencidas = computed(() => {
    const elegidas = new Set(this.armasIds());
    const series = this.armasDispOpts()
      .filter(({ _id, aviso }) => elegidas.has(_id) && aviso?.estado === 'crit')
      .map(({ serie }) => serie);
    if (series.length < 2) {
      return series[0] ? `El arma ${series[0]} tiene el permiso vencido. Verifica antes de entregarla al puesto.` : '';
    }
    return `Estas armas tienen el permiso vencido: ${series.join(', ')}. Verifica antes de entregarlas al puesto.`;
  });

  protected readonly resumen = computed(() => {
    // Adds up the whole map, a null quantity as 0: 6, null and 2 make 8. The total agrees with
    // what body() sends only while the map has no entry for a weapon that is not chosen, which is
    // why every change of weapons must also pass over the map.
    const municion = Object.values(this.armasMunicion()).reduce<number>((sum, cantidad) => sum + (cantidad ?? 0), 0);
    // The name is undefined as long as nothing is chosen or the catalogue does not hold the chosen
    // id.
    return [
      { icon: 'pi-building', label: 'Unidad de negocio', value: this.unsOpts().find(({ _id }) => _id === this.unId())?.nombre },
      {
        icon: 'pi-user',
        label: 'Supervisor que entrega',
        value: this.empleadosOpts().find(({ _id }) => _id === this.entregaEmployeeId())?.nombre_completo,
      },
      { icon: 'pi-users', label: 'Receptores', value: counted(this.recibeIds().length, 'empleado', 'empleados') },
      { icon: 'pi-shield', label: 'Armas', value: `${counted(this.armasIds().length, 'arma', 'armas')} · munición total ${municion}` },
    ];
  });

  constructor() {
    // Only visible is tracked. Loading and prefilling read other signals, and if those were
    // tracked as well, a change in one of them would run the effect again and wipe what the user
    // has typed. For the same reason a new value of editing takes effect at the next opening, not
    // in an open dialog.
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.catalogos.unidades.load();
        this.catalogos.aptos.load();
        this.catalogos.disponibles.load();
        // Does not wait for the catalogues: the signals hold ids, and the computed options follow
        // when the lists change.
        this.applyPrefill(this.editing());
      });
    });
  }

  protected onArmasChange(ids: readonly string[]): void {
    // Built from the offered weapons, including those of the edited acta, so their capacity is
    // known even when they are no longer available. An id outside that list gives undefined.
    const capacidad = new Map(this.armas().map(({ _id, capacidad_carga }) => [_id, capacidad_carga]));
    this.armasIds.set(ids);
    // Starts from the current map, so that quantities already typed are at hand for the weapons
    // that remain.
    this.armasMunicion.update((municion) => municionDe(ids, municion, (id) => capacidad.get(id)));
  }

  protected onMunicion({ id, cantidad }: { id: string; cantidad: number | null }): void {
    // A cleared field is stored as null, which leaves it empty on screen; body() and resumen count
    // it as 0.
    this.armasMunicion.update((municion) => ({ ...municion, [id]: cantidad }));
  }

  protected next(): void {
    const falta = this.falta();
    // The cap keeps step within Paso: from 2 it goes to 3, and from 3 the sum 4 falls back to 3.
    // Nothing is saved by moving on.
    if (falta) this.messages.warn(...falta);
    else this.step.update((step) => Math.min(step + 1, 3) as Paso);
  }

  protected prev(): void {
    this.step.update((step) => Math.max(step - 1, 1) as Paso);
  }

  protected submit(): void {
    const body = this.body();
    // Checked here and not in falta(), so the conflict is reported when saving, and the dialog
    // stays as it was.
    if (body.recibe_employees.includes(body.entrega_employee_id ?? '')) {
      this.messages.warn('Revisa los firmantes', 'El supervisor que entrega no puede estar también como receptor.');
      return;
    }
    const acta = this.acta();
    this.saving.run(acta ? this.update(acta, body) : this.create(body), {
      done: ({ item }, here) => {
        // The number comes from the answer if it carries an item, otherwise from the acta that was
        // opened.
        const { consecutivo } = item ?? acta ?? {};
        if (acta) this.messages.success('Cambios guardados', `Acta ${consecutivo} actualizada. Las firmas ya capturadas se conservaron.`);
        else this.messages.success('Asignación creada', porFirmar(item));
        this.saved.emit();
        // The list behind is told in either case, but the dialog closes only if the result still
        // belongs to it; otherwise a late answer could shut a dialog opened since.
        if (here) this.visible.set(false);
      },
      failed: (error) => {
        this.messages.error('Error', motivoDe(error, !!acta));
        // A colleague may have been faster: the acta, the weapons and the lists behind show it.
        this.catalogos.disponibles.load();
        this.saved.emit();
      },
    });
  }

  private falta(): Falta | null {
    // Step 1 asks for the site alone. The later steps ask for supervisor, receivers and weapons in
    // that order, and only the first gap is reported.
    if (this.step() === 1) return this.unId() ? null : ['Falta UN', 'Selecciona una unidad de negocio.'];
    if (!this.entregaEmployeeId()) return ['Falta supervisor', 'Indica quién entrega.'];
    if (!this.recibeIds().length) return ['Falta receptor', 'Al menos un empleado.'];
    return this.armasIds().length ? null : ['Faltan armas', 'Al menos un arma.'];
  }

  private body(): EntregaBody {
    const observaciones = this.observaciones().trim();
    return {
      un_id: this.unId(),
      entrega_employee_id: this.entregaEmployeeId(),
      recibe_employees: [...this.recibeIds()],
      armas: this.armasIds().map((arma_id) => ({ arma_id, municion_cantidad: this.armasMunicion()[arma_id] ?? 0 })),
      ...(observaciones && { observaciones }),
    };
  }

  private create(body: EntregaBody) {
    // Taken off the service and called without it, so these methods must not depend on being
    // called on the instance.
    const { createAsignacion: create, updateAsignacion: update, listAsignaciones } = this.armamento;
    // Recognises a delivery with the very content that was sent, among up to 200 of that site. The
    // acta goes through cuerpoDe first, because embedded records would never equal plain ids. A
    // signed one is passed over, and without a match the result is undefined.
    const find = (sent: EntregaBody) =>
      listAsignaciones({ tipo: 'entrega', limit: 200, un_id: sent.un_id }).pipe(
        map(({ items }) => items.find((acta) => sinFirmar(acta) && same(cuerpoDe(acta), sent))?._id),
      );
    return this.crear(body, { create, find, update });
  }

  /** Somebody else may have added a receiver or a weapon meanwhile: both stay. */
  private update(acta: ArmaAsignacion, after: EntregaBody) {
    // Three versions meet here: before is the acta as opened, after is the form, and read fetches
    // the present state. All have the shape of EntregaBody so that they can be compared; weapon
    // lines are matched by arma_id, not by position.
    return saveWhole({
      record: acta._id,
      read: () => this.armamento.getAsignacion(acta._id).pipe(map(({ item }) => cuerpoDe(item))),
      before: cuerpoDe(acta),
      after,
      keys: { armas: 'arma_id' },
      written: ['observaciones'],
      write: ({ observaciones, ...body }) =>
        this.armamento.updateAsignacion(acta._id, { ...body, ...(observaciones && { observaciones }) }),
    });
  }

  private applyPrefill(acta: ArmaAsignacion | null): void {
    const body = acta ? cuerpoDe(acta) : null;
    const armas = body?.armas ?? [];
    // Comes first, so that work begun in an earlier opening is told apart before the signals take
    // their new values.
    this.openings.next();
    this.acta.set(acta);
    this.step.set(1);
    this.unId.set(body?.un_id ?? null);
    this.entregaEmployeeId.set(body?.entrega_employee_id ?? null);
    this.recibeIds.set(body?.recibe_employees ?? []);
    // Set directly and not through onArmasChange, so the quantities on record are taken over as
    // they are.
    this.armasIds.set(armas.flatMap(({ arma_id }) => idOf(arma_id) ?? []));
    this.armasMunicion.set(
      Object.fromEntries(armas.map(({ arma_id, municion_cantidad }) => [idOf(arma_id) ?? '', municion_cantidad ?? 0] as const)),
    );
    this.observaciones.set(body?.observaciones ?? '');
    // Has to stay last: body() reads the signals set above, and an earlier snapshot would report
    // unsaved changes in an untouched form.
    this.inicial = this.body();
  }
}

function motivoDe(error: unknown, editing: boolean): string {
  // Handled apart from the other codes because its text carries a detail of the error: with serie
  // L1 it ends in "(serie L1)", and without one the brackets are left out.
  if (errorCode(error) === 'arma_no_disponible') {
    const serie = detalleDe(error, 'serie');
    return `Un arma agregada ya no está disponible${serie ? ` (serie ${serie})` : ''}.`;
  }
  return refusalText(
    {
      codes: { estado_no_editable: 'El acta ya no se puede editar (ya está firmada o anulada).' },
      other: editing ? 'No fue posible guardar los cambios.' : 'No fue posible crear la asignación.',
    },
    error,
  );
}
