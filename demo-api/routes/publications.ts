/*
 * Serves the club's feed, single posts, categories, comments, likes and moderation. Reads narrow
 * the shared `db` to what the caller may see, choose one language version per post and shape the
 * result with `publicationRecord`. Writes go through the same lookups, so an entry the caller
 * cannot reach ends in a 404 before anything changes. The role checks, the record builder and the
 * refusal are exported for other routes.
 */
import { anyone, del, get, patch, post, put, Refusal, roles, signedIn } from '../core/api.ts';
import type { Call, Right } from '../core/api.ts';
import { findOr404, listOf, nextId, notFound } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { Publication, PublicationCategory, PublicationComment } from '../data/news.ts';
import { findGame } from '../domain/games.ts';
import { briefUser, permissionsIn } from '../domain/people.ts';
import { findTeam } from '../domain/teams.ts';

const staff = ['SDM', 'ADM', 'EDI'];
export const isStaff = ({ me, club }: Call) => !!me && rolesIn(me, club.id).some((code) => staff.includes(code));
/** Private posts are only visible to users with a role other than fan. */
const isVerified = ({ me, club }: Call) => !!me && rolesIn(me, club.id).some((code) => code !== 'FAN');

/**
 * Takes the call first so that the result can be handed to `filter`. Hidden posts pass for staff
 * only, and private ones need a verified caller.
 */
const mayRead = (call: Call) => (publication: Publication) =>
  publication.clubId === call.club.id &&
  (publication.active || isStaff(call)) &&
  (!publication.isPrivate || isVerified(call));

/**
 * A null or unknown id gives an empty object, so the spread leaves `user` out of the record
 * altogether.
 */
const author = (userId: string | null, { me, club }: Call) => {
  const person = db.people.find(({ id }) => id === userId);
  if (!person) return {};
  // This record is public, so it omits the birth date.
  const { birthdate: _birthdate, ...user } = briefUser(person, me, club.id);
  return { user };
};

/**
 * Oldest first, without hidden comments. Callers that want the newest take them from the end.
 */
const commentsOf = (publicationId: string): PublicationComment[] =>
  db.publicationComments
    .filter((comment) => comment.publicationId === publicationId && comment.active)
    .sort((a, b) => a.date.localeCompare(b.date));

/** Returns a category's texts in the requested language, or else in the club's default one. */
export function textsOf(category: PublicationCategory, { club, query }: Call) {
  const own = club.languages.find((language) => language.default)!.languageCode;
  const asked = (query['languageCode'] ?? own).toUpperCase();
  // Falls back from the asked language to the club's default and then to the first one present: a
  // category with only CA texts answers in CA even if FR was asked.
  const code = category.texts[asked] ? asked : category.texts[own] ? own : Object.keys(category.texts)[0];
  const languageId = club.languages.find(({ languageCode }) => languageCode === code)?.id ?? null;
  // Joins the two ids as text, so category 101 in language 11 becomes `10111`.
  return { id: `${category.id}${languageId}`, languageId, ...category.texts[code] };
}

export function publicationRecord(publication: Publication, call: Call) {
  // The fields named here are reshaped below; everything else on the publication goes out as it is
  // through `shown`.
  const { title, text, images, video, labels, likes, ...shown } = publication;
  // The record carries just the latest three of these, newest first, while `countComments` gives
  // the full number.
  const comments = commentsOf(publication.id);
  const tagged = (kind: (typeof labels)[number]['kind']) => labels.filter((label) => label.kind === kind);
  const name = (id: string) => {
    const team = findTeam(id);
    return team.editableName || team.name;
  };
  const relatives = db.publications.filter(
    (other) =>
      other !== publication &&
      other.publicationMasterId === publication.publicationMasterId &&
      other.clubId === publication.clubId,
  );
  return {
    ...shown,
    ...author(publication.userId, call),
    languageCode: call.club.languages.find(({ id }) => id === publication.languageId)?.languageCode.toLowerCase(),
    likes: likes.map((userId) => ({ userId })),
    comments: comments
      .slice(-3)
      .reverse()
      .map((comment) => ({ ...comment, ...author(comment.userId, call) })),
    countComments: comments.length,
    ...(call.query['languageRelation'] === 'true' && {
      relatedPublications: relatives.map(({ id, languageId }) => ({ id, languageId })),
    }),
    card: {
      title,
      text,
      images,
      video,
      // A post keeps its labels when the game, team or category is deleted, and is shown without them.
      games: tagged('game').flatMap(({ id: idLabel, of: gameId }) => {
        // Searches the list directly so that a missing game yields undefined, which `flatMap`
        // turns into no entry.
        const game = db.games.find(({ id }) => id === gameId);
        if (!game) return [];
        const { localTeamId, visitorTeamId } = game;
        const [localTeamName, visitorTeamName] = [name(localTeamId), name(visitorTeamId)];
        return [{ gameId, idLabel, localTeamId, localTeamName, visitorTeamId, visitorTeamName }];
      }),
      teams: tagged('team').flatMap(({ id: idLabel, of: teamId }) => {
        const team = db.teams.find(({ id }) => id === teamId);
        return team
          ? [{ teamId, idLabel, editableName: team.editableName, name: team.name, febName: team.febName }]
          : [];
      }),
      categories: tagged('category').flatMap(({ id: idLabel, of }) => {
        const category = db.publicationCategories.find(({ id }) => id === of);
        return category
          ? { id: idLabel, categoryId: of, idLabel, publicationCategoryLanguage: textsOf(category, call) }
          : [];
      }),
    },
  };
}

