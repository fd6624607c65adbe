import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { friendlyHttpError } from '@core/api/http-errors';
import { webAddress } from '@core/files/stored-file';
import { uploadBatch } from '@core/files/upload-batch';
import { Openings } from '@core/forms/openings';
import { operation } from '@core/forms/operation';
import { recordIn, saveWhole } from '@core/forms/save-whole';
import { latest } from '@core/lists/latest';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { Field } from '@shared/fields/field';
import { FileZone } from '@shared/fields/file-zone';
import { EmptyPanel } from '@shared/page/empty-panel';
import { FailedPanel } from '@shared/page/failed-panel';
import { FormDialog } from '@shared/page/form-dialog';
import { RowAction } from '@shared/page/row-action';
import { FechaPipe } from '@shared/text/fecha-pipe';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Textarea } from 'primeng/textarea';
import { firstValueFrom, map } from 'rxjs';
import { UnService } from '../un-service';
import {
  ArchivoRepositorio,
  cuerpoEntrada,
  CuerpoEntrada,
  EntradaRepositorio,
  etiquetaArchivos,
  iconoArchivo,
  pesoLegible,
} from './entrada-repositorio';

/** The documents of a site: read by everybody who sees it, kept by those who may change it. */
@Component({
  selector: 'mv-un-repositorio-tab',
  imports: [Button, EmptyPanel, FailedPanel, FechaPipe, Field, FileZone, FormDialog, FormsModule, InputText, RowAction, Textarea],
  templateUrl: './un-repositorio-tab.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnRepositorioTab {
  /** None while the site isn't saved yet. */
  readonly unId = input<string | null>();
  readonly puedeEditar = input(false);

  private readonly un = inject(UnService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);
  private readonly openings = new Openings();

  protected readonly lista = latest({
    of: () => this.unId(),
    load: (id) => this.un.repositorio(id).pipe(map(({ items }: { items?: EntradaRepositorio[] }) => items ?? [])),
  });

  protected readonly dialogOpen = signal(false);
  protected readonly editandoId = signal<string | null>(null);
  protected readonly titulo = signal('');
  protected readonly descripcion = signal('');
  protected readonly archivos = signal<readonly ArchivoRepositorio[]>([]);
  /** The entry as the dialog was filled with it. */
  private before: CuerpoEntrada = cuerpoEntrada({});

  protected readonly guardando = operation(this.openings);
  protected readonly subidas = uploadBatch({
    scope: 'unidades-negocio/repositorio',
    maxMb: 10,
    openings: this.openings,
    add: (archivo, _, { type: mime }) => {
      this.archivos.update((archivos) => [...archivos, { ...archivo, mime }]);
    },
    texts: {
      size: ({ name, size }) => ['Archivo muy grande', `"${name}" pesa ${pesoLegible(size)} y el tope es 10 MB.`],
      failed: ({ name }, error) => ['No se subió', friendlyHttpError(error, `No fue posible subir "${name}".`)],
    },
  });

  protected readonly address = webAddress;
  protected readonly etiquetaArchivos = etiquetaArchivos;
  protected readonly iconoArchivo = iconoArchivo;
  protected readonly pesoLegible = pesoLegible;

  protected abrirNueva(): void {
    this.abrir(null, cuerpoEntrada({}));
  }

  protected abrirEditar(entrada: EntradaRepositorio): void {
    this.abrir(entrada._id, cuerpoEntrada(entrada));
  }

  protected quitarArchivo({ url }: ArchivoRepositorio): void {
    this.archivos.update((archivos) => archivos.filter((archivo) => archivo.url !== url));
  }

  protected guardarEntrada(): void {
    const [unId, id] = [this.unId(), this.editandoId()];
    if (!unId) return;
    const save = async (): Promise<string | null> => {
      await this.subidas.settled();
      const after = cuerpoEntrada({ titulo: this.titulo(), descripcion: this.descripcion(), archivos: [...this.archivos()] });
      // Its files were still on their way when it was pressed, and none arrived.
      if (!after.archivos.length) return null;
      await firstValueFrom(id ? this.cambiar(unId, id, after) : this.un.crearEntradaRepositorio(unId, after));
      return after.titulo;
    };
    this.guardando.run(save, {
      done: (titulo, here) => {
        if (titulo === null) return;
        this.messages.success(id ? 'Entrada actualizada' : 'Entrada agregada', titulo);
        if (here) this.dialogOpen.set(false);
        this.lista.reload();
      },
      failed: (error) => {
        this.messages.failure('No se guardó', error, 'No fue posible guardar la entrada.');
      },
    });
  }

  protected async confirmarEliminar(entrada: EntradaRepositorio): Promise<void> {
    const unId = this.unId();
    const archivos = etiquetaArchivos(entrada).toLowerCase();
    const sure = await this.questions.ask({
      header: 'Eliminar del repositorio',
      message: `Se elimina "${entrada.titulo}" y ${archivos}. Esto no se puede deshacer.`,
      icon: 'pi-exclamation-triangle',
      accept: 'Eliminar',
      reject: 'Conservar',
      danger: true,
    });
    if (!sure || !unId || !entrada._id) return;
    this.un.eliminarEntradaRepositorio(unId, entrada._id).subscribe({
      next: () => {
        this.messages.success('Eliminada', entrada.titulo);
        this.lista.reload();
      },
      error: (error: unknown) => {
        this.messages.failure('No se eliminó', error, 'No fue posible eliminar la entrada.');
      },
    });
  }

  private abrir(id: string | null, cuerpo: CuerpoEntrada): void {
    this.openings.next();
    this.before = cuerpo;
    this.editandoId.set(id);
    this.titulo.set(cuerpo.titulo);
    this.descripcion.set(cuerpo.descripcion);
    this.archivos.set(cuerpo.archivos);
    this.dialogOpen.set(true);
  }

  /** Somebody else may have added a file meanwhile. */
  private cambiar(unId: string, id: string, after: CuerpoEntrada): ReturnType<UnService['actualizarEntradaRepositorio']> {
    return saveWhole({
      record: id,
      keys: { archivos: 'url' },
      read: () => this.un.repositorio(unId).pipe(recordIn(id), map(cuerpoEntrada)),
      before: this.before,
      after,
      write: (body) => this.un.actualizarEntradaRepositorio(unId, id, body),
    });
  }
}
