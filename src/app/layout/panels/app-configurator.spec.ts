/*
 * Works the theme panel through its own controls and checks what becomes of the theme's tokens,
 * the page's dark class and the layout's state. Each test starts with open(), which sets up the
 * theme, shows the drawer and hands back the layout with a function that clicks controls by name.
 * The steps inside a test build on each other, so their order matters.
 */
import { TestBed } from '@angular/core/testing';
import { $dt } from '@primeuix/themes';
import { startTheme, SURFACES, themeOptions } from '@core/theme/theme';
import { providePrimeNG } from 'primeng/config';
import { LayoutService } from '../layout-service';
import { AppConfigurator } from './app-configurator';

const BLUE = '#3b82f6';
const EMERALD = '#10b981';

async function open() {
  const providers = [providePrimeNG({ overlayAppendTo: 'body', theme: { preset: startTheme, options: themeOptions } })];
  TestBed.configureTestingModule({ providers });
  const layout = TestBed.inject(LayoutService);
  // The drawer is already marked as visible when the component is created, so its controls can be
  // found after the first wait.
  layout.showConfigSidebar();
  const fixture = TestBed.createComponent(AppConfigurator);
  document.body.append(fixture.nativeElement as HTMLElement);
  await fixture.whenStable();
  // Finds a control by its label for screen readers or by its exact text. A name that matches
  // nothing clicks nothing and raises no error: it shows only in the expectation that follows.
  const choose = async (name: string): Promise<void> => {
    const controls = [...document.querySelectorAll<HTMLElement>('.p-drawer :is(button, label, p-togglebutton)')];
    controls.find((one) => one.getAttribute('aria-label') === name || one.textContent.trim() === name)?.click();
    await fixture.whenStable();
  };
  return { layout, choose };
}

/** What the kit's controls get to see. */
function theme(): Record<string, unknown> {
  // The surface token holds a value for each colour scheme, and the light one is read here.
  const { value } = $dt('surface.500') as unknown as { value: { light: { value: string } } };
  return { primary: $dt('primary.500').value, surface: value.light.value, button: $dt('button.padding.x').value };
}

describe('the theme panel', () => {
  it('changes one thing at a time', async () => {
    const { choose } = await open();
    expect(theme()).toEqual({ primary: BLUE, surface: SURFACES.slate[500], button: '0.75rem' });
    await choose('emerald');
    await choose('zinc');
    await choose('Lara');
    // The preset is chosen last and replaces the whole theme, yet emerald and zinc remain. The
    // padding of 1rem instead of 0.75rem proves that Lara is in force.
    expect(theme()).toEqual({ primary: EMERALD, surface: SURFACES.zinc[500], button: '1rem' });
    await choose('noir');
    // "noir" has no palette of its own, so the primary tones come from zinc, the surface chosen
    // before.
    expect(theme()['primary']).toContain(SURFACES.zinc[500]);
    await choose('blue');
    expect(theme()).toEqual({ primary: BLUE, surface: SURFACES.zinc[500], button: '1rem' });
  });

  it('paints the page dark and light', async () => {
    const { choose } = await open();
    const dark = () => document.documentElement.classList.contains('app-dark');
    await choose('Dark');
    expect(dark()).toBe(true);
    await choose('Light');
    expect(dark()).toBe(false);
  });

  it('leaves no transparent menu over the content, and no hidden one in static mode', async () => {
    const { layout, choose } = await open();
    await choose('Transparent');
    await choose('Slim');
    expect(layout.layoutConfig()).toMatchObject({ menuMode: 'slim', menuTheme: 'transparent' });
    await choose('Drawer');
    expect(layout.layoutConfig()).toMatchObject({ menuMode: 'drawer', menuTheme: 'colorScheme' });
    // In drawer mode this click must change nothing.
    await choose('Transparent');
    expect(layout.layoutConfig().menuTheme).toBe('colorScheme');

    layout.change({ staticMenuDesktopInactive: true });
    await choose('Static');
    expect(layout.layoutState().staticMenuDesktopInactive).toBe(false);
  });
});
