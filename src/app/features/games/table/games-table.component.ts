/*
 * Feeds games to the shared table and answers what happens in it. A click on a row arrives as an
 * output and opens the game's page. The edit and delete actions arrive as events of `AppService`
 * instead, and carry a row from which the game has to be found again.
 */
import { Component, computed, inject, Injector, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { TeamService } from '@core/services/team.service';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import type { ListedGame } from '../browser/listed-games';
import { saveMatch } from '../shared/open-dialogs';
import { confirmAndDeleteGame } from '../shared/table/delete-game';
import { gameRow, gameTableSettings } from './game-row';
import type { GameRow } from './game-row';

/** The administration's table of games. */
@Component({
  selector: 'app-games-table',
  imports: [ZaldekTableComponent],
  template: `<app-zaldek-table [settings]="settings()" [source]="rows()" (onRowClicked)="open($event)" />`,
})
export class GamesTableComponent {
  private readonly globalVars = inject(GlobalVars);
  /**
   * Passed on to the edit and delete helpers, which run from event handlers, where `inject` can no
   * longer be called.
   */
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);

  readonly games = input.required<readonly ListedGame[]>();
  readonly showsSection = input(false);

  protected readonly settings = computed(() => gameTableSettings(this.showsSection()));
  /**
   * Each change of `games` builds new row objects, which matters for the comparison by identity in
   * the constructor.
   */
  protected readonly rows = computed(() => this.games().map((game) => this.rowOf(game)));

  constructor() {
    const appService = inject(AppService);
    // Rows are compared as objects, not by id. A row that this table does not currently hold, such
    // as one from another table or from before the last change of `games`, gives undefined.
    const ownGame = (rowData: object) => this.rows().find((row) => row === rowData)?.game;
    appService.subscribe('edit-game', ({ rowData }) => void this.edit(ownGame(rowData)));
    appService.subscribe('delete-game', ({ rowData }) => void this.remove(ownGame(rowData)));
  }

  protected open({ id }: GameRow): void {
    void this.globalVars.navigate(`/games/${id}`);
  }

  /**
   * Without a game, the event was not about a current row of this table, and nothing opens.
   */
  private async edit(game: ListedGame | undefined): Promise<void> {
    if (game) await saveMatch(this.injector, { game });
  }

  /**
   * The same guard as in `edit`, so that an event for an unknown row deletes nothing.
   */
  private async remove(game: ListedGame | undefined): Promise<void> {
    if (game) await confirmAndDeleteGame(this.injector, game);
  }

  private rowOf(game: ListedGame): GameRow {
    return gameRow(
      game,
      (team) => this.teamService.getTeamGameName(team, true),
      (key) => this.translate.instant(key),
    );
  }
}
