/*
 * Describes each reference list as data, from which one table, one dialog and one store do the
 * rest: where it is read, its columns and fields, its order, what a new entry starts with and the
 * words around it. Shared pieces such as `NOMBRE` and `faltaNombre` are put into the lists that
 * need them. Each definition is checked against its own row type, then `comun` gives them one type
 * for `CATALOGOS`, whose keys type the store and the sections. A change to `path`, `query`,
 * `inicio` or `edicion` changes what is sent to the backend.
 */
import {
  Cargo,
  CATEGORIAS_DOTACION,
  CategoriaDotacion,
  CentroCosto,
  Ciudad,
  Curso,
  ElementoDotacion,
  EntidadSeguridadSocial,
  Parentesco,
  TALLAS_DOTACION,
  TipoDocumento,
  TipoEntidadSS,
  TipoEvento,
  TipoIntendencia,
  TIPOS_ENTIDAD_SS,
  TipoUnidadNegocio,
} from '@company/catalogos';
import { counted, numberIn, opcionesDe } from '@core/names/words';
import type { Seccion } from '@shared/page/section-rail';
import {
  activaEnElFormulario,
  activaSalvoQueNo,
  activoSalvoQueNo,
  activoSiLoDice,
  Campo,
  Catalogo,
  Columna,
  Fila,
  por,
  porNombre,
  porOrden,
} from './catalogo';

/**
 * Spread into a column and varied there, as with another `titulo`. A missing name becomes an empty
 * text, since `texto` must give a string.
 */
const NOMBRE = { titulo: 'Nombre', texto: ({ nombre }: Fila) => nombre ?? '', aspecto: 'fuerte' } as const satisfies Columna<Fila>;
/**
 * The switch for lists whose form can turn an entry off; spread where the label differs.
 */
const ACTIVO = { clase: 'interruptor', nombre: 'activo', label: 'Activo' } as const satisfies Campo<Fila>;
const campoNombre = (ejemplo = '') =>
  ({ clase: 'texto', nombre: 'nombre', label: 'Nombre', ancho: true, requerido: true, ejemplo }) as const satisfies Campo<Fila>;

/**
 * A name of spaces alone counts as missing. Null means complete, and lets the store go on to look
 * for a repeated name; otherwise the pair is the title and text of the warning.
 */
const faltaNombre = ({ nombre }: Partial<Fila>) => (nombre?.trim() ? null : (['Falta nombre', 'El nombre es obligatorio.'] as const));
/**
 * Has no header, so the store asks its plain question and reports success and failure in its plain
 * words.
 */
const irreversible = { message: ({ nombre }: Fila) => `Se eliminará "${nombre}". Acción irreversible.` };
/**
 * `none` is the text for a value in which `numberIn` finds no number, and each list brings its
 * own: "— meses" for a course, "Sin control" for an element.
 */
const meses = (count: number | null | undefined, none: string): string => (numberIn(count) ? counted(count ?? 0, 'mes', 'meses') : none);

/**
 * There is no switch for `activo` here, though the table shows a state: the form carries the name
 * and the right to weapons, nothing else.
 */
const CARGOS: Catalogo<Cargo> = {
  path: '/cargos',
  limit: 500,
  titulo: 'Cargos',
  descripcion: 'Posiciones disponibles para asignar a empleados.',
  buscar: 'Buscar…',
  nuevo: 'Nuevo',
  vacio: 'Sin cargos creados.',
  paginado: true,
  columnas: [{ ...NOMBRE, alerta: ({ maneja_armamento }) => (maneja_armamento ? 'Maneja armamento' : '') }],
  estado: activoSiLoDice,
  orden: porNombre,
  palabra: 'cargo',
  campos: [
    campoNombre('Ej. Coordinador de operaciones'),
    {
      clase: 'permiso',
      nombre: 'maneja_armamento',
      label: 'Maneja armamento',
      ancho: true,
      ayuda: 'Si está activo, este cargo podrá recibir o entregar armamento en las asignaciones.',
    },
  ],
  inicio: () => ({ nombre: '', maneja_armamento: false }),
  // Only these two are edited. A cargo that never had the flag is opened with it off, so the
  // switch gets a real boolean.
  edicion: ({ nombre, maneja_armamento }) => ({ nombre, maneja_armamento: maneja_armamento === true }),
  falta: faltaNombre,
  borrar: irreversible,
};

