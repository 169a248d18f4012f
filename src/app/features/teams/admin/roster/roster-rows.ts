/*
 * Flattens member records into the rows of the two roster tables. What belongs to the role comes
 * from playerOne or coachOne and the body measures from userDataSeason, and any of these may be
 * missing. The caller's context supplies the team and the function that turns a stored position
 * into text.
 */
import type { Id, TeamMemberRecord } from '@core/records';
import { kilogramsOf } from '@core/weights';
import type { ItemImage } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import type { RowContext } from '../../roster/team-roster';
import { memberName, playerName } from '../../member-names';

export interface RosterCoachRow {
  id: Id;
  image: ItemImage;
  /**
   * The whole member record, in coach rows a coach's, which the row actions pass on.
   */
  playerData: TeamMemberRecord;
  fullname: string;
  position: string;
}

/** The table shows null as "-". */
export interface RosterPlayerRow extends RosterCoachRow {
  number: number | null;
  secondPosition: string;
  thirdPosition: string;
  /** A code, which the table translates. */
  laterality: string | null;
  height: number | null;
  /** In kilograms. */
  weight: number | null;
  wingspan: number | null;
}

/**
 * A shirt number of 0 is kept, because only null and undefined are replaced. A height, weight or
 * wingspan of 0 counts as not measured and becomes null, so number 0 with height 0 gives 0 and
 * null.
 */
export function rosterPlayerRow(member: TeamMemberRecord, { team, position }: RowContext): RosterPlayerRow {
  const { id, playerOne, userDataSeason: body } = member;
  return {
    id,
    image: { item: 'player', id, imageId: playerOne?.imageId, teamId: team.id },
    playerData: member,
    number: playerOne?.number ?? null,
    fullname: playerName(member),
    position: position(playerOne?.position),
    secondPosition: position(playerOne?.secondPosition),
    thirdPosition: position(playerOne?.thirdPosition),
    laterality: body?.laterality ?? null,
    height: body?.height || null,
    weight: body?.weight ? kilogramsOf(body.weight) : null,
    wingspan: body?.wingspan || null,
  };
}

/**
 * The position function is called even if coachOne is missing, so it has to accept undefined.
 */
export function rosterCoachRow(member: TeamMemberRecord, { team, position }: RowContext): RosterCoachRow {
  const { id, coachOne } = member;
  return {
    id,
    image: { item: 'coach', id, imageId: coachOne?.imageId, clubId: team.clubId, teamId: team.id },
    playerData: member,
    fullname: memberName(member),
    position: position(coachOne?.position),
  };
}
