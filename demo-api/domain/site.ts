import { roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, listOf } from '../core/records.ts';
import { Refusal } from '../core/refusal.ts';
import { rolesIn } from '../core/session.ts';

export const siteEditors = roles('ADM', 'EDI');

/** Returns whether the caller may see what is hidden on the club's site. */
export const isSiteEditor = ({ me, club }: Call): boolean =>
  !!me && rolesIn(me, club.id).some((code) => ['SDM', 'ADM', 'EDI'].includes(code));

export const ofClub = <T extends { clubId: string }>(records: readonly T[], { club }: Call): T[] =>
  records.filter(({ clubId }) => clubId === club.id);

/** Returns the club's records with these comma-separated ids. One unknown id refuses the whole call. */
export const findAll = <T extends { clubId: string }>(
  records: T[],
  call: Call,
  ids: string | undefined,
  code: string,
): T[] => listOf(ids).map((id) => findOr404(ofClub(records, call), id, code));

export function requiredText(value: unknown): string {
  if (typeof value !== 'string' || !value.trim()) throw new Refusal(400, 'EINVALIDBODY');
  return value;
}

export const byOrder = <T extends { order: number }>(records: T[]): T[] => records.sort((a, b) => a.order - b.order);

export const nextOrder = (records: { order: number }[]): number =>
  Math.max(0, ...records.map(({ order }) => order)) + 1;
