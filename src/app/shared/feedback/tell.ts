import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { InterpolationParameters } from '@ngx-translate/core';

/** Has screen readers say how an action has ended, where everybody else sees it. Takes a catalogue key. */
export async function tell(injector: Injector, outcome: string, values?: InterpolationParameters): Promise<void> {
  const text: string = injector.get(TranslateService).instant(outcome, values);
  // The announcer is no part of the initial bundle. If its script does not arrive, there is nothing to repeat.
  const script = await import('./announcer').catch(() => null);
  if (script) await injector.get(script.LiveAnnouncer).announce(text);
}

/** Tells that an action is done, by the text of its button or menu entry. */
export function tellDone(injector: Injector, action: string): void {
  void tell(injector, 'global.state.done_action', { action: injector.get(TranslateService).instant(action) });
}
