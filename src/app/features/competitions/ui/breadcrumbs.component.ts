/*
 * Shows links from the dashboard down through `parents`, then the current page's name as plain
 * text. The links are derived from the ids and their order, so the parents must come outermost
 * first.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { competitionLink, dashboardLink } from '../competition-links';

/** The way from the dashboard to the current page. */
@Component({
  selector: 'app-competition-breadcrumbs',
  imports: [AppLinkDirective, TranslatePipe],
  template: `
    <nav [attr.aria-label]="'global.title.competitions' | translate">
      <a [appLink]="dashboardLink">{{ 'global.common.competitions' | translate }}</a>
      @for (crumb of crumbs(); track crumb.link) {
        <i class="fas fa-chevron-right" aria-hidden="true"></i>
        <a [appLink]="crumb.link">{{ crumb.name }}</a>
      }
      @if (current()) {
        <i class="fas fa-chevron-right" aria-hidden="true"></i>
        <span aria-current="page">{{ current() }}</span>
      }
    </nav>
  `,
  styles: `
    nav {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--space-2);
      color: var(--ink-soft);
      font-size: var(--text-s);
      overflow-wrap: anywhere;
    }

    a {
      align-content: center;
      min-height: var(--target);
    }

    i {
      font-size: 0.625rem;
    }
  `,
})
export class BreadcrumbsComponent {
  /** The organizer and the competition above the page, as far as there are any. */
  readonly parents = input<readonly { id: Id; name: string }[]>([]);
  /**
   * Must be bound, but may be undefined or empty; the last arrow is then left out along with the
   * name.
   */
  readonly current = input.required<string | undefined>();

  /**
   * A template reads members of its class, not imports, hence this field.
   */
  protected readonly dashboardLink = dashboardLink;
  protected readonly crumbs = computed(() => {
    const ids = this.parents().map(({ id }) => id);
    // A link takes the ids from the top down to its own depth: parents '5' and '8' give
    // `competitionLink('5')` and `competitionLink('5', '8')`.
    return this.parents().map(({ name }, depth) => ({ name, link: competitionLink(...ids.slice(0, depth + 1)) }));
  });
}
