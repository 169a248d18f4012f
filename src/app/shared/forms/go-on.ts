import { DestroyRef } from '@angular/core';
import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import type { NavigateOptions } from '@globals/globals.variable';
import { showSuccess } from '../feedback/attempt';

/** Whether the user has left the screen of this injector, or has clicked a link that leads away from it. */
export const isLeft = (injector: Injector): boolean =>
  injector.get(DestroyRef).destroyed || !!injector.get(Router).currentNavigation();

/**
 * Opens the page that follows an action of a screen. A user who has left that screen meanwhile stays where they are, and the
 * page alert tells them of the success.
 */
export async function goOn(
  injector: Injector,
  address: string,
  { success, ...options }: NavigateOptions & { success?: string } = {},
): Promise<void> {
  if (isLeft(injector)) showSuccess(injector, success);
  // It is mostly the list from which people came, which they find as they left it.
  else await injector.get(GlobalVars).navigate(address, { animationDirection: 'back', ...options });
}
