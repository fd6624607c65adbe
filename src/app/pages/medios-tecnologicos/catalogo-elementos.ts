/*
 * Manages the catalogue of elements in a dialog: rows are edited in place, new ones added and old
 * ones deleted. `elementosEditables` owns the rows and their reading, and this component adds the
 * filter, the form for a new element and the messages. Opening the dialog discards the previous
 * state of the rows and asks for them again; closing it passes the rows through the save once
 * more. Successful changes emit `cambiado`, so that the parent can follow.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, model, output, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { errorCode } from '@core/api/http-errors';
import { Refusals, refusalText } from '@core/api/refusals';
import { operation, operations } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Field } from '@shared/fields/field';
import { TablaElementos } from '@shared/medios/tabla-elementos';
import { FailedPanel } from '@shared/page/failed-panel';
import { FormDialog } from '@shared/page/form-dialog';
import { Placeholder } from '@shared/page/placeholder';
import { SelectField } from '@shared/fields/select-field';
import { NUMBER_FIELD } from '@shared/fields/whole-number';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { codigoPropuesto, ElementoCatalogoMedios, esCodigo } from './catalogo-medios';
import { elementosEditables } from './elementos-editables';
import { MediosTecnologicosService } from './medios-tecnologicos-service';
import { NombresMedios, opciones } from './nombres-medios';

const NO_AGREGADO: Refusals = {
  codes: { elemento_duplicado: 'Ya existe un elemento con ese código en ese sistema.' },
  other: 'No se pudo agregar. Inténtalo de nuevo.',
};

/**
 * `sistema` is null until one is chosen, and `orden` is null when its field is emptied.
 */
interface Nuevo {
  sistema: string | null;
  label: string;
  code: string;
  orden: number | null;
}
/**
 * Returns a fresh object each time, which matters because the form changes it in place.
 */
const nuevoEn = (sistema: string | null): Nuevo => ({ sistema, label: '', code: '', orden: 500 });

/**
 * Reports one problem at a time, in the order system, name, code. An empty string means that the
 * element can be sent.
 */
function faltaEn({ sistema, label, code }: Nuevo): string {
  if (!sistema) return 'Falta elegir el sistema.';
  if (!label.trim()) return 'Falta el nombre del elemento.';
  return esCodigo(code) ? '' : 'El código solo admite minúsculas, números y guion bajo.';
}

/** The kinds of device that an asset can be, for each system. Each row is saved as soon as it is left. */
@Component({
  selector: 'mv-catalogo-elementos',
  imports: [...[Button, FailedPanel, Field, FormDialog, FormsModule, NUMBER_FIELD, InputText, Placeholder, SelectField], TablaElementos],
  templateUrl: './catalogo-elementos.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CatalogoElementos {
  readonly visible = model(false);
  readonly cambiado = output();

  private readonly medios = inject(MediosTecnologicosService);
  private readonly messages = inject(Messages);
  protected readonly nombres = inject(NombresMedios);
  protected readonly adicion = operation();
  /**
   * One operation for each element id, apart from the one that adds, so that deletions of
   * different rows are followed separately.
   */
  private readonly borrado = operations();

  private readonly filas = elementosEditables({
    guardado: () => {
      this.cambiado.emit();
    },
    noGuardado: () => {
      this.messages.error('No se guardó', 'Inténtalo de nuevo.');
    },
  });
  protected readonly elementos = this.filas.elementos;
  protected readonly lectura = this.filas.lectura;
  protected readonly guardarFila = this.filas.guardar;

  protected readonly nuevo = signal(nuevoEn(null));
  protected readonly error = signal('');
  protected readonly filtroSistema = signal('todos');
  protected readonly sistemas = computed(() => opciones(this.medios.catalogo()?.sistemas));
  protected readonly filtros = computed(() => [{ value: 'todos', label: 'Todos los sistemas' }, ...this.sistemas()]);
  protected readonly visibles = computed(() => {
    const sistema = this.filtroSistema();
    return this.elementos().filter((elemento) => sistema === 'todos' || elemento.sistema === sistema);
  });

  constructor() {
    // Only `visible` may trigger this. Without `untracked`, the rows read while saving would
    // become dependencies, and each change to them would run the effect again.
    effect(() => {
      const visible = this.visible();
      untracked(() => {
        if (!visible) this.guardarTocadas();
        else {
          // The old rows are forgotten before the new reading is asked for, so edits from an
          // earlier opening don't carry over.
          this.filas.olvidar();
          this.lectura.ask();
        }
      });
    });
  }

  /**
   * Changes the object inside the signal without setting it, so the signal itself notifies nobody.
   * Each new name replaces the code, even one typed by hand; an emptied name leaves the last code
   * standing.
   */
  protected sugerirCode(label: string): void {
    const nuevo = this.nuevo();
    nuevo.label = label;
    if (label) nuevo.code = codigoPropuesto(label);
  }

  protected agregar(): void {
    const nuevo = this.nuevo();
    this.error.set(faltaEn(nuevo));
    if (this.error()) return;
    const { sistema, label, code, orden } = nuevo;
    // An emptied order falls back to 500, the same number the form starts with. The empty string
    // for the system only satisfies the type, since `faltaEn` has already refused null.
    this.adicion.run(this.filas.crear({ sistema: sistema ?? '', label, code, orden: orden ?? 500, activo: true }), {
      done: () => {
        this.messages.success('Elemento agregado', label);
        // The system is kept, so that several elements can be added to it one after another.
        this.nuevo.set(nuevoEn(sistema));
        this.lectura.reload();
        this.cambiado.emit();
      },
      failed: (error, here) => {
        // Only the answer may have been lost.
        this.lectura.reload();
        const texto = refusalText(NO_AGREGADO, error);
        // With the dialog closed or the form no longer current, the text goes out as a message
        // instead.
        if (here && this.visible()) this.error.set(texto);
        else this.messages.error('No se pudo', texto);
      },
    });
  }

  /** A field that Escape takes away is never left. */
  private guardarTocadas(): void {
    // Goes through all rows, not just `visibles`, so an edit hidden by the filter isn't left
    // behind.
    for (const elemento of this.elementos()) this.guardarFila(elemento);
  }

  protected eliminar({ _id, label }: ElementoCatalogoMedios): void {
    // A refused deletion removes nothing here: the row goes only when the reading is reloaded,
    // which happens on success and on failure alike.
    this.borrado.of(_id).run(this.medios.eliminarElemento(_id), {
      done: () => {
        this.messages.success('Elemento eliminado', label);
        this.lectura.reload();
        this.cambiado.emit();
      },
      failed: (error) => {
        // Only the answer may have been lost.
        this.lectura.reload();
        // This code tells an element that equipment already uses from the other refusal, and the
        // advice is to deactivate it instead.
        const enUso = errorCode(error) === 'elemento_en_uso';
        this.messages.warn(
          'No se puede eliminar',
          enUso
            ? 'Ya hay equipos registrados con este elemento. Desactívalo en vez de borrarlo.'
            : 'Este elemento viene de fábrica: se puede desactivar, no borrar.',
        );
      },
    });
  }
}
