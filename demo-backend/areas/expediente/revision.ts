/*
 * Judges workers' files of employment: which papers and background checks are in order, expiring,
 * expired or missing, and which deadlines call for an alert. Calling revisor reads the settings
 * and groups the company's records by person; the function it returns then turns one worker into a
 * Revision. There, papers and checks get a state from their last valid day, the required ones
 * among them make up the compliance figures, and alerts are gathered from papers, courses, medical
 * exams, checks and the contract. Today is fixed when the revisor is made.
 */
import type { Curso } from '@company/catalogos';
import { ContratoEmpleado, contratoPrincipal } from '@company/contrato-empleado';
import type { Empleado } from '@company/empleado';
import { todayInColombia } from '@core/days/colombia';
import { toIsoDay } from '@core/days/days';
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { idOf, labelOf } from '@core/names/references';
import type { DocumentoEmpleado } from '@pages/empleados/documento-empleado';
import { saludVigente } from '@pages/empleados/examen-medico';
import type { AlertaExpediente, FilaCumplimiento, TipoAlerta } from '@pages/expediente/expediente';
import type { EstadoExpediente, ItemExpediente, TerminosContrato } from '@pages/expediente/expediente-empleado';
import { GENERAL, Nivel } from '@pages/expediente/requisitos';
import type { TipoDocumentoGuardado } from '../../company/catalogues';
import type { Company } from '../../company/company';
import type { DeEmpleado } from '../../company/employees';
import { CONFIG_EXPEDIENTE, ConsultaGuardada } from '../../company/requisitos-expediente';
import { diasEntre, masMeses } from './dias';
import { AvisoContrato, avisosDeContrato, tipoDeContrato } from './plazos';

/**
 * The keys are also what is accepted when a check is registered or made a requirement, and their
 * order is the one in which required checks are stored.
 */
export const TIPOS_ANTECEDENTE: Readonly<Record<string, string>> = {
  policia: 'Policía (judiciales)',
  procuraduria: 'Procuraduría (disciplinarios)',
  contraloria: 'Contraloría (fiscales)',
  medidas_correctivas: 'Medidas correctivas',
  delitos_sexuales: 'Inhabilidad por delitos sexuales',
};

/** Months that papers without a date of their own hold. */
const VIGENCIAS: Readonly<Record<string, number>> = { 'Certificado judicial': 48, 'Carné de vigilante': 60 };

/** Papers are judged by their type's name: that is how employees' files keep them. */
interface TipoRevisado {
  _id: string;
  nombre: string;
}

export interface Revision extends FilaCumplimiento {
  completo: boolean;
  items: ItemExpediente[];
  antecedentes: (ConsultaGuardada & { estado: EstadoExpediente })[];
  antecedentes_faltantes: string[];
  contrato: DeEmpleado<ContratoEmpleado> | undefined;
  terminos: Partial<TerminosContrato>;
  avisos: AvisoContrato[];
  alertas: AlertaExpediente[];
}

/**
 * Returns a lookup from a worker's id to that worker's records in their original order, or to an
 * empty list. Records without an owner end up together under the empty id.
 */
function porEmpleado<T extends { employee_id?: unknown }>(records: readonly T[]): (id: string) => readonly T[] {
  const groups = new Map<string, T[]>();
  for (const record of records) {
    const id = idOf(record.employee_id) ?? '';
    const group = groups.get(id);
    if (group) group.push(record);
    else groups.set(id, [record]);
  }
  return (id) => groups.get(id) ?? [];
}

/** A kind of paper under all its names: what was filed keeps the one of its day. */
const nombresDe = ({ nombre, nombres_antes = [] }: TipoDocumentoGuardado): string[] => [nombre, ...nombres_antes];
/**
 * The current name is tried first and then the former ones, so a type that was renamed keeps its
 * months. Undefined means that papers of this type have no set period.
 */
export const vigenciaDe = (tipo: TipoDocumentoGuardado): number | undefined =>
  nombresDe(tipo)
    .map((nombre) => VIGENCIAS[nombre])
    .find((meses) => meses !== undefined);

/** The last day on which a paper holds, or none. */
function venceDocumento({ fecha_vencimiento, fecha_emision }: DocumentoEmpleado, meses: number | undefined): string | null {
  // A date written on the paper wins over the months of its type. Without it, a paper issued on
  // 2022-03-10 that holds 48 months is good through 2026-03-10. Null stands for a paper that
  // doesn't expire.
  if (fecha_vencimiento) return toIsoDay(fecha_vencimiento);
  return meses && fecha_emision ? masMeses(toIsoDay(fecha_emision), meses) : null;
}

