/*
 * Runs the operations listed in a tab-separated table against their clients and checks the
 * request, the moment it is sent, the result and the handling of a failure. For each row, `callOf`
 * derives sample arguments and the expected request from the row's templates, and `exceptions`
 * supplies what cannot be derived. `start` builds a fresh injector and fills the services from
 * `held`; the `platform` interceptor then records requests in `sent` and replies with `answer`, so
 * `answer` has to be set before the call. An operation is called once with all arguments and once
 * with its defaults left out, and many are called again with an error as the response. Rows that
 * describe neither a request nor an address are only checked for the method's existence.
 */
import { HttpErrorResponse, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import type { HttpInterceptorFn } from '@angular/common/http';
import { Injectable } from '@angular/core';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { isObservable, lastValueFrom, of, throwError, toArray } from 'rxjs';
import { environment } from '@environments/environment';
import type { ClubLanguageRecord, ClubRecord, Me } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { CompetitionService } from '@core/services/competition.service';
import { OrganizationsService } from '@core/services/organizations.service';
import { Phone } from '@core/services/phone.service';
import { PublicationsService } from '@core/services/publications.service';
import { TeamService } from '@core/services/team.service';
import { ApiAccountingService } from './api-accounting.service';
import { ApiAttendanceService } from './api-attendance.service';
import { ApiAuthService } from './api-auth.service';
import { ApiBannersService } from './api-banners.service';
import { ApiCalendarService } from './api-calendar.service';
import { ApiClubConfigService } from './api-club-config.service';
import { ApiClubsService } from './api-clubs.service';
import { ApiCompetitionsService } from './api-competitions.service';
import { ApiCountriesService } from './api-countries.service';
import { ApiGameFieldService } from './api-game-field.service';
import { ApiGameService } from './api-game.service';
import { ApiInjuriesService } from './api-injuries.service';
import { ApiInscriptionsService } from './api-inscriptions.service';
import { ApiMessagesService } from './api-messages.service';
import { ApiOrganizationsService } from './api-organizations.service';
import { ApiPaymentService } from './api-payment.service';
import { ApiPublicationImagesService } from './api-publication-images.service';
import { ApiPublicationsService } from './api-publications.service';
import { ApiSeasonsService } from './api-seasons.service';
import { ApiSectionsService } from './api-sections.service';
import { ApiSocialNetworksService } from './api-social-networks.service';
import { ApiSponsorsService } from './api-sponsors.service';
import { ApiStoreService } from './api-store.service';
import { ApiTeamsService } from './api-teams.service';
import { ApiUserCategoryService } from './api-user-category.service';
import { ApiUsersService } from './api-users.service';
import { ApiWordpressService } from './api-wordpress.service';
import table from './platform-api.tsv';
import { PushMessagingService } from './push-messaging.service';

/** Every client of the platform's API. */
const clients: Record<string, Type<unknown>> = {
  ApiAccountingService,
  ApiAttendanceService,
  ApiAuthService,
  ApiBannersService,
  ApiCalendarService,
  ApiClubConfigService,
  ApiClubsService,
  ApiCompetitionsService,
  ApiCountriesService,
  ApiGameFieldService,
  ApiGameService,
  ApiInjuriesService,
  ApiInscriptionsService,
  ApiMessagesService,
  ApiOrganizationsService,
  ApiPaymentService,
  ApiPublicationImagesService,
  ApiPublicationsService,
  ApiSeasonsService,
  ApiSectionsService,
  ApiSocialNetworksService,
  ApiSponsorsService,
  ApiStoreService,
  ApiTeamsService,
  ApiUserCategoryService,
  ApiUsersService,
  ApiWordpressService,
  PushMessagingService,
};

type Values = Record<string, unknown>;

/** A row of the operations table. Its URLs and bodies refer to the arguments by name. */
interface Row {
  /**
   * Line in the table file, counted from 1 with the header included; shown in the test title.
   */
  line: number;
  /**
   * A key of `clients`.
   */
  client: string;
  operation: string;
  /**
   * Names separated by commas, each optionally followed by ` = ` and its default, as in `id,
   * active = false`.
   */
  arguments: string;
  /**
   * The HTTP method, or '-' where the row describes no request.
   */
  verb: string;
  /**
   * A template in which {expression} is evaluated with the arguments in scope and then encoded.
   */
  path: string;
  /**
   * A template like `path`, where parts in square brackets are optional; `requestOf` decides which
   * are sent.
   */
  query: string;
  /**
   * A JavaScript expression over the arguments, or empty for a request without a body.
   */
  body: string;
  /**
   * With 'D' nothing may be sent until the result is read, with 'I' the request goes out at the
   * call, and '-' leaves the moment unchecked.
   */
  form: 'D' | 'I' | '-';
  /**
   * U, B, R and nothing select the expected results in the test below; A marks an operation that
   * returns an address instead of sending a request.
   */
  result: string;
  /**
   * Mostly for readers, but two phrases steer the tests: `kind` followed by a word, and `failures
   * are not logged`.
   */
  note: string;
}

/**
 * The first line holds the column names. trimEnd keeps a final line break from becoming an empty
 * row.
 */
const [head, ...lines] = table
  .trimEnd()
  .split('\n')
  .map((line) => line.split('\t'));
const rows = lines.map((cells, i) => {
  const fields = head.map((name, column) => [name, cells[column]]);
  return { line: i + 2, ...Object.fromEntries(fields) } as Row;
});

/** The application state while the operations are called. */
const held = {
  club: 'club',
  currentTeam: 'current-team',
  me: 'me',
  languageId: 'language',
  languageCode: 'XX',
  heldCompetition: 'held-competition',
  heldPhase: 'held-phase',
  heldOrganization: 'held-organization',
  neobank: environment.outside.neobank,
  twitter: environment.outside.twitterApi,
};

/** The values of the defaults that the table describes in words. */
const defaults: Values = {
  none: undefined,
  'empty list': [],
  '{club}': held.club,
  'current team': held.currentTeam,
  'signed-in user': held.me,
  'held competition': held.heldCompetition,
  'held phase': held.heldPhase,
  'held organization': held.heldOrganization,
};

/**
 * Corrects what is derived from a row. `args` changes what the operation receives, while `names`
 * and `usual` change only what the request is expected to contain.
 */
interface Exception {
  /** Arguments that need a specific value; they are never omitted. */
  args?: Values;
  /** Values for names in the row that are not arguments, or that are sent in another form. */
  names?: Values;
  /** Like `names`, for the call that omits every argument with a default. */
  usual?: Values;
  /** The stubbed response, for operations that process it. */
  answer?: unknown;
  /**
   * Tested by the presence of the key, so an explicit undefined is compared too, as for
   * getCurrentSeason.
   */
  result?: unknown;
  /** The operation awaits the phone before it sends its request. */
  waits?: true;
}

/**
 * `start` stores this feed in PublicationsService, which is where getUpdatePublications must find
 * the type and id it sends.
 */
const heldFeed = { type: 'teamLabel', id: '7' };
/**
 * The date of its single publication is the `from` expected when more are loaded.
 */
const shownFeed = { publications: [{ date: '2024-03-05T10:00:00.000Z' }] };
const message = { link: '/home', linkText: 'Home', subject: 'Subject', body: 'Text' };
/**
 * Operations using this may fetch languages as well as the club, so the answer depends on the URL:
 * a list for the languages, a club with the held id otherwise.
 */
const clubAnswer = (address: string) => (address.endsWith('language/all') ? [] : { id: held.club });

/**
 * Keyed by client and operation, as built by `nameOf`. An entry is a function where rows of the
 * same operation need different values: updateAttendance gets `exists` true in its PATCH row and
 * false in any other.
 */
const exceptions: Record<string, Exception | ((row: Row) => Exception)> = {
  'ApiAttendanceService.updateAttendance': ({ verb }) => ({ args: { exists: verb === 'PATCH' } }),
  'ApiAuthService.getAssociatedTeamIds': { answer: { 7: {} }, result: ['7'] },
  'ApiAuthService.login': {
    args: { request: { credentials: { username: 'name' } } },
    answer: { token: 'token', user: { dataProtection: true, roles: [{}] } },
  },
  'ApiCalendarService.deleteEvent': { args: { scope: { type: 'multiple', start: '2024-03-05' } } },
  'ApiCalendarService.loadEventsOfType': { args: { teamIds: ['7', '8'] }, answer: [], result: [] },
  'ApiClubConfigService.getClubLanguages': { answer: [] },
  'ApiClubConfigService.getDefaultLanguage': { answer: { id: '7' } },
  'ApiClubConfigService.updateClubConfig': { args: { config: { code: 'XX' } } },
  'ApiClubsService.getClubByUrl': { answer: clubAnswer },
  'ApiClubsService.getClubFromId': { answer: clubAnswer },
  'ApiClubsService.getExportData': {
    args: { queries: { name: 'x' }, order: { name: 'ASC' }, ranges: {}, extra: {} },
  },
  'ApiClubsService.getFilteredData': {
    args: { queries: { name: 'x' }, page: { size: 5, offset: 10 }, order: { name: 'ASC' }, ranges: {}, extra: {} },
  },
  'ApiClubsService.getImageToDownload': { args: { address: 'https://pictures.example/1.png' } },
  'ApiClubsService.refreshClubData': { answer: clubAnswer },
  'ApiClubsService.scrapeAppVersion': { names: { platform: 'android' } },
  'ApiClubsService.updateClubData': { args: { club: { id: held.club } } },
  'ApiCompetitionsService.getScraper': ({ note }) => ({ args: { kind: /kind (\w+)/.exec(note)?.[1] } }),
  'ApiCompetitionsService.setScraperName': ({ note }) => ({ args: { kind: /kind (\w+)/.exec(note)?.[1] } }),
  'ApiCompetitionsService.vinculateFederatioScraper': { args: { links: [{ id: '7' }] } },
  'ApiCompetitionsService.vinculateOWScraper': { args: { links: [{ id: '7' }] } },
  'ApiGameService.getGamesByClub': { args: { group: undefined } },
  'ApiInscriptionsService.getInscriptionRequestCount': { usual: { registration: 'null' } },
  'ApiInscriptionsService.getInscriptionsReceivedByIdNew': {
    names: { words: ['VALIDATION_PENDING', 'PENDING_ASSIGNMENT_TEAM', 'REJECTED'] },
    usual: { words: ['VALIDATION_PENDING', 'PENDING_ASSIGNMENT_TEAM', 'ACCEPTED'] },
  },
  'ApiInscriptionsService.requestRol': { usual: { supervised: undefined, focus: undefined } },
  'ApiInscriptionsService.updateInscriptionRequest': { args: { step: 3 } },
  'ApiMessagesService.getUserCountNotification': {
    args: { channels: ['push'], force: true },
    names: { channel: ['push'] },
  },
  'ApiMessagesService.sendUserNotification': {
    args: { message, channels: { push: true, email: true } },
    names: { ...message, title: message.subject, channel: ['email', 'push'] },
  },
  'ApiPaymentService.generateRedsysForm': { usual: { token: 'null' } },
  'ApiPaymentService.generateRedsysFormById': { usual: { owner: 'null' } },
  'ApiPaymentService.getPublicStripe': { answer: btoa('key'), result: 'key' },
  'ApiPaymentService.sendCheckOutData': {
    args: { data: { a: 1 }, purchases: [] },
    names: { data: btoa('{"a":1}'), purchases: btoa('[]') },
  },
  'ApiPublicationsService.getPublications': { args: { type: 'teamLabel' } },
  'ApiPublicationsService.getUpdatePublications': { args: { resetType: false }, names: heldFeed },
  'ApiPublicationsService.loadMorePublications': {
    args: { feed: { ...shownFeed, ...heldFeed } },
    names: { ...heldFeed, from: shownFeed.publications[0].date },
  },
  'ApiPublicationsService.loadMorePublicationsCategory': {
    args: { feed: shownFeed },
    names: { from: shownFeed.publications[0].date },
  },
  'ApiPublicationsService.searchCategory': { args: { category: { id: '7' }, active: false } },
  'ApiSeasonsService.getCurrentSeason': { names: { type: '' }, answer: [], result: undefined },
  'ApiSeasonsService.getSeasonToShow': { names: { type: '' }, answer: [], result: undefined },
  'ApiSeasonsService.getSeasons': { answer: [] },
  'ApiSectionsService.getAllSections': { answer: { rows: [{ id: '7' }] }, result: [{ id: '7' }] },
  'ApiSocialNetworksService.autoPostTwitter': {
    args: { clubName: 'Club', clubId: '3', publication: '7' },
    names: { status: `Mira mi nueva publicación en Club: ${location.origin}/club/3/publication/7` },
  },
  'ApiSponsorsService.createSponsorCategory': { args: { category: { sectionId: '7', section: true } } },
  'ApiTeamsService.createTeamExistingMember': { usual: { team: held.currentTeam } },
  'ApiTeamsService.deleteTeamCoach': { usual: { team: held.currentTeam } },
  'ApiTeamsService.deleteTeamPlayer': { usual: { team: held.currentTeam } },
  'ApiUserCategoryService.getUserCategories': { names: { active: 'true' } },
  'ApiUserCategoryService.searchUserCategory': { args: { category: { id: '7', children: true }, withUsers: true } },
  'ApiUsersService.createClubMember': { usual: { memberNumber: undefined } },
  'ApiUsersService.getPublicUserInfoNew': {
    names: { expands: ['documentation', 'address', 'club', 'paymentData', 'userCategory', 'extraMedical'] },
    usual: { expands: ['documentation', 'address', 'club'] },
  },
  'ApiUsersService.getUsersForUserList': {
    args: { roleCodes: 'PLA,COA', userTypes: 'CLI' },
    names: { filter: '{"queries":{"userRole_roleCode_code":["PLA","COA"],"userType_type":["CLI"]}}' },
  },
  'ApiUsersService.importUsers': {
    args: { team: '7', consents: { clubNotificationsResponsibleAll: true, dataPrivacyAll: false } },
    names: { team: 7, clubNotificationsResponsibleAll: true, dataPrivacyAll: false },
    usual: { team: undefined, role: undefined },
  },
  'ApiUsersService.sendMailRegistration': {
    args: { body: { id: '7', token: 'x' } },
    names: { body: { token: 'x' }, ids: ['7'] },
  },
  'ApiWordpressService.createPage': { usual: { pageMasterId: undefined } },
  'PushMessagingService.deleteToken': { names: { deviceToken: 'device' }, waits: true },
  'PushMessagingService.getToken': { names: { deviceToken: 'device' } },
};

const nameOf = (row: Row) => `${row.client}.${row.operation}`;

/**
 * Gives an empty object where there is no entry, so callers can destructure it and test its keys
 * without a check.
 */
function exceptionOf(row: Row): Exception {
  const exception = exceptions[nameOf(row)] ?? {};
  return typeof exception === 'function' ? exception(row) : exception;
}

/**
 * Replaces the device with fixed values that answer at once. The token 'device' is the one
 * `exceptions` expects in the requests of PushMessagingService.
 */
@Injectable()
class TestPhone extends Phone {
  override readonly platform = 'android';
  override pushTokens = () => of('device');
  override pushToken = async () => 'device';
  override openViewer = () => ({ show: () => undefined, closeIfEmpty: () => undefined });
}

/**
 * Makes every name a parameter of a new function, so the expression can use it like a variable;
 * the keys must therefore be valid identifiers. The parentheses make `{ id }` an object rather
 * than a block: with id '7' it gives { id: '7' }.
 */
function evaluate(expression: string, names: Values): unknown {
  return new Function(...Object.keys(names), `return (${expression})`)(...Object.values(names));
}

interface Argument {
  name: string;
  /**
   * The default as the table writes it; undefined marks a required argument, which is never left
   * out.
   */
  usual?: string;
}

/**
 * Splits only at commas followed by a whole word and then a comma, ` =` or the end, so commas
 * inside a default survive: `a, b = [1, 2], c` gives `a`, `b = [1, 2]` and `c`.
 */
const argumentsOf = (row: Row): Argument[] =>
  row.arguments.split(/, (?=\w+(?:,| =|$))/).flatMap((text) => {
    const [name, usual] = text.split(' = ');
    // An empty cell still splits into one empty text, which must not count as an argument.
    return name ? [{ name, usual }] : [];
  });

/** Returns a sample value that identifies its argument and needs URL encoding. */
function sampleOf({ name, usual = '' }: Argument, { query, body, form }: Row): unknown {
  // An argument that is the whole body or is spread has to be an object; its own name as the key
  // keeps it recognisable.
  if (body === name || (query + body).includes(`...${name}`)) return { [name]: 'field' };
  // Only true makes such an optional part appear in the URL.
  if (query.includes(`[&${name}=true]`)) return true;
  // Turning false into true makes the value differ from its default, so an ignored argument shows
  // up. Numbers keep their default: `10` gives 10.
  if (/^(true|false|\d+)$/.test(usual)) return evaluate(usual.replace('false', 'true'), {});
  if (/^"(true|false)"$/.test(usual)) return 'true';
  // The suffix proves that values are encoded: `team` is passed as `team/&` and must appear in a
  // URL as `team%2F%26`. Rows of form '-' get the bare name.
  return form === '-' ? name : `${name}/&`;
}

/**
 * Gives the value that a left-out argument is expected to have in the request.
 */
function usualOf({ name, usual = '' }: Argument): unknown {
  // These words can mean the id or the code of the language, so the argument's own name picks the
  // value from `held`.
  if (usual === 'language in use') return held[name as keyof typeof held];
  // `in` is needed because `none` is a known word whose value is undefined. Anything else is read
  // as a literal, so `"ASC"` gives the string ASC.
  return usual in defaults ? defaults[usual] : evaluate(usual, {});
}

/**
 * Null and undefined become an empty string. Lists are encoded item by item and joined by bare
 * commas, so ['7', 'a/b'] gives `7,a%2Fb`.
 */
const encode = (value: unknown) =>
  [value ?? '']
    .flat()
    .map((item) => encodeURIComponent(String(item)))
    .join(',');
/**
 * Values that leave an optional query part out. False is not among them and counts as given.
 */
const isGiven = (value: unknown) => ![undefined, null, '', '-1', -1, '0', 0].includes(value as string);
/** Strips the API's base URL and decodes commas, which are valid unencoded. */
const readable = (address: string) => address.replace(environment.api.URL, '').replaceAll('%2C', ',');
/** External services take form-encoded bodies, which are sent as strings. */
const asSent = (body: unknown) =>
  typeof body === 'string' ? Object.fromEntries(new URLSearchParams(body)) : JSON.parse(JSON.stringify(body ?? null));

/** Builds the request that the row describes. Optional query parts depend on their value or on a flag. */
function requestOf(row: Row, names: Values, withFlags: boolean) {
  // In a URL, `club` means the id of the current club even if an argument has that name. The body
  // below reverses this order, so that updateClubData can send its `club` object.
  const address = { ...names, club: held.club };
  const fill = (template: string) =>
    template.replace(/\{(\.{3})?([^}]+)\}/g, (_, isSpread, expression, position) => {
      const value = evaluate(expression, address);
      if (position === 0) return String(value); // A whole address of another service.
      return isSpread ? readable(String(new URLSearchParams(value as Record<string, string>))) : encode(value);
    });
  // Decides whether an optional part of the query belongs in the request, given the values of this
  // call.
  const isSent = (part: string) => {
    // {club} is skipped because it has a value in every call and would say nothing about the part.
    // One given value among the others is enough.
    const values = [...part.matchAll(/\{(?!club\})([^}]+)\}/g)].map(([, name]) => evaluate(name, address));
    if (values.length) return values.some(isGiven);
    const [, key, flag] = /^[?&](\w+)=(true|false)$/.exec(part) ?? [];
    // With `active` set to 'true', `&active=true` is sent and `&active=false` is not. A part whose
    // key is unknown appears only if no argument was left out.
    return key in names ? String(names[key]) === flag : withFlags;
  };
  // Dropping the first part can leave a query that starts with `&`, which becomes `?` below:
  // `[&a={a}][&b={b}]` without `a` and with `b` as 1 ends up as `?b=1`.
  const query = row.query.replace(/\[(.+?)\]/g, (_, part: string) => (isSent(part) ? part : ''));
  return {
    request: `${row.verb} ${readable(fill(row.path) + fill(query).replace(/^&/, '?'))}`,
    body: row.body ? asSent(evaluate(row.body, { club: held.club, ...names })) : null,
  };
}

