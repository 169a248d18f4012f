import type { Injector } from '@angular/core';
import { isReplaced, isVersionOnServer } from '@core/page-scripts';
import { showFailure } from './attempt';

/** The alert offers to reload the page with each of these messages. */
export const reloadKeys = {
  newVersion: 'global.state.new_version',
  partFailed: 'global.state.part_failed',
  languageFailed: 'global.state.language_failed',
} as const;

/** Says that a script did not arrive, and whether the reason is that a new version has replaced it. */
export function showMissingScript(injector: Injector): void {
  showFailure(injector, isReplaced() ? reloadKeys.newVersion : reloadKeys.partFailed);
}

/** Reloads the page, unless the server cannot be reached: the page would then be lost. */
export async function reloadPage(): Promise<void> {
  if ((await isVersionOnServer()) !== null) document.location.reload();
}
