/*
 * Registers the routes that create, edit, import and delete publications, remove their labels and
 * accept images. Checks come before the write to the shared `db`, so a refused request leaves the
 * stored posts as they were. Creation and editing share one reader for plain fields and another
 * for labels. The language versions of a post are separate entries joined by
 * `publicationMasterId`, which is why several routes gather a whole group before choosing one
 * entry.
 */
import { deployment } from '../../src/environments/deployment.ts';
import { del, post, put, Refusal, signedIn } from '../core/api.ts';
import type { Call, Right } from '../core/api.ts';
import { sendMail } from '../core/mail.ts';
import { listOf, nextId, notFound } from '../core/records.ts';
import { db, idSequence } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { keepFile } from '../core/uploads.ts';
import type { Publication, PublicationLabel } from '../data/news.ts';
import { findGame } from '../domain/games.ts';
import { permissionsIn } from '../domain/people.ts';
import { findTeam } from '../domain/teams.ts';
import { forbidden, isStaff, publicationRecord } from './publications.ts';

const longestTitle = 140;

const invalid = (code: string) => new Refusal(400, code);

/**
 * A person's own setting wins over the role's, even when it is false; the role decides only if the
 * personal one is null or undefined.
 */
const holdsPublish = (person: Person, clubId: string): boolean => {
  const { user, role } = permissionsIn(
    person,
    db.clubs.find(({ id }) => id === clubId),
  );
  return user.PUB ?? role.PUB;
};
const mayPublish: Right = (call) => {
  signedIn(call);
  if (!holdsPublish(call.me!, call.club.id)) throw forbidden();
};

/** Staff may edit any post. Other users may only edit their own, and need the publish permission. */
function checkAuthor(call: Call, { userId }: Publication): void {
  if (isStaff(call)) return;
  // A post made in the club's name has a null `userId`, which matches no caller, so it is refused
  // to everyone but staff.
  if (userId !== call.me!.id || !holdsPublish(call.me!, call.club.id)) throw forbidden();
}

/** Extracts the player's video code from the URL of a video page. */
function videoOf(link: string): Publication['video'] {
  // Text that is no URL becomes null instead of raising an exception; no site then matches and the
  // refusal below applies.
  const url = URL.canParse(link) ? new URL(link) : null;
  const type = (Object.keys(deployment.video.sites) as (keyof typeof deployment.video.sites)[]).find(
    (name) =>
      url?.hostname.replace(/^www\./, '') === new URL(deployment.video.sites[name]).hostname.replace(/^www\./, ''),
  );
  const last = url?.pathname.split('/').findLast(Boolean) ?? '';
  // These are functions so that only the matched site's rule runs, and a match implies that `url`
  // is not null. For twitch, `/videos/123` gives `video=v123`, while `/somebody` gives
  // `channel=somebody`.
  const code = {
    youtube: () => url!.searchParams.get('v'),
    vimeo: () => last,
    facebook: () => last,
    twitch: () => last && (url!.pathname.startsWith('/videos/') ? `video=v${last}` : `channel=${last}`),
  };
  const found = type && code[type]();
  // Covers both an unknown site and a known one whose URL holds no code, such as a youtube address
  // without `v`.
  if (!found) throw invalid('EINVALIDVIDEO');
  return { type, code: found };
}

/** Reads a publication's fields from a body. Omitted fields stay unchanged. */
function changesIn({ body }: Call): Partial<Publication> {
  const changes: Partial<Publication> = {};
  if (body.title !== undefined) {
    if (typeof body.title !== 'string' || body.title.length > longestTitle) throw invalid('EINVALIDTITLE');
    changes.title = body.title;
  }
  if (body.text !== undefined) changes.text = body.text || null;
  if (body.isPrivate !== undefined) changes.isPrivate = !!body.isPrivate;
  if (body.isSet !== undefined) changes.isSet = !!body.isSet;
  if (body.images !== undefined) changes.images = body.images.map(String);
  if (body.video) changes.video = videoOf(String(body.video));
  if (body.date !== undefined) {
    // Unreadable input yields an invalid Date, on which `toISOString` would throw, hence the check
    // in between. The stored ISO text in UTC lets the feed sort and compare dates as plain
    // strings.
    const date = new Date(body.date);
    if (Number.isNaN(date.getTime())) throw invalid('EINVALIDDATE');
    changes.date = date.toISOString();
  }
  return changes;
}

const lists = { games: 'game', teams: 'team', categories: 'category' } as const;

