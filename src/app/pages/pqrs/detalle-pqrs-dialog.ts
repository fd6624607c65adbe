/*
 * Shows one PQRS in a dialog, where staff edit it, answer it and generate its rating link. abrir()
 * empties what belonged to the opening before and asks for the record; its arrival fills the form,
 * while abierta keeps the record as the base from which changes are told. guardar() and encuesta()
 * both read the record again before they write, so that a colleague's change is noticed. Opening
 * and closing move openings on, by which a late answer learns, as here, whether its own opening
 * still stands.
 */
import { ChangeDetectionStrategy, Component, computed, effect, ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { dayOrInstant } from '@core/days/days';
import { copyText } from '@core/files/copy-text';
import { Openings } from '@core/forms/openings';
import { same } from '@core/forms/same';
import { ChangedMeanwhile, seenFirst } from '@core/forms/seen-first';
import { operation } from '@core/forms/operation';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { estadoDe, opcionesDe } from '@core/names/words';
import { Field } from '@shared/fields/field';
import { DIALOG } from '@shared/page/dialog';
import { Placeholder } from '@shared/page/placeholder';
import { StateTag } from '@shared/page/state-tag';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { SelectField } from '@shared/fields/select-field';
import { Button } from 'primeng/button';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Select } from 'primeng/select';
import { Textarea } from 'primeng/textarea';
import { map, of, switchMap } from 'rxjs';
import { CentrosPqrs } from './centros-pqrs';
import { cambiosDe, edicionAlDia, EdicionPqrs, edicionDe, pisaRespuesta } from './escritorio';
import { AREAS_PQRS, ESTADOS_PQRS, MEDIOS_RESPUESTA, ORIGENES, Pqrs, RELACIONES, TIPOS_PQRS } from './pqrs';
import { PqrsService } from './pqrs-service';

const WEB = /^https?:\/\//i;
/**
 * Falls back in two steps: a key without a word is shown as it is, and null, undefined or an empty
 * key becomes '—'.
 */
const wordIn = (words: Readonly<Record<string, string>>, key: string | null | undefined): string => (key && words[key]) || key || '—';

