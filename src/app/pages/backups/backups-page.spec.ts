/*
 * Checks the page of backup copies and validations against a backend played by the test. open()
 * answers the three reads the page starts with: figures, copies and validations. The tests then
 * cover figures that failed to load, copies without counts, uploads that overlap with the dialog,
 * and what a reader without operating rights may do.
 */
import { OpenPage } from '../../../testing/open-page';
import { BackupsPage } from './backups-page';

/**
 * Carries neither counts nor a duration nor a size, as a copy that failed early would.
 */
const COPIA = { _id: 'c1', fecha: '2026-12-24T07:00:00Z', job: 'local_diario', destino_ruta: '/var/backups/x', estado: 'depurado' };
const VALIDACION = { _id: 'v1', fecha: '2026-12-24T07:10:00Z', tipo: 'manual', resultado: 'exitosa', alcance: 'db_marovia' };

/**
 * A number in place of the figures makes that read fail. The total of 241 beside a single row
 * plays a list cut off by its limit.
 */
function open(kpis: object | number = { kpis: { backup_al_dia: true, tasa_exito_30d: 99.5, registros_total: 2 } }, staff = true) {
  const page = new OpenPage(BackupsPage, { staff });
  page.answer('GET', '/backups/kpis', kpis);
  page.answer('GET', '/backups', { items: [COPIA], total: 241 });
  page.answer('GET', '/backups/validaciones', { items: [VALIDACION], total: 1 });
  return page;
}

describe('BackupsPage', () => {
  it('says which figures could not be read, and reads them again', async () => {
    const page = open(500);
    expect(page.texts('mv-figure-card')).toEqual([
      'Última copia —sin registros',
      'Última copia en la nube —Google Drive (rclone)',
      'Éxito últimos 30 días —0 copias · 0 con error',
      'Última validación —sin validar',
      'Copias registradas 00 MB acumulados',
    ]);
    expect(page.text()).toContain('No fue posible cargar las cifras.');
    // The list ends before its total does.
    expect(page.text()).toContain('241 registros · aquí, los 1 más recientes');
    // While the figures are on their way, each card must end in its dash. A caption such as "sin
    // registros" would already claim a result.
    await page.press('Reintentar');
    // Until then nothing says that there are none.
    expect(page.texts('mv-figure-card').filter((text) => !/—\s*$/.test(text))).toEqual([]);
    // A rate of 0 is a figure and has to show as 0%, not as the dash for a missing one.
    page.answer('GET', '/backups/kpis', { kpis: { tasa_exito_30d: 0 } });
    expect(page.text()).toContain('0%');
  });

  it('a copy that failed before it counted anything has no figures', () => {
    const [row] = open().texts('tbody tr');
    expect(row).toContain('——0 MB—Depurada');
  });

  it('registers what was done by hand, once its evidence is up, and none of an earlier opening', async () => {
    const page = open();
    await page.press('Registrar validación');
    const attach = async (name: string): Promise<void> => {
      const input = document.querySelector<HTMLInputElement>('input[type=file]')!;
      // The files of an input can't be set from a plain array, so the property is redefined. It
      // stays configurable because the second attachment may meet the same element.
      Object.defineProperty(input, 'files', { configurable: true, value: [new File(['x'], name)] });
      input.dispatchEvent(new Event('change'));
      await page.settle();
    };
    await attach('vieja.pdf');
    const [old] = page.waiting('POST', '/uploads/sistemas/backups');
    await page.press('Cancelar');
    await page.press('Registrar validación');
    await attach('acta.pdf');
    // This upload belongs to the dialog that was cancelled. Its late answer must not put vieja.pdf
    // among the evidence of the new one.
    old!.flush({ url: '/vieja' });
    await page.settle();
    // The upload of acta.pdf is still open, so saving has to hold back; a record sent now would
    // lack its evidence.
    await page.press('Guardar');
    expect(page.waiting('POST', '/backups/validaciones')).toEqual([]);
    page.answer('POST', '/uploads/sistemas/backups', { url: '/acta', key: 'sistemas/backups/1', size: 1, mimetype: 'application/pdf' });
    await page.settle();
    await page.press('Guardar');
    expect(page.answer('POST', '/backups/validaciones', {})).toMatchObject({
      tipo: 'restauracion',
      resultado: 'exitosa',
      alcance: 'db_marovia',
      documentos_restaurados: 0,
      duracion_seg: 0,
      rto_seg: 0,
      evidencias: [{ nombre: 'acta.pdf', url: '/acta', key: 'sistemas/backups/1', size: 1, mimetype: 'application/pdf' }],
    });
    expect(page.told).toEqual(['Validación registrada: ']);
  });

  it('lets others read, filter and export, but neither register nor delete', async () => {
    // Passing undefined keeps the default figures and changes the staff flag alone.
    const page = open(undefined, false);
    expect(page.text()).not.toContain('Registrar validación');
    await page.press('Todas las tareas');
    await page.press('Copia a la nube (03:30)');
    expect(page.answer('GET', '/backups', { items: [], total: 0 })).toBe('limit=200&job=gdrive_diario');
    await page.press('Validaciones');
    expect([...document.querySelectorAll('tbody button')].map((one) => one.getAttribute('title'))).toEqual(['Ver detalle']);
  });
});
