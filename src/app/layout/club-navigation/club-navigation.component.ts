/*
 * Shows the site menu by its load state: a spinner, a failure with a retry, or the list. The
 * entries go to `NavigationService` instead of an input of `fuse-navigation`, so the constructor
 * registers them before the template is drawn. Whoever may edit an empty menu gets an extra
 * element above the list.
 */
import { Component, inject } from '@angular/core';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import type { NavigationItem } from '../navigation/navigation-item';
import { NavigationComponent } from '../navigation/navigation.component';
import { NavigationService } from '../navigation/navigation.service';
import { EmptyMenuComponent } from '../site-menu/admin/empty-menu.component';
import { SiteMenu } from '../site-menu/site-menu.service';
import { usePage } from '../use-page';
import { LanguageChoiceComponent } from '../language-choice/language-choice.component';

/** The site menu as one list, for phones. */
@Component({
  selector: 'app-club-navigation',
  imports: [EmptyMenuComponent, LanguageChoiceComponent, LoadFailedComponent, NavigationComponent, SpinnerComponent],
  template: `
    @switch (siteMenu.state()) {
      @case ('ready') {
        @if (!siteMenu.entries().length && siteMenu.mayEdit()) {
          <p><app-empty-menu /></p>
        }
        <fuse-navigation layout="vertical" />
      }
      @case ('failed') {
        <app-load-failed (retry)="siteMenu.load()" />
      }
      @default {
        <app-spinner />
      }
    }
    <app-language-choice />
  `,
  styles: `
    :host {
      display: block;
      min-height: 60vh;
    }

    fuse-navigation {
      --menu-line: 1px;
    }

    p {
      padding: var(--space-4);
    }
  `,
})
export class ClubNavigationComponent {
  protected readonly siteMenu = inject(SiteMenu);

  constructor() {
    const { siteMenu } = this;
    // The getter filters the entries anew on each read, so later changes show. `siteMenu` is a
    // local because `this` inside the getter is the literal.
    inject(NavigationService).setNavigationModel({
      get model() {
        return shown(siteMenu.mobileEntries());
      },
    });
    usePage({ title: 'global.title.more', backLink: false, bottomItem: 'more' });
  }
}

/** Removes the entries that the club hides, at every level. */
function shown(entries: readonly NavigationItem[]): NavigationItem[] {
  // Parents are copied, so the original entries keep their hidden children. A parent whose
  // children are all hidden stays, with an empty list.
  return entries
    .filter(({ show }) => show)
    .map((entry) => (entry.children ? { ...entry, children: shown(entry.children) } : entry));
}
