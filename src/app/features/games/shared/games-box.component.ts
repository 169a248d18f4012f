/*
 * Turns the statistics of one week into a home line, an away line and their total, and leads to
 * the games of that week. The title and the link follow from `typeWeek`, whereas the figures and
 * the label are passed in separately, so the parent must give values of the same week.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import type { Week } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { instantsOf, isoWeekOf } from './game-window';
import type { WeekType } from './game-window';

/**
 * The `Record` type makes the compiler ask for a title as soon as `WeekType` gets another member.
 */
const titles: Record<WeekType, string> = {
  previous: 'module.admin.prevweek_games',
  actual: 'module.admin.week_games',
  next: 'module.admin.nextweek_games',
};

/** One week's home and away games with their wins and losses, for the dashboards. */
@Component({
  selector: 'app-games-box',
  imports: [CapitalPipe, ForCountPipe, MatButton, SpinnerComponent, TranslatePipe],
  templateUrl: './games-box.component.html',
  styleUrl: './games-box.component.scss',
})
export class GamesBoxComponent {
  private readonly globalVars = inject(GlobalVars);
  protected readonly authService = inject(AuthService);

  /** The label under the title. */
  readonly week = input('');
  readonly stats = input<Week | null>();
  /** Shows a spinner in place of the figures, so that the box has its final size from the start. */
  readonly isLoading = input(false);
  readonly typeWeek = input.required<WeekType>();

  protected readonly title = computed(() => titles[this.typeWeek()]);
  /**
   * Without statistics there are no lines and the total is 0. With 3 home and 2 away games there
   * are two lines and a total of 5.
   */
  protected readonly sides = computed(() => {
    const stats = this.stats();
    if (!stats) return [];
    return [
      { text: 'module.admin.as_local', games: stats.local, won: stats.localWon, lost: stats.localLost },
      { text: 'module.admin.as_visitor', games: stats.visitor, won: stats.visitorWon, lost: stats.visitorLost },
    ];
  });
  protected readonly total = computed(() => this.sides().reduce((sum, { games }) => sum + games, 0));

  protected goToGames(): void {
    // The week is worked out at the click, from the current date, and runs from Monday to Sunday.
    // Its first and last millisecond go into the URL as `from` and `to`.
    const queryParams = instantsOf(isoWeekOf(this.typeWeek()));
    void this.globalVars.navigate('/admin/competitions/games', { queryParams });
  }
}
