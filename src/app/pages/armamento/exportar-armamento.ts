/*
 * Turns weapons and actas into spreadsheet rows and downloads them. Two column lists describe the
 * sheets: a column either names a field or has a formatter that derives its text from the whole
 * row, with small helpers for words, sites, weapon lines and signatures. The two export functions
 * at the end join such a list with a page-by-page query and pass both to exportList. References
 * may be embedded records or bare ids, and a bare id gives no name or detail, so the query decides
 * how full the cells are.
 */
import type { Empleado } from '@company/empleado';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { ListAnswer, Query } from '@core/api/api-service';
import { dayDmy } from '@core/days/days';
import { capitalizeUnitName } from '@core/names/capitalize';
import { fullNameOf, recordOf, Ref } from '@core/names/references';
import { sumOf } from '@core/names/words';
import { exportList } from '@core/spreadsheets/export-list';
import { datedName, formatDateTimeDmy, SheetColumn } from '@core/spreadsheets/export-workbook';
import { Observable } from 'rxjs';
import { diaPermiso, TIPOS_PERMISO } from './arma';
import type { Arma } from './arma';
import type { ArmaAsignacion, FirmaAsignacion, LineaArma, RolFirmante } from './asignacion';

/** The quick filters of the inventory in one parameter. */
export type EstadoCalculado = 'ok' | 'por_vencer' | 'vencida' | 'baja';
type Lists<Row> = (query: Query) => Observable<ListAnswer<Row>>;
type Words = Readonly<Record<string, string>>;

/**
 * The same cap for both exports, handed to exportList.
 */
const MOST = 20_000;

/* The files have words of their own, on which other sheets of the company rely. */
const CLASES: Words = {
  revolver: 'Revólver',
  pistola: 'Pistola',
  escopeta: 'Escopeta',
  subametralladora: 'Subametralladora',
  fusil: 'Fusil',
  traumatica: 'Traumática',
  gas_pimienta: 'Gas pimienta',
  tonfa: 'Tonfa',
  baston_tactico: 'Bastón táctico',
  taser: 'Taser',
  machete: 'Machete',
  peinilla: 'Peinilla',
  garrote: 'Garrote',
  esposas: 'Esposas',
  linterna_tactica: 'Linterna táctica',
};
const ESTADOS: Words = { disponible: 'Disponible', asignada: 'Asignada', baja: 'De baja' };
const TIPOS: Words = { entrega: 'Entrega', devolucion: 'Devolución' };
const ESTADOS_ACTA: Words = { borrador: 'Borrador', firmas_pendientes: 'Firmas pendientes', firmada: 'Firmada', anulada: 'Anulada' };

/**
 * A code without an entry is written as it came, so a new state shows up raw instead of leaving a
 * blank: 'baja' becomes "De baja", 'aprobacion_pendiente' stays. Null, undefined and empty text
 * give an empty cell.
 */
const wordFor = (words: Words, value: string | null | undefined): string => (value ? (words[value] ?? value) : '');
/**
 * Empty parts are dropped before joining, so no separator is left dangling.
 */
const joined = (texts: readonly (string | null | undefined)[], between: string): string => texts.filter(Boolean).join(between);
const unidad = (ref: Ref<UnidadNegocio>): string => capitalizeUnitName(recordOf(ref)?.nombre);

function ubicacion({ ubicacion_tipo, ubicacion_un_id, ubicacion_centro_costo }: Arma): string {
  // A site that is only a bare id still shows "UN", so the cell tells the kind of place even when
  // the name is unknown.
  if ((ubicacion_tipo as string) === 'un') return recordOf(ubicacion_un_id) ? `UN: ${unidad(ubicacion_un_id)}` : 'UN';
  // With a cost centre it reads "Armerillo · " and the centre; without one, just "Armerillo".
  if ((ubicacion_tipo as string) === 'armerillo') return joined(['Armerillo', ubicacion_centro_costo], ' · ');
  return '';
}

/**
 * Some keys, such as fotos_urls and permisos_urls, only name the column: their formatters read
 * fotos and adjuntos_permiso, the same lists that the count columns use. A missing list counts as
 * 0. The labels are part of what other sheets rely on, so changing one is not just a matter of
 * looks.
 */
