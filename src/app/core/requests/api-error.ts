import { HttpErrorResponse } from '@angular/common/http';

/**
 * A catalogue key or a fixed text. With a link, it also offers the page where the user can see more. Without `linkText`, the
 * link is named as the page on which people check what has happened.
 */
export type Message =
  string | { readonly text: string; readonly link?: string; readonly linkText?: string; readonly values?: object };

/**
 * Only some requests of an action on many records have succeeded. `failed` names the others by place, as in "201–400". If
 * the response to one was lost, some of these may be done as well.
 */
export class PartlyDone extends Error {
  constructor(
    readonly values: { done: number; total: number; failed: string },
    readonly isLost: boolean,
  ) {
    super(`${values.done} of ${values.total} done`);
  }
}

/** An action has found by itself that it must not be carried out. */
export class Refused extends Error {
  constructor(readonly explanation: Message) {
    super('Refused');
  }
}

/** The user has looked at what an action would do and goes on editing instead. There is nothing to report. */
export class StillEditing extends Refused {
  constructor() {
    super('');
  }
}

/**
 * The messages for failures: by API code ("EEXPIREDTOKEN"), by HTTP status (409), `unanswered` if the platform may have
 * carried out the action all the same, and `default` for the rest.
 */
export type ErrorKeys = Readonly<Record<string | number, Message>>;

export const sessionEndedKey = 'global.state.session_ended';
export const forbiddenKey = 'global.state.no_permission_to_continue';
/** Somebody else has deleted the record meanwhile. */
export const goneKey = 'global.state.gone';
export const outcomeUnknownKey = 'global.state.outcome_unknown';
/** The outcome is unknown, but another try does no harm. */
export const repeatableKey = 'global.state.outcome_unknown_repeatable';

/**
 * The `unanswered` message of an action that must not happen twice, such as sending mail: it does not ask the user to try
 * again, but to look at a page that shows whether it happened. The path has no language prefix.
 */
export const outcomeAt = (link: string): Message => ({ text: outcomeUnknownKey, link });

/**
 * Returns whether a message says that an action which must not happen twice may have been carried out. Where another try
 * does no harm, the message is the bare key.
 */
export const mayBeDone = (message: Message): boolean =>
  typeof message === 'object' && message.text === outcomeUnknownKey;

/** A write whose response was lost, so that it may have been carried out. */
export class LostWrite extends HttpErrorResponse {
  constructor(
    { error, headers, status, url }: HttpErrorResponse,
    readonly isRepeatable: boolean,
  ) {
    super({ error, headers, status, url: url ?? undefined });
  }
}

/** The API also answers 401 to a bad mail link or a wrong password, while the session is still valid. */
const linkCodes = ['EEXPIREDTOKEN', 'ENOTVALIDATERESETPASSWORD', 'EUSERUNDERAGE'];
const passwordPaths = /\/(auth\/localEncrypt\/token|password)$/;

/** Returns the HTTP status of a failed call, or 0 if there was no response. */
export function errorStatus(error: unknown): number {
  return error instanceof HttpErrorResponse ? error.status : 0;
}

/** Returns whether a request may have been carried out although its response never came. */
export function isUnanswered(error: unknown): boolean {
  return error instanceof HttpErrorResponse && [0, 502, 503, 504].includes(error.status);
}

/** Returns the API's error code, or "". The API sends it in `message` or, for a few calls, in `error` or `code`. */
export function errorCode(error: unknown): string {
  const body = error instanceof HttpErrorResponse ? error.error : null;
  const texts = [body?.message, body?.error, body?.code].filter((text): text is string => typeof text === 'string');
  return texts.find((text) => /^[A-Z][A-Z\d_]+$/.test(text)) ?? texts[0] ?? '';
}

export function isSessionEnded(error: unknown): boolean {
  if (!(error instanceof HttpErrorResponse) || error.status !== 401) return false;
  return !linkCodes.includes(errorCode(error)) && !passwordPaths.test(error.url ?? '');
}

/** Returns the message that explains a failure. A single key stands for `{ default: key }`. */
export function errorKey(error: unknown, errorKeys: ErrorKeys | string = {}): Message {
  if (error instanceof Refused) return error.explanation;
  if (error instanceof PartlyDone)
    return { text: error.isLost ? 'global.state.partly_unknown' : 'global.state.partly_done', values: error.values };
  const keys = new Map(Object.entries(typeof errorKeys === 'string' ? { default: errorKeys } : errorKeys));
  const unanswered = error instanceof LostWrite ? unansweredMessage(error, errorKeys) : keys.get('unanswered');
  const specific =
    keys.get(errorCode(error)) ?? (isUnanswered(error) ? unanswered : keys.get(String(errorStatus(error))));
  if (specific !== undefined) return specific;
  if (isSessionEnded(error)) return sessionEndedKey;
  // The other messages advise another try, which would be refused again.
  if (errorStatus(error) === 403) return forbiddenKey;
  if (errorStatus(error) === 404) return goneKey;
  return keys.get('default') ?? 'global.state.action_failed';
}

/** Returns the message for a write whose response is lost or long in coming. */
export function unansweredMessage(
  { isRepeatable }: { readonly isRepeatable?: boolean },
  errorKeys: ErrorKeys | string = {},
): Message {
  const own = typeof errorKeys === 'object' && errorKeys['unanswered'];
  return own || (isRepeatable ? repeatableKey : { text: outcomeUnknownKey });
}
