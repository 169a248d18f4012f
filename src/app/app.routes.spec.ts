import { provideHttpClient } from '@angular/common/http';
import { createNgModule, EnvironmentInjector } from '@angular/core';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, ROUTES } from '@angular/router';
import type { Route, Routes } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { StayInTabGuard } from '@layout/table-tabs/record-route';
import { routes } from './app.routes';

async function childrenOf(route: Route): Promise<Routes> {
  if (!route.loadChildren) return route.children ?? [];
  const module = (await route.loadChildren()) as Type<unknown>;
  return createNgModule(module, TestBed.inject(EnvironmentInjector)).injector.get(ROUTES).flat();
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
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([]), provideTranslateService()] });
  expect((await Promise.all(routes.map((route) => emptyUrlsBelow(route, route.path!)))).flat()).toEqual([]);
}, 60_000);
