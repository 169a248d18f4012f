import { effect, inject } from '@angular/core';
import { AppService } from '@core/services/app.service';

/**
 * Has the side column of that position measure itself again, some time after the content of a widget has settled: at
 * once, or whenever `content` gives something new.
 */
export function reloadAside(
  position: () => 'left' | 'right',
  { content = () => true as unknown, delay = 2000 } = {},
): void {
  const appService = inject(AppService);
  effect((onCleanup) => {
    if (!content()) return;
    const payload = { position: position() };
    const timer = setTimeout(() => appService.broadcast('asideReload', payload), delay);
    onCleanup(() => clearTimeout(timer));
  });
}
