import { anyone, del, get, patch, post, put, Refusal, roles } from '../core/api.ts';
import { findOr404, nextId, notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { DemoClub } from '../core/store.ts';
import { dropFile, keepFile } from '../core/uploads.ts';
import { currencies, languages, seasonTypes } from '../data/catalogues.ts';
import { moduleNames } from '../data/clubs.ts';
import type { ClubLanguage, ModuleName } from '../data/clubs.ts';
import { addSiteMenu } from '../domain/site-menu.ts';

const editors = roles('ADM', 'EDI');
const onlySuper = roles();

// General configuration

get('/clubs/:club/config', anyone, ({ club }) => club.record.clubConfig);

patch('/clubs/config/:club', editors, ({ club, body }) => {
  const config = club.record.clubConfig;
  const { currency, seasonId, seasonType } = body;
  const coin = currencies.find(({ iso }) => iso === currency) ?? config.coin;
  // Amounts are stored in minor units, so another number of decimals would change what every one of them means.
  if (coin.decimals !== config.coin.decimals && db.movements.some(({ clubId }) => clubId === club.id)) {
    throw new Refusal(409, 'ECURRENCYDECIMALS');
  }
  config.coin = coin;
  if (seasonType) config.seasonTypes = seasonTypes.find(({ code }) => code === seasonType) ?? config.seasonTypes;
  if (seasonId !== undefined) config.season = db.seasons.find(({ id }) => id === String(seasonId)) ?? null;
  const plainFields = [
    'roleRequestPermission',
    'registrationPermission',
    'hideClubPubUser',
    'languageCode',
    'languageRegion',
    'gamesWidgetActivation',
    'gamesMenuActivation',
    'fullCompetitionClassification',
    'calendar',
  ] as const;
  for (const field of plainFields) if (field in body) Object.assign(config, { [field]: body[field] });
  return config;
});

// Modules

get('/clubs/:club/modules', anyone, ({ club, query }) => {
  const wanted = query['columns']?.split(',') ?? moduleNames;
  const named = moduleNames.filter((name) => wanted.includes(name));
  return {
    clubModules: Object.fromEntries(named.map((name) => [name, club.record.clubModules[name]])),
    ...Object.fromEntries(named.map((name) => [`${name}Config`, club.moduleSettings[name] ?? {}])),
  };
});

put('/clubs/:club/modules', roles('ADM', 'EDI'), ({ club, body }) => {
  for (const { column, status, config } of body.modules ?? []) {
    if (!moduleNames.includes(column)) throw new Refusal(400, 'EINVALIDMODULE');
    club.record.clubModules[column as ModuleName] = String(status) === 'true' ? 'active' : 'blocked';
    if (config) club.moduleSettings[column as ModuleName] = config;
  }
  return { clubModules: club.record.clubModules };
});

// Languages

const languageNamed = (club: DemoClub, id: string | undefined): ClubLanguage =>
  findOr404(club.languages, id, 'ELANGUAGENOTEXISTS');

get('/clubs/:club/config/language/all', anyone, ({ club }) => club.languages);
get('/clubs/:club/config/language', anyone, ({ club }) => club.languages.find((entry) => entry.default));
get('/clubs/:club/config/language/:language', anyone, ({ club, params }) => languageNamed(club, params['language']));

post('/clubs/:club/config/language', onlySuper, ({ club, body }) => {
  const language = languages.find(({ code }) => code === body.code);
  if (!language) throw new Refusal(400, 'ELANGUAGENOTEXISTS');
  if (club.languages.some(({ languageCode }) => languageCode === language.code))
    throw new Refusal(409, 'ELANGUAGEEXISTS');
  const made: ClubLanguage = {
    id: nextId(db.clubs.flatMap((entry) => entry.languages)),
    clubId: club.id,
    languageCode: language.code,
    default: false,
    active: !!body.active,
    language,
  };
  club.languages.push(made);
  addSiteMenu(made);
  return made;
});

patch('/clubs/:club/config/language/:language', onlySuper, ({ club, params, body }) => {
  const changed = languageNamed(club, params['language']);
  // There is always one default language, and it is always active.
  if (body.default) for (const entry of club.languages) entry.default = entry === changed;
  if (typeof body.active === 'boolean') changed.active = body.active;
  changed.active ||= changed.default;
  return changed;
});

del('/clubs/:club/config/language/:language', onlySuper, ({ club, params }) => {
  const removed = languageNamed(club, params['language']);
  if (removed.default) throw new Refusal(409, 'EDEFAULTLANGUAGE');
  club.languages.splice(club.languages.indexOf(removed), 1);
  return {};
});

// What search engines and link previews show

get('/clubs/:club/seo', anyone, ({ club }) => club.record.clubSeo);

patch('/clubs/:club/seo', editors, ({ club, body }) => {
  const seo = club.record.clubSeo;
  for (const field of ['titleHome', 'descriptionHome', 'separator', 'pageEnd', 'index'] as const) {
    if (field in body) Object.assign(seo, { [field]: body[field] });
  }
  const address = `/clubs/${club.id}/seo/image.jpg`;
  if (String(body.image ?? '').startsWith('data:')) {
    keepFile(address, body.image);
    seo.image = String(Date.now());
  } else if ('image' in body && !body.image) {
    dropFile(address);
    seo.image = null;
  }
  return seo.image;
});

// Legal texts

get('/clubs/:club/legalConfig', anyone, ({ club }) => {
  const { legalNoticePol, legalNoticeText, privacyPol, privacyText, cookiesPol, cookiesText } = club.legal;
  const { name, comercialName, nif, socialAddress, email, expeditionDate, expeditionNumber } = club.legalOwner ?? {};
  return {
    legalConfig: {
      ...(legalNoticePol && { legal_notice: legalNoticeText }),
      ...(privacyPol && { privacy: privacyText }),
      ...(cookiesPol && { cookies: cookiesText }),
    },
    ...(club.legalOwner && {
      LOPD: { name, comercialName, nif, socialAddress, email, expeditionDate, expeditionNumber },
    }),
  };
});

get('/clubs/:club/legalConfig/admin', editors, ({ club }) => ({
  legalConfig: club.legal,
  ...(club.legalOwner && { LOPD: club.legalOwner }),
}));

patch('/clubs/:club/legalConfig', editors, ({ club, body }) => {
  for (const field of Object.keys(club.legal)) if (field in body) Object.assign(club.legal, { [field]: body[field] });
  return club.legal;
});

patch('/clubs/:club/lopd', editors, ({ club, body }) => {
  const { domainUrl, name, comercialName, socialAddress, nif, phone, email, expeditionDate, expeditionNumber } = body;
  club.legalOwner = {
    domainUrl,
    name,
    comercialName,
    socialAddress,
    nif,
    phone,
    email,
    expeditionDate,
    expeditionNumber,
  };
  return club.legalOwner;
});

// The content site's account. Its password is write-only.

get('/clubs/:club/credentials', onlySuper, ({ club }) => club.contentSite);

put('/clubs/:club/credentials', onlySuper, ({ club, body }) => {
  const { url = '', username = '', password, postImportUrl = null } = body;
  club.contentSite = { url, username, postImportUrl, hasPassword: !!password || club.contentSite.hasPassword };
  club.record.wordpressUrl = url || null;
  return club.contentSite;
});

// Redirections

get('/clubs/:club/redirects/all', editors, ({ club }) => club.redirections);

get('/clubs/:club/redirects', anyone, ({ club, query }) => {
  const trimmed = (address: string) => address.replace(/\/$/, '');
  return club.redirections.find(({ oldUrl }) => trimmed(oldUrl) === trimmed(query['oldUrl'] ?? '')) ?? {};
});

post('/clubs/:club/redirects', editors, ({ club, body }) => {
  const { id, oldUrl, newUrl } = body;
  // Without the second check, "//elsewhere" would redirect to another site.
  if (![oldUrl, newUrl].every((path) => /^\/(?!\/)/.test(path))) throw new Refusal(400, 'EINVALIDURL');
  let saved = club.redirections.find((entry) => entry.id === String(id));
  if (id && !saved) throw notFound('EREDIRECTNOTEXISTS');
  if (saved) Object.assign(saved, { oldUrl, newUrl });
  else
    club.redirections.push((saved = { id: nextId(db.clubs.flatMap((entry) => entry.redirections)), oldUrl, newUrl }));
  return saved;
});

del('/clubs/:club/redirects/:redirection', editors, ({ club, params }) => {
  club.redirections = club.redirections.filter(({ id }) => id !== params['redirection']);
  return {};
});
