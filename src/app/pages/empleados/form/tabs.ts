/** The tabs of the employee form, in their order. */
export const EMPLEADO_TABS = [
  { id: 'personal', header: 'Personal', icon: 'pi-user', save: 'Guardar Personal' },
  { id: 'contacto', header: 'Contacto', icon: 'pi-phone', save: 'Guardar Contacto' },
  { id: 'laboral', header: 'Laboral', icon: 'pi-briefcase', save: 'Guardar Laboral' },
  { id: 'seguridad', header: 'Seg. social', icon: 'pi-shield', save: 'Guardar Seg. social' },
  { id: 'tallas', header: 'Tallas', icon: 'pi-tag', save: 'Guardar Tallas' },
  { id: 'accesos', header: 'Rol', icon: 'pi-key', save: 'Guardar rol' },
] as const;

/**
 * The union of the ids above, which as const keeps literal. A new tab also needs an entry in
 * TAB_NAMES of validacion.ts, or that record no longer compiles.
 */
export type EmpleadoFormTab = (typeof EMPLEADO_TABS)[number]['id'];
