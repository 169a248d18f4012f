import { effect, inject, Injector, untracked } from '@angular/core';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { showSuccess } from '@shared/feedback/attempt';

/** Shows, once, the success that an editor leaves in `registrationAlertMessage`. Call it in a list's constructor. */
export function showRegistrationAlerts(): void {
  const injector = inject(Injector);
  const holder = inject(RegistrationsRequestsService);
  effect(() => {
    const message = holder.registrationAlertMessage;
    if (!message) return;
    untracked(() => showSuccess(injector, message));
    holder.registrationAlertMessage = '';
  });
}
