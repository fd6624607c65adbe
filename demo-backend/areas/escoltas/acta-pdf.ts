import { nowInColombia } from '@core/days/colombia';
import { groupedNumber, pesos } from '@core/names/words';
import { ESTADOS_SERVICIO, nombresEsc } from '@pages/escoltas/servicio-escolta';
import type { TableCell } from 'pdfmake/interfaces';
import type { LiquidacionGuardada, ServicioGuardado } from '../../company/escoltas';
import type { Demo } from '../../core/area';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { pdfFacts, pdfTable, pdfTitle } from '../../core/pdf-parts';
import { seguimientoDe } from './alarmas';
import { TIPOS } from './servicios';
import { enCamino } from './vistas';

const cuando = (at: string | null | undefined): string => (at ? nowInColombia(Date.parse(at)).replace('T', ' ') : '—');

/** The record of a service; the office's own also holds what it cost. */
export function actaDeServicio(demo: Demo, servicio: ServicioGuardado, interno: boolean): Promise<FileAnswer> {
  const seguimiento = seguimientoDe(demo.company, servicio);
  const { km, puntos } = enCamino(servicio, seguimiento);
  const { numero, vehiculo, recibe, escoltas } = servicio;
  const reportes = seguimiento.reportes.filter(({ tipo }) => interno || (tipo !== 'gasto' && tipo !== 'nota'));
  const detalle = ({ subtipo, texto, valor, tipo }: (typeof reportes)[number]): string => {
    const amount = typeof valor !== 'number' ? '' : tipo === 'gasto' ? pesos(valor) : `${valor} °C`;
    return [subtipo, amount, texto].filter(Boolean).join(' · ');
  };
  return pdf(`${numero}.pdf`, {
    content: [
      ...pdfTitle('Acta de servicio de escolta', `${numero} · ${ESTADOS_SERVICIO[servicio.estado].label}`),
      pdfFacts([
        ['Cliente', servicio.cliente_nombre ?? ''],
        ['Ruta', `${servicio.origen ?? ''} – ${servicio.destino ?? ''} (${groupedNumber(km)} km)`],
        ['Vehículo', [vehiculo?.placa, vehiculo?.descripcion, vehiculo?.conductor].filter(Boolean).join(' · ')],
        ['Carga', servicio.carga ?? ''],
        ['Precintos', (servicio.precintos ?? []).join(', ')],
        ['Escoltas', nombresEsc({ escoltas })],
        ['Salida', cuando(servicio.inicio_at ?? servicio.salida_programada)],
        ['Entrega', cuando(servicio.entrega_at)],
        ...(interno ? ([['Valor', pesos(servicio.valor_cliente)]] as const) : []),
      ]),
      puntos.length
        ? pdfTable(
            ['Punto de control', 'Paso'],
            puntos.map(({ nombre, pasado_at }) => [nombre, cuando(pasado_at)]),
            ['*', 110],
          )
        : '',
      pdfTable(
        ['Hora', 'Reporte', 'Detalle'],
        reportes.map((reporte) => [cuando(reporte.at), TIPOS[reporte.tipo as keyof typeof TIPOS], detalle(reporte)]),
        [90, 110, '*'],
      ),
      recibe?.nombre ? `Recibió ${recibe.nombre}, documento ${recibe.documento ?? '—'}.` : '',
      recibe?.firma_url
        ? { image: `data:image/png;base64,${demo.files.read(recibe.firma_url).toString('base64')}`, fit: [180, 70], margin: [0, 8, 0, 0] }
        : '',
    ],
  });
}

/** What an occasional escort signs to be paid. */
export function cuentaDeCobro({ company }: Demo, liquidacion: LiquidacionGuardada): Promise<FileAnswer> {
  const { periodo, servicios, gastos, total, estado, pago } = liquidacion;
  const escolta = company.escoltasExternos.get(liquidacion.externo_id);
  const cuenta = [escolta?.banco, escolta?.tipo_cuenta, escolta?.numero_cuenta].filter(Boolean).join(' ');
  const right = (value: number): TableCell => ({ text: pesos(value), alignment: 'right' });
  return pdf(`cuenta-de-cobro-${periodo}.pdf`, {
    content: [
      ...pdfTitle('Cuenta de cobro', `Servicios de escolta de ${periodo}`),
      pdfFacts([
        ['Debe a', `${escolta?.nombre ?? '—'}, C.C. ${escolta?.cedula ?? '—'}`],
        ['Cuenta', cuenta],
        ['Estado', estado === 'pagada' ? `Pagada el ${cuando(pago?.at)} · ${pago?.referencia || 'sin referencia'}` : estado],
      ]),
      pdfTable(
        ['Servicio', 'Ruta', 'Terminó', 'Valor'],
        servicios.map(({ numero, ruta, at, valor }) => [numero, ruta, cuando(at), right(valor)]),
        [80, '*', 90, 80],
      ),
      gastos.length
        ? pdfTable(
            ['Servicio', 'Gasto', 'Fecha', 'Valor'],
            gastos.map(({ numero, concepto, at, valor }) => [numero, concepto, cuando(at), right(valor)]),
            [80, '*', 90, 80],
          )
        : '',
      { text: `Total: ${pesos(total)}`, bold: true, fontSize: 14, alignment: 'right' },
      { text: '\n\n\n______________________________\nFirma', color: '#64748b' },
    ],
  });
}
