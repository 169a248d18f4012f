/*
 * Sends the requests for registrations and what belongs to them: submitted requests, their
 * validation and payment, role requests, conditions and e-mails. Many reads go through the
 * inherited `find` and differ only in their filter; those that want submitted requests set
 * `expandRequest` and usually name the states. A submitted request is then validated, with a team,
 * a user or purchases, or rejected, on paths that hold the registration and request ids. Edits and
 * deletions of several registrations, and decisions on role requests, go through `batches`, which
 * builds one call per batch of ids.
 */
import { inject, Injectable } from '@angular/core';
import { tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  ChargeError,
  Editable,
  FileText,
  FormAnswers,
  Id,
  InscriptionCheckForm,
  InscriptionData,
  InscriptionDefinition,
  InscriptionMail,
  InscriptionMailBody,
  InscriptionPatch,
  InscriptionRecord,
  InscriptionRequestRecord,
  InscriptionSchemas,
  JoinedInscriptionData,
  Json,
  Purchase,
  RegistrationFieldIndex,
  RequestCreation,
  RoleRequestRecord,
  ShopProductRecord,
  SignUpBody,
  TeamAssignmentBody,
  UserRecord,
  ValidationBody,
  ValidationShopBody,
} from '@core/records';
import type { UploadProgress } from '@core/requests/upload-progress.interceptor';
import { ImagesService } from '@core/services/images.service';
import { ApiOpenInscriptionsService } from './api-open-inscriptions.service';
import { addressOf, at, omitIfUnset, query } from './rest';

/** The states by which requests are filtered: sent, validated but without a team, accepted, rejected. */
export type RequestState = 'VALIDATION_PENDING' | 'PENDING_ASSIGNMENT_TEAM' | 'ACCEPTED' | 'REJECTED';

/**
 * Shared by several methods, so it must not be changed in place; a method that needs more states
 * copies it first.
 */
const pending: RequestState[] = ['VALIDATION_PENDING', 'PENDING_ASSIGNMENT_TEAM'];

/** Registrations, each with its requests. */
export interface InscriptionsWithRequests {
  /** A response without requests may lack the list, or have null in its place. */
  inscriptions: (InscriptionRecord & { inscriptionRequest: InscriptionRequestRecord[] })[];
  /** The fields of the forms, for the columns of a table. */
  schemas?: RegistrationFieldIndex;
}

/** The decision on a role request. Accepting it needs a team or a supervised person. */
export type RoleDecision =
  { accepted: false } | { accepted: true; supervised: Id } | { accepted: true; team: Id; linkId?: Id };

/** The person whom a tutor asks to supervise. */
export type SupervisedPerson = Editable<Pick<UserRecord, 'firstName' | 'lastName' | 'birthdate'>>;

/** A text with a link (`title`) or a document (`file` and `filename`). */
export interface ConditionBody {
  description: string;
  visibility: boolean;
  title?: string;
  /**
   * Null is different from a missing key: it is sent, and tells patchCheckForms to remove the
   * document, while a missing key says nothing about it.
   */
  file?: FileText | null;
  filename?: string | null;
}

/** Registrations and the requests submitted for them, plus role requests, conditions and e-mails. */
@Injectable({ providedIn: 'root' })
export class ApiInscriptionsService extends ApiOpenInscriptionsService {
  private readonly imagesService = inject(ImagesService);

  postInscriptionSchema(registration: InscriptionDefinition): Observable<InscriptionRecord> {
    return this.rest.post(at`/clubs/${this.club}/inscriptions`, registration);
  }

  /**
   * Takes the club as an argument and uses the singular path, whereas postInscriptionSchema posts
   * the same kind of definition for the current club to the plural one.
   */
  createInscription(registration: InscriptionDefinition, clubId: Id): Observable<InscriptionRecord> {
    return this.rest.post(at`/clubs/${clubId}/inscription`, registration);
  }

  getInscriptionForm(registration: Id): Observable<InscriptionRecord> {
    return this.rest.get(at`/clubs/${this.club}/inscription/${registration}`);
  }

  /**
   * Passes the id as a query parameter, while getInscriptionForm has it in the path. They are two
   * addresses, so do not assume that their answers hold the same fields.
   */
  getInscription(registration: Id): Observable<InscriptionRecord> {
    return this.rest.get(at`/clubs/${this.club}/inscription${query({ inscriptionId: registration })}`);
  }

