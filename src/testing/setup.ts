/* What the test browser lacks and every screen of the kit asks for. */
if (navigator.userAgent.includes('jsdom')) {
  process.env['TZ'] = 'America/Bogota';
  const nothing = (): void => undefined;
  class Observer {
    observe = nothing;
    unobserve = nothing;
    disconnect = nothing;
    takeRecords = (): never[] => [];
  }
  Object.assign(globalThis, { ResizeObserver: Observer, IntersectionObserver: Observer });
  window.matchMedia = ((media: string) => ({
    matches: false,
    media,
    addEventListener: nothing,
    removeEventListener: nothing,
  })) as never;
  Element.prototype.scrollTo = nothing;
  Element.prototype.scrollIntoView = nothing;
  HTMLCanvasElement.prototype.getContext = (() => null) as never;
  Object.assign(HTMLMediaElement.prototype, { load: nothing, pause: nothing });
  Object.assign(HTMLDialogElement.prototype, {
    showModal(this: HTMLDialogElement) {
      this.open = true;
    },
    close(this: HTMLDialogElement) {
      this.open = false;
    },
  });
}

/* On a busy machine the kit alone takes seconds to load: a test fails by what it finds, not by the clock. */
const PATIENCE = 30_000;
vi.setConfig({ testTimeout: PATIENCE, hookTimeout: PATIENCE });
const { waitFor } = vi;
vi.waitFor = (look, options = PATIENCE / 2) => waitFor(look, options);

/* The runner shares one document among spec files. */
afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
  localStorage.clear();
  sessionStorage.clear();
});

/* And its files: one still on its way when a spec file ends would be missing in all that follow. */
afterAll(() => vi.dynamicImportSettled());
