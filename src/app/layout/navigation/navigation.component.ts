import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppService } from '@core/services/app.service';
import { NavHorizontalCollapseComponent } from './horizontal-menu.component';
import type { NavigationItem } from './navigation-item';
import { NavigationService } from './navigation.service';
import { NavVerticalItemComponent, NavVerticalListComponent } from './vertical-menu.component';

const legalLink = (id: string, title: string, url: string): NavigationItem => ({ id, title, type: 'item', url });
const legalMenu: NavigationItem = {
  id: 'legal',
  title: 'module.banner.legal_links',
  type: 'collapse',
  children: [
    legalLink('conditions', 'module.banner.conditions', '/static/condiciones-de-uso'),
    legalLink('protection', 'module.banner.data_protection', '/static/politica-de-privacidad'),
    legalLink('cookies', 'module.banner.cookies', '/static/politica-de-cookies'),
  ],
};

/** Draws the current menu, whichever screen has set it. Outside the admin area it ends with the legal links. */
@Component({
  selector: 'fuse-navigation',
  imports: [NavHorizontalCollapseComponent, NavVerticalItemComponent, NavVerticalListComponent, TranslatePipe],
  template: `
    <nav
      id="main-navigation"
      [class]="layout()"
      [attr.aria-label]="(isInsideAdmin ? 'global.navigation.administration' : 'global.title.more') | translate"
    >
      @if (layout() === 'vertical') {
        <fuse-nav-vertical-list [entries]="entries()" />
      } @else {
        @for (entry of model(); track entry.id + $index) {
          @if (entry.type === 'item') {
            <fuse-nav-horizontal-item [item]="entry" />
          } @else if (entry.type !== 'subheader') {
            <fuse-nav-horizontal-collapse [item]="entry" />
          }
        }
      }
    </nav>
  `,
  styles: `
    .horizontal {
      display: flex;
      flex-wrap: wrap;
    }
  `,
})
export class NavigationComponent {
  private readonly navigationService = inject(NavigationService);
  /** Read once, so that the legal links do not appear or disappear while the menu is visible. */
  protected readonly isInsideAdmin = inject(AppService).getIsAdmin();

  readonly layout = input<'vertical' | 'horizontal'>('vertical');

  protected readonly model = computed(() => this.navigationService.getNavigationModel());
  protected readonly entries = computed(() => {
    const model = this.model();
    // An entry without an icon would stand out of line with the others.
    const icon = model.some((entry) => entry.icon) ? { icon: 'file-alt' } : {};
    return this.isInsideAdmin ? model : [...model, { ...legalMenu, ...icon }];
  });
}
