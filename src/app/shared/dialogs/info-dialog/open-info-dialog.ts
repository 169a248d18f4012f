import { DOCUMENT } from '@angular/core';
import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { showOutcome } from '../../feedback/attempt';
import type { Outcome } from '../../feedback/attempt';
import { loadDialog } from '../dialog-opener';
import type { DialogOptions } from '../open-dialog';
import type { InfoDialogData } from './info-dialog.component';

export const infoDialog = async () => (await import('./info-dialog.component')).InfoDialogComponent;

/**
 * Shows a message and resolves when the user has closed it. The page alert shows it if the dialog's script does not arrive,
 * or while another such dialog is open.
 */
export async function openInfoDialog(injector: Injector, data: InfoDialogData, options?: DialogOptions): Promise<void> {
  const scripts = Promise.all([infoDialog(), import('../open-dialog')]).catch(() => null);
  const loaded = await loadDialog(injector, scripts);
  const isShown = injector.get(DOCUMENT).querySelector('app-info-dialog');
  if (!loaded || isShown) return showOutcome(injector, outcomeOf(injector, data));
  await loaded[1].openDialog(injector, loaded[0], data, { size: 'modal-sm', ...options });
}

function outcomeOf(injector: Injector, data: InfoDialogData): Outcome {
  const { type, details = '' } = data;
  const text = injector.get(TranslateService).instant(`module.shared.dialog.info.${type}`, data);
  return { type: type.startsWith('sucess') ? 'success' : 'danger', mensaje: `${text} ${details}`.trim() };
}
