/*
 * Holds the state of the two closing panels and sends the outcome, won or lost. It follows
 * `OportunidadAbierta`: a new opening empties both panels, and each answer for the record or its
 * quotations renews what the winning panel proposes. Winning goes in a fixed order: the price of
 * the chosen quotation is compared with a fresh read, then the unsaved form is stored, then the
 * opportunity is won, with or without a billing client. Requests go through `hacer`, which reports
 * the result and reloads the dialog.
 */
import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { draft } from '@core/forms/draft';
import { seenFirst } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { groupedNumber } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { Observable, switchMap } from 'rxjs';
import { opcionesEn } from '../mapa';
import { Ganada, Oportunidad, Perdida } from '../oportunidad';
import { OportunidadesService, ResumenCotizacion } from '../oportunidades-service';
import { OportunidadAbierta } from './oportunidad-abierta';

/** How the opportunity of the dialog ends: won at a price, or lost for a reason. */
@Injectable()
export class CierreOportunidad {
  private readonly abierta = inject(OportunidadAbierta);
  private readonly api = inject(OportunidadesService);
  private readonly messages = inject(Messages);
  /**
   * Read once at construction. It sets the initial `crear_cliente`, shows or hides that choice in
   * the panel, and is tested again in `ganar`.
   */
  readonly puedeFacturar = inject(AuthService).hasPermission('facturacion.update');

  /**
   * One signal for both panels, so they can't be open together; null means neither is.
   */
  readonly panel = signal<'ganar' | 'perder' | null>(null);
  readonly ganada = draft<Ganada>();
  readonly perdida = signal<Perdida>({});

