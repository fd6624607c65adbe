/*
 * Turns a candidate into an employee with a contract. contratar checks the contract, builds the
 * record from the candidate, the form and an earlier file of the same person, and checks that too
 * before it stores anything. Then, with the employee's identifier, it opens the contract, writes
 * the history, transfers the personal file and resets the password. That order matters: the later
 * steps need the stored employee, and a refusal by the checks should come before the first write.
 */
import { mismoDocumento } from '@core/names/documents';
import { ciudadLabel } from '@company/catalogos';
import type { ContratoEmpleado } from '@company/contrato-empleado';
import type { Empleado } from '@company/empleado';
import { idOf } from '@core/names/references';
import type { Candidato } from '@pages/candidatos/candidato';
import type { Company } from '../../company/company';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { Fields, textOf } from '../../core/records';
import { refuse } from '../../core/refusal';
import { resetPassword } from '../../core/reset-password';
import { entraALaConsola } from '../empleados/alcance';
import { abrirContrato, comprobarContrato } from '../empleados/contratos';
import { anotar, comprobar } from '../empleados/empleados';
import { diaDelPortal } from '../empleados/solicitudes';
import { pasarHojaDeVida } from './hoja-de-vida';

/** What the employees' file calls the kinds of contract. */
const CONTRATOS: Readonly<Record<string, string>> = {
  indefinido: 'Indefinido',
  termino_fijo: 'Término fijo',
  obra_labor: 'Obra labor',
  prestacion_servicios: 'Prestación de servicios',
  aprendizaje: 'Aprendizaje',
};

export const yaEsEmpleado = (): Error => refuse(409, 'Esta cédula ya pertenece a un empleado activo.', { code: 'empleado_ya_existe' });

/** Only who works here now counts: whoever left may apply again. */
export const empleadoActivo = ({ empleados }: Company, cedula: string | null | undefined): Empleado | undefined =>
  empleados.find((one) => mismoDocumento(one.cedula, cedula) && one.estado === 'activo');

/** Of the candidate's own data, those that the employees' file keeps, as it keeps them. */
function datosPersonales({ ciudades }: Company, candidato: Candidato): Partial<Empleado> {
  const { conyuge, hijos, seguridad_social } = candidato;
  // The label of the catalogue's city wins; without one, or with an empty one, the text that the
  // candidate wrote is used.
  const lugar = (id: unknown, texto: string | null | undefined): string | null | undefined =>
    ciudadLabel(ciudades.get(idOf(id) ?? ''), ' — ') || texto;
  const datos: Partial<Empleado> = {
    doc_tipo: candidato.doc_tipo,
    cedula: candidato.cedula,
    doc_fecha_exp: diaDelPortal(candidato.doc_fecha_exp),
    doc_lugar_exp: lugar(candidato.doc_ciudad_exp_id, candidato.doc_ciudad_exp_texto),
    nombres: candidato.nombres,
    apellidos: candidato.apellidos,
    foto_url: candidato.foto_url,
    fecha_nacimiento: diaDelPortal(candidato.fecha_nacimiento),
    lugar_nacimiento: lugar(candidato.ciudad_nacimiento_id, candidato.ciudad_nacimiento_texto),
    genero: candidato.genero,
    estado_civil: candidato.estado_civil,
    tipo_sangre: candidato.tipo_sangre,
    conyuge: conyuge && { tiene: conyuge.tiene ? 'si' : 'no' },
    hijos: hijos && { tiene: hijos.tiene ? 'si' : 'no' },
    celular: candidato.celular || candidato.telefono_inicial,
    telefono: candidato.telefono,
    email: candidato.email,
    direccion: candidato.direccion,
    barrio: candidato.barrio,
    ciudad_id: idOf(candidato.ciudad_id),
    ciudad_texto: candidato.ciudad_texto,
    contacto_emergencia: candidato.contacto_emergencia,
    talla_camisa: candidato.talla_camisa?.toUpperCase(),
    talla_pantalon: candidato.talla_pantalon,
    talla_calzado: candidato.talla_calzado,
    eps: seguridad_social?.eps,
    afp: seguridad_social?.fondo_pension,
    pension: seguridad_social?.fondo_pension,
    cesantias: seguridad_social?.fondo_cesantias,
  };
  // Empty values are dropped because the result is spread over an earlier file: a candidate
  // without a barrio must not erase the one on record. A negative answer survives, since { tiene:
  // 'no' } is an object and not empty.
  return Object.fromEntries(Object.entries(datos).filter(([, value]) => value));
}

