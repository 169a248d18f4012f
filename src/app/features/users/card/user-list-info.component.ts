import { Component, computed, inject, Injector, resource, signal } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiUsersService } from '@communications/api-users.service';
import { dayOf, yearsBetween } from '@core/days/dates';
import { loaded } from '@core/loaded';
import { fullNameOf } from '@core/people';
import { followingResource } from '@core/requests/following-resource';
import { followRecords } from '@core/requests/record-changes';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { GlobalVars } from '@globals/globals.variable';
import { injectRecordTab } from '@layout/table-tabs/record-tab';
import { RecordTabBarComponent } from '@layout/table-tabs/record-tab-bar.component';
import { openImageCropperDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { LabelPipe } from '@shared/text/label.pipe';
import { followPerson, injectPerson } from '../person/person';
import { currentRoles, formerOffices } from '../roles/role-rules';
import { isNotActivated } from '../user-status';
import type { StatusSource } from '../user-status';
import { UserStatusChipComponent } from '../user-status-chip.component';
import { CardAccess } from './card-access.service';
import { rolesInClub } from './card-user';
import type { CardUser } from './card-user';

/** The screen of a user's tab: who they are, and below that their pages, if the viewer may see them. */
@Component({
  selector: 'app-user-list-info',
  imports: [
    AlertsComponent,
    ForCountPipe,
    LabelPipe,
    LazyLoadImageDirective,
    LoadStateComponent,
    MatTooltip,
    RecordTabBarComponent,
    RouterOutlet,
    TranslatePipe,
    UserStatusChipComponent,
  ],
  templateUrl: './user-list-info.component.html',
  styleUrl: './user-list-info.component.scss',
})
export class UserListInfoComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly cardAccess = inject(CardAccess);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  /** The card is created again at each return to its tab, so it keeps what it learns in the tab's record. */
  private readonly tab = injectRecordTab<CardUser>();
  private readonly link = this.tab.link;
  private readonly person = injectPerson();

  protected readonly user = computed<CardUser>(() => ({ ...this.link.info, ...this.person.held() }));
  protected readonly name = computed(() => fullNameOf(this.user()));
  protected readonly isAdmin = inject(AuthService).isAdministrator();
  protected readonly navbar = this.isAdmin
    ? 'navbarAdminDataBaseUser'
    : `navbarAdminDataBaseUserCoach${inject(AuthService).isAccounting() ? 'Accounting' : ''}`;
  protected readonly isCoachOfUser = resource({
    loader: async () => !this.isAdmin && this.cardAccess.isCoachOf(this.user()),
  });
  protected readonly maySee = computed(
    () => this.isAdmin || (this.isCoachOfUser.hasValue() && this.isCoachOfUser.value()),
  );

  protected readonly userImage = signal(inject(ImagesService).getUserClubLogoThumbnailUrl(this.user().id));
  protected readonly roles = computed(() => rolesInClub(this.user(), this.clubId));
  protected readonly birth = computed(() => {
    const { birthdate } = this.user();
    const date = this.globalVars.getMoment()(birthdate?.slice(0, 10) ?? null);
    return birthdate && date.isValid()
      ? { day: date.format('L'), age: yearsBetween(birthdate, dayOf(new Date())) }
      : null;
  });
  private readonly account = followingResource(['person'], {
    params: () => (this.isAdmin && isNotActivated(this.user()) ? this.user().id : undefined),
    stream: ({ params: id }) =>
      this.apiClubsService.getFilteredData<StatusSource>('User', { id: [id] }, { size: 1, offset: 0 }),
  });
  /** Only the list of users tells whether an activation mail is on its way, or a tutor has to approve the account. */
  protected readonly accountState = computed(() => loaded(this.account)?.rows[0] ?? this.user());
  protected readonly isVerified = computed(() => !!this.person.held().userClub?.[0]?.verified);

  constructor() {
    followPerson(this.person, () => this.tab.drop());
    followRecords(['person', 'team'], () => this.loadRoles());
    // The roles that the list knew are those of the moment when it opened the tab.
    if (this.link.info.hasOldRoles || !this.link.info.userRole) void this.loadRoles();
    this.link.info = { ...this.link.info, hasOldRoles: true };
  }

  protected async editImage(): Promise<void> {
    const target = { type: 'userClub', id: this.user().id, saveOnDialog: true } as const;
    const image = await openImageCropperDialog(this.injector, target, { size: 'modal-lg' });
    if (image) this.userImage.set(image.url);
  }

  /** A failure leaves the roles that are shown. */
  private async loadRoles(): Promise<void> {
    const reads = [
      this.apiSeasonsService.getOwnSeasons(),
      this.apiUsersService.getUserRoles(this.user().id, '-1', '', false),
    ] as const;
    const [seasons, roles] = await Promise.all(reads).catch(() => []);
    if (!seasons || !roles) return;
    const seasonIds = seasons.map(({ id }) => id);
    const codes = [...currentRoles(roles, seasonIds), ...formerOffices(roles, seasonIds)].map(({ code }) => code);
    const userRole = codes.map((role_code) => ({ role_code, clubId: this.clubId }));
    this.link.info = { ...this.link.info, userRole };
  }
}
