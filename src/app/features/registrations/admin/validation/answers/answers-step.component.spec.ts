/*
 * Tests the answers step with real validation services on top of fake API services. `show` sets up
 * the injector, waits until the request is loaded, draws the step and hands back what a test needs
 * to act and to look. A test then decides who the applicant or the tutor is, picks radio buttons
 * or types, submits, and reads the body that reached the API mock. Calls of `settle` in between
 * give signals, promises and the page time to catch up.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of, Subject, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiPaymentService } from '@communications/api-payment.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Json, Tutor, ValidationBody } from '@core/records';
import { AppService } from '@core/services/app.service';
import { RECORD_TAB } from '@layout/table-tabs/record-tab';
import { FormLists } from '../../../form/form-lists.service';
import { FormOpener } from '../../../form/form-opener.service';
import { GlobalInscriptionsService } from '../../../schema/global-inscriptions.service';
import { ValidationEnd } from '../end/validation-end.service';
import { ValidationSender } from '../end/validation-sender';
import { OfferReader } from '../../../payment/offer-reader';
import { ValidationMoney } from '../payment/validation-money';
import { ClubUsers } from '../people/club-users.service';
import { ValidationRecord } from '../validation-record';
import { AnswersStepComponent } from './answers-step.component';
import { KnownData } from './known-data.service';

const text = { type: 'string' };
/**
 * One of the types is written in capitals, and its answer must still come back in the body like
 * the others.
 */
const schemas = {
  zaldekForm: { properties: { UserClub: { properties: { phone1: text } } } },
  playerForm: { properties: { Player: { properties: { position: text, sportsName: text } } } },
  auxForm: { properties: { Kit: { properties: { Name: { type: 'STRING' } } } } },
  inscriptionCheckForms: [{ id: '1', description: 'Rules', required: true }],
};
/**
 * A request that a visitor sent: it has no `userId`. Tests add one where a user of the club is to
 * be the sender.
 */
const request = {
  id: ['31'],
  inscriptionIds: ['5'],
  inscriptions: [{ id: '5', title: 'Liga' }],
  userData: { firstName: 'Leo', birthdate: '2011-03-05' },
  data: { UserClub: { phone1: '600' } },
  playerData: { Player: { position: '18', sportsName: 'Leo' } },
  auxForm: { Kit: { Name: 'LEO' } },
  inscriptionRequestCheckForm: [{ inscriptionCheckFormId: '1', checked: true }],
};
/**
 * The answers as the body names them: what the request calls `data` goes out as `zaldekForm`. The
 * player's data is left out on purpose, because the body is expected without it.
 */
const answers = { zaldekForm: request.data, auxForm: request.auxForm };

/**
 * What the club knows. Its phone is 611 where the request says 600, which gives the tests one
 * difference to decide. The account belongs to Ana and ends in 1332.
 */
const known = {
  getDataForInscription: (): Observable<Json> => of({ UserClub: { phone1: '611' } }),
  getIBAN: () => of({ owner: 'Ana', iban: 'ES9121000418450200051332' }),
  getRedsysInfo: () => of({}),
  getUsersAndRoles: () => of([]),
};
/**
 * Seen from user 7, only the first two rows count, and they are alike, so they become one line
 * with `2 ×`. The third is already paid, and the fourth is charged to user 8.
 */
const debits = [
  { concept: 'Cuota', value: 3500, paymentMethod: 'DOM', paymentStatus: 'PENDING', payUser_id: '7' },
  { concept: 'Cuota', value: 3500, paymentMethod: 'DOM', paymentStatus: 'PENDING', payUser_id: '7' },
  { concept: 'Curso', value: 3500, paymentMethod: 'DOM', paymentStatus: 'PAID', payUser_id: '7' },
  { concept: 'Campus', value: 3500, paymentMethod: 'DOM', paymentStatus: 'PENDING', user_id: '7', payUser_id: '8' },
];

/**
 * `merged` is the request as the API gives it, and `served` the schemas that its form is built
 * from. Both are fixed before the injector is set up, so a test has to pass its variants here.
 */
