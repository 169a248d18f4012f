import { Component, inject } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { GlobalVars } from '@globals/globals.variable';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import type { NavigationItem } from '../navigation/navigation-item';
import { NavigationComponent } from '../navigation/navigation.component';
import { NavigationService } from '../navigation/navigation.service';
import { SiteMenu } from '../site-menu/site-menu.service';

/** The site menu as one list, for phones. */
@Component({
  selector: 'app-club-navigation',
  imports: [LoadFailedComponent, MatProgressSpinner, NavigationComponent],
  template: `
    @switch (siteMenu.state()) {
      @case ('ready') {
        <fuse-navigation layout="vertical" />
      }
      @case ('failed') {
        <app-load-failed (retry)="siteMenu.load()" />
      }
      @default {
        <mat-spinner diameter="40" />
      }
    }
  `,
  styles: `
    :host {
      display: block;
      min-height: 60vh;
    }

    mat-spinner {
      margin: var(--space-8) auto;
    }
  `,
})
export class ClubNavigationComponent {
  protected readonly siteMenu = inject(SiteMenu);

  constructor() {
    const { siteMenu } = this;
    inject(NavigationService).setNavigationModel({
      get model() {
        return shown(siteMenu.mobileEntries());
      },
    });
    const { navbarTop, navbarBottom } = inject(GlobalVars);
    Object.assign(navbarTop, {
      title: 'global.title.more',
      image: null,
      bgClass: 'bg-primary',
      backLink: false,
      customBackLink: '',
      customLink: '',
      rightLink: '',
      rightIcon: '',
    });
    Object.assign(navbarBottom, { activeItem: 'more', status: true });
  }
}

/** Without the entries that the club hides, and those that are empty without them. */
function shown(entries: readonly NavigationItem[]): NavigationItem[] {
  return entries
    .filter(({ show }) => show)
    .map((entry) => (entry.children ? { ...entry, children: shown(entry.children) } : entry));
}
