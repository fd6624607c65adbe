import { ChangeDetectionStrategy, Component, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { Openings } from '@core/forms/openings';
import { saveWhole } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { OPCIONES_INDICATIVO } from '@core/names/phones';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map } from 'rxjs';
import { AgenteBotApi } from '../agente-bot-api';
import { Contacto } from '../contacto';
import { diFallo } from '../fallo';
import { CANALES, cuerpoEditado, cuerpoNuevo, etiquetasDe, FichaContacto, fichaDe, fichaNueva, reparoDeFicha } from './ficha-contacto';

/** What the team knows of a contact. */
@Component({
  selector: 'mv-ficha-contacto-dialog',
  imports: [Button, Field, Fluid, FormDialog, FormsModule, InputText, Select, SelectField, Textarea],
  templateUrl: './ficha-contacto-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FichaContactoDialog {
  private readonly api = inject(AgenteBotApi);
  private readonly messages = inject(Messages);
  /** Saved: the list is to be read again. */
  readonly guardado = output();
  /** The mark of a contact has changed; the rest of it may still be being edited. */
  readonly marcado = output<{ id: string; noInteresado: boolean }>();

  protected readonly canales = CANALES;
  protected readonly indicativos = [...OPCIONES_INDICATIVO];

  private readonly openings = new Openings();
  protected readonly guardar = operation(this.openings);
  protected readonly marcar = operation(this.openings);
  protected readonly visible = signal(false);
  protected readonly form = signal(fichaNueva());
  protected readonly noInteresado = signal(false);
  /** The tags as they are being typed. */
  protected readonly etiquetas = signal('');
  private antes = fichaNueva();

  abrir(contacto?: Contacto): void {
    this.openings.next();
    this.antes = contacto ? fichaDe(contacto) : fichaNueva();
    this.form.set(structuredClone(this.antes));
    this.noInteresado.set(!!contacto?.noInteresado);
    this.etiquetas.set(this.antes.etiquetas.join(', '));
    this.visible.set(true);
  }

  protected poner(cambio: Partial<FichaContacto>): void {
    this.form.update((form) => ({ ...form, ...cambio }));
  }

  protected ponerEtiquetas(texto: string): void {
    this.etiquetas.set(texto);
    this.poner({ etiquetas: etiquetasDe(texto) });
  }

  protected enviar(): void {
    const form = this.form();
    const reparo = reparoDeFicha(form);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    const { id } = form;
    const envio = id
      ? saveWhole({
          record: id,
          // What a colleague has written meanwhile stays.
          read: () => this.api.contacto(id).pipe(map(fichaDe)),
          before: this.antes,
          after: form,
          written: ['notas'],
          write: (ficha) => this.api.actualizarContacto(id, cuerpoEditado(ficha)),
        })
      : this.api.crearContacto(cuerpoNuevo(form));
    this.guardar.run(envio, {
      done: (_, here) => {
        if (here) this.visible.set(false);
        this.messages.success(id ? 'Contacto actualizado' : 'Contacto creado');
        this.guardado.emit();
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }

  protected alternarMarca(): void {
    const { id } = this.form();
    if (!id) return;
    const noInteresado = !this.noInteresado();
    this.marcar.run(this.api.noInteresado(id, noInteresado), {
      done: (_, here) => {
        if (here) this.noInteresado.set(noInteresado);
        this.marcado.emit({ id, noInteresado });
        if (noInteresado) this.messages.success('Marcado', 'No entrará en los envíos que empieza la empresa.');
        else this.messages.success('Marca quitada', 'Vuelve a entrar en los envíos.');
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }
}
