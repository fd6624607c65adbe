/*
 * Collects one report of the escort and hands it to the page around it, which does the sending.
 * The fields of the template write straight into `f`, while photos and checklist are signals that
 * are replaced as a whole. `guardar` waits for photos still being reduced, lets `envioDe` build
 * the report and emits it. Whatever prevents that goes out through `fallo`, so the page shows the
 * message.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, input, OnInit, output, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { chosenFiles } from '@core/files/chosen-files';
import { photoAsDataUrl } from '@core/files/reduce-photo';
import { TextField } from '@shared/controls/text-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { MoneyField } from '@shared/fields/money-field';
import { SignaturePad } from '@shared/fields/signature-pad';
import type { ItemPreoperativo } from '../reporte-escolta';
import { PasoButton } from './paso-button';
import { Envio, envioDe, Llenado, Modo, ServicioEscoltaPublico, TITULOS } from './servicio-publico';

const MAX_FOTOS = 6;

/**
 * Modes without an entry here get the general label.
 */
const FOTOS: Readonly<Partial<Record<Modo, string>>> = {
  inicio: 'Foto del vehículo y la carga (obligatoria)',
  gasto: 'Foto del recibo (obligatoria)',
};

/** One form of the escort's page. Each opening is a component of its own: a late photo never turns up in the next form. */
@Component({
  selector: 'mv-formulario-escolta',
  imports: [DecimalField, DocumentField, Field, FormsModule, MoneyField, PasoButton, SignaturePad, TextField],
  templateUrl: './formulario-escolta.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormularioEscolta implements OnInit {
  readonly modo = input.required<Modo>();
  /** The order as it was when the form opened. */
  readonly datos = input.required<ServicioEscoltaPublico>();
  /**
   * Set by the page while its request runs; `guardar` does nothing during that time.
   */
  readonly enviando = input(false);
  readonly enviar = output<Envio>();
  readonly volver = output();
  /** What keeps the form from being sent. */
  readonly fallo = output<string>();

  protected readonly pluma = { width: 2, colour: '#0f172a' };
  private readonly firma = viewChild(SignaturePad);
  /**
   * The last stroke that the pad reported. It is sent only while the pad counts as drawn, so a
   * signature that was wiped doesn't go out from here.
   */
  private trazo: string | null = null;
  private alive = true;

  protected readonly titulo = computed(() => TITULOS[this.modo()]);
  protected readonly rotuloFoto = computed(() => FOTOS[this.modo()] ?? 'Agregar foto');
  /** The choices of the forms that have a list of them. */
  protected readonly opciones = computed((): string[] | null => {
    // The constant lets TypeScript narrow the mode to a key of `listas`. Null means a form without
    // a list, an empty array a list without choices.
    const modo = this.modo();
    return modo === 'detencion' || modo === 'novedad' || modo === 'gasto' ? (this.datos().listas?.[modo] ?? []) : null;
  });
  /** What the fields change in place. */
  protected readonly f: Llenado = { fotos: [], subtipo: '', precintos_ok: true };
  protected readonly fotos = signal<readonly string[]>([]);
  protected readonly check = signal<readonly ItemPreoperativo[]>([]);

  /** Photos that are still being made small; each tells whether it could be read. */
  private reduciendo: Promise<boolean>[] = [];
  protected readonly esperando = signal(false);

  constructor() {
    // A photo being reduced can't be called back, so its end has to check whether the form still
    // exists.
    inject(DestroyRef).onDestroy(() => {
      this.alive = false;
    });
  }

  /**
   * Required inputs can't be read in the constructor yet. With an empty list `subtipo` becomes
   * undefined, and so drops out of the JSON. Each item of the checklist starts as met, and the
   * escort marks the exceptions.
   */
  ngOnInit(): void {
    const opciones = this.opciones();
    this.f.subtipo = opciones ? opciones[0] : '';
    if (this.modo() === 'pre') this.check.set((this.datos().listas?.preoperativo ?? []).map((item) => ({ item, cumple: true })));
  }

  protected responder(item: string, cumple: boolean): void {
    // Rows are found by their text, so two items with the same words would change together.
    this.check.update((rows) => rows.map((row) => (row.item === item ? { item, cumple } : row)));
  }

  protected firmar(trazo: string): void {
    this.trazo = trazo;
  }

  protected borrarFirma(): void {
    this.firma()?.clear();
  }

  protected foto(event: Event): void {
    const [file] = chosenFiles(event);
    if (!file) return;
    // Photos still being reduced count too: with four ready and two on their way, a seventh is
    // refused.
    if (this.fotos().length + this.reduciendo.length >= MAX_FOTOS) {
      this.fallo.emit('Máximo seis fotos por reporte');
      return;
    }
    // Both outcomes are handled, so this promise resolves to true or false and doesn't reject.
    // `guardar` can then wait for all of them, and the removal below runs after a failure as well.
    const reducida = photoAsDataUrl(file, { quality: 0.75 }).then(
      (foto) => {
        // Photos line up as they get ready, which may differ from the order in which they were
        // chosen.
        this.fotos.update((fotos) => [...fotos, foto]);
        return true;
      },
      () => {
        if (this.alive) this.fallo.emit('No se pudo leer la foto');
        return false;
      },
    );
    this.reduciendo.push(reducida);
    void reducida.then(() => (this.reduciendo = this.reduciendo.filter((other) => other !== reducida)));
  }

  /**
   * Goes by place and not by content, since the same photo may be there twice.
   */
  protected quitarFoto(place: number): void {
    this.fotos.update((fotos) => fotos.filter((_, index) => index !== place));
  }

  /** Waits for photos on their way: without them the report would be incomplete. */
  protected async guardar(): Promise<void> {
    if (this.esperando() || this.enviando()) return;
    const isSigned = !!this.firma()?.isDrawn;
    if (this.modo() === 'final' && !isSigned) {
      this.fallo.emit('Falta la firma de quien recibe');
      return;
    }
    if (this.reduciendo.length) {
      this.esperando.set(true);
      const read = await Promise.all(this.reduciendo);
      this.esperando.set(false);
      // The escort was already told of the unreadable photo, so the form just stays open. That
      // photo has left the waiting list, and the next press sends the report without it.
      if (!this.alive || read.includes(false)) return;
    }
    // Copies go out, so later edits in the fields don't change the values handed over.
    this.enviar.emit(envioDe(this.modo(), { ...this.f, fotos: [...this.fotos()] }, this.check(), isSigned ? this.trazo : null));
  }
}
