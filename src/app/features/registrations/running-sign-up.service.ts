import { computed, inject, Injectable, signal } from '@angular/core';
import { defaultIfEmpty, firstValueFrom, map, Subject, takeUntil } from 'rxjs';
import { isUnanswered } from '@core/api-error';
import { fullNameOf } from '@core/people';
import type { Applicant, ApplicantData, Id, Json, Tutor } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TabStorage } from '@core/services/device-storage.service';
import { SILENT_WRITES } from '@core/time-limit.interceptor';
import type { BasketGroup } from './basket/basket-rules';
import type { PaymentChoice, PaymentInfo } from './payment/payment-step-host';
import { sameIds } from './sign-up-address';

/** The requests that the platform has created, and for what. Another try fills the same ones. */
export interface CreatedRequests {
  body: string;
  ids: Id[];
  /** How many sends may have filled them. */
  fills?: number;
}

/** How far one person's sign-up has come. */
export interface PersonProgress {
  /** The registrations for which it has been sent. */
  sentFor?: readonly Id[];
  /** What the form's controls held, without the files. */
  typed?: Json;
  /** The labels of the files that a reload has lost. */
  lostFiles?: readonly string[];
  /** By the registrations that they are for. */
  requests?: Readonly<Record<string, CreatedRequests>>;
  isPaying?: boolean;
  /** Its answers were sent, and nothing tells whether they have arrived. */
  isUnanswered?: boolean;
  choice?: PaymentChoice;
}

export interface Arrival {
  newTutors: readonly Tutor[];
  /** The office has already reviewed an earlier try, and may have rejected it. */
  isReviewed: boolean;
}

/** One try to send a person's sign-up. Of several, the first to arrive counts. */
export interface Send {
  /** Resolves with false if another try has arrived before. */
  readonly response: Promise<boolean>;
  /** Resolves with true if the response is long in coming, or else with false when it comes. */
  readonly isSlow: Promise<boolean>;
}

/** Somebody in the applicant's care, or to be added to them (with the id "-1"). */
export interface Candidate {
  id: Id;
  userData: ApplicantData;
  selected: boolean;
}

interface SignUpRecord {
  clubId: Id;
  userId: Id | null;
  changedAt: number;
  /** The registrations in the basket, and the options chosen for them. */
  basket: readonly Id[];
  options: readonly BasketGroup[];
  /** What a new applicant typed on the first page. */
  newApplicant: ApplicantData | null;
  /** The registrations that the people below are signed up for. */
  inscriptions: readonly Id[];
  forMyself?: boolean;
  candidates: readonly Candidate[];
  /** The people in the applicant's care, once they have been chosen. */
  people: readonly Applicant[] | null;
  progress: Readonly<Record<string, PersonProgress>>;
  /** The tutors who were typed for the people already sent. */
  createdTutors: readonly Tutor[];
  /** The payment data of a visitor, who has them nowhere else. */
  payer?: PaymentInfo;
}

const key = 'signUps';
const lifetime = 2 * 60 * 60 * 1000;

const blank = {
  changedAt: 0,
  basket: [],
  options: [],
  newApplicant: null,
  inscriptions: [],
  candidates: [],
  people: null,
  progress: {},
  createdTutors: [],
} satisfies Partial<SignUpRecord>;

const keyOf = ({ id, userData = {} }: Applicant): string =>
  id && id !== '-1' ? id : `${fullNameOf(userData)} ${userData.birthdate ?? ''}`;

/** Whoever corrects their name or their birth date stays the same person. */
const isSamePerson = (one: ApplicantData | null, other: ApplicantData | null): boolean =>
  one === other || (!!one && !!other && (fullNameOf(one) === fullNameOf(other) || one.birthdate === other.birthdate));

const isSentIn = ({ progress }: SignUpRecord, person: Applicant, inscriptions: readonly Id[]): boolean =>
  !!progress[keyOf(person)]?.sentFor?.some((id) => inscriptions.includes(id));

/**
 * What a user's finished sign-up leaves: the requests for other registrations that may have been filled although no response
 * came. Of a visitor, nothing stays for whoever uses the tab next.
 */
function openRequestsOf({ clubId, userId, progress }: SignUpRecord): SignUpRecord[] {
  const open = Object.entries(progress).flatMap(([person, { requests = {} }]) => {
    const filled = Object.entries(requests).filter(([, { fills }]) => fills);
    return filled.length ? [[person, { requests: Object.fromEntries(filled) }]] : [];
  });
  if (!userId || !open.length) return [];
  return [{ ...blank, clubId, userId, changedAt: Date.now(), progress: Object.fromEntries(open) }];
}

const isOfSameUser = (a: SignUpRecord, b: SignUpRecord): boolean =>
  a.clubId === b.clubId && a.userId === b.userId && (!!a.userId || isSamePerson(a.newApplicant, b.newApplicant));

const isSameSignUp = (a: SignUpRecord, b: SignUpRecord): boolean =>
  isOfSameUser(a, b) && sameIds(a.inscriptions, b.inscriptions);

