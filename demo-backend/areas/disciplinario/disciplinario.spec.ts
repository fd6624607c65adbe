/*
 * Checks disciplinary processes on two levels. The first group calls the rules directly with small
 * made-up processes: which decision stands, how working days are counted, how often an offence
 * occurred. The second drives the routes as a staff member, each test with a new demo and a
 * freshly opened process, and looks both at the answers and at what the company has stored. Its
 * helpers read the shared id when they are called, so a test can move on to another process by
 * assigning it.
 */
import type { EtapasProceso, VistaProceso } from '@pages/disciplinario/proceso-disciplinario';
import type { ProcesoGuardado } from '../../company/disciplinario';
import { Caller, callerFor } from '../../core/caller';
import { RunningDemo, startDemo } from '../../core/demo';
import { CUERPOS } from './documentos';
import { decisionEnFirme, diaHabil, vecesDe } from './reglas';

describe('rules', () => {
  // Each row gives the stored decision and appeal and then what must stand. Days count only with a
  // suspension, and an appeal's new outcome counts only if the appeal was answered with
  // 'modifica'.
  it.each<[string, Pick<ProcesoGuardado, 'decision' | 'recurso'>, object]>([
    ['none yet', {}, { resultado: null }],
    [
      'the days of a suspension',
      { decision: { resultado: 'suspension', dias: '3', inicio: '2026-12-28' } },
      { resultado: 'suspension', dias: '3', inicio: '2026-12-28' },
    ],
    ['no days left over in hidden fields', { decision: { resultado: 'llamado_atencion', dias: '3' } }, { resultado: 'llamado_atencion' }],
    [
      'a new decision',
      { decision: { resultado: 'terminacion' }, recurso: { resultado: 'modifica', nuevo_resultado: 'suspension', nuevos_dias: '2' } },
      { resultado: 'suspension', dias: '2' },
    ],
    [
      'not the new decision of an appeal that was turned down',
      { decision: { resultado: 'terminacion' }, recurso: { resultado: 'confirma', nuevo_resultado: 'sin_sancion' } },
      { resultado: 'terminacion' },
    ],
  ])('what stands in the end: %s', (_, proceso, decision) => {
    expect(decisionEnFirme(proceso)).toEqual(decision);
  });

  it('the answer to an appeal says how long the new suspension is, and from when', () => {
    const recurso = { resultado: 'modifica', nuevo_resultado: 'suspension', nuevos_dias: '1', fecha_resolucion: '2026-12-28' } as const;
    const proceso = { decision: { resultado: 'terminacion' }, recurso } as ProcesoGuardado;
    // The decision has no start of its own here, so the suspension runs from the day the appeal
    // was answered. One day must also be written in the singular.
    expect(JSON.stringify(CUERPOS.recurso(proceso))).toContain('1 día desde el 28 de diciembre de 2026');
  });

  // 18 December 2026 is a Friday. The four days from Monday 21 to Thursday 24 count, Friday 25 is
  // a holiday, and so the fifth working day is Monday 28. Without a starting day there is no
  // result.
  it.each([
    ['2026-12-18', 5, '2026-12-28'],
    ['2026-12-24', 1, '2026-12-28'],
    [null, 5, null],
  ])('%s and %i working days: %s', (desde, dias, hasta) => {
    expect(diaHabil(desde, dias)).toBe(hasta);
  });

  it('counts earlier offences, but none that came to nothing', () => {
    // Builds a closed process of the same worker for the same offence, which counts as it stands;
    // each row below changes one thing that should rule it out.
    const proceso = (_id: string, change: Partial<ProcesoGuardado>): ProcesoGuardado => ({
      _id,
      employee_id: 'ana',
      consecutivo: _id,
      created_at: `2026-0${_id}-01`,
      estado: 'cerrado',
      faltas: [{ codigo: '69.1', gravedad: 'grave' }],
      decision: { resultado: 'llamado_atencion' },
      ...change,
    });
    const now = proceso('9', { estado: 'apertura' });
    const todos = [
      proceso('1', {}),
      proceso('2', { estado: 'anulado' }),
      proceso('3', { estado: 'archivado' }),
      proceso('4', { decision: { resultado: 'sin_sancion' } }),
      proceso('5', { employee_id: 'luis' }),
      proceso('6', { faltas: [] }),
      now,
    ];
    // The two are process 1 and the one at hand. The others were annulled, archived, closed
    // without a sanction, belong to somebody else or do not name the offence.
    expect(vecesDe('69.1', now, todos)).toBe(2);
  });
});

