/*
 * Loads notifications or tasks in pages of ten, turns each entry into a row, and carries out
 * reading, deleting and following. `loadPage` fetches at the offset `skip`, and `append` looks up
 * the details before the rows join `items`. Deletions run in a queue that the next page waits for,
 * because they move the offset. Rows change at once for a deletion, but only after the server's
 * answer when all are marked as read.
 */
import { DOCUMENT, inject, Injectable, Injector, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiMessagesService } from '@communications/api-messages.service';
import { sendNow } from '@communications/rest';
import { insideClubSite } from '@core/addresses';
import type { InAppNotificationRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { attempt } from '@shared/feedback/attempt';
import { tell } from '@shared/feedback/tell';
import { inboxItem } from './inbox-item';
import type { InboxItem } from './inbox-item';
import { NotificationKinds } from './notification-kinds.service';

export type InboxType = 'notifications' | 'tasks';

const limit = 10;

/** Holds the signed-in person's notifications or tasks, a page at a time, and the actions on them. */
@Injectable()
export class Inbox {
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);
  private readonly kinds = inject(NotificationKinds);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  /**
   * Counts the entries fetched so far, less the deleted ones, and is the offset of the next page.
   */
  private skip = 0;
  /** A page is asked for only after the deletions before it, which shift the offset. */
  private deleting: Promise<unknown> = Promise.resolve();

  readonly items = signal<InboxItem[]>([]);
  readonly state = signal<'loading' | 'failed' | 'more' | 'complete'>('more');

  async loadPage(type: InboxType): Promise<void> {
    // A second call during a load would fetch the same offset twice.
    if (this.state() === 'loading') return;
    this.state.set('loading');
    try {
      await this.deleting;
      const { entries, total, unread } = await this.fetchPage(type);
      // Uses the offset from before this page: with 23 entries, offsets 0 and 10 leave more to
      // load, and 20 + 10 reaches the end. An empty page also ends the list, whatever the total
      // says.
      const isLast = this.skip + limit >= total || !entries.length;
      // Counts all the fetched entries, including those that `append` drops as already listed,
      // because the server counts them too.
      this.skip += entries.length;
      await this.append(entries);
      this.state.set(isLast ? 'complete' : 'more');
      // The rows keep their unread look, so a failed mark only leaves the badge as it was.
      if (unread > 0) this.markRead().catch(() => undefined);
    } catch {
      this.state.set('failed');
    }
  }

  async markAllAsRead(): Promise<void> {
    if (!(await attempt(this.injector, this.markRead()))) return;
    this.items.update((items) => items.map((item) => ({ ...item, isPending: false })));
  }

  /** Removes the row at once, and puts it back if the platform refuses. */
  deleteNotification(item: InboxItem): void {
    const index = this.items().indexOf(item);
    // Rows are compared by identity, so a second click on a row that has already gone does
    // nothing.
    if (index < 0) return;
    this.items.update((items) => items.filter((other) => other !== item));
    // Each deletion waits for the one before. A success shortens the server's list by one: after
    // 20 fetched entries the next page starts at 19, or one entry would be missed.
    this.deleting = this.deleting.then(async () => {
      if (await attempt(this.injector, this.apiMessagesService.deleteInAppNotification(item.id))) this.skip--;
      else this.items.update((items) => items.toSpliced(index, 0, item));
    });
  }

  follow(item: InboxItem): void {
    if (!item.interacted()) {
      // Set before the request, so following the row again doesn't report it twice.
      item.interacted.set(true);
      void sendNow(this.apiMessagesService.markInAppNotificationsAsInteracted({ notificationId: item.id }));
    }
    const { origin } = this.document.location;
    // The origin serves as base, so a relative link such as "/news/5" is valid too.
    if (!item.link || !URL.canParse(item.link, origin)) {
      void tell(this.injector, 'module.user.has_read');
      return;
    }
    const url = new URL(item.link, origin);
    // In the phone application the page's origin is not the club's.
    if (url.origin === origin || insideClubSite(url.href, this.clubsService.getClubData()?.clubUrl) !== url.href) {
      // The path starts with a slash, so the part at index 1 is its first segment: "/es/news/5"
      // gives "es".
      if (item.schemaType === 'PUB') this.appService.broadcast('changeForceLanguage', url.pathname.split('/')[1]);
      void this.router.navigateByUrl(url.pathname + url.search + url.hash);
    } else if (/^https?:$/.test(url.protocol)) {
      // Only web addresses leave the application this way. A link with another scheme, such as
      // `mailto:`, does nothing.
      this.document.location.assign(url);
    }
  }

  private async fetchPage(type: InboxType) {
    const api = this.apiMessagesService;
    // One request serves both lists, with the unwanted one switched off and its limit and offset
    // at 0. Tasks report 0 unread, so opening them never marks the notifications as read.
    if (type === 'tasks') {
      const page = await firstValueFrom(api.getInAppNotifications(false, 0, 0, true, limit, this.skip));
      return { entries: page.tasks ?? [], total: page.tasksTotal, unread: 0 };
    }
    const page = await firstValueFrom(api.getInAppNotifications(true, limit, this.skip, false, 0, 0));
    return { entries: page.notifications ?? [], total: page.notificationsTotal, unread: page.unread };
  }

  private async append(entries: readonly InAppNotificationRecord[]): Promise<void> {
    // An entry that arrived since the last page pushes an already listed one into this page.
    const fresh = entries.filter(({ notification }) => !this.items().some(({ id }) => id === notification.id));
    const page: InboxItem[] = [];
    for (const entry of fresh) {
      // The lookups run one after another, which keeps the order of the entries. The rows appear
      // together once the last one is done.
      const info = await this.kinds.getNotificationInfo(entry.notification);
      page.push(inboxItem(entry, info, (key) => String(this.translate.instant(key))));
    }
    this.items.update((items) => [...items, ...page]);
  }

  private async markRead(): Promise<void> {
    await firstValueFrom(this.apiMessagesService.markInAppNotificationsAsRead());
    // Sent only after the server has confirmed, so listeners don't react to a mark that failed.
    this.appService.broadcast('read-notifications', {});
  }
}
