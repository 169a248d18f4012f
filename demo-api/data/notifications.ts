/*
 * Fills the inbox of each person from records that already exist, such as posts, games, messages
 * and requests. A first pass goes through each person and each club in which they hold a role, and
 * derives what fits their roles and teams. A second part adds fixed entries for a few demo
 * accounts. Both go through `notify`, which numbers the entry, dates it and settles its state from
 * its age in hours.
 */
import { addDays, dayOf, occurrenceId } from './calendars.ts';
import type { DemoClub } from './clubs.ts';
import { hoursBefore } from './dates.ts';
import type { Game } from './games.ts';
import type { SentNotification } from './messages.ts';
import type { Publication } from './news.ts';
import type { Person } from './people.ts';
import { randomFrom } from './random.ts';
import type { Inscription, InscriptionRequest } from './registrations.ts';
import type { RoleRequest } from './role-requests.ts';

export interface InAppNotification {
  id: string;
  clubId: string;
  userId: string;
  notificationType: 'NTF' | 'TSK';
  schemaType: string;
  parameters: Record<string, string>;
  taskResource: string;
  date: string;
  /**
   * Null if the entry leads nowhere.
   */
  url: string | null;
  read: boolean;
  interacted: boolean;
  done: boolean;
}

interface Sources {
  clubs: DemoClub[];
  people: Person[];
  games: Game[];
  publications: Publication[];
  sentNotifications: SentNotification[];
  inscriptions: Inscription[];
  inscriptionRequests: InscriptionRequest[];
  roleRequests: RoleRequest[];
}

