import { isPlatformBrowser } from '@angular/common';
import { DestroyRef, inject, PLATFORM_ID, signal } from '@angular/core';
import type { Signal } from '@angular/core';

/**
 * Returns a signal of whether the window has room for the wide top bar and the side columns. Phones need not build what
 * they do not show. The server cannot know, and draws them for everybody. Call it in an injection context.
 */
export function wideWindow(): Signal<boolean> {
  const query = isPlatformBrowser(inject(PLATFORM_ID)) ? window.matchMedia?.('(min-width: 960px)') : undefined;
  const isWide = signal(query?.matches ?? true);
  const follow = () => isWide.set(query!.matches);
  query?.addEventListener('change', follow);
  inject(DestroyRef).onDestroy(() => query?.removeEventListener('change', follow));
  return isWide.asReadonly();
}
