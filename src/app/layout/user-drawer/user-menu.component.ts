/*
 * Gathers what the menu shows from shared services, and loads the user's teams itself. The inbox
 * entries follow `InboxCounts`, and the picture is the same signal as in the navigation bars. The
 * team list is tied to the user and the club through the parameters of its resource, and the link
 * of each team depends on the user's rights. Following a link and signing out both emit `chosen`.
 */
import { Component, computed, inject, Injector, input, output, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { startOver } from '@shared/start-over';
import { badgeOf, InboxCounts } from './inbox-counts.service';
import { OwnPicture } from './own-picture.service';
import { staffRoles, worksOnTeam } from '@core/rights';
import { LanguageChoiceComponent } from '../language-choice/language-choice.component';

/** The signed-in user's menu: profile, inbox, calendar, teams and sign-out. */
@Component({
  selector: 'app-user-menu',
  imports: [AppLinkDirective, LanguageChoiceComponent, LazyLoadImageDirective, LoadFailedComponent, TranslatePipe],
  templateUrl: './user-menu.component.html',
  styleUrl: './user-menu.component.scss',
  host: { '(click)': 'follow($event)' },
})
export class UserMenuComponent {
  private readonly injector = inject(Injector);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly teamService = inject(TeamService);
  private readonly clubsService = inject(ClubsService);
  private readonly inboxCounts = inject(InboxCounts);
  protected readonly authService = inject(AuthService);
  protected readonly ownPicture = inject(OwnPicture).address;

  /** The window has room for the menus beside the page. */
  readonly isWide = input(false);
  /** Emits when an entry is selected, so that the parent can close the menu. */
  readonly chosen = output();

  protected readonly settings = computed(() => `/user/${this.authService.getUsername()}/settings`);
  protected readonly inboxAddress = computed(() => `/user/${this.authService.getUsername()}/in_app_notifications/`);
  /**
   * Each entry has its own badge: 12 notifications and 0 tasks give "9+" and "", whereas the badge
   * on the picture adds the two up.
   */
  protected readonly inbox = computed(() => {
    const { notificationNumber, taskNumber } = this.inboxCounts.value();
    return [
      {
        page: 'notifications',
        name: 'global.common.notifications',
        icon: 'fas fa-bell',
        badge: badgeOf(notificationNumber),
      },
      { page: 'tasks', name: 'global.common.tasks', icon: 'fas fa-list-check', badge: badgeOf(taskNumber) },
    ];
  });
  protected readonly mayAdminister = computed(() => this.authService.hasSomeRole(staffRoles));
  protected readonly hasCalendar = computed(() => this.clubsService.hasActiveModule('calendar'));

  protected readonly teams = resource({
    params: () => {
      // False or undefined unless a club user is signed in. The parameters are then undefined,
      // which keeps the loader from running.
      const user = this.authService.isClubUser() && this.authService.getMe()?.id;
      return user ? { user, club: this.clubsService.getClubId() } : undefined;
    },
    loader: async ({ params: { user, club } }) => {
      // The callback fetches the teams of one season. Each team is paired with its season, because
      // the name below may need the season's title.
      const entries = await this.apiSeasonsService.inOwnSeasons((season) =>
        this.apiTeamsService
          .getAllTeamsFromUser(season.id, user, true, club)
          .pipe(map((teams) => Object.values(teams).map(({ team }) => ({ team, season })))),
      );
      // Only seasons in which the user has a team count. If all entries share one season, the
      // plain name is enough; with two, a team "Juniors" in the season "Spring" is listed as
      // "Juniors (Spring)".
      const hasSeveralSeasons = new Set(entries.map(({ season }) => season.id)).size > 1;
      return entries.map(({ team, season }) => {
        const name = this.teamService.getCustomTeamName(team, true);
        return { id: team.id, name: hasSeveralSeasons ? `${name} (${season.title})` : name };
      });
    },
  });

  protected linkTo({ id }: { id: Id }): string {
    // Whoever works on the team goes to its roster in the admin area, and others go to the team's
    // own page.
    return worksOnTeam(this.authService, id) ? `/admin/teams/list/${id}/roster` : `/team/${id}`;
  }

  protected follow({ target }: Event): void {
    // The click may land on an icon or a text inside a link, so the nearest enclosing link is
    // looked up. Clicks elsewhere in the menu emit nothing.
    if ((target as Element).closest('a')) this.chosen.emit();
  }

  protected async logout(): Promise<void> {
    // Emitted before the wait, so that the menu can close without waiting for the sign-out to
    // finish.
    this.chosen.emit();
    await startOver(this.injector, { signsOut: true });
  }
}
