import { Injectable } from '@angular/core';
import { settings } from '@settings';
import type MapboxDraw from '@mapbox/mapbox-gl-draw';
import type mapboxgl from 'mapbox-gl';
import type { Map as GlMap } from 'mapbox-gl';
import ownCss from './maps.css' with { loader: 'text' };

/** What the console uses of the map renderer; both renderers offer it. */
export type Renderer = Pick<typeof mapboxgl, 'Map' | 'Marker' | 'Popup' | 'NavigationControl' | 'FullscreenControl' | 'LngLatBounds'>;

/** The polygon tools. */
export type Drawing = typeof MapboxDraw;

/** A map on the screen, and the renderer that makes its markers and popups. */
export interface OpenMap {
  readonly gl: Renderer;
  readonly map: GlMap;
  /** Only for a map that asked for them. */
  readonly Drawing: Drawing | null;
}

/** Fetches the map libraries at their first use. A failure is forgotten, so that the next try asks again. */
@Injectable({ providedIn: 'root' })
export class MapLoader {
  private rendering: Promise<Renderer> | null = null;
  private tools: Promise<Drawing> | null = null;

  renderer(): Promise<Renderer> {
    this.rendering ??= this.fetchRenderer().catch((error: unknown) => {
      this.rendering = null;
      throw error;
    });
    return this.rendering;
  }

  drawing(): Promise<Drawing> {
    this.tools ??= this.fetchDrawing().catch((error: unknown) => {
      this.tools = null;
      throw error;
    });
    return this.tools;
  }

  private async fetchRenderer(): Promise<Renderer> {
    const { css, renderer } = await (settings.mapboxToken ? import('./renderer-mapbox') : import('./renderer-plain'));
    addStyles(css);
    addStyles(ownCss);
    return renderer as unknown as Renderer;
  }

  private async fetchDrawing(): Promise<Drawing> {
    const { css, MapboxDraw } = await import('./drawing');
    if (settings.mapboxToken) {
      addStyles(css);
    } else {
      // The tools look for their map by the class names of the map service's renderer.
      const { classes } = (MapboxDraw as unknown as { constants: { classes: Record<string, string> } }).constants;
      for (const [name, value] of Object.entries(classes)) classes[name] = value.replace('mapboxgl-', 'maplibregl-');
      addStyles(css.replaceAll('mapboxgl-', 'maplibregl-'));
    }
    return MapboxDraw;
  }
}

function addStyles(css: string): void {
  const element = document.createElement('style');
  element.textContent = css;
  document.head.append(element);
}
