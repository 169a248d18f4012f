import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiPaymentService, StripeAccounts } from '@communications/api-payment.service';

/**
 * Saves the card processor's keys and tries them. The platform stores keys without trying them, and only the list of
 * connected accounts shows whether they work. Unless they do, `putBack` replaces them, so that members can go on paying.
 */
export async function saveTriedKeys(
  api: ApiPaymentService,
  save: () => Observable<unknown>,
  putBack: () => Observable<unknown>,
  isAccepted = ({ error }: StripeAccounts) => !error,
): Promise<StripeAccounts> {
  let works = false;
  try {
    await firstValueFrom(save());
    const processor = await firstValueFrom(api.getStripeAccounts());
    works = isAccepted(processor);
    return processor;
  } finally {
    if (!works) await firstValueFrom(putBack());
  }
}
