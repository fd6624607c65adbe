/*
 * Collects the data of a new credential, sends them and then shows the key that comes back. The
 * dialog has two states told apart by one signal: without a key it is a form, with one it shows
 * that key. Opening resets all of it, and closing drops the key from memory. Success and failure
 * alike tell the parent to read its list again, since a failed answer does not prove that nothing
 * was issued.
 */
import { afterRenderEffect, ChangeDetectionStrategy, Component, ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { extractErrorDetail } from '@core/api/http-errors';
import { todayIsoDay } from '@core/days/days';
import { copyText } from '@core/files/copy-text';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { FormDialog } from '@shared/page/form-dialog';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { Fluid } from 'primeng/fluid';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { direccionesDe, NuevaClave, SCOPES } from './clave-api';
import { ClavesService } from './claves-service';

/**
 * The addresses are typed as one text and kept apart; they become a list only on sending.
 */
type Formulario = Omit<NuevaClave, 'ips_permitidas'>;

/**
 * A function and not a constant, so that each opening gets its own object and its own array of
 * scopes.
 */
const vacia = (): Formulario => ({ nombre: '', integrador: '', proposito: '', scopes: [], expira_at: null });

/** Issues a credential, and shows its key the one time that there is. */
@Component({
  selector: 'mv-emitir-dialog',
  imports: [Button, Checkbox, DayField, Field, Fluid, FormDialog, FormsModule, InputText, Textarea],
  templateUrl: './emitir-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmitirDialog {
  /** There may be one more: after a lost answer, too. */
  readonly changed = output();

  private readonly claves = inject(ClavesService);
  private readonly messages = inject(Messages);

  /** The first day on which a key may expire. */
  protected readonly hoy = todayIsoDay();
  /**
   * Turns the record of scopes into a list for the checkboxes, with the key beside label and help.
   */
  protected readonly scopes = Object.entries(SCOPES).map(([key, scope]) => ({ key, ...scope }));

  protected readonly verNueva = signal(false);
  protected readonly nueva = signal(vacia());
  protected readonly ipsTexto = signal('');
  /**
   * Lives only here and only while the dialog is open; nothing else in this class stores it.
   */
  protected readonly claveNueva = signal<string | null>(null);
  protected readonly guardando = operation();

  private readonly copia = viewChild('copia', { read: ElementRef<HTMLElement> });

  constructor() {
    // The button that has issued the key says "Ya la guardé" by then: one more Enter there, and nobody has read it.
    afterRenderEffect(() => {
      // While there is no such element the chain ends quietly. The effect depends on the view
      // query, so it runs again once the element is rendered and moves the focus to the first
      // button inside.
      (this.copia()?.nativeElement as HTMLElement | undefined)?.querySelector('button')?.focus();
    });
  }

  /**
   * A name of mere spaces does not count, and at least one scope is needed. Integrator, purpose,
   * expiry and addresses may stay empty.
   */
  protected readonly completa = ({ nombre, scopes }: Formulario): boolean => !!nombre.trim() && scopes.length > 0;

  /**
   * Everything is reset before the dialog becomes visible, so neither an earlier draft nor an
   * earlier key can flash up.
   */
  abrir(): void {
    this.nueva.set(vacia());
    this.ipsTexto.set('');
    this.claveNueva.set(null);
    this.verNueva.set(true);
  }

  protected cerrarNueva(): void {
    this.verNueva.set(false);
    this.claveNueva.set(null);
  }

  protected emitir(): void {
    this.guardando.run(this.claves.issue({ ...this.nueva(), ips_permitidas: direccionesDe(this.ipsTexto()) }), {
      done: (clave) => {
        // Told before looking at the key: the credential exists in either case and belongs in the
        // list.
        this.changed.emit();
        if (clave) {
          this.claveNueva.set(clave);
          return;
        }
        // Closing matters here: a form left open would invite another press, and each one would
        // issue a further credential. The message stays longer because the user has to act on it.
        this.cerrarNueva();
        this.messages.warn('Credencial emitida sin llave', 'Su llave no llegó hasta aquí. Revócala y emite otra.', { life: 9000 });
      },
      // The form stays open with what was typed, so the user can correct it and send it again.
      failed: (error) => {
        this.messages.error('No se pudo emitir', extractErrorDetail(error));
        this.changed.emit();
      },
    });
  }

  protected async copiar(clave: string): Promise<void> {
    // A failed copy leaves the key on the screen, where it can still be selected by hand.
    if (await copyText(clave)) this.messages.success('Llave copiada', 'Guárdala antes de cerrar.', { life: 4000 });
    else this.messages.error('No se pudo copiar', 'Selecciónala y cópiala antes de cerrar.');
  }
}
