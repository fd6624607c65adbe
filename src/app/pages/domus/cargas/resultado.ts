/*
 * Describes the answers to a load of units or of people and turns them into the lines and the
 * closing total that are shown. Both builders work alike: they take the counts out of the answer,
 * write one candidate line for each, and let lineas drop those that came to nothing. The words for
 * units come from the organisation, so the same answer reads differently from one kind to another.
 */
import { counted } from '@core/names/words';
import { DomusEmpresa, palabrasDe } from '../empresa-domus';

/*
 * What the backend answers to a load, and the lines that tell it.
 */

export interface ResultadoUnidades {
  /**
   * Missing and 0 differ here: missing is told as CARGADO, 0 as a count of 0.
   */
  creadas?: number;
  reactivadas?: number;
  repetidas?: number;
  desactivadas?: number;
  personas_sin_unidad?: number;
  sin_cupo?: number;
  /**
   * Shown as details of the line for sin_cupo, so they don't appear when that count is 0 or
   * missing.
   */
  no_cargadas?: string[];
  tope?: number;
  /**
   * Decides whether there is a total at all: without it the text is empty, and the dialog leaves
   * the closing line out.
   */
  unidades_ahora?: number;
  disponibles?: number;
}

export interface ResultadoPersonas {
  creadas?: number;
  unidades_creadas?: number;
  ya_estaban?: number;
  /**
   * Told only as an addition to the line for ya_estaban, never alone.
   */
  inmuebles_sumados?: number;
  filas_agrupadas?: number;
  retiradas?: number;
  /**
   * Counts rows of the file, not people.
   */
  descartadas?: number;
  /**
   * Gives the details only; whether the line appears, and with what figure, depends on the total
   * below.
   */
  rechazadas_unidad_llena?: { nombre: string; unidad: string }[];
  rechazadas_unidad_llena_total?: number;
  tope_personas_por_unidad?: number;
  rechazadas_sin_unidad_total?: number;
  tope_unidades?: number;
  /**
   * These people did enter, only without their address, which is why their line is a warning and
   * not a problem.
   */
  correos_invalidos?: { nombre: string; correo: string }[];
  correos_invalidos_total?: number;
  /** People who can be sent their welcome. */
  con_correo?: number;
  /**
   * Whom the welcome is sent to; the count above only announces how many.
   */
  con_correo_ids?: string[];
  unidades_ahora?: number;
  unidades_disponibles?: number;
}

/** Belongs to the organisation that was loaded, whichever is open by then. */
export interface ResultadoCarga {
  /**
   * Kept with the answer because the wording and the welcome mail need it after the user may have
   * moved to another organisation.
   */
  de: DomusEmpresa;
  unidades?: ResultadoUnidades;
  personas?: ResultadoPersonas;
}

/** One thing that a load did or will do: done, worth knowing, to be looked at, or not possible. */
export interface Linea {
  tono: 'hecho' | 'nota' | 'aviso' | 'problema';
  /**
   * Also the key by which LineasCarga tracks the line and the label of its details, so two lines
   * of one list should not read the same.
   */
  texto: string;
  detalles?: string[];
  /** More details than are shown. */
  mas?: number;
}

/**
 * The builders need no more than what palabrasDe takes to choose the words.
 */
type De = Pick<DomusEmpresa, 'segmento'> | null | undefined;

/** Said where the answer doesn't count: "0" would read as if nothing had come of it. */
const CARGADO = 'El archivo quedó cargado.';

/** Only what happened is told. */
export const lineas = (entries: readonly (Linea | false | undefined | 0)[]): Linea[] => entries.filter((entry): entry is Linea => !!entry);

