/*
 * Tests SosQueue against a fake socket, a silent siren and a backend whose answers the test
 * releases one by one. Each test calls setup, which creates the queue and thereby sends the first
 * request for the open alerts. From there tell plays events in, answer settles a waiting request,
 * and the order of the two decides what the queue may believe. Time is faked as well, so waits of
 * 3 s pass at once.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ApiService } from '@core/api/api-service';
import { SocketService } from '@core/live/socket-service';
import { Messages } from '@core/messages/messages';
import { FakeSocket } from '@testing/fake-socket';
import { Subject } from 'rxjs';
import { AlertaSos, SosMensaje } from './alerta-sos';
import { Siren } from './siren';
import { SosPendingService } from './sos-pending-service';
import { SosQueue } from './sos-queue';

/**
 * An open alert unless more says otherwise; its fields come last and win.
 */
const alerta = (_id: string, more: Partial<AlertaSos> = {}): AlertaSos => ({
  _id,
  estado: 'abierta',
  fecha: '2026-03-02T08:00:00Z',
  ...more,
});
/**
 * The list of open alerts is asked for here, a single alert at /sos/ and its id, so a test can
 * answer either one by its path.
 */
const OPEN = '/sos';

/** The panel's memory, with a backend that answers when the test says so. */
function setup() {
  // The queue compares Date.now() with its last request, so the clock has to be faked along with
  // the timers.
  vi.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  const socket = new FakeSocket();
  const asked: { path: string; answer: Subject<unknown> }[] = [];
  // Serves both list and get, and notes only the path. The request stays open until answer is
  // called.
  const ask = (path: string): Subject<unknown> => {
    const answer = new Subject<unknown>();
    asked.push({ path, answer });
    return answer;
  };
  const siren = { sounds: false, ring: () => (siren.sounds = true), stop: () => (siren.sounds = false) };
  /** What this operator has in charge. */
  const mine = signal<AlertaSos[]>([]);
  TestBed.configureTestingModule({
    providers: [
      SosQueue,
      { provide: Siren, useValue: siren },
      { provide: SocketService, useValue: socket },
      { provide: SosPendingService, useValue: { list: mine, refresh: () => undefined } },
      { provide: ApiService, useValue: { list: ask, get: ask } },
    ],
  });
  // Creating the queue already sends a request to /sos, so asked holds one entry when setup
  // returns.
  const queue = TestBed.inject(SosQueue);
  const messages = TestBed.inject(Messages);
  return {
    queue,
    siren,
    asked,
    mine,
    socket,
    tell: (event: string, data?: unknown) => {
      socket.tell(event, data);
    },
    /** The oldest request to a path that stands without an answer. */
    answer: (path: string, body: unknown) => {
      // The path must have a request waiting. Taking it out of asked leaves there just what is
      // still unanswered, which the tests count.
      const index = asked.findIndex((one) => one.path === path);
      const [{ answer }] = asked.splice(index, 1) as [(typeof asked)[number]];
      if (body instanceof Error) answer.error(body);
      else answer.next(body);
      answer.complete();
    },
    // Empties the queue by putting away one alert after another, which also silences the siren.
    // Whatever a test wants to know about either has to be read before.
    ids: () => {
      const shown: string[] = [];
      for (let front = queue.current(); front; front = queue.current()) {
        shown.push(front._id);
        queue.putAway();
      }
      return shown;
    },
    told: () => messages.shown().map(({ summary, detail }) => `${summary}: ${detail}`),
  };
}

describe('the open alerts are read', () => {
  it('at the start, and oldest first they ring', () => {
    const { answer, ids, siren, told } = setup();
    // The newer alert is given first: a from 07:00 must still come before b from 07:59.
    answer(OPEN, { items: [alerta('b', { fecha: '2026-03-02T07:59:00Z' }), alerta('a', { fecha: '2026-03-02T07:00:00Z' })] });
    expect(siren.sounds).toBe(true);
    expect(told()).toEqual(['2 alertas SOS sin atender: Se cargaron alertas que estaban abiertas al reconectarse.']);
    expect([ids(), siren.sounds]).toEqual([['a', 'b'], false]);
  });

  it('for a connection within 3 s of the last time when these are over, and after a failure until there is an answer', () => {
    const { answer, asked, tell } = setup();
    answer(OPEN, { items: [] });
    tell('connect');
    // The first request left at 08:00:00, so the connection has to wait out the full 3000 ms:
    // nothing after 2900, one request after 100 more.
    vi.advanceTimersByTime(2900);
    expect(asked).toHaveLength(0);
    vi.advanceTimersByTime(100);
    // Each failure plans the next request 3 s later; if one were missing, answer would find
    // nothing to settle.
    for (let times = 0; times < 3; times++) {
      answer(OPEN, new Error());
      vi.advanceTimersByTime(3000);
    }
    answer(OPEN, new Error());
    // A connection doesn't wait for that.
    tell('connect');
    expect(asked).toHaveLength(1);
  });
});

