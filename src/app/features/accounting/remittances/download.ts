import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import type { SepaRemittance } from '@core/records';
import { saveFile } from '@shared/save-file';

/** Fetches the bank file of a remittance and saves it under the remittance's name. */
export async function downloadRemittance(injector: Injector, { id, name }: SepaRemittance): Promise<void> {
  const xml = await firstValueFrom(injector.get(ApiAccountingService).getXMLSepa(id));
  saveFile(new Blob([xml], { type: 'text/xml;charset=UTF-8' }), `${name}.xml`);
}
