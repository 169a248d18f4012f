/*
 * Builds the row menus of the player table and the coach table. Each cell takes the member record
 * from the playerData of its row and passes it to RosterDesk, which does the work for the current
 * team.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { RosterDesk } from './roster-desk.service';
import type { RosterCoachRow, RosterPlayerRow } from './roster-rows';

@Component({
  selector: 'app-team-player-actions-cell',
  imports: [RowMenuComponent],
  template: '<app-row-menu [actions]="actions()" />',
})
export class TeamPlayerActionsCellComponent {
  /**
   * RosterDesk is not provided in root, so the cell works only below a component that provides it.
   */
  private readonly desk = inject(RosterDesk);

  readonly rowData = input.required<RosterPlayerRow>();

  /**
   * Without canManage the last slot holds false instead of the entry for removal. The other two
   * stay available.
   */
  protected readonly actions = computed(() => {
    const { playerData } = this.rowData();
    return [
      { text: 'global.common.show_profile', icon: 'fas fa-user', run: () => this.desk.goToUser(playerData) },
      {
        text: 'module.teams.modify_player_data',
        icon: 'fas fa-pen',
        run: () => this.desk.getInfoOfPlayers(playerData),
      },
      this.desk.canManage && {
        text: 'module.teams.remove_player_team',
        icon: 'fas fa-trash',
        danger: true,
        run: () => this.desk.removePlayer(playerData),
      },
    ];
  });
}

@Component({
  selector: 'app-team-coach-actions-cell',
  imports: [RowMenuComponent],
  template: '<app-row-menu [actions]="actions()" />',
})
export class TeamCoachActionsCellComponent {
  private readonly desk = inject(RosterDesk);

  readonly rowData = input.required<RosterCoachRow>();

  /**
   * No entry checks canManage here, because the page hides the whole actions column of the coaches
   * from users without it. Another table that uses this cell needs the same condition.
   */
  protected readonly actions = computed(() => {
    const { playerData } = this.rowData();
    return [
      { text: 'module.teams.modify_coach_data', icon: 'fas fa-pen', run: () => this.desk.getInfoOfPlayers(playerData) },
      {
        text: 'module.teams.remove_coach_team',
        icon: 'fas fa-trash',
        danger: true,
        run: () => this.desk.removeCoach(playerData),
      },
    ];
  });
}
