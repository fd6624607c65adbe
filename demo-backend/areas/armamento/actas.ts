/*
 * Runs the life of weapon actas: deliveries and returns are drafted, signed, approved into a PDF,
 * and may be cancelled, disabled or extended by an annex. Handlers check first, then move weapons
 * with entregar and recibir, and finish in step, which appends events, lets segunFirmas settle the
 * state, stores the acta and tells the consoles. A delivery takes its weapons out when it is
 * drafted, whereas a return brings them back only when it is approved. Making the PDF is
 * asynchronous, so handlers that wait for it must look at the stored acta again afterwards.
 */
import { fullNameOf, idOf } from '@core/names/references';
import { counted } from '@core/names/words';
import { armasDevueltas, CAUSAS_INHABILITACION, sinFirmar } from '@pages/armamento/asignacion';
import type { ArmaAsignacion, EventoAsignacion, FirmaAsignacion, LineaArma } from '@pages/armamento/asignacion';
import type { Demo } from '../../core/area';
import type { SignedIn } from '../../core/auth';
import { newId } from '../../core/collection';
import { answerList, embed, Fields, isRecord, only, textOf } from '../../core/records';
import { notFound, Refusal, refuse } from '../../core/refusal';
import { anotar } from '../empleados/empleados';
import { generarActa } from './acta-pdf';
import { firmasDe, segunFirmas, sinFirma } from './firmas';
import { entregar, recibir, seesWeapon } from './inventario';

const read = 'armamento.read';
const assign = 'armamento.asignar';
const PERSON = ['nombres', 'apellidos', 'cedula', 'foto_url'];
const WEAPON = ['clase', 'marca', 'serie', 'calibre', 'capacidad_carga', 'tipo_permiso', 'vencimiento'];

/**
 * Builds the refusal without throwing it, so callers write the throw themselves and TypeScript
 * sees that the flow ends there.
 */
const invalid = (text: string): Refusal => refuse(422, text, { code: 'validation_error' });
/** A refusal whose reason the console shows as it stands. */
const hinted = (code: string, hint: string): Refusal => refuse(409, hint, { code, detail: { hint } });

/**
 * Anything but an array becomes an empty list, references without an id are dropped, and
 * duplicates keep their first place: a, b, a gives a, b.
 */
const idsOf = (value: unknown): string[] => (Array.isArray(value) ? [...new Set(value.flatMap((ref) => idOf(ref) ?? []))] : []);
/**
 * Ammunition becomes a whole number from 0 up: "12.7" gives 12, -3 gives 0, and text that is no
 * number gives 0.
 */
const lineasDe = (value: unknown): LineaArma[] =>
  (Array.isArray(value) ? value.filter(isRecord) : []).map(({ arma_id, municion_cantidad }) => ({
    arma_id: idOf(arma_id),
    municion_cantidad: Math.max(0, Math.floor(Number(municion_cantidad)) || 0),
  }));
/**
 * Going through idsOf, a weapon written on two lines is moved and checked once, although both
 * lines stay in the acta.
 */
const armasDe = ({ armas }: Pick<ArmaAsignacion, 'armas'>): string[] => idsOf(armas.map(({ arma_id }) => arma_id));

