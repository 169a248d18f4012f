import type { Person } from './people.ts';

/** Someone asks the club to be verified as a player, or as the guardian of one. */
export interface RoleRequest {
  id: string;
  clubId: string;
  userId: string;
  requestedRole: 'TUT' | 'PLA';
  data: {
    userId?: string[];
    firstName?: string;
    lastName?: string;
    secondSurname?: string;
    birthdate?: string;
    teamId?: string;
    /** A player of that team whom the applicant may be. */
    linkId?: string;
  };
}

export function createRoleRequests(today: Date, { people }: { people: Person[] }) {
  const find = (name: string) => people.find(({ username }) => username === name)!;
  const roleRequests: RoleRequest[] = [];
  const ask = (username: string, requestedRole: RoleRequest['requestedRole'], data: RoleRequest['data']) =>
    roleRequests.push({
      id: String(roleRequests.length + 1),
      clubId: '1',
      userId: find(username).id,
      requestedRole,
      data,
    });
  /** Describes the first of the coincident people. */
  const about = (...usernames: string[]) => {
    const { firstName, lastName, birthdate } = find(usernames[0]);
    return { userId: usernames.map((name) => find(name).id), firstName, lastName, birthdate: birthdate! };
  };

  ask('rosa_mora', 'TUT', about('hugo_aparisi', 'hugo_aparisi_web'));
  ask('julian_marin', 'TUT', about('joel_marin'));
  ask('elisa_boix', 'TUT', { firstName: 'Nil', lastName: 'Boix', birthdate: `${today.getUTCFullYear() - 9}-04-12` });
  ask('vicente_ibanez', 'TUT', about('pilar_ibanez'));
  ask('noelia_puig', 'PLA', { teamId: '11' });

  // The club had registered this player before he opened an account of his own.
  const registered = people.find(({ playerIn, lastLogin }) => playerIn['16'] && !lastLogin)!;
  const { firstName, lastName, birthdate } = find('dario_cano');
  Object.assign(registered, { firstName, lastName, secondSurname: null, birthdate, username: 'dario_cano_club' });
  registered.playerIn['16'].sportsName = null;
  ask('dario_cano', 'PLA', { teamId: '16', linkId: registered.id });
  return { roleRequests };
}
