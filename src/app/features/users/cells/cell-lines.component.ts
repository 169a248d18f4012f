import { Component, computed, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { NamedAfterRowDirective } from '@shared/zaldek-table/cells/row-name';

export interface CellLine {
  title: string;
  /** Stands for the title until the list is unfolded. */
  brief?: string;
  link?: string;
}

/**
 * A list in a cell: its first entry and the number of the others, which a click unfolds. This keeps all rows at the
 * height of one line. A click on a link does not count as a click on the row.
 */
@Component({
  selector: 'app-cell-lines',
  imports: [AppLinkDirective, NamedAfterRowDirective, TranslatePipe],
  template: `
    @for (line of shown(); track $index) {
      @let text = (!isUnfolded() && line.brief) || line.title;
      @if (line.link) {
        <a [appLink]="line.link" [title]="line.title">{{ text }}</a>
      } @else {
        <span [title]="line.title">{{ text }}</span>
      }
    } @empty {
      -
    }
    @if (lines().length - shown().length; as more) {
      <button appNamedAfterRow type="button" (click)="isUnfolded.set(true)">
        +{{ more }} <span class="visually-hidden">{{ 'global.button.show_more' | translate }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: baseline;
      gap: 0 var(--space-1);
      max-width: 100%;
      vertical-align: top;
    }

    a,
    span {
      overflow: hidden;
      min-width: 0;
      text-overflow: ellipsis;
    }

    :host-context(td.clipped) :is(a, span) {
      display: -webkit-box;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
      white-space: normal;

      @container (width > 1000px) {
        display: block;
        white-space: nowrap;
      }
    }

    :host(.unfolded) {
      display: inline-grid;
      padding-block: var(--space-1);
    }

    button {
      min-width: 28px;
      min-height: 28px;
      margin-block: -6px;
      color: var(--ink-soft);
    }
  `,
  host: { '[class.unfolded]': 'isUnfolded()', '(click)': 'keepFromRow($event)' },
})
export class CellLinesComponent {
  readonly lines = input.required<readonly CellLine[]>();

  protected readonly isUnfolded = signal(false);
  protected readonly shown = computed(() => (this.isUnfolded() ? this.lines() : this.lines().slice(0, 1)));

  protected keepFromRow(event: Event): void {
    if ((event.target as Element).matches('a, button')) event.stopPropagation();
  }
}
