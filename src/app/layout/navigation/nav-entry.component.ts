/*
 * Turns one menu entry into an optional icon, a label and an optional badge, without any click
 * handling, so links, buttons and headings can all wrap it. Everything derives from the entry
 * passed in, so a new entry object redraws it.
 */
import { Component, computed, DOCUMENT, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { decodeHTML } from '@shared/text/decode-html';
import type { NavigationItem } from './navigation-item';

/** The icon, label and badge of a menu entry, rendered inside its link or button. */
@Component({
  selector: 'fuse-nav-entry',
  imports: [TranslatePipe],
  template: `
    @if (item().icon; as icon) {
      <i class="nav-link-icon fa fa-{{ icon }}" aria-hidden="true"></i>
    }
    <span class="nav-link-title">{{ label() | translate }}</span>
    @if (item().badge; as badge) {
      <span class="badge" [style.background]="badge.bg" [style.color]="badge.fg">
        {{ badge.translate ? (badge.translate | translate) : badge.title }}
      </span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      align-items: center;
      gap: var(--space-3);
      min-width: 0;
    }

    .nav-link-icon {
      flex: none;
      width: 1.4em;
      color: var(--ink-soft);
      text-align: center;
    }

    .nav-link-title {
      flex: 1;
      min-width: 0;
    }

    .badge {
      flex: none;
      min-width: 22px;
      padding: 0 var(--space-2);
      border-radius: 11px;
      font-size: var(--text-s);
      font-weight: 700;
      line-height: 22px;
      text-align: center;
    }
  `,
})
export class NavEntryComponent {
  private readonly document = inject(DOCUMENT);

  readonly item = input.required<NavigationItem>();
  /**
   * An empty translate falls back to the title as well, because of the `||`. Either one then
   * passes through the translate pipe, which by default gives back a key it does not know, so
   * plain text shows as it is.
   */
  protected readonly label = computed(() => this.item().translate || decodeHTML(this.item().title, this.document));
}
