/*
 * Lists the bases of prospects and lets people deal them out, switch them on or off and delete
 * them. One request brings both the rows and the names of the channels, which are put aside in
 * `mapaCanales` for the rows and the upload dialog. The salespeople come separately and only for
 * those who may manage bases. After a successful change the list is read again and not patched, so
 * the figures shown are the backend's.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dialogForm } from '@core/forms/dialog-form';
import { operations } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { AuthService } from '@core/session/auth-service';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { LIST_PAGE } from '@shared/page/list-page';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { tap } from 'rxjs';
import { Mapa, nombreEn, opcionesEn } from '../mapa';
import { BaseProspectos, prospectosDe } from '../prospecto';
import { BasesLeidas, ProspectosService } from '../prospectos-service';
import { SubirBaseDialog } from './subir-base-dialog';

/** Lists of companies to call: imported, dealt among the salespeople, and followed. */
@Component({
  selector: 'mv-comercial-bases',
  imports: [LIST_PAGE, Button, CheckField, FechaPipe, Field, FormDialog, FormsModule, MultiSelectField, RowAction, SubirBaseDialog],
  templateUrl: './comercial-bases-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ComercialBasesPage {
  private readonly api = inject(ProspectosService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly puedeBases = inject(AuthService).hasPermission('comercial.bases');
  protected readonly subir = viewChild(SubirBaseDialog);

  private readonly mapaCanales = signal<Mapa>({});
  protected readonly canales = computed(() => opcionesEn(this.mapaCanales()));
  protected readonly lista = wholeList<BaseProspectos>({
    load: () =>
      this.api.bases().pipe(
        tap(({ canales }: BasesLeidas) => {
          // Set on every load, so the names are as fresh as the rows. An answer without channels
          // empties the map.
          this.mapaCanales.set(canales ?? {});
        }),
      ),
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudieron cargar las bases');
    },
  });
  private readonly vendedores = latest({
    wait: true,
    load: this.api.comerciales,
    onError: (error) => {
      this.messages.failure('Error', error, 'No se pudo cargar la lista de comerciales');
    },
  });
  protected readonly comerciales = computed(() => this.vendedores.value()?.items ?? []);

  /**
   * One operation for each base, by its `_id`: work on one row leaves the others free, while
   * `activar` and `borrar` of the same base share theirs.
   */
  private readonly enFila = operations();
  protected readonly baseSel = signal<BaseProspectos | null>(null);
  protected readonly reparto = dialogForm(() => ({ asignar: [] as string[], soloSin: false }));

  constructor() {
    // Without the permission nothing is requested, and `comerciales` stays an empty list.
    if (this.puedeBases) this.vendedores.ask();
  }

  protected canal({ canal }: BaseProspectos): string {
    return nombreEn(this.mapaCanales(), canal);
  }

  /**
   * The list of salespeople is asked for once, in the constructor, so a failure then would leave
   * this dialog without anybody to choose. Opening it is the moment to try again, and it opens
   * without waiting for the answer.
   */
  protected abrirRepartir(base: BaseProspectos): void {
    if (this.vendedores.state() === 'failed') this.vendedores.retry();
    this.baseSel.set(base);
    this.reparto.open();
  }

  protected enviarReparto(): void {
    const base = this.baseSel();
    const { asignar, soloSin } = this.reparto.form();
    // The form doesn't know its base; `baseSel` does, and without one nothing is sent.
    if (!base) return;
    this.reparto.save(this.api.repartir(base._id, asignar, soloSin), {
      done: ({ reasignados }) => {
        // Compared with undefined and not by truthiness, so a count of 0 is still told as "0
        // prospectos repartidos".
        this.messages.success(reasignados === undefined ? 'Prospectos repartidos' : `${reasignados} prospectos repartidos`);
        this.lista.reload();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo repartir');
      },
    });
  }

  /**
   * Sends the state wanted, worked out from the row as it is shown, and not a request to flip
   * whatever is stored. A row shown as active sends false, also when a colleague has switched it
   * off meanwhile.
   */
  protected activar({ _id, activa }: BaseProspectos): void {
    this.enFila.of(_id).run(this.api.activar(_id, !activa), {
      done: () => {
        this.lista.reload();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo cambiar');
      },
    });
  }

  protected async borrar({ _id, nombre, total }: BaseProspectos): Promise<void> {
    // Asked before the operation starts, so the row isn't busy while the question is open. The
    // name is a part of its own in the message, which lets it stand in bold without being mixed
    // into markup.
    const seguro = await this.questions.ask({
      header: 'Borrar la base',
      icon: 'pi-exclamation-triangle',
      message: ['¿Desea borrar la base ', { bold: nombre }, ` con ${prospectosDe(total)}? No se puede deshacer.`],
      accept: 'Sí, borrar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!seguro) return;
    this.enFila.of(_id).run(this.api.borrar(_id), {
      done: () => {
        this.messages.success('Base borrada');
        this.lista.reload();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo borrar la base');
        // Only the answer may have been lost.
        this.lista.reload();
      },
    });
  }
}
