/*
 * Holds the demo's inspection forms, fills in answers to them and decides which answers are
 * findings. seedFormularios expands a short table into stored forms with keyed questions.
 * seedRespuestas draws from the forms kept in company, so those have to be there first; it makes a
 * value for each question and has hallazgosDe judge them through esHallazgo. An answer keeps its
 * own copy of the questions, so it can still be read after the form changes.
 */
import { unaccented } from '@core/lists/word-filter';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { readAmount } from '@core/names/typed-numbers';
import type { CampoFormulario, PreguntaHecha, RespuestaFormulario, TipoCampo, ValorCampo } from '@pages/operacion/formulario-operacion';
import { Chance } from './chance';
import type { Around } from './company';
import { hoursFrom } from './days';
import type { FormularioGuardado } from './operacion';

/**
 * An alerta_si that is left out or empty makes no answer a finding. The options matter only to the
 * kinds that choose from a list.
 */
type Pregunta = readonly [tipo: TipoCampo, etiqueta: string, alerta_si?: string, opciones?: readonly string[]];

/**
 * The rules in these questions also steer the answers drawn in valorDe, which compares with '>0'
 * and '<7' literally.
 */
const FORMULARIOS: readonly (Pick<FormularioGuardado, 'nombre' | 'descripcion' | 'categoria' | 'periodicidad' | 'veces' | 'crea_caso'> & {
  preguntas: readonly Pregunta[];
  inactivo?: true;
})[] = [
  {
    nombre: 'Revisión de puesto',
    descripcion: 'Se hace con el guarda presente, antes del relevo.',
    categoria: 'Personal',
    periodicidad: 'semanal',
    veces: 1,
    crea_caso: true,
    preguntas: [
      ['si_no', '¿El guarda porta el uniforme completo?', 'No'],
      ['si_no', '¿Conoce las consignas del puesto?', 'No'],
      ['si_no', '¿La minuta está al día?', 'No'],
      ['foto', 'Foto del puesto'],
      ['parrafo', 'Observaciones'],
      ['firma', 'Firma del guarda'],
    ],
  },
  {
    nombre: 'Inspección de medios tecnológicos',
    descripcion: 'Cámaras, grabador y alarma.',
    categoria: 'Medios tecnológicos',
    periodicidad: 'mensual',
    veces: 1,
    crea_caso: true,
    preguntas: [
      ['numero', 'Días de grabación disponibles', '<15'],
      ['numero', 'Cámaras sin imagen', '>0'],
      ['seleccion', 'Estado del grabador', 'Dañado', ['Bueno', 'Regular', 'Dañado']],
      ['multiple', 'Equipos revisados', '', ['Cámaras', 'Grabador', 'Alarma', 'Control de acceso']],
      ['fecha', 'Último mantenimiento'],
    ],
  },
  {
    nombre: 'Encuesta rápida al administrador',
    descripcion: 'Por teléfono, sin interrumpir la atención.',
    categoria: 'Cliente',
    periodicidad: 'libre',
    veces: 1,
    crea_caso: false,
    preguntas: [
      ['numero', 'Satisfacción con el servicio (1 a 10)', '<7'],
      ['texto', 'Persona que respondió'],
      ['hora', 'Hora de la llamada'],
    ],
  },
  {
    nombre: 'Control de linternas 2024',
    descripcion: '',
    categoria: 'Dotación y equipos',
    periodicidad: 'diaria',
    veces: 1,
    crea_caso: false,
    inactivo: true,
    preguntas: [['si_no', '¿La linterna enciende?', 'No']],
  },
];

export function seedFormularios({ unidades }: Around): FormularioGuardado[] {
  const chance = new Chance('formularios');
  // Only active sites with working cameras can get the form on technical equipment.
  const conCamaras = unidades.filter(({ estado, medios_tecnologicos }) => estado === 'activa' && !!medios_tecnologicos?.camaras?.activo);
  // Takes inactivo out of the record and stores its opposite as activo. Keys go by position, p1,
  // p2 and so on, and claves begins as the highest number in use.
  return FORMULARIOS.map(({ preguntas, inactivo, ...formulario }) => {
    const isMedios = formulario.categoria === 'Medios tecnológicos';
    return {
      _id: chance.id(),
      ...formulario,
      aplica: isMedios ? 'lista' : 'todos',
      un_ids: isMedios ? conCamaras.slice(0, 18).map(({ _id }) => _id) : [],
      activo: !inactivo,
      claves: preguntas.length,
      campos: preguntas.map(([tipo, etiqueta, alerta_si = '', opciones = []], index): CampoFormulario => ({
        clave: `p${index + 1}`,
        etiqueta,
        tipo,
        alerta_si,
        opciones: [...opciones],
        requerido: !['parrafo', 'foto'].includes(tipo),
      })),
    };
  });
}

