/*
 * Publishes a new version of an app, or corrects a published one, from a form held in signals.
 * crear and editar fill that state after a common reset in open; submit then checks the version
 * and takes one of three paths: a correction, a publication of the console, or one of an app,
 * which on android sends the package first. All three run through the one guardar operation and
 * end in finish, which closes the dialog, or in fail, which leaves it open; both emit changed. The
 * pair of app and platform steers the form: when it changes, address, package and typed numbers
 * start over.
 */
import { ChangeDetectionStrategy, Component, computed, ElementRef, inject, linkedSignal, output, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { cleanErrorText, errorStatus, extractErrorDetail } from '@core/api/http-errors';
import { askedFirst } from '@core/forms/asked-first';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { recordIn, saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { htmlToText } from '@core/names/capitalize';
import { opcionesDe } from '@core/names/words';
import { AppVersionService } from '@core/session/app-version-service';
import { normalizeEditorLists } from '@shared/controls/editor-lists';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { RichTextField } from '@shared/fields/rich-text-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { FormDialog } from '@shared/page/form-dialog';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { ProgressBar } from 'primeng/progressbar';
import { Select } from 'primeng/select';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { firstValueFrom, map } from 'rxjs';
import { APPS, CambioVersion, esZoduva, formatBytes, Par, PLATAFORMAS, ultimaPublicada, VersionApp } from './version-app';
import { VersionesService } from './versiones-service';

type Words = readonly [summary: string, detail: string];

/** What a step of a publication is told as when it fails. */
class StepFailed extends Error {
  /**
   * Keeps the two parts of the message for the user, and the first error as the cause, because
   * publicarApp looks there for a 409.
   */
  constructor(
    readonly told: Words,
    cause: unknown,
  ) {
    super(told.join(': '), { cause });
  }
}

/**
 * Cuts a version down to the four fields that a correction writes. What is read, what was before
 * and what comes after all pass through here, so saveWhole gets three records of one shape with
 * their lists in one form.
 */
const paraGuardar = ({ obligatoria, retirada, notas_html, url_descarga }: CambioVersion): CambioVersion => ({
  obligatoria,
  retirada,
  notas_html: normalizeEditorLists(notas_html),
  url_descarga,
});

/** Publishes a version of one of the apps, with its package where there is one, or corrects a published one. */
@Component({
  selector: 'mv-version-dialog',
  imports: [Field, FileZone, Fluid, FormDialog, FormsModule, NUMBER_FIELD, InputText, ProgressBar, RichTextField, Select, ToggleSwitch],
  templateUrl: './version-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VersionDialog {
  /** The list is no longer as it was; after a lost answer that may be so, too. */
  readonly changed = output();

  private readonly versiones = inject(VersionesService);
  private readonly messages = inject(Messages);
  private readonly consola = inject(AppVersionService);
  private readonly panel = viewChild<ElementRef<HTMLElement>>('panel');

  protected readonly apps = opcionesDe(APPS);
  protected readonly plataformas = opcionesDe(PLATAFORMAS);
  protected readonly formatBytes = formatBytes;

  protected readonly visible = signal(false);
  protected readonly editada = signal<VersionApp | null>(null);
  /** On the console's own tab there is nothing to choose but its version. */
  protected readonly soloZoduva = signal(false);

  protected readonly app = signal('vl');
  protected readonly plataforma = signal('android');
  protected readonly obligatoria = signal(true);
  protected readonly retirada = signal(false);
  protected readonly notas = signal('');
  /**
   * A change of app or platform makes a new object, and the linked signals below start over from
   * it. Setting the same two values again changes nothing here, so open, crear and editar must
   * reset those signals themselves.
   */
  private readonly par = computed<Par>(() => ({ app: this.app(), plataforma: this.plataforma() }));
  /** Of this app alone: under another one's name they would be forced on its users. */
  protected readonly url = linkedSignal<Par, string>({ source: this.par, computation: () => '' });
  protected readonly apkFile = linkedSignal<Par, File | null>({ source: this.par, computation: () => null });
  /** What was typed for it; until then both follow its versions before. */
  protected readonly versionTyped = linkedSignal<Par, string | null>({ source: this.par, computation: () => null });
  /**
   * Undefined means untouched, so build proposes a number. Null is a value of its own: a record
   * without a build shows an empty field, not a proposal.
   */
  protected readonly buildTyped = linkedSignal<Par, number | null | undefined>({ source: this.par, computation: () => undefined });
  protected readonly zoduva = computed(() => esZoduva(this.par()));
  /**
   * Asked for only while the dialog is open for a new version. An answer without items counts as
   * an empty list, that is, as no versions before, and not as unknown.
   */
  protected readonly anteriores = latest<VersionApp[], Par>({
    of: () => (this.visible() && !this.editada() ? this.par() : null),
    load: (par) => this.versiones.list(par).pipe(map(({ items = [] }) => items)),
  });
  /**
   * Until the answer is there an empty list is searched, so this alone can't tell a first version
   * from an unread list; siguienteBuild looks at value() for that.
   */
  protected readonly ultima = computed(() => ultimaPublicada(this.anteriores.value() ?? [], this.par()));
  /** Unknown until the versions before were read. */
  private readonly siguienteBuild = computed(() => (this.anteriores.value() ? (this.ultima()?.build_number ?? 0) + 1 : null));
  /**
   * Whatever was typed wins, even an emptied field, as only null falls through. Untouched, it
   * shows the last version, say 2.3.0, as a text to start from.
   */
  protected readonly version = computed(() => this.versionTyped() ?? this.ultima()?.version ?? '');
  /**
   * With a last build of 41 and nothing typed this is 42; with 50 typed it is 50; with nothing
   * typed and the versions before unread it is null.
   */
  protected readonly build = computed(() => {
    const typed = this.buildTyped();
    return typed === undefined ? this.siguienteBuild() : typed;
  });

  private readonly openings = new Openings();
  protected readonly guardar = operation(this.openings);
  private readonly preguntar = askedFirst<CambioVersion>({ notas_html: ({ notas_html }) => htmlToText(notas_html) });
  /** The step that a publication is at, while a package is on its way. */
  protected readonly uploadLabel = signal('');
  protected readonly enviado = signal({ sent: 0, total: 0 });
  /**
   * 1 of 2 bytes gives 50. A total of 0, as before the first report, gives 0, where the division
   * would give NaN.
   */
  protected readonly uploadProgress = computed(() => {
    const { sent, total } = this.enviado();
    return total ? Math.round((sent / total) * 100) : 0;
  });

  /**
   * What was typed is cleared after open, and cleared to null and undefined rather than to empty
   * values, so that version and build go back to their proposals.
   */
  crear(par: Par): void {
    this.open(null, par);
    this.obligatoria.set(true);
    this.retirada.set(false);
    this.notas.set('');
    this.versionTyped.set(null);
    this.buildTyped.set(undefined);
  }

  /**
   * The record serves as its own pair. Its numbers are set as if typed, for no versions before are
   * read during a correction and nothing would be proposed. That has to follow open: a changed
   * pair resets both, and values set earlier would be lost. A missing build becomes null, as
   * undefined would ask for a proposal.
   */
  editar(version: VersionApp): void {
    this.open(version, version);
    this.obligatoria.set(version.obligatoria);
    this.retirada.set(version.retirada);
    this.notas.set(normalizeEditorLists(version.notas_html));
    this.versionTyped.set(version.version);
    this.buildTyped.set(version.build_number ?? null);
  }

  /**
   * Address and package are cleared by hand, for their signals start over only with another pair:
   * opened twice for the same app, the dialog would still hold the last package.
   */
  private open(editada: VersionApp | null, { app, plataforma }: Par): void {
    this.openings.next();
    this.editada.set(editada);
    // Settled once for each opening, whereas zoduva follows the app and platform chosen in the
    // form.
    this.soloZoduva.set(esZoduva({ app, plataforma }));
    this.app.set(app);
    this.plataforma.set(plataforma);
    this.url.set('');
    this.apkFile.set(null);
    this.uploadLabel.set('');
    this.visible.set(true);
  }

  /**
   * Looks at the first file alone and goes by the ending of its name in any case, so velaris.APK
   * is taken. A refused file leaves the one chosen before in place; an empty list ends in the
   * warning for an invalid file.
   */
  protected acceptFile([file]: File[]): void {
    const name = file?.name.toLowerCase() ?? '';
    if (name.endsWith('.aab')) {
      const why = 'Solo se puede subir el .apk. El .aab no se puede instalar directamente en el teléfono (es formato de Play Store).';
      this.messages.warn('No se puede subir el .aab', why);
    } else if (!name.endsWith('.apk')) this.messages.warn('Archivo inválido', 'Solo se puede subir el archivo .apk de la app.');
    else this.apkFile.set(file ?? null);
  }

  /**
   * An empty version stops every path. The check for a correction must come before the one for the
   * console, or correcting a console version would publish another.
   */
  protected submit(): void {
    const editada = this.editada();
    if (!this.version()) this.messages.warn('Falta versión', 'Indica el número de versión (ej. 0.2.0).');
    else if (editada) this.corregir(editada);
    else if (this.zoduva()) this.publicarZoduva();
    else this.publicarApp();
  }

  /**
   * Version and build are not written, and the address is passed on as the record has it. Given
   * the record as it was opened, as the form has it and as it stands now, a colleague's change
   * survives: if retirada became true meanwhile and only obligatoria was switched here, both are
   * sent as true.
   */
  private corregir(editada: VersionApp): void {
    const after = {
      obligatoria: this.obligatoria(),
      retirada: this.retirada(),
      notas_html: this.notas(),
      url_descarga: editada.url_descarga,
    };
    const save = saveWhole({
      record: editada._id,
      asked: this.preguntar,
      // The current record is found by its id in the list of its own app and platform.
      read: () => this.versiones.list(editada).pipe(recordIn(editada._id), map(paraGuardar)),
      before: paraGuardar(editada),
      after: paraGuardar(after),
      write: (body) => this.versiones.update(editada._id, body),
    });
    this.guardar.run(save, {
      done: () => {
        this.finish('Listo', 'Versión actualizada.');
        if (this.soloZoduva()) this.consola.refresh();
      },
      failed: () => {
        this.fail(['Error', 'No fue posible guardar.']);
      },
    });
  }

  /**
   * One instant gives both values, so the build is the date in whole seconds: 1700000000900 ms
   * becomes 1700000000. The build field of the form isn't used.
   */
  private publicarZoduva(): void {
    const now = new Date();
    const body = { ...this.comun(), build_number: Math.floor(now.getTime() / 1000), fecha: now.toISOString() };
    this.guardar.run(this.versiones.publish(body), {
      done: () => {
        this.finish('Publicada', 'La versión de Zoduva se publicó correctamente.');
        this.consola.refresh();
      },
      failed: () => {
        this.fail(['Error', 'No fue posible publicar.']);
      },
    });
  }

  private publicarApp(): void {
    // An empty field and 0 both give way to the proposal. If the versions before are unread as
    // well, there is no number and nothing is sent.
    const build_number = this.build() || this.siguienteBuild();
    if (!build_number) {
      this.messages.warn('Falta el build', 'No se conocen las versiones anteriores: escribe el build o vuelve a leerlas.');
      return;
    }
    const apk = this.apkFile();
    const android = this.plataforma() === 'android';
    if (android && !apk) {
      this.messages.warn('Falta APK', 'Arrastra el archivo .apk o selecciónalo.');
      return;
    }
    // Another try is for the same version, whatever has become of this one.
    this.buildTyped.set(build_number);
    this.versionTyped.set(this.version());
    const body = { ...this.comun(), build_number };
    // A blank address becomes undefined, which JSON leaves out of the body.
    const otra = { ...body, url_descarga: this.url().trim() || undefined };
    // For android a function is passed, not a running promise: the upload starts when the
    // operation calls it.
    this.guardar.run(android && apk ? () => this.publishAndroid(apk, body) : this.versiones.publish(otra), {
      done: () => {
        if (android) this.finish('Publicada', 'La versión se publicó correctamente.');
        else this.finish('Listo', 'Versión publicada.');
      },
      failed: (error) => {
        // A failed step brings its own words; other errors get the general ones.
        this.fail(error instanceof StepFailed ? error.told : ['Error', 'No fue posible publicar.']);
        // A colleague's build was first: the next number follows from what is there by now.
        if (errorStatus(error instanceof StepFailed ? error.cause : error) !== 409) return;
        // Undefined brings the proposal back, and the reload renews what it rests on: if 42 was
        // taken and is now listed, 43 is offered. The typed version stays.
        this.buildTyped.set(undefined);
        this.anteriores.reload();
      },
    });
  }

  /**
   * A new version goes out as not withdrawn, whatever the form's signal holds.
   */
  private comun(): Omit<VersionApp, '_id'> {
    const common = { ...this.par(), version: this.version(), obligatoria: this.obligatoria(), retirada: false };
    return { ...common, notas_html: normalizeEditorLists(this.notas()) };
  }

  /** Asks for an address, sends the package there, and only then tells the phones of it. */
  private async publishAndroid(file: File, body: Omit<VersionApp, '_id'> & { build_number: number }): Promise<void> {
    // Clears the figures of an earlier try, so the bar starts at 0.
    this.enviado.set({ sent: 0, total: 0 });
    this.uploadLabel.set('Preparando la subida…');
    // The label was set just now and the view isn't redrawn before this code yields; the short
    // wait lets the panel appear. Without a panel nothing scrolls.
    setTimeout(() => this.panel()?.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'center' }), 60);

    const { app, version, build_number } = body;
    const address = this.versiones.uploadAddress({ app, version, build_number }, file.size);
    const { uploadUrl, publicUrl } = await step(firstValueFrom(address), (error) => ['Error', whyNoAddress(error)]);

    this.uploadLabel.set('Subiendo el APK…');
    const sending = this.versiones.putToMinio(file, uploadUrl, (sent, total) => {
      this.enviado.set({ sent, total });
    });
    await step(sending, () => ['Falló la subida', 'No se pudo subir el APK a MinIO. Revisa la conexión.']);
    // The last progress report may come before the end, so the bar is filled here, ahead of the
    // registration.
    this.enviado.set({ sent: file.size, total: file.size });

    this.uploadLabel.set('Publicando la versión…');
    // The date is taken after the upload, so it marks the registration and not the start. The
    // lasting address is stored, not the one used for sending.
    const whole = { ...body, url_descarga: publicUrl, apk_size_bytes: file.size, fecha: new Date().toISOString() };
    await step(firstValueFrom(this.versiones.publish(whole)), () => [
      'Error al registrar',
      'El APK se subió pero falló el registro. Intenta publicar de nuevo con el mismo número.',
    ]);
  }

  private finish(...told: Words): void {
    this.uploadLabel.set('');
    this.apkFile.set(null);
    this.visible.set(false);
    this.messages.success(...told);
    this.changed.emit();
  }

  /**
   * The dialog stays open with its fields and package, so another try needs no new input.
   */
  private fail(told: Words): void {
    this.uploadLabel.set('');
    this.messages.error(...told);
    this.changed.emit();
  }
}

/**
 * Lets a result through and turns a rejection into a StepFailed with the words of that step. The
 * words are made from the error, since those for the first step depend on it.
 */
const step = <Answer>(work: Promise<Answer>, told: (error: unknown) => Words): Promise<Answer> =>
  work.catch((error: unknown) => {
    throw new StepFailed(told(error), error);
  });

/**
 * The server's own text is shown for a 409 alone. For other errors it is empty, and trim takes
 * away the space left after the first sentence.
 */
function whyNoAddress(error: unknown): string {
  const { error: body } = error as { error?: { message?: unknown } | null };
  if (body?.message === 'forbidden') return 'No tienes permiso para publicar versiones (área Sistemas).';
  const taken = errorStatus(error) === 409 ? cleanErrorText(extractErrorDetail(error)) : '';
  return `No fue posible iniciar la subida. ${taken}`.trim();
}
