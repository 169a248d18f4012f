/*
 * Shows the person's picture and name above the navigation component, which is given no entries
 * here. The menu it displays is the one published through the navigation service, so this page
 * depends on the settings frame having set it.
 */
import { Component, computed, inject } from '@angular/core';
import { ImagesService } from '@core/services/images.service';
import { NavigationComponent } from '@layout/navigation/navigation.component';
import { usePage } from '@layout/use-page';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { injectPerson, shortNameOf } from '../../person/person';
import { PersonHeadingComponent } from '../../person/person-heading.component';

/** The settings menu as a page, which is how a phone reaches it. */
@Component({
  selector: 'app-user-edit-navigation',
  imports: [LazyLoadImageDirective, NavigationComponent, PersonHeadingComponent],
  template: `
    <app-person-heading text="global.navigation.config" />
    <div class="line who">
      <img appLazyLoadImage type="user" alt="" width="56" height="56" [src]="picture" />
      <h2>{{ name() }}</h2>
    </div>
    <div class="card"><fuse-navigation layout="vertical" /></div>
  `,
  styleUrl: '../../person/person.scss',
  styles: `
    .who {
      gap: var(--space-3);
    }
    img {
      border-radius: 50%;
      object-fit: cover;
    }
    .card {
      padding: 0;
      overflow: clip;
    }
    fuse-navigation {
      --menu-arrows: block;
      --menu-line: 1px;
    }
  `,
})
export default class UserEditNavigationComponent {
  private readonly person = injectPerson();

  /**
   * Computed from the held person, so a changed name appears without reopening the page.
   */
  protected readonly name = computed(() => shortNameOf(this.person.held()));
  /**
   * Read once, when the page is created. It depends on the user's id alone, not on the held
   * record.
   */
  protected readonly picture = inject(ImagesService).getUserLogoLargeUrl(this.person.user.id);

  constructor() {
    usePage({ title: 'global.navigation.config', backLink: false, bottomItem: 'more' });
  }
}
