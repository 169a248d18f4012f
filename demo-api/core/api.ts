import express from 'express';
import type { Request, Response, Router } from 'express';
import { contract } from '../contract.ts';
import { db } from './store.ts';
import type { DemoClub, Person } from './store.ts';
import { appliesTo, belongsTo, findPerson } from '../domain/people.ts';
import { asOldClub } from './old-club.ts';
import { Refusal } from './refusal.ts';
import { personOf, rolesIn } from './session.ts';
import { misfitOf } from './shapes.ts';

export { Refusal };

/** The argument of a route handler: the request, with its club and its signed-in person already looked up. */
export interface Call {
  params: Record<string, string>;
  /** A repeated key holds its distinct values, joined by commas. */
  query: Record<string, string | undefined>;
  /** The JSON body. Tools may send anything, so each route checks the fields it uses. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: any;
  /** The club named by `:club` in the path, or else by `clubId` in the query or body. Undefined if there is neither. */
  club: DemoClub;
  /** The signed-in person, or null for a visitor. */
  me: Person | null;
  request: Request;
  response: Response;
}

/** Throws a `Refusal` if the user is not allowed to make the call. */
export type Right = (call: Call) => void;
export type Handler = (call: Call) => unknown;

/** A response that is not JSON, such as an image or a document. */
export class FileAnswer {
  readonly type: string;
  readonly content: string | Buffer;
  constructor(type: string, content: string | Buffer) {
    this.type = type;
    this.content = content;
  }

  sendTo(response: Response): void {
    // Browsers may keep pictures, so that a client that shows a former one is found out.
    if (this.type.startsWith('image/')) response.set('Cache-Control', 'max-age=600');
    response.type(this.type).send(this.content);
  }
}

export const anyone: Right = () => undefined;

export const signedIn: Right = ({ me }) => {
  if (!me) throw new Refusal(401, 'UNAUTHORIZED');
};

/** Whether a person has one of these roles in a club. A super administrator has them all. */
export const holds = (person: Person, clubId: string | undefined, codes: string[]) =>
  rolesIn(person, clubId).some((code) => code === 'SDM' || codes.includes(code));
const isSuper = (person: Person) => rolesIn(person, undefined).includes('SDM');

/** Requires one of these roles in the call's club. A super administrator passes in every club. */
export const roles =
  (...codes: string[]): Right =>
  (call) => {
    signedIn(call);
    if (!holds(call.me!, call.club?.id, codes)) throw new Refusal(403, 'EFORBIDDEN');
  };

const personOr =
  (isKnown: (person: Person, clubId: string) => boolean) =>
  (parameter: string, ...codes: string[]): Right =>
  (call) => {
    signedIn(call);
    const named = findPerson(call.params[parameter]);
    if (!named) throw new Refusal(404, 'EUSERNOTEXISTS');
    if (named === call.me || call.me!.supervised.includes(named.id)) return;
    call.club ??= db.clubs.find(({ id }) => isKnown(named, id) && holds(call.me!, id, codes)) as DemoClub;
    roles(...codes)(call);
    if (isSuper(call.me!)) return;
    if (isSuper(named) || !isKnown(named, call.club.id)) throw new Refusal(403, 'EFORBIDDEN');
  };

/**
 * Allows the person named in the path, their guardian, and these roles in a club that the person belongs to. A call that
 * names no club counts for one in which the caller has such a role.
 */
export const selfOr = personOr(belongsTo);

/** Also allows these roles while the person waits for the club's decision on a request, or pays for somebody who does. */
export const applicantOr = personOr((person, clubId) => belongsTo(person, clubId) || appliesTo(person, clubId));

export interface Route {
  verb: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  path: string;
  right: Right;
}

/** Lists all routes in the order in which Express tries them. */
export const routeTable: Route[] = [];
export const router: Router = express.Router();

const queryOf = (request: Request): Call['query'] =>
  Object.fromEntries(
    Object.entries(request.query as Record<string, string | string[]>).map(([key, value]) => [
      key,
      Array.isArray(value) ? [...new Set(value)].join(',') : value,
    ]),
  );

/**
 * Refuses a body that the contract does not know. Only browsers name the origin of a page, so what a test or a tool
 * sends by itself to prepare data may be incomplete.
 */
function checkBody({ body, request, response }: Call, operation: string): void {
  const fault = request.get('origin') && misfitOf(contract[operation] ?? { 'not in demo-api/contract.ts': {} }, body);
  if (!fault) return;
  response.locals['fault'] = fault;
  console.warn(`${operation}: ${fault}`);
  throw new Refusal(400, 'EINVALIDBODY', { fault });
}

const add =
  (verb: Route['verb']) =>
  (path: string, right: Right, handler: Handler): void => {
    routeTable.push({ verb, path, right });
    const method = verb.toLowerCase() as 'get' | 'post' | 'put' | 'patch' | 'delete';
    router[method](path, async (request, response) => {
      const params = request.params as Record<string, string>;
      const query = queryOf(request);
      const body = request.body ?? {};
      const clubId = params['club'] ?? query['clubId'] ?? body.clubId;
      const call = {
        params,
        query,
        body,
        club: db.clubs.find(({ id }) => id === String(clubId)),
        me: personOf(request.get('authorization')),
        request,
        response,
      } as Call;
      if ('club' in params && !call.club) throw new Refusal(404, 'ECLUBNOTEXISTS');
      right(call);
      if (verb !== 'GET') checkBody(call, `${verb} ${path}`);
      const answer = await handler(call);
      if (response.headersSent) return;
      if (answer instanceof FileAnswer) answer.sendTo(response);
      else response.json(asOldClub(answer ?? null));
    });
  };

/** Declares a route: `get('/clubs/:club/teams', anyone, ({ club }) => …)`. The handler's result is sent as JSON. */
export const get = add('GET');
export const post = add('POST');
export const put = add('PUT');
export const patch = add('PATCH');
export const del = add('DELETE');
