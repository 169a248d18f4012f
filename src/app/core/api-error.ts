import { HttpErrorResponse } from '@angular/common/http';

/** Catalogue keys for failures: by API code ("EEXPIREDTOKEN"), by HTTP status (409), and `default` for the rest. */
export type ErrorKeys = Readonly<Record<string | number, string>>;

export const sessionEndedKey = 'global.state.session_ended';

/** The API also answers 401 to a bad mail link or a wrong password, while the session is still valid. */
const linkCodes = ['EEXPIREDTOKEN', 'ENOTVALIDATERESETPASSWORD', 'EUSERUNDERAGE'];
const passwordPaths = /\/(auth\/localEncrypt\/token|password)$/;

/** Returns the HTTP status of a failed call, or 0 if there was no response. */
export function errorStatus(error: unknown): number {
  return error instanceof HttpErrorResponse ? error.status : 0;
}

/** Returns the API's error code, or "". The API sends it in `message` or, for a few calls, in `error`. */
export function errorCode(error: unknown): string {
  const body = error instanceof HttpErrorResponse ? error.error : null;
  const texts = [body?.message, body?.error].filter((text): text is string => typeof text === 'string');
  return texts.find((text) => /^[A-Z][A-Z\d_]+$/.test(text)) ?? texts[0] ?? '';
}

export function isSessionEnded(error: unknown): boolean {
  if (!(error instanceof HttpErrorResponse) || error.status !== 401) return false;
  return !linkCodes.includes(errorCode(error)) && !passwordPaths.test(error.url ?? '');
}

/** Returns the catalogue key that explains a failure. A single key stands for `{ default: key }`. */
export function errorKey(error: unknown, errorKeys: ErrorKeys | string = {}): string {
  const keys = new Map(Object.entries(typeof errorKeys === 'string' ? { default: errorKeys } : errorKeys));
  const specific = keys.get(errorCode(error)) ?? keys.get(String(errorStatus(error)));
  if (specific !== undefined) return specific;
  return isSessionEnded(error) ? sessionEndedKey : (keys.get('default') ?? 'global.state.action_failed');
}
