/*
 * Fills in an escort order and saves it, as a new one or as a change. CentralEscoltas holds the
 * open order and the visibility; `alAbrir` turns that order into form values, and the methods here
 * change them by patching the form. Two effects bring in what comes later: defaults from the
 * catalogue, and an escort picked in the search box. Saving turns the form into a request body,
 * and `enviar` then either creates the order or merges the changes with what the server has by
 * then.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, computed, effect, inject, Injector, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { asSent, createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { saveWhole } from '@core/forms/save-whole';
import { CheckField } from '@shared/fields/check-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { LookupField } from '@shared/fields/lookup-field';
import { MoneyField } from '@shared/fields/money-field';
import { MomentField } from '@shared/fields/moment-field';
import { Why } from '@shared/fields/why';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map, Observable } from 'rxjs';
import { CentralEscoltas } from '../central-escoltas';
import { EscoltasService, OrdenGuardada } from '../escoltas-service';
import { CandidatoEscolta, claveEscolta, puntoSinLugar, ServicioEscolta, textoPuntos, VehiculoEscoltado } from '../servicio-escolta';
import { conEscolta, cuerpoDe, CuerpoOrden, EscoltaEnOrden, ordenEditable, OrdenForm, ordenNueva, sinClaves } from './orden-form';

/**
 * `keyof` makes the compiler reject a key that VehiculoEscoltado doesn't have, but it doesn't
 * demand that all its keys are listed.
 */
const VEHICULO: readonly { key: keyof VehiculoEscoltado; label: string }[] = [
  { key: 'placa', label: 'Placa' },
  { key: 'descripcion', label: 'Descripción' },
  { key: 'transportadora', label: 'Transportadora' },
  { key: 'conductor', label: 'Conductor' },
  { key: 'celular', label: 'Celular del conductor' },
  { key: 'manifiesto', label: 'Manifiesto' },
];

