import { DestroyRef, inject } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';

/** Sets what a phone shows around a page of the sign-in area, for as long as the page is open: no bar at the bottom. */
export function useAuthBars(top: Partial<GlobalVars['navbarTop']> = {}): void {
  const { navbarTop, navbarBottom } = inject(GlobalVars);
  Object.assign(navbarTop, {
    title: '',
    image: null,
    bgClass: 'bg-light',
    backLink: true,
    customBackLink: '',
    customLink: null,
    rightIcon: '',
    rightLink: '',
    blockProfile: false,
    ...top,
  });
  navbarBottom.status = false;
  inject(DestroyRef).onDestroy(() => {
    navbarTop.blockProfile = false;
    navbarBottom.status = true;
  });
}
