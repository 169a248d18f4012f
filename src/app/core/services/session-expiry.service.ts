import { Injectable, signal } from '@angular/core';

/** Remembers which session token the API has rejected, so that a failed load can offer sign-in instead of a retry. */
@Injectable({ providedIn: 'root' })
export class SessionExpiry {
  private readonly rejectedToken = signal<string | null>(null);

  reject(token: string): void {
    this.rejectedToken.set(token);
  }

  isRejected(token: string | undefined): boolean {
    return token === this.rejectedToken();
  }
}
