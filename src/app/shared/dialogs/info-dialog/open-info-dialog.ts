import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { PageAlerts } from '@core/page-alerts';
import { RequestChains } from '@core/requests/running-writes';
import { showOutcome } from '../../feedback/attempt';
import type { Outcome } from '../../feedback/attempt';
import { loadDialog } from '../dialog-opener';
import type { DialogOptions } from '../open-dialog';
import type { InfoDialogData } from './info-dialog.component';

export const infoDialog = async () => (await import('./info-dialog.component')).InfoDialogComponent;

/**
 * Shows a message and resolves when the user has closed it. If a new version has replaced the script, the page alert shows
 * the message: were the page loaded anew, the user would take what they have done for undone.
 */
export async function openInfoDialog(injector: Injector, data: InfoDialogData, options?: DialogOptions): Promise<void> {
  const [alerts, chains] = [injector.get(PageAlerts), injector.get(RequestChains)];
  const chain = chains.current();
  const scripts = Promise.all([infoDialog(), import('../open-dialog')]).catch(() => null);
  const loaded = await loadDialog(injector, scripts);
  if (chains.isOfFormerUser(chain)) return;
  const outcome = outcomeOf(injector, data);
  // Another such dialog may be open, and there is only room for one.
  if (!loaded || alerts.inDialog) return showOutcome(injector, outcome);
  alerts.inDialog = outcome;
  await loaded[1].openDialog(injector, loaded[0], data, { size: 'modal-sm', ...options });
  alerts.inDialog = null;
}

function outcomeOf(injector: Injector, data: InfoDialogData): Outcome {
  const { type, details = '' } = data;
  const text = injector.get(TranslateService).instant(`module.shared.dialog.info.${type}`, data);
  return { type: type.startsWith('sucess') ? 'success' : 'danger', mensaje: `${text} ${details}`.trim() };
}
