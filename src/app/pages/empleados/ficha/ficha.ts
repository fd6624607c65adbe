import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Empleado } from '@company/empleado';
import { isImageUrl } from '@core/files/file-url';
import { openStored } from '@core/files/stored-file';
import type { Operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { AuthService } from '@core/session/auth-service';
import { catchError, Observable, of, Subject, switchMap } from 'rxjs';
import { EmployeeService } from '../employee-service';
import type { EmpleadoFormTab } from '../form/tabs';
import type { HvSection, ListaFicha } from './secciones';

/**
 * What the sections of an employee's file share: the person shown, the section chosen, the permission, and
 * the form that edits the record. One file serves one employee after another; each section lives as long as
 * its employee is shown, so nothing of one person reaches the next.
 */
@Injectable()
export class Ficha {
  private readonly employees = inject(EmployeeService);
  private readonly auth = inject(AuthService);

  private readonly record = signal<Empleado | null>(null);
  readonly empleado = this.record.asReadonly();
  readonly canUpdate = computed(() => this.auth.hasPermission('employees.update'));

  /** Newer records that answers brought. */
  private taken = 0;

  private readonly loader = latest({
    wait: true,
    load: (id: string) => this.read(id),
    onAnswer: (empleado) => {
      this.record.set(empleado);
    },
    onError: () => {
      if (!this.record()) this.onMissing();
    },
  });
  readonly loading = computed(() => this.loader.state() === 'loading');

  private readonly choice = signal<{ key: HvSection }>({ key: 'resumen' });
  readonly activeTab = computed(() => this.choice().key);
  /** Changes with each choice, also of the same section again. */
  readonly eleccion = this.choice.asReadonly();

  /** Sections chosen since the employee is shown: they stay, with their lists and what was typed. */
  private readonly chosen = signal<readonly HvSection[]>(['resumen']);
  readonly opened = this.chosen.asReadonly();

  readonly formOpen = signal(false);
  readonly formInitialTab = signal<EmpleadoFormTab | null>(null);

  /** The picture shown large. */
  readonly viewerImg = signal<string | null>(null);

  private readonly destroyRef = inject(DestroyRef);
  private readonly changes = new Subject<Empleado>();
  /** The record after each save, for the page behind. */
  readonly changed = this.changes.asObservable();

  /** The person can't be read: the dialog says so and closes. */
  onMissing: () => void = () => undefined;

  private readonly reloads = new Map<ListaFicha, (() => void)[]>();
  private readonly written: { isWritten: () => boolean; saving: readonly Pick<Operation, 'busy'>[] }[] = [];
  /** Whoever closes the file now would lose something. */
  readonly isUnsaved = (): boolean => this.written.some(({ isWritten, saving }) => !saving.some(({ busy }) => busy()) && isWritten());

  load(id: string): void {
    this.clear();
    this.loader.ask(id);
  }

  clear(): void {
    this.loader.clear();
    this.record.set(null);
    this.choice.set({ key: 'resumen' });
    this.chosen.set(['resumen']);
    this.reloads.clear();
    this.written.length = 0;
  }

  onTabChange(key: HvSection): void {
    this.choice.set({ key });
    this.chosen.update((chosen) => (chosen.includes(key) ? chosen : [...chosen, key]));
  }

  /** A picture shows here, anything else in a tab of its own. */
  openAttachment(url: string | null | undefined): void {
    if (isImageUrl(url)) this.viewerImg.set(url ?? null);
    else openStored(url);
  }

  openEdit(): void {
    this.formOpen.set(true);
  }

  openEditTab(tab: EmpleadoFormTab): void {
    this.formInitialTab.set(tab);
    this.formOpen.set(true);
  }

  /** The form has saved: the backend may have made more of it than was sent. */
  onMainSaved(sent: Empleado): void {
    this.take(sent);
    // The form's own contracts, too.
    this.reloadList('contrato');
    this.read(sent._id)
      .pipe(
        catchError(() => of(sent)),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((empleado) => {
        this.take(empleado);
        this.saved(empleado);
      });
  }

  saved(empleado: Empleado): void {
    this.changes.next(empleado);
  }

  /** Reads the person again, quietly: a contract or a form has changed the record. */
  refresh(): void {
    this.loader.reload();
  }

  /** A newer record of the same person. Where a save was answered without one, it is read. */
  take(empleado: Empleado | undefined): void {
    if (!empleado) this.refresh();
    else if (empleado._id === this.record()?._id) {
      this.taken++;
      this.record.set(empleado);
    }
  }

  /** What was read before a newer record came is out of date when it arrives: it is read again. */
  private read(id: string): Observable<Empleado> {
    const taken = this.taken;
    return this.employees.get(id).pipe(switchMap(({ item }) => (taken === this.taken ? of(item) : this.read(id))));
  }

  /** A section in which something can be written, outside of a dialog, tells whether it is. What is being saved isn't lost. */
  keepUnsaved(isWritten: () => boolean, ...saving: Pick<Operation, 'busy'>[]): void {
    this.written.push({ isWritten, saving });
  }

  /** Lets other sections reload the list of a kind; one that wasn't opened yet reads it when it is. */
  offerReload(kind: ListaFicha, reload: () => void): void {
    this.reloads.set(kind, [...(this.reloads.get(kind) ?? []), reload]);
  }

  reloadList(...kinds: ListaFicha[]): void {
    for (const reload of kinds.flatMap((kind) => this.reloads.get(kind) ?? [])) reload();
  }
}
