/*
 * Turns the technology stored for a site into one flat list ready for display.
 */
import { ClaveMedio, MEDIOS_UN, MedioTecnologicoUn, MediosTecnologicosUn } from '@company/unidad-negocio';

/**
 * A key of ClaveMedio without an icon here fails to compile.
 */
export const ICONOS_MEDIOS = {
  drones: 'pi-send',
  domotica: 'pi-home',
  alarmas: 'pi-bell',
  camaras: 'pi-video',
  control_acceso: 'pi-id-card',
} as const satisfies Record<ClaveMedio, string>;

/**
 * The order of the keys in MEDIOS_UN is the order of display.
 */
export const CLAVES_MEDIOS = Object.keys(MEDIOS_UN) as ClaveMedio[];

/**
 * Entries from otros all share one key, so it can't tell them apart.
 */
interface MedioVisible extends Pick<MedioTecnologicoUn, 'cantidad' | 'obs'> {
  key: ClaveMedio | 'otros';
  label: string;
  icon: string;
}

/** The technology that a site has, the console's own kinds first. */
export function mediosActivos(medios: MediosTecnologicosUn | null | undefined): MedioVisible[] {
  return [
    ...CLAVES_MEDIOS.flatMap((key) => {
      const { activo, cantidad, obs } = medios?.[key] ?? {};
      return activo ? [{ key, label: MEDIOS_UN[key], icon: ICONOS_MEDIOS[key], cantidad, obs }] : [];
    }),
    ...(medios?.otros ?? []).flatMap(({ nombre, cantidad, obs }) =>
      nombre?.trim() ? [{ key: 'otros' as const, label: nombre, icon: 'pi-plus-circle', cantidad, obs }] : [],
    ),
  ];
}
