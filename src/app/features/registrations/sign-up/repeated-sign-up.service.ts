import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { fullNameOf } from '@core/people';
import type { Id } from '@core/records';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { labelled } from '@shared/text/label.pipe';
import { RequestStatus } from '../requests/request-status';
import { RunningSignUp } from './running-sign-up.service';
import type { SignUp } from './sign-up-record';
import { hasAccount } from '../form/tutors';

const countingStates: readonly number[] = [RequestStatus.pending, RequestStatus.awaitsTeam, RequestStatus.accepted];

/** Asks before somebody is signed up a second time, for instance because another parent has done it already. */
@Injectable()
export class RepeatedSignUp {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly injector = inject(Injector);
  private readonly running = inject(RunningSignUp);
  private readonly translate = inject(TranslateService);

  /** The requests besides which the user wants to send another one. */
  private readonly accepted = new Set<Id>();

  /** The platform only lists the requests of people who have an account. */
  async maySend({ person, inscriptions }: SignUp): Promise<boolean> {
    if (!hasAccount(person)) return true;
    // Another try fills the requests of this sign-up again, which adds none.
    const { requests = {} } = this.running.progressOf(person);
    const known = new Set([...this.accepted, ...Object.values(requests).flatMap(({ ids }) => ids)]);
    const found = (await this.requestsOf(person.id!)).filter(
      ({ request, registration }) =>
        inscriptions.includes(registration.id) && countingStates.includes(request.status) && !known.has(request.id),
    );
    if (!found.length) return true;
    const titles = [...new Set(found.map(({ registration }) => registration.title))].join(', ');
    const subject = labelled(fullNameOf(person.userData ?? {}), titles, this.translate.getCurrentLang());
    const agrees = await openConfirmDialog(this.injector, { type: 'register-again', subject });
    if (agrees) found.forEach(({ request }) => this.accepted.add(request.id));
    return agrees;
  }

  /** The question is only a help, so a failure must not keep anybody from signing up. */
  private async requestsOf(user: Id) {
    const found = this.apiInscriptionsService.getAllRequestsOfUser(user);
    const { inscriptions } = await firstValueFrom(found).catch(() => ({ inscriptions: [] }));
    return (inscriptions ?? []).flatMap((registration) =>
      registration.inscriptionRequest.map((request) => ({ request, registration })),
    );
  }
}