/** Returns each post's version in the requested language, or else its first version. */
function inLanguage(publications: Publication[], languageId: string | undefined): Publication[] {
  const versions = Map.groupBy(publications, ({ publicationMasterId }) => publicationMasterId);
  // Without a match, the first version in the order of the list passed in stands for the post.
  return [...versions.values()].map((list) => list.find((version) => version.languageId === languageId) ?? list[0]);
}

get('/clubs/:club/publications', anyone, (call) => {
  const { query } = call;
  const hasLabel = (kind: string, of: string) => (publication: Publication) =>
    publication.labels.some((label) => label.kind === kind && label.of === of);
  // Unreadable versions are dropped before a language is chosen, so they cannot displace a
  // readable one. The filters below then look at the chosen version only.
  let found = inLanguage(db.publications.filter(mayRead(call)), query['languageId']);
  // The admin area sends active=false, which includes the hidden posts.
  if (query['active'] !== 'false') found = found.filter(({ active }) => active);
  for (const kind of ['team', 'game', 'category']) {
    const of = query[`${kind}Label`];
    if (of && kind === 'category') {
      // A category includes the posts of its sub-categories.
      const family = db.publicationCategories
        .filter(({ id, parentId }) => id === of || parentId === of)
        .map(({ id }) => id);
      found = found.filter((publication) => family.some((id) => hasLabel(kind, id)(publication)));
    } else if (of) found = found.filter(hasLabel(kind, of));
  }
  if (query['userId']) found = found.filter(({ userId }) => userId === query['userId']);
  if (query['isSet']) found = found.filter(({ isSet }) => String(isSet) === query['isSet']);
  if (query['video'] === 'true') found = found.filter(({ video }) => video);
  // A post with a video counts as neither an image post nor an album, whatever images it has.
  if (query['images'] === 'true') found = found.filter(({ images, video }) => images.length && !video);
  if (query['album'] === 'true') found = found.filter(({ images, video }) => images.length > 1 && !video);
  // Strictly earlier, so the last post of one page, whose date the client sends, is not repeated
  // on the next.
  if (query['from']) found = found.filter(({ date }) => date < query['from']!);
  found.sort((a, b) => b.date.localeCompare(a.date));
  // Pinned posts come first. The client excludes them from later pages, except in a category's feed.
  if (!query['from'] && !query['categoryLabel']) found.sort((a, b) => Number(b.isSet) - Number(a.isSet));
  // A missing or zero limit becomes undefined, and `slice` then returns everything.
  return found.slice(0, Number(query['limit']) || undefined).map((publication) => publicationRecord(publication, call));
});

export const forbidden = () => new Refusal(403, 'EFORBIDDEN');

