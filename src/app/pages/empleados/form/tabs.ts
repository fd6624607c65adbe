/** The tabs of the employee form; "accesos" is headed "Rol". */
export type EmpleadoFormTab = 'personal' | 'contacto' | 'laboral' | 'seguridad' | 'tallas' | 'accesos';
