/*
 * Shows and edits the level of each document type for one chosen profile, the general rule or a
 * job title. Three pieces of state belong together: the chosen profile, its levels on the screen,
 * and the same levels as last read; the difference between the last two is what the user changed.
 * Fresh requirements are merged under those changes, while choosing another profile replaces both.
 * A save reads again, adds the changes and writes the whole set.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { operation } from '@core/forms/operation';
import { saveWhole, withChanges } from '@core/forms/save-whole';
import { Messages } from '@core/messages/messages';
import { counted, opcionesDe } from '@core/names/words';
import { EmptyPanel } from '@shared/page/empty-panel';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { map } from 'rxjs';
import { ExpedienteComun } from '../expediente-comun';
import { ExpedienteService } from '../expediente-service';
import { GENERAL, Nivel, NIVELES, Niveles, nivelesDe, PerfilesExpediente, perfilesDe } from '../requisitos';

/** The level of each document type, for everybody or for one job title. */
@Component({
  selector: 'mv-niveles-box',
  imports: [Button, EmptyPanel, FormsModule, SelectField],
  templateUrl: './niveles-box.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NivelesBox {
  readonly perfiles = input.required<PerfilesExpediente>();

  private readonly service = inject(ExpedienteService);
  private readonly messages = inject(Messages);
  protected readonly comun = inject(ExpedienteComun);

  protected readonly GENERAL = GENERAL;
  protected readonly counted = counted;
  /**
   * The general rule comes first, then the titles with their number of workers.
   */
  protected readonly perfilOpts = computed(() => perfilesDe(this.perfiles()));
  protected readonly perfilSel = signal(GENERAL);
  /**
   * Holds a level for each document type, inherited ones included, not merely the title's own.
   */
  protected readonly niveles = signal<Niveles>({});
  /** As they were read. */
  private antes: Niveles = {};
  /**
   * The cast narrows the values to the keys of NIVELES, which is where they come from.
   */
  protected readonly botones = opcionesDe(NIVELES) as { label: string; value: Nivel }[];
  protected readonly saving = operation();

  constructor() {
    // Read again, the levels that were pressed and not saved yet stay.
    effect(() => {
      // The chosen profile is read untracked because ponerPerfil already loads the levels on a
      // change. Tracked, each choice would run this merge as well.
      const leidos = nivelesDe(this.perfiles(), untracked(this.perfilSel));
      // If t1 was read as "obligatorio" and pressed to "opcional", it stays "opcional", while t2,
      // left alone, takes what was just read.
      this.niveles.update((niveles) => withChanges(leidos, this.antes, niveles, { record: untracked(this.perfilSel) }));
      // Comes after the merge, which still needs the former levels to tell what was pressed.
      this.antes = leidos;
    });
  }

  /**
   * Presses not saved yet are dropped, as they belong to the profile that is left.
   */
  protected ponerPerfil(perfil: string): void {
    this.perfilSel.set(perfil);
    this.antes = nivelesDe(this.perfiles(), perfil);
    // Both now point to the same object. That holds because poner makes a copy and never writes
    // into it.
    this.niveles.set(this.antes);
  }

  protected poner(tipo: string, nivel: Nivel): void {
    this.niveles.update((niveles) => ({ ...niveles, [tipo]: nivel }));
  }

  protected guardarPerfil(): void {
    // Held fast before the request: the user may pick another profile or press more levels while
    // it runs.
    const [perfil, niveles] = [this.perfilSel(), this.niveles()];
    const save = saveWhole({
      record: perfil,
      // The levels of the same profile as they are now stored, inherited ones filled in, so they
      // compare with the set on the screen.
      read: () => this.service.perfiles().pipe(map((perfiles) => nivelesDe(perfiles, perfil))),
      before: this.antes,
      after: niveles,
      // Inherited levels are sent along with the changed ones, so the body names each document
      // type.
      write: (whole) => this.service.guardarPerfil(perfil, whole),
    });
    this.saving.run(save, {
      done: () => {
        // The saved levels become the basis, or they would go on counting as unsaved and win over
        // a colleague's later change. If another profile was chosen meanwhile, the basis is that
        // one's and must stay.
        if (perfil === this.perfilSel()) this.antes = niveles;
        this.messages.success('Requisitos guardados');
        // Brings new requirements through the input, and with them the merge in the constructor.
        this.comun.perfiles.reload();
        // What is mandatory decides what is missing, so the figures may differ now.
        this.comun.tablero.reload();
      },
      // The pressed levels and their basis stay as they were, so saving can be tried again.
      failed: (error) => {
        this.comun.err(error);
      },
    });
  }
}
