/** The tabs of the employee form, in their order. */
export const EMPLEADO_TABS = [
  { id: 'personal', header: 'Personal', icon: 'pi-user' },
  { id: 'contacto', header: 'Contacto', icon: 'pi-phone' },
  { id: 'laboral', header: 'Laboral', icon: 'pi-briefcase' },
  { id: 'seguridad', header: 'Seg. social', icon: 'pi-shield' },
  { id: 'tallas', header: 'Tallas', icon: 'pi-tag' },
  { id: 'accesos', header: 'Rol', icon: 'pi-key' },
] as const;

export type EmpleadoFormTab = (typeof EMPLEADO_TABS)[number]['id'];
