/*
 * Renders the link cell of one player row: a checkbox if the row may be linked, otherwise an icon
 * whose tooltip gives the reason. The ticked id lives in the injected PlayerChoice, not in the
 * cell.
 */
import { Component, inject, input } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { LabelPipe } from '@shared/text/label.pipe';
import { PlayerChoice } from './player-linking';
import type { LinkablePlayerRow } from './player-linking';

@Component({
  selector: 'app-player-check-cell',
  imports: [LabelPipe, MatCheckbox, MatTooltip, TranslatePipe],
  template: `
    @let row = rowData();
    @if (row.checkeable) {
      <mat-checkbox
        [aria-label]="'global.button.link' | translate | label: row.firstName + ' ' + row.lastName"
        [checked]="choice.playerLinked() === row.id"
        (change)="choice.playerLinked.set($event.checked ? row.id : null)"
      />
    } @else {
      @let why = reason | translate;
      <i class="fas fa-circle-question" role="img" tabindex="0" [attr.aria-label]="why" [matTooltip]="why"></i>
    }
  `,
  styles: `
    i {
      width: 40px;
      color: var(--ink-soft);
      text-align: center;
    }
  `,
})
export class PlayerCheckCellComponent {
  /**
   * Needs a provider above the cells, so that they share one instance. With player 4 ticked,
   * ticking 9 replaces the id and box 4 clears itself; unticking 9 sets null.
   */
  protected readonly choice = inject(PlayerChoice);
  protected readonly reason = 'module.teams.active_user_not_linked';

  readonly rowData = input.required<LinkablePlayerRow>();
}
