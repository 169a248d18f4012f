import { inject, Injectable } from '@angular/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { Message } from '@core/requests/api-error';
import type { ClubRecord } from '@core/records';
import { EventStream } from '@core/services/event-stream';

/** Events between the screens that handle role requests. */
export interface ClubEditEvents {
  /** A role request was processed. The message is a translation key or plain text. */
  submit: { error: boolean; message: string };
  refresh: '';
  error: { error: boolean; message: Message };
}

/**
 * The club that an editing screen works on, which need not be the current one. Each area whose routes provide this
 * service has its own.
 */
@Injectable()
export class ClubEditService extends EventStream<ClubEditEvents> {
  private readonly apiClubsService = inject(ApiClubsService);

  /** The platform stores `name` as the club's public name, and expects it with every change. */
  updateClub(present: ClubRecord, changes: Partial<ClubRecord>): Promise<ClubRecord> {
    return this.apiClubsService.updateClub({ name: publicNameOf(present), ...changes }, present.id);
  }
}

export const publicNameOf = ({ editableName, name, febName }: ClubRecord): string =>
  editableName || name || febName || '';
