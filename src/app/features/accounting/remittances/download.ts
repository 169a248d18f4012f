import type { Injector } from '@angular/core';
import { tap } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import type { SepaRemittance } from '@core/records';
import { attempt } from '@shared/feedback/attempt';
import { saveFile } from '@shared/save-file';

/** Fetches the bank file of a remittance and saves it under the remittance's name. */
export async function downloadRemittance(injector: Injector, { id, name }: SepaRemittance): Promise<void> {
  const save = (xml: string) => saveFile(new Blob([xml], { type: 'text/xml;charset=UTF-8' }), `${name}.xml`);
  await attempt(
    injector,
    injector.get(ApiAccountingService).getXMLSepa(id).pipe(tap(save)),
    'global.state.load_failed',
  );
}
