import { inject, Injectable } from '@angular/core';
import type { Id } from '../records';

/**
 * Clears a club's data when another club becomes the current one. Every holder and cache of such data registers here.
 */
@Injectable({ providedIn: 'root' })
export class ClubScope {
  private readonly resets: (() => void)[] = [];
  private clubId: Id | null = null;

  onChange(reset: () => void): void {
    this.resets.push(reset);
  }

  enter(clubId: Id): void {
    const former = this.clubId;
    this.clubId = clubId;
    if (former !== null && former !== clubId) for (const reset of this.resets) reset();
  }
}

/** Registers a function that clears a club's data. Call it in an injection context. */
export function onClubChange(reset: () => void): void {
  inject(ClubScope).onChange(reset);
}