/** One PQRS: who complains about what, the answer, and the link by which it is rated. */
@Component({
  selector: 'mv-detalle-pqrs-dialog',
  imports: [
    ...[
      Button,
      DIALOG,
      FechaPipe,
      Field,
      Fluid,
      FormsModule,
      InputText,
      Placeholder,
      Select,
      SelectField,
      StateTag,
      Textarea,
      UnNombrePipe,
    ],
  ],
  templateUrl: './detalle-pqrs-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DetallePqrsDialog {
  readonly puedeEditar = input.required<boolean>();
  readonly guardada = output();

  private readonly service = inject(PqrsService);
  private readonly messages = inject(Messages);
  protected readonly centros = inject(CentrosPqrs);
  protected readonly dia = dayOrInstant;

  protected readonly areas = opcionesDe(AREAS_PQRS);
  protected readonly estados = opcionesDe(ESTADOS_PQRS);
  protected readonly estado = (estado: string) => estadoDe(ESTADOS_PQRS, estado);

  protected readonly visible = signal(false);
  protected readonly form = signal<EdicionPqrs | null>(null);
  /** Generated in this opening: until when it serves, and its address. */
  protected readonly enlace = signal<{ url: string; vence: string | null } | null>(null);

  /** A colleague has answered meanwhile: the next save replaces that answer, knowingly. */
  protected readonly reemplaza = signal(false);

  /** What was sent from here in this opening. */
  private propias: string[] = [];
  private readonly openings = new Openings();
  /**
   * Both operations get the same openings that abrir() and cerrar() move on, so it has to be
   * created above them.
   */
  protected readonly guardando = operation(this.openings);
  protected readonly generando = operation(this.openings);
  protected readonly abierta = latest<Pqrs, string>({
    wait: true,
    load: this.service.get,
    // An answer fills the form anew and drops what was typed. abierta.change() alters only the
    // record, which is why a new link can be noted without losing a half-written answer.
    onAnswer: (pqrs) => {
      this.form.set(edicionDe(pqrs));
    },
    // abrir() has emptied the form, so a failed read leaves nothing to show: the dialog closes and
    // only the message stays.
    onError: (error) => {
      this.cerrar();
      this.messages.failure('Error', error, 'No se pudo abrir la PQRS');
    },
  });

  protected readonly origen = computed(() => {
    const pqrs = this.abierta.value();
    return pqrs ? [wordIn(RELACIONES, pqrs.relacion), wordIn(ORIGENES, pqrs.origen)] : [];
  });
  protected readonly tipo = computed(() => wordIn(TIPOS_PQRS, this.abierta.value()?.tipo));
  protected readonly medio = computed(() => wordIn(MEDIOS_RESPUESTA, this.abierta.value()?.responder_por));
  protected readonly datos = computed(() => {
    const pqrs = this.abierta.value();
    return [
      ['Documento:', pqrs?.documento],
      ['Correo:', pqrs?.correo],
      ['Teléfono:', pqrs?.telefono],
      ['Empresa / conjunto:', pqrs?.empresa],
      ['Lugar:', pqrs?.lugar],
      ['Centro de costo:', pqrs?.centro_costo || 'Sin centro de costo'],
    ];
  });

  private readonly lineaEnlace = viewChild<ElementRef<HTMLElement>>('lineaEnlace');
  private readonly deOtro = viewChild<ElementRef<HTMLElement>>('deOtro');

  /**
   * Each viewChild is undefined until the template renders its element; the effect then runs again
   * and scrolls to it. With 'nearest', what is already in view doesn't move.
   */
  constructor() {
    // They come below the fields.
    for (const parte of [this.lineaEnlace, this.deOtro])
      effect(() => parte()?.nativeElement.scrollIntoView({ block: 'nearest', behavior: 'smooth' }));
  }

  /**
   * Compares contents and keeps no flag, so a change that is typed and then undone counts as none.
   * Before the record has arrived there is nothing to lose, and the result is false.
   */
  protected readonly sinGuardar = (): boolean => {
    const pqrs = this.abierta.value();
    return !!pqrs && !same(this.form(), edicionDe(pqrs));
  };

  /**
   * Also called after a save, to show the record as stored. The form is emptied before ask(), or
   * the text of the record before would stand there until the answer comes.
   */
  abrir(id: string): void {
    this.openings.next();
    this.centros.alAbrir();
    this.enlace.set(null);
    this.form.set(null);
    this.reemplaza.set(false);
    this.propias = [];
    this.abierta.ask(id);
    this.visible.set(true);
  }

  /** What was asked for and comes later belongs to nobody any more. */
  protected cerrar(): void {
    this.openings.next();
    this.abierta.clear();
    this.visible.set(false);
  }

  protected guardar(): void {
    const [abierta, editada] = [this.abierta.value(), this.form()];
    if (!abierta || !editada) return;
    const { _id } = abierta;
    // Copied at the press: what is typed while the requests run isn't part of this save.
    const after = { ...editada };
    // Copied before the push, so that the stored answer is compared with what earlier tries sent
    // and not with this one.
    const propias = [...this.propias];
    this.propias.push(after.respuesta.trim());
    // Gives null once the PUT went through, or the stored record where a colleague's answer
    // stopped it. Opened without an answer, with 'La mía' typed and 'La de Eva' stored by now,
    // pisaRespuesta is true: nothing is written and the record goes on to done.
    const save = this.service.get(_id).pipe(
      switchMap((guardada) =>
        // One's own, whose answer got lost, is nobody else's.
        !propias.includes(guardada.respuesta?.trim() ?? '') && pisaRespuesta(abierta, after, guardada)
          ? of(guardada)
          : this.service.guardar(_id, cambiosDe(abierta, after, guardada)).pipe(map(() => null)),
      ),
    );
    this.guardando.run(save, {
      done: (respondida, here) => {
        if (respondida) {
          // Told even when the dialog has moved on, since the text wasn't saved; only the form of
          // another opening is left alone.
          this.messages.warn('No se guardó', `Otra persona ya respondió la ${respondida.radicado}.`);
          if (!here) return;
          this.form.set(edicionAlDia(abierta, after, respondida));
          // The colleague's record becomes the base. At the next save before and now are both 'La
          // de Eva', pisaRespuesta gives false, and the typed answer takes its place.
          this.abierta.change(() => respondida);
          this.reemplaza.set(true);
          return;
        }
        this.messages.success('Guardado');
        // Opened again only if its own opening still stands, or it would push aside another PQRS;
        // guardada is emitted either way.
        if (here) this.abrir(_id);
        this.guardada.emit();
      },
      failed: (error) => {
        this.messages.failure('Error', error, 'No se pudo guardar');
      },
    });
  }

  /** Told and copied only while its own PQRS is open: otherwise it would go to somebody else. */
  protected encuesta(): void {
    const abierta = this.abierta.value();
    if (!abierta) return;
    // A new link ends the one before, which a colleague may have just sent.
    const seen = {
      read: () => this.service.get(abierta._id),
      // The expiry serves as the mark of a link: null against '2027-01-10T05:00:00Z' means that
      // one was made since. undefined and null both count as no link.
      isSeen: ({ encuesta_vence }: Pqrs) => (encuesta_vence ?? null) === (abierta.encuesta_vence ?? null),
      show: ({ encuesta_enviada_en, encuesta_vence, encuesta_vencida }: Pqrs) => {
        // Takes over the three survey fields alone. Were the whole record replaced, a colleague's
        // new answer would become the base and guardar() would no longer notice it.
        this.abierta.change((pqrs) => ({ ...pqrs, encuesta_enviada_en, encuesta_vence, encuesta_vencida }));
      },
    };
    this.generando.run(
      seenFirst(seen, () => this.service.enlaceEncuesta(abierta._id)),
      {
        done: (answer, here) => {
          if (!here) return;
          const url = answer.url;
          if (typeof url !== 'string' || !WEB.test(url)) {
            this.messages.error('Error', 'No se pudo generar el enlace de la encuesta');
            return;
          }
          const vence = answer.vence ?? null;
          this.enlace.set({ url, vence });
          // The new expiry has to reach abierta: the next press compares the stored one with it,
          // and would otherwise take one's own link for a colleague's.
          this.abierta.change((pqrs) => ({
            ...pqrs,
            encuesta_enviada_en: new Date().toISOString(),
            encuesta_vence: vence,
            encuesta_vencida: false,
          }));
          void this.copiar(url);
        },
        failed: (error) => {
          // Nothing was generated. show has already brought in the newer expiry, so a second press
          // finds it seen and goes through.
          if (error instanceof ChangedMeanwhile) {
            this.messages.warn('Otra persona ya envió un enlace', 'Si genera otro, ese deja de servir.', { life: 9000 });
            return;
          }
          this.messages.failure('Error', error, 'No se pudo generar el enlace');
        },
      },
    );
  }

  /**
   * The link is on display before this runs, so a failed copy loses nothing: the message just
   * points to it.
   */
  private async copiar(url: string): Promise<void> {
    if (await copyText(url)) this.messages.success('Enlace copiado');
    else this.messages.info('Copie el enlace que aparece en la ficha');
  }
}