/** Plans a service, or changes one that hasn't been delivered yet. */
@Component({
  selector: 'mv-orden-escolta-dialog',
  imports: [
    ...[CheckField, DecimalField, Field, Fluid, FormDialog, FormsModule, InputText, Why],
    ...[LookupField, MomentField, MoneyField, RowAction, SelectField, Textarea, Why],
  ],
  templateUrl: './orden-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrdenDialog {
  protected readonly central = inject(CentralEscoltas);
  private readonly escoltas = inject(EscoltasService);
  private readonly injector = inject(Injector);

  protected readonly vehiculo = VEHICULO;
  /**
   * Tied to the central's visibility signal, so setting that signal opens the dialog. The starting
   * values come from the order held there, or from the defaults if there is none.
   */
  protected readonly orden = dialogForm(() => this.alAbrir(this.central.orden()?.servicio), { visible: this.central.ordenVisible });
  /**
   * Has to stand below `orden`, whose openings it takes: fields are initialised from top to
   * bottom.
   */
  private readonly unaVez = createdOnce<CuerpoOrden>(this.orden.openings);

  /** What an order has stays a choice, also when it is no longer offered. */
  protected readonly tipos = computed(() => {
    // With A and B offered, an order of type C gets the choices C, A, B, and one of type B gets
    // them as offered. Before the catalogue is loaded only the order's own type is there.
    const [offered, own] = [this.central.catalogos.value()?.tipos_servicio ?? [], this.central.orden()?.servicio?.tipo];
    return own && !offered.includes(own) ? [own, ...offered] : offered;
  });
  protected readonly clientes = computed(() => {
    // Only a client with an id is added; a name that was typed in adds no choice. If the order has
    // no name for the id, the id itself is shown.
    const { cliente_id: _id, cliente_nombre } = this.central.orden()?.servicio ?? {};
    const offered = this.central.clientes.items();
    return _id && !offered.some((cliente) => cliente._id === _id) ? [{ _id, nombre: cliente_nombre ?? _id }, ...offered] : offered;
  });

  /** The escort just picked: added, the search box is empty again. */
  protected readonly candSel = signal<CandidatoEscolta | null>(null);
  protected readonly buscarCand = (q: string): Observable<CandidatoEscolta[]> =>
    this.escoltas.candidatos(q).pipe(map(({ items = [] }) => items));
  protected readonly nombreDe = ({ nombre }: CandidatoEscolta): string => nombre;
  protected readonly claveEscolta = claveEscolta;
  protected readonly puntoSinLugar = puntoSinLugar;

  /** What a new order begins with. */
  private readonly habitual = computed(() => {
    // Before the catalogue is loaded the type is undefined and the interval is 30. `||` also
    // replaces a 0: a catalogue with 0 gives 30, one with 45 gives 45.
    const { tipos_servicio, reporte_cada_min } = this.central.catalogos.value() ?? {};
    return { tipo: tipos_servicio?.[0], reporte_cada_min: reporte_cada_min || 30 };
  });

  constructor() {
    // Read only after the form was opened, it still holds for what nobody has touched.
    let before = untracked(this.habitual);
    // `habitual` is meant to be the only trigger. The rest is read untracked, as the effect
    // patches the form it reads and would otherwise run again on each edit.
    effect(() => {
      const now = this.habitual();
      untracked(() => {
        const { tipo, reporte_cada_min } = this.orden.form();
        // An existing order keeps its own values. A closed dialog needs no patch, since it reads
        // the current defaults when it opens.
        if (this.central.ordenVisible() && !this.central.orden()?.servicio) {
          // A field that still equals the former default counts as untouched. If the form was
          // opened with 30 and the catalogue then brings 60, the field becomes 60, but a 45
          // entered meanwhile stays.
          this.orden.patch({
            tipo: tipo === before.tipo ? now.tipo : tipo,
            reporte_cada_min: reporte_cada_min === before.reporte_cada_min ? now.reporte_cada_min : reporte_cada_min,
          });
        }
        // Moves on even if nothing was patched, so the next comparison is with the latest default
        // and not an older one.
        before = now;
      });
    });
    effect(() => {
      const candidato = this.candSel();
      if (!candidato) return;
      // Adding reads and writes the form. Tracked, the form would become a trigger, and the effect
      // would run again because of its own patch.
      untracked(() => {
        this.agregarCand(candidato);
      });
      // Emptied only after the next render, so the search box sees the pick and then null as two
      // changes. The null runs the effect once more, which stops at the check above. The injector
      // is passed because an effect's callback has no injection context.
      afterNextRender(
        () => {
          this.candSel.set(null);
        },
        { injector: this.injector },
      );
    });
  }

  /**
   * The defaults may still be incomplete here if the catalogue hasn't come; the first effect of
   * the constructor fills them in later.
   */
  private alAbrir(servicio: ServicioEscolta | null | undefined): OrdenForm {
    if (servicio) return ordenEditable(servicio);
    const { tipo, reporte_cada_min } = this.habitual();
    return ordenNueva(tipo, reporte_cada_min);
  }

  /** The client is either one of billing's or a name: whichever came last counts. */
  protected escogerCliente(cliente_id: string | null): void {
    // Clearing the choice leaves the typed name alone; only a real id empties it.
    this.orden.patch({ cliente_id, ...(cliente_id ? { cliente_nombre: '' } : {}) });
  }

  protected escribirCliente(cliente_nombre: string): void {
    // Text of nothing but spaces doesn't drop the chosen client: "Norte" sets `cliente_id` to
    // null, "  " keeps it.
    this.orden.patch({ cliente_nombre, ...(cliente_nombre.trim() ? { cliente_id: null } : {}) });
  }

  /** A saved route gives the order its way. */
  protected usarRuta(id: string | null): void {
    // If no loaded route has this id, as with null, only `ruta_id` changes and the way already
    // entered stays. The points go through textoPuntos because the form holds them as text.
    const ruta = this.central.rutas.all().find(({ _id }) => _id === id);
    this.orden.patch({ ruta_id: id, ...(ruta ? { origen: ruta.origen, destino: ruta.destino, puntos: textoPuntos(ruta.puntos) } : {}) });
  }

  private agregarCand(candidato: CandidatoEscolta): void {
    this.orden.patch({ escoltas: conEscolta(this.orden.form().escoltas, candidato) });
  }

  protected quitar(escolta: EscoltaEnOrden): void {
    // Removes by identity, so the argument must be an entry of the current form.
    this.orden.patch({ escoltas: this.orden.form().escoltas.filter((other) => other !== escolta) });
  }

  protected guardarServicio(): void {
    // Read once, so the request and the report to the central afterwards concern the same order,
    // even if another is opened meanwhile.
    const servicio = this.central.orden()?.servicio ?? null;
    // The clone detaches the body from the form, so edits made during the save can't reach what is
    // being sent.
    this.orden.save(this.enviar(servicio, cuerpoDe(structuredClone(this.orden.form()))), {
      done: (answer) => {
        this.central.guardada(servicio, answer);
      },
      failed: (error) => {
        this.central.err(error, 'No se pudo guardar');
      },
    });
  }

  /**
   * Null means a new order. `after` is the body as the user left it, still with the keys of its
   * escorts.
   */
  private enviar(servicio: ServicioEscolta | null, after: CuerpoOrden): Observable<OrdenGuardada> {
    if (!servicio) {
      // A repeated save shouldn't plan the service twice. Hence `find`, which looks among the
      // services for one with the origin, destination and planned departure that were sent, and
      // `update`, which changes an order by its id.
      return this.unaVez(after, {
        create: (orden) => this.escoltas.programar(sinClaves(orden)),
        find: ({ origen, destino, salida_programada }) => this.escoltas.servicios({}).pipe(asSent({ origen, destino, salida_programada })),
        update: (id, orden) => this.escoltas.cambiar(id, sinClaves(orden)),
      });
    }
    // Meanwhile another escort may have taken over, or a colleague have changed the route.
    return saveWhole({
      record: servicio._id,
      // The server's version goes through the same two functions as `before`, so both have the
      // shape of `after`, and a difference between them is a real change and not one of format.
      read: () => this.escoltas.servicio(servicio._id).pipe(map(({ item }) => cuerpoDe(ordenEditable(item)))),
      before: cuerpoDe(ordenEditable(servicio)),
      form: servicio,
      after,
      keys: { escoltas: 'clave' },
      together: [['cliente_id', 'cliente_nombre']],
      joined: { precintos: ',', correos_informe: ',' },
      // The merge matches escorts by `clave`, so sinClaves is applied only here, once the whole
      // order is put together.
      write: (whole) => this.escoltas.cambiar(servicio._id, sinClaves(whole)),
    });
  }
}
