/*
 * Plays random sequences of family, line and office steps against the real sign-up page and
 * services, with a pretended platform behind their API calls. Story configures the test module so
 * that a call waits in a list until a step lets it arrive, answers it or loses it, and Platform
 * stores what arrives. After a random phase, play() goes on without losses until the sign-up ends,
 * and then compares what the family has read with what is stored. Both classes add to one set of
 * faults, which must be empty. The seed repeats the random choices of a failing sequence.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import type { AbstractControl } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, Observable, of, Subject } from 'rxjs';
import type { Subscriber } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiCountriesService } from '@communications/api-countries.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Applicant, Id, Me, RequestCreation, SignUpBody } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TabStorage } from '@core/services/device-storage.service';
import { SILENT_WRITES, UnderWay } from '@core/requests/running-writes';
import { FormLists } from '../form/form-lists.service';
import { FormOpener } from '../form/form-opener.service';
import { RepeatedSignUp } from './repeated-sign-up.service';
import { reviewedKey } from './sign-up-sender.service';
import { RunningSignUp } from './running-sign-up.service';
import { GlobalInscriptionsService } from '../schema/global-inscriptions.service';
import { RegistrationPublicFormComponent } from '../form/registration-public-form.component';

// Two people are signed up on a line that loses and delays calls, while the office decides their requests, in a random
// order. `SIGN_UPS=20000` tries more sequences than usual, `SIGN_UP_SEED=123` one of them again:
//
//     SIGN_UPS=20000 npx ng test --no-watch --include '**/running-sign-up.random.spec.ts'

const { SIGN_UPS = 50, SIGN_UP_SEED } = process.env;
/**
 * Without a given seed the clock supplies one, and the sequences take consecutive seeds from
 * there: 50 sequences from 1000 on cover 1000 to 1049.
 */
const firstSeed = Number(SIGN_UP_SEED ?? Date.now() % 2 ** 31);
const sequences = SIGN_UP_SEED ? 1 : Number(SIGN_UPS);

const inscriptions = ['5', '6'];
const me = { id: '7', birthdate: '1985-04-03', roles: [] } as unknown as Me;

