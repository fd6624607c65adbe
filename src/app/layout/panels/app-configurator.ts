/*
 * Turns each choice in the panel into a change of the layout's configuration and, for presets and
 * colours, of the running theme. The configuration is written first and the theme is then built
 * from what it holds, so the two steps can't be swapped. A new preset replaces the whole theme,
 * while a new colour updates only its own part. Menu modes and menu themes touch the configuration
 * alone, with a rule that keeps the two compatible.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Palette, paletteOf, primaryExtension, SurfaceName, SURFACES, themeOf } from '@core/theme/theme';
import { updatePreset, updateSurfacePalette, usePreset } from '@primeuix/themes';
import Aura from '@primeuix/themes/aura';
import Lara from '@primeuix/themes/lara';
import Nora from '@primeuix/themes/nora';
import { Drawer } from 'primeng/drawer';
import { RadioButton } from 'primeng/radiobutton';
import { SelectButton } from 'primeng/selectbutton';
import { Tooltip } from 'primeng/tooltip';
import { LayoutService, MenuMode, MenuTheme, PresetName } from '../layout-service';

/**
 * The type check asks for an entry for each PresetName, so a new name without its theme doesn't
 * compile.
 */
const PRESETS = { Aura, Lara, Nora } satisfies Record<PresetName, object>;

const COLOURS = 'emerald green lime orange amber yellow teal cyan sky blue indigo violet purple fuchsia pink rose'.split(' ');

interface Colour {
  name: string;
  /** "noir" has none: it takes the tones of the surface. */
  palette: Palette | null;
}

const MENU_MODES: readonly { label: string; value: MenuMode }[] = [
  { label: 'Static', value: 'static' },
  { label: 'Overlay', value: 'overlay' },
  { label: 'Slim', value: 'slim' },
  { label: 'Slim+', value: 'slim-plus' },
  { label: 'Reveal', value: 'reveal' },
  { label: 'Drawer', value: 'drawer' },
  { label: 'Horizontal', value: 'horizontal' },
];

const MENU_THEMES: readonly { label: string; value: MenuTheme }[] = [
  { label: 'Color Scheme', value: 'colorScheme' },
  { label: 'Primary Color', value: 'primaryColor' },
  { label: 'Transparent', value: 'transparent' },
];

/** The panel in which the look of the console is chosen. It is fetched only where it is opened. */
@Component({
  selector: 'app-configurator',
  imports: [FormsModule, Drawer, RadioButton, SelectButton, Tooltip],
  templateUrl: './app-configurator.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppConfigurator {
  protected readonly layout = inject(LayoutService);

  /** Without the menu's sections, and with a button of its own: for a page outside the frame. */
  readonly simple = input(false);
  /**
   * Read once, at creation: a later change of the configuration doesn't reach this model by
   * itself. The layout field has to stand above it, because fields are initialised in order.
   */
  readonly menuMode = model<MenuMode>(this.layout.layoutConfig().menuMode);

  protected readonly presets = Object.keys(PRESETS) as PresetName[];
  protected readonly themeOptions = [
    { name: 'Light', value: false },
    { name: 'Dark', value: true },
  ];
  protected readonly menuModes = MENU_MODES;
  protected readonly menuThemes = MENU_THEMES;
  protected readonly surfaces = (Object.keys(SURFACES) as SurfaceName[]).map((name) => ({ name, palette: SURFACES[name] }));
  private readonly preset = computed(() => PRESETS[this.layout.layoutConfig().preset]);
  /**
   * The palettes are taken from the preset in force, so the list is worked out again when the
   * preset changes.
   */
  protected readonly primaryColors = computed<Colour[]>(() => [
    { name: 'noir', palette: null },
    ...COLOURS.map((name) => ({ name, palette: paletteOf(this.preset(), name) })),
  ]);

  constructor() {
    // Creating the panel applies the whole theme once, from the preset, primary colour and surface
    // already configured.
    this.onPresetChange(this.layout.layoutConfig().preset);
  }

  protected updateColors(event: Event, type: 'primary' | 'surface', colour: Colour): void {
    event.stopPropagation();
    // The computed key writes one field: type "surface" with zinc gives { surface: 'zinc' }. This
    // must come before applyTheme, which for a primary colour reads the name back from the
    // configuration.
    this.layout.configure({ [type]: colour.name });
    this.applyTheme(type, colour);
  }

  /**
   * The palette passed in counts only for a surface. For a primary colour it is looked up again by
   * its configured name.
   */
  protected applyTheme(type: 'primary' | 'surface', { palette }: Colour): void {
    if (type === 'primary') updatePreset(this.getPresetExt());
    else updateSurfacePalette(palette ?? undefined);
  }

  protected onPresetChange(preset: PresetName): void {
    this.layout.configure({ preset });
    // The preset signal already answers with the new preset here, since the configuration was
    // changed one line above. Primary and surface are handed over again because usePreset replaces
    // the theme as a whole, and without them the chosen colours would be lost.
    usePreset(themeOf(this.preset(), this.primary(), SURFACES[this.layout.layoutConfig().surface]));
  }

  protected setMenuMode(menuMode: MenuMode): void {
    // Going from slim with a transparent menu to drawer first sets the theme to colorScheme, then
    // the mode. Going to slim or static leaves the transparent menu alone.
    if (hidesItself(menuMode) && this.layout.layoutConfig().menuTheme === 'transparent') this.setMenuTheme('colorScheme');
    this.layout.configure({ menuMode });
    if (menuMode === 'static') this.layout.change({ staticMenuDesktopInactive: false });
  }

  protected setMenuTheme(menuTheme: MenuTheme): void {
    this.layout.configure({ menuTheme });
  }

  protected toggleDarkMode(): void {
    this.layout.configure({ darkTheme: !this.layout.layoutConfig().darkTheme });
  }

  protected toggleConfigSidebar(): void {
    this.layout.change({ configSidebarVisible: !this.layout.layoutState().configSidebarVisible });
  }

  /**
   * Follows the same rule as setMenuMode, so the option is barred in exactly the modes that would
   * have replaced it.
   */
  protected isTransparentThemeOptionDisabled(): boolean {
    return hidesItself(this.layout.layoutConfig().menuMode);
  }

  private primary(): Palette | null {
    return paletteOf(this.preset(), this.layout.layoutConfig().primary);
  }

  private getPresetExt(): ReturnType<typeof primaryExtension> {
    return primaryExtension(this.primary());
  }
}

/** Modes whose side bar lies over the content, where a transparent one could not be read. */
const hidesItself = (mode: MenuMode): boolean => ['reveal', 'drawer', 'overlay'].includes(mode);
