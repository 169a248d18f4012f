/*
 * Types for a team's calendar, the attendance at its events and the injuries of its members. They
 * vanish at compile time, so nothing here checks a response against them. `CalendarEventRecord` is
 * the shared piece: a team's calendar lists such events directly, while the attendance table wraps
 * each one as `googleEvent` beside its training. `Fault` likewise serves both a single training
 * and the totals of a player.
 */
import type { Day, Html, Id, Instant } from './base';
import type { TeamMemberRecord } from './teams';

/** An event of a team's calendar. `dateTime` includes the UTC offset. */
export type CalendarEventRecord = {
  id: string;
  summary: string;
  /** A series repeats by the clocks of its `timeZone`, if it has one. */
  start: { date: Day } | { dateTime: string; timeZone?: string };
  /**
   * Narrowing `start` to a day or a time tells the compiler nothing about `end`, so each needs its
   * own check.
   */
  end: { date: Day } | { dateTime: string; timeZone?: string };
  recurrence?: string[];
  recurringEventId?: string;
  recurrent?: boolean;
};
export type TeamCalendarRecord = { teamId: Id; googleId: string; events: CalendarEventRecord[] };
export type TrainingAttendanceRecord = {
  rating: number;
  notes: string | null;
  active: boolean;
  attendance: {
    userId: Id;
    faultType: Fault;
    attendance: boolean;
    notes: string;
    firstName: string;
    lastName: string;
    secondSurname: string;
    imageId: Id;
  }[];
};
/** An attendance status. "assits" is the platform's spelling. A rating is 1 to 5, or -1. */
export type Fault = 'assits' | 'late' | 'justify' | 'lesion' | 'sick' | 'notjustify';
export type AttendanceTableRecord = {
  days: { number: number }[];
  events: {
    id: string;
    googleEvent: CalendarEventRecord;
    hasAttendance: boolean;
    training?: { active?: boolean; notes: string | null };
  }[];
  players: (TeamMemberRecord & {
    /**
     * The type asks for a number under every status, so a status that never occurred needs a 0.
     */
    attendance: Record<Fault, number>;
    /**
     * The `undefined` in the value type forces a check after each lookup, since a player may have
     * no entry under a key.
     */
    events?: Record<string, { faultType: Fault; attendance?: { notes: string } } | undefined>;
  })[];
};
export type InjuryRecord = {
  id: Id;
  userId: Id;
  user_id: Id;
  user_firstName: string;
  medicalManagerId: Id | null;
  medicalManager_id: Id | null;
  medicalManager_firstName: string;
  title: string;
  description: Html | null;
  /**
   * Only this date is required. Each discharge date is null on its own, so one being set says
   * nothing of the others.
   */
  injuryDate: Instant;
  estimatedDischargeDate: Instant | null;
  medicalDischargeDate: Instant | null;
  sportDischargeDate: Instant | null;
  injuryAs: 'contact' | 'contactless' | null;
  severity: 'mild' | 'moderate' | 'severe' | null;
  instant: 'game' | 'training' | 'friendly' | 'other' | null;
  healthcareId: Id | null;
  healthcare_title: string | null;
  injuryBodypart: { id: Id; title: string }[];
  injuryType: { id: Id; title: string }[];
  /**
   * When this is absent, a reader has to try `injuryTreatmentOne` before concluding that there is
   * no treatment.
   */
  injuryTreatment?: InjuryTreatmentRecord[];
  /** Some rows carry their only treatment here instead. */
  injuryTreatmentOne?: InjuryTreatmentRecord;
  injuryImage: { id: Id; fileId: string }[];
};
export type InjuryTreatmentRecord = {
  id: Id;
  injuryId: Id;
  title: string;
  /**
   * Unlike the description of an injury, this one is never null, but it too is user HTML that
   * needs sanitising before display.
   */
  description: Html;
  initDate: Instant;
  finalDate: Instant | null;
  medicalManagerId: Id | null;
  medicalManager_firstName: string;
  healthcareId: Id | null;
  healthcare_title: string | null;
};
export type HealthcareRecord = { id: Id; title: string; description: string };
