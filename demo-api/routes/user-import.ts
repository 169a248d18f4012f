/*
 * Creates users from an uploaded CSV and serves a workbook with the column names. The import runs
 * in stages: mayImport checks the right by role, readImport parses the file, and then each line
 * becomes a person, is tested and, if good, enters the store through enrol. A bad line does not
 * stop the others but is returned with its error. The set known carries the identities of earlier
 * good lines.
 */
import writeExcelFile from 'write-excel-file/node';
import { anyone, FileAnswer, get, post, Refusal, roles } from '../core/api.ts';
import type { Call, Right } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { blankPerson, clubPart, dropRole, giveRole } from '../data/people.ts';
import type { Team } from '../data/teams.ts';
import { joinTeam } from '../domain/memberships.ts';
import { peopleOf, userRecord } from '../domain/people.ts';
import type { MemberKind } from '../domain/teams.ts';
import {
  birthdateOf,
  clubFields,
  faultOf,
  freeUsername,
  identityOf,
  personFields,
  readImport,
} from '../domain/user-import.ts';
import type { ImportLine } from '../domain/user-import.ts';
import { placeholderEmail } from '../settings.ts';
import { placementOf } from '../domain/teams.ts';

const parties = ['CLI', 'PRO', 'PEF'];
const rosters: Record<string, MemberKind> = { PLA: 'players', COA: 'coaches', COO: 'coordinators' };

/** Who may create users depends on what they become. */
const mayImport: Right = (call) => {
  const { role } = call.body;
  if (role === 'COO') return roles('ADM')(call);
  // The accountants sign people up, too.
  if (!role || parties.includes(role)) return roles('ADM', 'ACC')(call);
  // The caller's right is checked before the requested role, so somebody without one of these
  // roles is refused before an unknown role is reported.
  roles('ADM', 'ACC', 'EDI', 'COO', 'COA')(call);
  if (!['FAN', 'MEM', 'PLA', 'COA'].includes(role)) throw new Refusal(400, 'EINVALIDROLE');
};

const personOf = (id: string, line: ImportLine, { role, dataPrivacyAll }: Call['body']): Person => ({
  ...blankPerson(id),
  firstName: line['firstName'] ?? '',
  lastName: line['lastName'] ?? '',
  secondSurname: line['secondSurname'] || null,
  email: line['email'] || placeholderEmail,
  birthdate: birthdateOf(line['birthdate'] ?? ''),
  type: parties.includes(role) ? role : 'NOR',
  cif: line['cif'] ? [line['cif']] : [],
  // `dataPrivacyAll` is the consent to a public profile, while `dataPrivacy` marks a private one.
  dataPrivacy: dataPrivacyAll !== true,
});

function enrol({ club, body: { role } }: Call, person: Person, line: ImportLine, team: Team | undefined): void {
  const roster = rosters[role];
  // With a roster and a team, joinTeam takes over. Otherwise PLA, COA, COO and MEM are given as
  // roles, and the rest become FAN.
  if (roster && team) joinTeam(person, roster, team);
  else giveRole(person, roster || role === 'MEM' ? role : 'FAN', club.id);
  // CLI, PRO and PEF got FAN just above and lose it again here.
  if (person.type !== 'NOR') dropRole(person, 'FAN', club.id);

  const part = clubPart(person, club.id);
  part.member = role === 'MEM';
  for (const field of clubFields) part[field] = line[field] ?? '';
  const { number, fiscalDay, fiscalMonth, code } = line;
  if (number && role === 'MEM') part.memberNumber = number;
  // Relies on the joinTeam call above for the playerIn entry of this team.
  if (number && role === 'PLA' && team) person.playerIn[team.id].number = Number(number);
  if (role === 'PEF') {
    db.fiscalData[person.id] = { fiscalDay: Number(fiscalDay), fiscalMonth: Number(fiscalMonth), code: code ?? '' };
  }
  db.people.push(person);
}

post('/clubs/:club/registrationcsv', mayImport, (call) => {
  const { club, body } = call;
  const { lines, errorFormat } = readImport(body.csv);
  if (errorFormat) return { errorFormat };
  const isTeam = (team: Team) => team.id === String(body.teamId) && placementOf(team, club.id);
  // Looked up before the loop, so an unknown team refuses the import before anybody is created.
  const team = body.teamId === undefined ? undefined : findOr404(db.teams, isTeam, 'ETEAMNOTEXISTS');

  // The identity and each cif value go into one set, so a match in one of them is enough to reject
  // a line.
  const known = new Set(peopleOf(club.id).flatMap((person) => [identityOf(person), ...person.cif]));
  const usernames = new Set(db.people.map(({ username }) => username));
  // Failed lines use up no id: if the first is 1030 and the second of three lines fails, the good
  // ones get 1030 and 1031.
  const firstId = Number(nextId(db.people));
  const usersCorrect: unknown[] = [];
  const failed: unknown[] = [];
  for (const line of lines) {
    const person = personOf(String(firstId + usersCorrect.length), line, body);
    const keys = [identityOf(person), ...person.cif];
    const isKnown = keys.some((key) => known.has(key));
    const error = faultOf(line, person.type !== 'NOR') ?? (isKnown && 'Ya existe en el club');
    if (error) {
      failed.push({ userAct: line, error, csv: line });
      continue;
    }
    // Makes a later line of the same file fail if it repeats this person.
    for (const key of keys) known.add(key);
    person.username = freeUsername(person, usernames);
    enrol(call, person, line, team);
    usersCorrect.push(userRecord(person, club.id, ['club', 'cif', 'type']));
  }
  return { usersCorrect, ...(failed.length > 0 && { failed }) };
});

get('/assets/downloads/import_users.xlsx', anyone, async () => {
  const names = [...personFields, ...clubFields];
  const columns = names.map(() => ({ width: 22 }));
  const file = await writeExcelFile([names], { sheet: 'Usuarios', columns }).toBuffer();
  return new FileAnswer('application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', file);
});
