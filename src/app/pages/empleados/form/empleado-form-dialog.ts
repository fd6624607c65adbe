import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, untracked, viewChild } from '@angular/core';
import type { Empleado } from '@company/empleado';
import { DIALOG } from '@shared/page/dialog';
import { Button } from 'primeng/button';
import { TabsModule } from 'primeng/tabs';
import { ContactoTab } from './contacto-tab';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';
import { LaboralTab } from './laboral-tab';
import { PersonalTab } from './personal-tab';
import { RolTab } from './rol-tab';
import { SeguridadTab } from './seguridad-tab';
import { EMPLEADO_TABS, EmpleadoFormTab } from './tabs';
import { TallasTab } from './tallas-tab';

/**
 * Creates an employee and edits the person's own data, tab by tab. It fills itself when it opens and when it
 * is given another employee, never because the same one was read again: what is being typed stays.
 */
@Component({
  selector: 'mv-empleado-form-dialog',
  imports: [Button, ContactoTab, DIALOG, LaboralTab, PersonalTab, RolTab, SeguridadTab, TabsModule, TallasTab],
  templateUrl: './empleado-form-dialog.html',
  providers: [EmpleadoCatalogos, EmpleadoFormStore],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmpleadoFormDialog {
  readonly visible = model(false);
  readonly mode = input<'create' | 'edit'>('create');
  readonly empleado = input<Empleado | null>(null);
  /** The tab shown first, when an employee is edited. */
  readonly initialTab = input<EmpleadoFormTab | null>(null);
  /** The record after each successful save, also of a contract. */
  readonly saved = output<Empleado>();
  /** Somebody has this document number already, and is to be edited instead. */
  readonly openExisting = output<Empleado>();

  protected readonly store = inject(EmpleadoFormStore);
  private readonly catalogos = inject(EmpleadoCatalogos);
  private readonly personal = viewChild(PersonalTab);
  protected readonly tabs = EMPLEADO_TABS;

  constructor() {
    const edited = computed(() => (this.mode() === 'edit' ? this.empleado() : null));
    const filledWith = computed(() => (this.visible() ? (edited()?._id ?? 'nuevo') : null));
    effect(() => {
      if (!filledWith()) return;
      untracked(() => {
        this.catalogos.load();
        this.store.fill(edited(), this.initialTab());
      });
    });
    this.store.saved = (empleado) => {
      this.saved.emit(empleado);
    };
    this.store.openExisting = (empleado) => {
      this.openExisting.emit(empleado);
    };
  }

  protected title(): string {
    const { nombres, apellidos } = this.store.form();
    return this.store.empLocked() ? 'Nuevo empleado' : `Editar — ${nombres ?? ''} ${apellidos ?? ''}`;
  }

  protected readonly saveLabel = computed(() => {
    const tab = this.store.activeTab();
    return this.store.empLocked() && tab === 'personal' ? 'Crear y continuar' : EMPLEADO_TABS.find(({ id }) => id === tab)?.save;
  });

  /** A save that overtakes the photo would leave it out. */
  protected readonly waitsForPhoto = computed(() => !!this.personal()?.uploading());

  protected onClose(): void {
    if (!this.store.saving.busy()) this.visible.set(false);
  }
}
