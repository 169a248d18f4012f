/*
 * Merges two accounts of a club, one with registrationStatus 3 and one without it. obstacles lists
 * what stands in the way, and mergeInto runs only when that list is empty, so a refused merge
 * leaves both accounts unmerged.
 */
import { post, Refusal, roles } from '../core/api.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { mergeInto } from '../domain/memberships.ts';
import { managedPeople } from '../domain/user-rows.ts';

/** Returns what would be lost with the active account, of which only the access is kept. */
function obstacles({ id, roles: held }: Person, clubId: string): string[] {
  const isOwn = ({ userId }: { userId: string | null }) => userId === id;
  // The codes are returned in the order of these keys. A role other than FAN blocks the merge if
  // it is held in this club, and SDM blocks it in whichever club.
  const checks = {
    NOTONLYFAN: held.some((role) => role.code !== 'FAN' && (role.clubId === clubId || role.code === 'SDM')),
    HASINSCRIPTIONSREQUEST: db.inscriptionRequests.some(isOwn),
    HASPUBLICATIONS: db.publications.some(isOwn),
    HASCOMMENTS: db.publicationComments.some(isOwn),
    HASTRANSACTIONS: db.movements.some(({ userId, payUserId }) => userId === id || payUserId === id),
    HASROLEREQUESTS: db.roleRequests.some(isOwn),
  };
  return Object.entries(checks).flatMap(([code, applies]) => (applies ? code : []));
}

post('/clubs/:club/users/merge', roles('ADM'), (call) => {
  const { club, body, response } = call;
  const pair = managedPeople(call, [body.srcUser, body.dstUser]);
  if (pair[0] === pair[1]) throw new Refusal(400, 'EINVALIDUSER');
  const account = pair.find(({ registrationStatus }) => registrationStatus === 3);
  const kept = pair.find(({ registrationStatus }) => registrationStatus !== 3);
  // Unlike other refusals, this one is a list.
  const refuse = (codes: string[]) => response.status(409).json(codes.map((errorCode) => ({ errorCode })));
  // If account is set here, kept is missing and both people have status 3. Otherwise neither of
  // them has it.
  if (!account || !kept) return refuse([account ? 'BOTHACTIVE' : 'BOTHINACTIVE']);
  const codes = obstacles(account, club.id);
  if (codes.length) return refuse(codes);
  mergeInto(kept, account, club.id);
  return {};
});
