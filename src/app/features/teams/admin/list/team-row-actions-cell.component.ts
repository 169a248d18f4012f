/*
 * Builds the menu of one row in a table of teams. The entries and marks are computed from the row
 * and from the rights that TeamDesk holds, so they follow a change of the row. The commands hand
 * the row back to TeamDesk, and the cell changes nothing itself.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { TeamDesk } from './team-desk.service';
import type { TeamListRow } from './team-rows';

@Component({
  selector: 'app-team-row-actions-cell',
  imports: [RowMenuComponent],
  template: '<app-row-menu [actions]="actions()" [marks]="marks()" />',
})
export class TeamRowActionsCellComponent {
  private readonly desk = inject(TeamDesk);

  readonly rowData = input.required<TeamListRow>();

  /**
   * A condition that fails leaves its falsy value in the array instead of an entry, so the row
   * menu receives five slots in any case. For a user who is no administrator and a row with owner
   * false, that is false, the report, false, the link, false.
   */
  protected readonly actions = computed(() => {
    const [desk, row] = [this.desk, this.rowData()];
    return [
      row.owner && { text: 'module.teams.manage_teams', icon: 'fas fa-users', run: () => desk.openTab(row) },
      { text: 'module.teams.report', icon: 'fas fa-file', run: () => desk.openTab(row, '/report') },
      desk.isAdministrator &&
        (row.visibility
          ? { text: 'global.common.hide', icon: 'fas fa-eye-slash', run: () => desk.setVisibility(row, false) }
          : { text: 'global.common.show', icon: 'fas fa-eye', run: () => desk.setVisibility(row, true) }),
      { text: 'module.teams.show_team', icon: 'fas fa-link', link: ['/team', row.id] },
      desk.isAdministrator && {
        text: 'module.teams.delete_team',
        icon: 'fas fa-trash',
        danger: true,
        run: () => desk.remove(row),
      },
    ];
  });
  protected readonly marks = computed(() => [
    !this.rowData().visibility && { text: 'global.common.hidden', icon: 'fas fa-eye-slash' },
  ]);
}
