/*
 * Drives the page through its buttons and fields while the test plays the server. Each page test
 * starts with open(), which answers the first list request, and then answers requests in the order
 * in which the page sends them. What the page told the user is compared in page.told. The two
 * tests at the end call vigenciaDe and marcaFirma directly, without a page.
 */
import { SocketService } from '@core/live/socket-service';
import { FakeSocket } from '@testing/fake-socket';
import { OpenPage } from '@testing/open-page';
import { FirmaPage } from './firma-page';
import { marcaFirma, vigenciaDe } from './solicitud-firma';

const DOCUMENTO = { _id: 'd1', tipo: 'contrato', nombre: 'Contrato', url: 'https://archivos.example/c.pdf', leido: true };
/**
 * The empty correo is what makes the row say "sin correo".
 */
const PENDIENTE = {
  _id: 'f1',
  empleado: 'Ana Mina',
  cedula: '77',
  correo: '',
  documentos: [DOCUMENTO],
  estado: 'pendiente',
  codigo: 'AB23-CD45',
  created_at: '2026-12-01T15:00:00.000Z',
  creado_por: 'Claudia Ospina',
  expira: '2026-12-09T15:00:00.000Z',
};
/**
 * Keeps leido: true from DOCUMENTO on purpose: the signed row must not say "leído" all the same.
 */
const FIRMADA = {
  ...PENDIENTE,
  _id: 'f2',
  estado: 'firmado',
  firmado_at: '2026-12-02T15:00:00.000Z',
  documentos: [{ ...DOCUMENTO, firmado_url: 'https://archivos.example/f.pdf', constancia_url: 'https://archivos.example/k.pdf' }],
};
/**
 * firmadas_mes is absent, so the third card has to show a dash and not a zero.
 */
const LISTA = { items: [PENDIENTE, FIRMADA], kpis: { pendientes: 1, vencidas: 0 }, tipos: { contrato: 'Contrato', otro: 'Otro' } };

function open(permissions?: readonly string[]) {
  const page = new OpenPage(FirmaPage, { permissions, providers: [{ provide: SocketService, useValue: new FakeSocket() }] });
  // The page asks for its list as soon as it exists, so without this answer there would be no rows
  // to test.
  page.answer('GET', '/firma', LISTA);
  return page;
}

describe('FirmaPage', () => {
  it('shows each sending with what can be done with it', async () => {
    const page = open();
    const [pendiente = '', firmada = ''] = page.texts('tbody tr');
    expect(pendiente).toContain('77 · sin correo');
    expect(pendiente).toContain('· leído');
    expect(pendiente).toContain('pendiente vence 09 dic 2026');
    expect(firmada).toMatch(/· firmado · constancia/);
    expect(firmada).not.toContain('leído');
    expect(page.texts('mv-figure-card')).toEqual(['Pendientes de firma 1', 'Vencidas sin firmar 0', 'Firmadas este mes —']);
    // Counted over both rows together.
    expect(document.querySelectorAll('tbody button')).toHaveLength(3);

    await page.press('Anular');
    page.answer('POST', '/firma/f1/anular', {});
    // This second list request proves that annulling reloads the list.
    expect(page.answer('GET', '/firma', LISTA)).toBe('');
    expect(page.told).toEqual(['Envío anulado: ']);
  });

  it('hands out the link where no mail went, and the code for who signs at the desk', async () => {
    const page = open();
    await page.press('Enlace nuevo y reenviar');
    page.answer('POST', '/firma/f1/reenviar', {
      enlace: 'https://z.example/firmar?t=1',
      codigo: 'AB23-CD45',
      correo_enviado: false,
      avisos: ['Ojo.'],
    });
    await page.settle();
    expect(page.text()).toContain(
      'Entregue este enlace al trabajador (WhatsApp, o ábralo en un equipo de la oficina): https://z.example/firmar?t=1',
    );
    expect(page.text()).toContain('Ojo.');
    await page.press('Código para firmar en persona');
    page.answer('POST', '/firma/f1/codigo-presencial', { codigo: '012345', minutos: 15 });
    await page.settle();
    // The code has to stay a string: as a number, 012345 would lose its leading zero.
    expect(page.text()).toMatch(/012345\s*Vence en 15 minutos\./);
  });

  it('says how to get the link that an answer has left out', async () => {
    const page = open();
    await page.press('Enlace nuevo y reenviar');
    // An answer of null still gives a result, because the service fills in the missing fields. The
    // page then has no link to show and explains how to get one.
    page.waiting('POST', '/firma/f1/reenviar')[0]?.flush(null);
    await page.settle();
    expect(page.text()).toContain('El envío quedó creado, pero su enlace no llegó hasta aquí.');
    expect(page.texts('button')).not.toContain('Copiar enlace');
  });

  it('sends nothing without a worker and a document, nor a link that lives for no time', async () => {
    const page = open();
    await page.press('Enviar a firma');
    await page.press('Enviar');
    await page.press('Configuración');
    page.answer('GET', '/firma/tipos', { config: { empresa: 'Marovia', dias: 8, minutos: 15, otra: 'x' } });
    await page.settle();
    // 4 is one below the least that is accepted, so this "Guardar" only warns and no PUT goes out.
    await page.write('Minutos de vigencia del código', '4');
    await page.press('Guardar');
    await page.write('Minutos de vigencia del código', ' 7 ');
    await page.press('Guardar');
    // What a colleague has changed meanwhile stays.
    page.answer('GET', '/firma/tipos', { config: { empresa: 'Marovia Ltda', dias: 8, minutos: 15, otra: 'x' } });
    // The settings are read again before they are written. The company's new name comes from that
    // second reading, 7 from what was typed as " 7 ", and otra, which the form doesn't know, goes
    // back untouched.
    expect(page.answer('PUT', '/firma/config', {})).toEqual({ empresa: 'Marovia Ltda', dias: 8, minutos: 7, otra: 'x' });
    expect(page.told).toEqual([
      'Escoja el trabajador y suba al menos un PDF: ',
      'Revise la vigencia: al menos 1 día para el enlace y 5 minutos para el código: ',
      'Configuración guardada: ',
    ]);
  });

  it('only shows, to whoever may only read', () => {
    // With neither firma.update nor firma.config, the header and the rows lose their buttons.
    const page = open(['firma.read']);
    expect(page.texts('mv-page-header button')).toEqual([]);
    expect(document.querySelectorAll('tbody button')).toHaveLength(0);
  });
});

// Zero, a fraction and an empty field are refused as days. The last row shows the lowest pair that
// passes, with the spaces around the 1 dropped.
it.each([
  [{ dias: '0', minutos: '5' }, null],
  [{ dias: '1.5', minutos: '5' }, null],
  [{ dias: '', minutos: '5' }, null],
  [
    { dias: ' 1 ', minutos: '5' },
    { dias: 1, minutos: 5 },
  ],
])('a link and a code live for %j', (typed, vigencia) => {
  expect(vigenciaDe(typed)).toEqual(vigencia);
});

it('shows a state that it doesn’t know as it came', () => {
  expect([marcaFirma('firmado'), marcaFirma('nuevo')]).toEqual([
    { label: 'firmado', severity: 'success' },
    { label: 'nuevo', severity: 'secondary' },
  ]);
});
