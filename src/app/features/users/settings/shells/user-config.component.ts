/*
 * Surrounds the settings pages with a heading and keeps the rest of the layout informed about the
 * person. Signals derived from the held person feed two effects: one broadcasts name, link and
 * picture, the other publishes a new settings menu. On a route without a username the constructor
 * stops after choosing the layout, so none of this happens there.
 */
import { Component, computed, DestroyRef, effect, inject, signal, untracked } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { BannersService } from '@core/services/banners.service';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { NavigationService } from '@layout/navigation/navigation.service';
import { PageTitle } from '@layout/page-title.service';
import { usePage } from '@layout/use-page';
import { followPerson, injectPerson, isOfAge, keepInSlot, shortNameOf } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';
import { UserSettingsNavigationModel } from './user-settings-navigation-model';

/** Frames a person's settings: it publishes their menu and tells the side column whose pages these are. */
@Component({
  selector: 'app-user-config',
  imports: [PersonHeadingComponent, RouterOutlet],
  template: `
    @if (heading(); as text) {
      <app-person-heading class="apart" [text]="text" />
    }
    <router-outlet #page="outlet" (activate)="heading.set(page.activatedRouteData['heading'])" />
  `,
})
export default class UserConfigComponent {
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly navigationService = inject(NavigationService);
  private readonly person = injectPerson();

  /** For pages that have none of their own. */
  protected readonly heading = signal<string | undefined>(undefined);

  private readonly username = computed(() => this.person.held().username);
  /**
   * An unknown birthdate counts as under age, which keeps the payment page out of the menu.
   */
  private readonly isAdult = computed(() => {
    const { birthdate } = this.person.held();
    return !!birthdate && isOfAge(birthdate);
  });
  /**
   * Starts with the address for this user and is replaced when a new image is announced, so it has
   * to be writable and not computed.
   */
  private readonly picture = signal(inject(ImagesService).getUserLogoLargeUrl(this.person.user.id));
  private readonly userPage = computed(() => ({
    userFullName: shortNameOf(this.person.held()),
    userPage: `/user/${this.username()}`,
    imageLogoUrl: this.picture(),
  }));

  constructor() {
    // The administrators' area names nobody, and only needs the layout.
    const isOfPerson = 'username' in inject(ActivatedRoute).snapshot.params;
    usePage({ layout: isOfPerson ? 'verticalUserAdmin' : 'vertical' });
    // Everything below needs a person: the title part, the subscriptions, the broadcasts and the
    // menu.
    if (!isOfPerson) return;

    inject(PageTitle).addPart(() => 'global.navigation.config');
    keepInSlot(this.person);
    followPerson(this.person);
    inject(BannersService).subscribe('newImage', ({ type, image, userId }) => {
      if (type === 'user' && userId === this.person.user.id) this.picture.set(image);
    });

    const announce = () => this.appService.broadcast('userPage', this.userPage());
    // Repeats the announcement on request, for a navbar that loads after the effect below has
    // already run.
    this.appService.subscribe('onLoadNavbar', announce);
    // Reading `userPage` here makes it the effect's only dependency. The broadcast is untracked,
    // so that signals read by its listeners cannot set the effect off again.
    effect(() => {
      this.userPage();
      untracked(announce);
    });
    // The side column stays if a page of the administration follows.
    inject(DestroyRef).onDestroy(() => this.appService.broadcast('noUserPage', {}));
    // Only the username and the age rebuild the menu. Roles and active modules are read untracked
    // in `publishMenu`, at their values of that moment.
    effect(() => {
      const audience = { username: this.username(), isAdult: this.isAdult() };
      untracked(() => this.publishMenu(audience));
    });
  }

  private publishMenu(audience: { username: string; isAdult: boolean }): void {
    const viewer = {
      isMe: this.person.isMe,
      isTutor: this.authService.isTutor(),
      isAdmin: this.authService.isAdministrator(),
    };
    // The model gets a function for the modules, so it needs no service of its own and calls it
    // only while being built.
    const menu = new UserSettingsNavigationModel({ ...audience, ...viewer }, (module) =>
      this.clubsService.hasActiveModule(module),
    );
    this.navigationService.setNavigationModel(menu);
  }
}
