/**
 * Describes the tabs of the site's form as plain data, which UnFormDialog hands to its template,
 * and derives the type of their keys from it.
 */
export const UN_TABS = [
  { value: 'datos', label: 'Datos', icon: 'pi-id-card' },
  { value: 'ubicacion', label: 'Ubicación', icon: 'pi-map-marker' },
  { value: 'geocerca', label: 'Geocerca', icon: 'pi-compass' },
  { value: 'admin', label: 'Administrador', icon: 'pi-user' },
  { value: 'cuadrante', label: 'Cuadrante policía', icon: 'pi-shield' },
  { value: 'equipo', label: 'Equipo', icon: 'pi-users' },
  { value: 'intendencia', label: 'Intendencia', icon: 'pi-box' },
  { value: 'contrato', label: 'Contrato', icon: 'pi-file' },
  { value: 'estudio', label: 'Estudio de seguridad', icon: 'pi-shield' },
  { value: 'repositorio', label: 'Repositorio', icon: 'pi-folder' },
] as const;

/**
 * The union 'datos' | 'ubicacion' | … follows the list by itself; without `as const` it would be
 * just string.
 */
export type UnFormTab = (typeof UN_TABS)[number]['value'];
