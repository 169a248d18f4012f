/*
 * Tests the kept record of a sign-up together with the sender that creates and fills its requests,
 * on a fake clock and a fake HTTP backend. Most tests start one or more tries, catch each call
 * with next(), and answer, refuse or lose the calls in a chosen order before they read the tries'
 * states and the record. The record lives in the tab's session storage, so reload() can build new
 * services that find it again. Sign-ins, sign-outs and club changes in between show whose data may
 * stay.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import type { Applicant, Id, InscriptionData, Me } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { StorageKey } from '@core/services/device-storage.service';
import { SILENT_WRITES } from '@core/requests/running-writes';
import { SignUpSender } from './sign-up-sender.service';
import type { SignUpTry } from './sign-up-try';
import { RunningSignUp } from './running-sign-up.service';
import type { SignUp } from './sign-up-record';

const me = { id: '7', roles: [] } as unknown as Me;
const leo = { id: '8', userData: { firstName: 'Leo' } };

const providers = [provideTranslateService(), provideHttpClient(), provideHttpClientTesting()];

/** Returns the service as the same tab creates it after a reload. */
function reload(): RunningSignUp {
  // Read before the reset, because the services that TestBed creates afterwards are new ones. The
  // session storage is left alone, as in a real reload.
  const [club, token] = [TestBed.inject(ClubsService).getClubId(), TestBed.inject(AuthService).getToken()];
  TestBed.resetTestingModule().configureTestingModule({ providers });
  TestBed.inject(ClubsService).setClubId(club);
  if (token) signIn(token);
  return TestBed.inject(RunningSignUp);
}

function signIn(token = 'token', user = me): void {
  const authService = TestBed.inject(AuthService);
  authService.setToken(token);
  authService.setStorageCurrentUser(user, token);
}

/** Keeps requests that were created for Leo earlier. */
function keepRequests(inscription: Id, id: Id): RunningSignUp {
  const running = TestBed.inject(RunningSignUp);
  // Has the form of a creation's body, so that send() finds the requests kept and goes straight to
  // filling them.
  const created = { body: JSON.stringify({ userId: leo.id, inscriptionIds: [inscription] }), ids: [id] };
  running.updateProgress(leo, { requests: { ...running.progressOf(leo).requests, [inscription]: created } });
  return running;
}

/** Opens the sign-up with requests for Leo. */
function begin(): RunningSignUp {
  TestBed.inject(RunningSignUp).begin(['5']);
  return keepRequests('5', '1');
}

/**
 * By default the person is the only one, so their arrival ends the whole sign-up. Tests that need
 * it to go on afterwards pass a second person.
 */
const signUpOf = (person: Applicant, people = [person], inscriptions = ['5']): SignUp => {
  return { person, people, inscriptions, answers: {} as InscriptionData, newTutors: [] };
};

/** Sends Leo's sign-up as soon as it has requests. */
function send(people: Applicant[] = [leo], inscriptions?: Id[]): SignUpTry {
  const sender = TestBed.inject(SignUpSender);
  const attempt = sender.begin(signUpOf(leo, people, inscriptions));
  void sender.createRequests(attempt).then((isCreated) => (isCreated ? sender.send(attempt, []) : undefined));
  return attempt;
}

const [creation, filling, session] = ['/inscriptions/request', '/inscriptions/requests', '/permissions'];
const requestsOfLeo = `/inscriptions?userId=${leo.id}&expandRequest=true`;
const refusal = (status: number, message: string) => [{ message }, { status, statusText: message }] as const;
/**
 * 409 says that the office has decided a request. 404 can mean a deleted request or an ended
 * session, so after it the sender asks for the permissions.
 */
const [closed, missing] = [refusal(409, 'EREQUESTCLOSED'), refusal(404, 'EREQUESTNOTEXISTS')];

/** Returns the call that has been sent meanwhile. */
async function next(path: string, ids?: Id[]): Promise<TestRequest> {
  // Calls follow from promises, so these must run first. expectOne then takes the call off the
  // list of open ones, so a test can catch the same path again later, and it fails when there is
  // none or more than one.
  await settle();
  const call = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith(path));
  if (ids) expect(call.request.body.inscriptionData.inscriptionRequestIds).toEqual(ids);
  return call;
}

