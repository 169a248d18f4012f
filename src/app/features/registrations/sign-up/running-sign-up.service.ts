import { computed, inject, Injectable, signal } from '@angular/core';
import { Subject } from 'rxjs';
import type { Applicant, ApplicantData, Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TabStorage } from '@core/services/device-storage.service';
import { sameIds } from './sign-up-address';
import {
  blankSignUp,
  isOfSameUser,
  isSamePerson,
  isSameSignUp,
  isSentIn,
  keyOf,
  openRequestsOf,
  withoutPrivateData,
  withSent,
} from './sign-up-record';
import type { PersonProgress, SignUp, SignUpRecord } from './sign-up-record';

const storageKey = 'signUps';
const lifetime = 2 * 60 * 60 * 1000;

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

  /** The record of the user or the visitor, and in a visitor's tab also that of the user whose session has ended. */
  private readonly held = signal<readonly SignUpRecord[]>([]);
  /** Whoever signs in keeps the basket that they filled as a visitor. */
  readonly record = computed((): SignUpRecord => {
    const [clubId, userId] = [this.clubsService.getClubId(), this.userId()];
    const ofClub = this.held().filter((record) => record.clubId === clubId);
    const own = ofClub.find((record) => record.userId === userId);
    if (own) return own;
    const { basket = [], options = [] } = ofClub.find((record) => !record.userId) ?? {};
    return { ...blankSignUp, clubId, userId, basket, options };
  });

  /** Emits when the last person has been sent. */
  readonly finished = new Subject<void>();
  /** Emits the former data of a person whose own data are corrected, which is before they count. */
  readonly corrected = new Subject<Applicant>();
  /** The sign-up that has just ended. A page may be open, or loading, that does not know it yet. */
  private readonly ended = signal<readonly SignUpRecord[]>([]);

  /** Whether the record outlasts the screen. The browser may refuse to store anything, or have no room left. */
  isKept = !!this.storage;

  constructor() {
    this.held.set(this.storage?.get<SignUpRecord[]>(storageKey) ?? []);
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

  /** Keeps what has been typed for a new person whose own data are corrected, which are then read again in the form. */
  correct(former: Applicant, corrected: Applicant): void {
    const { [keyOf(former)]: moved, ...others } = this.record().progress;
    if (!moved || JSON.stringify(former.userData) === JSON.stringify(corrected.userData)) return;
    this.corrected.next(former);
    const gender = corrected.userData?.gender;
    const typed = { ...moved.typed, ...(gender && { gender }) };
    const progress = { ...moved, typed, isPaying: false, isUnanswered: false };
    this.update({ progress: { ...others, [keyOf(corrected)]: progress } });
  }

  /** Begins with a visitor's own data. Somebody else gets nothing of the former visitor but the basket. */
  introduce(newApplicant: ApplicantData): void {
    const { newApplicant: former, basket, options } = this.record();
    if (!former || isSamePerson(former, newApplicant)) {
      this.correct({ userData: former ?? {} }, { userData: newApplicant });
    } else this.update({ ...blankSignUp, basket, options, forMyself: undefined, payer: undefined });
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

  /** Whether the office had reviewed an earlier try when the person's last one arrived. */
  isReviewed(person: Applicant): boolean {
    return [...this.held(), ...this.ended()].some(({ progress }) => progress[keyOf(person)]?.isReviewed);
  }

  /**
   * Notes that one of several people has been sent, which ends the sign-up with the last of them. By now, somebody else may
   * use the tab, or the same user may sign the same person up for something else.
   */
  noteSent(begun: SignUpRecord, signUp: SignUp, isReviewed: boolean): void {
    const record = this.held().find((held) => isOfSameUser(held, begun));
    if (!record) return;
    const isStillOpen = isSameSignUp(record, begun);
    const changed = withSent(record, signUp, isReviewed, isStillOpen);
    const isFinished = isStillOpen && signUp.people.every((person) => isSentIn(changed, person, signUp.inscriptions));
    const isShown = record === this.record();
    if (isFinished) this.ended.set([changed]);
    const left = isFinished ? openRequestsOf(changed) : [changed];
    this.store(this.held().flatMap((held) => (held === record ? left : held)));
    if (isFinished && isShown) this.finished.next();
  }

  private userId(): Id | null {
    return this.authService.isLoggedIn() ? this.authService.getId() : null;
  }

  private forgetOld(): void {
    this.store(this.held().filter(({ changedAt }) => Date.now() - changedAt <= lifetime));
  }

  private store(records: readonly SignUpRecord[]): void {
    this.held.set(records);
    if (!records.length) return this.storage?.remove(storageKey);
    this.storage?.set(storageKey, records.map(withoutPrivateData));
    this.isKept = !!this.storage?.getText(storageKey);
  }
}
