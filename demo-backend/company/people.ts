/** Of everybody in this list; each asks for a one-time code besides. */
export const DEMO_PASSWORD = 'Demo2026';

export interface Person {
  cedula: string;
  nombres: string;
  apellidos: string;
  cargo: string;
  /** Slug of the role. */
  role: string;
  /** The cost centres whose people and sites the person sees: the first ones, or all. */
  centros: number | 'todos';
  /** Has to choose a password first. */
  nuevaClave?: true;
  /** What one signs in as this person for. */
  who: string;
}

/** Who can sign in from the start. The last one also stands last among the employees, so that nobody's record shifts. */
export const PEOPLE: readonly Person[] = [
  {
    cedula: '1144038217',
    nombres: 'DIANA CAROLINA',
    apellidos: 'MOSQUERA DE LA TORRE',
    cargo: 'DIRECTOR DE OPERACIONES',
    role: 'superadmin',
    centros: 'todos',
    who: 'Diana, superadmin: everything',
  },
  {
    cedula: '31874520',
    nombres: 'CLAUDIA PATRICIA',
    apellidos: 'OSPINA SALAZAR',
    cargo: 'DIRECTOR DE TALENTO HUMANO',
    role: 'rrhh',
    centros: 'todos',
    who: 'Claudia, human resources',
  },
  {
    cedula: '94512873',
    nombres: 'HÉCTOR FABIO',
    apellidos: 'ARBOLEDA MINA',
    cargo: 'COORDINADOR DE SEGURIDAD',
    role: 'coordinador_seguridad',
    centros: 1,
    who: 'Héctor, coordinator of one cost centre',
  },
  {
    cedula: '66921045',
    nombres: 'ROSA DEL PILAR',
    apellidos: 'DUARTE RENTERÍA',
    cargo: 'COORDINADOR DE SEGURIDAD',
    role: 'coordinador_seguridad',
    centros: 3,
    who: 'Rosa, coordinator of three cost centres',
  },
  {
    cedula: '1130245678',
    nombres: 'LUIS FERNANDO',
    apellidos: 'PATIÑO GIL',
    cargo: 'AUXILIAR ADMINISTRATIVO',
    role: 'consulta',
    centros: 1,
    who: 'Luis: reads all but pay and billing, changes nothing',
  },
  {
    cedula: '1107093412',
    nombres: 'NATALIA',
    apellidos: 'ZÚÑIGA BEDOYA',
    cargo: 'ANALISTA DE NÓMINA',
    role: 'rrhh',
    centros: 'todos',
    nuevaClave: true,
    who: 'Natalia: has to choose a password first',
  },
  {
    cedula: '1144198732',
    nombres: 'ANDRÉS',
    apellidos: 'QUINTERO LASSO',
    cargo: 'EJECUTIVO COMERCIAL',
    role: 'comercial',
    centros: 'todos',
    who: 'Andrés, salesperson',
  },
  {
    cedula: '1130672841',
    nombres: 'PAOLA XIMENA',
    apellidos: 'BURBANO TELLO',
    cargo: 'EJECUTIVO COMERCIAL',
    role: 'comercial',
    centros: 'todos',
    who: 'Paola, the other salesperson',
  },
  {
    cedula: '38562917',
    nombres: 'MARCELA',
    apellidos: 'VICTORIA PLAZA',
    cargo: 'DIRECTOR COMERCIAL',
    role: 'gerente_comercial',
    centros: 'todos',
    who: 'Marcela, sales manager',
  },
  {
    cedula: '29743186',
    nombres: 'BEATRIZ ELENA',
    apellidos: 'CAICEDO HURTADO',
    cargo: 'AUXILIAR ADMINISTRATIVO',
    role: 'admin_master',
    centros: 'todos',
    who: 'Beatriz, Admin Master: everything but the work of the systems staff',
  },
];
