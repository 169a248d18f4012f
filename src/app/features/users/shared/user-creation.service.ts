import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { isUnanswered } from '@core/requests/api-error';
import { Base64Text } from '@core/base64-text';
import { emailOf } from '@core/people';
import type { Id, UserRecord } from '@core/records';
import { onClubChange } from '@core/services/club-scope.service';

/** The new user, or the platform's reason for refusing them. */
export type CreationOutcome = { user: UserRecord } | { user?: undefined; refusal?: string };

/**
 * Creates one user. If the response gets lost, the platform refuses the next try because the user exists by then, so
 * that try first looks for them.
 */
@Injectable({ providedIn: 'root' })
export class UserCreation {
  private readonly apiUsersService = inject(ApiUsersService);
  /** The requests that may have created somebody although no response has come. */
  private readonly unanswered = new Set<string>();

  constructor() {
    onClubChange(() => this.unanswered.clear());
  }

  /** Takes the text of `UserImportCsv.encodeUser` for a user or a member. */
  async create(
    csv: string,
    consents: { clubNotificationsResponsibleAll: boolean; dataPrivacyAll: boolean },
    role = '',
    team: Id = '-1',
  ): Promise<CreationOutcome> {
    const request = [csv, role, team].join();
    const isRepeated = this.unanswered.has(request);
    let user = isRepeated ? await this.find(csv) : undefined;
    let refusal: string | undefined;
    this.unanswered.add(request);
    if (!user) {
      try {
        const answer = await firstValueFrom(this.apiUsersService.importUsers(csv, role, team, consents));
        user = answer.usersCorrect?.at(0);
        refusal = answer.failed?.at(0)?.error;
      } catch (error) {
        if (!isRepeated && !isUnanswered(error)) this.unanswered.delete(request);
        throw error;
      }
    }
    // A repetition may be refused because the first request was still being carried out. The next try finds its user.
    if (user || !isRepeated) this.unanswered.delete(request);
    return user ? { user } : { refusal };
  }

  /** Whoever has just been created has never signed in. Of several namesakes, nobody is chosen. */
  private async find(csv: string): Promise<UserRecord | undefined> {
    const sent = Base64Text.decode(csv).split('\n')[1].split(';').slice(0, 5).join(';').toLowerCase();
    const users = await firstValueFrom(this.apiUsersService.getUsersAndListRoles());
    const [user, ...namesakes] = users.filter((other) => {
      const { firstName, lastName, secondSurname, birthdate, lastLogin } = other;
      const stored = [firstName, lastName, secondSurname, emailOf(other), birthdate].map((value) => value ?? '');
      return !lastLogin && stored.join(';').toLowerCase() === sent;
    });
    return namesakes.length ? undefined : user;
  }
}
