/*
 * Holds the id and the record of one organiser in a single state object. Both start empty, as '-1'
 * and null, and the callback given to onClubChange puts them back to that. They are set
 * separately, so a caller that changes one must also change the other.
 */
import { Injectable } from '@angular/core';
import { live } from '../live';
import type { Id, OrganizationRecord } from '../records';
import { onClubChange } from './club-scope.service';

/** The organiser being viewed on the organisers' pages. */
@Injectable({ providedIn: 'root' })
export class OrganizationsService {
  private readonly state = live({ organizationId: '-1', organization: null as OrganizationRecord | null });

  constructor() {
    onClubChange(() => Object.assign(this.state, { organizationId: '-1', organization: null }));
  }

  setOrganizationId(id: Id): void {
    this.state.organizationId = id;
  }

  getOrganizationId(): Id {
    return this.state.organizationId;
  }

  setOrganization(organization: OrganizationRecord | null): void {
    this.state.organization = organization;
  }

  getOrganization(): OrganizationRecord | null {
    return this.state.organization;
  }

  /**
   * False while no record is set, so false alone does not mean that the organiser is a community.
   */
  isPrivateOrganization(): boolean {
    return this.state.organization?.type === 'private';
  }

  isCommunityOrganization(): boolean {
    return this.state.organization?.type === 'community';
  }
}
