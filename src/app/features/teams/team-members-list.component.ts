/*
 * Draws a player or coach with photo and name, and wraps the same template in a link with an edit
 * button if editing is allowed. The photo address is built from the current team, the member's id
 * and an image id. That image id comes from the `user` input but can be replaced by a broadcast,
 * so a new photo appears without reloading the member.
 */
import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, computed, inject, Injector, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id, SportPositionRecord, TeamMemberRecord } from '@core/records';
import { BannersService } from '@core/services/banners.service';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import { openPlayerInfoDialog } from '@features/users/shared/open-dialogs';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { playerName, positionKey } from './member-names';

/** The card of one member of the current team. */
@Component({
  selector: 'app-team-members-list',
  imports: [AppLinkDirective, IconButtonComponent, LazyLoadImageDirective, NgTemplateOutlet, TranslatePipe],
  template: `
    <ng-template #member>
      <img appLazyLoadImage alt="" [type]="isPlayer() ? 'player' : 'coach'" [src]="photo()" />
      <p>
        @if (isPlayer()) {
          <strong>{{ user().playerOne?.number ?? '-' }}</strong>
        }
        {{ name() }}
        @if (!isPlayer()) {
          <small>{{ getCoachPosition() | translate }}</small>
        }
      </p>
    </ng-template>
    @if (canEdit()) {
      <a [appLink]="['/user', user().username, 'settings', 'general']"><ng-container [ngTemplateOutlet]="member" /></a>
      <app-icon-button icon="fas fa-pen" text="global.button.edit" [subject]="name()" (click)="getInfoOfPlayers()" />
    } @else {
      <ng-container [ngTemplateOutlet]="member" />
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      overflow: hidden;
      border-radius: var(--radius-m);
      background: var(--surface);
      box-shadow: var(--shadow);
    }

    a {
      color: inherit;
      text-decoration: none;
    }

    img {
      display: block;
      width: 100%;
      aspect-ratio: 4 / 5;
      object-fit: cover;
    }

    p {
      padding: var(--space-3);
    }

    small {
      display: block;
    }

    app-icon-button {
      position: absolute;
      inset: var(--space-2) var(--space-2) auto auto;
      border-radius: 50%;
      background: var(--surface);
    }
  `,
})
export class TeamMembersListComponent {
  private readonly imagesService = inject(ImagesService);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  /**
   * Read once at creation, so the team has to be set before the card is created, and a team set
   * later does not reach it.
   */
  private readonly team = this.teamService.getData();

  readonly user = input.required<TeamMemberRecord>();
  readonly isPlayer = input(false, { transform: booleanAttribute });
  readonly canEdit = input(false, { transform: booleanAttribute });
  readonly coachPositions = input<SportPositionRecord[]>();

  protected readonly name = computed(() => playerName(this.user()));
  /**
   * Writable, yet tied to the input: a broadcast may change '1' to '2', and the next new `user`
   * object resets it to the image id which that object holds. A player's image goes before a
   * coach's.
   */
  private readonly imageId = linkedSignal(() => this.user().playerOne?.imageId ?? this.user().coachOne?.imageId);
  /**
   * Players and coaches share the same address method. Without a team or an image id the source is
   * null, and what to show is left to the image directive.
   */
  protected readonly photo = computed(() => {
    const [team, imageId] = [this.team, this.imageId()];
    return team && imageId
      ? this.imagesService.getUserPlayerLogoMedium(team.clubId, team.id, this.user().id, imageId)
      : null;
  });

  constructor() {
    // `inject` works only during construction, hence the subscription here. The arrow function
    // keeps `this` bound to the card.
    inject(BannersService).subscribe('newImageTeamUser', (change) => this.refreshInfo(change));
  }

  /**
   * Positions that have not been passed in count as an empty list, and if no key is found the pipe
   * receives an empty string instead of undefined.
   */
  protected getCoachPosition(): string {
    return positionKey('coach', this.coachPositions() ?? [], this.user().coachOne?.position) ?? '';
  }

  protected async getInfoOfPlayers(): Promise<void> {
    await openPlayerInfoDialog(this.injector, { info: this.user() });
  }

  /**
   * Each card hears the changes of other members too. Only a matching id is taken over, so a
   * change without a `userId` leaves the photo alone.
   */
  private refreshInfo({ userId, imageId }: { userId?: Id; imageId: Id }): void {
    if (userId === this.user().id) this.imageId.set(imageId);
  }
}
