/*
 * Lists a person's teams in a season, one editable block for each team and kind. Data flows in a
 * chain: the seasons yield `seasonId`, which makes `blocks` load the entries that `teamBlocks`
 * then filters by the viewer's roles. Choosing another season writes `seasonId` and so loads
 * again. A removal runs from confirmation through the request to either a reload or the closing of
 * the tab.
 */
import { Component, inject, Injector, linkedSignal, resource } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { seasonOf, seasonsResource } from '@communications/seasons-resource';
import { loaded } from '@core/loaded';
import { AuthService } from '@core/services/auth.service';
import { PageTitle } from '@layout/page-title.service';
import { injectRecordTab, RECORD_TAB } from '@layout/table-tabs/record-tab';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { attempt } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { whoIs } from '@shared/people/who';
import { usePersonPage } from '../person/person';
import { PersonHeadingComponent } from '../person/person-heading.component';
import { SeasonSelectComponent } from '../person/season-select.component';
import { tellFormerOffices } from '../shared/tell-former-offices';
import { SportPositions } from './sport-positions.service';
import { TeamBlockComponent } from './team-block.component';
import { teamBlocks } from './team-blocks';
import type { TeamBlock } from './team-blocks';

/** A person's data in each team of a season, as far as the viewer leads those teams. */
@Component({
  selector: 'app-user-edit-teams',
  imports: [AlertsComponent, LoadStateComponent, PersonHeadingComponent, SeasonSelectComponent, TeamBlockComponent],
  providers: [SportPositions],
  template: `
    <app-person-heading text="global.navbar.navtabs.userTeamData" />
    @if (seasons.hasValue()) {
      <app-season-select [seasons]="seasons.value().all" [(seasonId)]="seasonId" />
    }
    @if (blocks.hasValue()) {
      @for (block of blocks.value(); track block.kind + block.team.id) {
        <app-team-block [block]="block" [index]="$index" [userId]="user.id" (removed)="remove(block)" />
      } @empty {
        <app-alerts type="warning" mensaje="module.teams.no-player-teams" />
      }
    } @else {
      <app-load-state [of]="[seasons, blocks]" />
    }
  `,
  styleUrl: '../person/person.scss',
})
export default class UserEditTeamsComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly injector = inject(Injector);
  /**
   * `injectRecordTab` is called only where `RECORD_TAB` is provided. Elsewhere this is null, and a
   * removal just reloads the list.
   */
  private readonly tab = inject(RECORD_TAB, { optional: true }) && injectRecordTab();
  private readonly askedSeason = inject(ActivatedRoute).snapshot.queryParams['seasonId'];
  private readonly isAdmin = this.authService.isClubAdministrator();

  protected readonly user = usePersonPage('module.games.my_teams').user;
  protected readonly seasons = seasonsResource();
  /**
   * Undefined until the seasons have loaded, then the season picked with the one asked for in the
   * address. The select can overwrite it, and the choice holds until the seasons themselves
   * change.
   */
  protected readonly seasonId = linkedSignal(() => {
    const seasons = loaded(this.seasons);
    return seasons && seasonOf(seasons, this.askedSeason)?.id;
  });
  /**
   * While `seasonId` is undefined the resource stays idle and sends no request.
   */
  protected readonly blocks = resource({
    params: this.seasonId,
    loader: async ({ params }) => {
      const entries = await firstValueFrom(this.apiTeamsService.getAllTeamsFromUserIncludeHidden(params, this.user.id));
      // Without a signed-in record the roles are empty, so a viewer who is no administrator gets
      // no blocks.
      return teamBlocks(Object.values(entries), this.isAdmin, this.authService.getMe()?.roles ?? []);
    },
  });

  constructor() {
    inject(PageTitle).addPart(() => 'global.navbar.navtabs.userTeamData');
  }

  protected async remove({ team: { id: teamId }, kind }: TeamBlock): Promise<void> {
    if (
      !(await openConfirmDialog(this.injector, { type: `delete-${kind}`, typeData: whoIs(this.injector, this.user) }))
    )
      return;
    // The two calls take their ids in opposite order: the person first for a player, the team
    // first for a coach.
    const request =
      kind === 'player'
        ? this.apiTeamsService.deleteTeamPlayer(this.user.id, teamId)
        : this.apiTeamsService.deleteCoachFromTeam(teamId, this.user.id);
    if (!(await attempt(this.injector, request))) return;
    // Not awaited, so the tab or the list does not wait for it.
    if (kind === 'coach') void tellFormerOffices(this.injector, this.user);
    // The check must follow the deletion, since it asks whether the viewer still coordinates this
    // person without that team. Removing a player skips it and only reloads.
    if (kind === 'coach' && this.tab && !(await this.isStillInCharge())) this.tab.close();
    else this.blocks.reload();
  }

  /** A check that fails leaves the tab open. */
  private async isStillInCharge(): Promise<boolean> {
    if (this.isAdmin) return true;
    // Only a plain `true` counts as still in charge. The `catch` turns a failed request into
    // `true`, so an error does not close the tab.
    return (
      (await firstValueFrom(this.apiTeamsService.isCoordinatorOf(this.authService.getId(), this.user.id)).catch(
        () => true,
      )) === true
    );
  }
}
