import { fullNameOf } from '@core/people';
import type { Day, Id, InscriptionRecord, InscriptionRequestRecord } from '@core/records';

/** What the cells and the actions read of a row, whether the server or a screen has built it. */
export interface InscriptionRequestRow {
  id: Id;
  userId: Id | null;
  inscriptionId: Id;
  seasonId: Id;
  status: number;
  fullName: string;
  birthdate?: Day | null;
  data: InscriptionRequestRecord;
  /** The row stands on its applicant's own page. */
  userPage?: boolean;
  [column: string]: unknown;
}

export function requestRow(
  request: InscriptionRequestRecord,
  registration: Pick<InscriptionRecord, 'id' | 'title' | 'seasonId'>,
): InscriptionRequestRow {
  return {
    id: request.id,
    requestId: request.id,
    userId: request.userId,
    inscriptionId: registration.id,
    inscription: registration.title,
    seasonId: registration.seasonId,
    status: request.status,
    forTeam: request.forTeam,
    fullName: fullNameOf(request.userData ?? {}),
    birthdate: request.userData?.birthdate,
    received: request.createdAt,
    data: request,
  };
}
