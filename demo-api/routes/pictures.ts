/*
 * Draws the images of clubs, teams, people, organizers, news and shop windows on request, from the
 * records in the store. A route looks up its record, passes it with the club's look and sport to a
 * drawing helper, and gets a `Picture` back. `sized` scales that to a requested width where the
 * route offers sizes, and `answer` wraps it as SVG. A failed lookup ends in `noImage`, which
 * throws. All routes are open to anyone, and nothing here changes the store.
 */
import { anyone, FileAnswer, get } from '../core/api.ts';
import type { Handler } from '../core/api.ts';
import { notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { DemoClub, Person } from '../core/store.ts';
import { imageNames } from '../data/clubs.ts';
import type { Team } from '../data/teams.ts';
import { findOrganization } from '../domain/games.ts';
import { findTeam, membersOf } from '../domain/teams.ts';
import { medal, notificationIcon } from '../pictures/badge.ts';
import { banner, sponsorLogo } from '../pictures/brand.ts';
import { ballOf, clubPicture, crestPicture, initials, lookOf } from '../pictures/club.ts';
import { crest, crestFor } from '../pictures/crest.ts';
import { inLines } from '../pictures/lettering.ts';
import { portrait } from '../pictures/portrait.ts';
import type { Outfit, Sitter } from '../pictures/portrait.ts';
import { scene, shirtOf, teamPhoto } from '../pictures/scene.ts';
import type { Look } from '../pictures/scene.ts';
import { css, shade, svg } from '../pictures/svg.ts';
import type { Picture } from '../pictures/svg.ts';

// The URLs end in .png or .jpg but serve SVG; browsers go by the content type.
const answer = (picture: Picture) => new FileAnswer('image/svg+xml', svg(picture));

/**
 * The return type `never` lets `?? noImage()` end a lookup while the result keeps its non-null
 * type.
 */
function noImage(): never {
  throw notFound('EIMAGENOTEXISTS');
}

/** Every image comes in three sizes. */
const widths: Record<string, number> = { thumbnail: 160, medium: 480, large: 1200 };
/**
 * Scales the content in a group and keeps the proportions. A crest 200 wide and high becomes a
 * thumbnail with scale 160 / 200 = 0.8, so its height is also 160. An unknown or absent size ends
 * in `noImage`.
 */
const sized = (picture: Picture, size: string | undefined): Picture => {
  const width = widths[size ?? ''] ?? noImage();
  const scale = width / picture.width;
  const content = `<g transform="scale(${scale.toFixed(4)})">${picture.content}</g>`;
  return { width, height: Math.round(picture.height * scale), content };
};

/** `pictureIn('/users/:user/logo', …)` serves "/users/:user/logo/thumbnail.jpg" and the two other sizes. */
const pictureIn = (path: string, draw: (params: Record<string, string>) => Picture) => {
  // Each size gets a route of its own, so an unknown size matches none of them.
  for (const size of Object.keys(widths)) {
    get(`${path}/${size}.jpg`, anyone, ({ params }) => answer(sized(draw(params), size)));
  }
};
/** Declares the same for images with their own id, as in "12.medium.jpg". */
const pictureById = (path: string, draw: (params: Record<string, string>, id: string) => Picture) => {
  get(`${path}/:file`, anyone, ({ params }) => {
    // "12.medium.jpg" gives the id "12", the size "medium" and the type "jpg". A name with fewer
    // parts leaves `type` undefined and is refused, while an unknown size is refused later by
    // `sized`.
    const [id, size, type] = params['file'].split('.');
    return type === 'jpg' ? answer(sized(draw(params, id), size)) : noImage();
  });
};

/**
 * The age is the difference of the calendar years, so it can be one too high before the birthday.
 * Without a birthdate it is 30.
 */
const sitterOf = ({ id, gender, birthdate }: Person): Sitter => ({
  id,
  gender,
  age: birthdate ? new Date().getFullYear() - Number(birthdate.slice(0, 4)) : 30,
});

/**
 * Tries three sources in turn: the section of the platform's own club, then the record of a club
 * known only from competitions, then a group in which the team plays. `ballOf` receives undefined
 * if none of them has a sport.
 */
const sportOfTeam = ({ id, sectionId, clubId }: Team) => {
  const section = db.clubs.flatMap(({ record }) => record.section).find((entry) => entry.id === sectionId);
  return ballOf(
    section?.sportId ??
      db.otherClubs.find((club) => club.id === clubId)?.sportId ??
      db.groups.find(({ teamIds }) => teamIds.includes(id))?.sportId,
  );
};

const clubNamed = (id: string | undefined): DemoClub => db.clubs.find((club) => club.id === id) ?? noImage();

/** The portrait wears the shirt of the person's team, if any. */
function portraitOf(person: Person, club: DemoClub, teamId?: string): Picture {
  const look = lookOf(club);
  // A given `teamId` wins over the person's own teams. Otherwise the first key of the merged
  // object counts. JavaScript puts integer-like keys in ascending order, so with ids such as "11"
  // and "4" the team "4" is chosen, whether the person coaches or plays there.
  const team = db.teams.find(({ id }) => id === (teamId ?? Object.keys({ ...person.coachIn, ...person.playerIn })[0]));
  const outfit = ({ main, accent }: Look): Outfit => {
    if (!team) return { shirt: 'casual', colour: main, trim: accent };
    // Must come before the sport's shirt, so that someone who both coaches and plays in the team
    // is drawn as a coach.
    if (person.coachIn[team.id]) return { shirt: 'polo', colour: shade(main, -10), trim: accent };
    return { shirt: shirtOf(sportOfTeam(team)), colour: main, trim: accent };
  };
  return portrait(sitterOf(person), outfit(look), look.main, 800);
}

const personNamed = (id: string | undefined): Person => db.people.find((person) => person.id === id) ?? noImage();
/**
 * Takes the first match in the order of `db.clubs`, not of the person's own list. Someone who
 * belongs to none of these clubs gets the first club's look.
 */
const homeClub = (person: Person): DemoClub =>
  db.clubs.find(({ id }) => person.clubs.some(({ clubId }) => clubId === id)) ?? db.clubs[0];

// Clubs.
for (const name of imageNames) {
  // Decides only the extension in the route's path. A request for the same image with the other
  // extension finds no route here.
  const type = ['navbar', 'navbarTitle', 'clubTransparent', 'splash', 'navbarApp', 'team', 'favicon'].includes(name);
  get(`/clubs/:other/images/${name}.${type ? 'png' : 'jpg'}`, anyone, ({ params }) => {
    const club = db.clubs.find(({ id }) => id === params['other']);
    // Clubs outside `db.clubs` have just a crest, so any other image name is refused for them.
    if (!club) return name === 'clubTransparent' ? answer(otherCrest(params['other'])) : noImage();
    // The crest always exists; the other images only if the club has set them.
    if (name !== 'clubTransparent' && !club.record.clubImages[name]) noImage();
    return answer(clubPicture(name, club));
  });
}
get('/clubs/:club/seo/image.jpg', anyone, ({ club }) =>
  answer(
    scene(
      'poster',
      `seo ${club.id}`,
      ballOf(club.record.section[0]?.sportId),
      lookOf(club),
      inLines(club.record.editableName ?? club.record.name, 9),
    ),
  ),
);

/** The route also serves clubs known only from competitions, so the parameter is `:other`, not `:club`. */
const otherCrest = (id: string): Picture => {
  const club = db.otherClubs.find((entry) => entry.id === id) ?? noImage();
  return { width: 200, height: 200, content: crest(crestFor(id, initials(club.name), ballOf(club.sportId))) };
};
pictureIn('/clubs/:other/logo', ({ other }) => {
  const club = db.clubs.find(({ id }) => id === other);
  // Own clubs are looked up first. Other ids go to `otherCrest`, which throws if it does not know
  // them either.
  return club ? crestPicture(club, 200) : otherCrest(other);
});
get('/assets/images/shields/:file', anyone, ({ params }) => answer(otherCrest(params['file'].replace('.png', ''))));

// People.
pictureIn('/users/:user/logo', ({ user }) => {
  const person = personNamed(user);
  return portraitOf(person, homeClub(person));
});
pictureIn('/clubs/:club/users/:user/logo', ({ club, user }) => portraitOf(personNamed(user), clubNamed(club)));
pictureById('/clubs/:club/teams/:team/players/:user/picture', ({ club, team, user }) =>
  portraitOf(personNamed(user), clubNamed(club), team),
);

// Teams.
pictureById('/clubs/:club/teams/:team/picture', ({ club, team: teamId }) => {
  const team = findTeam(teamId);
  // `map` keeps the order of the kinds, so the destructuring gets players first and coaches
  // second.
  const [players, coaches] = (['players', 'coaches'] as const).map((kind) => membersOf(teamId, kind).map(sitterOf));
  return teamPhoto(players, coaches, sportOfTeam(team), lookOf(clubNamed(club)), [1200, 800]);
});

// Organizers use neutral colours.
pictureIn('/organizations/:organization/logo', ({ organization: id }) => {
  const { name, sportId, lacksLogo } = findOrganization(id);
  if (lacksLogo) noImage();
  // The later properties override the outline and emblem that `crestFor` chose, while its other
  // choices stay.
  const arms = {
    ...crestFor(`organizer ${id}`, initials(name), ballOf(sportId)),
    outline: 'round',
    emblem: 'ball',
  } as const;
  return { width: 200, height: 200, content: crest(arms) };
});

// News and site.
pictureById('/publication_images', (_params, id) => {
  const image = db.publicationImages.find((entry) => entry.id === id) ?? noImage();
  return scene(image.scene, `image ${id}`, ballOf(image.sportId), lookOf(clubNamed(image.clubId)), image.words);
});
pictureById('/clubs/:club/banners_images', ({ club: clubId }, id) => {
  const club = clubNamed(clubId);
  const record = db.banners.find((entry) => entry.id === id && entry.clubId === clubId) ?? noImage();
  // The remainder spreads banners over the club's sections: with three sections, banner 7 takes
  // index 7 % 3 = 1. Without sections the index is NaN, the lookup gives undefined and `ballOf`
  // receives no sport.
  return banner(record, ballOf(club.record.section[Number(id) % club.record.section.length]?.sportId), lookOf(club));
});
get('/clubs/:club/sponsor/image/:sponsor', anyone, ({ club, params }) => {
  const sponsor = db.sponsors.find(({ id, clubId }) => id === params['sponsor'] && clubId === club.id) ?? noImage();
  return answer(sponsorLogo(sponsor.id, sponsor.name));
});
get('/clubs/:club/inscriptions/image/:image', anyone, ({ club, params, query }) => {
  const inscription =
    db.inscriptions.find((entry) => entry.clubId === club.id && entry.inscriptionImage === params['image']) ??
    noImage();
  // Picks the first section, in the club's order, that the registration covers. If there is none,
  // the club's first section sets the sport.
  const section = club.record.section.find(({ id }) => inscription.sections.includes(id)) ?? club.record.section[0];
  // Only the part of the title before the first " · " is drawn. A title without that separator is
  // used whole.
  const words = inLines(inscription.title.split(' · ')[0], 13);
  return answer(
    sized(
      scene('poster', `form ${inscription.id}`, ballOf(section?.sportId), lookOf(club), words),
      query['format'] ?? 'medium',
    ),
  );
});

// The platform's own images.
get('/inAppNotification/:kind', anyone, ({ params }) => answer(notificationIcon(params['kind'])));
get('/assets/achievements/:file', anyone, ({ params }) =>
  answer(medal(params['file'].replace('.png', '')) ?? noImage()),
);
get('/assets/images/users/default-avatar.svg', anyone, () =>
  answer({
    width: 200,
    height: 200,
    content: `<rect width="200" height="200" fill="${css([216, 22, 88])}"/><circle cx="100" cy="80" r="38" fill="${css([216, 16, 62])}"/><path d="M24 204c0-88 152-88 152 0z" fill="${css([216, 16, 62])}"/>`,
  }),
);

/** Serves a club's custom images from the asset store. The file is named after the club, in lower case. */
const inStore =
  (draw: (club: DemoClub) => Picture): Handler =>
  ({ params }) => {
    // Without its extension the name is compared with the club's initials in lower case. The file
    // name itself is not lowered, so one in capitals finds no club. If two clubs share initials,
    // the first one is served.
    const name = params['file'].replace(/\.(png|jpg)$/, '');
    return answer(draw(db.clubs.find(({ record }) => initials(record.name).toLowerCase() === name) ?? noImage()));
  };
get(
  '/assets/images/clubs/:file',
  anyone,
  inStore((club) => crestPicture(club, 400)),
);
get(
  '/assets/images/clubs/team-background/:file',
  anyone,
  inStore((club) => clubPicture('teamBackground', club)),
);
get(
  '/assets/images/clubs/main-background/:file',
  anyone,
  inStore((club) => clubPicture('teamBackground', club)),
);
