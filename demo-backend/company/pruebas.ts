/*
 * Builds sample selection tests out of question banks written as rows of text. The banks are
 * parsed once, when the module loads, and seedPruebas wraps them with a name, a time limit and a
 * pass mark. The inactive test takes the first four questions of the same bank as the active one,
 * so both share those question objects.
 */
import type { PreguntaPrueba, PruebaSeleccion } from '@pages/talento/prueba';
import { Chance } from './chance';
import { lines } from './names';

/** Question, right option, and the wrong ones after it. */
const preguntas = (texto: string): PreguntaPrueba[] =>
  lines(texto).map(([pregunta = '', correcta = '', ...otras], index) => {
    // Moves the right option one place further with each question: with two wrong ones the places
    // run 0, 1, 2, 0, so question index 4 gets 4 % 3 = 1. The + 1 lets it stand last as well.
    const place = index % (otras.length + 1);
    // The place of insertion is also what correcta reports, so both must keep using the same
    // value.
    return { texto: pregunta, opciones: otras.toSpliced(place, 0, correcta), correcta: place, puntos: 1 };
  });

const VIGILANCIA = preguntas(`
  ¿Qué hace si un visitante se niega a registrarse?|No lo deja entrar y avisa al supervisor|Lo deja entrar si va de afán|Le abre y lo registra después
  ¿Dónde se anota lo que pasa en el turno?|En la minuta|En una hoja suelta|En el celular propio
  ¿Cuándo se entrega el puesto?|Cuando llega el relevo y revisa con usted las consignas|A la hora en punto, haya llegado o no el relevo|Cuando el cliente lo autoriza por teléfono
  ¿Qué se hace al encontrar un paquete abandonado?|Alejar a las personas y dar aviso, sin tocarlo|Abrirlo para ver de quién es|Guardarlo en la portería
  ¿Quién puede usar el arma de dotación?|Solo a quien se le asignó, en su turno|Cualquier guarda del puesto|El relevo, si la pide prestada
  ¿Qué hace primero ante un incendio?|Dar la alarma|Sacar sus cosas|Esperar al supervisor
`);

const AUXILIOS = preguntas(`
  ¿Qué se revisa primero en una persona inconsciente?|Que la escena sea segura|Los documentos|La ropa
  ¿Cómo se trata una quemadura leve?|Con agua fresca abundante|Con crema dental|Con hielo directo
  ¿Qué se hace ante una hemorragia en un brazo?|Presionar la herida con una tela limpia|Lavarla con alcohol|Dejarla al aire
  ¿Qué número se marca en una emergencia?|123|111|018000
`);

export function seedPruebas(): PruebaSeleccion[] {
  const chance = new Chance('pruebas-seleccion');
  // Spread before the fields that differ, so the activo: false of the last test wins over the true
  // given here.
  const base = { mezclar: true, activo: true, instrucciones: 'Lea cada pregunta con calma y escoja una sola respuesta.' };
  return [
    { _id: chance.id(), nombre: 'Conocimientos de vigilancia', minutos: 30, minimo_pct: 70, ...base, preguntas: VIGILANCIA },
    { _id: chance.id(), nombre: 'Primeros auxilios', minutos: 15, minimo_pct: 60, ...base, preguntas: AUXILIOS },
    { _id: chance.id(), nombre: 'Vigilancia 2024', minutos: 30, minimo_pct: 70, ...base, activo: false, preguntas: VIGILANCIA.slice(0, 4) },
  ];
}
