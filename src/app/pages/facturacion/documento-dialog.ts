/*
 * Opens one billing document and carries out what can be done with it: correct, issue, annul or
 * delete, and print. An identifier from `mesa.abrir` makes `leido` load the document, and its
 * answer fills the draft and shows the dialog. Saving, issuing and printing a changed draft all
 * store it through `almacenar`, which also tells whether someone else had changed it. Each action
 * keeps the document it began with, so that `fallo` can tell whether another is open when an error
 * arrives. After a write, `refrescar` reads the document again and notifies the lists.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { pdfInNewTab } from '@core/files/made-pdf';
import { askedFirst } from '@core/forms/asked-first';
import { draft } from '@core/forms/draft';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { same } from '@core/forms/save-whole';
import { NotSaved, savedFirst } from '@core/forms/saved-first';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { counted, pesos } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { RowsField } from '@shared/fields/rows-field';
import { DIALOG, Leave } from '@shared/page/dialog';
import { StateTag } from '@shared/page/state-tag';
import { DiaPipe } from '@shared/text/dia-pipe';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { map, Observable, of, switchMap, tap } from 'rxjs';
import { BorradorForm, DocumentoAbierto, DocumentoFacturacion, HECHOS, tagDe } from './documento-facturacion';
import { FacturacionService } from './facturacion-service';
import { LINEAS_DOCUMENTO } from './lineas-documento';
import { MesaFacturacion } from './mesa-facturacion';
import { PagosSection } from './pagos-section';

const SIN_GUARDAR = 'No se pudo guardar el documento';

/**
 * Missing lines and notes become an empty list and an empty text. Each version passes through here
 * before `same` compares it, so null notes and empty ones don't count as a change.
 */
const formDe = ({ items, notas }: DocumentoFacturacion): BorradorForm => ({ items: items ?? [], notas: notas ?? '' });

