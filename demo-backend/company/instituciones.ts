/*
 * Turns a small text table of schools into the demo's collection of institutions, and matches a
 * site to its school. The rows hold the fixed facts and the agreement, in days counted from today;
 * names, phones, addresses and tax numbers are drawn from one Chance. A row's position matters
 * too, since creation dates, mail addresses and two exceptions follow from it. The lookup at the
 * end takes the last word of a school's name in capitals, so "IE La Merced" is found for a site
 * whose name contains MERCED, and the first match wins.
 */
import type { Convenio, InstitucionEducativa } from '@company/institucion-educativa';
import type { UnidadNegocio } from '@company/unidad-negocio';
import { capitalizePersonName } from '@core/names/capitalize';
import { Collection } from '../core/collection';
import type { Catalogues } from './catalogues';
import { Chance } from './chance';
import { dayFrom } from './days';
import { APELLIDOS, HOMBRES, lines, MUJERES } from './names';

/** Name, city, sector, zone, pupils, levels, agreement, its first and last day from today. One is called "vigente" though its last day has passed. */
const INSTITUCIONES = lines(`
  IE Antonio Nariño|Cali|oficial|urbana|2140|basica_primaria,basica_secundaria,media|vigente|-320|210
  IE La Merced|Cali|oficial|urbana|1860|preescolar,basica_primaria,basica_secundaria,media|vigente|-250|115
  IE Santa Librada|Cali|oficial|urbana|1480|basica_secundaria,media,tecnica|vigente|-371|-6
  Universidad del Litoral|Buenaventura|privado|urbana|3920|superior,tecnica|vigente|-340|25
  Colegio Los Almendros|Palmira|privado|urbana|640|preescolar,basica_primaria,basica_secundaria,media|en_tramite||
  IE Simón Rodríguez|Jamundí|oficial|rural|415|basica_primaria,basica_secundaria|sin_convenio||
  Colegio San Bernardo del Valle|Tuluá|privado|urbana|905|basica_primaria,basica_secundaria,media|vencido|-420|-55
  Instituto Técnico del Pacífico|Buenaventura|oficial|urbana|1120|media,tecnica|terminado|-700|-335
  IE Rural El Mirador|Popayán|oficial|rural|230|preescolar,basica_primaria|vigente|-90|275
  Escuela Normal Los Farallones|Cali|mixto|urbana|720|basica_secundaria,media|terminado|-900|-540
`);

export function seedInstituciones(now: Date, { ciudades }: Catalogues, archivo: string): Collection<InstitucionEducativa> {
  const chance = new Chance('instituciones');
  // The two surnames are drawn independently, so the same one can come twice.
  const persona = (): string =>
    capitalizePersonName(`${chance.pick(chance.percent(50) ? HOMBRES : MUJERES)} ${chance.pick(APELLIDOS)} ${chance.pick(APELLIDOS)}`);
  // The ranges fix the digits at two, three and four after the leading 3, ten in all, as in 315
  // 482 1234.
  const celular = (): string => `3${chance.whole(10, 22)} ${chance.whole(200, 999)} ${chance.whole(1000, 9999)}`;
  // Reordering the rows changes more than their order: created_at runs from 900 days ago for the
  // first to 630 for the tenth, index 8 goes without a DANE code and index 9 is inactive.
  return new Collection(
    INSTITUCIONES.map(([nombre = '', ciudad, sector, zona, matricula, niveles = '', estado, inicio, fin], index) => {
      // The start day decides this, not the state: expired and ended agreements still count as
      // signed and keep their document and contact.
      const signed = !!inicio;
      // An empty cell is caught before Number, because Number('') is 0 and would turn a missing
      // day into today.
      const convenio = {
        estado,
        fecha_inicio: inicio ? dayFrom(now, Number(inicio)) : null,
        fecha_fin: fin ? dayFrom(now, Number(fin)) : null,
        notas: signed ? 'Firmado por la rectoría y la gerencia de operaciones.' : '',
        doc_url: signed ? archivo : null,
      } as Convenio;
      // The city has to equal municipio exactly, accents included; otherwise ciudad_id is null.
      return {
        _id: chance.id(),
        created_at: dayFrom(now, -900 + index * 30),
        nombre,
        // The smallest has none yet.
        ...(index === 8 ? {} : { codigo_dane: `1760010${String(chance.whole(10_000, 99_999))}` }),
        nit: `8${chance.whole(10, 99)}.${chance.whole(100, 999)}.${chance.whole(100, 999)}-${chance.whole(0, 9)}`,
        sector,
        zona,
        ciudad_id: ciudades.find(({ municipio }) => municipio === ciudad)?._id ?? null,
        direccion: `Cra ${chance.whole(1, 98)} # ${chance.whole(1, 120)}-${chance.whole(1, 99)}`,
        telefono: `602 ${chance.whole(300, 899)} ${chance.whole(1000, 9999)}`,
        email: `rectoria@colegio${index + 1}.example.com`,
        rector: { nombre: persona(), celular: celular(), email: `rector@colegio${index + 1}.example.com` },
        niveles: niveles.split(','),
        jornadas: zona === 'rural' ? ['unica'] : ['manana', 'tarde'],
        matricula_total: Number(matricula),
        responsables: signed
          ? [{ nombre: persona(), rol: 'Coordinación de convivencia', celular: celular(), horario: 'Lunes a viernes, 7:00 a 15:00' }]
          : [],
        convenio,
        notas: '',
        activo: index !== 9,
        adjuntos: signed ? [{ url: archivo, nombre: 'Acta de instalación.pdf', mime: 'application/pdf' }] : [],
      } as InstitucionEducativa;
    }),
  );
}

/** The school of which a site is a campus, by its name. */
export const escuelaDe = (
  { nombre }: Pick<UnidadNegocio, 'nombre'>,
  instituciones: Collection<InstitucionEducativa>,
): InstitucionEducativa | undefined =>
  instituciones.find((institucion) => nombre.includes(institucion.nombre.replace(/.* /, '').toLocaleUpperCase('es-CO')));
