/*
 * Lists the roles that a person holds in the chosen season and lets the viewer open, edit, remove
 * or add them. The season signal feeds the request for the roles, and its answer becomes the rows,
 * each with the actions that the viewer may use. `run` receives an action for a row and hands it
 * to `view`, `edit` or `remove`, while `assign` opens the dialog for a new role. None of these
 * methods changes the rows directly, since they are derived from the answer alone.
 */
import { Component, computed, inject, Injector, linkedSignal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ApiUsersService } from '@communications/api-users.service';
import { loaded } from '@core/loaded';
import { followingResource } from '@core/requests/following-resource';
import type { TeamMemberRecord, UserRole } from '@core/records';
import { staffRoles } from '@core/rights';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { GlobalVars } from '@globals/globals.variable';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { openInfoDialog } from '@shared/dialogs/info-dialog/open-info-dialog';
import { showOutcome } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { whoIs } from '@shared/people/who';
import { UserActions } from '../list/user-actions.service';
import { usePersonPage } from '../person/person';
import { PersonHeadingComponent } from '../person/person-heading.component';
import { SeasonSelectComponent } from '../person/season-select.component';
import { openPlayerInfoDialog, openUserTab } from '../shared/open-dialogs';
import { tellFormerOffices } from '../shared/tell-former-offices';
import { openRoleDialog } from './open-role-dialog';
import { removeRole } from './role-removal';
import { actionsOf, isPersonItem, itemName, removalQuestion, shownRoles } from './role-rules';
import type { RoleAction, RoleItem, RoleTeam, RoleViewer } from './role-rules';
import {
  MatExpansionPanel,
  MatExpansionPanelDescription,
  MatExpansionPanelHeader,
  MatExpansionPanelTitle,
} from '@angular/material/expansion';
import { seasonsResource } from '@communications/seasons-resource';

