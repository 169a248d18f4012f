import { DestroyRef, inject, Injectable, Injector, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, Subject } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { TeamMemberKind } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { fullNameOf } from '@core/people';
import type { Id, UserRecord } from '@core/records';
import { staffRoles } from '@core/rights';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { openPlayerInfoDialog } from '@features/users/shared/open-dialogs';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showFailure, showSuccess } from '@shared/feedback/attempt';
import { goOn, isLeft } from '@shared/forms/go-on';
import { confirmTutor } from '@shared/people/confirm-tutor';
import { whoIs } from '@shared/people/who';
import { labelled } from '@shared/text/label.pipe';
import { openTeamMembersAddDialog } from '../shared/open-dialogs';
import { noTeam } from '../no-team';
import { roleCodes, roleWords } from './member-roles';
import type { GivenRole } from './member-roles';

/** What the "select" button of a row does. */
export interface AddUserAction {
  role: GivenRole;
  user: UserRecord;
  /** The slot of the user whose page is open. */
  userPos: number;
  teamId: Id;
  /** The screen chose the team itself, so it was opened from the user tables and not from a roster. */
  isList: boolean;
  /** A role dialog holds the screen and shows the outcome. */
  rolAsign: boolean;
}

const userTable = (role: GivenRole) => `/admin/users/database/${role}`;

/** Gives an existing user a role. The list provides it to its action cells. */
@Injectable()
export class MemberAdding {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);

  readonly busy = signal(false);
  /** Tells inside a role dialog whether a child could be added. */
  readonly supervisedAdded = new Subject<boolean>();

  async add(action: AddUserAction): Promise<void> {
    if (this.busy()) return;
    this.busy.set(true);
    try {
      const { role } = action;
      if (role === 'members') await this.addClubMember(action);
      else if (role === 'tutor') await this.addTutor(action);
      else if (role === 'tutelado') await this.addSupervised(action);
      else await this.addToTeam(role, action);
    } finally {
      this.busy.set(false);
    }
  }

  private async addClubMember({ user }: AddUserAction): Promise<void> {
    if (!(await attempt(this.injector, this.apiUsersService.createClubMember(user.id)))) return;
    const queryParams = { completed: roleWords.members };
    await goOn(this.injector, userTable('members'), { queryParams, success: this.addedNotice(user) });
  }

  private addedNotice(user: UserRecord): string {
    const notice: string = this.translate.instant('module.teams.member_added');
    return labelled(fullNameOf(user), notice, this.translate.getCurrentLang());
  }

  private async addTutor({ user, userPos }: AddUserAction): Promise<void> {
    if (!(await confirmTutor(this.injector, { viewer: user, person: this.pageUser(userPos) }, true))) return;
    const link = this.apiUsersService.linkTutor(user.id, this.pageUserId(userPos));
    if (await attempt(this.injector, link)) showSuccess(this.injector, 'module.teams.tutor_added');
  }

  private async addSupervised({ user, userPos, rolAsign }: AddUserAction): Promise<void> {
    if (!(await confirmTutor(this.injector, { viewer: this.pageUser(userPos), person: user }, !rolAsign))) return;
    const link = this.apiUsersService.linkTutor(this.pageUserId(userPos), user.id);
    if (!rolAsign) {
      if (!(await attempt(this.injector, link, 'global.state.save_error'))) return;
    } else {
      const saved = await firstValueFrom(link).then(
        () => true,
        () => false,
      );
      // Once its dialog is closed, another one may be open for somebody else.
      if (!this.destroyRef.destroyed) return this.supervisedAdded.next(saved);
      if (!saved) return showFailure(this.injector, 'global.state.save_error');
    }
    showSuccess(this.injector, 'module.teams.supervised_added');
  }

  private async addToTeam(role: TeamMemberKind, { user, isList, teamId: listedTeam }: AddUserAction): Promise<void> {
    const holdsTeam = this.teamService.getTeamId() !== noTeam;
    const teamId = holdsTeam ? listedTeam : (await openTeamMembersAddDialog(this.injector, { rol: role }))?.team;
    if (!teamId || teamId === noTeam) return;
    if (!(await this.confirmOffice(role, user))) return;
    if (!(await attempt(this.injector, this.apiTeamsService.createTeamExistingMember(role, user.id, teamId)))) {
      // The request has made the dialog's team the current one.
      if (!holdsTeam) this.teamService.setTeamId(noTeam);
      return;
    }
    const hasSaved = await this.askForSportsData(role, teamId, user.id);
    // The notice of that save has told enough.
    if (!hasSaved) showSuccess(this.injector, this.addedNotice(user));
    // The other page may be about another team.
    if (isLeft(this.injector)) return;
    if (isList) this.teamService.setTeamId(noTeam);
    await this.globalVars.navigate(isList ? userTable(role) : '../../');
  }

  /** A single press would let a coach or coordinator read the data of the team's children. */
  private confirmOffice(role: TeamMemberKind, user: UserRecord): Promise<boolean> {
    const code = roleCodes[role];
    if (!code || !staffRoles.includes(code)) return Promise.resolve(true);
    const { translate } = this;
    return openConfirmDialog(this.injector, {
      type: 'add-rol',
      typeData: fullNameOf(user),
      subject: translate.instant(`global.roles.${code}`),
      warning: translate.instant('module.shared.access.office', { names: whoIs(this.injector, user) }),
    });
  }

  /**
   * Coordinators have no sports data. The member is added by now, so a failed read only skips the dialog. Returns whether
   * anything was saved there.
   */
  private async askForSportsData(role: TeamMemberKind, teamId: Id, userId: Id): Promise<boolean> {
    if (role === 'coordinators') return false;
    const members = await this.apiTeamsService.getMembers(role, teamId).catch(() => []);
    const info = members.find(({ id }) => id === userId);
    return !!info && !!(await openPlayerInfoDialog(this.injector, { info }));
  }

  private pageUser(userPos: number): Partial<UserRecord> {
    return this.userService.getData(userPos) ?? {};
  }

  private pageUserId(userPos: number): Id {
    return this.pageUser(userPos).id ?? '-1';
  }
}
