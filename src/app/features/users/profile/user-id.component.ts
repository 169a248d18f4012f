/*
 * Draws the header and tabs around the child pages of a profile. Whether the person is private is
 * settled once, at creation, and steers the rest: the name and image shown, the notice in place of
 * the tabs and the router outlet, and the page's metadata. The tab list comes from a shared schema
 * and is filtered by the viewer's roles and by an asynchronous family check, so it can grow after
 * the first display.
 */
import { Component, computed, inject, resource } from '@angular/core';
import { Router, RouterOutlet } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { pathOf } from '@core/back-history';
import { AuthService } from '@core/services/auth.service';
import { isPrivatePerson } from '@core/people';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { GlobalVars } from '@globals/globals.variable';
import { GlobalTabsService } from '@layout/navbar-tabs/global-tabs.service';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { provideEmbeddedScreens, usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { injectPerson, keepInSlot, shortNameOf } from '../person/person';
import { familyRoles, PersonGuard } from '../person/person.guard';

/**
 * Ids from the tab schema that need the family check. An id in neither this list nor the
 * transactions case is shown to every viewer.
 */
const familyTabs = ['info', 'registrations', 'calendar'];

/** The frame of a public profile: who it is, and the tabs. Of a private profile it shows only a notice. */
@Component({
  selector: 'app-user-id',
  imports: [AlertsComponent, LazyLoadImageDirective, NavbarTabsComponent, RouterOutlet],
  // The pages below would replace the name and the way back with those that they have in the settings.
  providers: [provideEmbeddedScreens()],
  template: `
    <header>
      <img appLazyLoadImage type="user" alt="" width="56" height="56" [src]="imageLogoUrl" />
      <h1>{{ userFullName }}</h1>
    </header>
    @if (isPrivate) {
      <app-alerts type="info" mensaje="module.user.user_private_info" />
    } @else {
      <app-navbar-tabs [tabs]="tabs()" />
      <router-outlet />
    }
  `,
  styles: `
    header {
      display: flex;
      align-items: center;
      gap: var(--space-4);
      margin-bottom: var(--space-3);
      padding: var(--space-3) var(--space-5);
      border-radius: var(--radius-m);
      /* Dark enough for white text, whatever the club's colour. */
      background: color-mix(in srgb, var(--primary-zaldek-color) 50%, #000);
    }
    h1 {
      color: #fff;
    }
    img {
      flex: none;
      width: 56px;
      height: 56px;
      border: 2px solid #fff;
      border-radius: 50%;
      object-fit: cover;
    }
    @media (max-width: 959.98px) {
      header {
        display: none;
      }
    }
  `,
})
export default class UserIdComponent {
  private readonly authService = inject(AuthService);
  private readonly personGuard = inject(PersonGuard);
  private readonly schema = inject(GlobalTabsService).schemaNavTabs['navbarUser'];
  private readonly person = injectPerson();

  /**
   * Must stay above the name and the image: fields initialise in order, and both read it.
   */
  protected readonly isPrivate = isPrivatePerson(this.person.user);
  protected readonly userFullName = this.isPrivate
    ? String(inject(TranslateService).instant('module.user.private_name'))
    : shortNameOf(this.person.user);
  /**
   * For a private person the text 'null' is passed, so that the real id does not appear in the
   * image's address.
   */
  protected readonly imageLogoUrl = inject(ImagesService).getUserLogoLargeUrl(
    this.isPrivate ? 'null' : this.person.user.id,
  );

  /**
   * The value is undefined while the check runs, and a rejected check counts as false, so the
   * family tabs stay out until the guard admits the viewer. Having no params, the resource asks
   * once for this component's lifetime.
   */
  private readonly isFamily = resource({
    loader: () => this.personGuard.admits(familyRoles, this.person.user.username).catch(() => false),
  });

  /** Leaves out the tabs whose guards would refuse the viewer. */
  protected readonly tabs = computed(() =>
    this.schema.filter(({ id }) =>
      id === 'transactions'
        ? this.authService.hasSomeRole(['SDM', 'ADM', 'ACC', 'ME'], this.person.user.username)
        : !familyTabs.includes(id) || this.isFamily.value(),
    ),
  );

  constructor() {
    // A private person's page passes no title here, while the metadata below gets the neutral
    // name.
    usePage({ layout: 'left-games', title: this.isPrivate ? undefined : this.userFullName, bottomItem: 'user' });
    keepInSlot(this.person);
    // Written to the shared globals object once, at creation, for code outside this component to
    // read.
    inject(GlobalVars).navbarTop.isMe = this.person.isMe;
    // Runs last because it needs the name and image chosen by the fields above. The address is
    // that of the router at creation time.
    inject(SeoNamesService).setMeta({
      title: this.userFullName,
      description: this.person.user.biography ?? '',
      url: pathOf(inject(Router).url),
      image: this.imageLogoUrl,
      // Search engines may have found the page while it was public, and its address holds the user name.
      isPrivate: this.isPrivate,
    });
  }
}
