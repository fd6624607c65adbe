/*
 * Plays a user's steps on the page and its dialog through the DOM, answers the requests by hand,
 * and checks both what was sent and what is shown. Each test starts from a page whose first list
 * is already answered. Order matters: an answer needs a request that is waiting, so the tests
 * settle the page between a step and what follows from it. The dialog reads the versions before on
 * its own, which takes a second answer to the same path.
 */
import { HttpEventType } from '@angular/common/http';
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AppVersionService } from '@core/session/app-version-service';
import { OpenPage } from '../../../testing/open-page';
import { VersionApp } from './version-app';
import { VersionesPage } from './versiones-page';

const PATH = '/versiones';
/**
 * Its build of 41 is why the dialog proposes 42 below, and its id is part of the path of a change.
 */
const ULTIMA: VersionApp = {
  _id: 'v1',
  app: 'vl',
  plataforma: 'android',
  version: '2.3.0',
  build_number: 41,
  obligatoria: false,
  retirada: false,
  notas_html: '<p>Rondas</p>',
  url_descarga: 'https://archivos.example/a.apk',
};
/**
 * Two bytes long, hence the sizes of 2 expected below. The ending in capitals shows that the case
 * of the name doesn't matter.
 */
const APK = new File(['PK'], 'velaris.APK');

/**
 * The page asks for its list as soon as it opens, so that request is answered here; what a test
 * answers later belongs to its own steps.
 */
function open(items: VersionApp[] = [ULTIMA], staff = true) {
  const page = new OpenPage(VersionesPage, { staff });
  page.answer('GET', PATH, { items, total: items.length });
  return page;
}

/**
 * Goes from the label to its input by id, after removing the asterisk that marks a required field.
 * A label that isn't there makes the test throw, not return an empty text.
 */
const field = (name: string): string => {
  const label = [...document.querySelectorAll('label')].find(({ textContent }) => textContent.replace('*', '').trim() === name);
  return document.querySelector<HTMLInputElement>(`#${label!.htmlFor}`)!.value;
};

/**
 * The files of an input can't be assigned a plain array, so the property is laid over the element.
 * It is configurable because the same input may be given another file, and defining it again would
 * throw otherwise.
 */
async function choose(page: OpenPage<VersionesPage>, file: File): Promise<void> {
  const input = document.querySelector<HTMLInputElement>('input[type=file]')!;
  Object.defineProperty(input, 'files', { configurable: true, value: [file] });
  input.dispatchEvent(new Event('change'));
  await page.settle();
}

