import { computed, inject } from '@angular/core';
import type { Signal } from '@angular/core';
import { Router } from '@angular/router';

/** The address of the page shown, which follows every navigation. To be called while a class is built. */
export function currentAddress(): Signal<string> {
  const router = inject(Router);
  return computed(() => {
    router.lastSuccessfulNavigation();
    return router.url;
  });
}