  /**
   * Not loaded with the dialog: `GanarPanel` asks for it when the list is first opened.
   */
  readonly unidades = latest({
    wait: true,
    load: this.api.unidades,
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo cargar la lista de unidades de negocio');
    },
  });
  readonly motivos = computed(() => opcionesEn(this.abierta.mapas().motivos_perdida));
  /**
   * Empty until the quotations have arrived, which `proponer` must tell apart from a choice that
   * is gone. A subtotal of 1234567.6 is rounded to 1234568 before it is grouped for the label.
   */
  readonly cotizacionesGanables = computed(() =>
    (this.abierta.cotizaciones.value()?.items ?? [])
      .filter(({ estado }) => estado !== 'rechazada')
      .map(({ _id, numero, estado, subtotal }) => ({ value: _id, label: `${numero} · ${estado} · ${aPesos(subtotal)}` })),
  );

  constructor() {
    // `openings.current()` is read only to make the effect run again at each opening. The resets
    // are untracked so that no signal they read becomes a further trigger, which could wipe the
    // panel while somebody types.
    effect(() => {
      this.abierta.openings.current();
      untracked(() => {
        this.panel.set(null);
        this.ganada.clear();
        this.perdida.set({});
      });
    });
    // Runs for the record and for the quotations, whichever comes first, so `proponer` may be
    // called with `cotizaciones` still undefined and again once they are there.
    effect(() => {
      const [oportunidad, cotizaciones] = [this.abierta.registro(), this.abierta.cotizaciones.value()];
      untracked(() => {
        if (oportunidad) this.proponer(oportunidad, cotizaciones?.items);
      });
    });
  }

  /** Whether leaving it would lose something. */
  readonly sinGuardar = (): boolean => this.ganada.isChanged() || Object.values(this.perdida()).some(Boolean);

  /** What the panel proposes, under what somebody has already chosen or cleared there. */
  private proponer({ valor_mensual }: Oportunidad, cotizaciones: ResumenCotizacion[] | undefined): void {
    const aceptada = cotizaciones?.find(({ estado }) => estado === 'aceptada');
    // Without an accepted quotation the key `cotizacion_id` is left out altogether, rather than
    // proposed as empty.
    this.ganada.take({
      ...(aceptada ? { cotizacion_id: aceptada._id } : {}),
      valor_mensual: valor_mensual ?? '',
      crear_cliente: this.puedeFacturar,
    });
    // One that the client has rejected meanwhile is no longer among the choices.
    const elegida = this.ganada.form()?.cotizacion_id;
    const sigue = this.cotizacionesGanables().some(({ value }) => value === elegida);
    // The test for `cotizaciones` matters: before they load the choices are empty, and a valid
    // choice would look gone. Example: B was chosen and comes back as "rechazada"; with A accepted
    // the form goes over to A, with none accepted to null, and the panel asks for the amount by
    // hand.
    if (cotizaciones && elegida && !sigue) this.ganada.patch({ cotizacion_id: aceptada?._id ?? null });
  }

  /**
   * Pressing the button of the open panel closes it, the other button switches over. What was
   * typed stays in either case.
   */
  alternar(panel: 'ganar' | 'perder'): void {
    this.panel.update((open) => (open === panel ? null : panel));
  }

  /** Billing begins with the price of the quotation, so it has to be the one that stands here. */
  private alPrecioQueSeVe<Answer>(id: string, { cotizacion_id }: Ganada, then: () => Observable<Answer>): Observable<Answer> {
    // A value typed by hand has no quotation to compare with.
    if (!cotizacion_id) return then();
    const precioEn = (lista: { items?: ResumenCotizacion[] } | undefined): number | undefined =>
      lista?.items?.find(({ _id, estado }) => _id === cotizacion_id && estado !== 'rechazada')?.subtotal;
    const visto = precioEn(this.abierta.cotizaciones.value());
    const seen = {
      read: () => this.api.cotizaciones(id),
      // Without the test for undefined, a quotation missing both on screen and in the fresh list
      // would count as unchanged. Seen at 5000000 and read at 5200000, it isn't the same, and
      // neither is one rejected since, because `precioEn` skips it.
      isSeen: (lista: { items?: ResumenCotizacion[] }) => visto !== undefined && precioEn(lista) === visto,
      show: () => {
        this.messages.warn('La cotización cambió', 'Ya no está como usted la veía. Revise el valor y, si está bien, confirme otra vez.');
        // The reload also runs the proposal again, so the new price is in the choices before the
        // second confirmation.
        this.abierta.cotizaciones.reload();
      },
    };
    return seenFirst(seen, then);
  }

  ganar(): void {
    // Cloned because the panel keeps editing the form in place while the requests run.
    const [id, ganada] = [this.abierta.id(), structuredClone(this.ganada.form())];
    if (!id || !ganada) return;
    // The client of billing is made of what is stored.
    const escrito = this.abierta.loEscrito(id);
    const enviar = <Answer>(request: () => Observable<Answer>): Observable<Answer> =>
      this.alPrecioQueSeVe(id, ganada, () => escrito.pipe(switchMap(request)));
    // `hacer` calls this only while the same opportunity is still open, so it can't empty the
    // panel of another one.
    const listo = (): void => {
      this.panel.set(null);
      this.ganada.clear();
    };
    if (!ganada.crear_cliente || !this.puedeFacturar) {
      this.abierta.hacer(
        enviar(() => this.api.ganar(id, ganada)),
        '¡Oportunidad ganada!',
        listo,
      );
      return;
    }
    this.abierta.hacer(
      enviar(() => this.api.ganarCliente(id, ganada)),
      '¡Oportunidad ganada!',
      listo,
      ({ cliente, mensual }) => {
        // Only an absent amount is left out; 0 is still written. Filtering before the join avoids
        // a dangling colon when either part is empty.
        const valor = mensual === undefined ? '' : `${aPesos(mensual)} al mes`;
        this.messages.info('Cliente creado en Facturación', [cliente, valor].filter(Boolean).join(': '));
      },
    );
  }

  perder(): void {
    const id = this.abierta.id();
    if (!id) return;
    this.abierta.hacer(this.api.perder(id, this.perdida()), 'Registrada como perdida', () => {
      this.panel.set(null);
      this.perdida.set({});
    });
  }
}

/** As the winning panel writes amounts: without a blank. */
const aPesos = (valor: number): string => `$${groupedNumber(Math.round(valor))}`;
