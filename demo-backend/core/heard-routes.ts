import type { Area } from './area';
import type { Api, Who } from './routes';

const METHODS = ['get', 'post', 'put', 'patch', 'delete'] as const;

export interface HeardRoute {
  method: keyof Api;
  path: string;
  who: Who;
}

/** The same areas, and each of their routes told to `hear` while they are mounted: for tests that go through all of them. */
export const hearing = (areas: readonly Area[], hear: (route: HeardRoute) => void): Area[] =>
  areas.map((area) => (demo) => {
    const routes = METHODS.map((method): [string, Api['get']] => [
      method,
      (path, who, answer) => {
        hear({ method, path, who: who as Who });
        demo.api[method](path, who, answer);
      },
    ]);
    area({ ...demo, api: Object.fromEntries(routes) as unknown as Api });
  });
