import type { CatalogoEstudio } from '@pages/estudios-seguridad/estudio-seguridad';

/** What the studies and the standing orders are written with. */
export const CATALOGO: CatalogoEstudio = {
  factores: [
    { clave: 'entorno', nombre: 'Entorno y delincuencia', ayuda: 'Hurtos, riñas y consumo en las cuadras vecinas.' },
    { clave: 'iluminacion', nombre: 'Iluminación', ayuda: 'Perímetro, parqueaderos y zonas comunes de noche.' },
    { clave: 'perimetro', nombre: 'Cerramiento perimetral', ayuda: 'Altura, estado y continuidad de muros y mallas.' },
    { clave: 'accesos', nombre: 'Control de accesos', ayuda: 'Cómo se identifica a visitantes, domicilios y vehículos.' },
    { clave: 'tecnologia', nombre: 'Medios tecnológicos', ayuda: 'Cámaras, alarmas y su monitoreo.' },
    { clave: 'reaccion', nombre: 'Tiempo de reacción', ayuda: 'Cuánto tardan el apoyo de la empresa y la Policía.' },
    { clave: 'cultura', nombre: 'Cultura de seguridad', ayuda: 'Si residentes y empleados cumplen las normas del sitio.' },
    { clave: 'emergencias', nombre: 'Preparación ante emergencias', ayuda: 'Extintores, rutas de evacuación y brigada.' },
  ],
  tipos_servicio: ['Vigilancia fija', 'Vigilancia móvil', 'Escolta', 'Monitoreo electrónico', 'Vigilancia con canino'],
  niveles: { critico: 'Crítico', alto: 'Alto', medio: 'Medio', bajo: 'Bajo' },
  consignas: {
    acceso: 'Control de acceso',
    rondas: 'Rondas',
    emergencia: 'Emergencias',
    armamento: 'Armamento',
    presentacion: 'Presentación y trato',
    comunicaciones: 'Comunicaciones',
    otras: 'Otras',
  },
  accesos: {
    peatonal: 'Peatonal',
    vehicular: 'Vehicular',
    servicio: 'Servicio o proveedores',
    emergencia: 'Salida de emergencia',
    otro: 'Otro',
  },
  sistema: {
    cctv: 'Cámaras (CCTV)',
    alarma: 'Alarma',
    control_acceso: 'Control de acceso',
    cerca: 'Cerca eléctrica',
    comunicacion: 'Radio o citofonía',
    otro: 'Otro',
  },
  vulnerables: {
    perimetro: 'Perímetro',
    iluminacion: 'Iluminación',
    acceso: 'Acceso sin control',
    punto_ciego: 'Punto ciego',
    personas: 'Procedimiento de las personas',
    otro: 'Otro',
  },
  est_acceso: { controlado: 'Controlado', parcial: 'Control parcial', sin_control: 'Sin control', clausurado: 'Clausurado' },
  est_sistema: { funciona: 'Funciona', fallas: 'Con fallas', fuera_servicio: 'Fuera de servicio' },
};