/** A person's roles in one season, with the teams and people of each. */
@Component({
  selector: 'app-user-edit-rol',
  imports: [
    IconButtonComponent,
    LoadStateComponent,
    MatButton,
    MatExpansionPanel,
    MatExpansionPanelDescription,
    MatExpansionPanelHeader,
    MatExpansionPanelTitle,
    PersonHeadingComponent,
    SeasonSelectComponent,
    TranslatePipe,
  ],
  templateUrl: './user-edit-rol.component.html',
  styleUrl: '../person/person.scss',
  styles: 'mat-panel-title { white-space: nowrap; }',
})
export default class UserEditRolComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly globalVars = inject(GlobalVars);
  private readonly userActions = inject(UserActions);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);

  protected readonly person = usePersonPage('global.user_navigation.roles_and_teams');
  /**
   * Worked out once, when the page is created. It has to stand below `person`, whose `isMe` it
   * reads, and `rows` passes it on to decide about each button.
   */
  protected readonly viewer: RoleViewer = {
    isAdmin: this.authService.isClubAdministrator(),
    isSuperAdmin: this.authService.isSuperAdmin(),
    isMe: this.person.isMe,
  };
  /**
   * A role can be requested only on one's own page, and only if the club's settings permit it. A
   * club without such settings counts as not permitting it.
   */
  protected readonly mayRequest =
    this.person.isMe && !!inject(ClubsService).getClubData()?.clubConfig?.roleRequestPermission;
  protected readonly itemName = itemName;
  protected readonly buttons = {
    view: { icon: 'fas fa-eye', text: 'global.common.see' },
    edit: { icon: 'fas fa-pen', text: 'global.common.edit' },
    remove: { icon: 'fas fa-trash', text: 'global.common.remove' },
  };

  protected readonly seasons = seasonsResource();
  /**
   * Starts from the season that the loaded list marks as shown and is undefined until then. It can
   * be set by hand, as `assign` does, but falls back to the shown season when the list changes.
   */
  protected readonly seasonId = linkedSignal(() => loaded(this.seasons)?.shown?.id);
  private readonly answer = followingResource(['person', 'team'], {
    params: this.seasonId,
    stream: ({ params }) => this.apiUsersService.getUserRoles(this.person.user.id, params, this.person.user.username),
  });
  protected readonly loading = [this.seasons, this.answer];
  /**
   * Stays undefined until the roles have arrived, which keeps "not loaded" apart from an empty
   * list. For a COA row an administrator gets view and remove, anybody else only view.
   * Administrators get no action for their own ADM row.
   */
  protected readonly rows = computed(() => {
    const held = loaded(this.answer);
    return held && shownRoles(held).map((row) => ({ ...row, actions: actionsOf(row.code, this.viewer) }));
  });

  protected async assign(): Promise<void> {
    // The dialog receives the rows as they are now, so while the roles are still loading it gets
    // undefined. A dialog that closes without a result leaves the season unchanged.
    const given = await openRoleDialog(this.injector, {
      userPos: this.person.slot(),
      infoRoles: this.rows(),
      season: this.seasonId(),
    });
    // Between two seasons, the team may belong to the one that is not shown.
    if (given?.seasonId && this.viewer.isAdmin) this.seasonId.set(given.seasonId);
  }

  /**
   * Viewing needs an item and does nothing without one. The cast for editing holds because only
   * PLA and MEM rows have that action, and neither of them lists people.
   */
  protected async run(action: RoleAction, row: UserRole, item?: RoleItem): Promise<void> {
    if (action === 'remove') await this.remove(row, item);
    else if (action === 'edit') await this.edit(item as RoleTeam | undefined);
    else if (item) await this.view(row, item);
  }

  /**
   * Teams lead to the team page. People open in a tab of the admin area if the viewer is there,
   * and otherwise on a page whose address depends on the role.
   */
  private view({ code }: UserRole, item: RoleItem): Promise<unknown> {
    if (!isPersonItem(item)) return this.globalVars.navigate(`/team/${item.id}`);
    if (this.appService.getIsAdmin()) return openUserTab(this.injector, item);
    // A tutor is in nobody's care, so only their profile can be shown.
    const supervised = `/user/${this.authService.getUsername()}/settings/supervised`;
    // If "kim" is signed in and opens "leo", a SUP row leads to /user/leo and a TUT row to
    // /user/kim/settings/supervised/leo.
    return this.globalVars.navigate(`${code === 'SUP' ? '/user' : supervised}/${item.username}`);
  }

  /**
   * With a team, this edits the player's data in it. Without one, as for a member, it opens the
   * role dialog in its edit mode.
   */
  private async edit(item?: RoleTeam): Promise<void> {
    if (item) await openPlayerInfoDialog(this.injector, { info: item.player as TeamMemberRecord });
    else await openRoleDialog(this.injector, { userPos: this.person.slot(), edit: true }, { size: 'modal-md' });
  }

  /**
   * The steps depend on their order. What a tutor would keep is worked out first, because the
   * question shows it as a warning. The removal is created only after the answer is yes, since
   * `removeRole` may return a promise, whose request would already be under way.
   */
  private async remove({ code }: UserRole, item?: RoleItem): Promise<void> {
    const name = item && (isPersonItem(item) ? whoIs(this.injector, item) : itemName(item));
    // A code without a question of its own, such as ADM, is asked about by its translated role
    // name. The others pass the name of the team or person, or an empty text if the whole role
    // goes.
    const question = removalQuestion(code, name ?? '', this.translate.instant(`global.roles.${code}`));
    const tutor = item && isPersonItem(item) ? item : null;
    const kept = tutor && (await this.userActions.keptByTutor(tutor, this.person.held()));
    if (!(await openConfirmDialog(this.injector, { ...question, warning: kept?.warning }))) return;
    const removal = removeRole(this.injector, this.person.user.id, code, item);
    // After a failure neither the success message nor the check for former offices may follow.
    if (!(await attemptWithDialog(this.injector, removal))) return;
    // The warning about a shared address takes the place of the success dialog, so only one of the
    // two appears.
    if (kept?.shared) showOutcome(this.injector, { type: 'warning', mensaje: kept.shared });
    else await openInfoDialog(this.injector, { type: 'sucess-saved-information' });
    if (staffRoles.includes(code)) await tellFormerOffices(this.injector, this.person.user);
  }
}
