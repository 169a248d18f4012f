import { afterRenderEffect, inject } from '@angular/core';
import { AppService } from '@core/services/app.service';

/**
 * Makes a side column measure itself again, `delay` milliseconds after a widget is created or its `content` changes.
 */
export function reloadAside(
  position: () => 'left' | 'right',
  { content = () => true, delay = 2000 }: { content?: () => unknown; delay?: number } = {},
): void {
  const appService = inject(AppService);
  // Unlike a plain effect it does not run on the rendering server, which has nothing to measure.
  afterRenderEffect((onCleanup) => {
    if (!content()) return;
    const payload = { position: position() };
    const timer = setTimeout(() => appService.broadcast('asideReload', payload), delay);
    onCleanup(() => clearTimeout(timer));
  });
}
