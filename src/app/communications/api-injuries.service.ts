/*
 * Sends the requests for injuries, their treatments and images, and the club's healthcare entries.
 * Each path holds the id of the current club, read when the method is called. The lists of injury
 * types and zones are kept in memory: a first call fetches and stores the list, later calls are
 * answered from it, and a change of club discards both.
 */
import { Injectable } from '@angular/core';
import { of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { HealthcareRecord, Id, InjuryRecord, InjuryTreatmentRecord, Json } from '@core/records';
import { onClubChange } from '@core/services/club-scope.service';
import type { UploadProgress } from '@core/requests/upload-progress.interceptor';
import { addressOf, ApiClient, at, query } from './rest';

/** A kind of injury, or a part of the body. */
export interface InjuryTerm {
  id: Id;
  title: string;
}

/** `bodyPart` and `type` hold the ids of the zones and of the kinds of injury. */
export type InjuryDraft = Pick<
  InjuryRecord,
  | 'userId'
  | 'medicalManagerId'
  | 'title'
  | 'description'
  | 'injuryDate'
  | 'estimatedDischargeDate'
  | 'medicalDischargeDate'
  | 'sportDischargeDate'
  | 'injuryAs'
  | 'severity'
  | 'instant'
  | 'healthcareId'
> & { bodyPart: Id[]; type: Id[] };

/**
 * The draft has no id: a new treatment has none yet, and editTreatment puts it in the path. The
 * other two omitted fields are in the returned record only.
 */
export type TreatmentDraft = Omit<InjuryTreatmentRecord, 'id' | 'medicalManager_firstName' | 'healthcare_title'>;

type HealthcareTexts = Pick<HealthcareRecord, 'title' | 'description'>;

/** Injuries, their treatments and images, and the club's treatment types. */
@Injectable({ providedIn: 'root' })
export class ApiInjuriesService extends ApiClient {
  /** Always replaced, never reset, so that a late response for the previous club updates the old object. */
  private terms: { types?: InjuryTerm[]; zones?: InjuryTerm[] } = {};

  constructor() {
    super();
    // Dropping the whole object empties both lists at once, so the next call to getTerms fetches
    // them for the new club.
    onClubChange(() => (this.terms = {}));
  }

  /**
   * Builds an address and sends nothing. It takes the `fileId` that addInjuryImage returns,
   * whereas deleteInjuryImage needs the `id` from the same answer.
   */
  getInjuryImageUrl(fileId: string): string {
    return addressOf(at`/clubs/${this.club}/injury/image/${fileId}`);
  }

  getInjuryFromId(injuryId: Id): Observable<InjuryRecord> {
    return this.rest.get(at`/clubs/${this.club}/injury/${injuryId}`);
  }

  createInjury(injury: InjuryDraft): Observable<InjuryRecord> {
    return this.rest.post(at`/clubs/${this.club}/injury`, injury);
  }

  editInjury(injuryId: Id, injury: InjuryDraft): Observable<InjuryRecord> {
    return this.rest.patch(at`/clubs/${this.club}/injury/${injuryId}`, injury);
  }

  deleteInjury(injuryId: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/injury/${injuryId}`);
  }

  getInjuryTypes(): Observable<InjuryTerm[]> {
    return this.getTerms('types');
  }

  getInjuryZones(): Observable<InjuryTerm[]> {
    return this.getTerms('zones');
  }

  /**
   * `forTable` is sent only when true; false becomes undefined and the parameter is left out.
   */
  getInjuryFromTeam(teamId: Id, forTable = false): Observable<InjuryRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/injury${query({ teamId, forTable: forTable || undefined })}`);
  }

  /**
   * Creating and editing a treatment both send `forTable` as true, so a caller can handle the two
   * answers in the same way.
   */
  createTreatment(treatment: TreatmentDraft): Observable<InjuryTreatmentRecord> {
    return this.rest.post(at`/clubs/${this.club}/injury/treatment${query({ forTable: true })}`, treatment);
  }

  editTreatment(treatmentId: Id, treatment: TreatmentDraft): Observable<InjuryTreatmentRecord> {
    return this.rest.patch(
      at`/clubs/${this.club}/injury/treatment/${treatmentId}${query({ forTable: true })}`,
      treatment,
    );
  }

  deleteTreatment(treatmentId: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/injury/treatment/${treatmentId}`);
  }

  /** Takes the image as a data URL and its file name in lower case. */
  addInjuryImage(
    injuryId: Id,
    picture: { url: string; fileName: string },
    progress?: UploadProgress,
  ): Observable<{ id: Id; fileId: string }> {
    return this.rest.upload(at`/clubs/${this.club}/injury/${injuryId}/image`, picture, progress);
  }

  /** Takes the `id` of the image, not its `fileId`. */
  deleteInjuryImage(image: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/injury/image/${image}`);
  }

  getHealthcares(): Observable<HealthcareRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/healthcare`);
  }

  createHealthcare(healthcare: HealthcareTexts): Observable<HealthcareRecord> {
    return this.rest.post(at`/clubs/${this.club}/healthcare`, healthcare);
  }

  editHealthcare(healthcareId: Id, healthcare: HealthcareTexts): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/healthcare/${healthcareId}`, healthcare);
  }

  /**
   * The ids go out in the order of the array, under the key `categories`, so pass the complete
   * list in its new order.
   */
  orderHealthcares(ids: Id[]): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/healthcareorder`, { categories: ids });
  }

  deleteHealthcare(healthcareId: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/healthcare/${healthcareId}`);
  }

  /** Fetches each list once per club. */
  private getTerms(kind: 'types' | 'zones'): Observable<InjuryTerm[]> {
    // Keeps hold of the object that belongs to the club at the time of the call. The `tap` below
    // writes to this object, so reading `this.terms` there instead would file an old club's answer
    // under the new club.
    const { terms } = this;
    // An empty array is truthy, so a club without entries is not asked again. Callers receive the
    // stored array itself: copy it before sorting or changing it, or the change shows up in later
    // answers.
    if (terms[kind]) return of(terms[kind]);
    // The list is stored only when an answer arrives. After a failure nothing is kept, and the
    // next call tries again.
    return this.rest
      .get<InjuryTerm[]>(at`/clubs/${this.club}/injury/${kind}`)
      .pipe(tap((answer) => (terms[kind] = answer)));
  }
}
