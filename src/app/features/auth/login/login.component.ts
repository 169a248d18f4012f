import { isPlatformBrowser } from '@angular/common';
import { Component, computed, inject, PLATFORM_ID } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { NavigationStart, Router } from '@angular/router';
import { environment } from '@environments/environment';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAuthService } from '@communications/api-auth.service';
import type { SignInFailure } from '@communications/api-auth.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { PushMessagingService } from '@communications/push-messaging.service';
import { encrypData } from '@core/encryp-data';
import { AppClubConfig } from '@core/start/app-init.service';
import type { Id, Me } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import type { SignInGate } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DeviceStorage, StorageKey } from '@core/services/device-storage.service';
import { ImagesService } from '@core/services/images.service';
import { PageAddress } from '@core/services/page-address.service';
import { Phone } from '@core/services/phone.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { SessionExpiry } from '@core/services/session-expiry.service';
import { Refusal } from '@layout/guards/refusal.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { requiredText } from '@shared/forms/controls';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { submission } from '@shared/forms/submission';
import { FormFields } from '@shared/forms/form-fields';
import { useAuthBars } from '../auth-bars';
import { useClubEntry } from '../club-entry';
import { StartFailedComponent } from '../start-failed.component';

/**
 * Signs in and enters a club: the build's own in a single-club build, otherwise the one where the user has a role.
 * A user with roles in several clubs selects one.
 */
@Component({
  selector: 'app-login',
  imports: [AlertsComponent, BusyLabelComponent, FormFields, LazyLoadImageDirective, MatButton, StartFailedComponent],
  templateUrl: './login.component.html',
  styleUrls: ['../auth-page.scss', './login.component.scss'],
})
export default class LoginComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly pushMessagingService = inject(PushMessagingService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly globalVars = inject(GlobalVars);
  private readonly storage = inject(DeviceStorage);
  private readonly pageAddress = inject(PageAddress);
  private readonly phone = inject(Phone);
  private readonly refusal = inject(Refusal);
  protected readonly sessionExpiry = inject(SessionExpiry);

  protected readonly isClub = environment.isClub;
  /** The club that a single-club build serves. */
  private readonly ownClub = String(inject(AppClubConfig).clubId ?? this.clubsService.getClubId());

  protected readonly logoLogin = computed(() =>
    this.isClub ? this.imagesService.getCustomClubImage(this.ownClub) : 'assets/img/zaldek-text-icon.svg',
  );
  protected readonly clubBackground = computed(() =>
    this.isClub
      ? this.imagesService.getUrlImagesFromClub(this.ownClub).background
      : 'assets/img/basket-ball-bg-desktop.jpg',
  );
  /** In a multi-club app the next page lists the clubs that accept new members. */
  protected readonly offersAccount = computed(
    () => (environment.app && !this.isClub) || !!this.clubsService.getClubData()?.clubConfig?.registrationPermission,
  );

  protected readonly loginForm = new FormGroup({
    username: requiredText(),
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  protected readonly sending = submission(this.loginForm, { isChanged: () => false });
  protected readonly clubEntry = useClubEntry();
  /** Set when another navigation has happened meanwhile, for example from a push notification. */
  private cancelRedirectHome = false;

  constructor() {
    this.appService.setIsPageHome(false);
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => (this.cancelRedirectHome ||= event instanceof NavigationStart));
    useAuthBars({ layout: 'userVertical', bgClass: 'transparent', backLink: false });
    inject(SeoNamesService).setTitle('Login');
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return;
    if (environment.app) void this.initializeApp();
    else if (environment.production && !this.isClub) void this.clubCustomUrl();
  }

  protected async onLogin(): Promise<void> {
    if (this.clubEntry.isUnderWay()) return;
    await this.sending.run(async () => {
      try {
        this.enterClubOf(await this.signIn());
      } catch (failure) {
        this.onFailure(failure as SignInFailure | SignInGate);
      }
    });
  }

  protected navigateToSelectClub(): void {
    if (this.isClub) this.enterClub(this.ownClub);
    else void this.globalVars.navigate('/auth/select-club');
  }

  protected navigateToSelectClubcreateAccount(): void {
    this.openForClub('/auth/user-registration', 'create');
  }

  protected navigateToSelectClubRecovery(): void {
    this.openForClub('/auth/pass-recovery', 'recovery');
  }

  /** Sign-up and password recovery need a club. The list that people choose from lacks those that have only a website. */
  private openForClub(address: string, type: string): void {
    if (this.isClub || !this.isForAnyClub()) void this.globalVars.navigate(address);
    else void this.globalVars.navigate('/auth/select-club', { queryParams: { type } });
  }

  private isForAnyClub(): boolean {
    return this.clubsService.getClubId() === '-1' || (environment.app && !this.isClub);
  }

  private async signIn(): Promise<Me> {
    const { username, password } = this.loginForm.getRawValue();
    return this.apiAuthService.login({
      ...(!this.isForAnyClub() && { clubId: this.clubsService.getClubId() }),
      credentials: { username, password: encrypData(password) },
    });
  }

  private enterClubOf(me: Me): void {
    // The page was asked for by whoever was signed in before.
    const page = this.authService.hasNewUser ? undefined : this.refusal.requestedPage();
    if (this.isClub) return this.clubEntry.enter(this.ownClub, page);
    // On a host of no club, only the user's roles tell whose page it is.
    if (!this.clubsService.getClubData()) return this.clubEntry.enterOwn(me, page);
    const mayStay = this.authService.isClubUser() || this.authService.isSuperAdmin();
    // The page belongs to the club that is open.
    if (page && mayStay) return this.clubEntry.enter(this.clubsService.getClubId(), page);
    this.clubEntry.enterOwn(me);
  }

  private onFailure(failure: SignInFailure | SignInGate): void {
    // The user is signed in and is being taken to a page that must come first.
    if (typeof failure === 'string') return;
    const isRefused = failure.status === 'UNAUTHORIZED' || failure.status === 'INTERNAL';
    this.sending.error.set(isRefused ? 'module.auth.incorrect_login_data' : 'module.club_settings.general_save_error');
  }

  /** In the mobile app, a user who already has a session skips this page. */
  private async initializeApp(): Promise<void> {
    await this.phone.ready();
    this.phone.resetStatusBar();
    this.phone.hideSplash();
    if (!this.authService.isLoggedIn() || this.cancelRedirectHome) return;
    const clubId = this.isClub ? this.ownClub : this.storage.getText(StorageKey.clubId);
    if (clubId) this.enterClub(clubId);
    else void this.globalVars.navigate('/auth/select-club');
  }

  private enterClub(clubId: Id): void {
    void this.pushMessagingService.getToken(clubId);
    this.clubEntry.enter(clubId);
  }

  /** On a club's own domain the user signs in to that club, whichever club was visited before. */
  private async clubCustomUrl(): Promise<void> {
    await this.apiClubsService.getClubByUrl(this.pageAddress.origin).catch(() => undefined);
  }
}
