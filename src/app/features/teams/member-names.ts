import type { Id, SportPositionRecord, TeamMemberRecord } from '@core/records';

export function memberName({ firstName, lastName }: TeamMemberRecord): string {
  return [firstName, lastName].filter(Boolean).join(' ');
}

export function playerName(member: TeamMemberRecord): string {
  return member.playerOne?.sportsName || memberName(member);
}

/** Returns the text key of a position, or null if the sport has no position with this id. */
export function positionKey(
  kind: 'player' | 'coach',
  positions: readonly SportPositionRecord[],
  id: Id | null | undefined,
): string | null {
  const position = positions.find((known) => String(known.id) === String(id));
  if (!position) return null;
  return kind === 'player' ? `global.positions.player.${position.code}` : `global.positions.coach.${position.code}`;
}
