/*
 * Runs two independent forms in one dialog: the settings for documents and terms, and a single
 * rule, either new or picked from the list. Each has its own draft and its own operation, so
 * saving one leaves the other's edits alone. Opening the dialog resets both and asks for the
 * settings again. The list of rules belongs to Reglamento, which is told to reload after a rule is
 * saved.
 */
import { ChangeDetectionStrategy, Component, effect, ElementRef, inject, input, model, untracked, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { askedFirst } from '@core/forms/asked-first';
import { draft } from '@core/forms/draft';
import { operation } from '@core/forms/operation';
import { recordIn } from '@core/forms/save-whole';
import { faceOf } from '@core/lists/list-face';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { opcionesDe } from '@core/names/words';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { FailedPanel } from '@shared/page/failed-panel';
import { ListFaces } from '@shared/page/list-faces';
import { Placeholder } from '@shared/page/placeholder';
import { RowAction } from '@shared/page/row-action';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map, of } from 'rxjs';
import { DisciplinarioService } from './disciplinario-service';
import { ConfigDisciplinario, NormaEditada, normaEditada, normaEnviada, NormaRit, normaVacia } from './norma-rit';
import { GRAVEDADES } from './proceso-disciplinario';
import { Reglamento } from './reglamento';

/** The rules that can be charged, and what the documents and terms of the processes are made with. */
@Component({
  selector: 'mv-normas-dialog',
  imports: [
    ...[Button, CheckField, DIALOG, FailedPanel, Field, Fluid, FormsModule, InputText],
    ...[ListFaces, Placeholder, RowAction, Select, SelectField, Textarea],
  ],
  templateUrl: './normas-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NormasDialog {
  readonly visible = model(false);
  readonly puedeConfig = input.required<boolean>();

  private readonly api = inject(DisciplinarioService);
  private readonly messages = inject(Messages);
  protected readonly reglamento = inject(Reglamento);

  protected readonly gravedades = opcionesDe(GRAVEDADES);
  protected readonly campos = [
    ['empresa', 'Empresa (razón social)'],
    ['representante', 'Quién firma por la empresa'],
    ['ciudad', 'Ciudad'],
    ['dias_descargos', 'Días hábiles para descargos'],
    ['dias_recurso', 'Días hábiles para el recurso'],
    ['dias_inmediatez', 'Días de referencia de inmediatez'],
  ] as const;

  protected readonly config = draft<ConfigDisciplinario>();
  /**
   * Asked on each opening by the effect in the constructor; the answer goes straight into the
   * config draft.
   */
  protected readonly leida = latest<ConfigDisciplinario>({
    wait: true,
    load: this.api.config,
    onAnswer: this.config.take,
    onError: (error) => {
      this.reglamento.err(error, 'No se pudieron cargar los datos de los documentos');
    },
  });
  protected readonly norma = draft<NormaEditada>({ asked: askedFirst<NormaEditada>({ texto: 'Norma' }) });
  /**
   * Undefined as long as the field isn't rendered, hence the `?.` where it gets the focus.
   */
  private readonly texto = viewChild<ElementRef<HTMLElement>>('texto');
  protected readonly guardandoDatos = operation();
  protected readonly guardandoNorma = operation();
  /**
   * True as soon as either form has unsaved changes, so a caller can't tell from it which one.
   */
  protected readonly sinGuardar = (): boolean => this.config.isChanged() || this.norma.isChanged();

  constructor() {
    // Only visible may trigger this. Without untracked, signals read inside start, clear or ask
    // would become dependencies too, and a change in one of them could reset the forms while
    // somebody is typing. Closing returns early and leaves both drafts as they are.
    effect(() => {
      if (!this.visible()) return;
      untracked(() => {
        this.norma.start(normaVacia());
        // Cleared before asking, so that the settings of the previous opening can't be edited
        // while the new answer is on its way.
        this.config.clear();
        this.leida.ask();
      });
    });
  }

  protected cara(): ReturnType<typeof faceOf> {
    return faceOf(this.reglamento.catalogo.state(), this.reglamento.normas().length);
  }

  /**
   * normaEditada makes a new object, so typing in s1 to s3 doesn't alter the row in the list. A
   * rule with two sanctions gets them as s1 and s2, and an empty s3.
   */
  protected editar(norma: NormaRit): void {
    this.norma.start(normaEditada(norma));
    // The form lies below all the rules.
    this.texto()?.nativeElement.focus();
  }

  /**
   * The empty rule has no _id, which is what makes the next save create one.
   */
  protected nueva(): void {
    this.norma.start(normaVacia());
  }

  protected guardarConfig(): void {
    // The backend's answer has no known shape, so the config that was written is passed on in its
    // place, for done to take into the draft.
    const write = (config: ConfigDisciplinario) => this.api.guardarConfig(config).pipe(map(() => config));
    this.guardandoDatos.run(this.config.save({ read: this.api.config, write }), {
      done: (guardada) => {
        // With what a colleague changed meanwhile.
        this.config.take(guardada);
        this.messages.success('Datos guardados');
      },
      failed: (error) => {
        this.reglamento.err(error);
      },
    });
  }

  protected guardarNorma(): void {
    // Kept from before the request for two reasons: its _id decides what is read, and done
    // compares it with the form open by then.
    const form = this.norma.form();
    const id = form?._id;
    // A stored rule is looked up in the whole list and split into s1 to s3, to have the same shape
    // as the form. A new rule has nothing stored, so the empty one stands in.
    const read = () => (id ? this.api.normas().pipe(recordIn<NormaRit>(id), map(normaEditada)) : of(normaVacia()));
    // normaEnviada rebuilds sanciones from the three fields just before sending: 'A', blank and
    // 'B' go out as ['A', 'B'], so 'B' becomes the sanction for the second time.
    this.guardandoNorma.run(this.norma.save({ read, write: (norma) => this.api.guardarNorma(normaEnviada(norma)) }), {
      done: () => {
        this.messages.success('Norma guardada');
        // Another rule may be open by now.
        if (this.norma.form() === form) this.nueva();
        // The list and the rules offered in the charges both come from Reglamento and would
        // otherwise still show the old state.
        this.reglamento.catalogo.reload();
      },
      failed: (error) => {
        this.reglamento.err(error);
      },
    });
  }
}
