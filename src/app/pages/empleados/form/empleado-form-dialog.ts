import { ChangeDetectionStrategy, Component, computed, effect, inject, input, model, output, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Dialog } from 'primeng/dialog';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Tabs, Tab, TabList } from 'primeng/tabs';
import type { Empleado } from '../empleado';
import { ContactoTab } from './contacto-tab';
import { EmpleadoCatalogos } from './empleado-catalogos';
import { EmpleadoFormStore } from './empleado-form-store';
import { LaboralTab } from './laboral-tab';
import { PersonalTab } from './personal-tab';
import { SeguridadTab } from './seguridad-tab';
import { EMPLEADO_TABS, EmpleadoFormTab } from './tabs';

/**
 * Creates an employee and edits the person's own data, tab by tab. It fills itself when it opens and when it
 * is given another employee, never because the same one was read again: what is being typed stays.
 */
@Component({
  selector: 'mv-empleado-form-dialog',
  imports: [Button, ContactoTab, Dialog, FormsModule, InputText, LaboralTab, PersonalTab, SeguridadTab, Select, Tab, TabList, Tabs],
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
  protected readonly tabs = EMPLEADO_TABS;
  private readonly tab = computed(() => EMPLEADO_TABS.find(({ id }) => id === this.store.activeTab()) ?? EMPLEADO_TABS[0]);
  constructor() {
    const shown = computed(() => (this.visible() ? `${this.mode()} ${(this.mode() === 'edit' && this.empleado()?._id) || ''}` : null));
    effect(() => {
      if (shown() === null) return;
      untracked(() => {
        this.store.fill(this.mode() === 'edit' ? this.empleado() : null, this.initialTab());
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
    const { nombres, apellidos } = this.store.form().model;
    return this.store.empLocked() ? 'Nuevo empleado' : `Editar — ${nombres ?? ''} ${apellidos ?? ''}`;
  }

  protected saveLabel(): string {
    if (this.store.empLocked()) return 'Crear y continuar';
    const { id, header } = this.tab();
    return id === 'accesos' ? 'Guardar rol' : `Guardar ${header}`;
  }

  /** Every button saves the whole record; the tab only says what has to be there first. */
  protected save(): void {
    const { id } = this.tab();
    this.store.saveTab(id === 'accesos' ? 'rol' : id);
  }

  protected onClose(): void {
    if (!this.store.saving.busy()) this.visible.set(false);
  }
}
