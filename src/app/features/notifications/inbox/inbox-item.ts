import { signal } from '@angular/core';
import type { InAppNotificationRecord } from '@core/records';
import type { NotificationInfo } from './notification-kinds.service';

export type InboxItem = ReturnType<typeof inboxItem>;

/** Fills a text's placeholders. A missing value, such as the score of a coming game, leaves a gap. */
function filled(text: string, values: NotificationInfo['parameters']): string {
  return text.replace(/\{\{\s*(\w+)\s*\}\}/g, (_, name: string) => String(values[name] ?? '')).trim();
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
  return {
    id,
    date,
    isTask,
    schemaType,
    icon: info?.icon ?? '',
    isSVG: !!info?.isSVG,
    title: text('titles') || textOf(isTask ? 'global.common.tasks' : 'global.common.notifications'),
    // Without any value only the words between the placeholders would remain.
    description: Object.keys(parameters).length ? text('descriptions') : '',
    isLong: String(parameters['messageDescription'] ?? '').length > 300,
    link: info?.url ?? url,
    isPending: isTask ? !entry.done : !entry.read,
    interacted: signal(isTask || entry.interacted),
  };
}
