/*
 * Feeds the picture and formatted text fields from signals, with RedDePrueba answering as
 * ApiService through the useExisting alias. Uploads is provided here as well, so this page gets
 * its own instance, created where the alias is visible; one from a higher injector would take its
 * dependencies from up there and miss it. The signals hold the starting value of each field.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { Uploads } from '@core/files/uploads';
import { ImageUpload } from '@shared/controls/image-upload/image-upload';
import { CheckField } from '@shared/fields/check-field';
import { Field } from '@shared/fields/field';
import { RichTextField } from '@shared/fields/rich-text-field';
import { RichText } from '@shared/text/rich-text';
import { Button } from 'primeng/button';
import { SelectButton } from 'primeng/selectbutton';
import { foto } from './muestras/muestras';
import { Animo, RedDePrueba } from './red-de-prueba';

/** Stored long ago: every list is a numbered one there. */
const AVISO =
  '<h2 id="ronda">Antes de la ronda</h2><p>Antes&nbsp;de&nbsp;salir&nbsp;a&nbsp;ronda:</p><ol><li data-list="bullet"><span class="ql-ui"></span>Radio cargado</li>' +
  '<li data-list="bullet"><span class="ql-ui"></span>Linterna</li><li data-list="ordered"><span class="ql-ui"></span>Firmar la minuta</li>' +
  '<li data-list="ordered"><span class="ql-ui"></span>Avisar a la central</li></ol>' +
  '<p style="text-align: center"><strong>Nunca se sale solo.</strong> Ver el <a href="https://www.marovia.example/protocolo">protocolo</a>.</p>';

/** Picture field in its forms and states; formatted text, written and shown. */
@Component({
  selector: 'mv-imagenes-section',
  imports: [Button, CheckField, Field, FormsModule, ImageUpload, RichText, RichTextField, SelectButton],
  templateUrl: './imagenes-section.html',
  providers: [RedDePrueba, Uploads, { provide: ApiService, useExisting: RedDePrueba }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImagenesSection {
  protected readonly red = inject(RedDePrueba);
  /**
   * Values must belong to Animo, which the compiler checks; the labels are only what the selector
   * shows.
   */
  protected readonly animos: { value: Animo; label: string }[] = [
    { value: 'normal', label: 'Red normal' },
    { value: 'lenta', label: 'Lenta' },
    { value: 'muda', label: 'Sin respuesta' },
    { value: 'caida', label: 'Caída' },
  ];

  protected readonly libre = signal('');
  /**
   * Shares its name with the imported foto function. Inside the class the signal is this.foto, and
   * a bare foto is the function.
   */
  protected readonly foto = signal('');
  /**
   * Starts with a picture: a drawn one of 600 by 400 in hue 210, as a data URL.
   */
  protected readonly logo = signal(foto(600, 400, 'Logo', 210));
  /**
   * One ol holds two bullet items followed by two ordered ones. The kind sits in data-list alone,
   * so code that reads just the tag would number all four.
   */
  protected readonly aviso = signal(AVISO);
  protected readonly bloqueado = signal(false);
}
