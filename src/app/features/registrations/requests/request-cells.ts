/*
 * Holds three table cells for the requests: the state, whether the applicant is an existing user,
 * and the actions. Each takes its row as `rowData`. The first and the last leave the work to the
 * shared `RequestDesk`, which also tells whether the user may decide on requests. What they offer
 * follows from that right and the row's status, and is computed anew when the signals behind it
 * change.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { NamedAfterRowDirective } from '@shared/zaldek-table/cells/row-name';
import { StatusChipComponent } from '@shared/zaldek-table/cells/status-chip.component';
import { RequestDesk } from './request-desk.service';
import type { InscriptionRequestRow } from './request-row';
import { RequestStatus, statusChip } from './request-status';

/**
 * The status button and the row menu share these icons, so the same step looks alike in both.
 */
const validateIcon = 'fas fa-check';
const assignIcon = 'fas fa-user-plus';

/** A request's state or, for those who may decide on it, the button of its next step. */
@Component({
  selector: 'app-inscription-request-status-cell',
  imports: [NamedAfterRowDirective, StatusChipComponent, TranslatePipe],
  template: `
    @if (!desk.mayDecide()) {
      <app-status-chip [status]="chip()" />
    } @else {
      <button appNamedAfterRow type="button" (click)="$event.stopPropagation(); desk.advance(rowData())">
        @if (nextStep(); as icon) {
          <span class="step"><i [class]="icon" aria-hidden="true"></i>{{ chip().text | translate }}</span>
        } @else {
          <app-status-chip [status]="chip()" />
        }
      </button>
    }
  `,
  styles: `
    button {
      position: relative;

      /* Makes the target larger without making the row higher, and leaves the name above it alone. */
      &::after {
        position: absolute;
        inset: -4px 0;
        content: '';
      }
    }

    .step {
      display: inline-flex;
      align-items: center;
      gap: var(--space-1);
      padding: 3px var(--space-3);
      border: 1px solid;
      border-radius: 99px;
      color: var(--link-ink);
      font-size: var(--text-s);
      font-weight: 600;
      white-space: nowrap;
    }

    button:hover .step {
      background: color-mix(in srgb, currentColor 10%, transparent);
    }
  `,
})
export class InscriptionRequestStatusCellComponent {
  /**
   * The template stops the click from bubbling before it calls the desk, so a click on the button
   * does not also reach a handler on the row around it.
   */
  protected readonly desk = inject(RequestDesk);
  readonly rowData = input.required<InscriptionRequestRow>();
  protected readonly chip = computed(() => statusChip(this.rowData().status, this.desk.mayDecide()));
  /** The icon of the next step, if the request waits for one. */
  protected readonly nextStep = computed(() => {
    const { status } = this.rowData();
    // Gives false for every other status. The template then puts the plain chip inside the button,
    // which still calls `advance`.
    return status === RequestStatus.pending ? validateIcon : status === RequestStatus.awaitsTeam && assignIcon;
  });
}

/**
 * Shows by an icon whether the request belongs to a user account, which is the case when the row
 * has a `userId`. The icon carries no text, so the label is given both as a tooltip and as the
 * name that screen readers announce.
 */
@Component({
  selector: 'app-existing-user-cell',
  imports: [MatTooltip, TranslatePipe],
  template: `
    @let label =
      (rowData().userId ? 'module.registrations.existing_user' : 'module.registrations.new_user') | translate;
    <i
      role="img"
      [class]="rowData().userId ? 'fas fa-user' : 'fas fa-file-lines'"
      [matTooltip]="label"
      [attr.aria-label]="label"
    ></i>
  `,
  styles: 'i { color: var(--ink-soft); }',
})
export class ExistingUserCellComponent {
  readonly rowData = input.required<InscriptionRequestRow>();
}

/**
 * Offers what can be done with a request. A row with `userPage` gets a single button that opens
 * the request; any other row gets a menu.
 */
@Component({
  selector: 'app-inscription-request-actions-cell',
  imports: [MatIconButton, MatTooltip, NamedAfterRowDirective, RowMenuComponent, TranslatePipe],
  template: `
    @if (rowData().userPage) {
      @let label = 'module.registrations.show_inscription' | translate;
      <button
        appNamedAfterRow
        matIconButton
        type="button"
        [matTooltip]="label"
        [attr.aria-label]="label"
        (click)="$event.stopPropagation(); desk.seeRequest(rowData())"
      >
        <i class="fas fa-eye" aria-hidden="true"></i>
      </button>
    } @else {
      <app-row-menu [actions]="actions()" />
    }
  `,
  styles: ':host { --mat-icon-button-icon-size: 15px; }',
})
export class InscriptionRequestActionsCellComponent {
  protected readonly desk = inject(RequestDesk);
  readonly rowData = input.required<InscriptionRequestRow>();

  /**
   * Who may decide sees validate, show and refuse on a pending request, and assign and show on one
   * that awaits a team. In every other case only show remains. An entry that does not apply stays
   * in the list as false, so `app-row-menu` has to accept such gaps.
   */
  protected readonly actions = computed(() => {
    const [row, desk] = [this.rowData(), this.desk];
    // Kept in a constant because two entries depend on it, the first and the last, with the
    // harmless one between them.
    const isPending = desk.mayDecide() && row.status === RequestStatus.pending;
    return [
      isPending && {
        text: 'module.registrations.validate_inscription',
        icon: validateIcon,
        run: () => desk.validate(row),
      },
      desk.mayDecide() &&
        row.status === RequestStatus.awaitsTeam && {
          text: 'module.registrations.assign_team',
          icon: assignIcon,
          run: () => desk.assignTeam(row),
        },
      { text: 'module.registrations.show_inscription', icon: 'fas fa-eye', run: () => desk.seeRequest(row) },
      isPending && { text: 'global.common.refuse', icon: 'fas fa-trash', danger: true, run: () => desk.refuse(row) },
    ];
  });
}
