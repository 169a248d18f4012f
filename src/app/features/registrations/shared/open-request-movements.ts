import type { Injector } from '@angular/core';
import type { Id } from '@core/records';
import { openRecordTab } from '@layout/table-tabs/record-tab';
import { loadDialog } from '@shared/dialogs/dialog-opener';

/** Shows the movements of a request. Its pages only exist in a tab, so an address alone cannot lead there. */
export async function openRequestMovements(injector: Injector, requestId: Id, title: string): Promise<void> {
  const requests = await loadDialog(injector, import('../requests/request-actions'));
  if (!requests) return;
  const tab = requests.requestTab(requestId, title, 'request');
  const url = `${tab.url}/transactions`;
  await openRecordTab(injector, requests.receivedRequestsPage, { ...tab, url, lastUrl: url });
}
