/*
 * Runs the form of a stored request in its different uses: validation, hand-over to the stepper
 * and the team dialog. show() mounts the component with stubbed services and returns the API
 * mocks, the bus and helpers. The tests play the surrounding screens by putting data on the bus,
 * choose between sent and stored answers through the radio buttons, and submit the real form
 * element. The checks look at the body sent to the platform and at the events broadcast
 * afterwards.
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
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiUsersService } from '@communications/api-users.service';
import { StripeService } from '@communications/stripe.service';
import type { Json, ValidationBody } from '@core/records';
import { AppService } from '@core/services/app.service';
import { RequestFormComponent } from './request-form.component';

const text = { type: 'string' };
/**
 * The condition is required, and the request below has accepted it, so its box must not hold back
 * a submission.
 */
const schemas = {
  zaldekForm: { properties: { UserClub: { properties: { phone1: text } } } },
  playerForm: { properties: { Player: { properties: { position: text, sportsName: text } } } },
  auxForm: { properties: { Kit: { properties: { Name: { type: 'STRING' } } } } },
  inscriptionCheckForms: [{ id: '1', description: 'Rules', required: true }],
};
/**
 * There is no userId here, so this is the request of a visitor. Tests that need a user's request
 * add one.
 */
const request = {
  id: ['31'],
  inscriptionIds: ['5'],
  userData: { birthdate: '2011-03-05' },
  data: { UserClub: { phone1: '600' } },
  playerData: { Player: { position: '18', sportsName: 'Leo' } },
  auxForm: { Kit: { Name: 'LEO' } },
  inscriptionRequestCheckForm: [{ inscriptionCheckFormId: '1', checked: true }],
};
/**
 * What a validation sends of the answers. The player's part is left out on purpose.
 */
const answers = { zaldekForm: request.data, auxForm: request.auxForm };

/**
 * Some tests replace a method of this object with a spy. The component is given the object itself,
 * so a replacement also counts after mounting. The first method has a wide return type to let
 * those spies answer with other sections.
 */
const known = {
  getDataForInscription: (): Observable<Json> => of({ UserClub: { phone1: '611' } }),
  getIBAN: () => of({ owner: 'Ana', iban: 'ES9121000418450200051332' }),
  getRedsysInfo: () => of({}),
};
/**
 * For payer '7' the first two entries count and are alike, so they are shown together as 2 ×. The
 * third is already paid, and the fourth concerns user '7' but is paid by '8'.
 */
const debits = [
  { concept: 'Cuota', value: 3500, paymentMethod: 'DOM', paymentStatus: 'PENDING', payUser_id: '7' },
  { concept: 'Cuota', value: 3500, paymentMethod: 'DOM', paymentStatus: 'PENDING', payUser_id: '7' },
  { concept: 'Curso', value: 3500, paymentMethod: 'DOM', paymentStatus: 'PAID', payUser_id: '7' },
  { concept: 'Campus', value: 3500, paymentMethod: 'DOM', paymentStatus: 'PENDING', user_id: '7', payUser_id: '8' },
];

