import { inject, Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { environment } from '@environments/environment';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { DeviceStorage, StorageKey } from '@core/services/device-storage.service';
import { Phone } from '@core/services/phone.service';
import { sendNow, Rest } from './rest';

/** Registers the device for a club's push notifications, and opens the page of a tapped notification. */
@Injectable({ providedIn: 'root' })
export class PushMessagingService {
  private readonly rest = inject(Rest);
  private readonly phone = inject(Phone);
  private readonly appService = inject(AppService);
  private readonly storage = inject(DeviceStorage);
  private readonly clubsService = inject(ClubsService);

  /** The clubs for which this session has registered the device. */
  private readonly clubs = new Set<Id>();
  private listener?: Subscription;
  private token?: string;

  /** Registers every push token of the device for the club, then asks for permission to show notifications. */
  async getToken(club: Id): Promise<void> {
    this.clubs.add(club);
    if (this.token) void sendNow(this.setPushToken(this.token, club));
    this.listener ??= this.phone.pushTokens().subscribe((token) => {
      this.token = token;
      for (const id of this.clubs) void sendNow(this.setPushToken(token, id));
    });
    await this.phone.askForNotifications();
  }

  /** Called at sign-out. Sending the token without a session unregisters the device. Resolves when that is done. */
  async deleteToken(club: Id): Promise<void> {
    this.listener?.unsubscribe();
    this.listener = this.token = undefined;
    this.clubs.clear();
    const token = await this.phone.pushToken();
    if (token) await sendNow(this.setPushToken(token, club));
  }

  onNotifications(): void {
    this.phone.pushMessages().subscribe(({ tapped, redirection, clubId }) => {
      if (!tapped || !redirection) return;
      const id = clubId || this.clubsService.getClubId();
      if (id === '-1') return this.appService.broadcast('navigate', { url: [redirection] });
      if (!environment.isClub) this.storage.setText(StorageKey.clubId, id);
      this.appService.broadcast('setClubId', { id, url: redirection });
    });
  }

  setPushToken(deviceToken: string, clubId: Id): Observable<unknown> {
    return this.rest.raw.post('/users/device_tokens', { deviceToken, clubId });
  }
}