async function show(merged: object, served: object = schemas) {
  const api = {
    getInscriptionSchemas: () => of(served),
    getMergedInscriptionData: () => of(merged),
    getInscriptionsOrderByUuid: () => of([]),
    getInscriptionData: () => of({ status: 2 }),
    sendInscriptionValidationMulti: vi.fn(() => of({ user: { id: '9' } })),
    rejectInscriptionRequest: vi.fn(() => of({})),
  };
  // The choice made before this step, which travels as JSON in a route parameter: request 31 is to
  // be validated, and request 32, for inscription 6, rejected.
  const choice = { selected: ['31'], rejected: [{ inscriptionId: '6', id: '32' }] };
  // The id of the tab is 0, so code that takes a falsy id for a missing one would fail the test
  // that expects the tab to close.
  const tab = { id: 0, info: { id: '31', inscriptionRelation: 'a' } };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      ...[
        ClubUsers,
        FormLists,
        FormOpener,
        GlobalInscriptionsService,
        KnownData,
        OfferReader,
        ValidationEnd,
        ValidationMoney,
        ValidationRecord,
        ValidationSender,
      ],
      { provide: RECORD_TAB, useValue: tab },
      { provide: ActivatedRoute, useValue: { snapshot: { params: { inscriptions: JSON.stringify(choice) } } } },
      { provide: ApiInscriptionsService, useValue: api },
      { provide: ApiUsersService, useValue: known },
      { provide: ApiPaymentService, useValue: { getUserPaymentMethod: () => of({}) } },
      { provide: ApiAccountingService, useValue: { getTransactionsByUser: () => of(debits) } },
      { provide: ApiCountriesService, useValue: { getCountries: () => of([]) } },
      {
        provide: ApiSectionsService,
        useValue: { getAllSections: () => of([{ sportId: '18' }]), getPositions: () => of([]) },
      },
    ],
  });
  vi.spyOn(window, 'scrollTo').mockReturnValue();
  vi.stubGlobal('matchMedia', () => ({ matches: false, addListener() {}, removeListener() {}, addEventListener() {} }));
  // Closing a tab is seen here as a `deleteTab` event with the id of the tab.
  const events = vi.spyOn(TestBed.inject(AppService), 'broadcast');
  const record = TestBed.inject(ValidationRecord);
  // The timeout lets promises that are already resolved run their callbacks first, and
  // `whenStable` then waits for Angular. `fixture` is declared further down, which works because
  // nobody calls this before it is assigned.
  const settle = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  // The step reads the request with a non-null assertion, so it can only be created once the
  // request has arrived.
  await vi.waitFor(() => expect(record.request()).toBeTruthy());
  const fixture = TestBed.createComponent(AnswersStepComponent);
  const page: HTMLElement = fixture.nativeElement;
  const send = async () => {
    // A dispatched event goes straight to the handler of the form, without the browser's own
    // validation of the fields.
    page.querySelector('form')!.dispatchEvent(new Event('submit'));
    await settle();
  };
  await settle();
  return { api, events, page, record, send, settle };
}

