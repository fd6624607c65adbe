import { inject, Injector, Type } from '@angular/core';
import { Route } from '@angular/router';

/** Fetches the kit beside the screen that stands on it. A page for outsiders that needs no kit does without. */
export function onKit(route: Route): Route {
  const load = route.loadComponent;
  if (!load) return route;
  return {
    ...route,
    loadComponent: async () => {
      const injector = inject(Injector);
      const [screen, { Kit }] = await Promise.all([load() as Promise<Type<unknown>>, import('./kit')]);
      injector.get(Kit);
      return screen;
    },
  };
}
