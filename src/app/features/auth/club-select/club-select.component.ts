/*
 * Offers a list of clubs, filters it by typed text and enters the one that is chosen. Opening the
 * page first drops the club that was current, both in memory and on the device. The query
 * parameters decide which clubs are loaded and where the user lands afterwards: after a sign-in
 * the ids come from the user, otherwise from the platform. Entering itself is left to the shared
 * club entry, which also reports that the change is under way.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, computed, inject, input, PLATFORM_ID, resource, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { PushMessagingService } from '@communications/push-messaging.service';
import type { ClubRecord, Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DeviceStorage, StorageKey } from '@core/services/device-storage.service';
import { ImagesService } from '@core/services/images.service';
import { Refusal } from '@layout/guards/refusal.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { FormFields } from '@shared/forms/form-fields';
import { useAuthBars } from '../auth-bars';
import { useClubEntry } from '../club-entry';
import { AuthCardComponent } from '../auth-card.component';
import { matchesClub } from './matches-club';

/**
 * The pages that follow the choice. Any other type, or none, finds no entry here and leads to the
 * page that was requested before.
 */
const targets: Record<string, string> = { create: '/auth/user-registration', recovery: '/auth/pass-recovery' };

/** Lets the user choose a club. No club is current while it is shown, and a signed-in user stays signed in. */
@Component({
  selector: 'app-club-select',
  imports: [AuthCardComponent, FormFields, LazyLoadImageDirective, LoadStateComponent, MatIconButton, SpinnerComponent],
  templateUrl: './club-select.component.html',
  styleUrls: ['../auth-page.scss', './club-select.component.scss'],
})
export default class ClubSelectComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly pushMessagingService = inject(PushMessagingService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly imagesService = inject(ImagesService);
  private readonly refusal = inject(Refusal);

  /** What the person is about to do in the club: "create" an account, or the "recovery" of a password. */
  readonly type = input<string>();
  /** Present after a sign-in: only the person's own clubs are offered. */
  readonly fromLogin = input<string>();

  protected readonly clubs = resource({
    // The presence of the parameter counts, not its content, so even an empty "fromLogin" limits
    // the list to the user's own clubs. A change of either input loads the list again.
    params: () => ({ isOwn: this.fromLogin() !== undefined, register: this.type() === 'create' }),
    loader: ({ params: { isOwn, register } }) => this.load(isOwn, register),
  });

  protected readonly clubEntry = useClubEntry();
  /**
   * Remembers which club was pressed, and is null until then.
   */
  protected readonly chosenClub = signal<Id | null>(null);
  protected readonly clubFilter = signal('');
  protected readonly showSearchBox = signal(true);
  /**
   * Kept apart from the typed text, so that hiding the search box can show all clubs again without
   * losing what was typed.
   */
  private readonly appliedFilter = signal('');
  /**
   * Undefined means that there is no list yet, and an empty array that no club matches. Keep the
   * two apart, as they call for different displays.
   */
  protected readonly clubList = computed(() =>
    this.clubs.hasValue() ? this.clubs.value().filter((club) => matchesClub(club, this.appliedFilter())) : undefined,
  );

  constructor() {
    this.appService.broadcast('resetStyles', {});
    useAuthBars({
      title: 'global.title.championship',
      bgClass: 'bg-primary',
      customBackLink: '/auth/login',
      blockProfile: true,
    });
    // The device storage belongs to the browser, so nothing is cleared when the page is rendered
    // on a server. Both services are injected here because inject works only during construction.
    if (isPlatformBrowser(inject(PLATFORM_ID))) this.forgetClub(inject(ClubsService), inject(DeviceStorage));
  }

  protected getClubLogo(id: Id): string {
    return this.imagesService.getClubLogoMediumUrl(id);
  }

  /**
   * Typing sets both signals, which is what makes a kept text effective again after the box was
   * toggled.
   */
  protected applyFilter(text: string): void {
    this.clubFilter.set(text);
    this.appliedFilter.set(text);
  }

  protected clearClubFilter(): void {
    this.applyFilter('');
  }

  /** Clears the filter but keeps the typed text, which applies again when the user continues typing. */
  protected toggleSearchBox(): void {
    // The applied filter is emptied in both directions, so a box that reappears with old text
    // still stands above the full list until the next input.
    this.showSearchBox.update((isShown) => !isShown);
    this.appliedFilter.set('');
  }

  protected navigateToClub(id: Id): void {
    this.chosenClub.set(id);
    // Runs beside the change of club and is not awaited, so a slow answer about push messages does
    // not delay entering.
    void this.pushMessagingService.getToken(id);
    // With "create" the user lands on the registration page. If there is neither a target nor a
    // requested page, the club entry falls back to "/".
    this.clubEntry.enter(id, targets[this.type() ?? ''] ?? this.refusal.requestedPage());
  }

  /**
   * Clears the memory and the stored copies together. If the stored id stayed behind, the device
   * would still name a club while none is current.
   */
  private forgetClub(clubsService: ClubsService, storage: DeviceStorage): void {
    clubsService.resetClubData();
    storage.dropMenus();
    storage.remove(StorageKey.clubId, StorageKey.menuClubId);
    storage.remove('clubId_wordpress', 'wordpress_headers', 'wordpress_apiUrl', 'wordpress_url');
  }

  /** Skips clubs that fail to load, and fails only if all of them do. */
  private async load(isOwn: boolean, register: boolean): Promise<ClubRecord[]> {
    const ids = isOwn
      ? this.authService.getClubIds()
      : await firstValueFrom(this.apiClubsService.getAppActiveClubs(register));
    // Waits for every request and keeps the order of the ids. If the second of three fails, the
    // first and third are returned.
    const answers = await Promise.allSettled(ids.map((id) => this.apiClubsService.getClub(id)));
    const clubs = answers.flatMap((answer) => (answer.status === 'fulfilled' ? [answer.value] : []));
    // An empty list of ids is a valid answer and gives an empty result. Only ids without a single
    // readable club count as a failure, which puts the resource in its error state.
    if (ids.length && !clubs.length) throw new Error('No club could be read');
    return clubs;
  }
}
