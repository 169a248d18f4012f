/*
 * Compares who sees each button with a table of expected letters. Each test takes one button,
 * signs in the viewers one after the other in the same `AuthService`, and joins an "x" or a dot
 * for each into a string. The position of a letter is the position of its viewer, so a viewer who
 * is added or moved changes every row of the table.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { mayEditGame } from '@features/games/shared/game-rights';
import type { Me, RoleCode } from './records';
import {
  accountingRoles,
  changesRoster,
  changesTrainings,
  competitionRoles,
  mayNotify,
  mayNotifyListed,
  requestDeskRoles,
  sectionRoles,
  worksOnTeam,
} from './rights';
import { AuthService } from './services/auth.service';
import { ClubsService } from './services/clubs.service';

const [team, otherTeam, club] = ['11', '12', '1'];
/**
 * No viewer belongs to team 99, so coaches and coordinators are tied to this game through the
 * visiting team only.
 */
const game = { localTeamId: '99', visitorTeamId: team };

/** What a button does, and whether it shows to somebody. The guards of the pages ask the same rules. */
const buttons: Record<string, (auth: AuthService) => boolean> = {
  'enters the result of a game of the club': (auth) => mayEditGame(auth, game, { type: 'private' }),
  'enters the result of a game of the platform': (auth) => mayEditGame(auth, game, { type: 'zaldek' }),
  'leads to a competition': (auth) => auth.hasSomeRole(competitionRoles),
  'leads to the sections': (auth) => auth.hasSomeRole(sectionRoles),
  'leads to the accounting settings': (auth) => auth.hasSomeRole(accountingRoles),
  'changes a training': (auth) => changesTrainings(auth, team),
  'adds a player to the team': (auth) => changesRoster(auth, team),
  'opens the team in the administration': (auth) => worksOnTeam(auth, team),
  'validates a request': (auth) => auth.hasSomeRole(requestDeskRoles),
  'writes a notification': mayNotify,
  'writes to the people of a list': mayNotifyListed,
};

/**
 * Roles that are held for a team. Together with `PLA` they decide which of a viewer's roles gets
 * the `teamId`.
 */
const coach = ['COA', 'COO'];
/** `notifies` is what their roles let them do, and `own` what the club has decided about the person. */
const viewers: Record<string, { roles: RoleCode[]; teamId?: string; notifies?: boolean; own?: boolean }> = {
  'a super administrator': { roles: ['SDM'], notifies: true },
  'an administrator': { roles: ['ADM'] },
  'an administrator who may not notify': { roles: ['ADM'], notifies: true, own: false },
  'an editor': { roles: ['EDI'], notifies: true },
  'an accountant': { roles: ['ACC'] },
  'an accountant who may notify': { roles: ['ACC'], notifies: true },
  'the coordinator': { roles: ['COO'], teamId: team, notifies: true },
  'the coach': { roles: ['COA'], teamId: team, notifies: true },
  'the coach of another team': { roles: ['COA'], teamId: otherTeam, notifies: true },
  'the coach, who is an accountant, too': { roles: ['COA', 'ACC'], teamId: team, notifies: true },
  'a player': { roles: ['PLA'], teamId: team },
};

/** One letter for each viewer above: "x" where the button shows. */
const table: Record<keyof typeof buttons, string> = {
  'enters the result of a game of the club': 'xxxx..xx.x.',
  'enters the result of a game of the platform': '...........',
  'leads to a competition': 'xxxx.......',
  'leads to the sections': 'xxx........',
  'leads to the accounting settings': 'xxx........',
  'changes a training': 'xxx...xx.x.',
  'adds a player to the team': 'xxx...x....',
  'opens the team in the administration': 'xxx.xxxx.x.',
  'validates a request': 'xxx.xx...x.',
  'writes a notification': 'xx.x.xxxxx.',
  'writes to the people of a list': 'xx.........',
};

it.each(Object.keys(buttons))('whoever sees the button that %s may do so', (name) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const auth = TestBed.inject(AuthService);
  // The roles below are all held in this club, so it has to be the current one.
  TestBed.inject(ClubsService).getClubId = () => club;
  const shown = Object.values(viewers).map(({ roles, teamId, notifies = false, own }) => {
    // Only roles that belong to a team carry one. For the coach who is also an accountant, `COA`
    // gets team 11 and `ACC` an empty list, so what they may do as an accountant does not come
    // from a team.
    const held = roles.map((code) => ({
      code,
      clubId: club,
      teamRole: teamId && [...coach, 'PLA'].includes(code) ? [{ teamId }] : [],
    }));
    // Without `own` the key is left out, which is not the same as false. `mayNotify` lets a club
    // administrator write unless their own setting is false, so the plain administrator gets an
    // "x" although `notifies` is false, and the one with `own: false` gets a dot although the role
    // allows it.
    const permissions = { user: own === undefined ? {} : { NTF: own }, role: { NTF: notifies } };
    // Replaces the viewer before, so each button is asked with the roles and permissions of one
    // person. The cast is needed because only the fields that the rules read are filled in.
    auth.setStorageCurrentUser({ id: '5', roles: held, permissions } as unknown as Me, 'token');
    return buttons[name](auth) ? 'x' : '.';
  });
  // Comparing whole strings shows at once which viewers differ. In `xxx...x....` the seventh
  // letter is the coordinator, who may add a player, while the coach after them may not.
  expect(shown.join('')).toBe(table[name]);
});
