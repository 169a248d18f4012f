/*
 * Checks how a sent record becomes a row and how team ids are grouped, including ids without a
 * team and content that is not usable JSON.
 */
import type { SentNotification } from '@core/records';
import { sentRow, teamsBySeason } from './sent-row';
import type { ClubTeams } from './sent-row';

const entry = (id: string, title: string, sectionId: string | null) => ({ sectionId, team: { id, season: { title } } });
const club = {
  sections: [{ id: '1', name: 'Baloncesto' }],
  teams: [entry('a', '26', '1'), entry('b', '25', null), entry('c', '26', '1')],
  nameOf: ({ id }: { id: string }) => id.toUpperCase(),
} as unknown as ClubTeams;
const typeNames = { MSG: 'Grupo', PUB: 'Noticia', ALL: 'Todos' };
/**
 * Leaves out channels, mailUsers and read, so each test also passes through the defaults for
 * missing lists.
 */
const sent = (data: string) =>
  ({ type: 'MSG', data, users: ['1', '2'], pushUsers: ['1'], numUsersPush: 6 }) as SentNotification;

// 6 pushes less 1 push user leaves 5 anonymous phones; with 2 users that makes 7.
it('counts phones without a user', () => expect(sentRow(sent('{}'), typeNames).receivers).toBe(7));

it('groups the teams that still exist', () => {
  expect(teamsBySeason(['a', 'gone', 'b', 'c'], club)).toEqual([
    { season: '26', sections: [{ section: 'Baloncesto', teams: ['A', 'C'] }] },
    { season: '25', sections: [{ section: '', teams: ['B'] }] },
  ]);
});

// 'null' parses and spreads to an empty object, while the other two make JSON.parse throw.
it.each(['{broken', 'null', ''])('lists a record whose content is %j', (data) => {
  expect(sentRow(sent(data), typeNames)).toMatchObject({ subject: '', data: {} });
});
