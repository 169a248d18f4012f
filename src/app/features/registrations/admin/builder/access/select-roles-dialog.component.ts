/*
 * Shows a checkbox for each role on offer and closes with the ticked ones. The ticks live in plain
 * objects made once from the dialog data, which the template changes directly and confirm() reads
 * at the end. The array passed in by the opener is not modified.
 */
import { Component, inject } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { RoleCode } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';

const offered: RoleCode[] = ['COA', 'COO', 'FAN', 'MEM', 'PLA', 'TUT'];
/** Fans and members belong to no team, so they are locked once teams are chosen. */
const withoutTeam: RoleCode[] = ['FAN', 'MEM'];

/** Picks the roles that may sign up for a private registration. */
@Component({
  selector: 'app-registrations-select-roles-dialog',
  imports: [DialogFrameComponent, MatCheckbox, TranslatePipe],
  template: `
    <app-dialog-frame
      verb="global.common.confirm"
      [heading]="'module.registrations.select_roles' | translate"
      (accepted)="confirm()"
    >
      <div class="form-stack">
        @for (role of roles; track role.code) {
          <mat-checkbox [disabled]="role.disabled" [checked]="role.selected" (change)="role.selected = $event.checked">
            {{ 'global.roles.' + role.code | translate }}
          </mat-checkbox>
        }
      </div>
    </app-dialog-frame>
  `,
})
export class RegistrationsSelectRolesDialogComponent {
  private readonly dialogRef = inject<MatDialogRef<unknown, { roles: RoleCode[] }>>(MatDialogRef);
  private readonly data = inject<{ roles?: RoleCode[]; hasTeams: boolean }>(MAT_DIALOG_DATA);

  /**
   * A missing roles list counts as nothing ticked. With hasTeams true, FAN and MEM are disabled
   * and the other four stay open.
   */
  protected readonly roles = offered.map((code) => ({
    code,
    selected: !!this.data.roles?.includes(code),
    disabled: this.data.hasTeams && withoutTeam.includes(code),
  }));

  protected confirm(): void {
    // The result follows the order of the offered list, not that of the ticks: PLA ticked before
    // COA still gives ['COA', 'PLA'].
    this.dialogRef.close({ roles: this.roles.filter(({ selected }) => selected).map(({ code }) => code) });
  }
}
