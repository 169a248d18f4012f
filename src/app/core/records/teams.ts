/*
 * Declares the shapes of team data and has no runtime code, so nothing here checks what the API
 * really returns. The team record is the core: list entries and a user's teams wrap it, and the
 * administration's entries widen it with counts and members. Player data is likewise shared by the
 * member record, a user's own teams and those under tutelage, so a changed field reaches all of
 * them.
 */
import type { Day, Html, Id, Instant } from './base';
import type { ClubRecord } from './clubs';
import type { SeasonRecord } from './platform';

export type TeamRecord = {
  id: Id;
  name: string;
  editableName: string;
  febName: string | null;
  description: Html;
  seasonId: Id;
  season: SeasonRecord;
  sectionId: Id | null;
  clubId: Id;
  club?: Pick<ClubRecord, 'id' | 'name' | 'editableName' | 'febName'>;
  teamClub?: TeamClubRecord;
  imageId: Id | null;
  isFeatured: boolean;
  visibility: boolean;
  shieldUrl: string | null;
};
export type TeamClubRecord = { clubId: Id; sectionId: Id | null; visibility: boolean };
/**
 * `sectionId` and `visibility` also exist inside `team`. The types don't tie the two together, so
 * code must choose deliberately which one it reads.
 */
export type TeamListEntry = { team: TeamRecord; teamId: Id; sectionId: Id | null; visibility: boolean; owner: boolean };
/** An entry of the administration's team list. */
export type TeamTableEntry = TeamListEntry & {
  /**
   * The intersection merges this with the `team` of the list entry: a value needs every field of
   * the team record as well as these five.
   */
  team: {
    numPlayers: number;
    numCoaches: number;
    players: ListedMember[];
    coaches: ListedMember[];
    report: Html | null;
  };
};
export type ListedMember = {
  number?: number | null;
  user: { username: string; firstName: string; lastName: string; secondSurname: string | null };
};
/** A member of a team. Height is in centimetres and weight in grams. A private member has no `firstName`. */
export type TeamMemberRecord = {
  id: Id;
  username: string;
  firstName?: string;
  lastName: string;
  secondSurname: string | null;
  birthdate: Day | null;
  lastLogin: Instant | null;
  lockedStatus: number;
  playerOne?: PlayerData;
  coachOne?: { teamId: Id; position: Id; numberSeasons: number; imageId: Id | null };
  imageInfo?: { imageId: Id };
  userDataSeason?: {
    height: number;
    weight: number;
    wingspan: number;
    laterality: 'LEFT' | 'RIGHT' | 'BOTH' | null;
    equipment: { sizeShirt: Size; sizeTrouser: Size };
  };
};
export type PlayerData = {
  teamId: Id;
  number: number | null;
  numberSeasons: number;
  position: Id | null;
  secondPosition: Id | null;
  thirdPosition: Id | null;
  sportsName: string | null;
  licenseNumber: string;
  coachOpinion: string;
  imageId: Id | null;
};
/**
 * Null is part of the type itself, so the shirt and trouser sizes can be null although their
 * fields don't say so. Number sizes are texts.
 */
export type Size = '6' | '8' | '10' | '12' | '14' | 'XS' | 'S' | 'M' | 'L' | 'XL' | '2XL' | '3XL' | '4XL' | null;
/** One of a user's teams. The API returns them keyed by team id. */
export type UserTeamEntry = {
  team: TeamRecord;
  player?: PlayerData;
  coach?: unknown;
  tutelage?: { player?: PlayerData; coach?: unknown }[];
};
export type TeamGroupEntry = {
  group: {
    id: Id;
    title: string;
    /**
     * The competition and its organization are reached only through the phase, so a group without
     * one leads to neither.
     */
    phase?: { id: Id; title: string; type: string; competitionId: Id; competition: { organizationId: Id } };
  };
};
/** A team of external competition data. The API returns 20 per page. */
export type PhantomTeamRecord = { id: Id; name: string; editableName: string; shieldUrl: string };