describe('VersionesPage', () => {
  it('shows the other cells of a version that lacks its platform, and the versions after it', () => {
    // The cast gets past the type to build a record without a platform. Its row must show a dash
    // there, and the row after it must still be drawn.
    const page = open([
      { ...ULTIMA, plataforma: null as unknown as 'android' },
      { ...ULTIMA, _id: 'v2', version: '2.2.0' },
    ]);
    const [broken, next] = page.texts('tbody tr');
    expect(broken).toMatch(/2\.3\.0.*—.*Opcional/s);
    expect(next).toContain('ANDROID');
  });

  it('offers others nothing but to read', () => {
    const page = open([ULTIMA], false);
    expect(page.texts('tbody tr')[0]).toContain('2.3.0build 41');
    // The whole list of titles is compared, so one button too many, such as one to delete, fails
    // the test.
    expect([...document.querySelectorAll('tbody button')].map((one) => one.getAttribute('title'))).toEqual([
      'Ver notas de esta versión',
      'Descargar APK',
      'Ver notas',
    ]);
    expect(page.text()).not.toContain('Publicar versión');
  });

  it.each(['Retirar versión', 'Eliminar'])('%s: reads the list again after a lost answer, for it may have happened', async (title) => {
    const page = open([ULTIMA]);
    document.querySelector<HTMLElement>(`tbody [title="${title}"]`)!.click();
    await page.settle();
    // A 504 leaves open whether the change was made. The list answered next is empty, as if it had
    // been.
    page.answer(title === 'Eliminar' ? 'DELETE' : 'PUT', `${PATH}/${ULTIMA._id}`, 504);
    page.answer('GET', PATH, { items: [], total: 0 });
    expect(page.text()).toContain('Sin versiones publicadas');
  });

  it('sends a package where the backend says, and keeps it with the dialog when the registration fails', async () => {
    const page = open();
    await page.press('Publicar versión');
    // Nothing is claimed of the versions before until they were read.
    expect([field('Build number'), page.text().includes('Es la primera')]).toEqual(['', false]);
    page.answer('GET', PATH, { items: [ULTIMA], total: 1 });
    await page.settle();
    // Nothing was typed yet: the version repeats the last one and the build is 41 + 1.
    expect([field('Versión'), field('Build number')]).toEqual(['2.3.0', '42']);
    expect(page.text()).toContain('Anterior: 2.3.0 (build 41).');

    // The first two are refused, each with a warning that is checked at the end; only the third is
    // kept.
    await choose(page, new File(['x'], 'velaris.AAB'));
    await choose(page, new File(['x'], 'notas.txt'));
    await choose(page, APK);
    await page.write('Versión', '2.4.0');
    // Its page has a button of that name, too.
    [...document.querySelectorAll<HTMLElement>('.p-dialog-footer button')].at(-1)!.click();
    await page.settle();
    const uploadUrl = 'https://store.example/subir/1';
    // answer replies and also hands back the body that was sent, so one line serves for both.
    expect(page.answer('POST', `${PATH}/presigned-upload-url`, { uploadUrl, publicUrl: 'https://store.example/a.apk' })).toEqual({
      app: 'vl',
      version: '2.4.0',
      build_number: 42,
      size_bytes: 2,
      contentType: 'application/vnd.android.package-archive',
    });
    await page.settle();
    const put = TestBed.inject(HttpTestingController).expectOne(uploadUrl);
    // The storage must not receive the Authorization header meant for the backend.
    expect([put.request.headers.get('x-amz-acl'), put.request.headers.has('Authorization')]).toEqual(['public-read', false]);
    // 1 of 2 bytes is shown as 50%.
    put.event({ type: HttpEventType.UploadProgress, loaded: 1, total: 2 });
    await page.settle();
    expect(page.text()).toContain('50%');
    put.flush('');
    await page.settle();
    // The build is still 42, while address and size come from the steps before.
    expect(page.answer('POST', PATH, 500)).toMatchObject({
      build_number: 42,
      url_descarga: 'https://store.example/a.apk',
      apk_size_bytes: 2,
    });
    await page.settle();
    // It may be there all the same.
    page.answer('GET', PATH, { items: [ULTIMA], total: 1 });
    // Only the part before the colon is compared, in the order the messages came. That the package
    // is still ready shows that the failure didn't clear it.
    expect([page.told.map((text) => text.split(':')[0]), page.text().includes('listo para subir')]).toEqual([
      ['No se puede subir el .aab', 'Archivo inválido', 'Error al registrar'],
      true,
    ]);
  });

  it('reads the versions of another app that is chosen', async () => {
    const page = open();
    await page.press('Publicar versión');
    page.answer('GET', PATH, { items: [ULTIMA], total: 1 });
    await page.settle();
    await choose(page, APK);
    expect(page.text()).toContain('listo para subir');
    await page.press('App');
    await page.press('Domus');
    // The package of the app before isn't published as this one's.
    expect(page.text()).not.toContain('listo para subir');
    // For a GET the query is handed back. The failed answer leaves the versions before unknown, so
    // no build may be proposed, not even 1.
    expect(page.answer('GET', PATH, 500)).toBe('limit=200&app=domus&plataforma=android');
    await page.settle();
    expect([field('Build number'), page.text().includes('No se pudieron leer las versiones anteriores.')]).toEqual(['', true]);
    await page.press('Reintentar');
    page.answer('GET', PATH, { items: [], total: 0 });
    await page.settle();
    // An empty list is an answer, unlike a failed one: 0 + 1 makes the first build.
    expect([field('Build number'), page.text().includes('Es la primera versión de esta app.')]).toEqual(['1', true]);
    // Its number is its own, too: nothing of the app before is published under its name.
    expect(field('Versión')).toBe('');
    // Typed for this app alone: back on the other one, its own 2.3.0 and 42 must show again.
    await page.write('Versión', '5.0.0');
    await page.press('App');
    await page.press('Velaris');
    page.answer('GET', PATH, { items: [ULTIMA], total: 1 });
    await page.settle();
    expect([field('Versión'), field('Build number')]).toEqual(['2.3.0', '42']);
  });

  it('publishes the console by the second, and shows its new version at once', async () => {
    const page = open();
    await page.press('Zoduva (Web)');
    page.answer('GET', PATH, { items: [], total: 0 });
    // Stands in for the real refresh, so that only the calls are counted.
    const refresh = vi.spyOn(TestBed.inject(AppVersionService), 'refresh').mockReturnValue();
    await page.press('Nueva versión');
    page.answer('GET', PATH, { items: [], total: 0 });
    await page.write('Versión', '0.2.0');
    [...document.querySelectorAll<HTMLElement>('.p-dialog-footer button')].at(-1)!.click();
    await page.settle();
    const body = page.answer('POST', PATH, {}) as VersionApp;
    await page.settle();
    expect(body).toMatchObject({ app: 'master', plataforma: 'web', version: '0.2.0', retirada: false });
    // Build and date come from one instant, so they must agree exactly, with no tolerance for the
    // clock.
    expect(body.build_number).toBe(Math.floor(Date.parse(body.fecha!) / 1000));
    // The key itself must be absent, not merely empty.
    expect([refresh.mock.calls.length, 'url_descarga' in body]).toEqual([1, false]);
  });

  it('corrects notes without offering again what a colleague has withdrawn', async () => {
    const page = open();
    await page.press('Editar notas');
    // Only this switch is touched. The dialog still holds the version as not withdrawn, while the
    // list answered next says it is; the PUT must carry both changes.
    document.querySelector<HTMLElement>('#version-obligatoria')!.click();
    await page.settle();
    await page.press('Guardar');
    page.answer('GET', PATH, { items: [{ ...ULTIMA, retirada: true }], total: 1 });
    expect(page.answer('PUT', `${PATH}/v1`, {})).toEqual({
      obligatoria: true,
      retirada: true,
      notas_html: '<p>Rondas</p>',
      url_descarga: ULTIMA.url_descarga,
    });
  });
});
