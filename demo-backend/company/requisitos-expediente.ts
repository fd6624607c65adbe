/*
 * Builds the demo data behind the personnel file: which document types a job title demands, the
 * settings, the background lookups of employees and the recorded terms of their contracts. The
 * last function gathers them into four collections; three are handed a function that generates the
 * records from the company data, and the settings a ready list of one record. Lookups and terms
 * each draw from a Chance of their own, so a draw added to one leaves the other's sequence alone.
 */
import { toIsoDay } from '@core/days/days';
import type { ConfigExpediente, Nivel } from '@pages/expediente/requisitos';
import type { NuevaConsulta, TerminosContrato } from '@pages/expediente/expediente-empleado';
import { Collection } from '../core/collection';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom } from './days';
import type { DeEmpleado } from './employees';

/** The levels of a job title that differ from the general rule, or the rule itself. */
export interface PerfilGuardado {
  _id: string;
  /**
   * Keyed by the _id of the document type, while the tables below are keyed by its name; porTipo
   * translates.
   */
  niveles: Partial<Record<string, Nivel>>;
}

export type ConsultaGuardada = DeEmpleado<NuevaConsulta & { _id: string; fecha_consulta: string; registrado_por: string }>;

/** What was recorded of a contract, under the contract's own identifier. */
export type PlazoGuardado = Partial<TerminosContrato> & { _id: string };

export interface RequisitosExpediente {
  perfilesExpediente: Collection<PerfilGuardado>;
  configExpediente: Collection<ConfigExpediente & { _id: string }>;
  antecedentes: Collection<ConsultaGuardada>;
  plazosContrato: Collection<PlazoGuardado>;
}

export const CONFIG_EXPEDIENTE = 'expediente';

/**
 * The names must equal the nombre of a document type letter for letter, accents included. A name
 * without such a type simply yields no entry.
 */
const GENERALES: Readonly<Record<string, Nivel>> = {
  Cédula: 'obligatorio',
  'Hoja de vida': 'obligatorio',
  'Certificado judicial': 'opcional',
};

const PROPIOS: Readonly<Record<string, Readonly<Record<string, Nivel>>>> = {
  'GUARDA DE SEGURIDAD': { 'Carné de vigilante': 'obligatorio' },
  RONDERO: { 'Carné de vigilante': 'obligatorio', 'Licencia de conducción': 'obligatorio' },
  ESCOLTA: { 'Carné de vigilante': 'obligatorio', 'Licencia de conducción': 'obligatorio' },
  SUPERVISOR: { 'Licencia de conducción': 'opcional' },
};

function seedPerfiles({ cargos, tiposDocumento }: Around): PerfilGuardado[] {
  // Walks the document types, not the table. With `other` each type gets a level; without it the
  // types that the table doesn't name are left out, so a RONDERO profile holds two entries at
  // most.
  const porTipo = (niveles: Readonly<Record<string, Nivel>>, other?: Nivel): PerfilGuardado['niveles'] =>
    Object.fromEntries(
      tiposDocumento.all().flatMap(({ _id, nombre }) => {
        const nivel = niveles[nombre] ?? other;
        return nivel ? [[_id, nivel]] : [];
      }),
    );
  // The id 'general' marks the rule for everybody; the other profiles bear the _id of their job
  // title and hold just what differs.
  return [
    { _id: 'general', niveles: porTipo(GENERALES, 'no_aplica') },
    ...cargos.filter(({ nombre }) => nombre in PROPIOS).map(({ _id, nombre }) => ({ _id, niveles: porTipo(PROPIOS[nombre] ?? {}) })),
  ];
}

/** Most people were looked up within the last year, some of them before it. */
function seedAntecedentes({ now, empleados, archivo }: Around): ConsultaGuardada[] {
  const chance = new Chance('antecedentes');
  // The percentages go by position: 94 for policia, 90 for procuraduria, 30 for contraloria. The
  // filter makes its three draws for a person before the map draws anything for the kept ones.
  return empleados
    .filter(({ estado }) => estado === 'activo')
    .flatMap(({ _id: employee_id }) =>
      ['policia', 'procuraduria', 'contraloria']
        .filter((_, index) => chance.percent([94, 90, 30][index] ?? 0))
        .map((tipo) => {
          // One draw decides both the result and the remark, so that they agree.
          const anotado = chance.percent(3);
          return {
            _id: chance.id(),
            employee_id,
            tipo,
            fecha_consulta: toIsoDay(dayFrom(now, -chance.whole(3, 395))),
            resultado: anotado ? 'con_anotaciones' : 'sin_antecedentes',
            observacion: anotado ? 'Proceso archivado; se anexa la constancia.' : '',
            soporte_url: chance.percent(60) ? archivo : '',
            registrado_por: 'Claudia Patricia Ospina Salazar',
          };
        }),
    );
}

/** Fixed-term contracts were renewed up to now, and a few never had their end recorded. */
function seedPlazos({ now, contratos }: Around): PlazoGuardado[] {
  const chance = new Chance('plazos');
  const today = toIsoDay(dayFrom(now, 0));
  return contratos
    .filter(({ fecha_retiro }) => !fecha_retiro)
    .map(({ _id, contrato_tipo, fecha_ingreso }) => {
      const months = { 'Termino Fijo Inferior a Un año': 6, 'Término fijo': 12 }[contrato_tipo ?? ''];
      // Drawn before the type of contract is looked at, so open-ended contracts use up a draw too.
      const recorded = chance.percent(88);
      // Without a known term, or when the end went unrecorded, fecha_fin is absent altogether, not
      // null.
      if (!months || !recorded) return { _id, prueba_dias: months === 6 ? 36 : 60 };
      const fin = new Date(fecha_ingreso);
      // Adds whole terms until the end is today or later. Six months from 2024-01-15, seen on
      // 2025-03-01, pass 2024-07-15 and 2025-01-15 and stop at 2025-07-15. The days are compared
      // as text, which ISO order allows.
      while (toIsoDay(fin.toISOString()) < today) fin.setUTCMonth(fin.getUTCMonth() + months);
      // Notice is possible just when the end is less than 40 days away; for later ends the second
      // draw isn't made.
      const avisado = fin.getTime() - now.getTime() < 40 * 86_400_000 && chance.percent(40);
      return {
        _id,
        fecha_fin: toIsoDay(fin.toISOString()),
        prueba_dias: months === 6 ? 36 : 60,
        preaviso_entregado: avisado ? toIsoDay(dayFrom(now, -2)) : null,
      };
    });
}

export function seedRequisitosExpediente(around: Around): RequisitosExpediente {
  return {
    perfilesExpediente: new Collection(() => seedPerfiles(around)),
    configExpediente: new Collection([
      { _id: CONFIG_EXPEDIENTE, dias: 30, antecedentes_meses: 12, antecedentes_exigidos: ['policia', 'procuraduria'] },
    ]),
    antecedentes: new Collection(() => seedAntecedentes(around)),
    plazosContrato: new Collection(() => seedPlazos(around)),
  };
}