describe('no answer undoes an event that came after its request had left', () => {
  it('an alert that was closed meanwhile stays away', () => {
    const { answer, ids, siren, tell } = setup();
    // The first request left at moment 0 and this event is moment 1, so a counts as settled later
    // than the answer and is left out of it.
    tell('sos:closed', { sos_id: 'a' });
    answer(OPEN, { items: [alerta('a'), alerta('b')] });
    expect([ids(), siren.sounds]).toEqual([['b'], false]);
  });

  it('after a gap each queued alert is read until its answer is the last word', () => {
    const { answer, queue, siren, tell, told } = setup();
    tell('sos:new', alerta('a'));
    tell('connect');
    // The connection is moment 1, the read leaves at 2 and the message is 3. The first answer,
    // which lacks the message, is therefore dropped and asked for again; the failure after it
    // costs 3 s more.
    tell('sos:message', { sos_id: 'a', mensaje: { _id: '1', texto: 'Auxilio' } });
    answer('/sos/a', { item: alerta('a') });
    expect(queue.current()?.mensajes).toHaveLength(1);
    answer('/sos/a', new Error());
    vi.advanceTimersByTime(3000);
    answer('/sos/a', { item: alerta('a', { estado: 'cerrada', cerrada_por_employee_id: { nombres: 'ANA', apellidos: 'GIL' } }) });
    expect([queue.current(), siren.sounds, told()]).toEqual([null, false, ['SOS Cerrada: Por ANA GIL']]);
  });

  it('an alert that was closed without a word, while the open ones were on their way, doesn’t stay', () => {
    const { answer, queue, siren, tell } = setup();
    // The connection comes after the first request had left, so events may have been missed in
    // between. Alerts from that answer are shown at once but each is read again by itself.
    tell('connect');
    answer(OPEN, { items: [alerta('a')] });
    expect(siren.sounds).toBe(true);
    answer('/sos/a', { item: alerta('a', { estado: 'cerrada' }) });
    expect([queue.current(), siren.sounds]).toEqual([null, false]);
  });

  it('one that nobody has in charge any more rings again', () => {
    const { answer, queue, siren, tell } = setup();
    tell('sos:new', alerta('a'));
    tell('sos:closed', { sos_id: 'a', accion: 'atendida' });
    // The check at the top of the loop runs after the event and again after the first answer:
    // still in charge means silence. Only the step back to 'abierta' rings.
    for (const estado of ['atendiendo', 'abierta'] as const) {
      expect(siren.sounds).toBe(false);
      queue.readAnew('a');
      answer('/sos/a', { item: alerta('a', { estado }) });
    }
    expect([queue.current()?.estado, siren.sounds]).toEqual(['abierta', true]);
  });

  it('one that is gone altogether goes from here, too', () => {
    const { answer, queue, tell } = setup();
    tell('sos:new', alerta('a'));
    queue.readAnew('a');
    // Other failures are tried again after 3 s; a 404 ends the reading and removes the alert.
    answer('/sos/a', Object.assign(new Error(), { status: 404 }));
    expect(queue.current()).toBeNull();
  });
});

