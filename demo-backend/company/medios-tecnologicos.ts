/*
 * Makes the demo's technical equipment: assets at up to eighteen sites, the maintenance
 * requirements raised for them and the reports of supervisors. The three lists refer to one
 * another, so a single run builds them together and the collections share its result. Assets come
 * first, because requirements and reports copy their fields. Two passes then change the objects in
 * place: handled reports are linked to a requirement, and assets take over the date and outcome of
 * closed work.
 */
import { capitalizePersonName } from '@core/names/capitalize';
import type { ElementoCatalogoMedios } from '@pages/medios-tecnologicos/catalogo-medios';
import type { MedioTecnologico } from '@pages/medios-tecnologicos/medio-tecnologico';
import type { ItemReporteCampo, ReporteCampo } from '@pages/medios-tecnologicos/reporte-campo';
import type { LineaRequerimiento, RequerimientoMedio } from '@pages/medios-tecnologicos/requerimiento-medio';
import { Collection } from '../core/collection';
import { CODIGOS_MEDIOS, estadoSegunResultado, seedElementosMedios } from './catalogo-medios';
import { Chance } from './chance';
import type { Around } from './company';
import { dayFrom, hoursFrom } from './days';

/** An asset as it is stored: its cycle and the name of its element are worked out at each reading. */
export type MedioGuardado = MedioTecnologico & { un_id: string; created_at: string; baja?: boolean };
/** What happened to a requirement, with the notes that people left. */
export interface EventoRequerimiento {
  estado: string;
  en: string;
  por_nombre: string;
  nota?: string;
}
/**
 * motivo_cancelacion is set by the seeds just for the state cancelado.
 */
export type RequerimientoGuardado = RequerimientoMedio & {
  un_id: string;
  lineas: LineaRequerimiento[];
  motivo_cancelacion?: string | null;
  eventos: EventoRequerimiento[];
  created_at: string;
};

/** Cameras, alarms and their repairs. */
export interface MediosTecnologicos {
  elementosMedios: Collection<ElementoCatalogoMedios>;
  mediosTecnologicos: Collection<MedioGuardado>;
  requerimientosMedios: Collection<RequerimientoGuardado>;
  reportesMedios: Collection<ReporteCampo>;
}

/**
 * Make and model are kept as pairs so that one draw yields two that belong together. A system
 * missing here gets both blank, and one missing in PREFIJOS gets the prefix EQ.
 */
const MARCAS: Readonly<Record<string, readonly (readonly [marca: string, modelo: string])[]>> = {
  cctv: [
    ['Visor Andino', 'VA-2420'],
    ['Óptima', 'OP-5 PRO'],
  ],
  alarma: [['Centinela', 'C-1864']],
  control_acceso: [['Llavero', 'LL-200']],
  domotica: [['Casa Clara', 'CC-10']],
  incendio: [['Humosa', 'H-300']],
  perimetral: [['Lindero', 'LD-8']],
};
const PREFIJOS: Readonly<Record<string, string>> = {
  cctv: 'CAM',
  alarma: 'ALA',
  control_acceso: 'ACC',
  domotica: 'DOM',
  incendio: 'INC',
  perimetral: 'PER',
};
const LUGARES = [
  'Portería principal',
  'Pasillo de bodega',
  'Parqueadero nivel 1',
  'Sótano',
  'Recepción',
  'Costado norte',
  'Cuarto técnico',
];
/**
 * Taken from the catalogue, so that the states of seeded assets exist there.
 */
const ESTADOS = CODIGOS_MEDIOS.estados_equipo.map(({ code }) => code);
const TECNICOS = ['Redes y Cámaras del Valle SAS', 'Jhon Fredy Caicedo', 'Electroseguridad Pacífico Ltda'];
/**
 * Diagnosis and repair are paired, so a line does not describe the repair of another fault.
 */
const HALLAZGOS = [
  ['Pérdida intermitente de señal por deterioro del conector.', 'Se reemplaza conector, se verifica alimentación y señal.'],
  ['Lente sucio y carcasa con humedad.', 'Se limpia, se seca y se sella la carcasa.'],
  ['Batería de respaldo agotada.', 'Se cambia la batería y se prueba el corte de energía.'],
] as const;

/** Days until the next maintenance, one after another: overdue, due today and tomorrow, soon, later. */
const FALTAN = [40, 0, 120, -12, 75, 60, 1, 6, 95, -1, 12, 30];

