/*
 * Shows a heading with the role to be added and links to the two pages for it. The role is
 * computed from the URL fragment, and both links preserve that fragment, so the choice of players
 * or coaches is still in the address on the next page.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * Maps a fragment to the translation key of its role.
 */
const roleNames = new Map([
  ['players', 'module.teams.player'],
  ['coaches', 'module.teams.coach'],
]);

/** Offers the two ways of adding a member. The URL fragment names the role. */
@Component({
  selector: 'app-team-members-add',
  imports: [MatButton, RouterLink, TranslatePipe],
  template: `
    <h2>{{ 'module.teams.add_role_named' | translate: { role: role() ?? 'module.teams.member' | translate } }}</h2>
    <a matButton="outlined" routerLink="./user" preserveFragment>
      <i class="fas fa-plus" aria-hidden="true"></i>
      {{ 'module.teams.choose_existing_user' | translate }}
    </a>
    <a matButton="outlined" routerLink="./new" preserveFragment>
      <i class="fas fa-plus" aria-hidden="true"></i>
      {{ 'module.teams.new_user_link' | translate }}
    </a>
  `,
  styles: `
    :host {
      --mat-button-outlined-container-height: 56px;

      display: grid;
      max-width: 420px;
      gap: var(--space-4);
      padding-top: var(--space-3);
    }
  `,
})
export default class TeamMembersAddComponent {
  private readonly fragment = toSignal(inject(ActivatedRoute).fragment);

  /**
   * The fragment "coaches" gives 'module.teams.coach'. One that is not in the map gives undefined,
   * and the heading falls back to the general word for a member.
   */
  protected readonly role = computed(() => roleNames.get(this.fragment() ?? ''));
}
