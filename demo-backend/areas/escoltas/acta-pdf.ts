/*
 * Lays out two PDF documents: the record of one escort service and the bill an escort signs for a
 * period. Both read stored data, change none of it and return the promise of a file built from the
 * pdf-parts helpers. The record first gathers reports and positions with seguimientoDe, which
 * enCamino then needs for the distance and the control points. The bill takes its figures from the
 * settlement and the person from the escort's file.
 */
import { groupedNumber, pesos } from '@core/names/words';
import { estadoLiquidacion } from '@pages/escoltas/liquidacion-escolta';
import { ESTADOS_SERVICIO, nombresEsc } from '@pages/escoltas/servicio-escolta';
import type { LiquidacionGuardada, ServicioGuardado } from '../../company/escoltas';
import type { Demo } from '../../core/area';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { amount, mesEnPalabras, pdfDay, pdfFacts, pdfMoment, pdfSignatures, pdfTable, pdfTitle, pdfTotals } from '../../core/pdf-parts';
import { seguimientoDe } from './alarmas';
import { TIPOS } from './servicios';
import { enCamino } from './vistas';

/** The record of a service; the office's own also holds what it cost. */
export function actaDeServicio(demo: Demo, servicio: ServicioGuardado, interno: boolean): Promise<FileAnswer> {
  const seguimiento = seguimientoDe(demo.company, servicio);
  const { km, puntos } = enCamino(servicio, seguimiento);
  const { numero, vehiculo, recibe, escoltas } = servicio;
  // Expenses and notes are for the office: unless interno is set they are dropped here, before the
  // table is built, just as the 'Valor' row is left out of the facts.
  const reportes = seguimiento.reportes.filter(({ tipo }) => interno || (tipo !== 'gasto' && tipo !== 'nota'));
  // A numeric valor is money in a 'gasto' and degrees in other types. A temperature of 4 with the
  // text 'Normal' and no subtipo gives '4 °C · Normal', since empty parts are filtered out before
  // joining.
  const detalle = ({ subtipo, texto, valor, tipo }: (typeof reportes)[number]): string => {
    // Tests the type and not the truth of valor, so that a reading of 0 still shows as '0 °C'.
    // Within this function amount hides the imported helper of the same name.
    const amount = typeof valor !== 'number' ? '' : tipo === 'gasto' ? pesos(valor) : `${valor} °C`;
    return [subtipo, amount, texto].filter(Boolean).join(' · ');
  };
  // Parts with nothing to show are replaced by an empty string, while the 'Valor' row is spread in
  // or left out whole. The departure is the planned one until inicio_at exists. The receiver's
  // signature, if there is one, is read from the demo's files and embedded as base64, so the
  // document carries the picture itself.
  return pdf(`${numero}.pdf`, {
    info: { title: `Acta de servicio de escolta ${numero}` },
    content: [
      ...pdfTitle('Acta de servicio de escolta', `${numero} · ${ESTADOS_SERVICIO[servicio.estado].label}`),
      pdfFacts([
        ['Cliente', servicio.cliente_nombre ?? ''],
        ['Ruta', `${servicio.origen ?? ''} – ${servicio.destino ?? ''} (${groupedNumber(km)} km)`],
        ['Vehículo', [vehiculo?.placa, vehiculo?.descripcion, vehiculo?.conductor].filter(Boolean).join(' · ')],
        ['Carga', servicio.carga ?? ''],
        ['Precintos', (servicio.precintos ?? []).join(', ')],
        ['Escoltas', nombresEsc({ escoltas })],
        ['Salida', pdfMoment(servicio.inicio_at ?? servicio.salida_programada)],
        ['Entrega', pdfMoment(servicio.entrega_at)],
        ...(interno ? ([['Valor', pesos(servicio.valor_cliente)]] as const) : []),
      ]),
      puntos.length
        ? pdfTable(
            ['Punto de control', 'Paso'],
            puntos.map(({ nombre, pasado_at }) => [nombre, pdfMoment(pasado_at)]),
            ['*', 100],
          )
        : '',
      pdfTable(
        ['Hora', 'Reporte', 'Detalle'],
        reportes.map((reporte) => [pdfMoment(reporte.at), TIPOS[reporte.tipo as keyof typeof TIPOS], detalle(reporte)]),
        [90, 100, '*'],
      ),
      recibe?.nombre
        ? pdfSignatures({
            image: recibe.firma_url && `data:image/png;base64,${demo.files.read(recibe.firma_url).toString('base64')}`,
            lines: [recibe.nombre, `Documento ${recibe.documento ?? '—'}`, 'Recibió el servicio'],
          })
        : '',
    ],
  });
}

/** What an occasional escort signs to be paid. */
export function cuentaDeCobro({ company }: Demo, liquidacion: LiquidacionGuardada): Promise<FileAnswer> {
  // total is printed as the settlement holds it and isn't summed again from the rows, so the two
  // agree only if they were stored in agreement.
  const { periodo, servicios, gastos, total, estado, pago } = liquidacion;
  // Read at the moment of printing: a bank account changed since the settlement shows as it is
  // now. If the escort isn't found, dashes and the word 'Firma' fill the gaps.
  const escolta = company.escoltasExternos.get(liquidacion.externo_id);
  const cuenta = [escolta?.banco, escolta?.tipo_cuenta, escolta?.numero_cuenta].filter(Boolean).join(' ');
  // 'Estado' grows with the payment: the label alone, then the day once pago exists, then the
  // reference if it has one. The table of expenses appears only when there are some.
  return pdf(`cuenta-de-cobro-${periodo}.pdf`, {
    info: { title: `Cuenta de cobro ${mesEnPalabras(periodo)}` },
    content: [
      ...pdfTitle('Cuenta de cobro', `Servicios de escolta de ${mesEnPalabras(periodo)}`),
      pdfFacts([
        ['Debe a', `${escolta?.nombre ?? '—'}, C.C. ${escolta?.cedula ?? '—'}`],
        ['Cuenta', cuenta],
        [
          'Estado',
          [estadoLiquidacion(estado).label, pago && `el ${pdfDay(pago.at)}`, pago?.referencia && `referencia ${pago.referencia}`]
            .filter(Boolean)
            .join(' '),
        ],
      ]),
      pdfTable(
        ['Servicio', 'Ruta', 'Terminó', 'Valor'],
        servicios.map(({ numero, ruta, at, valor }) => [numero, ruta, pdfMoment(at), amount(valor)]),
        [80, '*', 90, 'auto'],
      ),
      gastos.length
        ? pdfTable(
            ['Servicio', 'Gasto', 'Fecha', 'Valor'],
            gastos.map(({ numero, concepto, at, valor }) => [numero, concepto, pdfMoment(at), amount(valor)]),
            [80, '*', 90, 'auto'],
          )
        : '',
      pdfTotals([['Total', total]]),
      pdfSignatures({ lines: [escolta?.nombre ?? 'Firma', `C.C. ${escolta?.cedula ?? '—'}`] }),
    ],
  });
}
