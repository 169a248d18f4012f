import { DOCUMENT } from '@angular/core';
import type { Injector } from '@angular/core';
import { tap } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import type { SepaRemittance } from '@core/records';
import { attempt } from '@shared/feedback/attempt';

/** Fetches the bank file of a remittance and saves it under the remittance's name. */
export async function downloadRemittance(injector: Injector, { id, name }: SepaRemittance): Promise<void> {
  const document = injector.get(DOCUMENT);
  const save = (xml: string) => {
    const href = URL.createObjectURL(new Blob([xml], { type: 'text/xml;charset=UTF-8' }));
    const link = Object.assign(document.createElement('a'), { href, download: `${name}.xml`, hidden: true });
    document.body.append(link);
    link.click();
    link.remove();
    URL.revokeObjectURL(href);
  };
  await attempt(
    injector,
    injector.get(ApiAccountingService).getXMLSepa(id).pipe(tap(save)),
    'global.state.load_failed',
  );
}
