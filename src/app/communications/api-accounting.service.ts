/*
 * Offers the accounting operations of the current club as methods that build an address and pass
 * it to the inherited `rest` client. The club is read when a method is called, so an observable
 * that is kept while the club changes still points to the former one. Two kinds of request use
 * `HttpClient` directly: the SEPA file, which is text, and the calls to the neobank service, which
 * has an address of its own. The latter share `askNeobank`, which checks that address before it
 * sends a form.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { map, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { environment } from '@environments/environment';
import type {
  AccountingCategory,
  AccountingTax,
  CategoryBalance,
  Currency,
  Id,
  Json,
  Money,
  MonthBalance,
  NewTransaction,
  SavingChanges,
  SavingRecord,
  SepaCreateResult,
  SepaRemittance,
  SepaRequest,
  TransactionChanges,
  TransactionRecord,
  TransactionRow,
} from '@core/records';
import type { Refusable } from './api-payment.service';
import { addressOf, ApiClient, at, extractData, query } from './rest';

/** `succes` is true if the record was deleted. */
interface Removal {
  succes: boolean;
}

/**
 * A bank, with the labels of the credentials that it asks for. The label is "0" for a credential that it does not need.
 */
export interface NeobankBank {
  fullname: string;
  image: string;
  service: string;
  /**
   * A bank whose `pass2` and `pass3` are "0" and whose `user` and `pass` hold labels asks for two
   * credentials.
   */
  user: string;
  pass: string;
  pass2: string;
  pass3: string;
}

/** The online banking credentials that the user types, and the values that the neobank service has returned so far. */
export interface NeobankCredentials {
  /**
   * The object is sent as a form, where an undefined value would arrive as the word "undefined". A
   * value that is not known yet needs a string of its own.
   */
  user: string;
  pass: string;
  pass2: string;
  pass3: string;
  service: string;
  /**
   * The form encoding writes 7 and "7" alike, so either type will do.
   */
  accountId: string | number;
  product: string;
  authorizationId: string;
}

export interface NeobankAccount {
  account_id: string | number;
  description: string;
}

export interface NeobankProduct {
  iban: string;
  product: string;
}

/** Refusals are answers too. At the credentials step `data.error` tells the outcome, at the later steps `error`. */
export interface NeobankLinkAnswer {
  error?: unknown;
  data?: {
    /**
     * A truthiness check rules out the missing, 0 and null forms at once, after which `code` can
     * be read.
     */
    error?: { code?: number } | 0 | null;
    message?: string;
    additional_info?: NeobankAccount[];
    authorizationId?: string;
    accounts?: NeobankProduct[];
  };
}

/** Banking credentials travel over TLS, or do not leave this machine. */
const isSecure = (address: string) => /^(https:\/\/|http:\/\/([\w-]+\.)*localhost(:\d+)?(\/|$))/.test(address);

/** The accounts, movements, taxes and remittances of a club, and the neobank service behind some accounts. */
@Injectable({ providedIn: 'root' })
export class ApiAccountingService extends ApiClient {
  /**
   * Serves `getXMLSepa` and `askNeobank`; the other methods go through `rest`.
   */
  private readonly http = inject(HttpClient);

  getAllBalance(season: Id): Observable<CategoryBalance[]> {
    return this.rest.get(at`/clubs/${this.club}/accounting/balance${query({ seasonId: season })}`);
  }

  /** Months start at 0. Account "-1" means all accounts. */
  getSavingPerMonth(season: Id, saving: Id): Observable<{ month: number; value: Money }[]> {
    const filter = query({ seasonId: season, savingId: saving });
    return this.rest.get(at`/clubs/${this.club}/accounting/balance/month${filter}`);
  }

  getAllCategories(): Observable<AccountingCategory[]> {
    return this.rest.get(at`/clubs/${this.club}/accounting/categories${query({ expand: 'accountingCategory' })}`);
  }

  createCategory(category: Partial<AccountingCategory>): Observable<AccountingCategory> {
    return this.rest.post(at`/clubs/${this.club}/accounting/categories`, category);
  }

  editCategory(category: Partial<AccountingCategory>, id: Id): Observable<AccountingCategory> {
    return this.rest.put(at`/clubs/${this.club}/accounting/categories/${id}`, category);
  }

  /** Takes all categories in the order shown. */
  editOrderCategories(order: { categories: { id: Id; categoryParent?: Id }[] }): Observable<Json> {
    // The last part of this path is one word, unlike the neighbouring paths below `/accounting/`.
    return this.rest.put(at`/clubs/${this.club}/accountingorder`, order);
  }

