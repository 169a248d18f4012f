import { outcomeAt } from '@core/requests/api-error';

/** A message that may have gone out must not be sent again before somebody has looked at the list of sent ones. */
export const sendErrors = {
  default: 'module.shared.dialog.info.error-notification-delivery',
  unanswered: outcomeAt('/admin/edit/notifications'),
};
