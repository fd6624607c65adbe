import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService } from '@core/api/api-service';
import { Uploads } from '@core/files/uploads';
import { breakableBlanks, normalizeEditorLists } from '@shared/controls/editor-lists';
import { ImageUpload } from '@shared/controls/image-upload/image-upload';
import { Button } from 'primeng/button';
import { SelectButton } from 'primeng/selectbutton';
import { foto } from './muestras/muestras';
import { Animo, RedDePrueba } from './red-de-prueba';

const TEXTO_GUARDADO =
  '<p>Antes&nbsp;de&nbsp;salir&nbsp;a&nbsp;ronda:</p><ol><li data-list="bullet"><span class="ql-ui"></span>Radio cargado</li>' +
  '<li data-list="bullet"><span class="ql-ui"></span>Linterna</li><li data-list="ordered"><span class="ql-ui"></span>Firmar la minuta</li>' +
  '<li data-list="ordered"><span class="ql-ui"></span>Avisar a la central</li></ol>';

/** Picture field in its forms and states, and the lists of texts that were stored long ago. */
@Component({
  selector: 'mv-imagenes-section',
  imports: [Button, FormsModule, ImageUpload, SelectButton],
  templateUrl: './imagenes-section.html',
  providers: [RedDePrueba, Uploads, { provide: ApiService, useExisting: RedDePrueba }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImagenesSection {
  protected readonly red = inject(RedDePrueba);
  protected readonly animos: { value: Animo; label: string }[] = [
    { value: 'normal', label: 'Red normal' },
    { value: 'lenta', label: 'Lenta' },
    { value: 'muda', label: 'Sin respuesta' },
    { value: 'caida', label: 'Caída' },
  ];

  protected readonly libre = signal('');
  protected readonly foto = signal('');
  protected readonly logo = signal(foto(600, 400, 'Logo', 210));
  protected readonly guardado = TEXTO_GUARDADO;
  protected readonly normalizado = breakableBlanks(normalizeEditorLists(TEXTO_GUARDADO));
}