describe('the form of a stored request', () => {
  // Takes back the `matchMedia` stub, which would otherwise outlive the test.
  afterEach(() => vi.unstubAllGlobals());

  it('validates without the sports data, and closes its tab once the other requests are rejected', async () => {
    const { api, events, page, record, send, settle } = await show(request);
    // The request stores 2011-03-05, and the page shows the day first.
    expect(page.textContent).toContain('05-03-2011');
    expect(page.querySelector('#checkForm_1 input')).toMatchObject({ checked: true, disabled: true });
    // A subject keeps the rejection pending until the test lets it go on, so the moment between
    // the validation and the end of the rejection can be looked at.
    const rejection = new Subject<object>();
    api.rejectInscriptionRequest.mockReturnValue(rejection);
    // An empty decision links the applicant to no user. The body then carries `userData` instead
    // of a `userId`.
    record.decideApplicant({});
    await send();
    const sent = { userData: request.userData, tutorData: [], ...answers };
    expect(api.sendInscriptionValidationMulti).toHaveBeenCalledWith(sent, ['5'], ['31']);
    expect(api.rejectInscriptionRequest).toHaveBeenCalledWith('6', '32');
    // The rejection is still open here, so the tab must not have been closed yet.
    expect(events).not.toHaveBeenCalledWith('deleteTab', 0);
    rejection.next({});
    await settle();
    expect(events).toHaveBeenCalledWith('deleteTab', 0);
  });

  it('says so and keeps its tab when a rejection fails', async () => {
    const { api, events, send } = await show(request);
    // The validation itself goes through with the default mock; only the rejection fails.
    api.rejectInscriptionRequest.mockReturnValue(throwError(() => new Error()));
    await send();
    expect(TestBed.inject(GlobalVars).alerts.type).toBe('danger');
    expect(events).not.toHaveBeenCalledWith('deleteTab', 0);
  });

  it('takes the answers of a visitor, who has typed them all', async () => {
    const { api, page, record, send, settle } = await show(request);
    record.decideApplicant({ userId: '9' });
    await settle();
    // The answer sent by a visitor is chosen beforehand, so 600 can be sent without a click.
    expect(page.querySelector('app-differences .mat-mdc-radio-checked')!.textContent).toContain('600');
    await send();
    // The mock is declared without parameters, so its type knows no arguments, and the cast is
    // needed to read the first one, the body.
    const [body] = api.sendInscriptionValidationMulti.mock.lastCall as unknown[];
    expect(body).toMatchObject({ userId: '9', zaldekForm: { UserClub: { phone1: '600' } } });
  });

  // In both cases the club knows a member with number 501 and the request says `member: false`.
  // Without a sender the club's mark stays; sent by user 9, the cleared mark wins.
  it.each([
    ['leaves a mark that a visitor has not seen', {}, { member: true, memberNumber: '501' }],
    ['takes away a mark that a member has cleared', { userId: '9' }, { member: false }],
  ])('%s', async (_, sender, memberage) => {
    // Spreading `false` adds nothing, so `stored(false)` is just `{ member: false }`, without a
    // number.
    const stored = (member: boolean) => ({
      UserClub: { memberage: { member, ...(member && { memberNumber: '501' }) } },
    });
    vi.spyOn(known, 'getDataForInscription').mockReturnValue(of(stored(true)));
    // Makes the number depend on the mark, so the two belong to one field of the form.
    const dependance = { depended: 'member', dependent: ['memberNumber'] };
    const zaldekForm = { properties: { UserClub: { properties: { memberage: { type: 'object', dependance } } } } };
    const merged = { ...request, ...sender, data: stored(false) };
    const { api, page, record, send, settle } = await show(merged, { ...schemas, zaldekForm });
    record.decideApplicant({ userId: '9' });
    await settle();
    // The first radio button is the sent answer. The `?.` is for a page that asks nothing: in the
    // first case, picking the sent answer would contradict the body expected below.
    page.querySelector<HTMLInputElement>('app-differences input')?.click();
    await send();
    const [body] = api.sendInscriptionValidationMulti.mock.lastCall as unknown[];
    expect(body).toMatchObject({ zaldekForm: { UserClub: { memberage } } });
  });

  it('asks whether an answer of a user takes the place of what the club knows, and stores the chosen one', async () => {
    // Here a user has sent the request, so neither answer is chosen beforehand, and the first
    // submission must be held back.
    const { api, page, record, send, settle } = await show({ ...request, userId: '9' });
    record.decideApplicant({ userId: '9' });
    await settle();
    await send();
    expect(api.sendInscriptionValidationMulti).not.toHaveBeenCalled();
    // The sent answer comes first and the known one second, in the order of `sources` in
    // `DifferencesComponent`.
    const [sent, stored] = page.querySelectorAll<HTMLInputElement>('app-differences input');
    expect(sent.closest('mat-radio-button')!.textContent).toContain('600');
    stored.click();
    await send();
    const [body] = api.sendInscriptionValidationMulti.mock.lastCall as unknown[];
    expect(body).toMatchObject({ userId: '9', zaldekForm: { UserClub: { phone1: '611' } } });
  });

  it('follows a record that somebody has corrected since, and asks again if the answer was to replace it', async () => {
    const { api, page, record, send, settle } = await show(request);
    const choose = (position: number) =>
      page.querySelectorAll<HTMLInputElement>('app-differences input')[position].click();
    // A function, because the last call is another one after each sending.
    const sentPhone = () => (api.sendInscriptionValidationMulti.mock.lastCall as unknown as [ValidationBody])[0];
    record.decideApplicant({ userId: '9' });
    await settle();
    // Picks what the club knows, which is 611 at this moment. The record then changes to 622, and
    // the body must carry the new value, not the one that was on the page.
    choose(1);
    const correct = (phone1: string) =>
      vi.spyOn(known, 'getDataForInscription').mockReturnValue(of({ UserClub: { phone1 } }));
    correct('622');
    // Fails once, so that the validation does not end here and the step can be used for the second
    // half of the test.
    api.sendInscriptionValidationMulti.mockReturnValueOnce(throwError(() => new Error()));
    await send();
    expect(sentPhone()).toMatchObject({ zaldekForm: { UserClub: { phone1: '622' } } });

    // Now the sent 600 is picked over a known 611. When the record turns out to say 633, that
    // choice was made against an outdated value and has to be made again.
    record.decideApplicant({ userId: '7' });
    await settle();
    choose(0);
    correct('633');
    await send();
    // The one call is the failed sending from above; this submission has added none.
    expect(api.sendInscriptionValidationMulti).toHaveBeenCalledOnce();
    // The question now shows the sent 600, the corrected 633 and the message for a missing choice.
    // The `s` flag lets the dots run across line breaks.
    expect(page.querySelector('app-differences')!.textContent).toMatch(/600.*633.*required/s);
    choose(0);
    await send();
    expect(sentPhone()).toMatchObject({ userId: '7', zaldekForm: { UserClub: { phone1: '600' } } });
  });

  it('asks about the copy of a document whose number is the same', async () => {
    // Hides the constant of the same name at the top. The two sides differ in the picture alone:
    // the club has `new.jpg`, the request came with `old.jpg`, and the number is `1X` in both.
    const answers = (imageDocument: string) => ({
      UserDocumentation: { identification: { hasDocument: true, identificationDocument: '1X', imageDocument } },
    });
    vi.spyOn(known, 'getDataForInscription').mockReturnValue(of(answers('new.jpg')));
    const dependance = { depended: 'hasDocument', dependent: ['identificationDocument', 'imageDocument'] };
    const identification = { type: 'object', dependance };
    const zaldekForm = { properties: { UserDocumentation: { properties: { identification } } } };
    const merged = { ...request, data: answers('old.jpg') };
    const { api, page, record, send, settle } = await show(merged, { ...schemas, zaldekForm });
    record.decideApplicant({ userId: '9' });
    await settle();
    const [, stored] = page.querySelectorAll<HTMLInputElement>('app-differences input');
    stored.click();
    await send();
    const [body] = api.sendInscriptionValidationMulti.mock.lastCall as unknown[];
    // The whole group is expected, so choosing the stored picture must not lose the mark or the
    // number beside it.
    expect(body).toMatchObject({ zaldekForm: answers('new.jpg') });
  });

  // The first account is the tutor's own, written with spaces, so the comparison has to ignore
  // them. Then Eva becomes the holder; for the account ending in 1332 no holder is added.
  it.each([
    ['whose account a child has, too', 'ES79 2100 0813 6101 2345 6789', { owner: 'Eva' }],
    ['but not of another account', 'ES9121000418450200051332', {}],
  ])('takes the holder from the parent who pays, %s', async (_, IBAN, holder) => {
    const UserPaymentData = { owner: 'Eva', IBAN: 'ES7921000813610123456789' };
    const tutor: Tutor = { userData: { firstName: 'Eva' }, owner: true, UserPaymentData };
    // The form asks for the account only, so a holder in the body cannot have come from a field.
    const zaldekForm = { properties: { UserPaymentData: { properties: { IBAN: text } } } };
    const merged = { ...request, data: { UserPaymentData: { IBAN } }, tutorData: [tutor] };
    const { api, record, send } = await show(merged, { ...schemas, zaldekForm });
    record.decideApplicant({});
    record.decideTutor(0, {});
    await send();
    const [body] = api.sendInscriptionValidationMulti.mock.lastCall as unknown as [ValidationBody];
    // With an empty `holder`, `toEqual` fails if the body names an owner. How the number is spaced
    // is left open.
    expect(body.zaldekForm.UserPaymentData).toEqual({ IBAN: expect.any(String), ...holder });
  });

  it('asks which account of a linked payer counts', async () => {
    // The tutor came with Eva's account ending in 6789, while the club knows Ana's ending in 1332
    // for the linked user.
    const UserPaymentData = { owner: 'Eva', IBAN: 'ES7921000813610123456789' };
    const tutor: Tutor = { userData: { firstName: 'Ana' }, owner: true, UserPaymentData };
    const { api, page, record, send, settle } = await show({ ...request, tutorData: [tutor] });
    record.decideTutor(0, { userId: '7' });
    await settle();
    const question = page.querySelector('app-differences')!;
    // Checks the order as well: the name of the tutor, the sent account, the known one, then the
    // pending debits. Of both numbers only the last four digits may be readable.
    expect(question.textContent).toMatch(/: Ana.*Eva, ES\*+6789.*Ana, ES\*+1332.*Cuota, 2 × /s);
    expect(question.textContent).not.toMatch(/Curso|Campus/);
    await send();
    expect(api.sendInscriptionValidationMulti).not.toHaveBeenCalled();
    expect(question.textContent).toContain('required');
    const [sent, stored] = question.querySelectorAll('input');
    stored.click();
    // The failed sending leaves the page open, so the other choice can be tried on the same
    // question.
    api.sendInscriptionValidationMulti.mockReturnValueOnce(throwError(() => new Error()));
    await send();
    const tutors = () => (api.sendInscriptionValidationMulti.mock.lastCall as unknown as [ValidationBody])[0].tutorData;
    // Keeping the known account means sending none: the body only links the user and marks the
    // payer.
    expect(tutors()).toEqual([{ userId: '7', owner: true }]);
    sent.click();
    await send();
    // With the sent account chosen, it goes out beside the link to the user.
    expect(tutors()).toEqual([{ userId: '7', owner: true, UserPaymentData }]);
  });

  it('keeps what the office has typed when it decides again who the applicant is', async () => {
    const { api, page, record, send, settle } = await show(request);
    // Looked up anew at each use, because another decision about the applicant may draw the fields
    // again.
    const phone = () => page.querySelector<HTMLInputElement>('app-sign-up-field input')!;
    record.decideApplicant({ userId: '9' });
    await settle();
    // What the club knows of one person must not reach the record of another.
    page.querySelectorAll<HTMLInputElement>('app-differences input')[1].click();
    record.decideApplicant({});
    await settle();
    // The 611 picked for user 9 is gone, and the field shows what the request said.
    expect(phone().value).toBe('600');
    phone().value = '644';
    // Setting `value` from code fires no event, so without this one the form control would still
    // hold 600.
    phone().dispatchEvent(new Event('input'));
    record.decideApplicant({ userId: '7' });
    await settle();
    await send();
    const [body] = api.sendInscriptionValidationMulti.mock.lastCall as unknown[];
    expect(body).toMatchObject({ userId: '7', zaldekForm: { UserClub: { phone1: '644' } } });
  });

  // A purchase is enough to make this an intermediate step, even with an empty list of prices.
  it('sends nothing yet if there are prices', async () => {
    const purchase = [{ id: '1', productPrices: [] }];
    const { api, record, send } = await show({ ...request, purchase });
    await send();
    // The body waits in the record for the next step. Nobody has decided who the applicant is, so
    // it has neither `userId` nor `userData`.
    expect(record.confirmed()).toEqual({ tutorData: [], ...answers });
    expect(api.sendInscriptionValidationMulti).not.toHaveBeenCalled();
  });
});
