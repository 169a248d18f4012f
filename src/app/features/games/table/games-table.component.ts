import { Component, computed, effect, inject, Injector, input, model, untracked } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiGameService } from '@communications/api-game.service';
import { AppService } from '@core/services/app.service';
import { CompetitionService } from '@core/services/competition.service';
import { TeamService } from '@core/services/team.service';
import { showFailure } from '@shared/feedback/attempt';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import type { ListedGame } from '../browser/listed-games';
import { openMatchEditor } from '../shared/open-dialogs';
import { confirmAndDeleteGame } from '../shared/table/delete-game';
import { gameRow, gameTableSettings } from './game-row';
import type { GameRow } from './game-row';

/** The administration's table of games. It hands the list back to its host after an edit or a delete. */
@Component({
  selector: 'app-games-table',
  imports: [ZaldekTableComponent],
  template: `<app-zaldek-table [settings]="settings()" [source]="rows" (onRowClicked)="open($event)" />`,
})
export class GamesTableComponent {
  private readonly apiGameService = inject(ApiGameService);
  private readonly competitionService = inject(CompetitionService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);

  readonly games = model.required<ListedGame[]>();
  readonly showsSection = input(false);

  protected readonly settings = computed(() => gameTableSettings(this.showsSection()));
  protected readonly rows = new ClientDataSource<GameRow>();
  /** The list that this table emitted last. Loading it again would send the table back to its first page. */
  private emitted?: ListedGame[];

  constructor() {
    effect(() => {
      const games = this.games();
      if (games !== this.emitted) untracked(() => this.rows.load(games.map((game) => this.rowOf(game))));
    });
    const appService = inject(AppService);
    appService.subscribe('edit-game', ({ rowData }) => void this.edit(this.ownRow(rowData)));
    appService.subscribe('delete-game', ({ rowData }) => void this.remove(this.ownRow(rowData)));
  }

  protected open({ id }: GameRow): void {
    void this.globalVars.navigate(`/games/${id}`);
  }

  private async edit(row: GameRow | undefined): Promise<void> {
    if (!row || !(await openMatchEditor(this.injector, { game: row.game }))) return;
    this.competitionService.broadcast('refresh');
    const saved = await this.apiGameService.setGameCall(row.id).catch(() => null);
    if (!saved) return showFailure(this.injector, 'global.state.load_failed');
    // A single game comes without its organizer and its section's name.
    this.rows.update(row, this.rowOf({ ...row.game, ...saved }));
    this.emitGames();
  }

  private async remove(row: GameRow | undefined): Promise<void> {
    if (!row || !(await confirmAndDeleteGame(this.injector, row.game))) return;
    this.rows.remove(row);
    this.emitGames();
  }

  private emitGames(): void {
    this.emitted = this.rows.data.map(({ game }) => game);
    this.games.set(this.emitted);
  }

  private ownRow(rowData: object): GameRow | undefined {
    return this.rows.data.find((row) => row === rowData);
  }

  private rowOf(game: ListedGame): GameRow {
    return gameRow(
      game,
      (team) => this.teamService.getTeamGameName(team, true),
      (key) => this.translate.instant(key),
    );
  }
}
