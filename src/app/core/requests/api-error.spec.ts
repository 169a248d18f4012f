/*
 * Pins down the order in which `errorKey` chooses a message. Rows of one table hold an error, the
 * caller's keys and the message expected, and a single test body compares them. An API code wins
 * over the status or `unanswered`, then come the built-in messages for an ended session, 403 and
 * 404, and `default` is last.
 */
import { HttpErrorResponse } from '@angular/common/http';
import {
  errorKey,
  forbiddenKey,
  goneKey,
  LostWrite,
  outcomeUnknownKey,
  repeatableKey,
  sessionEndedKey,
} from './api-error';
import type { ErrorKeys, Message } from './api-error';

/**
 * The default URL matches none of the password paths, so a bare 401 counts as an ended session.
 */
const failure = (status: number, error: unknown = null, url = '/clubs/1') =>
  new HttpErrorResponse({ status, error, url });
const keys = { ETAKEN: 'taken', 409: 'conflict', unanswered: 'unknown', default: 'other' };

describe('errorKey', () => {
  // With `keys`, a 409 that carries ETAKEN gives "taken", because the code is looked up first.
  // "Bad request" does not look like a code, so the one in `error` is used. "constructor" finds
  // nothing, since the keys are held in a Map.
  it.each<[string, unknown, ErrorKeys | string | undefined, Message]>([
    ['prefers the code to the status', failure(409, { message: 'ETAKEN' }), keys, 'taken'],
    ['finds a code beside a prose message', failure(400, { message: 'Bad request', error: 'ETAKEN' }), keys, 'taken'],
    ['falls back to the status', failure(409, '<html>'), keys, 'conflict'],
    ['ignores inherited names', failure(500, { message: 'constructor' }), keys, 'other'],
    ['knows a lost response', failure(0), keys, 'unknown'],
    ['knows a gateway that gave up', failure(504, '<html>'), keys, 'unknown'],
    ['takes a plain refusal for what it is', failure(500), keys, 'other'],
    ['calls no lost write refused', new LostWrite(failure(0), true), 'other', repeatableKey],
    ['advises no repetition that adds', new LostWrite(failure(502), false), 'other', { text: outcomeUnknownKey }],
    ['lets the caller say where to look', new LostWrite(failure(0), false), keys, 'unknown'],
    ['takes a lost read for a failure', failure(0), 'other', 'other'],
    ['handles errors that are no responses', new Error('bug'), undefined, 'global.state.action_failed'],
    ['prefers an ended session to the default', failure(401), 'other', sessionEndedKey],
    ['lets the caller explain a 401', failure(401), { 401: 'own' }, 'own'],
    ['advises no other try where a right is missing', failure(403), 'other', forbiddenKey],
    ['lets the caller explain a 403', failure(403), { 403: 'own', default: 'other' }, 'own'],
    ['advises no other try for a record that was deleted meanwhile', failure(404), 'other', goneKey],
    ['takes no expired link for an ended session', failure(401, { message: 'EEXPIREDTOKEN' }), keys, 'other'],
    ['takes no wrong password for an ended session', failure(401, null, '/users/7/password'), keys, 'other'],
  ])('%s', (_, error, errorKeys, expected) => {
    // Some messages are objects built anew on each call, so they can only be compared by content.
    expect(errorKey(error, errorKeys)).toEqual(expected);
  });
});
