import { Component, inject } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { BannersService } from '@core/services/banners.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { NavigationService } from '@layout/navigation/navigation.service';
import { PageTitle } from '@layout/page-title.service';
import { usePage } from '@layout/use-page';
import { injectPerson, isOfAge, keepInSlot, shortNameOf } from '../../person/person';
import { UserSettingsNavigationModel } from './user-settings-navigation-model';

/** Frames a person's settings: it publishes their menu and tells the side column whose pages these are. */
@Component({
  selector: 'app-user-config',
  imports: [RouterOutlet],
  template: '<router-outlet />',
})
export class UserConfigComponent {
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly navigationService = inject(NavigationService);
  private readonly person = injectPerson();

  constructor() {
    // The administrators' area names nobody, and only needs the layout.
    const isOfPerson = 'username' in inject(ActivatedRoute).snapshot.params;
    usePage({ layout: isOfPerson ? 'verticalUserAdmin' : 'vertical' });
    if (!isOfPerson) return;

    inject(PageTitle).addPart(() => 'global.navigation.config');
    const { user } = this.person;
    const userPage = {
      userFullName: shortNameOf(user),
      userPage: `/user/${user.username}`,
      imageLogoUrl: inject(ImagesService).getUserLogoLargeUrl(user.id),
    };
    const announce = () => this.appService.broadcast('userPage', { ...userPage });
    keepInSlot(this.person);
    this.publishMenu(user.username);
    announce();
    this.appService.subscribe('onLoadNavbar', announce);
    this.appService.subscribe('changeUserName', ({ id, username }) => {
      if (id === user.id) this.publishMenu(username);
    });
    inject(BannersService).subscribe('newImage', ({ type, image, userId }) => {
      if (type !== 'user' || userId !== user.id) return;
      userPage.imageLogoUrl = image;
      announce();
    });
  }

  private publishMenu(username: string): void {
    const { user, isMe } = this.person;
    const audience = {
      username,
      isMe,
      isAdult: !!user.birthdate && isOfAge(user.birthdate),
      isTutor: this.authService.isTutor(),
      isAdmin: this.authService.isAdministrator(),
    };
    const menu = new UserSettingsNavigationModel(audience, (module) => this.clubsService.hasActiveModule(module));
    this.navigationService.setNavigationModel(menu);
  }
}