async function show(inputs: object, served: object = schemas) {
  const api = {
    getInscriptionSchemas: () => of(served),
    getInscriptionData: () => of(request),
    editInscriptionRequest: vi.fn(() => of({})),
    sendInscriptionValidationMulti: vi.fn(() => of({ user: { id: '9' } })),
    rejectInscriptionRequest: vi.fn(() => of({})),
  };
  // The route carries the other requests to reject as JSON. The validation must therefore reject
  // request '32' of registration '6'.
  const route = {
    snapshot: { pathFromRoot: [{ params: { inscriptions: '{"rejected":[{"inscriptionId":"6","id":"32"}]}' } }] },
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: route },
      { provide: ApiInscriptionsService, useValue: api },
      { provide: ApiUsersService, useValue: known },
      { provide: StripeService, useValue: { getStripeUserInfo: () => of({}) } },
      { provide: ApiAccountingService, useValue: { getTransactionsByUser: () => of(debits) } },
      { provide: ApiCountriesService, useValue: { getCountries: () => of([]) } },
      {
        provide: ApiSectionsService,
        useValue: {
          getAllSections: () => of([{ sportId: '18' }]),
          // Each sport gets one position with the sport's own id. Sport '18' thus has the stored
          // position '18', while sport '22' does not.
          getPositions: (ids: string[]) => of([{ id: ids[0] }]),
        },
      },
    ],
  });
  vi.spyOn(window, 'scrollTo').mockReturnValue();
  // A fixed answer that matches no query and accepts listeners in the old and the new style.
  vi.stubGlobal('matchMedia', () => ({ matches: false, addListener() {}, removeListener() {}, addEventListener() {} }));
  const bus = TestBed.inject(AppService);
  // The spy still calls the real method, so messages sent by a test reach their subscribers.
  const events = vi.spyOn(bus, 'broadcast');
  const fixture = TestBed.createComponent(RequestFormComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  // The timer lets promise chains go on before stability is awaited, as each submission passes
  // through several of them.
  const settle = async () => {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  const page: HTMLElement = fixture.nativeElement;
  const send = async () => {
    page.querySelector('form')!.dispatchEvent(new Event('submit'));
    await settle();
  };
  await settle();
  return { api, bus, events, fixture, page, send, settle };
}

describe('the form of a stored request', () => {
  // Removes the matchMedia stub that show() installs for each test.
  afterEach(() => vi.unstubAllGlobals());

  it('validates without the sports data, and closes its tab once the other requests are rejected', async () => {
    const { api, bus, events, page, send, settle } = await show({ dataForm: request });
    expect(page.textContent).toContain('05-03-2011');
    // The condition was accepted with the request, so it is shown ticked and cannot be changed.
    expect(page.querySelector('#checkForm_1 input')).toMatchObject({ checked: true, disabled: true });
    // The rejection stays open until the test completes it, which makes the order of the steps
    // visible.
    const rejection = new Subject<object>();
    api.rejectInscriptionRequest.mockReturnValue(rejection);
    // Stands for a person without an account in the club: there is userData but no userId, and
    // both the data and an empty tutor list go into the body.
    bus.setData({ userData: { firstName: 'Leo' } });
    await send();
    const sent = { userData: { firstName: 'Leo' }, tutorData: [], ...answers };
    expect(api.sendInscriptionValidationMulti).toHaveBeenCalledWith(sent, ['5'], ['31']);
    expect(api.rejectInscriptionRequest).toHaveBeenCalledWith('6', '32');
    // The validation has succeeded, but the tab must wait for the pending rejection.
    expect(events).not.toHaveBeenCalledWith('deleteTab', 0);
    rejection.next({});
    await settle();
    expect(events).toHaveBeenCalledWith('deleteTab', 0);
  });

  it('says so and keeps its tab when a rejection fails', async () => {
    const { api, events, send } = await show({ dataForm: request });
    // The validation itself succeeds here. The later rejection is what fails, so the tab has to
    // stay open with the error.
    api.rejectInscriptionRequest.mockReturnValue(throwError(() => new Error()));
    await send();
    expect(TestBed.inject(GlobalVars).alerts.type).toBe('danger');
    expect(events).not.toHaveBeenCalledWith('deleteTab', 0);
  });

  it('takes the answers of a visitor, who has typed them all', async () => {
    const { api, bus, page, send, settle } = await show({ dataForm: request });
    // Linking user '9' brings in the club's phone 611 beside the 600 of the request.
    bus.setData({ userId: '9' });
    await settle();
    // The request has no userId, so the sent answer is already chosen and the form can go out
    // without a question.
    expect(page.querySelector('app-differences .mat-mdc-radio-checked')!.textContent).toContain('600');
    await send();
    const [body] = api.sendInscriptionValidationMulti.mock.lastCall as unknown[];
    expect(body).toMatchObject({ userId: '9', zaldekForm: { UserClub: { phone1: '600' } } });
  });

  it('asks whether an answer of a user takes the place of what the club knows, and stores the chosen one', async () => {
    // With a userId in the request, neither answer is chosen beforehand.
    const { api, bus, page, send, settle } = await show({ dataForm: { ...request, userId: '9' } });
    bus.setData({ userId: '9' });
    await settle();
    await send();
    // The open question stops the submission.
    expect(api.sendInscriptionValidationMulti).not.toHaveBeenCalled();
    // The first radio button is the sent answer, the second the stored one.
    const [sent, stored] = page.querySelectorAll<HTMLInputElement>('app-differences input');
    expect(sent.closest('mat-radio-button')!.textContent).toContain('600');
    stored.click();
    await send();
    const [body] = api.sendInscriptionValidationMulti.mock.lastCall as unknown[];
    expect(body).toMatchObject({ userId: '9', zaldekForm: { UserClub: { phone1: '611' } } });
  });

  // Two rounds with different choices. First the stored answer is chosen and the record moves from
  // 611 to 622, which is simply followed. Then the sent 600 is chosen and the record moves from
  // 622 to 633, so the earlier consent to replace it no longer holds.
  it('follows a record that somebody has corrected since, and asks again if the answer was to replace it', async () => {
    const { api, bus, page, send, settle } = await show({ dataForm: request });
    const choose = (position: number) =>
      page.querySelectorAll<HTMLInputElement>('app-differences input')[position].click();
    // A function, because the last call has to be read anew after each submission.
    const sentPhone = () => (api.sendInscriptionValidationMulti.mock.lastCall as unknown as [ValidationBody])[0];
    bus.setData({ userId: '9' });
    await settle();
    choose(1);
    const correct = (phone1: string) =>
      vi.spyOn(known, 'getDataForInscription').mockReturnValue(of({ UserClub: { phone1 } }));
    correct('622');
    // This failure keeps the form on screen, so the second round can use it.
    api.sendInscriptionValidationMulti.mockReturnValueOnce(throwError(() => new Error()));
    await send();
    expect(sentPhone()).toMatchObject({ zaldekForm: { UserClub: { phone1: '622' } } });

    bus.setData({ userId: '7' });
    await settle();
    choose(0);
    correct('633');
    await send();
    // Still the one call of the first round: the second submission was stopped by the renewed
    // question.
    expect(api.sendInscriptionValidationMulti).toHaveBeenCalledOnce();
    // The s flag lets the dots run across line breaks in the page's text.
    expect(page.querySelector('app-differences')!.textContent).toMatch(/600.*633.*required/s);
    choose(0);
    await send();
    expect(sentPhone()).toMatchObject({ userId: '7', zaldekForm: { UserClub: { phone1: '600' } } });
  });

  it('asks about the copy of a document whose number is the same', async () => {
    // Both sides share the number '1X' and differ in the image alone, so a comparison by number
    // would miss the difference.
    const answers = (imageDocument: string) => ({
      UserDocumentation: { identification: { hasDocument: true, identificationDocument: '1X', imageDocument } },
    });
    vi.spyOn(known, 'getDataForInscription').mockReturnValue(of(answers('new.jpg')));
    const dependance = { depended: 'hasDocument', dependent: ['identificationDocument', 'imageDocument'] };
    const identification = { type: 'object', dependance };
    const zaldekForm = { properties: { UserDocumentation: { properties: { identification } } } };
    const dataForm = { ...request, data: answers('old.jpg') };
    // Only the first schema is replaced. The others stay as in the remaining tests.
    const { api, bus, page, send, settle } = await show({ dataForm }, { ...schemas, zaldekForm });
    bus.setData({ userId: '9' });
    await settle();
    const [, stored] = page.querySelectorAll<HTMLInputElement>('app-differences input');
    stored.click();
    await send();
    const [body] = api.sendInscriptionValidationMulti.mock.lastCall as unknown[];
    // The stored choice must bring over the whole document record, including its image.
    expect(body).toMatchObject({ zaldekForm: answers('new.jpg') });
  });

  it('asks which account of a linked payer counts', async () => {
    const dataForm = { ...request, tutorData: [{ userData: { firstName: 'Ana' } }] };
    const { api, bus, page, send, settle } = await show({ dataForm });
    const UserPaymentData = { owner: 'Eva', IBAN: 'ES7921000813610123456789' };
    // The linked payer has a userId and also brings an account of their own, which differs from
    // the one that getIBAN returns.
    bus.setData({ tutorData: [{ userId: '7', owner: true, UserPaymentData }] });
    await settle();
    const question = page.querySelector('app-differences')!;
    // Expected in this order: the payer, the sent account, the stored account, and the open
    // debits. Of each account number only the country code and the last four digits are shown.
    expect(question.textContent).toMatch(/: Ana.*Eva, ES\*+6789.*Ana, ES\*+1332.*Cuota, 2 × /s);
    expect(question.textContent).not.toMatch(/Curso|Campus/);
    await send();
    // Neither account is chosen beforehand, so the first submission must not go out.
    expect(api.sendInscriptionValidationMulti).not.toHaveBeenCalled();
    expect(question.textContent).toContain('required');
    const [sent, stored] = question.querySelectorAll('input');
    stored.click();
    // The failed submission leaves the form open, so the other account can be tried in the same
    // test.
    api.sendInscriptionValidationMulti.mockReturnValueOnce(throwError(() => new Error()));
    await send();
    const tutors = () => (api.sendInscriptionValidationMulti.mock.lastCall as unknown as [ValidationBody])[0].tutorData;
    // Keeping the stored account means that no payment data are sent for this payer.
    expect(tutors()).toEqual([{ userId: '7', owner: true }]);
    sent.click();
    await send();
    // With the sent account chosen, the payment data travel along again.
    expect(tutors()).toEqual([{ userId: '7', owner: true, UserPaymentData }]);
  });

  // With purchases, the data go to phase 0 and nothing is validated yet. For a team, the request
  // is validated once and phase 1 receives '9', the user id from the platform's answer. In neither
  // case are the other requests rejected here.
  it.each([
    [{ dataForm: request, hasPurchases: true }, { purchase: true, inscriptionData: { tutorData: [], ...answers } }, 0],
    [{ dataForm: { ...request, forTeam: true } }, { teamAssign: true, userId: '9' }, 1],
  ])('hands a validation on to the stepper: case %#', async (inputs, phase, validations) => {
    const { api, events, send } = await show(inputs);
    await send();
    expect(events).toHaveBeenCalledWith('nextPhaseInscription', phase);
    expect(api.sendInscriptionValidationMulti).toHaveBeenCalledTimes(validations);
    expect(api.rejectInscriptionRequest).not.toHaveBeenCalled();
  });

  it("gives the team dialog the sports data, without a position that the team's sport lacks", async () => {
    const { bus, events, page, settle } = await show({ dataForm: request, teamAssign: true });
    // The dialog has its own buttons and asks for the sports data alone, so neither the phone nor
    // a button may appear.
    expect(page.querySelector('#phone1, button')).toBeNull();
    // The team must be known before the data are asked for. Sport '22' does not offer position
    // '18', so the answer below holds just the sports name.
    bus.broadcast('teamChanged', [{ sportId: '22' }]);
    bus.broadcast('getPlayerData', {});
    await settle();
    expect(events).toHaveBeenLastCalledWith('receivedPlayerData', { Player: { sportsName: 'Leo' } });
  });

  // A player schema without properties leaves the form empty, and the dialog learns this from an
  // event without having to ask.
  it('tells the team dialog when it has nothing to ask', async () => {
    const { events } = await show(
      { dataForm: request, teamAssign: true },
      { ...schemas, playerForm: { properties: {} } },
    );
    expect(events).toHaveBeenCalledWith('dontShowInscription', {});
  });
});
