/*
 * Drives the whole detail page through its DOM with a fake HTTP backend, covering when each tab
 * reads its data, which answer wins, which contract is shown and how notes are saved. Helpers set
 * the page's inputs, press a tab or button by its text, and let pending work finish. Requests are
 * taken from the backend by the end of their address, and taking one removes it, so a later count
 * sees just the newer ones. Each test starts with site a already loaded.
 */
import { HttpTestingController, TestRequest } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { AuthService } from '@core/session/auth-service';
import { fakeMaps } from '@testing/fake-map';
import { UnDetailPage } from './un-detail-page';

const un = (_id: string, more: object = {}) => ({ _id, nombre: `SEDE ${_id}`, estado: 'activa', ...more });
/**
 * The description doubles as the _id, so cases with different texts also have different track
 * keys.
 */
const caso = (descripcion: string) => ({ _id: descripcion, descripcion, created_at: '2026-01-01', estado: 'abierta' });
const tablero = (descripcion: string) => ({ kpis: {}, ultimas: { incidencias: [caso(descripcion)], novedades: [] } });

describe('UnDetailPage', () => {
  let fixture: ComponentFixture<UnDetailPage>;
  let http: HttpTestingController;

  async function show(id: string | null): Promise<void> {
    fixture.componentRef.setInput('unInputId', id);
    // Visibility follows the id: passing null both clears the site and hides the page.
    fixture.componentRef.setInput('visible', !!id);
    await settle();
  }
  async function settle(): Promise<void> {
    // One pass isn't enough, because a resolved promise may set a signal, whose effect may start
    // more work. Each turn lets microtasks run and then runs change detection and effects; six
    // turns bound the wait without a real timer.
    for (let turn = 0; turn < 6; turn++) {
      await Promise.resolve();
      TestBed.tick();
    }
  }
  // match() hands over the open requests and takes them off the list, so asking twice for the same
  // address finds nothing the second time unless a new request was sent.
  const asked = (end: string): TestRequest[] => http.match(({ url }) => url.endsWith(end));
  async function press(text: string): Promise<void> {
    // The text must match exactly after trimming, and the first hit in the document is pressed. If
    // none is there, the click throws and the test fails at that point.
    [...document.querySelectorAll<HTMLElement>('[role=tab], button')].find((one) => one.textContent.trim() === text)!.click();
    await settle();
  }
  // Runs of whitespace become one space, so expectations don't depend on the line breaks of the
  // templates.
  const text = (): string => document.body.textContent.replace(/\s+/g, ' ');

  beforeEach(async () => {
    // Every permission is granted, so no part of the page is left out for lack of one.
    TestBed.overrideProvider(AuthService, { useValue: { hasPermission: () => true } });
    await TestBed.configureTestingModule({ imports: [UnDetailPage], providers: [fakeMaps()] }).compileComponents();
    fixture = TestBed.createComponent(UnDetailPage);
    http = TestBed.inject(HttpTestingController);
    // The helpers search the document, not the fixture, so the page has to be attached to the
    // body.
    document.body.append(fixture.nativeElement as HTMLElement);
    fixture.componentRef.setInput('asDialog', true);
    await show('a');
    // The request for the site is taken and answered here, so the tests begin with the record in
    // place.
    asked('/un/a')[0]!.flush({ item: un('a') });
    await settle();
  });

  it('reads codes and documents from the start, figures and activity once they are looked at', async () => {
    expect([asked('/qr').length, asked('/un/a/repositorio').length, asked('/un/a/feed').length]).toEqual([1, 1, 0]);
    await press('Historia');
    await press('Resumen');
    await press('Historia');
    // The feed was never answered, so the second visit finds it still loading; a single request
    // shows that returning doesn't ask again.
    expect(asked('/un/a/feed')).toHaveLength(1);
  });

  it('shows the figures of the period chosen last, whichever answer comes last', async () => {
    await press('Dashboard');
    // Taken from the backend but left unanswered, so that it is still under way when the next
    // period is pressed.
    const [month] = asked('?periodo=30d');
    await press('7 días');
    asked('?periodo=7d')[0]!.flush(tablero('Esta semana'));
    await settle();
    expect([text().includes('Esta semana'), month!.cancelled]).toEqual([true, true]);

    await press('90 días');
    // The old figures go as soon as another period is asked for, before any answer; otherwise they
    // would stand under the wrong period.
    expect(text()).not.toContain('Esta semana');
    asked('?periodo=90d')[0]!.flush(null, { status: 500, statusText: 'caído' });
    await settle();
    expect(text()).toContain('No fue posible cargar las cifras de la unidad.');

    // Another site begins with its summary, and keeps the period.
    await show('b');
    asked('/un/b')[0]!.flush({ item: un('b') });
    await settle();
    expect(document.querySelector('[role=tab][aria-selected=true]')!.textContent.trim()).toBe('Resumen');
    await press('Dashboard');
    // The 90 days were chosen at site a; finding them in the address for site b shows that the
    // period survives the change of site.
    expect(asked('/un/b/dashboard?periodo=90d')).toHaveLength(1);
  });

  it('shows the contract in force, not the one of the last save, and plain days as they are', async () => {
    await show('d');
    // The first period has no end and began in 2026, the second ended in 2020. The stored fields
    // below repeat the ended one, so a page that trusted them would show 2019.
    const contratos_periodos = [{ fecha_inicio: '2026-01-01' }, { fecha_inicio: '2019-01-01', fecha_fin: '2020-12-31' }];
    const estudios_seguridad = [{ fecha: '2026-03-04' }];
    const stored = { fecha_inicio_contrato: '2019-01-01', fecha_fin_contrato: '2020-12-31', contratos_periodos, estudios_seguridad };
    asked('/un/d')[0]!.flush({ item: un('d', stored) });
    await settle();
    expect(text()).toMatch(/Contrato ?01 ene 2026 ?(?!→)/);
    expect(text()).toContain('04 mar 2026');
  });

  it('adds a note to its item, and reads the site again only where the answer lacks the notes', async () => {
    await show('c');
    const item = { _id: 'i1', consecutivo: 1, tipo_id: 't1', nombre: 'Radio' };
    asked('/un/c')[0]!.flush({ item: un('c', { codigo: 'UN-9', intendencia: [item] }) });
    await settle();
    // A function, not a kept element, so that each use finds the row as it is drawn at that
    // moment. The plate 'UN-9-01' comes from the code UN-9 and the number 1.
    const line = (): HTMLElement =>
      [...document.querySelectorAll<HTMLElement>('mv-un-intendencia button')].find((one) => one.textContent.includes('UN-9-01'))!;
    line().click();
    await settle();
    const box = document.querySelector('textarea')!;
    box.value = ' Se dañó. ';
    // Setting the value from code fires no event, so the component would not learn of the text
    // without this.
    box.dispatchEvent(new Event('input'));
    await settle();
    await press('Guardar anotación');
    const [sent] = asked('/un/c/intendencia/i1/observaciones');
    expect(sent!.request.body).toEqual({ texto: 'Se dañó.' });
    // This answer carries the notes, so it is enough by itself: the count, the condition noted and
    // the emptied box are checked without another read of the site.
    sent!.flush({ item: { ...item, observaciones: [{ texto: 'Se dañó.', fecha: '2026-01-01', estado_en_ese_momento: 'malo' }] } });
    await settle();
    expect([line().textContent.includes('1 anotación'), text().includes('estaba malo'), box.value]).toEqual([true, true, '']);

    // Its answer got lost: it isn't written twice.
    const write = async (texto: string): Promise<void> => {
      box.value = texto;
      box.dispatchEvent(new Event('input'));
      await settle();
      await press('Guardar anotación');
    };
    await write('Se perdió.');
    // A 504 leaves open whether the note was stored, which is the case in which sending it again
    // could write it twice.
    asked('/un/c/intendencia/i1/observaciones')[0]!.flush(null, { status: 504, statusText: 'tarde' });
    await write('Se perdió.');
    const notas = [{ texto: 'Se dañó.' }, { texto: 'Se perdió.' }];
    // The repeated save reads the site first and finds the text among its notes. The empty list
    // expected below proves that no second note was sent, and the box is emptied as after a normal
    // save.
    asked('/un/c')[0]!.flush({ item: un('c', { intendencia: [{ ...item, observaciones: notas }] }) });
    await settle();
    expect([asked('/un/c/intendencia/i1/observaciones'), line().textContent.includes('2 anotaciones'), box.value]).toEqual([[], true, '']);

    // Answered without the notes, they are read.
    await write('Se cambió.');
    // The note was accepted but the answer holds no item, so the site is read for the third note.
    asked('/un/c/intendencia/i1/observaciones')[0]!.flush(null);
    asked('/un/c')[0]!.flush({
      item: un('c', { intendencia: [{ ...item, observaciones: [...notas, { texto: 'Se cambió.' }] }] }),
    });
    await settle();
    expect([line().textContent.includes('3 anotaciones'), box.value]).toEqual([true, '']);
  });
});
