import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { GlobalVars } from '../../globals/globals.variable';

/** Lets a visitor sign in. Answers whether they did so without leaving the page. */
export async function openLoginDialog(injector: Injector): Promise<boolean> {
  await injector.get(GlobalVars).navigate('/auth/login');
  return false;
}

/** Opens the editor of a new publication. */
export async function openPublishDialog(injector: Injector): Promise<void> {
  Object.assign(injector.get(GlobalVars).alerts, { type: 'info', mensaje: 'global.state.coming_soon' });
}

/** Builds the page shown, or another one, from scratch: who looks at it has just signed in or out. */
export async function rebuildPage(injector: Injector, address = injector.get(Router).url): Promise<void> {
  const globalVars = injector.get(GlobalVars);
  globalVars.navbarTop.saveUrl = false;
  // A route without a screen: on the way through it everything of the page is dropped.
  await globalVars.navigate('/auth/logout', { skipLocationChange: true });
  await globalVars.navigate(address);
}