const settle = () => vi.advanceTimersByTimeAsync(1);
const lose = (call: TestRequest) => call.error(new ProgressEvent('error'));

describe('a running sign-up', () => {
  beforeEach(() => {
    vi.useFakeTimers({ now: new Date(2026, 5, 1) });
    TestBed.configureTestingModule({ providers });
    TestBed.inject(ClubsService).setClubId('1');
  });
  // Fails when a call was sent that the test has not caught, which is how the tests below prove
  // that nothing was created again.
  afterEach(() => TestBed.inject(HttpTestingController).verify());

  it('outlasts a reload for two hours, without accounts, cards, documents and health', () => {
    const running = TestBed.inject(RunningSignUp);
    const payer = { owner: 'Marta', iban: 'ES91', card: { id: 'pm_1', card: { brand: 'visa', last4: '4242' } } };
    const userDocumentation = { identificationDocumentType: 'NIF', identificationDocument: '1X' };
    running.update({ basket: ['5'], payer, createdTutors: [{ userDocumentation }] });
    const typed = {
      ...{
        phone1: '600',
        IBAN: 'ES91',
        allergies: 'Pollen',
        weight: '59,1',
        identification: { identificationDocument: '1X' },
      },
      tutors: [{ firstName: 'Ana', identificationDocument: '1X' }],
    };
    // `allergies` is listed as entered but its value is not stored, so after a reload it joins
    // `lost` behind `userPhoto`. The weight and the IBAN are not listed and disappear without a
    // mention.
    running.updateProgress(leo, { typed, entered: ['allergies'], lost: ['userPhoto'] });
    expect(running.progressOf(leo).typed).toEqual(typed);
    expect(reload().record().basket).toEqual(['5']);
    expect(reload().progressOf(leo)).toEqual({
      typed: { phone1: '600', tutors: [{ firstName: 'Ana' }] },
      lost: ['userPhoto', 'allergies'],
    });
    expect(JSON.stringify(sessionStorage)).not.toMatch(/4242|ES91|1X|Pollen|59,1/);
    // One millisecond past the limit of 7,200,000. The next reload finds the record expired and
    // removes it, so only the club remains in the storage.
    vi.advanceTimersByTime(2 * 60 * 60 * 1000 + 1);
    expect(reload().record().basket).toEqual([]);
    expect(Object.keys(sessionStorage)).toEqual([StorageKey.clubId]);
  });

  it('says when the browser stores nothing, so that the form asks before a reload', () => {
    const running = TestBed.inject(RunningSignUp);
    running.begin(['5']);
    expect(running.isKept).toBe(true);
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('Full', 'QuotaExceededError');
    });
    running.updateProgress(leo, { typed: { phone1: '600' } });
    expect(running.isKept).toBe(false);
  });

  it("keeps a visitor's basket through the sign-in, and nothing after the sign-out or in another club", () => {
    const running = TestBed.inject(RunningSignUp);
    running.update({ basket: ['5'], newApplicant: { firstName: 'Marta' } });
    signIn();
    // The token is still set, so this broadcast does not end the user's session: the basket stays,
    // and only what the visitor told about themselves goes.
    TestBed.inject(AppService).broadcast('logout', {});
    expect(running.record()).toMatchObject({ basket: ['5'], newApplicant: null });

    running.update({ people: [leo] });
    // A record belongs to one club, so the other club starts with an empty one.
    TestBed.inject(ClubsService).setClubId('2');
    expect(running.record()).toMatchObject({ basket: [], people: null });
    TestBed.inject(ClubsService).setClubId('1');
    // logout() takes the token away, and the broadcast marks a deliberate sign-out. Together they
    // erase the record, so even the same user finds nothing after the next sign-in.
    TestBed.inject(AuthService).logout();
    TestBed.inject(AppService).broadcast('logout', {});
    signIn();
    expect(running.record()).toMatchObject({ basket: [], people: null });
  });

  it('forgets at the sign-out what the user had typed before signing in', () => {
    const running = TestBed.inject(RunningSignUp);
    running.update({ basket: ['5'], newApplicant: { firstName: 'Marta' }, payer: { owner: 'Marta', iban: 'ES91' } });
    signIn();
    TestBed.inject(AuthService).logout();
    TestBed.inject(AppService).broadcast('logout', {});
    expect(running.record()).toMatchObject({ basket: [], newApplicant: null });
    expect(Object.keys(sessionStorage)).toEqual([StorageKey.clubId]);
  });

  it('waits for a user whose session has ended by itself, and only for them', () => {
    const running = TestBed.inject(RunningSignUp);
    signIn();
    running.update({ people: [leo] });
    // Without the broadcast this is a session that ended by itself. The user's record waits in the
    // storage, and the tab meanwhile works with a separate one.
    TestBed.inject(AuthService).logout();
    running.update({ basket: ['6'] });
    expect(running.record()).toMatchObject({ basket: ['6'], people: null });
    signIn();
    expect(running.record().people).toEqual([leo]);

    TestBed.inject(AuthService).logout();
    signIn('token', { ...me, id: '9' });
    TestBed.inject(AppService).broadcast('logout', {});
    expect(JSON.stringify(sessionStorage)).not.toContain('Leo');
  });

  it('keeps the answers of a new person whose own data are corrected, and shows them before the payment', () => {
    const running = TestBed.inject(RunningSignUp);
    const [nroa, nora] = ['Nroa', 'Nora'].map((firstName) => ({ id: '-1', userData: { firstName, gender: 'male' } }));
    const isMarked = { isPaying: true, isUnanswered: true };
    running.updateProgress(nroa, { typed: { phone1: '600', gender: 'male' }, ...isMarked });
    running.correct(nroa, nroa);
    expect(running.progressOf(nroa)).toMatchObject(isMarked);
    running.correct(nroa, nora);
    expect(running.progressOf(nroa)).toEqual({});
    // The typed form repeats the gender from the personal data, so it follows the correction while
    // the telephone stays. isPaying is false afterwards, which brings the form back before the
    // payment.
    running.correct(nora, { ...nora, userData: { ...nora.userData, gender: 'female' } });
    const typed = { phone1: '600', gender: 'female' };
    expect(running.progressOf(nora)).toEqual({ typed, isPaying: false, isUnanswered: false });
  });

  it('gives somebody else in the same tab nothing of the former visitor but the basket', () => {
    const running = TestBed.inject(RunningSignUp);
    const [marta, corrected] = ['Marta', 'Martina'].map((firstName) => ({ firstName, birthdate: '1985-04-03' }));
    running.introduce(marta);
    running.update({ basket: ['5'], payer: { owner: 'Marta', iban: 'ES91' }, people: [leo] });
    // The same birth date with another first name counts as a correction, so the payment data
    // stay. When both differ, somebody else has come, and the payment data and people go.
    running.introduce(corrected);
    expect(running.record()).toMatchObject({ payer: { iban: 'ES91' }, newApplicant: corrected });
    running.introduce({ firstName: 'Emilio', birthdate: '1979-01-01' });
    expect(running.record()).toMatchObject({ basket: ['5'], payer: undefined, people: null });
  });

  it('ends with the last person who is sent, and marks the others meanwhile', () => {
    const running = TestBed.inject(RunningSignUp);
    const finished = vi.fn();
    running.finished.subscribe(finished);
    const nora = { id: '-1', userData: { firstName: 'Nora', birthdate: '2019-10-10' } };
    running.begin(['5']);
    running.updateProgress(leo, { typed: { phone1: '600' } });
    // The typed answers are dropped once they are sent, and the progress notes for which
    // inscriptions that was. Therefore isSent is still false for '6'.
    running.noteSent(running.record(), signUpOf(leo, [leo, nora]), false);
    expect(running.progressOf(leo)).toEqual({ sentFor: ['5'], isReviewed: false, requests: {} });
    const isSent = [running.isSent(leo, ['5']), running.isSent(leo, ['6']), running.isSent(nora, ['5'])];
    expect(isSent).toEqual([true, false, false]);
    expect(finished).not.toHaveBeenCalled();
    running.noteSent(running.record(), signUpOf(nora, [leo, nora]), false);
    expect(finished).toHaveBeenCalledOnce();
    expect(Object.keys(sessionStorage)).toEqual([StorageKey.clubId]);

    // A page that was opened meanwhile still learns of it, and the next sign-up begins anew.
    expect(running.isSent(nora, ['5'])).toBe(true);
    // begin() clears the memory of the finished sign-up; until then isSent goes on answering from
    // it, although the storage is already empty.
    running.begin(['5']);
    expect(running.isSent(nora, ['5'])).toBe(false);
  });

  it.each([
    ['response', []],
    ['refusal', closed],
  ])('leaves the next sign-up alone when a late %s comes to a person who was sent twice', async (_, response) => {
    const running = begin();
    const finished = vi.fn();
    running.finished.subscribe(finished);
    send();
    const early = await next(filling);
    // Leo is the only person, so the first response already ends the sign-up. The second try is
    // not cancelled then, but neither its response nor its refusal may change anything: it ends as
    // overtaken.
    const second = send();
    const late = await next(filling);
    early.flush([]);
    await settle();
    running.update({ basket: ['6'] });
    if (response === closed) late.flush(...closed);
    else late.flush([]);
    await settle();
    expect(second.state()).toBe('overtaken');
    expect(finished).toHaveBeenCalledOnce();
    expect(running.record()).toMatchObject({ basket: ['6'], progress: {} });
  });

  it('takes the response of the first try after the second was refused', async () => {
    const running = begin();
    const first = send([leo, { id: '9' }]);
    const late = await next(filling);
    const second = send([leo, { id: '9' }]);
    // Refuses the second try only. The first is still on its way, so it becomes the latest again,
    // and Leo stays unanswered until its response comes.
    (await next(filling)).flush(...refusal(400, 'EINVALIDBODY'));
    await settle();
    expect([second.state(), TestBed.inject(SignUpSender).latestFor(leo, ['5'])]).toEqual(['failed', first]);
    expect(running.progressOf(leo).isUnanswered).toBe(true);
    late.flush([]);
    await settle();
    expect([first.state(), running.isSent(leo, ['5'])]).toEqual(['arrived', true]);
  });

  it('keeps the next sign-up of the same person when the response to the former comes late', async () => {
    const running = begin();
    send();
    const late = await next(filling);
    // The running try belongs to '5'. Its arrival is noted in `sentFor`, but neither the basket
    // nor the typed form of the registration for '6' may be touched.
    running.begin(['6']);
    running.update({ basket: ['6'] });
    running.updateProgress(leo, { typed: { phone1: '600' } });
    expect(TestBed.inject(SignUpSender).latestFor(leo, ['6'])).toBeUndefined();
    late.flush([]);
    await settle();
    expect(running.record().basket).toEqual(['6']);
    expect(running.progressOf(leo)).toMatchObject({ sentFor: ['5'], typed: { phone1: '600' } });
  });

  it('tells the open form that its send has arrived after the session has ended', async () => {
    signIn();
    const running = begin();
    send([leo, { id: '9' }]);
    const call = await next(filling);
    TestBed.inject(AuthService).logout();
    call.flush([]);
    await settle();
    expect([running.isSent(leo, ['5']), running.isSent({ id: '9' }, ['5'])]).toEqual([true, false]);
  });

  it.each([true, false])('tells in the page alert how a try has ended unless a form does: %s', async (isShown) => {
    begin();
    const leave = TestBed.inject(SignUpSender).show(leo, ['5']);
    const attempt = send();
    const call = await next(filling);
    // Turns the running try slow without giving it up, so the response that comes later still
    // counts.
    TestBed.inject(SILENT_WRITES).next(NEVER);
    expect(attempt.state()).toBe('slow');
    if (!isShown) leave();
    call.flush([]);
    await settle();
    const { mensaje } = TestBed.inject(GlobalVars).alerts;
    expect(mensaje).toBe(isShown ? '' : 'module.registrations.success_registration_message');
  });

  describe('whose requests the office may have decided', () => {
    const request = (id: Id, status: number, createdAt: string) => ({ id, inscriptionId: '5', status, createdAt });
    // Only '2' can be filled: '0' has the same status but is months older than this sign-up, and
    // '3' is as new but has status 2, which marks a filled request.
    const requests = [
      request('0', 1, '2026-01-10T10:00:00.000Z'),
      request('2', 1, new Date(2026, 5, 1).toISOString()),
      request('3', 2, new Date(2026, 5, 1).toISOString()),
    ];

    it.each(['rejected', 'deleted'])(
      'fills new requests in place of %s ones, also after their creation was lost',
      async (how) => {
        signIn();
        const running = begin();
        // A 404 is followed by the permissions call. Its answer shows that the session holds, so
        // the requests must have been deleted, and new ones are needed.
        const refuse = async (ids: Id[]) => {
          (await next(filling, ids)).flush(...(how === 'deleted' ? missing : closed));
          if (how === 'deleted') (await next(session)).flush({});
        };
        send();
        await refuse(['1']);
        lose(await next(creation));

        // The lost creation may have reached the platform, so the sender looks for its requests
        // first and creates new ones only if none is listed.
        send();
        await refuse(['1']);
        // Not every platform lists requests that are still empty.
        const isListed = how === 'deleted';
        (await next(requestsOfLeo)).flush(isListed ? { inscriptions: [{ inscriptionRequest: requests }] } : {});
        if (!isListed) (await next(creation)).flush([{ id: '2', inscriptionId: '5' }]);
        lose(await next(filling, ['2']));

        // The second try had arrived, and the office has reviewed it.
        send();
        // '2' had a fill without a response, so the refusal means that those answers arrived and
        // were reviewed. '1' had none before its first refusal, so there it meant a rejection.
        (await next(filling, ['2'])).flush(...closed);
        await settle();
        expect([running.isSent(leo, ['5']), running.isReviewed(leo)]).toEqual([true, true]);
      },
    );

    it('creates nothing again after a reload while they were being filled', async () => {
      begin();
      send();
      await next(filling, ['1']);
      // The mark of an unanswered fill must survive the reload, because it turns the following
      // refusal into a review instead of a rejection.
      const running = reload();
      send();
      (await next(filling, ['1'])).flush(...closed);
      await settle();
      expect(running.isReviewed(leo)).toBe(true);
    });

    it('never takes an accepted request for a rejected one because a later try was faster', async () => {
      begin();
      const first = send([leo, { id: '9' }]);
      const late = await next(filling, ['1']);
      const second = send([leo, { id: '9' }]);
      // A 500 leaves open whether the answers were stored. The first try's refusal may therefore
      // come from answers that the office has already reviewed, so it counts as arrived.
      (await next(filling, ['1'])).flush(...refusal(500, 'EINTERNAL'));
      await settle();
      late.flush(...closed);
      await settle();
      expect([first.state(), second.state()]).toEqual(['arrived', 'failed']);
    });

    it('cancels an older try once a later one has arrived', async () => {
      begin();
      const first = send();
      const older = await next(filling, ['1']);
      const second = send();
      // The later try holds the newer answers, so its arrival cancels the older call, and nobody
      // waits for that one's response any more.
      (await next(filling, ['1'])).flush([]);
      await settle();
      expect([older.cancelled, first.state(), second.state()]).toEqual([true, 'overtaken', 'arrived']);
    });

    it('creates nothing again for somebody whose session has ended', async () => {
      signIn();
      const running = begin();
      send();
      lose(await next(filling, ['1']));
      // The 404 alone would look like a deleted request. The 401 shows that the session has ended,
      // so this try fails without a creation, and the unanswered first fill is still remembered
      // for the third try.
      const second = send();
      (await next(filling, ['1'])).flush(...missing);
      (await next(session)).flush(...refusal(401, 'EUNAUTHORIZED'));
      await settle();
      expect(second.state()).toBe('failed');
      send();
      (await next(filling, ['1'])).flush(...closed);
      await settle();
      expect(running.isReviewed(leo)).toBe(true);
    });

    it('fills the requests of one try only, although two have created some', async () => {
      begin();
      const people = [leo, { id: '9' }];
      const first = send(people);
      (await next(filling, ['1'])).flush(...closed);
      const early = await next(creation);
      const second = send(people);
      (await next(filling, ['1'])).flush(...closed);
      // The first try's creation is still open, so the second looks for its requests, finds none
      // and creates its own.
      (await next(requestsOfLeo)).flush({});
      const late = await next(creation);
      early.flush([{ id: '2', inscriptionId: '5' }]);
      (await next(filling, ['2'])).flush([]);
      await settle();
      // Request '3' exists now, but Leo has been sent with '2', so it must stay empty; a fill
      // would make verify() fail.
      late.flush([{ id: '3', inscriptionId: '5' }]);
      await settle();
      expect([first.state(), second.state()]).toEqual(['arrived', 'overtaken']);
    });

    it('fills the same requests after the family was busy with another registration', async () => {
      signIn();
      const running = begin();
      send();
      const call = await next(filling, ['1']);
      // While '6' is running, the request for '5' has to be kept, and the loss of the old call
      // must not disturb the new registration.
      running.begin(['6']);
      keepRequests('6', '9');
      lose(call);
      send([leo], ['6']);
      (await next(filling, ['9'])).flush([]);
      await settle();

      running.begin(['5']);
      send();
      (await next(filling, ['1'])).flush([]);
      await settle();
      expect(running.progressOf(leo)).toEqual({});
    });
  });

  it('creates the requests in the name of whoever pays at the counter, and fills them in the order of the registrations', async () => {
    const sender = TestBed.inject(SignUpSender);
    const attempt = sender.begin({ ...signUpOf(leo, [leo], ['5', '6']), tutorOwnerId: '4' });
    const created = sender.createRequests(attempt);
    const call = await next(creation);
    expect(call.request.body).toEqual({ userId: '8', inscriptionIds: ['5', '6'], tutorOwnerId: '4' });
    // The platform answers in the opposite order. The ids are matched by inscription, so '41' for
    // '5' comes first in the fill.
    call.flush([
      { id: '42', inscriptionId: '6' },
      { id: '41', inscriptionId: '5' },
    ]);
    expect(await created).toBe(true);
    void sender.send(attempt, [{}, {}]);
    (await next(filling, ['41', '42'])).flush([]);
  });

  it('keeps no data of a person whose requests are created after the user has signed out', async () => {
    signIn();
    TestBed.inject(RunningSignUp).begin(['5']);
    const sender = TestBed.inject(SignUpSender);
    const created = sender.createRequests(sender.begin(signUpOf({ userData: { firstName: 'Nora' } })));
    // The user is gone before the creation answers. The creation still succeeds, but the new
    // person's data may no longer reach the storage.
    TestBed.inject(AuthService).logout();
    TestBed.inject(AppService).broadcast('logout', {});
    (await next(creation)).flush([{ id: '1', inscriptionId: '5' }]);
    expect(await created).toBe(true);
    expect(JSON.stringify(sessionStorage)).not.toContain('Nora');
  });

  it('keeps the basket of whoever uses the tab next when the response to the former user comes late', async () => {
    signIn();
    const running = begin();
    const finished = vi.fn();
    running.finished.subscribe(finished);
    send();
    const late = await next(filling);
    TestBed.inject(AuthService).logout();
    TestBed.inject(AppService).broadcast('logout', {});
    running.update({ basket: ['6'] });
    // The response belongs to the former user's record, so it must neither report a finished
    // sign-up nor empty the basket that has been filled since.
    late.flush([]);
    await settle();
    expect(finished).not.toHaveBeenCalled();
    expect(running.record()).toMatchObject({ basket: ['6'], progress: {} });
  });
});