/** Returns a function whose numbers, from 0 to 1, are the same each time. */
function randomOf(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // `>>> 0` makes the number unsigned, so the result is at least 0 and below 1. pick() needs
    // that upper limit, because 1 would lead it past its last step.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/**
 * Requests are marked as decided or deleted but stay in the list, because an id is the position in
 * that list plus one.
 */
interface StoredRequest {
  id: Id;
  inscriptionId: Id;
  /** Whom it was created for: their data, and the first name. */
  person: string;
  name: string;
  isDecided?: boolean;
  isDeleted?: boolean;
  /** What has arrived last. */
  answers?: string;
  /** The family has read that it has arrived. */
  isTold?: boolean;
  createdAt: string;
}

/** A call on its way to the platform or, once it has a response, back from it. */
interface Call {
  name: string;
  arrive: () => object;
  response?: object;
  caller: Subscriber<object>;
  /** Completes when the call ends. */
  end: Subject<never>;
}

/** The counter's screen provides its own sign-up, which nobody else at that device may find. */
function unstoredSignUp(): RunningSignUp {
  // A child injector creates a separate instance with null in place of the tab's storage, while
  // the other dependencies come from the module's injector.
  const providers = [RunningSignUp, { provide: TabStorage, useValue: null }];
  return Injector.create({ providers, parent: inject(Injector) }).get(RunningSignUp);
}

const refusal = (status: number, message = '') => new HttpErrorResponse({ status, error: { message } });

/** Stores what arrives, and notes what must never arrive. */
class Platform {
  readonly requests: StoredRequest[] = [];
  readonly faults = new Set<string>();
  /** By first name, all answers that the family has sent: the telephone, and a visitor's card. */
  readonly sent = new Map<string, string[]>();
  session = '';

  /**
   * Does not recognise a repeated call: each creation that arrives adds requests, so the app has
   * to find out by itself what a lost response had created.
   */
  create({ inscriptionIds, ...person }: RequestCreation, token: string): StoredRequest[] {
    this.checkSession(token);
    const name = 'userId' in person ? names[person.userId] : person.userData.firstName!;
    const created = inscriptionIds.map((inscriptionId, position) => {
      // The list grows only after the map, so the position is added: the first creation gives 1
      // and 2, the second 3 and 4.
      const id = String(this.requests.length + position + 1);
      return { id, inscriptionId, person: JSON.stringify(person), name, createdAt: new Date().toISOString() };
    });
    this.requests.push(...created);
    // Reversed, so that the app must match the ids by inscription and not by position: 2 for '6'
    // comes before 1 for '5'.
    return created.toReversed();
  }

  /**
   * Checks everything before it writes, so a refused call changes no answers. A lost session and a
   * deleted request get the same 404, and the separate `check` call tells them apart.
   */
  fill({ inscriptionData: { inscriptionRequestIds, zaldekForm, tutorData } }: SignUpBody, token: string): object {
    const requests = inscriptionRequestIds.map((id) => this.requests[Number(id) - 1]);
    if (token !== this.session || requests.some(({ isDeleted }) => isDeleted)) throw refusal(404, 'EREQUESTNOTEXISTS');
    if (requests.some(({ isDecided }) => isDecided)) throw refusal(409, 'EREQUESTCLOSED');
    const { phone1 } = zaldekForm['UserClub'] as { phone1: string };
    // flatMap drops whoever has no card, and the joined text has the form that pay() notes:
    // '600000001,card2' with a card, '600000001' without.
    const cards = [zaldekForm, ...tutorData].flatMap(({ UserPaymentInfo }) => UserPaymentInfo?.id ?? []);
    const answers = [phone1, ...cards].join();
    if (String(requests.map(({ inscriptionId }) => inscriptionId)) !== String(inscriptions))
      this.faults.add('mixes up requests');
    for (const request of requests) {
      if (!this.sent.get(request.name)?.includes(answers)) this.faults.add('mixes up answers');
      // Telephones have nine digits and grow with each one typed, so comparing text compares age:
      // '600000003' is older than '600000005'. Until the family has read of the arrival, an older
      // try may still win. A request without answers passes, because a comparison with undefined
      // is false.
      if (request.isTold && answers < request.answers!) this.faults.add('brings back answers that were corrected');
      request.answers = answers;
    }
    return {};
  }

  find(userId: Id, token: string): object {
    this.checkSession(token);
    const own = this.requests.filter(({ person, isDeleted }) => !isDeleted && person.includes(`"userId":"${userId}"`));
    // Decided goes before filled, so a request with answers that the office has decided gets 3,
    // not 2.
    const inscriptionRequest = own.map((request) => ({
      ...request,
      status: request.isDecided ? 3 : request.answers ? 2 : 1,
    }));
    return { inscriptions: [{ inscriptionRequest }] };
  }

  checkSession(token: string): object {
    if (token !== this.session) throw refusal(401);
    return {};
  }
}

/**
 * The three differ in what a story can do: home and counter sign in, the visitor does not and
 * brings a card, and the counter neither leaves nor reloads its page.
 */
type Place = 'home' | 'visitor' | 'counter';

const names: Record<Id, string> = { 8: 'Leo', 9: 'Nora' };
const child = (firstName: string, id = '-1'): Applicant => ({ id, userData: { firstName, birthdate: '2019-10-10' } });
const peopleAt: Record<Place, Applicant[]> = {
  home: [child('Leo', '8'), child('Nora')],
  visitor: [child('Nora'), child('Pau')],
  counter: [child('Leo', '8'), child('Nora', '9')],
};

@Component({
  selector: 'app-bare-sign-up-form',
  template: '',
  providers: [FormLists, FormOpener, GlobalInscriptionsService, RepeatedSignUp],
})
class BareFormComponent extends RegistrationPublicFormComponent {}

/** How likely a step is, next to the others that are possible. */
type Step = readonly [weight: number, name: string, act: () => unknown];

/** One sequence, and what was wrong in it. */
class Story {
  readonly steps: string[] = [];
  private readonly platform = new Platform();
  readonly faults = this.platform.faults;
  /**
   * In the order of sending. A call leaves the list when its subscription ends, by a response, an
   * error or a cancellation, or when reload() empties the list.
   */
  private calls: Call[] = [];
  private people: readonly Applicant[];
  private page: ComponentFixture<BareFormComponent> | null = null;
  private isOver = false;
  /** The family has read that the office has decided a sign-up before its response came. */
  private isReviewed = false;
  /** The telephone in each person's form, by first name. */
  private readonly typed = new Map<string, string>();
  /**
   * One counter for tokens, telephones, cards and last names, so that no value is made twice.
   */
  private count = 0;

  constructor(
    private readonly random: () => number,
    private readonly place: Place,
  ) {
    this.people = peopleAt[place];
    // Must come before signIn() and open(), because TestBed refuses a configuration once something
    // has been injected.
    this.load();
    if (place !== 'visitor') this.signIn();
    this.open();
  }

  async play(): Promise<void> {
    await this.settle();
    for (let left = 40; left && !this.isOver; left--) {
      await this.take(this.pick([...this.familySteps(), ...this.lineSteps(), ...this.officeSteps()]));
    }
    // From now on the line holds, the office rests, and the family goes straight on.
    for (let left = 20; left && !this.isOver; left--) {
      await this.drain();
      // The greatest weight wins: signing in (9) goes before sending, paying and coming back (8),
      // and these go before typing or correcting.
      const [next] = this.familySteps().sort(([one], [other]) => other - one);
      if (!this.isOver) await this.take(next);
    }
    await this.drain();
    this.checkOutcome();
  }

  private checkOutcome(): void {
    if (!this.isOver) this.faults.add('never ends');
    const filled = this.platform.requests.filter(({ answers }) => answers);
    // The office no longer sees what it has deleted.
    const seen = filled.filter(({ isDeleted }) => !isDeleted);
    // A repeated pair of person and inscription shrinks the set: three requests, two of them for
    // the same pair, give 2 < 3.
    const purposes = new Set(seen.map(({ person, inscriptionId }) => person + inscriptionId));
    if (purposes.size < seen.length) this.faults.add('signs somebody up twice');
    // Whoever corrects a name after the former one has arrived signs that one up, too.
    const isSignedUp = ({ id: userId, userData }: Applicant) => {
      // New people are compared by their whole data, so only a request that was created with the
      // corrected name counts.
      const isOwn = (request: StoredRequest) =>
        request.person.includes(userId === '-1' ? JSON.stringify(userData) : `"userId":"${userId}"`);
      return inscriptions.every((id) => filled.some((request) => isOwn(request) && request.inscriptionId === id));
    };
    // A decided or deleted request may rightly stay without answers, so completeness is required
    // only if no review was reported.
    if (!this.isReviewed && !this.people.every(isSignedUp)) this.faults.add('says "sent" too early');
    if (this.isReviewed && !this.platform.requests.some(({ isDecided, isDeleted }) => isDecided || isDeleted))
      this.faults.add('says "reviewed" without a reason');
  }

  private async take([, name, act]: Step): Promise<void> {
    this.steps.push(name);
    act();
    await this.settle();
    if (JSON.stringify(sessionStorage).includes('card')) this.faults.add('stores a card');
  }

  /**
   * setImmediate lets pending promises run, and the tick then runs effects and change detection,
   * which may start further promises; hence several rounds. Only after them are the page and the
   * alert read.
   */
  private async settle(): Promise<void> {
    for (let round = 0; round < 3; round++) {
      await new Promise(setImmediate);
      TestBed.tick();
    }
    const form = this.page?.componentInstance;
    if (form?.['step']() === 'done') this.isOver = true;
    const messages = [TestBed.inject(GlobalVars).alerts.mensaje, form?.['outcome']().mensaje];
    if (messages.includes(reviewedKey)) this.isReviewed = true;
  }

  /** Lets all calls arrive, and their responses too. */
  private async drain(): Promise<void> {
    // Responding ends the subscription, which removes the call from the list. Calls that follow
    // from a response join the list during settle(), so the loop serves them too.
    while (this.calls.length) {
      const [call] = this.calls;
      if (!call.response) this.arrive(call);
      this.respond(call, call.response!);
      await this.settle();
    }
  }

  /**
   * Subtracts the weights from a random point until it falls below zero. With weights 8, 1 and 1
   * and the random number 0.85, the point is 8.5, then 0.5, then -0.5, so the second step is
   * taken.
   */
  private pick(steps: readonly Step[]): Step {
    let place = this.random() * steps.reduce((sum, [weight]) => sum + weight, 0);
    return steps.find(([weight]) => (place -= weight) < 0)!;
  }

  private familySteps(): Step[] {
    const page = this.page?.componentInstance;
    // The app may hold a token that the platform no longer accepts, so both are compared instead
    // of asking the app alone.
    const isSignedIn = this.platform.session === (TestBed.inject(AuthService).getToken() ?? '');
    const steps: Step[] = isSignedIn ? [] : [[9, 'sign in', () => this.signIn()]];
    if (isSignedIn && this.place !== 'visitor')
      steps.push([0.3, 'lose the session', () => (this.platform.session = '')]);
    if (!page) {
      steps.push([2, 'correct a name', () => this.correct()]);
      return [...steps, [8, 'come back', () => this.open()]];
    }
    if (page['form']() && page['step']() === 'form' && !page['sending'].busy())
      steps.push([8, 'send the form', () => this.send()], [1, 'type', () => this.type()]);
    if (page['step']() === 'payment')
      steps.push([8, 'pay', () => this.pay()], [1, 'go back', () => page['leavePayment']()]);
    // The counter keeps nothing of a page that is left.
    if (this.place === 'counter') return steps;
    return [...steps, [0.4, 'leave', () => this.leave()], [0.3, 'reload', () => this.reload()]];
  }

  private lineSteps(): Step[] {
    // A call can be lost before or after its arrival: before, the platform never learns of it;
    // after, the platform has stored the data although the caller gets an error.
    return this.calls.flatMap((call): Step[] => [
      call.response
        ? [3, `answer "${call.name}"`, () => this.respond(call, call.response!)]
        : [3, `let "${call.name}" arrive`, () => this.arrive(call)],
      [1, `lose "${call.name}"`, () => this.respond(call, refusal(this.random() < 0.5 ? 0 : 502))],
      [1, `delay "${call.name}"`, () => TestBed.inject(SILENT_WRITES).next(call.end)],
    ]);
  }

  private officeSteps(): Step[] {
    const open = this.platform.requests.filter(({ isDecided, isDeleted }) => !isDecided && !isDeleted);
    return open.flatMap((request): Step[] => [
      [0.2, `decide ${request.id}`, () => (request.isDecided = true)],
      [0.1, `delete ${request.id}`, () => (request.isDeleted = true)],
    ]);
  }

  private load(): void {
    // Nothing is sent until somebody subscribes. Then the call waits in the list, and the platform
    // sees it only when its arrive() is run.
    const call = (name: string, arrive: (token: string) => object) =>
      new Observable<object>((caller) => {
        // Read at the time of sending, so a call that arrives after a new sign-in still carries
        // the former token and is refused.
        const token = TestBed.inject(AuthService).getToken() ?? '';
        const sent: Call = { name, arrive: () => arrive(token), caller, end: new Subject() };
        const runningWrites = TestBed.inject(UnderWay).writes.add(sent.end);
        this.calls.push(sent);
        // Also runs when the app unsubscribes, so a cancelled call disappears from the line; if it
        // had not arrived, it never will.
        return () => {
          this.calls = this.calls.filter((other) => other !== sent);
          runningWrites.delete(sent.end);
          sent.end.complete();
        };
      });
    // The schema comes at once, without the line, and has `phone1` as its only field, so the
    // telephone tells one version of the form from another.
    const inscriptionsApi = {
      getInscriptionSchemas: () =>
        of({ zaldekForm: { properties: { UserClub: { properties: { phone1: { type: 'string' } } } } } }),
      createInscriptionsRequest: (body: RequestCreation) =>
        call('create', (token) => this.platform.create(body, token)),
      getAllRequestsOfUser: (user: Id) => call('find', (token) => this.platform.find(user, token)),
      sendInscription: (body: SignUpBody) => call('fill', (token) => this.platform.fill(body, token)),
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: ActivatedRoute, useValue: { fragment: of('{"inscriptions":["5","6"]}') } },
        {
          provide: ApiAuthService,
          useValue: {
            askPermissions: () => firstValueFrom(call('check', (token) => this.platform.checkSession(token))),
          },
        },
        { provide: ApiCountriesService, useValue: { getCountries: () => of([]) } },
        { provide: ApiInscriptionsService, useValue: inscriptionsApi },
        { provide: ApiSectionsService, useValue: { getAllSections: () => of([]) } },
        { provide: ApiUsersService, useValue: { getTutors: () => of([]), getDataForInscription: () => of({}) } },
        ...(this.place === 'counter' ? [{ provide: RunningSignUp, useFactory: unstoredSignUp }] : []),
      ],
    });
    TestBed.inject(ClubsService).setClubId('1');
    // With a page open the story goes on until that page says it is done, even if the service has
    // finished.
    TestBed.inject(RunningSignUp).finished.subscribe(() => (this.isOver ||= !this.page));
  }

  private open(): void {
    TestBed.inject(RunningSignUp).begin(inscriptions);
    this.page = TestBed.createComponent(BareFormComponent);
    this.page.componentInstance.signedUp.subscribe(() => this.hear());
    const inputs = {
      currentUsers: this.people,
      activeTutor: this.place === 'visitor' ? { userData: { firstName: 'Marta' } } : { id: me.id },
      isSameUser: false,
      inSitu: this.place === 'counter',
    };
    for (const [name, value] of Object.entries(inputs)) this.page.componentRef.setInput(name, value);
  }

  private leave(): void {
    this.page?.destroy();
    this.page = null;
  }

  private reload(): void {
    // Lets the app react as it would in a browser that unloads the page; destroying the page first
    // would be a leave, not a reload.
    window.dispatchEvent(new Event('pagehide'));
    this.page = null;
    // Calls that were sent may reach the platform although the page is gone: each has an even
    // chance, and none brings a response back.
    for (const call of this.calls) if (!call.response && this.random() < 0.5) this.arrive(call);
    this.calls = [];
    TestBed.resetTestingModule();
    this.load();
    this.open();
  }

  private signIn(): void {
    this.platform.session = `token${++this.count}`;
    TestBed.inject(AuthService).setToken(this.platform.session);
    TestBed.inject(AuthService).setStorageCurrentUser(me, this.platform.session);
  }

  /** Corrects the name of somebody new who has not been sent yet. */
  private correct(): void {
    const running = TestBed.inject(RunningSignUp);
    const former = this.people.find((person) => person.id === '-1' && !running.isSent(person, inscriptions));
    if (!former) return;
    // The first name stays as it is, because `typed` and `sent` go by it.
    const corrected = { ...former, userData: { ...former.userData, lastName: `Orús ${++this.count}` } };
    running.correct(former, corrected);
    this.people = this.people.with(this.people.indexOf(former), corrected);
  }

  private type(): void {
    const phone = String(600_000_000 + ++this.count);
    this.phone().setValue(phone);
    this.typed.set(this.applicant(), phone);
  }

  private send(): void {
    if (!this.typed.has(this.applicant())) this.type();
    if (this.phone().value !== this.typed.get(this.applicant())) this.faults.add('has lost what was typed');
    const page = this.page!.componentInstance;
    page['form']()!.termOne?.setValue(true);
    void page['onRegister'](page['form']()!);
  }

  private pay(): void {
    const page = this.page!.componentInstance;
    const { payer: known, submit } = page['payment']();
    let payer = known.unsent ?? {};
    // A card from `unsent` is used again, so a visitor gets a new one only when there is none.
    if (this.place === 'visitor' && !payer.card) {
      payer = { card: { id: `card${++this.count}`, card: { brand: 'visa', last4: '4242' } } };
      TestBed.inject(RunningSignUp).update({ payer });
    }
    const answers = [this.phone().value, payer.card?.id ?? []].flat().join();
    const { sent } = this.platform;
    // Noted before submit(), because fill() looks it up when the call arrives. Earlier answers
    // stay in the list, since an older call may arrive later.
    sent.set(this.applicant(), [...(sent.get(this.applicant()) ?? []), answers]);
    void submit([{}, {}], payer);
  }

  private phone(): AbstractControl<string> {
    return this.page!.componentInstance['form']()!.group.controls['phone1'];
  }

  private applicant(): string {
    return this.page!.componentInstance['applicant']().userData!.firstName!;
  }

  /** The family reads that somebody's sign-up has arrived. */
  private hear(): void {
    for (const request of this.platform.requests) if (request.name === this.applicant()) request.isTold = true;
  }

  /**
   * A refusal is kept like any other response, so the platform's decision stays fixed while the
   * caller waits for it, possibly for many steps.
   */
  private arrive(call: Call): void {
    try {
      call.response = call.arrive();
    } catch (error) {
      call.response = error as HttpErrorResponse;
    }
  }

  private respond({ caller }: Call, response: object): void {
    if (response instanceof HttpErrorResponse) caller.error(response);
    else {
      caller.next(response);
      caller.complete();
    }
  }
}

it.each(['home', 'visitor', 'counter'] as const)(
  'signs everybody up once: %s',
  async (place) => {
    vi.spyOn(window, 'scrollTo').mockReturnValue();
    vi.stubGlobal('matchMedia', () => ({ matches: false, addEventListener() {}, removeEventListener() {} }));
    for (let seed = firstSeed; seed < firstSeed + sequences; seed++) {
      // The storage outlives a test module, so the next sequence would otherwise find what this
      // one has stored.
      localStorage.clear();
      sessionStorage.clear();
      TestBed.resetTestingModule();
      const story = new Story(randomOf(seed), place);
      await story.play();
      expect([...story.faults], `SIGN_UP_SEED=${seed}: ${story.steps.join(', ')}`).toEqual([]);
    }
  },
  // No sequence takes a second, even on a busy machine. The first one also waits for its scripts.
  (30 + sequences) * 1000,
);
