import { computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiMessagesService } from '@communications/api-messages.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { adminMenu } from './admin-menu';
import type { NavigationItem, NavigationModel } from './navigation-item';

/** The admin menu for this user in this club, with its badges. Create it in an injection context. */
export class AdminNavigationModel implements NavigationModel {
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiMessagesService = inject(ApiMessagesService);

  private readonly waiting = signal<Record<string, number>>({});
  private readonly entries = computed<NavigationItem[]>(() => {
    const children = this.completeModel(adminMenu).map((entry) => this.withBadge(entry));
    return [{ id: 'clubAdmin', title: this.title(), type: 'group', children }];
  });
  private turn = 0;

  constructor() {
    this.setModel();
  }

  get model(): NavigationItem[] {
    return this.entries();
  }

  /** The entries follow the club and the user by themselves, but what waits is counted anew. */
  setModel(): void {
    void this.countWaiting();
  }

  /** Removes the entries that the user's roles, the club type or its modules rule out, and any sections left empty. */
  completeModel(entries: readonly NavigationItem[]): NavigationItem[] {
    return entries
      .filter(
        ({ module, roles, clubType }) =>
          (!module || this.clubsService.hasActiveModule(module)) &&
          (!roles || this.authService.hasSomeRole(roles)) &&
          (!clubType || this.clubsService.isType(clubType)),
      )
      .map((entry) => (entry.children ? { ...entry, children: this.completeModel(entry.children) } : entry))
      .filter(({ children }) => children?.length !== 0);
  }

  private title(): string {
    if (this.authService.isClubAdministrator()) return 'global.navigation.administration';
    if (this.authService.isClubEditor()) return 'global.navigation.editor';
    return this.authService.isAccounting() ? 'global.navigation.accounting' : '';
  }

  private withBadge(entry: NavigationItem): NavigationItem {
    const title = this.waiting()[entry.id];
    return title ? { ...entry, badge: { title, bg: 'var(--bad)', fg: '#fff' } } : entry;
  }

  /** Loads the badge counts. The menu does not wait for them and is unchanged if the requests fail. */
  private async countWaiting(): Promise<void> {
    const turn = ++this.turn;
    const isAdministrator = this.authService.isClubAdministrator();
    const hasRequests = this.clubsService.hasActiveModule(['accounting', 'inscriptions']);
    if (!hasRequests || !(isAdministrator || this.authService.isAccounting())) return this.waiting.set({});
    const answer = await Promise.all([
      firstValueFrom(this.apiInscriptionsService.getInscriptionRequestCount()),
      isAdministrator ? firstValueFrom(this.apiMessagesService.getMessagesAll('PENDING')) : [],
    ]).catch(() => null);
    if (turn !== this.turn) return;
    const [requests, messages] = answer ?? [0, []];
    this.waiting.set({ registrations: Number(requests) || 0, messages: messages.length });
  }
}
