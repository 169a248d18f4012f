/*
 * Offers the inbox and the page of a single message behind the same role check. The id sits on a
 * parent without a component, whose parameter the 'info' child inherits.
 */
import type { Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { MessageInfoComponent } from './message-info.component';
import { MessagesReceivedComponent } from './messages-received.component';

/**
 * Spread into both entries, so that their roles stay equal.
 */
const forAdministrators = { canActivate: [RoleGuard], data: rolesAllowed('SDM', 'ADM') };

/** The routes of the messages that visitors sent to the club. */
export default [
  { path: '', pathMatch: 'full', component: MessagesReceivedComponent, ...forAdministrators },
  {
    path: ':idMessage',
    ...forAdministrators,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'info' },
      { path: 'info', component: MessageInfoComponent },
    ],
  },
] satisfies Routes;
