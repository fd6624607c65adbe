import { ChangeDetectionStrategy, Component } from '@angular/core';

interface Paso {
  titulo: string;
  plazo: string;
  texto: string;
  /** What is said louder, at the end. */
  fuerte?: string;
}

const PASOS: readonly Paso[] = [
  {
    titulo: 'Contener',
    plazo: 'primeros 15 minutos',
    texto:
      'Desconectar de la red el equipo comprometido sin apagarlo: apagarlo borra la memoria, que es donde está la evidencia. Si el afectado es el servidor, cortar primero su acceso público. Todavía no se borra, formatea ni repara nada.',
  },
  {
    titulo: 'Cerrar sesiones y rotar llaves',
    plazo: 'primera hora',
    texto:
      'Cambiar las credenciales de administración del servidor y de la base de datos, y renovar la llave que firma las sesiones: eso tumba todas las sesiones abiertas, incluida la del atacante, y todos vuelven a ingresar. Revocar las credenciales de los integradores desde',
    fuerte: 'Sistemas → Interfaz para integradores',
  },
  {
    titulo: 'Preservar la evidencia',
    plazo: 'mismo día',
    texto:
      'Copiar a un medio aparte los registros del servidor y de la aplicación (accesos, proceso, base de datos) antes de tocar nada. Dentro del sistema, la evidencia está en el historial de cambios de cada entidad y en el registro de accesos de cada empleado. Lo que importe se fotografía o se exporta ese mismo día.',
  },
  {
    titulo: 'Medir el alcance',
    plazo: 'primeras 24 horas',
    texto:
      'Responder por escrito qué entró, qué se llevó y desde cuándo. La lista de copias da fecha, tamaño y resultado de cada una: la última copia sana encierra el daño en un intervalo. Está en',
    fuerte: 'Sistemas → Validación de Backups',
  },
  {
    titulo: 'Restaurar',
    plazo: 'cuando el ataque esté contenido',
    texto:
      'Nunca sobre el servidor comprometido: se levanta uno limpio y allí se restaura la última copia sana. El procedimiento, con sus comandos, está en la pestaña «Copia y restauración».',
  },
  {
    titulo: 'Notificar',
    plazo: 'según lo que se haya visto',
    texto:
      'Si se alcanzaron datos personales, la Ley 1581 de 2012 obliga a informar a la Superintendencia de Industria y Comercio y a las personas afectadas. También se informa a los clientes cuyos datos estén comprometidos.',
    fuerte: 'Informar poco y tarde cuesta más que el incidente.',
  },
  {
    titulo: 'Cerrar la puerta y dejarlo escrito',
    plazo: 'semana siguiente',
    texto:
      'Registrar el hallazgo y su corrección, con la fecha, quién lo atendió y la comprobación de que la entrada quedó cerrada. Sin ese registro el incidente vuelve. Va en',
    fuerte: 'Sistemas → Análisis de Vulnerabilidades',
  },
];

@Component({
  selector: 'mv-ataque-tab',
  template: `
    <h2 class="titulo">Procedimiento ante un incidente de ciberseguridad</h2>
    <p class="entrada">
      Aplica ante cualquier sospecha fundada: un acceso que nadie reconoce, datos que cambiaron solos, un equipo con archivos cifrados, un
      mensaje de extorsión, una caída sin explicación.
      <b>Los pasos van en orden, y el primero, aislar antes de investigar, es el que más se salta.</b>
    </p>
    <ol class="mt-5 grid gap-5">
      @for (paso of pasos; track paso.titulo; let index = $index) {
        <li class="flex break-inside-avoid gap-4">
          <span
            class="grid size-9 shrink-0 place-items-center rounded-full bg-marca font-semibold text-white print:border print:border-black print:text-black"
            >{{ index + 1 }}</span
          >
          <div class="min-w-0">
            <h3 class="flex flex-wrap items-center gap-2 font-semibold text-surface-900 dark:text-surface-0">
              {{ paso.titulo }}
              <span
                class="rounded-full px-2.5 py-0.5 text-xs print:border print:border-current print:text-black {{
                  index < 2
                    ? 'bg-red-100 text-red-800 dark:bg-red-400/15 dark:text-red-300'
                    : 'bg-blue-100 text-blue-800 dark:bg-blue-400/15 dark:text-blue-300'
                }}"
                >{{ paso.plazo }}</span
              >
            </h3>
            <p class="mt-1">
              {{ paso.texto }}
              @if (paso.fuerte) {
                <b>{{ paso.fuerte }}</b>
              }
            </p>
          </div>
        </li>
      }
    </ol>
    <p class="notice is-danger mt-6!">
      <i class="pi pi-exclamation-circle" aria-hidden="true"></i>
      <span>
        <b>Si hay secuestro de datos (ransomware), no se paga.</b> Pagar no garantiza nada y financia el siguiente ataque: los datos se
        restauran desde la copia, que para eso se prueba todas las semanas.
      </span>
    </p>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AtaqueTab {
  protected readonly pasos = PASOS;
}