/**
 * Sorted by department and then by municipality, so Valle / Buga stands before Valle / Cali. A
 * long list that seldom changes under the user: it is read once, and again after a change or a
 * search. Without an `estado` it shows no state.
 */
const CIUDADES: Catalogo<Ciudad> = {
  path: '/ciudades',
  limit: 2000,
  titulo: 'Ciudades / Municipios',
  descripcion: 'Catálogo nacional ordenado A-Z por departamento y municipio.',
  buscar: 'Buscar municipio o departamento…',
  nuevo: 'Nueva',
  vacio: 'Sin ciudades.',
  paginado: true,
  unaVez: true,
  columnas: [
    { titulo: 'Departamento', texto: ({ departamento }) => departamento, aspecto: 'fuerte' },
    { titulo: 'Municipio', texto: ({ municipio }) => municipio },
  ],
  orden: por(
    ({ departamento }) => departamento,
    ({ municipio }) => municipio,
  ),
  palabra: 'ciudad / municipio',
  campos: [
    { clase: 'texto', nombre: 'municipio', label: 'Municipio', requerido: true, ejemplo: 'Ej. Cali' },
    { clase: 'texto', nombre: 'departamento', label: 'Departamento', requerido: true, ejemplo: 'Ej. Valle del Cauca' },
  ],
  inicio: () => ({ municipio: '', departamento: '' }),
  edicion: ({ municipio, departamento }) => ({ municipio, departamento }),
  // The form has no `nombre`, so the store's check for repeated names passes it by; this is the
  // only check before sending.
  falta: ({ municipio, departamento }) =>
    municipio && departamento ? null : ['Faltan datos', 'Municipio y departamento son obligatorios.'],
  borrar: { message: ({ municipio }) => `Se eliminará "${municipio}". Acción irreversible.` },
};

/**
 * What differs between the two kinds of course that share one path: what is asked for, what a new
 * one starts with and what an old one is edited as. Taking all three from one `tipo` keeps a
 * course in the list it was made in.
 */
const cursos = (tipo: 'peis' | 'otro'): Pick<Catalogo<Curso>, 'inicio' | 'edicion' | 'query'> => ({
  query: { tipo },
  inicio: () => ({ nombre: '', vigencia_meses: 12, activo: true, tipo }),
  // In the list of others the kind is always `otro`. In the PEIS list a stored kind stays and a
  // missing one becomes `peis`. The rest of the course is passed on whole.
  edicion: (curso) => ({ ...curso, tipo: tipo === 'otro' ? tipo : curso.tipo || tipo }),
});

/**
 * A course of 12 months reads as a count of months, one without a number as "— meses".
 */
const VIGENCIA: Columna<Curso> = { titulo: 'Vigencia', texto: ({ vigencia_meses }) => meses(vigencia_meses, '— meses') };

/**
 * Bounds are applied to a changed number when the form is sent: a typed 200 months goes out as 120
 * and 0 as 1, while a stored 200 that nobody touched stays. Normativa is shown for any `tipo` but
 * `otro`, so `OTROS_CURSOS` can take these fields over as they are.
 */