  getBasicInscriptions(registrations: Id[]): Observable<InscriptionRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/inscription/all${query({ ids: registrations })}`);
  }

  /**
   * Uses the general list with an `id` filter, where getBasicInscriptions has an address of its
   * own for a list of ids.
   */
  getInscriptionNewByIds(registrations: Id[]): Observable<InscriptionRecord[]> {
    return this.find({ id: registrations });
  }

  getAllInscriptions(): Observable<InscriptionRecord[]> {
    return this.find({ status: 'ALL' });
  }

  /**
   * Sends the same query as getAllInscriptions. `expandRequest` is not set, so use
   * getInscriptionByStatus where the submitted requests are needed.
   */
  getAllInscriptionsRequests(): Observable<InscriptionRecord[]> {
    return this.getAllInscriptions();
  }

  /** Returns the registrations that are open now. */
  getInscriptionsActive(): Observable<InscriptionRecord[]> {
    return this.find({ active: true, byDate: true });
  }

  patchInscriptionNew(registrations: Id | Id[], changes: InscriptionPatch): Observable<Json> {
    // Runs after a successful answer and only if the change includes a picture.
    // `[registrations].flat()` accepts both forms of the argument: '7' becomes ['7'], and ['7',
    // '8'] stays a list of two.
    const renewPictures = () => {
      if (changes.image) for (const id of [registrations].flat()) this.imagesService.renew('registration', id);
    };
    // The callback receives the ids of one batch and builds the path for them, so the same changes
    // are applied to each registration. Renewing in `tap` means that a failed write leaves the
    // pictures alone.
    return this.batches
      .write(registrations, (batch) => this.rest.patch<Json>(at`/clubs/${this.club}/inscription/${batch}`, changes))
      .pipe(tap(renewPictures));
  }

  /**
   * The same as patchInscriptionNew for one registration, but with the arguments the other way
   * round.
   */
  updateInscription(changes: InscriptionPatch, registration: Id): Observable<Json> {
    return this.patchInscriptionNew(registration, changes);
  }

  deleteInscription(registrations: Id | Id[]): Observable<Json> {
    return this.batches.write(registrations, (batch) => this.rest.delete(at`/clubs/${this.club}/inscription/${batch}`));
  }

  duplicateInscription(registration: Id, body: { title: string }): Observable<InscriptionRecord> {
    return this.rest.post(at`/clubs/${this.club}/inscription/${registration}/duplicate`, body);
  }

  /** Whether the form asks for the gender. */
  getInscriptionGenderActive(registrations: Id | Id[]): Observable<boolean> {
    // The ordinary client returns an empty object for a falsy answer, as the count of 0 in
    // getInscriptionRequestCount shows. An empty object is truthy, so a plain `get` would make
    // "no" look like "yes" here.
    return this.rest.keepFalsy.get(at`/clubs/${this.club}/inscription/${registrations}/gender`);
  }

  getInscriptionSchemas(
    registrations: Id | Id[],
    forAdminEdit: boolean,
    validate = false,
  ): Observable<InscriptionSchemas> {
    // Both flags are sent even when false, unlike `forInscription` in the payment methods below,
    // which is left out unless true.
    const filter = query({ inscriptionIds: registrations, forAdminEdit, validate });
    return this.rest.get(at`/clubs/${this.club}/inscriptions/schemas${filter}`);
  }

  /** Returns the default forms that every club starts with. */
  getBaseSchemas(): Observable<Pick<InscriptionSchemas, 'zaldekForm' | 'playerForm'>> {
    return this.rest.get('/inscriptions/schemas');
  }

  /** Makes the platform create an example registration. */
  createExample(): Observable<Json> {
    return this.rest.trigger(at`/clubs/${this.club}/inscriptionExample`);
  }

  /**
   * The registration's id takes the place of a product id in this path, so no product has to be
   * looked up first.
   */
  getPaymentDataInscription(registration: Id, forInscription = false): Observable<ShopProductRecord> {
    const filter = query({ forInscription: forInscription || undefined });
    return this.rest.get(at`/clubs/${this.club}/shop/product/${registration}${filter}`);
  }

  /** Returns one product per registration, or null for a registration without prices. */
  getPaymentDataInscriptions(
    registrations: Id | Id[],
    forInscription = false,
  ): Observable<(ShopProductRecord | null)[]> {
    const filter = query({ forInscription: forInscription || undefined });
    return this.rest.get(at`/clubs/${this.club}/shop/products/${registrations}${filter}`);
  }

  /** Returns the registrations with the user's requests, or without requests if no user is given. */
  getInscriptionsNew(user: Id = '-1'): Observable<InscriptionsWithRequests> {
    const status: RequestState[] = [...pending, 'ACCEPTED'];
    // With the default '-1' the filter is empty and plain registrations come back. With a user,
    // the requests are included in three states; rejected ones are missing, and
    // getAllRequestsOfUser returns those as well.
    return this.find(omitIfUnset(user) ? { userId: user, expandRequest: true, status } : {});
  }

  /** Returns the user's requests in every state. A platform may leave out those that were never filled. */
  getAllRequestsOfUser(user: Id): Observable<InscriptionsWithRequests> {
    // No `status` is sent, which is what lets requests in every state through.
    const filter = query({ userId: user, expandRequest: true });
    return this.rest.refusable.get(at`/clubs/${this.club}/inscriptions${filter}`);
  }

  /**
   * By default the result has the pending and the accepted requests. The flags change this
   * separately: `withoutAccepted` alone leaves the two pending states, `withRejected` alone gives
   * all four, and both together give the pending states and the rejected ones.
   */
  getInscriptionsReceivedByIdNew(
    registration: Id,
    withoutAccepted = false,
    forTable = false,
    withRejected = false,
  ): Observable<InscriptionsWithRequests> {
    // A copy, because the `push` calls below would otherwise add states to the shared `pending`
    // list and so alter the later results of the other methods.
    const status = [...pending];
    if (!withoutAccepted) status.push('ACCEPTED');
    if (withRejected) status.push('REJECTED');
    return this.find({ id: registration, expandRequest: true, status, forTable });
  }

  /**
   * The second argument is not read and only keeps `forTable` in third place. The call below
   * passes false and true for the two flags, so requests in all four states are returned.
   */
  getAllInscriptionsReceivedByIdNew(
    registration: Id,
    _unused?: unknown,
    forTable = false,
  ): Observable<InscriptionsWithRequests> {
    return this.getInscriptionsReceivedByIdNew(registration, false, forTable, true);
  }

  getInscriptionsRejected(registration: Id, forTable = false): Observable<InscriptionsWithRequests> {
    return this.find({ id: registration, expandRequest: true, status: 'REJECTED', forTable });
  }

  getInscriptionsPendingNew(): Observable<InscriptionsWithRequests> {
    return this.getInscriptionByStatus(pending);
  }

  /**
   * Adds the accepted requests to those of getInscriptionsPendingNew. Rejected ones are in
   * neither; getInscriptionsRejected asks for them by registration.
   */
  getInscriptionsReceivedNew(): Observable<InscriptionsWithRequests> {
    return this.getInscriptionByStatus([...pending, 'ACCEPTED']);
  }

  getInscriptionByStatus(words: RequestState | RequestState[]): Observable<InscriptionsWithRequests> {
    return this.find({ expandRequest: true, status: words });
  }

  /** Returns the request's registration, containing only that request. */
  getInscriptionRequestByIdNew(request: Id): Observable<InscriptionsWithRequests> {
    return this.find({ expandRequest: true, requestId: request });
  }

  /**
   * Sends the same filter as getInscriptionRequestByIdNew, so a change to one should be made to
   * the other.
   */
  getInscriptionsRequestById(request: Id): Observable<InscriptionsWithRequests> {
    return this.find({ requestId: request, expandRequest: true });
  }

  getInscriptionsRequestForAdvancedTable(registration: Id): Observable<InscriptionsWithRequests> {
    return this.rest.get(at`/clubs/${this.club}/inscriptionOneAdmin${query({ id: registration })}`);
  }

  /** Counts the requests waiting for an administrator. A count of 0 is returned as an empty object. */
  getInscriptionRequestCount(registration?: Id | null): Observable<number | Record<string, never>> {
    // Null and undefined are sent as the text 'null', so the parameter is present in either case.
    // `??` leaves an empty id as it is, which `||` would replace.
    const filter = query({ inscriptionId: registration ?? 'null' });
    return this.rest.get(at`/clubs/${this.club}/inscriptionRequestCount${filter}`);
  }

  /**
   * The answer lists pairs of ids. Keep both, because the later calls for a request need its
   * registration's id in the path as well.
   */
  createInscriptionsRequest(request: RequestCreation): Observable<{ id: Id; inscriptionId: Id }[]> {
    return this.rest.post(at`/clubs/${this.club}/inscriptions/request`, request);
  }

  /** Only steps 3 to 7 of the form have data to save. */
  updateInscriptionRequest(registration: Id, request: Id, data: unknown, step: number): Observable<Json> {
    // The key is built from the number: step 3 sends { step3: data }. For step 2 or step 8 the
    // data is ignored and an empty object is sent, but the request is still made.
    const body = step >= 3 && step <= 7 ? { [`step${step}`]: data } : {};
    return this.rest.patch(at`/clubs/${this.club}/inscription/${registration}/request/${request}`, body);
  }

  /**
   * The request comes first in the arguments but second in the path, and the other way round in
   * updateInscriptionRequest, so check the order when moving calls between them.
   */
  editInscriptionRequest(request: Id | Id[], registration: Id | Id[], body: FormAnswers): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/inscription/${registration}/request/${request}/edit`, body);
  }

  /**
   * Accepts one id or a list in both places. The body names a single team, which therefore applies
   * to all the requests passed.
   */
  validateInscriptionRequest(
    registrations: Id | Id[],
    requests: Id | Id[],
    body: { player: { teamId: Id } },
  ): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/inscription/${registrations}/request/${requests}`, body);
  }

  validateTeamInscriptionRequest(
    registrations: Id | Id[],
    requests: Id | Id[],
    body: TeamAssignmentBody,
  ): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/inscription/${registrations}/request/${requests}/team`, body);
  }

  /**
   * Uses the same path as validateInscriptionRequest; the HTTP method alone decides between
   * accepting and rejecting.
   */
  rejectInscriptionRequest(registration: Id, request: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/inscription/${registration}/request/${request}`);
  }

  /**
   * Handles one request of one registration. For several, use sendInscriptionValidationMulti,
   * which has a path of its own and whose typed answer holds the user's id.
   */
  sendInscriptionValidation(body: ValidationBody, registration: Id, request: Id): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/inscription/${registration}/request/${request}/user`, body);
  }

  sendInscriptionValidationMulti(
    body: ValidationBody,
    registration: Id | Id[],
    request: Id | Id[],
  ): Observable<{ user: { id: Id } }> {
    return this.rest.put(at`/clubs/${this.club}/inscription/${registration}/request/${request}/user/multi`, body);
  }

  /** The person is registered even when `errors` names purchases that failed. */
  sendInscriptionValidationShop(
    body: ValidationShopBody,
    registrations: Id | Id[],
    requests: Id | Id[],
  ): Observable<{ user: { id: Id }; errors?: ChargeError[] }> {
    return this.rest.put(at`/clubs/${this.club}/shop/inscription/${registrations}/request/${requests}/user`, body);
  }

  /** The body holds the documents of the sign-up, which take long on a slow line. */
  sendInscription(body: SignUpBody, progress?: UploadProgress): Observable<Json | null> {
    return this.rest.silentRaw.patch(at`/clubs/${this.club}/shop/inscriptions/requests`, body, progress);
  }

  /** Submits a sign-up that has no purchase. */
  sendInscriptionOld(body: InscriptionData): Observable<Json | null> {
    return this.rest.silentRaw.patch(at`/clubs/${this.club}/inscriptions/requests`, body);
  }

  /**
   * The id goes into the path and the list is wrapped under `purchases`, so an empty list is still
   * sent as { purchases: [] }.
   */
  editPurchase(purchase: Id, purchases: Purchase[]): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/shop/${purchase}/edit`, { purchases });
  }

  getMergedInscriptionData(requests: Id | Id[]): Observable<JoinedInscriptionData> {
    const filter = query({ requestsIds: requests });
    return this.rest.get(at`/clubs/${this.club}/inscriptionData/validation/joined${filter}`);
  }

  /**
   * Takes the same filter and has the same answer type as getMergedInscriptionData, but reads from
   * `joinedAll` instead of `joined`.
   */
  getInscriptionData(requests: Id | Id[]): Observable<JoinedInscriptionData> {
    const filter = query({ requestsIds: requests });
    return this.rest.get(at`/clubs/${this.club}/inscriptionData/validation/joinedAll${filter}`);
  }

  /** Returns all requests that were submitted together; `order` is their `inscriptionRelation`. */
  getInscriptionsOrderByUuid(
    order: string,
  ): Observable<(InscriptionRequestRecord & { inscription: InscriptionRecord })[]> {
    return this.rest.get(at`/clubs/${this.club}/inscriptionData/request/${order}`);
  }

  /** Returns the URL of a file attached to a request. */
  getImageFromInscription(file: string): string {
    return addressOf(at`/clubs/${this.club}/inscriptionData/${file}`);
  }

  /**
   * The path `/request` without a registration is for role requests. Requests for a registration
   * are found under `/inscription` and `/inscriptions`, and their ids must not be mixed up with
   * these.
   */
  getRequests(): Observable<RoleRequestRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/request`);
  }

  getRequest(request: Id): Observable<RoleRequestRecord> {
    return this.rest.get(at`/clubs/${this.club}/request/${request}`);
  }

  /** Requests a role. A tutor passes `supervised`; a player passes the team as `focus`. */
  requestRol(
    role: RoleRequestRecord['requestedRole'],
    supervised: SupervisedPerson | { value: 'null' } = { value: 'null' },
    clubId: Id = this.club,
    focus: Id | number = '',
  ): Observable<Json> {
    // The default { value: 'null' } marks that nobody is supervised. A real person has no `value`
    // property, so the comparison is between undefined and 'null' and gives true. The cast is
    // needed because SupervisedPerson does not declare that property.
    const isGiven = (supervised as { value?: unknown }).value !== 'null';
    // Spreading false adds no key, so a missing person or focus is absent from the body rather
    // than empty. With neither given, the body is just { role }. The focus is compared with '' and
    // not tested for truth, so the number 0 would still be sent.
    return this.rest.post(at`/clubs/${clubId}/request`, {
      ...(isGiven && { supervised }),
      role,
      ...(focus !== '' && { focusId: focus }),
    });
  }

  /**
   * The one decision is applied to all the ids passed, so requests that need different teams must
   * be sent in separate calls.
   */
  verifyRolRequest(requests: Id | Id[], decision: RoleDecision): Observable<Json> {
    return this.batches.write(requests, (batch) => this.rest.patch(at`/clubs/${this.club}/request/${batch}`, decision));
  }

  getCheckForms(): Observable<InscriptionCheckForm[]> {
    return this.rest.get(at`/clubs/${this.club}/inscriptions/checkforms`);
  }

  /** Returns the condition without its document. */
  getCheckFormsDocument(condition: Id): Observable<InscriptionCheckForm> {
    return this.rest.get(at`/clubs/${this.club}/inscriptions/checkform/${condition}${query({ onlyData: true })}`);
  }

  /**
   * The same path as getCheckFormsDocument without `onlyData`, so this address yields the document
   * itself. Nothing is requested until the address is opened.
   */
  getCheckFormsDocumentUrl(condition: Id): string {
    return addressOf(at`/clubs/${this.club}/inscriptions/checkform/${condition}`);
  }

  /**
   * Send either a `title` with the link or a `file` with its `filename`; the type leaves all three
   * optional and does not enforce the choice.
   */
  postCheckForms(condition: ConditionBody): Observable<InscriptionCheckForm> {
    return this.rest.post(at`/clubs/${this.club}/inscriptions/checkform`, condition);
  }

  /** To replace a document with a link, send `file` and `filename` as null. */
  patchCheckForms(condition: Partial<ConditionBody>, id: Id): Observable<InscriptionCheckForm> {
    return this.rest.patch(at`/clubs/${this.club}/inscriptions/checkform/${id}`, condition);
  }

  deleteCheckForms(id: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/inscriptions/checkform/${id}`);
  }

  getAllInscriptionsMails(): Observable<InscriptionMail[]> {
    return this.rest.get(at`/clubs/${this.club}/inscriptions/mails`);
  }

  createInscriptionMail(mail: InscriptionMailBody): Observable<InscriptionMail> {
    return this.rest.post(at`/clubs/${this.club}/inscriptions/mail`, mail);
  }

  /**
   * The answer may hold only some of the fields, so merge it into the mail already known instead
   * of replacing that one.
   */
  updateInscriptionMail(id: Id, mail: InscriptionMailBody): Observable<Partial<InscriptionMail>> {
    return this.rest.patch(at`/clubs/${this.club}/inscriptions/mail/${id}`, mail);
  }

  deleteInscriptionMail(id: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/inscriptions/mail/${id}`);
  }

  /**
   * Takes one mail and the registrations to link with it. The mail itself is not sent, so its text
   * has to be saved separately with updateInscriptionMail.
   */
  attachInscriptionsMail(id: Id, registrations: Id[]): Observable<Json> {
    const body = { inscriptions: registrations };
    return this.rest.patch(at`/clubs/${this.club}/inscriptions/mail/${id}/attach`, body);
  }

  /**
   * The counterpart of attachInscriptionsMail with the same body; only the end of the path tells
   * the two apart.
   */
  detachInscriptionsMail(id: Id, registrations: Id[]): Observable<Json> {
    const body = { inscriptions: registrations };
    return this.rest.patch(at`/clubs/${this.club}/inscriptions/mail/${id}/detach`, body);
  }
}