/** Returns the arguments for the row's operation and the expected request. */
function callOf(row: Row, withDefaults: boolean) {
  const { args = {}, names, usual } = exceptionOf(row);
  const given = argumentsOf(row).map((argument) => {
    const { name } = argument;
    // Only arguments with a default can be left out, and those fixed by `args` are passed in both
    // turns.
    const isLeftOut = withDefaults && argument.usual !== undefined && !(name in args);
    const value = name in args ? args[name] : sampleOf(argument, row);
    // `value` is what the operation receives, and undefined triggers its default; `meaning` is
    // what the request should then contain. For `active = false` the second turn passes undefined
    // and expects false.
    return { name, isLeftOut, value: isLeftOut ? undefined : value, meaning: isLeftOut ? usualOf(argument) : value };
  });
  const meanings = Object.fromEntries(given.map(({ name, meaning }) => [name, meaning]));
  const areAllGiven = !given.some(({ isLeftOut }) => isLeftOut);
  // Later spreads win: the held state gives way to the arguments, these to `names`, and `usual`
  // overrides everything in the turn without defaults.
  return {
    args: given.map(({ value }) => value),
    request: requestOf(row, { ...held, ...meanings, ...names, ...(withDefaults && usual) }, areAllGiven),
  };
}

/** Collects every value that an operation returns or emits; rejects if the operation fails. */
const resultsOf = async (result: unknown) =>
  isObservable(result) ? lastValueFrom(result.pipe(toArray())) : [await result];

