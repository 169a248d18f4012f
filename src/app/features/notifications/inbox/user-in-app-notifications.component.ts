/*
 * Shows one inbox list and lets its reader mark everything as read, delete single entries or open
 * one in a dialog. The kind of list comes from the route's data and decides the title, the
 * broadcasts and what is loaded. The requests go through the Inbox service provided here, so each
 * instance of the page has its own. The constructor prepares the page and starts the first load;
 * later changes come from the row and list actions.
 */
import { Component, DestroyRef, inject, Injector } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppService } from '@core/services/app.service';
import { usePage } from '@layout/use-page';
import { openDialog } from '@shared/dialogs/open-dialog';
import { EndOfListDirective } from '@shared/feedback/end-of-list.directive';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { SvgIconComponent } from '@shared/images/svg-icon.component';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { TimeAgoPipe } from '@shared/text/time-ago.pipe';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import type { RowAction } from '@shared/zaldek-table/cells/row-menu.component';
import type { InboxItem } from './inbox-item';
import { Inbox } from './inbox.service';
import type { InboxType } from './inbox.service';
import { NotificationInfoDialogComponent } from './notification-info-dialog.component';
import { provideNotificationKinds } from './notification-kinds.service';

/** The signed-in person's notifications or tasks, whichever user the URL names. */
@Component({
  selector: 'app-user-in-app-notifications',
  imports: [
    CapitalPipe,
    EndOfListDirective,
    LazyLoadImageDirective,
    LoadFailedComponent,
    MatButton,
    RowMenuComponent,
    SpinnerComponent,
    SvgIconComponent,
    TimeAgoPipe,
    TranslatePipe,
  ],
  templateUrl: './user-in-app-notifications.component.html',
  styleUrl: './user-in-app-notifications.component.scss',
  providers: [Inbox, provideNotificationKinds()],
})
export default class UserInAppNotificationsComponent {
  private readonly injector = inject(Injector);
  protected readonly inbox = inject(Inbox);
  /**
   * Taken from the route snapshot, so it stays fixed for the life of the instance. The constructor
   * relies on it being set already, which holds because field initialisers run first.
   */
  protected readonly type: InboxType = inject(ActivatedRoute).snapshot.data['type'];

  protected readonly listActions: RowAction[] = [
    {
      text: 'global.in_app_notifications.mark_all_as_read',
      icon: 'fas fa-check-double',
      run: () => this.inbox.markAllAsRead(),
    },
  ];

  constructor() {
    usePage({ layout: 'page', title: `global.common.${this.type}` });
    const appService = inject(AppService);
    appService.broadcast('reload-notification-number');
    // A page of any other type opens without this broadcast.
    if (this.type === 'notifications') appService.broadcast('read-notifications', {});
    void this.inbox.loadPage(this.type);
    // Repeated on leaving, since entries may have been read or deleted while the page was open and
    // the number shown elsewhere may have changed.
    inject(DestroyRef).onDestroy(() => appService.broadcast('reload-notification-number'));
  }

  protected actionsOf(item: InboxItem): RowAction[] {
    return [
      {
        text: 'global.button.remove',
        icon: 'far fa-trash-can',
        danger: true,
        // The closure keeps the item, so the menu can run the action without knowing its row.
        run: () => this.inbox.deleteNotification(item),
      },
    ];
  }

  /**
   * Waits until the dialog closes. Only a truthy result follows the item; closing without one
   * changes nothing here.
   */
  protected async showWhole(item: InboxItem): Promise<void> {
    if (await openDialog<boolean>(this.injector, NotificationInfoDialogComponent, item)) this.inbox.follow(item);
  }
}
