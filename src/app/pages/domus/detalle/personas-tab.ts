/*
 * Lists the people of the open organisation and offers what can be done to each one. Editing goes
 * to `PersonaDomusDialog`; resetting the password, switching access and deleting all pass through
 * `confirmar`, which asks, writes and reports. A change is announced through `Organizacion`, and
 * the list reloads on hearing it rather than being altered in place. Changes made in the dialogs
 * therefore reach it by the same path.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { operations } from '@core/forms/operation';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Question, Questions } from '@core/messages/questions';
import { fullNameOf } from '@core/names/references';
import { Estado } from '@core/names/words';
import { ActionMenuItem } from '@shared/controls/action-menu';
import { LIST_PAGE } from '@shared/page/list-page';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { Button } from 'primeng/button';
import { filter, Observable } from 'rxjs';
import { CargaPersonasDialog } from '../cargas/carga-personas-dialog';
import { DescargaButton } from '../cargas/descarga-button';
import { DomusService } from '../domus-service';
import { Organizacion } from '../organizacion';
import { DomusUsuario, estadoRol, unidadesDe } from '../persona-domus';
import { PersonaDomusDialog } from './persona-dialog';

/** How a change is told, and whether lists and figures follow it. */
interface Dicho {
  /**
   * Spread as arguments into `messages.success`, so title comes first and detail second.
   */
  done: [summary: string, detail?: string];
  failed: string;
  /**
   * Set when the write alters what the list shows; left out, nothing is announced and nothing
   * reloads.
   */
  changes?: true;
}