const CURSOS: Catalogo<Curso> = {
  ...cursos('peis'),
  path: '/cursos',
  limit: 500,
  titulo: 'Cursos PEIS',
  buscar: 'Buscar curso…',
  nuevo: 'Nuevo',
  vacio: 'Sin cursos catalogados.',
  paginado: true,
  unaVez: true,
  columnas: [
    { ...NOMBRE, mayusculas: true, debajo: ({ descripcion }) => descripcion },
    VIGENCIA,
    { titulo: 'Normativa', texto: ({ normativa }) => normativa || '—' },
  ],
  estado: activoSiLoDice,
  orden: porNombre,
  palabra: 'curso PEIS',
  campos: [
    campoNombre(),
    { clase: 'area', nombre: 'descripcion', label: 'Descripción', ancho: true },
    { clase: 'numero', nombre: 'vigencia_meses', label: 'Vigencia (meses)', limites: [1, 120], sufijo: ' meses' },
    { clase: 'texto', nombre: 'normativa', label: 'Normativa', ejemplo: 'Ej. Decreto 1601', si: ({ tipo }) => tipo !== 'otro' },
    ACTIVO,
  ],
  falta: faltaNombre,
  borrar: irreversible,
};

/**
 * The order of the spreads matters: `cursos('otro')` has to come after `CURSOS`, or the list would
 * ask for PEIS courses and create them. The column is dropped by its title, so renaming
 * "Normativa" above means renaming it here.
 */
const OTROS_CURSOS: Catalogo<Curso> = {
  ...CURSOS,
  ...cursos('otro'),
  titulo: 'Otros cursos',
  descripcion: 'Catálogo interno (no regulado). No entra a la matriz PEIS, pero se puede asignar a empleados.',
  vacio: 'Sin otros cursos catalogados.',
  columnas: CURSOS.columnas.filter(({ titulo }) => titulo !== 'Normativa'),
  palabra: 'otro curso',
};

const ICONO_UN = 'pi pi-building';

/**
 * The first column has no text, which leaves its icon alone on a tile. Without an `edicion` the
 * entry is edited whole, so `slug` reaches the form and can be shown there.
 */
const TIPOS_UN: Catalogo<TipoUnidadNegocio> = {
  path: '/un-tipos',
  limit: 500,
  titulo: 'Tipos de Unidad de Negocio',
  descripcion: 'Categorías que se asignan a cada UN (residencial, banco, centro comercial, bodega, etc.).',
  buscar: 'Buscar tipo…',
  nuevo: 'Nuevo',
  vacio: 'Sin tipos de UN catalogados.',
  paginado: true,
  unaVez: true,
  columnas: [
    { titulo: '', texto: () => '', icono: ({ icono }) => icono || ICONO_UN },
    NOMBRE,
    { titulo: 'Identificador', texto: ({ slug }) => slug, aspecto: 'codigo' },
    { titulo: 'Descripción', texto: ({ descripcion }) => descripcion || '—' },
  ],
  estado: activoSiLoDice,
  orden: porNombre,
  palabra: 'tipo de UN',
  campos: [
    campoNombre('Ej. Centro Logístico'),
    { clase: 'area', nombre: 'descripcion', label: 'Descripción', ancho: true, ejemplo: 'Descripción opcional para el catálogo.' },
    { clase: 'texto', nombre: 'icono', label: 'Icono (PrimeIcons)', ejemplo: ICONO_UN },
    { clase: 'numero', nombre: 'orden', label: 'Orden', limites: [0, 999] },
    ACTIVO,
    {
      clase: 'fijo',
      nombre: 'slug',
      label: 'Identificador interno:',
      ancho: true,
      ayuda: '— no se puede modificar.',
      // A new entry has no identifier yet, so the line appears only for one that has been stored.
      si: ({ slug }) => !!slug,
    },
  ],
  // `slug` is left out of a new entry, and no field lets anyone type it.
  inicio: () => ({ nombre: '', icono: ICONO_UN, activo: true, orden: 100 }),
  falta: faltaNombre,
  borrar: irreversible,
};

