/*
 * Offers the actions on one reported comment as a Material menu: open the publication, accept the
 * report, or reject it. Accepting is offered only while the comment is active, rejecting in either
 * state. The host stops clicks from bubbling, so opening the menu does not also count as a click
 * on the surrounding row.
 */
import { Component, inject, input } from '@angular/core';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { RowMenuButtonComponent } from '@shared/zaldek-table/row-menu-button.component';
import { CommentDesk } from './comment-desk.service';
import type { ReportedComment } from './comment-desk.service';

/** The menu of a reported comment. */
@Component({
  selector: 'app-comment-row-actions',
  imports: [AppLinkDirective, MatMenu, MatMenuItem, RowMenuButtonComponent, TranslatePipe],
  template: `
    <app-row-menu-button [menu]="menu" />
    <mat-menu #menu>
      <a mat-menu-item [appLink]="['/publication', rowData().publicationId]">
        <i matMenuItemIcon class="fas fa-arrow-right" aria-hidden="true"></i>
        {{ 'module.publications.see_publication' | translate }}
      </a>
      @if (rowData().active) {
        <button mat-menu-item type="button" (click)="desk.accept(rowData())">
          <i matMenuItemIcon class="fas fa-eye-slash" aria-hidden="true"></i>
          {{ 'module.publications.accept_report_comment' | translate }}
        </button>
      }
      <button mat-menu-item type="button" (click)="desk.reject(rowData())">
        <i matMenuItemIcon class="fas fa-check" aria-hidden="true"></i>
        {{ 'module.publications.remove_report_comment' | translate }}
      </button>
    </mat-menu>
  `,
  styleUrl: '../../../../shared/zaldek-table/row-actions.scss',
  host: { '(click)': '$event.stopPropagation()' },
})
export class CommentRowActionsComponent {
  /**
   * Resolved from a surrounding provider, the desk of the page, so an action works on the same
   * list that the page shows. Without such a provider, creating this component fails.
   */
  protected readonly desk = inject(CommentDesk);

  /**
   * The template reads this signal anew when it changes, so the accept entry disappears once the
   * row arrives with active = false.
   */
  readonly rowData = input.required<ReportedComment>();
}