/** One document: a draft to correct and issue, or an issued one to be paid or annulled. */
@Component({
  selector: 'mv-documento-dialog',
  imports: [...[Button, DiaPipe, DIALOG, FechaPipe, Field, FormsModule, InputText], ...[PagosSection, RowsField, StateTag, Textarea]],
  templateUrl: './documento-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DocumentoDialog {
  private readonly api = inject(FacturacionService);
  private readonly mesa = inject(MesaFacturacion);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  protected readonly puedeEditar = this.mesa.puedeEditar;

  private readonly pagos = viewChild(PagosSection);
  protected readonly salida = viewChild(Leave);
  protected readonly visible = signal(false);
  protected readonly motivo = signal('');
  protected readonly borrador = draft<BorradorForm>({ asked: askedFirst<BorradorForm>({ notas: 'Notas' }) });
  /** The draft as whoever looks at it has seen it. */
  private visto: BorradorForm = { items: [], notas: '' };

  /** The next answer replaces what was typed. */
  private reemplaza = false;

  private readonly openings = new Openings();
  /**
   * The four operations share `openings`, which moves on whenever another document is asked for.
   */
  protected readonly guardando = operation(this.openings);
  protected readonly emitiendo = operation(this.openings);
  protected readonly anulando = operation(this.openings);
  protected readonly imprimiendo = operation(this.openings);

  /** One thing at a time is done with a document: two of them would save it side by side. */
  protected readonly ocupado = computed(() =>
    [this.guardando, this.emitiendo, this.anulando, this.imprimiendo].some((trabajo) => trabajo.busy()),
  );
  /**
   * Counts a payment being registered too. The section of payments may not be on the screen, and
   * then it counts as idle.
   */
  protected readonly escribiendo = computed(() => this.ocupado() || !!this.pagos()?.pagando.busy());

  protected readonly leido = latest<DocumentoAbierto, string>({
    wait: true,
    load: this.api.documento,
    // An answer normally goes to the draft by `take`. After a conflict `reemplaza` is set, and the
    // draft starts again from the answer. The flag holds for one answer only.
    onAnswer: ({ item }) => {
      this.visto = formDe(item);
      if (this.reemplaza) this.borrador.start(this.visto);
      else this.borrador.take(this.visto);
      this.reemplaza = false;
    },
    // A document that opens starts with a fresh draft and an empty reason, so nothing typed for
    // the one before can be sent with it. The dialog is shown once these are in place.
    opens: ({ item }) => {
      this.visto = formDe(item);
      this.borrador.start(this.visto);
      this.reemplaza = false;
      this.motivo.set('');
      this.visible.set(true);
    },
    onError: (error) => {
      this.mesa.err(error, 'No se pudo abrir el documento');
    },
  });
  protected readonly doc = computed(() => this.leido.value()?.item);
  protected readonly editaDoc = computed(() => this.puedeEditar && this.doc()?.estado === 'borrador');
  /**
   * With the type "Factura" and the number 15 this gives "Factura 15"; without a type or number,
   * "Documento (borrador)".
   */
  protected readonly docTitulo = computed(() => {
    const doc = this.doc();
    return doc ? `${this.mesa.reglas()?.tipo || 'Documento'} ${doc.numero || '(borrador)'}` : 'Documento';
  });
  protected readonly tagDe = tagDe;
  protected readonly columnas = LINEAS_DOCUMENTO;
  /**
   * An action that `HECHOS` doesn't have is shown by its own key, and a missing one as a dash.
   */
  protected readonly hecho = (accion: string | null | undefined): string => HECHOS[accion ?? ''] ?? (accion || '—');
  protected readonly pesos = pesos;
  protected readonly counted = counted;

  constructor() {
    // The dialog is hidden before the request, so the former document isn't on the screen while
    // the next one loads. `opens` shows it again.
    this.mesa.abrir.pipe(takeUntilDestroyed(inject(DestroyRef))).subscribe((id) => {
      this.openings.next();
      this.visible.set(false);
      this.leido.ask(id);
    });
  }

  /** Whether leaving it would lose something. */
  protected readonly sinGuardar = (): boolean =>
    this.editaDoc() ? this.borrador.isChanged() : !!this.motivo().trim() || !!this.pagos()?.sinRegistrar();

  /** After a write: the document as it is now, and the lists. */
  protected refrescar(): void {
    // A closed dialog isn't read again, but the lists are told in either case.
    if (this.visible()) this.leido.reload();
    this.mesa.cambios.next();
  }

  /**
   * Takes the document that the failed work began with, not the one now open. `releer` is for
   * callers who know that the stored document may have changed even if the error is no conflict.
   */
  private fallo({ item, cliente }: DocumentoAbierto, error: unknown, fallback: string, { releer = false } = {}): void {
    if (this.doc()?._id !== item._id) {
      // Another one is open by now: what is being typed there has nothing to do with it.
      this.messages.failure(`Documento de ${cliente?.nombre ?? 'un cliente'}`, error, fallback);
      this.mesa.cambios.next();
      return;
    }
    const cambio = this.mesa.conflicto(error);
    if (!cambio) this.mesa.err(error, fallback);
    // What was typed belongs to a draft that is none any more.
    if (cambio) this.reemplaza = true;
    // The flag above must be set before this, because the answer to this reload is the one that
    // uses it up. In any other failure the document isn't read again, and what was typed stays.
    if (cambio || releer) this.refrescar();
    else this.mesa.cambios.next();
  }

  /** Saves lines and notes, with what others changed in them. True: they had changed something. */
  private almacenar(id: string): Observable<boolean> {
    // Kept for the whole save: an answer that arrives meanwhile gives `this.visto` another value,
    // and the comparison would then be with lines that weren't there when the save began.
    const { visto } = this;
    let cambio = false;
    const read = (): Observable<BorradorForm> =>
      this.api.documento(id).pipe(
        map(({ item }) => formDe(item)),
        tap((ahora) => {
          // Compares the stored version with the one last seen, not with what was typed. If the
          // notes were seen as "a" and typed as "b", a stored "a" gives false and a stored "c"
          // gives true.
          cambio = !same(ahora, visto);
        }),
      );
    // `cambio` is looked up when the save answers, not when this is built, as `read` sets it along
    // the way.
    return this.borrador.save({ read, write: (body) => this.api.guardar(id, body) }).pipe(map(() => cambio));
  }

  protected guardarDoc(): void {
    const abierto = this.leido.value();
    // Printing stores the draft too, so a save waits until no other operation is running.
    if (!abierto || this.ocupado()) return;
    this.guardando.run(this.almacenar(abierto.item._id), {
      done: () => {
        this.messages.success('Guardado');
        this.refrescar();
      },
      failed: (error) => {
        this.fallo(abierto, error, SIN_GUARDAR);
      },
    });
  }

  /**
   * Asks first, then stores the draft, and issues it only if nobody else had changed it. The
   * document is noted before the question, since another may be open by the time it is answered.
   */
  protected async emitirDoc(): Promise<void> {
    const abierto = this.leido.value();
    if (!abierto) return;
    const { _id } = abierto.item;
    const seguro = await this.questions.ask({
      header: 'Emitir el documento',
      icon: 'pi-send',
      message: 'Al emitir se asigna el número consecutivo y el documento ya no se puede editar. ¿Desea continuar?',
      accept: 'Sí, emitir',
      reject: 'Cancelar',
    });
    if (!seguro) return;
    // Tells the two halves apart when something fails: it turns true once the draft is stored, so
    // an error after that is one of issuing.
    let guardado = false;
    const emitir = (cambio: boolean): Observable<{ numero?: string } | null> => {
      guardado = true;
      // Nobody issues lines that he hasn't seen.
      return cambio ? of(null) : this.api.emitir(_id);
    };
    this.emitiendo.run(this.almacenar(_id).pipe(switchMap(emitir)), {
      // A null answer means that the draft was stored but not issued. The document is read again
      // either way, so the user sees the colleague's changes before trying again.
      done: (answer) => {
        if (answer) this.messages.success(`Emitida ${answer.numero ?? ''}`.trim());
        else this.mesa.cambio('Sus cambios se guardaron, pero alguien más lo había cambiado. Revíselo antes de emitirlo.');
        this.refrescar();
      },
      failed: (error) => {
        // Once the draft is stored, the document has to be read again even though issuing failed.
        this.fallo(abierto, error, guardado ? 'No se pudo emitir' : SIN_GUARDAR, { releer: guardado });
      },
    });
  }

  protected async anular(): Promise<void> {
    const abierto = this.leido.value();
    if (!abierto) return;
    const { item: doc } = abierto;
    // Only a draft is asked about here. For any other state the first half is already true, and
    // the annulment is sent with the reason that was typed.
    const seguro =
      doc.estado !== 'borrador' ||
      (await this.questions.ask({
        header: 'Borrar el borrador',
        icon: 'pi-exclamation-triangle',
        message: '¿Desea borrar este borrador? Los cobros adicionales que tenía vuelven a quedar pendientes.',
        accept: 'Sí, borrar',
        reject: 'Cancelar',
        danger: true,
      }));
    if (!seguro) return;
    this.anulando.run(this.api.anular(doc._id, this.motivo()), {
      // Where the answer doesn't say whether the document was deleted, the state it had at the
      // start decides.
      done: ({ borrada = doc.estado === 'borrador' }, here) => {
        this.messages.success(borrada ? 'Borrador eliminado' : 'Documento anulado');
        // Hidden before `refrescar`, which then skips reading a document that no longer exists and
        // only notifies the lists.
        if (here && borrada) this.visible.set(false);
        this.refrescar();
      },
      failed: (error) => {
        // A draft is refused when a colleague has issued it.
        this.fallo(abierto, error, 'No se pudo anular', { releer: doc.estado === 'borrador' });
      },
    });
  }

  /** A draft is printed as it stands on the screen: what was typed is stored first. */
  protected abrirPdf(): void {
    const abierto = this.leido.value();
    if (!abierto || this.ocupado()) return;
    const { _id, estado } = abierto.item;
    const pdf = this.api.pdf(_id);
    // Only a draft that may be edited and has changes is stored first. Anything else goes straight
    // to the PDF, without a write.
    const work = this.editaDoc() && this.borrador.isChanged() ? savedFirst(this.almacenar(_id), () => pdf) : pdf;
    this.imprimiendo.run(pdfInNewTab(work, `${this.docTitulo()}.pdf`), {
      done: () => {
        // Storing may have changed a draft's lines, so it is read again. `estado` is the one from
        // before printing.
        if (estado === 'borrador') this.refrescar();
      },
      failed: (error) => {
        // `NotSaved` marks a failure of the storing step. Its `reason` is passed on, so `fallo`
        // can still recognise a conflict in it; other errors concern the PDF alone.
        if (error instanceof NotSaved) this.fallo(abierto, error.reason, SIN_GUARDAR);
        else this.mesa.falloPdf();
      },
    });
  }
}
