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
 * The club that an editing screen works on, which need not be the current one. Each route module that provides this
 * service has its own.
 */
@Injectable()
export class ClubEditService extends EventStream<ClubEditEvents> {
  private readonly apiClubsService = inject(ApiClubsService);

  /** What `updateClub` saves. */
  club: Partial<ClubRecord> = {};
  /** The club as it was when the screen opened. */
  clubRaw: ClubRecord | null = null;

  setClub(club: ClubRecord): void {
    this.clubRaw = club;
  }

  getContact(): Partial<ClubRecord['contact']> {
    return this.clubRaw?.contact ?? {};
  }

  /** Keeps a reference, not a copy, so later changes to the object are saved too. */
  saveClubSettings(club: Partial<ClubRecord>): void {
    this.club = club;
  }

  saveContact(contact: ClubRecord['contact']): void {
    this.club.contact = contact;
  }

  /** The platform stores `name` as the club's public name, so only a form that edits that name sends it. */
  updateClub(club: Partial<ClubRecord> = this.club): Promise<ClubRecord> {
    if (!Object.keys(club).length) return Promise.reject(new Error('There is nothing to save'));
    return this.apiClubsService.updateClub(club, club.id);
  }
}
