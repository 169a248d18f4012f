/*
 * Checks how clubs are loaded, how a language is selected and how club pictures are cached, with a
 * fake HTTP backend in place of the platform. A load is started first, its pending requests are
 * then flushed by hand, and the result is read from the shared `ClubsService`. The order in which
 * requests are flushed therefore decides which load finishes first. The page address comes from a
 * variable that a test sets before loading.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { ClubLanguageRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { StorageKey } from '@core/services/device-storage.service';
import { PageAddress } from '@core/services/page-address.service';
import { ApiClubsService } from './api-clubs.service';

const language = (id: string, clubId: string, code: string, region: string, more = {}): ClubLanguageRecord => ({
  id,
  clubId,
  languageCode: code,
  default: false,
  active: true,
  language: { code, region, name: code, active: true },
  ...more,
});
/**
 * Ids repeat across clubs, so only `clubId` tells which club a list belongs to. Languages 2 and 3
 * share the code EN, and 4 is inactive.
 */
const languagesOf = (clubId: string) => [
  language('1', clubId, 'ES', 'ES', { default: true }),
  language('2', clubId, 'EN', 'GB'),
  language('3', clubId, 'EN', 'us'),
  language('4', clubId, 'CA', 'ES', { active: false }),
];

describe('ApiClubsService', () => {
  let api: ApiClubsService;
  let clubs: ClubsService;
  let http: HttpTestingController;
  let path = '/es';

  /** Responds to the three pending requests of a club load. */
  const answer = (id: string, more: object = { clubImages: {} }) => {
    // `more` is spread last. The default `clubImages` keeps the load from sending a fourth request
    // for pictures; passing `{}` triggers it.
    const record = { id, name: `Club ${id}`, clubConfig: { languageCode: 'ES', languageRegion: 'ES' }, ...more };
    http.expectOne((request) => request.url.endsWith(`/clubs/${id}`)).flush(record);
    http.expectOne((request) => request.url.endsWith(`/clubs/${id}/color`)).flush({ linkColor: `${id},50,50` });
    // `match` accepts zero requests, where `expectOne` would throw: a list already held for the
    // current club is not fetched again.
    http
      .match((request) => request.url.endsWith(`/clubs/${id}/config/language/all`))
      .forEach((request) => {
        request.flush(languagesOf(id));
      });
  };
  const load = (id: string) => {
    // With an id given, the load awaits nothing before sending its requests, so they can be
    // answered as soon as this call returns.
    const club = api.getClubFromId(id);
    answer(id);
    return club;
  };

  beforeEach(() => {
    localStorage.clear();
    path = '/es';
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTranslateService(),
        {
          provide: PageAddress,
          useValue: {
            // A getter, so that a `path` assigned after the injection still takes effect.
            get path() {
              return path;
            },
          },
        },
      ],
    });
    api = TestBed.inject(ApiClubsService);
    clubs = TestBed.inject(ClubsService);
    http = TestBed.inject(HttpTestingController);
  });

  it('of two loads takes the one asked for last, whichever answers first', async () => {
    const slow = api.getClubFromId('2');
    const last = api.getClubFromId('1');
    answer('1');
    await last;
    // Club 2 took turn 1 and club 1 turn 2, so this late answer no longer matches `latestLoad` and
    // is not installed.
    answer('2');
    await slow;
    expect(clubs.getClubId()).toBe('1');
    expect(clubs.getClubData()?.name).toBe('Club 1');
    expect(clubs.getClubLanguages().every(({ clubId }) => clubId === '1')).toBe(true);
    expect(document.documentElement.style.getPropertyValue('--link-color')).toBe('hsl(1, 50%, 50%)');
  });

  it('leaves the club whole when another one cannot be loaded', async () => {
    await load('1');
    const failing = api.getClubFromId('2');
    http.expectOne((request) => request.url.endsWith('/clubs/2')).flush({ id: '2', clubImages: {} });
    http
      .expectOne((request) => request.url.endsWith('/clubs/2/color'))
      .flush(null, { status: 500, statusText: 'Error' });
    // The language request of club 2 stays unanswered: `Promise.all` rejects on the first failure,
    // before anything is installed.
    await expect(failing).rejects.toMatchObject({ status: 500 });
    expect([clubs.getClubId(), clubs.getClubData()?.id, clubs.getClubLanguages()[0].clubId]).toEqual(['1', '1', '1']);
    expect(localStorage.getItem(StorageKey.clubId)).toBe('1');
  });

  it.each([
    ['/es/news', null, '1'],
    ['/en/news', null, '2'],
    // Both English variants share one URL segment, so the previously selected one is kept.
    ['/en/news', '3', '3'],
    ['/xx/news', '2', '2'],
    ['/xx/news', null, '1'],
    // The stored language has been disabled since it was selected.
    ['/ca/news', '4', '1'],
  ])('at %s with the language %s chosen before speaks language %s', async (address, chosen, expected) => {
    path = address;
    const stored = languagesOf('1').find(({ id }) => id === chosen);
    // Must be stored before the load, which reads it while installing the club. It counts only
    // because its `clubId` equals the loaded club's.
    if (stored) localStorage.setItem(StorageKey.language, JSON.stringify(stored));
    await load('1');
    expect(clubs.getLanguageInUse()?.id).toBe(expected);
  });

  it.each([
    [{ navbar: '5' }, 200, { navbar: '5' }],
    [null, 500, undefined],
  ])('asks for the pictures that the record of an old club lacks: %o', async (images, status, held) => {
    const loading = api.getClubFromId('1');
    answer('1', {});
    // The pictures are requested only after the record's promise has resolved, so the expectation
    // is retried until the request exists.
    const read = await vi.waitFor(() => http.expectOne((request) => request.url.endsWith('/clubs/1/images')));
    read.flush(images, { status, statusText: 'Answer' });
    await loading;
    expect(clubs.getClubData()?.clubImages).toEqual(held);
  });

  it("answers a club's pictures from its own record only, until a new one is saved", () => {
    clubs.setClubId('1');
    api.getImagesFromClub().subscribe();
    http.expectOne((request) => request.url.endsWith('/clubs/1/images')).flush({ navbar: '5' });
    api.getImagesFromClub().subscribe((images) => expect(images).toEqual({ navbar: '5' }));
    http.expectNone((request) => request.url.endsWith('/clubs/1/images'));
    api.getImagesFromClub('2').subscribe();
    http.expectOne((request) => request.url.endsWith('/clubs/2/images')).flush({});
    api.uploadLogo('1', 'data:').subscribe();
    // The held pictures are dropped when the upload succeeds, not when it is sent, so this flush
    // is what makes the next read send a request.
    http.expectOne((request) => request.url.endsWith('/clubs/1/logo')).flush({});
    api.getImagesFromClub().subscribe();
    http.expectOne((request) => request.url.endsWith('/clubs/1/images')).flush({ navbar: '6' });
  });
});
