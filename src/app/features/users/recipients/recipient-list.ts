/*
 * Builds the rows and the table settings for lists of chosen users. The rows come from a resource
 * that needs an injection context, and the settings from a plain function that can be called
 * anywhere.
 */
import { inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map, of } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf } from '@core/people';
import type { Id, UserRecord } from '@core/records';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';

/** Loads a row for each of these users. Without ids nothing is sent, since the server would answer with everybody. */
export function recipientRows<Added extends object>(ids: readonly Id[], added: (user: UserRecord) => Added) {
  const apiUsersService = inject(ApiUsersService);
  // There are no params, so later changes to the ids do not trigger a load. In each row the added
  // fields are spread last and therefore win over the user's own fields and the email.
  return rxResource({
    stream: () =>
      (ids.length ? apiUsersService.getClubUsersById([...ids]) : of([])).pipe(
        map((users) => users.map((user) => ({ ...user, email: emailOf(user), ...added(user) }))),
      ),
  });
}

/**
 * Each call builds a new settings object, but the columns array is the caller's own, not a copy.
 */
export const recipientTable = (columns: TableConfigPrototype['columns']): TableConfigPrototype => ({
  title: 'users',
  noDataMessage: 'no_user_found',
  class: 'full-height-zaldek-table',
  paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
  columns,
});