/** Returns the existing tags plus the new ones in the body. Tags are removed through their own endpoint. */
function withLabels({ body, club }: Call, former: PublicationLabel[]): PublicationLabel[] {
  // Working on a copy keeps the post's own labels untouched if a later id is refused.
  const all = [...former];
  // Label ids are numbered across all posts. The growing length of `all` keeps new ones distinct:
  // with a start of 50 and three former labels, the next two get 53 and 54.
  const start = Number(nextId(db.publications.flatMap(({ labels }) => labels)));
  for (const [key, kind] of Object.entries(lists)) {
    for (const of of new Set<string>((body[key] ?? []).map(String))) {
      if (kind === 'game') findGame(of);
      else if (kind === 'team') findTeam(of);
      else if (!db.publicationCategories.some(({ id, clubId }) => id === of && clubId === club.id))
        throw notFound('ECATEGORYNOTEXISTS');
      // The Set above drops repeats within the request; this skips labels the post already has,
      // which keep their id.
      if (all.some((label) => label.kind === kind && label.of === of)) continue;
      all.push({ id: String(start + all.length), kind, of });
    }
  }
  return all;
}

const versionsOf = ({ club }: Call, masterId: string): Publication[] =>
  db.publications.filter((entry) => entry.clubId === club.id && entry.publicationMasterId === masterId);

post('/new/clubs/:club/publications', mayPublish, (call) => {
  const { body, club, me } = call;
  if (body.asClub && !isStaff(call)) throw forbidden();
  // An omitted title passes `changesIn`, so creation needs its own check, which also refuses a
  // title of spaces.
  if (!String(body.title ?? '').trim()) throw invalid('EINVALIDTITLE');
  const languageId = String(body.languageId);
  if (!club.languages.some(({ id }) => id === languageId)) throw notFound('ELANGUAGENOTEXISTS');

  // Missing, null, empty and `-1` all mean a new post; `String` turns the first two into the words
  // listed here.
  const isTranslation = !['undefined', 'null', '', '-1'].includes(String(body.publicationMasterId));
  const versions = isTranslation ? versionsOf(call, String(body.publicationMasterId)) : [];
  if (isTranslation) {
    if (!versions.length) throw notFound('EPUBLICATIONNOTEXISTS');
    checkAuthor(call, versions[0]);
    // Keeps at most one version per language in a group, which lets the edit route select by
    // language.
    if (versions.some((version) => version.languageId === languageId)) throw new Refusal(409, 'EPUBLICATIONEXISTS');
  }

  // Master ids count as taken too: a group outlives its deleted first version, and reusing that id
  // would join a new post to it.
  const id = nextId(db.publications.flatMap((entry) => [entry.id, entry.publicationMasterId]));
  // The order of the spread matters. Values above it are defaults that the body may replace; those
  // below are fixed, so a post sent with `isSet: true` still starts unpinned and dated now.
  const publication: Publication = {
    id,
    publicationMasterId: versions[0]?.publicationMasterId ?? id,
    clubId: club.id,
    userId: body.asClub ? null : me!.id,
    isPrivate: false,
    active: true,
    informed: false,
    languageId,
    title: '',
    text: null,
    images: [],
    video: null,
    likes: [],
    ...changesIn(call),
    date: new Date().toISOString(),
    isSet: false,
    labels: withLabels(call, []),
  };
  db.publications.push(publication);
  if (body.emailNotification) {
    const name = club.record.editableName ?? club.record.name;
    const code = club.languages.find((language) => language.id === languageId)!.languageCode.toLowerCase();
    const link = `/${code}/publication/${publication.publicationMasterId}`;
    sendMail({ to: name, subject: publication.title, text: `Hay una nueva publicación en ${name}.`, link });
  }
  return publicationRecord(publication, call);
});

/** The path may name the post or one of its versions; the language in the body selects the version. */
put('/clubs/:club/publications/:publication', signedIn, (call) => {
  const { body, club } = call;
  const id = call.params['publication'];
  const named = db.publications.find((entry) => entry.clubId === club.id && entry.id === id);
  // If no entry has this id, it is tried as a master id, which still finds the group after its
  // first version was deleted.
  const versions = versionsOf(call, named?.publicationMasterId ?? id);
  const publication = body.languageId
    ? versions.find(({ languageId }) => languageId === String(body.languageId))
    : (named ?? versions[0]);
  if (!publication) throw notFound('EPUBLICATIONNOTEXISTS');
  checkAuthor(call, publication);
  // Only posts without an author can be pinned, and only by staff. Sending `isSet` at all triggers
  // the check, even as false.
  if (body.isSet !== undefined && (!isStaff(call) || publication.userId)) throw forbidden();
  // The whole set of changes is built before `assign` runs, so an invalid field or label leaves
  // the post unchanged.
  Object.assign(publication, { ...changesIn(call), labels: withLabels(call, publication.labels) });
  return publicationRecord(publication, call);
});

