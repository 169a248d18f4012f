/*
 * Tests how a running sign-up is kept in the session storage for one club and one user, and how
 * the sends of its people are settled when answers come late, twice or not at all. Most tests pass
 * `send` a callback in place of a real call, often held open by a Subject, so that they choose the
 * order of the answers. The nested group runs `SignUpSender` against the HTTP testing backend
 * instead and answers its calls one after the other. The clock is fake throughout, so expiry and
 * pending promises are moved on by hand.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, Subject } from 'rxjs';
import type { Applicant, InscriptionData, Me } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { SignUpSender } from './form/sign-up-sender.service';
import { RunningSignUp } from './running-sign-up.service';
import type { Arrival } from './running-sign-up.service';

const me = { id: '7', roles: [] } as unknown as Me;
const arrival: Arrival = { newTutors: [], isReviewed: false };
const leo = { id: '8', userData: { firstName: 'Leo' } };

const providers = [provideTranslateService(), provideHttpClient(), provideHttpClientTesting(), SignUpSender];

/** Returns the service as the same tab creates it after a reload. */
function reload(): RunningSignUp {
  // Club and token are read before the reset, since `inject` returns new services afterwards. The
  // session storage is left alone, which makes this a reload and not a new tab.
  const [club, token] = [TestBed.inject(ClubsService).getClubId(), TestBed.inject(AuthService).getToken()];
  TestBed.resetTestingModule().configureTestingModule({ providers });
  TestBed.inject(ClubsService).setClubId(club);
  if (token) signIn(token);
  return TestBed.inject(RunningSignUp);
}

/**
 * Repeated calls with the default user stand for the same person coming back. Somebody else needs
 * another id, as the user with id 9 below.
 */
function signIn(token = 'token', user = me): void {
  const authService = TestBed.inject(AuthService);
  authService.setToken(token);
  authService.setStorageCurrentUser(user, token);
}