/** Made of a city, and never edited: its toolbar is its own. */
const CENTROS_COSTO: Catalogo<CentroCosto> = {
  path: '/centros-costo',
  limit: 200,
  titulo: 'Centros de costos',
  descripcion:
    'Ciudades operativas a las que se asigna cada empleado. Crear con autocomplete municipio—depto; sin edición; sin duplicados.',
  nuevo: 'Agregar',
  vacio: 'Sin centros de costo. Busca un municipio arriba para crear el primero.',
  columnas: [{ titulo: 'Centro de costo', texto: ({ label }) => label, aspecto: 'fuerte' }],
  estado: activoSalvoQueNo,
  orden: por(({ label }) => label),
  palabra: 'centro de costo',
  campos: [],
  // Nothing to start with, as there are no fields: `CentroCostoNuevo` posts a new centre itself.
  inicio: () => ({}),
  borrar: {
    header: '¿Eliminar centro de costo?',
    message: ({ label }) => `Se quitará ${label} del catálogo. Empleados asignados quedarán sin centro de costo.`,
  },
};

/** Whoever looks for a type finds it before giving up. */
const esOtro = ({ nombre }: Fila): number => Number(nombre?.toLowerCase() === 'otro');

const TIPOS_DOCUMENTO: Catalogo<TipoDocumento> = {
  path: '/tipos-documento',
  limit: 200,
  titulo: 'Tipos de documento',
  descripcion: 'Catálogo único de tipos que se ofrece en master y portal al agregar documentos del empleado.',
  buscar: 'Buscar tipo…',
  nuevo: 'Nuevo',
  vacio: 'Sin tipos de documento. Agrega el primero arriba.',
  columnas: [NOMBRE],
  estado: activoSalvoQueNo,
  // The difference is 1 when only the first is "otro", which puts it after the other: OTRO against
  // Vigilancia gives 1 - 0. When neither or both are, it is 0 and the name decides.
  orden: (one, other) => esOtro(one) - esOtro(other) || porNombre(one, other),
  palabra: 'tipo de documento',
  campos: [campoNombre('Ej. Certificado laboral'), ACTIVO],
  inicio: () => ({ nombre: '', activo: true }),
  // Nothing but these two is edited. A missing state becomes true, in line with `activoSalvoQueNo`
  // above; the two must agree, or saving an untouched form would turn an entry off.
  edicion: ({ nombre, activo }) => ({ nombre, activo: activo !== false }),
  falta: faltaNombre,
  borrar: {
    header: '¿Eliminar tipo de documento?',
    message: ({ nombre }) => `Se quitará "${nombre}" del catálogo. Documentos existentes mantendrán su valor.`,
  },
};

/**
 * `activoSalvoQueNo` for the table and `activaEnElFormulario` for the dialog belong together: both
 * take an entry without a state as active. Changing one alone would make the line and the switch
 * disagree.
 */
const PARENTESCOS: Catalogo<Parentesco> = {
  path: '/parentescos',
  limit: 200,
  titulo: 'Parentescos',
  descripcion: 'Catálogo único usado en familia, contacto de emergencia y carga masiva de hijos.',
  buscar: 'Buscar parentesco…',
  nuevo: 'Nuevo',
  vacio: 'Sin parentescos catalogados.',
  columnas: [NOMBRE],
  estado: activoSalvoQueNo,
  orden: porNombre,
  palabra: 'parentesco',
  campos: [campoNombre('Ej. Hermano'), ACTIVO],
  inicio: () => ({ nombre: '', activo: true }),
  edicion: activaEnElFormulario,
  falta: faltaNombre,
  borrar: { header: '¿Eliminar parentesco?', message: ({ nombre }) => `Se quitará "${nombre}" del catálogo.` },
};

/**
 * The filter and the form offer the same types, so the one a new entry takes from the filter is
 * also a choice in its form.
 */
const TIPOS_SS = opcionesDe(TIPOS_ENTIDAD_SS);

/**
 * Shown one type at a time, starting with EPS, and the chosen type goes into the query. Its label
 * in lower case fills `{filtro}` in the empty text, the dialog's title and the question before
 * deleting: with ARL chosen the title ends in "arl".
 */
