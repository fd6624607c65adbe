/*
 * Builds the help cards that explain the Domus app to whoever answers an organisation's calls, as
 * plain data with no markup. guiaDe first works out the wording for the kind of organisation, then
 * its quotas and the sentence about the public site, and last puts them into one long literal of
 * cards. The types describe what comes out: a card holds parts in reading order, and the key that
 * a part carries tells a paragraph, link, table, list or note apart. The three role constants
 * serve as row heads in the tables, so that a role travels as its identifier and not as a word.
 * Nothing is fetched or kept between calls: the same arguments give the same cards.
 */
import { DomusEmpresa, esPh, palabrasDe } from './empresa-domus';
import type { RolDomus } from './persona-domus';
import { DomusCupos, topePersonas, topeUnidades } from './unidad-domus';

/**
 * The left cell of a table row. Plain text is ready to show, while the object form carries only
 * the role's identifier, so whoever draws the table must tell the two apart and find the word for
 * the role. That word depends on the organisation: roleLabel gives "Residente" for domus_empleado
 * in a complex and "Empleado" in a company.
 */
type Termino = string | { rol: RolDomus };

/** A part of a card: text, a table of terms, a list, or the note at its end. */
export type Parte =
  | { parrafo: string; fuerte?: string }
  | { enlace: string }
  | { tabla: readonly (readonly [Termino, string])[] }
  | { lista: readonly string[] }
  | { nota: string };

/**
 * One topic of the guide. It carries no identifier of its own, so a card is known only by its
 * place in the list and its title, and the titles of this guide differ from each other.
 */
export interface Ficha {
  /**
   * Finished text, with the organisation's words already in it: the same card reads "Paso 1 —
   * Crear unidades" for a complex and "Paso 1 — Crear oficinas" for a company. Code that looks for
   * a card by its title has to allow for that.
   */
  titulo: string;
  /**
   * The PrimeIcons name with its "pi-" prefix but without the base class "pi", which the icon font
   * also needs on the element.
   */
  icono: string;
  /**
   * Shown in this order, which matters: several paragraphs end in a colon and introduce the part
   * that follows them.
   */
  partes: Parte[];
}

/**
 * The Termino annotation is needed: without it TypeScript would widen rol to string, and the
 * constant would no longer fit a table cell. It also makes a misspelt role an error when
 * compiling. These objects live at module level and are shared by the tables of every guide, so
 * they must not be changed in place.
 */
const ADMIN: Termino = { rol: 'domus_admin' };
/**
 * Reception is a role cell in the tables of who does what, but elsewhere its name stands inside
 * sentences, and there guiaDe writes the organisation's own word: "Portería" or "Recepción".
 */
const RECEPCION: Termino = { rol: 'domus_recepcion' };
/**
 * Stands for domus_empleado in both kinds of organisation, whatever the constant is called: the
 * person is a resident in a complex and an employee in a company. The texts beside it therefore
 * avoid either word.
 */
const RESIDENTE: Termino = { rol: 'domus_empleado' };

