/*
 * Builds the fixed list of user groups for two clubs, picking most group members by role and
 * position from the people already created. One group instead names its users by id, and another
 * has none.
 */
import { membersOfClub } from './people.ts';
import type { Person } from './people.ts';

/** A group of a club's users. The list is in display order. */
export interface UserCategory {
  id: string;
  clubId: string;
  name: string;
  description: string | null;
  active: boolean;
  parentId: string | null;
  users: string[];
}

export function createUserCategories(_today: Date, { people }: { people: Person[] }) {
  // The range counts from 0 and leaves out `to`: 4 to 8 takes the fifth to the eighth holder. With
  // too few holders the list is shorter or empty, without an error.
  const holders = (clubId: string, code: string, from: number, to: number) =>
    membersOfClub(people, clubId)
      .filter(({ roles }) => roles.some((role) => role.code === code))
      .slice(from, to)
      .map(({ id }) => id);
  // `more` is spread last, so it overrides the defaults, as the last entry does to move to club 2.
  const category = (id: string, name: string, description: string | null, more: Partial<UserCategory>) => ({
    ...{ id, clubId: '1', name, description, active: true, parentId: null, users: [] },
    ...more,
  });
  const userCategories: UserCategory[] = [
    category('1', 'Voluntariado', 'Echan una mano los días de partido', { users: holders('1', 'MEM', 0, 5) }),
    // The first member of the bar is also in the parent category.
    category('2', 'Bar', 'Turnos del fin de semana', { parentId: '1', users: holders('1', 'MEM', 4, 8) }),
    category('3', 'Mesa de anotación', null, { parentId: '1', users: holders('1', 'TUT', 0, 3) }),
    category('4', 'Junta directiva', 'Mandato en curso', { users: ['1001', '1003', '1009'] }),
    category('5', 'Becas', 'Cuota reducida por el ayuntamiento', { active: false, users: holders('1', 'SUP', 2, 6) }),
    category('6', 'Viaje de fin de temporada', null, {}),
    category('7', 'Junta', null, { clubId: '2', users: holders('2', 'MEM', 0, 4) }),
  ];
  return { userCategories };
}