function seedMedios(
  {
    unidades,
    now,
    fotos: {
      equipo: [camara],
    },
  }: Around,
  elementos: readonly ElementoCatalogoMedios[],
): MedioGuardado[] {
  const chance = new Chance('medios');
  const sedes = unidades.filter(({ estado }) => estado === 'activa').slice(0, 18);
  // Sites get four to eight assets in turn, 105 in all when eighteen are active.
  return sedes.flatMap((sede, turn) =>
    Array.from({ length: 4 + (turn % 5) }, (_, place): MedioGuardado => {
      // A number for spreading the variations, not an identifier: turn 4, place 7 and turn 5,
      // place 0 both give 35.
      const index = turn * 7 + place;
      // The first three of a site are cameras, whatever else is drawn, so the catalogue needs at
      // least one cctv element.
      const elemento = chance.pick(place < 3 ? elementos.filter(({ sistema }) => sistema === 'cctv') : elementos);
      const { sistema } = elemento;
      const [marca, modelo] = chance.pick(MARCAS[sistema] ?? [['', '']]);
      // An interval of 0 together with no last maintenance stands for an asset without a cycle.
      const sinCiclo = index % 6 === 5;
      const intervalo = sinCiclo ? 0 : chance.pick([90, 180]);
      // Worked backwards from the wanted due date: with an interval of 90 and -12 days to go, the
      // last maintenance was 102 days ago and the next is twelve days overdue.
      const hace = intervalo - (FALTAN[index % FALTAN.length] ?? 0);
      const deTercero = index % 8 === 3;
      // At least 400 days back, while the last maintenance is at most 180 + 12 = 192 days old, so
      // it cannot come before the installation.
      const instalado = dayFrom(now, -chance.whole(400, 1500));
      // The number in codigo is the place within the site, counted across systems, so CAM-03 may
      // be followed by ALA-04 and other sites start again at 01. An asset whose installation day
      // alone counts has no last maintenance.
      return {
        _id: chance.id(),
        un_id: sede._id,
        ubicacion: LUGARES[index % LUGARES.length],
        sistema,
        tipo_elemento: elemento.code,
        codigo: index % 11 === 7 ? '' : `${PREFIJOS[sistema] ?? 'EQ'}-${String(place + 1).padStart(2, '0')}`,
        marca,
        modelo,
        serial: `${chance.whole(100_000_000, 999_999_999)}${chance.whole(100_000, 999_999)}`,
        propiedad: deTercero ? 'tercero' : 'propio',
        ...(deTercero && { propietario_nombre: 'Propiedad Horizontal', propietario_doc_tipo: 'NIT', propietario_doc_numero: '900123456' }),
        // Some are so new that only the day of installation counts.
        fecha_instalacion: index % 9 === 2 ? dayFrom(now, -hace) : instalado,
        garantia_hasta: dayFrom(now, chance.whole(-300, 500)),
        estado: chance.percent(62) ? 'operativo' : ESTADOS[index % ESTADOS.length],
        mantenimiento_intervalo_dias: intervalo,
        ultimo_mantenimiento_fecha: sinCiclo || index % 9 === 2 ? null : dayFrom(now, -hace),
        observaciones: index % 7 === 1 ? 'La escalera está en el cuarto técnico.' : '',
        fotos: camara && sistema === 'cctv' && index % 3 === 0 ? [{ url: camara }] : [],
        created_at: instalado,
      };
    }),
  );
}

/** How the requirements stand, one after another, so that each state is there. */
const CAMINO = [
  ...['cerrado', 'cerrado', 'pendiente', 'cerrado', 'programado', 'en_proceso'],
  ...['pendiente_repuesto', 'cerrado', 'finalizado', 'cerrado', 'pendiente_cotizacion', 'cancelado'],
];
/**
 * Six rounds of the twelve states, four days apart, which reach back 288 days. The acta left out
 * below is at COUNT - 3, index 69, whose state is cerrado; another COUNT can move that exception
 * to a state that has no acta anyway.
 */
const COUNT = 72;

