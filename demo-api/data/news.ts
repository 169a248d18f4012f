/*
 * Builds the news of the clubs: publications with their images, comments and categories. Written
 * posts and game reports are merged, sorted from oldest to newest and passed one by one to `add`,
 * which writes one publication for each language and comments for the first language only. A run
 * of weekly result posts for club 2 follows. Ids come from the current length of each list, so the
 * order of the calls decides them. Likes and comments come from a crowd worked out once for each
 * club.
 */
import type { SceneName } from '../pictures/scene.ts';
import type { DemoClub } from './clubs.ts';
import { clubPosts } from './posts.ts';
import type { Post } from './posts.ts';
import type { Person } from './people.ts';
import { randomFrom } from './random.ts';
import { gameReports } from './reports.ts';
import type { SportRecords } from './reports.ts';

/**
 * One picture of a post. The language versions of the post all refer to the same record by its id.
 */
export interface PublicationImage {
  id: string;
  clubId: string;
  scene: SceneName;
  sportId: string;
  words: string;
}

/** A tag: what a post is about. */
export interface PublicationLabel {
  id: string;
  kind: 'game' | 'team' | 'category';
  /** The id of the game, team or category. */
  of: string;
}

export interface PublicationComment {
  id: string;
  publicationId: string;
  /**
   * The id '0' stands for an author who has left, so a lookup among the people may find nobody.
   */
  userId: string;
  text: string;
  date: string;
  /**
   * True for a reported comment, which can still be active.
   */
  informed: boolean;
  active: boolean;
}

/** One language version of a post; the versions share their master. */
export interface Publication {
  id: string;
  publicationMasterId: string;
  clubId: string;
  /** Posts by the club itself have no author. */
  userId: string | null;
  date: string;
  isSet: boolean;
  isPrivate: boolean;
  active: boolean;
  informed: boolean;
  /** Null if the post is shown in every language. */
  languageId: string | null;
  title: string;
  /**
   * Null in the weekly result posts, which consist of a title alone.
   */
  text: string | null;
  /**
   * Ids of `PublicationImage` records.
   */
  images: string[];
  video: { type: 'youtube' | 'vimeo' | 'facebook' | 'twitch'; code: string } | null;
  labels: PublicationLabel[];
  /**
   * Ids of the people who like this version, without duplicates. Each language version has its own
   * list.
   */
  likes: string[];
}

/** Texts by language code. */
export interface CategoryText {
  name: string;
  description: string;
  lastSlug: string;
}
export interface PublicationCategory {
  id: string;
  clubId: string;
  parentId: string | null;
  active: boolean;
  texts: Record<string, CategoryText>;
}

/**
 * Takes the club from the first character of the id, so '101' belongs to club '1'; this holds only
 * while club ids have one character. A text without a description gets an empty one.
 */
const category = (
  id: string,
  parentId: string | null,
  texts: Record<string, [name: string, lastSlug: string, description?: string]>,
  active = true,
): PublicationCategory => ({
  id,
  clubId: id.charAt(0),
  parentId,
  active,
  texts: Object.fromEntries(
    Object.entries(texts).map(([code, [name, lastSlug, description = '']]) => [code, { name, lastSlug, description }]),
  ),
});

/**
 * Builds new objects on every call, so a change to one result does not reach the next. A parent is
 * named by its id, and a child has the same first digit as its parent.
 */
const categories = (): PublicationCategory[] => [
  category('101', null, {
    ES: ['Crónicas', 'cronicas', 'Lo que pasó en la pista, partido a partido'],
    EN: ['Match reports', 'match-reports', 'What happened on court, game by game'],
    CA: ['Cròniques', 'croniques'],
  }),
  category('102', '101', { ES: ['Baloncesto', 'cronicas-baloncesto'], EN: ['Basketball', 'basketball-reports'] }),
  category('103', '101', { ES: ['Fútbol sala', 'cronicas-futbol-sala'], EN: ['Futsal', 'futsal-reports'] }),
  category('104', null, {
    ES: ['Club', 'club', 'Avisos, socios y vida del club'],
    EN: ['Club news', 'club-news'],
    CA: ['Club', 'noticies-club'],
  }),
  category('105', '104', { ES: ['Socios', 'socios', 'Ventajas y citas para socios'], EN: ['Members', 'members'] }),
  category('106', null, { ES: ['Cantera', 'cantera', 'De los alevines a los júniors'], EN: ['Youth teams', 'youth'] }),
  category('107', null, {
    ES: ['Entrevistas', 'entrevistas', 'Cara a cara con nuestra gente'],
    EN: ['Interviews', 'interviews'],
  }),
  category('108', null, { ES: ['Archivo', 'archivo', 'Noticias de otras temporadas'] }, false),
  category('201', null, { CA: ['Cròniques', 'croniques', 'Els partits de la Unió'], ES: ['Crónicas', 'cronicas'] }),
  category('202', null, { CA: ['La Unió', 'la-unio', 'Vida de club'], ES: ['La Unió', 'la-unio-es'] }),
  category('203', null, { CA: ['Planter', 'planter'], ES: ['Cantera', 'cantera'] }),
  category('301', null, { ES: ['Competición', 'competicion', 'Calendarios, sorteos y resoluciones'] }),
  category('302', null, { ES: ['Formación', 'formacion', 'Cursos de entrenadores y árbitros'] }),
];