/** How the Domus app works for an organisation, for whoever answers its people's calls. */
export function guiaDe(empresa: DomusEmpresa, cupos: DomusCupos | null, direcciones: { app: string; sitio: string }): Ficha[] {
  // True only for the segment "UR". A mixed complex ("mixta"), and an organisation whose segment
  // is null or missing, get the company wording. The flag serves the phrases that palabrasDe has
  // no word for, mostly where the article changes with the noun, as in "el mismo conjunto" against
  // "la misma empresa".
  const ph = esPh(empresa);
  // Makes the same esPh test as the line above, so the flag and the words agree within one guide.
  const palabras = palabrasDe(empresa);
  // The sentences rely on the gender of these words. Copropiedad is "copropiedad" or "empresa",
  // both feminine, so "esta" and "la" can stand before it; conjunto is "conjunto" or "empresa",
  // which differ, so it is used only after "por", without an article. The words for units are
  // feminine too, as "las" requires. A new word in Palabras has to keep to this or the sentences
  // break. Unidades keeps its capital here to leave the lower-case name free for the next step.
  const {
    recepcionLabel: recepcion,
    empleadoLabel: empleado,
    ejemploUnidad: ejemplo,
    conjunto,
    copropiedad,
    unidades: Unidades,
  } = palabras;
  // Units are named in the middle of sentences, so both forms lose their capital once, here:
  // "Oficinas" becomes "oficinas" and "Oficina" becomes "oficina". Reception and employee keep
  // theirs because they also open table cells; reception is lowered at each place where it falls
  // inside a sentence.
  const [unidades, unidad] = [Unidades.toLowerCase(), palabras.unidadSingular.toLowerCase()];
  // These two have a value even when the quotas are null: the helpers fall back to 500 units and
  // 10 people per unit, each on its own. With only tope_por_unidad stored as 4, the last card says
  // 500 units and 4 people. A stored 0 counts as a figure and is kept.
  const [tope, porUnidad] = [topeUnidades(cupos), topePersonas(cupos)];
  // Unlike the limits above, this has no fallback, since how many units are in use can't be
  // assumed. When it is missing, the card for step 1 leaves out its whole paragraph on the limit.
  // With tope 500, usadas 120, disponibles 380 and lleno false it reads "Hoy hay 120 y caben 380
  // más"; lleno alone decides between that and the sentence for a full organisation, without
  // comparing the figures.
  const cupo = cupos?.unidades;
  // An empty address drops the brackets as well, so that no "()" is left in the text. Both forms
  // are whole sentences with their full stop, because the row on the wrong address adds them after
  // a sentence of its own.
  const sitio = direcciones.sitio ? `El sitio público (${direcciones.sitio}) no tiene ingreso.` : 'El sitio público no tiene ingreso.';

  // The cards go from signing in and its problems, through daily use and roles, to setting up and
  // what to tell the client. All of them are returned for every organisation; only words and
  // single parts vary. An optional part is spread from an array of one or none, so partes never
  // holds a null. The steps are numbered in their titles, so moving those cards means renumbering
  // them. The texts describe behaviour that nothing here enforces, so a change in the app's rules
  // has to be written here too.
  return [
    {
      titulo: 'Dónde y cómo se entra',
      icono: 'pi-sign-in',
      partes: [
        { parrafo: 'La app Domus se abre en su dirección web, desde el celular o el computador:' },
        ...(direcciones.app ? [{ enlace: direcciones.app }] : []),
        {
          parrafo:
            'La dirección es la misma para todos los conjuntos y empresas. Lo que cambia es el documento con el que entra cada persona.',
        },
        {
          tabla: [
            ['Usuario', 'El número de documento.'],
            ['Clave', 'La primera vez, la clave temporal que generó el sistema.'],
          ],
        },
        { nota: 'Al entrar por primera vez la app obliga a poner una clave nueva. Ese paso no se puede saltar.' },
      ],
    },
    {
      titulo: '«No puedo entrar»: qué revisar',
      icono: 'pi-question-circle',
      partes: [
        {
          tabla: [
            [
              '1. No existe',
              `Solo entra quien fue creado en esta ${copropiedad}. Búscalo en la pestaña "Usuarios" y, si no está, créalo o cárgalo desde Excel. Una cuenta en otra empresa del sistema no le sirve aquí.`,
            ],
            [
              '2. Clave',
              'La primera vez es la clave temporal. Si ya la cambió y la olvidó, el administrador le genera una nueva desde la ficha del usuario.',
            ],
            ['3. Está inactivo', 'A un usuario inactivo la app le dice que su cuenta lo está. Se reactiva desde su ficha.'],
            ['4. La empresa está desactivada', 'Si se desactivó desde la consola, nadie de ella puede entrar.'],
            ['5. Dirección equivocada', `Se entra por la dirección de la app. ${sitio}`],
          ],
        },
        { nota: 'El documento se acepta con puntos, con espacios o sin nada: el sistema lo normaliza antes de buscarlo.' },
      ],
    },
    {
      titulo: 'Correspondencia: quién registra y quién entrega',
      icono: 'pi-box',
      partes: [
        {
          parrafo:
            'El módulo "Correspondencia y paquetes" es para lo que llega a la puerta: cartas, domicilios y paquetes de transportadora. No es correo electrónico.',
        },
        {
          tabla: [
            [
              RECEPCION,
              'Es quien registra el paquete, y a la persona le llega un aviso. También es quien lo marca entregado, con "Entregar", y anota quién lo recogió.',
            ],
            [ADMIN, 'Ve en qué estado está, pero no puede marcarlo entregado: no tiene ese botón.'],
            [RESIDENTE, 'Igual: ve el estado de lo suyo, sin el botón de entregar.'],
          ],
        },
        {
          nota: 'Un paquete sigue "En portería" hasta que se entrega. Al entregarlo queda guardado quién lo recogió, la fecha, la hora y quién lo entregó. Un registro no se edita ni se borra: si está mal se anula con un motivo, que también queda.',
        },
      ],
    },
    {
      titulo: 'Chat: con quién puede hablar cada quien',
      icono: 'pi-comments',
      partes: [
        {
          tabla: [
            [RESIDENTE, `Solo con el administrador y con ${recepcion.toLowerCase()}. Entre ellos no pueden chatear.`],
            [ADMIN, `Con cualquiera de la ${copropiedad}.`],
            [RECEPCION, `Con cualquiera de la ${copropiedad}.`],
          ],
        },
        {
          nota: `La búsqueda solo muestra personas de esta ${copropiedad}. Si alguien no aparece es porque todavía no tiene usuario aquí, aunque exista en otra empresa del sistema. Busca en el servidor: encuentra a cualquiera por nombre o documento, sin importar cuántos sean.`,
        },
      ],
    },
    {
      titulo: 'Qué ve y qué puede hacer cada rol',
      icono: 'pi-users',
      partes: [
        {
          tabla: [
            [
              ADMIN,
              `Ve todo: visitas, paquetes, reservas y circulares. Es el único que crea personas, ${unidades} y zonas comunes, aprueba reservas y resuelve solicitudes de registro.`,
            ],
            [RECEPCION, 'Maneja solo la entrada: registra visitas y paquetes, lee circulares y tips. No ve reservas ni la administración.'],
            [RESIDENTE, 'Ve sus propias visitas y paquetes, reserva zonas comunes y lee circulares y tips.'],
          ],
        },
      ],
    },
    {
      titulo: `Paso 1 — Crear ${unidades}`,
      icono: 'pi-th-large',
      partes: [
        {
          parrafo: `Son ${ph ? 'los apartamentos, casas o locales' : 'las oficinas o locales'}. Se crean una por una, o todas a la vez desde un Excel con una sola columna (ej. ${ejemplo}).`,
        },
        ...(cupo
          ? [
              {
                fuerte: `Tope: ${cupo.tope} ${unidades} por ${conjunto}.`,
                parrafo: `${
                  cupo.lleno
                    ? `Ya están las ${cupo.tope}: no entra ninguna más hasta retirar alguna.`
                    : `Hoy hay ${cupo.usadas} y caben ${cupo.disponibles} más.`
                } Si el Excel trae más de las que caben, el sistema dice cuántas entran y cuáles quedan por fuera antes de cargar nada.`,
              },
            ]
          : []),
        {
          lista: [
            'Las que ya existen se saltan: la misma lista se puede subir dos veces sin que nada se repita.',
            'Lo cargado se puede descargar en Excel, corregir y volver a subir.',
          ],
        },
      ],
    },
    {
      titulo: 'Paso 2 — Cargar las personas',
      icono: 'pi-user-plus',
      partes: [
        { parrafo: 'Hay dos cargas distintas desde Excel, y se usa una o la otra:' },
        {
          tabla: [
            ['Sencilla', `Solo ${unidades}, en una columna. Para dejar todo listo antes de tener los nombres.`],
            ['Completa', `Las personas con su documento. Las ${unidades} que falten se crean solas: no hay que subirlas antes.`],
          ],
        },
        { parrafo: 'Columnas de la carga completa: nombres, apellidos, cedula, unidad, correo, telefono.' },
        {
          lista: [
            'El documento es obligatorio: es el usuario de la persona.',
            'El mismo documento en varias filas no es un error: es una persona con varios inmuebles, y se agrupa en una sola.',
            `Caben hasta ${porUnidad} personas por ${unidad}; una familia en un apartamento es lo normal. Ese tope es por ${unidad}, no por ${conjunto}.`,
            'Quien trae correo queda con la información completa, y al final el sistema ofrece enviarle la bienvenida.',
            'Quien ya está cargado se salta.',
            'Las filas sin nombre o sin documento se descartan y se cuentan.',
          ],
        },
        {
          parrafo: `Las personas también pueden registrarse ellas mismas con el enlace de la ${copropiedad}. La solicitud espera a que la aprueben o la rechacen; sin eso nadie entra.`,
        },
      ],
    },
    {
      titulo: 'Volver a cargar cuando ya hay datos',
      icono: 'pi-refresh',
      partes: [
        { parrafo: 'Toda carga pregunta qué hacer con lo que ya existe.' },
        {
          tabla: [
            ['Agregar', 'Suma a lo que hay y se salta lo repetido. Es lo normal.'],
            ['Reemplazar', 'Deja la lista exactamente igual al archivo.'],
          ],
        },
        {
          nota: `Reemplazar no borra la historia. Las ${unidades} que no vengan salen de la lista pero siguen guardadas, para que las visitas y entregas viejas las nombren. Quienes vivían ahí quedan sin ${unidad}, no borrados, y el sistema dice cuántos son. Al reemplazar personas, a los administradores nunca se les toca.`,
        },
      ],
    },
    {
      titulo: 'Una persona con varios inmuebles',
      icono: 'pi-home',
      partes: [
        {
          parrafo: `Tener dos o tres ${unidades} en ${ph ? 'el mismo conjunto' : 'la misma empresa'} es normal. El sistema guarda una sola persona con todos sus inmuebles, no un usuario por cada uno.`,
        },
        {
          tabla: [
            ['Al crearla', `El formulario le asigna todas sus ${unidades}, no solo una.`],
            ['Desde Excel', `El mismo documento en varias filas, cada una con su ${unidad}, se agrupa en una persona.`],
            ['Al entrar', 'Si tiene más de uno, la app pregunta con cuál entra. Si tiene uno, no pregunta nada.'],
            ['Ya adentro', 'Cambia de inmueble desde el menú, sin cerrar sesión.'],
          ],
        },
        {
          nota: `El tope de ${porUnidad} personas cuenta por inmueble: quien tiene tres ocupa un puesto en cada uno. En la tabla de usuarios, la ${unidad} marcada en azul es con la que está trabajando ahora.`,
        },
      ],
    },
    {
      titulo: 'Zonas comunes: quién las crea y cómo',
      icono: 'pi-calendar',
      partes: [
        {
          parrafo: `Las crea el administrador en la app Domus, en la opción "Zonas", no en esta consola. Es lo primero que conviene hacer: solo se reserva lo que está registrado, y con la lista vacía ${ph ? 'el residente' : 'el empleado'} no encuentra nada en "Reservas".`,
        },
        {
          parrafo:
            'Cada zona tiene nombre, descripción, capacidad, normas de uso, horario, tiempo máximo de reserva y precio, si se cobra.',
        },
        {
          tabla: [
            ['Reserva', `${empleado}: desde el celular escoge zona, día y hora.`],
            [
              'Aprueba',
              'Depende de la zona. Si pide aprobación, la reserva espera a que el administrador la apruebe o la rechace con un motivo. Si no, queda aprobada de una vez.',
            ],
            ['No ve', `${recepcion}: las reservas no son parte de su trabajo.`],
          ],
        },
        {
          nota: 'La pestaña "Reservas" de esta consola muestra quién reservó qué zona, para qué día y en qué terminó. Desde aquí ni se reserva ni se aprueba.',
        },
      ],
    },
    {
      titulo: 'SOS: quién lo activa y quién lo recibe',
      icono: 'pi-bell',
      partes: [
        { parrafo: 'Lo puede activar cualquiera, desde cualquier pantalla: el botón siempre está a la mano.' },
        {
          parrafo: `La alerta llega solo a ${recepcion.toLowerCase()} de esa ${copropiedad}, con un aviso a pantalla completa y una notificación de máxima prioridad, porque está en el sitio y puede reaccionar de inmediato. Si la activa ${recepcion.toLowerCase()}, les llega a los demás de ${recepcion.toLowerCase()}.`,
        },
        { parrafo: 'El administrador se entera: la ve en el módulo de alertas, sin notificación.' },
        {
          parrafo: `No escala a la central de operaciones de Marovia ni a los supervisores. Una ${copropiedad} sin ${recepcion.toLowerCase()} es un caso normal: la alerta queda registrada para el administrador.`,
        },
        {
          parrafo: `Dónde se ve: quien la activó la tiene en pantalla hasta que se cierre; ${recepcion.toLowerCase()} y el administrador, en el módulo de alertas; y esta consola, en la pestaña "Alertas".`,
        },
        {
          tabla: [
            ['Atender', `Solo ${recepcion.toLowerCase()} la marca como en atención, y quien la activó lo ve al instante.`],
            ['Cerrar', `Quien la activó o ${recepcion.toLowerCase()}. Hay que escribir el motivo, que queda guardado.`],
          ],
        },
        { nota: 'La pestaña "Alertas" las conserva todas: quién la activó, cuándo, quién la atendió y con qué motivo se cerró.' },
      ],
    },
    {
      titulo: 'Tips y circulares: en qué se diferencian',
      icono: 'pi-megaphone',
      partes: [
        {
          tabla: [
            [
              'Circulares',
              `Las publica el administrador desde la app y son de ${ph ? 'este conjunto' : 'esta empresa'}: asambleas, cortes de agua, mantenimientos. La consola solo las muestra.`,
            ],
            ['Tips', 'Los publica Marovia desde esta consola, en el módulo de tips, y llegan a todos los conjuntos y empresas a la vez.'],
          ],
        },
        {
          nota: 'Al crear un tip hay que escoger dónde se ve: «Domus» o «Todas». Uno que sea solo para Velaris no aparece en Domus. Publicarlo también envía una notificación a quienes tienen la app instalada.',
        },
      ],
    },
    {
      titulo: 'Los correos que envía el sistema',
      icono: 'pi-envelope',
      partes: [
        {
          tabla: [
            ['Al crear la empresa', 'El administrador recibe su usuario y la clave inicial temporal.'],
            ['Al crear a alguien', 'Quien tiene correo recibe sus datos de acceso y lo que le permite su rol.'],
            [
              'Después de una carga',
              'El sistema dice cuántas personas quedaron con correo. El envío se hace con un botón, nunca solo: cientos de correos enviados sin querer no se pueden recoger.',
            ],
          ],
        },
        {
          nota: 'Un correo que no llega casi siempre tiene la dirección mal escrita; lo más común es una coma en lugar de un punto. El sistema ya no acepta direcciones mal escritas y dice cuál es.',
        },
      ],
    },
    {
      titulo: 'Qué conviene advertirle al cliente',
      icono: 'pi-exclamation-triangle',
      partes: [
        {
          lista: [
            'Que las personas entren pronto y cambien su clave temporal.',
            'Que un paquete registrado nunca se edita ni se borra: se entrega o se anula, y el registro queda.',
            'Que la foto del paquete se toma con la cámara; no se puede escoger de la galería.',
            'Que las zonas comunes se crean primero: sin zonas no hay reservas.',
            `Que los topes son ${tope} ${unidades} y ${porUnidad} personas por ${unidad}.`,
          ],
        },
      ],
    },
  ];
}
