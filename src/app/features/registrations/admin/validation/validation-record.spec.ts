/*
 * Runs a real `ValidationRecord` and `ClubUsers` over stubbed services to check which tutors the
 * office must decide on, and which are marked as new. `open` builds the record for one request and
 * waits until it has loaded. Each row then decides the applicant, answers every open tutor in turn
 * and compares the positions asked and marked. The form never finishes opening, so no answers
 * arise and the empty stubs are enough.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { of } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiUsersService } from '@communications/api-users.service';
import { RECORD_TAB } from '@layout/table-tabs/record-tab';
import { FormOpener } from '../../form/form-opener.service';
import { PayerDataReader } from '../../payment/payer-data.service';
import { KnownData } from './answers/known-data.service';
import { ClubUsers } from './people/club-users.service';
import { ValidationRecord } from './validation-record';

/**
 * The first of January has passed on any day of the year, so `born(10)` is ten and `born(30)`
 * thirty whenever the tests run, well clear of the limit of 18.
 */
const born = (age: number) => `${new Date().getFullYear() - age}-01-01`;
const child = { firstName: 'Joel', lastName: 'Marín', birthdate: born(10) };
const users = [
  { id: 'child', ...child },
  { id: 'adult', firstName: 'Emilio', lastName: 'Marín', birthdate: born(30) },
  { id: 'mother', firstName: 'Ana', lastName: 'Roig', birthdate: born(40) },
  { id: 'father', firstName: 'Pau', lastName: 'Marín', birthdate: born(40) },
];
const visitor = null;

async function open(tutors: (string | null)[], known: string[]): Promise<ValidationRecord> {
  const names = ['Ana', 'Pau'];
  // A visitor's entry gets no `userId` at all. Without a birthdate or a document, `withoutRepeats`
  // cannot merge two entries, so positions here match those in the record.
  const tutorData = tutors.map((userId, position) => ({
    ...(userId && { userId }),
    userData: { firstName: names[position] },
  }));
  const request = { id: ['31'], inscriptions: [], userData: child, tutorData };
  TestBed.configureTestingModule({
    providers: [
      ...[ClubUsers, ValidationRecord],
      { provide: RECORD_TAB, useValue: { id: 0, info: { id: '31' } } },
      { provide: ActivatedRoute, useValue: { snapshot: { params: { inscriptions: '{"selected":["31"]}' } } } },
      { provide: ApiInscriptionsService, useValue: { getMergedInscriptionData: () => of(request) } },
      {
        provide: ApiUsersService,
        useValue: { getUsersAndRoles: () => of(users), getTutors: () => of(known.map((id) => ({ id }))) },
      },
      { provide: FormOpener, useValue: { open: () => new Promise(() => {}) } },
      { provide: KnownData, useValue: {} },
      { provide: PayerDataReader, useValue: {} },
    ],
  });
  const record = TestBed.inject(ValidationRecord);
  // `decideApplicant` reads the request at once and would fail before it has loaded.
  await vi.waitFor(() => expect(record.request()).toBeTruthy());
  return record;
}

describe('the office is asked who may see a child, and told who did not before', () => {
  // Asked and marked differ for a child new to the club: a visitor must be identified ('0'), but
  // nobody counts as a new tutor ('').
  it.each<[string, applicant: string | undefined, known: string[], tutors: (string | null)[], string, string]>([
    ['a new child with a parent who has signed in', undefined, [], ['mother'], '', ''],
    ['a new child with a visitor', undefined, [], [visitor], '0', ''],
    ['a new child with both parents, one of them a visitor', undefined, [], ['mother', visitor], '1', ''],
    ['a known child with their tutor', 'child', ['mother'], ['mother'], '', ''],
    ['a known child with both tutors', 'child', ['mother', 'father'], ['father', 'mother'], '', ''],
    ['a known child with their tutor and somebody else', 'child', ['mother'], ['mother', 'father'], '1', '1'],
    ['a known child with somebody else and their tutor', 'child', ['mother'], ['father', 'mother'], '0', '0'],
    ['a known child with a visitor', 'child', ['mother'], [visitor], '0', '0'],
    // Anybody can sign in with the child's surname.
    ['a known child without a tutor, with a namesake', 'child', [], ['father'], '0', '0'],
    ['a known child without a tutor, with somebody else', 'child', [], ['mother'], '0', '0'],
    ['a known child without a tutor, with a visitor', 'child', [], [visitor], '0', '0'],
    ['a known child without a tutor, with two people', 'child', [], ['father', 'mother'], '0,1', '0,1'],
    ['somebody of age, for whom another person pays', 'adult', [], ['mother'], '', ''],
  ])('%s', async (_, applicant, known, tutors, asked, marked) => {
    const record = await open(tutors, known);
    record.decideApplicant({ userId: applicant });
    // Until the former tutors have arrived, `isTutor` says no to everybody, and a known tutor
    // would be asked about.
    await vi.waitFor(() => expect(record.formerTutors.isLoading()).toBe(false));
    const positions: number[] = [];
    // `tutors()` ends before the first undecided one, so its length is the next position to ask.
    // With father and mother both unknown, it grows from 0 to 1 to 2, which gives '0,1'.
    while (record.tutors().length < tutors.length) {
      const position = record.tutors().length;
      positions.push(position);
      // A visitor is decided as an identity without `userId`. The object itself counts as the
      // decision, so the loop moves on.
      record.decideTutor(position, { userId: tutors[position] ?? undefined });
    }
    expect(positions.join()).toBe(asked);
    const isMarked = record.tutors().map((tutor) => record.isNewTutor(tutor));
    expect(isMarked.flatMap((isNew, position) => (isNew ? position : [])).join()).toBe(marked);
  });
});
