import { booleanAttribute, Component, computed, effect, inject, Injector, input } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { loaded } from '@core/loaded';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { ChoiceComponent } from '../../choice.component';
import { instantsOf } from '../game-window';
import type { WindowKind } from '../game-window';
import { mirrorQuery } from '../../mirror-query';
import { saveMatch, openGameDatesDialog } from '../open-dialogs';
import { withSeasons } from '../../option';
import type { Option } from '../../option';
import { GamesTableComponent } from '../../table/games-table.component';
import { GamesBrowser } from '../../browser/games-browser.service';
import { GamesResultsComponent } from '../../browser/games-results.component';
import { all } from '../../browser/listed-games';
import { WindowBarComponent } from '../../browser/window-bar.component';

/**
 * Shows the club's games of a day, a week, a month or a picked range. The route data `table` selects the
 * administration table instead of the list by day, and `admin` includes hidden sections.
 */
@Component({
  selector: 'app-games-header',
  imports: [
    AlertsComponent,
    ChoiceComponent,
    GamesResultsComponent,
    GamesTableComponent,
    LoadStateComponent,
    SpinnerComponent,
    TranslatePipe,
    WindowBarComponent,
  ],
  templateUrl: './games-header.component.html',
  styleUrl: './games-header.component.scss',
  providers: [GamesBrowser],
})
export class GamesHeaderComponent {
  private readonly authService = inject(AuthService);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  protected readonly browser = inject(GamesBrowser);

  // The router sets every input of a route's component to undefined, so none of them relies on an initial value.
  readonly isMyGames = input(false, { transform: booleanAttribute });
  /** Shows only the games of these teams. */
  readonly teamIds = input<readonly Id[]>();
  readonly teamId = input<Id>();
  /** Hides the filters. */
  readonly teamPage = input(false, { transform: booleanAttribute });
  /** The default is "week". */
  readonly dateRange = input<WindowKind>();
  /** "hide" hides the title, the filters and the add button. */
  readonly showTitle = input<string>();
  /** Set while the browser is in a tab that is not shown. It then leaves the URL and the side column alone. */
  readonly inBackground = input(false, { transform: booleanAttribute });

  protected readonly isTable = !!inject(ActivatedRoute).snapshot.data['table'];
  protected readonly kind = computed(() => this.dateRange() ?? 'week');
  private readonly ownTeams = computed(() => (this.isMyGames() ? 'mine' : this.teamIds()));
  protected readonly showComboTeam = computed(() => !this.ownTeams() && !this.teamPage() && !this.browser.isFed);
  /** A federation's games belong to no section of its own. */
  protected readonly showsSection = computed(
    () => this.browser.sectionId() === all && this.browser.sections().length > 1 && !this.browser.isFed,
  );
  protected readonly canAdd = computed(() => this.authService.isClubAdministrator() || this.authService.isCoach());

  protected readonly competitions = computed(() => withSeasons(loaded(this.browser.competitions) ?? []));
  protected readonly teams = computed(() =>
    (loaded(this.browser.teams) ?? []).map(({ id, editableName, name }) => ({ id, name: editableName || name })),
  );
  protected readonly failedFilters = computed(() =>
    [this.browser.season, this.browser.competitions, this.browser.teams].filter((list) => list.error()),
  );

  constructor() {
    this.browser.follow(
      computed(() => ({
        kind: this.kind(),
        teamId: this.teamId() ?? all,
        teamIds: this.ownTeams(),
        showComboTeam: this.showComboTeam(),
      })),
    );
    mirrorQuery(() => (this.isActive() ? instantsOf(this.browser.window()) : null));
    const router = inject(Router);
    effect(() => {
      // During a navigation the history entry may already be the next page's.
      if (this.isActive() && !router.currentNavigation()) this.browser.keepFilters();
    });
    effect(() => this.announceSection());
  }

  protected withAll(name: string, options: readonly Option[]): Option[] {
    return [{ id: all, name }, ...options];
  }

  protected async openFilterGamesDatesDialog(): Promise<void> {
    const range = await openGameDatesDialog(this.injector, this.browser.window());
    if (range) this.browser.pickRange(range);
  }

  protected async openAddGameDialog(): Promise<void> {
    await saveMatch(this.injector);
  }

  private isActive(): boolean {
    return !this.inBackground() && this.browser.sections().length > 0;
  }

  /** The side column lists the teams of the season and section on screen. */
  private announceSection(): void {
    const season = loaded(this.browser.season);
    if (!season || !this.isActive()) return;
    const section = this.browser.sections().find(({ id }) => id === this.browser.sectionId()) ?? null;
    this.teamService.broadcast('change', { season, section });
  }
}
