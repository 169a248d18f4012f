import { computed, inject } from '@angular/core';
import type { Signal } from '@angular/core';
import { Router } from '@angular/router';

/** Returns a signal of the current URL. Call it in an injection context. */
export function currentAddress(): Signal<string> {
  const router = inject(Router);
  return computed(() => {
    router.lastSuccessfulNavigation();
    return router.url;
  });
}
