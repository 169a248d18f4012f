import { Component, computed, inject, Injector, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf, yearsBetween } from '@core/dates';
import type { Id, SeasonRecord } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { UserService } from '@core/services/user.service';
import { GlobalVars } from '@globals/globals.variable';
import { injectRecordTab } from '@layout/table-tabs/record-tab';
import { RecordTabBarComponent } from '@layout/table-tabs/record-tab-bar.component';
import { openImageCropperDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { LabelPipe } from '@shared/text/label.pipe';
import { userFormsPage } from '../shared/open-dialogs';
import { UserStatusChipComponent } from '../user-status-chip.component';
import { CardAccess } from './card-access.service';
import { rolesInClub, verifiedIn } from './card-user';
import type { CardUser } from './card-user';

declare module '@core/services/app.service' {
  interface AppEvents {
    /** A page below the card has changed the user's roles. */
    updateRoles: { season: Pick<SeasonRecord, 'id'> };
  }
}

/** The screen of a user's tab: who they are, and below that their pages, if the viewer may see them. */
@Component({
  selector: 'app-user-list-info',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    ForCountPipe,
    LabelPipe,
    LazyLoadImageDirective,
    MatButton,
    MatTooltip,
    RecordTabBarComponent,
    RouterOutlet,
    SpinnerComponent,
    TranslatePipe,
    UserStatusChipComponent,
  ],
  templateUrl: './user-list-info.component.html',
  styleUrl: './user-list-info.component.scss',
})
export class UserListInfoComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly cardAccess = inject(CardAccess);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  /** The card is created again at each return to its tab, so it keeps what it learns in the tab's record. */
  private readonly link = injectRecordTab<CardUser>().link;

  protected readonly user = computed(() => this.link.info);
  protected readonly isAdmin = inject(AuthService).isAdministrator();
  /** The office edits the data of everybody, also of those whose card it may not see. */
  protected readonly isAccountant = inject(AuthService).isAccounting();
  protected readonly formsPage = computed(() => userFormsPage(this.user().username));
  protected readonly navbar = this.isAdmin ? 'navbarAdminDataBaseUser' : 'navbarAdminDataBaseUserCoach';
  protected readonly isCoachOfUser = resource({
    loader: async () => !this.isAdmin && this.cardAccess.isCoachOf(this.user()),
  });
  protected readonly maySee = computed(() => this.isAdmin || !!this.isCoachOfUser.value());

  protected readonly userImage = signal(inject(ImagesService).getUserClubLogoThumbnailUrl(this.user().id));
  protected readonly roles = computed(() => rolesInClub(this.user(), this.clubId));
  protected readonly birth = computed(() => {
    const { birthdate } = this.user();
    const date = this.globalVars.getMoment()(birthdate?.slice(0, 10) ?? null);
    return birthdate && date.isValid()
      ? { day: date.format('L'), age: yearsBetween(birthdate, dayOf(new Date())) }
      : null;
  });
  /** The mark is left out if it cannot be loaded, since the pages below do not depend on it. */
  protected readonly isVerified = resource({
    params: () => this.maySee() || undefined,
    loader: async () =>
      verifiedIn(this.user()) ??
      firstValueFrom(this.apiUsersService.getUserClubInfo(this.clubId, this.user().id)).then(
        ({ verified }) => !!verified,
        () => false,
      ),
  });

  constructor() {
    // A search result lacks the account state, which the route's guard has loaded.
    const { registrationStatus, lockedStatus, email, dataProtection } = inject(UserService).getData(this.link.id) ?? {};
    this.link.info = { registrationStatus, lockedStatus, email, dataProtection, ...this.user() };
    if (!this.user().userRole) void this.loadRoles();
    inject(AppService).subscribe('updateRoles', ({ season }) => this.loadRoles(season?.id));
  }

  protected async editImage(): Promise<void> {
    const target = { type: 'userClub', id: this.user().id, saveOnDialog: true } as const;
    const image = await openImageCropperDialog(this.injector, target, { size: 'modal-lg' });
    if (image) this.userImage.set(image.url);
  }

  /** A failure leaves the roles that are shown. */
  private async loadRoles(season?: Id): Promise<void> {
    const roles = await this.apiUsersService.getUserRoles(this.user().id, season).catch(() => null);
    if (!roles) return;
    const userRole = roles
      .filter(({ code }) => code !== 'TFN')
      .map(({ code }) => ({ role_code: code, clubId: this.clubId }));
    this.link.info = { ...this.user(), userRole };
  }
}