const ENTIDADES_SS: Catalogo<EntidadSeguridadSocial> = {
  path: '/entidades-ss',
  limit: 500,
  filtro: { campo: 'tipo', label: 'Tipo', inicial: 'eps', opciones: TIPOS_SS },
  titulo: 'Seguridad social y parafiscales',
  descripcion:
    'Lista de entidades que se ofrecen en la ficha del empleado y en la aprobación de candidatos. Si entra una EPS, ARL o caja nueva, se agrega aquí y aparece en todo el sistema.',
  buscar: 'Buscar entidad…',
  nuevo: 'Nueva',
  vacio: 'Sin entidades registradas para {filtro}.',
  columnas: [
    { ...NOMBRE, titulo: 'Entidad' },
    { titulo: 'NIT', texto: ({ nit }) => nit || '—', aspecto: 'cifra' },
  ],
  estado: activaSalvoQueNo,
  orden: porNombre,
  palabra: '{filtro}',
  campos: [
    { clase: 'opciones', nombre: 'tipo', label: 'Tipo', requerido: true, opciones: TIPOS_SS },
    { clase: 'texto', nombre: 'nit', label: 'NIT', ejemplo: 'Opcional' },
    campoNombre('Ej. Nueva EPS'),
    { ...ACTIVO, label: 'Activa' },
  ],
  // The filter hands over a plain string; the cast holds because its options are made from
  // `TIPOS_ENTIDAD_SS`. An entry added while ARL is shown starts as an ARL.
  inicio: (tipo) => ({ nombre: '', nit: '', tipo: tipo as TipoEntidadSS, activo: true }),
  edicion: activaEnElFormulario,
  falta: faltaNombre,
  borrar: {
    header: '¿Eliminar del catálogo?',
    // `{filtro}` has no dollar sign and so stays in the text until the store's `decir` fills it
    // in. That replaces the first one only, so a text can hold one.
    message: ({ nombre }) => `Se quitará "${nombre}" de la lista de {filtro}. Los empleados que ya la tengan registrada conservan el dato.`,
  },
};

/**
 * Read at each visit, having no `unaVez`, and without pages. Its state follows the same pair of
 * rules as the parentescos.
 */
const INTENDENCIA: Catalogo<TipoIntendencia> = {
  path: '/intendencia-tipos',
  limit: 200,
  titulo: 'Intendencia',
  descripcion: 'Catálogo de elementos de dotación (linterna, capa, minuta…) que se asignan a cada unidad de negocio en su hoja de vida.',
  buscar: 'Buscar elemento…',
  nuevo: 'Nuevo',
  vacio: 'Sin elementos de intendencia catalogados.',
  columnas: [NOMBRE],
  estado: activoSalvoQueNo,
  orden: porNombre,
  palabra: 'elemento de intendencia',
  campos: [campoNombre('Ej. Linterna'), ACTIVO],
  inicio: () => ({ nombre: '', activo: true }),
  edicion: activaEnElFormulario,
  falta: faltaNombre,
  borrar: { header: '¿Eliminar elemento?', message: ({ nombre }) => `Se quitará "${nombre}" del catálogo de intendencia.` },
};

/**
 * Both the colour a new type starts with and the one shown for a type without any, so the two look
 * the same.
 */
const COLOR_EVENTO = '#0F2A5C';
/**
 * Used for the icon, the text and the square alike, so a line can't show two colours. An empty
 * colour falls back as a missing one does.
 */
const colorEvento = ({ color }: TipoEvento): string => color || COLOR_EVENTO;

/**
 * Icons are stored here without the leading `pi`, which the column adds: "pi-calendar" becomes "pi
 * pi-calendar". Lines go by `orden` and then by name; one without an `orden` counts as 0, so it
 * stands before those with a positive one.
 */
