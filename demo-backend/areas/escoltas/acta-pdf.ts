import { nowInColombia } from '@core/days/colombia';
import { pesos } from '@core/names/words';
import { ESTADOS_SERVICIO, nombresEsc } from '@pages/escoltas/servicio-escolta';
import type { Content, TableCell } from 'pdfmake/interfaces';
import type { LiquidacionGuardada, ServicioGuardado } from '../../company/escoltas';
import type { Demo } from '../../core/area';
import type { FileAnswer } from '../../core/file-answer';
import { pdf } from '../../core/pdf';
import { seguimientoDe } from './alarmas';
import { TIPOS } from './servicios';
import { enCamino } from './vistas';

const cuando = (at: string | null | undefined): string => (at ? nowInColombia(Date.parse(at)).replace('T', ' ') : '—');

const titulo = (text: string, line: string): Content[] => [
  { text: 'Marovia Ltda', color: '#0f2a5c', bold: true },
  { text, fontSize: 17, bold: true, margin: [0, 8, 0, 2] },
  { text: line, color: '#64748b', margin: [0, 0, 0, 16] },
];
const tabla = (titles: readonly string[], widths: (string | number)[], rows: readonly TableCell[][]): Content => ({
  margin: [0, 4, 0, 14],
  fontSize: 9,
  layout: 'lightHorizontalLines',
  table: { headerRows: 1, widths, body: [titles.map((text) => ({ text, bold: true })), ...rows] },
});
const datos = (rows: readonly (readonly [string, string])[]): Content => ({
  margin: [0, 0, 0, 14],
  layout: 'noBorders',
  table: { widths: [120, '*'], body: rows.map(([name, value]) => [{ text: name, color: '#64748b' }, value || '—']) },
});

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
      ...titulo('Acta de servicio de escolta', `${numero} · ${ESTADOS_SERVICIO[servicio.estado].label}`),
      datos([
        ['Cliente', servicio.cliente_nombre ?? ''],
        ['Ruta', `${servicio.origen ?? ''} → ${servicio.destino ?? ''} (${km} km)`],
        ['Vehículo', [vehiculo?.placa, vehiculo?.descripcion, vehiculo?.conductor].filter(Boolean).join(' · ')],
        ['Carga', servicio.carga ?? ''],
        ['Precintos', (servicio.precintos ?? []).join(', ')],
        ['Escoltas', nombresEsc({ escoltas })],
        ['Salida', cuando(servicio.inicio_at ?? servicio.salida_programada)],
        ['Entrega', cuando(servicio.entrega_at)],
        ...(interno ? ([['Valor', pesos(servicio.valor_cliente)]] as const) : []),
      ]),
      puntos.length
        ? tabla(
            ['Punto de control', 'Paso'],
            ['*', 110],
            puntos.map(({ nombre, pasado_at }) => [nombre, cuando(pasado_at)]),
          )
        : '',
      tabla(
        ['Hora', 'Reporte', 'Detalle'],
        [90, 110, '*'],
        reportes.map((reporte) => [cuando(reporte.at), TIPOS[reporte.tipo as keyof typeof TIPOS], detalle(reporte)]),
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
      ...titulo('Cuenta de cobro', `Servicios de escolta de ${periodo}`),
      datos([
        ['Debe a', `${escolta?.nombre ?? '—'}, C.C. ${escolta?.cedula ?? '—'}`],
        ['Cuenta', cuenta],
        ['Estado', estado === 'pagada' ? `Pagada el ${cuando(pago?.at)} · ${pago?.referencia || 'sin referencia'}` : estado],
      ]),
      tabla(
        ['Servicio', 'Ruta', 'Terminó', 'Valor'],
        [80, '*', 90, 80],
        servicios.map(({ numero, ruta, at, valor }) => [numero, ruta, cuando(at), right(valor)]),
      ),
      gastos.length
        ? tabla(
            ['Servicio', 'Gasto', 'Fecha', 'Valor'],
            [80, '*', 90, 80],
            gastos.map(({ numero, concepto, at, valor }) => [numero, concepto, cuando(at), right(valor)]),
          )
        : '',
      { text: `Total: ${pesos(total)}`, bold: true, fontSize: 14, alignment: 'right' },
      { text: '\n\n\n______________________________\nFirma', color: '#64748b' },
    ],
  });
}
