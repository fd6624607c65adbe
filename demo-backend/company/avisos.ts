/*
 * Builds the demo's tips and the list of audiences a push message can be addressed to. seedAvisos
 * takes the present moment and the photos from its caller, turns the ages of the tips in days into
 * dates, and gives the tips their ids as it puts them in a Collection. The audiences are a
 * constant that goes out as it is, with no copy made.
 */
import type { AudienciaPush } from '@pages/notificaciones/notificacion';
import type { Tip } from '@pages/tips/tip';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';

/** What the company tells the people who use its apps. */
export interface Avisos {
  tips: Collection<Tip>;
  audiencias: readonly AudienciaPush[];
}

const AUDIENCIAS: readonly AudienciaPush[] = [
  { topic: 'todos', label: 'Todos los dispositivos' },
  { topic: 'master', label: 'Usuarios de Zoduva' },
  { topic: 'velaris', label: 'Guardas y supervisores (Velaris)' },
  { topic: 'velaris-supervisores', label: 'Supervisores' },
  { topic: 'portal', label: 'Portal de empleados' },
  { topic: 'domus', label: 'Conjuntos y empresas (Domus)' },
];

export function seedAvisos({ now, fotos }: Around): Avisos {
  // One id is drawn per tip, in the order of the array, so a tip put in the middle shifts the
  // draws of those after it.
  const ids = new Chance('tips');
  // Ages count back from now, so the tips look equally recent whenever the demo starts: ago(2) is
  // 48 hours before now.
  const ago = (days: number): string => hoursFrom(now, -24 * days);
  // The type leaves out _id because it is added at the end. The draft has no publicado_en, and
  // activo doesn't follow from that date: the evacuation drill has one and is switched off.
  const tips: Omit<Tip, '_id'>[] = [
    {
      titulo: 'Cómo reportar una novedad completa',
      contenido_html:
        '<p>Un reporte completo ahorra una visita:</p><ol><li>Diga <strong>qué</strong> pasó y a qué hora.</li><li>Tome una foto del lugar.</li><li>Avise a la central.</li></ol>',
      imagen_url: fotos.novedad[0],
      scope: 'velaris',
      audiencia: ['supervisor', 'rondero', 'portero'],
      activo: true,
      publicado_en: ago(2),
    },
    {
      titulo: 'Autorice a sus visitantes desde la app',
      contenido_html: '<p>Así la portería los deja seguir sin llamar. Entre a <em>Visitantes</em> y escriba el nombre y la placa.</p>',
      imagen_url: fotos.fachada[0],
      scope: 'domus',
      audiencia: ['residente_domus', 'recepcion_domus'],
      activo: true,
      publicado_en: ago(9),
    },
    {
      titulo: 'Línea ética de Marovia',
      contenido_html: '<p>Lo que vea y no le parezca correcto puede contarlo sin dar su nombre.</p>',
      scope: 'all',
      audiencia: ['all'],
      activo: true,
      publicado_en: ago(30),
    },
    {
      titulo: 'Simulacro nacional de evacuación',
      contenido_html: '<h2>Miércoles a las 10:00</h2><ul><li>Conozca su punto de encuentro.</li><li>No use el ascensor.</li></ul>',
      imagen_url: fotos.fachada[1],
      scope: 'all',
      audiencia: ['all'],
      activo: false,
      publicado_en: ago(80),
    },
    {
      titulo: 'Hidrátese en los turnos de día',
      contenido_html: '<p>Lleve agua al puesto y use protector solar.</p>',
      scope: 'velaris',
      audiencia: ['portero', 'guarda_canino'],
      activo: true,
      publicado_en: ago(41),
    },
    {
      titulo: 'Nuevo horario de la recepción (borrador)',
      contenido_html: '<p>Por confirmar con la administración.</p>',
      scope: 'domus',
      audiencia: ['admin_domus'],
      activo: false,
    },
  ];
  return { tips: new Collection(tips.map((tip) => ({ _id: ids.id(), ...tip }))), audiencias: AUDIENCIAS };
}
