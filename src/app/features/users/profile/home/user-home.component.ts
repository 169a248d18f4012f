/*
 * Puts together a profile's home page: a card with biography and networks, one for the teams
 * played in, one for the teams coached, and the wall of publications. The role flags are read once
 * and decide both whether a card is drawn and whether its data is requested. Player and coach data
 * load independently, each with its own load state, so a slow or failed one leaves the rest of the
 * page usable. Season titles come from a third resource and fill in when it answers.
 */
import { Component, inject, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { seasonsResource } from '@communications/seasons-resource';
import { loaded } from '@core/loaded';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { PublicationsComponent } from '@features/publications/shared/feed/publications.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { injectPerson } from '../../person/person';
import { SportPositions } from '../../sports-data/sport-positions.service';
import { fulfilled, playerTeamsReader } from '../player-teams';
import { UserPlayerInfoHomeComponent } from './user-player-info-home.component';

/** A profile's overview. Its player and coach sections follow the viewer's own roles. */
@Component({
  selector: 'app-user-home',
  imports: [
    AppLinkDirective,
    LabelPipe,
    LoadStateComponent,
    PublicationsComponent,
    TranslatePipe,
    UserPlayerInfoHomeComponent,
  ],
  providers: [SportPositions],
  template: `
    <div class="columns">
      @if (user.biography || networks.length) {
        <section class="card">
          <h2>{{ 'global.common.profile' | translate }}</h2>
          @if (user.biography) {
            <p>{{ user.biography }}</p>
          }
          @if (networks.length) {
            <p class="line soft">
              @for (network of networks; track network.name) {
                <span>{{ network.name }} {{ network.account }}</span>
              }
            </p>
          }
        </section>
      }
      @if (isPlayer) {
        <section class="card">
          <h2>{{ 'global.common.player' | translate }}</h2>
          @if (played.hasValue()) {
            @for (item of played.value(); track item.teamInformation.id) {
              <app-user-player-info-home [teamInfo]="item" />
            } @empty {
              <p class="soft">{{ 'module.user.no_teams' | translate }}</p>
            }
          } @else {
            <app-load-state size="small" [of]="played" />
          }
        </section>
      }
      @if (isCoach) {
        <section class="card">
          <h2>{{ 'global.common.coach' | translate }}</h2>
          @if (coached.hasValue()) {
            @for (item of coached.value(); track item.id) {
              <div>
                <h3>
                  {{ item.name }} <span class="soft">{{ seasonTitle(item.seasonId) }}</span>
                </h3>
                <p>{{ 'module.user.profile_played' | translate | label }} {{ item.played }}</p>
                <p>{{ 'module.user.profile_won' | translate | label }} {{ item.won }}</p>
                <p>{{ 'module.user.profile_lost' | translate | label }} {{ item.lost }}</p>
                <a [appLink]="'/team/' + item.id">{{ 'global.common.calendar' | translate }}</a>
              </div>
            } @empty {
              <p class="soft">{{ 'module.teams.no-coach-teams' | translate }}</p>
            }
          } @else {
            <app-load-state size="small" [of]="coached" />
          }
        </section>
      }
    </div>
    <section class="wall">
      <h2>{{ 'global.common.wall' | translate }}</h2>
      <!-- Beside the cards there is room for one column. -->
      <app-publications
        [PublicationColumns]="!(user.biography || networks.length || isPlayer || isCoach)"
        [filterUser]="user.id"
      />
    </section>
  `,
  styleUrl: '../../person/person.scss',
  styles: `
    .columns {
      align-content: start;
    }

    .columns:empty {
      display: none;
    }

    /* Keeps the teams of a card apart. */
    .card > :not(h2, p) + * {
      margin-top: var(--space-3);
    }

    .wall h2 {
      margin: var(--space-4) var(--space-4) var(--space-3);
    }

    @media (min-width: 960px) {
      :host:has(> .columns:not(:empty)) {
        grid-template-columns: minmax(0, 2fr) minmax(0, 3fr);
      }
    }

    /* Where there is nothing above it, a phone would show an empty page without the wall. */
    @media (max-width: 959.98px) {
      .columns:not(:empty) + .wall {
        display: none;
      }
    }
  `,
})
export default class UserHomeComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);

  /**
   * Has to stay above the fields that follow, since initialisers run in order and networks and
   * played read it at once.
   */
  protected readonly user = injectPerson().user;
  /**
   * Networks without an account are removed here, so the length tells the template whether the
   * profile card has anything to show besides the biography.
   */
  protected readonly networks = [
    { name: 'Facebook', account: this.user.facebook },
    { name: 'Twitter', account: this.user.twitter },
  ].filter(({ account }) => account);
  protected readonly isPlayer = inject(AuthService).isPlayerAnyTeam();
  protected readonly isCoach = inject(AuthService).isCoachAnyTeam();
  /**
   * Params of undefined keep a resource idle, so a viewer who is not a player causes no request.
   * The flag only opens the gate: the teams read are those of the profile's user, not the
   * viewer's.
   */
  protected readonly played = resource({
    params: () => this.isPlayer || undefined,
    loader: playerTeamsReader(this.user.id),
  });
  /**
   * Gated in the same way as played; the loader ignores the params, which serve only to switch it
   * on.
   */
  protected readonly coached = resource({ params: () => this.isCoach || undefined, loader: () => this.loadCoached() });

  private readonly seasons = seasonsResource();

  /** A team often keeps its name from season to season. */
  protected seasonTitle(seasonId: Id): string {
    // Called from the template, so the signal read here makes the titles appear once the seasons
    // arrive. Until then, or for an unknown season, the title is an empty string and the heading
    // shows the team name alone.
    return loaded(this.seasons)?.all.find(({ id }) => id === seasonId)?.title ?? '';
  }

  /**
   * Makes one request for the coached teams and then one for the standings of each. The map starts
   * them all at once, so the wait is about that of the slowest and not the sum.
   */
  private async loadCoached() {
    const entries = await firstValueFrom(this.apiTeamsService.getTeamsByCoach(this.user.id, true));
    return fulfilled(
      entries.map(async ({ team: { id, name, seasonId } }) => {
        // There is a row for each competition.
        const rows = await firstValueFrom(this.apiTeamsService.getTeamStandings(id));
        // Standings list the other teams too, so only the rows of this team are added up. With 10
        // games in one competition and 4 in another, the total is 14; without any row it is 0,
        // thanks to the starting value of reduce.
        const total = (count: 'gamesPlayed' | 'gamesWon' | 'gamesLost') =>
          rows.filter(({ teamId }) => teamId === id).reduce((sum, row) => sum + row[count], 0);
        return { id, name, seasonId, played: total('gamesPlayed'), won: total('gamesWon'), lost: total('gamesLost') };
      }),
    );
  }
}
