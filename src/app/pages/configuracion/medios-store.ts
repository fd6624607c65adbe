import { computed, inject, Injectable, signal } from '@angular/core';
import { errorCode } from '@core/api/http-errors';
import { operation } from '@core/forms/operation';
import { Messages } from '@core/messages/messages';
import { Questions } from '@core/messages/questions';
import { codigoPropuesto, ElementoCatalogoMedios, esCodigo, labelDe } from '@pages/medios-tecnologicos/catalogo-medios';
import { elementosEditables } from '@pages/medios-tecnologicos/elementos-editables';
import { MediosTecnologicosService } from '@pages/medios-tecnologicos/medios-tecnologicos-service';

const TODOS = 'todos';

interface Nuevo {
  sistema: string | null;
  label: string;
  code: string;
  orden: number | null;
}
const VACIO: Nuevo = { sistema: null, label: '', code: '', orden: 500 };

function faltaEn({ sistema, label, code }: Nuevo): [string, string] | null {
  if (!sistema) return ['Falta el sistema', 'Elige a qué sistema pertenece.'];
  if (!label.trim()) return ['Falta el nombre', 'Escribe cómo se llama el elemento.'];
  return esCodigo(code) ? null : ['Código no válido', 'Solo minúsculas, números y guion bajo.'];
}

/** The kinds of device of the technology assets, with what is being added to them, for as long as the page is shown. */
@Injectable()
export class MediosStore {
  private readonly medios = inject(MediosTecnologicosService);
  private readonly messages = inject(Messages);
  private readonly questions = inject(Questions);

  private readonly filas = elementosEditables({
    noGuardado: () => {
      this.messages.error('No se guardó', 'Intenta de nuevo.');
    },
    noLeido: () => {
      this.messages.error('No se pudo cargar', 'Intenta de nuevo.');
    },
  });
  readonly elementos = this.filas.elementos;
  readonly lectura = this.filas.lectura;

  readonly buscar = signal('');
  readonly sistema = signal(TODOS);
  readonly sistemas = computed(() => (this.medios.catalogo()?.sistemas ?? []).map(({ code, label }) => ({ value: code, label })));
  readonly filtros = computed(() => [{ value: TODOS, label: 'Todos los sistemas' }, ...this.sistemas()]);
  readonly mtFiltrados = computed(() => {
    const [sistema, query] = [this.sistema(), this.buscar().trim().toLowerCase()];
    return this.elementos().filter(
      (elemento) =>
        (sistema === TODOS || elemento.sistema === sistema) &&
        (elemento.label.toLowerCase().includes(query) || elemento.code.includes(query)),
    );
  });

  readonly agregando = signal(false);
  readonly nuevo = signal(VACIO);
  readonly adicion = operation();

  sistemaLabel = (code: string): string => labelDe(this.medios.catalogo()?.sistemas, code);

  /** At each visit the rows are as they are stored: what couldn't be saved is told, and not kept. */
  reloadMedios(): void {
    this.filas.olvidar();
    if (this.lectura.state() === 'loaded') this.lectura.reload();
    else this.lectura.ask();
  }

  escribir(cambio: Partial<Nuevo>): void {
    this.nuevo.update((nuevo) => ({ ...nuevo, ...cambio, ...(cambio.label && { code: codigoPropuesto(cambio.label) }) }));
  }

  mtAgregar(): void {
    const enviado = this.nuevo();
    const falta = faltaEn(enviado);
    if (falta) {
      this.messages.warn(...falta);
      return;
    }
    const { sistema, label, code, orden } = enviado;
    this.adicion.run(this.filas.crear({ sistema: sistema ?? '', label, code, orden: orden ?? 500, activo: true }), {
      done: () => {
        this.messages.success('Elemento agregado', label);
        // The next one may be half typed by now.
        this.nuevo.update((ahora) => (ahora === enviado ? { ...VACIO, sistema } : ahora));
        this.lectura.reload();
      },
      failed: (error) => {
        // Only the answer may have been lost.
        this.lectura.reload();
        const repetido = errorCode(error) === 'elemento_duplicado';
        this.messages.error('No se pudo agregar', repetido ? 'Ya existe un elemento con ese código en ese sistema.' : 'Intenta de nuevo.');
      },
    });
  }

  readonly mtGuardarFila = this.filas.guardar;

  async mtEliminar({ _id, label }: ElementoCatalogoMedios): Promise<void> {
    const sure = await this.questions.ask({
      header: 'Eliminar elemento',
      message: `«${label}» sale del catálogo. Las sedes no podrán volver a registrarlo.`,
      icon: 'pi-trash',
      accept: 'Sí, eliminar',
      reject: 'Cancelar',
      danger: true,
    });
    if (!sure) return;
    this.medios.eliminarElemento(_id).subscribe({
      next: () => {
        this.messages.success('Elemento eliminado', label);
        this.lectura.reload();
      },
      error: (error: unknown) => {
        // Only the answer may have been lost.
        this.lectura.reload();
        const enUso = errorCode(error) === 'elemento_en_uso';
        this.messages.warn(
          'No se puede eliminar',
          enUso
            ? 'Ya hay equipos registrados con este elemento. Ocúltalo en vez de borrarlo.'
            : 'Este elemento viene de fábrica: se puede ocultar, no borrar.',
        );
      },
    });
  }
}
