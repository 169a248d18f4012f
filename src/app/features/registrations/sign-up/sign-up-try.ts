import { signal } from '@angular/core';
import type { SignUp } from './sign-up-record';
import type { RequestLedger } from './request-ledger';

/**
 * The requests of a try are created before its payment, and filled after it. It is `slow` while its response is long in
 * coming, and `overtaken` once another try has arrived or the person's data were corrected.
 */
export type TryState = 'creating' | 'paying' | 'sending' | 'slow' | 'arrived' | 'overtaken' | 'failed';

/** One try to send a sign-up. Of several for the same purpose, the first to arrive counts. */
export class SignUpTry {
  readonly state = signal<TryState>('creating');
  /** The part of the answers that has been sent, from 0 to 1. */
  readonly sentPart = signal(0);
  /** Why the try has failed. */
  error: unknown;
  /** Cuts off what has not arrived yet. */
  readonly cancel = new AbortController();

  constructor(
    readonly signUp: SignUp,
    readonly purpose: string,
    readonly ledger: RequestLedger,
  ) {}
}