/**
 * The order matters: a post with a set number of comments takes that many from the start of its
 * list. The list is also the upper limit, so a Catalan post cannot get more than seven.
 */
const remarks: Record<string, string[]> = {
  es: [
    '¡Qué partidazo! El pabellón se vino abajo.',
    'Enhorabuena a todo el equipo 👏',
    'Allí estaremos, como siempre.',
    '¿Sabéis si se puede aparcar dentro?',
    'Orgullo de club.',
    'Mi hija no habla de otra cosa desde el domingo.',
    'Gracias a quienes lo hacéis posible cada semana.',
    'A por el siguiente. ¡Vamos, Valmarín!',
    '¿Hay que apuntarse o basta con ir?',
    'Las fotos son una maravilla.',
    'Ese último cuarto fue para enmarcar.',
    'Se nota el trabajo. Muy bien todos.',
    'Yo puedo llevar a cuatro en el coche, si alguien lo necesita.',
    '¡Grandes!',
  ],
  ca: [
    'Quin partidàs! Enhorabona a tothom.',
    'Allà hi serem, plogui o nevi.',
    'Força, Unió!',
    'Gràcies a la gent que hi posa hores cada setmana.',
    'Algú baixa en cotxe des de la plaça?',
    'Les fotos són boníssimes.',
    'A pel següent!',
  ],
};

