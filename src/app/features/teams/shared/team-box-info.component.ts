import { Component, computed, inject, input } from '@angular/core';
import type { TeamRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** Shows a team with its crest and club, as an option in a list. */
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

  /** The current club is shown under its own name, other clubs under the name that the competition uses. */
  protected readonly clubName = computed(() => {
    const { club } = this.team();
    const ownName = club?.id === this.clubsService.getClubId() && club.editableName;
    return ownName || club?.febName || club?.name;
  });
  protected readonly teamName = computed(() => this.teamService.getCustomTeamName(this.team(), true));
}
