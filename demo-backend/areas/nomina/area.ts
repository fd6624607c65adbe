/*
 * Imports payroll runs, lists and corrects their payslips, and prints receipts as PDF. An import
 * stores the run first and then its payslips, which point to it through `lote_id`. Which employee
 * a payslip belongs to is not stored: `registrosDe` matches document numbers at each reading, and
 * the counts in `contado` rest on that. Deleting a run deletes its payslips, which also makes room
 * to import it again.
 */
import { capitalizePersonName, capitalizeUnitName } from '@core/names/capitalize';
import { ConceptoNomina, LoteNomina, periodoDeNomina, RegistroNomina } from '@pages/nomina/desprendible';
import type { LoteGuardado, RegistroGuardado } from '../../company/nomina';
import type { Area } from '../../core/area';
import { pdf } from '../../core/pdf';
import { amount, pdfFacts, pdfTable, pdfTitle, pdfTotals } from '../../core/pdf-parts';
import { Fields, isRecord, textOf } from '../../core/records';
import { notFound, refuse } from '../../core/refusal';

const PERMISO = 'nomina.gestionar';

/** K42 writes some document numbers with points. */
const soloCifras = (cedula: string): string => cedula.replace(/[\s.,]/g, '');
/**
 * Amounts are whole numbers: 1250.6 becomes 1251. What isn't a finite number becomes 0, even a
 * text such as "1000".
 */
const entero = (value: unknown): number => (typeof value === 'number' && Number.isFinite(value) ? Math.round(value) : 0);
const conceptos = (value: unknown): ConceptoNomina[] =>
  (Array.isArray(value) ? value : [])
    .filter(isRecord)
    .map(({ etiqueta, valor }) => ({ etiqueta: textOf(etiqueta).trim(), valor: entero(valor) }));

/**
 * The fields that can be corrected later. Run, document number and basic salary are left out, so
 * an edit can't move a payslip to another run or person; the import adds them itself.
 */
const leerRegistro = (body: Fields): Omit<RegistroGuardado, '_id' | 'lote_id' | 'cedula' | 'sueldo_basico'> => ({
  nombre: textOf(body['nombre']).trim(),
  cargo: textOf(body['cargo']).trim(),
  dias_trabajados: textOf(body['dias_trabajados']).trim(),
  devengados: conceptos(body['devengados']),
  deducciones: conceptos(body['deducciones']),
  total_devengado: entero(body['total_devengado']),
  total_descuentos: entero(body['total_descuentos']),
  neto_a_pagar: entero(body['neto_a_pagar']),
});

/** What tells one run from another: K42 counts them, and each has its period. */
const mismaNomina = (una: LoteGuardado, otra: Omit<LoteGuardado, '_id'>): boolean =>
  (['empresa_nit', 'numero', 'periodo_inicio', 'periodo_fin'] as const).every((campo) => una[campo] === otra[campo]);

