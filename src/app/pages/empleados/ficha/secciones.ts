/** The sections of the file, in the order of its rail. */
export const HV_SECTIONS = [
  { key: 'resumen', label: 'Resumen', icon: 'pi-info-circle' },
  { key: 'documentos', label: 'Documentos', icon: 'pi-file' },
  { key: 'estudios', label: 'Estudios', icon: 'pi-graduation-cap' },
  { key: 'cursos', label: 'Cursos', icon: 'pi-book' },
  { key: 'familia', label: 'Familia', icon: 'pi-users' },
  { key: 'referencias', label: 'Referencias', icon: 'pi-comments' },
  { key: 'dotacion', label: 'Dotación', icon: 'pi-shopping-bag' },
  { key: 'salud', label: 'Salud', icon: 'pi-heart' },
  { key: 'vinculaciones', label: 'Vinculaciones', icon: 'pi-briefcase' },
  { key: 'historial', label: 'Historial', icon: 'pi-history' },
  { key: 'observaciones', label: 'Obs. internas', icon: 'pi-comment' },
  { key: 'accesos', label: 'Accesos', icon: 'pi-key' },
] as const;

export type HvSection = (typeof HV_SECTIONS)[number]['key'];

/** The lists that hang under the person. What changes one of them reloads it by its name, whichever section shows it. */
export type ListaFicha = 'doc' | 'study' | 'curso' | 'archivado' | 'family' | 'ref' | 'dotacion' | 'salud' | 'contrato';
