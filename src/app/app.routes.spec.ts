import type { Route, Routes } from '@angular/router';
import { StayInTabGuard } from '@layout/table-tabs/record-route';
import { routes } from './app.routes';

async function childrenOf(route: Route): Promise<Routes> {
  if (!route.loadChildren) return route.children ?? [];
  return ((await route.loadChildren()) as { default: Routes }).default;
}

/** A screen whose children open in tabs has a list of its own. */
const isRecord = ({ data }: Route) => !!data?.['guards']?.includes(StayInTabGuard);

/** Whether the URL that leads to these routes shows something without a further segment. */
async function haveFirstPage(children: Routes): Promise<boolean> {
  if (!children.length || children.some(isRecord)) return true;
  for (const route of children) {
    if (route.path === '' && (await haveFirstPage(await childrenOf(route)))) return true;
  }
  return false;
}

async function emptyUrlsBelow(route: Route, url: string): Promise<string[]> {
  const children = await childrenOf(route);
  const isEmpty = !!route.path && !route.canMatch && !(await haveFirstPage(children));
  const below = await Promise.all(children.map((child) => emptyUrlsBelow(child, `${url}/${child.path ?? ''}`)));
  return [...(isEmpty ? [url] : []), ...below.flat()];
}

it('no URL opens an empty page', async () => {
  expect((await Promise.all(routes.map((route) => emptyUrlsBelow(route, route.path!)))).flat()).toEqual([]);
}, 60_000);
