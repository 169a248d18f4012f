import { Component, computed, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';

export interface CellLine {
  title: string;
  link?: string;
}

/** A coordinator has a dozen teams, which would make one row as high as the screen. */
const maxLines = 3;

/** One line per entry of a list in a cell. A click on a link does not count as a click on the row. */
@Component({
  selector: 'app-cell-lines',
  imports: [AppLinkDirective, TranslatePipe],
  template: `
    @for (line of shown(); track $index) {
      @if (line.link) {
        <a [appLink]="line.link">{{ line.title }}</a>
      } @else {
        <span>{{ line.title }}</span>
      }
    } @empty {
      -
    }
    @if (lines().length - shown().length; as more) {
      <button type="button" (click)="isUnfolded.set(true)">
        {{ 'global.button.show_more' | translate }} ({{ more }})
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: start;
      padding-block: var(--space-1);
    }

    a,
    button {
      min-height: 24px;
    }

    button {
      padding: 0;
      border: 0;
      background: none;
      color: var(--ink-soft);
      cursor: pointer;
    }
  `,
  host: { '(click)': 'keepFromRow($event)' },
})
export class CellLinesComponent {
  readonly lines = input.required<readonly CellLine[]>();

  protected readonly isUnfolded = signal(false);
  protected readonly shown = computed(() =>
    this.isUnfolded() || this.lines().length <= maxLines ? this.lines() : this.lines().slice(0, maxLines - 1),
  );

  protected keepFromRow(event: Event): void {
    if ((event.target as Element).matches('a, button')) event.stopPropagation();
  }
}
