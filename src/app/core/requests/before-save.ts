import { firstValueFrom, from } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { isUnanswered } from './api-error';

/**
 * If the response to the read that precedes a save is lost, nothing has been sent yet, so the message must not say that the
 * record may have been saved.
 */
export const beforeSave = <T>(read: ObservableInput<T>): Promise<T> =>
  firstValueFrom(from(read)).catch((error: unknown) => {
    throw isUnanswered(error) ? new Error('Nothing was sent') : error;
  });