/** Of several the one that holds longest. */
function masVigente<T>(records: readonly T[], venceDe: (record: T) => string | null): T | undefined {
  return records.reduce<T | undefined>((best, record) => {
    // A paper without an end counts as 9999, which sorts after the dates as text, so it beats
    // those that expire. On a tie the earlier record stays.
    const isBetter = !best || (venceDe(record) ?? '9999') > (venceDe(best) ?? '9999');
    return isBetter ? record : best;
  }, undefined);
}

/** Judges files of employment: everybody's records are sorted by person once, so that thousands take one pass. */
export function revisor(company: Company, hoy = todayInColombia()): (empleado: Empleado) => Revision {
  // The groups are built now and don't take in records added later, so a revisor has to be made
  // anew after a write, as the routes for one worker do on each request.
  const { dias: anticipacion, antecedentes_meses, antecedentes_exigidos } = company.configExpediente.need(CONFIG_EXPEDIENTE);
  // Sums with months need real numbers: as text, the months would be glued to the month's number
  // instead of added to it.
  const [aviso, meses] = [Number(anticipacion), Number(antecedentes_meses)];
  const documentos = porEmpleado(company.documentos.all());
  // Archived, unfinished and failed enrolments are left out, as they bring no certificate whose
  // end matters.
  const inscripciones = porEmpleado(
    company.inscripciones.filter(({ archivado, estado }) => !archivado && estado !== 'en_curso' && estado !== 'reprobado'),
  );
  const examenes = porEmpleado(company.examenes.all());
  const antecedentes = porEmpleado(company.antecedentes.all());
  const contratos = porEmpleado(company.contratos.all());
  const tipos: TipoRevisado[] = company.tiposDocumento.filter(({ activo }) => activo !== false);
  const general = company.perfilesExpediente.get(GENERAL)?.niveles ?? {};

  const estadoDe = (vence: string | null): EstadoExpediente => {
    if (!vence) return 'ok';
    // A paper still holds on its last day. With 30 days of warning and today 2026-03-10, an end on
    // 2026-03-09 is expired, those from 2026-03-10 to 2026-04-09 are expiring, and a later one is
    // in order.
    if (vence < hoy) return 'vencido';
    return diasEntre(hoy, vence) <= aviso ? 'por_vencer' : 'ok';
  };

  return (empleado) => {
    const { _id, cedula } = empleado;
    const nombre = capitalizePersonName(`${empleado.nombres} ${empleado.apellidos}`);
    const cargo = capitalizePersonName(labelOf(company.cargos.get(idOf(empleado.cargo_id) ?? ''), empleado.cargo_texto ?? '')) || null;
    const propios = company.perfilesExpediente.get(idOf(empleado.cargo_id) ?? '')?.niveles ?? {};

    const items = tipos.flatMap((tipo): ItemExpediente[] => {
      // The job title's own level comes first, then the general one. A type that neither mentions
      // is optional.
      const nivel: Nivel = propios[tipo._id] ?? general[tipo._id] ?? 'opcional';
      // A paper that doesn't apply leaves the file altogether, so it can bring no alert even if
      // one was filed and has expired.
      if (nivel === 'no_aplica') return [];
      const venceDe = (one: DocumentoEmpleado): string | null => venceDocumento(one, vigenciaDe(tipo));
      // Papers are matched by the name they were filed under, former names included. Of several,
      // the one that holds longest speaks for the type.
      const documento = masVigente(
        documentos(_id).filter((one) => nombresDe(tipo).includes(one.tipo ?? '')),
        venceDe,
      );
      // Null both when nothing was filed and when the paper doesn't expire; the state below tells
      // the two apart.
      const vence = documento ? venceDe(documento) : null;
      return [
        { tipo_doc_id: tipo._id, nombre: tipo.nombre, nivel, vence, estado: documento ? estadoDe(vence) : 'faltante', url: documento?.url },
      ];
    });

    // Each check holds the configured months from the day it was made. The sort puts the newest
    // first, and the search for the latest of a kind below relies on that.
    const consultas = antecedentes(_id)
      .map((consulta) => ({ ...consulta, vence: masMeses(consulta.fecha_consulta, meses) }))
      .map((consulta) => ({ ...consulta, estado: estadoDe(consulta.vence) }))
      .sort((a, b) => b.fecha_consulta.localeCompare(a.fecha_consulta));
    // A required kind that was never checked is missing, with no date. Checks of other kinds stay
    // in the list but don't count for compliance.
    const exigidas = antecedentes_exigidos.map((tipo) => {
      const ultima = consultas.find((consulta) => consulta.tipo === tipo);
      return { nombre: TIPOS_ANTECEDENTE[tipo] ?? tipo, estado: ultima?.estado ?? 'faltante', vence: ultima?.vence ?? null };
    });

    // Just compulsory papers and required checks count. The prefix sets a check apart from a paper
    // in the lists of what is missing or expired.
    const requisitos = [
      ...items.filter(({ nivel }) => nivel === 'obligatorio'),
      ...exigidas.map((consulta) => ({ ...consulta, nombre: `Antecedentes: ${consulta.nombre}` })),
    ];
    const named = (wanted: EstadoExpediente): string[] => requisitos.filter(({ estado }) => estado === wanted).map((one) => one.nombre);
    const [faltantes, vencidos] = [named('faltante'), named('vencido')];
    // What is about to expire still counts as fulfilled. Of 8 requirements with 1 missing and 1
    // expired, 6 are met.
    const cumple = requisitos.length - faltantes.length - vencidos.length;

    const contrato = contratoPrincipal(contratos(_id));
    const guardado = company.plazosContrato.get(contrato?._id ?? '');
    // The kind comes last so that the contract's own wording wins over the stored one, which
    // serves when the wording names none. Without stored terms the kind is all there is.
    const terminos = { ...guardado, tipo: tipoDeContrato(contrato?.contrato_tipo) ?? guardado?.tipo ?? null };
    // A contract that has ended has no deadlines left to warn of.
    const avisos = contrato && !contrato.fecha_retiro ? avisosDeContrato(contrato, terminos, hoy, aviso) : [];

    const alerta = (tipo: TipoAlerta, detalle: string, fecha: string | null): AlertaExpediente => {
      const dias = fecha ? diasEntre(hoy, fecha) : null;
      // An alert without a date is about something absent and ranks with what is overdue. One that
      // falls today has 0 days and is still upcoming.
      const nivel = dias === null || dias < 0 ? 'vencido' : 'proximo';
      return { employee_id: _id, empleado: nombre, cedula, cargo, tipo, detalle, fecha, dias, nivel };
    };
    const isDue = (estado: EstadoExpediente): boolean => estado !== 'ok';
    const examen = saludVigente(examenes(_id));
    // Without an exam this is null, which counts as in order below, so the missing exam gives one
    // alert and not two.
    const proximo = examen?.proximo_examen ? toIsoDay(examen.proximo_examen) : null;
    // Alerts reach further than compliance: an optional paper that expires is here too, and so are
    // courses, exams and contract deadlines. A required check that is missing appears without a
    // date, unlike a missing paper.
    const alertas = [
      // A paper that never came is no deadline: the list of what is missing has it.
      ...items.filter(({ estado, vence }) => vence && isDue(estado)).map((item) => alerta('documento', item.nombre, item.vence ?? null)),
      ...cursosPorVencer(inscripciones(_id)).flatMap(({ curso, vence }) =>
        isDue(estadoDe(vence)) ? [alerta('curso', company.cursos.get(curso)?.nombre ?? 'Curso', vence)] : [],
      ),
      ...(examen ? [] : [alerta('examen', 'Sin examen médico registrado', null)]),
      ...(isDue(estadoDe(proximo)) ? [alerta('examen', 'Examen periódico', proximo)] : []),
      ...exigidas.filter(({ estado }) => isDue(estado)).map((consulta) => alerta('antecedente', consulta.nombre, consulta.vence)),
      ...avisos.map(({ detalle, fecha }) => alerta('contrato', detalle, fecha)),
    ];

    // The percentage is rounded down, so 2 of 3 give 66 and 100 is kept for a complete file. With
    // no requirements the file counts as complete, which also avoids dividing by zero.
    return {
      _id,
      nombre,
      cedula,
      cargo,
      un: capitalizeUnitName(company.unidades.get(idOf(empleado.un_id) ?? '')?.nombre),
      cumple,
      obligatorios: requisitos.length,
      faltantes,
      vencidos,
      completo: cumple === requisitos.length,
      pct: requisitos.length ? Math.floor((cumple * 100) / requisitos.length) : 100,
      items,
      antecedentes: consultas,
      contrato,
      terminos,
      avisos,
      alertas,
      antecedentes_faltantes: exigidas.filter(({ estado }) => estado === 'faltante').map((consulta) => consulta.nombre),
    };
  };
}

/** Of each course the latest certificate. */
function cursosPorVencer(inscripciones: readonly { curso_id?: string | Curso | null; fecha_vencimiento?: string | null }[]) {
  // Maps each course to the latest end among its certificates, so that one taken again silences
  // the expired one before it.
  const ultimos = new Map<string, string>();
  for (const { curso_id, fecha_vencimiento } of inscripciones) {
    const [curso, vence] = [idOf(curso_id) ?? '', toIsoDay(fecha_vencimiento)];
    // Enrolments without an end are passed over, and a course that has none with an end doesn't
    // appear at all. Days compare as texts, and the empty text lets the first one in.
    if (vence && vence > (ultimos.get(curso) ?? '')) ultimos.set(curso, vence);
  }
  return [...ultimos].map(([curso, vence]) => ({ curso, vence }));
}