/** Card data stay in memory. */
function withoutCard(record: SignUpRecord): SignUpRecord {
  const { owner, iban, ownerIdentificationDocument } = record.payer ?? {};
  return { ...record, payer: { owner, iban, ownerIdentificationDocument } };
}

/**
 * Remembers the sign-up that runs in this tab, so that a reload, a change of language or a step back loses nothing. It
 * is forgotten when the last person has been sent, when the user signs out, with another club, and after two hours. A
 * user whose session has ended by itself finds it again after signing in. Without a storage it lasts as long as the
 * screen that provides it.
 */
@Injectable({ providedIn: 'root' })
export class RunningSignUp {
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly storage = inject<TabStorage | null>(TabStorage);
  private readonly silentWrites = inject(SILENT_WRITES);

  /** The record of the user or the visitor, and in a visitor's tab also that of the user whose session has ended. */
  private readonly held = signal<readonly SignUpRecord[]>([]);
  /** Whoever signs in keeps the basket that they filled as a visitor. */
  readonly record = computed((): SignUpRecord => {
    const [clubId, userId] = [this.clubsService.getClubId(), this.userId()];
    const ofClub = this.held().filter((record) => record.clubId === clubId);
    const own = ofClub.find((record) => record.userId === userId);
    if (own) return own;
    const { basket = [], options = [] } = ofClub.find((record) => !record.userId) ?? {};
    return { ...blank, clubId, userId, basket, options };
  });

  /** Emits when the last person has been sent. */
  readonly finished = new Subject<void>();
  /** The sign-up that has just ended. A page may be open, or loading, that does not know it yet. */
  private readonly ended = signal<readonly SignUpRecord[]>([]);
  /** The sends under way, oldest first, and what each is for. Of several for the same, the first to arrive counts. */
  private readonly sends = new Map<Send, { purpose: string; cancel: AbortController }>();
  /** Whether the office had already reviewed an earlier try of the person sent last. */
  readonly isReviewed = signal(false);
  /** The forms that report how each person's sends end: the ones opened last, even if others began them. */
  readonly reporters = new Map<string, symbol>();

  /** Whether the record outlasts the screen. The browser may refuse to store anything, or have no room left. */
  isKept = !!this.storage;

  constructor() {
    this.held.set(this.storage?.get<SignUpRecord[]>(key) ?? []);
    this.forgetOld();
    // The event also follows a sign-in, which keeps the visitor's basket. A sign-out leaves the next visitor nothing.
    inject(AppService).subscribe('logout', () => {
      const present = this.userId();
      this.store(present ? this.held().filter(({ userId }) => !userId || userId === present) : []);
    });
  }

  update(changes: Partial<SignUpRecord>): void {
    const record = { ...this.record(), ...changes, changedAt: Date.now() };
    const formerUsers = this.held().filter(({ userId }) => userId && !record.userId);
    this.store([record, ...formerUsers]);
  }

  /** Opens the sign-up for these registrations. For others than before, people are chosen anew. */
  begin(inscriptions: readonly Id[]): SignUpRecord {
    this.forgetOld();
    this.ended.set([]);
    const { inscriptions: former, progress } = this.record();
    if (!sameIds(former, inscriptions)) {
      const unpaid = Object.entries(progress).map(([person, state]) => [
        person,
        { ...state, isPaying: false, isUnanswered: false },
      ]);
      this.update({ inscriptions, people: null, progress: Object.fromEntries(unpaid) });
    }
    return this.record();
  }

  progressOf(person: Applicant): PersonProgress {
    return this.record().progress[keyOf(person)] ?? {};
  }

  updateProgress(person: Applicant, changes: PersonProgress): void {
    const progress = { ...this.progressOf(person), ...changes };
    this.update({ progress: { ...this.record().progress, [keyOf(person)]: progress } });
  }

  requestsOf(person: Applicant, inscriptions: readonly Id[]): CreatedRequests | undefined {
    return this.progressOf(person).requests?.[String(inscriptions)];
  }

  keepRequests(person: Applicant, inscriptions: readonly Id[], created: CreatedRequests): void {
    const { requests } = this.progressOf(person);
    this.updateProgress(person, { requests: { ...requests, [String(inscriptions)]: created } });
  }

  /** Keeps what has been typed for a new person whose own data are corrected, which are then read again in the form. */
  rename(former: Applicant, corrected: Applicant): void {
    const { [keyOf(former)]: moved, ...others } = this.record().progress;
    const gender = corrected.userData?.gender;
    if (!moved || (keyOf(former) === keyOf(corrected) && former.userData?.gender === gender)) return;
    const typed = { ...moved.typed, ...(gender && { gender }) };
    this.update({ progress: { ...others, [keyOf(corrected)]: { ...moved, typed, isPaying: false } } });
  }

