import { signal } from '@angular/core';
import type { InAppNotificationRecord } from '@core/records';
import type { NotificationInfo } from './notification-kinds.service';

export type InboxItem = ReturnType<typeof inboxItem>;

/**
 * Fills a text's placeholders. A missing value, such as the score of a coming game, leaves a gap. At the start it takes
 * its dash along.
 */
function filled(text: string, values: NotificationInfo['parameters']): string {
  return text
    .replace(/^\{\{(\w+)\}\} - /, (start, name: string) => (values[name] ? start : ''))
    .replace(/\{\{\s*(\w+)\s*\}\}/g, (_, name: string) => String(values[name] ?? ''))
    .trim();
}

/** `textOf` returns a catalogue text with its placeholders still in place. */
export function inboxItem(
  entry: InAppNotificationRecord,
  info: NotificationInfo | null,
  textOf: (key: string) => string,
) {
  const { id, notificationType, schemaType, date, url } = entry.notification;
  const isTask = notificationType === 'TSK';
  const parameters = info?.parameters ?? {};
  const text = (group: string) =>
    info ? filled(textOf(`global.in_app_notifications.${group}.${notificationType}.${schemaType}`), parameters) : '';
  const title = text('titles') || textOf(isTask ? 'global.common.tasks' : 'global.common.notifications');
  // Without any value only the words between the placeholders would remain.
  const description = Object.keys(parameters).length ? text('descriptions') : '';
  const message = String(parameters['messageDescription'] ?? '');
  const link = info?.url ?? url;
  return {
    id,
    date,
    isTask,
    schemaType,
    icon: info?.icon ?? '',
    isSVG: !!info?.isSVG,
    title,
    description,
    /** Only messages have a title of their own, so the others are told apart by their descriptions. */
    name: message || !description ? title : `${title}, ${description}`,
    isLong: message.length > 300,
    link,
    /** A notification without a link can be marked as read, once. */
    canFollow: !!link || !(isTask || entry.interacted),
    isPending: isTask ? !entry.done : !entry.read,
    interacted: signal(isTask || entry.interacted),
  };
}
