/*
 * Holds the ids and records of what is being viewed in live state, each set and read separately.
 * Setting a competition's record leaves its id, the phase and the group as they were, so a caller
 * that changes one must also set those that depend on it. When one club replaces another, all go
 * back to their empty values.
 */
import { Injectable } from '@angular/core';
import { live } from '../live';
import type { CompetitionRecord, Id, OrganizationRecord } from '../records';
import { onClubChange } from './club-scope.service';

const nothing = {
  organizationId: '-1' as Id,
  competitionId: '-1' as Id,
  phaseId: '-1' as Id,
  groupId: '-1' as Id,
  organization: null as OrganizationRecord | null,
  competition: null as CompetitionRecord | null,
};

/** The organiser, competition, phase and group being viewed. */
@Injectable({ providedIn: 'root' })
export class CompetitionService {
  /**
   * The copy keeps later writes to the state out of the constant, which the reset needs unchanged.
   * A shallow copy is enough, as the values are strings and nulls.
   */
  private readonly state = live({ ...nothing });

  constructor() {
    onClubChange(() => Object.assign(this.state, nothing));
  }

  setOrganizationId(id: Id): void {
    this.state.organizationId = id;
  }

  getOrganizationId(): Id {
    return this.state.organizationId;
  }

  setCompetitionId(id: Id): void {
    this.state.competitionId = id;
  }

  getCompetitionId(): Id {
    return this.state.competitionId;
  }

  setPhaseId(id: Id): void {
    this.state.phaseId = id;
  }

  getPhaseId(): Id {
    return this.state.phaseId;
  }

  setGroupId(id: Id): void {
    this.state.groupId = id;
  }

  getGroupId(): Id {
    return this.state.groupId;
  }

  setOrganization(organization: OrganizationRecord | null): void {
    this.state.organization = organization;
  }

  getOrganization(): OrganizationRecord | null {
    return this.state.organization;
  }

  setCompetition(competition: CompetitionRecord | null): void {
    this.state.competition = competition;
  }

  getCompetition(): CompetitionRecord | null {
    return this.state.competition;
  }
}
