import { anyone, del, get, post, put, Refusal, roles } from '../core/api.ts';
import { nextId, notFound } from '../core/records.ts';
import { db, idSequence } from '../core/store.ts';
import type { DemoClub } from '../core/store.ts';
import { dropFile, keepFile } from '../core/uploads.ts';
import { seasonTypes, sports } from '../data/catalogues.ts';
import { blankClub, imageNames } from '../data/clubs.ts';
import type { PublicClub, ImageName } from '../data/clubs.ts';
import { addSiteMenu } from '../domain/site-menu.ts';

const noClub = () => notFound('ECLUBNOTEXISTS');
const onlySuper = roles();

get('/club', anyone, ({ query }) => {
  // A site is identified by its host name; the port is ignored.
  const host = (address: string) => URL.parse(address)?.hostname;
  const wanted = host(query['clubUrl'] ?? '');
  const club = db.clubs.find(({ record }) => record.clubUrl && wanted && host(record.clubUrl) === wanted);
  if (!club) throw noClub();
  return club.record;
});

get('/clubs', anyone, ({ query }) => {
  const text = query['filter']?.toLowerCase() ?? '';
  const [, sportId] = query['expandFilter']?.split('sportId=') ?? [];
  // The search for a competition's teams also finds the clubs that are no customers.
  const rivals = query['expand'] === 'section' && text && !sportId ? db.otherClubs : [];
  return [...db.clubs, ...rivals.map(({ id, name }) => blankClub(id, name, 'ES'))]
    .map(({ record }) => ({
      ...record,
      section: record.section.filter((entry) => !sportId || entry.sportId === sportId),
    }))
    .filter(({ section }) => !sportId || section.length)
    .filter((club) => [club.name, club.editableName, club.febName].some((name) => name?.toLowerCase().includes(text)));
});

get('/clubs/app', anyone, ({ query }) =>
  db.clubs
    .filter(({ record }) => record.appStatus)
    .filter(({ record }) => query['register'] !== 'true' || record.clubConfig.registrationPermission)
    .map(({ id }) => id),
);

get('/clubs/:club', anyone, ({ club }) => club.record);

/** Club staff may change some fields of the record; the others are reserved for the platform. */
const ownFields = [
  'countryId',
  'regionId',
  'townId',
  'postalCode',
  'jerseys',
  'contact',
  'facebookUrl',
  'twitterUrl',
  'instagramUrl',
  'youtubeUrl',
] satisfies (keyof PublicClub)[];
const platformFields = [
  'type',
  'febName',
  'clubUrl',
  'project',
  'appStatus',
  'appUrlIos',
  'appUrlAndroid',
] satisfies (keyof PublicClub)[];

const take = (body: Record<string, unknown>, fields: string[]) =>
  Object.fromEntries(fields.filter((field) => field in body).map((field) => [field, body[field]]));

put('/clubs/:club', roles('ADM', 'EDI'), ({ club, body, me }) => {
  const isSuper = me!.roles.some(({ code }) => code === 'SDM');
  Object.assign(club.record, take(body, ownFields), isSuper && take(body, platformFields));
  if (body.name) club.record.editableName = String(body.name);
  return club.record;
});

post('/clubs', onlySuper, ({ body }) => {
  if (!body.name) throw new Refusal(400, 'EINVALIDCLUB');
  const id = nextId(db.clubs);
  const language = [body.languageCode ?? 'ES', body.languageRegion].join('-');
  const club = blankClub(id, String(body.name), language);
  Object.assign(club.record, take(body, platformFields));
  const type = seasonTypes.find(({ code }) => code === body.seasonType);
  if (type) club.record.clubConfig.seasonTypes = type;
  const sport = sports.find(({ code }) => code === body.sportCode);
  if (sport) {
    const lastSlug = sport.name.toLowerCase().replaceAll(' ', '-');
    club.record.section.push({
      id: `${id}01`,
      clubId: id,
      sportId: sport.id,
      name: sport.name,
      visibility: true,
      hasCompetition: sport.competition,
      ord: 0,
      slug: `${id}01-${lastSlug}`,
      lastSlug,
    });
  }
  db.clubs.push(club);
  club.languages.forEach(addSiteMenu);
  return club.record;
});

del('/clubs/:club', onlySuper, ({ club }) => {
  db.clubs.splice(db.clubs.indexOf(club), 1);
  return {};
});

// Images and theme

get('/clubs/:club/images', anyone, ({ club }) => club.record.clubImages);

/** The value is a new file, an empty string to remove the image, or the current URL to keep it. */
function setImage({ id, record }: DemoClub, name: ImageName, value: unknown): void {
  const address = `/clubs/${id}/images/${name}.`;
  if (!value) {
    dropFile(address);
    delete record.clubImages[name];
  } else if (String(value).startsWith('data:')) {
    keepFile(address, value);
    record.clubImages[name] = String(Date.now());
  }
}

get('/clubs/:club/color', anyone, ({ club }) => club.styles);

post('/clubs/:club/color', roles('ADM', 'EDI'), ({ club, body }) => {
  for (const name of imageNames) if (name in body) setImage(club, name, body[name]);
  Object.assign(club.styles, take(body, Object.keys(club.styles)));
  return club.styles;
});

put('/clubs/:club/logo', roles('ADM', 'EDI', 'COO', 'COA'), ({ club, body }) => {
  keepFile(`/clubs/${club.id}/logo/`, body.data);
  return {};
});

const nextFileId = idSequence(1);
post('/clubs/:club/word/files', roles('ADM', 'EDI'), ({ body }) => {
  const id = nextFileId();
  keepFile(`/word/files/${id}`, body.file);
  return { id, metadata: 'file' };
});

get('/clubs/:club/app/version', anyone, () => '1.0.0');
