/*
 * Lets a user pick a role, tick its permission codes and save them, and create, edit or delete
 * roles through a record form. Two copies of the codes drive it: `stored` holds what the backend
 * last gave or accepted, `selectedPerms` what is ticked now. Choosing a role goes through `show`,
 * which drops unsaved ticks, while a re-read of the same role goes through `take`, which keeps
 * them. A save ends in `refresh`, which updates the list and the selection together.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ALCANCES_ROL, Rol } from '@company/rol';
import { askedFirst } from '@core/forms/asked-first';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { recordForm } from '@core/forms/record-form';
import { saveWhole, withChanges } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Turns } from '@core/lists/turns';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { opcionesDe } from '@core/names/words';
import { AuthService } from '@core/session/auth-service';
import { Field } from '@shared/fields/field';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { PageHeader } from '@shared/page/page-header';
import { Placeholder } from '@shared/page/placeholder';
import { RecordDialog } from '@shared/page/record-dialog';
import { RowAction } from '@shared/page/row-action';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map, tap } from 'rxjs';
import { Marca, PermisosGrid } from './permisos-grid';
import { RolesService } from './roles-service';

type Permisos = Required<Pick<Rol, 'permissions'>>;
/**
 * Repeated codes collapse, so ['a', 'b', 'a'] becomes ['a', 'b']. A role without permissions gives
 * an empty list, since a Set made of undefined is empty.
 */
const permisosDe = ({ permissions }: Pick<Rol, 'permissions'>): Permisos => ({ permissions: [...new Set(permissions)] });