describe('events', () => {
  it('an alert comes once and rings until nobody waits any more', () => {
    const { queue, siren, tell, told } = setup();
    tell('sos:new', alerta('a', { tipo_label: 'Primera' }));
    tell('sos:new', alerta('a', { tipo_label: 'Otra vez' }));
    tell('sos:new', alerta('b'));
    expect(queue.current()?.tipo_label).toBe('Primera');
    // b isn't in front, so its end is not announced, and a, still open, keeps the siren going.
    tell('sos:closed', { sos_id: 'b', closed_by_self: true });
    expect([siren.sounds, told()]).toEqual([true, []]);
    tell('sos:closed', { sos_id: 'a', accion: 'atendida', por: { cedula: '52' } });
    expect([siren.sounds, queue.current()?.estado, told()]).toEqual([false, 'atendiendo', ['SOS Atendida: Por 52']]);
    // Without por the message falls back to 'otro administrador', as it fell back to the cedula
    // before.
    tell('sos:closed', { sos_id: 'a', accion: 'cancelada', closed_by_self: true });
    expect([queue.current(), told().at(-1)]).toEqual([null, 'Cancelada por el emisor: Por otro administrador']);
  });

  it('positions and messages reach their alert, a message once', () => {
    const { queue, tell } = setup();
    tell('sos:new', alerta('a'));
    const gps = { lat: 3, lng: -76 };
    tell('sos:gps', { sos_id: 'a', gps });
    tell('sos:gps', { sos_id: 'x', gps });
    // Four messages leave three: the second '1' is known by its id, while those without an id
    // can't be told apart and both stay.
    for (const _id of ['1', '1', undefined, undefined]) tell('sos:message', { sos_id: 'a', mensaje: { _id } });
    expect(queue.current()).toMatchObject({ gps, gps_historico: [gps], mensajes: [{ _id: '1' }, {}, {}] });
  });
});

it('what is done here shows by itself where no live connection tells it', () => {
  const { answer, asked, queue, socket, tell } = setup();
  answer(OPEN, { items: [] });
  tell('sos:new', alerta('a'));
  // Connected, the queue trusts the event to come and asks nothing. Once disconnected, the same
  // call reads the alert itself.
  queue.acted('a');
  expect(asked).toHaveLength(0);
  socket.connected = false;
  queue.acted('a');
  answer('/sos/a', { item: alerta('a', { estado: 'atendiendo' }) });
  expect(queue.current()?.estado).toBe('atendiendo');
});

it('what the sender writes brings an alert back to whoever has it in charge and had put it away, without a noise', () => {
  const { answer, mine, queue, siren, tell } = setup();
  const [auxilio, vamos] = [
    { _id: '1', texto: '¡Suban al tercer piso!', from_rol: 'emisor' },
    { _id: '2', texto: 'Vamos', from_rol: 'central' },
  ] as SosMensaje[];
  const enCargo = alerta('a', { estado: 'atendiendo', mensajes: [] });
  mine.set([enCargo]);
  // Runs the effect that notes how much the sender has written so far, here 0. This first look
  // only sets the mark and brings nothing back.
  TestBed.tick();
  tell('sos:message', { sos_id: 'a', mensaje: vamos });
  tell('sos:message', { sos_id: 'otra', mensaje: auxilio });
  expect(queue.current()).toBeNull();
  tell('sos:message', { sos_id: 'a', mensaje: auxilio });
  // The message of the central came while the alert was put away, so the queue shows just the
  // sender's until the answer brings both.
  expect([queue.current()?.mensajes, siren.sounds]).toEqual([[auxilio], false]);
  answer('/sos/a', { item: { ...enCargo, mensajes: [vamos, auxilio] } });
  queue.putAway();

  // The list of those in charge tells what came without a connection, and nothing twice.
  const otro = { ...auxilio!, _id: '3' };
  // Putting the alert away noted one message of the sender. The first list has one too and changes
  // nothing; the second has two, and 2 > 1 brings the alert back.
  for (const [mensajes, shown] of [
    [[vamos!, auxilio!], undefined],
    [[vamos!, auxilio!, otro], 'a'],
  ] as const) {
    mine.set([{ ...enCargo, mensajes: [...mensajes] }]);
    TestBed.tick();
    expect(queue.current()?._id).toBe(shown);
  }
});

it('opened by hand an alert waits behind the others and makes no noise', () => {
  const { answer, asked, ids, queue, siren, told } = setup();
  answer(OPEN, { items: [] });
  queue.openExisting('a');
  queue.openExisting('b');
  // This answer is the bare alert, the next one wraps it in item: both forms are accepted.
  answer('/sos/b', alerta('b', { estado: 'cerrada' }));
  answer('/sos/a', { item: alerta('a') });
  // It is in the queue already, so no request leaves and asked stays empty.
  queue.openExisting('a');
  queue.openExisting('c');
  answer('/sos/c', new Error());
  expect([siren.sounds, asked.length, told()]).toEqual([
    false,
    0,
    ['No pudimos cargar la alerta: Verifica tu conexión e intenta de nuevo.'],
  ]);
  // The order is that of the answers, not of the calls: b was answered first. A closed alert stays
  // too, as it was opened by hand.
  expect(ids()).toEqual(['b', 'a']);
});