/** Deliveries and returns, from their first signature to the last word about them. */
export function actasRoutes(demo: Demo): void {
  const { api, company, control, events, fotos, outbox } = demo;
  const { armas, actasArmas: actas, empleados, unidades } = company;
  const people = only(empleados, PERSON);
  const references = {
    un_id: only(unidades, ['nombre']),
    entrega_employee_id: people,
    recibe_employees: people,
    'armas.arma_id': only(armas, WEAPON),
    'firmas.employee_id': people,
  };
  const now = (): string => new Date().toISOString();
  const nombre = (id: unknown): string => fullNameOf(empleados.get(idOf(id) ?? ''));
  const evento = (tipo: string, por: unknown, more: Partial<EventoAsignacion> = {}): EventoAsignacion => ({
    tipo,
    en: now(),
    por_nombre: fullNameOf(por),
    ...more,
  });

  /** Stores a step, its events and the state that follows from the signatures, and tells every console once. */
  const step = (acta: ArmaAsignacion, eventos: readonly EventoAsignacion[], told = 'armamento:asignacion_actualizada') => {
    // New events go after the old ones, so the list stays in the order things happened.
    const next = segunFirmas({ ...acta, eventos: [...(acta.eventos ?? []), ...eventos], updated_at: now() }, now());
    const item = embed(actas.put(next), references);
    // Sent after the acta is stored, so a console that fetches it on hearing the event finds the
    // new version. The event carries just the id.
    events.emit(told, { _id: acta._id });
    return { item };
  };
  const pedirFirmas = ({ consecutivo, firmas }: ArmaAsignacion, before: readonly FirmaAsignacion[] = []): void => {
    // Holds who was already waiting to sign in the earlier version, so that an edit does not
    // notify them twice. Someone whose signature was just rejected had signed in that version, is
    // not in this set, and is asked again.
    const asked = new Set(before.filter(({ firmada_en }) => !firmada_en).map(({ employee_id }) => idOf(employee_id)));
    for (const { employee_id, firmada_en } of firmas) {
      if (firmada_en || asked.has(idOf(employee_id))) continue;
      const to = empleados.get(idOf(employee_id) ?? '')?.cedula ?? '';
      outbox.send({ channel: 'push', to, text: `Tiene pendiente firmar el acta de armamento ${consecutivo}.` });
    }
  };

  /** What a delivery says, as far as it can be true. */
  const entregaDe = (
    body: Fields,
  ): Pick<ArmaAsignacion, 'un_id' | 'entrega_employee_id' | 'recibe_employees' | 'armas' | 'observaciones'> => {
    const entrega = {
      un_id: idOf(body['un_id']),
      entrega_employee_id: idOf(body['entrega_employee_id']),
      recibe_employees: idsOf(body['recibe_employees']),
      armas: lineasDe(body['armas']),
      observaciones: textOf(body['observaciones']).trim(),
    };
    const { un_id, entrega_employee_id, recibe_employees } = entrega;
    if (!unidades.get(un_id ?? '')) throw invalid('Falta la unidad de negocio.');
    // The id && part refuses a missing deliverer, which would otherwise be looked up as null. An
    // empty list of receivers passes this test, which is why the next line checks its length.
    if (![entrega_employee_id, ...recibe_employees].every((id) => id && empleados.get(id))) throw invalid('Falta quien entrega o recibe.');
    if (!recibe_employees.length || !entrega.armas.length) throw invalid('Faltan receptores o armas.');
    if (entrega_employee_id && recibe_employees.includes(entrega_employee_id)) throw invalid('El supervisor no puede recibir.');
    return entrega;
  };
  /** Weapons join a delivery only out of the armoury, and only those that the person administers. */
  const needFree = (ids: readonly string[], user: SignedIn): void => {
    // Stops at the first weapon that cannot go out. Callers run this before entregar, so a refusal
    // leaves every weapon where it was. An id that is not found gets the same code, without a
    // serie in the detail.
    for (const id of ids) {
      const arma = armas.get(id);
      if (arma?.estado === 'disponible' && seesWeapon(user, arma)) continue;
      throw refuse(409, 'Un arma ya no está disponible.', { code: 'arma_no_disponible', detail: arma ? { serie: arma.serie } : {} });
    }
  };
  /** An acta is seen by who sees one of its weapons. */
  const visible = (user: SignedIn, acta: ArmaAsignacion): boolean =>
    armasDe(acta).some((id) => {
      const arma = armas.get(id);
      return !!arma && seesWeapon(user, arma);
    });
  const need = (id: string, user: SignedIn): ArmaAsignacion => {
    const acta = actas.need(id);
    // An acta the user may not see is answered exactly like one that does not exist.
    if (!visible(user, acta)) throw notFound();
    return acta;
  };
  // Deliveries and returns share one count: with 41 actas stored the next is ENT-00042 or
  // DEV-00042, and the one after it 00043 whatever its kind. This relies on actas never being
  // removed from the collection; cancelling one keeps it, so its number stays taken.
  const consecutivo = (prefix: string): string => `${prefix}-${String(actas.size + 1).padStart(5, '0')}`;

  api.get('/arma-asignaciones', read, ({ query, user }) => {
    // As they were made, the newest first: who looks for the returns of a delivery reads one page.
    const found = actas.filter((acta) => visible(user, acta)).reverse();
    return answerList(found, query, { references, search: ['consecutivo'] });
  });
  api.get('/arma-asignaciones/:id', read, ({ params, user }) => ({ item: embed(need(params.id, user), references) }));

  api.post('/arma-asignaciones', assign, ({ body, user }) => {
    const entrega = entregaDe(body);
    needFree(armasDe(entrega), user);
    const _id = newId();
    const acta: ArmaAsignacion = {
      _id,
      ...entrega,
      consecutivo: consecutivo('ENT'),
      tipo: 'entrega',
      estado: 'firmas_pendientes',
      firmas: firmasDe(entrega),
      eventos: [],
      created_at: now(),
    };
    // The weapons go out under this acta's id right away, before anybody signs, and that id is
    // what recibir is given later to bring them back.
    entregar(company, armasDe(acta), _id, idOf(acta.un_id) ?? '');
    pedirFirmas(acta);
    return step(acta, [evento('creada', user.employee)], 'armamento:asignacion_creada');
  });

  api.put('/arma-asignaciones/:id', assign, ({ params, body, user }) => {
    const before = need(params.id, user);
    if (!sinFirmar(before) || before.tipo !== 'entrega') {
      throw refuse(409, 'El acta ya no se puede editar.', { code: 'estado_no_editable' });
    }
    // The body replaces every field that entregaDe returns, while the number, the events and the
    // creation date stay those of the earlier version.
    const acta = { ...before, ...entregaDe(body) };
    const [had, has] = [armasDe(before), armasDe(acta)];
    // Only weapons new to the acta must be free, because the kept ones are already out under it.
    // Going from A, B, C to B, C, D, the check covers D, A is handed back, and B and C stay out.
    const added = has.filter((id) => !had.includes(id));
    needFree(added, user);
    recibir(
      company,
      had.filter((id) => !has.includes(id)),
      acta._id,
    );
    // What came back meanwhile, and may be out elsewhere, stays where it is.
    const out = has.filter((id) => armas.get(id)?.entrega_id === acta._id);
    // The kept weapons are handed over again too, since the edit may have changed the unit they go
    // to.
    entregar(company, [...out, ...added], acta._id, idOf(acta.un_id) ?? '');
    const firmas = firmasDe(acta, before.firmas);
    pedirFirmas({ ...acta, firmas }, before.firmas);
    return step({ ...acta, firmas }, [evento('editada', user.employee)]);
  });

  /** A person signs where he or she still has to: a new signature, and a new selfie, each time. */
  const firmar = (acta: ArmaAsignacion, id: string): { item: ArmaAsignacion } => {
    // Matches every unsigned row of that person, so one call signs them all, with the same two
    // pictures.
    const isNext = ({ employee_id, firmada_en }: FirmaAsignacion): boolean => idOf(employee_id) === id && !firmada_en;
    if (!sinFirmar(acta) || !acta.firmas.some(isNext))
      throw hinted('sin_firma_pendiente', 'Esa persona no tiene nada por firmar en el acta.');
    const pictures = { firma_url: picture('firma'), selfie_url: picture('retrato') };
    const firmas = acta.firmas.map((firma) => (isNext(firma) ? { ...firma, ...pictures, firmada_en: now() } : firma));
    return step({ ...acta, firmas }, [evento('firma', empleados.get(id))], 'armamento:firma_completada');
  };
  // One counter serves both kinds of picture and is raised before use. With three pictures of each
  // kind, the first signing takes signature 1 and portrait 2, the second signature 0 and portrait
  // 1. An empty list gives an empty address.
  let taken = 0;
  const picture = (what: 'firma' | 'retrato'): string => fotos[what][++taken % fotos[what].length] ?? '';
  // Uses actas.need rather than the need above, because a signer does not have to administer any
  // of the weapons. The id comes from the session, so people sign only for themselves here.
  api.post('/arma-asignaciones/:id/firmar', 'signed in', ({ params, user }) => firmar(actas.need(params.id), user.employee._id));
  // Somebody signs in the employee portal: { "acta": "ENT-00042", "cedula": "1144038217" }, or everybody who still has to.
  control.action('firmar-armamento', ({ acta: numero, cedula }) => {
    const acta = actas.find(({ consecutivo }) => consecutivo === textOf(numero));
    if (!acta) throw refuse(404, `No hay un acta ${textOf(numero)}.`);
    const pending = acta.firmas.filter(({ firmada_en }) => !firmada_en).flatMap(({ employee_id }) => idOf(employee_id) ?? []);
    // Duplicates are removed because firmar signs all rows of a person at once and would refuse a
    // second call for the same one. An unknown cedula becomes an empty id, which firmar refuses as
    // having nothing to sign.
    const who = cedula ? [empleados.find((one) => one.cedula === textOf(cedula))?._id ?? ''] : [...new Set(pending)];
    // The acta is read anew on each turn: firmar stores a new version, and starting from the old
    // one would wipe out the signature before it.
    for (const id of who) firmar(actas.need(acta._id), id);
    return { item: embed(actas.need(acta._id), references) };
  });

  api.post('/arma-asignaciones/:id/anular-firma', assign, ({ params, body, user }) => {
    const acta = need(params.id, user);
    const id = textOf(body['employee_id']);
    const isTheirs = ({ employee_id, firmada_en }: FirmaAsignacion): boolean => idOf(employee_id) === id && !!firmada_en;
    if (!sinFirmar(acta)) throw hinted('estado_invalido', 'El acta ya no admite cambios en sus firmas.');
    if (!acta.firmas.some(isTheirs)) throw hinted('firma_no_capturada', 'Esa persona todavía no ha firmado.');
    // The part affects just the wording of the event, and any other value names both. The
    // signature row goes through sinFirma in the same way in all cases.
    const parte = { firma: 'la firma', selfie: 'la selfie' }[textOf(body['parte'])] ?? 'la firma y la selfie';
    const motivo = textOf(body['motivo']).trim();
    // With a reason the text ends in ": " and that reason, without one in a full stop.
    const descripcion = `Se rechazó ${parte} de ${nombre(id)}${motivo ? `: ${motivo}` : '.'}`;
    const firmas = acta.firmas.map((firma) => (isTheirs(firma) ? sinFirma(firma) : firma));
    // Passing the earlier signatures limits the notice to the person rejected here, as the others
    // still pending were asked before.
    pedirFirmas({ ...acta, firmas }, acta.firmas);
    return step({ ...acta, firmas }, [evento('firma_anulada', user.employee, { descripcion })]);
  });

  api.post('/arma-asignaciones/:id/validar-generar', 'armamento.generar_acta', async ({ params, user }) => {
    const acta = need(params.id, user);
    const refusal = hinted('estado_invalido', 'El acta cambió mientras la revisaba: vuelva a abrirla.');
    if (acta.estado !== 'aprobacion_pendiente') throw refusal;
    // Other requests can run during this wait. The comparison after it is by identity and works
    // because step stores a new object for each change, so any step taken meanwhile makes the acta
    // differ.
    const acta_url = await generarActa(demo, acta);
    // Somebody may have rejected a signature while the document was made.
    if (actas.get(acta._id) !== acta) throw refusal;
    const aprobacion = { por_nombre: fullNameOf(user.employee), en: now() };
    // The weapons of a return are out under the delivery it belongs to, so they are received
    // against the parent's id and not the return's own.
    if (acta.tipo === 'devolucion') recibir(company, armasDe(acta), acta.asignacion_padre_id ?? '');
    // This sentence is also the key by which earlier entries are recognised below, as in "Recibió
    // 2 armas: acta ENT-00042." Changing its wording would enter the same delivery a second time
    // for people who already have it.
    const hecho = `${acta.tipo === 'devolucion' ? 'Devolvió' : 'Recibió'} ${counted(acta.armas.length, 'arma', 'armas')}: acta ${acta.consecutivo}.`;
    // Signed again after an annex, the acta is news only to those who joined.
    const saben = company.eventos.filter(({ descripcion }) => descripcion === hecho).map(({ employee_id }) => employee_id);
    for (const id of idsOf(acta.recibe_employees)) if (!saben.includes(id)) anotar(company, user, id, 'Armamento', hecho);
    // One timestamp serves the approval and the generated document, so both show the same moment.
    return step({ ...acta, estado: 'firmada', acta_url, acta_generada_en: aprobacion.en, aprobacion }, [
      evento('aprobada', user.employee),
      evento('acta_generada', user.employee, { acta_url }),
    ]);
  });
  api.post('/arma-asignaciones/:id/generar-acta', 'armamento.generar_acta', async ({ params, user }) => {
    // Has no condition on the state, so a document can be made while signatures are still pending.
    const acta_url = await generarActa(demo, need(params.id, user));
    // The acta is fetched again after the wait, so that changes stored in the meantime are kept
    // rather than overwritten by the version that was printed.
    return step({ ...need(params.id, user), acta_url, acta_generada_en: now() }, [evento('acta_generada', user.employee, { acta_url })]);
  });

  api.post('/arma-asignaciones/:id/anular', assign, ({ params, body, user }) => {
    const acta = need(params.id, user);
    if (!sinFirmar(acta)) throw refuse(409, 'El acta ya no se puede anular.', { code: 'estado_no_anulable' });
    const motivo = textOf(body['motivo']).trim();
    if (motivo.length < 5) throw invalid('Falta el motivo.');
    // A return that is cancelled has not moved anything yet, since its weapons come back on
    // approval, so only a delivery has weapons to give back.
    if (acta.tipo === 'entrega') recibir(company, armasDe(acta), acta._id);
    const anulacion = { motivo, por_nombre: fullNameOf(user.employee), en: now() };
    return step({ ...acta, estado: 'anulada', anulacion }, [evento('anulada', user.employee)]);
  });

  api.post('/arma-asignaciones/:id/inhabilitar', assign, ({ params, body, user }) => {
    const acta = need(params.id, user);
    if (acta.tipo !== 'entrega' || acta.estado !== 'firmada') {
      throw refuse(409, 'Solo se inhabilita una entrega firmada.', { code: 'estado_invalido' });
    }
    const [causa, causa_otra, justificacion] = ['causa', 'causa_otra', 'justificacion'].map((field) => textOf(body[field]).trim());
    // Object.hasOwn keeps inherited names such as toString from passing as a cause. The
    // justification is measured after trimming and needs at least 5 characters.
    if (!causa || !Object.hasOwn(CAUSAS_INHABILITACION, causa) || (justificacion?.length ?? 0) < 5)
      throw invalid('Falta la causa o su justificación.');
    recibir(company, armasDe(acta), acta._id);
    const inhabilitacion = { causa, causa_otra, justificacion, por_nombre: fullNameOf(user.employee), en: now() };
    return step({ ...acta, estado: 'inhabilitada', inhabilitacion }, [evento('inhabilitada', user.employee)]);
  });

  api.post('/arma-asignaciones/:id/anexo', assign, ({ params, body, user }) => {
    const acta = need(params.id, user);
    const [incluir, excluir, nota] = [idsOf(body['incluir']), idsOf(body['excluir']), textOf(body['nota']).trim()];
    if (acta.tipo !== 'entrega' || acta.estado !== 'firmada') {
      throw refuse(409, 'El anexo solo aplica a un acta firmada.', { code: 'estado_invalido_anexo' });
    }
    const reciben = idsOf(acta.recibe_employees);
    // Neither a current receiver nor the person who delivers can be added, so nobody ends up twice
    // in the acta through an annex.
    if (incluir.some((id) => reciben.includes(id) || id === idOf(acta.entrega_employee_id))) {
      throw refuse(409, 'Alguien ya está en el acta.', { code: 'incluir_ya_participante' });
    }
    if (excluir.some((id) => !reciben.includes(id))) throw refuse(409, 'Alguien no recibe.', { code: 'excluir_no_participante' });
    // With receivers A and B, excluding A and including C gives B, C. Excluding both without
    // including anyone leaves an empty list, which is refused below.
    const recibe_employees = [...reciben.filter((id) => !excluir.includes(id)), ...incluir];
    if (nota.length < 10 || !incluir.concat(excluir).length) throw invalid('El anexo está incompleto.');
    if (!recibe_employees.length) throw refuse(422, 'Tiene que quedar al menos una persona que reciba.', { code: 'sin_receptores' });
    // Whoever delivers has to sign again after an annex, even though he or she signed the earlier
    // version. The old signatures are handed to firmasDe, and the receivers' rows stay as it
    // returns them.
    const firmas = firmasDe({ ...acta, recibe_employees }, acta.firmas).map((firma) => (firma.rol === 'entrega' ? sinFirma(firma) : firma));
    // One event for each kind of change, and a kind without people is left out, so an annex that
    // only adds someone records no exclusion.
    const anexos = [
      { tipo: 'anexo_inclusion', hecho: 'Se incluyó a', ids: incluir },
      { tipo: 'anexo_exclusion', hecho: 'Se excluyó a', ids: excluir },
    ].filter(({ ids }) => ids.length);
    // Nobody has checked the new signatures yet.
    const next: ArmaAsignacion = { ...acta, estado: 'firmas_pendientes', recibe_employees, firmas, aprobacion: null };
    // Called without the earlier signatures, so everybody who has to sign now gets a notice.
    pedirFirmas(next);
    return step(
      next,
      anexos.map(({ tipo, hecho, ids }) => evento(tipo, user.employee, { descripcion: `${hecho} ${ids.map(nombre).join(', ')}: ${nota}` })),
    );
  });

  api.post('/arma-asignaciones/:id/devolucion', assign, ({ params, body, user }) => {
    const entrega = need(params.id, user);
    if (entrega.tipo !== 'entrega' || entrega.estado !== 'firmada') {
      throw refuse(409, 'La entrega aún no está firmada.', { code: 'entrega_no_firmada' });
    }
    // A return may cover part of a delivery; the rest can follow in further returns, each naming
    // the same parent.
    const lineas = lineasDe(body['armas']);
    const vuelven = armasDe({ armas: lineas });
    if (vuelven.some((id) => !armasDe(entrega).includes(id))) {
      throw refuse(409, 'Un arma no pertenece a la entrega.', { code: 'arma_no_pertenece_a_entrega' });
    }
    // Returns of this delivery are tested one at a time, so that the refusal can name the number
    // of the one that already holds the weapon.
    const repetida = actas
      .filter(({ asignacion_padre_id }) => asignacion_padre_id === entrega._id)
      .find((otra) => vuelven.some((id) => armasDevueltas(entrega._id, [otra]).has(id)));
    if (repetida) {
      throw refuse(409, 'Un arma ya fue devuelta.', { code: 'arma_ya_devuelta', detail: { consecutivo: repetida.consecutivo } });
    }
    // Only a real boolean true counts; the text "true" does not waive the signatures.
    const aceptar_sin_firmas = body['aceptar_sin_firmas'] === true;
    const observaciones = textOf(body['observaciones']).trim();
    if (aceptar_sin_firmas && observaciones.length < 10) {
      throw refuse(422, 'Falta el motivo.', { code: 'observaciones_requeridas_sin_firmas' });
    }
    const entrega_employee_id = textOf(body['entrega_employee_id']);
    // In a return recibe_employees are the people who bring the weapons back, as the "Devolvió"
    // entry on approval shows, and entrega_employee_id is the other party. When signatures are
    // waived, any names sent for them are ignored.
    const recibe_employees = aceptar_sin_firmas ? [] : idsOf(body['recibe_employees']);
    if (!empleados.get(entrega_employee_id) || !vuelven.length || !(aceptar_sin_firmas || recibe_employees.length)) {
      throw invalid('Falta quien recibe, quien devuelve o las armas.');
    }
    const firmantes = { entrega_employee_id, recibe_employees, aceptar_sin_firmas };
    // The unit is taken from the delivery rather than from the body, and at most five attachments
    // are kept. No weapon moves here; that waits for the approval.
    const acta: ArmaAsignacion = {
      _id: newId(),
      consecutivo: consecutivo('DEV'),
      tipo: 'devolucion',
      estado: 'firmas_pendientes',
      un_id: entrega.un_id,
      ...firmantes,
      armas: lineas,
      observaciones,
      asignacion_padre_id: entrega._id,
      created_at: now(),
      adjuntos_devolucion: Array.isArray(body['adjuntos_devolucion']) ? body['adjuntos_devolucion'].map(textOf).slice(0, 5) : [],
      firmas: firmasDe(firmantes),
    };
    pedirFirmas(acta);
    return step(acta, [evento('creada', user.employee)], 'armamento:asignacion_creada');
  });
}