describe('a process', () => {
  let demo: RunningDemo;
  let staff: Caller;
  let id: string;
  let employee_id: string;
  beforeEach(async () => {
    demo = await startDemo({ employees: 60 });
    staff = callerFor(demo);
    const { company } = demo.world;
    // Workers with a retirement or a process in the demo data are passed over, because an earlier
    // offence or an open retirement would change the results below.
    const busy = new Set([...company.retiros.all(), ...company.procesos.all()].map((one) => one.employee_id));
    employee_id = company.empleados.find(
      ({ _id, estado, accesos_apps }) => estado === 'activo' && !accesos_apps?.master && !busy.has(_id),
    )!._id;
    id = (await staff.post('/disciplinario', { employee_id, hechos: 'Durmió en el turno.', fecha_conocimiento: '2026-12-01' })).body.id;
  });
  afterEach(() => demo.close());

  // Returns the body without looking at the status, so a refused save shows only in what the test
  // expects next.
  const guardar = async (etapas: Partial<EtapasProceso>): Promise<VistaProceso> => (await staff.put(`/disciplinario/${id}`, etapas)).body;
  const cerrar = () => staff.post(`/disciplinario/${id}/cerrar`);

  it('goes on with its stages, and its receipt stays whatever a save brings along', async () => {
    const citada = await guardar({ citacion: { fecha_notificacion: '2026-12-18', fecha_diligencia: '2026-12-28' } });
    // The earliest day for the hearing is five working days after the notice of the 18th, the same
    // sum as in the table above.
    expect(citada).toMatchObject({ proceso: { estado: 'citado' }, docs: { citacion: true }, plazos: { diligencia_desde: '2026-12-28' } });
    await staff.post(`/disciplinario/${id}/citacion/recibida`);
    // The notice date changes but the hearing does not, so the receipt must survive although the
    // body sends it as null.
    const otra = await guardar({ citacion: { fecha_notificacion: '2026-12-17', fecha_diligencia: '2026-12-28', recibida_at: null } });
    expect(otra.proceso.citacion).toMatchObject({ fecha_notificacion: '2026-12-17', recibida_medio: 'entrega personal' });
  });

  // The states of the signing requests that came from this process.
  const envios = (): string[] => demo.world.company.firmas.filter(({ origen }) => origen?.id === id).map(({ estado }) => estado);

  // Each row gives the new citation, then the receipt and the state of the signing request
  // expected after it. A new day or a change to video makes it another hearing; a new person in
  // charge does not.
  it.each([
    ['moved', { fecha_diligencia: '2026-12-29', hora: '09:00', lugar: 'Sala 2' }, null, 'anulado'],
    ['by video', { fecha_diligencia: '2026-12-28', hora: '09:00', modalidad: 'virtual', lugar: 'Sala 2' }, null, 'anulado'],
    [
      'led by somebody else',
      { fecha_diligencia: '2026-12-28', hora: '09:00', lugar: 'Sala 2', dirige: 'Ana' },
      'entrega personal',
      'pendiente',
    ],
  ] as const)('calls the worker anew to a hearing that is %s', async (_, citacion, recibida_medio, envio) => {
    await guardar({ citacion: { fecha_diligencia: '2026-12-28', hora: '09:00', lugar: 'Sala 2' } });
    await staff.post(`/disciplinario/${id}/firma/citacion`);
    await staff.post(`/disciplinario/${id}/citacion/recibida`);
    // The body claims a receipt by signature. Neither outcome shows it, since the receipt comes
    // from the stored citation or is cleared.
    const { proceso } = await guardar({ citacion: { ...citacion, recibida_at: '2026-12-18', recibida_medio: 'firma' } });
    expect([proceso.citacion?.recibida_medio, envios()]).toEqual([recibida_medio, [envio]]);
  });

  // The missing date depends on where the suspension comes from: one decided at first needs its
  // own start, one that replaces a termination starts with the answer to the appeal.
  it('begins no suspension on a day that nobody wrote', async () => {
    await guardar({ decision: { resultado: 'suspension', dias: '3' } });
    expect((await cerrar()).body.detail).toBe('Escriba el inicio de la suspensión antes de cerrar.');
    await guardar({ decision: { resultado: 'terminacion' } });
    const recurso = { resultado: 'modifica', nuevo_resultado: 'suspension', nuevos_dias: '2' } as const;
    await guardar({ recurso });
    expect((await cerrar()).body.detail).toBe('Escriba la fecha de la respuesta al recurso antes de cerrar.');
    await guardar({ recurso: { ...recurso, fecha_resolucion: '2026-12-28' } });
    const { ausencia_id } = (await cerrar()).body;
    expect(demo.world.company.ausencias.need(ausencia_id).fecha_inicio).toContain('2026-12-28');
  });

  it('has nothing signed any more once it is annulled', async () => {
    await guardar({ citacion: { fecha_diligencia: '2026-12-28' } });
    await staff.post(`/disciplinario/${id}/firma/citacion`);
    await staff.post(`/disciplinario/${id}/anular`, { motivo: 'Se abrió por error' });
    // The citation is still stored, so the 409 comes from the annulment and not from a missing
    // document.
    expect([envios(), (await staff.post(`/disciplinario/${id}/firma/citacion`)).status]).toEqual([['anulado'], 409]);
  });

  it('closes neither without a decision nor with an appeal that waits, and then has the suspension recorded', async () => {
    expect((await cerrar()).body.detail).toContain('decisión');
    await guardar({ decision: { resultado: 'suspension', dias: '3', inicio: '2026-12-28' } });
    // An appeal with a date but no answer blocks the closing, even though a decision is already
    // there.
    await guardar({ recurso: { fecha: '2026-12-26' } });
    expect((await cerrar()).body.detail).toContain('recurso');
    await guardar({ recurso: { fecha: '2026-12-26', resultado: 'confirma' } });
    const { ausencia_id } = (await cerrar()).body;
    // Both ends count: three days from the 28th end on the 30th.
    expect(demo.world.company.ausencias.need(ausencia_id)).toMatchObject({
      employee_id,
      tipo: 'suspension',
      subtipo: 'disciplinaria',
      estado: 'aprobada',
      fecha_inicio: expect.stringContaining('2026-12-28'),
      fecha_fin: expect.stringContaining('2026-12-30'),
    });
    expect((await staff.put(`/disciplinario/${id}`, { decision: {} })).status).toBe(409);
  });

  // Both values are refused when the decision is saved, not only on closing: 9 is above the limit
  // for this process and 2,5 is not a whole number.
  it.each(['9', '2,5'])('refuses more days than the law allows, and half ones: %s', async (dias) => {
    expect((await staff.put(`/disciplinario/${id}`, { decision: { resultado: 'suspension', dias } })).status).toBe(422);
  });

  it('opens a termination, or says that one is open already', async () => {
    await guardar({ decision: { resultado: 'terminacion' } });
    const { retiro_id } = (await cerrar()).body;
    expect(demo.world.company.retiros.need(retiro_id)).toMatchObject({ employee_id, motivo: 'justa_causa', estado: 'en_proceso' });

    // A second process for the same worker, whose retirement from the first is still open. It must
    // close without a retiro_id and with a notice instead.
    id = (await staff.post('/disciplinario', { employee_id, hechos: 'Otra vez.' })).body.id;
    await guardar({ decision: { resultado: 'terminacion' } });
    expect((await cerrar()).body).toEqual({ requiere_retiro: true, retiro_aviso: expect.stringContaining('ya tiene un retiro') });
  });

  it('is archived by the answer that revokes its decision', async () => {
    await guardar({ decision: { resultado: 'terminacion' } });
    // Saving the answer is enough to end the process, so closing it afterwards is refused.
    expect((await guardar({ recurso: { fecha: '2026-12-26', resultado: 'revoca' } })).proceso.estado).toBe('archivado');
    expect((await cerrar()).status).toBe(409);
  });

  it('makes its documents and sends them as they are stored', async () => {
    await guardar({ citacion: { fecha_diligencia: '2026-12-28', hora: '09:00' } });
    expect((await staff.get(`/disciplinario/${id}/pdf/citacion`)).headers.get('content-type')).toBe('application/pdf');
    // No hearing has been recorded, so its minutes do not exist yet.
    expect((await staff.get(`/disciplinario/${id}/pdf/acta`)).status).toBe(409);
    expect((await staff.post(`/disciplinario/${id}/firma/citacion`)).body).toMatchObject({ enlace: expect.stringContaining('/firmar?t=') });
  });
});