/** Who signs in to the app for an organisation. */
@Component({
  selector: 'mv-domus-personas',
  imports: [Button, CapitalizePipe, CargaPersonasDialog, DescargaButton, LIST_PAGE, PersonaDomusDialog, UnNombrePipe],
  templateUrl: './personas-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonasTab {
  private readonly domus = inject(DomusService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly organizacion = inject(Organizacion);

  /**
   * Undefined while no organisation is selected; writes check for that before they go out.
   */
  private readonly id = computed(() => this.organizacion.selected()?._id);
  protected readonly lista = wholeList({
    of: () => this.id(),
    load: (id) => this.domus.personas(id),
    // The texts a search looks through. With the labels of the units among them, typing a unit
    // finds the people in it.
    search: (persona: DomusUsuario) => [
      ...[persona.nombres, persona.apellidos, persona.cedula, persona.email],
      ...unidadesDe(persona).map(({ label }) => label),
    ],
    size: 10,
  });
  protected readonly importando = signal(false);
  /** By person and by what is done to them. */
  private readonly cambiando = operations();

  protected readonly unidadesDe = unidadesDe;
  /**
   * The label depends on the organisation too, so it is worked out from the one selected at the
   * time.
   */
  protected readonly rol = ({ role }: DomusUsuario): Estado => estadoRol(role, this.organizacion.selected());
  /**
   * Only a stored `false` is inactive; a person without the field counts as active, as in the menu
   * below.
   */
  protected readonly estado = ({ activo }: DomusUsuario): Estado =>
    activo === false ? { label: 'Inactivo', severity: 'secondary' } : { label: 'Activo', severity: 'success' };

  constructor() {
    // The announcements carry the id of the organisation that changed. One that arrives late for
    // an organisation no longer open is dropped, as its people are not those listed.
    this.organizacion.cambios
      .pipe(
        filter((id) => id === this.id()),
        takeUntilDestroyed(),
      )
      .subscribe(this.lista.reload);
  }

  /**
   * The menu offers just the switch that applies: "Activar" for somebody inactive, "Inactivar" for
   * everybody else. The edit dialog is passed in by the caller, as this class holds no reference
   * to it.
   */
  protected actionsForUser(persona: DomusUsuario, dialog: PersonaDomusDialog): ActionMenuItem[] {
    return [
      {
        label: 'Editar',
        icon: 'pi pi-pencil',
        command: () => {
          dialog.editar(persona);
        },
      },
      { label: 'Resetear contraseña', icon: 'pi pi-key', command: () => void this.resetear(persona) },
      persona.activo === false
        ? { label: 'Activar', icon: 'pi pi-check', severity: 'success', command: () => void this.toggleUserActive(persona, true) }
        : { label: 'Inactivar', icon: 'pi pi-ban', command: () => void this.toggleUserActive(persona, false) },
      { label: 'Eliminar', icon: 'pi pi-trash', severity: 'danger', command: () => void this.deleteUser(persona) },
    ];
  }

  /** Asks, then writes under the organisation that was open when it was asked. */
  private async confirmar(
    { _id }: DomusUsuario,
    question: Question,
    request: (empresa: string) => Observable<unknown>,
    told: Dicho,
  ): Promise<void> {
    // Taken before the wait. If another organisation were selected while the question is open,
    // reading it afterwards would send the write to the wrong one.
    const empresa = this.id();
    // "Cancelar" comes before the spread, so a question may bring its own wording. A refusal, or
    // no organisation, ends here without a request.
    if (!empresa || !(await this.questions.ask({ reject: 'Cancelar', ...question }))) return;
    // The header is part of the key, so resetting and deleting the same person are two operations,
    // and the same action on two people is two as well. Changing a header also changes the key.
    this.cambiando.of(`${question.header} ${_id}`).run(request(empresa), {
      done: () => {
        this.messages.success(...told.done);
        // Announces the organisation the write was for, which by now may not be the one on screen.
        if (told.changes) this.organizacion.cambio(empresa);
      },
      failed: () => {
        this.messages.error('Error', told.failed);
      },
    });
  }

  /**
   * Somebody with neither email nor phone gets an extra warning in the question, but the reset can
   * still be confirmed. `changes` is left out, so the list is not read again.
   */
  private resetear(persona: DomusUsuario): Promise<void> {
    return this.confirmar(
      persona,
      {
        header: 'Resetear contraseña',
        message:
          `Se le generará a ${fullNameOf(persona)} una clave temporal, que deberá cambiar la próxima vez que entre.` +
          (persona.email || persona.telefono ? '' : ' No tiene correo ni celular a dónde enviársela: agrégale uno antes.'),
        icon: 'pi-key',
        accept: 'Sí, resetear',
      },
      (empresa) => this.domus.nuevaClave(empresa, persona._id),
      {
        done: ['Contraseña reseteada', 'Se generó una clave temporal, que deberá cambiar la próxima vez que entre.'],
        failed: 'No fue posible resetear la contraseña.',
      },
    );
  }

  /**
   * `activo` is the state wanted, not the present one, and picks question, request and message
   * alike. The request carries that one field only, unlike the edit dialog, which sends the whole
   * form. Just the switch to inactive is marked as dangerous.
   */
  private toggleUserActive(persona: DomusUsuario, activo: boolean): Promise<void> {
    const name = fullNameOf(persona);
    return this.confirmar(
      persona,
      activo
        ? {
            header: 'Activar usuario',
            message: `¿Activar a ${name}? Podrá ingresar de nuevo a la app y la web.`,
            icon: 'pi-check',
            accept: 'Sí, activar',
          }
        : {
            header: 'Inactivar usuario',
            message: `¿Inactivar a ${name}? No podrá ingresar a la app ni a la web hasta reactivarlo. Los datos no se borran.`,
            icon: 'pi-exclamation-triangle',
            accept: 'Sí, inactivar',
            danger: true,
          },
      (empresa) => this.domus.actualizarPersona(empresa, persona._id, { activo }),
      { done: [activo ? 'Usuario activado' : 'Usuario inactivado'], failed: 'No fue posible actualizar el estado.', changes: true },
    );
  }

  /**
   * On success the row goes away through the reload that `changes` brings about, not by being
   * removed here.
   */
  private deleteUser(persona: DomusUsuario): Promise<void> {
    return this.confirmar(
      persona,
      {
        header: 'Eliminar usuario',
        message: `¿Eliminar a ${fullNameOf(persona)}? Perderá el acceso a la app.`,
        icon: 'pi-exclamation-triangle',
        accept: 'Sí, eliminar',
        danger: true,
      },
      (empresa) => this.domus.eliminarPersona(empresa, persona._id),
      { done: ['Usuario eliminado'], failed: 'No fue posible eliminar.', changes: true },
    );
  }
}
