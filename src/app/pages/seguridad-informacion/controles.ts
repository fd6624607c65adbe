interface Control {
  nombre: string;
  texto: string;
  /** Where its proof is found. */
  prueba?: string;
}

interface Seccion {
  titulo: string;
  controles: readonly Control[];
}

const de = (nombre: string, texto: string, prueba?: string): Control => ({ nombre, texto, prueba });

/** What the company tells its inspectors about its controls, word for word. */
export const CONTROLES: readonly Seccion[] = [
  {
    titulo: 'Identidad y acceso',
    controles: [
      de('Contraseñas', 'Se guardan cifradas con bcrypt (12 rondas). Ni siquiera un administrador puede leerlas: solo se restablecen.'),
      de(
        'Bloqueo por fuerza bruta',
        '10 intentos fallidos en 15 minutos bloquean el documento; cada intento queda registrado con su dirección de origen.',
      ),
      de(
        'Vigencia de la sesión',
        'La sesión de trabajo vence a los 30 minutos y se renueva sola mientras se usa; la renovación vence a las 12 horas. Un equipo abandonado deja de servir por sí solo.',
      ),
      de(
        'Permisos',
        '132 permisos individuales en 13 roles. Lo que un rol no tiene, ni aparece en el menú ni responde al escribir su dirección.',
      ),
      de(
        'Alcance por centro de costo',
        'Un usuario limitado a un centro de costo solo ve sus sedes y su personal, también si consulta directamente la interfaz de datos.',
      ),
      de('Recuperación de clave', 'Con un código de un solo uso, con vencimiento, al celular o correo registrado.'),
      de(
        'Área de Sistemas',
        'Las pantallas de infraestructura están restringidas a una sola persona, y lo comprueba el servidor, no solo el menú.',
      ),
    ],
  },
  {
    titulo: 'Transporte y servicio',
    controles: [
      de('Cifrado en tránsito', 'HTTPS en la consola, la interfaz de datos y la aplicación de campo. No hay tráfico en claro.'),
      de(
        'Origen permitido',
        'La interfaz de datos solo acepta llamadas de los dominios de la empresa: otro sitio no puede usarla desde un navegador.',
      ),
      de(
        'Límite de peticiones',
        'Un tope por dirección de origen en toda la interfaz, y topes más estrictos en lo que está abierto al público.',
      ),
      de('Cabeceras de protección', 'Cabeceras de seguridad en todas las respuestas.'),
      de(
        'Credenciales de integradores',
        'Con alcance y vencimiento, guardadas solo como huella, mostradas una única vez y revocables de inmediato.',
      ),
    ],
  },
  {
    titulo: 'Datos personales',
    controles: [
      de(
        'Minimización',
        'El rastro de ubicación en bruto se borra solo a los 90 días; los registros de intentos de ingreso, a las 24 horas.',
      ),
      de(
        'Reportes de menores',
        'Cuando quien reporta declara ser menor de edad, el sistema obliga al anonimato y no guarda nombre ni contacto aunque los escriba.',
      ),
      de(
        'Consentimiento',
        'El canal público exige aceptar la política de tratamiento de datos y guarda con cada reporte la versión aceptada y la fecha.',
      ),
      de('Trazabilidad', 'Cada cambio queda en el historial de la entidad con autor, fecha, origen, valor anterior y valor nuevo.'),
    ],
  },
  {
    titulo: 'Verificación periódica',
    controles: [
      de(
        'Análisis de vulnerabilidades',
        'Con el informe archivado y los hallazgos con responsable y estado.',
        'Sistemas → Análisis de Vulnerabilidades',
      ),
      de('Prueba de restauración', 'Semanal y automática, con su resultado publicado.', 'Sistemas → Validación de Backups'),
      de('Integridad de la copia', 'Diaria, después de cada copia.'),
    ],
  },
];
