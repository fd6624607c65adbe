/*
 * Prints the console's screens as its route table has them: address, who guards it, and what its data names as an
 * example.
 */
import type { Type } from '@angular/core';
import type { Route } from '@angular/router';
import { build, Plugin } from 'esbuild';
import { runInNewContext } from 'node:vm';

export interface Screen {
  /** Such as `/unidades-negocio/:id`. */
  path: string;
  /** Names of the guards on the way to it. */
  guards: string[];
  /** Values for the parameters of the address. */
  example: Record<string, string>;
}

/* Only the routes themselves are read. What they name isn't needed, and an Angular component can't live here. */
const ROUTES = /(routes(\.demo)?|on-kit)$/;

const STAND_IN = `
  const standIn = (name) =>
    new Proxy(() => undefined, {
      get: (_, key) => (key === 'then' ? undefined : key === 'name' ? name : standIn(key)),
      apply: () => standIn(name),
    });
  module.exports = Object.create(standIn());`;

const routesOnly: Plugin = {
  name: 'routes only',
  setup(build) {
    build.onResolve({ filter: /./ }, ({ path, kind, resolveDir }) => {
      if (path === './extra-routes') return { path: `${resolveDir}/extra-routes.demo.ts` };
      return kind === 'entry-point' || ROUTES.test(path) ? undefined : { path, namespace: 'stand-in' };
    });
    build.onLoad({ filter: /./, namespace: 'stand-in' }, () => ({ contents: STAND_IN }));
  },
};

async function readRoutes(): Promise<Route[]> {
  const { outputFiles } = await build({
    entryPoints: ['src/app/app-routes.ts'],
    bundle: true,
    write: false,
    format: 'cjs',
    plugins: [routesOnly],
  });
  const module = { exports: {} as { APP_ROUTES: Route[] } };
  runInNewContext(outputFiles[0]?.text ?? '', { module });
  return module.exports.APP_ROUTES;
}

async function screensOf(routes: readonly Route[], above: Screen): Promise<Screen[]> {
  const screens = await Promise.all(
    routes.map(async (route) => {
      const screen: Screen = {
        path: above.path + (route.path ? `/${route.path}` : ''),
        guards: [...above.guards, ...(route.canActivate ?? []).map((guard) => (guard as { name: string }).name)],
        example: { ...above.example, ...(route.data?.['example'] as Screen['example']) },
      };
      const children = route.children ?? ((await route.loadChildren?.()) as Route[] | undefined);
      if (children) return screensOf(children, screen);
      const component = route.component ?? ((await route.loadComponent?.()) as Type<unknown> | undefined);
      return component ? [{ ...screen, path: screen.path || '/' }] : [];
    }),
  );
  return screens.flat();
}

console.log(JSON.stringify(await screensOf(await readRoutes(), { path: '', guards: [], example: {} })));
