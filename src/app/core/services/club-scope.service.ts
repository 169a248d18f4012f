import { DestroyRef, inject, Injectable } from '@angular/core';
import type { Id } from '../records';

/**
 * Clears a club's data when another club becomes the current one. Every holder and cache of such data registers here.
 */
@Injectable({ providedIn: 'root' })
export class ClubScope {
  private readonly resets = new Set<() => void>();
  private clubId: Id | null = null;

  /** Returns what takes the function out again. */
  onChange(reset: () => void): () => void {
    this.resets.add(reset);
    return () => this.resets.delete(reset);
  }

  enter(clubId: Id): void {
    const former = this.clubId;
    this.clubId = clubId;
    if (former !== null && former !== clubId) for (const reset of this.resets) reset();
  }
}

/** Registers a function that clears a club's data, as long as its owner lives. Call it in an injection context. */
export function onClubChange(reset: () => void): void {
  inject(DestroyRef).onDestroy(inject(ClubScope).onChange(reset));
}
