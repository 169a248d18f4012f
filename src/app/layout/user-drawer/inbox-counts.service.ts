/*
 * Keeps one pair of counts for the whole application and loads it again on a timer and on
 * application events. `count` asks the API, and its answer replaces the signal from which `value`
 * and `badge` are read. A new person or club first resets the pair to zero. On the rendering
 * server the constructor stops early, so the counts stay at zero there.
 */
import { isPlatformBrowser } from '@angular/common';
import { computed, effect, inject, Injectable, Injector, PLATFORM_ID, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { followRecords } from '@core/requests/record-changes';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';

const everyTenMinutes = 10 * 60 * 1000;
const none = { notificationNumber: 0, taskNumber: 0 };

/** Returns the text of a badge, or "" for none. */
export const badgeOf = (count: number): string => (count > 9 ? '9+' : count ? String(count) : '');

/** Counts the signed-in user's unread notifications and open tasks in the current club. */
@Injectable({ providedIn: 'root' })
export class InboxCounts {
  private readonly injector = inject(Injector);
  private readonly authService = inject(AuthService);
  private readonly counts = signal(none);
  /**
   * Number of the newest request. Answers can arrive out of order: if request 2 starts before 1 is
   * answered, the answer to 1 no longer matches and is dropped.
   */
  private latest = 0;

  readonly value = this.counts.asReadonly();
  /** The badge on the user's picture. */
  readonly badge = computed(() => badgeOf(this.value().notificationNumber + this.value().taskNumber));

  constructor() {
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return;
    const appService = inject(AppService);
    const clubsService = inject(ClubsService);
    appService.subscribe('reload-notification-number', () => void this.count());
    // A processed request also ends the task that it gave.
    followRecords(['task', 'message'], () => void this.count());
    // Needs no request: the number is set to zero at once, and the tasks stay as they are.
    appService.subscribe('read-notifications', () =>
      this.counts.update((counts) => ({ ...counts, notificationNumber: 0 })),
    );
    inject(RegistrationsRequestsService).subscribe('update', () => void this.count());
    const person = computed(() => this.authService.getMe()?.id);
    const club = computed(() => clubsService.getClubData()?.id);
    effect((onCleanup) => {
      // Clears the previous person's or club's numbers before the new ones are asked for.
      this.counts.set(none);
      if (!person() || !club()) return;
      void this.count();
      const timer = setInterval(() => void this.count(), everyTenMinutes);
      // Angular calls this before the effect runs again, so the old timer ends before a new one
      // starts.
      onCleanup(() => clearInterval(timer));
    });
  }

  /** Keeps the previous counts if the request fails. */
  private async count(): Promise<void> {
    if (!this.authService.isLoggedIn()) return;
    const request = ++this.latest;
    const { ApiMessagesService } = await import('@communications/api-messages.service');
    const response = this.injector.get(ApiMessagesService).getInAppNotifications(true, 0, 0, true, 0, 0);
    const counted = await firstValueFrom(response).catch(() => null);
    if (counted && request === this.latest) {
      this.counts.set({ notificationNumber: counted.unread, taskNumber: counted.undone });
    }
  }
}
