/*
 * Turns what the portal sends into a pending absence for the staff to decide: it finds the
 * employee by document number, checks the type, stores the record and tells the consoles.
 */
import { TIPOS_AUSENCIA } from '@shared/ausencias/ausencia';
import type { AusenciaGuardada } from '../../company/ausencias';
import type { Demo } from '../../core/area';
import { Fields, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { avisarAusencias } from './registrar';

/**
 * What an employee sends from the portal: `{ cedula, tipo: 'vacaciones' }`, with or without `fecha_inicio` and
 * `fecha_fin`. They stay as they came, with whatever hour they carry.
 */
export function desdePortal(demo: Demo, data: Fields): { _id: string } {
  const { ausencias, empleados } = demo.company;
  // The number has to match exactly, and an unknown one is refused before anything is stored.
  const empleado = empleados.find(({ cedula }) => cedula === data['cedula']);
  if (!empleado) throw refuse(404, 'Nobody has this document number.');
  // A missing or empty type means vacations; other names must be own keys of the catalogue, so an
  // inherited one such as `toString` is refused.
  const tipo = textOf(data['tipo']) || 'vacaciones';
  if (tipo !== 'vacaciones' && !Object.hasOwn(TIPOS_AUSENCIA, tipo)) throw refuse(422, `There is no type "${tipo}".`);
  const { _id } = ausencias.add({
    fuente: 'ausencia',
    employee_id: empleado._id,
    tipo: tipo as AusenciaGuardada['tipo'],
    subtipo: textOf(data['subtipo']) || null,
    estado: 'pendiente',
    origen: 'portal',
    fecha_inicio: textOf(data['fecha_inicio']) || null,
    fecha_fin: textOf(data['fecha_fin']) || null,
    remunerada: null,
    descripcion: textOf(data['descripcion']) || null,
    fecha_solicitud: new Date().toISOString(),
    adjuntos: [],
    observaciones: [],
  });
  avisarAusencias(demo, _id, tipo);
  return { _id };
}
