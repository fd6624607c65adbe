/*
 * Opens the sick-leave page with a stubbed socket and answers its requests by hand. The tests
 * cover a failed first load, and an upload that ends while another sick leave is open.
 */
import { SocketService } from '@core/live/socket-service';
import { OpenPage } from '../../../testing/open-page';
import { IncapacidadesPage } from './incapacidades-page';

const ANA = {
  _id: 'i1',
  employee_nombre: 'Ana Ríos',
  employee_cedula: '12',
  cargo: 'GUARDA',
  fecha_inicio: '2025-04-14',
  fecha_fin: '2025-04-14',
  dias_calendario: 1,
  reportada_por: 'Claudia',
  created_at: '2025-04-14T15:00:00.000Z',
  soporte_pendiente: true,
};
const LUZ = { ...ANA, _id: 'i2', employee_nombre: 'Luz Mina' };
/**
 * Its handlers are never called, so no live event reloads the list and each request comes from the
 * page's own steps.
 */
const socket = { connect: () => ({ connected: true }), on: () => undefined, off: () => undefined };

function open(permissions?: string[]) {
  return new OpenPage(IncapacidadesPage, { permissions, providers: [{ provide: SocketService, useValue: socket }] });
}
/**
 * Each load of the list asks for the counts too, so both requests have to be answered. A number
 * stands for the status of a failed list request.
 */
function answer(page: OpenPage<IncapacidadesPage>, items: object[] | number): void {
  page.answer('GET', '/incapacidades/kpis', { pendientes: 2, vigentes: 1, este_mes: 0 });
  page.answer('GET', '/incapacidades', typeof items === 'number' ? items : { items, total: items.length });
}

it('says that all have their support only once the backend said so', () => {
  const page = open(['incapacidades.read']);
  answer(page, 500);
  expect(page.text()).toContain('Reintentar');
  expect(page.text()).not.toContain('Todas las incapacidades');
  expect(page.told).toEqual(['Error: ']);
});

it('brings a support to the sick leave for which it was chosen, and leaves open what is open by then', async () => {
  const page = open();
  answer(page, [ANA, LUZ]);
  // The first row's input, which is Ana's.
  const [input] = document.querySelectorAll<HTMLInputElement>('tbody input[type=file]');
  // A script cannot put a plain array into an input's `files`, so an own property covers the
  // built-in one.
  Object.defineProperty(input, 'files', { value: [new File(['x'], 'certificado.pdf', { type: 'application/pdf' })] });
  input?.dispatchEvent(new Event('change'));
  await page.settle();
  // Luz is opened while Ana's upload is still unanswered; this overlap is what the test is about.
  await page.press('Luz Mina');
  page.answer('GET', '/incapacidades/i2', { item: LUZ });
  await page.settle();

  page.answer('POST', '/uploads/misc', { url: 'https://archivos.example/c.pdf' });
  await page.settle();
  // answer() also returns the body that was sent, which shows that the file went to i1 although i2
  // is open.
  expect(page.answer('POST', '/incapacidades/i1/soporte', {})).toEqual({
    url: 'https://archivos.example/c.pdf',
    nombre: 'certificado.pdf',
    mime: 'application/pdf',
  });
  await page.settle();
  expect(page.told).toEqual(['Soporte guardado: ']);
  answer(page, [LUZ]);
  // The dialog shows i2, so saving for i1 must neither fetch i1 nor change the title.
  expect(page.waiting('GET', '/incapacidades/i1')).toEqual([]);
  expect(page.texts('[role=dialog] .p-dialog-title')).toEqual(['Luz Mina']);
});
