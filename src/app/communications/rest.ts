import { HttpClient, HttpContext, HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, InjectionToken } from '@angular/core';
import type { Provider, Type } from '@angular/core';
import { catchError, concatMap, defer, finalize, firstValueFrom, ignoreElements, map, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { environment } from '@environments/environment';
import type { Id } from '@core/records';
import { IS_PUBLIC, IS_REPEATABLE, MAY_BE_REFUSED, ONLY_READS } from '@core/requests/request-marks';
import { ClubsService } from '@core/services/clubs.service';
import { Phone } from '@core/services/phone.service';
import { withTextIds } from '@core/text-ids';
import { UPLOAD_PROGRESS } from '@core/requests/upload-progress.interceptor';
import type { UploadProgress } from '@core/requests/upload-progress.interceptor';
import { Batches } from './batches';

type Value = string | number | boolean | readonly (string | number)[] | null | undefined;

const text = (value: Value): string =>
  Array.isArray(value) ? value.map(encodeURIComponent).join(',') : encodeURIComponent(String(value ?? ''));

/** Builds a URL from a template. Every value is encoded, except the commas of a list of ids. */
export function at(parts: TemplateStringsArray, ...values: (Value | Query)[]): string {
  return String.raw({ raw: parts }, ...values.map((value) => (value instanceof Query ? value.text : text(value))));
}

/** The query parameters of a URL, in the order written. Keys whose value is undefined are omitted. */
export class Query {
  readonly text: string;

  constructor(values: Record<string, Value>) {
    const pairs = Object.entries(values).filter(([, value]) => value !== undefined);
    this.text = pairs.map(([key, value], i) => `${i ? '&' : '?'}${key}=${text(value)}`).join('');
  }
}

export const query = (values: Record<string, Value>): Query => new Query(values);

/** Returns undefined for a missing value, "", "-1", -1 and 0, so that the key is not sent. */
export function omitIfUnset<T extends Value>(value: T): T | undefined {
  return value === null || ['', '-1', -1, 0].includes(value as string) ? undefined : value;
}

/** Returns the full URL of an image or a document, for a link or an image source. It sends no request. */
export const addressOf = (address: string): string => environment.api.URL + address;

/** Sends the request immediately and only once, however often the result is subscribed to. */
export function sendNow<T>(request: Observable<T>): Promise<T> {
  const answer = firstValueFrom(request);
  // An unhandled rejection would crash the rendering server. Callers that await the promise still get the error.
  answer.catch(() => undefined);
  return answer;
}

/**
 * The types of a stored document that are shown. A blob has the page's origin, and people upload what they like: a web
 * page would run with the rights of whoever opens it.
 */
const shownTypes = /^(application\/pdf|image\/(jpe?g|png|gif|webp))(;|$)/;
const typeToShow = (type: string): string => (shownTypes.test(type) ? type : 'application/octet-stream');

type SendOptions = { transferCache?: false; context?: HttpContext };
type Shape = (body: unknown) => unknown;

/** Returns the body, or an empty record if it is missing, null, false, 0 or an empty text. */
export const extractData: Shape = (body) => body || {};
/** Works like `extractData`, but keeps false and 0. */
export const extractDataAsBool: Shape = (body) => body ?? {};
const asReceived: Shape = (body) => body ?? null;

/** An empty response is not an array, so it is returned unchanged. */
export const each = <T>(list: T[], change: (item: T) => T): T[] => (Array.isArray(list) ? list.map(change) : list);

/** A failure as it may be logged: a request's status and path, since its query and body can hold tokens. */
export function loggable(error: unknown): unknown {
  return error instanceof HttpErrorResponse ? `${error.status} ${error.url?.split(/[?#]/)[0] ?? ''}` : error;
}

/** Angular's code for a request from an application that has ended: a visitor left while the server drew the page. */
const isAfterTheEnd = (error: unknown) => error instanceof Error && error.message.startsWith('NG0205');

/** Logs the error and rethrows it unchanged. */
export function handleError(error: unknown): Observable<never> {
  if (!isAfterTheEnd(error)) console.error('An error occurred', loggable(error));
  return throwError(() => error);
}

const handOn = (error: unknown) => throwError(() => error);

const OPTIONAL_LOOKUPS = new InjectionToken('OPTIONAL_LOOKUPS', { factory: () => false });

/** Gives a screen its own instances of these clients. A 403 then only fails the call, and the screen stays open. */
export const provideOptionalLookups = (...clients: Type<unknown>[]): Provider[] => [
  { provide: OPTIONAL_LOOKUPS, useValue: true },
  Rest,
  clients,
];

/**
 * Requests to the API. A request is sent on subscription, and again for every further subscription; wrap it in
 * `sendNow` to send it immediately.
 */
export class Requests {
  private readonly mayBeRefused: boolean;
  protected readonly http: HttpClient;
  private readonly shape: Shape;
  private readonly report: (error: unknown) => Observable<never>;

  constructor(
    http: HttpClient,
    shape: Shape,
    report: (error: unknown) => Observable<never>,
    mayBeRefused = inject(OPTIONAL_LOOKUPS),
  ) {
    this.mayBeRefused = mayBeRefused;
    this.http = http;
    this.shape = shape;
    this.report = report;
  }

  get<T>(address: string): Observable<T> {
    return this.send('GET', address);
  }

  /**
   * A GET whose response is not embedded in the server-rendered page, for data that the visitor must not see, or that
   * the page hands on by itself.
   */
  getWithoutTransferCache<T>(address: string): Observable<T> {
    return this.send('GET', address, undefined, { transferCache: false });
  }

  /**
   * A GET whose response is the same for everybody. A signed-in user's browser takes it from the server-rendered page,
   * like a visitor's.
   */
  getPublic<T>(address: string): Observable<T> {
    return this.send('GET', address, undefined, { context: new HttpContext().set(IS_PUBLIC, true) });
  }

  /** A GET that makes the platform do something. Like a write, it has no time limit. */
  trigger<T>(address: string): Observable<T> {
    return this.send('GET', address, undefined, { context: new HttpContext().set(ONLY_READS, false) });
  }

  /** A POST that only reads. Like a GET, it has a time limit. */
  search<T>(address: string, body: unknown, verb: 'POST' | 'PATCH' = 'POST'): Observable<T> {
    return this.send(verb, address, body, { context: new HttpContext().set(ONLY_READS, true) });
  }

  post<T>(address: string, body: unknown = {}): Observable<T> {
    return this.send('POST', address, body);
  }

  /** A POST that sets something instead of adding it. Like a PUT, it may be sent again without harm. */
  set<T>(address: string, body: unknown = {}): Observable<T> {
    return this.send('POST', address, body, { context: new HttpContext().set(IS_REPEATABLE, true) });
  }

  /** A POST of a file, which can take long on a slow line. */
  upload<T>(address: string, body: unknown, progress?: UploadProgress): Observable<T> {
    return this.send('POST', address, body, { context: new HttpContext().set(UPLOAD_PROGRESS, progress) });
  }

  put<T>(address: string, body: unknown = {}): Observable<T> {
    return this.send('PUT', address, body);
  }

  patch<T>(address: string, body: unknown = {}, progress?: UploadProgress): Observable<T> {
    return this.send('PATCH', address, body, { context: new HttpContext().set(UPLOAD_PROGRESS, progress) });
  }

  delete<T>(address: string, body?: unknown): Observable<T> {
    return this.send('DELETE', address, body);
  }

  private send<T>(verb: string, address: string, body?: unknown, options?: SendOptions): Observable<T> {
    const context = (options?.context ?? new HttpContext()).set(MAY_BE_REFUSED, this.mayBeRefused);
    return this.http.request(verb, addressOf(address), { body, ...options, context }).pipe(
      map((answer) => this.shape(withTextIds(answer)) as T),
      catchError(this.report),
    );
  }
}

@Injectable({ providedIn: 'root' })
export class Rest extends Requests {
  /** Returns response bodies unchanged, for booleans and for lists that may be missing. */
  readonly raw: Requests;
  /** Keeps false and 0 in responses instead of replacing them with an empty object. */
  readonly keepFalsy: Requests;
  /** Rethrows errors without logging them. */
  readonly silent: Requests;
  readonly silentRaw: Requests;
  /** A read whose 403 only fails the call. A refused write leaves the page open anyway. */
  readonly refusable: Requests;
  private readonly phone = inject(Phone);

  constructor() {
    const http = inject(HttpClient);
    super(http, extractData, handleError);
    this.raw = new Requests(http, asReceived, handleError);
    this.keepFalsy = new Requests(http, extractDataAsBool, handleError);
    this.silent = new Requests(http, extractData, handOn);
    this.silentRaw = new Requests(http, asReceived, handOn);
    this.refusable = new Requests(http, extractData, handleError, true);
  }

  /** Fetches a document and opens it in the phone's viewer or, on the web, in a new window. */
  openDocument(address: string, type?: string): Observable<never> {
    return defer(() => {
      // Browsers allow a new window only shortly after a click, so it opens before the request.
      const viewer = this.phone.openViewer();
      return this.http.get(addressOf(address), { responseType: 'blob' }).pipe(
        map((file) => new Blob([file], { type: type ?? typeToShow(file.type) })),
        concatMap(async (file) => viewer.show(URL.createObjectURL(file), file.type)),
        ignoreElements(),
        catchError(handleError),
        finalize(() => viewer.closeIfEmpty()),
      );
    });
  }
}

/** The base of every REST client: it provides the requests, and the club that is current at the time of a call. */
export abstract class ApiClient {
  protected readonly rest = inject(Rest);
  protected readonly batches = inject(Batches);
  protected readonly clubsService = inject(ClubsService);

  protected get club(): Id {
    return this.clubsService.getClubId();
  }
}