export function lineasDeUnidades(resultado: ResultadoUnidades, empresa: De): { lineas: Linea[]; total: string } {
  const { unidades, conjunto } = palabrasDe(empresa);
  // With 0 as the default, a missing count and a count of 0 end alike: 0 && {...} yields 0, which
  // lineas filters out. creadas gets no default, so that its first line can tell the two apart.
  const { creadas, reactivadas = 0, repetidas = 0, desactivadas = 0, personas_sin_unidad = 0, sin_cupo = 0, no_cargadas } = resultado;
  // The figures are told as they come, not worked out here: 120 now, a tope of 500 and 380
  // disponibles read 'Quedan 120 de 500 · caben 380 más.'
  const { tope = 0, unidades_ahora, disponibles = 0 } = resultado;
  return {
    lineas: lineas([
      { tono: 'hecho', texto: creadas === undefined ? CARGADO : `Se crearon ${creadas} ${unidades.toLowerCase()}.` },
      reactivadas && { tono: 'nota', texto: `${reactivadas} volvieron a la lista.` },
      repetidas && { tono: 'nota', texto: `${repetidas} ya existían y se saltaron.` },
      desactivadas && { tono: 'aviso', texto: `Se retiraron ${desactivadas} que no venían en el archivo.` },
      personas_sin_unidad && {
        tono: 'aviso',
        texto: `${personas_sin_unidad} personas quedaron sin unidad. No se borró a nadie: puedes reasignarlas desde Usuarios.`,
      },
      sin_cupo && { tono: 'problema', texto: `${sin_cupo} no entraron: el tope son ${tope} por ${conjunto}.`, detalles: no_cargadas },
    ]),
    total: unidades_ahora === undefined ? '' : `Quedan ${unidades_ahora} de ${tope} · caben ${disponibles} más.`,
  };
}

/**
 * The order of the entries is the order on the screen: what was done first, then notes, then what
 * was retired, discarded or kept out, and wrong addresses last.
 */
export function lineasDePersonas(resultado: ResultadoPersonas, empresa: De): { lineas: Linea[]; total: string } {
  const palabras = palabrasDe(empresa);
  const [unidades, unidad] = [palabras.unidades.toLowerCase(), palabras.unidadSingular.toLowerCase()];
  // With ya_estaban 4 and inmuebles_sumados 2, one line tells both; with inmuebles_sumados 0 its
  // second sentence is left out.
  const { creadas, unidades_creadas = 0, ya_estaban = 0, inmuebles_sumados = 0, filas_agrupadas = 0, retiradas = 0 } = resultado;
  const { descartadas = 0, rechazadas_unidad_llena_total: llenas = 0, rechazadas_sin_unidad_total: sinUnidad = 0 } = resultado;
  const { correos_invalidos_total: malos = 0, tope_unidades = 0, unidades_ahora, unidades_disponibles = 0 } = resultado;
  return {
    lineas: lineas([
      { tono: 'hecho', texto: creadas === undefined ? CARGADO : `Se crearon ${creadas} personas.` },
      unidades_creadas && { tono: 'nota', texto: `Se crearon ${unidades_creadas} ${unidades} nuevas.` },
      ya_estaban && {
        tono: 'nota',
        texto: `${ya_estaban} ya estaban cargadas.${inmuebles_sumados ? ` Se les sumaron ${inmuebles_sumados} ${unidades}.` : ''}`,
      },
      filas_agrupadas && {
        tono: 'nota',
        texto: `${counted(filas_agrupadas, 'fila se agrupó', 'filas se agruparon')}: eran la misma persona con varias ${unidades}.`,
      },
      retiradas && { tono: 'aviso', texto: `Se retiraron ${retiradas} personas anteriores.` },
      descartadas && { tono: 'aviso', texto: `${descartadas} filas se descartaron por venir sin nombre o sin documento.` },
      llenas && {
        tono: 'problema',
        texto: `${llenas} no entraron porque su ${unidad} ya tiene ${resultado.tope_personas_por_unidad ?? 0} personas.`,
        detalles: resultado.rechazadas_unidad_llena?.map((una) => `${una.nombre} · ${una.unidad}`),
      },
      sinUnidad && {
        tono: 'problema',
        texto: `${sinUnidad} no entraron porque su ${unidad} no se pudo crear: se llegó al tope de ${tope_unidades}.`,
      },
      malos && {
        tono: 'aviso',
        texto: `${counted(malos, 'correo venía', 'correos venían')} mal escrito${malos === 1 ? '' : 's'} y no se guardaron. Esas personas sí entraron y puedes corregirles el correo desde Usuarios.`,
        detalles: resultado.correos_invalidos?.map(({ nombre, correo }) => `${nombre} · ${correo}`),
      },
    ]),
    total: unidades_ahora === undefined ? '' : `Hay ${unidades_ahora} ${unidades} de ${tope_unidades} · caben ${unidades_disponibles} más.`,
  };
}