export function createNews(
  today: Date,
  { people, clubs, ...sport }: SportRecords & { people: Person[]; clubs: DemoClub[] },
) {
  // The random choices of this function share this one source, so an extra draw in the middle
  // changes what later posts receive.
  const random = randomFrom(31);
  const publications: Publication[] = [];
  const publicationImages: PublicationImage[] = [];
  const publicationComments: PublicationComment[] = [];
  // Compares calendar years only: in 2025 everyone born in 2008 or earlier passes, whether or not
  // their birthday has come. People without a birth date do not pass.
  const isGrown = ({ birthdate }: Person) => !!birthdate && today.getFullYear() - Number(birthdate.slice(0, 4)) > 16;
  /** These people of each club like and comment. */
  const crowds = new Map(
    clubs.map(({ id }) => [
      id,
      people.filter(
        (person) => !person.dataPrivacy && isGrown(person) && person.roles.some(({ clubId }) => clubId === id),
      ),
    ]),
  );
  // Makes `count` draws and drops repeats, so the result can be shorter than `count`. The exponent
  // favours the start of the list: a draw of 0.5 becomes about 0.41 and picks index 40 of 100. The
  // list must not be empty, or the result would hold undefined.
  const some = <T>(list: T[], count: number) => [
    ...new Set(Array.from({ length: count }, () => list[Math.floor(random.next() ** 1.3 * list.length)])),
  ];
  // Returns ids with the earliest game first. A game counts if either side is a team of the club
  // that belongs to a section; `add` then takes as many as the post asks for.
  const nextGames = (clubId: string) =>
    sport.games
      .filter(({ status, date }) => status === 'pending' && Date.parse(date) > today.getTime())
      .filter(({ localTeamId, visitorTeamId }) =>
        sport.teams.some(
          (team) => team.clubId === clubId && team.sectionId && [localTeamId, visitorTeamId].includes(team.id),
        ),
      )
      .sort((a, b) => a.date.localeCompare(b.date))
      .map(({ id }) => id);

  // Each language code in the post must be among the languages of the club, unless the post is for
  // any language, because the lookup of the language id has no fallback.
  const add = (clubId: string, post: Post) => {
    const { languages, record } = clubs.find(({ id }) => id === clubId)!;
    const crowd = crowds.get(clubId)!;
    const date = new Date(today.getTime() - post.hoursAgo * 3_600_000);
    // Moves older posts to daytime hours.
    if (post.hoursAgo > 36 && !post.games)
      date.setHours(9 + (publications.length % 11), (publications.length * 7) % 60);
    // Read before the versions are pushed, so all versions share it. A post in two languages moves
    // the count by two: after master 7001 comes 7003.
    const masterId = String(7001 + publications.length);
    // A post without a known section takes the sport of the first section, so the club needs at
    // least one.
    const sportId = record.section.find(({ id }) => id === post.section)?.sportId ?? record.section[0].sportId;
    // An image is either a scene name alone or a pair of scene and words. The records are made
    // once, outside the loop over the languages.
    const images = (post.images ?? []).map((image) => {
      const [scene, words = ''] = (typeof image === 'string' ? [image] : image) as [SceneName, string?];
      const id = String(4001 + publicationImages.length);
      publicationImages.push({ id, clubId, scene, sportId, words });
      return id;
    });
    const versions = Object.entries(post.texts);
    for (const [code, [title, text]] of versions) {
      const id = String(8001 + publications.length);
      // The first language in the texts is the main version. It draws more likes than the
      // translations and is the one that receives comments.
      const main = code === versions[0][0];
      const label = (kind: PublicationLabel['kind']) => (of: string, place: number) => ({
        id: `${id}${kind.length}${place}`,
        kind,
        of,
      });
      publications.push({
        id,
        publicationMasterId: masterId,
        clubId,
        userId: post.author ?? null,
        date: date.toISOString(),
        isSet: !!post.pinned,
        isPrivate: !!post.private,
        active: !post.hidden,
        informed: !!post.reported,
        languageId: post.anyLanguage ? null : languages.find(({ languageCode }) => languageCode === code)!.id,
        title,
        text,
        images,
        video: typeof post.video === 'string' ? { type: 'youtube', code: post.video } : (post.video ?? null),
        labels: [
          ...[...(post.games ?? []), ...nextGames(clubId).slice(0, post.nextGames ?? 0)].map(label('game')),
          ...(post.teams ?? []).map(label('team')),
          ...(post.categories ?? []).map(label('category')),
        ],
        likes: some(crowd, main ? random.whole(2, 42) : random.whole(0, 5)).map((person) => person.id),
      });
      if (!main) continue;
      const said = remarks[clubId === '2' ? 'ca' : 'es'];
      const texts = post.comments ? said.slice(0, post.comments) : some(said, post.quiet ? 0 : random.whole(0, 8));
      // Comments are dated in the hours after the post, and never in the future.
      const span = Math.min(post.hoursAgo, 60) * 3_600_000;
      // Each remark falls in its own slice of the span, which keeps them in order. With a span of
      // 60 hours and two remarks the slices are 20 hours long: the first lands in hours 0 to 20,
      // the second in hours 20 to 40.
      texts.forEach((remark, place) => {
        publicationComments.push({
          id: String(6001 + publicationComments.length),
          publicationId: id,
          userId: random.pick(crowd).id,
          text: remark,
          date: new Date(date.getTime() + (span * (place + random.next())) / (texts.length + 1)).toISOString(),
          // A post with a set number of comments shows them all.
          informed: !post.comments && publicationComments.length % 37 === 20,
          active: true,
        });
      });
    }
  };

  const written = Object.entries(clubPosts).flatMap(([clubId, list]) => list.map((post) => [clubId, post] as const));
  // The largest `hoursAgo` goes first, so ids rise as the posts get newer. The weekly posts added
  // below are outside this order.
  const posts = [...written, ...gameReports(today, sport)].sort((a, b) => b[1].hoursAgo - a[1].hoursAgo);
  for (const [clubId, post] of posts) add(clubId, post);
  // The second club posts its results every Monday, and keeps them for years.
  for (let weeks = 6; weeks < 116; weeks++) {
    // `(getDay() + 6) % 7` counts the days since Monday: 0 on a Monday, 2 on a Wednesday, 6 on a
    // Sunday. On a Wednesday the first round gives (42 + 2) * 24 = 1056 hours, which is a Monday
    // six weeks back.
    const hoursAgo = (weeks * 7 + ((today.getDay() + 6) % 7)) * 24;
    const day = new Date(today.getTime() - hoursAgo * 3_600_000);
    const title = `Tots els resultats, ${day.toLocaleDateString('ca', { dateStyle: 'long' })}`;
    add('2', { hoursAgo, texts: { CA: [title, null] }, categories: ['201'], quiet: true });
  }
  // Among the reported comments one is hidden already, and the author of another has left.
  const [left, hidden] = publicationComments.filter(({ informed }) => informed).slice(-2);
  left.userId = '0';
  hidden.active = false;

  return { publications, publicationImages, publicationComments, publicationCategories: categories() };
}
