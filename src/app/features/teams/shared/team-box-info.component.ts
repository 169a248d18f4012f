import { Component, computed, inject, input } from '@angular/core';
import type { TeamRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** A team with its shield and its club, as an entry of a list to choose from. */
@Component({
  selector: 'app-team-box-info',
  imports: [LazyLoadImageDirective],
  template: `
    <img appLazyLoadImage alt="" type="club" [src]="team().shieldUrl" />
    <span class="names">
      <span class="club">{{ clubName() }}</span>
      <span>{{ teamName() }}</span>
    </span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-width: 0;
    }

    img {
      flex: none;
      width: 32px;
      height: 32px;
      object-fit: contain;
    }

    .names {
      display: grid;
      min-width: 0;
      line-height: 1.3;
    }

    .club {
      color: var(--ink-soft);
      font-size: var(--text-s);
    }
  `,
})
export class TeamBoxInfoComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly teamService = inject(TeamService);

  readonly team = input.required<TeamRecord>();

  /** At home a club goes by the name it gave itself; elsewhere by the one that the competition knows. */
  protected readonly clubName = computed(() => {
    const { club } = this.team();
    const ownName = club?.id === this.clubsService.getClubId() && club.editableName;
    return ownName || club?.febName || club?.name;
  });
  protected readonly teamName = computed(() => this.teamService.getCustomTeamName(this.team(), true));
}
