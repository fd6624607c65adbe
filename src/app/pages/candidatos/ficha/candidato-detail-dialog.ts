/*
 * Shows one candidate in a dialog divided into sections. Opening it with an id selects the first
 * section and asks `cand` for the record; `tarjetas` then follows from the loaded candidate and
 * the active section. Many fields merely hand imported functions to the template, which can only
 * reach members of the class. Closing doesn't clear the record, so the content doesn't vanish
 * before the dialog does.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, signal, untracked, viewChild } from '@angular/core';
import { openStored, webAddress } from '@core/files/stored-file';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { initialsOf } from '@core/names/initials';
import { estadoDe } from '@core/names/words';
import { Dato } from '@shared/page/dato';
import { DIALOG } from '@shared/page/dialog';
import { SectionCard } from '@shared/page/section-card';
import { SectionRail } from '@shared/page/section-rail';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { Candidato, ESTADOS_CANDIDATO, nombreCandidato } from '../candidato';
import { CandidatosService } from '../candidatos-service';
import { cantidadDeHijos } from '../datos-del-portal';
import { CentroCostoSection } from './centro-costo-section';
import { DETAIL_SECTIONS, SeccionCandidato, tarjetasDe } from './datos-del-candidato';
import { documentosDe, estudiosDe, familiaresDe, hijosDe, referenciasDe, trabajosDe } from './registros-del-portal';
import { RegistrosList } from './registros-list';

/** Whom a closed candidate has become; the reference may come embedded in two ways. */
function empleadoIdLabel({ employee_id }: Candidato): string {
  // Either the id itself or a record with `_id` or `id`: `{ id: '7' }` gives '7'. An empty or
  // missing id is shown as a dash.
  if (typeof employee_id === 'string') return employee_id || '—';
  return employee_id?._id || employee_id?.id || '—';
}

/** Everything known of one candidate: what staff registered, what came from the portal, the decision and the history. */
@Component({
  selector: 'mv-candidato-detail-dialog',
  imports: [Button, CentroCostoSection, Dato, DIALOG, FechaPipe, RegistrosList, SectionCard, SectionRail, StateTag],
  templateUrl: './candidato-detail-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CandidatoDetailDialog {
  readonly visible = model(false);
  readonly candidatoId = input<string | null>(null);

  private readonly candidatos = inject(CandidatosService);
  private readonly messages = inject(Messages);

  protected readonly cand = latest({
    wait: true,
    // Unwraps the answer, so that `cand.value()` is the candidate itself.
    load: (id: string) => this.candidatos.get(id).pipe(map(({ item }) => item)),
    onError: (error) => {
      // With a candidate still on display a failed load changes nothing. Only when there is
      // nothing to show does the dialog report the failure and close itself.
      if (this.cand.value()) return;
      this.messages.failure('No pudimos abrir el candidato', error);
      this.visible.set(false);
      this.cand.clear();
    },
  });

  protected readonly sections = DETAIL_SECTIONS;
  protected readonly activeTab = signal<SeccionCandidato>('personal');
  /**
   * Worked out anew when either the candidate or the section changes; empty until a candidate is
   * loaded.
   */
  protected readonly tarjetas = computed(() => {
    const candidato = this.cand.value();
    return candidato ? tarjetasDe(candidato, this.activeTab()) : [];
  });

  private readonly centro = viewChild(CentroCostoSection);
  /**
   * The section is a child that may not be rendered, and then `centro()` is undefined and nothing
   * counts as unsaved.
   */
  protected readonly sinGuardar = (): boolean => !!this.centro()?.isChanged();

  protected readonly nombre = nombreCandidato;
  protected readonly estado = (estado: string) => estadoDe(ESTADOS_CANDIDATO, estado);
  protected readonly initials = ({ nombres, apellidos }: Candidato): string => initialsOf([nombres, apellidos]);
  protected readonly employeeIdLabel = empleadoIdLabel;
  protected readonly cantidadDeHijos = cantidadDeHijos;
  protected readonly listas = { documentosDe, estudiosDe, familiaresDe, hijosDe, referenciasDe, trabajosDe };
  protected readonly address = webAddress;
  protected readonly open = openStored;

  constructor() {
    // What is shown stays while the dialog fades out.
    effect(() => {
      // Both signals are tracked, so another id loads anew while the dialog is open. Closing it,
      // or having no id, ends here and leaves the loaded candidate alone.
      const id = this.candidatoId();
      if (!this.visible() || !id) return;
      // Without this, a signal read inside `ask` could run the effect again, repeating the request
      // and throwing the user back to the first section.
      untracked(() => {
        this.activeTab.set('personal');
        this.cand.ask(id);
      });
    });
  }
}
