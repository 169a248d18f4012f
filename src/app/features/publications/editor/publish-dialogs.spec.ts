/*
 * Drives the create, edit and import dialogs through Material harnesses and answers their requests
 * by hand. A test signs a user in, opens a dialog, and then flushes each request in the order the
 * dialog sends it, because the next step waits for that answer. The request bodies and the promise
 * from `openDialog` show the result. Club, languages and a held game are set up before each test,
 * so the tests differ in role, dialog data and current page.
 */
import type { HarnessLoader } from '@angular/cdk/testing';
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MatCheckboxHarness } from '@angular/material/checkbox/testing';
import { MatDialogHarness } from '@angular/material/dialog/testing';
import { MatInputHarness } from '@angular/material/input/testing';
import { MatSlideToggleHarness } from '@angular/material/slide-toggle/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { ClubLanguageRecord, ClubRecord, GameRecord, RoleCode } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { GameService } from '@core/services/game.service';
import { openDialog } from '@shared/dialogs/open-dialog';
import type { PublicationRecord } from '../publication';
import { EditPublicationDialogComponent } from './edit-publication-dialog.component';
import { PublishDialogComponent } from './publish-dialog.component';
import { PublishImportDialogComponent } from './publish-import-dialog.component';

/**
 * Dialogs are attached outside the component that opens them. This empty one only supplies a
 * fixture for the loader that searches the whole document.
 */
@Component({ template: '' })
class PageComponent {}

const languages = [
  { id: '11', default: true, active: true, language: { code: 'ES', region: 'ES' } },
  { id: '13', active: true, language: { code: 'CA', region: 'ES' } },
] as ClubLanguageRecord[];
/**
 * The id matches the one in '/games/5', the page on which this game may become a tag.
 */
const game = { id: '5', localTeam: { name: 'Faro' }, visitorTeam: { name: 'Puerto' } } as GameRecord;
/**
 * The record's own id and its master id differ, so a request to '/publications/71' shows that the
 * master id was used.
 */
const stored = {
  ...{ id: '81', publicationMasterId: '71', clubId: '1', userId: '7', date: '2026-03-05T18:30:00.000Z' },
  ...{ isPrivate: false, active: true, languageId: '13', languageCode: 'ca', likes: [] },
  card: { title: 'Sopar', text: null, images: ['4'], video: null, games: [], teams: [], categories: [] },
} as unknown as PublicationRecord;

