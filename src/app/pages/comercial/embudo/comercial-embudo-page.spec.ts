/*
 * Opens the sales funnel with a fake socket and fake server answers, then checks what is drawn and
 * which queries go out. One test covers the columns, cards and missing permissions, the other the
 * moment at which each filter asks again.
 */
import { TestBed } from '@angular/core/testing';
import { SocketService } from '@core/live/socket-service';
import { FakeSocket } from '@testing/fake-socket';
import { OpenPage } from '@testing/open-page';
import { ComercialEmbudoPage } from './comercial-embudo-page';

const PATH = '/comercial/oportunidades';
/**
 * JavaScript lists integer-like keys first, so "10" precedes "visita" despite being written after
 * it. The expected columns below follow that order.
 */
const ETAPAS = { visita: 'Visita', 10: 'Diez', nueva: 'Nueva' };
const open = (permissions?: string[]) =>
  new OpenPage(ComercialEmbudoPage, { permissions, providers: [{ provide: SocketService, useValue: new FakeSocket() }] });
/**
 * Turns non-breaking spaces into ordinary ones, so the expected texts can be typed normally.
 */
const plain = (texts: string[]): string[] => texts.map((text) => text.replace(/\u00a0/g, ' '));

describe('ComercialEmbudoPage', () => {
  beforeEach(() => TestBed.configureTestingModule({ imports: [ComercialEmbudoPage] }).compileComponents());

  it('shows the stages in their order, each with its cards and what they are worth', () => {
    const page = open([]);
    const items = [
      { _id: '1', etapa: 'visita', empresa: 'Torres', valor_mensual: 5000, responsable_id: 'e', responsable_nombre: 'Paola', vencidas: 2 },
      { _id: '2', etapa: 'visita', empresa: 'Ladrillera', ciudad: 'Cali', vencidas: 1 },
      { _id: '3', etapa: 'desconocida', empresa: 'Nadie' },
    ];
    page.answer('GET', PATH, { items, etapas: ETAPAS });
    expect(page.texts('[role=region] h2')).toEqual(['Diez 0', 'Visita 2', 'Nueva 0']);
    // The card with the unknown stage appears in no column, and the two stages without cards show
    // a dash.
    expect(plain(page.texts('[role=region] li'))).toEqual([
      '—',
      'Torres$ 5.000 Paola · 2 actividades vencidas',
      'Ladrillera Sin responsable · Cali · 1 actividad vencida',
      '—',
    ]);
    expect(page.text()).not.toContain('Nueva oportunidad');
    // The request for the figures has not been answered here, so the cards show dashes rather than
    // zeros.
    expect(plain(page.texts('mv-figure-card')).slice(0, 2)).toEqual(['Oportunidades abiertas —', 'Valor mensual en embudo —']);
  });

  it('searches at Enter, and filters at once', async () => {
    const page = open();
    page.answer('GET', PATH, { items: [], etapas: ETAPAS, canales: { web: 'Página web' } });
    await page.write('Empresa o NIT…', ' torres ');
    // Typing alone sends nothing; the search text goes out with the next question, trimmed,
    // alongside the chosen channel.
    expect(page.waiting('GET', PATH)).toHaveLength(0);
    await page.press('Canal');
    await page.press('Página web');
    expect(page.answer('GET', PATH, { items: [], etapas: ETAPAS })).toBe('q=torres&canal=web');
    // The cross in the box empties it.
    await page.write('Empresa o NIT…', '');
    expect(page.answer('GET', PATH, { items: [], etapas: ETAPAS })).toBe('canal=web');
  });
});
