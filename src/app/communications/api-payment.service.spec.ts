/*
 * Checks what the payment and accounting services send and how they pass on refusals, with
 * HttpTestingController standing in for the server. Each test starts a request, captures it, and
 * then either answers it or inspects its body and address.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { isPlatformAddress } from '@core/requests/app-http.interceptor';
import { ApiAccountingService } from './api-accounting.service';
import type { NeobankCredentials } from './api-accounting.service';
import { ApiPaymentService } from './api-payment.service';

describe('payments', () => {
  let payments: ApiPaymentService;
  let accounting: ApiAccountingService;
  let http: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), provideHttpClient(), provideHttpClientTesting()],
    });
    payments = TestBed.inject(ApiPaymentService);
    accounting = TestBed.inject(ApiAccountingService);
    http = TestBed.inject(HttpTestingController);
  });

  const credentials = { user: 'ana', pass: 'a&b=c +ñ', pass2: '', accountId: -1 } as NeobankCredentials;

  // The calls are wrapped in functions because this table is built before beforeEach has assigned
  // the services.
  it.each<[string, () => Observable<unknown>, object]>([
    ['a payment link', () => payments.generatePaymentForm('t'), { error: true, code: 'ALREADYPAID' }],
    [
      'a card',
      () => payments.saveUserPaymentMethod({ data: { id: 'pm_1' } }, '7'),
      { error: true, code: 'card_declined' },
    ],
    ['a remittance', () => accounting.createSepaList({} as never), { error: true, code: 'NOMOVEMENTS' }],
    ['a bank', () => accounting.vinculeGlobaTalent(credentials), { data: { error: { code: 12 }, message: 'No' } }],
  ])('hands a refusal of %s on as an answer', async (_, ask, refusal) => {
    // firstValueFrom subscribes at once, which issues the request that expectOne looks for.
    // Awaiting here instead would hang, since the answer is flushed only afterwards.
    const answer = firstValueFrom(ask());
    http.expectOne(() => true).flush(refusal);
    expect(await answer).toEqual(refusal);
  });

  it('sends a card and its purchases as Base64 of UTF-8', () => {
    payments.sendCheckOutData({ id: 'pm_1', name: 'Íñigo' }, [{ concept: 'Cuota 10 €' }]).subscribe();
    const { body } = http.expectOne(() => true).request;
    // Decodes the bytes as UTF-8, so accented letters and '€' match only if they were encoded that
    // way. btoa alone would throw on '€'.
    const decode = (text: string) => JSON.parse(Buffer.from(text, 'base64').toString('utf8'));
    expect(decode(body.data)).toEqual({ id: 'pm_1', name: 'Íñigo' });
    expect(decode(body.purchases)).toEqual([{ concept: 'Cuota 10 €' }]);
  });

  it('sends the credentials of a bank as a form, to an address that never sees the session', () => {
    accounting.vinculeGlobaTalent(credentials).subscribe();
    const { request } = http.expectOne(() => true);
    expect(request.headers.get('Content-Type')).toBe('application/x-www-form-urlencoded');
    // The password holds the characters that matter in a form: '&' becomes %26, '=' %3D, the space
    // '+', '+' itself %2B, and 'ñ' its two UTF-8 bytes. The empty field is still sent.
    expect(request.serializeBody()).toBe('user=ana&pass=a%26b%3Dc+%2B%C3%B1&pass2=&accountId=-1');
    expect(isPlatformAddress(request.url)).toBe(false);
  });
});