describe('the editor of publications', () => {
  let loader: HarnessLoader;
  let http: HttpTestingController;

  const button = (text: string) => loader.getHarness(MatButtonHarness.with({ text }));
  const box = (label: string) => loader.getHarness(MatCheckboxHarness.with({ label }));
  const facebook = () => loader.getHarness(MatSlideToggleHarness.with({ label: 'Facebook' }));
  // The query string is cut off before the path is compared. `expectOne` throws unless exactly one
  // open request matches, which lets `vi.waitFor` retry until the request has been sent.
  const asked = (path: string) => http.expectOne(({ url }) => url.split('?')[0].endsWith(path));
  // `getHarness` returns the first input in the document, which here is the title.
  const writeTitle = async () => (await loader.getHarness(MatInputHarness)).setValue('Cena');

  // Has to run before a dialog is opened, because the dialogs work out the user's rights once, on
  // creation.
  function signIn(role: RoleCode, canPublish = true): void {
    const me = { id: '7', roles: [{ code: role, clubId: '1' }], permissions: { role: { PUB: canPublish }, user: {} } };
    localStorage.setItem('currentUser', JSON.stringify({ me, token: 'secret' }));
  }

  beforeEach(() => {
    // Removes the user that an earlier test stored.
    localStorage.clear();
    // The game route has no component. It is there to put `gameId` into the router state.
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideRouter([{ path: 'games/:gameId', children: [] }]),
        provideTranslateService(),
      ],
    });
    const clubs = TestBed.inject(ClubsService);
    clubs.setClubId('1');
    // The page id makes the Facebook switch usable. The dialog reads this configuration once, so
    // it must be in place before opening.
    clubs.setClubData({ id: '1', clubConfig: { facebookPageId: '3' } } as ClubRecord);
    clubs.setClubLanguages(languages);
    // The game is held in every test, so only the current page decides whether it becomes a tag.
    TestBed.inject(GameService).setGame(game);
    loader = TestbedHarnessEnvironment.documentRootLoader(TestBed.createComponent(PageComponent));
    http = TestBed.inject(HttpTestingController);
  });

  it.each([
    ['nothing', undefined, { publicationMasterId: '-1', games: [] }],
    ['an empty record on the page of a game', {}, { games: ['5'] }, '/games/5'],
    ['an empty record on a later page', {}, { games: [] }],
    [
      'what to translate',
      { original: { ...stored, languageId: '11' } },
      { publicationMasterId: '71', isPrivate: true, games: [] },
      '/games/5',
    ],
  ])('opened with %s sends what belongs to it', async (_what, data, expected, page = '/') => {
    signIn('EDI');
    await TestBed.inject(Router).navigateByUrl(page);
    void openDialog(TestBed.inject(Injector), PublishDialogComponent, data);
    // Only a translation loads anything. It asks twice, on opening and again after the click, so
    // this is called twice and does nothing in the other cases.
    const answerWith = async (isPrivate: boolean) => {
      if (!data || !('original' in data)) return;
      const original = { ...stored, languageId: '11', isPrivate };
      (await vi.waitFor(() => asked('/clubs/1/publications/71'))).flush(original);
    };
    await answerWith(false);
    await writeTitle();
    await (await button(data && 'original' in data ? 'global.common.translate' : 'global.button.publish')).click();
    // A colleague has made the original private meanwhile.
    await answerWith(true);
    const { body } = (await vi.waitFor(() => asked('/new/clubs/1/publications'))).request;
    // The user never touched the privacy box, so the translation case expects true, the value from
    // the second answer, although the first said false.
    expect(body).toMatchObject({ title: 'Cena', asClub: true, text: '', video: '', ...expected });
    // `toMatchObject` ignores extra keys, so it would not notice a master id sent for an empty
    // record. This checks that the key is absent there.
    expect('publicationMasterId' in body).toBe('publicationMasterId' in expected);
    // The original is in '11', which leaves '13' for its translation. New publications go out in
    // '11'.
    expect(body.languageId).toBe(body.publicationMasterId === '71' ? '13' : '11');
  });

  it('posts what is private as the club, and nowhere else', async () => {
    signIn('EDI');
    void openDialog(TestBed.inject(Injector), PublishDialogComponent);
    const [isPrivate, asClub] = [
      await box('module.publications.make_private_publication'),
      await box('module.publications.publish_as_club'),
    ];
    // Unchecking it first makes the next check meaningful: it can only be checked again because
    // going private has reset it.
    await asClub.uncheck();
    await isPrivate.check();
    expect([await asClub.isChecked(), await asClub.isDisabled(), await (await facebook()).isDisabled()]).toEqual([
      true,
      true,
      true,
    ]);
    await isPrivate.uncheck();
    // Going public again enables the box but does not bring back the earlier unchecked state.
    expect([await asClub.isChecked(), await asClub.isDisabled()]).toEqual([true, false]);

    // The toggle switches off when the page's credentials are no longer valid.
    await (await facebook()).check();
    asked('/clubs/1/facebook').flush({ valid: false });
    expect([await (await facebook()).isChecked(), await (await facebook()).isDisabled()]).toEqual([false, true]);
  });

  it.each([
    ['of one language', { languageId: '13', languageCode: 'ca' }],
    ['of all languages', { languageId: null, languageCode: null }],
    ['that is older than languages', {}],
  ])('saves only what was changed of a post %s, on top of what others have saved', async (_, language) => {
    // Takes both language keys out, so that the last case has neither of them, rather than having
    // them as null.
    const { languageId: _id, languageCode: _code, ...rest } = stored;
    const post = { ...rest, ...language } as PublicationRecord;
    signIn('COA');
    const closed = openDialog(TestBed.inject(Injector), EditPublicationDialogComponent, post);
    // The path is the same for reading and saving, so this helper catches the load, the second
    // read before saving, and the save itself, in that order.
    const read = () => vi.waitFor(() => asked('/clubs/1/publications/71'));
    (await read()).flush(post);
    await writeTitle();
    await (await button('global.button.save_changes')).click();
    const card = { ...stored.card, text: '<p>A les 9</p>', images: ['4', '5'] };
    // Stands for what others saved meanwhile: a text, a second image and privacy. The user changed
    // only the title.
    (await read()).flush({ ...post, isPrivate: true, card });
    const change = await read();
    // `toEqual` checks the whole body. The spread of `language` comes last, so '13' and 'ca'
    // replace the nulls in the first case, and missing keys are expected as null.
    expect(change.request.body).toEqual({
      ...{ title: 'Cena', text: '<p>A les 9</p>', isPrivate: true, images: ['4', '5'] },
      ...{ teams: [], categories: [], games: [], languageId: null, languageCode: null, ...language },
    });
    change.flush(post);
    await closed;
  });

  it('edits a post that is older than its lists and its mark for members, and leaves its translation as it is', async () => {
    // Without the mark and without lists in the card, the saved body has to fall back to false and
    // empty lists.
    const { isPrivate: _mark, ...rest } = stored;
    const post = { ...rest, card: { title: 'Sopar' }, relatedPublications: [{ id: '82', languageId: '11' }] };
    signIn('ADM');
    const closed = openDialog(TestBed.inject(Injector), EditPublicationDialogComponent, post as PublicationRecord);
    const read = () => vi.waitFor(() => asked('/clubs/1/publications/71'));
    (await read()).flush(post);
    await writeTitle();
    await (await button('global.button.save_changes')).click();
    (await read()).flush(post);
    const change = await read();
    const lists = { images: [], teams: [], categories: [], games: [] };
    expect(change.request.body).toMatchObject({ title: 'Cena', isPrivate: false, ...lists });
    change.flush(post);
    await closed;
  });

  it('lets nobody write or import who may not publish', async () => {
    signIn('FAN', false);
    void openDialog(TestBed.inject(Injector), PublishDialogComponent);
    expect(await (await loader.getHarness(MatDialogHarness)).getText()).toContain('module.publications.no_permission');
    expect(await loader.getHarnessOrNull(MatInputHarness)).toBeNull();
    void openDialog(TestBed.inject(Injector), PublishImportDialogComponent);
    // Fails if any request is still open, so neither dialog may have sent one. The import dialog
    // would have done so in its constructor.
    http.verify();
  });

  it('imports once, and closes on the answer', async () => {
    signIn('ADM');
    const closed = openDialog(TestBed.inject(Injector), PublishImportDialogComponent);
    // No waiting is needed, because the request is sent while the dialog is being created.
    // `expectOne` also fails on a second one.
    const sent = asked('/clubs/1/publications/word');
    expect(Object.values(sent.request.body)).toEqual([false, false, false, false]);
    sent.flush({});
    // Resolves only once the dialog has closed, so the test would time out if the answer did not
    // close it.
    await closed;
  });
});
