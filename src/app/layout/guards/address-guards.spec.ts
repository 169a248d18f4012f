/*
 * Checks how LanguageGuard and PageNotFoundGuard turn an incomplete, outdated or unknown address
 * into a page of the club, and which status the server would send. An address whose remainder fits
 * a page below its first segment meets LanguageGuard; the others fall through to
 * PageNotFoundGuard. Both the final address and the status written to the shared response object
 * are compared.
 */
import { provideHttpClient } from '@angular/common/http';
import { RESPONSE_INIT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import type { ClubLanguageRecord, ClubRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { LanguageGuard } from './language.guard';
import { PageNotFoundGuard } from './page-not-found.guard';

/**
 * '/games' fits the empty page with 'games' taken as the language, whereas '/team/5' fits none,
 * because '5' is no page below 'team'.
 */
const pages = ['', 'team/:id', 'club/contact', 'auth/pass-reset', 'auth/login'];
/**
 * Stored addresses may carry a query and may be encoded or plain. '/old/deep/page?id=8' has an
 * entry of its own and leads to team 8, while '?from=mail' has none and falls back to the bare
 * path, team 4.
 */
const redirections: Record<string, string> = {
  '/old': '/team/1',
  '/index.php?page=3': '/team/3',
  '/old/deep/page': '/team/4',
  '/old/deep/page?id=8': '/team/8',
  '/información del club': '/team/5',
  '/pe%C3%B1a': '/team/6',
  '/50%25': '/team/7',
  // Pages that are missing as well.
  '/same': '/same?from=old',
  '/there': '/back',
  '/back': '/there',
};
const language = (code: string) => ({ id: code, active: true, language: { code, region: code } }) as ClubLanguageRecord;

describe('LanguageGuard and PageNotFoundGuard', () => {
  let response: ResponseInit;
  const getClubRedirection = vi.fn();

  beforeEach(() => {
    localStorage.clear();
    vi.spyOn(console, 'log').mockReturnValue();
    getClubRedirection.mockImplementation((oldUrl: string) => of({ newUrl: redirections[oldUrl] }));
    // Created before the providers, which hand out this same object, so a status set by a guard
    // can be read here.
    response = {};
    const children = pages.map((path) => ({ path, pathMatch: 'full' as const, children: [] }));
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        provideRouter([
          { path: ':languageCode', canActivate: [LanguageGuard], children },
          { path: '**', canActivate: [PageNotFoundGuard], children: [] },
        ]),
        { provide: ApiClubConfigService, useValue: { getClubRedirection } },
        { provide: RESPONSE_INIT, useValue: response },
      ],
    });
  });

  // Kept out of beforeEach because the last two tests need a host without a club. Spanish is in
  // use, which is why '/en/team/5' becomes '/es/team/5' although English is active too.
  function enterClub(): void {
    const clubsService = TestBed.inject(ClubsService);
    clubsService.setClubData({ id: '1' } as ClubRecord);
    clubsService.setClubLanguages([language('ES'), language('EN')]);
    clubsService.setLanguageInUse(language('ES'));
  }

  async function open(address: string): Promise<string> {
    const router = TestBed.inject(Router);
    await router.navigateByUrl(address);
    return router.url;
  }

  // A stored redirection answers with 301, and a completed address or a fall back to the home with
  // 302. '/same' leads to itself and '/there' and '/back' lead to each other, so these end on the
  // home instead of looping.
  it.each([
    ['/en/team/5?pos=2#top', '/es/team/5?pos=2#top', 302],
    ['/ES/team/5', '/es/team/5', 302],
    ['/games', '/es', 302],
    ['/old?from=mail', '/es/team/1', 301],
    ['/index.php?page=3#top', '/es/team/3', 301],
    ['/old/deep/page?from=mail', '/es/team/4', 301],
    ['/es/old/deep/page', '/es/team/4', 301],
    ['/en/old/deep/page?id=8', '/es/team/8', 301],
    ['/old/deep/page?id=8#top', '/es/team/8', 301],
    ['/informaci%C3%B3n%20del%20club', '/es/team/5', 301],
    ['/pe%C3%B1a', '/es/team/6', 301],
    ['/50%25', '/es/team/7', 301],
    ['/auth/pass-reset?token=abc', '/es/auth/pass-reset?token=abc', 302],
    ['/team/5#abc', '/es/team/5#abc', 302],
    ['/es/en/team/5?pos=2', '/es/team/5?pos=2', 302],
    ['/club/contact', '/es/club/contact', 302],
    ['/club/123/team/5', '/es/team/5', 302],
    ['/es/club/123/team/5', '/es/team/5', 302],
    ['/es/no-such-page?x=1', '/es', 302],
    ['/same', '/es', 302],
    ['/there', '/es', 302],
  ])('leads from %s to %s with status %i', async (address, page, status) => {
    enterClub();
    expect(await open(address)).toBe(page);
    expect(response.status).toBe(status);
    // Runs for each row, but matters for the password reset: its token must not be sent along when
    // redirections are looked up.
    expect(getClubRedirection).not.toHaveBeenCalledWith(expect.stringContaining('token='));
  });

  it('leaves a correct address alone', async () => {
    enterClub();
    expect(await open('/es/team/5?x=1')).toBe('/es/team/5?x=1');
    expect(response.status).toBeUndefined();
  });

  // A failed lookup counts as no redirection, so the language is still added.
  it('still completes an address when the redirections cannot be read', async () => {
    enterClub();
    getClubRedirection.mockReturnValue(throwError(() => new Error('down')));
    expect(await open('/team/5')).toBe('/es/team/5');
  });

  it('keeps the language on a host of no club, where only the browser knows the member of one', async () => {
    expect(await open('/en/team/5')).toBe('/en/team/5');
  });

  it('leads to the sign-in page when there is no club', async () => {
    expect(await open('/team/5')).toBe('/es/auth/login');
  });
});
