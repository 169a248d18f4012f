/*
 * Checks how widgets that ask for the visible banners share loads, and what becomes of an answer
 * that fails or comes too late. `openWidget` behaves like one widget and adds its outcome to
 * `shown`. The testing controller stands in for the server, so a load stays open until a test
 * flushes it, which lets other widgets queue up meanwhile.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { first, switchMap } from 'rxjs';
import type { BannerRecord } from '@core/records';
import { RecordChanges } from '@core/requests/record-changes';
import { BannersService } from '@core/services/banners.service';
import { ClubsService } from '@core/services/clubs.service';
import { ApiBannersService } from './api-banners.service';

const banners = [{ id: '1', position: 'top', visible: true }] as BannerRecord[];
const visible = (request: { url: string; urlWithParams: string }) => request.urlWithParams.endsWith('?visible=true');

describe('ApiBannersService', () => {
  let client: ApiBannersService;
  let http: HttpTestingController;
  let shown: (BannerRecord[] | 'failed')[];

  /** Requests the banners as the widgets do: after any running load has finished. */
  function openWidget(): void {
    // `first` takes the first false and then unsubscribes from the stack, so a later load does not
    // make this widget fetch again.
    client
      .getStack()
      .pipe(
        first((isLoading) => !isLoading),
        switchMap(() => client.getClubBannersVisible()),
      )
      .subscribe({ next: (list) => shown.push(list), error: () => shown.push('failed') });
  }

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
    });
    TestBed.inject(ClubsService).setClubId('1');
    client = TestBed.inject(ApiBannersService);
    http = TestBed.inject(HttpTestingController);
    shown = [];
  });

  it('serves all widgets with one load', () => {
    openWidget();
    openWidget();
    openWidget();
    // `expectOne` throws on a second match, which proves that three widgets sent one request.
    http.expectOne(visible).flush(banners);
    openWidget();
    expect(shown).toEqual([banners, banners, banners, banners]);
    // The fourth widget opened after the answer; no open request may be left from it.
    http.verify();
  });

  it('lets a waiting widget try for itself after a failure', () => {
    vi.spyOn(console, 'error').mockReturnValue();
    openWidget();
    openWidget();
    http.expectOne(visible).flush(null, { status: 500, statusText: 'Error' });
    // The failure releases the waiting widget at once, so its own request is already open here.
    http.expectOne(visible).flush(banners);
    expect(shown).toEqual(['failed', banners]);
  });

  it('loads anew when the banners have changed', async () => {
    const holder = TestBed.inject(BannersService);
    // Starting from an empty list, the last check can pass only if the reload has stored its
    // result.
    holder.setBanners([]);
    TestBed.inject(RecordChanges).announce(['banner']);
    // The reload need not start at once: `expectOne` throws while nothing matches, and `waitFor`
    // tries again.
    (await vi.waitFor(() => http.expectOne(visible))).flush(banners);
    expect(holder.getBanners()).toEqual(banners);
  });

  it('does not keep banners that arrive after the club has changed', () => {
    openWidget();
    // The request for club 1 is still open at this point, so its answer arrives under club 2.
    TestBed.inject(ClubsService).setClubId('2');
    http.expectOne(visible).flush(banners);
    expect(TestBed.inject(BannersService).hasBannersSaved()).toBeNull();
  });
});
