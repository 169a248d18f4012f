/*
 * Draws one button whose link and text both follow from the kind of member. It only navigates, and
 * the admin page learns the kind from the fragment.
 */
import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { AppLinkDirective } from '@shared/text/app-link.directive';

/** Leads from an empty public roster to the admin page that adds a member. */
@Component({
  selector: 'app-add-member-link',
  imports: [AppLinkDirective, MatButton, TranslatePipe],
  template: `
    @let isPlayer = kind() === 'player';
    <a
      matButton="filled"
      appLink="/admin/teams/list/{{ teamId() }}/roster/add/user#{{ isPlayer ? 'players' : 'coaches' }}"
    >
      <i class="fas fa-plus" aria-hidden="true"></i>
      {{ (isPlayer ? 'module.teams.add_player' : 'module.teams.add_coach') | translate }}
    </a>
  `,
})
export class AddMemberLinkComponent {
  readonly teamId = input.required<Id>();
  /**
   * For team 12, "player" leads to `/admin/teams/list/12/roster/add/user#players`, and "coach" to
   * the same path with `#coaches`.
   */
  readonly kind = input.required<'player' | 'coach'>();
}
