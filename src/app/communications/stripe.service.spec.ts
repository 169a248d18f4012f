/*
 * Tests how the card service obtains, shares and drops the processor's SDK. A fake `Stripe` global
 * takes the place of the real one, and each mounted field leaves a line with key, selector and
 * language in `mounted`. A form waits for the club's key, so a test starts it, answers the key
 * request and only then awaits it.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ClubsService } from '@core/services/clubs.service';
import { StripeService } from './stripe.service';

describe('StripeService', () => {
  let service: StripeService;
  let http: HttpTestingController;
  const mounted: string[] = [];

  /** A stub for the vendor's SDK, which the page would normally load. */
  const kitOf = (key: string) => ({
    elements: ({ locale }: { locale: string }) => ({
      create: () => ({ mount: (selector: string) => mounted.push(`${key} ${selector} ${locale}`) }),
    }),
  });

  beforeEach(() => {
    vi.stubGlobal('Stripe', kitOf);
    vi.spyOn(console, 'warn').mockReturnValue();
    // The fake kit holds on to this array, so it is emptied in place rather than replaced.
    mounted.length = 0;
    document.documentElement.lang = 'es';
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
    });
    TestBed.inject(ClubsService).setClubId('1');
    service = TestBed.inject(StripeService);
    http = TestBed.inject(HttpTestingController);
  });

  afterEach(() => vi.unstubAllGlobals());

  // The key travels in base64, while '' and null pass through unencoded. `expectOne` fails on a
  // second request, so one answer for two forms shows that they share a start.
  const answerKey = (club: string, key: string | null) =>
    http.expectOne(({ url }) => url.endsWith(`/clubs/${club}/payment/config/stripe/public`)).flush(key && btoa(key));

  it('starts the kit once for a club, and anew for the next one', async () => {
    const forms = [service.createCardForm('#a'), service.createCardForm('#b')];
    answerKey('1', 'pk_one');
    await Promise.all(forms);
    // No key is answered here: the form can only finish with the kit that is already running.
    await service.createCardForm('#c');

    TestBed.inject(ClubsService).setClubId('2');
    const other = service.createCardForm('#d');
    answerKey('2', 'pk_two');
    await other;
    expect(mounted).toEqual(['pk_one #a es', 'pk_one #b es', 'pk_one #c es', 'pk_two #d es']);
  });

  // A start without a key is not kept, so the second form sends a new request. '#a' never reaches
  // `mounted`, because the missing key is returned before a field is created.
  it.each(['', null])('says so when the key is %j, and asks again the next time', async (key) => {
    const form = service.createCardForm('#a');
    answerKey('1', key);
    expect(await form).toEqual({ error: true, code: 'NOSTRIPEPK' });

    const next = service.createCardForm('#b');
    answerKey('1', 'pk_one');
    await next;
    expect(mounted).toEqual(['pk_one #b es']);
  });

  it('writes each card field in the language of the page, or in Spanish', async () => {
    // 'en-gb' matches by its beginning and gives 'en'; 'eu' matches no listed language and falls
    // back to 'es'.
    for (const lang of ['de', 'en-gb', 'eu']) {
      document.documentElement.lang = lang;
      const form = service.createCardForm('#a');
      // Later rounds reuse the kit, so there is no further key request to answer.
      if (lang === 'de') answerKey('1', 'pk_one');
      await form;
    }
    expect(mounted).toEqual(['pk_one #a de', 'pk_one #a en', 'pk_one #a es']);
  });
});