/** Whether an answer is a finding: "No", or for numbers "<10" and ">40". */
export function esHallazgo(valor: ValorCampo, alerta: string | null | undefined): boolean {
  const rule = alerta?.trim();
  // Compares with the empty values one by one, because 0 is a real answer and may be a finding.
  if (!rule || valor === null || valor === undefined || valor === '') return false;
  // "<15" gives the sign "<" and the limit "15". "No" doesn't match, so both stay undefined and
  // the rule is compared as text below.
  const [, sign, limit] = /^([<>]=?)(.+)$/.exec(rule) ?? [];
  const bound = readAmount(limit);
  // The bound is compared with null and not tested for truth, as the bound of ">0" is 0.
  if (sign && bound !== null) {
    const value = Number(valor);
    // Text that is no number can't break a numeric rule.
    if (Number.isNaN(value)) return false;
    // The first half serves "<=" and ">=" at the bound itself. With "<15" an answer of 14 is a
    // finding and 15 is not; with "<=15" both are.
    return (sign.includes('=') && value === bound) || (sign.startsWith('<') ? value < bound : value > bound);
  }
  // For a question with several choices one matching option is enough, and an empty list matches
  // nothing. Both sides go through unaccented, so an accent typed differently doesn't hide a
  // finding.
  return (Array.isArray(valor) ? valor : [String(valor)]).some((one) => unaccented(one) === unaccented(rule));
}

/** The questions as they are asked now, to be kept with an answer. */
export const preguntasDe = (campos: readonly CampoFormulario[]): PreguntaHecha[] =>
  campos.map(({ clave, etiqueta, tipo }) => ({ clave, etiqueta, tipo }));

/** The findings of an answer, in words. */
export const hallazgosDe = (campos: readonly CampoFormulario[], valores: Readonly<Record<string, ValorCampo>>): string[] =>
  campos
    .filter(({ clave = '', alerta_si }) => esHallazgo(valores[clave], alerta_si))
    .map(({ clave = '', etiqueta }) => `${etiqueta}: ${String(valores[clave])}`);

export function seedRespuestas({ now, unidades, empleados, fotos, company }: Around): RespuestaFormulario[] {
  const chance = new Chance('respuestas');
  const sitios = unidades.filter(({ estado }) => estado === 'activa');
  // Twelve authors at most, from the active workers who have access to vl_rondero.
  const autores = empleados.filter(({ estado, accesos_apps }) => estado === 'activo' && !!accesos_apps?.vl_rondero).slice(0, 12);
  // Gives each kind of question the shape that its field stores, with ranges set so that findings
  // are possible but rare.
  const valorDe = ({ tipo, opciones = [], alerta_si }: CampoFormulario): ValorCampo => {
    switch (tipo) {
      case 'si_no':
        return chance.percent(97) ? 'Sí' : 'No';
      case 'numero':
        if (alerta_si === '>0') return chance.percent(80) ? 0 : chance.whole(1, 4);
        // Of 6 to 10 only 6 is below 7; of 13 to 45 only 13 and 14 are below 15. If a rule in the
        // table changes, its range here has to follow.
        return alerta_si === '<7' ? chance.whole(6, 10) : chance.whole(13, 45);
      case 'seleccion':
        // Mostly the first option, which is the good one; the other draws may still hit it.
        return chance.percent(75) ? opciones[0] : chance.pick(opciones);
      case 'multiple':
        return opciones.filter(() => chance.percent(75));
      case 'fecha':
        // Between 200 and 3000 hours ago, about 8 to 125 days, cut to the day.
        return hoursFrom(now, -chance.whole(200, 3000)).slice(0, 10);
      case 'hora':
        return `${String(chance.whole(8, 17)).padStart(2, '0')}:${chance.pick(['00', '15', '30', '45'])}`;
      case 'foto':
        // A list with one photo or none, as the question isn't required; a signature below is a
        // single value.
        return chance.percent(70) ? [chance.pick(fotos.fachada)] : [];
      case 'firma':
        return chance.pick(fotos.firma);
      case 'texto':
        return 'Administración';
      default:
        // The paragraph question ends up here, and it may stay empty.
        return chance.percent(40) ? 'Sin novedad durante la revisión.' : '';
    }
  };
  // Each index lies three hours further back, so the newest answers come first and 450 of them
  // reach back about eight weeks.
  return Array.from({ length: 450 }, (_, index) => {
    // Inactive forms get no answers.
    const formulario = chance.pick(company.formulariosOperacion.filter(({ activo }) => activo));
    // A form with a list may only be answered for the sites on it.
    const permitidos = formulario.aplica === 'lista' ? sitios.filter(({ _id }) => formulario.un_ids?.includes(_id)) : sitios;
    const { _id: un_id, nombre: un_nombre } = chance.pick(permitidos);
    const autor = chance.pick(autores);
    const valores = Object.fromEntries(formulario.campos.map((campo) => [campo.clave ?? '', valorDe(campo)]));
    // Judged from the values that are stored, under the same keys, so alertas and valores can't
    // disagree. Only with a finding, and a form that opens cases, does the answer get a caso_id.
    const alertas = hallazgosDe(formulario.campos, valores);
    return {
      _id: chance.id(),
      formulario_id: formulario._id,
      formulario_nombre: formulario.nombre,
      un_id,
      un_nombre: capitalizeUnitName(un_nombre),
      at: hoursFrom(now, -(index + chance.next()) * 3),
      autor: capitalizePersonName(`${autor.nombres} ${autor.apellidos}`),
      valores,
      campos: preguntasDe(formulario.campos),
      alertas,
      ...(alertas.length && formulario.crea_caso ? { caso_id: chance.id() } : {}),
    };
  });
}
