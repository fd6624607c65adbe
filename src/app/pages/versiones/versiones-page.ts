/*
 * Shows the published versions of the app whose tab is chosen, and offers staff on the allow list
 * the actions to publish, correct, withdraw or delete them. The tab gives a pair of app and
 * platform, and the list is loaded for that pair. Withdrawing and deleting go the same way: ask,
 * send, tell the outcome and read the list again, after a failure as well. Publishing and
 * correcting are left to the version dialog.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { openStored } from '@core/files/stored-file';
import { operations } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { htmlToText } from '@core/names/capitalize';
import { Estado } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { isAllowListed } from '@core/session/guards';
import { DIALOG } from '@shared/page/dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { ViewTab, ViewTabs } from '@shared/page/view-tabs';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { RichText } from '@shared/text/rich-text';
import { Button } from 'primeng/button';
import { appLabel, formatBytes, Par, uploaderName, VersionApp } from './version-app';
import { VersionDialog } from './version-dialog';
import { VersionesService } from './versiones-service';

/**
 * Each entry is checked as a Par while its key stays a literal, so Pestana is exactly these keys
 * and a tab without a pair doesn't compile.
 */
const PESTANAS = {
  vl: { app: 'vl', plataforma: 'android' },
  master: { app: 'master', plataforma: 'web' },
} as const satisfies Record<string, Par>;
type Pestana = keyof typeof PESTANAS;

/** Where the systems staff publish the guards' app and this console. */
@Component({
  selector: 'mv-versiones-app',
  imports: [Button, DIALOG, FechaPipe, LIST_PAGE, RichText, RowAction, VersionDialog, ViewTabs],
  templateUrl: './versiones-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VersionesPage {
  private readonly versiones = inject(VersionesService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);

  /**
   * Rests on the user's cedula, and is worked out again when the user changes; with no user,
   * undefined is looked up.
   */
  protected readonly puedeOperar = computed(() => isAllowListed(this.auth.user()?.cedula));
  protected readonly pestanas: readonly ViewTab<Pestana>[] = [
    { key: 'vl', label: 'VL (Android)', icon: 'pi-mobile' },
    { key: 'master', label: 'Zoduva (Web)', icon: 'pi-desktop' },
  ];
  protected readonly pestana = signal<Pestana>('vl');
  /**
   * Gives the same constant object for a tab each time, so choosing the current tab again is no
   * change for the list.
   */
  protected readonly par = computed<Par>(() => PESTANAS[this.pestana()]);
  protected readonly isMaster = computed(() => this.pestana() === 'master');
  /**
   * Follows par, so another tab means another list. load is passed without its object, which works
   * only because list is an arrow field of the service.
   */
  protected readonly lista = wholeList<VersionApp, object, Par>({ of: this.par, load: this.versiones.list, size: 50 });

  /**
   * Whether the notes are open is kept apart from whose they are; openNotas sets both.
   */
  protected readonly notasOpen = signal(false);
  protected readonly notasVersion = signal<VersionApp | null>(null);
  /** After a failure the list is read again, too: only the answer may have been lost. */
  private readonly changing = operations();

  protected readonly formatBytes = formatBytes;
  protected readonly uploaderName = uploaderName;
  protected readonly openUrl = openStored;
  /**
   * Goes by the text and not by the HTML, so markup that yields no text counts as no notes.
   */
  protected readonly hasNotas = ({ notas_html }: VersionApp): boolean => htmlToText(notas_html) !== '';
  protected readonly obligatoria = ({ obligatoria }: VersionApp): Estado =>
    obligatoria ? { label: 'Obligatoria', severity: 'danger' } : { label: 'Opcional', severity: 'secondary' };
  protected readonly retirada: Estado = { label: 'Retirada', severity: 'warn' };

  protected openNotas(version: VersionApp): void {
    this.notasVersion.set(version);
    this.notasOpen.set(true);
  }

  /**
   * retirada is the state of the row when it was clicked, and settles the question, the value sent
   * and the message alike: true asks whether to reactivate, sends false and reports a
   * reactivation.
   */
  protected async toggleRetirada({ _id, version, retirada }: VersionApp): Promise<void> {
    const sure = await this.questions.ask({
      header: retirada ? '¿Reactivar versión?' : '¿Retirar versión?',
      message: retirada
        ? `"${version}" volverá a estar disponible para los clientes.`
        : `Los clientes dejarán de ver "${version}" como última disponible. Volverán a la anterior.`,
      accept: 'Sí, confirmar',
      reject: 'Cancelar',
    });
    // Without consent nothing is sent and the list stays as it is.
    if (!sure) return;
    // Only the one field is sent, so obligatoria, notes and address are not written back from a
    // row that may be out of date. The operation is taken by id, one for each version.
    this.changing.of(_id).run(this.versiones.update(_id, { retirada: !retirada }), {
      done: () => {
        this.messages.success('Listo', retirada ? 'Versión reactivada.' : 'Versión retirada.');
        this.lista.reload();
      },
      failed: () => {
        this.messages.error('Error', 'No fue posible cambiar el estado.');
        this.lista.reload();
      },
    });
  }

  /**
   * Names version, build and app in the question, with a dash for a missing build, and points to
   * withdrawing as the way to keep the history.
   */
  protected async confirmDel({ _id, app, version, build_number }: VersionApp): Promise<void> {
    const sure = await this.questions.ask({
      header: '¿Eliminar versión?',
      message:
        `Se eliminará la versión ${version} (build ${build_number ?? '—'}) de ${appLabel(app)}. ` +
        'Si quieres que los clientes dejen de verla pero conservar el historial, usa "Retirar" en su lugar.',
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    // Uses the same operation, by id, as withdrawing does for that version.
    this.changing.of(_id).run(this.versiones.remove(_id), {
      done: () => {
        this.messages.success('Eliminada', 'Versión eliminada.');
        this.lista.reload();
      },
      failed: () => {
        this.messages.error('Error', 'No fue posible eliminar.');
        this.lista.reload();
      },
    });
  }
}
