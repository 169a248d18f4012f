import { Component, input } from '@angular/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';

export interface CellLine {
  title: string;
  link?: string;
}

/** One line per entry of a list in a cell. A click on a link does not count as a click on the row. */
@Component({
  selector: 'app-cell-lines',
  imports: [AppLinkDirective],
  template: `
    @for (line of lines(); track $index) {
      @if (line.link) {
        <a [appLink]="line.link" (click)="$event.stopPropagation()">{{ line.title }}</a>
      } @else {
        <span>{{ line.title }}</span>
      }
    } @empty {
      -
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: start;
      padding-block: var(--space-1);
    }

    a {
      min-height: 24px;
    }
  `,
})
export class CellLinesComponent {
  readonly lines = input.required<readonly CellLine[]>();
}
