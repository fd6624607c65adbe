/*
 * Builds the theme that the kit starts with, and the pieces for others like it. Strings of colours
 * become palettes, primaryExtension turns a primary palette into preset tokens, and themeOf lays
 * these and the neutral tones over a preset. The start theme goes through the same path as any
 * other choice. SURFACES and startTheme are worked out as the module loads, so what they read has
 * to stand above them.
 */
import { definePreset } from '@primeuix/themes';
import Aura from '@primeuix/themes/aura';
import { Preset } from '@primeuix/themes/types';

export type Shade = '50' | '100' | '200' | '300' | '400' | '500' | '600' | '700' | '800' | '900' | '950';
export type Palette = Readonly<Record<Shade, string>>;
export type SurfacePalette = Palette & { readonly 0: string };

/**
 * Its order is the order of the colours in each string below. It must stay above SURFACES, whose
 * entries call surface() at load and read this list.
 */
const SHADES: readonly Shade[] = ['50', '100', '200', '300', '400', '500', '600', '700', '800', '900', '950'];

/** The neutral tones a person may choose; slate is the console's own. */
export const SURFACES = {
  slate: surface('#f8fafc #f1f5f9 #e2e8f0 #cbd5e1 #94a3b8 #64748b #475569 #334155 #1e293b #0f172a #020617'),
  gray: surface('#f9fafb #f3f4f6 #e5e7eb #d1d5db #9ca3af #6b7280 #4b5563 #374151 #1f2937 #111827 #030712'),
  zinc: surface('#fafafa #f4f4f5 #e4e4e7 #d4d4d8 #a1a1aa #71717a #52525b #3f3f46 #27272a #18181b #09090b'),
  neutral: surface('#fafafa #f5f5f5 #e5e5e5 #d4d4d4 #a3a3a3 #737373 #525252 #404040 #262626 #171717 #0a0a0a'),
  stone: surface('#fafaf9 #f5f5f4 #e7e5e4 #d6d3d1 #a8a29e #78716c #57534e #44403c #292524 #1c1917 #0c0a09'),
  soho: surface('#ececec #dedfdf #c4c4c6 #adaeb0 #97979b #7f8084 #6a6b70 #55565b #3f4046 #2c2c34 #16161d'),
  viva: surface('#f3f3f3 #e7e7e8 #cfd0d0 #b7b8b9 #9fa1a1 #87898a #6e7173 #565a5b #3e4244 #262b2c #0e1315'),
  ocean: surface('#fbfcfc #F7F9F8 #EFF3F2 #DADEDD #B1B7B6 #828787 #5F7274 #415B61 #29444E #183240 #0c1920'),
} as const satisfies Record<string, SurfacePalette>;

/**
 * Follows the keys above: a new row in SURFACES is a new name here.
 */
export type SurfaceName = keyof typeof SURFACES;

/**
 * Pairs colours with shades by position: for slate, the first, #f8fafc, becomes 50 and the
 * eleventh, #020617, becomes 950. It needs eleven colours with one space between them, as the cast
 * would hide a missing one. Shade 0 is white in all of them.
 */
function surface(colours: string): SurfacePalette {
  const list = colours.split(' ');
  return { 0: '#ffffff', ...(Object.fromEntries(SHADES.map((shade, index) => [shade, list[index]])) as Palette) };
}

/** What a primary colour lays over a preset. Without a colour of its own ("noir") it takes the surface's tones. */
export function primaryExtension(primary: Palette | null): Record<string, object> {
  // The tones are references such as {surface.50}, not colours, so they follow whichever surface
  // is laid on later. With no hue to stand out, the ends of the scale do it: 950 on light, 50 on
  // dark.
  if (!primary) {
    return {
      semantic: {
        primary: Object.fromEntries(SHADES.map((shade) => [shade, `{surface.${shade}}`])),
        colorScheme: {
          light: {
            primary: { color: '{primary.950}', contrastColor: '#ffffff', hoverColor: '{primary.800}', activeColor: '{primary.700}' },
            highlight: { background: '{primary.950}', focusBackground: '{primary.700}', color: '#ffffff', focusColor: '#ffffff' },
          },
          dark: {
            primary: { color: '{primary.50}', contrastColor: '{primary.950}', hoverColor: '{primary.200}', activeColor: '{primary.300}' },
            highlight: {
              background: '{primary.50}',
              focusBackground: '{primary.300}',
              color: '{primary.950}',
              focusColor: '{primary.950}',
            },
          },
        },
      },
    };
  }
  // Hover and press move away from the background: darker on light (500, 600, 700), lighter on
  // dark (400, 300, 200).
  return {
    semantic: {
      primary,
      colorScheme: {
        light: {
          primary: { color: '{primary.500}', contrastColor: '#ffffff', hoverColor: '{primary.600}', activeColor: '{primary.700}' },
          highlight: { background: '{primary.50}', focusBackground: '{primary.100}', color: '{primary.700}', focusColor: '{primary.800}' },
        },
        dark: {
          primary: { color: '{primary.400}', contrastColor: '{surface.900}', hoverColor: '{primary.300}', activeColor: '{primary.200}' },
          highlight: {
            background: 'color-mix(in srgb, {primary.400}, transparent 84%)',
            focusBackground: 'color-mix(in srgb, {primary.400}, transparent 76%)',
            color: 'rgba(255,255,255,.87)',
            focusColor: 'rgba(255,255,255,.87)',
          },
        },
      },
    },
  };
}

/** The colours that a preset brings along, by name. */
export function paletteOf(preset: { primitive?: unknown }, name: string): Palette | null {
  // An unknown name, or a preset without primitives, gives null, which primaryExtension takes for
  // "noir".
  return (preset.primitive as Readonly<Record<string, Palette | undefined>> | undefined)?.[name] ?? null;
}

/** A theme of the kit in a primary colour, on neutral tones. */
export function themeOf(preset: Preset, primary: Palette | null, surface: SurfacePalette): Preset {
  // The same surface serves light and dark; what differs is the shade that each scheme picks from
  // it.
  return definePreset(preset, primaryExtension(primary), { semantic: { colorScheme: { light: { surface }, dark: { surface } } } });
}

/** The theme at start, on every page, the sign-in included. */
export const startTheme = themeOf(Aura, paletteOf(Aura, 'blue'), SURFACES.slate);

/**
 * The selector is the class that darkMode and lightOnPaper work with. In the layer order a later
 * name wins, so utilities can override the kit.
 */
export const themeOptions = {
  darkModeSelector: '.app-dark',
  cssLayer: { name: 'primeng', order: 'theme, base, primeng, utilities' },
};