  deleteCategory(id: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/accounting/categories/${id}`);
  }

  /** `cash` includes the balances; `withUser` includes the billing profiles. */
  getAllSavings(active: 'all' | 'true' | 'false' = 'all', cash = false, withUser = false): Observable<SavingRecord[]> {
    // Without arguments, `cash` and `expand` are undefined and `active` is "all". Called with
    // ('true', true, true), the filter holds active "true", cash true and expand "user".
    const filter = query({ active, cash: cash || undefined, expand: withUser ? 'user' : undefined });
    return this.rest.get(at`/clubs/${this.club}/accounting/savings${filter}`);
  }

  getOneSaving(saving: Id): Observable<SavingRecord> {
    return this.rest.get(at`/clubs/${this.club}/accounting/savings/${saving}`);
  }

  createSaving(account: SavingChanges): Observable<SavingRecord> {
    return this.rest.post(at`/clubs/${this.club}/accounting/savings`, account);
  }

  editSaving(account: SavingChanges, saving: Id): Observable<SavingRecord> {
    return this.rest.put(at`/clubs/${this.club}/accounting/savings/${saving}`, account);
  }

  /** Opens the account's direct-debit mandate. */
  getSEPADocument(saving: Id): Observable<never> {
    // The type `never` says that no value is emitted, so a caller can react to completion or an
    // error, but not to a result.
    return this.rest.openDocument(at`/clubs/${this.club}/accounting/savings/${saving}/domfile`, 'application/pdf');
  }

  hasSEPAdDocument(saving: Id): Observable<boolean> {
    return this.rest.raw.get(at`/clubs/${this.club}/accounting/savings/${saving}/hasdomfile`);
  }

  getGlobaTalentDocument(saving: Id): Observable<never> {
    return this.rest.openDocument(at`/clubs/${this.club}/accounting/savings/${saving}/gbtfile`, 'application/pdf');
  }

  /** `authorisation` is the neobank's for this account, if it gave one; null unlinks the account. */
  updateGlobaTalentSavingId(saving: Id, authorisation: string | null | undefined): Observable<Json> {
    // JSON drops an undefined value but keeps null: undefined gives an empty object, while null
    // gives a `globaTalentId` of null, the form that unlinks.
    const body = { globaTalentId: authorisation };
    return this.rest.silent.put(at`/clubs/${this.club}/accounting/savings/${saving}/globaTalent/update`, body);
  }

  getCurrencies(): Observable<Currency[]> {
    return this.rest.get('/clubs/currency');
  }

  getTransaction(id: Id): Observable<TransactionRecord> {
    return this.rest.get(at`/clubs/${this.club}/accounting/transaction/${id}`);
  }

  /** A recurring movement creates several movements. */
  createTransaction(movement: NewTransaction): Observable<TransactionRecord[]> {
    return this.rest.post(at`/clubs/${this.club}/accounting/transaction`, movement);
  }

  /** To update several movements, pass their ids and their changes in the same order. */
  updateTransaction(id: Id | Id[], movement: TransactionChanges | TransactionChanges[]): Observable<Json> {
    // The types do not tie the two arguments together: an array of ids beside a single change
    // compiles too, so the caller has to keep them matched.
    return this.rest.put(at`/clubs/${this.club}/accounting/transaction/${id}`, movement);
  }

  /** `movement` holds the edited values of the copy. */
  duplicateTransaction(id: Id, movement: TransactionChanges): Observable<TransactionRecord> {
    return this.rest.post(at`/clubs/${this.club}/accounting/transaction/duplicate/${id}`, movement);
  }

  deleteMovement(id: Id | Id[]): Observable<Json> {
    // Several ids go out in a single request, not in one request each.
    return this.rest.silent.delete(at`/clubs/${this.club}/accounting/transaction/${id}`);
  }

  /** Months start at 0. Account "-1" means all accounts. */
  getTransactionMonthBalance(month: number, year: number, saving: Id): Observable<MonthBalance> {
    // The result of `Date.getMonth()` fits as it is: March 2024 is month 2 of year 2024.
    const filter = query({ month, year, savingId: saving });
    return this.rest.get(at`/clubs/${this.club}/accounting/transaction/balance${filter}`);
  }

  getTransactionsByUser(user: Id): Observable<TransactionRow[]> {
    return this.rest.get(at`/clubs/${this.club}/user/${user}/accounting/transactions`);
  }

  getTransactionsByRequest(request: Id): Observable<TransactionRow[]> {
    return this.rest.get(at`/clubs/${this.club}/accounting/transaction/request/${request}`);
  }

  /**
   * This method and the four after it pass no body: the movement and what happens to it are both
   * in the address.
   */
  payMovement(id: Id): Observable<Json> {
    return this.rest.silent.put(at`/clubs/${this.club}/accounting/transaction/pay/${id}`);
  }

  unPayMovement(id: Id): Observable<Json> {
    return this.rest.silent.put(at`/clubs/${this.club}/accounting/transaction/unpay/${id}`);
  }

  cancelTransaction(id: Id): Observable<Json> {
    return this.rest.silent.put(at`/clubs/${this.club}/accounting/transaction/cancel/${id}`);
  }

  sendConfirmMovement(id: Id): Observable<Json> {
    return this.rest.silent.put(at`/clubs/${this.club}/accounting/transaction/confirm/${id}`);
  }

  sendConfirmTransactionMail(id: Id): Observable<Json> {
    return this.rest.silent.put(at`/clubs/${this.club}/accounting/transaction/globa/mail/${id}`);
  }

  /** Refunds a payment made through the card gateway. */
  refundTransaction(id: Id): Observable<Refusable> {
    // Although it is a GET, this request moves money, so it must not be repeated or sent ahead of
    // time as a plain read could be.
    return this.rest.silent.get(at`/clubs/${this.club}/payment/redsys/refund/${id}`);
  }

  getAllTaxes(): Observable<AccountingTax[]> {
    return this.rest.silent.get(at`/clubs/${this.club}/accounting/taxes`);
  }

  createTax(tax: Partial<AccountingTax>): Observable<AccountingTax> {
    return this.rest.silent.post(at`/clubs/${this.club}/accounting/taxes`, tax);
  }

  editTax(id: Id, tax: Partial<AccountingTax>): Observable<AccountingTax> {
    return this.rest.silent.patch(at`/clubs/${this.club}/accounting/taxes/${id}`, tax);
  }

  /**
   * A request that completes does not prove that the tax is gone; the caller has to look at
   * `succes`. The same holds for `deleteBillingProfile`.
   */
  deleteTax(id: Id): Observable<Removal> {
    return this.rest.silent.delete(at`/clubs/${this.club}/accounting/taxes/${id}`);
  }

  deleteBillingProfile(id: Id): Observable<Removal> {
    return this.rest.silent.delete(at`/clubs/${this.club}/accounting/billing/${id}`);
  }

  getSepaList(): Observable<SepaRemittance[]> {
    return this.rest.silent.get(at`/clubs/${this.club}/accounting/sepa/list`);
  }

  createSepaList(remittance: SepaRequest): Observable<SepaCreateResult> {
    return this.rest.silent.post(at`/clubs/${this.club}/accounting/sepa/create`, remittance);
  }

  getSepaById(id: Id): Observable<SepaRemittance> {
    return this.rest.silent.get(at`/clubs/${this.club}/accounting/sepa/${id}`);
  }

  getXMLSepa(id: Id): Observable<string> {
    // Without `responseType: 'text'`, `HttpClient` would parse the file as JSON and fail on the
    // XML. A null body becomes an empty string, so subscribers can rely on getting text.
    return this.http
      .get(addressOf(at`/clubs/${this.club}/accounting/sepa/file/${id}.xml`), { responseType: 'text' })
      .pipe(map((xml) => xml ?? ''));
  }

  deleteSepaList(id: Id): Observable<Json> {
    return this.rest.silent.delete(at`/clubs/${this.club}/accounting/sepa/${id}`);
  }

  confirmSepa(id: Id): Observable<Json> {
    return this.rest.silent.post(at`/clubs/${this.club}/accounting/sepa/confirm/${id}`);
  }

  /**
   * The banks are still wrapped in `data` after `askNeobank` has unpacked the response.
   */
  getGlobaTalentBanksInfo(): Observable<{ data: NeobankBank[] }> {
    return this.askNeobank('banksListNOPSD2', { lng: 'ES' });
  }

  /**
   * The steps of linking an account share this operation: the caller sends the credentials again
   * with what the service has returned so far, such as `authorizationId`. A refusal can arrive as
   * an ordinary value, so subscribers must check the error fields.
   */
  vinculeGlobaTalent(credentials: NeobankCredentials): Observable<NeobankLinkAnswer> {
    return this.askNeobank('sendCredentials', credentials);
  }

  /**
   * The answer is cast to `T` without a check, so the caller's type holds only as far as the
   * service keeps to it.
   */
  private askNeobank<T>(operation: string, fields: NeobankCredentials | { lng: string }): Observable<T> {
    // Any https address passes. Plain http passes for hosts such as localhost, localhost:3000 or
    // dev.localhost, but not for localhost.example.com, because only a port, a slash or the end
    // may follow the name. A refused address reaches the subscriber as an error, and no request is
    // made.
    if (!isSecure(environment.outside.neobank))
      return throwError(() => new Error('The neobank needs an https address'));
    // `{ lng: 'ES' }` becomes "lng=ES". Reserved characters in a password are escaped, so an "&"
    // cannot split a field in two.
    const body = new URLSearchParams(fields as Record<string, string>).toString();
    // `HttpClient` labels a string body as plain text unless a content type is given.
    const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
    return this.http
      .post(`${environment.outside.neobank}/api/2/neobank/${operation}`, body, { headers })
      .pipe(map((answer) => extractData(answer) as T));
  }
}