/**
 * A single shared instance, because the interceptor and the final assertion both compare by
 * identity.
 */
const failure = new HttpErrorResponse({ status: 500 });

/** The stubbed response: a value, a function of the URL, or an error. */
let answer: unknown;
/**
 * Filled by `platform` in the order of sending and emptied by `start`.
 */
let sent: { request: string; body: unknown }[] = [];

/**
 * Replies without calling the next handler, so nothing reaches the network. The reply is
 * synchronous, which lets a test look at `sent` right after the call.
 */
const platform: HttpInterceptorFn = ({ method, urlWithParams, body, responseType }) => {
  // Recorded before the failure is considered, so failed requests are kept as well.
  sent.push({ request: `${method} ${readable(urlWithParams)}`, body: asSent(body) });
  if (answer === failure) return throwError(() => failure);
  const json = typeof answer === 'function' ? answer(urlWithParams) : answer;
  // Only JSON requests get the stubbed answer; the other response types get a fixed body of the
  // matching kind.
  const bodies = { json, text: 'text', blob: new Blob(), arraybuffer: new ArrayBuffer(1) };
  return of(new HttpResponse({ body: bodies[responseType] }));
};

/**
 * Builds a new injector on every call, so nothing an operation caches can spare the next turn its
 * request. The state set here supplies the values that `defaults` and the templates refer to.
 */
