/*
 * Tests the viewers' pure functions directly and their components through what ends up in the
 * page. Player events are dispatched by hand, so no real video has to load, and keys go to the
 * document, where the stages listen. After each change the tests wait for the fixture to settle,
 * since the page follows the signals only then.
 */
import { TestBed } from '@angular/core/testing';
import { watermarkTile } from './image-stage';
import { ImageViewer } from './image-viewer';
import { VideoStage } from './video-stage';
import { durationLabel, VideoThumb } from './video-thumb';

// Rounding comes before the split into minutes and seconds: 59.6 becomes 60 and so 1:00, never
// 0:60.
it.each([
  [7.4, '0:07'],
  [59.6, '1:00'],
  [125, '2:05'],
  [720, '12:00'],
  [Infinity, ''],
  [NaN, ''],
  [0, ''],
  [null, ''],
])('a video of %s s is labelled "%s"', (seconds, label) => {
  expect(durationLabel(seconds)).toBe(label);
});

it('writes a watermark as it is typed, and none for blanks', () => {
  // Decoded first, so that the SVG can be read as text; the blanks at both ends must be gone while
  // the quotes stay.
  const tile = decodeURIComponent(watermarkTile(' Ana <52> & "Co" '));
  expect(tile).toContain('>Ana &lt;52&gt; &amp; "Co"</text>');
  expect(watermarkTile('  ')).toBe('');
});

it('says when a video can not be played, nothing of the next one, and gives it another try', async () => {
  const fixture = TestBed.createComponent(VideoStage);
  fixture.componentRef.setInput('urls', ['/a.mov', '/b.mp4']);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  page.querySelector('video')!.dispatchEvent(new Event('error'));
  await fixture.whenStable();
  expect(page.querySelector('[role=alert]')?.textContent).toContain('No se pudo reproducir el video.');
  vi.spyOn(HTMLMediaElement.prototype, 'pause').mockImplementation(() => undefined);
  // Right leads to the second video, which must not inherit the message; left returns to the one
  // that failed, whose message must be gone as well.
  for (const key of ['ArrowRight', 'ArrowLeft']) {
    document.dispatchEvent(new KeyboardEvent('keydown', { key }));
    await fixture.whenStable();
    expect(page.querySelector('[role=alert]')).toBeNull();
  }
});

it('a tile that gets another video forgets that the one before could not be shown', async () => {
  const fixture = TestBed.createComponent(VideoThumb);
  const page = fixture.nativeElement as HTMLElement;
  fixture.componentRef.setInput('url', '/a.mov');
  await fixture.whenStable();
  page.querySelector('video')!.dispatchEvent(new Event('error'));
  await fixture.whenStable();
  expect(page.textContent).toContain('VER VIDEO');
  fixture.componentRef.setInput('url', '/b.mp4');
  await fixture.whenStable();
  expect(page.querySelector('video')?.getAttribute('src')).toBe('/b.mp4#t=0.5');
});

it('a tile is called by what it does, and how long that takes', async () => {
  const fixture = TestBed.createComponent(VideoThumb);
  fixture.componentRef.setInput('url', '/a.mov');
  await fixture.whenStable();
  const tile = (fixture.nativeElement as HTMLElement).querySelector('button');
  // The fallback only spares a null check; the tile has a video as long as none has failed.
  const video = tile?.querySelector('video') ?? new HTMLVideoElement();
  expect(tile?.ariaLabel).toBe('Ver el video');
  // The duration of a media element is read-only, so it is defined on this one element before the
  // event makes the tile read it.
  Object.defineProperty(video, 'duration', { value: 8 });
  video.dispatchEvent(new Event('loadedmetadata'));
  await fixture.whenStable();
  expect(tile?.ariaLabel).toBe('Ver el video, 0:08');
});

describe('ImageViewer', () => {
  async function open(urls: string[], initialIndex: number) {
    const fixture = TestBed.createComponent(ImageViewer);
    const set = async (inputs: object): Promise<void> => {
      for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
      await fixture.whenStable();
    };
    // Everything is set at once, so the stage first appears with its list and starting position in
    // place.
    await set({ urls, initialIndex, visible: true });
    const press = async (key: string): Promise<void> => {
      document.dispatchEvent(new KeyboardEvent('keydown', { key }));
      await fixture.whenStable();
    };
    // Searched for in the whole document, since a dialog's content can be placed outside the
    // component's own element.
    return { set, press, shown: () => document.querySelector<HTMLImageElement>('.mv-viewer img[alt^="Imagen"]')?.alt };
  }

  // Positions count from 0 and labels from 1; those outside the three pictures end at the nearest
  // one.
  it.each([
    [7, 'Imagen 3'],
    [-1, 'Imagen 1'],
    [1, 'Imagen 2'],
  ])('asked for position %s it shows "%s"', async (index, alt) => {
    const { shown } = await open(['/a', '/b', '/c'], index);
    expect(shown()).toBe(alt);
  });

  it('stays where it is when the page hands over the same addresses in a new list', async () => {
    const { set, press, shown } = await open(['/a', '/b', '/c'], 0);
    await press('ArrowRight');
    await set({ urls: ['/a', '/b', '/c'] });
    expect(shown()).toBe('Imagen 2');
    // Other addresses do begin anew, at the starting position 0, although the second place exists
    // in this list too.
    await set({ urls: ['/c', '/d'] });
    expect(shown()).toBe('Imagen 1');
  });
});
