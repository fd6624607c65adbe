/*
 * Turns a candidate into cards of captions and values, and lists the sections that its detail can
 * show. tarjetasDe picks the cards by section key and changes nothing in the candidate. On the way
 * names get their capitals, days go through diaEscrito, and a city is made from its reference and
 * its free text. Sections that are not plain pairs get no cards.
 */
import { estadoCivilLabel } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import { Seccion } from '@shared/page/section-rail';
import { Candidato, ciudadEscrita, documentoDe } from '../candidato';
import { diaEscrito } from './dia-escrito';

/**
 * 'documento' is the identity document and 'documentos' the list of files; they differ by one
 * letter. A key added here also needs an entry in DETAIL_SECTIONS, and without a case in
 * tarjetasDe it falls to the default there.
 */
export type SeccionCandidato =
  | 'personal'
  | 'documento'
  | 'contacto'
  | 'familia'
  | 'estudios'
  | 'laboral'
  | 'referencias'
  | 'documentos'
  | 'tallas'
  | 'seguridad_social'
  | 'centro_costo'
  | 'auditoria';

/**
 * The compiler does not notice when a key of SeccionCandidato has no entry here.
 */
export const DETAIL_SECTIONS: readonly Seccion<SeccionCandidato>[] = [
  { key: 'personal', label: 'Personal', icon: 'pi-user' },
  { key: 'documento', label: 'Documento', icon: 'pi-id-card' },
  { key: 'contacto', label: 'Contacto', icon: 'pi-phone' },
  { key: 'familia', label: 'Familia', icon: 'pi-users' },
  { key: 'estudios', label: 'Estudios', icon: 'pi-graduation-cap' },
  { key: 'laboral', label: 'Historial laboral', icon: 'pi-briefcase' },
  { key: 'referencias', label: 'Referencias', icon: 'pi-comments' },
  { key: 'documentos', label: 'Documentos', icon: 'pi-folder-open' },
  { key: 'tallas', label: 'Tallas', icon: 'pi-tag' },
  { key: 'seguridad_social', label: 'Seguridad Social', icon: 'pi-heart' },
  { key: 'centro_costo', label: 'Centro de costo', icon: 'pi-building' },
  { key: 'auditoria', label: 'Auditoría', icon: 'pi-history' },
];

/** A card of captions and values. */
export interface Tarjeta {
  titulo: string;
  /**
   * Explains the data, or stands in for it when datos is empty, as for a candidate without a
   * spouse.
   */
  nota?: string;
  /**
   * Pairs rather than an object, so the order is fixed. Gaps stay in as null, undefined or an
   * empty string; whoever draws the card has to cope with them.
   */
  datos: readonly (readonly [label: string, value: string | null | undefined])[];
}

/** What the sections of plain data show; the others are lists, or can be changed. */
export function tarjetasDe(candidato: Candidato, seccion: SeccionCandidato): readonly Tarjeta[] {
  // The emergency contact and the social security data may be missing altogether, hence the
  // optional chaining further down.
  const { contacto_emergencia, conyuge, seguridad_social } = candidato;
  // Used for more than people: places, gender, kinship and occupation get the same capitals.
  const nombre = capitalizePersonName;
  // Worked out before the switch because two sections show it, 'personal' and 'documento'.
  const documento = documentoDe(candidato.doc_tipo, 'enDetalle');
  switch (seccion) {
    case 'personal':
      return [
        {
          titulo: 'Datos personales',
          datos: [
            ['Tipo doc.', documento],
            ['Cédula', candidato.cedula],
            ['Nombres', nombre(candidato.nombres)],
            ['Apellidos', nombre(candidato.apellidos)],
            ['Correo', candidato.email],
            ['Nacimiento', diaEscrito(candidato.fecha_nacimiento)],
            ['Lugar nacim.', nombre(ciudadEscrita(candidato.ciudad_nacimiento_id, candidato.ciudad_nacimiento_texto))],
            ['Género', nombre(candidato.genero)],
            ['Estado civil', estadoCivilLabel(candidato.estado_civil)],
            ['Tipo sangre', candidato.tipo_sangre],
          ],
        },
      ];
    // Type and number appear under 'personal' too; here they stand beside the day and city of
    // issue.
    case 'documento':
      return [
        {
          titulo: 'Documento de identidad',
          datos: [
            ['Tipo', documento],
            ['Número', candidato.cedula],
            ['Fecha expedición', diaEscrito(candidato.doc_fecha_exp)],
            ['Ciudad expedición', nombre(ciudadEscrita(candidato.doc_ciudad_exp_id, candidato.doc_ciudad_exp_texto))],
          ],
        },
      ];
    // The emergency card is given even when no such contact was recorded; its values are then
    // empty.
    case 'contacto':
      return [
        {
          titulo: 'Contacto',
          datos: [
            ['Teléfono', candidato.telefono],
            ['Celular', candidato.celular],
            ['Dirección', candidato.direccion],
            ['Barrio', nombre(candidato.barrio)],
            ['Ciudad', nombre(ciudadEscrita(candidato.ciudad_id, candidato.ciudad_texto))],
          ],
        },
        {
          titulo: 'Contacto de emergencia',
          datos: [
            ['Nombre', nombre(contacto_emergencia?.nombre)],
            ['Parentesco', nombre(contacto_emergencia?.parentesco)],
            ['Teléfono', contacto_emergencia?.telefono],
          ],
        },
      ];
    case 'familia':
      // The flag decides, not the fields: with tiene false, a name still present in conyuge is not
      // shown and the note takes its place. Children and other relatives are not part of these
      // cards.
      return conyuge?.tiene
        ? [
            {
              titulo: 'Cónyuge',
              datos: [
                ['Nombre', nombre(conyuge.nombre)],
                ['Género', nombre(conyuge.genero)],
                ['Nacimiento', diaEscrito(conyuge.fecha_nacimiento)],
                ['Ocupación', nombre(conyuge.ocupacion)],
                ['Teléfono', conyuge.telefono],
              ],
            },
          ]
        : [{ titulo: 'Cónyuge', nota: 'El candidato no registra cónyuge.', datos: [] }];
    // Only the shirt size is put in capitals, so 'm' reads 'M'. A missing one stays undefined, and
    // the other two sizes go out as they were stored.
    case 'tallas':
      return [
        {
          titulo: 'Dotación · Tallas',
          datos: [
            ['Camisa', candidato.talla_camisa?.toLocaleUpperCase('es-CO')],
            ['Pantalón', candidato.talla_pantalon],
            ['Calzado', candidato.talla_calzado],
          ],
        },
      ];
    // Shown exactly as written, without the capitals that names get.
    case 'seguridad_social':
      return [
        {
          titulo: 'Seguridad Social',
          nota: 'EPS, fondo de pensiones y fondo de cesantías que el candidato registró desde el portal. Esto se usa para pre-cargar los datos al aprobarlo como empleado.',
          datos: [
            ['EPS', seguridad_social?.eps],
            ['Fondo de Pensiones', seguridad_social?.fondo_pension],
            ['Fondo de Cesantías', seguridad_social?.fondo_cesantias],
          ],
        },
      ];
    // Reached by 'estudios', 'laboral', 'referencias', 'documentos', 'centro_costo' and
    // 'auditoria'. An empty array lets callers loop without a check.
    default:
      return [];
  }
}
