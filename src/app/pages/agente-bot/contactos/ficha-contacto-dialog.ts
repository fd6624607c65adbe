/*
 * Edits a contact or creates a new one, and sets or lifts its mark of not being interested. abrir
 * fills the form and the two signals beside it, enviar checks the form and saves it, and
 * alternarMarca sends the mark on its own, apart from the save. An existing contact is merged with
 * a fresh read before it is written; a new one goes through crear, which can look up whether an
 * earlier try was stored after all. Both ways end in guardado, while a change of the mark is told
 * by marcado.
 */
import { ChangeDetectionStrategy, Component, inject, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { createdOnce } from '@core/forms/created-once';
import { dialogForm } from '@core/forms/dialog-form';
import { operation } from '@core/forms/operation';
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
import { map, Observable, of } from 'rxjs';
import { AgenteBotApi, itemsDe } from '../agente-bot-api';
import { Contacto } from '../contacto';
import { diFallo } from '../fallo';
import {
  CANALES,
  cuerpoEditado,
  cuerpoNuevo,
  etiquetasDe,
  FichaContacto,
  fichaDe,
  fichaNueva,
  numeroDe,
  reparoDeFicha,
} from './ficha-contacto';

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

  protected readonly ficha = dialogForm<FichaContacto>(fichaNueva, { written: ['notas'] });
  private readonly crear = createdOnce<FichaContacto>(this.ficha.openings);
  /**
   * Bound to the openings of the dialog, so that an answer can be told apart from one that belongs
   * to an earlier opening.
   */
  protected readonly marcar = operation(this.ficha.openings);
  protected readonly noInteresado = signal(false);
  /** The tags as they are being typed. */
  protected readonly etiquetas = signal('');

  abrir(contacto?: Contacto): void {
    const ficha = contacto ? fichaDe(contacto) : fichaNueva();
    // Kept outside the form because it is saved by itself: a mark that was just changed isn't
    // undone or sent again by "Guardar".
    this.noInteresado.set(!!contacto?.noInteresado);
    // The text is set once per opening. If the field were fed from the list of tags, a comma just
    // typed would vanish, as "cliente," and "cliente" give the same single tag.
    this.etiquetas.set(ficha.etiquetas.join(', '));
    this.ficha.open(ficha);
  }

  protected ponerEtiquetas(texto: string): void {
    this.etiquetas.set(texto);
    // The form gets the parsed list at each keystroke, so enviar finds the tags ready whenever it
    // is pressed.
    this.ficha.patch({ etiquetas: etiquetasDe(texto) });
  }

  protected enviar(): void {
    const form = this.ficha.form();
    const reparo = reparoDeFicha(form);
    if (reparo) {
      this.messages.warn(...reparo);
      return;
    }
    // Taken from the form at the moment of sending: it decides between change and creation here
    // and picks the wording of the message later.
    const { id } = form;
    // Shared by both ways: crear needs it too, for a contact that a failed try has stored and that
    // now gets the corrected values.
    const update = (id: string, ficha: FichaContacto) => this.api.actualizarContacto(id, cuerpoEditado(ficha));
    const envio = id
      ? // What a colleague has written meanwhile stays.
        this.ficha.merged({ read: () => this.api.contacto(id).pipe(map(fichaDe)), write: (ficha) => update(id, ficha) })
      : this.crear(form, {
          create: (ficha) => this.api.crearContacto(cuerpoNuevo(ficha)),
          find: (enviada) => this.buscar(enviada),
          update,
        });
    this.ficha.save(envio, {
      done: () => {
        this.messages.success(id ? 'Contacto actualizado' : 'Contacto creado');
        this.guardado.emit();
      },
      failed: (error) => {
        diFallo(this.messages, error);
      },
    });
  }

  /** A number can't be changed afterwards: with another one it is another contact. */
  private buscar(enviada: FichaContacto): Observable<string | undefined> {
    const numero = numeroDe(enviada);
    // After a failed try the number may have been corrected. Then the contact sent before isn't
    // the one meant now, and none is reported as found, so it won't be overwritten.
    if (numero !== numeroDe(this.ficha.form())) return of(undefined);
    return this.api
      .contactos({ search: numero, limit: 25 })
      .pipe(map((answer) => itemsDe(answer).find(({ telefono }) => telefono?.celularCompleto === numero)?.id));
  }

  protected alternarMarca(): void {
    const { id } = this.ficha.form();
    // A contact that isn't stored yet has no id and so nothing to mark.
    if (!id) return;
    // The wanted value is fixed before the request and shown after the answer; a failure leaves
    // the mark on screen as it was.
    const noInteresado = !this.noInteresado();
    this.marcar.run(this.api.noInteresado(id, noInteresado), {
      done: (_, here) => {
        // Once the dialog has been opened for somebody else, the signal belongs to that contact
        // and must not be touched. The event below goes out in either case, since it carries the
        // id of the one that was marked.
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
