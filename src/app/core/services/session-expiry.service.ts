import { computed, Injectable, signal } from '@angular/core';
import { Subject } from 'rxjs';

/** Remembers which session token the API has rejected, so that a failed load can offer sign-in instead of a retry. */
@Injectable({ providedIn: 'root' })
export class SessionExpiry {
  private readonly rejectedToken = signal<string | null>(null);

  /** Whether the last session has ended by itself, and nobody has signed in since. */
  readonly hasEnded = computed(() => this.rejectedToken() !== null);

  reject(token: string): void {
    this.rejectedToken.set(token);
  }

  /** Emits when the user of an ended session has signed in again, by whatever part of the page or another tab. */
  readonly renewed = new Subject<void>();

  renew(): void {
    if (!this.hasEnded()) return;
    this.rejectedToken.set(null);
    this.renewed.next();
  }

  isRejected(token: string | undefined): boolean {
    return token === this.rejectedToken();
  }
}
