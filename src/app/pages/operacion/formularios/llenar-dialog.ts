import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  untracked,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus } from '@core/api/http-errors';
import { chosenFiles } from '@core/files/chosen-files';
import { photoAsDataUrl } from '@core/files/reduce-photo';
import { mayBeStored } from '@core/forms/lost-answers';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { DecimalField } from '@shared/fields/decimal-field';
import { Field } from '@shared/fields/field';
import { SignaturePad } from '@shared/fields/signature-pad';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, Observable, of, switchMap } from 'rxjs';
import { CampoFormulario, mismaRespuesta, ValorCampo, Valores, valoresAlCambiar } from '../formulario-operacion';
import { OperacionService, RespuestaBody, RespuestaEnviada } from '../operacion-service';
import { diaHace, reciente, Tablero } from '../tablero';
import { dondeEstoy } from './donde-estoy';
import { Formularios } from './formularios';
import type { PorLlenar } from './formularios-tab';

/** A checklist that is filled in for a site, with photos and signatures. */
@Component({
  selector: 'mv-llenar-dialog',
  imports: [
    ...[Button, DayField, DecimalField, Field, Fluid, FormDialog, FormsModule, InputText],
    ...[MultiSelectField, Select, SelectField, SignaturePad, Textarea],
  ],
  templateUrl: './llenar-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LlenarDialog {
  readonly visible = model.required<boolean>();
  /** Each opening is an object of its own, and starts empty. */
  readonly apertura = input.required<PorLlenar | null>();
  readonly enviada = output();

  private readonly operacion = inject(OperacionService);
  private readonly messages = inject(Messages);
  private readonly tablero = inject(Tablero);
  private readonly formularios = inject(Formularios);
  private readonly openings = new Openings();

  protected readonly SI_NO = ['Sí', 'No'];
  /** As it is asked by now: it may change while somebody fills it in. */
  protected readonly formulario = computed(() => {
    const formulario = this.apertura()?.formulario;
    return this.formularios.forms().find(({ _id }) => _id === formulario?._id) ?? formulario;
  });
  /** Only the sites of this very form. */
  protected readonly puestos = latest({ of: this.apertura, load: ({ formulario }) => this.operacion.puestosDe(formulario._id) });
  protected readonly flUn = signal<string | null>(null);
  protected readonly vals = linkedSignal<{ apertura: PorLlenar | null; campos: readonly CampoFormulario[] }, Valores>({
    source: () => ({ apertura: this.apertura(), campos: this.formulario()?.campos ?? [] }),
    computation: ({ apertura, campos }, before) =>
      valoresAlCambiar(campos, before?.source.apertura === apertura ? { campos: before.source.campos, valores: before.value } : null),
  });
  /** Photos that are being made small. */
  private reduciendo: Promise<unknown>[] = [];
  protected readonly guardando = operation(this.openings);
  /** The opening in which an answer got lost. */
  private sinRespuesta: number | null = null;

  constructor() {
    effect(() => {
      const apertura = this.apertura();
      untracked(() => {
        this.empezar(apertura);
      });
    });
  }

  private empezar(apertura: PorLlenar | null): void {
    this.openings.next();
    this.reduciendo = [];
    this.flUn.set(apertura?.un_id ?? null);
  }

  protected poner(clave: string, valor: ValorCampo): void {
    this.vals.update((vals) => ({ ...vals, [clave]: valor }));
  }

  protected fotosDe(clave: string): string[] {
    const fotos = this.vals()[clave];
    return Array.isArray(fotos) ? fotos : [];
  }

  protected quitarFoto(clave: string, place: number): void {
    this.poner(
      clave,
      this.fotosDe(clave).filter((_, index) => index !== place),
    );
  }

  protected fotoCampo(event: Event, clave: string): void {
    const [file] = chosenFiles(event);
    if (!file) return;
    const opening = this.openings.current();
    this.reduciendo.push(
      photoAsDataUrl(file).then(
        (foto) => {
          if (opening === this.openings.current()) this.poner(clave, [...this.fotosDe(clave), foto]);
        },
        () => {
          this.messages.error('No se pudo leer la foto');
        },
      ),
    );
  }

  protected enviarResp(): void {
    const [un_id, formulario] = [this.flUn(), this.formulario()];
    if (!formulario) return;
    if (!un_id) {
      this.messages.warn('Escoja el puesto');
      return;
    }
    const send = async () => {
      const [lugar] = await Promise.all([dondeEstoy(), ...this.reduciendo]);
      return firstValueFrom(this.unaVez(formulario._id, { un_id, valores: this.vals(), ...lugar }));
    };
    this.guardando.run(send, {
      done: ({ alertas, caso_id }, here) => {
        const hallazgos = alertas.length ? `${alertas.length} hallazgo(s)${caso_id ? ', se abrió un caso' : ''}.` : 'Sin hallazgos.';
        this.tablero.ok('Formulario enviado', hallazgos);
        if (here) this.visible.set(false);
        this.enviada.emit();
      },
      failed: (error) => {
        this.tablero.err(error);
        if (mayBeStored(error)) this.sinRespuesta = this.openings.current();
        if (!(errorStatus(error) >= 400 && errorStatus(error) < 500)) return;
        // It may ask for something that wasn't there when it was opened.
        this.formularios.activos.reload();
        this.puestos.reload();
      },
    });
  }

  /** After a try whose answer got lost it is looked for before it is sent again: its findings have opened a case. */
  private unaVez(formulario_id: string, body: RespuestaBody): Observable<RespuestaEnviada> {
    const enviar = this.operacion.responder(formulario_id, body);
    if (this.sinRespuesta !== this.openings.current()) return enviar;
    return this.operacion.respuestas({ formulario_id, desde: diaHace(1) }).pipe(
      switchMap(({ items = [] }) => {
        const enviada = items.find((una) => reciente(una.at) && mismaRespuesta(una, body.un_id, body.valores));
        return enviada ? of({ alertas: enviada.alertas ?? [], caso_id: enviada.caso_id ?? null }) : enviar;
      }),
    );
  }
}
