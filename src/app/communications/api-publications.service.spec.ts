/*
 * Runs the publications client against a fake HTTP backend and checks both the requests it sends
 * and what the shared services hold afterwards. Each test starts a request, answers it by hand
 * through `http`, then looks at the result or at `holder`. Because the tests decide when an answer
 * arrives, they can change the club between a request and its answer.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { CategoryService } from '@core/services/category.service';
import { ClubsService } from '@core/services/clubs.service';
import { PublicationsService } from '@core/services/publications.service';
import type { Feed } from '@core/services/publications.service';
import { ApiPublicationsService } from './api-publications.service';

const stored = { id: '5', name: 'Noticias', description: null };
const texts = { id: '77', name: 'News', lastSlug: 'news' };
/**
 * The texts have an id of their own, '77'. The expected result has '5', so a merge that let the id
 * of the texts win would fail.
 */
const merged = { ...stored, id: '5', name: 'News', lastSlug: 'news' };

describe('ApiPublicationsService', () => {
  let client: ApiPublicationsService;
  let holder: PublicationsService;
  let http: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
    });
    TestBed.inject(ClubsService).setClubId('1');
    client = TestBed.inject(ApiPublicationsService);
    holder = TestBed.inject(PublicationsService);
    http = TestBed.inject(HttpTestingController);
  });

  // `firstValueFrom` subscribes at once, which sends the request, so it has to come before
  // `expectOne`. That call fails unless exactly one request is open.
  function answer<T>(request: Observable<T>, body: object): Promise<T> {
    const result = firstValueFrom(request);
    http.expectOne(() => true).flush(body);
    return result;
  }

  // Builds one publication per day, with the day as its id. The date pads with a fixed zero, so
  // only the days 1 to 9 give valid dates.
  const posts = (...days: number[]) => days.map((day) => ({ id: String(day), date: `2024-03-0${day}T10:00:00.000Z` }));
  const heldIds = () => holder.getPublications().publications.map(({ id }) => id);

  it('puts the texts of the language over a category and keeps its id', async () => {
    const asOne = { ...stored, publicationCategoryLanguage: texts };
    const asList = { ...stored, publicationCategoryLanguage: [texts] };

    expect(await answer(client.searchCategorySlug('news'), asOne)).toMatchObject(merged);
    expect(await answer(client.searchCategory({ id: '5' }), asList)).toMatchObject(merged);
    // Without texts for the language, the category has to come back unchanged.
    expect(await answer(client.searchCategory({ id: '5' }), stored)).toEqual(stored);
    expect(await answer(client.clubCategories(), [{ ...asList, publicationCategory: [asList, stored] }])).toMatchObject(
      [{ ...merged, publicationCategory: [merged, stored] }],
    );

    // The second publication has no card, which has to pass through without an error.
    const publications = [{ id: '1', card: { title: 'x', categories: [asOne, stored] } }, { id: '2' }];
    expect(await answer(client.getPublications(), publications)).toMatchObject([
      { id: '1', card: { title: 'x', categories: [merged, stored] } },
      { id: '2' },
    ]);
  });

  it('goes on behind the last publication that is not pinned', async () => {
    const [pinned, newer] = posts(1, 9);
    const ask = (publications: object[]) => {
      client.loadMorePublications({ publications, type: '', id: '-1' } as unknown as Feed).subscribe();
      return http.expectOne(() => true).request.urlWithParams;
    };
    expect(ask([{ ...pinned, isSet: true }, newer])).toContain(
      '&from=2024-03-09T10%3A00%3A00.000Z&desc=true&isSet=false',
    );
    // With nothing but pinned publications there is no date to continue from, so the request must
    // leave out `from` and still exclude the pinned ones.
    const afterPinnedOnly = ask([{ ...pinned, isSet: true }]);
    expect(afterPinnedOnly).toContain('&isSet=false');
    expect(afterPinnedOnly).not.toContain('from=');
  });

  it('goes on behind the last publication, in the record that the screen holds', async () => {
    const feed = { publications: [], type: 'teamLabel', id: '12' };
    // The feed object itself is handed over, because the last check of identity below depends on
    // the client updating this object and not a copy.
    holder.setPublications(feed);
    await answer(client.getUpdatePublications(), posts(9, 8));

    const more = firstValueFrom(client.loadMorePublications(feed));
    const request = http.expectOne(({ urlWithParams }) =>
      urlWithParams.includes('&teamLabel=12&from=2024-03-08T10%3A00%3A00.000Z&desc=true&isSet=false&limit=5'),
    );
    request.flush(posts(7));
    await more;
    expect(heldIds()).toEqual(['9', '8', '7']);
    expect(holder.getPublications()).toBe(feed);

    // A reload replaces the list: '8' and '7' are gone, although the feed still held them.
    await answer(client.getUpdatePublications(), posts(9));
    expect(heldIds()).toEqual(['9']);
  });

  it('keeps nothing that arrives after the club has changed', async () => {
    const page = firstValueFrom(client.getUpdatePublications());
    const category = client.setCategory('news');
    // Both requests are already on their way at this point and belong to club '1'.
    TestBed.inject(ClubsService).setClubId('2');
    // The category is answered first by its own address, which leaves the page as the single open
    // request for the catch-all match that follows.
    http.expectOne(({ url }) => url.includes('/category?')).flush({ ...stored, publicationCategoryLanguage: texts });
    http.expectOne(() => true).flush(posts(9));
    await page;
    expect(heldIds()).toEqual([]);
    expect(await category).toBeNull();
    expect(TestBed.inject(CategoryService).getCategory()).toBeNull();
  });

  it('holds no category that nobody waits for any more', async () => {
    // The request is still sent and answered; `isWanted` only decides whether the answer is
    // stored.
    const category = client.setCategory('news', () => false);
    http.expectOne(() => true).flush({ ...stored, publicationCategoryLanguage: texts });
    await category;
    expect(TestBed.inject(CategoryService).getCategory()).toBeNull();
  });

  it('holds no category when the address names none', async () => {
    const category = client.setCategory('gone');
    http.expectOne(() => true).flush(null);
    expect(await category).toBeNull();
  });
});
