import { computed, Injectable, signal } from '@angular/core';

/** Remembers which session token the API has rejected, so that a failed load can offer sign-in instead of a retry. */
@Injectable({ providedIn: 'root' })
export class SessionExpiry {
  private readonly rejectedToken = signal<string | null>(null);

  /** Whether the last session has ended by itself, and nobody has signed in since. */
  readonly hasEnded = computed(() => this.rejectedToken() !== null);

  reject(token: string): void {
    this.rejectedToken.set(token);
  }

  renew(): void {
    this.rejectedToken.set(null);
  }

  isRejected(token: string | undefined): boolean {
    return token === this.rejectedToken();
  }
}
