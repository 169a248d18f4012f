/*
 * Keeps a single list of sponsor categories that all its users share: null means that no list is
 * set, and the callback given to `onClubChange` returns it to null.
 */
import { Injectable } from '@angular/core';
import { live } from '../live';
import type { SponsorCategory } from '../records';
import { onClubChange } from './club-scope.service';

/** The club's sponsors by category. */
@Injectable({ providedIn: 'root' })
export class SponsorsService {
  private readonly state = live({ sponsors: null as SponsorCategory[] | null });

  constructor() {
    onClubChange(() => this.setSponsors(null));
  }

  setSponsors(sponsors: SponsorCategory[] | null): void {
    this.state.sponsors = sponsors;
  }

  getSponsors(): SponsorCategory[] | null {
    return this.state.sponsors;
  }
}
