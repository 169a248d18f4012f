/*
 * Gives the notification pages a common title and an outlet, and shows tabs depending on the
 * current address, which is followed as a signal.
 */
import { Component, computed } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { currentAddress } from '@layout/navigation/current-address';
import { usePage } from '@layout/use-page';

/** Stands around the sent notifications and the two composers. Only the composers have tabs. */
@Component({
  selector: 'app-club-notifications',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `
    @if (isComposing()) {
      <app-navbar-tabs navbar="clubNotifications" />
    }
    <router-outlet />
  `,
})
export class ClubNotificationsComponent {
  private readonly address = currentAddress();
  /**
   * The word must be a whole last segment: '/users?day=1' matches, '/users/5' does not.
   */
  protected readonly isComposing = computed(() => /\/(users|massive)([?#]|$)/.test(this.address()));

  constructor() {
    usePage({ title: 'global.title.notifications', image: 'club', backLink: true });
  }
}
