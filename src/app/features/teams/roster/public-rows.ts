import { dayOf, yearsBetween } from '@core/days/dates';
import type { TeamMemberRecord } from '@core/records';
import type { ItemImage } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import { memberName, playerName } from '../member-names';
import type { RowContext } from './team-roster';

/** A missing figure is null, so that it sorts apart from the numbers. It is shown as "-". */
export interface PersonRow {
  image: ItemImage;
  fullname: string;
  position: string;
  age: number | null;
  seasons: number | null;
  /** Only players have these. */
  number?: number | null;
  height?: number | null;
}

/** The API withholds the names of a private member, whose photo must not be shown either. */
export function playerRow(member: TeamMemberRecord, { team, position, privateName }: RowContext): PersonRow {
  const { id, firstName, playerOne, userDataSeason } = member;
  const item = firstName ? 'player' : 'privateUser';
  return {
    image: { item, id, imageId: (firstName && playerOne?.imageId) || null, clubId: team.clubId, teamId: team.id },
    number: playerOne?.number ?? null,
    fullname: firstName ? playerName(member) : privateName,
    position: position(playerOne?.position),
    height: userDataSeason?.height || null,
    age: ageOf(member),
    seasons: playerOne?.numberSeasons ?? null,
  };
}

export function coachRow(member: TeamMemberRecord, { team, position, privateName }: RowContext): PersonRow {
  const { id, firstName, coachOne } = member;
  const item = firstName ? 'coach' : 'privateUser';
  return {
    image: { item, id, imageId: (firstName && coachOne?.imageId) || null, clubId: team.clubId, teamId: team.id },
    fullname: firstName ? memberName(member) : privateName,
    position: position(coachOne?.position),
    age: ageOf(member),
    seasons: coachOne?.numberSeasons || 1,
  };
}

function ageOf({ birthdate }: TeamMemberRecord): number | null {
  return birthdate ? yearsBetween(birthdate, dayOf(new Date())) : null;
}
