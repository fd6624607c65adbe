/*
 * Lists the search profiles and edits one of them in a form beside the list. Opening the dialog or
 * choosing a profile fills both the form and the body it started from; the difference between them
 * shows what is unsaved and goes into the update of a stored profile. Saving checks a copy of the
 * form, then updates or creates, depending on whether it has an id. After a change on the server
 * the list is loaded again, since the rows are not altered here.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorStatus, friendlyHttpError } from '@core/api/http-errors';
import { asSent, createdOnce } from '@core/forms/created-once';
import { Openings } from '@core/forms/openings';
import { operation, operations } from '@core/forms/operation';
import { recordIn, same, saveWhole } from '@core/forms/save-whole';
import { wholeList } from '@core/lists/whole-list';
import { Messages } from '@core/messages/messages';
import { Estado } from '@core/names/words';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { TypedField } from '@shared/fields/typed-field';
import { DIALOG } from '@shared/page/dialog';
import { ListFaces } from '@shared/page/list-faces';
import { RowAction } from '@shared/page/row-action';
import { StateTag } from '@shared/page/state-tag';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { map } from 'rxjs';
import { LicitacionesService } from './licitaciones-service';
import { cuerpoDe, CuerpoPerfil, formDe, PerfilBusqueda, PerfilForm, perfilVacio, revisarPerfil } from './perfil-busqueda';

/** What makes a tender relevant, and who is told of it each day. */
@Component({
  selector: 'mv-perfiles-dialog',
  imports: [
    ...[Button, CheckField, DIALOG, Field, FormsModule, InputText, ListFaces],
    ...[MultiSelectField, RowAction, StateTag, Textarea, ToggleSwitch, TypedField],
  ],
  templateUrl: './perfiles-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PerfilesDialog {
  /** Those of the tenders found so far. */
  readonly modalidades = input.required<readonly string[]>();

  private readonly api = inject(LicitacionesService);
  private readonly messages = inject(Messages);
  protected readonly visible = signal(false);
  /**
   * Holds the id as well: whether crearPerfil updates or creates depends on pf()._id alone.
   */
  protected readonly pf = signal<PerfilForm>(perfilVacio());
  /** The stored profile as the form was filled with it. */
  private antes: CuerpoPerfil = cuerpoDe(perfilVacio());

  /**
   * Moved on each time the form gets other content. guardando and unaVez share it, so both know
   * about the same openings.
   */
  private readonly openings = new Openings();
  protected readonly guardando = operation(this.openings);
  private readonly unaVez = createdOnce<CuerpoPerfil>(this.openings);
  /**
   * Operations by profile id, so that testing or deleting one row is tracked apart from the others
   * and from the form's own saving.
   */
  protected readonly enFila = operations();
  /**
   * Waits for the ask() in abrirPerfiles, so a page that merely contains this dialog doesn't load
   * the profiles.
   */
  protected readonly perfiles = wholeList<PerfilBusqueda>({
    wait: true,
    load: this.api.perfiles,
    onError: (error) => {
      this.falla(error, 'No se pudieron cargar los perfiles');
    },
  });
  /**
   * Adds the form's own choices to those found, without doubles: with A and B found and B and C
   * chosen, the options are A, B and C. Otherwise a stored choice that no tender has now would be
   * missing from the options.
   */
  protected readonly modalidadOpts = computed(() => [...new Set([...this.modalidades(), ...this.pf().modalidades])]);

  /**
   * Compares the bodies and not the typed texts, so "a,b" against "a, b" doesn't count as a
   * change.
   */
  protected readonly sinGuardar = (): boolean => !same(cuerpoDe(this.pf()), this.antes);

  private falla(error: unknown, fallback: string): void {
    this.messages.error('Error', friendlyHttpError(error, fallback));
  }

  /** A colleague may have deleted it: it goes off the list, and what was typed of it can be stored as a new one. */
  private fallaDe(id: string | null | undefined, error: unknown, fallback: string): void {
    this.falla(error, fallback);
    // Reloads after each failure, not only after a 404, so the list shows what is stored now.
    this.perfiles.reload();
    // Compares with the id now in the form, as another profile may have been opened while the
    // request ran; that one must keep its id. Without an id the next save takes the creating
    // branch.
    if (id && errorStatus(error) === 404 && this.pf()._id === id) this.pf.update((form) => ({ ...form, _id: undefined }));
  }

  /**
   * Starts with an empty form each time, so whatever was left from an earlier opening is dropped.
   */
  abrirPerfiles(): void {
    this.nuevoPerfil();
    this.visible.set(true);
    this.perfiles.ask();
  }

  /**
   * antes and pf have to be set together; if only the form changed, sinGuardar would report an
   * untouched form as edited.
   */
  protected nuevoPerfil(): void {
    this.openings.next();
    this.antes = cuerpoDe(perfilVacio());
    this.pf.set(perfilVacio());
  }

  /**
   * Calls formDe twice, so antes comes from a form of its own and later edits to pf can't reach
   * it.
   */
  protected editarPerfil(perfil: PerfilBusqueda): void {
    this.openings.next();
    this.antes = cuerpoDe(formDe(perfil));
    this.pf.set(formDe(perfil));
  }

  protected palabrasDe({ palabras }: PerfilBusqueda): string {
    // Wrapping and flattening treats all shapes alike: null gives [], "a" gives ["a"], and a list
    // stays as it is. An empty result falls back to the fixed text.
    return [palabras ?? []].flat().join(', ') || 'Sin palabras clave';
  }

  protected correosDe({ correos }: PerfilBusqueda): string {
    return [correos ?? []].flat().join(', ');
  }

  protected estadoDe({ activo }: PerfilBusqueda): Estado {
    return activo ? { label: 'Activo', severity: 'success' } : { label: 'Inactivo', severity: 'secondary' };
  }

  protected crearPerfil(): void {
    // A copy, so that what was checked is also what is sent, even if the user goes on typing
    // during the request.
    const form = structuredClone(this.pf());
    const hallazgo = revisarPerfil(form);
    if (hallazgo) {
      // The finding is a tuple of summary and optional detail, spread into the arguments of warn.
      this.messages.warn(...hallazgo);
      return;
    }
    const { _id: id } = form;
    const after = cuerpoDe(form);
    // With an id, the stored profile is read again and saveWhole gets it along with the body
    // before and after editing. Without one, unaVez gets the ways to create the profile, find it
    // by what was sent and update it.
    const trabajo = id
      ? saveWhole({
          record: id,
          // Reads the whole list and picks the profile by its id. Passing it through formDe and
          // cuerpoDe gives it the same form as before and after; otherwise a list stored as text
          // would look like a change.
          read: () =>
            this.api.perfiles().pipe(
              recordIn<PerfilBusqueda>(id),
              map((perfil) => cuerpoDe(formDe(perfil))),
            ),
          before: this.antes,
          after,
          write: (body) => this.api.guardarPerfil(id, body),
        })
      : this.unaVez(after, {
          create: this.api.crearPerfil,
          find: (sent) => this.api.perfiles().pipe(asSent(sent)),
          update: this.api.guardarPerfil,
        });
    this.guardando.run(trabajo, {
      done: (_, here) => {
        // Empties the form only when here is true; the reload and the message follow in either
        // case.
        if (here) this.nuevoPerfil();
        this.perfiles.reload();
        this.messages.success('Perfil guardado');
      },
      failed: (error) => {
        // Passes the id from the copy taken at the start, undefined for a new profile, in which
        // case fallaDe leaves the form alone.
        this.fallaDe(id, error, 'No se pudo guardar el perfil');
      },
    });
  }

  protected probarPerfil({ _id, nombre }: PerfilBusqueda): void {
    this.enFila.of(_id).run(this.api.probarPerfil(_id), {
      // Counts missing from the answer are reported as 0.
      done: ({ ultimos_30_dias = 0, abiertas = 0 }) => {
        const detalle = `${ultimos_30_dias} procesos de los últimos 30 días coinciden; ${abiertas} siguen abiertos.`;
        this.messages.info(`Perfil "${nombre}"`, detalle, { life: 7000 });
      },
      failed: (error) => {
        this.fallaDe(_id, error, 'No se pudo probar el perfil');
      },
    });
  }

  protected borrarPerfil({ _id }: PerfilBusqueda): void {
    this.enFila.of(_id).run(this.api.borrarPerfil(_id), {
      done: () => {
        this.perfiles.reload();
        // If the deleted profile is the one in the form, the form is emptied, so that a later save
        // doesn't go to an id that is gone.
        if (this.pf()._id === _id) this.nuevoPerfil();
      },
      failed: (error) => {
        this.fallaDe(_id, error, 'No se pudo borrar el perfil');
      },
    });
  }
}
