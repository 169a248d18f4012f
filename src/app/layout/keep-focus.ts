import { DOCUMENT } from '@angular/core';
import type { Injector } from '@angular/core';
import { Router } from '@angular/router';

/** Loads `FocusKeeper` once somebody acts, to keep it out of the initial bundle. What has the focus until then is noted. */
export function keepFocus(injector: Injector): void {
  const [window, router] = [injector.get(DOCUMENT).defaultView, injector.get(Router)];
  const hasLoaded = new AbortController();
  const focused: HTMLElement[] = [];
  let loading: Promise<void> | undefined;
  const load = async () => {
    const address = router.navigated ? router.url : undefined;
    const { FocusKeeper } = await import('./focus-keeper.service').finally(() => hasLoaded.abort());
    injector.get(FocusKeeper).watch(focused, address);
  };
  // A step back right after a reload is an action, too.
  for (const event of ['focusin', 'pointerdown', 'popstate']) {
    const note = ({ target }: Event) => {
      if (event === 'focusin') focused.push(target as HTMLElement);
      loading ??= load().catch(() => undefined);
    };
    window?.addEventListener(event, note, { signal: hasLoaded.signal });
  }
}
