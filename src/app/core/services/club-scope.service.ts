import { inject, Injectable } from '@angular/core';
import type { Id } from '../records';

/**
 * What belongs to one club must not outlive it: every holder and cache of such data registers here how it is emptied,
 * and the club context empties them all when another club becomes the current one.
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

/** To be called while a service is built. */
export function onClubChange(reset: () => void): void {
  inject(ClubScope).onChange(reset);
}