export const COLUMNAS_ARMAS: readonly SheetColumn<Arma>[] = [
  { key: 'clase', label: 'Clase', width: 18, formatter: ({ clase }) => wordFor(CLASES, clase) },
  { key: 'marca', label: 'Marca', width: 20 },
  { key: 'serie', label: 'Serie', width: 22 },
  { key: 'calibre', label: 'Calibre', width: 14 },
  { key: 'capacidad_carga', label: 'Capacidad', width: 12 },
  { key: 'tipo_permiso', label: 'Tipo permiso', width: 14, formatter: ({ tipo_permiso }) => wordFor(TIPOS_PERMISO, tipo_permiso) },
  { key: 'numero_permiso', label: 'N° permiso', width: 22 },
  { key: 'vencimiento', label: 'Vencimiento permiso', width: 18, formatter: ({ vencimiento }) => dayDmy(diaPermiso(vencimiento)) },
  { key: 'estado', label: 'Estado', width: 14, formatter: ({ estado }) => wordFor(ESTADOS, estado) },
  { key: 'ubicacion_tipo', label: 'Ubicación', width: 32, formatter: ubicacion },
  { key: 'ubicacion_un_id', label: 'UN actual', width: 28, formatter: ({ ubicacion_un_id }) => unidad(ubicacion_un_id) },
  { key: 'ubicacion_centro_costo', label: 'Centro de costo (armerillo)', width: 26 },
  { key: 'notas', label: 'Notas', width: 40 },
  { key: 'fotos', label: '# Fotos', width: 10, formatter: ({ fotos }) => fotos?.length ?? 0 },
  { key: 'fotos_urls', label: 'URLs fotos', width: 40, formatter: ({ fotos }) => fotos?.join(' ') },
  { key: 'adjuntos_permiso', label: '# Permisos', width: 12, formatter: ({ adjuntos_permiso }) => adjuntos_permiso?.length ?? 0 },
  { key: 'permisos_urls', label: 'URLs permisos', width: 40, formatter: ({ adjuntos_permiso }) => adjuntos_permiso?.join(' ') },
  { key: 'created_at', label: 'Registrada', width: 18, formatter: ({ created_at }) => formatDateTimeDmy(created_at) },
  { key: 'updated_at', label: 'Última edición', width: 18, formatter: ({ updated_at }) => formatDateTimeDmy(updated_at) },
];

/**
 * Accepts an acta without weapons and gives an empty list, so the count, detail and total columns
 * need no check of their own.
 */
const lineas = ({ armas }: Partial<ArmaAsignacion>): LineaArma[] => armas ?? [];
/**
 * Receivers known only by id are left out, here and so in both receiver columns.
 */
const reciben = ({ recibe_employees }: Partial<ArmaAsignacion>): Empleado[] =>
  (recibe_employees ?? []).flatMap((ref) => recordOf(ref) ?? []);

/** "Córdova serie PI10037A cal 9 mm · 15 mun" */
function armaTexto({ arma_id, municion_cantidad }: LineaArma): string {
  // A weapon known only by id gives an empty text, which joined() then drops from the detail cell.
  // It still counts in "# Armas" and its rounds in "Munición total", so the detail may list fewer
  // weapons than the number says.
  const arma = recordOf(arma_id);
  if (!arma) return '';
  const { marca, serie, calibre } = arma;
  // The words "serie" and "cal" come only with a value behind them. Llama, L1, 38 and 6 rounds
  // give "Llama serie L1 cal 38 · 6 mun"; Vigía, T1, no calibre and 0 rounds give "Vigía serie
  // T1".
  const texto = joined([marca, serie && `serie ${serie}`, calibre && `cal ${calibre}`], ' ');
  return municion_cantidad && municion_cantidad > 0 ? `${texto} · ${municion_cantidad} mun` : texto;
}

/** The first of those who signed in that role, also where there are several. */
const firma = ({ firmas }: Partial<ArmaAsignacion>, rol: RolFirmante): FirmaAsignacion | undefined =>
  firmas?.find((one) => one.rol === rol);

/**
 * One row per acta, however many people or weapons it has: those are folded into single cells with
 * " | " between them. Keys such as entrega, recibe or municion name columns whose values come from
 * their formatters.
 */
