/*
 * Builds the menu of a game's row from the user's rights and the organizer of the game. Showing
 * the game is a plain link, while editing and deleting are only broadcast through `AppService` and
 * must be carried out by the list that owns the row. The organizer comes with the game or is
 * fetched by its id, and the menu stays empty until it is known.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { loaded } from '@core/loaded';
import type { GameRecord, Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import type { TableRowConfig } from '@shared/zaldek-table/table-settings';
import { canScheduleGames, mayEditGame } from '../game-rights';

/**
 * This merges two events into the `AppEvents` interface of the service, which ties each event name
 * to its payload.
 */
declare module '@core/services/app.service' {
  // Every list on the page hears these two, so a list acts only on a `rowData` of its own.
  interface AppEvents {
    'edit-game': { game: GameRecord; rowData: object };
    'delete-game': { gameId: Id; rowData: object };
  }
}

/** The menu of a game's row. */
@Component({
  selector: 'app-game-actions-cell',
  imports: [RowMenuComponent],
  template: `<app-row-menu [actions]="actions()" />`,
})
export class GameActionsCellComponent {
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);

  readonly rowData = input.required<{ game: GameRecord }>();

  /**
   * When the game already holds its organizer the params are undefined, and the resource sends no
   * request.
   */
  private readonly missingOrganizer = rxResource({
    params: () => (this.rowData().game.organization ? undefined : this.rowData().game.organizationId),
    stream: ({ params }) => this.apiOrganizationsService.getOrganization(params),
  });

  /**
   * A missing right leaves `false` in the list in place of an entry. Deleting needs the right to
   * edit as well as an organizer owned by the current club: the coach of one of the teams, in a
   * competition of another club, gets the link and the edit entry but not the delete entry.
   */
  protected readonly actions = computed(() => {
    const { game } = this.rowData();
    const organizer = game.organization ?? loaded(this.missingOrganizer);
    if (!organizer) return [];
    const mayEdit = mayEditGame(this.authService, game, organizer);
    return [
      { text: 'module.competition.show_game', icon: 'fas fa-link', link: ['/games', game.id] },
      mayEdit && {
        text: 'module.competition.edit_game',
        icon: 'fas fa-pen',
        // The row object itself goes along, read at the click, so that a list can recognize it as
        // one of its own.
        run: () => this.appService.broadcast('edit-game', { game, rowData: this.rowData() }),
      },
      mayEdit &&
        canScheduleGames(organizer, this.clubsService.getClubId()) && {
          text: 'module.competition.remove_game',
          icon: 'far fa-trash-can',
          danger: true,
          // Nothing is deleted or asked here, and only the id of the game is passed on.
          run: () => this.appService.broadcast('delete-game', { gameId: game.id, rowData: this.rowData() }),
        },
    ];
  });
}

/** Returns the settings of the menu column, for rows that hold their `game`. */
export const gameActionsColumn = <Row extends { game: GameRecord }>(): TableRowConfig<Row> => ({
  type: 'custom',
  role: 'menu',
  stickedFront: true,
  hideSticky: true,
  noExport: true,
  renderComponent: GameActionsCellComponent,
});
