import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { environment } from '@environments/environment';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { DeviceStorage, StorageKey } from '@core/services/device-storage.service';
import { Phone } from '@core/services/phone.service';
import { sendNow, Rest } from './rest';

/** Tells the platform which device wants a club's notifications, and opens the page of a tapped one. */
@Injectable({ providedIn: 'root' })
export class PushMessagingService {
  private readonly rest = inject(Rest);
  private readonly phone = inject(Phone);
  private readonly appService = inject(AppService);
  private readonly storage = inject(DeviceStorage);

  /** Registers every token that the phone delivers for the club, then asks leave to show notifications. */
  async getToken(club: Id): Promise<void> {
    this.phone.pushTokens().subscribe((token) => void sendNow(this.setPushToken(token, club)));
    await this.phone.askForNotifications();
  }

  /** At sign-out: the same request, by then without a session, frees the device. */
  async deleteToken(club: Id): Promise<void> {
    const token = await this.phone.pushToken();
    if (token) void sendNow(this.setPushToken(token, club));
  }

  onNotifications(): void {
    this.phone.pushMessages().subscribe(({ tapped, redirection, clubId }) => {
      if (!tapped || !redirection || !clubId) return;
      if (!environment.isClub) this.storage.setText(StorageKey.clubId, clubId);
      this.appService.broadcast('setClubId', { id: clubId, url: redirection });
    });
  }

  setPushToken(deviceToken: string, clubId: Id): Observable<unknown> {
    return this.rest.raw.post('/users/device_tokens', { deviceToken, clubId });
  }
}