function seedRequerimientos(
  medios: readonly MedioGuardado[],
  around: Around,
  nombre: (medio: MedioGuardado) => string,
): RequerimientoGuardado[] {
  const chance = new Chance('requerimientos-medios');
  const { now, archivo, empleados } = around;
  const [camara] = around.fotos.equipo;
  const [interno] = empleados.filter(({ estado }) => estado === 'activo');
  // Taken from the assets and not from the units, so a site in this list has at least one asset
  // and the remainder by aqui.length further down is defined.
  const sedes = [...new Set(medios.map(({ un_id }) => un_id))];
  if (!sedes.length) return [];
  return Array.from({ length: COUNT }, (_, index): RequerimientoGuardado => {
    const estado = CAMINO[index % CAMINO.length] ?? 'cerrado';
    const un_id = sedes[index % sedes.length] ?? '';
    // Work was done in these two states; they alone get activities, a result, an execution date
    // and photos.
    const hechos = ['cerrado', 'finalizado'].includes(estado);
    // The last ones are of these days.
    const dias = (COUNT - index) * 4;
    const aqui = medios.filter((medio) => medio.un_id === un_id);
    const desde = index % aqui.length;
    // One to three neighbouring assets, starting further along as index grows. The slice stops at
    // the end of the list: for index 23 at a site with four assets it starts at the last one and
    // yields a single line instead of three.
    const lineas = aqui.slice(desde, desde + 1 + (index % 3)).map((medio): LineaRequerimiento => {
      const [diagnostico, trabajo] = chance.pick(HALLAZGOS);
      const resultado = chance.percent(80) ? 'operativo' : 'operativo_con_observaciones';
      // A diagnosis is already there while work is in progress, but the repair and its result wait
      // until it is done.
      return {
        ...copias(medio, nombre(medio)),
        actividades: hechos ? ['verificacion', chance.pick(['preventivo', 'correctivo'])] : [],
        diagnostico: hechos || estado === 'en_proceso' ? diagnostico : '',
        trabajo_realizado: hechos ? trabajo : '',
        resultado: hechos ? resultado : null,
        repuestos: hechos && chance.percent(40) ? [{ elemento: 'Conector BNC', cantidad: 2, unidad: 'unidad', observacion: '' }] : [],
      };
    });
    // One in four is done by the first active employee; without any, outside technicians do them
    // all.
    const deCasa = !!interno && index % 4 === 1;
    const creado = hoursFrom(now, -dias * 24);
    // The dates follow from dias: index 69 was requested 12 days ago, carried out 10 days ago and
    // closed 9 days ago. Scheduled ones lie 2 to 10 days ahead. One in seventeen is left without
    // lines.
    return {
      _id: chance.id(),
      consecutivo: `MT-${String(index + 1).padStart(5, '0')}`,
      un_id,
      origen: chance.pick(['oficina', 'oficina', 'reporte_campo', 'cliente']),
      fecha_solicitud: creado,
      fecha_programada: estado === 'pendiente' ? null : dayFrom(now, estado === 'programado' ? 2 + (index % 9) : 2 - dias),
      fecha_ejecucion: hechos ? dayFrom(now, 2 - dias) : null,
      fecha_cierre: estado === 'cerrado' ? hoursFrom(now, (3 - dias) * 24) : null,
      descripcion: chance.pick([
        'Mantenimiento preventivo del trimestre.',
        'Pérdida de video en el pasillo de bodega.',
        'El cliente pide revisión.',
      ]),
      tecnico_tipo: deCasa ? 'interno' : 'externo',
      tecnico_employee_id: deCasa ? interno._id : null,
      tecnico_nombre: deCasa ? capitalizePersonName(`${interno.nombres} ${interno.apellidos}`) : chance.pick(TECNICOS),
      tecnico_doc_tipo: deCasa ? 'CC' : 'NIT',
      tecnico_doc_numero: deCasa ? interno.cedula : '900765432',
      observaciones: '',
      lineas: index % 17 === 2 ? [] : lineas,
      fotos: hechos && camara ? [{ url: camara, momento: 'despues' }] : [],
      estado,
      ...(estado === 'cancelado' && { motivo_cancelacion: 'El cliente cambió el equipo.' }),
      // Of one the acta could not be made.
      acta_url: estado === 'cerrado' && index !== COUNT - 3 ? archivo : null,
      eventos: [{ estado: 'pendiente', en: creado, por_nombre: 'Héctor Fabio Arboleda Mina' }],
      created_at: creado,
    };
  });
}

function seedReportes(medios: readonly MedioGuardado[], around: Around, nombre: (medio: MedioGuardado) => string): ReporteCampo[] {
  const chance = new Chance('reportes-medios');
  const { now, empleados } = around;
  const { novedad: fotos } = around.fotos;
  const supervisores = empleados.filter(({ estado }) => estado === 'activo').slice(0, 8);
  const sedes = [...new Set(medios.map(({ un_id }) => un_id))];
  if (!sedes.length) return [];
  return Array.from({ length: 34 }, (_, index): ReporteCampo => {
    // Reports run from newest to oldest, so the seven pending ones are the latest: index 0 is 3
    // hours old and index 33 is 630, about 26 days.
    const estado = index < 7 ? 'pendiente' : index % 5 === 0 ? 'descartado' : 'gestionado';
    const un_id = sedes[(index * 3) % sedes.length] ?? '';
    // Undefined when nobody is active, which is why the fields below allow for it.
    const quien = supervisores[index % supervisores.length];
    const items = medios
      .filter((medio) => medio.un_id === un_id)
      .slice(0, 1 + (index % 3))
      .map((medio, place): ItemReporteCampo => {
        const ausente = (index + place) % 4 === 3;
        // The second item of a report has no cause, and photos go with the first one if there are
        // any.
        return {
          _id: chance.id(),
          ...copias(medio, nombre(medio)),
          tipo: ausente ? 'ausencia' : 'averia',
          causa: place === 1 ? null : ausente ? 'traslado' : chance.pick(['sin_imagen', 'sin_energia', 'golpe']),
          descripcion: ausente ? 'En la ronda de la noche ya no estaba.' : 'No da imagen desde ayer en la tarde.',
          fotos: fotos.length && place === 0 ? [fotos[index % fotos.length] ?? ''] : [],
        };
      });
    return {
      _id: chance.id(),
      un_id,
      fecha: hoursFrom(now, -(index * 19 + 3)),
      supervisor_employee_id: quien?._id,
      supervisor_nombre: quien && capitalizePersonName(`${quien.nombres} ${quien.apellidos}`),
      items,
      observaciones: index % 3 === 0 ? 'El administrador ya está enterado.' : '',
      estado,
      ...(estado !== 'pendiente' && { gestionado_por_nombre: 'Héctor Fabio Arboleda Mina' }),
      ...(estado === 'descartado' && { nota_gestion: 'El cliente la retiró por la obra de la fachada.' }),
    };
  });
}

