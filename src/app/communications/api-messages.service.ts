import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type {
  ClubMessage,
  Id,
  InAppNotificationRecord,
  Json,
  NotificationPreference,
  SentNotification,
} from '@core/records';
import { ApiClient, at, query } from './rest';

export type Channel = 'email' | 'push';

export type NewClubMessage = Omit<ClubMessage, 'id' | 'createdAt' | 'status'>;

/** Ids of the people whom each channel reaches. */
export interface NotificationRecipients {
  userMail: Id[];
  userPush: Id[];
}

export interface NotificationAudience {
  teams: Id[];
  roles: string[];
  channel: Channel[];
  force: boolean;
}

/** A message to teams and roles. */
export interface ClubNotification extends NotificationAudience {
  link?: string;
  linkText?: string;
  email?: { subject: string; body: string };
  push?: { title: string; body: string };
}

export interface InAppNotifications {
  /** The numbers of unread notifications and open tasks across all pages. */
  unread: number;
  undone: number;
  notifications: InAppNotificationRecord[];
  tasks: InAppNotificationRecord[];
  notificationsTotal: number;
  tasksTotal: number;
}

const channelOrder: Channel[] = ['email', 'push'];

/** Messages to the club, from the club to its people, and the notifications inside the application. */
@Injectable({ providedIn: 'root' })
export class ApiMessagesService extends ApiClient {
  sendMessageToClub(message: NewClubMessage): Observable<Json> {
    return this.rest.post(at`/clubs/${this.club}/club_messages/`, message);
  }

  /** "PENDING" returns only unread messages. */
  getMessagesAll(active: 'ALL' | 'PENDING' = 'ALL'): Observable<ClubMessage[]> {
    return this.rest.get(at`/clubs/${this.club}/club_messages${query({ active })}`);
  }

  getMessageInfo(message: Id): Observable<ClubMessage> {
    return this.rest.get(at`/clubs/${this.club}/club_messages/${message}`);
  }

  setMessageRead(message: Id): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/club_messages/${message}`, { status: true });
  }

  getInAppNotifications(
    loadNotifications: boolean,
    limitNotifications: number,
    skipNotifications: number,
    loadTasks: boolean,
    limitTasks: number,
    skipTasks: number,
  ): Observable<InAppNotifications> {
    const filter = query({
      loadNotifications,
      limitNotifications,
      skipNotifications,
      loadTasks,
      limitTasks,
      skipTasks,
    });
    return this.rest.get(at`/clubs/${this.club}/in_app_notifications${filter}`);
  }

  markInAppNotificationsAsRead(): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/in_app_notifications/read`, { state: true });
  }

  markInAppNotificationsAsInteracted(interaction: { notificationId: Id }): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/in_app_notifications/interact`, interaction);
  }

  deleteInAppNotification(notification: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/in_app_notifications/${notification}`);
  }

  /** Returns the notification types that the user has disabled. */
  getUserNotifications(user: Id, clubId: Id): Observable<NotificationPreference[]> {
    return this.rest.get(at`/clubs/${clubId}/users/${user}/notifications`);
  }

  setUserNotifications(user: Id, settings: NotificationPreference[], clubId: Id): Observable<Json> {
    return this.rest.set(at`/clubs/${clubId}/users/${user}/notifications`, settings);
  }

  sendNotification(notification: ClubNotification): Observable<NotificationRecipients> {
    return this.rest.post(at`/clubs/${this.club}/messages`, notification);
  }

  /** Returns the recipients of a message to teams and roles. Without texts, the platform sends nothing. */
  getNotificationRecipients(audience: NotificationAudience): Observable<NotificationRecipients> {
    return this.rest.search(at`/clubs/${this.club}/messages`, audience);
  }

  /** `force` also notifies users who have disabled these messages. */
  sendUserNotification(
    userIds: Id[],
    message: Record<'link' | 'linkText' | 'subject' | 'body', string>,
    channels: Partial<Record<Channel, boolean>>,
    force: boolean,
  ): Observable<Json> {
    const { link, linkText, subject, body } = message;
    return this.rest.post(at`/clubs/${this.club}/messages/advanced`, {
      link,
      linkText,
      channel: channelOrder.filter((name) => channels[name]),
      userIds,
      force,
      ...(channels.email && { email: { subject, body } }),
      ...(channels.push && { push: { title: subject, body } }),
    });
  }

  /** Returns the recipients of a message. The body has no texts, so the platform sends nothing. */
  getUserCountNotification(userIds: Id[], channels: Channel[], force?: unknown): Observable<NotificationRecipients> {
    const body = { channel: channels, userIds, force: force === true };
    return this.rest.search(at`/clubs/${this.club}/messages/advanced`, body);
  }

  notify(clubId: Id, notification: Record<'title' | 'description' | 'link', string>): Observable<Json> {
    return this.rest.post(at`/clubs/${clubId}/pushNotification`, notification);
  }

  getNotificationsSend(sender?: Id): Observable<SentNotification[]> {
    return this.rest.get(at`/clubs/${this.club}/messagesSended${query({ sender: sender || undefined })}`);
  }

  /** Returns the message as a one-element list. */
  getNotificationSend(message: Id): Observable<SentNotification[]> {
    return this.rest.get(at`/clubs/${this.club}/messagesSended${query({ id: message })}`);
  }
}