const TIPOS_EVENTO: Catalogo<TipoEvento> = {
  path: '/tipos-evento',
  limit: 200,
  titulo: 'Tipos de evento',
  descripcion:
    'Lo que se puede agendar en el calendario: reunión, capacitación, comité… De aquí sale la lista al programar, y el color es el del evento en el calendario.',
  buscar: 'Buscar tipo…',
  nuevo: 'Nuevo',
  vacio: 'Sin tipos de evento catalogados.',
  columnas: [
    { ...NOMBRE, icono: ({ icono }) => `pi ${icono || 'pi-calendar'}`, color: colorEvento },
    { titulo: 'Color', texto: colorEvento, color: colorEvento },
  ],
  estado: activoSalvoQueNo,
  orden: porOrden,
  palabra: 'tipo de evento',
  campos: [
    campoNombre('Ej. Capacitación'),
    { clase: 'color', nombre: 'color', label: 'Color en el calendario', ejemplo: COLOR_EVENTO },
    ACTIVO,
  ],
  // Sets no `orden`, and the form has no field for it.
  inicio: () => ({ nombre: '', color: COLOR_EVENTO, activo: true }),
  edicion: activaEnElFormulario,
  falta: faltaNombre,
  borrar: {
    header: '¿Eliminar tipo de evento?',
    message: ({ nombre }) => `Se quitará "${nombre}" de la lista al agendar. Lo que ya está agendado con ese tipo lo conserva.`,
  },
};

/**
 * Used twice below: in the form as it is, and in the filter behind an extra choice for all
 * categories, which no element can be given.
 */
const CATEGORIAS = opcionesDe(CATEGORIAS_DOTACION);
const TALLAS = opcionesDe(TALLAS_DOTACION);
/** The word for a stored value; one that the table lacks has none. */
const palabraDe = (tabla: Readonly<Record<string, string>>, valor: string | undefined, none: string): string =>
  (valor && Object.hasOwn(tabla, valor) ? tabla[valor] : undefined) ?? none;

/**
 * Categories and sizes are shown by their words; a value that the table of words lacks gets the
 * text for none, not the raw value. A changed useful life is brought between 0 and 120 when sent,
 * and 0 is allowed because it means that nothing expires, as the note below the fields says.
 */
const ELEMENTOS_DOTACION: Catalogo<ElementoDotacion> = {
  path: '/elementos-dotacion',
  limit: 300,
  filtro: { campo: 'categoria', label: 'Categoría', inicial: '', opciones: [{ label: 'Todas las categorías', value: '' }, ...CATEGORIAS] },
  titulo: 'Elementos de dotación del empleado',
  descripcion:
    'Opciones con las que se arma cada entrega en el historial de dotación de la hoja de vida. Si el elemento lleva talla, el formulario la trae sola desde la ficha del empleado.',
  buscar: 'Buscar elemento…',
  nuevo: 'Nuevo',
  vacio: 'Sin elementos registrados.',
  columnas: [
    { ...NOMBRE, titulo: 'Elemento' },
    { titulo: 'Categoría', texto: ({ categoria }) => palabraDe(CATEGORIAS_DOTACION, categoria, '—') },
    { titulo: 'Talla', texto: ({ talla_campo }) => palabraDe(TALLAS_DOTACION, talla_campo, TALLAS_DOTACION['']) },
    { titulo: 'Vida útil', texto: ({ vida_util_meses }) => meses(vida_util_meses, 'Sin control') },
  ],
  estado: activoSalvoQueNo,
  orden: porOrden,
  palabra: 'elemento de dotación',
  campos: [
    campoNombre('Ej. Camisa de uniforme'),
    { clase: 'opciones', nombre: 'categoria', label: 'Categoría', opciones: CATEGORIAS },
    { clase: 'opciones', nombre: 'talla_campo', label: 'Talla que usa', opciones: TALLAS },
    { clase: 'numero', nombre: 'vida_util_meses', label: 'Vida útil (meses)', limites: [0, 120], sufijo: ' meses' },
    ACTIVO,
  ],
  nota: 'La talla se toma de la ficha del empleado al registrar la entrega, así no se escribe distinta cada vez. La vida útil marca cuándo toca reponer: 0 deja el elemento sin control de vencimiento.',
  // A new element takes the category being looked at. With all categories shown there is none to
  // take, so it starts as `uniforme`, and the form still offers the others.
  inicio: (categoria) => ({
    nombre: '',
    categoria: (categoria || 'uniforme') as CategoriaDotacion,
    talla_campo: '',
    vida_util_meses: 0,
    activo: true,
  }),
  edicion: activaEnElFormulario,
  falta: faltaNombre,
  borrar: {
    header: '¿Eliminar del catálogo?',
    message: ({ nombre }) => `Se quitará "${nombre}" de las opciones de dotación. Las entregas ya registradas conservan el elemento.`,
  },
};