function start(client: string): Record<string, (...args: unknown[]) => unknown> {
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      provideTranslateService(),
      provideHttpClient(withInterceptors([platform])),
      { provide: Phone, useClass: TestPhone },
    ],
  });
  const clubsService = TestBed.inject(ClubsService);
  clubsService.setClubData({ id: held.club, clubModules: {} } as ClubRecord);
  clubsService.setLanguageInUse({ id: held.languageId, language: { code: held.languageCode } } as ClubLanguageRecord);
  TestBed.inject(AuthService).setToken('token');
  TestBed.inject(AuthService).setStorageCurrentUser({ id: held.me } as Me, 'token');
  TestBed.inject(TeamService).setTeamId(held.currentTeam);
  TestBed.inject(CompetitionService).setCompetitionId(held.heldCompetition);
  TestBed.inject(CompetitionService).setPhaseId(held.heldPhase);
  TestBed.inject(OrganizationsService).setOrganizationId(held.heldOrganization);
  TestBed.inject(PublicationsService).setPublications({ ...heldFeed, publications: [] });
  // Drops whatever the set-up above may have sent. The client is created afterwards, so a request
  // from its constructor would count.
  sent = [];
  return TestBed.inject(clients[client]) as ReturnType<typeof start>;
}

describe('the table of operations', () => {
  // The environment object is shared by the whole module, so the flag changed below is put back
  // after each test.
  const { app } = environment;

  beforeEach(() => {
    answer = null;
    // Some requests are only sent by the phone application.
    environment.app = true;
    // Gives operations that turn a download into an object URL a fixed address.
    vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:file');
  });

  afterEach(() => {
    environment.app = app;
    vi.restoreAllMocks();
    localStorage.clear();
  });

  it('names every client', () => {
    // Fails when a client lacks rows or a row names an unknown client. Only the table's side is
    // sorted, so `clients` has to stay in alphabetical order.
    expect(Object.keys(clients)).toEqual([...new Set(rows.map((row) => row.client))].sort());
  });

  it.each(rows.map((row) => [nameOf(row), row.line, row] as const))('%s, line %i', async (name, _line, row) => {
    // Without a request or an address there is nothing to compare, so it is enough that the method
    // exists.
    if (row.verb === '-' && row.result !== 'A') {
      expect(start(row.client)[row.operation]).toBeTypeOf('function');
      return;
    }
    const exception = exceptionOf(row);
    // One call may send several requests, each described by its own row, so such a row only has to
    // be among those sent.
    const isOneOfSeveral = rows.filter((other) => nameOf(other) === name).length > 1;
    // One answer per turn. The falsy pair false and null shows whether an operation passes such
    // answers on or replaces them.
    const answers = 'answer' in exception ? [exception.answer, exception.answer] : [false, null];
    const records = 'answer' in exception ? answers : [{}, {}];
    // What the caller should get in each turn: U gives {} for both false and null, B keeps false
    // but gives {} for null, and R passes both through. Any other code leaves `shapes` undefined
    // and the result unchecked.
    const shapes = { U: records, B: [false, {}], R: answers, nothing: [undefined, undefined] }[row.result];

    // Turn 0 passes every argument, turn 1 leaves out those with a default.
    for (const [turn, withDefaults] of [false, true].entries()) {
      const { args, request } = callOf(row, withDefaults);
      answer = answers[turn];
      const result = start(row.client)[row.operation](...args);
      if (row.result === 'A') {
        // The verb of these rows is '-', so the expected text starts with `- ` and the address is
        // prefixed to match.
        expect(`- ${readable(result as string)}`).toBe(request.request);
        continue;
      }
      // Must stay ahead of `resultsOf`, whose subscription is what triggers a deferred request.
      if (row.form === 'D') expect(sent, 'nothing is sent before the result is read').toEqual([]);
      if (row.form === 'I' && !exception.waits) expect(sent, 'sent at the call').not.toEqual([]);
      const results = await resultsOf(result);
      expect(sent).toEqual(isOneOfSeveral ? expect.arrayContaining([request]) : [request]);
      // An explicit result takes precedence over the shapes. For 'nothing', a deferred operation
      // must complete without emitting, which gives an empty list, while a promise gives one
      // undefined.
      if ('result' in exception) expect(results).toEqual([exception.result]);
      else if (shapes) expect(results).toEqual(row.form === 'D' && row.result === 'nothing' ? [] : [shapes[turn]]);
    }

    // Only the operations that hand a response to the caller are also tried with an error.
    if (!['U', 'B', 'R'].includes(row.result)) return;
    const operations = start(row.client);
    // Set after `start`, so the set-up does not run into the failure.
    answer = failure;
    const log = vi.spyOn(console, 'error').mockReturnValue();
    // The very same error object must reach the caller, neither wrapped nor swallowed.
    await expect(resultsOf(operations[row.operation](...callOf(row, false).args))).rejects.toBe(failure);
    // A failure is logged exactly once, or not at all where the note says so.
    expect(log, 'lines on the console').toHaveBeenCalledTimes(row.note.includes('failures are not logged') ? 0 : 1);
  });
});
