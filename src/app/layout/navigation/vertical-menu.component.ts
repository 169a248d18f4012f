/*
 * Draws the vertical menu as a recursion: a list picks a component for each entry by its type, and
 * groups and sections hold a list again. The list names classes declared further down, hence the
 * forwardRef calls. Sections and links share the navigation service, whose active URL decides what
 * is open and marked, and whose subject tells the other sections that one was toggled. A subheader
 * has no case in the list and is not drawn.
 */
import { Component, computed, forwardRef, inject, input, linkedSignal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { GlobalVars } from '@globals/globals.variable';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { currentAddress } from './current-address';
import { NavEntryComponent } from './nav-entry.component';
import { isChildrenOf, itemsBelow } from './navigation-item';
import type { NavigationItem } from './navigation-item';
import { NavigationService } from './navigation.service';

/** A vertical list of entries, each rendered according to its type. */
@Component({
  selector: 'fuse-nav-vertical-list',
  imports: [
    forwardRef(() => NavVerticalGroupComponent),
    forwardRef(() => NavVerticalCollapseComponent),
    forwardRef(() => NavVerticalItemComponent),
  ],
  host: { role: 'list' },
  template: `
    @for (entry of entries(); track entry.id + $index) {
      @switch (entry.type) {
        @case ('group') {
          <fuse-nav-vertical-group role="listitem" [item]="entry" />
        }
        @case ('collapse') {
          <fuse-nav-vertical-collapse role="listitem" [item]="entry" />
        }
        @case ('item') {
          <fuse-nav-vertical-item role="listitem" [item]="entry" />
        }
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class NavVerticalListComponent {
  /**
   * Rows are keyed by id plus position. A new entry object with the same key keeps its component
   * and thus its open state, while an entry that moves is built anew and starts from the current
   * page.
   */
  readonly entries = input.required<NavigationItem[]>();
}

/** A titled block of entries. */
@Component({
  selector: 'fuse-nav-vertical-group',
  imports: [NavVerticalListComponent, NavEntryComponent],
  template: `
    @if (item().translate || item().title) {
      <div class="group-title"><fuse-nav-entry [item]="item()" /></div>
    }
    <fuse-nav-vertical-list [entries]="item().children ?? []" />
  `,
  styles: `
    :host {
      display: block;
    }

    .group-title {
      padding: var(--space-3);
      color: var(--ink-soft);
      font-size: var(--text-s);
      font-weight: 600;
    }
  `,
})
export class NavVerticalGroupComponent {
  /**
   * An empty title leaves out only the heading; the children are still listed.
   */
  readonly item = input.required<NavigationItem>();
}

/**
 * A collapsible section. It opens automatically if it contains the current page; opening it by hand closes the others.
 */
@Component({
  selector: 'fuse-nav-vertical-collapse',
  imports: [NavVerticalListComponent, NavEntryComponent],
  host: { class: 'nav-collapse nav-item', '[class.open]': 'isOpen()' },
  template: `
    <button type="button" class="row" [attr.aria-expanded]="isOpen()" (click)="toggleOpen()">
      <fuse-nav-entry [item]="item()" />
      <i class="chevron fas fa-chevron-right" aria-hidden="true"></i>
    </button>
    <div class="children"><fuse-nav-vertical-list [entries]="item().children ?? []" /></div>
  `,
  styleUrl: './vertical-menu.component.scss',
})
export class NavVerticalCollapseComponent {
  private readonly navigationService = inject(NavigationService);

  readonly item = input.required<NavigationItem>();

  private readonly holdsPage = computed(() => {
    const active = this.navigationService.activeUrl();
    // Searches all levels, so with "/admin/money/deep" active both More and the Money section
    // around it hold the page. An empty active URL means that no entry matches, and must not open
    // a section whose entry has an empty url.
    return !!active && itemsBelow(this.item().children ?? []).some(({ url }) => url === active);
  });
  /** Recomputed on every navigation; until then it stays as the user left it. */
  protected readonly isOpen = linkedSignal({ source: currentAddress(), computation: () => untracked(this.holdsPage) });

  constructor() {
    // The service outlives this component, so the subscription has to end with it. The required
    // input may be read in the callback, but not yet in the constructor itself.
    this.navigationService.onNavCollapseToggled.pipe(takeUntilDestroyed()).subscribe((toggled) => {
      // Compares entry objects, not ids, which may repeat. A section around the toggled one counts
      // as its own, or opening More would close Money and hide it.
      const isOwn = toggled === this.item() || isChildrenOf(this.item(), toggled);
      // Toggling an empty section closes nothing, and a section with the current page stays open
      // whatever else is toggled.
      if (toggled.children?.length && !isOwn && !this.holdsPage()) this.isOpen.set(false);
    });
  }

  protected toggleOpen(): void {
    this.isOpen.update((isOpen) => !isOpen);
    // Sent on closing too, so that sections inside this one close with it. This section receives
    // it as well, but leaves its own state alone.
    this.navigationService.onNavCollapseToggled.next(this.item());
  }
}

/** A link or an action, the same in both layouts. */
@Component({
  selector: 'fuse-nav-vertical-item, fuse-nav-horizontal-item',
  imports: [AppLinkDirective, NavEntryComponent],
  host: { class: 'nav-item' },
  template: `
    @let url = item().url;
    @if (url && item().object === 'link') {
      <a class="row" target="_blank" rel="noopener" [href]="url" (click)="openOutside($event, url)">
        <fuse-nav-entry [item]="item()" />
      </a>
    } @else if (url) {
      <a class="row" [appLink]="url" [class.active]="isActive()" [attr.aria-current]="isActive() ? 'page' : null">
        <fuse-nav-entry [item]="item()" />
        <i class="arrow fas fa-chevron-right" aria-hidden="true"></i>
      </a>
    }
    @if (item().function; as run) {
      <button type="button" class="row" (click)="run()"><fuse-nav-entry [item]="item()" /></button>
    }
  `,
  styleUrl: './vertical-menu.component.scss',
})
export class NavVerticalItemComponent {
  private readonly globalVars = inject(GlobalVars);
  private readonly navigationService = inject(NavigationService);

  readonly item = input.required<NavigationItem>();
  /**
   * Only the closest match is active, so "/admin/users" is not marked while "/admin/users/players"
   * is. Entries that share a URL are marked together.
   */
  protected readonly isActive = computed(() => this.item().url === this.navigationService.activeUrl());

  /** The phone application opens such links in its own browser. */
  protected openOutside(event: Event, url: string): void {
    // Without this the browser would follow the href as well, and the page would open twice.
    event.preventDefault();
    this.globalVars.openHyperLink(url);
  }
}