del('/clubs/:club/publications/:publication/labels/:label', signedIn, (call) => {
  const { club, params } = call;
  const publication = db.publications.find(
    (entry) => entry.clubId === club.id && [entry.id, entry.publicationMasterId].includes(params['publication']),
  );
  // The label may sit on any version of the group, so all are searched, and the author check then
  // applies to the version that holds it.
  const label = db.publications
    .filter(({ publicationMasterId }) => publicationMasterId === publication?.publicationMasterId)
    .flatMap((entry) => entry.labels.map((tag) => ({ entry, tag })))
    .find(({ tag }) => tag.id === params['label']);
  if (!label) throw notFound('ELABELNOTEXISTS');
  checkAuthor(call, label.entry);
  label.entry.labels = label.entry.labels.filter((tag) => tag !== label.tag);
  return {};
});

del('/clubs/:club/publications/:publications', signedIn, (call) => {
  const ids = listOf(call.params['publications']);
  const found = db.publications.filter(({ id, clubId }) => clubId === call.club.id && ids.includes(id));
  // Comparing with the number of distinct ids lets a repeated id pass but refuses the whole
  // request if one is unknown.
  if (found.length < new Set(ids).size) throw notFound('EPUBLICATIONNOTEXISTS');
  for (const publication of found) {
    if (!isStaff(call) && publication.userId !== call.me!.id) throw forbidden();
  }
  // Puts a new array in the store, so code must read `db.publications` afresh rather than hold on
  // to it.
  db.publications = db.publications.filter((publication) => !found.includes(publication));
  return {};
});

/** Imports the posts of the club's content site, each only once. */
const sitePosts = [
  [
    'Renovamos el suelo de la pista dos',
    '<p>Del lunes al jueves la pista dos estará cerrada. Los entrenamientos pasan a la pista uno, a la misma hora.</p>',
  ],
  [
    'Horario de verano de la secretaría',
    '<p>Hasta septiembre la secretaría abre de <strong>17:00 a 20:00</strong>, de lunes a jueves.</p>',
  ],
] as const;

post('/clubs/:club/publications/word', mayPublish, (call) => {
  const { club } = call;
  const { id: languageId } = club.languages.find((language) => language.default)!;
  // The title is the key for recognising an earlier import, so a second run adds nothing, but a
  // post renamed since then is imported again.
  const fresh = sitePosts.filter(
    ([title]) => !db.publications.some((entry) => entry.clubId === club.id && entry.title === title),
  );
  for (const [title, text] of fresh) {
    // Computed inside the loop because each push takes up an id.
    const id = nextId(db.publications.flatMap((entry) => [entry.id, entry.publicationMasterId]));
    db.publications.push({
      ...{ id, publicationMasterId: id, clubId: club.id, userId: null, date: new Date().toISOString() },
      ...{ isSet: false, isPrivate: false, active: true, informed: false, languageId },
      ...{ title, text, images: [], video: null, labels: [], likes: [] },
    });
  }
  return { imported: fresh.length };
});

/** Width and height are in the JPEG frame header, which follows segments of any length. */
function jpegSize(file: Buffer): number[] | null {
  if (file.readUInt16BE(0) !== 0xffd8) return null;
  // Starts after the two-byte signature. A segment's length field counts itself but not its
  // marker, hence the extra 2: a segment at 2 with length 16 leads to 20. The bound keeps the
  // reads below inside the buffer.
  for (let at = 2; at + 9 < file.length; at += 2 + file.readUInt16BE(at + 2)) {
    const marker = file[at + 1];
    // Markers C0 to CF announce a frame, except these three, which carry tables or are reserved.
    if (marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)) {
      return [file.readUInt16BE(at + 7), file.readUInt16BE(at + 5)];
    }
  }
  return null;
}

const longestSide = 5000;
const nextImageId = idSequence(90_001);

post('/publication_images', signedIn, ({ body, me }) => {
  // The path names no club, so the publish permission in any one of the person's clubs is enough.
  if (!me!.clubs.some(({ clubId }) => holdsPublish(me!, clubId))) throw forbidden();
  const file = Buffer.from(String(body.data ?? ''), 'base64');
  // Base64 decoding skips invalid characters rather than throwing, so bad input shows up here as
  // too short or not a JPEG. The length test also protects the first read in `jpegSize`.
  const size = file.length > 10 && jpegSize(file);
  if (!size) throw new Refusal(415, 'EINVALIDIMAGE');
  if (Math.max(...size) > longestSide) throw new Refusal(413, 'EIMAGETOOLARGE');
  const id = nextImageId();
  keepFile(`/publication_images/${id}.`, body.data);
  return { id };
});
