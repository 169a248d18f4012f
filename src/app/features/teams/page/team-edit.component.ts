/*
 * Lists links to the places where parts of a team are edited. The team is read once from the team
 * service, and its id is built into the links and its name into the page title. Two links stay in
 * the public area, and the roster's leads to the admin workspace.
 */
import { Component, inject } from '@angular/core';
import { MatListItem, MatNavList } from '@angular/material/list';
import { TranslatePipe } from '@ngx-translate/core';
import { TeamService } from '@core/services/team.service';
import { usePage } from '@layout/use-page';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** A menu of what can be edited in a team. */
@Component({
  selector: 'app-team-edit',
  imports: [AppLinkDirective, MatListItem, MatNavList, TranslatePipe],
  template: `
    <mat-nav-list [attr.aria-label]="'global.button.edit' | translate">
      @for (entry of entries; track entry.text) {
        <a mat-list-item [appLink]="entry.link">
          <i class="fa-fw" [class]="entry.icon" aria-hidden="true"></i>
          {{ entry.text | translate }}
        </a>
      }
    </mat-nav-list>
  `,
})
export default class TeamEditComponent {
  /**
   * The team must be held before this page is created.
   */
  private readonly team = inject(TeamService).getData()!;
  private readonly basics = `/team/${this.team.id}/edit/basics`;

  /**
   * The first two entries share one link, so the template tracks them by their text, which
   * differs.
   */
  protected readonly entries = [
    { text: 'global.common.general_configuration', icon: 'fas fa-gears', link: this.basics },
    { text: 'module.teams.modify_image', icon: 'fas fa-camera', link: this.basics },
    { text: 'module.teams.roster', icon: 'fas fa-users', link: `/admin/teams/list/${this.team.id}/roster` },
  ];

  constructor() {
    usePage({ title: this.team.name });
  }
}
