import type { Empleado } from '@company/empleado';
import type { ConfigFirma, DocumentoFirma, EstadoFirma, SolicitudFirma } from '@pages/firma-electronica/solicitud-firma';
import { Collection } from '../core/collection';
import { samplePdf } from '../core/sample-pdf';
import { Chance } from './chance';
import { newCode } from './codigos';
import type { Around } from './company';
import { hoursFrom } from './days';
import { cargoDe } from './employees';
import { nombrePropio } from './names';
import { NIT } from './nit';

/** A code that counts as the worker's hand until it is used, replaced or too old. */
export interface CodigoDeFirma {
  digitos: string;
  hasta: string;
}

/** Which record of another area a document comes from. */
export interface OrigenFirma {
  area: 'retiros' | 'disciplinario';
  id: string;
  documento: string;
}

/** As the backend keeps it: with what opens it and what signs it. A link that is too old makes it "vencido" by itself. */
export interface FirmaGuardada extends Omit<SolicitudFirma, 'estado'> {
  employee_id: string;
  cargo: string;
  /** Typed for this sending; without one it goes to the address in the worker's file. */
  correo_propio?: string;
  estado: 'pendiente' | 'firmado' | 'anulado';
  token: string;
  /** Of links that a newer one replaced. */
  tokens_viejos: string[];
  codigos: { correo?: CodigoDeFirma; presencial?: CodigoDeFirma };
  metodo?: string;
  origen?: OrigenFirma;
}

export interface Firmas {
  firmas: Collection<FirmaGuardada>;
  configFirma: Collection<{ _id: string; dias: number; minutos: number } & Omit<ConfigFirma, 'dias' | 'minutos'>>;
}

export const CONFIG_FIRMA = 'firma';

/** Nobody has to tell that a link grew too old. */
export const estadoFirma = ({ estado, expira }: Pick<FirmaGuardada, 'estado' | 'expira'>): EstadoFirma =>
  estado === 'pendiente' && Date.parse(expira) < Date.now() ? 'vencido' : estado;

/** The kinds of documents that can be signed, in the order of the choice. */
export const TIPOS_DOCUMENTO_FIRMA = {
  contrato: 'Contrato de trabajo',
  otrosi: 'Otrosí',
  acuerdo: 'Acuerdo de confidencialidad',
  carta_retiro: 'Comunicación de retiro',
  paz_y_salvo: 'Paz y salvo',
  disciplinario: 'Documento disciplinario',
  otro: 'Otro documento',
} as const;

/** How the worker proved to be the one who signs. */
export const METODOS_FIRMA = {
  correo: 'Firma dibujada y código enviado al correo',
  presencial: 'Firma dibujada y código entregado en persona',
} as const;

/** With these the screens for workers can be tried at once. */
export const ENLACES_FIRMA = {
  pendiente: 'muestra-para-firmar-en-la-consola-demo',
  firmado: 'muestra-ya-firmada-en-la-consola-demo',
  vencido: 'muestra-vencida-en-la-consola-demostracion',
} as const;
export const CODIGO_MUESTRA = 'ZDVA-2026';

const PAQUETES: readonly (readonly (readonly [tipo: keyof typeof TIPOS_DOCUMENTO_FIRMA, nombre: string])[])[] = [
  [
    ['contrato', 'Contrato de trabajo por obra o labor'],
    ['acuerdo', 'Acuerdo de confidencialidad'],
  ],
  [['otrosi', 'Otrosí n.º 2: cambio de puesto']],
  [
    ['otro', 'Autorización de tratamiento de datos'],
    ['otro', 'Entrega del reglamento interno'],
  ],
  [['otrosi', 'Otrosí: auxilio de rodamiento']],
];

/** Two months of sendings, most of them signed within two days. */
function sembrar({ now, empleados, cargos, files }: Around): FirmaGuardada[] {
  const chance = new Chance('firmas');
  const keep = (nombre: string, ...lineas: readonly string[]): string =>
    files.keep('firmas', samplePdf(nombre, ...lineas), `${nombre}.pdf`).url;
  const working = empleados.filter(({ estado }: Empleado) => estado === 'activo');
  return Array.from({ length: working.length ? 46 : 0 }, (_, index): FirmaGuardada => {
    const empleado = chance.pick(working);
    const enviada = -(2 + index * 29 + chance.whole(0, 20));
    // The newest ones still wait; of the older ones some never were signed.
    const estado = index < 6 || index % 9 === 7 ? 'pendiente' : index % 15 === 8 ? 'anulado' : 'firmado';
    const firmado = estado === 'firmado';
    const correo_propio = index === 0 ? 'trabajador@correo.example' : undefined;
    const trabajador = `${nombrePropio(empleado)}, C.C. ${empleado.cedula}`;
    const documentos = (PAQUETES[index % PAQUETES.length] ?? []).map(([tipo, nombre]): DocumentoFirma => {
      const firma = ['', `Firmado electrónicamente por ${trabajador}`, METODOS_FIRMA.correo];
      return {
        _id: chance.id(),
        tipo,
        nombre,
        url: keep(nombre, trabajador),
        leido: firmado || (index > 0 && chance.percent(40)),
        ...(firmado && {
          firmado_url: keep(`${nombre} (firmado)`, trabajador, ...firma),
          constancia_url: keep(`Constancia ${nombre}`, ...firma),
        }),
      };
    });
    return {
      _id: chance.id(),
      employee_id: empleado._id,
      empleado: nombrePropio(empleado),
      cedula: empleado.cedula,
      cargo: cargoDe({ cargos }, empleado),
      // Some have no mailbox: they get their link by hand.
      correo: correo_propio ?? empleado.email ?? '',
      correo_propio,
      documentos,
      estado,
      created_at: hoursFrom(now, enviada),
      creado_por: 'Claudia Patricia Ospina Salazar',
      expira: hoursFrom(now, enviada + 8 * 24),
      ...(firmado ? { firmado_at: hoursFrom(now, enviada + chance.whole(1, 47)), metodo: METODOS_FIRMA.correo } : {}),
      codigo: `${newCode(4, chance)}-${newCode(4, chance)}`,
      token: `muestra-${newCode(32, chance)}`,
      tokens_viejos: [],
      codigos: {},
    };
  });
}

export function seedFirmas(around: Around): Firmas {
  const isLate = ({ estado, expira }: FirmaGuardada): boolean => estado === 'pendiente' && Date.parse(expira) < around.now.getTime();
  return {
    firmas: new Collection(() => {
      const firmas = sembrar(around);
      const [firmada, vencida] = [firmas.find(({ estado }) => estado === 'firmado'), firmas.find(isLate)];
      return firmas.map((firma, index) => {
        if (index === 0) return { ...firma, token: ENLACES_FIRMA.pendiente };
        if (firma === vencida) return { ...firma, token: ENLACES_FIRMA.vencido };
        return firma === firmada ? { ...firma, token: ENLACES_FIRMA.firmado, codigo: CODIGO_MUESTRA } : firma;
      });
    }),
    configFirma: new Collection([{ _id: CONFIG_FIRMA, empresa: 'Marovia Ltda', nit: NIT, dias: 8, minutos: 15 }]),
  };
}
