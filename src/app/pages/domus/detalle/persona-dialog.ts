/*
 * Holds the form for a person of the open organisation, for both creating and editing; an empty
 * `id` means creating. Each opening sets the person, the units already known and a new question
 * for the full list of units, and only then shows the form. Saving checks the fields, then either
 * merges the edits with the stored record or creates a new one, and announces the change through
 * `Organizacion`. A unit can be created meanwhile in a second dialog, which hands it back through
 * a callback.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, computed, inject, Injector, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { errorCode } from '@core/api/http-errors';
import { refusalText } from '@core/api/refusals';
import { dialogForm } from '@core/forms/dialog-form';
import { recordIn } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { matchesAllWords, PALABRAS_FILTER } from '@core/lists/word-filter';
import { Messages } from '@core/messages/messages';
import { Aviso } from '@shared/page/aviso';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { MultiSelect } from 'primeng/multiselect';
import { map } from 'rxjs';
import { emailErrorMessage, isValidEmail } from '../correo';
import { DomusService, razonDe } from '../domus-service';
import { esPh } from '../empresa-domus';
import { Organizacion } from '../organizacion';
import { DomusUsuario, formaDe, FormaPersona, oficinasDe, personaNueva, rolesDe } from '../persona-domus';
import { DomusOficina, opcionesDeUnidades } from '../unidad-domus';
import { UnidadDomusDialog } from './unidad-dialog';

/** Creates or edits somebody who signs in to the app, with their units. A missing unit is created on the way. */
@Component({
  selector: 'mv-persona-domus-dialog',
  imports: [Aviso, Button, DocumentField, Field, Fluid, FormDialog, FormsModule, InputText, MultiSelect, SelectField, UnidadDomusDialog],
  templateUrl: './persona-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonaDomusDialog {
  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  protected readonly organizacion = inject(Organizacion);
  private readonly injector = inject(Injector);
  /**
   * Reading it before the view exists throws, so it is used from event handlers only.
   */
  private readonly unidadDialog = viewChild.required(UnidadDomusDialog);

  protected readonly seg = this.organizacion.seg;
  protected readonly ph = computed(() => esPh(this.organizacion.selected()));
  protected readonly roles = computed(() => rolesDe(this.organizacion.selected()));
  /**
   * In lower case, to be set in the middle of sentences.
   */
  protected readonly palabras = computed(() => {
    const { unidades, unidadSingular, ejemploUnidad } = this.seg();
    return { unidades: unidades.toLowerCase(), unidad: unidadSingular.toLowerCase(), ejemplo: ejemploUnidad.toLowerCase() };
  });

  /** Empty for somebody new. */
  protected readonly id = signal('');
  protected readonly persona = dialogForm<FormaPersona>(personaNueva);

  /** Read anew at each opening. */
  private readonly pregunta = signal<{ id: string } | null>(null);
  protected readonly unidades = latest({ of: () => this.pregunta(), load: ({ id }) => this.domus.unidades(id), keep: true });
  /** Named by the person's record, or created here: they have their names before the list has come. */
  private readonly conocidas = signal<readonly DomusOficina[]>([]);
  protected readonly officeOptions = computed(() => {
    // Empty until the first answer, while the units in `conocidas` already give the chosen ones a
    // name.
    const leidas = this.unidades.value()?.items ?? [];
    // A unit that was read wins over the known copy, so none is offered twice: A and B read, with
    // B and C known, give A, B and C.
    const otras = this.conocidas().filter(({ _id }) => !leidas.some((unidad) => unidad._id === _id));
    return opcionesDeUnidades([...leidas, ...otras], this.organizacion.selected());
  });
  protected readonly buscado = signal('');
  /**
   * True only when something was typed and no label holds its words; a blank search is no miss.
   */
  protected readonly sinCoincidencias = computed(
    () => this.buscado().trim() !== '' && !this.officeOptions().some(({ label }) => matchesAllWords(label, this.buscado())),
  );
  protected readonly PALABRAS_FILTER = PALABRAS_FILTER;

  constructor() {
    this.organizacion.cambios.pipe(takeUntilDestroyed()).subscribe(() => {
      // A closed dialog needs no refresh, since the next opening asks again. While it is open,
      // this brings in units just created or changed.
      if (this.persona.visible()) this.unidades.reload();
    });
  }

  crear(): void {
    this.abrir(null);
  }

  editar(persona: DomusUsuario): void {
    this.abrir(persona);
  }

  /**
   * Everything the form depends on is set before it opens. Nothing may be left over from the last
   * person: a stale `id` would turn a creation into an edit of somebody else.
   */
  private abrir(persona: DomusUsuario | null): void {
    const empresa = this.organizacion.selected()?._id;
    this.id.set(persona?._id ?? '');
    this.conocidas.set(persona ? oficinasDe(persona) : []);
    // A new object each time, so that opening again for the same organisation still counts as a
    // change and reads the units anew.
    this.pregunta.set(empresa ? { id: empresa } : null);
    this.persona.open(persona ? formaDe(persona) : {});
  }

  /** What is found changes the height of the list, which may lie above its field. */
  protected buscar(list: MultiSelect, text: string): void {
    this.buscado.set(text);
    // The list has its new height only after the next render, so aligning it sooner would measure
    // the old one. The injector is passed because an event handler runs outside an injection
    // context.
    afterNextRender({ read: () => list.overlayViewChild?.alignOverlay() }, { injector: this.injector });
  }

  /** The new unit joins the person for whom it was begun, and no other. */
  protected crearUnidadDesdeUsuario(list: MultiSelect, etiqueta = ''): void {
    // Marks the present opening, to be compared when the unit is stored. If the dialog was opened
    // for Ana and then for Luis in between, the marks differ and Luis does not get Ana's unit.
    const opening = this.persona.openings.current();
    list.hide();
    this.unidadDialog().crear(etiqueta, (nueva) => {
      if (opening !== this.persona.openings.current()) return;
      // Known before it is chosen, so that the new id has an option with a name although the list
      // was read without it.
      this.conocidas.update((conocidas) => [...conocidas, nueva]);
      // Starts from the units chosen by now, not from those chosen when the creation began. The
      // set drops a repeated id: a and b, joined by b, stay a and b.
      this.persona.patch({ office_ids: [...new Set([...this.persona.form().office_ids, nueva._id])] });
    });
  }

  /**
   * Gives title and text of the first fault, or null when the form may be saved.
   */
  private falta(): [string, string] | null {
    const { nombres, apellidos, cedula, email } = this.persona.form();
    if (!nombres.trim() || !apellidos.trim()) return ['Revisa', 'Nombres y apellidos son obligatorios.'];
    // Asked of new people only, so a record stored without it can still be edited.
    if (!this.id() && !cedula.trim()) return ['Revisa', 'La cédula es obligatoria.'];
    // The email may be left out, but one that is filled in has to be valid.
    return email.trim() && !isValidEmail(email) ? ['Revisa el correo', emailErrorMessage(email)] : null;
  }

  protected saveUser(): void {
    // A deep copy, so typing while the request is under way changes neither what is sent nor the
    // address named in the message afterwards.
    const [empresa, id, form] = [this.organizacion.selected()?._id, this.id(), structuredClone(this.persona.form())];
    const missing = this.falta();
    if (missing) this.messages.warn(...missing);
    if (missing || !empresa) return;
    const failed = (error: unknown): void => {
      // False for other errors, which lets `||` below go on to the general text.
      const duplicate = errorCode(error) === 'duplicate' && 'Ya existe un usuario con esa cédula en esta empresa.';
      this.messages.error('Error', duplicate || refusalText({ other: razonDe(error) || 'No fue posible guardar.' }, error));
      // Stored by a colleague, or by a try whose answer got lost: the list shows who it is.
      if (duplicate) this.organizacion.cambio(empresa);
    };
    if (id) {
      // The stored person is read again from the whole list and brought into the shape of the
      // form, for `merged` to combine with what was edited. What is then written is the whole
      // form, not only the changed fields.
      const request = this.persona.merged({
        read: () => this.domus.personas(empresa).pipe(recordIn<DomusUsuario>(id), map(formaDe)),
        write: (whole) => this.domus.actualizarPersona(empresa, id, { _id: id, ...whole }),
      });
      this.persona.save(request, {
        done: () => {
          this.messages.success('Cambios guardados');
          this.organizacion.cambio(empresa);
        },
        failed,
      });
      return;
    }
    this.persona.save(this.domus.crearPersona(empresa, form), {
      // The person exists whether or not the email went out; the message mentions the email only
      // if the answer says it was sent.
      done: ({ email_sent }) => {
        const sent = email_sent ? `Correo de acceso enviado a ${form.email}. ` : '';
        this.messages.success('Usuario creado', `${sent}Se generó una clave temporal que deberá cambiar al entrar por primera vez.`, {
          life: 8000,
        });
        this.organizacion.cambio(empresa);
      },
      failed,
    });
  }
}