/** Table and dialog take them all alike: each is only ever given its own rows. */
const comun = <Row extends Fila | { _id: string }>(catalogo: Catalogo<Row>): Catalogo => catalogo as unknown as Catalogo;

/**
 * The store opens an entry for each key when it is made, without reading it yet. Some keys are
 * named there with a meaning of their own, such as `centros_costo`, which skips the pause, and
 * `entidades_ss`, whose change reloads a shared service; renaming one means following it there.
 */
export const CATALOGOS = {
  cargos: comun(CARGOS),
  ciudades: comun(CIUDADES),
  cursos: comun(CURSOS),
  otros_cursos: comun(OTROS_CURSOS),
  un_tipos: comun(TIPOS_UN),
  centros_costo: comun(CENTROS_COSTO),
  tipos_documento: comun(TIPOS_DOCUMENTO),
  parentescos: comun(PARENTESCOS),
  entidades_ss: comun(ENTIDADES_SS),
  intendencia: comun(INTENDENCIA),
  tipos_evento: comun(TIPOS_EVENTO),
  elementos_dotacion: comun(ELEMENTOS_DOTACION),
} as const;

/**
 * Taken from the object, so a new list widens the type by itself.
 */
export type ClaveCatalogo = keyof typeof CATALOGOS;
/**
 * The technology elements have a section but no `Catalogo`: they bring their own store and tab,
 * and the page tells them apart by this key.
 */
export type ClavePestana = ClaveCatalogo | 'medios_tecnologicos';

/**
 * The sections in the order they are given to the rail. The type refuses an unknown key but
 * doesn't notice a missing one: a list added to `CATALOGOS` without a line here compiles and can't
 * be reached. Icons are written without the leading `pi`.
 */
export const PESTANAS: readonly Seccion<ClavePestana>[] = [
  { key: 'cargos', label: 'Cargos', icon: 'pi-briefcase' },
  { key: 'ciudades', label: 'Ciudades', icon: 'pi-map' },
  { key: 'cursos', label: 'Cursos PEIS', icon: 'pi-book' },
  { key: 'otros_cursos', label: 'Otros cursos', icon: 'pi-bookmark' },
  { key: 'un_tipos', label: 'Tipos de UN', icon: 'pi-building' },
  { key: 'centros_costo', label: 'Centros de costos', icon: 'pi-money-bill' },
  { key: 'tipos_documento', label: 'Tipos de documento', icon: 'pi-file' },
  { key: 'parentescos', label: 'Parentescos', icon: 'pi-users' },
  { key: 'entidades_ss', label: 'Seguridad Social', icon: 'pi-heart' },
  { key: 'intendencia', label: 'Intendencia', icon: 'pi-box' },
  { key: 'tipos_evento', label: 'Tipos de evento', icon: 'pi-calendar' },
  { key: 'elementos_dotacion', label: 'Dotación del empleado', icon: 'pi-shopping-bag' },
  { key: 'medios_tecnologicos', label: 'Medios tecnológicos', icon: 'pi-video' },
];
