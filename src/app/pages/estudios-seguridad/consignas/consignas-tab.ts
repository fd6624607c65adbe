/*
 * Reads the panel of the site in unId, null included, and withdraws, publishes and prints orders
 * from there. Withdrawing and publishing both ask first, and once they succeed the panel is read
 * again, so the screen shows what the backend holds and not a local edit. Publishing also goes
 * through seenFirst, which checks a fresh read against what was on screen before the request is
 * made.
 */
import { ChangeDetectionStrategy, Component, computed, inject, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation, operations } from '@core/forms/operation';
import { same } from '@core/forms/save-whole';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { FailedPanel } from '@shared/page/failed-panel';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { SectionCard } from '@shared/page/section-card';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { EstudiosService } from '../estudios-service';
import { EstudiosStore } from '../estudios-store';
import type { Consigna, PanelConsignas } from './consigna';
import { ConsignaDialog } from './consigna-dialog';
import { ConsignasLista } from './consignas-lista';

/** What the people at a post must follow: general orders, each site's own, and the versions that were published for it. */
@Component({
  selector: 'mv-consignas',
  imports: [
    ...[Button, ConsignaDialog, ConsignasLista, FailedPanel, FechaPipe, FormsModule],
    ...[Placeholder, RowAction, SectionCard, SelectField, UnNombrePipe],
  ],
  templateUrl: './consignas-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsignasTab {
  /**
   * Two-way, so the tab can also change the site that its parent holds; null means that none is
   * chosen.
   */
  readonly unId = model.required<string | null>();

  private readonly estudios = inject(EstudiosService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly store = inject(EstudiosStore);

  /** Of the chosen site only: what belongs to the one before goes at once, with everything that could be done to it. */
  protected readonly panel = latest({
    of: () => ({ unId: this.unId() }),
    load: ({ unId }) => this.estudios.panel(unId),
    onError: (error) => {
      this.store.err(error, 'No se pudieron cargar las consignas');
    },
  });
  /**
   * The list comes with the newest first, so the first entry is the one in force. It is undefined
   * while there is no panel or nothing has been published.
   */
  protected readonly vigente = computed(() => this.panel.value()?.versiones?.[0]);
  protected readonly publicando = operation();
  /**
   * One operation per order, by its _id, so the progress of one withdrawal stays apart from the
   * others. Publishing has a single operation for the whole tab.
   */
  protected readonly retirando = operations();

  /** Anew, with the loading face. */
  cargar(): void {
    this.panel.retry();
  }

  protected async retirar({ _id }: Consigna): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Retirar la consigna',
      message: '¿Desea retirar esta consigna? Deja de aparecer en las próximas versiones que se publiquen.',
      icon: 'pi-exclamation-triangle',
      accept: 'Sí, retirar',
      reject: 'Cancelar',
      danger: true,
    });
    // An order without an _id has nothing stored to remove.
    if (!sure || !_id) return;
    this.retirando.of(_id).run(this.estudios.removeConsigna(_id), {
      done: () => {
        this.messages.success('Consigna retirada');
        this.panel.reload();
      },
      failed: (error) => {
        this.store.err(error);
        // Only the answer may have been lost.
        this.panel.reload();
      },
    });
  }

  protected async publicar(unId: string): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Publicar las consignas',
      message: 'Se publica una versión nueva con las consignas generales y las de este puesto. ¿Desea continuar?',
      icon: 'pi-send',
      accept: 'Sí, publicar',
      reject: 'Cancelar',
    });
    // Taken after the question is answered, so the comparison uses what the screen shows at the
    // moment of confirming. Without a panel nobody has seen any orders, and nothing is published.
    const visto = this.panel.value();
    if (!sure || !visto) return;
    const seen = {
      read: () => this.estudios.panel(unId),
      // Both lists count, since a version carries the general orders as well as the site's own. If
      // a colleague adds a general order meanwhile, generales differs and the publication stops,
      // even with propias unchanged.
      isSeen: ({ generales, propias }: PanelConsignas) => same([generales, propias], [visto.generales, visto.propias]),
      show: (panel: PanelConsignas) => {
        // Another site may have been chosen while this was read; its panel must not be replaced by
        // the one of the site before.
        if (this.unId() === unId) this.panel.change(() => panel);
      },
    };
    // The request sits in a function so that it is made only after the check has passed.
    this.publicando.run(
      seenFirst(seen, () => this.estudios.publicar(unId)),
      {
        done: (numero) => {
          // An answer without a number still counts as published; the message just leaves the
          // number out.
          this.messages.success(numero ? `Publicada la versión ${numero}` : 'Publicada una versión nueva');
          this.panel.reload();
        },
        failed: (error) => {
          // ChangedMeanwhile means that nothing was published: the user has to look at the fresh
          // orders and confirm again.
          if (error instanceof ChangedMeanwhile)
            this.messages.warn('Las consignas cambiaron mientras las tenía abiertas', 'Revise lo que aparece ahora y vuelva a publicar.');
          else this.store.err(error);
        },
      },
    );
  }

  /**
   * The file name is the same for every site and version.
   */
  protected pdf(unId: string, version?: number): void {
    this.store.pdf(this.estudios.pdfConsignas(unId, version), 'Consignas.pdf');
  }
}