/** The roles of the system, and what each may do. */
@Component({
  selector: 'mv-roles-permisos',
  imports: [
    ...[Button, EmptyPanel, FailedPanel, Field, Fluid, FormsModule, InputText, PageHeader, PermisosGrid, Placeholder, RecordDialog],
    ...[RowAction, Select, Textarea],
  ],
  templateUrl: './roles-permisos-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RolesPermisosPage {
  private readonly api = inject(RolesService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly auth = inject(AuthService);

  protected readonly alcances = opcionesDe(ALCANCES_ROL);
  protected readonly canManage = computed(() => this.auth.hasPermission('roles.update'));

  protected readonly selected = signal<Rol | null>(null);
  /** The codes of the selected role as they are stored, and as they are ticked. */
  private stored: Permisos = { permissions: [] };
  /**
   * The set is replaced, never changed in place, because a signal notifies its readers only of a
   * new reference.
   */
  protected readonly selectedPerms = signal<ReadonlySet<string>>(new Set());
  /** Ticks since the last save. One that was taken back counts, too. */
  private readonly ticks = signal(0);
  protected readonly dirty = computed(() => this.ticks() > 0);

  private readonly openings = new Openings();
  private readonly refreshes = new Turns();
  protected readonly saving = operation(this.openings);

  protected readonly permissions = latest({ load: this.api.permisos });
  protected readonly roles = latest({
    load: this.api.list,
    // The first answer selects the first role, or none if the list is empty. Later answers pass
    // the selected role to `take`, so a reload doesn't wipe unsaved ticks.
    onAnswer: (roles) => {
      const selected = this.selected();
      if (!selected) this.show(roles[0] ?? null);
      else for (const rol of roles) if (rol._id === selected._id) this.take(rol);
    },
  });

  protected readonly rol = recordForm<Rol>({
    blank: () => ({ name: '', slug: '', scope: 'master', description: '' }),
    check: ({ name, slug }) => (name && slug ? null : ['Faltan datos', 'Nombre y slug obligatorios.']),
    create: this.api.create,
    rows: () => this.api.list().pipe(map((items) => ({ items }))),
    update: this.api.update,
    stored: this.api.get,
    asked: askedFirst<Rol>({ description: 'Descripción' }),
    // The selection has to be cleared here: the next list answer then finds none and shows the
    // first role. Otherwise the deleted role would match no row and stay on screen.
    remove: (id) =>
      this.api.remove(id).pipe(
        tap(() => {
          if (this.selected()?._id === id) this.show(null);
        }),
      ),
    changed: () => {
      this.roles.reload();
    },
    created: ['Listo', 'Rol creado.'],
    updated: ['Listo', 'Rol actualizado.'],
    removed: ['Eliminado', 'Rol borrado.'],
    notSaved: { other: 'No fue posible guardar el rol.' },
    question: ({ name }) => ({
      header: '¿Eliminar rol?',
      message: `Se eliminará el rol "${name}". Los usuarios con este rol perderán acceso. Acción irreversible.`,
    }),
  });

  /**
   * The question is asked only if there are unsaved ticks. The row is looked up again by id after
   * the wait, and the role passed in serves only if the list no longer has it.
   */
  protected async selectRole(rol: Rol): Promise<void> {
    const message = 'Tienes cambios sin guardar en el rol actual. ¿Cambiar de todas formas?';
    const leaves =
      !this.dirty() || (await this.questions.ask({ header: 'Cambios sin guardar', message, accept: 'Cambiar de rol', reject: 'Cancelar' }));
    // While the question stood there the role may have been read again.
    if (leaves) this.show(this.roles.value()?.find(({ _id }) => _id === rol._id) ?? rol);
  }

  /**
   * One mark may carry several codes but counts as one tick: switching on three codes raises the
   * counter by 1.
   */
  protected togglePerm({ codes, on }: Marca): void {
    const ticked = new Set(this.selectedPerms());
    for (const code of codes) {
      if (on) ticked.add(code);
      else ticked.delete(code);
    }
    this.selectedPerms.set(ticked);
    this.ticks.update((ticks) => ticks + 1);
  }

  protected savePermissions(): void {
    const rol = this.selected();
    if (!rol || !this.canManage()) return;
    // The counter and the codes are captured together, because ticking can go on while the save
    // runs.
    const sent = this.ticks();
    const after: Permisos = { permissions: [...this.selectedPerms()] };
    // Holds the body that was last written. If `write` is never called, it stays at the stored
    // codes.
    let written = this.stored;
    const save = saveWhole({
      record: rol._id,
      read: () => this.api.get(rol._id).pipe(map(permisosDe)),
      before: this.stored,
      after,
      write: (body) => {
        written = body;
        return this.api.update(rol._id, body);
      },
    });
    this.saving.run(save, {
      done: (_, here) => {
        // What was ticked or taken back since is still to be saved, and so are the ticks of another role.
        if (here) {
          // Subtracting keeps later ticks dirty: with 3 ticks sent and 1 made meanwhile, 4 - 3
          // leaves 1. `stored` must move on before `refresh` runs, because `take` measures unsaved
          // ticks against it.
          this.ticks.update((ticks) => ticks - sent);
          this.stored = after;
        }
        this.messages.success('Listo', 'Permisos actualizados.');
        this.refresh({ ...rol, ...written });
      },
      // Neither the ticks nor `stored` change here, so the page stays dirty and the same save can
      // be tried again.
      failed: () => {
        this.messages.error('Error', 'No fue posible guardar los permisos.');
      },
    });
  }

  /** Shows what was written, and then what the backend has made of it. */
  private refresh(rol: Rol): void {
    // Taken before the request, so an answer overtaken by a newer refresh is dropped instead of
    // putting older codes back.
    const isNewest = this.refreshes.next();
    const put = (fresh: Rol): void => {
      // The fresh fields are laid over the row, so those the answer lacks survive. The selection
      // follows only if this role is still the selected one.
      this.roles.change((roles) => roles.map((one) => (one._id === fresh._id ? { ...one, ...fresh } : one)));
      if (this.selected()?._id === fresh._id) this.take(fresh);
    };
    put(rol);
    this.api.get(rol._id).subscribe({
      next: (fresh) => {
        if (isNewest()) put(fresh);
      },
      // The written values are already shown, so a failed re-read changes nothing. Without this
      // handler RxJS would report the error as unhandled.
      error: () => undefined,
    });
  }

  private show(rol: Rol | null): void {
    // Marks a new opening, by which a save still running can tell that its role is no longer the
    // one on screen.
    this.openings.next();
    this.selected.set(rol);
    this.stored = permisosDe(rol ?? {});
    this.selectedPerms.set(new Set(this.stored.permissions));
    this.ticks.set(0);
  }

  /** The selected role was read again: ticks that aren't saved yet lie over it. */
  private take(rol: Rol): void {
    const fresh = permisosDe(rol);
    const typed: Permisos = { permissions: [...this.selectedPerms()] };
    // The old `stored` is needed to tell which ticks are unsaved, so it is replaced only
    // afterwards. The tick counter is left alone, and the page stays dirty if it was.
    this.selectedPerms.set(new Set(withChanges(fresh, this.stored, typed, { record: rol._id }).permissions));
    this.stored = fresh;
    this.selected.set(rol);
  }
}
