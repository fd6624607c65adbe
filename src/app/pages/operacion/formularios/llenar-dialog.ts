import { ChangeDetectionStrategy, Component, effect, inject, input, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { chosenFiles } from '@core/files/chosen-files';
import { photoAsDataUrl } from '@core/files/reduce-photo';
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
import { firstValueFrom } from 'rxjs';
import type { ValorCampo } from '../formulario-operacion';
import { OperacionService } from '../operacion-service';
import { Tablero } from '../tablero';
import { dondeEstoy } from './donde-estoy';
import type { PorLlenar } from './formularios-tab';

type Valores = Readonly<Record<string, ValorCampo>>;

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
  private readonly openings = new Openings();

  protected readonly SI_NO = ['Sí', 'No'];
  /** Only the sites of this very form. */
  protected readonly puestos = latest({ of: this.apertura, load: ({ formulario }) => this.operacion.puestosDe(formulario._id) });
  protected readonly flUn = signal<string | null>(null);
  protected readonly vals = signal<Valores>({});
  private readonly firmas = signal<Valores>({});
  /** Photos that are being made small. */
  private reduciendo: Promise<unknown>[] = [];
  protected readonly guardando = operation(this.openings);

  constructor() {
    effect(() => {
      const apertura = this.apertura();
      untracked(() => {
        this.empezar(apertura);
      });
    });
  }

  private empezar(apertura: PorLlenar | null): void {
    const conLista = apertura?.formulario.campos.filter(({ tipo }) => tipo === 'foto' || tipo === 'multiple') ?? [];
    this.openings.next();
    this.reduciendo = [];
    this.flUn.set(apertura?.un_id ?? null);
    this.firmas.set({});
    this.vals.set(Object.fromEntries(conLista.map(({ clave = '' }) => [clave, []])));
  }

  protected poner(clave: string, valor: ValorCampo): void {
    this.vals.update((vals) => ({ ...vals, [clave]: valor }));
  }

  protected firmar(clave: string, firma: string): void {
    this.firmas.update((firmas) => ({ ...firmas, [clave]: firma }));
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
    const [un_id, formulario] = [this.flUn(), this.apertura()?.formulario];
    if (!formulario) return;
    if (!un_id) {
      this.messages.warn('Escoja el puesto');
      return;
    }
    const send = async () => {
      const [lugar] = await Promise.all([dondeEstoy(), ...this.reduciendo]);
      const valores = { ...this.vals(), ...this.firmas() };
      return firstValueFrom(this.operacion.responder(formulario._id, { un_id, valores, ...lugar }));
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
      },
    });
  }
}