  /** Begins with a visitor's own data. Somebody else gets nothing of the former visitor but the basket. */
  introduce(newApplicant: ApplicantData): void {
    const { newApplicant: former, basket, options } = this.record();
    if (!former || isSamePerson(former, newApplicant)) {
      this.rename({ userData: former ?? {} }, { userData: newApplicant });
    } else this.update({ ...blank, basket, options, forMyself: undefined, payer: undefined });
    this.update({ newApplicant });
  }

  /** Whether this sign-up still runs. A response may come after somebody else has begun theirs. */
  isRunning(signUp: SignUpRecord): boolean {
    return isSameSignUp(this.record(), signUp);
  }

  /** Whether a person has been sent for any of these registrations, even if the sender's session has ended since. */
  isSent(person: Applicant, inscriptions: readonly Id[]): boolean {
    return [...this.held(), ...this.ended()].some((record) => isSentIn(record, person, inscriptions));
  }

  /** The latest send that is under way for a person and these registrations, also after its page has been left. */
  sendOf(person: Applicant, inscriptions: readonly Id[]): Send | undefined {
    const purpose = this.purposeOf(person, inscriptions);
    return [...this.sends].findLast(([, other]) => other.purpose === purpose)?.[0];
  }

  /**
   * Sends one of several people, by a request that is cancelled once a later one has arrived. It ends the sign-up with the
   * last of them, whatever page is open by then.
   */
  send(
    person: Applicant,
    people: readonly Applicant[],
    inscriptions: readonly Id[],
    request: (signal: AbortSignal) => Promise<Arrival>,
  ): Send {
    // The page may be gone before the answer comes.
    this.updateProgress(person, { isUnanswered: true });
    const purpose = this.purposeOf(person, inscriptions);
    const begun = this.record();
    const cancel = new AbortController();
    const response = request(cancel.signal).then(
      ({ newTutors, isReviewed }) => {
        // Another try has arrived before, and the user may have begun the next sign-up.
        if (!this.sends.has(send)) return false;
        // An older one must not bring back answers that have been corrected since.
        let isOlder = true;
        for (const [other, { purpose: otherPurpose, cancel }] of this.sends) {
          if (other === send) isOlder = false;
          if (otherPurpose !== purpose) continue;
          if (isOlder) cancel.abort();
          this.sends.delete(other);
        }
        this.isReviewed.set(isReviewed);
        this.noteSent(begun, person, people, inscriptions, newTutors);
        return true;
      },
      (error) => {
        if (!this.sends.delete(send)) return false;
        const mayArrive = isUnanswered(error) || !!this.sendOf(person, inscriptions);
        if (this.isRunning(begun)) this.updateProgress(person, { isUnanswered: mayArrive });
        throw error;
      },
    );
    const end = response.then(
      () => undefined,
      () => undefined,
    );
    const silence = this.silentWrites.pipe(
      map(() => true),
      takeUntil(end),
      defaultIfEmpty(false),
    );
    const send: Send = { response, isSlow: firstValueFrom(silence) };
    this.sends.set(send, { purpose, cancel });
    return send;
  }

  /** By now, somebody else may use the tab, or the same user may sign the same person up for something else. */
  private noteSent(
    begun: SignUpRecord,
    person: Applicant,
    people: readonly Applicant[],
    inscriptions: readonly Id[],
    newTutors: readonly Tutor[],
  ): void {
    const record = this.held().find((held) => isOfSameUser(held, begun));
    if (!record) return;
    const { [keyOf(person)]: former, ...others } = record.progress;
    const sentFor = [...(former?.sentFor ?? []), ...inscriptions];
    const { [String(inscriptions)]: _filled, ...requests } = former?.requests ?? {};
    const isStillOpen = isSameSignUp(record, begun);
    const changed: SignUpRecord = {
      ...record,
      createdTutors: [...record.createdTutors, ...newTutors],
      // The answers are no longer needed, unless they are those of the next sign-up.
      progress: { ...others, [keyOf(person)]: { ...(!isStillOpen && former), sentFor, requests } },
    };
    const isFinished = isStillOpen && people.every((other) => isSentIn(changed, other, inscriptions));
    const isShown = record === this.record();
    if (isFinished) this.ended.set([changed]);
    this.store(
      this.held().flatMap((held) => (held !== record ? held : isFinished ? openRequestsOf(changed) : changed)),
    );
    if (isFinished && isShown) this.finished.next();
  }

  /** Names what sends are for: whose they are, and for which registrations. */
  purposeOf(person: Applicant, inscriptions: readonly Id[]): string {
    const { clubId, userId } = this.record();
    return JSON.stringify([clubId, userId, keyOf(person), inscriptions]);
  }

  private userId(): Id | null {
    return this.authService.isLoggedIn() ? this.authService.getId() : null;
  }

  private forgetOld(): void {
    this.store(this.held().filter(({ changedAt }) => Date.now() - changedAt <= lifetime));
  }

  private store(records: readonly SignUpRecord[]): void {
    this.held.set(records);
    if (!records.length) return this.storage?.remove(key);
    this.storage?.set(key, records.map(withoutCard));
    this.isKept = !!this.storage?.getText(key);
  }
}