export function createNotifications(today: Date, sources: Sources) {
  const { clubs, people, games, publications, sentNotifications, inscriptions, inscriptionRequests } = sources;
  const random = randomFrom(79);
  const ago = hoursBefore(today, random);

  const notifications: InAppNotification[] = [];
  // Appends one entry. The address is built from the club's own address and its first language,
  // and a null path gives a null url.
  const notify = (
    userId: string,
    clubId: string,
    [notificationType, schemaType]: [InAppNotification['notificationType'], string],
    hours: number,
    taskResource: string,
    path: string | null,
    parameters: Record<string, string> = {},
  ) => {
    // After 72 hours an entry counts as dealt with: a notification (NTF) becomes read and a task
    // (TSK) done. Newer entries are never read, done or interacted with.
    const old = hours > 72;
    const { record, languages } = clubs.find(({ id }) => id === clubId)!;
    const language = languages[0].language.code.toLowerCase();
    notifications.push({
      id: String(1501 + notifications.length),
      clubId,
      userId,
      notificationType,
      schemaType,
      parameters,
      taskResource,
      date: ago(hours),
      url: path && `${record.clubUrl}/${language}${path}`,
      read: old && notificationType === 'NTF',
      interacted: old && random.chance(0.6),
      done: old && notificationType === 'TSK',
    });
  };
  for (const person of people) {
    // A person with roles in two clubs goes through this once for each club, and gets separate
    // entries.
    for (const { id: clubId } of clubs.filter((club) => person.roles.some((role) => role.clubId === club.id))) {
      const held = person.roles.filter((role) => role.clubId === clubId);
      const teamIds = held.flatMap(({ teamRole }) => teamRole.map(({ teamId }) => teamId));
      const posts = publications.filter((post) => post.clubId === clubId && post.active && !post.isPrivate);
      // Looks at the last four posts in list order and skips those whose place has the same parity
      // as the person's id. With four posts, an even id gets places 1 and 3, an odd id places 0
      // and 2.
      for (const [place, post] of posts.slice(-4).entries()) {
        const hours = (today.getTime() - new Date(post.date).getTime()) / 3_600_000;
        if (place % 2 === Number(person.id) % 2) continue;
        notify(
          person.id,
          clubId,
          ['NTF', 'PUB'],
          hours,
          `${post.languageId}_${post.id}`,
          `/publication/${post.publicationMasterId}`,
        );
      }
      const message = sentNotifications.find((sent) => sent.clubId === clubId);
      // Only the first message found for the club is considered, and only its recipients get an
      // entry.
      if (message?.users.includes(person.id)) notify(person.id, clubId, ['NTF', 'MSG'], 30, message.id, null);
      // `filter` returns a new array, so sorting it leaves the order of `games` alone. The first
      // pending game is then the next one, and the last finished game the latest.
      const theirs = games
        .filter(({ localTeamId, visitorTeamId }) => teamIds.includes(localTeamId) || teamIds.includes(visitorTeamId))
        .sort((a, b) => a.date.localeCompare(b.date));
      const next = theirs.find(({ status }) => status === 'pending');
      const last = theirs.findLast(({ status }) => status === 'finished');
      if (next) notify(person.id, clubId, ['NTF', 'NXGM'], 7, next.id, `/games/${next.id}`, { date: next.date });
      if (last) notify(person.id, clubId, ['NTF', 'EGM'], 100, last.id, `/games/${last.id}`, { date: last.date });
      // Both tasks are younger than 72 hours, so coaches always see them open.
      if (held.some(({ code }) => code === 'COA')) {
        if (next) notify(person.id, clubId, ['TSK', 'SUM'], 9, next.id, `/games/${next.id}`, { gameId: next.id });
        if (last) notify(person.id, clubId, ['TSK', 'AGM'], 40, last.id, `/games/${last.id}`);
      }
      if (held.some(({ code }) => code === 'ADM')) {
        for (const request of inscriptionRequests.filter(({ status }) => status === 2)) {
          // A request names only its inscription, so the club has to be looked up there. The
          // inscription must exist.
          if (inscriptions.find(({ id }) => id === request.inscriptionId)!.clubId !== clubId) continue;
          const hours = (today.getTime() - new Date(request.createdAt).getTime()) / 3_600_000;
          notify(person.id, clubId, ['TSK', 'REG'], hours, request.id, '/admin/registrations/list');
        }
      }
    }
  }

  // One player has a long inbox with most kinds, and the staff have the remaining kinds of task.
  const idOf = (username: string) => people.find((person) => person.username === username)!.id;
  const [player, coach] = [idOf('pla1'), idOf('coa1')];
  // Finished games of team 11, at home or away, in the order of `games`.
  const played = games.filter(
    (game) => game.status === 'finished' && [game.localTeamId, game.visitorTeamId].includes('11'),
  );
  const post = publications.find(({ clubId, active, isPrivate }) => clubId === '1' && active && !isPrivate)!;
  notify(player, '1', ['NTF', 'MSG'], 2, '952', '/club/contact?q=año');
  notify(player, '1', ['NTF', 'NGM'], 4, '999999', '/games', { date: today.toISOString() });
  notify(player, '1', ['NTF', 'CTRN'], 50, '11', null, { eventDate: ago(40) });
  notify(player, '1', ['NTF', 'ACH'], 80, 'P1C', null);
  notify(player, '1', ['NTF', 'PTM'], 120, post.id, `/publication/${post.publicationMasterId}`);
  const trainingDay = addDays(dayOf(today), -8);
  const trainingId = occurrenceId('e1', trainingDay);
  notify(player, '1', ['NTF', 'FTRN'], 130, trainingId, null, {
    trainingId,
    teamId: '11',
    eventDate: `${trainingDay}T18:00:00.000Z`,
  });
  // Falls back to the first game of all if team 11 has not finished one yet.
  const { id: gameId } = played.at(-1) ?? games[0];
  notify(player, '1', ['NTF', 'CSUM'], 135, gameId, `/games/${gameId}`, { gameId, teamId: '11' });
  notify(player, '1', ['NTF', 'SUM'], 140, gameId, `/games/${gameId}`, { gameId, teamId: '11' });
  // Tops the inbox up to 23 entries, whatever the first pass gave the player. Kinds and games
  // repeat in turn, each 30 hours older than the one before: index 3 is EDGM again, at 240 hours.
  // Without finished games the index is NaN, the lookup gives undefined and the first game is
  // used.
  for (let index = 0; notifications.filter(({ userId }) => userId === player).length < 23; index++) {
    const { id, date } = played[index % played.length] ?? games[0];
    notify(player, '1', ['NTF', ['EDGM', 'NGM', 'EGM'][index % 3]], 150 + index * 30, id, `/games/${id}`, { date });
  }
  const yesterday = addDays(dayOf(today), -1);
  const missingSheet = `/team/11/attendance/${occurrenceId('e1', yesterday)}/create`;
  // Measured from 20:00 UTC: at 10:00 UTC on the following day this is 14, well below 72, so the
  // task is still open.
  const hoursSince = (today.getTime() - Date.parse(`${yesterday}T20:00:00Z`)) / 3_600_000;
  notify(coach, '1', ['TSK', 'TRN'], hoursSince, '11', missingSheet, { teamName: 'Sénior femenino' });
  // At 90 hours these tasks are past the limit in `notify`, so they are created as done.
  for (const { id, clubId, requestedRole } of sources.roleRequests.filter((request) => request.clubId === '1')) {
    notify(idOf('adm1'), clubId, ['TSK', `R${requestedRole}`], 90, id, '/admin/users/requests');
  }

  return { notifications };
}
