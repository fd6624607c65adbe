/*
 * Fills a form each time the dialog becomes visible, checks it, and sends it as a creation or an
 * update. `fill` keeps the data as they were at that moment in `before`, which an update later
 * needs to tell what was changed here. Both ways run through `saving`, which shares `openings`
 * with `fill`: an answer that arrives late is still reported and emitted, but closes the dialog
 * only if it belongs to the current opening. After a failure the form stays open with what was
 * typed.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { esColor } from '@company/catalogos';
import { reasonOr } from '@core/api/refusals';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { recordIn, saveWhole } from '@core/forms/save-whole';
import { catalogue } from '@core/lists/catalogue';
import { Messages } from '@core/messages/messages';
import { Aviso } from '@shared/page/aviso';
import { ImageUpload } from '@shared/controls/image-upload/image-upload';
import { KEEP_FOCUS } from '@shared/fields/lookup-field';
import { DocumentField } from '@shared/fields/document-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { SelectField } from '@shared/fields/select-field';
import { AutoComplete } from 'primeng/autocomplete';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { map } from 'rxjs';
import { Administrador, administradorNuevo, faltaEnAdministrador, TIPOS_DOCUMENTO } from './administrador';
import { DomusService } from './domus-service';
import {
  ciudadesDe,
  conSede,
  cuerpoDe,
  datosDe,
  DatosEmpresa,
  defaultsFor,
  DomusEmpresa,
  normalizeDistribuciones,
  SEGMENTOS,
  sugerirDistribucion,
} from './empresa-domus';
import { INDICATIVOS } from './indicativos';

/** Creates an organisation together with its administrator, or edits its general data. */
@Component({
  selector: 'mv-domus-company-dialog',
  imports: [Aviso, AutoComplete, DocumentField, Field, Fluid, FormDialog, FormsModule, ImageUpload, InputText, Select, SelectField],
  templateUrl: './empresa-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DomusCompanyDialog {
  readonly visible = model(false);
  readonly mode = input<'create' | 'edit'>('create');
  readonly initialData = input<DomusEmpresa | null>(null);
  readonly saved = output<DomusEmpresa | null>();

  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  private readonly openings = new Openings();
  protected readonly saving = operation(this.openings);

  protected readonly segmentos = SEGMENTOS;
  protected readonly tiposDocumento = TIPOS_DOCUMENTO;
  protected readonly indicativos = INDICATIVOS;
  /**
   * Sites become options by city, one for each; `fill` asks for them at every opening.
   */
  protected readonly ciudades = catalogue('/un', { limit: 1000, estado: 'activa' }, ciudadesDe);
  /**
   * An organisation being edited may belong to a site that is not among the options, for instance
   * another one in the same city. Its own is worked in, or the field would have nothing to show
   * for it.
   */
  protected readonly opcionesCiudad = computed(() => conSede(this.ciudades.items(), this.isNew() ? null : this.initialData()));

  /** A save waits for its upload, or the logo would be missing. */
  protected readonly logo = viewChild(ImageUpload);
  protected readonly form = signal<DatosEmpresa>(datosDe());
  protected readonly admin = signal<Administrador>(administradorNuevo());
  protected readonly sugerencias = signal<string[]>([]);
  /** Only what was typed is highlighted by itself. */
  protected readonly hayTexto = signal(false);
  protected readonly keepFocus = KEEP_FOCUS;
  /**
   * The baseline of an update. It must not change while the form is being edited, or changes would
   * go unnoticed.
   */
  private before = datosDe();
  /** The kinds are still the usual ones: they follow the segment. */
  private distribPristine = true;

  /**
   * Edit mode without a record counts as new too, since there would be no identifier to update.
   */
  protected readonly isNew = computed(() => this.mode() === 'create' || !this.initialData());

  constructor() {
    // Follows `visible` and, while open, the inputs that decide which record is shown. The filling
    // is untracked, so signals read inside it cannot set it off again and wipe what has been
    // typed.
    effect(() => {
      if (!this.visible()) return;
      const empresa = this.isNew() ? null : this.initialData();
      untracked(() => {
        this.fill(empresa);
      });
    });
  }

  private fill(empresa: DomusEmpresa | null): void {
    // Marks a new opening, so an answer to an earlier save no longer closes the dialog.
    this.openings.next();
    this.ciudades.load();
    this.before = empresa ? datosDe(empresa) : datosDe();
    // Stored kinds are somebody's choice and are left alone when the segment changes. A list that
    // holds nothing but blanks counts as none.
    this.distribPristine = !normalizeDistribuciones(empresa?.distribuciones ?? []).length;
    // A deep copy, so that the list of kinds is not shared between the form and the baseline.
    this.form.set(structuredClone(this.before));
    this.admin.set(administradorNuevo());
  }

  /**
   * With the kinds untouched, another segment brings its own usual ones; after a kind has been
   * picked or typed, the list stays as it is.
   */
  protected onSegmentoChange(segmento: string | null): void {
    this.form.update((form) => ({ ...form, segmento, distribuciones: this.distribPristine ? defaultsFor(segmento) : form.distribuciones }));
  }

  protected searchDistrib(typed: string): void {
    const { segmento, distribuciones } = this.form();
    this.hayTexto.set(!!typed.trim());
    // The kinds already chosen are passed along so that they are not offered again: "local" gives
    // no suggestion once "Local" is there.
    this.sugerencias.set(sugerirDistribucion(typed, segmento, distribuciones));
  }

  /**
   * Runs after every change to the kinds. It ends their tie to the segment and tidies the list, so
   * "LOCAL" beside "Local" leaves a single entry.
   */
  protected onDistribSelect(): void {
    this.distribPristine = false;
    this.form.update((form) => ({ ...form, distribuciones: normalizeDistribuciones(form.distribuciones) }));
  }

  /** What was typed counts, also without Enter. */
  protected addTyped(field: HTMLInputElement): void {
    if (!field.value.trim()) return;
    // Kept before the field is emptied. The typed text goes in raw, as `onDistribSelect` tidies it
    // and drops it if it is a repeat.
    const typed = field.value;
    field.value = '';
    this.form.update((form) => ({ ...form, distribuciones: [...form.distribuciones, typed] }));
    this.onDistribSelect();
  }

  /**
   * Gives the first complaint, or an empty string when the form may be sent. A blank colour is
   * accepted. City and administrator are asked for only on creation, so an older record without a
   * city can still be edited.
   */
  private falta(): string {
    const { nombre, segmento, un_id, color_primary } = this.form();
    if (!nombre.trim()) return 'El nombre es obligatorio.';
    if (!segmento) return 'Selecciona el tipo (PH o Empresa).';
    if (color_primary.trim() && !esColor(color_primary.trim())) return 'El color se escribe como #0F2A5C.';
    if (!this.isNew()) return '';
    return un_id ? faltaEnAdministrador(this.admin()) : 'Selecciona la ciudad de la sede administrativa.';
  }

  protected save(): void {
    const missing = this.falta();
    if (missing) {
      this.messages.warn('Revisa el formulario', missing);
      return;
    }
    // Not being new implies that there is a record, so the empty identifier merely satisfies the
    // type.
    if (this.isNew()) this.create();
    else this.update(this.initialData()?._id ?? '');
  }

  private create(): void {
    // Copied when sending, so the message names the address that was sent, even if the form has
    // been filled anew by the time the answer comes.
    const admin = { ...this.admin() };
    this.saving.run(this.domus.crearEmpresa({ ...cuerpoDe(this.form()), admin }), {
      done: (answer, here) => {
        const address = answer.email_to || admin.email;
        // The organisation exists in both cases. A letter that did not go out is therefore a
        // warning, not a failure, and the dialog still emits and closes; trying again would create
        // a second one.
        if (answer.email_sent) {
          const detail = `Se envió el correo de acceso a ${address}. Si no llega, revisa que esa dirección esté bien escrita.`;
          this.messages.success('Empresa creada', detail, { life: 9000 });
        } else {
          const detail = `No se pudo enviar el correo a ${address}. Avísale al administrador que se le generó una clave temporal y que deberá cambiarla al entrar por primera vez.`;
          this.messages.warn('Empresa creada, pero el correo no salió', detail, { life: 9000 });
        }
        // Null tells the page that something was created but cannot be opened; it then just
        // reloads its list.
        this.saved.emit(answer.item ?? (answer._id ? (answer as DomusEmpresa) : null));
        if (here) this.visible.set(false);
      },
      failed: this.failed,
    });
  }

  /** Only what was changed here goes over what is stored by now. */
  private update(id: string): void {
    const request = saveWhole<DatosEmpresa, unknown>({
      record: id,
      // Looks for the record by its identifier in the list, and brings it into the form's shape so
      // that it can be compared with `before` and `after`.
      read: () => this.domus.empresas().pipe(recordIn<DomusEmpresa>(id), map(datosDe)),
      before: this.before,
      after: structuredClone(this.form()),
      // Receives the merged data, not the form as it stands, and drops the blanks through
      // `cuerpoDe` as a creation does.
      write: (whole) => this.domus.actualizarEmpresa(id, cuerpoDe(whole)),
    });
    this.saving.run(request, {
      done: (_, here) => {
        this.messages.success('Cambios guardados');
        // This is the record as it was at opening, not as it was saved. It serves as a signal, on
        // which the page reads its list again.
        this.saved.emit(this.initialData());
        if (here) this.visible.set(false);
      },
      failed: this.failed,
    });
  }

  /**
   * An arrow function held in a field, so `this` is still the dialog when it is passed on as a
   * callback. The backend's own reason goes before the general text.
   */
  private readonly failed = (error: unknown): void => {
    this.messages.error('Error', reasonOr(error, 'No fue posible guardar.'));
  };
}
