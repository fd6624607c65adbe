/*
 * Brings occasional escorts and employees into one shape, so that whoever assigns a service can
 * choose among both. candidatos builds the full list, which buscarCandidatos filters and shortens;
 * candidato looks up one person, and alDia takes the current name and number from it. The list and
 * the lookup both leave out people who aren't active.
 */
import type { Empleado } from '@company/empleado';
import { capitalizePersonName } from '@core/names/capitalize';
import { labelOf } from '@core/names/references';
import type { EscoltaExterno } from '@pages/escoltas/escolta-externo';
import type { CandidatoEscolta } from '@pages/escoltas/servicio-escolta';
import type { Company } from '../../company/company';
import { filterRecords, textOf } from '../../core/records';
import { requisitosDe } from './requisitos';

/**
 * Applied after the filter, so it limits the matches and not the people searched.
 */
const MUCHOS = 20;

const externo = (escolta: EscoltaExterno): CandidatoEscolta => ({
  externo_id: escolta._id,
  tipo: 'externo',
  nombre: escolta.nombre ?? '',
  detalle: ['Por ocasión', escolta.vehiculo?.tipo].filter(Boolean).join(' · '),
  cedula: escolta.cedula,
  celular: escolta.celular,
  placa: escolta.vehiculo?.placa,
  valor: escolta.tarifa_servicio,
  requisitos: requisitosDe(escolta),
});

/**
 * Sets no placa, valor or requisitos, which only the occasional escorts bring; code that reads a
 * candidate must cope without them.
 */
const empleado = ({ cargos }: Company, { _id, nombres, apellidos, cedula, celular, cargo_id }: Empleado): CandidatoEscolta => ({
  employee_id: _id,
  tipo: 'empleado',
  nombre: capitalizePersonName(`${nombres} ${apellidos}`),
  detalle: ['Empleado', capitalizePersonName(labelOf(cargos.get(textOf(cargo_id)), ''))].filter(Boolean).join(' · '),
  cedula,
  celular,
});

/** Who can be assigned: occasional escorts first, then the company's own people. */
export function candidatos(company: Company): CandidatoEscolta[] {
  const { escoltasExternos, empleados } = company;
  const cargo = company.cargos.find(({ nombre }) => nombre === 'ESCOLTA')?._id;
  const propios = empleados.filter(({ estado }) => estado === 'activo');
  // Splits the active staff so that those in the ESCOLTA position come first; the others can still
  // be chosen.
  const [escoltas, others] = [propios.filter(({ cargo_id }) => cargo_id === cargo), propios.filter(({ cargo_id }) => cargo_id !== cargo)];
  return [
    ...escoltasExternos.filter(({ activo }) => !!activo).map(externo),
    ...[...escoltas, ...others].map((persona) => empleado(company, persona)),
  ];
}

export const buscarCandidatos = (company: Company, q: string | undefined): CandidatoEscolta[] =>
  filterRecords(candidatos(company), { q }, { search: ['nombre', 'cedula', 'placa'] }).slice(0, MUCHOS);

/** Name and number as their file has them by now: a link sent to an old number would open to a stranger. */
export function alDia(
  company: Company,
  escolta: Pick<CandidatoEscolta, 'employee_id' | 'externo_id' | 'nombre' | 'celular'>,
): Pick<CandidatoEscolta, 'nombre' | 'celular'> {
  // Falls back on the name and number passed in when the person isn't found or is no longer
  // active.
  const { nombre, celular } = candidato(company, escolta) ?? escolta;
  return { nombre, celular };
}

/** One of them, by identifier. */
export function candidato(
  company: Company,
  { employee_id, externo_id }: Pick<CandidatoEscolta, 'employee_id' | 'externo_id'>,
): CandidatoEscolta | undefined {
  const propio = company.empleados.get(employee_id ?? '');
  // An employee who is found settles it: if inactive the answer is undefined, and externo_id isn't
  // tried.
  if (propio) return propio.estado === 'activo' ? empleado(company, propio) : undefined;
  const ocasional = company.escoltasExternos.get(externo_id ?? '');
  return ocasional?.activo ? externo(ocasional) : undefined;
}
