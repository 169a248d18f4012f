import type { Injector } from '@angular/core';
import { PageAlerts } from '@core/page-alerts';
import type { Message } from '@core/requests/api-error';
import { isVersionOnServer } from '@core/page-scripts';
import { TabStorage } from '@core/services/device-storage.service';
import { RequestChains } from '@core/requests/running-writes';
import { Unsent } from '@core/requests/unsent';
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
  explain(injector, await isVersionReplaced());
}

/** Loads a first page anew that has no content because a new version has just replaced its scripts. */
export async function reloadFirstPage(injector: Injector): Promise<void> {
  const isReplaced = await isVersionReplaced();
  if (!isReplaced || !reloadOnce(injector)) explain(injector, isReplaced);
}

/**
 * Loads the page anew if a new version has replaced the script of a dialog that was to open, unless the user would lose
 * something. The next document says so, or what has just succeeded.
 */
export async function reloadForDialog(injector: Injector): Promise<void> {
  const address = document.location.href;
  const isReplaced = await isVersionReplaced();
  const isSafe = isReplaced && document.location.href === address && !losesByReload(injector);
  if (!isSafe || !reloadOnce(injector)) return explain(injector, isReplaced);
  injector.get(TabStorage).set(successKey, 'global.state.updated');
  keepSuccess(injector);
}

const isVersionReplaced = async () => (await isVersionOnServer()) === false;

function explain(injector: Injector, isReplaced: boolean): void {
  showFailure(injector, isReplaced ? reloadKeys.newVersion : reloadKeys.partFailed);
}

/**
 * Returns whether the page is being loaded anew. While the servers are changed one by one, the next try may miss the
 * scripts again, so that the user decides after the first.
 */
function reloadOnce(injector: Injector): boolean {
  const storage = injector.get(TabStorage);
  const [now, lastReload] = [Date.now(), storage.get<number>(reloadedKey) ?? 0];
  if (now - lastReload <= 60_000) return false;
  storage.set(reloadedKey, now);
  // Where nothing can be stored, the page could reload for ever.
  if (storage.get(reloadedKey) !== now) return false;
  document.location.reload();
  return true;
}

/** Whether something is being sent, a dialog is open, or the browser would ask. */
function losesByReload(injector: Injector): boolean {
  const { runningActions, runningWrites } = injector.get(RequestChains);
  const isSending = runningActions.size + runningWrites.size > 0;
  return isSending || !!document.querySelector('mat-dialog-container') || injector.get(Unsent).exists();
}

/** Reloads the page, unless the server cannot be reached: the page would then be lost. */
export async function reloadPage(): Promise<void> {
  if ((await isVersionOnServer()) !== null) document.location.reload();
}

/** Before the page is loaded anew: lets the next document show that what was sent has succeeded. */
export function keepSuccess(injector: Injector): void {
  const alerts = injector.get(PageAlerts);
  const { type, mensaje } = alerts.inDialog ?? alerts;
  if (type === 'success' && mensaje) injector.get(TabStorage).set(successKey, mensaje);
}

export function showKeptSuccess(injector: Injector): void {
  const storage = injector.get(TabStorage);
  const message = storage.get<Message>(successKey);
  if (message) showSuccess(injector, message);
  storage.remove(successKey);
}
