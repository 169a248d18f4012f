/*
 * Keeps three lists that are null until they are set, which tells "not set" from "empty". A club
 * change puts both lists of sections back to null and leaves the sports. The visible and the
 * current sections are worked out anew on each call from the list given to setSections.
 */
import { inject, Injectable } from '@angular/core';
import { live } from '../live';
import type { SportRecord, SportSectionRecord } from '../records';
import { onClubChange } from './club-scope.service';
import { TeamService } from './team.service';

/** The platform's sports and the club's sections. */
@Injectable({ providedIn: 'root' })
export class SectionsService {
  private readonly teamService = inject(TeamService);
  private readonly state = live({
    sports: null as SportRecord[] | null,
    sections: null as SportSectionRecord[] | null,
    allSectionsAvaible: null as SportSectionRecord[] | null,
  });

  constructor() {
    onClubChange(() => Object.assign(this.state, { sections: null, allSectionsAvaible: null }));
  }

  setSports(sports: SportRecord[]): void {
    this.state.sports = sports;
  }

  getSports(): SportRecord[] | null {
    return this.state.sports;
  }

  setSections(sections: SportSectionRecord[] | null): void {
    this.state.sections = sections;
  }

  getSections(): SportSectionRecord[] | null {
    return this.state.sections;
  }

  setAllSections(sections: SportSectionRecord[] | null): void {
    this.state.allSectionsAvaible = sections;
  }

  getAllSections(): SportSectionRecord[] | null {
    return this.state.allSectionsAvaible;
  }

  /**
   * Gives an empty array while the sections are null; getSections tells the two cases apart.
   */
  getVisibleSections(): SportSectionRecord[] {
    return (this.state.sections ?? []).filter((section) => section.visibility);
  }

  /** Returns the section of the team being viewed, or the first section if there is no team. */
  getCurrentSection(): SportSectionRecord | undefined {
    // With sections 3 and 7, a team whose sectionId is 7 gives section 7, and no team gives
    // section 3. A team whose section is not in the list gives undefined, not the first section.
    const team = this.teamService.getData();
    return team ? this.state.sections?.find((section) => section.id === team.sectionId) : this.state.sections?.[0];
  }
}