/**
 * Makes an employee of a candidate, with a contract: whoever has worked here before goes on in the old file. What the
 * form left out comes from the candidate. Gives the employee's identifier.
 */
export function contratar(demo: Demo, user: SignedIn, candidato: Candidato, body: Fields): string {
  const { company } = demo;
  const { empleados, roles } = company;
  // Blank text becomes undefined, which lets the fallbacks with ?? below take effect.
  const texto = (field: string): string | undefined => textOf(body[field]).trim() || undefined;

  // A known key is translated, 'termino_fijo' to 'Término fijo'; an unknown one goes on as written
  // for comprobarContrato to judge.
  const tipo = texto('contrato_tipo') ?? '';
  // Identifiers are looked up, so one that doesn't exist becomes undefined instead of being
  // stored. A salary sent as text becomes null. Without a valid centre in the form the candidate's
  // own is taken.
  const contrato = comprobarContrato({
    cargo_id: company.cargos.get(texto('cargo_id') ?? '')?._id,
    contrato_tipo: CONTRATOS[tipo] ?? tipo,
    // The form sends the moment at which it was opened: in the evening that is tomorrow elsewhere.
    fecha_ingreso: diaDelPortal(texto('fecha_ingreso')) ?? '',
    salario: typeof body['salario'] === 'number' ? body['salario'] : null,
    centro_costo_ciudad: company.centrosCosto.get(texto('centro_costo_ciudad') ?? '')?._id ?? idOf(candidato.centro_costo_id),
  } as ContratoEmpleado);
  const afiliaciones = ['eps', 'arl', 'pension', 'cesantias', 'caja_compensacion'].map((field) => [field, texto(field)] as const);
  const elegidas: Partial<Empleado> = Object.fromEntries(afiliaciones.filter(([, value]) => value));
  // What the form chose overrides what the candidate wrote. The pension fund is kept under two
  // names, so a chosen pension is written to afp as well and the two don't drift apart.
  const datos = { ...datosPersonales(company, candidato), ...elegidas, ...(elegidas.pension ? { afp: elegidas.pension } : {}) };

  // Searches in whatever state; the approval route has already refused a person who is active.
  const anterior = empleados.find(({ cedula }) => mismoDocumento(cedula, candidato.cedula));
  // Whoever comes back gets the console and the other applications from staff again, not from the job before.
  const before = roles.get(idOf(anterior?.role_id) ?? '');
  // The old role is kept only if it doesn't open the console. Otherwise, and for newcomers, the
  // role is 'guarda'.
  const role_id = before && !entraALaConsola(before) ? before._id : roles.find(({ slug }) => slug === 'guarda')?._id;
  const accesos_apps = { portal_empleados: true };
  // Later spreads win: empty lists for newcomers, then the old file with its history and
  // contracts, then the new data, and last the role and applications, which nothing before may
  // override.
  const next = {
    historial: [],
    contratos: [],
    ...anterior,
    ...datos,
    role_id,
    accesos_apps,
    _id: anterior?._id ?? '',
  } as unknown as Empleado;
  // The earlier record is passed with the new role already in it, so the role set here doesn't
  // show up as a difference made by the user.
  comprobar(company, next, anterior && { ...anterior, role_id }, user);
  // The identifier is taken off, since for a newcomer it is just an empty placeholder and add
  // gives the real one.
  const { _id, ...fresh } = next;
  const employee_id = anterior ? empleados.update(_id, fresh)._id : empleados.add(fresh)._id;

  abrirContrato(company, employee_id, contrato);
  anotar(company, user, employee_id, anterior ? 'Reingreso' : 'Creación', 'Se contrató desde Candidatos.');
  pasarHojaDeVida(company, candidato, employee_id);
  // Reads the employee from the store again, because next has no usable identifier for a newcomer.
  resetPassword(demo, empleados.need(employee_id));
  return employee_id;
}
