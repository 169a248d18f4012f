import type { Injector } from '@angular/core';
import type { Message } from '@core/api-error';
import { isVersionOnServer } from '@core/page-scripts';
import { TabStorage } from '@core/services/device-storage.service';
import { GlobalVars } from '@globals/globals.variable';
import { showFailure, showSuccess } from './attempt';

const successKey = 'success';
const reloadedKey = 'reloaded';

/** The alert offers to reload the page with each of these messages. */
export const reloadKeys = {
  newVersion: 'global.state.new_version',
  partFailed: 'global.state.part_failed',
  languageFailed: 'global.state.language_failed',
} as const;

/** Says that a script did not arrive, and whether the reason is that a new version has replaced it. */
export async function showMissingScript(injector: Injector): Promise<void> {
  const isReplaced = (await isVersionOnServer()) === false;
  showFailure(injector, isReplaced ? reloadKeys.newVersion : reloadKeys.partFailed);
}

/**
 * Loads a first page anew that has no content because a new version has just replaced its scripts. While the servers are
 * changed one by one, the next try may miss them again, so that the user decides after the first.
 */
export async function reloadFirstPage(injector: Injector): Promise<void> {
  const storage = injector.get(TabStorage);
  const [now, lastReload] = [Date.now(), storage.get<number>(reloadedKey) ?? 0];
  const isReplaced = now - lastReload > 60_000 && (await isVersionOnServer()) === false;
  if (isReplaced) storage.set(reloadedKey, now);
  // Where nothing can be stored, the page could reload for ever.
  if (isReplaced && storage.get(reloadedKey) === now) document.location.reload();
  else await showMissingScript(injector);
}

/** Reloads the page, unless the server cannot be reached: the page would then be lost. */
export async function reloadPage(): Promise<void> {
  if ((await isVersionOnServer()) !== null) document.location.reload();
}

/** Before the page is loaded anew: lets the next document show that what was sent has succeeded. */
export function keepSuccess(injector: Injector): void {
  const { type, mensaje } = injector.get(GlobalVars).alerts;
  if (type === 'success' && mensaje) injector.get(TabStorage).set(successKey, mensaje);
}

export function showKeptSuccess(injector: Injector): void {
  const storage = injector.get(TabStorage);
  const message = storage.get<Message>(successKey);
  if (message) showSuccess(injector, message);
  storage.remove(successKey);
}
