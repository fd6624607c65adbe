/*
 * Sets up the data of the schools' reporting channel: kinds of incident, reports, cases and the
 * first data policy. The kinds are parsed from a table in text, while reports and cases come from
 * seedReportes through a function that runs it once and shares the result. The stored types add to
 * the page types the identifiers that tie a report to its kind, its case and its institution.
 */
import type { PoliticaDatos } from '@pages/educativa/canal-educativo';
import type { CasoEducativo, EventoCaso } from '@pages/educativa/caso-educativo';
import type { ReporteEducativo } from '@pages/educativa/reporte-educativo';
import type { TipoHecho } from '@pages/educativa/tipo-hecho';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import { lines } from './names';
import { seedReportes } from './reportes-educativos';

/** A report as it is stored: references by their identifiers, and of which report it tells the same. */
export interface ReporteGuardado extends ReporteEducativo {
  institucion_id: string;
  un_id: string | null;
  tipo_hecho_id: string | null;
  caso_id: string | null;
  duplicado_de?: string | null;
}

export interface CasoGuardado extends CasoEducativo {
  institucion_id: string;
  responsable_employee_id: string | null;
  /**
   * Required here, though the page's type lets it be missing, so code that works on stored cases
   * can use the list without a check.
   */
  escalamientos: NonNullable<CasoEducativo['escalamientos']>;
  timeline: EventoCaso[];
}

/** Schools' reports and cases, and what they are judged by. */
export interface Educativa {
  tiposHecho: Collection<TipoHecho>;
  reportesEducativos: Collection<ReporteGuardado>;
  casosEducativos: Collection<CasoGuardado>;
  /** By the report's code: what its key comes to. The key itself is nowhere. */
  clavesReporte: Collection<{ _id: string; hash: string }>;
  politicaInicial: PoliticaDatos;
}

/** Name, category, situation, base, floor, hours, escalation and colour. The last one is no longer in use. */
const TIPOS = lines(`
  Porte de arma|seguridad|III|5|critica|2|rector,policia|#E63946
  Presunto abuso o acoso sexual|convivencia|III|5|critica|4|rector,icbf,fiscalia|#9D174D
  Consumo o venta de sustancias|salud|III|4|alta|12|rector,icbf,policia|#7C3AED
  Riña o agresión física|convivencia|II|4|media|0|comite_convivencia|#F97316
  Acoso escolar|convivencia|II|3|media|0|comite_convivencia|#F59E0B
  Amenaza|seguridad|III|4|alta|0|rector,coordinador_mv|#B91C1C
  Hurto|seguridad||3||0|rector|#2563EB
  Persona sospechosa en el entorno|entorno||3||0|coordinador_mv|#0EA5E9
  Daño en instalaciones|infraestructura||2||72||#64748B
  Emergencia médica|salud||5|alta|1|salud|#10B981
  Riesgo en la vía|entorno||2||0||#0F766E
  Otro hecho|otro||2||0||#94A3B8
  Grafitis|infraestructura||1||0||#A3A3A3
`);

const POLITICA = `1. Qué datos recibimos
Lo que usted cuenta sobre el hecho y, solo si lo desea, sus datos de contacto. Si es menor de edad no guardamos su nombre, su celular ni su correo.

2. Para qué los usamos
Para atender el hecho, avisar a la institución y, cuando la ley lo exige, a las autoridades.

3. Quién los ve
El equipo de Seguridad Educativa de Marovia Ltda. y los responsables que la institución designó.

4. Sus derechos
Puede conocer, corregir y pedir que se borren sus datos escribiendo a datos@marovia.example.com.`;

function seedTipos(): Collection<TipoHecho> {
  const chance = new Chance('tipos-hecho');
  return new Collection(
    TIPOS.map(([nombre = '', categoria, situacion, base, piso, horas, escalar, color], index) => {
      // Goes by position: whatever row stands last is inactive and not public. A kind added at the
      // end would take that place and bring the present last one back into use.
      const activo = index < TIPOS.length - 1;
      // Columns arrive as text, in the order of the table. For 'Hurto' the empty situation becomes
      // null, '3' and '0' become numbers, and 'rector' becomes a list of one; an empty escalation
      // gives an empty list. The order goes up in tens, from 10 to 130, which leaves gaps for
      // kinds put in between.
      return {
        _id: chance.id(),
        nombre,
        descripcion: '',
        categoria,
        situacion: situacion || null,
        prioridad_base: Number(base),
        prioridad_minima: piso,
        sla_horas: Number(horas),
        escalar_a: escalar ? escalar.split(',') : [],
        color,
        publico: activo,
        involucra_menores: !['infraestructura', 'entorno'].includes(categoria ?? ''),
        activo,
        orden: (index + 1) * 10,
      } as TipoHecho;
    }),
  );
}

export function seedEducativa(around: Around): Educativa {
  // Holds the one run of seedReportes. Both factories below go through history, so whichever is
  // called first does the work and the other gets reports and cases of the same run, with
  // identifiers that match.
  let made: ReturnType<typeof seedReportes> | undefined;
  const history = (): ReturnType<typeof seedReportes> => (made ??= seedReportes(around));
  return {
    tiposHecho: seedTipos(),
    reportesEducativos: new Collection(() => history().reportes),
    casosEducativos: new Collection(() => history().casos),
    clavesReporte: new Collection(),
    politicaInicial: {
      version: '2',
      titulo: 'Política de tratamiento de datos del canal educativo',
      texto: POLITICA,
      publicada: true,
      actualizada_at: hoursFrom(around.now, -24 * 140),
    },
  };
}
