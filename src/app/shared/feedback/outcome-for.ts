import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { outcomeAt } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import type { AllowedRole } from '@core/rights';
import { AuthService } from '@core/services/auth.service';

/**
 * The `unanswered` message of an action that people also carry out on the page of one person or request. Whoever may not
 * open the list of all records is led to the page in view, which shows those.
 */
export const outcomeFor = (injector: Injector, list: string, mayOpen: readonly AllowedRole[]): Message =>
  outcomeAt(injector.get(AuthService).hasSomeRole(mayOpen) ? list : injector.get(Router).url);
