/*
 * Compares the contact data sent with a request against what the club stores, and shows an info
 * alert for people whose email or phone differs. `isFamilyAccount` settles whether the applicant
 * takes part, `linked` pairs sent people with the accounts decided in `ValidationRecord`, and
 * `kept` looks up each pair through `compare`. The request must be loaded before this renders,
 * because the computed values read it without a check.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf } from '@core/people';
import { compactPhone } from '@core/phones';
import type { Tutor, UserRecord } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { whoIs } from '@shared/people/who';
import { hasSentAddress } from '../people/candidates';
import { ClubUsers } from '../people/club-users.service';
import { ValidationRecord } from '../validation-record';

/** Tells which contact data came with a request for people whom the office has linked. They do not change what is stored. */
@Component({
  selector: 'app-kept-contacts',
  imports: [AlertsComponent, TranslatePipe],
  template: `
    @if (kept.hasValue()) {
      @for (person of kept.value(); track person.name) {
        <app-alerts type="info">{{ 'module.registrations.contacts_kept' | translate: person }}</app-alerts>
      }
    }
  `,
})
export class KeptContactsComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);
  private readonly record = inject(ValidationRecord);
  private readonly users = inject(ClubUsers);

  /**
   * A child comes with the address of a parent, which need not be that of the child's account. But if none of the tutors is
   * known to the club as such, an account with another address may belong to a stranger.
   */
  private readonly isFamilyAccount = computed(() => {
    const { record } = this;
    // Without tutors there is no family to speak of, so the applicant's own address is compared.
    if (!record.request()!.tutorData.length) return false;
    const account = this.users.find(record.applicant()?.userId) ?? {};
    const hasKnownTutor = record.tutors().some(({ userId }) => record.isTutor(userId));
    return hasKnownTutor || hasSentAddress(account, record.sentAddresses());
  });
  private readonly linked = computed(() => {
    const { record } = this;
    const { tutorData, userId } = record.request()!;
    const email = record.sentAddresses().find(Boolean);
    // The applicant takes the shape of a tutor but has no `userClub`, so their phone becomes ''
    // and is never reported.
    const applicant: Tutor = { userId: userId ?? undefined, userData: { email } };
    // Both lists must keep the same order, since people are matched by position alone. With the
    // applicant included, index 0 is the applicant and `tutorData[0]` sits at index 1 in both;
    // adding them to one list only would pair each tutor with the wrong account.
    const [people, decided] = this.isFamilyAccount()
      ? [tutorData, record.tutors()]
      : [
          [applicant, ...tutorData],
          [record.applicant(), ...record.tutors()],
        ];
    return people.flatMap(({ userId: known, userData, userClub }, position) => {
      // Somebody who came with a `userId` was a user already and not linked by the office, so they
      // are skipped.
      const user = known ? undefined : this.users.find(decided.at(position)?.userId);
      return user ? [{ user, email: emailOf(userData ?? {}), phone: userClub?.phone1 ?? '' }] : [];
    });
  });
  /**
   * Undefined params keep the resource idle, so nothing is fetched and no alert shows when nobody
   * is linked. `forkJoin` waits for all lookups, and one that fails leaves every alert out.
   */
  protected readonly kept = rxResource({
    params: () => (this.linked().length ? this.linked() : undefined),
    stream: ({ params }) => forkJoin(params.map((sent) => this.compare(sent))).pipe(map((people) => people.flat())),
  });

  private compare({ user, email, phone }: { user: UserRecord; email: string; phone: string }) {
    return this.apiUsersService.getPersonWith(user.username, ['club']).pipe(
      map(([{ userClub }]) => {
        const phones = userClub.map(({ phone1 }) => compactPhone(phone1));
        // An equal value yields false and a missing one yields '', and the filter drops both.
        // Someone with a new phone but the same email is thus listed with the phone alone.
        const others = [
          email.toLowerCase() !== emailOf(user).toLowerCase() && email,
          !phones.includes(compactPhone(phone)) && phone,
        ].filter(Boolean);
        return others.length ? [{ name: whoIs(this.injector, user), contacts: others.join(', ') }] : [];
      }),
    );
  }
}