export const COLUMNAS_ASIGNACIONES: readonly SheetColumn<ArmaAsignacion>[] = [
  { key: 'consecutivo', label: 'Consecutivo', width: 14 },
  { key: 'tipo', label: 'Tipo', width: 14, formatter: ({ tipo }) => wordFor(TIPOS, tipo) },
  { key: 'estado', label: 'Estado', width: 18, formatter: ({ estado }) => wordFor(ESTADOS_ACTA, estado) },
  { key: 'un_id', label: 'Unidad de Negocio', width: 30, formatter: ({ un_id }) => unidad(un_id) },
  { key: 'entrega', label: 'Entrega (supervisor)', width: 26, formatter: (acta) => fullNameOf(acta.entrega_employee_id, '') },
  { key: 'entrega_cedula', label: 'Cédula entrega', width: 14, formatter: (acta) => recordOf(acta.entrega_employee_id)?.cedula },
  {
    key: 'recibe',
    label: 'Recibe (empleados)',
    width: 36,
    formatter: (acta) =>
      joined(
        reciben(acta).map((persona) => fullNameOf(persona, '')),
        ' | ',
      ),
  },
  {
    key: 'recibe_cedulas',
    label: 'Cédulas recibe',
    width: 22,
    // A receiver without a cédula is skipped, so the position in this cell need not match the
    // position in the cell of names.
    formatter: (acta) =>
      joined(
        reciben(acta).map(({ cedula }) => cedula),
        ' | ',
      ),
  },
  { key: 'armas', label: '# Armas', width: 10, formatter: (acta) => lineas(acta).length },
  {
    key: 'armas_detalle',
    label: 'Armas (marca · serie · calibre · munición)',
    width: 50,
    formatter: (acta) => joined(lineas(acta).map(armaTexto), ' | '),
  },
  {
    key: 'municion',
    label: 'Munición total',
    width: 14,
    // Adds the rounds of all lines, including weapons whose record is not embedded.
    formatter: (acta) => sumOf(lineas(acta).map(({ municion_cantidad }) => municion_cantidad)),
  },
  { key: 'firma_entrega', label: 'Firma entrega URL', width: 30, formatter: (acta) => firma(acta, 'entrega')?.firma_url },
  {
    key: 'firmada_entrega',
    label: 'Firmada (entrega)',
    width: 18,
    formatter: (acta) => formatDateTimeDmy(firma(acta, 'entrega')?.firmada_en),
  },
  { key: 'firma_recibe', label: 'Firma recibe URL', width: 30, formatter: (acta) => firma(acta, 'recibe')?.firma_url },
  {
    key: 'firmada_recibe',
    label: 'Firmada (recibe)',
    width: 18,
    formatter: (acta) => formatDateTimeDmy(firma(acta, 'recibe')?.firmada_en),
  },
  {
    key: 'aceptar_sin_firmas',
    label: 'Sin firmas (devolución)',
    width: 14,
    // A missing value reads "No", which therefore also stands in deliveries that don't carry the
    // flag.
    formatter: ({ aceptar_sin_firmas }) => (aceptar_sin_firmas ? 'Sí' : 'No'),
  },
  { key: 'observaciones', label: 'Observaciones', width: 40 },
  { key: 'acta_url', label: 'Acta PDF', width: 30 },
  { key: 'acta_generada_en', label: 'Acta generada', width: 18, formatter: ({ acta_generada_en }) => formatDateTimeDmy(acta_generada_en) },
  { key: 'created_at', label: 'Creada', width: 18, formatter: ({ created_at }) => formatDateTimeDmy(created_at) },
  { key: '_id', label: 'ID', width: 28 },
];

/** Downloads every weapon that the criteria match; gives their number. */
export const exportarArmas = (list: Lists<Arma>, criteria: Query & { estado_calc: EstadoCalculado | undefined }): Promise<number> =>
  exportList({
    file: datedName('armamento'),
    sheet: 'Inventario',
    columns: COLUMNAS_ARMAS,
    // The criteria are spread last, so a criterion with the same name as a paging field would
    // replace it and every page would ask for the same rows. They must not carry paging fields.
    rows: (page) => list({ ...page, ...criteria }),
    cap: MOST,
  });

/** Downloads every delivery and return that the criteria match; gives their number. */
export const exportarAsignaciones = (list: Lists<ArmaAsignacion>, criteria: Query): Promise<number> =>
  exportList({
    file: datedName('armamento-asignaciones'),
    sheet: 'Asignaciones',
    columns: COLUMNAS_ASIGNACIONES,
    // Runs once per page with the same criteria; list is called as a plain function, so a method
    // that needs its object has to be bound by the caller.
    rows: (page) => list({ ...page, ...criteria }),
    cap: MOST,
  });
