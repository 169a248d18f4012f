/*
 * Shows the form for a team's basic data under a heading, and passes the page layout null for the
 * right-hand icon and link and false for the bottom bar.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { usePage } from '@layout/use-page';
import { TeamEditFormBasicsComponent } from '../basics/team-edit-form-basics.component';

@Component({
  selector: 'app-team-edit-basics',
  imports: [TeamEditFormBasicsComponent, TranslatePipe],
  template: `
    <h2>{{ 'module.teams.edit_team_information' | translate }}</h2>
    <app-team-edit-form-basics />
  `,
  styles: `
    h2 {
      margin-block: var(--space-3);
    }
  `,
})
export class TeamEditBasicsComponent {
  constructor() {
    usePage({ rightIcon: null, rightLink: null, bottomBar: false });
  }
}