const categoryTree = (call: Call, list: PublicationCategory[]) => {
  // Calls itself for the children found in `list`, so parent links must not form a loop.
  // `asRecord` is not passed down and affects the outermost category only.
  const shaped = (category: PublicationCategory, asRecord = false): Record<string, unknown> => {
    const texts = textsOf(category, call);
    const { name, description, lastSlug } = texts;
    return {
      ...{ id: category.id, name, description, lastSlug, active: category.active },
      publicationlabel: db.publications
        .flatMap(({ labels }) => labels)
        .filter(({ kind, of }) => kind === 'category' && of === category.id)
        .map(({ id }) => ({ id })),
      publicationCategory: list.filter(({ parentId }) => parentId === category.id).map((child) => shaped(child)),
      publicationCategoryLanguage: asRecord ? texts : [texts],
      allPublicationCategoryLanguage: Object.entries(category.texts).map(([code, text]) => ({
        languageId: call.club.languages.find(({ languageCode }) => languageCode === code)?.id,
        lastSlug: text.lastSlug,
      })),
    };
  };
  return shaped;
};
const categoriesOf = ({ club }: Call) => db.publicationCategories.filter(({ clubId }) => clubId === club.id);

get('/clubs/:club/publications/categories', anyone, (call) => {
  const { active = 'all' } = call.query;
  const list = categoriesOf(call).filter((category) => active === 'all' || String(category.active) === active);
  // Top-level categories are the starting points, so children of a filtered-out parent do not
  // appear. The arrow function matters: given directly to `map`, the shaping function would
  // receive the index as `asRecord`.
  return list.filter(({ parentId }) => !parentId).map((category) => categoryTree(call, list)(category));
});

get('/clubs/:club/publications/category', anyone, (call) => {
  const { id, lastSlug } = call.query;
  const list = categoriesOf(call);
  // An id takes precedence over a slug, and a slug may match in any language, not just the one
  // asked.
  const found = findOr404(
    list,
    (category) => (id ? category.id === id : Object.values(category.texts).some((text) => text.lastSlug === lastSlug)),
    'ECATEGORYNOTEXISTS',
  );
  // A lookup by slug returns the category's texts as an object; a lookup by id, as a one-element list.
  return categoryTree(call, list)(found, !id);
});

get('/clubs/:club/publications/achievements/games/:game', signedIn, (call) => {
  const game = findGame(call.params['game']);
  // One post about the game, in whichever club, turns both answers to false. Until then a pending
  // game allows the first and a finished game the second.
  const told = db.publications.some(({ labels }) => labels.some(({ kind, of }) => kind === 'game' && of === game.id));
  return { prevTime: !told && game.status === 'pending', postTime: !told && game.status === 'finished' };
});

/** Finds a version by its own id, or by master id and requested language. */
function findPublication(call: Call, id = call.params['publication']): Publication {
  const readable = db.publications.filter(mayRead(call));
  // The master id is tried first because a first version shares its id with the group. With
  // versions 5 and 8 under master 5, asking for 5 follows the requested language, while asking for
  // 8 returns 8.
  const versions = readable.filter(({ publicationMasterId }) => publicationMasterId === id);
  const found = versions.length
    ? inLanguage(versions, call.query['languageId'])[0]
    : readable.find((entry) => entry.id === id);
  if (!found) throw notFound('EPUBLICATIONNOTEXISTS');
  return found;
}

get('/clubs/:club/publications/:publication', anyone, (call) => {
  const { publication: asked } = call.params;
  // Looks at active versions only, so a hidden private post is not disclosed and ends in the 404
  // of `findPublication`.
  const versions = db.publications.filter(
    ({ id, publicationMasterId, clubId, active }) =>
      [id, publicationMasterId].includes(asked) && clubId === call.club.id && active,
  );
  // Outsiders learn that the post exists, but get none of its content, unless it is public in another language.
  const closed = versions.some(mayRead(call)) ? undefined : versions.find(({ isPrivate }) => isPrivate);
  return closed ? { id: closed.id, isPrivate: true } : publicationRecord(findPublication(call), call);
});

/** Allows anybody with a role in the club. */
const clubUser: Right = (call) => {
  signedIn(call);
  if (!rolesIn(call.me!, call.club.id).length) throw forbidden();
};

put('/clubs/:club/publications/:publication/likes', clubUser, (call) => {
  const publication = findPublication(call);
  // Taking the caller out before adding them back keeps each person to one like, however often the
  // request is repeated.
  const others = publication.likes.filter((id) => id !== call.me!.id);
  publication.likes = call.body.liked ? [...others, call.me!.id] : others;
  return { liked: !!call.body.liked };
});