/** Payroll runs of K42, and the payslips of which employees see theirs in the portal. */
export const area: Area = ({ api, company: { lotesNomina, registrosNomina, empleados, centrosCosto } }) => {
  const porCedula = (): ReadonlyMap<string, string> => new Map(empleados.all().map(({ _id, cedula }) => [soloCifras(cedula), _id]));
  const registrosDe = (lote: string): RegistroNomina[] => {
    const personas = porCedula();
    return registrosNomina
      .filter(({ lote_id }) => lote_id === lote)
      .map((registro) => ({ ...registro, employee_id: personas.get(soloCifras(registro.cedula)) ?? null }));
  };
  // Counted from the payslips that exist now, so both numbers fall when one is deleted.
  const contado = (lote: LoteGuardado): LoteNomina => {
    const registros = registrosDe(lote._id);
    return { ...lote, total_registros: registros.length, vinculados: registros.filter(({ employee_id }) => employee_id).length };
  };

  api.get('/payroll', PERMISO, () => {
    // Newest first; runs without a creation date go to the end.
    const items = lotesNomina
      .all()
      .sort((a, b) => (b.created_at ?? '').localeCompare(a.created_at ?? ''))
      .map(contado);
    return { items, total: items.length };
  });

  // The file, the site and the duplicate are checked before anything is stored, so a refused
  // import leaves no half run behind.
  api.post('/payroll/import', PERMISO, ({ body }) => {
    const [batch, registros] = [body['batch'], Array.isArray(body['registros']) ? body['registros'].filter(isRecord) : []];
    if (!isRecord(batch) || !registros.length) throw refuse(400, 'El archivo no trae desprendibles.', { code: 'validation' });
    const sede = centrosCosto.get(textOf(batch['sede_centro_costo_id']));
    if (!sede) throw refuse(400, 'Escoja la sede administrativa de esta nómina.', { code: 'validation' });
    // A missing or empty day is kept as null, so two runs that lack the same day still compare as
    // equal.
    const dia = (value: unknown): string | null => textOf(value) || null;
    const nueva: Omit<LoteGuardado, '_id'> = {
      empresa_nombre: textOf(batch['empresa_nombre']),
      empresa_nit: textOf(batch['empresa_nit']),
      numero: textOf(batch['numero']),
      periodo_inicio: dia(batch['periodo_inicio']),
      periodo_fin: dia(batch['periodo_fin']),
      periodo_label: textOf(batch['periodo_label']),
      sede_centro_costo_id: sede._id,
      sede_label: sede.label,
    };
    if (lotesNomina.find((lote) => mismaNomina(lote, nueva))) {
      // Names the run by what it has, as in `N° 900 de Marzo 2024`. With neither number nor label
      // `cual` is empty and would leave two blanks in the sentence, which the `replace` below
      // makes one.
      const cual = [nueva.numero && `N° ${nueva.numero}`, nueva.periodo_label && `de ${nueva.periodo_label}`].filter(Boolean).join(' ');
      throw refuse(409, `La nómina ${cual} ya fue cargada. Para cargarla de nuevo, elimínela primero.`.replace('  ', ' '), {
        code: 'duplicate',
      });
    }
    // The run goes in first because its payslips need its `_id`.
    const { _id } = lotesNomina.add(nueva);
    for (const registro of registros) {
      // The number is stored as it came, points included; only the matching with employees strips
      // it.
      const cedula = textOf(registro['cedula']).trim();
      registrosNomina.add({ lote_id: _id, cedula, sueldo_basico: entero(registro['sueldo_basico']), ...leerRegistro(registro) });
    }
    const { total_registros: total, vinculados } = contado(lotesNomina.need(_id));
    return { total, vinculados };
  });

  api.get('/payroll/:id', PERMISO, ({ params }) => ({ item: contado(lotesNomina.need(params.id)) }));
  api.delete('/payroll/:id', PERMISO, ({ params }) => {
    const { _id } = lotesNomina.remove(params.id);
    // Without this the payslips would stay behind, pointing to a run that is gone.
    for (const registro of registrosNomina.filter(({ lote_id }) => lote_id === _id)) registrosNomina.remove(registro._id);
    return { ok: true };
  });

  api.get('/payroll/:id/registros', PERMISO, ({ params }) => {
    // `need` comes first, so an unknown run is refused instead of giving an empty list.
    const items = registrosDe(lotesNomina.need(params.id)._id);
    return { items, total: items.length };
  });
  api.put('/payroll/registros/:id', PERMISO, ({ params, body }) => ({
    item: registrosNomina.update(registrosNomina.need(params.id)._id, leerRegistro(body)),
  }));
  api.delete('/payroll/registros/:id', PERMISO, ({ params }) => {
    registrosNomina.remove(params.id);
    return { ok: true };
  });

  // Whoever was paid twice in a run has one receipt with both payslips.
  api.get('/payroll/:id/recibo', PERMISO, ({ params, query }) => {
    const lote = lotesNomina.need(params.id);
    const suyos = registrosDe(lote._id).filter(({ cedula }) => cedula === query['cedula']);
    if (!suyos.length) throw notFound();
    // The total printed is the stored one, not a sum of the rows above it.
    const tabla = (titulo: string, lista: readonly ConceptoNomina[], total: number) =>
      pdfTable(
        [titulo, 'Valor'],
        [...lista.map(({ etiqueta, valor }) => [etiqueta, amount(valor)]), [{ text: 'Total', bold: true }, amount(total, true)]],
        ['*', 'auto'],
      );
    // Each payslip starts on a page of its own. For the first, `index` is 0 and spreads nothing,
    // so the document doesn't open with an empty page.
    return pdf(`desprendible-${query['cedula'] ?? ''}.pdf`, {
      info: { title: `Desprendible de pago ${lote.periodo_label}` },
      content: suyos.map((registro, index) => ({
        ...(index && { pageBreak: 'before' as const }),
        stack: [
          ...pdfTitle('Desprendible de pago', [lote.periodo_label, periodoDeNomina(lote, ' al ')].filter(Boolean).join(' · '), {
            nombre: capitalizeUnitName(lote.empresa_nombre),
            nit: lote.empresa_nit,
          }),
          pdfFacts([
            ['Nombre', capitalizePersonName(registro.nombre)],
            ['Documento', registro.cedula],
            ['Cargo', capitalizePersonName(registro.cargo)],
            ['Días trabajados', registro.dias_trabajados],
            ['Nómina', lote.numero],
            ['Sede', lote.sede_label ?? ''],
          ]),
          tabla('Devengados', registro.devengados, registro.total_devengado),
          tabla('Deducciones', registro.deducciones, registro.total_descuentos),
          pdfTotals([['Neto a pagar', registro.neto_a_pagar]]),
        ],
      })),
    });
  });
};