describe('a running sign-up', () => {
  beforeEach(() => {
    // A fixed clock lets a test step past the time limit without waiting.
    vi.useFakeTimers({ now: new Date(2026, 5, 1) });
    TestBed.configureTestingModule({ providers });
    TestBed.inject(ClubsService).setClubId('1');
  });

  it('outlasts a reload, without the card and for two hours', () => {
    const payer = { owner: 'Marta', iban: 'ES91', card: { id: 'pm_1', card: { brand: 'visa', last4: '4242' } } };
    TestBed.inject(RunningSignUp).update({ basket: ['5'], payer });
    expect(reload().record()).toMatchObject({ basket: ['5'], payer: { owner: 'Marta', iban: 'ES91' } });
    // The last four digits serve as the trace of the card: if they are absent from the storage,
    // the card was left out while owner and IBAN were kept.
    expect(JSON.stringify(sessionStorage)).not.toContain('4242');
    // Two hours are 7,200,000 ms, and one more lands just beyond the limit. The reload after it
    // must give an empty basket and also remove the stored entry.
    vi.advanceTimersByTime(2 * 60 * 60 * 1000 + 1);
    expect(reload().record().basket).toEqual([]);
    expect(sessionStorage).toHaveLength(0);
  });

  it('says when the browser stores nothing, so that the form asks before a reload', () => {
    const running = TestBed.inject(RunningSignUp);
    running.begin(['5']);
    expect(running.isKept).toBe(true);
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('Full', 'QuotaExceededError');
    });
    // `setItem` throws from here on, as it does when the storage is full. The update itself must
    // not throw, and only `isKept` tells of the failure.
    running.updateProgress(leo, { typed: { phone1: '600' } });
    expect(running.isKept).toBe(false);
  });

  it("keeps a visitor's basket through the sign-in, and nothing after the sign-out or in another club", () => {
    const running = TestBed.inject(RunningSignUp);
    running.update({ basket: ['5'], newApplicant: { firstName: 'Marta' } });
    signIn();
    // This broadcast comes while the user is still signed in, without `AuthService.logout` before
    // it. The basket survives it, but the typed applicant does not.
    TestBed.inject(AppService).broadcast('logout', {});
    expect(running.record()).toMatchObject({ basket: ['5'], newApplicant: null });

    running.update({ people: [leo] });
    // The record belongs to a club, so the other club starts with an empty one.
    TestBed.inject(ClubsService).setClubId('2');
    expect(running.record()).toMatchObject({ basket: [], people: null });
    TestBed.inject(ClubsService).setClubId('1');
    // Here the session ends before the broadcast, which makes it a real sign-out: even the same
    // user finds nothing after signing in again.
    TestBed.inject(AuthService).logout();
    TestBed.inject(AppService).broadcast('logout', {});
    signIn();
    expect(running.record()).toMatchObject({ basket: [], people: null });
  });

  it('forgets at the sign-out what the user had typed before signing in', () => {
    const running = TestBed.inject(RunningSignUp);
    running.update({ basket: ['5'], newApplicant: { firstName: 'Marta' }, payer: { owner: 'Marta', iban: 'ES91' } });
    signIn();
    // The data were typed before the sign-in but count as the user's from then on. The sign-out
    // must empty the storage and not bring back a visitor's record.
    TestBed.inject(AuthService).logout();
    TestBed.inject(AppService).broadcast('logout', {});
    expect(running.record()).toMatchObject({ basket: [], newApplicant: null });
    expect(sessionStorage).toHaveLength(0);
  });

  it('waits for a user whose session has ended by itself, and only for them', () => {
    const running = TestBed.inject(RunningSignUp);
    signIn();
    running.update({ people: [leo] });
    // Without the broadcast the session has merely ended. The user's record is set aside, the tab
    // goes on with a visitor's record, and the next sign-in of the same user brings `people` back.
    TestBed.inject(AuthService).logout();
    running.update({ basket: ['6'] });
    expect(running.record()).toMatchObject({ basket: ['6'], people: null });
    signIn();
    expect(running.record().people).toEqual([leo]);

    TestBed.inject(AuthService).logout();
    // User 9 signs out while the record of user 7 is still set aside. The broadcast has to remove
    // that one too, or Leo's name would stay in the tab's storage.
    signIn('token', { ...me, id: '9' });
    TestBed.inject(AppService).broadcast('logout', {});
    expect(JSON.stringify(sessionStorage)).not.toContain('Leo');
  });

  it('keeps the answers of a new person whose own data are corrected, and shows them before the payment', () => {
    const running = TestBed.inject(RunningSignUp);
    // Both have the id '-1', so only their personal data tell them apart.
    const [nroa, nora] = ['Nroa', 'Nora'].map((firstName) => ({ id: '-1', userData: { firstName, gender: 'male' } }));
    running.updateProgress(nroa, { typed: { phone1: '600', gender: 'male' }, isPaying: true });
    // Renaming a person to the same data corrects nothing, so the payment step stays open.
    running.rename(nroa, nroa);
    expect(running.progressOf(nroa).isPaying).toBe(true);
    running.rename(nroa, nora);
    expect(running.progressOf(nroa)).toEqual({});
    running.rename(nora, { ...nora, userData: { ...nora.userData, gender: 'female' } });
    // The corrected gender replaces the typed one, while the phone number is kept. `isPaying`
    // falls back to false, so that the answers are shown once more before the payment.
    expect(running.progressOf(nora)).toEqual({ typed: { phone1: '600', gender: 'female' }, isPaying: false });
  });

  it('gives somebody else in the same tab nothing of the former visitor but the basket', () => {
    const running = TestBed.inject(RunningSignUp);
    // The two share a birthdate and differ in the first name, which passes as a correction of the
    // same person. Emilio differs in both.
    const [marta, corrected] = ['Marta', 'Martina'].map((firstName) => ({ firstName, birthdate: '1985-04-03' }));
    running.introduce(marta);
    running.update({ basket: ['5'], payer: { owner: 'Marta', iban: 'ES91' }, people: [leo] });
    running.introduce(corrected);
    expect(running.record()).toMatchObject({ payer: { iban: 'ES91' }, newApplicant: corrected });
    running.introduce({ firstName: 'Emilio', birthdate: '1979-01-01' });
    expect(running.record()).toMatchObject({ basket: ['5'], payer: undefined, people: null });
  });

  it('ends with the last person who is sent, and marks the others meanwhile', async () => {
    const running = TestBed.inject(RunningSignUp);
    const finished = vi.fn();
    running.finished.subscribe(finished);
    const nora = { id: '-1', userData: { firstName: 'Nora', birthdate: '2019-10-10' } };
    const people = [leo, nora];
    running.begin(['5']);
    running.updateProgress(leo, { typed: { phone1: '600' } });
    // `people` tells the service who belongs to the sign-up. Nora has not been sent yet, so Leo's
    // arrival does not finish it.
    await running.send(leo, people, ['5'], () => Promise.resolve(arrival)).response;
    // The arrival drops what was typed and leaves only the mark for which registrations the person
    // was sent.
    expect(running.progressOf(leo)).toEqual({ sentFor: ['5'], requests: {} });
    // `isSent` compares the registrations too: Leo was sent for '5', so asking about '6' gives
    // false.
    expect([running.isSent(leo, ['5']), running.isSent(leo, ['6']), running.isSent(nora, ['5'])]).toEqual([
      true,
      false,
      false,
    ]);
    // A refused send does not count as sent. The sign-up goes on, and Nora can be sent again.
    await expect(running.send(nora, people, ['5'], () => Promise.reject(new Error())).response).rejects.toThrow();
    expect(finished).not.toHaveBeenCalled();
    await running.send(nora, people, ['5'], () => Promise.resolve(arrival)).response;
    expect(finished).toHaveBeenCalledOnce();
    expect(sessionStorage).toHaveLength(0);

    // A page that was opened meanwhile still learns of it, and the next sign-up begins anew.
    expect(running.isSent(nora, ['5'])).toBe(true);
    running.begin(['5']);
    expect(running.isSent(nora, ['5'])).toBe(false);
  });

  it.each([
    ['response', () => Promise.resolve(arrival)],
    ['refusal', () => Promise.reject(new Error())],
  ])('leaves the next sign-up alone when a late %s comes to a person who was sent twice', async (_, respond) => {
    const running = TestBed.inject(RunningSignUp);
    const finished = vi.fn();
    running.finished.subscribe(finished);
    running.begin(['5']);
    const line = new Subject<void>();
    // This try stays open until `line` emits. The one after it arrives first and finishes the
    // sign-up, because Leo is its only person.
    const late = running.send(leo, [leo], ['5'], () => firstValueFrom(line).then(respond));
    await running.send(leo, [leo], ['5'], () => Promise.resolve(arrival)).response;
    running.update({ basket: ['6'] });
    line.next();
    // False says that the answer no longer counted. Even the late refusal resolves this way
    // instead of rejecting, `finished` is not emitted a second time, and basket '6' is untouched.
    expect(await late.response).toBe(false);
    expect(finished).toHaveBeenCalledOnce();
    expect(running.record()).toMatchObject({ basket: ['6'], progress: {} });
  });

  it('takes the response of the first try after the second was refused', async () => {
    const running = TestBed.inject(RunningSignUp);
    running.begin(['5']);
    const line = new Subject<Arrival>();
    const first = running.send(leo, [leo, { id: '9' }], ['5'], () => firstValueFrom(line));
    await expect(running.send(leo, [leo], ['5'], () => Promise.reject(new Error())).response).rejects.toThrow();
    // With the second try refused, the first is the current one again. It still has no answer, so
    // Leo stays unanswered until `line` emits.
    expect(running.sendOf(leo, ['5'])).toBe(first);
    expect(running.progressOf(leo).isUnanswered).toBe(true);
    line.next(arrival);
    expect(await first.response).toBe(true);
    expect(running.isSent(leo, ['5'])).toBe(true);
  });

  it('keeps the next sign-up of the same person when the response to the former comes late', async () => {
    const running = TestBed.inject(RunningSignUp);
    running.begin(['5']);
    const line = new Subject<Arrival>();
    const late = running.send(leo, [leo], ['5'], () => firstValueFrom(line));
    // The family moves on to '6' while the send for '5' is under way. That send must not show up
    // as one for '6'.
    running.begin(['6']);
    running.update({ basket: ['6'] });
    running.updateProgress(leo, { typed: { phone1: '600' } });
    expect(running.sendOf(leo, ['6'])).toBeUndefined();
    line.next(arrival);
    await late.response;
    expect(running.record().basket).toEqual(['6']);
    // The late answer marks Leo as sent for '5' but keeps the phone number, which was typed for
    // the new sign-up.
    expect(running.progressOf(leo)).toMatchObject({ sentFor: ['5'], typed: { phone1: '600' } });
  });

  it('tells the open form that its send has arrived after the session has ended', async () => {
    const running = TestBed.inject(RunningSignUp);
    signIn();
    running.begin(['5']);
    const line = new Subject<Arrival>();
    const send = running.send(leo, [leo, { id: '9' }], ['5'], () => firstValueFrom(line));
    TestBed.inject(AuthService).logout();
    line.next(arrival);
    await send.response;
    // The open form asks about its own send, so the result has to be known even though the user's
    // session is gone. Person 9 was never sent.
    expect([running.isSent(leo, ['5']), running.isSent({ id: '9' }, ['5'])]).toEqual([true, false]);
  });

  describe('whose requests the office may have decided', () => {
    const [creation, filling, session] = ['/inscriptions/request', '/inscriptions/requests', '/permissions'];
    // The pair is spread into `flush` as body and options, so the message appears both in the body
    // and as the status text.
    const refusal = (status: number, message: string) => [{ message }, { status, statusText: message }] as const;
    const [closed, missing] = [refusal(409, 'EREQUESTCLOSED'), refusal(404, 'EREQUESTNOTEXISTS')];
    const bodyFor = (inscriptionId: string) => JSON.stringify({ userId: '8', inscriptionIds: [inscriptionId] });

    // Request '1' is kept for Leo from the start, so a send fills that one first and creates
    // others only if it turns out to be closed or missing.
    const begin = () => {
      const running = TestBed.inject(RunningSignUp);
      running.begin(['5']);
      running.keepRequests(leo, ['5'], { body: bodyFor('5'), ids: ['1'] });
      return running;
    };
    beforeEach(begin);
    // A call that no test step expected fails here. The tests that say nothing is created depend
    // on it.
    afterEach(() => TestBed.inject(HttpTestingController).verify());

    // Runs the actual sender within a send and hands on the signal, through which an outdated try
    // is cancelled. What the sender resolves with becomes `isReviewed`.
    const send = (people: Applicant[] = [leo]) =>
      TestBed.inject(RunningSignUp).send(leo, people, ['5'], async (signal) => {
        const inscriptionData = { inscriptionRequestIds: ['1'] } as InscriptionData;
        const signUp = { applicant: leo, inscriptionIds: ['5'], inscriptionData, purchases: [] };
        return { newTutors: [], isReviewed: await TestBed.inject(SignUpSender).send(signUp, signal) };
      }).response;
    // Moving the clock by a millisecond also lets waiting promises run, so the sender has made its
    // next call before it is looked for. `expectOne` fails on none or several, and `endsWith`
    // keeps '/inscriptions/request' from matching '/inscriptions/requests'.
    const next = async (path: string, ids?: string[]) => {
      await vi.advanceTimersByTimeAsync(1);
      const call = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith(path));
      if (ids) expect(call.request.body.inscriptionData.inscriptionRequestIds).toEqual(ids);
      return call;
    };
    // A network error leaves open whether the server has handled the call, unlike a refusal with a
    // status.
    const lose = (call: TestRequest) => call.error(new ProgressEvent('error'));

    it.each(['rejected', 'deleted'])(
      'fills new requests in place of %s ones, also after their creation was lost',
      async (how) => {
        signIn();
        // The requests from `beforeEach` were kept for a visitor, so they are set up again for the
        // signed-in user.
        const running = begin();
        const refuse = async (ids: string[]) => {
          (await next(filling, ids)).flush(...(how === 'deleted' ? missing : closed));
          // After a missing request the sender first checks that the session still holds, since
          // only then may it create a new one. A closed request needs no such check.
          if (how === 'deleted') (await next(session)).flush({});
        };
        const first = expect(send()).rejects.toThrow();
        await refuse(['1']);
        // The ids in this answer never arrive, so the next try has to begin with request '1'
        // again.
        lose(await next(creation));
        await first;

        const second = expect(send()).rejects.toThrow();
        await refuse(['1']);
        (await next(creation)).flush([{ id: '2', inscriptionId: '5' }]);
        // Request '2' is known by now, but its filling gets no answer. This is what gives the next
        // 409 another meaning.
        lose(await next(filling, ['2']));
        await second;

        // The second try had arrived, and the office has reviewed it.
        const third = send();
        // For request '1' a 409 meant rejection, as its filling had been answered. For '2' an
        // earlier filling may have arrived, so the same answer counts as success and no further
        // request is created.
        (await next(filling, ['2'])).flush(...closed);
        await third;
        expect([running.isSent(leo, ['5']), running.isReviewed()]).toEqual([true, true]);
      },
    );

    it('creates nothing again after a reload while they were being filled', async () => {
      void send();
      await next(filling, ['1']);
      // The filling was still open at the reload. The new service must know this from the storage,
      // or it would read the 409 as a rejection and create a second request.
      const running = reload();
      const second = send();
      (await next(filling, ['1'])).flush(...closed);
      await second;
      expect(running.isReviewed()).toBe(true);
    });

    it('never takes an accepted request for a rejected one because a later try was faster', async () => {
      const people = [leo, { id: '9' }];
      const first = send(people);
      const late = await next(filling, ['1']);
      const second = expect(send(people)).rejects.toThrow();
      (await next(filling, ['1'])).flush(...refusal(500, 'EINTERNAL'));
      await second;
      // Another try was sent for the same request meanwhile, so this 409 does not prove a
      // rejection. The first try resolves with true and creates nothing.
      late.flush(...closed);
      expect(await first).toBe(true);
    });

    it('cancels an older try once a later one has arrived', async () => {
      const first = send();
      const older = await next(filling, ['1']);
      const second = send();
      (await next(filling, ['1'])).flush([]);
      expect(await second).toBe(true);
      // The arrival of the second try aborts the older HTTP call. The older send then resolves
      // with false and does not reject.
      expect([older.cancelled, await first]).toEqual([true, false]);
    });

    it('creates nothing again for somebody whose session has ended', async () => {
      signIn();
      const running = begin();
      const first = expect(send()).rejects.toThrow();
      lose(await next(filling, ['1']));
      await first;
      const second = expect(send()).rejects.toThrow();
      (await next(filling, ['1'])).flush(...missing);
      // With a 401 here the missing request is no proof of a deletion, so the try fails without
      // creating anything. The third try fills '1' again, and its 409 counts as reviewed because
      // the first filling was lost.
      (await next(session)).flush(...refusal(401, 'EUNAUTHORIZED'));
      await second;
      const third = send();
      (await next(filling, ['1'])).flush(...closed);
      await third;
      expect(running.isReviewed()).toBe(true);
    });

    it('fills the requests of one try only, although two have created some', async () => {
      const people = [leo, { id: '9' }];
      const first = send(people);
      // This filling is answered before the second try starts, so both tries take their 409 for a
      // rejection and both go on to create a request.
      (await next(filling, ['1'])).flush(...closed);
      const early = await next(creation);
      const second = send(people);
      (await next(filling, ['1'])).flush(...closed);
      const late = await next(creation);
      early.flush([{ id: '2', inscriptionId: '5' }]);
      (await next(filling, ['2'])).flush([]);
      expect(await first).toBe(true);
      // The first try has already arrived with request '2'. The second must stop without filling
      // '3', and `verify` would report such a call.
      late.flush([{ id: '3', inscriptionId: '5' }]);
      expect(await second).toBe(false);
    });

    it('fills the same requests after the family was busy with another registration', async () => {
      signIn();
      begin();
      const first = expect(send()).rejects.toThrow();
      const call = await next(filling, ['1']);
      const running = TestBed.inject(RunningSignUp);
      // Registration '6' takes over while the filling for '5' is open, and its own request is kept
      // under '9'. Neither may overwrite what is known of the other.
      running.begin(['6']);
      running.keepRequests(leo, ['6'], { body: bodyFor('6'), ids: ['9'] });
      lose(call);
      await first;
      await running.send(leo, [leo], ['6'], () => Promise.resolve(arrival)).response;

      running.begin(['5']);
      // Returns the kept id without a creation call, so request '1' has outlasted the whole
      // sign-up for '6'.
      expect(await TestBed.inject(SignUpSender).createRequests(leo, ['5'])).toEqual(['1']);
      const second = send();
      (await next(filling, ['1'])).flush([]);
      await second;
      expect(running.progressOf(leo)).toEqual({});
    });
  });

  it('keeps no data of a person whose requests are created after the user has signed out', async () => {
    signIn();
    TestBed.inject(RunningSignUp).begin(['5']);
    const creation = TestBed.inject(SignUpSender).createRequests({ userData: { firstName: 'Nora' } }, ['5']);
    // The user signs out between the creation call and its answer.
    TestBed.inject(AuthService).logout();
    TestBed.inject(AppService).broadcast('logout', {});
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url.endsWith('/inscriptions/request'))
      .flush([{ id: '1', inscriptionId: '5' }]);
    expect(await creation).toEqual(['1']);
    // The caller still gets the new ids, but Nora's name must not be written to the storage of a
    // tab whose user has gone.
    expect(JSON.stringify(sessionStorage)).not.toContain('Nora');
  });

  it('keeps the basket of whoever uses the tab next when the response to the former user comes late', async () => {
    const running = TestBed.inject(RunningSignUp);
    const finished = vi.fn();
    running.finished.subscribe(finished);
    signIn();
    running.begin(['5']);
    const line = new Subject<Arrival>();
    const late = running.send(leo, [leo], ['5'], () => firstValueFrom(line));
    TestBed.inject(AuthService).logout();
    TestBed.inject(AppService).broadcast('logout', {});
    running.update({ basket: ['6'] });
    line.next(arrival);
    await late.response;
    // Leo was the only person, so his arrival would normally finish the sign-up. It belongs to the
    // former user, though, and finishing now would cost the next one the basket.
    expect(finished).not.toHaveBeenCalled();
    expect(running.record()).toMatchObject({ basket: ['6'], progress: {} });
  });
});