/** What lines and reports show of an asset, as it was when they were written. */
export const copias = ({ _id, codigo, sistema, ubicacion }: MedioGuardado, nombre: string) => ({
  medio_id: _id,
  medio_codigo: codigo,
  medio_sistema: sistema,
  medio_tipo_label: nombre,
  medio_ubicacion: ubicacion,
});

/** Assets of eighteen sites, the work of ten months, and what supervisors reported lately. */
export function seedMediosTecnologicos(around: Around): MediosTecnologicos {
  const elementosMedios = seedElementosMedios();
  const elementos = elementosMedios.all();
  // System and code must both match; an element not in the catalogue shows its bare code.
  const nombre = ({ sistema, tipo_elemento }: MedioGuardado): string =>
    elementos.find((elemento) => elemento.sistema === sistema && elemento.code === tipo_elemento)?.label ?? tipo_elemento;
  // Kept so that the three collections hold parts of the same run. Separate runs would leave the
  // passes below working on objects that the other collections do not hold.
  let made: { medios: MedioGuardado[]; requerimientos: RequerimientoGuardado[]; reportes: ReporteCampo[] } | undefined;
  const make = (): NonNullable<typeof made> => {
    if (made) return made;
    const medios = seedMedios(around, elementos);
    const requerimientos = seedRequerimientos(medios, around, nombre);
    const reportes = seedReportes(medios, around, nombre);
    abrirDesdeReportes(reportes, requerimientos);
    dejarComoSeCerro(medios, requerimientos);
    // Stored after both passes, so whichever collection asks first, the others receive the linked
    // and updated objects.
    return (made = { medios, requerimientos, reportes });
  };
  return {
    elementosMedios,
    mediosTecnologicos: new Collection(() => make().medios),
    requerimientosMedios: new Collection(() => make().requerimientos),
    reportesMedios: new Collection(() => make().reportes),
  };
}

/** Each handled report leads to a requirement of its site. */
function abrirDesdeReportes(reportes: readonly ReporteCampo[], requerimientos: readonly RequerimientoGuardado[]): void {
  for (const reporte of reportes) {
    if (reporte.estado !== 'gestionado') continue;
    // The first requirement at the site that came from a field report is taken, so several reports
    // can lead to the same one. Where there is none the list stays empty; pending and discarded
    // reports get no list.
    const abierto = requerimientos.find(({ un_id, origen }) => un_id === reporte.un_id && origen === 'reporte_campo');
    reporte.requerimiento_ids = abierto ? [abierto._id] : [];
  }
}

/** No asset is older in the inventory than its last acta says. */
function dejarComoSeCerro(medios: readonly MedioGuardado[], requerimientos: readonly RequerimientoGuardado[]): void {
  // Requirements run from oldest to newest, so when several closed ones touch an asset the latest
  // decides. Finished but not closed work does not count.
  for (const { estado, lineas, fecha_ejecucion } of requerimientos) {
    if (estado !== 'cerrado') continue;
    for (const { medio_id, resultado } of lineas) {
      const medio = medios.find(({ _id }) => _id === medio_id);
      // Assets without a last maintenance are left as they are, and so are those maintained after
      // this work; on the same day the requirement wins.
      if (!medio?.ultimo_mantenimiento_fecha || (fecha_ejecucion ?? '') < medio.ultimo_mantenimiento_fecha) continue;
      // An asset last maintained 100 days ago whose requirement was carried out 58 days ago moves
      // to 58, and with an interval of 90 it is then due in 32 days instead of ten overdue. The
      // state stays if the result maps to none.
      Object.assign(medio, { ultimo_mantenimiento_fecha: fecha_ejecucion, estado: estadoSegunResultado(resultado) ?? medio.estado });
    }
  }
}
