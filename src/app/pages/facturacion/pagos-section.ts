import { ChangeDetectionStrategy, Component, computed, effect, inject, input, output, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus } from '@core/api/http-errors';
import { todayIsoDay } from '@core/days/days';
import { dialogForm } from '@core/forms/dialog-form';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { same, stands } from '@core/forms/same';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { Messages } from '@core/messages/messages';
import { pesos } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { TypedField } from '@shared/fields/typed-field';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { DiaPipe } from '@shared/text/dia-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map, Observable, tap } from 'rxjs';
import { DocumentoFacturacion, PagoDocumento } from './documento-facturacion';
import { FacturacionService, PagoForm } from './facturacion-service';
import { MesaFacturacion } from './mesa-facturacion';

const MOTIVO_MINIMO = 5;
/** So long the balance that is left is only read (ms): an Enter that comes sooner was meant for the payment before. */
const LEE_MS = 500;
const idsDe = (pagos: readonly PagoDocumento[]): string => pagos.map(({ _id }) => _id).join();

/** What was paid of a document. */
@Component({
  selector: 'mv-pagos-section',
  imports: [Button, DayField, DiaPipe, Field, FormDialog, FormsModule, InputText, RowAction, Textarea, TypedField],
  templateUrl: './pagos-section.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PagosSection {
  readonly doc = input.required<DocumentoFacturacion>();
  /** It is being read again: its balance may be another one by now. */
  readonly releyendo = input(false);
  /** Something was written, or the document isn't what it was. */
  readonly cambio = output();

  private readonly api = inject(FacturacionService);
  private readonly mesa = inject(MesaFacturacion);
  private readonly messages = inject(Messages);
  protected readonly puedeEditar = this.mesa.puedeEditar;

  protected readonly pago = draft<PagoForm>();
  readonly pagando = operation();
  protected readonly ocupado = computed(() => this.pagando.busy() || this.releyendo());
  private pagado = 0;
  /** A payment to which no answer came: it may be stored. */
  private incierto: PagoForm | null = null;

  protected readonly quitar = dialogForm(() => ({ pago: null as PagoDocumento | null, motivo: '' }));
  protected readonly pesos = pesos;

  constructor() {
    // The balance moves on with the document; what somebody has typed stays.
    effect(() => {
      const pago = this.pagoNuevo();
      untracked(() => {
        this.pago.take(pago);
      });
    });
  }

  readonly sinRegistrar = (): boolean => this.pago.isChanged();

  private pagoNuevo(): PagoForm {
    return { fecha: todayIsoDay(), valor: this.doc().saldo, medio: 'transferencia' };
  }

  /** Two people may hold the same receipt: nobody adds a payment to others that he hasn't seen. */
  protected pagar({ detail }: MouseEvent): void {
    const { _id, pagos: vistos } = this.doc();
    const pagos = vistos ?? [];
    const pago = structuredClone(this.pago.form());
    if (!pago || this.ocupado()) return;
    // Pressed by a key. A mouse's second press is known by itself.
    if (!detail && Date.now() - this.pagado < LEE_MS) {
      this.pagado = Date.now();
      return;
    }
    const seen = {
      read: () => this.api.documento(_id).pipe(map(({ item }) => item.pagos ?? [])),
      isSeen: (ahora: readonly PagoDocumento[]) => idsDe(ahora) === idsDe(pagos),
      show: (ahora: readonly PagoDocumento[]) => {
        this.mostrarCambio(ahora.filter((uno) => !pagos.some((otro) => otro._id === uno._id)));
      },
    };
    const enviar = (): Observable<unknown> =>
      this.api.pagar(_id, pago).pipe(
        tap({
          error: (error: unknown) => {
            if (errorStatus(error) === 0 || errorStatus(error) >= 500) this.incierto = pago;
          },
        }),
      );
    this.pagando.run(seenFirst(seen, enviar), {
      done: () => {
        this.incierto = null;
        this.pagado = Date.now();
        this.messages.success('Pago registrado');
        this.pago.start(this.pagoNuevo());
        this.cambio.emit();
      },
      failed: (error) => {
        if (error instanceof ChangedMeanwhile) return;
        this.fallo(error, 'No se pudo registrar el pago');
        // Somebody else has taken a part of it down: the balance is proposed as it is by now.
        if (errorStatus(error) === 422) this.cambio.emit();
      },
    });
  }

  /** What was typed stays, unless it is there already. */
  private mostrarCambio(nuevos: readonly PagoDocumento[]): void {
    if (this.incierto && nuevos.some((uno) => stands(uno, this.incierto))) {
      this.mesa.cambio('Ya tenía el pago que usted acababa de registrar.');
      if (same(this.pago.form(), this.incierto)) this.pago.start(this.pagoNuevo());
    } else if (nuevos.length) this.mesa.cambio('Otra persona registró un pago. Revíselo antes de registrar el suyo.');
    else this.mesa.cambio('Otra persona quitó un pago. Revise el saldo antes de registrar el suyo.');
    this.incierto = null;
    this.cambio.emit();
  }

  private fallo(error: unknown, fallback: string): void {
    if (this.mesa.conflicto(error)) this.cambio.emit();
    else this.mesa.err(error, fallback);
  }

  protected motivoCorto(): boolean {
    return this.quitar.form().motivo.trim().length < MOTIVO_MINIMO;
  }

  protected quitarPago(): void {
    const { pago, motivo } = this.quitar.form();
    if (!pago) return;
    if (this.motivoCorto()) {
      this.messages.warn('Escriba el motivo (mínimo 5 caracteres)');
      return;
    }
    this.quitar.save(this.api.quitarPago(this.doc()._id, pago._id, motivo.trim()), {
      done: () => {
        this.messages.success('Pago quitado');
        this.cambio.emit();
      },
      failed: (error) => {
        const yaNoEsta = errorStatus(error) === 404;
        if (yaNoEsta || errorStatus(error) === 409) this.quitar.visible.set(false);
        this.fallo(error, 'No se pudo quitar el pago');
        if (yaNoEsta) this.cambio.emit();
      },
    });
  }
}