/** Anybody may report a post; only staff may hide it or dismiss a report. */
function moderate(call: Call, record: { informed: boolean; active: boolean }): void {
  const { informed, active } = call.body;
  // Checked before either field is written, so a report combined with a forbidden change to
  // `active` has no effect.
  if ((active !== undefined || informed === false) && !isStaff(call)) throw forbidden();
  if (informed !== undefined) record.informed = !!informed;
  if (active !== undefined) record.active = !!active;
}

patch('/clubs/:club/publications/:publications', signedIn, (call) =>
  listOf(call.params['publications']).map((id) => {
    const publication = findPublication(call, id);
    moderate(call, publication);
    return publicationRecord(publication, call);
  }),
);

const withAuthor = (call: Call) => (comment: PublicationComment) => ({ ...comment, ...author(comment.userId, call) });

get('/clubs/:club/publications/:publication/comments', anyone, (call) =>
  commentsOf(findPublication(call).id).map(withAuthor(call)),
);

get('/clubs/:club/comments', roles('ADM', 'EDI'), (call) => {
  // Comments store no club, so ownership is worked out through the ids of the club's posts. Hidden
  // comments stay in this list, unlike the public one.
  const own = new Set(db.publications.filter(({ clubId }) => clubId === call.club.id).map(({ id }) => id));
  return db.publicationComments
    .filter(({ publicationId, informed }) => own.has(publicationId) && (call.query['informed'] !== 'true' || informed))
    .map(withAuthor(call));
});

const mayComment: Right = (call) => {
  signedIn(call);
  const { user, role } = permissionsIn(call.me!, call.club);
  // As with publishing, a personal setting of false beats a role that allows comments.
  if (!(user.COM ?? role.COM)) throw forbidden();
};
post('/new/clubs/:club/publications/:publication/comments', mayComment, (call) => {
  const text = String(call.body.text ?? '').trim();
  if (!text) throw new Refusal(400, 'EINVALIDCOMMENT');
  // `findPublication` runs while the object is being built, so a post the caller cannot read is
  // refused before the comment is stored.
  const comment: PublicationComment = {
    id: nextId(db.publicationComments),
    publicationId: findPublication(call).id,
    userId: call.me!.id,
    text,
    date: new Date().toISOString(),
    informed: false,
    active: true,
  };
  db.publicationComments.push(comment);
  return comment;
});

const findComment = (call: Call, id: string): PublicationComment => {
  const comment = db.publicationComments.find((entry) => entry.id === id);
  const publication = comment && db.publications.find((entry) => entry.id === comment.publicationId);
  // A single test covers three cases: no such comment, a comment whose post is gone, and a post of
  // another club. The first two leave `publication` undefined.
  if (publication?.clubId !== call.club.id) throw notFound('ECOMMENTNOTEXISTS');
  return comment!;
};

del('/clubs/:club/publications/:publication/comments/:comment', signedIn, (call) => {
  const comment = findComment(call, call.params['comment']);
  if (comment.userId !== call.me!.id && !isStaff(call)) throw forbidden();
  db.publicationComments.splice(db.publicationComments.indexOf(comment), 1);
  return comment;
});

/** The two id lists are parallel: each comment belongs to the publication at the same index. */
patch('/clubs/:club/publications/:publications/comments/:comments', signedIn, (call) => {
  const publications = listOf(call.params['publications']);
  // Every pair is verified before the loop below changes the first comment, so one mismatch leaves
  // them all as they were. With too few publications, `publications[place]` is undefined and is
  // refused as well.
  const found = listOf(call.params['comments']).map((id, place) => {
    const comment = findComment(call, id);
    if (comment.publicationId !== publications[place]) throw notFound('ECOMMENTNOTEXISTS');
    return comment;
  });
  for (const comment of found) moderate(call, comment);
  return found;
});

put('/clubs/:club/publications/:publication/comments/:comment', signedIn, (call) => {
  const comment = findComment(call, call.params['comment']);
  const { text } = call.body;
  if (text !== undefined) {
    // Staff get no exception here: they may moderate or delete a comment, but only its author can
    // reword it.
    if (comment.userId !== call.me!.id) throw forbidden();
    if (!String(text).trim()) throw new Refusal(400, 'EINVALIDCOMMENT');
    comment.text = String(text).trim();
  }
  moderate(call, comment);
  return withAuthor(call)(comment);
});
