/*
 * Works out achievements and a points ranking from publications, comments and likes at each
 * request; no progress is stored. A fixed table crosses the kinds of activity with the levels,
 * `deeds` collects a person's dates for each kind, and the records and points come from comparing
 * the number of dates with each level. The activity code joins the two sides: a kind added to the
 * table also needs a list in `deeds`, or reading its length fails.
 */
import { anyone, get } from '../core/api.ts';
import { notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { DemoClub, Person } from '../core/store.ts';
import type { PublicationLabel } from '../data/news.ts';
import { briefUser, findPerson, peopleOf } from '../domain/people.ts';

/** The kinds of achievement, each with its code and the names of its first and later levels. */
const activities: [code: string, first: string, many: string, firstText: string, manyText: string][] = [
  [
    'C',
    'Primer comentario',
    '# comentarios',
    'Has comentado por primera vez en una publicación.',
    'Has publicado ya # comentarios.',
  ],
  [
    'CO',
    'Primera respuesta',
    '# respuestas',
    'Alguien ha comentado una publicación tuya.',
    'Tus publicaciones suman # comentarios.',
  ],
  [
    'CT',
    'Primera categoría',
    '# categorías',
    'Has etiquetado una categoría por primera vez.',
    'Has publicado # veces con una categoría.',
  ],
  [
    'GAT',
    'Primera crónica',
    '# crónicas',
    'Has contado un partido ya terminado.',
    'Has escrito # crónicas de partidos.',
  ],
  [
    'GBT',
    'Primera previa',
    '# previas',
    'Has anunciado un partido antes de que empezara.',
    'Has escrito # previas de partidos.',
  ],
  ['L', 'Primer me gusta', '# me gusta', 'Te ha gustado una publicación por primera vez.', 'Has dado # me gusta.'],
  [
    'LO',
    'Primer aplauso',
    '# aplausos',
    'A alguien le ha gustado una publicación tuya.',
    'Tus publicaciones han recibido # me gusta.',
  ],
  ['P', 'Primera publicación', '# publicaciones', 'Has publicado por primera vez.', 'Has escrito ya # publicaciones.'],
  [
    'PF',
    'Primera exclusiva',
    '# exclusivas',
    'Has sido la primera persona en contar un partido.',
    'Has contado # partidos antes que nadie.',
  ],
  ['PH', 'Primera foto', '# fotos', 'Has publicado con una foto por primera vez.', 'Has publicado # veces con fotos.'],
  [
    'TT',
    'Primer equipo',
    '# equipos',
    'Has etiquetado un equipo por primera vez.',
    'Has publicado # veces sobre un equipo.',
  ],
];
/**
 * Must stay ascending, because a level's position sets its points: 10 for the first, 20 for the
 * second, up to 60. Six actions of one kind reach levels 1 and 5 and earn 30. Ids depend on the
 * position too, so a level inserted in the middle renumbers those after it.
 */
const steps = [1, 5, 10, 25, 50, 100];

/**
 * Ids run through all kinds of one level before the next level starts. With eleven kinds, the
 * third kind (CT) at the second level gets 1 * 11 + 2 + 1 = 14, the code P5CT and the name '5
 * categorías'.
 */
const achievements = steps.flatMap((total, step) =>
  activities.map(([activity, first, many, firstText, manyText], index) => ({
    id: String(step * activities.length + index + 1),
    name: total === 1 ? first : many.replace('#', String(total)),
    description: total === 1 ? firstText : manyText.replace('#', String(total)),
    code: `P${total}${activity}`,
    activity,
    total,
  })),
);

/** Returns the dates of the person's qualifying actions, oldest first. */
function deeds(person: Person, club: DemoClub): Record<string, string[]> {
  const posts = db.publications.filter(({ clubId }) => clubId === club.id);
  const own = posts.filter(({ userId }) => userId === person.id);
  const ids = new Set(own.map(({ id }) => id));
  const ofClub = new Set(posts.map(({ id }) => id));
  const has = (kind: PublicationLabel['kind']) =>
    own.filter(({ labels }) => labels.some((label) => label.kind === kind));
  // The comparison with the game's date is made first and its result is then matched with
  // `earlier`. A post dated exactly at the game's date therefore counts as GAT, not GBT. The label
  // must name a stored game, or this throws.
  const aboutGame = (earlier: boolean) =>
    own.filter(({ date, labels }) =>
      labels.some(({ kind, of }) => kind === 'game' && date < db.games.find(({ id }) => id === of)!.date === earlier),
    );
  // Uses `byDate` before its declaration, which works because the function is first called further
  // down, when `lists` is built. The filter makes a new array, so sorting leaves `posts` alone; on
  // equal dates the post stored first wins.
  const firstAbout = (game: string) =>
    posts.filter(({ labels }) => labels.some(({ kind, of }) => kind === 'game' && of === game)).sort(byDate)[0];
  const byDate = (a: { date: string }, b: { date: string }) => a.date.localeCompare(b.date);
  // Each entry stands for one action, so lengths are the counts. Likes carry no date of their own
  // and borrow that of the post. In LO a post appears once for each like, so two posts with 3 and
  // 2 likes give 5 entries.
  const lists: Record<string, { date: string }[]> = {
    C: db.publicationComments.filter(({ userId, publicationId }) => userId === person.id && ofClub.has(publicationId)),
    CO: db.publicationComments.filter(({ userId, publicationId }) => userId !== person.id && ids.has(publicationId)),
    CT: has('category'),
    GAT: aboutGame(false),
    GBT: aboutGame(true),
    L: posts.filter(({ likes }) => likes.includes(person.id)),
    LO: own.flatMap((post) => post.likes.map(() => post)),
    P: own,
    PF: has('game').filter((post) => post.labels.some(({ kind, of }) => kind === 'game' && firstAbout(of) === post)),
    PH: own.filter(({ images }) => images.length),
    TT: has('team'),
  };
  // Sorts copies, since P holds the `own` array itself. The ascending order matters: the date at
  // index `total - 1` is later read as the day on which that level was reached.
  return Object.fromEntries(
    Object.entries(lists).map(([code, list]) => [code, list.toSorted(byDate).map(({ date }) => date)]),
  );
}

/** Ten points for the first achievement of a kind, more for each further one. */
const pointsOf = (done: Record<string, string[]>) =>
  achievements
    .filter(({ activity, total }) => done[activity].length >= total)
    .reduce((sum, { total }) => sum + 10 * (steps.indexOf(total) + 1), 0);

const personIn = (params: Record<string, string>): Person => {
  const person = findPerson(params['user']);
  if (!person) throw notFound('EUSERNOTEXISTS');
  return person;
};

const achievementRecords = (person: Person, club: DemoClub) => {
  const done = deeds(person, club);
  // With 7 dates, level 5 shows progress 5 and the fifth date as `complete`, and level 10 shows
  // progress 7 and null. Without any date the whole `userAchievement` is null.
  return achievements.map(({ activity, ...achievement }) => {
    const dates = done[activity];
    const { total } = achievement;
    const userAchievement = dates.length
      ? { progress: Math.min(dates.length, total), complete: dates[total - 1] ?? null }
      : null;
    return { ...achievement, userAchievement };
  });
};

// `complete=false` also keeps achievements not yet begun. The type is matched at the end of the
// code, after the level; no kind's code is the ending of another, so CO finds P1CO and P5CO but
// nothing from C.
get('/clubs/:club/users/:user/achievements', anyone, ({ club, params, query }) =>
  achievementRecords(personIn(params), club).filter(
    ({ code, userAchievement }) =>
      (!query['complete'] || String(!!userAchievement?.complete) === query['complete']) &&
      (!query['type'] || code.endsWith(query['type'])),
  ),
);
// Answers with a list of one, or an empty list for an unknown achievement id; only an unknown
// person gives not found.
get('/clubs/:club/users/:user/achievements/:achievement', anyone, ({ club, params }) =>
  achievementRecords(personIn(params), club).filter(({ id }) => id === params['achievement']),
);

get('/clubs/:club/user/achievements', anyone, ({ club, me, query }) => {
  // Who has written and liked nothing has no points. That is nearly everybody in a large club.
  const active = new Set([
    ...db.publications.flatMap(({ userId, likes }) => [userId, ...likes]),
    ...db.publicationComments.map(({ userId }) => userId),
  ]);
  // The set above skips the costly `deeds` for people who cannot score: receiving likes or
  // comments takes a post of one's own, so its author is in the set. Equal points keep the order
  // of `peopleOf` and still get different rankings.
  const ranked = peopleOf(club.id)
    .filter(({ id }) => active.has(id))
    .map((person) => ({ person, points: pointsOf(deeds(person, club)) }))
    .filter(({ points }) => points)
    .sort((a, b) => b.points - a.points)
    .map(({ person, points }, index) => ({
      ...{ id: `${club.id}${person.id}`, clubId: club.id, user: briefUser(person, me, club.id), points },
      ranking: index + 1,
    }));
  const asked = ranked.find(({ user }) => user.id === query['userId']);
  if (!query['limit']) {
    // A person without points is placed right after the last one ranked, so with 40 ranked people
    // the answer is 41.
    if (!asked) return { ranking: ranked.length + 1 };
    const { ranking, ...pointsInfo } = asked;
    return { pointsInfo, ranking };
  }
  // `first` holds the same objects as `ranked`, so `includes` can compare by identity. With a
  // limit of 3, an asked person ranked seventh comes as a fourth row that keeps ranking 7.
  const first = ranked.slice(0, Number(query['limit']));
  // The ranking also includes the caller's own position.
  return asked && !first.includes(asked) ? [...first, asked] : first;
});
